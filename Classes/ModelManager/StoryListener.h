#pragma once

#include "engine/base/object.h"

enum STORY_COMPLETE_TYPE : int;

// Notified once, when the story that it has started ends.
class IStoryListener : public engine::Delegate {
public:
    virtual void onStoryCompleted(STORY_COMPLETE_TYPE type, bool failed) = 0;
};
