#pragma once

#include "Battle/section/Section.h"
#include "ModelManager/StoryListener.h"

// The battle waits while a story is told over it. A replay doesn't tell it again. Nothing in the game uses getStoryId.
class StorySection : public Section, public IStoryListener {
public:
    explicit StorySection(int storyId);

    void Prepare() override;
    bool Update() override;
    void DoEnd() override;
    void onStoryCompleted(STORY_COMPLETE_TYPE, bool) override;
    int getStoryId() const { return m_storyId; } // -1 once it's told

private:
    int m_storyId;
};
