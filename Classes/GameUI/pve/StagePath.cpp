#include "GameUI/pve/StagePath.h"

#include <algorithm>

using engine::Point;

// Returns a point on a curve from b to c. `u` is 0 at b and 1 at c. At b the curve is parallel to the line from a to c,
// and at c to the line from b to d.
static Point catmullRom(Point a, Point b, Point c, Point d, float u)
{
    const float u2 = u * u, u3 = u2 * u;
    return b * (2 * u3 - 3 * u2 + 1) + c * (3 * u2 - 2 * u3) + (c - a) * (0.5f * (u3 - 2 * u2 + u))
        + (d - b) * (0.5f * (u3 - u2));
}

std::vector<PathDot> stagePath(std::span<const Point> stages, int reached)
{
    const int count = int(stages.size()), steps = 4 * (count - 1);
    auto stage = [&](int index) { return stages[size_t(index < 0 ? count - 1 : std::min(index, count - 1))]; };
    std::vector<PathDot> dots;
    for (int step = 0; step < steps - 1; ++step) {
        const int from = step * count / steps;
        if (from >= reached)
            break;
        const float along = float(step * count % steps) / float(steps);
        dots.push_back({ catmullRom(stage(from - 1), stage(from), stage(from + 1), stage(from + 2), along), from + 1 });
    }
    return dots;
}
