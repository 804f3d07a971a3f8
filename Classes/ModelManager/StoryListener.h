#pragma once

#include "engine/base/object.h"

enum STORY_COMPLETE_TYPE : int;

// Implemented by classes that start a story and have to know when it ends.
class IStoryListener : public engine::Delegate {
public:
    virtual void onStoryCompleted(STORY_COMPLETE_TYPE type, bool failed) = 0;
};
