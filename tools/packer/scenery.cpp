// Paints backgrounds: mountains in the mist below a sun or moon, in the colours of the sky.
#include "tools/packer/motifs.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace pack {

using std::numbers::pi;

namespace {

// The outline of a mountain range, made of several waves. The same dice give the same mountains.
class Ridge {
public:
    Ridge(Dice& dice, double rough)
    {
        double size = 1;
        for (auto& wave : m_waves) {
            // Smaller waves are also quicker: with `rough` at 0.5, the sizes are 1, 0.5, 0.25 and
            // so on, and the pace doubles each time. Braces evaluate from left to right, so the
            // pace is drawn before the phase.
            wave = { size, dice.between(0.8, 1.2) * 1.6 / size, dice.between(0, 2 * pi) };
            size *= rough;
        }
    }
    // Returns the height, about -1 to 1. `x` is 0 at the picture's left edge and 1 at the right one.
    double at(double x) const
    {
        double sum = 0, total = 0;
        for (auto& [size, pace, phase] : m_waves) {
            // Each term lies between -1 and 1, with a sharp point where the sine is 0. The minus
            // in the result turns these points into valleys and leaves the tops round. Dividing by
            // the total keeps the range for every `rough`.
            sum += size * (1 - 2 * std::abs(std::sin(x * pace * pi + phase)));
            total += size;
        }
        return -sum / total;
    }

private:
    struct Wave {
        double size, pace, phase;
    };
    Wave m_waves[5];
};

void pagoda(const Canvas& c, double x, double y, double s, const Tone& tone, const Tone& light)
{
    // Goes up from the ground floor, each floor 0.22 s higher and narrower than the last. The
    // walls are 0.26 s high, so they overlap and leave no gaps.
    for (int floor = 0; floor < 4; ++floor) {
        double top = y - s * (0.24 + floor * 0.22), half = s * (0.2 - floor * 0.03);
        c.box(x - half * 0.75, top, half * 1.5, s * 0.26, 0);
        c.polygon({ x - half * 1.55, top + s * 0.035, x - half * 1.2, top + s * 0.03, x - half * 0.5, top - s * 0.07,
            x + half * 0.5, top - s * 0.07, x + half * 1.2, top + s * 0.03, x + half * 1.55, top + s * 0.035,
            x + half * 1.1, top + s * 0.07, x - half * 1.1, top + s * 0.07 });
    }
    c.box(x - s * 0.012, y - s * 1.08, s * 0.024, s * 0.2, 0);
    c.use(tone);
    c.fill();
    // The windows need a loop of their own, because they have another colour and must lie on top
    // of the finished walls.
    for (int floor = 0; floor < 4; ++floor)
        for (int side : { -1, 1 })
            c.box(x + side * s * 0.05 - s * 0.02, y - s * (0.11 + floor * 0.22), s * 0.04, s * 0.065, s * 0.01);
    c.use(light);
    c.fill();
}

}

void paintScenery(Canvas& c, const Look& look)
{
    auto high = look.tone(0, tones::night), low = look.tone(1, high.lighter(0.6));
    // The brightness of the upper sky decides between night and day, which sets the disc's colour,
    // the stars and how strongly the pagoda's windows shine.
    bool night = high.light() < 0.35;
    Dice dice(look.seed);
    // The sizes of the moon, the trees and the clouds are multiples of `unit`. In a wide and low picture, `unit`
    // depends on the height, so that these things aren't too high for the picture.
    double w = c.width, h = c.height, unit = std::min(std::max(w, h), 3 * h) / 10;

    cairo_rectangle(c.cr(), 0, 0, w, h);
    c.down(0, h * 0.75, { { 0, high }, { 0.6, high.mix(low, 0.6) }, { 1, low } });
    c.fill();
    // Drawn even when the option `moon` is "no", so hiding the moon leaves the rest of the picture
    // the same. The lower limit for `y` keeps half a radius free above the disc.
    double x = w * dice.between(0.22, 0.78), r = unit * 0.85, y = std::max(h * dice.between(0.16, 0.26), r * 1.5);
    Tone disc = night ? Tone { 1, 0.97, 0.86 } : Tone { 1, 0.93, 0.76 };
    if (look.option("moon") != "no") {
        c.around(x, y, r * 4.5, { { 0, disc.alpha(0.55) }, { 0.35, disc.alpha(0.16) }, { 1, disc.alpha(0) } });
        cairo_paint(c.cr());
        c.circle(x, y, r);
        c.down(y - r, y + r, { { 0, disc }, { 1, disc.mix(low, 0.35) } });
        c.fill();
    }
    // The stars use up dice. A sky tone that crosses the limit for night therefore also changes
    // the mountains for the same seed.
    if (night)
        for (int i = 0; i < 70; ++i) {
            double size = dice.between(0.5, 1.7);
            c.circle(w * dice.between(0, 1), h * dice.between(0, 0.5), size);
            c.use({ 1, 1, 0.95, dice.between(0.2, 0.8) });
            c.fill();
        }

    constexpr int kLayers = 5;
    for (int layer = 0; layer < kLayers; ++layer) {
        double near = double(layer) / (kLayers - 1); // 0 far, 1 near
        Ridge ridge(dice, 0.5 - near * 0.1);
        // From far to near, the base moves down from 0.44 h to 0.86 h, and the range gets flatter,
        // from 0.15 h to 0.095 h. Each layer covers the foot of the one behind it.
        double base = h * (0.44 + near * 0.42), tall = h * (0.15 - near * 0.055);
        auto top = low.mix(high.darker(0.5), 0.28 + near * 0.62);
        // Dividing by the longer side keeps mountains from being squeezed in a tall picture: at
        // 500 x 1000, only the first half of the ridge is seen.
        auto height = [&](double at) { return base - tall * ridge.at(at / std::max(w, h)); };
        cairo_move_to(c.cr(), 0, h);
        // Runs up to 4 beyond the width, so the outline reaches the right edge even if the width
        // isn't a multiple of 4.
        for (double at = 0; at <= w + 4; at += 4)
            cairo_line_to(c.cr(), at, height(at));
        cairo_line_to(c.cr(), w, h);
        c.down(base - tall, base + h * 0.2, { { 0, top }, { 1, top.mix(low, 0.75 - near * 0.45) } });
        c.fill();
        if (layer == 3) {
            double at = w * dice.between(0.2, 0.8);
            // The added part of `unit` sinks the foot below the ridge line, so the pagoda doesn't
            // float on a slope. The trees below are sunk in the same way.
            pagoda(c, at, height(at) + unit * 0.12, unit * 1.5, top.darker(0.45),
                Tone { 1, 0.85, 0.5, night ? 0.95 : 0.7 });
        }
        if (layer >= 3)
            for (int i = 0; i < 12; ++i) {
                double at = w * dice.between(0, 1);
                pine(c, at, height(at) + unit * 0.08, unit * dice.between(0.35, 0.7) * (0.6 + near * 0.7),
                    top.darker(0.3));
            }
        // The clouds come after their own layer and before the next, so nearer mountains can hide
        // parts of them. The nearest layer gets none.
        if (layer < 4)
            for (int i = 0; i < 2; ++i)
                cloud(c, w * dice.between(0, 1), base + h * dice.between(-0.02, 0.06), unit * dice.between(0.9, 1.8),
                    low.lighter(0.35).alpha(0.34));
    }
    cairo_rectangle(c.cr(), 0, 0, w, h);
    c.down(0, h,
        { { 0, Tone { 0, 0, 0.05, 0.18 } }, { 0.2, Tone { 0, 0, 0.05, 0 } }, { 0.8, Tone { 0, 0, 0.05, 0 } },
            { 1, Tone { 0, 0, 0.05, 0.3 } } });
    c.fill();
}

void paintCloud(Canvas& c, const Look& look)
{
    // A cloud of size s gets 2 s of width and 0.42 s of height, and the tighter side decides: 200
    // x 84 gives min(100, 200) = 100.
    double s = std::min(c.width / 2.0, c.height / 0.42);
    cloud(c, c.width / 2.0, s * 0.26, s, look.tone(0, { 1, 0.95, 0.9 }));
}

}
