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
// Seconds between updates of the buttons' red dots, which can change at any time, for example when a draw becomes free.
constexpr float kBadgePace = 10;
}

struct ButtonBar::Tab {
    const char* button;
    const char* picture; // name of a nested scene file
    unsigned view;
    void (*prepare)() = nullptr;
    int feature = -1; // the feature that must be open to use this button; -1 if it needs none

    static const Tab all[6]; // in the same order as their red dots in the NoticeManager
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
        // Removes the button's own sound, which would also play while the bar is disabled. press() plays one instead.
        scene()->setZQBtnSound(tab.button, nullptr);
        auto lift = [this, &tab] {
            if (m_pressed == &tab) // false if a second finger has pressed another button in the meantime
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

// Makes the pressed button look normal again. Also called if the opened screen has disabled the bar, because the button
// would otherwise stay pressed.
void ButtonBar::letGo()
{
    if (auto* tab = std::exchange(m_pressed, nullptr))
        scene()->runSubCCBAnimationByName(tab->picture, "Default Timeline");
}
