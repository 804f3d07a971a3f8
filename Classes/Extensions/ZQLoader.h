#pragma once

#include <string>

namespace engine {
class LoadListener;
class MemberAssigner;
class Node;
class NodeLoaders;
class Object;
}

// The one place where the game reads a scene file. Besides the engine's classes it knows the game's own widgets, named
// in loaders.def; every button and particle system of a file is one of the game's.
namespace ZQLoader {
// The root of a new tree, or null when the file is missing or broken. Owner, assigner and listener may be null.
engine::Node* loadFromCCBReader(const std::string& path, engine::Object* owner, engine::MemberAssigner* assigner,
    engine::LoadListener* listener = nullptr);

const engine::NodeLoaders& loaders();
}
