#pragma once

#include "engine/scene/timelines.h"

#include <rapidjson/document.h>

namespace engine {

// Makes the timelines of a scene file:
//
//     "timelines": { "in": { "length": 1, "next": "loop", "tracks": { "panel": { "scale": [[0, 0.5], [0.3, 1]] } } } }
//
// A key is [time, value], with the value written as in the node's own properties. A track has the name of a node in the
// same file. If several nodes have this name, only the last one is animated.
class TimelineReader {
public:
    TimelineReader(const std::string& path, const std::vector<Ref<Node>>& named)
        : m_path(path)
        , m_named(named)
    {
    }

    // Returns an empty object if the file has no timelines, since the game expects a `Timelines` for each scene file.
    Timelines* read(Node* root, const rapidjson::Value& file);

private:
    void readTracks(const rapidjson::Value& tracks, size_t timeline);
    void readTrack(Node* node, const char* property, const rapidjson::Value& keys, size_t timeline);
    Timelines::Track* track(Node* node, const char* property);

    const std::string& m_path;
    const std::vector<Ref<Node>>& m_named;
    Timelines* m_timelines = nullptr;
};

}
