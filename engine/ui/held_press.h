#pragma once

#include "engine/ui/control.h"

#include <string>
#include <utility>
#include <vector>

namespace engine {

class Texture;

// Keeps presses alive while a part of the stage is rebuilt under the fingers. If it looks the same afterwards, they go
// on, even on new buttons. Otherwise they end, so that no button takes a tap that was meant for another.
class HeldPress {
public:
    explicit HeldPress(Node* part);
    bool goOn(); // false: it looks different

private:
    struct Look {
        std::string texts;
        std::vector<std::pair<const Texture*, Point>> pictures; // and where they begin on their sheets
        size_t controls = 0;
        bool operator==(const Look&) const = default;
    };
    Look look(); // also finds the controls
    void lookAt(Node* node, Look& look);

    Ref<Node> m_part;
    std::vector<Control*> m_controls; // in sight
    Look m_before;
    std::vector<std::pair<size_t, Ref<Touch>>> m_presses; // by the index of their control
};

}
