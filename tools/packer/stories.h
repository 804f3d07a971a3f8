#pragma once

#include "story/StoryScript.h"
#include "tools/packer/plan.h"

// Turns bundle/stories/ into the scripts that the game plays. bundle/README.md explains how stories are written.
namespace pack {

struct StoryLine {
    Place place;
    int indent = 0;
    std::string text;

    [[noreturn]] void fail(const std::string& why) const { throw Mistake(place, why); }
};

struct Speaker {
    int general = 0; // 0: `figure` is used instead
    std::string figure; // a scene file of publish/Card/
};
using Cast = std::map<std::string, Speaker>; // by name

using Steps = std::vector<StoryStepParam>;

// story_lines.cpp: the steps of one story. It may go on in any of `stories`.
Steps readStory(const Plan&, Cast, const std::set<int>& stories, std::span<const StoryLine> lines);

// story_looks.cpp: where things stand, and how they come and go.
inline constexpr int kStoryFontSize = 30;
enum Side { kLeftSide, kRightSide };
STORY_HEAD_PARAM headOf(const std::string& name, const Speaker&, Side);
STORY_MSG_PARAM boxOf(const Plan&, const StoryLine&, const std::string& text, bool isNarration);
STORY_OPTION_ITEM optionOf(const Plan&, const StoryLine&, const std::string& text);
void layOut(STORY_OPTION_PARAM&); // the first line on top
void joinSpeeches(Steps&); // keeps box and speaker if the next step needs them again

}
