#pragma once

#include "Framework/SceneOwner.h"

namespace CProto {
struct stPartInfo;
}

// A row of the server list: two servers side by side.
class LoginServerCell : public SceneCell {
public:
    bool init() override { return loadScene("publish/Login/UI/server_pair.ccbi"); }
    void show(const char* half, const CProto::stPartInfo* partition); // "left" or "right"; null: it's empty
};
