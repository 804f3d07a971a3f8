#pragma once

namespace CProto {
struct ZQCMD_SC_BATTLESC;
}

// The battle that the owner of a new account sees before creating a character. In this battle, five generals fight two
// waves of enemies. Later, the player can get these generals.
namespace FirstBattle {
CProto::ZQCMD_SC_BATTLESC record();
int storyBefore(int step); // id of the story before this step; 0: none
}
