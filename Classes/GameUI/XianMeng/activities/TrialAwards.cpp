/*
 * Reads the trial's rewards from the stage table and shows them as icons in a scene file. ofTable
 * produces the list with reduced counts, and show fills the five places from any such list.
 */
#include "GameUI/XianMeng/activities/TrialAwards.h"

#include "GameUI/common/Placeholders.h"
#include "GameUI/common/ThingIcon.h"
#include "Model/stage.pb.h"
#include "ModelManager/campaign/PveManager.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/things/ThingLookup.h"

#include <climits>

static ThingIcon* makeTrialAwardIcon(const XMBOSS_AWARD& award, TrialAwards::Detail detail)
{
    // Only souls, items, equipment, skills, gifts and fragments of skills are shown.
    constexpr int kShownTypes[] = { 2, 3, 4, 5, 7, 8 };
    // The place of a reward that isn't shown stays empty, and later rewards don't move up.
    if (std::ranges::count(kShownTypes, award.awardType) == 0)
        return nullptr;
    ThingLayout layout { "publish/xianmeng/xm_boss_award_item.ccbi", "btn_icon", "btn_icon" };
    layout.soul = layout.fragment = "node_soul";
    if (detail == TrialAwards::kWithNamesAndCounts)
        layout.name = "label_name";
    auto* icon = ThingIcon::create(layout, ThingLookup::stageAward(award.awardType, award.awardId));
    if (icon && detail == TrialAwards::kWithNamesAndCounts) {
        icon->setChildVisible("node_count", award.awardCount != 0);
        showThingCount(*icon, "label_count", award.awardCount);
    }
    return icon;
}

std::vector<XMBOSS_AWARD> TrialAwards::ofTable(int awardId, uint32_t percent)
{
    std::vector<XMBOSS_AWARD> awards;
    // Multiplies in 64 bits before dividing, so 7 at 50 percent gives 350 / 100 = 3. A count of 1
    // at 50 percent becomes 0 but stays in the list, and its icon then has no count.
    if (auto* row = PveManager::Instance()->getAwardById(awardId))
        for (auto& entry : row->ex_first())
            awards.push_back({ int(entry.type()), int(entry.id()),
                int(std::min<uint64_t>(uint64_t(entry.num()) * percent / 100, INT_MAX)) });
    return awards;
}

void TrialAwards::show(ZQCCBNode& file, std::span<const XMBOSS_AWARD> awards, Detail detail)
{
    constexpr int kPlaces = 5;
    for (int i = 0; i < kPlaces; ++i) {
        // Past the end of the list this is null, and the place is passed a null icon. Rewards
        // after the fifth aren't shown.
        auto* award = atIndex(awards, i);
        fillPlaceholder(
            file, engine::format("node_award0%d", i + 1), award ? makeTrialAwardIcon(*award, detail) : nullptr);
    }
}
