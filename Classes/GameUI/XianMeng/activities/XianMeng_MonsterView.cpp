// The league's five guardian beasts, each of which raises an attribute of the members' generals. There's a list of all
// beasts, and a screen on which the player strengthens one of them.

#include "Base/SafeFileName.h"
#include "Base/TextIds.h"
#include "Framework/CGame.h"
#include "Framework/Reconnect.h"
#include "Framework/ResultTip.h"
#include "Framework/Screen.h"
#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "GameUI/common/Cost.h"
#include "GameUI/XianMeng/activities/LeagueActivityParts.h"
#include "Model/league.pb.h"
#include "ModelManager/league/XianMengDPManager.h"
#include "ModelManager/Lookup.h"
#include "network/protocol/ServerCommand.h"

#include <deque>

using namespace engine;

namespace {

using BeastStep = league::leagueMonsterGrowInfo;

struct BeastAttribute {
    STR_CONST name;
    const char* title; // sprite frame with the attribute's name
};
// Indexed by a step's buff_attr_type, so the order is fixed: 0 is health and 4 is speed.
constexpr BeastAttribute kBeastAttributes[] = { { kTextHealth, "tsl.png" }, { kTextAttack, "ghl.png" },
    { kTextDefence, "ftl.png" }, { kTextSpirit, "lll.png" }, { kTextSpeed, "sfl.png" } };

XianMengDPManager& beastKeeper()
{
    return *XianMengDPManager::Instance();
}

// Returns the beast's scene file for the list ("01") or for its own screen ("02"). Empty if the beast has no files.
std::string beastFile(int id, const char* suffix)
{
    auto* building = beastKeeper().getBuildingInfoById(id);
    // The name comes from a data table and becomes part of a path, so it has to pass
    // isSafeFileName first. With the name "abc" and the suffix "01", the result is
    // publish/xianmeng/abc01.ccbi.
    if (!building || !isSafeFileName(building->ccb_path()))
        return {};
    return "publish/xianmeng/" + building->ccb_path() + suffix + ".ccbi";
}

// A beast and its building in the league share one ID, so the text sets the beast's own level
// against the level of that building, for example "3/10".
std::string beastLevelText(const CProto::leagueMonsterInfo& beast)
{
    return format("%d/%d", beast.level, beastKeeper().getMyBuildingLevel(beast.id));
}

std::string beastBonusText(const BeastStep& step)
{
    // Type 0 is a fixed amount and the others are percentages: 50 becomes "+50" or "+50%".
    return format(step.buff_type() == 0 ? "+%d" : "+%d%%", step.buff_num());
}

std::string namedBeastBonusText(const BeastStep& step)
{
    auto* attribute = atIndex(kBeastAttributes, step.buff_attr_type());
    // For an attribute outside the table, the bonus is shown without a name.
    return (attribute ? StringManager::GetString(attribute->name) : "") + beastBonusText(step);
}

// Lists the beasts, each in its own scene file. The list and the beast's own screen are linked
// through the selected ID in XianMengDPManager.
class XianMeng_MonsterView : public Screen {
public:
    bool init() override
    {
        if (!loadScene("publish/xianmeng/xm_ss01.ccbi"))
            return false;
        bind({ { "xmBackButton", &Screen::close },
            { "btn_detail", [] { LeagueActivityParts::explain("publish/xianmeng/tip_moster.ccbi"); } } });
        listen({ ZQCMD_CSC_LEAGUE_ATTR_SYNC, ZQCMD_CSC_LEAGUE_MONSTER_ZHULING }, &Screen::refresh);
        listen({ kBackInGame }, [] { beastKeeper().requestMosterInfo(); });
        return true;
    }

    void refresh() override
    {
        LeagueActivityParts::showFunds(*scene());
        for (int id = CProto::eFirstMonster; id <= CProto::eLastMonster; ++id)
            if (auto* beast = beastKeeper().getMosterDynamicInfoById(id))
                show(*beast);
    }

private:
    void show(const CProto::leagueMonsterInfo& beast)
    {
        const auto file = beastFile(beast.id, "01");
        if (file.empty())
            return;
        // Copies the ID, because the tap comes long after this call and the beast's data may have
        // been replaced by then. The ID must be selected before the popup opens, since
        // XianMeng_MonsterInfoView reads it while it's being constructed.
        auto open = [id = beast.id] {
            beastKeeper().setSelectMonsterId(id);
            CGame::Instance()->ShowPopup(kLeagueBeastView);
        };
        // The first beast goes into long01, the next into long02 and so on.
        auto& figure = place(format("long0%d", beast.id - CProto::eFirstMonster + 1), file, { { "button", open } });
        figure.setLableTTF("level_label", beastLevelText(beast));
        if (auto* step = beastKeeper().getMosterStaticInfoById(beast.id, beast.level))
            figure.setLableTTF("value_label", beastBonusText(*step));
    }
};

// Shows one beast, its current bonus and what the next level takes. The buttons send a request,
// and the events listened to in init bring the results: new data leads to refresh, while the
// server's tips wait in a queue for showNextTip.
class XianMeng_MonsterInfoView : public Screen {
public:
    bool init() override
    {
        if (!loadScene("publish/xianmeng/xm_ss02.ccbi"))
            return false;
        bind({ { "xmBackButton", &Screen::close }, { "one_button", [this] { infuse(kOnce); } },
            { "ten_button", [this] { infuse(kTenTimes); } } });
        if (auto file = beastFile(m_id, "02"); !file.empty())
            place("long_node", file);
        // The title is taken from the row for level 1, so it doesn't depend on the beast's own
        // data, which may not be there yet.
        auto* first = beastKeeper().getMosterStaticInfoById(m_id, 1);
        if (auto* attribute = first ? atIndex(kBeastAttributes, first->buff_attr_type()) : nullptr)
            scene()->setSpriteFrame("name_node", attribute->title);
        listen({ ZQCMD_CSC_USERINFO_SYN, ZQCMD_CSC_LEAGUE_ATTR_SYNC, ZQCMD_CSC_LEAGUE_MONSTER_LIST,
                   ZQCMD_CSC_LEAGUE_MONSTER_ZHULING },
            &Screen::refresh);
        // Each tip is taken over as it arrives and kept in the queue, because the next message may
        // come before this one has been shown.
        listen({ ZQCMD_SC_HIGHLIGHT_TIP }, [this] { m_tips.emplace_back(ResultTip::ofServer()); });
        // Without an interval it runs in each frame, which is why m_pause counts frames.
        schedule(&XianMeng_MonsterInfoView::showNextTip);
        return true;
    }

    void refresh() override
    {
        LeagueActivityParts::showFunds(*scene());
        LeagueActivityParts::showPurse(*scene());
        auto* beast = beastKeeper().getMosterDynamicInfoById(m_id);
        // Funds and purse are already up to date here. The beast's labels wait for a refresh that
        // finds its data.
        if (!beast)
            return;
        scene()->setLableTTF("level_label", beastLevelText(*beast));
        auto* step = beastKeeper().getMosterStaticInfoById(m_id, beast->level);
        if (!step)
            return;
        scene()->setLableTTF("buff_label", namedBeastBonusText(*step));
        // The highest level is tested before looking for a next step, so a further row in the
        // table doesn't matter once the beast is fully grown.
        if (beast->level >= beastKeeper().getBuildingUpgradeMaxLvById(m_id))
            showFullyGrown();
        else if (auto* next = nextStep())
            showWayTo(*next, beast->spirit);
    }

private:
    // The values are sent to the server as they are: ten times is mode 2, not 10.
    enum Mode { kOnce = 1, kTenTimes };
    static constexpr int kFramesBetweenTips = 30;

    // Returns the table row for the level after the current one, or null if the beast's data or
    // that row isn't there. Both refresh and infuse rely on it, so the costs shown and the step
    // requested belong together.
    const BeastStep* nextStep() const
    {
        auto* beast = beastKeeper().getMosterDynamicInfoById(m_id);
        return beast ? beastKeeper().getMosterStaticInfoById(m_id, beast->level + 1) : nullptr;
    }

    void showWayTo(const BeastStep& next, uint32_t spirit)
    {
        scene()->setLableTTF("next_label", namedBeastBonusText(next));
        scene()->setLableTTF(
            "condition_label", format("%d%s", next.user_level(), StringManager::GetString(kTextLevel)));
        scene()->setLableTTF("lingli_label", format("%d/%d", spirit, next.sprite_needed()));
        // The conversion cuts off the fraction: 45 of 60 gives 75, and 1 of 3 gives 33.
        scene()->setProgress("progress", int(LeagueActivityParts::percentOf(spirit, next.sprite_needed())));
        scene()->setLableTTF("zhuling_tip",
            Cost::textWith(
                kTextBeastCosts, { Cost::priceText(next.contri_need()), Cost::priceText(next.money_need()) }));
    }

    void showFullyGrown()
    {
        for (auto* button : { "one_button", "ten_button" }) {
            // The player's finger may still be on the button when the last level is reached, so
            // the highlight is removed before the button is disabled.
            node<Control>(button).setHighlighted(false);
            scene()->setBtnEnable(button, false);
        }
        scene()->setChildVisible("zhuling_tip", false);
        scene()->setChildVisible("info_node", false);
        scene()->setChildVisible("level_full_text", true);
        // There's no next step to take a needed amount from.
        scene()->setLableTTF("lingli_label", "--/--");
        scene()->setProgress("progress", 100);
    }

    void infuse(Mode mode)
    {
        // Sends the index of the next step's row, not its level. Without a next step, nothing is
        // sent.
        if (auto* next = nextStep())
            beastKeeper().requestMosterZhuling(next->index(), mode);
    }

    // Shows the waiting tips one after the other, because strengthening a beast ten times can produce ten tips at once.
    void showNextTip(float)
    {
        // If ten tips arrive at once, the first is shown in the next frame, and each following one
        // 31 frames later: 30 to count down and one to show it. The count also runs down while the
        // queue is empty, so a tip that comes later is shown without delay.
        if (m_pause > 0) {
            --m_pause;
        } else if (!m_tips.empty()) {
            ResultTip::show(*this, m_tips.front());
            m_tips.pop_front();
            m_pause = kFramesBetweenTips;
        }
    }

    LoadedSheets m_sheets { "publish/xianmeng/xm_shshou_p1.plist" };
    // Read once during construction, so the screen stays with its beast even if another one is
    // selected later.
    const int m_id = beastKeeper().getSelectMonsterId();
    // The references keep the tips alive until they've been shown.
    std::deque<Ref<ResultTip>> m_tips;
    int m_pause = 0; // number of frames until the next tip
};

}

// Makes both screens known under their IDs. It has to run before anything opens them, including
// the list's button, which opens kLeagueBeastView.
void addLeagueBeasts()
{
    ViewRegistry::add<XianMeng_MonsterView>(kLeagueBeastsView);
    ViewRegistry::add<XianMeng_MonsterInfoView>(kLeagueBeastView);
}
