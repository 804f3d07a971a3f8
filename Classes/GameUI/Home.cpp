// Registers the home screen.

#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "GameUI/ButtonBar.h"
#include "GameUI/Guide/GuideMainLayer.h"
#include "GameUI/MainScene.h"
#include "GameUI/TopBar.h"
#include "ModelManager/FeatureHooks.h"

void addHome()
{
    ViewRegistry::add<MainScene>(kHomeView);
    ViewRegistry::add<CCBCommonView>(kBareView);
    ZQScene::setBars(ButtonBar::create, TopBar::create);
    featureHooks().showGuideStep = GuideMainLayer::showOnScene;
    // The hook holds no pointer to a MainScene. Each call asks withView for the one that kHomeView
    // stands for at that moment, so replacing the scene doesn't leave the hook with a stale
    // object.
    featureHooks().markHomeList = [](bool need) {
        withView<MainScene>(kHomeView, [=](auto& home) { home.setNeedNotice(need); });
    };
}
