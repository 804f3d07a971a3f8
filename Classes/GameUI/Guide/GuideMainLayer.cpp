#include "GameUI/Guide/GuideMainLayer.h"

#include "Base/GameSize.h"
#include "Base/ZQStringTool.h"
#include "engine/base/log.h"
#include "engine/draw/sprite.h"
#include "engine/node/clipping.h"
#include "engine/ui/tap.h"
#include "Extensions/ZQCCBNode.h"
#include "Extensions/ZQText.h"
#include "Framework/CGame.h"
#include "Framework/Screen.h"
#include "Framework/ZQScene.h"
#include "Framework/ZQSceneManager.h"
#include "Framework/ZQView.h"
#include "Model/guide.pb.h"
#include "ModelManager/GuideIds.h"

using namespace engine;

namespace {

constexpr int kTag = 2014, kPriority = -100;
constexpr int kDark = 153, kClear = 2; // opacities of m_dark
constexpr float kShownAfter = 0.5f, kReadyAfter = 1; // in seconds, added to the step's own delay
constexpr int kPressesInVain = 4;

std::string commonFile(const std::string& name, const char* extension)
{
    constexpr size_t kLongest = 99;
    return ("publish/Common/UI/" + name + extension).substr(0, kLongest);
}

}

GuideMainLayer::GuideMainLayer()
    : m_step(std::make_unique<guide::guideinfo>())
    , m_offset(CGame::Instance()->getScreenScale())
{
}

GuideMainLayer::~GuideMainLayer()
{
    log("---------- ~GuideMainLayer -----------");
}

GuideOverlay* GuideMainLayer::showOnScene(const guide::guideinfo& step)
{
    auto* scene = ZQSceneManager::Shared()->CurrScene();
    auto* layer = scene ? create() : nullptr;
    if (!layer)
        return nullptr;
    layer->showGuide(step);
    layer->setAnchorPoint({});
    scene->getGuideLayer()->addChild(layer, 0, kTag);
    return layer;
}

void GuideMainLayer::showGuide(const guide::guideinfo& step)
{
    *m_step = step;
    m_screen = CGame::Instance()->TopView();
    // A popup's window may have been moved to cover the banner behind it.
    if (auto* popup = as<Screen>(m_screen.get()); popup && popup->isPopup() && popup->scene())
        m_offset += popup->scene()->getPosition() - kGameMiddle;
    setTouchPriority(kPriority);
    setTouchEnabled(true);
    if (step.penetrate_click_area())
        addHole();
    float delay = float(step.delay()) / 1000;
    if (step.tip_text().empty()) {
        getReady(0);
    } else {
        addBubble();
        // This isn't part of addBubble, because the guide has to continue even if the bubble's file is missing.
        scheduleOnce(&GuideMainLayer::getReady, delay + kReadyAfter);
    }
    setGuideVisible(false);
    m_untilShown = delay + kShownAfter;
    scheduleUpdate();
}

void GuideMainLayer::update(float seconds)
{
    if (m_screen && !m_screen->isRunning())
        GuideManager::Instance()->leaveForcedStep();
    if (m_button)
        follow(*m_button);
    if (m_untilShown > 0 && (m_untilShown -= seconds) <= 0)
        setGuideVisible(true);
    if (bool covered = isCovered(); covered == isVisible()) {
        setVisible(!covered);
        setGuideVisible(m_shown);
    }
}

// Returns true while the player must first answer a popup that isn't part of the step, for example one from the server.
bool GuideMainLayer::isCovered() const
{
    auto* top = CGame::Instance()->TopView();
    return m_screen && m_screen->isRunning() && top && top != m_screen.get() && top->isPopup();
}

void GuideMainLayer::getReady(float)
{
    m_ready = true;
    if (m_step->jumpy_ptr())
        addPointer();
}

void GuideMainLayer::setGuideVisible(bool visible)
{
    m_shown = visible;
    for (auto* part : m_parts)
        part->setVisible(visible);
    if (m_dark)
        m_dark->setOpacity(visible && m_step->guide_style() ? kDark : kClear);
    // The pointer's animation restarts itself each time it ends, but not while the pointer is hidden. So it has to be
    // started again here.
    if (m_pointer && visible)
        m_pointer->runAnimationByName("Default Timeline");
}

// Keeps the hole, its frame and the pointer on the button, which may move. The speech bubble stays where it is.
void GuideMainLayer::follow(const Node& button)
{
    auto shift = button.toWorldSpaceAR({}) - Point { float(m_step->image_x()), float(m_step->image_y()) } - m_offset;
    m_offset += shift;
    for (auto* part : m_parts)
        if (part != m_bubble)
            part->setPosition(part->getPosition() + shift);
}

void GuideMainLayer::addPart(Node* part, Node* parent, Point position)
{
    if (!part)
        return;
    part->setPosition(position);
    part->setVisible(m_shown);
    parent->addChild(part);
    m_parts.push_back(part);
}

// Adds the layer that darkens the screen, with a hole around the button to press. The step's picture shapes the hole:
// where the picture isn't fully transparent, the screen stays bright. The picture is also drawn on top, as a frame.
void GuideMainLayer::addHole()
{
    auto* stencil = Node::create();
    auto* clipping = ClippingNode::create(stencil);
    clipping->setInverted(true);
    clipping->setAlphaThreshold(0);
    m_dark = ColorLayer::create(0, 0, 0, kClear);
    clipping->addChild(m_dark);
    addChild(clipping);

    auto& name = m_step->image_name();
    if (name.empty())
        return;
    auto picture = ZQStringTool::GetTexturePlatPath(commonFile(name, ".png"));
    auto middle = Point { float(m_step->image_x()), float(m_step->image_y()) } + m_offset;
    addPart(Sprite::create(picture), stencil, middle);
    if (name != "yingdao02-alph61")
        return addPart(Sprite::create(picture), this, middle);
    if (auto* frame = ZQCCBNode::create(commonFile(name, ".ccbi"))) {
        frame->setScaleY(m_step->guide_id() == kCardDrawGuide ? 1 : 0.75f);
        addPart(frame, this, middle);
    }
}

void GuideMainLayer::addBubble()
{
    m_bubble = ZQCCBNode::create("publish/Common/UI/yingdao_talk_left.ccbi");
    if (!m_bubble)
        return;
    m_bubble->with<Node>("guide_message", [this](Node& place) {
        if (auto* text = ZQText::Create(m_step->tip_text(), 350, 24, kInk))
            place.addChild(text);
    });
    int height = m_step->dialog_pos();
    addPart(m_bubble, this, { 320, height == 2 ? 448.f : height == 3 ? 575.f : 171.f });
}

void GuideMainLayer::addPointer()
{
    auto& name = m_step->jumpy_ptr_name();
    m_pointer = name.empty() ? nullptr : ZQCCBNode::create(commonFile(name, ".ccbi"));
    if (!m_pointer)
        return;
    m_pointer->setAnimationCompletedCallback(
        [](ZQCCBNode* pointer, const std::string&) { pointer->runAnimationByName("Default Timeline"); });
    m_pointer->runAnimationByName("Default Timeline");
    addPart(m_pointer, this, Point { float(m_step->jumpy_ptr_x()), float(m_step->jumpy_ptr_y()) } + m_offset);
}

Rect GuideMainLayer::touchArea() const
{
    float left = float(m_step->penetrate_top_left_x()), bottom = float(m_step->penetrate_bottom_right_y());
    return { left, bottom, float(m_step->penetrate_bottom_right_x()) - left,
        float(m_step->penetrate_top_left_y()) - bottom };
}

Rect GuideMainLayer::opening() const
{
    auto [corner, size] = touchArea();
    return m_shown && m_ready && m_step->penetrate_click_area() ? Rect(corner + m_offset, size) : Rect();
}

// Returns true for a step that the player only has to read. Then a touch anywhere starts the next step.
bool GuideMainLayer::leadsOnAnywhere() const
{
    return !m_step->jumpy_ptr() && m_step->penetrate_top_left_x() && m_step->penetrate_top_left_y()
        && m_step->penetrate_bottom_right_x() && m_step->penetrate_bottom_right_y();
}

bool GuideMainLayer::ccTouchBegan(Touch* touch)
{
    auto point = touch->getLocation() - m_offset;
    bool swallowed = swallows(point);
    log("GuideMainLayer::ccTouchBegan[ret = %d, pointtouch = (%f, %f), pointtl = (%d, %d), pointbr = (%d, %d)]",
        int(swallowed), point.x, point.y, m_step->penetrate_top_left_x(), m_step->penetrate_top_left_y(),
        m_step->penetrate_bottom_right_x(), m_step->penetrate_bottom_right_y());
    return swallowed;
}

bool GuideMainLayer::swallows(Point point)
{
    if (!m_step->penetrate_click_area() || !m_ready)
        return true;
    if (leadsOnAnywhere()) {
        // After the last step, a double tap would press what the guide has just explained, for example "Refresh".
        if (auto* scene = ZQSceneManager::Shared()->CurrScene())
            debounceTaps(*scene);
        GuideManager::Instance()->nextStep(true);
        return true;
    }
    if (!touchArea().contains(point))
        return true;
    GuideManager::Instance()->nextStep(false);
    // Normally one press ends the step. If several presses haven't ended it, the guide leaves the step, so that the
    // player isn't locked in.
    if (++m_presses == kPressesInVain && getParent())
        GuideManager::Instance()->leaveForcedStep();
    return false;
}
