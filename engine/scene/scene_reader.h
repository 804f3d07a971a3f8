#pragma once

#include "engine/node/node.h"
#include "engine/scene/node_loader.h"

#include <string>

namespace engine {

// Receives the named nodes of a scene file. The reader offers each node to its assigner, and if the assigner doesn't
// accept it, to the file's owner.
class MemberAssigner {
public:
    virtual ~MemberAssigner() = default;
    // Returns whether this assigner has taken the node. If not, the reader offers the node to the file's owner.
    virtual bool onAssignCCBMemberVariable(Object* target, const std::string& name, Node* node) = 0;
};

class LoadListener {
public:
    virtual ~LoadListener() = default;
    virtual void onNodeLoaded(Node* node, NodeLoader* loader) = 0; // node and children are complete
};

// A node that accepts the entries of `custom` in a scene file.
class CustomProperties {
public:
    virtual ~CustomProperties() = default;
    virtual void onCustomProperty(const std::string& name, const PropertyValue& value) = 0;
};

// Builds a node tree from a scene file, which is JSON with comments. The extension .ccbi may be omitted. When the whole
// tree is built, its named nodes are passed to the assigner or the owner: those of nested files first, then the file's
// own, in file order.
class SceneReader {
public:
    explicit SceneReader(NodeLoaders loaders = NodeLoaders::standard(), MemberAssigner* assigner = nullptr,
        LoadListener* listener = nullptr);

    Node* read(const std::string& path, Object* owner = nullptr); // null when missing or broken

private:
    NodeLoaders m_loaders;
    MemberAssigner* m_assigner;
    LoadListener* m_listener;
};

}
