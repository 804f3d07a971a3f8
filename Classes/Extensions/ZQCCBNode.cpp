#include "Extensions/ZQCCBNode.h"

#include "engine/base/log.h"
#include "engine/draw/sprite.h"
#include "engine/text/bitmap_label.h"
#include "engine/text/label.h"
#include "Extensions/ZQControlButton.h"
#include "Extensions/ZQGraySprite.h"
#include "Extensions/ZQLabelTimer.h"
#include "Extensions/ZQPlistManager.h"
#include "Extensions/ZQProgressView.h"
#include "Extensions/ZQTalkLabelTTF.h"

#include <algorithm>
#include <utility>

using namespace engine;

bool ZQCCBNode::initWithFile(const std::string& path)
{
    auto* root = readSceneFile(path);
    if (!root)
        return false;
    addChild(root);
    auto size = root->getContentSize();
    setContentSize(size);
    setAnchorPoint({ 0.5f, 0.5f });
    auto anchor = root->isIgnoreAnchor() ? Point {} : root->getAnchorPoint();
    root->setPosition(size.width * anchor.x, size.height * anchor.y); // aligns the root with this node
    m_timelines = Timelines::of(root);
    return true;
}

void ZQCCBNode::LogAllCCB()
{
    if (!std::exchange(needLog, false))
        return;
    TextureCache::dump();
    ZQPlistManager::LogAllPlist();
}

void ZQCCBNode::onEnter()
{
    SceneFileNode::onEnter();
    if (m_timelines)
        m_timelines->setCompleted(Callback(this, &ZQCCBNode::timelineCompleted));
}

void ZQCCBNode::onExit()
{
    stopAllActions();
    if (m_timelines)
        m_timelines->setCompleted(nullptr);
    SceneFileNode::onExit();
}

int ZQCCBNode::runAnimationByName(const std::string& timeline, float tween)
{
    ENGINE_ASSERT(m_timelines, "AnimationManage = NULL");
    return m_timelines ? m_timelines->run(timeline, tween) : -1;
}

void ZQCCBNode::runSubCCBAnimationByName(const std::string& name, const std::string& timeline)
{
    with<Node>(name, [&](Node& nested) {
        if (auto* timelines = Timelines::of(&nested))
            timelines->run(timeline);
        else
            flaw("Can't run timeline \"%s\": this member holds no scene file", timeline);
    });
}

void ZQCCBNode::timelineCompleted(Node*, const std::string& timeline)
{
    auto completed = m_completed; // a copy, because the callback may set a new callback
    if (isVisible())
        completed(this, timeline);
}

void ZQCCBNode::setLableTTF(const std::string& name, const DisplayText& text)
{
    with<Label>(name, [&](Label& label) { label.setString(text); });
}

void ZQCCBNode::setLableTTFColor(const std::string& name, Color color)
{
    with<Label>(name, [&](Label& label) { label.setColor(color); });
}

void ZQCCBNode::setLableBMFont(const std::string& name, const DisplayText& text)
{
    with<BitmapLabel>(name, [&](BitmapLabel& label) { label.setString(text); });
}

void ZQCCBNode::setLableBMFColor(const std::string& name, Color color)
{
    with<BitmapLabel>(name, [&](BitmapLabel& label) { label.setColor(color); });
}

void ZQCCBNode::setLabelTimerCnt(const std::string& name, int seconds)
{
    with<ZQLabelTimer>(name, [&](ZQLabelTimer& timer) { timer.setCountDown(seconds); });
}

void ZQCCBNode::setLableTalk(const std::string& name, bool rich, const std::string& text, bool showAll, int color)
{
    with<ZQTalkLabelTTF>(name, [&](ZQTalkLabelTTF& talk) {
        talk.setShowAll(showAll);
        talk.setRich(rich);
        talk.setTalkMsg(text, color);
        talk.setTouchEnable(false);
        if (!showAll)
            talk.startUpdateString();
    });
}

// For the publisher's announcements, which contain links to web pages. Marks the text as written by the system, because
// links in other texts can't open web pages.
void ZQCCBNode::setLableTalkCheck(const std::string& name, const std::string& text, int color)
{
    setLableTalk(name, text.find("<S>") != text.npos, text, true, color);
    with<ZQTalkLabelTTF>(name, [](ZQTalkLabelTTF& talk) {
        if (auto* rich = talk.getRichText())
            rich->setSystemText(true);
    });
}

void ZQCCBNode::startTalkLabel(const std::string& name, int lettersPerSecond)
{
    with<ZQTalkLabelTTF>(name, [&](ZQTalkLabelTTF& talk) {
        talk.setSpeed(float(lettersPerSecond));
        talk.startUpdateString();
    });
}

bool ZQCCBNode::isTalkOver(const std::string& name) const
{
    auto* talk = member<ZQTalkLabelTTF>(name);
    return talk && talk->isMsgOver();
}

void ZQCCBNode::setBtn(const std::string& name, const Handler::Press& onDown, const Handler::Press& onUp)
{
    with<Control>(name, [&](Control& button) {
        if (onDown)
            button.addTarget(onDown, kTouchDown);
        if (onUp)
            button.addTarget(onUp, kTouchUpInside);
    });
}

void ZQCCBNode::removeBtn(const std::string& name, const Handler::Press& onDown, const Handler::Press& onUp)
{
    with<Control>(name, [&](Control& button) {
        button.removeTarget(onDown, kTouchDown);
        button.removeTarget(onUp, kTouchUpInside);
    });
}

void ZQCCBNode::setBtnEnable(const std::string& name, bool enabled)
{
    with<Control>(name, [&](Control& button) { button.setEnabled(enabled); });
}

void ZQCCBNode::setBtnSwallEvent(const std::string& name, bool swallow)
{
    with<Control>(name, [&](Control& button) { button.setSwallow(swallow); });
}

void ZQCCBNode::setTouchPriority(const std::string& name, int priority)
{
    with<Layer>(name, [&](Layer& layer) { layer.setTouchPriority(priority); });
}

void ZQCCBNode::setZQBtnSound(const std::string& name, const char* sound)
{
    with<ZQControlButton>(name, [&](ZQControlButton& button) { button.SetSound(sound); });
}

void ZQCCBNode::setChildVisible(const std::string& name, bool visible)
{
    with<Node>(name, [&](Node& child) { child.setVisible(visible); });
}

void ZQCCBNode::setChildPos(const std::string& name, Point position)
{
    with<Node>(name, [&](Node& child) { child.setPosition(position); });
}

void ZQCCBNode::setChildPosX(const std::string& name, float x)
{
    with<Node>(name, [&](Node& child) { child.setPositionX(x); });
}

void ZQCCBNode::setChildPosY(const std::string& name, float y)
{
    with<Node>(name, [&](Node& child) { child.setPositionY(y); });
}

Size ZQCCBNode::getChildContentSize(const std::string& name) const
{
    auto* child = FindNodeByName(name);
    return child ? child->getContentSize() : Size {};
}

void ZQCCBNode::setChildTag(const std::string& name, int tag)
{
    with<Node>(name, [&](Node& child) { child.setTag(tag); });
}

void ZQCCBNode::fitChildWidth(const std::string& name, float width)
{
    with<Node>(
        name, [=](Node& node) { node.setScale(std::min(1.f, width / std::max(node.getContentSize().width, 1.f))); });
}

int ZQCCBNode::getChildTag(const std::string& name) const
{
    auto* child = FindNodeByName(name);
    return child ? child->getTag() : -1;
}

bool ZQCCBNode::checkSender(const std::string& name, const Object* sender) const
{
    auto* child = FindNodeByName(name);
    return child && child == sender;
}

void ZQCCBNode::setProgress(const std::string& name, int percent)
{
    with<ZQProgressView>(name, [&](ZQProgressView& bar) { bar.setPercentage(float(percent)); });
}

void ZQCCBNode::runProgress(
    const std::string& name, int from, int to, const std::string& particleName, float yOffset, bool wrap)
{
    auto* particle = optionalMember(particleName);
    with<ZQProgressView>(name, [&](ZQProgressView& bar) { bar.roll(from, to, wrap, particle, yOffset); });
}

void ZQCCBNode::setSpriteFrame(const std::string& name, const std::string& frameName)
{
    with<Sprite>(name, [&](Sprite& sprite) {
        bool namesSheet = frameName.find('#') != frameName.npos;
        if (auto* frame = namesSheet ? FrameCache::find(bundlePath(frameName)) : FrameCache::frame(frameName))
            sprite.initWithFrame(frame);
    });
}

void ZQCCBNode::setSprite(const std::string& name, const std::string& imageFile)
{
    with<Sprite>(name, [&](Sprite& sprite) { sprite.initWithFile(imageFile); });
}

void ZQCCBNode::setSpriteFlipX(const std::string& name, bool flip)
{
    with<Sprite>(name, [&](Sprite& sprite) { sprite.setFlipX(flip); });
}

void ZQCCBNode::setSpriteGray(const std::string& name, bool gray)
{
    with<ZQGraySprite>(name, [&](ZQGraySprite& sprite) { sprite.setGray(gray); });
}
