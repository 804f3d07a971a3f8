/*
 * Holds the skill table in one protobuf message and answers look-ups from it. A push from the
 * server arrives compressed and either replaces the table or is merged into it row by row.
 * Look-ups of a skill by id go through an index, while the others scan their lists. Loading,
 * clearing and pushing therefore all end by rebuilding that index.
 */
#include "ModelManager/skills/SkillTable.h"

#include "Model/skill.pb.h"
#include "ModelManager/Elements.h"
#include "ModelManager/ModelParseUtil.h"
#include "ModelManager/Pictures.h"
#include "network/protocol/ResourceSyncMessages.h"

namespace {

// Merges each row of `news` into the row with the same key, or adds it if there's none.
template <class Rows>
void mergeSkillRows(Rows& rows, const Rows& news, auto keyOf)
{
    for (auto& row : news) {
        // The search also covers rows added earlier in this loop, so a key that occurs twice in
        // `news` still gives one row. MergeFrom overwrites only the fields that are set in `row`
        // and appends to repeated fields.
        auto* old = firstWith(rows, keyOf, std::invoke(keyOf, row));
        (old ? old : rows.Add())->MergeFrom(row);
    }
}

}

SkillTable::SkillTable()
    : m_table(std::make_unique<skill::skilllist>())
{
}

SkillTable::~SkillTable() = default;

void SkillTable::loadTable()
{
    ModelParseUtil::loadTable(*m_table);
    index();
}

void SkillTable::clearTable()
{
    m_table->Clear();
    index();
}

void SkillTable::index()
{
    m_byId.rebuild(m_table->skillinfolist(), &skill::skillinfo::id);
}

void SkillTable::parseSkillStaticData(const CProto::ZQCMD_CSC_RESOURCE_SYNSC& push)
{
    auto bytes =
        ModelParseUtil::decompressData({ reinterpret_cast<const char*>(push.data.data()), size_t(push.data.size()) });
    skill::skilllist news;
    // If unpacking or parsing fails, the old rows and the old version number both stay.
    if (!bytes || !news.ParsePartialFromString(*bytes))
        return;
    if (push.full == 1) {
        // The old rows move into `news` and are destroyed on return, so pointers from earlier
        // look-ups don't survive a full push.
        m_table->Swap(&news);
    } else {
        mergeSkillRows(*m_table->mutable_skillinfolist(), news.skillinfolist(), &skill::skillinfo::id);
        mergeSkillRows(*m_table->mutable_impactinfolist(), news.impactinfolist(), &skill::impactinfo::id);
        // Neither column is unique alone: each grade has a row per level, so the pair is the key.
        mergeSkillRows(*m_table->mutable_skillexplist(), news.skillexplist(),
            [](auto& row) { return std::pair(row.quality(), row.level()); });
        mergeSkillRows(*m_table->mutable_skillitemlist(), news.skillitemlist(), &skill::skillitem::item);
    }
    m_table->set_version(push.version);
    index();
}

const skill::skillinfo* SkillTable::getSkillInfoById(int id) const
{
    return m_byId.find(m_table->skillinfolist(), id);
}

const skill::impactinfo* SkillTable::getImpactInfo(int id) const
{
    return firstWith(m_table->impactinfolist(), &skill::impactinfo::id, id);
}

int SkillTable::getSkillExpByGradeAndLevel(int grade, int level, eSkillUpItemType whose) const
{
    auto* step = firstWhere(
        m_table->skillexplist(), [=](auto& row) { return int(row.quality()) == grade && int(row.level()) == level; });
    return !step ? 0 : int(whose == kForPetSkills ? step->petexp() : step->exp());
}

int SkillTable::skillUpgradeTopLevel(int grade) const
{
    int top = 0;
    for (auto& row : m_table->skillexplist())
        if (int(row.quality()) == grade)
            top = std::max(top, int(row.level()));
    // Stays 0 for a grade without rows.
    return top;
}

// Rows with the same id are sorted by the player level that they require. So the search can stop at the first of them
// that requires more than `playerLevel`.
int SkillTable::getLvupByUsrLv(int growId, int playerLevel) const
{
    uint32_t highest = 0;
    for (auto& row : m_table->skillleveluplist()) {
        if (int(row.id()) != growId)
            continue;
        if (row.levellimit() > uint32_t(playerLevel))
            break;
        highest = std::max(highest, row.level());
    }
    // For example, if rows requiring player levels 10, 20 and 30 allow skill levels 3, 5 and 7, a
    // player of level 25 gets 5. Without a fitting row it's 0.
    return int(highest);
}

bool SkillTable::isMaterial(int itemId, eSkillUpItemType whose) const
{
    return firstWhere(
        m_table->skillitemlist(), [=](auto& row) { return int(row.item()) == itemId && int(row.type()) == whose; });
}

int SkillTable::getItemExpById(int itemId) const
{
    int exp = 0;
    for (auto& row : m_table->skillitemlist())
        if (int(row.item()) == itemId)
            exp = int(row.exp());
    return exp;
}

std::string SkillTable::getIconFullPath(int skillId) const
{
    auto* info = getSkillInfoById(skillId);
    return info ? Pictures::skillIcon(info->icon()) : "";
}

std::string SkillTable::getElementPath(int element)
{
    return Elements::icon(Elements::find(element) ? element : kElementPlain);
}
