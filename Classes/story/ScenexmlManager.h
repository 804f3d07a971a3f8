#pragma once

#include "story/StoryScript.h"

// Reads and stores the script of the story that is playing.
class ScenexmlManager {
public:
    // Both functions replace the stored script. They return false and store nothing if the file is missing, incomplete
    // or without steps. Steps of unknown kinds are skipped. A downloaded file takes precedence over the bundle's.
    bool loadXML(const std::string& name);
    bool load(std::string_view bytes);
    void clear() { m_steps.clear(); }

    const StoryStepParam* getStepById(int position) const; // null if there's none

private:
    std::vector<StoryStepParam> m_steps;
};
