#pragma once

#include "engine/base/callback.h"
#include "engine/base/geometry.h"

#include <string>
#include <utility>
#include <vector>

namespace engine {

class Node;

// The timelines of a scene file: the user object of its root, and of each nested file's node. `run` sets the values of
// time 0 at once; what only other timelines of the file animate goes back to the file's value.
class Timelines : public Object {
public:
    static Timelines* of(const Node* node); // null when the node has none

    // Gives the timeline's number in the file. A tween below 0.001 s means none. An unknown name gives -1 and one log
    // line; the running timeline goes on, and completion is still reported on the next frame on stage.
    int run(const std::string& name, float tween = 0);
    void stop();
    bool isRunning() const { return m_current >= 0; }
    std::vector<std::pair<int, std::string>> sequences() const;
    float length(const std::string& name) const;

    // One callback, at each end, also of looping timelines; never inside the call that started the timeline. It may
    // start the next one or set another callback. A replaced or stopped timeline reports nothing.
    void setCompleted(const Callback<void(Node*, const std::string&)>& callback) { m_completed = callback; }

private:
    friend class SceneBuilder;
    friend class TimelineRunner;
    struct Track;
    struct Timeline;
    std::vector<Timeline> m_timelines;
    WeakRef<Node> m_root;
    Callback<void(Node*, const std::string&)> m_completed;
    int m_current = -1;
    float m_time = 0;
};

}
