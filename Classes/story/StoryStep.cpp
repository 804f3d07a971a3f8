/*
 * Holds what all kinds of steps share: the timing and state of the current record, and helpers
 * that place nodes and find scene files. setScene must come before the first onEnter.
 */
#include "story/StoryStep.h"

#include "Base/FileManager.h"
#include "engine/base/format.h"

using namespace engine;

void StoryStep::setScene(IStepController& controller, Node& layer)
{
    m_controller = &controller;
    m_layer = &layer;
}

void StoryStep::onEnter(const StoryStepParam& record)
{
    m_id = record.id;
    m_duration = float(record.duration);
    m_elapsed = 0;
    // Set before onParam, so that a step can already end itself there.
    m_state = STEP_STATE_RUNNING;
    onParam(record.body);
}

void StoryStep::attach(Node& node, int z)
{
    // A head or box left by an earlier step keeps its parent and its z-order.
    if (!node.getParent())
        m_layer->addChild(&node, z);
}

StoryAniEntity* StoryStep::createEntity()
{
    auto* entity = StoryAniEntity::create();
    entity->setAniHandler(this);
    return entity;
}

std::string StoryStep::findScene(const std::string& name, std::initializer_list<const char*> folders)
{
    std::string path;
    for (auto* folder : folders) {
        path = format("%s%s.ccbi", folder, name);
        if (FileManager::Instance()->checkFileExist(std::string(path)))
            break;
    }
    return path;
}
