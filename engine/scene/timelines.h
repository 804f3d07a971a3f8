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

// The timelines of a scene file. This object is stored as the user object of the file's root, and of each node that
// nests the file. When a timeline starts, its values for time 0 apply at once. Properties that it doesn't animate, but
// other timelines do, return to their values in the file.
class Timelines : public Object, private Animation {
public:
    bool init(Node* root, const std::string& path);
    static Timelines* of(const Node* node); // null when the node has none

    // Starts a timeline and returns its index in the file. The change from the current values to the timeline's first
    // ones takes `tween` seconds; less than 0.001 counts as 0.
    //
    // If the name is unknown, reports a flaw and returns -1. The running timeline then continues. A frame later, the
    // unknown timeline is reported as completed, so that no caller waits forever.
    int run(const std::string& name, float tween = 0);
    void stop();
    bool isRunning() const { return m_current >= 0; }
    std::vector<std::pair<int, std::string>> sequences() const;
    float length(const std::string& name) const;

    // The callback is called each time a timeline has reached its end, but never inside `run`. It may start a timeline
    // or set another callback. There's no call for a timeline that is replaced or stopped before its end.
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
    // An animated property of a node: its value in the file, and its keys in each timeline.
    struct Track {
        WeakRef<Node> node;
        Property property;
        Value fromFile;
        std::vector<std::vector<Key>> keys; // one list of keys for each timeline
        Value before; // the value at the start of a tween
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
    std::string m_path; // path of the scene file
    std::vector<Timeline> m_timelines;
    std::vector<Track> m_tracks;
    Callback<void(Node*, const std::string&)> m_completed;
    int m_current = -1;
    int m_runs = 0; // counts starts and stops, to notice when a callback starts or stops a timeline
    double m_time = 0; // seconds since the current timeline began; negative during a tween
    float m_tween = 0;
    std::optional<std::string> m_missing; // the unknown timeline passed to `run`, until it's reported as completed
    int m_missingSince = 0; // the frame in which `run` was called with the unknown timeline
};

}
