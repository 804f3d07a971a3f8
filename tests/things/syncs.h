#pragma once

#include "network/protocol/BagMessages.h"
#include "network/protocol/RewardMessages.h"

#include <memory>
#include <vector>

// The server's messages about the bag and about rewards, which tests pass to the managers.

struct Grid {
    int grid = 0;
    int id = 0; // 0: the grid has become empty
    int count = 1;
    int level = 0, grade = 0;
    int wornIn = -1; // the wearer's column in the formation; -1: not worn
    int silver = 0;

    operator CProto::stContainerGridData() const
    {
        return { .present = { 0xff, 0xff },
            .gridid = uint16_t(grid),
            .changeflag = id != 0,
            .itemid = uint32_t(id),
            .overlap = uint16_t(count),
            .equipsolidlevel = uint16_t(level),
            .equipgradelevel = uint16_t(grade),
            .onoffdata = { .ison = wornIn >= 0, .battleindex = uint8_t(wornIn >= 0 ? wornIn : 0) },
            .solidsilver = uint32_t(silver) };
    }
};

inline auto bagSync(const std::vector<Grid>& items, const std::vector<Grid>& equips = {})
{
    auto sync = std::make_unique<CProto::ZQCMD_SC_USERBAG_SYNSC>();
    for (auto& grid : items)
        sync->items.push_back(grid);
    for (auto& grid : equips)
        sync->equips.push_back(grid);
    return sync;
}

// `menus` has a bit for each menu that is shown. `bits` says which rewards are earned and claimed, and is the same for
// all four menus.
inline CProto::ZQCMD_REWARD_SYNCSC rewardSync(uint8_t menus, const CProto::RewardBits& bits = {})
{
    CProto::ZQCMD_REWARD_SYNCSC sync;
    sync.present = { 0xff };
    sync.menus_on = { menus };
    sync.menus.fill(bits);
    sync.monthly_card_days = -1;
    return sync;
}
