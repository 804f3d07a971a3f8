/*
 * Keeps the fixed table of places apart from the state that the server reports for them, and joins
 * the two by the place's id. Loading fills the table and empties the state, which then grows with
 * each sync message. The look-ups return pointers into these records, so don't keep them across a
 * sync, a reload or a release, which overwrite or clear what they point to. The numbers of events
 * are the server's, less the expired ones counted here.
 */
#include "ModelManager/affection/WorldMapManager.h"

#include "Model/scenario.pb.h"
#include "Model/worldmap.pb.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/ModelParseUtil.h"
#include "network/protocol/ScenarioMessages.h"

#include <algorithm>

namespace {

// Relies on the event types being consecutive. It also guards the index into m_expired, which has
// a slot for each value from 0 to kDateEvent.
bool isEvent(int type)
{
    return type >= kBossEvent && type <= kDateEvent;
}

void updatePlace(worldmap::scenariodata& place, const CProto::stScenarioData& report)
{
    place.set_scenario_id(report.id);
    // An empty state leaves both flags as they were, while the rest of the report always replaces
    // the old values.
    if (!report.state.empty()) {
        place.set_opened_state(CProto::bit(report.state, 0));
        place.set_firstopen_state(CProto::bit(report.state, 1));
    }
    place.set_friendvisitnum(report.friend_visits);
    place.mutable_scenario_drop()->Assign(report.drops.begin(), report.drops.end());

    // The loop appends, so without clearing, each new report would add the same stages again.
    place.clear_hidestage_data();
    for (auto& reported : report.hidden_stages) {
        auto* stage = place.add_hidestage_data();
        stage->set_stage_id(reported.stage);
        // The reported closing time is copied as it is; nothing is subtracted from it, despite the
        // field's name.
        stage->set_remain_time(int(reported.closing_time));
        stage->set_stage_type(int(reported.kind));
        stage->set_general_id(reported.general);
    }

    place.clear_frienddrop_list();
    for (auto& reported : report.friend_drops) {
        auto* drop = place.add_frienddrop_list();
        drop->set_friend_guid(int64_t(reported.friend_guid));
        drop->set_dropid(reported.drop);
    }
}

}

WorldMapManager* WorldMapManager::Instance()
{
    static WorldMapManager manager;
    return &manager;
}

WorldMapManager::WorldMapManager()
    : m_table(std::make_unique<scenario::scenariolist>())
    , m_state(std::make_unique<worldmap::scenariolist>())
{
}

// Defined here because the header only declares the two list classes, and unique_ptr needs the
// complete types to delete them.
WorldMapManager::~WorldMapManager() = default;

unsigned WorldMapManager::getVersion() const
{
    return m_table->version();
}

const scenario::scenarioInfo* WorldMapManager::getScenarioInfoById(int id) const
{
    return firstWith(m_table->scenarioinfos(), &scenario::scenarioInfo::id, id);
}

const scenario::scenarioInfo* WorldMapManager::getScenarioInfoByGeneralId(int general) const
{
    // The count serves as a yes or no: a place fits if its list contains the general at least
    // once.
    return firstWhere(
        m_table->scenarioinfos(), [general](auto& place) { return std::ranges::count(place.generalid(), general); });
}

int WorldMapManager::getScenarioIdByIndex(int index) const
{
    auto* place = atIndex(m_table->scenarioinfos(), index);
    return place ? place->id() : -1;
}

const worldmap::scenariodata* WorldMapManager::getScenarioDataById(int id) const
{
    return firstWith(m_state->item_data(), &worldmap::scenariodata::scenario_id, id);
}

bool WorldMapManager::isScenarioOpen(int id) const
{
    auto* place = getScenarioDataById(id);
    return place && place->opened_state();
}

int WorldMapManager::getOpenedScenarioNum() const
{
    // Counts among the reported places only, which fits isScenarioOpen, where an unreported place
    // is closed.
    return int(std::ranges::count_if(m_state->item_data(), &worldmap::scenariodata::opened_state));
}

bool WorldMapManager::isHasFriendDrops() const
{
    // The size of each place's list is the condition, so one place with a drop is enough.
    return std::ranges::any_of(m_state->item_data(), &worldmap::scenariodata::frienddrop_list_size);
}

int WorldMapManager::getEventNum(int type) const
{
    if (!isEvent(type))
        return 0;
    int all = type == kBossEvent ? m_state->boss_event_num()
        : type == kStoryEvent    ? m_state->story_event_num()
                                 : m_state->date_event_num();
    int expired = m_expired[size_t(type)];
    // With 5 events and 2 expired ones, 3 are left. If more have expired than the server counted,
    // the result is 0, not negative.
    return all > expired ? all - expired : 0;
}

void WorldMapManager::setEventNum(int type, int count)
{
    // Other types are ignored, just as getEventNum answers 0 for them.
    switch (type) {
    case kBossEvent: return m_state->set_boss_event_num(count);
    case kStoryEvent: return m_state->set_story_event_num(count);
    case kDateEvent: return m_state->set_date_event_num(count);
    }
}

void WorldMapManager::decEventNum(int type)
{
    if (isEvent(type))
        ++m_expired[size_t(type)];
}

void WorldMapManager::parseSenarioSyn_dynamic(const CProto::ZQCMD_SC_SCENARIO_SYNSC& sync)
{
    setEventNum(kBossEvent, sync.boss_events);
    setEventNum(kStoryEvent, sync.story_events);
    setEventNum(kDateEvent, sync.date_events);
    for (auto& report : sync.scenarios) {
        // A known place is updated and an unknown one is appended, so an id gets only one record
        // even if a message contains it twice.
        auto* place = firstWith(*m_state->mutable_item_data(), &worldmap::scenariodata::scenario_id, int(report.id));
        updatePlace(place ? *place : *m_state->add_item_data(), report);
    }
}

int WorldMapManager::readLocalData()
{
    // The old states go before the table is loaded, so all places count as closed until the next
    // sync.
    m_state->Clear();
    return ModelParseUtil::loadTable(*m_table);
}

void WorldMapManager::ReleaseData()
{
    m_table->Clear();
    m_state->Clear();
}
