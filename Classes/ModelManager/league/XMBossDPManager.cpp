/*
 * Loads the table of the trial and finds rows by id, level or skill. The rows belong to the
 * message that readLocalData fills and ReleaseData empties, so pointers to them mustn't be kept
 * past either call.
 */
#include "ModelManager/league/XMBossDPManager.h"

#include "engine/base/log.h"
#include "Model/league_trial.pb.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/ModelParseUtil.h"

using namespace league_trial;

XMBossDPManager* XMBossDPManager::Instance()
{
    static XMBossDPManager manager;
    return &manager;
}

XMBossDPManager::XMBossDPManager()
    : m_table(std::make_unique<leaguetriallist>())
{
}

// The header only declares leaguetriallist, so its deletion has to be compiled here.
XMBossDPManager::~XMBossDPManager() = default;

const leagueTrialEffect* XMBossDPManager::getTrialEffectById(int id) const
{
    auto* effect = firstWith(m_table->leaguetrialeffectinfo(), &leagueTrialEffect::id, id);
    // The log line reads the row, so it's skipped for an unknown id.
    if (effect)
        engine::log("effect: %d %s %s", id, effect->name(), effect->desc());
    return effect;
}

const leagueTrialLV* XMBossDPManager::getTrialLVByLevel(int level) const
{
    return firstWith(m_table->leaguetriallvinfo(), &leagueTrialLV::blevel, level);
}

const leagueIspireSkill* XMBossDPManager::getIspireSkill(int skillId) const
{
    return firstWith(m_table->leagueispireskillinfo(), &leagueIspireSkill::skillid, skillId);
}

int XMBossDPManager::readLocalData()
{
    return ModelParseUtil::loadTable(*m_table);
}

void XMBossDPManager::ReleaseData()
{
    m_table->Clear();
}
