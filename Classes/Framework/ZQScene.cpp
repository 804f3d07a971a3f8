#include "Framework/ZQScene.h"

#include "Base/GameSize.h"
#include "engine/app/director.h"
#include "engine/app/main_queue.h"
#include "engine/base/log.h"
#include "engine/draw/sprite.h"
#include "engine/ui/tap.h"
#include "Extensions/ZQCCBNode.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "Framework/ZQTipManager.h"
#include "Framework/ZQView.h"
#include "GameUI/ExitScene.h"

#include <algorithm>
#include <cmath>

using namespace engine;

namespace {

constexpr int kModalTag = 1979;
constexpr int kModalZ = 400;

std::function<SceneBar*()> createButtonBar, createTopBar;

// Frees the resources of closed screens in the next frame, because closed screens exist until the current frame ends.
void dropUnusedSoon()
{
    static bool planned = false;
    if (std::exchange(planned, true))
        return;
    runOnMain([] {
        planned = false;
        Director::get().dropUnused();
    });
}

SceneBar* addBar(Layer* bars, const std::function<SceneBar*()>& create)
{
    auto* bar = create ? create() : nullptr;
    if (bar)
        bars->addChild(bar);
    return bar;
}

}

void ZQScene::setBars(std::function<SceneBar*()> makeButtonBar, std::function<SceneBar*()> makeTopBar)
{
    createButtonBar = std::move(makeButtonBar);
    createTopBar = std::move(makeTopBar);
}

bool ZQScene::init(int sceneId)
{
    if (!Scene::init())
        return false;
    m_sceneId = sceneId;
    for (auto* layer : { &m_views, &m_bars, &m_popups, &m_guide, &m_waiting, &m_tickers }) {
        *layer = Layer::create();
        addChild(*layer);
    }
    auto offset = CGame::Instance()->getScreenScale();
    m_bars->setPosition(offset);
    m_waiting->setPosition(offset);
    if (sceneId == kGameScene) {
        m_buttonBar = addBar(m_bars, createButtonBar);
        m_topBar = addBar(m_bars, createTopBar);
        // If the device's screen is larger than the game's, covers what the bars draw beyond the game's edges. Popups
        // have a border of their own for this.
        ViewRegistry::addBorder(*m_bars);
    }
    return true;
}

void ZQScene::onEnter()
{
    Scene::onEnter();
    updateTouch();
}

void ZQScene::onExit()
{
    ZQTipManager::Instance()->CloseTopTip();
    Scene::onExit();
    log("SCENE onExit: %d", m_sceneId);
}

// Returns whether the backmost picture of this node is opaque and fills the whole window.
static bool hidesWhatIsBehind(Node& node)
{
    if (!node.isVisible())
        return false;
    if (auto* picture = as<Sprite>(&node)) {
        auto* texture = picture->getTexture();
        auto window = Director::get().getWinSize(), size = picture->getContentSize();
        Point from = picture->toWorldSpace({}), to = picture->toWorldSpace({ size.width, size.height });
        return texture && texture->isOpaque() && picture->getDisplayedOpacity() == 255 && from.x <= 0 && from.y <= 0
            && to.x >= window.width && to.y >= window.height;
    }
    auto& parts = node.getChildren();
    return !parts.empty() && hidesWhatIsBehind(*parts.front());
}

// Doesn't draw what a popup hides completely.
void ZQScene::visit()
{
    std::vector<Node*> behind { m_views, m_bars }, hidden;
    for (Node* popup : m_popups->getChildren()) {
        if (std::ranges::any_of(popup->getChildren(), [](Node* part) { return hidesWhatIsBehind(*part); })) {
            hidden = behind;
            hidden.push_back(popup->getChildByTag(kMaskLayerTag));
        }
        behind.push_back(popup);
    }
    // Removes the null entries of popups that have no mask layer. Also removes invisible mask layers, so that the last
    // loop doesn't show them.
    std::erase_if(hidden, [](Node* node) { return !node || !node->isVisible(); });
    for (auto* node : hidden)
        node->setVisible(false);
    Scene::visit();
    for (auto* node : hidden)
        node->setVisible(true);
}

ZQView* ZQScene::mainView() const
{
    return as<ZQView>(m_views->getLastChild());
}

ZQView* ZQScene::topPopup() const
{
    return as<ZQView>(m_popups->getLastChild());
}

ZQView* ZQScene::TopView() const
{
    auto* popup = topPopup();
    return popup ? popup : mainView();
}

ZQView* ZQScene::GetViewByID(unsigned viewId) const
{
    for (auto* layer : { m_popups, m_views })
        for (auto& child : layer->getChildren())
            if (auto* view = as<ZQView>(child); view && view->viewID() == viewId)
                return view;
    return nullptr;
}

// Only the top view can be touched, and what lies behind it is dimmed. Both are computed anew from the open popups, so
// no order of opening and closing can leave a screen that doesn't react to touches.
//
// A view that comes to the front ignores double taps for a moment. Otherwise, after a double tap on "Mystic Shop", the
// second tap would press the "Buy" button that appears there. The bars ignore double taps in the same way, unless they
// could already be touched before.
void ZQScene::updateTouch()
{
    auto* top = topPopup();
    auto* dialog = getChildByTag(kModalTag);
    const bool hadBars = m_front && m_bars->isAllowTouch(), hasBars = !top && !dialog;
    m_views->setAllowTouch(hasBars);
    m_bars->setAllowTouch(hasBars);
    m_popups->setAllowTouch(!dialog);
    m_tickers->setAllowTouch(hasBars); // a link could change what the open popup is about
    for (Node* popup : m_popups->getChildren()) {
        popup->setAllowTouch(popup == top);
        as<ZQView>(popup)->showMaskLayer(popup == top);
    }
    auto* front = dialog ? dialog : TopView();
    if (!isRunning() || front == m_front.get())
        return;
    debounceTaps(hadBars && hasBars ? static_cast<Node&>(*m_views) : *this);
    m_front = front;
}

static Node* bannerIn(Node& node)
{
    if (!node.isVisible() || node.getName() == "banner")
        return node.isVisible() ? &node : nullptr;
    for (Node* child : node.getChildren())
        if (auto* banner = bannerIn(*child))
            return banner;
    return nullptr;
}

// If the banners of two windows are at almost the same height, moves the front window so that its banner hides the
// banner behind. Does nothing if the front window would then reach below the screen. Full-screen pictures of the front
// popup stay in place.
static void coverBanner(Node& front, Node* behind)
{
    auto* own = bannerIn(front);
    auto* other = own && own->getParent()->getName() == "window" && behind ? bannerIn(*behind) : nullptr;
    if (!other)
        return;
    auto height = [](Node& banner, Point place) {
        auto* window = banner.getParent();
        const float springing = window->getScale();
        window->setScale(1);
        const float y = window->toWorldSpace(place).y - CGame::Instance()->getScreenScale().y;
        window->setScale(springing);
        return y;
    };
    const float way = height(*other, other->getPosition()) - height(*own, own->getPosition()), foot = height(*own, {});
    if (std::abs(way) > 1.5f * own->getContentSize().height || foot + way < 0)
        return;
    auto move = [](Node& part, float y) { part.setPosition(part.getPosition() + Point { 0, y }); };
    Node *root = own->getParent()->getParent(), *file = root;
    while (file->getParent() != &front)
        file = file->getParent();
    move(*file, way);
    for (Node* part : root->getChildren())
        if (part->getBoundingBox().size.height >= kGameSize.height)
            move(*part, -way);
}

bool ZQScene::ChangeView(unsigned viewId)
{
    if (auto* view = mainView(); view && view->viewID() == viewId)
        return true;
    auto* view = ViewRegistry::CreateView(viewId);
    if (view) {
        m_views->removeAllChildren();
        m_views->addChild(view);
        updateTouch();
        if (m_topBar)
            m_topBar->setVisible(viewId == kHomeView || viewId == kCampaignMapView);
    }
    dropUnusedSoon();
    ZQCCBNode::Log();
    return view;
}

ZQView* ZQScene::ShowPopup(unsigned viewId, bool blur)
{
    auto* view = ViewRegistry::CreateView(viewId);
    if (!view)
        return nullptr;
    view->setPopup(true);
    view->setTouchEnabled(true);
    if (blur)
        view->showBlurLayer(true);
    auto* behind = TopView();
    m_popups->addChild(view, topPopup() ? topPopup()->getZOrder() + 1 : 1);
    coverBanner(*view, behind);
    updateTouch();
    return view;
}

void ZQScene::popupClosed()
{
    updateTouch();
    dropUnusedSoon();
    auto* view = TopView();
    if (!view)
        return;
    ZQTipManager::Instance()->SetTickerPosition(view->getTickerPosition());
    view->onForGround();
}

void ZQScene::ClosePopup(unsigned viewId)
{
    auto* popup = topPopup();
    if (viewId) {
        auto& popups = m_popups->getChildren();
        auto found = std::ranges::find_if(popups, [=](Node* node) { return as<ZQView>(node)->viewID() == viewId; });
        popup = found == popups.end() ? nullptr : as<ZQView>(*found);
    }
    if (popup)
        closePopup(*popup);
}

void ZQScene::closePopup(ZQView& popup)
{
    if (popup.getParent() != m_popups)
        return;
    popup.removeFromParent();
    popupClosed();
}

void ZQScene::PopToRootView()
{
    m_popups->removeAllChildren();
    popupClosed();
}

void ZQScene::PopToView(unsigned viewId)
{
    WeakRef<ZQView> before = mainView();
    m_popups->removeAllChildren();
    updateTouch();
    ChangeView(viewId);
    if (before && before.get() == mainView())
        popupClosed();
}

void ZQScene::showExitDialog()
{
    if (m_waiting->getChildrenCount() || getChildByTag(kModalTag))
        return;
    auto* dialog = ExitScene::create();
    if (!dialog)
        return;
    addChild(dialog, kModalZ, kModalTag);
    updateTouch();
}

void ZQScene::showModal(Node* dialog)
{
    closeModal();
    addChild(dialog, kModalZ, kModalTag);
    updateTouch();
    coverBanner(*dialog, TopView());
}

void ZQScene::closeModal()
{
    removeChildByTag(kModalTag);
}

// Overridden because some dialogs remove themselves, and the views behind must then react to touches again.
void ZQScene::removeChild(Node* child, bool cleanup)
{
    Scene::removeChild(child, cleanup);
    updateTouch();
}

void ZQScene::enableButtonBar(bool enable)
{
    if (m_buttonBar)
        m_buttonBar->enableButtons(enable);
}

void ZQScene::setVisibleButtonBar(bool visible)
{
    if (m_buttonBar)
        m_buttonBar->setVisible(visible);
}
