/*
 * Interprets a script: it finds the record for a position, hands it to the step object for its
 * kind and decides what follows. The link between steps is m_sceneState, which runStep sets to
 * "next" and an action may change while the step runs. updateStep reads it once the step is over.
 * When it becomes "done", the stage only reports this through isDone, and its owner must fetch
 * nextScene and act on it.
 */
#include "story/StoryStage.h"

#include "Base/AudioManager.h"
#include "Battle/render/effects/ShakeAction.h"
#include "engine/action/actions.h"
#include "engine/base/log.h"
#include "ModelManager/affection/AffectionRequests.h"
#include "ModelManager/affection/EmotionManager.h"
#include "story/StoryHead.h"
#include "story/StoryMsg.h"

using namespace engine;

StoryStage::StoryStage() = default;
// Defined here because the header only declares StoryHead and StoryMsg, while releasing them needs
// the full types.
StoryStage::~StoryStage() = default;

bool StoryStage::init(int sceneId)
{
    if (!m_scriptManager.loadXML(format("story/scene_%d.bin", sceneId)))
        return false;
    m_sceneId = sceneId;
    // The head and the box aren't on the stage yet; the steps that need them add them.
    m_head = StoryHead::create();
    m_msg = StoryMsg::create();
    return true;
}

// Running the steps

void StoryStage::run()
{
    AudioManager::Instance()->UnloadAllEffect();
    runStep(0);
}

void StoryStage::runStep(int position)
{
    log("runstepid = %d", position);
    auto* record = m_scriptManager.getStepById(position);
    // This comes before the step's onEnter, so an action that runs there isn't overwritten. A
    // position without a record ends the script, which is how running past the last step finishes
    // it.
    m_sceneState = record ? SCENE_STATE_NEXT : SCENE_STATE_DONE;
    if (!record)
        return;

    auto& step = m_stepMap[record->kind()];
    // Two steps of the same kind in a row share one object, so nothing is cleaned up between them.
    if (m_curStep && m_curStep != step)
        m_curStep->onClean();
    if (!step) {
        // The type of the record's body selects the createStep overload.
        step = std::visit([](auto& body) { return createStep(body); }, record->body);
        step->setScene(*this, *this);
    }
    m_curStep = step;
    step->onEnter(*record);
}

void StoryStage::updateStep(float dt)
{
    if (!m_curStep)
        return;
    m_curStep->update(dt);
    // The state is read before onExit can change it. A step that ends in this call is therefore
    // followed by the next one only in a later call.
    auto state = m_curStep->getState();
    if (state == StoryStep::STEP_STATE_RUNNING && m_curStep->isOver())
        m_curStep->onExit();
    if (state != StoryStep::STEP_STATE_OVER)
        return;

    // After step 4, "next" runs step 5 and a jump to 9 runs step 9, while a jump to 0 ends the
    // script.
    if (m_sceneState == SCENE_STATE_NEXT)
        runStep(m_curStep->getID() + 1);
    else if (m_sceneState == SCENE_STATE_GOTO_STEP && m_gotoStepId != 0)
        runStep(m_gotoStepId);
    else
        m_sceneState = SCENE_STATE_DONE;
}

void StoryStage::onStepOver(int stepId)
{
    if (!m_curStep)
        return;
    ENGINE_ASSERT(stepId == m_curStep->getID(), "wrong step id");
    m_curStep->onExit();
}

void StoryStage::setCurStepOver()
{
    if (m_curStep)
        m_curStep->onAnswer();
}

// The actions of a script

bool StoryStage::excuteAction(const STORY_ACTION_PARAM& action)
{
    auto* affection = EmotionManager::Instance();
    // A next scene counts only if no other action follows it.
    m_nextScene.reset();
    switch (action.type) {
    case STORY_ACTION_NONE: break;
    case STORY_ACTION_GOTOSCENE: m_nextScene = action.value; [[fallthrough]];
    case STORY_ACTION_EXIT: m_sceneState = SCENE_STATE_DONE; break;
    case STORY_ACTION_GOTOSTEP:
        m_sceneState = SCENE_STATE_GOTO_STEP;
        m_gotoStepId = action.value;
        break;
    case STORY_ACTION_NEXT: m_sceneState = SCENE_STATE_NEXT; break;
    // The scene state is left alone, so the script goes on as already decided.
    case STORY_ACTION_CHOICE: m_choice = action.value; break;
    case STORY_ACTION_SEND_CHAT_CHOICE:
        DataPacketFactory::SendChatStory(
            affection->getcurGeneralID(), affection->getcurScenarioID(), m_sceneId, action.value);
        break;
    case STORY_ACTION_ADMIRE_AWARD: affection->showCachedAdmireAward(); break;
    case STORY_ACTION_SHAKE: shake(action.value); break;
    }
    log("story action: %s %d", wordsOf(action.type)[action.type], action.value);
    // After a false result, the step has to wait until setCurStepOver passes the reply to its
    // onAnswer.
    return action.type != STORY_ACTION_SEND_CHAT_CHOICE;
}

void StoryStage::shake(int milliseconds)
{
    // Each shake takes 0.2 seconds, so 1000 gives 5 shakes, 1100 also gives 5, and less than 200
    // gives none.
    int shakes = milliseconds / 200;
    if (shakes <= 0)
        return;
    // Ends a shake that is still running, so that the new one starts from the normal scale and
    // rotation.
    resetSceneNode();
    runAction(Sequence::create(quake(ShakeAction::create(0.2f, 0.2f, 0, 0.5f, false), shakes),
        Call::create(Callback(this, &StoryStage::resetSceneNode))));
}

void StoryStage::resetSceneNode()
{
    stopAllActions(); // otherwise the last movement of a shake would go on for one more frame
    setScale(1);
    setRotation(0);
}

// Scene files on the stage

void StoryStage::addCCB(int id, Node* node)
{
    // A new id starts with an empty entry, so there is nothing to remove. Otherwise `before` keeps
    // the old node alive until it has left the stage.
    if (auto before = std::exchange(m_ccbMap[id], node))
        before->removeFromParent();
    addChild(node);
}

Node* StoryStage::getCCBbyID(int id) const
{
    auto found = m_ccbMap.find(id);
    return found == m_ccbMap.end() ? nullptr : found->second.get();
}

void StoryStage::removeSpeaker()
{
    m_head->removeFromParent();
    m_msg->removeFromParent();
}
