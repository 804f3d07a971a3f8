// Paints the world map: a valley at dusk. The lanes lead to the places where the map's scene file adds houses.
#include "tools/packer/motifs.h"

#include <array>
#include <cmath>

namespace pack {

namespace {

struct Site {
    double x, y;
};
// The lanes below are drawn with their own numbers and pass close to these places, so a place that
// moves needs a change to the curves too.
constexpr Site kSites[] = { { 160, 735 }, { 470, 725 }, { 810, 735 }, { 820, 420 }, { 520, 440 }, { 200, 440 } };
const Tone kBlossom { 0.98, 0.66, 0.74 };

void river(const Canvas& c, const Tone& sky, const Tone& bank)
{
    // The first pass is 7 points wider on each side and leaves the banks visible beside the water
    // of the second. The path goes down the left side and back up the right one, and the river
    // widens from 12 points to 130.
    for (double edge : { 7, 0 }) {
        cairo_move_to(c.cr(), 664 - edge, 300);
        cairo_curve_to(c.cr(), 720 - edge, 420, 600 - edge, 480, 618 - edge, 620);
        cairo_curve_to(c.cr(), 632 - edge, 740, 600 - edge, 840, 560 - edge, 960);
        cairo_line_to(c.cr(), 690 + edge, 960);
        cairo_curve_to(c.cr(), 710 + edge, 840, 700 + edge, 740, 678 + edge, 620);
        cairo_curve_to(c.cr(), 650 + edge, 490, 750 + edge, 420, 676 + edge, 300);
        if (edge > 0)
            c.use(bank);
        else
            c.down(300, 900, { { 0, sky.lighter(0.4) }, { 0.4, { 0.45, 0.68, 0.86 } }, { 1, { 0.24, 0.38, 0.66 } } });
        c.fill();
    }
}

void lanes(const Canvas& c, const Tone& sand, const Tone& verge)
{
    // The verge of all lanes and places is painted before any sand. If each lane were finished
    // separately, the verge of one would cross the sand of another where they meet. An edge of 4
    // adds 8 to a line's width, which is 4 on each side.
    for (double edge : { 4, 0 }) {
        c.use(edge > 0 ? verge : sand);
        cairo_move_to(c.cr(), -10, 770);
        cairo_curve_to(c.cr(), 200, 700, 300, 790, 470, 735);
        cairo_curve_to(c.cr(), 580, 700, 700, 730, 810, 740);
        cairo_curve_to(c.cr(), 990, 740, 950, 480, 820, 430);
        cairo_curve_to(c.cr(), 700, 400, 640, 480, 520, 448);
        cairo_curve_to(c.cr(), 400, 410, 320, 490, 200, 445);
        c.stroke(22 + 2 * edge);
        cairo_move_to(c.cr(), 320, 752);
        cairo_curve_to(c.cr(), 270, 640, 390, 560, 350, 452);
        c.stroke(18 + 2 * edge);
        for (auto [x, y] : kSites)
            c.ellipse(x, y - 8, 104 + edge, 28 + edge);
        c.fill();
    }
}

void bridge(const Canvas& c, double x, double y, double half)
{
    // The same arch is stroked three times: a dark underside, the deck 2 points higher, and the
    // thin railing 26 points above the first.
    for (auto& [lift, width, tone] :
        { std::tuple { 0.0, 26.0, lacquer.darker(0.6) }, { 2.0, 20.0, tones::bronze }, { 26.0, 5.0, lacquer } }) {
        cairo_move_to(c.cr(), x - half, y - lift);
        cairo_curve_to(c.cr(), x - half / 2, y - lift - 24, x + half / 2, y - lift - 24, x + half, y - lift);
        c.use(tone);
        c.stroke(width);
    }
    // A curve whose control points are 24 higher rises by three quarters of that, 18, in the
    // middle. The posts follow it with the same 18: their tops are 32 above `y` at the ends and 50
    // in the middle. They take the railing's colour, which is still in use.
    for (double along : { -1.0, -0.5, 0.0, 0.5, 1.0 })
        c.box(x + along * half - 2.5, y - 32 - 18 * (1 - along * along), 5, 26, 2);
    c.fill();
}

void cherryTree(const Canvas& c, double x, double foot, double size)
{
    c.box(x - size * 0.08, foot - size, size * 0.16, size, 2);
    c.use(tones::bronze.darker(0.45));
    c.fill();
    // The last ball of blossoms is in front and hides the top of the trunk. The gradients start
    // above and to the left of each ball's middle, so light seems to fall from there.
    for (auto [dx, dy] : { std::pair { -0.34, 0.95 }, { 0.34, 0.95 }, { 0.0, 1.28 }, { 0.0, 0.88 } }) {
        c.circle(x + dx * size, foot - dy * size, size * 0.38);
        c.around(x + dx * size - 4, foot - (dy + 0.2) * size, size * 0.6,
            { { 0, kBlossom.lighter(0.55) }, { 1, kBlossom.darker(0.15) } });
        c.fill();
    }
}

}

// The picture has 960 x 960 points.
void paintValley(Canvas& c, const Look& look)
{
    auto high = look.tone(0, tones::night), low = look.tone(1, candle), land = look.tone(2, { 0.3, 0.5, 0.35 });
    Dice dice(look.seed);

    c.down(60, 290, { { 0, high.darker(0.25) }, { 0.35, high }, { 0.8, low }, { 1, candle.lighter(0.3) } });
    cairo_paint(c.cr());
    stars(c, dice, 60, { 0, 100, 960, 190 });
    halo(c, 370, 240, 300, 0.8);
    hill(c, 244, 30, 2.4, 17, high.mix(low, 0.42), low);
    hill(c, 284, 16, 5.1, 12, high.mix(land, 0.35).mix(low, 0.2), high.mix(land, 0.6));
    // These pines have their feet at 308 to 320, where the hill painted after them covers the
    // ground line.
    for (double x = 6; x < 960; x += dice.between(14, 36))
        pine(c, x, dice.between(308, 320), dice.between(34, 60), land.mix(high, 0.4).darker(0.3));
    hill(c, 308, 5, 3.2, 7, land.mix(candle, 0.35), land);
    hill(c, 570, 16, 0.8, 9, land.mix(candle, 0.16), land.mix(high, 0.5).darker(0.2));
    meadow(c, dice, 260, { 0, 340, 960, 860 }, land, kBlossom);

    auto verge = land.darker(0.35);
    // The order matters: the lanes cover the meadow, the river cuts through the lanes, and the
    // bridges then join them again. The bridges' positions are therefore tied to the curves of
    // both.
    lanes(c, candle.mix(low, 0.4).lighter(0.1), verge);
    river(c, low, verge);
    bridge(c, 658, 724, 52);
    bridge(c, 668, 450, 36);
    for (auto [x, foot, size] : { std::array { 52.0, 440.0, 52.0 }, { 362.0, 400.0, 46.0 }, { 30.0, 660.0, 60.0 },
             { 590.0, 590.0, 44.0 }, { 312.0, 850.0, 58.0 }, { 735.0, 575.0, 42.0 } })
        cherryTree(c, x, foot, size);
    for (auto [x, foot, height] : { std::array { 410.0, 372.0, 80.0 }, { 618.0, 380.0, 86.0 }, { 944.0, 420.0, 100.0 },
             { 14.0, 880.0, 110.0 }, { 944.0, 870.0, 120.0 } })
        pine(c, x, foot, height, land.mix(high, 0.35).darker(0.4));
    // Each lantern stands on a post of 52 points, and its glow lies between the two, behind the
    // lantern but over the post.
    for (auto [x, foot] : { Site { 300, 610 }, { 392, 530 }, { 880, 560 } }) {
        c.box(x - 2, foot - 52, 4, 52, 1);
        c.use(tones::bronze.darker(0.5));
        c.fill();
        halo(c, x, foot - 46, 46, 0.6);
        lantern(c, x, foot - 62, 20);
    }
}

}
