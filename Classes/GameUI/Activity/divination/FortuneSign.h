#pragma once

#include "Framework/SceneOwner.h"

#include <cstdint>

namespace CProto {
enum class E_HDX_TYPE : uint8_t;
}

// The sign that a divination has drawn, with its words and the player's answers. It lies around its origin.
class FortuneSign : public SceneOwner<engine::Node> {
public:
    bool init() override;
    void show(CProto::E_HDX_TYPE sign);

    static std::string stickFrame(CProto::E_HDX_TYPE sign);

private:
    void showReward(CProto::E_HDX_TYPE sign);
    bool showWords(CProto::E_HDX_TYPE sign); // returns whether the words name a friend
};
