#include "GameUI/pve/AwardTipScene.h"

#include "Base/TextIds.h"
#include "GameUI/common/ThingIcon.h"
#include "Model/stage.pb.h"
#include "ModelManager/campaign/PveManager.h"
#include "ModelManager/GuideIds.h"
#include "ModelManager/GuideManager.h"
#include "ModelManager/things/ThingLookup.h"
#include "network/protocol/ServerCommand.h"
#include "network/protocol/SharedRecords.h"

using namespace engine;

namespace {

std::vector<Node*> amountsOf(const stage::awardinfo& award)
{
    const std::pair<uint32_t, const char*> amounts[] = { { award.energy(), "icon_jing.png" },
        { award.spirit(), "icon_shen.png" }, { award.gold(), "zjm_icon_jing.png" },
        { award.silver(), "zjm_icon_ying.png" } };
    std::vector<Node*> lines;
    for (auto [amount, sign] : amounts) {
        auto* line = amount ? ZQCCBNode::create("publish/Common/UI/tip_jiangli_list01.ccbi") : nullptr;
        if (!line)
            continue;
        line->setSpriteFrame("addicon", format("publish/Common/UI/common0.plist#%s", sign));
        line->setLableTTF("addvalue", format("+%d", amount));
        lines.push_back(line);
    }
    return lines;
}

// Returns icons for the award's entries. The icons must fit side by side, so there are none if the award has more than
// five entries. If one of the entries is a chest, that entry and all entries after it are left out.
std::vector<Node*> thingsOf(const stage::awardinfo& award)
{
    std::vector<Node*> icons;
    if (award.ex_first_size() > 5)
        return icons;
    for (auto& entry : award.ex_first()) {
        if (entry.type() == CProto::eRewardTreasureBox)
            break;
        if (entry.type() == CProto::eRewardNothing || entry.type() > CProto::eRewardGift || entry.num() == 0)
            continue;
        auto thing = ThingLookup::stageAward(int(entry.type()), int(entry.id()));
        if (auto* icon = ThingIcon::create(kChestContent, thing, entry.num()))
            icons.push_back(icon);
    }
    return icons;
}

}

bool AwardTipScene::init()
{
    if (!loadScene("publish/Common/UI/tip_jiangli.ccbi"))
        return false;
    scene()->setChildVisible("contents", false); // this part is for gift bags
    bind("btn_close", &Screen::close);
    listen({ ZQCMD_NEWBIE_GUIDE_SYN }, &AwardTipScene::keepGuideAway);
    return true;
}

void AwardTipScene::onEnter()
{
    Screen::onEnter();
    keepGuideAway();
}

// When the player opens their first chest, the server starts a guide that points at the button bar. The guide would
// cover this popup, so it's removed here. The map screen shows the guide again when the popup has closed.
void AwardTipScene::keepGuideAway()
{
    if (auto* guide = GuideManager::Instance(); guide->ForceGuideProgress() <= kLastForcedGuide)
        guide->removeGuideLayer();
}

void AwardTipScene::refresh()
{
    auto* campaign = PveManager::Instance();
    auto* row = campaign->getAwardStageId() < 0 ? nullptr : campaign->getStageById(campaign->getAwardStageId());
    if (!row)
        return;
    if (campaign->getAwardStageType() == int(CProto::eBattleType::tower))
        scene()->setLableBMFont("title", kTextTowerPrize);
    auto* award =
        campaign->getAwardById(campaign->getAwardTipType() == kStageAwardTip ? row->award_id() : row->ex_award_id());
    if (award)
        showAward(*award);
}

void AwardTipScene::showAward(const stage::awardinfo& award)
{
    constexpr int kAmountsInRow = 3;
    constexpr float kLeastHeight = 210;
    if (!award.award_des().empty())
        scene()->setLableBMFont("title", award.award_des());
    scene()->fitChildWidth("title", 340);

    const auto amounts = amountsOf(award), things = thingsOf(award);
    const auto rows = (std::ssize(amounts) + kAmountsInRow - 1) / kAmountsInRow;
    const float above = amounts.empty() ? 0 : float(50 * rows + 8);
    const float height = std::max(above + (things.empty() ? 0 : 152), kLeastHeight);
    auto& scroll = node<ScrollView>("scrollview");
    scroll.removeAllChildren();
    scroll.setContentSize({ scroll.getViewSize().width, height });
    scroll.setContentOffset({ 0, kLeastHeight - height });
    scroll.setClipping(height > kLeastHeight); // without scrolling, the content may extend a little beyond the view

    for (int index = 0; auto* line : amounts) {
        put(line, { float(38 + index % kAmountsInRow * 160), height - float(27 + index / kAmountsInRow * 50) });
        ++index;
    }
    if (!amounts.empty() && !things.empty())
        put(ZQCCBNode::create("publish/Common/UI/tip_jiangli_line.ccbi"),
            { scroll.getViewSize().width / 2, height - above });
    for (float x = 72; auto* icon : things)
        put(icon, { std::exchange(x, x + 114), height - above - 58 });
}

void AwardTipScene::put(Node* part, Point position)
{
    if (!part)
        return;
    part->setPosition(position);
    node<ScrollView>("scrollview").addChild(part);
}

void AwardTipScene::onExit()
{
    PveManager::Instance()->setAwardStageId(-1);
    Screen::onExit();
}
