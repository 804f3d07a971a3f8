#pragma once

#include "engine/base/random.h"
#include "ParticleSystem/particles/Q5NEmitter.h"

#include <gtest/gtest.h>
#include <vector>

// Replaces the engine's random numbers by the given ones, which are between 0 and 1. After the last one, all are 0.5.
class Chances {
public:
    explicit Chances(std::vector<double> ratios)
    {
        engine::Random::replace([ratios = std::move(ratios), next = size_t(0)]() mutable {
            return int32_t((next < ratios.size() ? ratios[next++] : 0.5) * 2147483648.0);
        });
    }
    ~Chances() { engine::Random::replace(nullptr); }
};

// Records the vertices instead of drawing them.
class Seen : public Q5NParticles::Q5NTextureRenderer {
public:
    explicit Seen(int width = 0, int height = 0)
        : m_width(width)
        , m_height(height)
    {
    }
    void setTexture(const std::string&) override { }
    int getWidth() const override { return m_width; }
    int getHeight() const override { return m_height; }
    void onDraw(unsigned char* buffer, unsigned bytes) override
    {
        auto* first = reinterpret_cast<Q5NParticles::Q5NVertex*>(buffer);
        corners.assign(first, first + bytes / sizeof *first);
        auto* indices = reinterpret_cast<uint16_t*>(buffer + bytes);
        triangleCorners.assign(indices, indices + triangles(buffer, bytes));
    }
    // Returns a particle's middle and colour.
    Q5NParticles::Q5NVertex particle(size_t i) const
    {
        auto vertex = corners.at(4 * i);
        auto& opposite = corners.at(4 * i + 2);
        vertex.x = (vertex.x + opposite.x) / 2;
        vertex.y = (vertex.y + opposite.y) / 2;
        return vertex;
    }
    size_t count() const { return corners.size() / 4; }

    std::vector<Q5NParticles::Q5NVertex> corners;
    std::vector<uint16_t> triangleCorners;

private:
    int m_width, m_height;
};

// Sets up the particle pool and the render buffer with the sizes that the game uses.
class ParticleTest : public testing::Test {
protected:
    explicit ParticleTest(int pool = 1000)
    {
        Q5NParticles::Q5NParticleSystem::SetParticlePoolSize(pool);
        Q5NParticles::Q5NParticleSystem::SetRenderBuffer(128000);
    }
};
