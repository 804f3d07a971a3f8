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

// Objects that have a `fields` function are stored in effect files (EffectFile.h). The function lists the object's
// members in the order in which a file stores them.

// A setting of an effect. Its value is chosen at random between two bounds, and a curve can change it over time.
struct Q5NValueOption {
    float minValue = 0, maxValue = 0;
    bool sharedRatio = true; // true: uses a random number that the particle's settings share; false: uses its own
    std::vector<float> curve; // the factors by which the value is multiplied, at equal intervals from time 0 to 1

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
