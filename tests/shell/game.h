#pragma once

#include "App/GameApplication.h"
#include "Base/FileManager.h"
#include "engine/draw/sprite.h"
#include "engine/input/input.h"
#include "engine/text/label.h"
#include "engine/ui/button.h"
#include "Extensions/ZQCCBNode.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "Framework/ZQScene.h"
#include "Framework/ZQSceneManager.h"
#include "Framework/ZQTipManager.h"
#include "Framework/ZQView.h"
#include "ModelManager/GuideIds.h"
#include "ModelManager/GuideManager.h"
#include "network/DataPacketCache.h"
#include "network/protocol/GuideMessages.h"
#include "tests/support/play.h"
#include "tests/support/test_folder.h"

// A screen with one button. It counts the presses of the button, and the game's calls of functions such as refresh().
class TestView : public ZQView {
public:
    static TestView* create() { return engine::make<TestView>(); }
    bool init() override
    {
        if (!ZQView::init())
            return false;
        if (auto* sky = engine::Sprite::create("publish/Common/UI/loading.png")) {
            sky->setPosition(320, 480);
            addChild(sky);
        }
        button = engine::Button::create();
        button->setPreferredSize({ 100, 50 });
        button->setPosition(320, 100);
        button->addTarget(engine::Callback([this](engine::Object*, int) { ++presses; }), engine::kTouchUpInside);
        addChild(button);
        return true;
    }
    bool ccTouchBegan(engine::Touch* touch) override
    {
        bool claimed = ZQView::ccTouchBegan(touch);
        claims += claimed;
        return claimed;
    }
    void refresh() override { ++refreshes; }
    void onForGround() override { ++foregrounds; }
    void effectCallBackFunc() override { ++effects; }

    engine::Button* button = nullptr;
    int presses = 0, claims = 0, refreshes = 0, foregrounds = 0, effects = 0;
};

constexpr unsigned kHome = kHomeView, kFeature = kBagView, kStory = kStoryView, kPopupA = 901, kPopupB = 902,
                   kPopupC = 903;

// The game at its home screen. All screens are replaced by simple test views.
class GameTest : public StageTest {
protected:
    explicit GameTest(int frameWidth = 640, int frameHeight = 960)
        : StageTest(frameWidth, frameHeight)
    {
        launchGame();
        for (unsigned id : std::initializer_list<unsigned> { kTitleScreenView, kHome, kFeature, kStory, kPopupA,
                 kPopupB, kPopupC, kShopItemView, kRechargeView, kFirstStartView })
            ViewRegistry::add(id, TestView::create);
        ZQScene::setBars(nullptr, nullptr);
        // Skips the forced guides, during which the back key does nothing.
        CProto::ZQCMD_NEWBIE_GUIDE_SYNSC pastTheForcedGuides;
        pastTheForcedGuides.progress = kLastForcedGuide + 1;
        GuideManager::Instance()->handleGuideStateData(pastTheForcedGuides);
        app = engine::Application::get();
        game = CGame::Instance();
        game->ChangeView(kBattleScene, kFeature); // changing the scene removes everything that the last test has left
        game->ChangeView(kGameScene, kHome);
        step();
    }
    ~GameTest() override
    {
        tips->CloseDialog();
        tips->CloseCenterTip();
        DataPacketCache::Instance()->ClearCache(); // forgets requests that still wait for a reply
    }

    void tick() { step(0.301); }
    std::string takeTip() // returns the next tip in the middle of the screen, and closes it; empty: there was none
    {
        tick();
        auto* label = engine::as<engine::Label>(engine::findMember("tipString"));
        auto text = label ? label->getString() : "";
        tips->CloseCenterTip();
        return text;
    }
    void back()
    {
        engine::Input::back();
        step();
    }
    void tap(engine::Node* node)
    {
        step(0.4); // for a moment after a screen has opened, the game ignores touches
        engine::Input::tap(node);
        step();
    }
    TestView* view(unsigned id) { return engine::as<TestView>(game->GetViewByID(id)); }
    TestView* popup(unsigned id) { return engine::as<TestView>(game->ShowPopup(id)); }
    ZQScene* scene() { return ZQSceneManager::Shared()->CurrScene(); }
    bool answers(TestView* view) // whether the view's button reacts to a tap
    {
        int before = view->presses;
        tap(view->button);
        return view->presses > before;
    }

    engine::Application* app;
    CGame* game;
    ZQTipManager* tips = ZQTipManager::Instance();
};
