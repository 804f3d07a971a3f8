// The panel of the beekeeper, who gives the player honey twice a day.

#include "Base/TextIds.h"
#include "engine/base/format.h"
#include "GameUI/common/Hub.h"
#include "ModelManager/activities/ActivityManager.h"
#include "ModelManager/activities/NiangMiManager.h"
#include "ModelManager/EventIds.h"
#include "ModelManager/FeatureHooks.h"
#include "ModelManager/Lookup.h"
#include "network/commands/Replies.h"
#include "network/protocol/HoneyMessages.h"

using namespace engine;

namespace {

NiangMiManager* honey()
{
    return NiangMiManager::Instance();
}

// The times and their states live in NiangMiManager. SelectCallBackFunc asks for them, and the
// reply runs showMainView. Gathering takes another way: its reply is handled in addHoney, which
// calls showGatherView on the open panel.
class NiangMiScene : public HubPanel {
public:
    // Set only between onEnter and onExit. The reply handler in addHoney is registered once for
    // all panels and finds the current one through this.
    static inline WeakRef<NiangMiScene> s_onStage;

    bool init() override;
    void onEnter() override;
    void onExit() override;
    void SelectCallBackFunc() override { honey()->queryNiangMiInfo(); }
    void showGatherView();

private:
    void showMainView();
    void showTime(int number, const NiangMiManager::NiangMiTime& time);
    void showHoney(bool isReady);
    void onGatherCallFunc(float);

    // m_isFull is the state at the last sync, kept to notice when honey becomes available.
    // m_isThanked is true while the thanks are on display.
    bool m_isFull = honey()->getFull(), m_isThanked = false;
};

bool NiangMiScene::init()
{
    if (!loadScene("publish/ui/youli/yl_allm.ccbi"))
        return false;
    bind({ { "yl_allm_mi_button", [] { honey()->doNiangMi(); } } });
    listen({ ZQCMD_QUERY_OKI }, &NiangMiScene::showMainView);
    listen({ ZQCMD_SC_ACTIVITYS_SYN }, [this] { // also arrives when the time for honey begins
        // Asks for the times only when honey has just become available, not at each sync while it
        // waits.
        const bool wasFull = std::exchange(m_isFull, honey()->getFull());
        if (m_isFull && !wasFull)
            honey()->queryNiangMiInfo();
    });
    // Until the first reply, the panel shows no honey and no speech bubble, so it promises nothing
    // that the server hasn't confirmed.
    showHoney(false);
    scene()->setChildVisible("yl_allm_dialog_bg", false);
    return true;
}

void NiangMiScene::onEnter()
{
    HubPanel::onEnter();
    s_onStage = this;
}

void NiangMiScene::onExit()
{
    s_onStage = nullptr;
    HubPanel::onExit();
}

void NiangMiScene::showMainView()
{
    auto *first = honey()->getTimerByIndex(0), *second = honey()->getTimerByIndex(1);
    if (!first || !second)
        return;
    showTime(1, *first);
    showTime(2, *second);
    const bool isReady = first->state == NiangMiManager::kReady || second->state == NiangMiManager::kReady;
    showHoney(isReady);
    if (!m_isThanked)
        scene()->setLableTTF("yl_allm_dialog", isReady ? kTextHoneyReady : kTextBeesAtWork);
    scene()->setChildVisible("yl_allm_dialog_bg", true);
}

void NiangMiScene::showTime(int number, const NiangMiManager::NiangMiTime& time)
{
    // Indexed by the state, so the order must match the states' values. State 1, for example,
    // gives kTextHoneyMissed. A state outside the table gets an empty text.
    static constexpr struct {
        int text;
        Color color;
    } kLooks[] = { { kTextAvailable, { 176, 46, 250 } }, { kTextHoneyMissed, { 245, 6, 6 } },
        { kTextHoneyGathered, { 255, 228, 0 } }, { kTextHoneyNotYet, { 40, 255, 146 } } };
    // The numbers in the layout have two digits: 1 gives "yl_allm_state01".
    const auto state = format("yl_allm_state%02d", number);
    auto* look = atIndex(kLooks, time.state);
    scene()->setLableTTF(format("yl_allm_timer%02d", number), time.text);
    scene()->setLableTTF(state, look ? StringManager::GetString(look->text) : "");
    if (look)
        scene()->setLableTTFColor(state, look->color);
}

void NiangMiScene::showHoney(bool isReady)
{
    scene()->setChildVisible("yl_allm_mi_yes", isReady);
    scene()->setChildVisible("yl_allm_mi_no", !isReady);
    scene()->setChildVisible("yl_allm_mi_button", isReady);
}

void NiangMiScene::showGatherView()
{
    m_isThanked = true; // keeps the beekeeper's thanks visible, even if other replies arrive
    showMainView();
    scene()->setLableTTF("yl_allm_dialog", StringManager::Format(kTextHoneyEaten, honey()->getNiangMiVigor()));
    scene()->runAnimationByName("gather");
    // After 2 seconds the farewell replaces the thanks. From then on, replies may change the text
    // again.
    scheduleOnce(&NiangMiScene::onGatherCallFunc, 2);
}

void NiangMiScene::onGatherCallFunc(float)
{
    m_isThanked = false;
    scene()->setLableTTF("yl_allm_dialog", kTextHoneyFarewell);
}

}

void addHoney()
{
    activityPanel(kHoneyPanel) = { .create = [](int) { return make<NiangMiScene>(); } };
    activityMarks(kHoneyEvent) = { .badge = [] { return HubBadge { .plain = honey()->getFull() }; },
        .news = [] { return honey()->getFull(); } };
    // Honey counts as available as long as none of the event's uses is spent.
    featureHooks().activityCounts[kHoneyEvent] = [](auto& counts, int) { honey()->setFull(counts.usedCount == 0); };
    onReply(&NiangMiManager::parseZQCMD_QUERY_OKI);
    onReply([](const CProto::ZQCMD_DO_OKISC& reply) {
        if (reply.result != 0)
            return;
        // The manager is updated first, because showGatherView draws from it.
        honey()->gathered();
        if (NiangMiScene::s_onStage)
            NiangMiScene::s_onStage->showGatherView();
    });
}
