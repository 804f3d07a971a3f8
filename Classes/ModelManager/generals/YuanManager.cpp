/*
 * Holds the player's choices for cultivating one general and turns them into requests. A screen
 * first selects the general and its options, then calls a sending method, which passes the stored
 * values to DataPacketFactory. The server's reply later reaches a handler here, which saves what
 * is needed and tells the matching screen through its listener. Two sequences depend on order: a
 * training result must arrive before it can be confirmed, and the fate slots must be filled before
 * a fate is added.
 */
#include "ModelManager/generals/YuanManager.h"

#include "Base/StringManager.h"
#include "Base/TextIds.h"
#include "engine/base/log.h"
#include "Framework/CGame.h"
#include "Framework/PendingPushes.h"
#include "Framework/ViewIds.h"
#include "Framework/ZQTipManager.h"
#include "Model/general.datalist.pb.h"
#include "Model/general.pb.h"
#include "Model/item.pb.h"
#include "ModelManager/activities/ActivityRequests.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/generals/GeneralRequests.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/things/ItemManager.h"
#include "ModelManager/things/ThingRequests.h"
#include "network/protocol/GeneralGrowthMessages.h"

#include <algorithm>

namespace {

// A general who teaches another falls back to level 1. Returns a text about what the player would get in return: souls
// of the teaching general, then items.
std::string describeReturns(const CProto::ZQCMD_CSC_KUNGFU_TRANSMIT_QUERYSC& preview)
{
    auto& separator = StringManager::GetString(kTextComma);
    std::string text;
    auto* general = GeneralManager::Instance()->getGeneralInfoByID(preview.soul_general);
    if (general && preview.soul_count > 0) {
        text = engine::format("%s%sx%d", general->name(), StringManager::GetString(kTextSouls), preview.soul_count);
        if (!preview.returned.empty())
            text += separator;
    }
    // Counts only the items that are printed, so an entry with count 0 or an unknown id adds no
    // separator of its own. Entries with counts 2, 0 and 1 give two parts with one separator
    // between them.
    int items = 0;
    for (auto [id, count] : preview.returned)
        if (auto* item = count > 0 ? ItemManager::Instance()->getItemInfo(int(id)) : nullptr)
            text += (items++ ? separator : "") + engine::format("%sx%d", item->name(), count);
    return text.empty() ? StringManager::GetString(kTextNothing) : text;
}

}

YuanManager* YuanManager::Instance()
{
    static YuanManager manager;
    return &manager;
}

// The result object exists from the start, so getTrainResult can return a reference even before
// the first training.
YuanManager::YuanManager()
    : m_trainResult(std::make_unique<CProto::ZQCMD_CSC_TRAININGSC>())
{
}

YuanManager::~YuanManager() = default;

// For a soul, `detail.general` is a position in the player's list of souls, and the general's id
// has to be read from that entry. Otherwise it is the id itself.
void YuanManager::initFromGeneralMgr()
{
    auto* generals = GeneralManager::Instance();
    auto& detail = generals->getGeneralDetailData();
    auto* souls = detail.type == kDetailOfSoul ? generals->getSoulDataByArrayIndex(detail.general) : nullptr;
    m_generalId = souls ? souls->containerindex() : detail.general;
}

// Other values are ignored and the earlier choice stays: 5 after 10 leaves 10.
void YuanManager::setTrainingTimes(int times)
{
    if (times == 1 || times == 10)
        m_trainingTimes = times;
}

void YuanManager::training()
{
    // The id is -1 until a general is selected, and then nothing is sent.
    if (m_generalId >= 0)
        DataPacketFactory::SendTraining(m_generalId, m_trainingType, m_trainingTimes);
}

// The whole reply is copied before the screen is told, because showRET has no parameters and the
// screen reads the result through getTrainResult. A failed training leaves the previous result in
// place.
void YuanManager::trainResult(const CProto::ZQCMD_CSC_TRAININGSC& reply)
{
    if (reply.result != 0)
        return;
    *m_trainResult = reply;
    // The cast to a signed 16-bit number turns 65535 into -1, the value for no general.
    m_generalId = int16_t(reply.general_id);
    withView<TrainingListener>(kTrainingView, [](auto& view) { view.showRET(); });
}

// The serial number comes from the last saved result, so the answer refers to that training.
void YuanManager::trainingConfirm(bool keep)
{
    DataPacketFactory::SendTrainingConfirm(m_trainResult->serial, keep);
}

// Only a refusal reaches the screen; after a success nothing happens here.
void YuanManager::trainingConfirmed(const CProto::ZQCMD_CSC_TRAINING_CONFIRMSC& reply)
{
    if (reply.result != 0)
        withView<TrainingListener>(kTrainingView, [](auto& view) { view.showAttributes(); });
}

void YuanManager::practise()
{
    if (m_isRebuild)
        DataPacketFactory::SendPractiseRebuild(m_generalId);
    else
        DataPacketFactory::SendPractise(m_generalId);
}

void YuanManager::showPractiseRET(int result)
{
    if (result != 0)
        return;
    // The reply brings just a result number, so the general's new data has to come in this
    // separate push. It is announced before the screen is told.
    expectPush(ZQCMD_SC_USERGENERAL_FULLDATA);
    withView<PractiseListener>(kPracticeView, [](auto& view) { view.showCCBResult(true); });
}

void YuanManager::item2LevelUp(int item, int count)
{
    DataPacketFactory::SendLevelUpItem(item, m_generalId, count);
}

void YuanManager::item2LevelUpRET(int firstGain, int secondGain)
{
    withView<LevelUpItemListener>(
        kLevelUpItemView, [=](auto& view) { view.showCCBResult(true, firstGain, secondGain); });
}

void YuanManager::item2Kungfu()
{
    DataPacketFactory::SendItem2Kungfu(m_generalId);
}

// The next functions are about teaching, which the server's messages call "transmission".

bool YuanManager::requireGiver() const
{
    if (m_transmitIndex < 0)
        ZQTipManager::Instance()->ShowCenterTip(kTextChooseTeacher, 3);
    return m_transmitIndex >= 0;
}

void YuanManager::pre_transmit_query()
{
    if (requireGiver())
        DataPacketFactory::SendTransmitQuery(m_transmitIndex, m_generalId, m_transmitType);
}

void YuanManager::parse_pre_transmit_query(const CProto::ZQCMD_CSC_KUNGFU_TRANSMIT_QUERYSC& reply)
{
    // The text is built inside the lambda, so this work is only done when the teaching screen is
    // there to show it.
    withView<TransmitListener>(
        kTeachingView, [&](auto& view) { view.setPreTransitqueryInfo(int(reply.level), describeReturns(reply)); });
}

void YuanManager::transmit()
{
    if (requireGiver())
        DataPacketFactory::SendKungfuTransmit(m_transmitIndex, m_generalId, m_transmitType);
}

void YuanManager::showTransmitRET(const CProto::ZQCMD_CSC_KUNGFU_TRANSMITSC& reply)
{
    if (reply.done())
        withView<TransmitListener>(kTeachingView, [](auto& view) { view.playParticles(true); });
}

// Negative ids are stored as 0, so -1 remains only until the first call, or after ReleaseData.
void YuanManager::setCardID(int id)
{
    m_cardId = std::max(id, 0);
}

// Slot 0 gets quality 1, slot 1 quality 2 and slot 2 quality 3. A slot without a matching fate is
// emptied, so none from an earlier card type remains. Pointers that getFadeInfo returned before
// become invalid.
void YuanManager::setFateData()
{
    for (int quality = 1; auto& slot : m_fade_infos) {
        auto* fate = GeneralManager::Instance()->getAdditionFateByTypeAndQuality(m_listType, quality++);
        slot = fate ? std::make_unique<general::additionfateinfo>(*fate) : nullptr;
    }
}

const general::additionfateinfo* YuanManager::getFadeInfo(int slot) const
{
    auto* fate = atIndex(m_fade_infos, slot);
    return fate ? fate->get() : nullptr;
}

// With three slots, -4 becomes 0, 2 stays 2, and 9 becomes 3. After a call the index is therefore
// never -1, which `addition` takes as no choice.
void YuanManager::setFateIndex(int slot)
{
    m_fateIndex = std::clamp(slot, 0, int(m_fade_infos.size())); // one past the last index stands for an empty slot
}

void YuanManager::addition()
{
    if (m_fateIndex == -1 || m_cardId == -1)
        return;
    // An empty slot has no fate id to send, so it is only logged.
    if (auto* fate = getFadeInfo(m_fateIndex))
        DataPacketFactory::SendGeneralAddAddtionFate(m_generalId, int(fate->id()), m_cardId);
    else
        engine::log("m_fade_infos[%d] error !!!", m_fateIndex);
}

void YuanManager::fateResultCallback(const CProto::ZQCMD_CSC_GENERAL_ADD_ADDITION_FATESC& reply)
{
    constexpr size_t kTooLong = 512;
    // Without a text the reply is dropped: the stars stay as they were and no popup opens.
    if (reply.desc.empty())
        return;
    // The text ends at the first zero byte, or at the end of the buffer if there is none: the
    // bytes 'a', 'b', 0, 'c' give "ab".
    std::string text(reply.desc.begin(), std::ranges::find(reply.desc, '\0'));
    m_fateStar = reply.stars;
    if (text.size() < kTooLong)
        m_fateContent = std::move(text);
    CGame::Instance()->ShowPopup(kFateResultView);
}

void YuanManager::sendGrowingPlan()
{
    DataPacketFactory::Send_ZQCMD_DLGRW_JOINCS();
}

void YuanManager::ReleaseData()
{
    m_needShowLevelUp = false;
    m_cardId = m_fateIndex = -1;
    // Assigning an empty array frees the three copies, so pointers from getFadeInfo must not be
    // kept beyond this call.
    m_fade_infos = {};
}
