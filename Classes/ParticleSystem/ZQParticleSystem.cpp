/*
 * Creates effects from files and keeps the files' bytes, so that loading an effect again needs no
 * file access. Load decodes the bytes into a description, and plant turns that into nodes.
 * GetChildren takes a finished tree apart again.
 */
#include "ParticleSystem/ZQParticleSystem.h"

#include "engine/base/log.h"
#include "engine/file/files.h"
#include "ParticleSystem/EffectReader.h"
#include "ParticleSystem/ZQParticleNode.h"

using namespace engine;
using namespace Q5NParticles;

namespace {
// Moves the emitters out of the description, which can therefore be planted just once. That's why
// Load decodes the bytes anew for each effect.
ZQParticleNode* plant(EffectNode& described)
{
    auto* node = ZQParticleNode::create();
    node->setPosition(described.x, described.y);
    node->setScale(described.scaleX, described.scaleY);
    node->setRotation(described.rotation);
    if (described.emitter)
        node->setEmitter(std::move(described.emitter));
    for (auto& child : described.children)
        node->addParticleNode(plant(child));
    return node;
}
}

ZQParticleSystem* ZQParticleSystem::Instance()
{
    static auto* system = new ZQParticleSystem; // never destroyed, since effects may still exist at exit
    return system;
}

ZQParticleSystem::ZQParticleSystem()
{
    Q5NParticleSystem::Initialize();
    Q5NParticleSystem::SetParticlePoolSize(1000);
    Q5NParticleSystem::SetRenderBuffer(128000);
}

ZQParticleNode* ZQParticleSystem::Load(const std::string& path)
{
    auto& bytes = m_files[path];
    auto effect = readEffect(bytes);
    auto read = [&](auto& file) {
        // Bytes that can't be decoded are stored too, but the next Load fails to decode them and
        // turns to the files again.
        bytes = Files::readFile(file).value_or("");
        effect = readEffect(bytes);
        return effect.has_value();
    };
    if (!effect && !Files::load(path, read)) {
        flaw("ZQParticleSystem::Load error! %s", path);
        return nullptr;
    }
    return plant(*effect);
}

std::vector<Ref<ZQParticleNode>> ZQParticleSystem::GetChildren(ZQParticleNode* node)
{
    std::vector<Ref<ZQParticleNode>> layers;
    for (auto& child : node->getChildren())
        if (auto* layer = as<ZQParticleNode>(child))
            layers.push_back(layer);
    // The references in `layers` keep the children alive here. `node` remains their parent
    // transform until its destructor clears it.
    node->removeAllChildren(false);
    node->onExit();
    return layers;
}
