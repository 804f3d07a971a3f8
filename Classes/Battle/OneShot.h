#pragma once

#include "engine/base/callback.h"
#include "engine/base/geometry.h"

#include <string>

class ZQCCBNode;

// A scene file that plays one timeline and is then removed:
//
//     playOnce({ "publish/Game/kaizhan.ccbi", scene, { 320, 480 } }, Callback<void()>::weak(this, &Opening::end));
struct OneShot {
    std::string file;
    engine::Node* parent = nullptr;
    engine::Point position = {};
    int z = 0;
    std::string timeline = "Default Timeline";
};

// Returns the node, so that the caller can fill in its members. If parent, file or timeline is missing, it returns null
// and has already called `then`, so that no caller waits for ever. If the node is removed early, `then` isn't called.
ZQCCBNode* playOnce(const OneShot& shot, const engine::Callback<void()>& then = {});
