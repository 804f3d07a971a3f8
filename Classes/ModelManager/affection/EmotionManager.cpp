// The list of generals, and the server's reports about them. Gifts are in Presents.cpp, chats and dates in Dates.cpp,
// mini-games in MiniGames.cpp.

#include "ModelManager/affection/EmotionManager.h"

#include "Base/AudioManager.h"
#include "Base/TextIds.h"
#include "engine/node/node.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Framework/ZQTipManager.h"
#include "Model/explore.pb.h"
#include "Model/scenario.pb.h"
#include "ModelManager/affection/WorldMapManager.h"
#include "ModelManager/campaign/PveManager.h"
#include "ModelManager/Character.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/Power.h"
#include "ModelManager/things/TreasureManager.h"
#include "ModelManager/VipManager.h"
#include "network/protocol/AffectionMessages.h"
#include "network/protocol/AffectionSyncMessages.h"

#include <algorithm>

namespace {

// The numbers are the keys that VipManager::privilege expects, so they can't be renumbered here
// alone.
enum VipPrivilege { kMoreDates = 16, kMoreChats = 19, kMoreGiftPurchases = 20 };

int dailyLimit(int base, VipPrivilege privilege, int earned)
{
    int granted = VipManager::Instance()->privilege(privilege, Character::Instance()->getVipLevel());
    // Adding in double keeps large values from overflowing an int before the result is clamped.
    // For example, a base of 5 with 2 granted and 1 earned gives 8.
    return clampToInt(double(base) + granted + earned);
}

// The key by which the list of generals is sorted: first by group, then by affection.
std::pair<int, int> placeInList(const EmotionAdmireInfo& general)
{
    // The order of these names is the order of the groups in the list. A negated score puts higher
    // affection first within a group: active generals with 80 and 50 get the keys (1, -80) and (1,
    // -50), while in the kOther group 50 comes before 80.
    enum { kClosed, kActive, kOther, kJealous };
    int score = general.admireValue();
    // Tested first, so a jealous general at a closed place is listed among the closed ones.
    if (!general.issenarioopen())
        return { kClosed, -score };
    if (general.jealous())
        return { kJealous, score };
    if (general.isactive())
        return { kActive, -score };
    return { kOther, score };
}

}

EmotionManager* EmotionManager::Instance()
{
    // Never destroyed, since stories and screens may still call it while the process ends.
    static auto& manager = *new EmotionManager;
    return &manager;
}

void EmotionManager::ReleaseData()
{
    clearTables();
    m_generals.clear();
    m_presents.clear();
    m_chatStories.clear();

    // These values are derived from the ones above, so they must be reset, too. Otherwise the next player would see
    // this player's news and bonuses.
    m_jealousPlaces.clear();
    m_newFriend = false;
    m_bonus = {};
    m_bonusKnown = m_bonusRose = false;
    m_waitingAward = 0;

    // Ends a chat, a date or a game that's still going on. Otherwise, if another player logs in, their first meeting
    // would report this player's game.
    m_state = EMOTION_STATE::Idle;
    m_dateState = DATE_STATE::None;
    m_gameType = kNoGame;
    m_play = {};
}

void EmotionManager::tell(const DisplayText& tip)
{
    ZQTipManager::Instance()->ShowCenterTip(tip, 3);
}

EmotionAdmireInfo* EmotionManager::getEmotionAdmireInfoByID(int general)
{
    return firstWith(m_generals, &EmotionAdmireInfo::generalID, general);
}

EmotionAdmireInfo* EmotionManager::getCurEmotionAdmireInfo()
{
    return m_general < 0 ? nullptr : getEmotionAdmireInfoByID(m_general);
}

std::span<const EmotionAdmireInfo> EmotionManager::getmotionAdmireInfoVector(int sort)
{
    // Any other value skips the sorting and returns the records in their present order, which may
    // be that of an earlier sort.
    if (sort != 0)
        return m_generals;
    // Generals with equal keys keep their order, so rows don't jump.
    std::multimap<std::pair<int, int>, EmotionAdmireInfo> sorted;
    for (auto& general : m_generals)
        sorted.emplace(placeInList(general), general);
    // The map holds one copy for each record, so the sorted copies exactly fill the existing
    // elements and the vector doesn't change its size.
    std::ranges::transform(sorted, m_generals.begin(), [](auto& entry) { return std::move(entry.second); });
    return m_generals;
}

void EmotionManager::setGameCntByID(int general, int plays)
{
    if (auto* record = getEmotionAdmireInfoByID(general))
        record->setGameCnt(plays);
}

bool EmotionManager::onDirectVisit(int general)
{
    // All checks come before the selection is changed, so a refused visit leaves the current
    // general and place as they were.
    auto* map = WorldMapManager::Instance();
    auto* place = map->getScenarioInfoByGeneralId(general);
    if (!place) {
        tell(kTextHomeUnknown);
        return false;
    }
    if (!map->isScenarioOpen(place->id())) {
        // The tip names the campaign map to which the place belongs. If that map has no row, the
        // visit is refused without a tip.
        if (auto* way = PveManager::Instance()->getMapInfoOrignal(place->mapid()))
            tell(StringManager::Format(kTextLightLampsFirst, way->name()));
        return false;
    }
    if (auto* record = getEmotionAdmireInfoByID(general); !record || !record->onboard()) {
        tell(kTextGeneralAway);
        return false;
    }

    m_place = place->id();
    m_general = general;
    m_directVisit = true;
    // If the place's screen is already open, it's told to enter the newly selected place.
    // Otherwise the view is changed. Both need the selection that was set just above.
    if (!withView<PlaceView>(kAffectionPlaceView, [](auto& view) { view.onEnterScenario(); }))
        CGame::Instance()->ClosePopupsAndChangeView(kGameScene, kAffectionPlaceView);
    return true;
}

void EmotionManager::clearEntryScene()
{
    // The pointer is fetched before m_meeting is cleared, and the screen is removed last. Anything
    // that runs during the removal therefore finds no current meeting.
    auto* screen = engine::as<engine::Node>(getEntryScene());
    m_meeting = nullptr;
    if (screen)
        screen->removeFromParent();
}

int EmotionManager::getAllAdditionScore() const
{
    // The sum is kept in a double, so many large scores can't overflow before it's clamped to an
    // int.
    double total = 0;
    for (auto& general : m_generals)
        if (general.onboard())
            total += general.admireValue();
    return clampToInt(total);
}

void EmotionManager::updateTotalAddInfo()
{
    int before = m_bonus.level;
    m_bonus = _TotalAdmireAdd::of(getAllAdditionScore(), admireTable());
    // The first total after a login only sets the starting point, since m_bonusKnown is still
    // false. Going from 0 to 4 then isn't reported as a rise, but a later step from 4 to 5 is. The
    // |= keeps a rise noted through later updates until getTotalAddInfo(true) clears it.
    m_bonusRose |= m_bonusKnown && m_bonus.level > before;
    m_bonusKnown = true;
}

const _TotalAdmireAdd& EmotionManager::getTotalAddInfo(bool clearLevelUp)
{
    if (clearLevelUp)
        m_bonusRose = false;
    return m_bonus;
}

int EmotionManager::getDateLimitTot() const
{
    return dailyLimit(getDateLimit(), kMoreDates, m_bonus.gained.dates);
}

int EmotionManager::getChatLimitTot() const
{
    return dailyLimit(getChatLimit(), kMoreChats, m_bonus.gained.chats);
}

int EmotionManager::getGiftBuyLimitTot() const
{
    // The bonus for total affection adds dates and chats but no purchases, hence the 0.
    return dailyLimit(getGiftBuyLimit(), kMoreGiftPurchases, 0);
}

// The order of the parts matters, because syncAdmireList reads m_new and m_active, and setGameCntByID needs the records
// that syncAdmireList creates.
void EmotionManager::parseZQCMD_EMOTION_SYNC(const CProto::ZQCMD_SC_EMOTION_SYNCSC& sync)
{
    using enum CProto::AffectionPart;
    // A sync may carry only some of the parts. The values of a part that's missing stay as they
    // are.
    if (sync.has(Jealous)) {
        m_jealous = BitString(sync.jealous);
        findJealousPlaces();
    }
    if (sync.has(Chats)) {
        m_chatted = BitString(sync.chatted);
        m_chatsHad = sync.chats;
    }
    if (sync.has(Dates)) {
        m_dated = BitString(sync.dated);
        m_datesAsked = sync.date_requests;
        m_dateGeneral = sync.date_general;
        m_datePlace = sync.date_scenario;
    }
    if (sync.has(Purchases)) {
        m_giftsBought = sync.gift_purchases;
        withView<GiftListView>(kGiftView, [](auto& view) { view.refreshTipMsg(); });
    }
    if (sync.has(Presents)) {
        for (auto& present : sync.presents)
            syncPresent(present);
        // Called once after the loop, so the screen isn't rebuilt for each present.
        updateGiftScene(false);
    }
    if (sync.has(Fresh))
        m_new = BitString(sync.fresh);
    if (sync.has(Active))
        m_active = BitString(sync.active);
    if (sync.has(Admires))
        syncAdmireList(sync.admires);
    if (sync.has(Games)) {
        // Counts for generals without a record are dropped by setGameCntByID.
        for (auto& game : sync.games)
            setGameCntByID(game.general_id, game.plays_left);
        if (m_meeting)
            m_meeting->updateBtnState();
    }
}

void EmotionManager::findJealousPlaces()
{
    auto* map = WorldMapManager::Instance();
    // The set is rebuilt from the flags each time, so places whose generals are no longer jealous
    // disappear. Two jealous generals at one place leave a single entry.
    m_jealousPlaces.clear();
    for (int index = 0; index < kFlaggedGenerals; ++index) {
        // The flags are ordered by the server's index, which has to be translated into a general's
        // id before the home can be looked up.
        int general = m_jealous[index] ? getGenIDByAdmireIdx(index) : -1;
        auto* place = general >= 0 ? map->getScenarioInfoByGeneralId(general) : nullptr;
        if (place && map->isScenarioOpen(place->id()))
            m_jealousPlaces.insert(place->id());
    }
}

void EmotionManager::syncAdmireList(const CProto::stAdmireList& list)
{
    m_newFriend = false;
    for (auto& report : list.generals) {
        // A negative score creates no record, and a record that already exists keeps its old
        // score.
        if (report.admire < 0)
            continue;
        auto* known = getEmotionAdmireInfoByID(report.general_id);
        // emplace_back may move all records, so this reference is good only until the next round
        // of the loop.
        auto& general = known ? *known : m_generals.emplace_back(report.general_id);
        // Read before update() replaces the score from which the level is computed.
        int before = general.admireLevel();
        general.update(report);
        m_newFriend |= general.issenarioopen() && (general.isnew() || general.isactive());
        // A general's first report isn't celebrated, nor is leaving level 0. A step from 2 to 3
        // is, and a jump from 2 to 5 is celebrated once, with level 5.
        if (int level = general.admireLevel(); known && before != 0 && level > before)
            celebrate(level);
    }
    // Runs after the loop, so the total includes all new scores and a rise is judged once per
    // report.
    updateTotalAddInfo();
    if (m_meeting)
        m_meeting->updateAdmire();
}

void EmotionManager::celebrate(int level)
{
    AudioManager::Instance()->PlayEffect("haoganlvlup");
    ZQTipManager::Instance()->ShowAwardEffect(kTextGrownCloser, "");
    if (m_meeting)
        m_meeting->playAdmireLvUpAni();
    if (level == getDateLevelLimit())
        tell(StringManager::Format(kTextDatesOpen, level));
}

// If the server refuses an award, a tip says at which level it will be due.
void EmotionManager::parseZQCMD_GENERAL_AMIRE_LVEL_UP_GIFT(
    const CProto::ZQCMD_CSC_GENERAL_ADMIRE_LEVEL_UP_AWARDSC& reply)
{
    auto* general = getCurEmotionAdmireInfo();
    if (reply.result == 1 || !general)
        return;
    // The level in the tip is the one after the current: a general at level 3 gives 4. Without a
    // text for the box, no tip is shown.
    if (auto text = TreasureManager::Instance()->getTreasureBoxDesByID(int(reply.box)))
        tell(StringManager::Format(*text, int64_t(general->admireLevel()) + 1, general->name()));
}

void EmotionManager::showCachedAdmireAward()
{
    // The points are reset to 0 as they're taken, so a second call shows nothing.
    if (int points = std::exchange(m_waitingAward, 0))
        showAdmireAward(points);
}
