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
    bool goOn(); // call this after rebuilding the nodes; returns false if they look different, which ends the presses

private:
    struct Look {
        std::string texts;
        std::vector<std::pair<const Texture*, Point>> pictures; // each picture's texture, and its place on the texture
        size_t controls = 0;
        bool operator==(const Look&) const = default;
    };
    Look look(); // also fills `m_controls`
    void lookAt(Node* node, Look& look);

    Ref<Node> m_part;
    std::vector<Control*> m_controls; // the visible controls in `m_part`
    Look m_before;
    std::vector<std::pair<size_t, Ref<Touch>>> m_presses; // each touch, with the index of its control in `m_controls`
};

}
