#pragma once

#include "story/StoryScript.h"
#include "tools/packer/plan.h"

// Converts the texts in bundle/stories/ to the scripts that the game plays. bundle/README.md explains how to write
// stories.
namespace pack {

struct StoryLine {
    Place place;
    int indent = 0;
    std::string text;

    [[noreturn]] void fail(const std::string& why) const { throw Mistake(place, why); }
};

struct Speaker {
    int general = 0; // a general's id; 0 means that `figure` is used
    std::string figure; // the name of a scene file in publish/Card/
};
using Cast = std::map<std::string, Speaker>; // by name

using Steps = std::vector<StoryStepParam>;

// In story_lines.cpp: returns the steps of one story. `stories` contains the numbers of all stories, to detect a jump
// to a story that doesn't exist.
Steps readStory(const Plan&, Cast, const std::set<int>& stories, std::span<const StoryLine> lines);

// The following functions are in story_looks.cpp. They set where people, speeches and answers are on the screen, and
// how these appear and disappear.
inline constexpr int kStoryFontSize = 30;
enum Side { kLeftSide, kRightSide };
STORY_HEAD_PARAM headOf(const std::string& name, const Speaker&, Side);
STORY_MSG_PARAM boxOf(const Plan&, const StoryLine&, const std::string& text, bool isNarration);
STORY_OPTION_ITEM optionOf(const Plan&, const StoryLine&, const std::string& text);
void layOut(STORY_OPTION_PARAM&); // places the answers, with the first one on top
void joinSpeeches(Steps&); // keeps the text box, or the speaker, on the screen between two speeches that both need it

}
