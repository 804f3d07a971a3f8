#pragma once

#include "ParticleSystem/particles/Q5NEmitter.h"

#include <vector>

// An effect file is one node with all its descendants. Numbers are big-endian, in four bytes; a flag takes one. Lists
// begin with their count, and their elements are little-endian. The game reads these files, and the packer writes them;
// both use the same `fields`.
namespace Q5NParticles {

struct EffectNode {
    float x = 0, y = 0;
    float scaleX = 1, scaleY = 1;
    float rotation = 0;
    std::unique_ptr<Q5NEmitter> emitter; // preceded by a 1; any other number means none
    std::vector<EffectNode> children;

    template <class Codec>
    void fields(Codec& c)
    {
        c(x, y, scaleX, scaleY, rotation, emitter, children);
    }
};

// A shape or a rate is preceded by its index in these lists. Renderers have one kind, 0: the name of a picture, then
// the fields of a texture renderer.
template <class...>
struct Kinds {
};
using ShapeKinds = Kinds<Q5NPointShape, Q5NLineShape, Q5NRectShape, Q5NEllipseShape>;
using RateKinds = Kinds<Q5NRandomRate, Q5NBurstsRate>;

}
