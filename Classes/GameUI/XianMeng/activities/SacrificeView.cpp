// The prayer hall. It shows a god's shrine, a scrolling list of the league's latest prayers, and a card for each prayer
// that the player can make.

#include "Base/TextIds.h"
#include "engine/action/actions.h"
#include "engine/text/label.h"
#include "Extensions/UntrustedText.h"
#include "Framework/Reconnect.h"
#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "GameUI/common/CCBCommonView.h"
#include "GameUI/common/Cost.h"
#include "GameUI/XianMeng/activities/LeagueActivityParts.h"
#include "GameUI/XianMeng/LeagueHooks.h"
#include "Model/league.pb.h"
#include "ModelManager/league/SacrificeManager.h"
#include "ModelManager/league/XianMengDPManager.h"
#include "ModelManager/Lookup.h"
#include "network/commands/Replies.h"

using namespace engine;

namespace {

// The height of a row in the log, and also the distance that the rows move in one step.
constexpr float kPrayerLogStep = 46;
constexpr int kPrayerCardsInSight = 3;

struct Shrine {
    const char* file;
    CProto::eLeagueBuilding building;
};
// The index is SacrificeManager's godType, so the order of the entries matters.
constexpr Shrine kShrinesByGod[] = {
    { "publish/xianmeng/home_shen.ccbi", CProto::eStatueNvwa },
    { "publish/xianmeng/home_shen_sn.ccbi", CProto::eStatueShennong },
    { "publish/xianmeng/home_shen_fx.ccbi", CProto::eStatueFuxi },
};

// Accepts only relative paths without two dots in a row: "a/b.png" passes, but "/a.png" and
// "a/../b.png" don't. A name such as "a..b.png" is refused too.
bool staysInBundle(const std::string& path)
{
    return !path.starts_with('/') && path.find("..") == path.npos;
}

class SacrificeCellView : public SceneCell {
public:
    bool init() override { return loadScene("publish/xianmeng/jibai_cell.ccbi"); }

    void show(int id)
    {
        auto* prayer = XianMengDPManager::Instance()->getPrayInfoById(id);
        auto& card = *scene();
        // An id without an entry hides the card. Visibility is set both ways, so a hidden card
        // appears again when it's given a known id.
        card.setVisible(prayer);
        if (!prayer)
            return;
        card.setSpriteFrame("sprite_gold", prayer->consume_type() == 0 ? "zjm_icon_ying.png" : "zjm_icon_jing.png");
        // If the path is refused, the card keeps the picture that it has.
        if (staysInBundle(prayer->tribute_icon()))
            card.setSprite("sprite_item", prayer->tribute_icon());
        if (staysInBundle(prayer->pray_bg_res()))
            card.setSpriteFrame("sprite_bg", prayer->pray_bg_res());
        card.setLableTTF("label_type", prayer->pray_type());
        Cost::showPrice(card, "label_cost", prayer->consume_num());
        card.setLableTTF("label_prosperity", prayer->pray_prosprity());
        card.setLableTTF("label_contribution", prayer->pray_contribution());

        // This doesn't depend on the card's prayer, so all cards turn grey and lose their buttons
        // together.
        const bool canPray = SacrificeManager::Instance()->canPray();
        for (auto* picture : { "sprite_gold", "sprite_item", "sprite_bg" })
            card.setSpriteGray(picture, !canPray);
        card.setBtnEnable("btn_sacrifice", canPray);
        bind("btn_sacrifice", [id] { SacrificeManager::Instance()->SendSacrifice(id); });
    }

private:
    LoadedSheets m_sheets { "publish/Common/UI/common0.plist", LeagueActivityParts::kSheet };
};

// init sets up the parts that stay, and refresh fills in everything that can change. The view
// holds no copy of the data: the counts, the log and the offered prayers are read from
// SacrificeManager each time. refresh also runs when the server sends new values of the player or
// the league.
class SacrificeView : public CCBCommonView {
public:
    bool init() override
    {
        if (!initCCBRoot("publish/xianmeng/xm_jibai01.ccbi"))
            return false;
        m_music = "xianmeng";
        // With no prayers offered, the right arrow would ask for card -1. turnTo ignores the call
        // in that case.
        bind({ { "btn_back", LeagueActivityParts::backToLeague }, { "btn_left", [this] { turnTo(0); } },
            { "btn_right", [this] { turnTo(offered().size() - 1); } } });
        showShrine();
        node<ScrollView>("scroll_view").setTouchEnabled(false);
        // The ids are stored as signed 16-bit numbers, so one above 32767 reads as negative. The
        // cast restores it: -1 becomes 65535.
        showList<SacrificeCellView>("table_view",
            { .cellSize = { 196, 253 },
                .count = [] { return offered().size(); },
                .fill = [](auto& card, int i) { card.show(uint16_t(numberAt(offered(), i))); },
                .unhighlighted = [](SceneCell& card) { card.node<Control>("btn_sacrifice").setHighlighted(false); } });
        listen({ ZQCMD_CSC_USERINFO_SYN, ZQCMD_CSC_LEAGUE_ATTR_SYNC }, &Screen::refresh);
        requestOnOpen(*this, [] { SacrificeManager::Instance()->askForSacrificeInfo(); });
        return true;
    }

    void refresh() override
    {
        auto* hall = SacrificeManager::Instance();
        LeagueActivityParts::showFunds(*scene());
        LeagueActivityParts::showPurse(*scene());
        scene()->setLableTTF("label_all_count", format("%d/%d", hall->prayers.league_prayers, hall->leagueLimit()));
        // This builds the log anew, so its movement starts from the beginning at each refresh.
        showLog(hall->prayers.events);
        for (auto* arrow : { "btn_left", "btn_right" }) {
            scene()->setChildVisible(arrow, offered().size() > kPrayerCardsInSight);
            scene()->setBtnEnable(arrow, offered().size() > kPrayerCardsInSight);
        }
        reloadList("table_view");
    }

private:
    static const CProto::List<int16_t>& offered() { return SacrificeManager::Instance()->prayers.prayer_ids; }

    void turnTo(int card)
    {
        if (!offered().empty())
            node<ZQTableView>("table_view").selectCellByIndex(card, false);
    }

    void showShrine()
    {
        // godType is read only here, when the screen is set up. If it has no entry in the table,
        // the shrine's place stays as the scene file has it.
        auto* shrine = atIndex(kShrinesByGod, SacrificeManager::Instance()->godType);
        if (!shrine)
            return;
        auto& statue = place("node_god", shrine->file);
        statue.setLableBMFont("levelLabel", XianMengDPManager::Instance()->getMyBuildingLevel(shrine->building));
        statue.setScale(1.2f);
        statue.setAllowTouch(false);
    }

    // The rows start below the window and move up. When all of them have left the window, they start again.
    void showLog(const CProto::List<CProto::leagueParyEvent>& log)
    {
        auto& window = node<ScrollView>("scroll_view");
        window.removeAllChildren();
        float height = 0;
        // Goes from the last event to the first, and each row is placed above the one before, so
        // the first event ends up on top. A row that can't be made takes no space.
        for (int i = log.size() - 1; i >= 0; --i) {
            auto* row = makeLogRow(log[i]);
            if (!row)
                continue;
            // The first row made starts at -69, the second at -23 and the third at 23.
            const Point start { -20, height - 1.5f * kPrayerLogStep };
            auto* step = Sequence::create(Delay::create(1), MoveBy::create(0.1f, { 0, kPrayerLogStep }));
            row->setPosition(start);
            // Every row makes the same number of steps, so all return to their starts at the same
            // moment. With 10 events there are 13 steps of 1.1 seconds, which move a row by 598 in
            // 14.3 seconds.
            row->runAction(
                RepeatForever::create(Sequence::create(Repeat::create(step, log.size() + 3), Place::create(start))));
            window.addChild(row);
            height += kPrayerLogStep;
        }
        window.setContentSize({ window.getViewSize().width, height });
        // If the rows are higher than the window, the offset is negative and lines up the upper
        // edges: 460 in a window of 200 gives -260. Otherwise it's 0.
        window.setContentOffset({ 0, std::min(window.getViewSize().height - height, 0.f) });
        scene()->setChildVisible("empty", log.empty());
    }

    static ZQCCBNode* makeLogRow(const CProto::leagueParyEvent& event)
    {
        auto* row = ZQCCBNode::create("publish/xianmeng/jibai_item.ccbi");
        if (!row)
            return nullptr;
        using enum CProto::eIdentity;
        // For other roles the label keeps the text of the scene file.
        if (event.identity == elder || event.identity == leader)
            row->setLableTTF("label_role", event.identity == elder ? kTextElder : kTextLeader);
        showUntrustedLine(*row, "label_name", event.name, 160);
        // An event whose prayer is unknown still gets a row with the name, and the other two
        // labels stay as they are in the scene file.
        if (auto* prayer = XianMengDPManager::Instance()->getPrayInfoById(int(event.prayer_id))) {
            row->setLableTTF("label_type", prayer->pray_type());
            row->setLableTTF("label_count", prayer->pray_prosprity());
        }
        return row;
    }
};

}

void addLeaguePrayer()
{
    ViewRegistry::add<SacrificeView>(kLeaguePrayerView);
    onReply(&SacrificeManager::parseSacrificeInfo);
    // Only stores the god. The shrine is chosen in init, so this has to be called before the view
    // opens.
    leagueHooks().chooseGod = [](int godType) { SacrificeManager::Instance()->godType = godType; };
}
