/*
 * Joins two lists by title id: the table that describes the titles, and the player's own titles
 * with their state and deadline. A new list from the server replaces the player's titles, and
 * saveDynamicList then writes them to a file and sorts them into the tabs. The tabs hold copies,
 * so a change in m_titles shows there only after sortIntoTabs has run. Newly earned titles take a
 * separate path, through a queue that the popup empties one by one.
 */
#include "ModelManager/TitleManager.h"

#include "Base/StringManager.h"
#include "Base/TextIds.h"
#include "Base/TimeText.h"
#include "Base/ZQStringTool.h"
#include "Framework/CGame.h"
#include "Model/title.dynamic.pb.h"
#include "Model/title.pb.h"
#include "ModelManager/FeatureHooks.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/ModelParseUtil.h"
#include "ModelManager/News.h"
#include "ModelManager/UserManager.h"
#include "network/protocol/TitleMessages.h"

#include <cmath>
#include <cstdlib>

namespace {

// The table's timeouttype decides how its timeoutvalue is read: as a date for kUntilDate, or as a
// number of minutes for kForMinutes.
enum Validity { kEndless = 0, kUntilDate = 1, kForMinutes = 2 };

std::string timeLeft(int64_t seconds)
{
    return durationText(seconds) + StringManager::GetString(kTextTimeLeft);
}

}

TitleManager* TitleManager::Instance()
{
    static TitleManager manager;
    return &manager;
}

TitleManager::TitleManager()
    : m_table(std::make_unique<title::titlelist>())
    , m_titles(std::make_unique<title::titledatalist>())
{
}

TitleManager::~TitleManager() = default;

const title::titleinfo* TitleManager::getTitleInfoById(int id) const
{
    return firstWhere(m_table->titles(), [id](auto& row) { return int(row.id()) == id; });
}

const title::titledata* TitleManager::getTitleDataById(int id) const
{
    return firstWhere(m_titles->titles(), [id](auto& title) { return title.id() == id; });
}

const title::titledata* TitleManager::getTitleDataInUse() const
{
    return firstWhere(m_titles->titles(), [](auto& title) { return title.use_state() == kTitleInUse; });
}

std::string TitleManager::getTitleNameInUse() const
{
    auto* title = getTitleDataInUse();
    auto* info = title ? getTitleInfoById(title->id()) : nullptr;
    return info ? info->name() : "";
}

void TitleManager::setDynamicVersion(uint32_t version)
{
    m_titles->set_dynamic_version(version);
}

// Removes only the rows. The version stays, so setDynamicVersion may be called before or after
// this.
void TitleManager::resetTitleListData()
{
    m_titles->clear_titles();
}

void TitleManager::parseTitleDynamicData(const CProto::stTitleListData& title)
{
    auto* entry = m_titles->add_titles();
    entry->set_index(title.index);
    entry->set_id(title.id);
    entry->set_use_state(title.usestate);
    entry->set_time(int(title.time));
}

int TitleManager::saveDynamicList()
{
    // The tabs are sorted even if saving fails; the result tells only about the file.
    int result = ModelParseUtil::save_message_to_path(*m_titles, UserManager::Instance()->playerFile("title_%llu.dat"));
    sortIntoTabs();
    return result;
}

void TitleManager::notifyUpdateTitleListView()
{
    featureHooks().titlesChanged();
}

// Type 0 goes into the first tab and type 1 into the second. Titles with a higher type, or with no
// row in the table, appear in neither.
void TitleManager::sortIntoTabs()
{
    m_gameTitles.clear();
    m_specialTitles.clear();
    for (auto& title : m_titles->titles()) {
        auto* info = getTitleInfoById(title.id());
        if (info && info->type() <= 1)
            (info->type() == 0 ? m_gameTitles : m_specialTitles).push_back(title);
    }
}

void TitleManager::parseTitleNewGainedData(const CProto::ZQCMD_CSC_TITLE_ADDSC& message)
{
    // The title must be in the queue before showNews runs, or there would be nothing new to find.
    pushNewGainedTitleID({ message.showtype, message.titleid });
    showNews();
}

// An empty queue gives the title id -1 and leaves m_boxTitle as it was. Otherwise m_boxTitle keeps
// a copy, so the popup can still ask for the title after it has left the queue.
NEWTITLE_DATA TitleManager::popNewGainedTitle()
{
    if (m_newTitles.empty())
        return {};
    m_boxTitle = m_newTitles.front();
    m_newTitles.pop_front();
    return m_boxTitle;
}

std::string TitleManager::getTitleIconFullPath(int id) const
{
    auto* info = getTitleInfoById(id);
    return info ? "publish/Equip/TitleIcon/" + info->iconid() + ".png" : "";
}

std::string TitleManager::getRewardTitleAttString(int attribute)
{
    constexpr int kExtraSilver = 1002;
    static const std::map<int, int> texts { { 0, kTextHealth }, { 1, kTextAttack }, { 2, kTextDefence },
        { 3, kTextSpirit }, { 4, kTextSpeed }, { 100, kTextPlainPower }, { 101, kTextThunderPower },
        { 102, kTextWindPower }, { 103, kTextEarthPower }, { 104, kTextWaterPower }, { 105, kTextFirePower },
        { 200, kTextCritical }, { 201, kTextParry }, { 202, kTextRiposte }, { 203, kTextDodge }, { 204, kTextAccuracy },
        { 205, kTextPierce }, { 206, kTextBlock }, { 1000, kTextExperienceBonus }, { 1001, kTextEnergyBonus },
        { kExtraSilver, kTextMore } };
    auto text = texts.find(attribute);
    if (text == texts.end())
        return {};
    // The text for extra silver is put together from two parts; the other attributes have a single
    // text.
    return StringManager::GetString(text->second)
        + (attribute == kExtraSilver ? StringManager::GetString(kTextSilver) : "");
}

std::string TitleManager::getRewardTitleValueString(int attribute, int value)
{
    // Attributes from 1000 to 2000 are bonuses in percent: the value 15 gives "+ 15%" for
    // attribute 1000, but "+ 15" for attribute 200.
    bool percent = attribute >= 1000 && attribute <= 2000;
    return StringManager::Format(percent ? "+ %d%%" : "+ %d", value);
}

std::string TitleManager::getTimeOutStr(int type, const std::string& value)
{
    if (type == kUntilDate)
        return getTimeRemainStr(ZQStringTool::GetSecsByFormatTimeString(value));
    // Endless titles and unknown types ignore the value and get the text for 0 seconds.
    if (type != kForMinutes)
        return timeLeft(0);
    // Text that isn't a number counts as 0 minutes and gives an empty result. The 64-bit type
    // keeps the multiplication by 60 from overflowing: 40000000 minutes are 2400000000 seconds,
    // too many for an int.
    int64_t minutes = std::atoi(value.c_str());
    return minutes < 1 ? "" : timeLeft(60 * minutes);
}

std::string TitleManager::getTimeRemainStr(int64_t deadline)
{
    int64_t seconds = deadline - CGame::Instance()->GetTime();
    return seconds < 1 ? "" : timeLeft(seconds);
}

bool TitleManager::isAbsoluteTimeExpired(const std::string& date)
{
    return ZQStringTool::GetSecsByFormatTimeString(date) <= CGame::Instance()->GetTime();
}

bool TitleManager::isDeadLineTimeExpired(int64_t deadline)
{
    // A title expires in the very second of its deadline, as in isAbsoluteTimeExpired.
    return deadline - CGame::Instance()->GetTime() < 1;
}

// Needs both the table's row and the player's entry; if either is missing, the title doesn't count
// as expired.
bool TitleManager::isTitleOutOfDate(int id) const
{
    auto* info = getTitleInfoById(id);
    auto* title = getTitleDataById(id);
    if (!info || !title || info->timeouttype() == kEndless)
        return false;
    switch (title->use_state()) {
    case kTitleExpired: return true;
    case kTitleObtained:
    // parseTitleDynamicData has squeezed the time into an int, so late deadlines turn negative.
    // The cast restores them: 2200000000 becomes -2094967296 as an int, and 2200000000 again here.
    case kTitleInUse: return isDeadLineTimeExpired(uint32_t(title->time()));
    // Before the player has the title, a duration in minutes gives no deadline to compare with, so
    // only a fixed date can expire.
    case kTitleNotObtained: return info->timeouttype() == kUntilDate && isAbsoluteTimeExpired(info->timeoutvalue());
    default: return false;
    }
}

void TitleManager::refreshExpiredState()
{
    for (auto& title : *m_titles->mutable_titles())
        if (isTitleOutOfDate(title.id()))
            title.set_use_state(kTitleExpired);
}

int TitleManager::readLocalData()
{
    // Also drops the version. With no titles left, sortIntoTabs below empties both tabs until a
    // new list is stored.
    m_titles->Clear();
    ModelParseUtil::loadTable(*m_table);
    sortIntoTabs();
    return 0;
}

void TitleManager::ReleaseData()
{
    m_table->Clear();
    m_titles->Clear();
    sortIntoTabs();
    m_newTitles.clear();
    m_selected = -1;
}
