#pragma once

#include <cstdint>
#include <vector>

namespace CProto {
enum class eBattleType : uint16_t;
}

// What the player can do when a battle is over. BattleMovie carries them out.
enum class FollowUp { Close, Again, Next, Replay, Equipment, Formation, Enchantment, Practice };

void follow(FollowUp action);

// Everything that decides which follow-ups are offered.
struct BattleEnd {
    static BattleEnd last();

    CProto::eBattleType type {};
    bool lost = false;
    bool swept = false;
    int stageType = -1; // a PveStageType
    bool gainedFragment = false;
    int level = 1; // the player's
    int guideProgress = 0;
};

// A follow-up on the result dialog. Places 0 to 2 are the row of buttons, 3 to 6 the advice after a defeat.
struct PlacedFollowUp {
    FollowUp action;
    int place;

    bool operator==(const PlacedFollowUp&) const = default;
};
inline constexpr int kFirstAdvicePlace = 3;
std::vector<PlacedFollowUp> followUpsOfResult(const BattleEnd& end);

bool isOfferedOnDefeat(FollowUp action, const BattleEnd& end); // on the defeat's popup
