/*
 * Keeps the state of one trip and updates it from four kinds of server replies. A detail reply
 * sets the whole state, a payment can change the place, a begin reply starts the trip, and a
 * reward reply ends it through resetAllData. Callers read the outcome through the getters, since
 * nothing here notifies a screen.
 */
#include "ModelManager/generals/WanderManager.h"

#include "Model/generalTravel.pb.h"
#include "ModelManager/ModelParseUtil.h"
#include "network/protocol/TravelMessages.h"

WanderManager* WanderManager::Instance()
{
    static WanderManager manager;
    return &manager;
}

WanderManager::WanderManager()
    : m_stateInfo(std::make_unique<generalTravel::wanderStateInfo>())
    , m_travelPlaces(std::make_unique<generalTravel::generalTravellist>())
{
    WanderManager::readLocalData();
}

// Defined here because unique_ptr needs the complete message types, which the header only
// declares.
WanderManager::~WanderManager() = default;

void WanderManager::parseWanderDetailData_dynamic(const CProto::ZQCMD_CSC_GENERALTRAVEL_DETAILSC& reply)
{
    m_travelState = reply.state;
    if (reply.state > 2)
        return resetAllData();
    m_stateInfo->set_curplace(uint32_t(reply.place));
    m_stateInfo->set_traveltimes(uint32_t(reply.times));
    m_stateInfo->set_traveltimeslimit(uint32_t(reply.times_limit));
    // In state 0 nobody travels, so the fields about a trip aren't taken from the reply.
    if (reply.state == 0)
        return;
    m_stateInfo->set_finishtime(reply.finish_time);
    m_stateInfo->set_generalid(uint32_t(reply.general_id));
    m_stateInfo->set_friendguid(reply.friend_guid);
    m_stateInfo->set_friendgeneralid(uint32_t(reply.friend_general));
    m_stateInfo->set_isfate(reply.fate != 0);
}

void WanderManager::parseWanderUseMoneyData_dynamic(const CProto::ZQCMD_CSC_GENERALTRAVEL_USEMONEYSC& reply)
{
    m_lastResult = reply.result;
    m_moneyValue = reply.value;
    auto place = uint32_t(reply.place);
    // Must be worked out before the new place is stored. With place 2 stored, a successful reply
    // with place 3 gives true, and one with place 2 gives false. A stored 0 always counts as a
    // change.
    m_placeChanged = reply.result == 0 && (m_stateInfo->curplace() == 0 || m_stateInfo->curplace() != place);
    if (m_placeChanged)
        m_stateInfo->set_curplace(place);
}

void WanderManager::parseWanderBeginData_dynamic(const CProto::ZQCMD_CSC_GENERALTRAVEL_BEGINSC& reply)
{
    m_stateInfo->set_curplace(uint32_t(reply.place));
    m_stateInfo->set_finishtime(reply.finish_time);
    m_lastResult = reply.result;
    if (reply.result != 0)
        return;
    // The state, the fate and the number of trips change only on success, whereas the place and
    // finish time above are taken from any reply.
    m_travelState = 1;
    m_stateInfo->set_isfate(reply.fate != 0);
    m_stateInfo->set_traveltimes(m_stateInfo->traveltimes() + 1);
}

void WanderManager::parseWanderGetRewardData_dynamic(const CProto::ZQCMD_CSC_GENERALTRAVEL_GETREWARDSC& reply)
{
    m_lastResult = reply.result;
    if (reply.result != 0)
        return;
    m_travelState = 0;
    resetAllData();
}

// Leaves the trip counts, the finish time and m_travelState alone; callers set the state
// themselves.
void WanderManager::resetAllData()
{
    constexpr uint32_t kNobody = UINT32_MAX;
    m_stateInfo->set_generalid(kNobody);
    m_stateInfo->set_friendguid(kNobody);
    m_stateInfo->set_friendgeneralid(kNobody);
    m_stateInfo->set_curplace(1);
    m_stateInfo->set_isfate(false);
    m_lastResult = 1;
}

// The returned value tells only about the table of places, not about the cached state.
int WanderManager::readLocalData()
{
    m_stateInfo->Clear();
    ModelParseUtil::read_message_from_path(*m_stateInfo, ModelParseUtil::get_cache_filePath("wanderstate.dat"), false);
    return ModelParseUtil::loadTable(*m_travelPlaces);
}

void WanderManager::ReleaseData()
{
    m_stateInfo->Clear();
    m_travelPlaces->Clear();
}
