/*
 * Lays out the rewards held by the ResultManager in a row of five holders, each with an icon and a
 * name. A holder without a reward is hidden, and the remaining ones are centred. Both buttons just
 * close the popup.
 */
#include "GameUI/Battle/BattleAwardItemPop.h"

#include "Base/TextIds.h"
#include "GameUI/common/Arrange.h"
#include "GameUI/common/Placeholders.h"
#include "GameUI/common/PrizeIcon.h"
#include "ModelManager/campaign/ResultManager.h"
#include "ModelManager/things/ThingLookup.h"

bool BattleAwardItemPop::init()
{
    if (!loadScene("publish/ui/youli/tip_gift.ccbi"))
        return false;
    bind({ { "btn_close", &Screen::close }, { "btn_get", &Screen::close } });
    auto* result = ResultManager::Instance();
    if (result->getResultFlag() > 0) {
        scene()->setLableBMFont("title", kTextVictory);
        scene()->setLableTTF("msg", kTextTheseAreYours);
    }
    constexpr int kPlaces = 5;
    constexpr float kStep = 108;
    for (int index = 0; index < kPlaces; ++index) {
        // The holders are numbered from 1, so index 0 fills node_award01 and index 4 fills
        // node_award05.
        const auto holder = engine::format("node_award0%d", index + 1);
        auto* reward = result->getRewardItemByIdx(index);
        // The pointer is the condition here: null hides the holder. The loop then goes on, so a
        // gap in the list doesn't hide later rewards.
        scene()->setChildVisible(holder, reward);
        if (!reward)
            continue;
        const auto thing = ThingLookup::drop(reward->kind, int(reward->id));
        if (auto* icon = fillPlaceholder(*scene(), holder, ZQIconNode::create("publish/Phase2/iconView_04.ccbi"))) {
            icon->setContent(thing.kind, thing.id, reward->count);
            showPrizeName(*icon, icon->getName(), kStep - 4);
        }
    }
    // Has to follow the loop, which decides which holders are visible.
    centreVisible(*scene(), { "node_award01", "node_award02", "node_award03", "node_award04", "node_award05" }, kStep);
    return true;
}
