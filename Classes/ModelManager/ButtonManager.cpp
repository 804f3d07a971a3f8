#include "ModelManager/ButtonManager.h"

#include "Base/ZQStringTool.h"
#include "engine/base/log.h"
#include "engine/node/node.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Framework/ZQTipManager.h"
#include "Model/button.pb.h"
#include "ModelManager/Character.h"
#include "ModelManager/FeatureAnswers.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/GuideManager.h"
#include "ModelManager/league/LeagueRequests.h"
#include "ModelManager/league/XianMengDPManager.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/ModelParseUtil.h"
#include "ModelManager/SysSettingManager.h"
#include "ModelManager/things/InventoryManager.h"
#include "ModelManager/trade/ShopManager.h"

#include <functional>

namespace {

constexpr float kTipTime = 3;
constexpr size_t kAtMost = 3; // features that the level-up popup has room for

enum State : unsigned { kClosed = 0, kOpen = 1, kSuggested = 2, kNotFromLevelUp = 4 };

void show(unsigned view)
{
    CGame::Instance()->ClosePopupsAndChangeView(kGameScene, view);
}

// The ways to the features' screens.
using Way = std::function<void()>;

Way view(unsigned id)
{
    return [id] { show(id); };
}
Way popup(unsigned id)
{
    return [id] { CGame::Instance()->ShowPopup(id); };
}
Way bag(int tab)
{
    return [tab] {
        InventoryManager::Instance()->setBagListData({ .tab = tab });
        show(kBagView);
    };
}
Way generals(generalDetailType tab = kDetailOfGeneral)
{
    return [tab] {
        GeneralManager::Instance()->setGenerallistType(kDetailFromList, tab);
        show(kGeneralsView);
    };
}
void sayNotOnOffer() // an event is over, or an adventure is still far off
{
    ZQTipManager::Instance()->ShowCenterTip(STR_CONST(902), kTipTime);
}
Way adventure(int mode)
{
    return [mode] {
        if (answers().selectAdventure(mode))
            show(kAdventureView);
        else
            sayNotOnOffer();
    };
}
bool selectActivity(int id)
{
    bool offered = answers().selectActivity(id);
    if (!offered)
        sayNotOnOffer();
    return offered;
}
Way activity(int id)
{
    return [id] {
        if (selectActivity(id))
            show(kActivityView);
    };
}
void adventureHub()
{
    answers().selectAdventureEntry(0);
    show(kAdventureView);
}
void cardDraw()
{
    ShopManager::Instance()->showDrawCardView(0);
}
void divination()
{
    if (!selectActivity(6))
        return;
    if (auto* guide = GuideManager::Instance(); guide->showId() == 51)
        guide->leadTo(kHomeView); // and from there to the activities
    else
        show(kActivityView);
}
void league()
{
    if (!XianMengDPManager::Instance()->getXianmengName().empty())
        DataPacketFactory::SendZQCMD_CS_LEAGUE_ENTER();
    else
        ZQTipManager::Instance()->ShowConfrimDialog(STR_CONST(758));
}

const Way* wayTo(int feature)
{
    static const std::map<int, Way> ways {
        { 0, [] { Character::Instance()->showMyCharacterDetailView(); } },
        { 1, view(kFormationMapView) },
        { 2, adventureHub },
        { 3, view(kChapterView) },
        { 4, view(kFriendsView) },
        { 5, [] { CGame::Instance()->ClosePopups(); } }, // it has no screen
        { 6, view(kMailView) },
        { 7, cardDraw },
        { 8, bag(0) },
        { 9, view(kChatView) },
        { 11, [] { SysSettingManager::Instance()->showNoticeBoardView(); } },
        { 13, view(kRankingView) },
        { 14, view(kWardsView) },
        { 15, view(kComposeView) },
        { 18, popup(kTitlesView) },
        { 19, bag(0) },
        { 20, bag(0) },
        { 22, view(kGalleryView) },
        { 23, generals(kDetailOfSoul) },
        { 24, generals() },
        { 25, generals() },
        { 26, generals() },
        { 27, generals() },
        { 28, generals() },
        { 29, view(kFormationView) },
        { 30, bag(2) },
        { 31, adventure(1) },
        { 32, adventure(0) },
        { 33, activity(3) },
        { 34, view(kFormationView) },
        { 35, view(kFormationMapView) },
        { 36, view(kFormationMapView) },
        { 37, view(kFormationMapView) },
        { 38, view(kFormationMapView) },
        { 39, view(kFormationMapView) },
        { 40, view(kFormationMapView) },
        { 41, view(kFormationMapView) },
        { 42, view(kMysticShopView) },
        { 43, view(kFormationView) },
        { 44, view(kWorldMapView) },
        { 45, view(kArtificeView) },
        { 46, adventure(4) },
        { 47, view(kFormationMapView) },
        { 48, view(kFormationMapView) },
        { 49, adventure(2) },
        { 53, adventure(5) },
        { 55, divination },
        { 56, activity(7) },
        { 57, popup(kCoinsView) },
        { 58, adventure(28) },
        { 59, activity(30) },
        { 60, league },
        { 61, view(kComposeView) },
        { 62, view(kPetsView) },
        { 63, adventure(36) },
        { 64, adventure(37) },
    };
    auto found = ways.find(feature);
    return found == ways.end() ? nullptr : &found->second;
}

// While a guide explains a feature, its button leads to where the guide goes on.
struct Detour {
    int feature;
    int guide; // a forced one: the one that is next; else the one that runs
    unsigned view; // 0: the feature's own
};
constexpr Detour kDetours[] = { { 1, 18, kFormationView }, { 7, 13, kCampaignMapView }, { 22, 19, kHomeView },
    { 24, 9, kHomeView }, { 26, 43, kHomeView }, { 31, 42, 0 }, { 34, 44, kHomeView }, { 37, 25, kFormationView },
    { 44, 20, kHomeView }, { 44, 21, kHomeView }, { 47, 45, kFormationView }, { 49, 28, kHomeView } };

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

ButtonManager::~ButtonManager() = default;

const button::buttoninfo* ButtonManager::getLevelBtns(int level) const
{
    auto next = m_levels.upper_bound(level);
    if (next == m_levels.end() && !m_levels.contains(level)) {
        // Above the last row holds the one whose level is one less than there are rows.
        auto row = m_levels.find(int(m_levels.size()) - 1);
        if (row != m_levels.end())
            return row->second;
    }
    return next == m_levels.begin() ? nullptr : std::prev(next)->second;
}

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

bool ButtonManager::isOpened(int feature, bool showTip, int level) const
{
    bool open = stateAt(feature, level == kPlayersLevel ? Character::Instance()->getLevel() : level) != kClosed;
    if (!open && showTip && !isFuncHideWhenNotOpen(feature))
        showFuncNotOpenTip(feature);
    return open;
}

int ButtonManager::getFuncOpenLevel(int feature) const
{
    for (int level = 1; level <= int(m_levels.size()); ++level)
        if (stateAt(feature, level) != kClosed)
            return level;
    return -1;
}

bool ButtonManager::checkOpenLvAndTip(int feature, STR_CONST what) const
{
    bool open = isOpened(feature);
    if (!open) {
        auto text = StringManager::Format(STR_CONST(449), getFuncOpenLevel(feature), StringManager::GetString(what));
        ZQTipManager::Instance()->ShowCenterTip(text, kTipTime);
    }
    return open;
}

void ButtonManager::showFuncNotOpenTip(int feature) const
{
    if (auto tips = getbtnTips(feature); !tips.empty())
        ZQTipManager::Instance()->ShowCenterTip(tips, kTipTime);
}

bool ButtonManager::isFuncHideWhenNotOpen(int feature) const
{
    auto* info = getbtnInfo(feature);
    return !info || info->type() == 0;
}

bool ButtonManager::isNeedHidden(int feature) const
{
    return getbtnInfo(feature) && isFuncHideWhenNotOpen(feature) && !isOpened(feature);
}

bool ButtonManager::checkOpenAndHiddButton(int feature, engine::Node* button) const
{
    if (!button)
        return false;
    bool hidden = isNeedHidden(feature);
    button->setVisible(!hidden);
    return hidden;
}

std::vector<int> ButtonManager::getLvOpenFuncs(int level) const
{
    std::vector<int> features;
    auto* row = getLevelBtns(level);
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
        if ((state == kOpen || state == kNotFromLevelUp) && stateAt(feature, std::max(0, level - 1)) == kClosed)
            news.push_back(feature);
    }
    return news;
}

std::vector<int> ButtonManager::getDefaults() const
{
    std::vector<int> suggested;
    auto* row = getLevelBtns(Character::Instance()->getLevel());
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
    isOpened(feature) ? onClickBtn(feature) : showFuncNotOpenTip(feature);
}

void ButtonManager::onClickBtn(int feature)
{
    auto* guide = GuideManager::Instance();
    for (auto& detour : kDetours) {
        if (detour.feature != feature
            || detour.guide != (detour.guide <= kForcedGuides ? guide->ForceGuideProgress() : guide->showId()))
            continue;
        guide->setGuideVisible(false);
        if (detour.view)
            return guide->leadTo(detour.view);
    }
    if (auto* way = wayTo(feature))
        (*way)();
    else
        engine::log("Feature %d has no screen of its own", feature);
}

void ButtonManager::onLevelUpgradeClickBtn(int feature)
{
    if (stateAt(feature, Character::Instance()->getLevel()) != kNotFromLevelUp)
        onClickBtn(feature);
}

int ButtonManager::readLocalData()
{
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
    m_levels.clear();
    m_features.clear();
    m_table->Clear();
}
