#pragma once

#include "engine/base/geometry.h"

#include <optional>
#include <string>
#include <vector>

namespace engine {
class Node;
class TableView;
}

// Functions that find out what a player sees on the screen.
namespace walk {

struct ShownText {
    engine::Node* node;
    std::string text;
};

// Returns the visible nodes, the frontmost first.
std::vector<engine::Node*> visibleBelow(engine::Node& node);
// Returns the texts in the node, including its own. A text with several styles counts as one. Texts that have faded out
// are left out.
std::vector<ShownText> textsIn(engine::Node& node);

std::optional<std::string> textOf(engine::Node& node); // the node's own text
std::string readingOf(engine::Node& node); // all texts of the node in one line; for a progress bar, its percentage

engine::Point middleOf(const engine::Node& node); // in world coordinates
// Whether any part of the node is inside the window, and inside the lists that contain it.
bool isInSight(const engine::Node& node);
int rowsOf(engine::TableView& list);
std::vector<unsigned> viewsOnStage();
bool isWaitingForServer(); // whether the game shows that it waits for the server

std::string describe(engine::Node& node); // a short description, such as "btn_ok of Home"
std::string describeStage(); // one line for each thing that a step can name

}
