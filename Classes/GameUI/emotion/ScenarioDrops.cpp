// The drops that the player can pick up at a place. Some are the player's own, others were left by friends. Also shows
// how many friends have visited the place.

#include "Base/GameSize.h"
#include "Base/SafeFileName.h"
#include "Base/TextIds.h"
#include "engine/base/log.h"
#include "engine/ui/button.h"
#include "Extensions/UntrustedText.h"
#include "Extensions/ZQText.h"
#include "GameUI/common/Tooltip.h"
#include "GameUI/emotion/EmotionGeneralPanel.h"
#include "GameUI/emotion/EmotionScene.h"
#include "Model/drop.pb.h"
#include "Model/worldmap.pb.h"
#include "ModelManager/affection/AffectionRequests.h"
#include "ModelManager/affection/EmotionManager.h"
#include "ModelManager/people/FriendManager.h"
#include "network/commands/Request.h"
#include "network/protocol/ScenarioMessages.h"

using namespace engine;

namespace {

constexpr const char* kVisitorsFile = "publish/Scene/icon_boss.ccbi";

// Accepts the end iterator, so callers can pass the result of a search without checking it. The
// node is taken out of the scene before the entry that points to it is erased.
void takeAway(auto& drops, auto drop)
{
    if (drop == drops.end())
        return;
    if (drop->node)
        drop->node->removeFromParent();
    drops.erase(drop);
}

// Always takes the first entry, because erasing makes other iterators into the vector invalid.
void takeAllAway(auto& drops)
{
    while (!drops.empty())
        takeAway(drops, drops.begin());
}

// The scene file of a drop has no button. Its member "btn" only marks the area that can be tapped, so this function
// adds a button there.
ZQCCBNode* makeDrop(const std::string& name, const Handler::Press& tapped)
{
    // The name comes from the table of drops and becomes part of a path, so it's checked before
    // the path is put together.
    if (!isSafeFileName(name)) {
        flaw("\"%s\" can't be the name of a drop's scene file", name);
        return nullptr;
    }
    auto* picture = ZQCCBNode::create("publish/story/drop/" + name + ".ccbi");
    auto* area = picture ? picture->member("btn") : nullptr;
    if (!area)
        return nullptr;
    auto* button = Button::create();
    // With the anchor at the lower left corner, a button at the area's origin covers the area
    // exactly.
    button->setAnchorPoint({});
    button->setPreferredSize(area->getContentSize());
    button->addTarget(tapped, kTouchUpInside);
    area->addChild(button);
    return picture;
}

}

void EmotionScene::lay(std::vector<Drop>& list, Drop drop, int percentX, int percentY)
{
    // Works in whole numbers: 33 percent of 960 gives 31680 / 100 = 316. The 64-bit product leaves
    // room for large percentages.
    auto share = [](float whole, int percent) { return float(int64_t(whole) * percent / 100); };
    drop.node->setPosition(share(kGameSize.width, percentX), share(kGameSize.height, percentY));
    node("grp_drop").addChild(drop.node, 5, drop.id);
    list.push_back(drop);
}

void EmotionScene::reloadDrops()
{
    takeAllAway(m_drops);
    auto* state = placeState();
    log("drop_size = %d", state->scenario_drop_size());
    for (int id : state->scenario_drop()) {
        // A negative id is skipped without a lookup. An id without an entry in the table gets no
        // drop either, and the loop goes on with the next one.
        auto* info = id < 0 ? nullptr : EmotionManager::Instance()->getDropListInfoByID(id);
        // The place is copied when the drop is laid out, so a later tap still names the place to
        // which the drop belongs. The tap only sends a request; the drop stays in the list until
        // removeDrop or a reload takes it away.
        Handler::OnPress pickUp = [this, id, place = state->scenario_id()] {
            if (!m_panel->pauseInteract())
                DataPacketFactory::SendGetDrop(place, id);
        };
        if (auto* drop = info ? makeDrop(info->partres(), pickUp.on(this)) : nullptr)
            lay(m_drops, { id, 0, drop }, info->x_pos(), info->y_pos());
    }
}

// Does nothing if no drop with this id is lying here, for example because a reload has already
// removed it.
void EmotionScene::removeDrop(int drop)
{
    takeAway(m_drops, std::ranges::find(m_drops, drop, &Drop::id));
}

void EmotionScene::setUpVisitors()
{
    // The same button is bound twice: a touch opens the tooltip and lifting the finger closes it,
    // so the tip shows only while the button is held.
    place("visitorCountNode", kVisitorsFile,
        { { "iconboss_touchBtn", &EmotionScene::onClickDownVisitorTipBtn, kTouchDown },
            { "iconboss_touchBtn", closeTooltip, kTouchUp } });
}

void EmotionScene::reloadFriendVisitData()
{
    // Clears the list even if the place has no state, so drops of an earlier state never stay on
    // the screen.
    takeAllAway(m_friendDrops);
    auto* state = placeState();
    scene()->setChildVisible("visitorCountNode", state && state->friendvisitnum() > 0);
    if (!state)
        return;
    place("visitorCountNode", kVisitorsFile)
        .setLableTTF("iconboss_visit", StringManager::Format(kTextVisits, state->friendvisitnum()));

    for (auto& left : state->frienddrop_list()) {
        const int id = left.dropid();
        const auto guid = uint64_t(left.friend_guid());
        auto* info = id < 0 ? nullptr : EmotionManager::Instance()->getFriendDropListInfoByID(id);
        auto* drop = info ? ZQCCBNode::create("publish/Scene/icon_money1.ccbi") : nullptr;
        // A drop that can't be shown is left out, and the others still appear.
        if (!drop)
            continue;
        // The friend's guid goes along with the id, because the id alone doesn't say whose drop
        // was tapped.
        auto pickUp = [this, id, guid, place = state->scenario_id()] {
            if (!m_panel->pauseInteract())
                DataPacketFactory::SendGetFriendDrop(place, guid, id);
        };
        drop->bind(this, { { "moneydropBtn", pickUp } });
        lay(m_friendDrops, { id, guid, drop }, info->x_pos(), info->y_pos());
    }
}

// The drops of two friends can have the same id.
void EmotionScene::removeFriendDrop(int drop)
{
    // The caller passes only the drop's id, so the friend is taken from the last request for a
    // friend's drop.
    const auto friendGuid = lastRequest<CProto::ZQCMD_CSC_GET_FRIEND_DROPCS>().friend_guid;
    auto isAsked = [&](const Drop& lying) { return lying.id == drop && lying.friendGuid == friendGuid; };
    takeAway(m_friendDrops, std::ranges::find_if(m_friendDrops, isAsked));
}

void EmotionScene::showFriendDropFetchTip(uint64_t friendGuid, const std::string& message)
{
    auto* friends = FriendManager::Instance();
    if (!friends->getFriendInfoByGuid(friendGuid))
        return;
    // The message is turned into markup before the name is put in, and the name is stripped of its
    // own markup, so a nickname can't change how the text looks. Only the first "%s" is replaced;
    // a message without one is shown unchanged. As this is a plain replacement and not a format
    // call, other percent signs remain ordinary text.
    auto text = asMarkup(message, kInk);
    if (auto blank = text.find("%s"); blank != text.npos)
        text.replace(blank, 2, withoutMarkup(friends->checkGetFriendNickName(friendGuid)));
    ask({ .title = kTextFriendWasHere, .text = text, .type = kRichText, .center = { kTextOk } });
}

void EmotionScene::onClickDownVisitorTipBtn()
{
    if (auto* state = placeState(); state && !m_panel->pauseInteract())
        showTooltip(StringManager::Format(kTextVisitsFromFriends, state->friendvisitnum()),
            node("visitorCountNode").getPosition() + Point { -100, 50 });
}
