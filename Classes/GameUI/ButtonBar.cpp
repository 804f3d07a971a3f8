#include "GameUI/ButtonBar.h"

#include "Base/AudioManager.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "GameUI/MainScene.h"
#include "ModelManager/ButtonManager.h"
#include "ModelManager/Character.h"
#include "ModelManager/FeatureIds.h"
#include "ModelManager/NoticeManager.h"
#include "ModelManager/things/InventoryManager.h"
#include "ModelManager/trade/ShopManager.h"

using namespace engine;

namespace {
constexpr int kExperienced = 16; // from this level on, the effects that catch a new player's eye are hidden
constexpr float kBadgePace = 10; // seconds between updates of the badges: some things become free with time
constexpr float kRest = 0.3f; // seconds without touches after a change of scene
}

struct ButtonBar::Tab {
    const char* button;
    const char* picture; // a nested scene file
    unsigned view;
    void (*prepare)() = nullptr;
    int feature = -1; // the feature that must be open; -1: none

    static const Tab all[6]; // in the order of their badges
};
const ButtonBar::Tab ButtonBar::Tab::all[] = {
    { "button_zhuye", "ccb_zhuye", kHomeView },
    { "button_buzhen", "ccb_buzhen", kFormationView },
    { "button_tansuo", "ccb_tansuo", kChapterView },
    { "button_shejiao", "ccb_shejiao", kBagView, [] { InventoryManager::Instance()->setBagListData({}); } },
    { "button_youli", "ccb_youli", kAdventureView, nullptr, kAdventureFeature },
    { "button_shop", "ccb_shop", kCardDrawView, [] { ShopManager::Instance()->setDrawCardTab(0); }, kCardDrawFeature },
};

bool ButtonBar::init()
{
    if (!loadScene("publish/Home/UI/zjm_ui_down.ccbi"))
        return false;
    int badge = 0;
    for (auto& tab : Tab::all) {
        scene()->setZQBtnSound(tab.button, nullptr); // a bar that is switched off doesn't click
        auto lift = [this, &tab] {
            if (m_pressed == &tab) // otherwise another finger already holds the next one
                letGo();
        };
        bind({ { tab.button, [this, &tab] { press(tab); }, kTouchDown }, { tab.button, lift, kTouchUp } });
        NoticeManager::Instance()->setButtonBarNotice(scene()->FindNodeByName(format("down_tip%d", badge)), badge);
        ++badge;
    }
    if (Character::Instance()->getLevel() >= kExperienced)
        for (auto* effect : { "eff0", "eff1" })
            scene()->setChildVisible(effect, false);
    return true;
}

void ButtonBar::onEnter()
{
    SceneOwner::onEnter();
    updateNotice(0);
    schedule(&ButtonBar::updateNotice, kBadgePace);
    letTouch(false); // the second of two taps on a battle's "Next" mustn't press what lies there now
    scheduleOnce(&ButtonBar::wakeUp, kRest);
}

void ButtonBar::wakeUp(float)
{
    letTouch(true);
}

void ButtonBar::letTouch(bool allow)
{
    for (auto& tab : Tab::all)
        node<Control>(tab.button).setTouchEnabled(allow);
}

void ButtonBar::updateNotice(float)
{
    NoticeManager::Instance()->updateButtonBarNotice();
}

void ButtonBar::press(const Tab& tab)
{
    if (!m_enabled)
        return;
    AudioManager::Instance()->PlayEffect("anniu");
    letGo();
    m_pressed = &tab;
    if (tab.feature >= 0 && !ButtonManager::Instance()->isOpened(tab.feature, true))
        return;
    scene()->runSubCCBAnimationByName(tab.picture, "Select Timeline");
    if (tab.prepare)
        tab.prepare();
    CGame::Instance()->ClosePopupsAndChangeView(kGameScene, tab.view);
    if (tab.view == kHomeView)
        withView<MainScene>(kHomeView, [](auto& home) { home.onListBtnUp(nullptr, kTouchDown); });
}

// Also called when the screen that the press has opened has disabled the bar: the button mustn't stay down.
void ButtonBar::letGo()
{
    if (auto* tab = std::exchange(m_pressed, nullptr))
        scene()->runSubCCBAnimationByName(tab->picture, "Default Timeline");
}
