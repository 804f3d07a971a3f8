/*
 * Turns the emitter's clock into numbers of new particles, either from a steady rate or from a
 * list of bursts. Both keep progress between calls, which `onActive` resets.
 */
#include "ParticleSystem/particles/Q5NRates.h"

#include "ParticleSystem/particles/Q5NEmitter.h"

namespace Q5NParticles {

void Q5NRandomRate::onActive()
{
    m_ratio = Q5Math::Randomf(0, 1);
    m_lastTime = m_carry = 0;
}

int Q5NRandomRate::getGenerateCount(const Q5NEmitter& emitter)
{
    float time = emitter.getEmitTime();
    float elapsed = m_lastTime > time ? time : time - m_lastTime; // the time goes back when a new cycle begins
    m_lastTime = time;
    // At 5 particles a second and steps of 0.5 s, the carry reaches 2.5, which gives 2, then 0.5 +
    // 2.5, which gives 3.
    m_carry += rate.getValue(m_ratio, time / emitter.duration) * elapsed;
    int count = Q5Math::Truncate(m_carry);
    m_carry -= float(count);
    return count;
}

void Q5NBurstsRate::setKeyCounts(std::vector<float> times, std::vector<int> counts)
{
    m_keyTimes = std::move(times);
    m_keyCounts = std::move(counts);
}

int Q5NBurstsRate::getGenerateCount(const Q5NEmitter& emitter)
{
    if (m_nextKey == m_keyTimes.size() || !(m_keyTimes[m_nextKey] <= emitter.getEmitTime() - emitter.startDelay))
        return 0;
    return m_keyCounts[m_nextKey++];
}

}
