/*
 * Answers the questions that screens and EmotionManager ask about one general, by joining the last
 * reported score and flags with rows of the static tables. update() replaces the reported part,
 * and nearly everything else is computed from it on demand, so no derived value has to be
 * refreshed after a report. Small private lookups fetch the rows and may return null, which the
 * public functions turn into an empty text, 0 or -1. The flags for today's events are kept by
 * EmotionManager and are read by the general's index in the server's lists, not by the id.
 */
#include "ModelManager/affection/EmotionAdmireInfo.h"

#include "Base/ZQStringTool.h"
#include "Model/general.pb.h"
#include "Model/generalAdmire.pb.h"
#include "Model/scenario.pb.h"
#include "ModelManager/affection/EmotionManager.h"
#include "ModelManager/affection/WorldMapManager.h"
#include "ModelManager/Character.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/Pictures.h"
#include "network/protocol/AffectionSyncMessages.h"

#include <algorithm>
#include <utility>

namespace {

// How many flags of each kind are used. The lists from the server can be longer.
constexpr int kAwardFlags = 20, kPlaceFlags = 26, kGiftFlags = 30;

// Returns a const reference, so the lookups made here can't change the manager that owns these
// records.
const EmotionManager& affection()
{
    return *EmotionManager::Instance();
}

}

void EmotionAdmireInfo::update(const CProto::stAdmireInfo& report)
{
    // Must come before m_score is overwritten, because it compares the old score with the new one.
    // An unchanged score counts as rising: after 120, a report of 115 gives false, and a second
    // report of 115 gives true again.
    m_rising = report.admire >= m_score;
    m_score = report.admire;
    m_awards = BitString(report.awards);
    m_visited = BitString(report.scenarios);
    m_giftsSent = BitString(report.gifts);
}

// These functions look up the general in the tables. The ids of generals start at 1, so other ids aren't looked up.

int EmotionAdmireInfo::index() const
{
    return m_general > 0 ? affection().getAdmireInfoByGenID(m_general) : -1;
}

const general::generalinfo* EmotionAdmireInfo::hero() const
{
    return m_general > 0 ? GeneralManager::Instance()->getGeneralInfoByID(m_general) : nullptr;
}

const scenario::scenarioInfo* EmotionAdmireInfo::home() const
{
    return m_general > 0 ? WorldMapManager::Instance()->getScenarioInfoByGeneralId(m_general) : nullptr;
}

const generalAdmire::generalAdmireInfo* EmotionAdmireInfo::settings() const
{
    return m_general > 0 ? affection().getGeneralAdmireInfoByID(m_general) : nullptr;
}

const generalAdmire::generalGame* EmotionAdmireInfo::getGameInfo() const
{
    return m_general > 0 ? affection().getGameInfoByID(m_general) : nullptr;
}

const generalAdmire::generalAdmireLevel* EmotionAdmireInfo::level() const
{
    return affection().getGeneralAdmireLevelByScore(unsigned(m_score));
}

const generalAdmire::generalAdmireLevel* EmotionAdmireInfo::nextLevel() const
{
    return affection().getNextGeneralAdmireLevelByScore(unsigned(m_score));
}

std::string EmotionAdmireInfo::name() const
{
    return hero() ? hero()->name() : "";
}

int EmotionAdmireInfo::sex() const
{
    return settings() ? settings()->sex() : -1;
}

bool EmotionAdmireInfo::hasPlayersSex() const
{
    // Chooses between the two variants of a romance's stories and gifts.
    return sex() == Character::Instance()->getSex();
}

int EmotionAdmireInfo::emotionType() const
{
    return settings() ? settings()->emotiontype() : -1;
}

std::string EmotionAdmireInfo::iconpath() const
{
    return hero() ? Pictures::card(hero()->faceid()) : "";
}

std::string EmotionAdmireInfo::modelpath() const
{
    return hero() ? Pictures::card(hero()->model_res()) : "";
}

int EmotionAdmireInfo::icon_dir() const
{
    return settings() ? settings()->direction() : 0;
}

engine::Point EmotionAdmireInfo::icon_pos() const
{
    auto* row = settings();
    // Negative coordinates in the table become 0. A row with -12 and 40 gives the point (0, 40).
    return row ? engine::Point { float(std::max(row->xpos(), 0)), float(std::max(row->ypos(), 0)) } : engine::Point {};
}

int EmotionAdmireInfo::senearioID() const
{
    return home() ? home()->id() : -1;
}

std::string EmotionAdmireInfo::senearioName() const
{
    return home() ? home()->name() : "";
}

bool EmotionAdmireInfo::onboard() const
{
    // EmotionManager leaves generals for whom this is false out of the total affection, and
    // refuses direct visits to them.
    return m_score >= 0 && home();
}

bool EmotionAdmireInfo::issenarioopen() const
{
    auto* place = home();
    // A general without a home counts as living at a closed place, which also makes isactive()
    // false.
    return place && WorldMapManager::Instance()->isScenarioOpen(place->id());
}

int EmotionAdmireInfo::admireLevel() const
{
    return level() ? level()->admirelevel() : -1;
}

int EmotionAdmireInfo::admireLastLimit() const
{
    return level() ? level()->admirevalue() : 0;
}

int EmotionAdmireInfo::admireLimit() const
{
    return nextLevel() ? nextLevel()->admirevalue() : 0;
}

EmotionAdmireInfo::LevelLook EmotionAdmireInfo::levelLook(int playerSex) const
{
    auto* row = level();
    // A friendship looks the same for all players, so the sexes are compared only for a romance.
    // Any other type, including the -1 for a missing row, gives an empty look.
    if (row && emotionType() == kFriendship)
        return { row->normalicon(), row->normaldes() };
    if (!row || emotionType() != kRomance)
        return {};
    if (playerSex == sex())
        return { row->homoicon(), row->homodes() };
    return { row->hetericon(), row->heterdes() };
}

std::string EmotionAdmireInfo::icon(int playerSex) const
{
    auto name = levelLook(playerSex).icon;
    // An empty name stays empty instead of becoming a bare file extension, so callers can still
    // test for it.
    return name.empty() ? name : ZQStringTool::AddPlatFormExt(name);
}

std::string EmotionAdmireInfo::des(int playerSex) const
{
    return levelLook(playerSex).text;
}

int EmotionAdmireInfo::getAwardNum() const
{
    int reached = admireLevel();
    // The flag at index 0 belongs to level 1. At level 3, the flags 0 to 2 are counted, and at
    // level 25 the cap leaves the flags 0 to 19.
    int levels = reached < 0 ? kAwardFlags : std::min(reached, kAwardFlags);
    int awards = 0;
    for (int flag = 0; flag < levels; ++flag)
        awards += m_awards[flag];
    return awards;
}

int EmotionAdmireInfo::getBreakAdmireLvGiftID() const
{
    auto* next = nextLevel();
    if (!next)
        return kTopLevel;
    // A gift is due only exactly one point below the next level. If that level begins at 100, a
    // score of 99 returns a gift's id and 98 returns kNoBreakGift. The sum is made in 64 bits, so
    // the largest possible score can't overflow.
    if (emotionType() == kFriendship || next->admirevalue() != int64_t(m_score) + 1)
        return kNoBreakGift;
    return hasPlayersSex() ? next->homobreaklevelid() : next->heterbreaklevelid();
}

std::string EmotionAdmireInfo::getBreakAdmireLvGiftName() const
{
    int id = getBreakAdmireLvGiftID();
    // Both special values, kNoBreakGift and kTopLevel, are negative, so this test keeps them out
    // of the gift table.
    auto* gift = id >= 0 ? affection().getGiftInfoByID(id) : nullptr;
    return gift ? gift->name() : "";
}

bool EmotionAdmireInfo::isAdvLvWarned()
{
    // Returns the old value and sets the flag in one step. update() doesn't reset it, so it lasts
    // as long as the record.
    return std::exchange(m_warned, true);
}

bool EmotionAdmireInfo::chatted() const
{
    // Generals without a table row have nothing to say. They're treated as if today's chat were over.
    return index() < 0 || affection().getGenalChatedByID(index());
}

bool EmotionAdmireInfo::dated() const
{
    // The server's flag alone doesn't tell whether the date is over. While this general's date is
    // still arranged, dating() is true and this returns false.
    return affection().getGeneralDatingByID(index()) && !dating();
}

bool EmotionAdmireInfo::dating() const
{
    // If no date is arranged, the manager's id is -1, which matches no general, since their ids
    // start at 1.
    return affection().getDatingGeneralID() == m_general;
}

bool EmotionAdmireInfo::jealous() const
{
    return affection().getGeneralJealousByID(index());
}

bool EmotionAdmireInfo::isnew() const
{
    return affection().getGeneralNewByID(index());
}

bool EmotionAdmireInfo::isactive() const
{
    return affection().getGeneralActiveByID(index()) && issenarioopen();
}

int EmotionAdmireInfo::getRandomChatStoryID() const
{
    // EmotionManager::getChatIDByGenID stores the result, so a new story is drawn only after the
    // last one has been cleared.
    return settings() ? affection().pickChatStory(m_general, admireLevel(), hasPlayersSex()) : -1;
}

int EmotionAdmireInfo::dateJealousyStoryID() const
{
    return settings() ? settings()->datejealous() : 0;
}

bool EmotionAdmireInfo::hasBeenToSenario(int place) const
{
    // The place's id is used directly as the flag's index. Ids from 26 upwards give false,
    // whatever the server's list contains there.
    return place < kPlaceFlags && m_visited[place];
}

bool EmotionAdmireInfo::hasSendGift(int index) const
{
    return index < kGiftFlags && m_giftsSent[index];
}

std::string EmotionAdmireInfo::dateSuccessMsg() const
{
    return settings() ? settings()->datesuc() : "";
}

std::string EmotionAdmireInfo::dateFailedMsg() const
{
    return settings() ? settings()->datefail() : "";
}

std::string EmotionAdmireInfo::dateFailChat() const
{
    return settings() ? settings()->datefailchat() : "";
}

std::string EmotionAdmireInfo::send_gift_talk(int gift) const
{
    auto* opinion = affection().getGenGiftInfoByID(m_general, gift);
    // A missing row is treated as attitude 0. The cases below dereference the row, so kGiftLiked
    // and kGiftLoved must stay different from 0.
    switch (opinion ? opinion->attitude() : 0) {
    case kGiftLiked: return opinion->normal();
    case kGiftLoved: return opinion->fav();
    default: return "";
    }
}

std::string EmotionAdmireInfo::today_fav_talk(int gift) const
{
    auto* opinion = affection().getGenGiftInfoByID(m_general, gift);
    return opinion ? opinion->fav_oneday() : "";
}

int EmotionAdmireInfo::gametype() const
{
    // The -1 has the same value as kNoGame in GAME_TYPE.
    return hasGame() ? getGameInfo()->gametype() : -1;
}

std::string EmotionAdmireInfo::desBeforeGame() const
{
    return hasGame() ? getGameInfo()->desbeforegame() : "";
}

std::string EmotionAdmireInfo::desAfterGame() const
{
    return hasGame() ? getGameInfo()->desaftergame() : "";
}
