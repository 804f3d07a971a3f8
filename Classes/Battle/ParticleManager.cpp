/*
 * Starts particle effects and hands their layers to the scene's nodes. An effect is loaded as a
 * whole, then split into layers, each of which gets its own parent. A layer that ends comes back
 * through `FinishParticle`, which tells the handlers and then removes it. Handlers are held by
 * weak references, so the list doesn't keep them alive.
 */
#include "Battle/ParticleManager.h"

#include "Battle/section/Section.h"
#include "engine/base/log.h"
#include "ParticleSystem/ZQParticleNode.h"
#include "ParticleSystem/ZQParticleSystem.h"

#include <algorithm>
#include <numbers>

using namespace engine;

ParticleManager* ParticleManager::Instance()
{
    static auto* instance = new ParticleManager;
    return instance;
}

ZQParticleNode* ParticleManager::CreateParticle(const std::string& file, Point position, float delay)
{
    auto* effect = ZQParticleSystem::Instance()->Load(file);
    if (!effect)
        return nullptr;
    effect->play(delay);
    effect->setPosition(position);
    return effect;
}

ParticleManager::Layers ParticleManager::CreateParticle(
    const std::string& file, Point position, const ParticleParents& parents, float delay, float angle)
{
    auto* effect = CreateParticle(file, position, delay);
    if (!effect)
        return {};
    auto layers = ZQParticleSystem::Instance()->GetChildren(effect);
    // A mismatch is only logged. Layers and parents are then paired up to the smaller count, so
    // with three layers the fourth parent stays unused.
    if (layers.size() != parents.size())
        log("particle error. there must be four layers in particle.");
    for (size_t i = 0; i < std::min(layers.size(), parents.size()); ++i) {
        // A layer without a parent is skipped entirely: it gets no position, rotation or finish
        // callback, so handlers don't hear of it.
        if (!parents[i]) {
            log("particle manager: node is NULL !!");
            continue;
        }
        auto& layer = *layers[i];
        layer.setPosition(position);
        // Added to the rotation that the file gives the layer, and converted to degrees: an angle
        // of pi / 2 adds 90.
        layer.setRotation(layer.getRotation() + float(angle * 180.0 / std::numbers::pi));
        layer.setFinishedCallback(Callback(this, &ParticleManager::FinishParticle));
        layer.fileName = file;
        parents[i]->addChild(&layer);
    }
    return layers;
}

void ParticleManager::DestoryParticle(ZQParticleNode* layer)
{
    if (layer)
        layer->removeFromParent();
}

void ParticleManager::setParticleHandler(MParticleFinishHandler* handler)
{
    // Registering a handler twice has no effect, so it is notified once for each layer.
    if (handler && std::ranges::none_of(m_handlers, [&](const auto& known) { return known == handler; }))
        m_handlers.emplace_back(handler);
}

void ParticleManager::removeParticleHandler(MParticleFinishHandler* handler)
{
    // Also clears out references to handlers that no longer exist.
    std::erase_if(m_handlers, [&](const auto& known) { return !known || known == handler; });
}

void ParticleManager::FinishParticle(Node* layer)
{
    for (const auto& handler : std::vector(m_handlers)) // a copy, since a handler may remove itself
        if (handler)
            handler->HandleParticleFinish(layer);
    // Comes after the notifications, so that handlers still get the layer in its place in the
    // scene.
    layer->removeFromParent();
}
