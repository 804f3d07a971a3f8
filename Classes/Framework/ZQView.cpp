/*
 * Gives each screen and popup two hidden layers behind its content, one dark and one for a blurred
 * screenshot, and decides what the back key does. `init` creates the layers as tagged children,
 * and the show functions look them up by tag and do nothing if they are gone. A view that enters
 * the stage moves the ticker to its own place. When the back key is pressed, the checks in
 * `keyBackClicked` and the frame number that all views share in `takeBackKey` leave one view to
 * react.
 */
#include "Framework/ZQView.h"

#include "Base/FileManager.h"
#include "Base/GameSize.h"
#include "engine/action/scheduler.h"
#include "engine/app/director.h"
#include "engine/draw/sprite.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Framework/ZQScene.h"
#include "Framework/ZQSceneManager.h"
#include "Framework/ZQTipManager.h"
#include "ModelManager/GuideManager.h"

using namespace engine;

namespace {
constexpr int kMaskOpacity = 100;

// The blurred picture of what is behind a popup. Its destructor removes the screenshots that the file manager keeps,
// unless they already belong to another popup.
class FrostedGlass : public Sprite {
public:
    ~FrostedGlass() override
    {
        auto* files = FileManager::Instance();
        if (files->getScreenShotBlurImage() != getTexture())
            return;
        files->removeScreenShotImage();
        files->removeScreenShotBlurImage();
    }
};
}

bool ZQView::init()
{
    if (!Layer::init())
        return false;
    setKeysEnabled(true);
    auto* blur = Node::create();
    blur->setVisible(false);
    addChild(blur, 0, kBlurLayerTag);
    auto* mask = ColorLayer::create(0, 0, 0, kMaskOpacity);
    mask->setVisible(false);
    addChild(mask, 0, kMaskLayerTag);
    return true;
}

void ZQView::onEnter()
{
    Layer::onEnter();
    ZQTipManager::Instance()->SetTickerPosition(getTickerPosition());
}

Point ZQView::getTickerPosition() const
{
    return CGame::Instance()->getScreenScale() + Point { kGameSize.width / 2, kGameSize.height };
}

void ZQView::showMaskLayer(bool show)
{
    if (auto* mask = getChildByTag(kMaskLayerTag))
        mask->setVisible(show);
}

void ZQView::showBlurLayer(bool show)
{
    auto* holder = getChildByTag(kBlurLayerTag);
    if (!holder)
        return;
    // The old picture goes even if the layer is only being hidden, so the holder has at most one
    // picture.
    holder->setVisible(show);
    holder->removeAllChildren();
    if (!show)
        return;
    auto* files = FileManager::Instance();
    files->ScreenShotImage();
    if (auto* picture = files->getScreenShotBlurImage()) {
        auto* behind = make<FrostedGlass>();
        behind->Sprite::initWithTexture(picture);
        behind->setPosition(kGameMiddle);
        behind->setFlipY(true);
        holder->addChild(behind);
    }
}

bool ZQView::ccTouchBegan(Touch* touch)
{
    return isVisible() && isOn(this, getContentSize(), touch->getLocation());
}

bool ZQView::takeBackKey()
{
    // One variable for all views. If the last press was taken in frame 95, the first call in frame
    // 120 swaps in 120, gets 95 and returns true. A second call in frame 120 gets 120 and returns
    // false.
    static int lastFrame = -1;
    int frame = Scheduler::get().frame();
    return std::exchange(lastFrame, frame) != frame;
}

void ZQView::goBack()
{
    CGame::Instance()->ClosePopup();
}

void ZQView::keyBackClicked()
{
    auto* game = CGame::Instance();
    if (!isAllowTouch() || !hasAllowTouchParents() || !game->isCloseEnable() || m_viewId == kStoryView)
        return; // for example because another popup is above this one
    // In a popup, the guide is asked first, so a popup that may not close doesn't use up the
    // press. In a main view, the press is taken before `stepBack`, so a view that comes too late
    // doesn't close a part of itself.
    if (m_popup) {
        if (GuideManager::Instance()->IsCloseEnable() && takeBackKey())
            goBack();
    } else if (takeBackKey() && !stepBack()) {
        if (game->CurSceneID() == kGameScene && m_viewId != kHomeView)
            game->ClosePopupsAndChangeView(kGameScene, kHomeView);
        else if (auto* scene = ZQSceneManager::Shared()->CurrScene())
            scene->showExitDialog();
    }
}
