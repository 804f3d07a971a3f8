/*
 * Combines the fixed table of the wandering road with the places that the server reports. The
 * parse functions fill `m.places`, and the chosen place is kept only as an id and looked up in
 * that list for each question. So setCurStageId has to come before the level queries and the
 * requests, which act on the chosen place.
 */
#include "ModelManager/adventures/YunyouManager.h"

#include "Framework/CGame.h"
#include "Framework/PendingPushes.h"
#include "Framework/ViewIds.h"
#include "Model/yunyou.pb.h"
#include "ModelManager/adventures/AdventureRequests.h"
#include "ModelManager/campaign/PveManager.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/ModelParseUtil.h"

using namespace CProto;

namespace {

// A place's state is a set of bits. The map shows the first of these rows whose bit is set.
constexpr std::pair<uint32_t, YunyouManager::Progress> kWanderingStates[] = {
    { 1, { 3, "icon_tg" } },
    { 8, { 3, "icon_em" } },
    { 4, { 2, "icon_kn" } },
    { 2, { 1, "icon_pt" } },
};

const YunyouManager::Progress* wanderingState(const YunYou_StageInfo& place)
{
    // The order of the rows decides when several bits are set: `stateBits` 6 holds the bits 4 and
    // 2, and as the row for 4 comes first, the place gets level 2 and "icon_kn".
    auto* row = firstWhere(kWanderingStates, [&](auto& state) { return place.stateBits & state.first; });
    return row ? &row->second : nullptr;
}

}

YunyouManager::Progress YunyouManager::progressOf(const YunYou_StageInfo* place)
{
    auto* state = place ? wanderingState(*place) : nullptr;
    return state ? *state : Progress { 1, "icon_pt_c" };
}

YunyouManager* YunyouManager::Instance()
{
    static YunyouManager manager;
    return &manager;
}

YunyouManager::YunyouManager()
    : m_table(std::make_unique<yunyou::yunyoulist>())
{
}

YunyouManager::~YunyouManager() = default;

const yunyou::YunYouInfo* YunyouManager::getYunyouInfoStatic(int index) const
{
    return atIndex(m_table->info(), index);
}

const YunYou_StageInfo* YunyouManager::getYunyouDataDynamicById(int id) const
{
    return firstWith(m.places, &YunYou_StageInfo::stageId, id);
}

void YunyouManager::setCurStageId(uint32_t id)
{
    m.place = id;
    // Otherwise getCurLevel would report a level fought at the previous place as if it belonged to
    // the new one.
    m.foughtLevel = 0;
}

int YunyouManager::getCurStageOpenLevel() const
{
    // If the chosen place is missing from the list or has none of the known bits, this is null,
    // which progressOf turns into level 1.
    auto* known = firstWhere(m.places, [&](auto& place) { return place.stageId == m.place && wanderingState(place); });
    return progressOf(known).openLevel;
}

const stage::stageinfo* YunyouManager::getCurStageInfo(int level) const
{
    for (auto& place : m.places) {
        const int stages[] = { place.stage1, place.stage2, place.stage3 };
        // Levels count from 1, so level 2 reads `stage2`. An id of 0 or less counts as no stage.
        if (int id = numberAt(stages, level - 1); place.stageId == m.place && id > 0)
            return PveManager::Instance()->getStageById(id);
    }
    return nullptr;
}

void YunyouManager::sendRequestYunyouPK(int level)
{
    m.foughtLevel = level;
    DataPacketFactory::send_ZQCMD_CSC_YUNYOU_PK(int(m.place), level);
}

void YunyouManager::sendRequestYunyouRefresh(int level)
{
    DataPacketFactory::send_ZQCMD_CSC_YUNYOU_REFRESH(int(m.place), level);
    expectPush(ZQCMD_CSC_YUNYOU_ALL_STAGE_INFO);
}

void YunyouManager::parse_ZQCMD_CSC_YUNYOU_ALL_STAGE_INFOSC(const ZQCMD_CSC_YUNYOU_ALL_STAGE_INFOSC& all)
{
    // This replaces the whole list, so a place that the message leaves out counts as closed, and
    // pointers from getYunyouDataDynamicById become invalid.
    m.places.assign(all.stages.begin(), all.stages.end());
    m.fights = int16_t(all.fights);
    m.allowed = int16_t(all.total);
}

void YunyouManager::parse_ZQCMD_CSC_YUNYOU_ONE_STAGE_INFOSC(const ZQCMD_CSC_YUNYOU_ONE_STAGE_INFOSC& one)
{
    replaceOrAppend(m.places, one.stage, &YunYou_StageInfo::stageId);
    refreshView(kWanderingStageView);
}

int YunyouManager::readLocalData()
{
    return ModelParseUtil::loadTable(*m_table);
}

void YunyouManager::ReleaseData()
{
    m_table->Clear();
    m = {};
}
