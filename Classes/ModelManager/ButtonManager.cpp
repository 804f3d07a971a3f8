/*
 * Decides from the button table which features are open at a level, and turns a feature's id into
 * the action that opens its screen. readLocalData has to run first: it loads the table and indexes
 * its rows by level and by feature. stateAt finds the row for a level and reads the feature's
 * entry in it, and isOpened and the functions built on it rest on that. A click first looks for a
 * detour that the current guide asks for, and otherwise runs the function that openerOf finds.
 */
#include "ModelManager/ButtonManager.h"

#include "Base/TextIds.h"
#include "Base/ZQStringTool.h"
#include "engine/base/log.h"
#include "engine/node/node.h"
#include "Framework/CGame.h"
#include "Framework/TabStrip.h"
#include "Framework/ViewIds.h"
#include "Framework/ZQTipManager.h"
#include "Model/button.pb.h"
#include "ModelManager/AdventureIds.h"
#include "ModelManager/Character.h"
#include "ModelManager/EventIds.h"
#include "ModelManager/FeatureHooks.h"
#include "ModelManager/FeatureIds.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/GuideIds.h"
#include "ModelManager/GuideManager.h"
#include "ModelManager/league/LeagueRequests.h"
#include "ModelManager/league/XianMengDPManager.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/ModelParseUtil.h"
#include "ModelManager/people/MailManager.h"
#include "ModelManager/pets/PetManager.h"
#include "ModelManager/SysSettingManager.h"
#include "ModelManager/things/InventoryManager.h"
#include "ModelManager/trade/ShopManager.h"

#include <functional>

namespace {

constexpr float kTipTime = 3;
constexpr size_t kAtMost = 3; // how many features the level-up popup has room for

// The values of the buttons in a level's row. They are compared as a whole, not combined as bits,
// and everything except kClosed counts as open. kSuggested fills getDefaults and is left out of
// getNews. kNotFromLevelUp can appear in getNews, but a click on it in the level-up popup does
// nothing.
enum State : unsigned { kClosed = 0, kOpen = 1, kSuggested = 2, kNotFromLevelUp = 4 };

void show(unsigned view)
{
    CGame::Instance()->ClosePopupsAndChangeView(kGameScene, view);
}

// A function that opens a feature's screen.
using Opener = std::function<void()>;

Opener view(unsigned id)
{
    return [id] { show(id); };
}
Opener popup(unsigned id)
{
    return [id] { CGame::Instance()->ShowPopup(id); };
}
// The screen has to be shown first, because the tab is chosen on the screen object itself.
void showTab(unsigned view, int tab)
{
    show(view);
    withView<TabbedScreen>(view, [tab](auto& screen) { screen.openTab(tab); });
}
void bag()
{
    InventoryManager::Instance()->setBagListData({});
    show(kBagView);
}
Opener bagTab(BAGITEMTYPE tab)
{
    return [tab] {
        InventoryManager::Instance()->setBagListData({ .tab = tab });
        showTab(kBagView, tab);
    };
}
Opener generals(generalDetailType tab = kDetailOfGeneral)
{
    // The manager is told which list and tab to use before the screen is shown, so that the screen
    // can already rely on it when it opens.
    return [tab] {
        GeneralManager::Instance()->setGenerallistType(kDetailFromList, tab);
        showTab(kGeneralsView, tab);
    };
}
void mail()
{
    if (!openView(kMailView))
        MailManager::Instance()->setMailType(CProto::eMailSystem);
    showTab(kMailView, CProto::eMailSystem);
}
void pets()
{
    if (!openView(kPetsView))
        PetManager::Instance()->setListFrome(kPetsFromHome);
    show(kPetsView);
}
// Tells the player that an event or adventure isn't available now.
void sayNotOnOffer()
{
    ZQTipManager::Instance()->ShowCenterTip(kTextNotOnNow, kTipTime);
}
Opener adventure(int mode)
{
    return [mode] {
        if (featureHooks().selectAdventure(mode))
            show(kAdventureView);
        else
            sayNotOnOffer();
    };
}
// Shows the tip itself when the activity isn't offered, so a caller only has to stop when this
// returns false.
bool selectActivity(int id)
{
    bool offered = featureHooks().selectActivity(id);
    if (!offered)
        sayNotOnOffer();
    return offered;
}
Opener activity(int id)
{
    return [id] {
        if (selectActivity(id))
            show(kActivityView);
    };
}
void adventureHub()
{
    featureHooks().selectAdventureEntry(0);
    show(kAdventureView);
}
void cardDraw()
{
    ShopManager::Instance()->showDrawCardView(0);
}
void divination()
{
    // The activity is selected before the guide is checked. The guide's way through the home
    // screen therefore starts with the right activity selected, and is taken only if the activity
    // is on offer.
    if (!selectActivity(kDivinationEvent))
        return;
    if (auto* guide = GuideManager::Instance(); guide->showId() == kDivinationGuide)
        guide->leadTo(kHomeView); // from there, the guide leads on to the activities
    else
        show(kActivityView);
}
// An empty league name is taken to mean that the player has no league. With a league, only the
// request to enter is sent here; no screen is opened directly.
void league()
{
    if (!XianMengDPManager::Instance()->getXianmengName().empty())
        DataPacketFactory::SendZQCMD_CS_LEAGUE_ENTER();
    else
        ZQTipManager::Instance()->ShowConfrimDialog(kTextChooseLeagueFirst);
}

// Returns null for a feature without an entry. The map is static, so it is built once, on the
// first call, and the returned pointer stays valid afterwards. Entries that need arguments, such
// as a tab or an adventure, get a function that has captured them.
const Opener* openerOf(int feature)
{
    static const std::map<int, Opener> ways {
        { kProfileFeature, [] { Character::Instance()->showMyCharacterDetailView(); } },
        { kRoomForFourFeature, view(kFormationMapView) },
        { kAdventureFeature, adventureHub },
        { kCampaignFeature, view(kChapterView) },
        { kFriendsFeature, view(kFriendsView) },
        { kStoreFeature, [] { CGame::Instance()->ClosePopups(); } }, // to open the store, use kCardDrawFeature
        { kMailFeature, mail },
        { kCardDrawFeature, cardDraw },
        { kBagFeature, bag },
        { kChatFeature, view(kChatView) },
        { kNoticeBoardFeature, [] { SysSettingManager::Instance()->showNoticeBoardView(); } },
        { kRankingFeature, view(kRankingView) },
        { kWardsFeature, view(kWardsView) },
        { kComposingFeature, view(kComposeView) },
        { kTitlesFeature, popup(kTitlesView) },
        { kRefiningFeature, bagTab(kBagEquipment) },
        { kStrengtheningFeature, bagTab(kBagEquipment) },
        { kAlbumFeature, view(kAlbumView) },
        { kSummoningFeature, generals(kDetailOfSoul) },
        { kPracticeFeature, generals() },
        { kGeneralsFeature, generals() },
        { kAddedFatesFeature, generals() },
        { kTrainingFeature, generals() },
        { kTeachingFeature, generals() },
        { kAssistantsGearFeature, view(kFormationView) },
        { kSkillUpgradeFeature, bagTab(kBagSkills) },
        { kArenaFeature, adventure(kArenaAdventure) },
        { kTowerFeature, adventure(kTowerAdventure) },
        { kHoneyFeature, activity(kHoneyEvent) },
        { kAssistantsFeature, view(kFormationView) },
        { kFormationsFeature, view(kFormationMapView) },
        { kFourthFormationFeature, view(kFormationMapView) },
        { kRoomForFiveFeature, view(kFormationMapView) },
        { kFifthFormationFeature, view(kFormationMapView) },
        { kSeventhFormationFeature, view(kFormationMapView) },
        { kEighthFormationFeature, view(kFormationMapView) },
        { kNinthFormationFeature, view(kFormationMapView) },
        { kMysticShopFeature, view(kMysticShopView) },
        { kLineUpFeature, view(kFormationView) },
        { kWorldMapFeature, view(kWorldMapView) },
        { kMeltingFeature, view(kMeltingView) },
        { kEarthVeinsFeature, adventure(kEarthVeinsAdventure) },
        { kSixthFormationFeature, view(kFormationMapView) },
        { kFormationMapsFeature, view(kFormationMapView) },
        { kRobberyFeature, adventure(kRobberyAdventure) },
        { kTrialCaveFeature, adventure(kTrialCaveAdventure) },
        { kDivinationFeature, divination },
        { kDailyMissionsFeature, activity(kDailyMissionsEvent) },
        { kRechargeFeature, popup(kRechargeView) },
        { kTreasureBowlFeature, adventure(kTreasureBowlAdventure) },
        { kTalismanFeature, activity(kTalismanEvent) },
        { kLeagueFeature, league },
        { kComposingButtonFeature, view(kComposeView) },
        { kPetsFeature, pets },
        { kWanderingFeature, adventure(kWanderingAdventure) },
        { kWorldBossFeature, adventure(kWorldBossAdventure) },
    };
    auto found = ways.find(feature);
    return found == ways.end() ? nullptr : &found->second;
}

// While a guide explains a feature, the feature's button opens the screen on which the guide continues.
struct Detour {
    int feature;
    int guide; // the detour applies while this guide is running, or while it's the next forced guide
    unsigned view; // 0 for the feature's own screen
};
// A feature can have several rows, one for each guide, as kWorldMapFeature has. onClickBtn goes
// through them in order, and the first matching row that names a view decides.
constexpr Detour kDetours[] = { { kRoomForFourFeature, kRoomForFourGuide, kFormationView },
    { kCardDrawFeature, kFirstChestGuide, kCampaignMapView }, { kAlbumFeature, kAlbumGuide, kHomeView },
    { kPracticeFeature, kPracticeGuide, kHomeView }, { kAddedFatesFeature, kAddedFatesGuide, kHomeView },
    { kArenaFeature, kArenaGuide, 0 }, { kAssistantsFeature, kAssistantsGuide, kHomeView },
    { kRoomForFiveFeature, kRoomForFiveGuide, kFormationView }, { kWorldMapFeature, kHisFirstVisitGuide, kHomeView },
    { kWorldMapFeature, kHerFirstVisitGuide, kHomeView }, { kSixthFormationFeature, kJointAttackGuide, kFormationView },
    { kRobberyFeature, kRobberyGuide, kHomeView } };

}

ButtonManager* ButtonManager::Instance()
{
    static ButtonManager manager;
    return &manager;
}

ButtonManager::ButtonManager()
    : m_table(std::make_unique<button::buttonlist>())
{
}

// Defined here, where buttonlist is a complete type. The header only declares that class, and the
// unique_ptr needs the full definition to delete it.
ButtonManager::~ButtonManager() = default;

// Finds the row with the highest level that isn't above `level`: upper_bound gives the first row
// beyond it, and the row before that one applies. With rows for levels 0 to 60, level 12 gives row
// 12, and level 75 gives row 60 through the lookup of 61 - 1. A level below the first row, or an
// empty table, gives null.
const button::buttoninfo* ButtonManager::getLevelBtns(int level) const
{
    auto next = m_levels.upper_bound(level);
    if (next == m_levels.end() && !m_levels.contains(level)) {
        // A level above the highest one in the table uses the last row. That row's level is the number of rows - 1,
        // because the table has one row for each level, beginning with level 0.
        auto row = m_levels.find(int(m_levels.size()) - 1);
        if (row != m_levels.end())
            return row->second;
    }
    return next == m_levels.begin() ? nullptr : std::prev(next)->second;
}

// A feature's id is its position in the row's list of buttons. A level without a row and an id
// outside the list both count as closed.
unsigned ButtonManager::stateAt(int feature, int level) const
{
    auto* row = getLevelBtns(level);
    auto* state = row ? atIndex(row->buttons(), feature) : nullptr;
    return state ? *state : kClosed;
}

const button::buttonBasicInfo* ButtonManager::getbtnInfo(int feature) const
{
    auto found = m_features.find(feature);
    return found == m_features.end() ? nullptr : found->second;
}

// The default level, -1, stands for the player's present level. The tip is held back for features
// whose buttons are hidden while closed, and for unknown ones, even if `showTip` is set.
bool ButtonManager::isOpened(int feature, bool showTip, int level) const
{
    bool open = stateAt(feature, level == kPlayersLevel ? Character::Instance()->getLevel() : level) != kClosed;
    if (!open && showTip && !isFuncHideWhenNotOpen(feature))
        showFuncNotOpenTip(feature);
    return open;
}

// Tries the levels upwards and returns the first at which the feature isn't closed. The search
// starts at 1, so a feature that is already open at level 0 gives 1.
int ButtonManager::getFuncOpenLevel(int feature) const
{
    for (int level = 1; level <= int(m_levels.size()); ++level)
        if (stateAt(feature, level) != kClosed)
            return level;
    return -1;
}

bool ButtonManager::checkOpenLvAndTip(int feature, STR_CONST what) const
{
    // Called without `showTip`, so that the feature's own tip doesn't appear along with the one
    // built here.
    bool open = isOpened(feature);
    if (!open) {
        auto text =
            StringManager::Format(kTextFeatureFromLevel, getFuncOpenLevel(feature), StringManager::GetString(what));
        ZQTipManager::Instance()->ShowCenterTip(text, kTipTime);
    }
    return open;
}

void ButtonManager::showFuncNotOpenTip(int feature) const
{
    if (auto tips = getbtnTips(feature); !tips.empty())
        ZQTipManager::Instance()->ShowCenterTip(tips, kTipTime);
}

// An unknown feature counts as hidden, which also keeps isOpened from showing a tip for it.
bool ButtonManager::isFuncHideWhenNotOpen(int feature) const
{
    auto* info = getbtnInfo(feature);
    return !info || info->type() == 0;
}

bool ButtonManager::isNeedHidden(int feature) const
{
    // The first check is needed because isFuncHideWhenNotOpen returns true for an unknown feature.
    // Without it, the button of a feature that is missing from the table would disappear.
    return getbtnInfo(feature) && isFuncHideWhenNotOpen(feature) && !isOpened(feature);
}

bool ButtonManager::checkOpenAndHiddButton(int feature, engine::Node* button) const
{
    if (!button)
        return false;
    bool hidden = isNeedHidden(feature);
    // Sets the visibility both ways, so a button that was hidden earlier comes back when this runs
    // after its feature has opened.
    button->setVisible(!hidden);
    return hidden;
}

std::vector<int> ButtonManager::getLvOpenFuncs(int level) const
{
    std::vector<int> features;
    auto* row = getLevelBtns(level);
    // Lists a feature only at the step from closed to open. If it is closed at 11 and open from
    // 12, it is listed for 12 but not for 13. Level 0 has no level before it, so everything open
    // there is listed. Above the table's last level, both lookups give the same row and the list
    // is empty.
    for (int feature = 0; row && feature < row->buttons_size(); ++feature)
        if (row->buttons(feature) != kClosed && (level <= 0 || stateAt(feature, level - 1) == kClosed))
            features.push_back(feature);
    return features;
}

std::vector<int> ButtonManager::getNews() const
{
    int level = Character::Instance()->getLevel();
    std::vector<int> news;
    auto* row = getLevelBtns(level);
    for (int feature = 0; row && feature < row->buttons_size() && news.size() < kAtMost; ++feature) {
        auto state = row->buttons(feature);
        // Features in the state kSuggested are no news even if they have just opened. At level 0
        // the comparison is with level 0 itself, so nothing is new there, unlike in
        // getLvOpenFuncs.
        if ((state == kOpen || state == kNotFromLevelUp) && stateAt(feature, std::max(0, level - 1)) == kClosed)
            news.push_back(feature);
    }
    return news;
}

std::vector<int> ButtonManager::getDefaults() const
{
    std::vector<int> suggested;
    auto* row = getLevelBtns(Character::Instance()->getLevel());
    // Takes the first suggested features in the order of their ids. The previous level plays no
    // part, so the same suggestions can return at several levels.
    for (int feature = 0; row && feature < row->buttons_size() && suggested.size() < kAtMost; ++feature)
        if (row->buttons(feature) == kSuggested)
            suggested.push_back(feature);
    return suggested;
}

std::string ButtonManager::getBtnImage(int feature) const
{
    auto* info = getbtnInfo(feature);
    return ZQStringTool::GetTexturePlatPath((info ? info->icon() : "home_ic_tanxian") + ".png");
}

std::string ButtonManager::getFuncName(int feature) const
{
    auto* info = getbtnInfo(feature);
    return info ? info->name() : "";
}

std::string ButtonManager::getbtnTips(int feature) const
{
    auto* info = getbtnInfo(feature);
    return info ? info->tips() : "";
}

void ButtonManager::openOrTellWhyNot(int feature)
{
    // Calls showFuncNotOpenTip directly, because isOpened would hold back the tip for a feature
    // whose button is hidden while closed.
    isOpened(feature) ? onClickBtn(feature) : showFuncNotOpenTip(feature);
}

void ButtonManager::onClickBtn(int feature)
{
    auto* guide = GuideManager::Instance();
    for (auto& detour : kDetours) {
        // Guides up to kLastForcedGuide are compared with the progress of the forced guides, and
        // later ones with the guide that is showing now.
        if (detour.feature != feature
            || detour.guide != (detour.guide <= kLastForcedGuide ? guide->ForceGuideProgress() : guide->showId()))
            continue;
        // The guide is hidden for every matching row. If the row names a view, the guide leads
        // there and the feature's own screen isn't opened. With view 0, as for the arena, the loop
        // goes on and the feature's usual function runs below.
        guide->setGuideVisible(false);
        if (detour.view)
            return guide->leadTo(detour.view);
    }
    if (auto* way = openerOf(feature))
        (*way)();
    else
        engine::log("Feature %d has no screen of its own", feature);
}

void ButtonManager::onLevelUpgradeClickBtn(int feature)
{
    // Only the state kNotFromLevelUp blocks the click. A closed feature is passed on, since
    // onClickBtn doesn't check whether it is open.
    if (stateAt(feature, Character::Instance()->getLevel()) != kNotFromLevelUp)
        onClickBtn(feature);
}

int ButtonManager::readLocalData()
{
    // Starts from empty maps, so a second load leaves no pointers to rows of the first. The maps
    // can be filled only after loadTable, because they point into m_table. If two rows have the
    // same key, emplace keeps the first. The result of loading is returned after the maps have
    // been filled with whatever rows the table holds.
    ReleaseData();
    int result = ModelParseUtil::loadTable(*m_table);
    for (auto& row : m_table->buttonarr())
        m_levels.emplace(int(row.level()), &row);
    for (auto& row : m_table->buttonbasicinfoes())
        m_features.emplace(row.fun_type(), &row);
    return result;
}

void ButtonManager::ReleaseData()
{
    // The maps go first, because they point to rows that Clear empties. Pointers obtained from
    // getbtnInfo or getLevelBtns mustn't be used after this either, and that includes a reload
    // through readLocalData.
    m_levels.clear();
    m_features.clear();
    m_table->Clear();
}
