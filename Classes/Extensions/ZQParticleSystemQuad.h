#pragma once

#include "engine/scene/particles.h"
#include "engine/scene/scene_reader.h"

// A particle system of a scene file. Particles move along with their node. If the file sets the custom property
// "setPositionType" to 0, they stay where they were emitted.
class ZQParticleSystemQuad : public engine::Particles, public engine::CustomProperties {
public:
    static ZQParticleSystemQuad* create() { return engine::make<ZQParticleSystemQuad>(); }
    ZQParticleSystemQuad() { setPositionType(Relative); }
    void onCustomProperty(const std::string& name, const engine::PropertyValue& value) override;
};
