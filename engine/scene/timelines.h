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

// The timelines of a scene file: the user object of its root, and of each nested file's node. `run` sets the values of
// time 0 at once; what only other timelines of the file animate goes back to the file's value.
class Timelines : public Object, private Animation {
public:
    bool init(Node* root, const std::string& path);
    static Timelines* of(const Node* node); // null when the node has none

    // Gives the timeline's number in the file. A tween below 0.001 s means none. An unknown name gives -1 and is a
    // flaw; the running timeline goes on, and completion is still reported on the next frame on stage.
    int run(const std::string& name, float tween = 0);
    void stop();
    bool isRunning() const { return m_current >= 0; }
    std::vector<std::pair<int, std::string>> sequences() const;
    float length(const std::string& name) const;

    // One callback, at each end, also of looping timelines; never inside the call that started the timeline. It may
    // start the next one or set another callback. A replaced or stopped timeline reports nothing.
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
        size_t shown = 0; // the key that stands and needs no writing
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
    int m_runs = 0; // tells that a callback ran or stopped something
    double m_time = 0; // in the current timeline; below 0 in a tween
    float m_tween = 0;
    std::optional<std::string> m_missing; // asked for in vain, not yet reported
    int m_missingSince = 0; // frame
};

}
