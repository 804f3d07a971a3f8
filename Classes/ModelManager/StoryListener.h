#pragma once

#include "engine/base/object.h"

enum STORY_COMPLETE_TYPE : int;

// Implemented by the classes that start stories. Called once, when the story ends.
class IStoryListener : public engine::Delegate {
public:
    virtual void onStoryCompleted(STORY_COMPLETE_TYPE type, bool failed) = 0;
};
