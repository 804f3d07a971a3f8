#pragma once

#include <cstddef>
#include <vector>

namespace Q5NParticles {

struct Q5NColor {
    float r = 0, g = 0, b = 0, a = 1;

    static Q5NColor Lerp(const Q5NColor& from, const Q5NColor& to, float t)
    {
        auto mix = [t](float x, float y) { return x + (y - x) * t; };
        return { mix(from.r, to.r), mix(from.g, to.g), mix(from.b, to.b), mix(from.a, to.a) };
    }

    template <class Codec>
    void fields(Codec& c)
    {
        c(r, g, b, a);
    }
};

// Each type that occurs in effect files lists its members in `fields`, in the order of the file (see EffectFile.h).

// A number of an effect: a random value between two bounds, which may change over time by a curve.
struct Q5NValueOption {
    float minValue = 0, maxValue = 0; // the values for the random ratios 0 and 1
    bool sharedRatio = true; // uses a random ratio that it shares with other options
    std::vector<float> curve; // factors, evenly spaced over the times 0 to 1

    void setValue(float max, float min)
    {
        maxValue = max;
        minValue = min;
    }
    bool isCurveEnable() const { return !curve.empty(); }

    // Takes the nearest point of the curve, without interpolation. `t` may be NaN, after a division by a duration of 0.
    // It then counts as 0.
    float getValue(float ratio, float t) const
    {
        float value = minValue + (maxValue - minValue) * ratio;
        if (curve.empty())
            return value;
        float last = float(curve.size() - 1);
        return value * curve[t >= 1 ? curve.size() - 1 : t > 0 ? size_t(last * t + 0.5f) : 0];
    }

    template <class Codec>
    void fields(Codec& c)
    {
        c(maxValue, minValue, sharedRatio, curve);
    }
};

}
