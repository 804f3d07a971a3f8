// Fuzz target. Input: a file with a particle effect. If it can be read, it's played for a while.
#include "engine/base/object.h"
#include "ParticleSystem/EffectReader.h"

#include <cstdio>

using namespace Q5NParticles;

static void play(EffectNode& node)
{
    if (node.emitter) {
        node.emitter->active();
        for (float frame : { 0.03f, 0.03f, 0.5f, 0.0f, 3.0f, 0.03f }) {
            node.emitter->update(frame);
            node.emitter->draw();
        }
    }
    for (auto& child : node.children)
        play(child);
}

extern "C" int LLVMFuzzerInitialize(int*, char***)
{
    return std::freopen("/dev/null", "w", stdout) ? 0 : 1; // discards the log
}

extern "C" int LLVMFuzzerTestOneInput(const unsigned char* data, size_t size)
{
    static const bool ready = [] {
        Q5NParticleSystem::SetParticlePoolSize(100);
        Q5NParticleSystem::SetRenderBuffer(4000); // smaller than these effects need, to test the limit
        return true;
    }();
    if (auto effect = readEffect({ reinterpret_cast<const char*>(data), size }); ready && effect)
        play(*effect);
    engine::drainPool(); // releases objects, as at the end of a frame
    return 0;
}
