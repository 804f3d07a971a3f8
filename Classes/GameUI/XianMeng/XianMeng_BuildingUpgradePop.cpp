/*
 * Offers to raise one of the league's buildings by a level and shows the price and the effect.
 * setUpgradeData() chooses the building and fills the popup, and refresh() calls it again with the
 * current level whenever the league's attributes change. onUpgrade() checks the player's rank, the
 * league's level and its prosperity before it sends the request. Cases that can't go on close the
 * popup, mostly with a tip through refuse().
 */
#include "GameUI/XianMeng/XianMeng_BuildingUpgradePop.h"

#include "Base/TextIds.h"
#include "Base/ZQStringTool.h"
#include "engine/input/touch.h"
#include "engine/ui/tap.h"
#include "Extensions/ZQText.h"
#include "Framework/Reconnect.h"
#include "GameUI/common/Cost.h"
#include "GameUI/common/Marks.h"
#include "GameUI/common/ScrollColumn.h"
#include "Model/league.pb.h"
#include "ModelManager/league/LeagueRequests.h"
#include "ModelManager/league/XianMengDPManager.h"
#include "network/protocol/ServerCommand.h"

using namespace engine;

std::string buildingLevelText(int level)
{
    constexpr size_t kMostBytes = 9;
    return std::string(ZQStringTool::cutToBytes(levelText(level), kMostBytes));
}

bool XianMeng_BuildingUpgradePop::init()
{
    if (!loadScene("publish/xianmeng/tip_shengji.ccbi"))
        return false;
    bind({ { "btn_close", &Screen::close }, { "btn_cancle", &Screen::close },
        { "btn_ok", &XianMeng_BuildingUpgradePop::onUpgrade } });
    listenDebounced({ ZQCMD_CSC_LEAGUE_ATTR_SYNC }, &Screen::refresh); // another officer may raise the building first
    assumeDoneOnReconnect(*this, { ZQCMD_CSC_LEAGUE_BUILDINGLEVELUP }, [this] {
        close();
        XianMengDPManager::Instance()->enterLeague(); // only the reply to this contains the levels of all buildings
    });
    return true;
}

void XianMeng_BuildingUpgradePop::refresh()
{
    // A negative id means that no building has been chosen, so there's nothing to look up.
    if (m_building < 0)
        return;
    const int level = XianMengDPManager::Instance()->getMyBuildingLevel(m_building);
    // If the popup offers level 4 and another officer reaches it first, it now offers level 5 at
    // another price. A touch begun before that must not confirm the new offer.
    if (level != m_level) { // then the player hasn't read the new price yet
        TouchDispatcher::get().cancelAll();
        holdTaps(*this);
    }
    setUpgradeData(m_type, m_building, level);
}

void XianMeng_BuildingUpgradePop::setUpgradeData(int type, int building, int level)
{
    // Stored before the checks, since refresh() compares with m_level and onUpgrade() sends it.
    std::tie(m_type, m_building, m_level) = std::tuple(type, building, level);
    auto* league = XianMengDPManager::Instance();
    const int highest = league->getBuildingUpgradeMaxLvById(building);
    if (level == highest)
        return refuse(kTextHighestLevel);
    // A level below the highest but without data for the next one closes the popup without a tip.
    auto* next = league->getBuildingUpgradeInfoById(building, level + 1);
    if (!next)
        return close();

    scene()->setLableBMFont("curLevel", buildingLevelText(level));
    // If the highest level is 10, a building at 9 shows the text for the highest level instead of
    // a 10.
    scene()->setLableBMFont(
        "nextLevel", level + 1 == highest ? StringManager::GetString(kTextHighestLevel) : buildingLevelText(level + 1));
    if (auto* row = league->getBuildingInfoById(building))
        scene()->setLableBMFont("buildName", row->building_name());
    Cost::showPrice(*scene(), "fanrongduCost", league->getXianmengProsperity_point(), next->prosperity_point());

    auto& view = node<ScrollView>("upgradeDes");
    if (auto* text = ZQText::Create(next->des1(), int(view.getViewSize().width), 24, -1))
        ScrollColumn(view).add(text, text->getContentSize().height);
}

void XianMeng_BuildingUpgradePop::onUpgrade()
{
    auto* league = XianMengDPManager::Instance();
    // The first condition that fails decides the tip, so a plain member is told about rank even if
    // prosperity is short too. Prosperity equal to the price is enough.
    auto* next = league->getBuildingUpgradeInfoById(m_building, m_level + 1);
    if (league->getMyXianmengIdentity() == CProto::eIdentity::member)
        refuse(kTextOnlyLeadersMay);
    else if (next && next->statue_level() > league->getXianmengLevel())
        refuse(kTextLeagueLevelTooLow);
    else if (next && next->prosperity_point() > league->getXianmengProsperity_point())
        refuse(kTextTooLittleProsperity);
    else
        DataPacketFactory::SendZQCMD_CSC_LEAGUE_BUILDINGLEVELUP(league->getXianmengGuid(), m_type, m_level);
}

void XianMeng_BuildingUpgradePop::refuse(STR_CONST text)
{
    close();
    tip(text);
}
