/*
 * Fills two tables with leagues: those received from the list or a search, and the ranking. Rows
 * of both kinds pass through showLeagueEntry(), which writes the texts and sets up the button.
 * showFound() uses a row class that can turn into a button for more leagues, while showRanking()
 * fills plain cells. Rows read the XianMengDPManager by index and fill themselves again when an
 * application has been answered.
 */
#include "GameUI/XianMeng/LeagueLists.h"

#include "Base/TextIds.h"
#include "Base/ZQStringTool.h"
#include "Extensions/UntrustedText.h"
#include "Framework/SceneOwner.h"
#include "GameUI/common/Marks.h"
#include "ModelManager/league/XianMengDPManager.h"
#include "network/protocol/ServerCommand.h"

using namespace CProto;
using namespace engine;

namespace {

constexpr Size kLeagueRow { 600, 135 }, kMoreLeaguesRow { 600, 70 };

// Fills the part of a row that looks the same in the list of leagues and in the ranking.
void showLeagueEntry(SceneCell& row, const auto& league, int lettersOfNotice)
{
    auto& file = *row.scene();
    showUntrustedLine(file, "xmNameLabel", league.name, 180);
    showUntrustedLine(file, "xmanagerNameLabel", league.leader, 170);
    showUntrustedLine(file, "xmGonggaoLabel", ZQStringTool::getTrimedName(league.notice, lettersOfNotice), 170);
    file.setLableBMFont("xmLevelLabel", levelText(int(league.level)));
    constexpr ButtonFile kButton { nullptr, "xmShenqingButton", "xmButtonLabel" };
    setLook(file, kButton, league.applied ? ButtonLook::Slate : ButtonLook::Jade);
    setCaption(file, kButton, league.applied ? kTextCancel : kTextApply);
    // The button does the opposite of the present state: a league already applied to gets
    // "withdraw". Look, caption and action all depend on `applied`, so they have to be set
    // together.
    const auto option = league.applied ? eLeagueApplyOptType::withdraw : eLeagueApplyOptType::apply;
    // The guid and the option are copied, so a later tap doesn't need the league's entry to be in
    // the same place.
    row.bind(
        "xmShenqingButton", [guid = league.guid, option] { XianMengDPManager::Instance()->applyOption(guid, option); });
}

void showHeadCount(ZQCCBNode& file, const auto& league)
{
    file.setLableTTF("xmPeopleCountLabel", format("%d/%d", league.members, league.member_limit));
}

// A row for a league. The row after the last league has a button that loads more leagues.
class XianMeng_FamilyDefaultCellView : public SceneCell {
public:
    bool init() override
    {
        // Both looks of the row are loaded once, and show() merely switches between them, so a
        // reused cell can change from one to the other.
        m_more = ZQCCBNode::create("publish/xianmeng/more.ccbi");
        if (!m_more || !loadScene("publish/xianmeng/xm_sq_list.ccbi"))
            return false;
        m_more->setPosition(kMoreLeaguesRow.width / 2, kMoreLeaguesRow.height / 2);
        m_more->bind(this, { { "viewmoreBtn", askForMore } });
        addChild(m_more);
        return true;
    }

    void show(int index)
    {
        auto* league = XianMengDPManager::Instance()->getFamilyDataByIndex(index);
        scene()->setVisible(league);
        m_more->setVisible(!league);
        // The listener holds the index, so it's set anew when the row is given another one.
        listen({ ZQCMD_CSC_LEAGUE_APPLY }, [this, index] { show(index); });
        if (!league)
            return;
        showLeagueEntry(*this, *league, 12);
        showHeadCount(*scene(), *league);
    }

private:
    static void askForMore()
    {
        auto* leagues = XianMengDPManager::Instance();
        leagues->requestLeagueList(leagues->getFamilyListCurrentPage() + 1);
    }

    ZQCCBNode* m_more = nullptr;
};

// The number of rows, including the one that loads more. Search results don't have that row, because the next page
// would belong to the normal list.
int countFoundRows()
{
    auto* leagues = XianMengDPManager::Instance();
    const int held = leagues->getFamilyListCurrentCount();
    // With 20 of 45 leagues held there are 21 rows, the last of which asks for more. With all 45
    // held, the minimum of 46 and 45 drops that row.
    return std::min(leagues->isSearchList() ? held : held + 1, leagues->getFamilyListSumCount());
}

void showRankedLeague(SceneCell& row, int index)
{
    auto* league = XianMengDPManager::Instance()->getRankDataByIndex(index);
    if (!league)
        return;
    auto& file = *row.scene();
    showLeagueEntry(row, *league, 10);
    file.setLableTTF("xmFanrongLabel", ZQStringTool::GetNumShort(int(league->prosperity)));

    // Indexes start at 0, ranks at 1. Ranks 1 to 3 have a picture, and from 4 on the number is
    // written in a font.
    const int rank = index + 1;
    const bool hasMedal = rank <= 3;
    file.setChildVisible("rankNode01", hasMedal);
    file.setChildVisible("rankNode02", !hasMedal);
    if (hasMedal)
        file.setSpriteFrame("rankNum01", format("publish/Common/UI/liebiao/liebiao_02.plist#ph_num%d.png", rank));
    else
        file.setLableBMFont("rankNum02", rank);

    // The head count comes from a second set of data, found by guid. It's hidden while there is no
    // entry for this league.
    auto* counts = XianMengDPManager::Instance()->getRankData2ByGuid(league->guid);
    file.setChildVisible("xmPeopleNode", counts);
    if (counts)
        showHeadCount(file, *counts);
    row.listen({ ZQCMD_CSC_LEAGUE_APPLY }, [&row, index] { showRankedLeague(row, index); });
}

}

void LeagueLists::showFound(TableView& table)
{
    using Row = XianMeng_FamilyDefaultCellView;
    // Has to make the same choice as show(): an index without a league is the low row with the
    // button.
    auto sizeOf = [](int index) {
        return XianMengDPManager::Instance()->getFamilyDataByIndex(index) ? kLeagueRow : kMoreLeaguesRow;
    };
    showList<Row>(&table, { .sizeOf = sizeOf, .count = countFoundRows, .fill = &Row::show });
}

void LeagueLists::showRanking(TableView& table)
{
    auto fill = [](SceneCell& row, int index) {
        showRankedLeague(row, index);
        // A player who has a league, which is told by its name not being empty, sees the ranking
        // without the buttons to apply.
        row.scene()->setChildVisible("buttonNode", XianMengDPManager::Instance()->getXianmengName().empty());
    };
    showList<SceneCell>(&table,
        { .file = "publish/xianmeng/xm_ph_list.ccbi",
            .cellSize = kLeagueRow,
            .count = [] { return XianMengDPManager::Instance()->getXianmengRankCount(); },
            .fill = fill });
}
