#pragma once

#include "Extensions/ZQCCBNode.h"

// A holder is an empty member of a scene file. The code puts one node on its origin.

// Empties the holder and puts the node there, which may be null.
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

// Returns the scene file in a holder: the one that is already there, or a new one that replaces any other content. If
// something is missing, that's a flaw, and an invisible node stands in for it.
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
