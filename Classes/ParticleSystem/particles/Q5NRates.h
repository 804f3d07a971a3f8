#pragma once

#include "ParticleSystem/particles/Q5NValues.h"

namespace Q5NParticles {

class Q5NEmitter;

// Decides how many particles an emitter spawns in a frame.
class Q5NRateInterface {
public:
    virtual ~Q5NRateInterface() = default;
    virtual int getGenerateCount(const Q5NEmitter& emitter) = 0;
    virtual void onActive() = 0;
};

class Q5NRandomRate : public Q5NRateInterface {
public:
    int getGenerateCount(const Q5NEmitter& emitter) override;
    void onActive() override;

    template <class Codec>
    void fields(Codec& c)
    {
        c(rate);
    }

    Q5NValueOption rate { 10, 20 }; // particles a second

private:
    float m_ratio = 0;
    float m_carry = 0; // the fraction of a particle left over from earlier frames
    float m_lastTime = 0;
};

// Spawns particles in bursts at set times. A looping emitter has these bursts only in its first cycle.
class Q5NBurstsRate : public Q5NRateInterface {
public:
    int getGenerateCount(const Q5NEmitter& emitter) override; // in each frame, starts at most one burst
    void onActive() override { m_nextKey = 0; }
    // Both lists must have the same length.
    void setKeyCounts(std::vector<float> times, std::vector<int> counts);

    template <class Codec>
    void fields(Codec& c)
    {
        c.lists(m_keyTimes, m_keyCounts);
    }

private:
    // When the bursts come, in seconds. getGenerateCount adds the emitter's start delay twice, so the packer subtracts
    // it once before it writes these times into effect files.
    std::vector<float> m_keyTimes;
    std::vector<int> m_keyCounts;
    size_t m_nextKey = 0;
};

}
