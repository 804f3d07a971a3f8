#pragma once

#include "engine/base/geometry.h"

#include <optional>
#include <string>
#include <vector>

namespace engine {
class Node;
class TableView;
}

// What a player sees of the stage.
namespace walk {

struct ShownText {
    engine::Node* node;
    std::string text;
};

// Front first, without hidden nodes.
std::vector<engine::Node*> visibleBelow(engine::Node& node);
// The node's own text, too; a rich text counts as one, faded texts don't.
std::vector<ShownText> textsIn(engine::Node& node);

std::optional<std::string> textOf(engine::Node& node); // the node's own text
std::string readingOf(engine::Node& node); // all of its texts in a line, or how full a bar is

engine::Point middleOf(const engine::Node& node); // in the world
bool isInSight(const engine::Node& node); // a part of it lies in the window, and in the lists around it
int rowsOf(engine::TableView& list);
std::vector<unsigned> viewsOnStage();
bool isWaitingForServer(); // true once the game shows that it waits

std::string describe(engine::Node& node); // in a few words: btn_ok of Home
std::string describeStage(); // a line for each thing that a step can name

}
