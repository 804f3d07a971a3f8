#pragma once

#include "engine/base/random.h"
#include "ParticleSystem/particles/Q5NEmitter.h"

#include <gtest/gtest.h>
#include <vector>

// Chance as a test wants it: these ratios from 0 to 1, one after the other, then 0.5 for ever.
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

// Keeps what would be drawn.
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
    // The middle of a particle, with its colour.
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

// A pool and a buffer of the game's sizes.
class ParticleTest : public testing::Test {
protected:
    explicit ParticleTest(int pool = 1000)
    {
        Q5NParticles::Q5NParticleSystem::SetParticlePoolSize(pool);
        Q5NParticles::Q5NParticleSystem::SetRenderBuffer(128000);
    }
};
