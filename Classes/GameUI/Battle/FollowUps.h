#pragma once

#include <cstdint>
#include <vector>

namespace CProto {
enum class eBattleType : uint16_t;
}

// What the player can do after a battle. BattleMovie carries out the chosen action.
enum class FollowUp { Close, Again, Next, Replay, Equipment, Formation, Enchantment, Practice };

void follow(FollowUp action);

// The facts that decide which follow-ups are offered.
struct BattleEnd {
    static BattleEnd last();

    CProto::eBattleType type {};
    bool lost = false;
    bool swept = false;
    int stageType = -1; // a PveStageType
    bool gainedFragment = false;
    int level = 1; // level of the player
    int guideProgress = 0;
};

// A follow-up and its place on the result dialog. Places 0 to 2 are the row of buttons, places 3 to 6 the advice after
// a defeat.
struct PlacedFollowUp {
    FollowUp action;
    int place;

    bool operator==(const PlacedFollowUp&) const = default;
};
inline constexpr int kFirstAdvicePlace = 3;
std::vector<PlacedFollowUp> followUpsOfResult(const BattleEnd& end);

bool isOfferedOnDefeat(FollowUp action, const BattleEnd& end); // whether the defeat popup (FailDlg) offers it
