#pragma once

#include "engine/draw/gl.h"
#include "engine/draw/texture.h"
#include "engine/node/node.h"
#include "engine/scene/animation.h"

#include <array>
#include <vector>

namespace engine {

// A small particle system from a scene file. It's drawn in one call, and starts when it enters the stage.
class Particles : public Node, private Animation {
public:
    struct Range { // value plus or minus spread
        float value = 0, spread = 0;
    };
    struct Config {
        std::string texture;
        float rate = 10; // particles a second
        int max = 200;
        float duration = -1; // -1 = for ever
        Size area; // half width, half height
        Point gravity;
        // Angles are in degrees, the spin in degrees a second.
        Range life { 1, 0 }, speed, angle { 90, 0 }, startSize { 32, 0 }, endSize { 32, 0 }, spin;
        std::array<float, 4> startColor { 1, 1, 1, 1 }, endColor { 1, 1, 1, 0 }; // red, green, blue, alpha: 0 to 1
        BlendFunc blend;
        bool autoRemove = false; // removes the node when its last particle is gone
    };
    enum PositionType {
        Free = 0, // particles stay in their place in the world
        Relative = 1, // particles follow the emitter's parent
        Grouped = 2, // particles follow the emitter
    };

    static Particles* create() { return make<Particles>(); }
    static Particles* create(const Config& config);
    Particles() { Node::setAnchorPoint({ 0.5f, 0.5f }); }
    ~Particles() override { takeRoom(0); }

    void setConfig(const Config& config);
    const Config& getConfig() const { return m_config; }
    void setPositionType(int type) { m_positionType = type; } // to be called before the first particle
    int getPositionType() const { return m_positionType; }

    void restart();
    void stop() { m_emitting = false; } // existing particles stay until their life ends
    bool isRunning() const { return m_emitting; }
    int particleCount() const { return int(m_particles.size()); }

    void onEnter() override;
    void onExit() override;
    void update(float dt) override; // called once a frame, after the actions
    void draw() override;

private:
    struct Particle { // position and velocity are in the space that `m_positionType` selects
        Point position, velocity;
        float life = 0, age = 0;
        float startSize = 0, endSize = 0;
        float spin = 0;
    };

    Node* animatedNode() override { return this; }
    void animate(float dt) override { update(dt); }
    void takeRoom(int particles);
    Transform toFollowedSpace() const;
    void emit(const Transform& place, float age);
    Quad quadOf(const Particle& particle) const;

    Config m_config;
    Ref<Texture> m_texture;
    std::vector<Particle> m_particles;
    std::vector<Quad> m_quads;
    int m_room = 0; // how many particles this emitter may have at once
    int m_positionType = Free; // not an enum, since a file may hold any number
    float m_elapsed = 0, m_pending = 0;
    bool m_emitting = true;
};

}
