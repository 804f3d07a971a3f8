/*
 * Runs the home screen from two tables, House::all for the houses and kEntries for the drop-down
 * list, in which each row ties a button to the function that opens its feature. Both kinds of
 * button ask isOpen before that function runs. init builds icons, houses and list once, while
 * onEnter brings the red dots and the closed state of the list up to date on each visit. Opening
 * the list enables its entries and disables the houses, and closing it does the reverse. The home
 * screen's red dots share one numbering: 0 to 4 are the houses, 5 to 8 the icons.
 */
#include "GameUI/MainScene.h"

#include "Base/GameSettings.h"
#include "Base/TextIds.h"
#include "Base/ZQPlatform.h"
#include "Battle/BattleMovie.h"
#include "engine/action/actions.h"
#include "engine/base/log.h"
#include "engine/draw/sprite.h"
#include "engine/ui/button.h"
#include "Extensions/ZQCCBNode.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "ModelManager/activities/RewardNoticeManager.h"
#include "ModelManager/ButtonManager.h"
#include "ModelManager/FeatureHooks.h"
#include "ModelManager/FeatureIds.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/GlobalManager.h"
#include "ModelManager/GuideIds.h"
#include "ModelManager/league/LeagueRequests.h"
#include "ModelManager/NoticeManager.h"
#include "ModelManager/people/ChatManager.h"
#include "ModelManager/people/FriendManager.h"
#include "ModelManager/people/MailManager.h"
#include "ModelManager/pets/PetManager.h"
#include "ModelManager/SysSettingManager.h"
#include "ModelManager/trade/GiftManager.h"
#include "network/protocol/ServerCommand.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr int kAlways = -1; // for buttons that don't need a feature
constexpr int kNeverHidden = kProfileFeature; // a feature that is open from the start, so its buttons are never hidden

// Returns whether the feature is open. If it's closed, shows a tip with the level at which it opens.
bool isOpen(int feature)
{
    // kAlways is tested first, so the ButtonManager isn't asked about -1, which isn't a feature.
    return feature == kAlways || ButtonManager::Instance()->isOpened(feature, true);
}

// The view is a template argument, so that each view<...> is a plain function and fits the `open`
// pointers in the tables, which take no arguments.
template <unsigned viewId>
void view()
{
    CGame::Instance()->ClosePopupsAndChangeView(kGameScene, viewId);
}

void noticeBoard()
{
    CGame::Instance()->ShowPopup(kNoticeBoardView);
}

void generals()
{
    // view passes on nothing but the id, so the manager has to be told what to show before the
    // view opens.
    GeneralManager::Instance()->setGenerallistType(kDetailFromList, kDetailOfGeneral);
    view<kGeneralsView>();
}

// Only sends a request and opens no view itself. It serves both the entry add_item_08, which has
// no condition, and the house btn_youli, which needs kAdventureFeature.
void league()
{
    DataPacketFactory::SendZQCMD_CS_LEAGUE_ENTER();
}

void pets()
{
    PetManager::Instance()->setListFrome(kPetsFromHome);
    view<kPetsView>();
}

void userCentre()
{
    ZQPlatform::Instance()->ZQInvokeGameUserCenterView();
}

void forum()
{
    if (auto address = SysSettingManager::Instance()->getGameForumAddressStr(); !address.empty())
        CGame::Instance()->OpenUrl(address);
}

void fanPage()
{
    ZQPlatform::Instance()->ZQOpenUrl(gameSetting("communityPage"));
}

void ranking()
{
    if (isOpen(kRankingFeature))
        view<kRankingView>();
}

void recharge()
{
    CGame::Instance()->ShowPopup(GiftManager::Instance()->isShowChong() ? kRechargeNoticeView : kRechargeView);
}

void chat()
{
    ChatManager::Instance()->onDirectChatView();
}

void mail()
{
    ButtonManager::Instance()->onClickBtn(kMailFeature);
}

// The entries of the drop-down list, in the same order as their red dots in the NoticeManager.
constexpr struct Entry {
    const char* button;
    void (*open)();
    int feature = kAlways; // the feature that must be open when the button is tapped
    // Follows `feature` unless a row says otherwise. add_item_03 is tied to kFriendsFeature for
    // both purposes, whereas add_item_011 needs kPetsFeature to open but stays visible while that
    // is closed, because it has kNeverHidden here.
    int hiddenWith = feature; // while this feature is closed, the button is hidden if the table of features says so
} kEntries[] = {
    { "add_item_00", view<kWardsView>, kWardsFeature },
    { "add_item_01", view<kRankingView>, kRankingFeature },
    { "add_item_02", noticeBoard },
    { "add_item_03", view<kFriendsView>, kFriendsFeature },
    { "add_item_04", mail, kMailFeature },
    { "add_item_05", view<kChatView>, kChatFeature },
    { "add_item_06", view<kSettingsView>, kSettingsFeature },
    { "add_item_07", view<kMysticShopView>, kMysticShopFeature },
    { "add_item_08", league, kAlways, kNeverHidden },
    { "add_item_09", userCentre, kAlways, kNeverHidden },
    { "add_item_010", view<kComposeView>, kComposingButtonFeature, kNeverHidden },
    { "add_item_011", pets, kPetsFeature, kNeverHidden },
    { "add_item_012", view<kBareView> },
    { "add_item_099", forum },
    { "add_item_100", fanPage },
};
// Only the first 13 entries can have red dots. If more than 6 of the first 12 entries are visible, the list opens
// fully, otherwise halfway.
constexpr int kMarkedEntries = 13, kCountedEntries = 12;
constexpr int kEntriesInHalf = 6;

}

// The rows are static, so m_pressed and the callbacks can hold pointers and references to them for
// as long as the screen exists.
struct MainScene::House {
    const char* button;
    const char* picture; // name of a nested scene file
    void (*open)();
    int feature = kAlways;
    // The house's name in the tip "... opens at level ...", which appears when the player taps a locked house. If the
    // name is empty, a locked house plays its animation, and then shows the feature's own tip.
    STR_CONST name = {};
    // The timeline that follows when the house has been released and its feature is open.
    const char* afterwards = "Default Timeline";

    // Only declared here, because House is still incomplete inside its own definition.
    static const House all[5];
};
// The position in this table is also the number of the house's red dot: btn_pve has index 2, so
// its dot belongs to the node home_notice2.
const MainScene::House MainScene::House::all[] = {
    { "btn_kapaipu", "ccb_kapaipu", generals },
    { "btn_zhuangbei", "ccb_zhuangbei", view<kMeltingView>, kMeltingFeature, kTextMelting },
    { "btn_pve", "ccb_pve", view<kChapterView> },
    { "btn_qingyuan", "ccb_qingyuan", view<kWorldMapView>, kWorldMapFeature, kTextWorldMap },
    { "btn_youli", "ccb_youli", league, kAdventureFeature, {}, "Select Timeline 2" },
};

MainScene::~MainScene()
{
    log("main scene ~");
}

bool MainScene::init()
{
    m_music = "zhujiemian";
    if (!initCCBRoot("publish/Home/Scene/Home_01.ccbi"))
        return true;
    listen({ ZQCMD_SC_ACTIVITYS_SYN, ZQCMD_CSC_LEAGUE_ATTR_SYNC, ZQCMD_REWARD_SYNC, ZQCMD_CSC_HDX_SYNC,
               ZQCMD_SC_DAILYACTIVITY_SC_LIST },
        [] { NoticeManager::Instance()->updateHomeNotice(); }); // updates the red dots for events and rewards
    // The recall and mail icons may be absent when the screen is built. These messages add them
    // later, and `true` lets the row slide to its new places.
    listen({ ZQCMD_CSC_INVITE_LEFT_FRIEND_ENTRANCE }, [this] { setRefluenceIcon(true); });
    listen({ ZQCMD_CSC_MAIL_LIST }, [this] {
        setMailIcon(true);
        NoticeManager::Instance()->updateBarNotice();
    });
    // New messages arrive one by one, or as a list if the player was away.
    listen({ ZQCMD_CSC_CHAT, ZQCMD_CSC_CHAT_LIST }, &MainScene::updateChatNotice);
    addTipIcons();
    // If a house lacks its animations, the list isn't added and m_list stays null. Functions that
    // can run without the list therefore have to check it.
    if (addHouses())
        addList();
    for (int i = 0; i < int(std::size(House::all)); ++i)
        NoticeManager::Instance()->setHomeNotice(scene()->FindNodeByName(format("home_notice%d", i)), i);
    return true;
}

void MainScene::onEnter()
{
    CCBCommonView::onEnter();
    // Until the list is opened, its entries must not react to taps.
    setBarEnable(false);
    BattleMovie::Instance()->setInBattle(false);
    auto* notices = NoticeManager::Instance();
    // The drop-down list is closed now, but may have been open when the player last left the home screen.
    notices->setBarShow(false);
    notices->updateBarNotice();
    notices->updateHomeNotice();
    // A private message may have arrived while another screen was open.
    updateChatNotice();
    tellGuide();
    // The guide has priority: while it shows, both popups are closed, and the RewardNoticeManager
    // isn't even asked.
    if (GuideManager::Instance()->isGuideShow()) {
        for (auto popup : { kRewardNoticeView, kNoticeBoardView })
            CGame::Instance()->ClosePopup(popup);
    } else if (RewardNoticeManager::Instance()->checkShowRewardNotice()) {
        CGame::Instance()->ShowPopup(kRewardNoticeView);
    }
}

void MainScene::onExit()
{
    NoticeManager::Instance()->clearBarNotice();
    NoticeManager::Instance()->clearHomeNotice();
    CCBCommonView::onExit();
}

Point MainScene::getTickerPosition() const
{
    return CCBCommonView::getTickerPosition() - Point { 0, 150 }; // below the top bar
}

bool MainScene::addHouses()
{
    bool whole = true;
    for (auto& house : House::all) {
        // `house` refers to a row of the static table and not to a copy in the loop, so the
        // callbacks can still use it after this function has returned.
        bind({ { house.button, [this, &house] { onPushBtnDown(house); }, kTouchDown },
            { house.button, &MainScene::onPushBtnUp, kTouchUp } });
        if (auto* timelines = Timelines::of(getNode(house.picture)))
            timelines->setCompleted(Callback([&](Node*, const std::string& timeline) {
                // The timeline in House::afterwards runs on the same node. Its end must not count
                // as the end of the pressing animation.
                if (timeline == "Select Timeline")
                    ccbPlayCallback(house);
            }));
        else
            whole = false;
    }
    return whole;
}

void MainScene::onPushBtnDown(const House& house)
{
    // A new press replaces the previous one. If another house is still playing its animation,
    // ccbPlayCallback sees at its end that it's no longer the pressed house and ignores it.
    m_pressed = &house;
    m_animationDone = m_released = false;
    // A locked house with a name stops here with its tip. Without an animation m_animationDone
    // stays false, so lifting the finger opens nothing.
    if (!house.name || ButtonManager::Instance()->checkOpenLvAndTip(house.feature, house.name))
        playAnim(getNode(house.picture), "Select Timeline");
}

void MainScene::onPushBtnUp()
{
    m_released = true;
    if (m_pressed && m_animationDone)
        ccbPlayCallback(*m_pressed);
}

// Opens the pressed house on the later of two events. If the animation ends first, this call only
// sets m_animationDone and returns, and onPushBtnUp calls again when the finger lifts. If the
// finger lifts first, m_released is already true when the animation ends, and a single call is
// enough.
void MainScene::ccbPlayCallback(const House& house)
{
    if (&house != m_pressed)
        return;
    m_animationDone = true;
    if (!m_released)
        return;
    // Forgotten before anything opens, so that one press can't open the house twice. `house` stays
    // valid, as it refers to the table and not to this pointer.
    m_pressed = nullptr;
    // This check matters for houses without a name, which weren't checked when they were pressed.
    if (!isOpen(house.feature))
        return;
    playAnim(getNode(house.picture), house.afterwards);
    if (hasAllowTouchParents()) // false if a popup has just opened; the feature would close it
        house.open();
}

void MainScene::setButtonEnable(bool enable)
{
    for (auto& house : House::all)
        scene()->setBtnEnable(house.button, enable);
}

void MainScene::addList()
{
    // Both buttons have the same handler, which tells them apart by their sender.
    m_list = &place("m_node_list", "publish/Home/UI/home_ui_01.ccbi",
        { { "btn_list", &MainScene::onListBtnUp, kTouchUp }, { "btn_back", &MainScene::onListBtnUp, kTouchUp } });
    // The list starts closed. From here on, btn_back is enabled exactly while the list is open,
    // and stepBack relies on that.
    m_list->setBtnEnable("btn_back", false);
    setBarArrow(true);
    for (auto& entry : kEntries) {
        auto open = [&entry] {
            if (isOpen(entry.feature))
                entry.open();
        };
        if (m_list->hasMember(entry.button))
            m_list->bind(this, { { entry.button, open, kTouchUp } });
    }
    for (int i = 0; i < kMarkedEntries; ++i) {
        auto* entry = m_list->optionalMember(kEntries[i].button);
        if (entry && GlobalManager::Instance()->getAddBtnFlag(i) == 1)
            if (auto* tag = NoticeManager::createTagByType(kRecommendedBadge)) {
                tag->setPosition(37, 0);
                entry->addChild(tag);
            }
        // The number is simply appended, so entry 9 has tip09 and entry 10 has tip010, just as the
        // buttons are called add_item_09 and add_item_010.
        NoticeManager::Instance()->setBarNotice(m_list->optionalMember(format("tip0%d", i)), i);
    }
    // Hiding comes first, because lineUpEntries fills the gaps according to what is visible.
    checkOpenHideAddItem();
    lineUpEntries();
}

void MainScene::checkOpenHideAddItem()
{
    // Counting has a side effect: checkOpenAndHiddButton receives the button in order to hide it,
    // and its result says whether the entry drops out of the count. Entries with kAlways skip that
    // call and count as visible, and entries that the scene file lacks don't count. Index 12 and
    // later are neither hidden nor counted here.
    m_visibleEntries = int(std::count_if(kEntries, kEntries + kCountedEntries, [this](const Entry& entry) {
        auto* button = m_list->optionalMember(entry.button);
        return button
            && (entry.hiddenWith == kAlways
                || !ButtonManager::Instance()->checkOpenAndHiddButton(entry.hiddenWith, button));
    }));
}

// Closes the gaps that hidden entries leave. If only a few entries are visible, the list opens halfway, and entries
// further down would be out of sight.
void MainScene::lineUpEntries()
{
    m_list->with<Node>("entries", [](Node& entries) {
        // All places are collected before anything moves, since moving an entry overwrites its
        // own. With places A, B and C and the second entry hidden, the first entry keeps A and the
        // third moves to B. There are at least as many places as visible entries, so `next` never
        // runs past the end.
        std::vector<Point> places;
        for (auto& entry : entries.getChildren())
            places.push_back(entry->getPosition());
        auto next = places.begin();
        for (auto& entry : entries.getChildren())
            if (entry->isVisible())
                entry->setPosition(*next++);
    });
}

void MainScene::onListBtnUp(Object* sender, int event)
{
    // A null sender gets through only with a touch-down, and then closes the list. Any sender
    // other than btn_list closes it too.
    if (m_list && (sender || event == kTouchDown))
        openList(sender && sender == m_list->FindNodeByName("btn_list"));
}

// Switches everything that depends on the state of the list together. It needs m_list, which both
// callers have checked.
void MainScene::openList(bool open)
{
    auto* opening = m_visibleEntries > kEntriesInHalf ? "Select Timeline" : "Select_Half";
    // One timeline closes the list, whether it was opened fully or halfway.
    m_list->runAnimationByName(open ? opening : "Default Timeline");
    m_list->setBtnEnable("btn_list", !open);
    m_list->setBtnEnable("btn_back", open);
    // Houses and entries take turns, so a tap on the open list can't start a house as well.
    setButtonEnable(!open);
    setBarEnable(open);
    setBarArrow(!open);
    NoticeManager::Instance()->setBarShow(open);
    NoticeManager::Instance()->setBarNoticeVisibleByType(0, !open);
}

bool MainScene::stepBack()
{
    // No member records whether the list is open; the enabled state of btn_back tells. Without a
    // list there's nothing to close, and the result is false.
    auto* closes = m_list ? m_list->optionalMember<Button>("btn_back") : nullptr;
    const bool isOpen = closes && closes->isEnabled();
    if (isOpen)
        openList(false);
    return isOpen;
}

void MainScene::setBarEnable(bool enable)
{
    // onEnter calls this even if the scene has no list.
    if (m_list)
        for (auto& entry : kEntries)
            if (m_list->hasMember(entry.button))
                m_list->setBtnEnable(entry.button, enable);
}

void MainScene::setBarArrow(bool up)
{
    constexpr unsigned kDestinationAlpha = 0x0304;
    auto* picture = up ? "home_ui_up.png" : "home_ui_down.png";
    getSprite("iconarrow", picture, m_list);
    if (auto* glow = getSprite("iconarrow_glow", picture, m_list))
        glow->setBlendFunc({ kDestinationAlpha, kDestinationAlpha });
    // When the list opens, `up` is false, so setNeedNotice stores false and the marker is dropped.
    // After closing, the arrow shows until setNeedNotice(true) is called again.
    setNeedNotice(up && m_needNotice);
}

void MainScene::setNeedNotice(bool need)
{
    // Stored even while there's no list, so that setBarArrow can still show the marker when
    // addList runs later.
    m_needNotice = need;
    if (m_list)
        for (auto [member, visible] :
            { std::pair { "tip00", need }, { "iconarrow", !need }, { "iconarrow_glow", !need } })
            m_list->setChildVisible(member, visible);
}

void MainScene::addTipIcons()
{
    // The icons kept in m_icons share the holder gift1 and would lie on top of each other until
    // lineUpDynTipIcons spreads them out. The recharge and chat icons have holders of their own
    // and aren't moved.
    if (GiftManager::Instance()->isCommonGiftBtnShown())
        m_icons[kGiftIcon] = addTipIcon("gift1", "publish/Home/UI/home_ui_kaifulibao.ccbi", view<kOpeningGiftView>, 5);
    m_icons[kRankingIcon] = addTipIcon("gift1", "publish/Home/UI/home_ui_mainRank.ccbi", ranking, 6);
    m_icons[kActivityIcon] = addTipIcon("gift1", "publish/Home/UI/home_ui_huodong.ccbi", view<kActivityView>, 7);
    addTipIcon("gift6", "publish/Home/UI/home_ui_chongzhi.ccbi", recharge, 8);
    m_chatIcon = addTipIcon("grp_chat", "publish/Home/UI/home_ui_chat.ccbi", chat);
    // No animation while the screen is being built: the last call places the whole row at once.
    setRefluenceIcon(false);
    setMailIcon(false);
    lineUpDynTipIcons(false);
}

// Returns null if the scene lacks the holder or the icon can't be created. Callers store the
// result unchecked, so code that uses the icons has to skip null.
ZQCCBNode* MainScene::addTipIcon(const std::string& holder, const std::string& file, void (*open)(), int notice)
{
    auto* parent = getNode(holder);
    auto* icon = parent ? ZQCCBNode::create(file) : nullptr;
    if (!icon)
        return nullptr;
    parent->addChild(icon);
    icon->bind(this, { { "btn", open } });
    // 0 stands for "no red dot", which is possible because number 0 belongs to a house and not to
    // an icon.
    if (notice) {
        // The dot gets a node of its own inside the icon, 26 to the right of its origin and 32
        // above, so it moves along with the icon.
        auto* corner = Node::create();
        corner->setPosition(26, 32);
        icon->addChild(corner);
        NoticeManager::Instance()->setHomeNotice(corner, notice);
    }
    return icon;
}

void MainScene::setMailIcon(bool animate)
{
    // Adds the icon at most once, however many mail lists arrive, and not before there's an unread
    // message to count.
    if (m_icons[kMailIcon] || MailManager::Instance()->getUnReadSysCnt() == 0)
        return;
    m_icons[kMailIcon] = addTipIcon("gift1", "publish/Home/UI/home_ui_youjian.ccbi", mail);
    if (animate)
        lineUpDynTipIcons(true);
}

void MainScene::setRefluenceIcon(bool animate)
{
    if (!FriendManager::Instance()->isRefluenceOpen())
        return;
    auto& icon = m_icons[kRecallIcon];
    // Created on the first call only, while the red mark below is brought up to date on each call.
    if (!icon)
        icon = addTipIcon("gift1", "publish/Home/UI/home_ui_zhaojiling.ccbi", view<kRecallView>);
    if (icon)
        icon->setChildVisible("red", FriendManager::Instance()->getLeftBonusCanSelectCount() > 0);
    if (animate)
        lineUpDynTipIcons(true);
}

void MainScene::updateChatNotice()
{
    if (m_chatIcon)
        m_chatIcon->runAnimationByName(ChatManager::Instance()->getPrivateChatNum() != 0 ? "shine" : "stop");
}

// Places the icons side by side, from their holder's origin to the left. The more icons there are, the closer they are
// together.
void MainScene::lineUpDynTipIcons(bool animate)
{
    constexpr int kRoom = 350, kWidestStep = 100;
    int present = int(std::ranges::count_if(m_icons, [](auto* icon) { return icon; }));
    // Three icons would get 350 / 3 = 116, which is cut to 100, so they stand at 0, -100 and -200.
    // Five icons get 350 / 5 = 70 and reach -280. The inner max avoids a division by zero when
    // there are no icons.
    int step = std::min(kRoom / std::max(present, 1), kWidestStep), x = 0;
    // The order is that of DynamicIcon, so it doesn't depend on which icon was added first.
    for (auto* icon : m_icons) {
        if (!icon)
            continue;
        Point goal { float(x), icon->getPositionY() };
        // Another icon may arrive during the 0.2 seconds of a movement. The old movement would
        // still pull towards a place that is out of date.
        icon->stopAllActions();
        if (animate)
            icon->runAction(MoveTo::create(0.2f, goal));
        else
            icon->setPosition(goal);
        x -= step;
    }
}

// Returns false only if the guide leads to an icon that isn't on the screen. For a guide that
// isn't in kGuides, it returns true and leaves the step untouched.
bool MainScene::pointGuide(GuideOverlay& step, int guide)
{
    constexpr std::pair<int, DynamicIcon> kGuides[] = { { kLevelGiftsGuide, kGiftIcon },
        { kDivinationGuide, kActivityIcon } };
    for (auto [leadingTo, icon] : kGuides) {
        if (leadingTo != guide)
            continue;
        if (!m_icons[icon])
            return false;
        step.pointAt(*m_icons[icon]);
    }
    return true;
}
