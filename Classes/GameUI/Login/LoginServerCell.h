#pragma once

#include "Framework/SceneOwner.h"

namespace CProto {
struct stPartInfo;
}

// A row of the server list. It shows two servers side by side.
class LoginServerCell : public SceneCell {
public:
    bool init() override { return loadScene("publish/Login/UI/server_pair.ccbi"); }
    // `half` is "left" or "right". If `partition` is null, that half stays empty.
    void show(const char* half, const CProto::stPartInfo* partition);
};
