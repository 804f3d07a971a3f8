// Paints marks that a fight leaves on the screen: cracks, brush strokes, and lines that point at the middle.
#include "tools/packer/look.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace pack {

using std::numbers::pi;

namespace {

struct Crack {
    double x, y; // relative to the middle, from -1 to 1
    double angle, thick;
};

// Draws a crack that becomes thinner until it ends, and that forks several times.
void runCrack(const Canvas& c, Dice& dice, Crack crack, const Tone& dark, const Tone& rim)
{
    auto line = [&](const Crack& from, const Crack& to, double drop, const Tone& tone) {
        cairo_move_to(c.cr(), (1 + from.x) * c.width / 2, (1 + from.y) * c.height / 2 + drop);
        cairo_line_to(c.cr(), (1 + to.x) * c.width / 2, (1 + to.y) * c.height / 2 + drop);
        c.use(tone);
        c.stroke(from.thick);
    };
    while (crack.thick > 0.7) {
        double way = crack.angle + dice.between(-0.6, 0.6), far = dice.between(0.1, 0.2);
        Crack next { crack.x + far * std::cos(way), crack.y + far * std::sin(way), crack.angle, crack.thick * 0.76 };
        if (std::hypot(next.x, next.y) > 0.92)
            return;
        line(crack, next, 1.2, rim);
        line(crack, next, 0, dark);
        crack = next;
        if (dice.upTo(3) == 0)
            runCrack(
                c, dice, { crack.x, crack.y, crack.angle + dice.between(-1.1, 1.1), crack.thick * 0.7 }, dark, rim);
    }
}

}

void drawCracks(const Canvas& c, int count, const Tone& rim)
{
    Dice dice(7); // the same numbers each time, so that a higher count only adds cracks
    for (int i = 0; i < count; ++i)
        runCrack(c, dice, { 0, 0, i * 2.4, c.width / 30.0 }, tones::night.darker(0.5), rim);
}

void paintCracks(Canvas& c, const Look& look)
{
    drawCracks(c, int(look.number("count", 8)), look.tone(0, tones::gold));
}

// Paints a brush stroke from left to right, which fades at the end, with words on it. The first two colours are for the
// words, the third is for the stroke.
void paintBrush(Canvas& c, const Look& look)
{
    auto tone = look.tone(2, tones::night);
    Dice dice(look.seed);
    double w = c.width, h = c.height;
    constexpr int kBristles = 90;
    for (int i = 0; i < kBristles; ++i) {
        double across = dice.between(-1, 1), edge = across * across;
        double from = w * (0.01 + 0.1 * edge + dice.between(0, 0.05)),
               to = w * (1 - 0.14 * edge - dice.between(0, 0.16));
        double y = h * (0.52 + 0.36 * across), half = h * dice.between(0.02, 0.1) * (1.15 - edge), bow = h * 0.05;
        cairo_move_to(c.cr(), from, y);
        cairo_curve_to(c.cr(), from + w * 0.03, y - half * 2, w * 0.6, y - half - bow, to, y);
        cairo_curve_to(c.cr(), w * 0.6, y + half - bow, from + w * 0.03, y + half * 2, from, y);
        c.use(tone.darker(0.12 + 0.3 * edge + dice.between(-0.1, 0.1)).alpha(0.92));
        c.fill();
    }
    if (!look.text().empty())
        findPainter("words")(c, look);
}

void paintRush(Canvas& c, const Look& look)
{
    auto tone = look.tone(0, {});
    Dice dice(look.seed);
    cairo_translate(c.cr(), c.width / 2.0, c.height / 2.0);
    cairo_scale(c.cr(), c.width / 2.0, c.height / 2.0);
    for (double angle = 0; angle < 2 * pi; angle += dice.between(0.02, 0.11)) {
        double tip = dice.between(0.45, 0.9), half = dice.between(0.003, 0.014);
        c.polygon({ tip * std::cos(angle), tip * std::sin(angle), 1.5 * std::cos(angle - half),
            1.5 * std::sin(angle - half), 1.5 * std::cos(angle + half), 1.5 * std::sin(angle + half) });
        c.use(tone.alpha(dice.between(0.4, 1)));
        c.fill();
    }
}

}
