#pragma once

#include <string>

namespace engine {
class Node;
}

// The game's markup as a node whose text runs down from its position. Null when there's nothing to show.
engine::Node* richText(const std::string& markup, float width, float fontSize);
