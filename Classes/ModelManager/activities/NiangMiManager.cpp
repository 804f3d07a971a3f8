/*
 * Stores the state of each honey time as the server reports it, paired with a text from
 * GlobalManager. A query reply rebuilds the whole list, while gathered changes it locally between
 * replies.
 */
#include "ModelManager/activities/NiangMiManager.h"

#include "ModelManager/activities/ActivityRequests.h"
#include "ModelManager/GlobalManager.h"
#include "ModelManager/Lookup.h"
#include "network/protocol/HoneyMessages.h"

NiangMiManager* NiangMiManager::Instance()
{
    static NiangMiManager manager;
    return &manager;
}

const NiangMiManager::NiangMiTime* NiangMiManager::getTimerByIndex(int index) const
{
    return atIndex(m.times, index);
}

void NiangMiManager::queryNiangMiInfo()
{
    DataPacketFactory::SendQUERY_OKI();
}

void NiangMiManager::doNiangMi()
{
    DataPacketFactory::SendDO_OKI();
}

void NiangMiManager::gathered()
{
    for (auto& time : m.times)
        if (time.state == kReady)
            time.state = kGathered;
}

void NiangMiManager::parseZQCMD_QUERY_OKI(const CProto::ZQCMD_QUERY_OKISC& reply)
{
    constexpr int kHoneyTimes = 1;
    m.times.clear();
    // Without this record the list stays empty and the old vigor is kept.
    if (!GlobalManager::Instance()->getGlobalRecordByID(kHoneyTimes))
        return;
    // The size before the push is the new entry's index, so the first state gets timer 0.
    for (int state : reply.windows)
        m.times.push_back({ GlobalManager::Instance()->getNiangMiTimerByIndex(int(m.times.size())), state });
    m.vigor = int(reply.vigor);
}
