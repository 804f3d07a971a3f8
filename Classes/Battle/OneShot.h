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

// Returns the scene file's node, so that the caller can fill in its members. `then` is called at the end of the
// timeline, but not if the node is removed earlier. If parent, file or timeline is missing, `then` is called at once
// and the result is null.
ZQCCBNode* playOnce(const OneShot& shot, const engine::Callback<void()>& then = {});
