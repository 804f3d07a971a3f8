/*
 * Reads game settings from a table whose rows are addressed by position and whose values by index
 * within the row. The getters go through `record` and the small typed readers below, which replace
 * a missing row or value with a default. readLocalData fills the table and then derives the button
 * flags from it; before that, and after ReleaseData, the getters return their defaults.
 */
#include "ModelManager/GlobalManager.h"

#include "Base/StringManager.h"
#include "Base/TextIds.h"
#include "Base/ZQStringTool.h"
#include "Model/global.pb.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/ModelParseUtil.h"

#include <cstdlib>
#include <optional>

namespace {

std::vector<std::string> pieces(const std::string& text, const char* delimiter)
{
    std::vector<std::string> all;
    ZQStringTool::split(text, delimiter, all);
    return all;
}

// Parses a pair of numbers such as "4445001|1000". Returns nothing if the text doesn't have exactly two parts.
std::optional<std::pair<int, int>> pairOf(const std::string& text, const char* delimiter)
{
    auto parts = pieces(text, delimiter);
    // Parts that aren't numbers pass this check and become 0 through atoi.
    if (parts.size() != 2)
        return std::nullopt;
    return std::pair { std::atoi(parts[0].c_str()), std::atoi(parts[1].c_str()) };
}

}

GlobalManager* GlobalManager::Instance()
{
    static GlobalManager manager;
    return &manager;
}

GlobalManager::GlobalManager()
    : m_table(std::make_unique<global::globallist>())
{
}

// Defined here because unique_ptr needs the complete globallist to delete it, and the header only
// declares that class.
GlobalManager::~GlobalManager() = default;

const global::globalrecord* GlobalManager::getGlobalRecordByID(int id) const
{
    return firstWhere(m_table->globals(), [id](auto& row) { return int(row.id()) == id; });
}

const global::globalrecord* GlobalManager::record(int position) const
{
    // The position is the row's place in the table, not its id, so a row inserted in the middle
    // would shift all later settings.
    return atIndex(m_table->globals(), position);
}

int GlobalManager::number(int position, int index, int fallback) const
{
    auto* row = record(position);
    auto* value = row ? atIndex(row->intvalue(), index) : nullptr;
    // Only a missing value gives the fallback; a stored 0 is returned as 0.
    return value ? *value : fallback;
}

int GlobalManager::positive(int position, int index, int fallback) const
{
    const int value = number(position, index, fallback);
    return value > 0 ? value : fallback;
}

std::string GlobalManager::text(int position, int index) const
{
    auto* row = record(position);
    auto* value = row ? atIndex(row->strvalue(), index) : nullptr;
    return value ? *value : "";
}

std::string GlobalManager::description(int position, int index) const
{
    auto* row = record(position);
    auto* value = row ? atIndex(row->dstrvalue(), index) : nullptr;
    return value ? *value : "";
}

GlobalManager::Dates GlobalManager::dates(int position) const
{
    auto* row = record(position);
    // Both dates or neither: a row with just a start counts as unknown.
    return row && row->strvalue_size() >= 2 ? Dates { row->strvalue(0), row->strvalue(1) } : Dates {};
}

GlobalManager::ExpItem GlobalManager::getExpItemEffect(int kind) const
{
    if (auto item = pairOf(text(5, kind), "|"))
        return { item->first, item->second };
    constexpr ExpItem kUsual[] = { { 4445001, 1000 }, { 4445002, 2000 }, { 4445003, 5000 } };
    // A kind other than 0 or 1 takes the third entry, which keeps the index within the array.
    return kUsual[kind == 0 || kind == 1 ? kind : 2];
}

std::string GlobalManager::getNiangMiTimerByIndex(int index) const
{
    // After the replacement this is "[8-10[[12-14[", split at each "[".
    auto windows = pieces(ZQStringTool::Replace(text(1, 0), "]", "["), "["); // the text looks like "[8-10][12-14]"
    // Empty pieces would shift the index; without them, index 1 is "12-14".
    std::erase(windows, "");
    auto* window = atIndex(windows, index);
    if (!window)
        return {};
    auto hours = pieces(*window, "-");
    // An entry without a "-" is shown with 0 for both hours instead of reading past the end.
    if (hours.size() < 2)
        hours = { "0", "0" };
    return StringManager::Format(kTextHoneyHours, std::atoi(hours[0].c_str()), std::atoi(hours[1].c_str()));
}

GlobalManager::Cost GlobalManager::getJianbaoSpendData() const
{
    auto* row = record(20);
    // A row with fewer than three numbers gives a cost of all zeros, never a partial one.
    return row && row->intvalue_size() >= 3 ? Cost { row->intvalue(0), row->intvalue(1), row->intvalue(2) } : Cost {};
}

int GlobalManager::getHuiyuanTequanDescLen() const
{
    auto* row = record(12);
    return row ? row->dstrvalue_size() : 0;
}

int GlobalManager::getAddBtnFlag(int button) const
{
    auto found = m_buttonFlags.find(button);
    // Uses `find` because operator[] would add an entry and can't be called in a const method.
    return found == m_buttonFlags.end() ? 0 : found->second;
}

int GlobalManager::readLocalData()
{
    int result = ModelParseUtil::loadTable(*m_table);
    // Flags of an earlier load must not outlive their table.
    m_buttonFlags.clear();
    // "3-1|5-0" sets button 3 to 1 and button 5 to 0. Malformed entries are skipped, and the last
    // one wins if a button is listed twice.
    for (auto& entry : pieces(text(22, 0), "|"))
        if (auto flag = pairOf(entry, "-"))
            m_buttonFlags[flag->first] = flag->second;
    return result;
}

void GlobalManager::ReleaseData()
{
    // Row pointers handed out by getGlobalRecordByID or getGodGenConfig must not be used after
    // this.
    m_table->Clear();
    m_buttonFlags.clear();
}
