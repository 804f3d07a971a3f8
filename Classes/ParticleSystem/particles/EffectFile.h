#pragma once

#include "ParticleSystem/particles/Q5NEmitter.h"

#include <vector>

// An effect file contains one node with all its descendants. Numbers are big-endian and take four bytes; a flag takes
// one. Lists begin with their count, and their elements are little-endian. The game reads these files with the same
// `fields` functions with which the packer writes them.
namespace Q5NParticles {

struct EffectNode {
    float x = 0, y = 0;
    float scaleX = 1, scaleY = 1;
    float rotation = 0;
    // In the file, the number 1 comes before the emitter. Any other number means that the node has no emitter.
    std::unique_ptr<Q5NEmitter> emitter;
    std::vector<EffectNode> children;

    template <class Codec>
    void fields(Codec& c)
    {
        c(x, y, scaleX, scaleY, rotation, emitter, children);
    }
};

// In an effect file, each shape and each rate begins with the number of its class: the class's index in ShapeKinds or
// RateKinds. A renderer always begins with 0, followed by the name of a picture and the fields of a texture renderer.
template <class...>
struct Kinds {
};
using ShapeKinds = Kinds<Q5NPointShape, Q5NLineShape, Q5NRectShape, Q5NEllipseShape>;
using RateKinds = Kinds<Q5NRandomRate, Q5NBurstsRate>;

}
