#pragma once

#include "engine/base/object.h"

enum STORY_COMPLETE_TYPE : int;

// Whoever starts a story hears, once, of its end.
class IStoryListener : public engine::Delegate {
public:
    virtual void onStoryCompleted(STORY_COMPLETE_TYPE type, bool failed) = 0;
};
