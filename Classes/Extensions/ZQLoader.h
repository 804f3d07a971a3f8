#pragma once

#include <string>

namespace engine {
class LoadListener;
class MemberAssigner;
class Node;
class NodeLoaders;
class Object;
}

// Reads all scene files of the game. The files may use the engine's classes and the game's own widgets, which
// loaders.def lists. Two of these widgets replace the engine's buttons and particle systems.
namespace ZQLoader {
// Returns the root of a new tree, or null if the file is missing or broken. Owner, assigner and listener may be null.
engine::Node* loadFromCCBReader(const std::string& path, engine::Object* owner, engine::MemberAssigner* assigner,
    engine::LoadListener* listener = nullptr);

const engine::NodeLoaders& loaders();
}
