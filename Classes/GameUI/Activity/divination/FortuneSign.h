#pragma once

#include "Framework/SceneOwner.h"

#include <cstdint>

namespace CProto {
enum class E_HDX_TYPE : uint8_t;
}

// Shows the fortune stick that the player has drawn, its text, and buttons such as "Accept". The node's position is the
// middle of the picture.
class FortuneSign : public SceneOwner<engine::Node> {
public:
    bool init() override;
    void show(CProto::E_HDX_TYPE sign);

    static std::string stickFrame(CProto::E_HDX_TYPE sign);

private:
    void showReward(CProto::E_HDX_TYPE sign);
    bool showWords(CProto::E_HDX_TYPE sign); // returns whether the text names a friend
};
