#pragma once

#include "story/StoryScript.h"

// Reads and stores the script of the story that is playing.
class ScenexmlManager {
public:
    // Replaces the previous script. A downloaded file takes precedence over the bundle's. Returns false and stores no
    // steps if the file is missing, says that it has no steps, or ends within one. Steps of unknown kinds are skipped.
    bool loadXML(const std::string& name);
    bool load(std::string_view bytes);
    void clear() { m_steps.clear(); }

    const StoryStepParam* getStepById(int position) const; // null if there's none

private:
    std::vector<StoryStepParam> m_steps;
};
