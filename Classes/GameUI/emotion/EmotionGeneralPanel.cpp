/*
 * Keeps the ids of the generals who are onboard in m_generals and shows them as rows of a table
 * that slides in and out. The rows store only an id and look the general up in EmotionManager when
 * they are filled. A server update rebuilds the list at once while the panel is shown. Otherwise
 * it only sets m_outdated, and the next opening rebuilds the list. A tap on the tab sets m_moving,
 * which blocks further taps until the end of the animation clears it.
 */
#include "GameUI/emotion/EmotionGeneralPanel.h"

#include "Base/TextIds.h"
#include "ModelManager/affection/EmotionManager.h"
#include "ModelManager/Character.h"
#include "network/protocol/ServerCommand.h"

using namespace engine;

namespace {

class FriendEmotionCell : public SceneCell {
public:
    bool init() override
    {
        if (!loadScene("publish/Scene/wordmap_list.ccbi"))
            return false;
        scene()->setLableBMFont("content_str", kTextVisit);
        // The handler reads m_general at the moment of the tap, so one binding is enough even if
        // the cell is later filled with another general.
        bind("button", [this] { EmotionManager::Instance()->onDirectVisit(m_general); });
        return true;
    }

    // Null hides the whole row. Otherwise two flags decide the look: jealousy changes the icons,
    // and a closed place changes the button and the text colour.
    void setGeneralAdmireInfo(const EmotionAdmireInfo* general)
    {
        auto& row = *scene();
        row.setVisible(general);
        if (!general)
            return;
        m_general = general->generalID();
        const bool jealous = general->jealous(), reachable = general->issenarioopen();
        row.setSprite("head_img", general->iconpath());
        row.setLableTTF("name_str", general->name());
        row.setLableTTF("admire_num", general->admireValue());
        row.setChildVisible("newicon", general->isactive());

        // Exactly one of these two pictures is visible. The level needs both an open place and a
        // general who isn't jealous.
        row.setChildVisible("chicu", jealous);
        row.setChildVisible("icon_img", !jealous);
        if (auto icon = general->icon(Character::Instance()->getSex()); !icon.empty())
            row.setSpriteFrame("icon_img", icon);
        row.setChildVisible("admire_lv", reachable && !jealous);
        row.setLableTTF("admire_lv", general->admireLevel());

        // Jealousy overrides the "done" pictures: a jealous general who has already chatted still
        // gets the plain icon, in gray.
        row.setSpriteFrame("icon_chat", general->chatted() && !jealous ? "icon_liaotian_s.png" : "icon_liaotian.png");
        row.setSpriteFrame("icon_date", general->dated() && !jealous ? "icon_yuehui_s.png" : "icon_yuehui.png");
        for (auto* icon : { "icon_chat", "icon_date" })
            row.setSpriteGray(icon, jealous);

        const auto color = reachable ? Color { 255, 255, 255 } : Color { 174, 49, 46 };
        row.setLableTTF("place_str", general->senearioName());
        row.setLableTTFColor("place_str", color);
        row.setLableBMFColor("place", color);
        row.setChildVisible("button", reachable);
        row.setChildVisible("gray_btn", !reachable);
    }

private:
    int m_general = -1;
};

// Accepts ids that the manager doesn't know and returns false for them. The marks and the jump of
// "btn_new" share this test, so they agree on who counts as active.
bool isActiveGeneral(int id)
{
    auto* general = EmotionManager::Instance()->getEmotionAdmireInfoByID(id);
    return general && general->isactive();
}

}

bool EmotionGeneralPanel::init()
{
    if (!loadScene("publish/Scene/wordmap_list_bg.ccbi"))
        return true; // not false, because the screens use this object even if the scene file is missing
    bind({ { "showfriendbtn", &EmotionGeneralPanel::onClickShowFriendBtn },
        { "btn_new", &EmotionGeneralPanel::onClickNewGeneral } });
    scene()->setSpriteFrame("head", Character::Instance()->getSex() ? "t2.png" : "t1.png");
    scene()->setAnimationCompletedCallback(Callback(this, &EmotionGeneralPanel::onAniOver));
    // With BottomUp, index 0 of m_generals is the lowest row. onClickNewGeneral() relies on this
    // order.
    showList<FriendEmotionCell>("showfriendlist",
        { .cellSize = { 523, 170 },
            .order = TableView::BottomUp,
            .count = [this] { return int(m_generals.size()); },
            .fill =
                [this](FriendEmotionCell& cell, int i) {
                    cell.setGeneralAdmireInfo(
                        EmotionManager::Instance()->getEmotionAdmireInfoByID(m_generals[size_t(i)]));
                } });
    listen({ ZQCMD_SC_EMOTION_SYNC, ZQCMD_SC_SCENARIO_SYN }, [this] {
        // Must be set before the reload, because reloadAdmireList() clears it again.
        m_outdated = true;
        if (m_shown)
            reloadAdmireList();
    });
    return true;
}

void EmotionGeneralPanel::onEnter()
{
    SceneOwner::onEnter();
    reloadAdmireList();
}

void EmotionGeneralPanel::reloadAdmireList()
{
    m_outdated = false;
    m_generals.clear();
    for (auto& general : EmotionManager::Instance()->getmotionAdmireInfoVector(0))
        if (general.onboard())
            m_generals.push_back(general.generalID());
    // If the list is empty, any_of returns false and all three marks are hidden.
    for (auto* mark : { "effect", "grp_new", "new_btn_spt" })
        scene()->setChildVisible(mark, std::ranges::any_of(m_generals, isActiveGeneral));
    reloadList("showfriendlist");
}

// While the panel is closed, the sparkle "effect" marks the tab that opens the panel. While the panel is open, the
// sparkle marks the button "btn_new".
void EmotionGeneralPanel::setShown(bool shown)
{
    m_shown = shown;
    scene()->setSpriteFlipX("head", shown);
    scene()->setChildPosX("effect", shown ? 292 : 378);
}

void EmotionGeneralPanel::hidePanel()
{
    // Releases the tap lock together with m_shown, so pauseInteract() is false as soon as this
    // returns.
    m_moving = false;
    setShown(false);
    scene()->runAnimationByName("out");
}

void EmotionGeneralPanel::onClickShowFriendBtn()
{
    // The exchange sets the lock and returns its old value: the first tap gets false and goes on,
    // and a second tap during the slide gets true and is dropped.
    if (std::exchange(m_moving, true))
        return;
    setShown(!m_shown);
    // Runs after setShown(), so m_shown is already the new state. Reloading before the animation
    // lets the panel slide in with current rows.
    if (m_shown && m_outdated)
        reloadAdmireList();
    scene()->runAnimationByName(m_shown ? "show" : "hide");
}

void EmotionGeneralPanel::onClickNewGeneral()
{
    // Searches from the back, which finds the highest active row. With 5 generals and the last
    // active one at index 3, rend() - active is 4, and subtracting 1 gives index 3 again.
    auto active = std::find_if(m_generals.rbegin(), m_generals.rend(), isActiveGeneral);
    if (!m_moving && active != m_generals.rend())
        node<ZQTableView>("showfriendlist").selectCellByIndex(int(m_generals.rend() - active) - 1, false);
}
