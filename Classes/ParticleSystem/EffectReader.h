#pragma once

#include "ParticleSystem/particles/EffectFile.h"

#include <optional>
#include <string_view>

// What a file's bytes describe. Nothing when they end too early, or when a count, a name or the tree's depth is wild.
std::optional<Q5NParticles::EffectNode> readEffect(std::string_view bytes);
