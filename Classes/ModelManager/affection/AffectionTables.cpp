/*
 * Answers questions about affection from four protobuf tables: affection itself, chats, drops and
 * dates. The tables exist but are empty until loadTables fills them, so look-ups made earlier find
 * no rows and give null or a fallback value. Returned pointers lead straight into the tables, and
 * clearTables makes them invalid. Random texts are drawn through anyOf, and the limits come from
 * the single row that rules() returns.
 */
#include "ModelManager/affection/AffectionTables.h"

#include "Base/StringManager.h"
#include "Base/TextIds.h"
#include "Base/ZQStringTool.h"
#include "engine/base/clock.h"
#include "engine/base/random.h"
#include "Extensions/ZQTextBuilder.h"
#include "Model/chat.pb.h"
#include "Model/date.pb.h"
#include "Model/drop.pb.h"
#include "Model/generalAdmire.pb.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/ModelParseUtil.h"

#include <algorithm>
#include <cstdlib>

using namespace generalAdmire;

namespace {

// Returns a random text. The seed is the current second, so calls within one second return the same text.
std::optional<std::string> anyOf(const auto& texts)
{
    // Without this check, an empty list would lead to a remainder by zero below.
    if (texts.empty())
        return {};
    engine::Random::seed(int32_t(int64_t(engine::Clock::seconds())));
    return *atIndex(texts, engine::Random::next() % int(texts.size()));
}

// The zeros are what callers get for an unknown general: no gift and no points.
struct Favourite {
    int gift = 0, admire = 0;
};

Favourite favouriteOfToday(const generalAdmireInfo* general)
{
    if (!general)
        return {};
    // The rows start with Sunday because getTodayWeek counts from there: on a Wednesday it returns
    // 3, which picks `wedtoolid` and `wedadmire`.
    const Favourite week[] = {
        { general->suntoolid(), general->sunadmire() },
        { general->montoolid(), general->monadmire() },
        { general->tuetoolid(), general->tueadmire() },
        { general->wedtoolid(), general->wedadmire() },
        { general->thutoolid(), general->thuadmire() },
        { general->fritoolid(), general->friadmire() },
        { general->sattoolid(), general->satadmire() },
    };
    return week[AffectionTables::getTodayWeek()];
}

}

AffectionTables::AffectionTables()
    : m_admire(std::make_unique<generalAdmirelist>())
    , m_chats(std::make_unique<chat::chatlist>())
    , m_drops(std::make_unique<drop::droplist>())
    , m_dates(std::make_unique<date::datelist>())
{
}

// The header only forward-declares the table classes, and unique_ptr needs the complete types to
// delete them, so the destructor has to be defined here.
AffectionTables::~AffectionTables() = default;

bool AffectionTables::loadTables()
{
    using ModelParseUtil::loadTable;
    // All four tables are loaded before the results are compared, so one failure doesn't keep the
    // others from loading. Results of 0, -1, 0 and 0 have the minimum -1, which gives false.
    return std::min({ loadTable(*m_admire), loadTable(*m_chats), loadTable(*m_drops), loadTable(*m_dates) }) == 0;
}

void AffectionTables::clearTables()
{
    // Clear empties the tables but keeps the objects, so look-ups still work afterwards and
    // loadTables can fill them again.
    m_admire->Clear();
    m_chats->Clear();
    m_drops->Clear();
    m_dates->Clear();
}

const generalAdmireInfo* AffectionTables::getGeneralAdmireInfoByID(int general) const
{
    // An unknown general gives the index -1, for which atIndex has to return null.
    return atIndex(m_admire->generaladmireinfos(), getAdmireInfoByGenID(general));
}

int AffectionTables::getAdmireInfoByGenID(int general) const
{
    auto& generals = m_admire->generaladmireinfos();
    auto found = std::ranges::find(generals, general, &generalAdmireInfo::generaladmireid);
    return found == generals.end() ? -1 : int(found - generals.begin());
}

int AffectionTables::getGenIDByAdmireIdx(int index) const
{
    auto* general = atIndex(m_admire->generaladmireinfos(), index);
    return general ? general->generaladmireid() : -1;
}

const generalGame* AffectionTables::getGameInfoByID(int general) const
{
    return firstWith(m_admire->general_games(), &generalGame::generalid, general);
}

const generalAdmireLevel* AffectionTables::getGeneralAdmireLevelByScore(unsigned score) const
{
    const generalAdmireLevel* reached = nullptr;
    for (auto& level : m_admire->generaladmirelevels()) {
        // Stopping here requires rows in ascending order of `admirevalue`. With thresholds 0, 100
        // and 300, a score of 150 stops at 300 and returns the row for 100. If even the first
        // threshold is above the score, the result is null.
        if (unsigned(level.admirevalue()) > score)
            break;
        reached = &level;
    }
    return reached;
}

const generalAdmireLevel* AffectionTables::getNextGeneralAdmireLevelByScore(unsigned score) const
{
    // Raising the score to at least 1 skips starting levels with a threshold of 0 or 1. With
    // thresholds 1 and 100, a score of 0 gives the row for 100. At the highest level the result is
    // null.
    return firstWhere(m_admire->generaladmirelevels(),
        [score](auto& level) { return unsigned(level.admirevalue()) > std::max(score, 1u); });
}

std::string AffectionTables::getAdditionDesByLv(int level) const
{
    auto* bonus = firstWith(m_admire->generaladditionadditions(), &generalAdditionAddition::admireadditionlevel, level);
    return bonus ? bonus->tips() : "";
}

bool AffectionTables::getAllAdditionTipByScore(ZQTextBuilder& text, int total) const
{
    constexpr unsigned kGreen = 0x00FF00, kWhite = 0xFFFFFF;
    bool anyReached = false;
    for (auto& bonus : m_admire->generaladditionadditions()) {
        // The rows have to ascend by `admiresum`, since the first bonus out of reach ends the
        // list. With sums of 100, 200 and 300 and a total of 250, the first two appear in green,
        // then the third in white under a line that names its 300 points.
        if (bonus.admiresum() > total) {
            text.AppendString(StringManager::Format(kTextAtTotalAffection, bonus.admiresum()), kWhite);
            text.AppendNewLine();
            text.AppendString(bonus.tips(), kWhite);
            break;
        }
        text.AppendString(bonus.tips(), kGreen);
        text.AppendNewLine();
        anyReached = true;
    }
    return anyReached;
}

const giftinfo* AffectionTables::getGiftInfoByID(int gift) const
{
    return firstWith(m_admire->gifts(), &giftinfo::id, gift);
}

const generalgiftinfo* AffectionTables::getGenGiftInfoByID(int general, int gift) const
{
    return firstWhere(
        m_admire->general_gifts(), [=](auto& row) { return row.general_id() == general && row.gift_id() == gift; });
}

int AffectionTables::getGenTodayGiftID(int general) const
{
    return favouriteOfToday(getGeneralAdmireInfoByID(general)).gift;
}

int AffectionTables::getGenTodayGiftAdmire(int general) const
{
    return favouriteOfToday(getGeneralAdmireInfoByID(general)).admire;
}

int AffectionTables::getTodayWeek()
{
    return engine::Clock::local(int64_t(engine::Clock::seconds())).tm_wday;
}

const chat::chatStoryInfo* AffectionTables::getChatStoryInfoByID(int id) const
{
    return firstWith(m_chats->chatstoryinfos(), &chat::chatStoryInfo::chatstoryid, id);
}

// The general's `chatstoryid` holds entries separated by "|", each with a highest level and two
// ids of story lists. For "3-11-12|6-21-22", level 4 and the same sex, the first entry is skipped
// as 3 is below 4, and the second gives list 22, from which one story is drawn. The entries have
// to ascend by level, because the first one that fits wins.
int AffectionTables::pickChatStory(int general, int level, bool sameSex) const
{
    enum { kUpToLevel, kForOtherSex, kForSameSex, kFields };
    auto* settings = getGeneralAdmireInfoByID(general);
    if (!settings)
        return -1;
    for (auto& entry : ZQStringTool::Split(settings->chatstoryid(), "|")) {
        auto fields = ZQStringTool::Split(entry, "-");
        // One malformed entry ends the search, even if a later entry would fit.
        if (fields.size() != kFields)
            return -1;
        if (std::atoi(fields[kUpToLevel].c_str()) < level)
            continue;
        // If the list with this id isn't in the table, the search goes on with the next entry.
        if (auto* stories = getChatStoryInfoByID(std::atoi(fields[sameSex ? kForSameSex : kForOtherSex].c_str()))) {
            auto story = anyOf(ZQStringTool::Split(stories->chatstorylist(), "|"));
            return story ? std::atoi(story->c_str()) : -1;
        }
    }
    return -1;
}

std::optional<std::string> AffectionTables::getDefualtChatMsgRandom(int general, int playerSex, int level) const
{
    // The level has to match exactly. A row with sex -1 suits every player, so if it stands before
    // a row for one sex, it hides that row.
    auto* talk = firstWhere(m_chats->generaldefaultchatinfos(), [=](auto& row) {
        return row.generaladmireid() == general && row.admirelevel() == level
            && (row.sex() == -1 || row.sex() == playerSex);
    });
    return talk ? anyOf(talk->generaldefaultchat()) : std::nullopt;
}

std::vector<int> AffectionTables::isSenarioOpenForDate(int general, int level) const
{
    std::vector<int> places;
    // A place may have several rows for one general, but it's listed once. At level 3, rows for
    // place 5 at levels 1 and 2 and for place 7 at level 4 give just place 5.
    for (auto& row : m_dates->dateaskinfos())
        if (row.generaladmireid() == general && row.admirelevel() <= level
            && !std::ranges::count(places, row.senarioid()))
            places.push_back(row.senarioid());
    return places;
}

const date::dateAskInfo* AffectionTables::invitation(int place, int general) const
{
    return firstWhere(m_dates->dateaskinfos(),
        [=](auto& row) { return row.senarioid() == place && row.generaladmireid() == general; });
}

int AffectionTables::getGenSenarioPrefer(int place, int general) const
{
    auto* row = invitation(place, general);
    // The value -2 lies outside the range of real feelings, so callers can tell a missing row from
    // a dislike.
    return row ? row->datefeeling() : -2;
}

std::optional<std::string> AffectionTables::getDateTalkMsgRandom(int place, int general) const
{
    auto* row = invitation(place, general);
    return row ? anyOf(row->dateasklist()) : std::nullopt;
}

const date::dateStageInfo* AffectionTables::getDateStageInfoByID(int stage) const
{
    return firstWith(m_dates->datestageinfos(), &date::dateStageInfo::datestageid, stage);
}

const drop::droplistInfo* AffectionTables::getDropListInfoByID(int id) const
{
    return firstWith(m_drops->droplistinfos(), &drop::droplistInfo::dropid, id);
}

const drop::friendDropInfo* AffectionTables::getFriendDropListInfoByID(int id) const
{
    return firstWith(m_drops->frienddroplistinfos(), &drop::friendDropInfo::dropid, id);
}

const emotionbasicInfo* AffectionTables::rules() const
{
    // Only the first row counts. It's null while the table is empty, so each getter below needs
    // its own fallback.
    return atIndex(m_admire->emotionbasics(), 0);
}

int AffectionTables::getDateLevelLimit() const
{
    return rules() ? rules()->askdatelevel() : 0;
}

int AffectionTables::getDateMotionCost() const
{
    return rules() ? rules()->dateenergycost() : 0;
}

int AffectionTables::getAdmireMaxCur() const
{
    return rules() ? rules()->admiremaxcur() : -1;
}

int AffectionTables::getDateLimit() const
{
    // Without a rules row, the daily limits fall back to 5 dates, 10 chats and 10 bought gifts,
    // not to 0, which would leave no attempts.
    return rules() ? rules()->askdatecountlimit() : 5;
}

int AffectionTables::getChatLimit() const
{
    return rules() ? rules()->chatbasecountlimit() : 10;
}

int AffectionTables::getGiftBuyLimit() const
{
    return rules() ? rules()->shopbasecountlimit() : 10;
}
