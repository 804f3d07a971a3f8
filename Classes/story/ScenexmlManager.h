#pragma once

#include "story/StoryScript.h"

// The script of the story that is playing.
class ScenexmlManager {
public:
    // Replaces the previous script. A downloaded file takes precedence over the bundle's. False, and no steps, for a
    // file that is missing, announces no step, or ends within one. Steps of unknown kinds are left out.
    bool loadXML(const std::string& name);
    bool load(std::string_view bytes);
    void clear() { m_steps.clear(); }

    const StoryStepParam* getStepById(int position) const; // null: none there

private:
    std::vector<StoryStepParam> m_steps;
};
