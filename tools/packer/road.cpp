// Paints the picture of the title screen: a road over hills at night, with lanterns.
#include "tools/packer/motifs.h"

#include <cmath>

namespace pack {

namespace {

// `x` is the middle of the house and `y` is near its foot: the wall reaches from 0.55 s above `y`
// to 0.05 s below it.
void house(const Canvas& c, double x, double y, double s, const Tone& wall)
{
    c.box(x - s * 0.5, y - s * 0.55, s, s * 0.6, 0);
    c.use(wall);
    c.fill();
    c.polygon({ x - s * 0.72, y - s * 0.5, x - s * 0.42, y - s * 0.98, x + s * 0.42, y - s * 0.98, x + s * 0.72,
        y - s * 0.5 });
    c.use(wall.darker(0.45));
    c.fill();
    for (double at : { -0.24, 0.22 }) {
        c.box(x + s * at - s * 0.09, y - s * 0.4, s * 0.18, s * 0.22, s * 0.02);
        c.use(candle.lighter(0.2));
        c.fill();
    }
    halo(c, x, y - s * 0.3, s * 0.9, 0.22);
}

// The road to the tower. at(0) returns its far end at the tower, and at(1) its near end at the picture's lower edge.
struct Road {
    double w, h, horizon;

    struct Spot {
        double x, y, half; // `half` is half the width of the road
    };
    Spot at(double t) const
    {
        // The power brings points near the far end closer together, as perspective does: t = 0.5
        // gives 0.31, so the far half of the road takes less than a third of its height.
        double near = std::pow(t, 1.7);
        return { w * (0.5 + (0.02 + 0.13 * near * (1.15 - t)) * std::sin(t * 8.2 + 0.5) * 1.6),
            horizon + (h - horizon) * near * 1.02, w * (0.004 + 0.17 * std::pow(t, 2.1)) };
    }
};

}

// Paints from back to front, so each step may cover what is already there, and the order of the
// blocks matters. The dice go only to the stars; everything else has fixed places, as fractions of
// the width and height.
void paintRoad(Canvas& c, const Look& look)
{
    auto high = look.tone(0, tones::night), low = look.tone(1, { 0.43, 0.29, 0.55 });
    auto land = look.tone(2, { 0.18, 0.36, 0.3 });
    double w = c.width, h = c.height, horizon = h * 0.515;
    Dice dice(look.seed);

    cairo_rectangle(c.cr(), 0, 0, w, h);
    c.down(0, horizon, { { 0, high.darker(0.25) }, { 0.55, high.mix(low, 0.55) }, { 1, low.mix(candle, 0.45) } });
    c.fill();
    stars(c, dice, 150, { 0, 0, w, horizon * 0.85 });
    double moonX = w * 0.5, moonY = h * 0.315, moon = w * 0.27;
    c.around(moonX, moonY, moon * 2.2,
        { { 0, Tone { 1, 0.95, 0.8, 0.5 } }, { 0.45, Tone { 1, 0.9, 0.72, 0.22 } }, { 1, Tone { 1, 0.9, 0.7, 0 } } });
    cairo_paint(c.cr());
    c.circle(moonX, moonY, moon);
    c.down(moonY - moon, moonY + moon,
        { { 0, Tone { 1, 0.97, 0.87 } }, { 0.6, Tone { 1, 0.9, 0.7 } }, { 1, low.mix({ 1, 0.8, 0.6 }, 0.75) } });
    // The path must survive this fill, because `within` uses it to keep the spots inside the moon.
    c.fillKeep();
    c.within([&] {
        // The spots are in multiples of the moon's radius, measured from its middle. One element
        // has to name its type, because the compiler can't deduce it from bare braces.
        for (auto [x, y, r] : { std::array { -0.45, -0.3, 0.2 }, { 0.35, -0.5, 0.13 }, { 0.5, 0.05, 0.24 },
                 { -0.1, 0.2, 0.12 }, { -0.6, 0.25, 0.1 } }) {
            c.circle(moonX + moon * x, moonY + moon * y, moon * r);
            c.use({ 0.85, 0.68, 0.55, 0.16 });
            c.fill();
        }
    });

    // Hills, from far to near
    auto far = low.mix(high, 0.35), near = land.mix(high, 0.35);
    hill(c, horizon + h * 0.012, h * 0.028, 0.4, 9, far, far.mix(low, 0.5));
    // This mound peaks at horizon + 0.007 h, just above `towerY`, so the tower stands on it. The
    // road also starts on it, at horizon + 0.035 h.
    c.ellipse(w * 0.5, horizon + h * 0.075, w * 0.3, h * 0.068);
    c.down(horizon, horizon + h * 0.1, { { 0, far.mix(near, 0.3) }, { 1, near } });
    c.fill();
    double towerY = horizon + h * 0.012, s = h * 0.052;
    c.polygon({ w * 0.5 - s * 0.2, towerY, w * 0.5 - s * 0.13, towerY - s, w * 0.5 + s * 0.13, towerY - s,
        w * 0.5 + s * 0.2, towerY });
    c.polygon(
        { w * 0.5 - s * 0.24, towerY - s * 1.22, w * 0.5, towerY - s * 1.6, w * 0.5 + s * 0.24, towerY - s * 1.22 });
    c.use(near.darker(0.35));
    c.fill();
    // The lit room fills the gap between the tower's body, which ends at 1 s, and the roof, which
    // starts at 1.22 s. It overlaps the body by 0.02 s so that no seam shows.
    c.box(w * 0.5 - s * 0.11, towerY - s * 1.22, s * 0.22, s * 0.24, 0);
    c.use(candle.lighter(0.6));
    c.fill();
    halo(c, w * 0.5, towerY - s * 1.1, s * 2.2, 0.75);
    hill(c, horizon + h * 0.05, h * 0.022, 2.6, 7, far.mix(near, 0.45), near);

    for (auto [x, y, size] : { std::array { 0.15, 0.583, 0.036 }, { 0.25, 0.608, 0.046 }, { 0.07, 0.608, 0.052 },
             { 0.78, 0.6, 0.038 }, { 0.91, 0.622, 0.052 } })
        house(c, w * x, h * y, h * size, near.darker(0.3).mix(low, 0.2));
    hill(c, h * 0.62, h * 0.016, 5.2, 8, near, near.darker(0.25));
    hill(c, h * 0.76, h * 0.02, 1.2, 5, near.darker(0.12), near.darker(0.5));

    Road road { w, h, horizon + h * 0.035 };
    constexpr int kSteps = 120;
    // One outline of 242 points: i = 0 to 120 follows the left edge towards the viewer, and i =
    // 121 to 241 follows the right edge back, from t = 1 to t = 0. Without the way back, the
    // outline would cross itself. The path must be empty before, since cairo then takes the first
    // line as a move.
    for (int i = 0; i <= 2 * kSteps + 1; ++i) {
        bool back = i > kSteps;
        auto [x, y, half] = road.at(double(back ? 2 * kSteps + 1 - i : i) / kSteps);
        cairo_line_to(c.cr(), x + (back ? half : -half), y);
    }
    cairo_close_path(c.cr());
    c.down(road.horizon, h,
        { { 0, candle.lighter(0.4) }, { 0.15, candle.mix(low, 0.45) }, { 0.6, low.mix(candle, 0.3).darker(0.2) },
            { 1, low.darker(0.45) } });
    c.fill();

    // Lanterns on posts, from far to near
    double side = 1;
    for (double t : { 0.12, 0.2, 0.29, 0.39, 0.5, 0.62, 0.76 }) {
        auto [x, y, half] = road.at(t);
        // The added 2 keeps the farthest lanterns visible. At h = 1000, the size is about 5 for t
        // = 0.12 and 46 for t = 0.76.
        double size = h * 0.066 * std::pow(t, 1.45) + 2;
        side = -side;
        // The post stands 0.3 sizes outside the road, and the lantern hangs 0.55 sizes back
        // towards it, so it is 0.25 sizes inside the road's edge. `side` flips before its first
        // use, so the farthest lantern is on the left.
        double foot = x + side * (half + size * 0.3), top = y - size * 3.1;
        halo(c, foot - side * size * 0.55, top + size * 0.9, size * 3.2, 0.55);
        // Flattens a round halo to 0.22 of its height, which makes it a pool of light on the
        // ground. The post and the lantern need the normal scale, so the restore has to come
        // before them.
        cairo_save(c.cr());
        cairo_translate(c.cr(), foot - side * size * 0.8, y);
        cairo_scale(c.cr(), 1, 0.22);
        halo(c, 0, 0, size * 2.6, 0.6);
        cairo_restore(c.cr());
        c.polygon({ foot - size * 0.07, y, foot - size * 0.05, top, foot + size * 0.05, top, foot + size * 0.07, y });
        // A box starts at its left side. That is the post when the arm points right, and the arm's
        // tip when it points left.
        c.box(std::min(foot, foot - side * size * 0.62), top, size * 0.62, size * 0.08, 0);
        c.use(near.darker(0.7));
        c.fill();
        lantern(c, foot - side * size * 0.55, top + size * 0.06, size);
    }
    // A last veil over the whole picture darkens the top a little and the bottom strongly. Between
    // 25% and 70% of the height it is clear.
    cairo_rectangle(c.cr(), 0, 0, w, h);
    c.down(0, h,
        { { 0, Tone { 0, 0, 0.06, 0.3 } }, { 0.25, Tone { 0, 0, 0.06, 0 } }, { 0.7, Tone { 0, 0, 0.06, 0 } },
            { 1, Tone { 0.02, 0.02, 0.1, 0.75 } } });
    c.fill();
}

void paintLantern(Canvas& c, const Look& look)
{
    // Allows 1.3 sizes of width and 1.8 of height for one lantern, and the tighter side decides:
    // 130 x 360 gives min(100, 200) = 100.
    double size = std::min(c.width / 1.3, c.height / 1.8);
    lantern(c, c.width / 2.0, size * 0.03, size, look.tone(0, lacquer));
}

}
