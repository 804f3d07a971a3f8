/*
 * Creates the game at the first launch, and passes pauses and resumes on to the record of failed
 * starts, the open view, the animation and the audio. The game object has to exist before
 * fitToDevice runs, because the border type and the screen offset are stored in it. The first view
 * opens only after that. Pausing and resuming can happen without a game or an open view, so both
 * handlers check for that.
 */
#include "App/GameApplication.h"

#include "Base/AudioManager.h"
#include "Base/FailedStarts.h"
#include "Base/GameSize.h"
#include "engine/app/director.h"
#include "engine/base/log.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Framework/ZQView.h"
#include "ModelManager/GuideManager.h"

#include <cmath>

using namespace engine;

namespace {

constexpr Size kTallSize { kGameSize.width, 1136 }; // 9:16

// Tall phones and tablets (3:4) have a border picture that fills the space around the 640 x 960 points of a screen. On
// devices of other shapes, that space is black.
eBorderType borderFor(Size frame)
{
    const float shape = frame.width / frame.height;
    // The limit is 640 / 1136, about 0.563. A frame of 1080 x 2340 has 0.46 and counts as tall,
    // while 640 x 960 has 0.667 and gets the plain border.
    if (shape <= kTallSize.width / kTallSize.height)
        return kTallPhone;
    return std::abs(shape - 0.75f) < 0.005f ? kTablet : kPlainBorder;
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
    // If the game already exists, another launch only sets the animation interval again.
    if (CGame::Instance())
        return true;
    FailedStarts::begin();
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
    case kTallPhone: director.setDesignSize(kTallSize.width, kTallSize.height, Fit::ShowAll); break;
    case kTablet: director.setDesignSize(0, kGameSize.height, Fit::FixedHeight); break;
    }
    auto design = director.getWinSize();
    if (game->getBorderType() == kTablet) // keeps this width even if the surface changes its size later
        director.setDesignSize(design.width, design.height, Fit::ShowAll);
    // This is half of the surplus in each direction. On a tall phone, 640 x 1136 gives (0, 88).
    game->setScreenScale({ (design.width - kGameSize.width) / 2, (design.height - kGameSize.height) / 2 });
}

void GameApplication::onEnterBackground()
{
    FailedStarts::pause();
    auto* view = topView();
    if (view)
        view->appPaused();
    Director::get().stopAnimation();
    AudioManager::Instance()->enterBackground();
    // A view can only come from an existing game, so testing `view` first also covers the call on
    // the instance.
    if (view && CGame::Instance()->isInGame() && !GuideManager::Instance()->isGuideShow())
        view->enterBackground();
}

void GameApplication::onEnterForeground()
{
    FailedStarts::resume();
    if (auto* view = topView())
        view->appResumed();
    Director::get().startAnimation();
    AudioManager::Instance()->enterForeground();
    if (auto* game = CGame::Instance(); game && game->isInGame())
        game->cameToForeground();
}
