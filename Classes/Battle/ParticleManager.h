#pragma once

#include "engine/base/geometry.h"
#include "engine/base/object.h"

#include <array>
#include <string>
#include <vector>

class MParticleFinishHandler;
class ZQParticleNode;

// Where an effect's four layers go: behind all cards, behind one, in front of it, in front of all. Each may be null.
using ParticleParents = std::array<engine::Node*, 4>;

// Creates a battle's effects, from the folder particles/. It owns no nodes: a layer belongs to its parent until it
// ends.
class ParticleManager {
public:
    using Layers = std::vector<engine::Ref<ZQParticleNode>>;

    static ParticleManager* Instance();

    // A whole effect, started and without a parent. Null when the file is missing.
    ZQParticleNode* CreateParticle(const std::string& file, engine::Point position, float delay);
    // Returns all layers, including those without a parent. The angle, in radians, turns each counter-clockwise.
    Layers CreateParticle(
        const std::string& file, engine::Point position, const ParticleParents& parents, float delay, float angle = 0);
    void DestoryParticle(ZQParticleNode* layer); // before its end; handlers aren't notified

    // Handlers are notified of each layer that ends.
    void setParticleHandler(MParticleFinishHandler* handler);
    void removeParticleHandler(MParticleFinishHandler* handler);

private:
    ParticleManager() = default;
    void FinishParticle(engine::Node* layer);

    std::vector<engine::WeakRef<MParticleFinishHandler>> m_handlers;
};
