#pragma once

#include "engine/base/geometry.h"
#include "engine/base/object.h"

#include <array>
#include <string>
#include <vector>

class MParticleFinishHandler;
class ZQParticleNode;

// The parents for the four layers of an effect: behind all cards, behind one card, in front of that card, and in front
// of all cards. Each may be null.
using ParticleParents = std::array<engine::Node*, 4>;

// Creates the particle effects of battles from files in the folder particles/. It doesn't own the nodes: each layer
// belongs to its parent until it ends.
class ParticleManager {
public:
    using Layers = std::vector<engine::Ref<ZQParticleNode>>;

    static ParticleManager* Instance();

    // Creates and starts an effect, which the caller must add to a parent. Null if the file is missing.
    ZQParticleNode* CreateParticle(const std::string& file, engine::Point position, float delay);
    // Returns all layers, including those without a parent. The angle is in radians and turns each layer
    // counter-clockwise.
    Layers CreateParticle(
        const std::string& file, engine::Point position, const ParticleParents& parents, float delay, float angle = 0);
    void DestoryParticle(ZQParticleNode* layer); // removes a layer before its end; handlers aren't notified

    // Handlers are notified of each layer that ends.
    void setParticleHandler(MParticleFinishHandler* handler);
    void removeParticleHandler(MParticleFinishHandler* handler);

private:
    ParticleManager() = default;
    void FinishParticle(engine::Node* layer);

    std::vector<engine::WeakRef<MParticleFinishHandler>> m_handlers;
};
