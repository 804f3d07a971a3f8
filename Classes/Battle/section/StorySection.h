#pragma once

#include "Battle/section/Section.h"
#include "ModelManager/StoryListener.h"

// Plays a story over the battle, which waits for the end of the story. A replay leaves the story out.
class StorySection : public Section, public IStoryListener {
public:
    explicit StorySection(int storyId);

    void Prepare() override;
    bool Update() override;
    void DoEnd() override;
    void onStoryCompleted(STORY_COMPLETE_TYPE, bool) override;
    int getStoryId() const { return m_storyId; } // unused; -1 once the story has been played

private:
    int m_storyId;
};
