#pragma once

#include "engine/base/geometry.h"
#include "walk/text_pattern.h"

#include <optional>
#include <string>
#include <vector>

namespace engine {
class Node;
class TableView;
}

namespace walk {

// The words by which a step names something on the screen: btn_ok, "Pets", list[3].btn_call, list["Ember Fox"], or the
// position 320,480.
class Selector {
public:
    struct Part {
        enum Kind { Member, Caption, Row, RowWith } kind;
        std::string name = {};
        TextPattern wording = {};
        int index = 0; // a negative index counts from the end
        std::string path = {}; // the selector's text up to and including this part
    };
    struct Found {
        std::vector<engine::Node*> nodes; // all visible nodes that match, the frontmost first
        std::string whyNone;
    };

    explicit Selector(engine::Point place);
    explicit Selector(std::vector<Part> parts);

    const std::optional<engine::Point>& place() const { return m_place; }
    const std::string& name() const { return m_parts.back().path; } // must not be called if the selector is a position
    Found find() const; // if the selector names a row, also scrolls the list until that row is visible

private:
    Found findRow(engine::Node& list, const Part& part) const;
    engine::Node* searchRows(engine::TableView& list, const TextPattern& wording) const;

    std::optional<engine::Point> m_place;
    std::vector<Part> m_parts;
    mutable int m_nextSearch = 0; // the first frame in which the rows may be searched again
};

void scrollTo(engine::Node& node); // scrolls to the node as far as a finger could

}
