#include "App/GameApplication.h"

#include "Base/AudioManager.h"
#include "Base/GameSize.h"
#include "engine/app/director.h"
#include "engine/base/log.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Framework/ZQView.h"
#include "ModelManager/GuideManager.h"

using namespace engine;

namespace {

// The devices whose shape the screens are widened for. On all others the plain 640 x 960 stand between black bars.
constexpr struct {
    Size frame; // pixels
    eBorderType type;
} kDevices[] = {
    { { 640, 1136 }, kTallPhone },
    { { 750, 1334 }, kTallPhone },
    { { 1080, 1920 }, kTallPhone },
    { { 1242, 2208 }, kTallPhone },
    { { 768, 1024 }, kTablet },
    { { 1536, 2048 }, kTablet },
};

eBorderType borderFor(Size frame)
{
    for (auto& device : kDevices)
        if (device.frame == frame)
            return device.type;
    return kPlainBorder;
}

ZQView* topView()
{
    return CGame::Instance() ? CGame::Instance()->TopView() : nullptr;
}

}

bool GameApplication::onLaunch()
{
    auto& director = Director::get();
    director.setAnimationInterval(1 / 30.0);
    if (CGame::Instance())
        return true;
    CGame::Create();
    fitToDevice();
    CGame::Instance()->ChangeView(kFirstStartScene, kFirstStartView);
    return true;
}

void GameApplication::fitToDevice()
{
    auto& director = Director::get();
    auto* game = CGame::Instance();
    auto frame = director.getView()->frameSize;
    log("winSize[width = %f, hight = %f]", frame.width, frame.height);
    game->setBorderType(borderFor(frame));
    switch (game->getBorderType()) {
    case kPlainBorder: director.setDesignSize(kGameSize.width, kGameSize.height, Fit::ShowAll); break;
    case kTallPhone: director.setDesignSize(kGameSize.width, 1136, Fit::ShowAll); break;
    case kTablet: director.setDesignSize(0, kGameSize.height, Fit::FixedHeight); break;
    }
    auto design = director.getWinSize();
    game->setScreenScale({ (design.width - kGameSize.width) / 2, (design.height - kGameSize.height) / 2 });
}

void GameApplication::onEnterBackground()
{
    auto* view = topView();
    if (view)
        view->appPaused();
    Director::get().stopAnimation();
    AudioManager::Instance()->enterBackground();
    if (view && CGame::Instance()->isInGame() && !GuideManager::Instance()->isGuideShow())
        view->enterBackground();
}

void GameApplication::onEnterForeground()
{
    if (auto* view = topView())
        view->appResumed();
    Director::get().startAnimation();
    AudioManager::Instance()->enterForeground();
    if (auto* game = CGame::Instance(); game && game->isInGame())
        game->cameToForeground();
}
