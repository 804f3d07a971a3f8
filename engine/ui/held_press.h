#pragma once

#include "engine/ui/control.h"

#include <string>
#include <utility>
#include <vector>

namespace engine {

class Texture;

// Keeps presses alive while the nodes under the player's fingers are rebuilt. If the new nodes look the same as the old
// ones, each press continues, even on a new button. Otherwise the presses end, so that no button takes a tap that was
// meant for another.
class HeldPress {
public:
    explicit HeldPress(Node* part);
    bool goOn(); // to be called after rebuilding; false: the nodes look different, so the presses have ended

private:
    struct Look {
        std::string texts;
        std::vector<std::pair<const Texture*, Point>> pictures; // with their positions on the sheets
        size_t controls = 0;
        bool operator==(const Look&) const = default;
    };
    Look look(); // also fills `m_controls`
    void lookAt(Node* node, Look& look);

    Ref<Node> m_part;
    std::vector<Control*> m_controls; // only visible ones
    Look m_before;
    std::vector<std::pair<size_t, Ref<Touch>>> m_presses; // with the indices of their controls
};

}
