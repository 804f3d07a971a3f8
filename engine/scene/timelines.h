#pragma once

#include "engine/base/callback.h"
#include "engine/draw/frame.h"
#include "engine/scene/animation.h"

#include <array>
#include <optional>
#include <string>
#include <utility>
#include <vector>

namespace engine {

class Node;

// The timelines of a scene file: the user object of its root, and of each node that nests a file. `run` sets the values
// of time 0 at once; properties that only other timelines of the file animate return to the file's values.
class Timelines : public Object, private Animation {
public:
    bool init(Node* root, const std::string& path);
    static Timelines* of(const Node* node); // null when the node has none

    // Returns the timeline's number in the file. A tween below 0.001 s means none. An unknown name is a flaw and
    // returns -1; the running timeline goes on, and the unknown one is still reported as completed, in the next frame
    // on stage.
    int run(const std::string& name, float tween = 0);
    void stop();
    bool isRunning() const { return m_current >= 0; }
    std::vector<std::pair<int, std::string>> sequences() const;
    float length(const std::string& name) const;

    // There's one callback. It's called whenever a timeline ends, even a looping one, but never inside the call that
    // started the timeline. It may start the next one or set another callback. A replaced or stopped timeline reports
    // nothing.
    void setCompleted(const Callback<void(Node*, const std::string&)>& callback) { m_completed = callback; }

private:
    friend class TimelineReader;

    enum class Property { Position, Scale, Rotation, Opacity, Color, Visible, Frame };
    struct Value {
        std::array<float, 3> numbers {};
        Ref<SpriteFrame> frame;
    };
    struct Key {
        float time = 0;
        Value value;
    };
    // One property of one node, as the file has it and as each timeline moves it.
    struct Track {
        WeakRef<Node> node;
        Property property;
        Value fromFile;
        std::vector<std::vector<Key>> keys; // by timeline
        Value before; // where a tween begins
        size_t shown = 0; // the key whose value the node already has
    };
    struct Timeline {
        std::string name;
        float length = 0;
        int next = -1;
    };

    static Value read(Node* node, Property property);
    static void write(Node* node, Property property, const Value& value);
    static Value mix(const Value& a, const Value& b, float t);

    Node* animatedNode() override { return m_root; }
    void animate(float dt) override;
    void advance(float dt);
    void begin(int timeline, double time);
    void show();
    void report(const std::string& name);
    int number(const std::string& name) const; // -1 for an unknown one

    WeakRef<Node> m_root;
    std::string m_path; // of the file
    std::vector<Timeline> m_timelines;
    std::vector<Track> m_tracks;
    Callback<void(Node*, const std::string&)> m_completed;
    int m_current = -1;
    int m_runs = 0; // shows whether a callback has run or stopped a timeline
    double m_time = 0; // in the current timeline; below 0 in a tween
    float m_tween = 0;
    std::optional<std::string> m_missing; // an unknown timeline that was to run, not yet reported
    int m_missingSince = 0; // the frame in which it was to run
};

}
