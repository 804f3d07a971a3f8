/*
 * Loads a speaker's portrait, name and tip, and runs their arrival and departure. setParam has to
 * come before startAniIn, since it supplies the nodes and the animation types. The tip delays both
 * reports to the handler: arrival is reported after its timeline "in", and departure begins after
 * its timeline "out". onAnimationComplete continues the sequence in both cases.
 */
#include "story/StoryHead.h"

#include "engine/action/actions.h"
#include "engine/draw/sprite.h"
#include "engine/text/bitmap_label.h"
#include "Extensions/ZQCCBNode.h"
#include "Model/general.pb.h"
#include "ModelManager/generals/GeneralManager.h"

#include <cmath>

using namespace engine;

namespace {

Sprite* iconOf(const ZQCCBNode* file)
{
    return file ? file->optionalMember<Sprite>("icon") : nullptr;
}

// Clears the caller's pointer before the node is removed, so no member is left pointing to a
// removed node.
void discard(ZQCCBNode*& node)
{
    if (node)
        std::exchange(node, nullptr)->removeFromParent();
}

// An id below 1 means that the record names the portrait itself. An unknown general gives an empty
// name, which initWithFile treats as no portrait.
std::string portraitOf(const STORY_HEAD_PARAM& head)
{
    if (head.generalId < 1)
        return head.headName;
    auto* general = GeneralManager::Instance()->getGeneralInfoByID(head.generalId);
    return general ? general->model_res() : "";
}

}

bool StoryHeadTitle::init()
{
    // Lets a fade of the title reach its background and label too.
    setCascadeOpacityEnabled(true);
    addChild(storySprite("titlebg.png"), 5);
    m_label = BitmapLabel::create();
    m_label->setName("speaker");
    addChild(m_label, 10);
    return true;
}

void StoryHeadTitle::setParam(const STORY_TITLE_PARAM& title)
{
    setPosition(storyPlace(title.x, title.y));
    if (title.text.empty())
        return;
    m_label->setFontFile(title.font.empty() ? "publish/font/card_name1.fnt" : title.font);
    m_label->setString(title.text);
}

bool StoryHead::init()
{
    m_title = StoryHeadTitle::create();
    m_title->setVisible(false);
    addChild(m_title, 10);
    return true;
}

bool StoryHead::setParam(const STORY_HEAD_PARAM& head)
{
    m_stay = head.stay != 0;
    // The old tip goes even if the new portrait can't be loaded.
    discard(m_tip);
    m_title->setVisible(initWithFile(portraitOf(head)));
    if (!m_portrait)
        return false;

    setAniParam(head.ani, storyPlace(head.x, head.y));
    if (auto* icon = iconOf(m_portrait)) {
        // Set in both directions, because a portrait that is reused may still be mirrored from the
        // previous record.
        icon->setFlipX(head.toward != 0);
        if (head.iconScale > 0)
            icon->setScale(float(head.iconScale) / 100);
    }
    m_title->setParam(head.title);
    setTip(head.tip);
    return true;
}

bool StoryHead::initWithFile(const std::string& name)
{
    auto path = format("publish/Card/%s.ccbi", name);
    // A portrait that stayed on the stage is kept if the next record names the same file.
    if (m_portrait && m_portrait->getFilePath() == path) {
        log("same head");
        return true;
    }
    discard(m_portrait);
    if (name.empty())
        log("null head name");
    else if ((m_portrait = ZQCCBNode::create(path)))
        addChild(m_portrait, 0);
    else
        log("story head faild, path = %s", name);
    return m_portrait;
}

void StoryHead::setTip(const STORY_HEAD_TIP_PARAM& tip)
{
    if (tip.name.empty() || !(m_tip = ZQCCBNode::create(format("publish/story/charactor/%s.ccbi", tip.name))))
        return;
    auto place = storyPlace(tip.x, tip.y);
    m_tip->setPosition(std::trunc(place.x), std::trunc(place.y));
    if (auto* icon = iconOf(m_tip); icon && tip.flip)
        icon->setFlipX(true);
    // Stays hidden until the head has arrived and onAniInFinished starts the timeline "in".
    m_tip->setVisible(false);
    m_tip->setAnimationCompletedCallback(Callback(this, &StoryHead::onAnimationComplete));
    addChild(m_tip, 5);
}

void StoryHead::onClean()
{
    if (!m_stay)
        discard(m_portrait);
}

Size StoryHead::getContentSize() const
{
    return m_portrait ? m_portrait->getContentSize() : Size {};
}

// The animations with which the speaker arrives and leaves

std::vector<Node*> StoryHead::fadingParts() const
{
    // Without a portrait, iconOf returns null, and only the title is left to fade.
    std::vector<Node*> parts { m_title, iconOf(m_portrait) };
    std::erase(parts, nullptr);
    return parts;
}

void StoryHead::startAniIn()
{
    bool fades = ani().inType == STORY_ANI_FADE;
    for (auto* part : fadingParts()) {
        part->stopAllActions();
        part->setOpacity(fades ? 0 : 255); // 255 undoes an earlier fade-out
        if (fades)
            part->runAction(FadeIn::create(kAniTime));
    }
    // Comes last, because a type without movement, such as the fade, calls onAniInFinished at
    // once.
    StoryAniEntity::startAniIn();
}

void StoryHead::onAniInFinished()
{
    // If the timeline starts, the report to the handler waits for onAnimationComplete. A tip
    // without "in" stays hidden, and the arrival is reported immediately.
    if (m_tip && m_tip->runAnimationByName("in") >= 0)
        return m_tip->setVisible(true);
    StoryAniEntity::onAniInFinished();
}

// Runs twice if a tip is visible. The first call only starts "out" and returns. When that ends,
// onAnimationComplete discards the tip and calls again, and then the head itself leaves.
void StoryHead::startAniOut()
{
    if (m_tip && m_tip->isVisible() && m_tip->runAnimationByName("out") >= 0)
        return;
    discard(m_tip); // the tip is hidden or has no timeline "out", so there's nothing to wait for
    if (ani().outType == STORY_ANI_FADE) {
        for (auto* part : fadingParts()) {
            part->stopAllActions();
            part->runAction(FadeOut::create(kAniTime));
        }
    } else {
        m_title->setOpacity(255);
    }
    StoryAniEntity::startAniOut();
}

void StoryHead::onAnimationComplete(ZQCCBNode* tip, const std::string& timeline)
{
    if (timeline == "in") {
        tip->runAnimationByName("tipani");
        // Calls the base class directly, because StoryHead's own version would start "in" again.
        StoryAniEntity::onAniInFinished();
    } else if (timeline == "out") {
        discard(m_tip);
        startAniOut();
    }
}
