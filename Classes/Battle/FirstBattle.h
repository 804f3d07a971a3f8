#pragma once

namespace CProto {
struct ZQCMD_SC_BATTLESC;
}

// The battle that a new account sees before it has a character: five of its future generals against two waves.
namespace FirstBattle {
CProto::ZQCMD_SC_BATTLESC record();
int storyBefore(int step); // id of the story before this step; 0: none
}
