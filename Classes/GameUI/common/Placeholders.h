#pragma once

#include "Extensions/ZQCCBNode.h"

// A holder is an empty member of a scene file. It marks the place where the code adds a node.

// Replaces the holder's content by the node, which may be null.
template <class T>
T* fillPlaceholder(SceneFileNode& file, const std::string& holder, T* node)
{
    auto& parent = file.memberOrStandIn(holder);
    engine::FlawScope scope(file.getFilePath(), holder);
    parent.removeAllChildren();
    if (node)
        parent.addChild(node);
    return node;
}

// Returns the scene file `path` in the holder. If the holder doesn't contain it yet, loads it and replaces the holder's
// content. If the holder or the file doesn't exist, reports a flaw and returns an invisible node.
template <class T = ZQCCBNode>
T& fileInPlaceholder(SceneFileNode& file, const std::string& holder, const std::string& path)
{
    auto* held = engine::as<T>(file.memberOrStandIn(holder).getFirstChild());
    if (held && held->getFilePath() == path)
        return *held;
    held = engine::make<T>();
    held->initWithFile(path);
    return *fillPlaceholder(file, holder, held);
}
