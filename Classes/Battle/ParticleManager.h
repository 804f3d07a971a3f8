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

// Creates the particle effects of battles from files in the folder particles/. The manager doesn't own the effects'
// nodes. They belong to their parents, and are removed when the effect ends.
class ParticleManager {
public:
    using Layers = std::vector<engine::Ref<ZQParticleNode>>;

    static ParticleManager* Instance();

    // Creates and starts an effect, which the caller must add to a parent. Null if the file is missing.
    ZQParticleNode* CreateParticle(const std::string& file, engine::Point position, float delay);
    // Creates and starts an effect, and adds each of its layers to one of the parents. Returns all layers, even those
    // whose parent is null. `angle` is in radians and turns the layers counter-clockwise.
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
