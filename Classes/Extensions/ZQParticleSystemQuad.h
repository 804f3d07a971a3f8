#pragma once

#include "engine/scene/particles.h"
#include "engine/scene/scene_reader.h"

// The particle systems of scene files. They move along with their node, unless the file's custom property
// "setPositionType" is 0: then particles stay where they were emitted.
class ZQParticleSystemQuad : public engine::Particles, public engine::CustomProperties {
public:
    static ZQParticleSystemQuad* create() { return engine::make<ZQParticleSystemQuad>(); }
    ZQParticleSystemQuad() { setPositionType(Relative); }
    void onCustomProperty(const std::string& name, const engine::PropertyValue& value) override;
};
