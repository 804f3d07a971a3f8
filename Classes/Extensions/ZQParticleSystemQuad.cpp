/*
 * Lets a scene file choose by a custom property how particles follow their node, and supplies the
 * loader that creates such nodes.
 */
#include "Extensions/ZQParticleSystemQuad.h"

#include "engine/scene/loaders.h"

using namespace engine;

void ZQParticleSystemQuad::onCustomProperty(const std::string& name, const PropertyValue& value)
{
    auto* number = std::get_if<double>(&value);
    // Other numbers and types are ignored, so the constructor's setting stays.
    if (name == "setPositionType" && number && (*number == 0 || *number == 1))
        setPositionType(int(*number));
}

namespace {
struct ParticleSystemLoader : ParticlesLoader {
    Node* createNode() override { return ZQParticleSystemQuad::create(); }
};
}

std::shared_ptr<NodeLoader> particleSystemLoader()
{
    return std::make_shared<ParticleSystemLoader>();
}
