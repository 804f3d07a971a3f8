#pragma once

#include "engine/base/callback.h"
#include "engine/base/geometry.h"

#include <string>

class ZQCCBNode;

// A scene file that plays one timeline and leaves:
//
//     playOnce({ "publish/Game/kaizhan.ccbi", scene, { 320, 480 } }, Callback<void()>::weak(this, &Opening::end));
struct OneShot {
    std::string file;
    engine::Node* parent = nullptr;
    engine::Point position = {};
    int z = 0;
    std::string timeline = "Default Timeline";
};

// The node, to fill in its members. Without parent, file or timeline it's null and `then` has been called already, so
// nobody waits for ever; if the node is taken away early, `then` isn't called.
ZQCCBNode* playOnce(const OneShot& shot, const engine::Callback<void()>& then = {});
