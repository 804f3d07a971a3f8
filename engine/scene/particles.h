#pragma once

#include "engine/draw/texture.h"
#include "engine/node/node.h"

#include <vector>

namespace engine {

// The small particle systems of scene files.
class Particles : public Node {
public:
    struct Range { // value plus or minus spread
        float value = 0, spread = 0;
    };
    struct Config {
        std::string texture;
        float rate = 10; // a second
        int max = 200;
        float duration = -1; // -1 = for ever
        Size area; // half width, half height
        Point gravity;
        Range life { 1, 0 }, speed, angle { 90, 0 }, startSize { 32, 0 }, endSize { 32, 0 }, spin;
        float startColor[4] { 1, 1, 1, 1 }, endColor[4] { 1, 1, 1, 0 };
        BlendFunc blend;
        bool autoRemove = false; // removes the node after its last particle
    };
    enum PositionType {
        Free = 0, // particles stay in the world
        Relative = 1, // follow the emitter's parent
        Grouped = 2, // follow the emitter
    };

    static Particles* create() { return make<Particles>(); }
    static Particles* create(const Config& config);
    Particles();

    void setConfig(const Config& config);
    const Config& getConfig() const { return m_config; }
    void setPositionType(int type) { m_positionType = PositionType(type); }
    int getPositionType() const { return m_positionType; }

    void restart();
    void stop(); // living particles finish
    bool isRunning() const { return m_emitting; }
    int particleCount() const { return int(m_particles.size()); }

    void onEnter() override;
    void update(float dt) override;
    void draw() override;

private:
    struct Particle {
        Point position, velocity, origin;
        float life = 0, age = 0;
        float startSize = 0, endSize = 0;
        float rotation = 0, spin = 0;
    };
    void emit();

    Config m_config;
    Ref<Texture> m_texture;
    std::vector<Particle> m_particles;
    PositionType m_positionType = Free;
    float m_elapsed = 0, m_pending = 0;
    bool m_emitting = true;
};

}
