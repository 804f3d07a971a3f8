#pragma once

#include "ParticleSystem/particles/EffectFile.h"

#include <optional>
#include <string_view>

// Decodes an effect file. Returns no value if the bytes end too early, or if a count, a name or the tree's depth is out
// of bounds.
std::optional<Q5NParticles::EffectNode> readEffect(std::string_view bytes);
