// Steps that add scene files to the stage, and remove them.

#include "Base/AudioManager.h"
#include "Battle/render/effects/ShaderSprite.h"
#include "engine/action/actions.h"
#include "engine/text/bitmap_label.h"
#include "Extensions/ZQCCBNode.h"
#include "Extensions/ZQTalkLabelTTF.h"
#include "story/StoryStep.h"

using namespace engine;

namespace {

// Adds a scene file to the stage, where later steps can find it by its id. The step ends when the scene file has
// arrived at its place or, if the script says so, after the step's duration.
class StoryAddCCBStep : public StoryStep {
    void onParam(const StoryStepParam::Body& body) override
    {
        m_record = std::get<STORY_ADDCCB_PARAM>(body);
        auto path = findScene(m_record.ccbName, { kProps, kCards, kPlaces });
        log("STORY LOAD CCB 4 %s", path);
        m_node = ZQCCBNode::create(path);
        if (!m_node)
            return setStateOver();

        if (!m_record.timeline.empty())
            m_node->runAnimationByName(m_record.timeline);
        m_entity->addChild(m_node);
        m_entity->setAniParam(m_record.ani, storyPlace(m_record.x, m_record.y));
        attach(*m_entity, 0);
        m_entity->startAniIn();
        if (m_record.sound.size() > 2)
            AudioManager::Instance()->PlayEffect(m_record.sound);
    }

    void onAniInFinished(StoryAniEntity*) override
    {
        if (auto node = std::exchange(m_node, nullptr)) {
            node->removeFromParent(false);
            node->setPosition(m_entity->getPosition());
            m_controller->addCCB(m_record.ccbId, node);
            letTalk(*node);
        }
        m_entity->removeFromParent(false);
        if (!waits())
            setStateOver();
    }

    void letTalk(const ZQCCBNode& node) const
    {
        auto* label = node.optionalMember<ZQTalkLabelTTF>("talkstring");
        if (!label)
            return;
        if (!m_record.talkText.empty())
            label->setTalkMsg(m_record.talkText, kInk);
        label->startUpdateString();
    }

    bool waits() const { return m_record.wait && !m_record.timeline.empty(); }
    bool isOver() override { return waits() && isTimeUp(); }

    STORY_ADDCCB_PARAM m_record;
    Ref<StoryAniEntity> m_entity = createEntity();
    Ref<ZQCCBNode> m_node; // made from the scene file; null once the node has arrived at its place on the stage
};

// Base of the steps that end by moving a node off the stage. For this, the node becomes a child of m_entity.
class LeavingStep : public StoryStep {
protected:
    void carry(Node& node, const STORY_ANI_PARAM& ani, Point place)
    {
        unload();
        node.setPosition({});
        m_entity->addChild(&node);
        m_entity->setScale(1);
        m_entity->setAniParam(ani, place);
        attach(*m_entity, 0);
    }

    void unload()
    {
        m_entity->removeAllChildren();
        m_entity->removeFromParent();
    }

    void onAniOutFinished(StoryAniEntity*) override
    {
        unload();
        setStateOver();
    }

    Ref<StoryAniEntity> m_entity = createEntity();
};

class StoryDelCCBStep : public LeavingStep {
    void onParam(const StoryStepParam::Body& body) override
    {
        auto& record = std::get<STORY_DELCCB_PARAM>(body);
        Ref node = m_controller->getCCBbyID(record.ccbId);
        if (!node)
            return setStateOver();
        m_controller->delCCB(record.ccbId);
        node->removeFromParent(false);
        carry(*node, record.ani, node->getPosition());

        m_wait = record.wait && !record.timeline.empty();
        auto* file = as<ZQCCBNode>(node);
        if (file && !record.fadeNode.empty())
            file->with<Node>(record.fadeNode, fadeModelBeside);
        if (file && !record.timeline.empty())
            file->runAnimationByName(record.timeline);
    }

    static void fadeModelBeside(const Node& member)
    {
        constexpr int kModelTag = 1134;
        if (auto* model = as<ShaderSprite>(member.getParent()->getChildByTag(kModelTag)))
            model->runAction(FadeOut::create(1));
    }

    bool isOver() override { return !m_wait || isTimeUp(); }

    void onExit() override
    {
        setStateExited();
        m_entity->startAniOut();
    }

    bool m_wait = false;
};

// Shows a title or a caption for the step's duration. The next step begins while the text is still leaving the stage.
class StoryArtMsg : public LeavingStep {
    void onParam(const StoryStepParam::Body& body) override
    {
        auto& record = std::get<STORY_ARTMSG_PARAM>(body);
        unload();
        auto* art = record.ccbName.empty() ? nullptr : ZQCCBNode::create(findScene(record.ccbName, { kProps }));
        if (!art)
            return setStateOver();
        if (auto* label = art->optionalMember<BitmapLabel>(record.labelName))
            label->setString(record.text);
        carry(*art, record.ani, storyPlace(record.x, record.y));
        m_entity->startAniIn();
    }

    bool isOver() override { return isTimeUp(); }

    void onExit() override
    {
        setStateOver();
        m_entity->startAniOut();
    }
};

}

StoryStep* createStep(const STORY_ADDCCB_PARAM&)
{
    return make<StoryAddCCBStep>();
}

StoryStep* createStep(const STORY_DELCCB_PARAM&)
{
    return make<StoryDelCCBStep>();
}

StoryStep* createStep(const STORY_ARTMSG_PARAM&)
{
    return make<StoryArtMsg>();
}
