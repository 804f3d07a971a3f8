// Paints the grounds of a league, which are two terraces in the mountains by moonlight. Also paints their buildings.
#include "tools/packer/builder.h"

#include <cmath>

namespace pack {

namespace {

const Tone leaves { 0.3, 0.62, 0.4 }, moonlight { 1, 0.96, 0.8 };

void shrine(const Builder& b, const Tone& tiles)
{
    halo(b.c, 0, -90, 118, 0.4);
    b.steps(206);
    b.block(0, 14, 146, 64, lacquer.darker(0.25));
    b.arch(0, 15, 42, 54, lacquer, candle);
    b.block(0, 96, 104, 46, plaster);
    b.block(0, 158, 62, 34, plaster);
    b.window(0, 168, 16, 16, 8);
    for (double side : { -1, 1 }) {
        b.window(side * 52, 34, 22, 26, 11);
        for (double x : { 31, 73 })
            b.block(side * x, 14, 8, 64, lacquer);
        b.block(side * 50, 96, 6, 46, lacquer);
        b.block(side * 29, 158, 5, 34, lacquer);
    }
    b.roof(0, 76, 226, 30, 116, tiles);
    b.roof(0, 138, 174, 26, 72, tiles);
    b.roof(0, 190, 122, 32, 10, tiles);
    b.block(0, 226, 12, 12, tones::gold, 6);
    b.sign(0, 116, 18);
    for (double side : { -1, 1 }) {
        b.lamp(side * 98, 78);
        b.lamp(side * 74, 139, 12);
    }
}

// The trunk comes first, then the crown over its upper branches, and then the lights and slips,
// which would vanish behind the blossoms if they were painted earlier.
void wishingTree(const Builder& b, const Tone& bloom)
{
    b.masonry(0, 0, 132, 22, stone);
    b.c.polygon({ -34, -22, -15, -46, -13, -88, -58, -130, -46, -138, -4, -110, 2, -160, 16, -160, 16, -108, 56, -134,
        64, -124, 17, -80, 18, -46, 38, -22 });
    b.finish(timber, 22, 140);
    b.crown({ { -46, 190, 38 }, { 44, 192, 38 }, { 0, 208, 38 }, { -80, 150, 34 }, { 80, 152, 34 }, { -34, 148, 36 },
                { 34, 150, 36 }, { 0, 168, 34 } },
        bloom);
    for (auto [x, y] :
        { std::array { -70.0, 156.0 }, { -26.0, 200.0 }, { 14.0, 150.0 }, { 52.0, 190.0 }, { 82.0, 142.0 } }) {
        // The block below spans y to y + 16 in the builder's upward heights, so its middle is at
        // -(y + 8) on the canvas. That is where the glow belongs.
        halo(b.c, x, -y - 8, 22, 0.6);
        b.block(x, y, 16, 16, candle.mix(lacquer, 0.3), 8);
    }
    for (auto [x, y] : { std::array { -92.0, 92.0 }, { -70.0, 84.0 }, { -40.0, 82.0 }, { 44.0, 84.0 }, { 92.0, 94.0 } })
        b.block(x, y, 5, 32, x < 0 ? lacquer : tones::gold); // slips of paper with wishes
    b.block(2, 58, 36, 7, lacquer, 3);
    b.lamp(68, 116, 15);
}

void stall(const Builder& b, const Tone& cloth)
{
    b.block(0, 0, 196, 8, stone);
    b.block(0, 8, 164, 104, timber.darker(0.35));
    halo(b.c, 0, -66, 84, 0.8);
    b.block(0, 66, 150, 4, timber.lighter(0.2));
    const Tone wares[] = { leaves, tones::gold, { 0.3, 0.55, 0.85 }, blossom, { 0.6, 0.4, 0.8 } };
    // The upper row stands on the shelf, whose top is at 70. The lower row starts at 44, and the
    // counter's top, painted later from 40 to 46, hides its lowest 2 points. The lower row takes
    // its colours two places further on, so the first ware is green above and blue below.
    for (int i = 0; i < 5; ++i) {
        b.block(-56 + i * 28, 70, 16, 14 + i % 2 * 5, wares[i], 6);
        b.block(-48 + i * 24, 44, 15, 12, wares[(i + 2) % 5], 3 + i % 2 * 3);
    }
    b.block(0, 8, 172, 32, timber.lighter(0.15));
    b.block(0, 40, 184, 6, timber.lighter(0.4));
    for (double x : { -84, 84 })
        b.block(x, 8, 8, 108, lacquer);
    for (int i = 0; i < 8; ++i) { // the awning
        // Eight stripes of 26 points run from -104 to 104. Each has a rounded flap from 96 to 122
        // and a slope from 110 to 150, which is painted second and covers the flap's upper part.
        // Multiplying the slope's upper corners by 0.72 makes all stripes lean towards the middle:
        // the outermost edge goes from -104 to about -75.
        const double left = -104 + i * 26;
        const Tone& stripe = i % 2 ? plaster : cloth;
        b.block(left + 13, 96, 26, 26, stripe, 11);
        b.c.polygon({ left, -110, left * 0.72, -150, (left + 26) * 0.72, -150, left + 26, -110 });
        b.finish(stripe, 110, 40);
    }
    b.block(0, 148, 160, 6, tones::gold, 3);
    b.sign(0, 156, 21);
    b.block(-98, 2, 32, 28, timber.lighter(0.35), 3);
    b.block(98, 2, 28, 34, timber.lighter(0.2), 8);
    b.lamp(-106, 98, 15);
    b.lamp(106, 98, 15);
}

// The first crown is painted before the walls and so looks like trees behind them. The last one is
// painted at the end and becomes bushes in front.
void garden(const Builder& b, const Tone& tiles)
{
    b.crown({ { -78, 134, 28 }, { -46, 146, 26 }, { 84, 126, 26 }, { 56, 142, 28 } }, leaves);
    b.block(0, 4, 212, 80, plaster);
    b.block(0, 4, 118, 112, plaster);
    b.masonry(0, 0, 218, 14, stone);
    for (double side : { -1, 1 }) {
        b.window(side * 82, 38, 24, 24, 12);
        b.roof(side * 82, 82, 72, 18, 38, tiles);
    }
    b.c.circle(0, -56, 46); // a round gate
    b.c.use(stone.darker(0.3));
    // The circle is kept after the rim is stroked, because the same path is then filled with the
    // view through the gate. The filling also covers the inner half of the rim.
    b.c.strokeKeep(9);
    b.c.around(0, -46, 60, { { 0, moonlight }, { 0.55, leaves.lighter(0.45) }, { 1, leaves.darker(0.2) } });
    b.c.fill();
    b.roof(0, 114, 164, 28, 84, tiles);
    b.sign(0, 140, 19);
    b.crown({ { -104, 12, 13 }, { -86, 8, 11 }, { 102, 12, 14 } }, leaves.lighter(0.1));
}

void ring(const Builder& b, const Tone& cloth)
{
    for (double side : { -1, 1 }) {
        b.block(side * 86, 30, 4, 96, timber);
        b.flag(side * 86, 122, side, cloth);
        b.block(side * 52, 30, 11, 128, lacquer);
    }
    b.roof(0, 154, 160, 32, 70, cloth.darker(0.25));
    halo(b.c, 0, -102, 70, 0.6);
    // These cords reach from the roof down to 130, which is behind the gong's upper edge. The gong
    // must therefore be painted after them.
    for (double x : { -14, 14 })
        b.block(x, 130, 2, 24, timber);
    // A square of 72 points with corners of radius 36 is a circle. Its middle is at 66 + 36 = 102,
    // the height of both the halo and the sign.
    b.block(0, 66, 72, 72, tones::gold.darker(0.1), 36); // the gong
    b.sign(0, 102, 22);
    b.masonry(0, 0, 214, 28, stone);
    b.block(0, 27, 222, 7, lacquer.darker(0.2), 3);
    for (double side : { -1, 1 }) { // drums
        b.block(side * 84, 34, 34, 30, lacquer, 9);
        b.block(side * 84, 60, 32, 7, plaster, 3);
    }
    // Each of the three steps is 9 high and 8 narrower than the one below: 66, 58 and 50. They end
    // at 27, exactly where the edge of the platform begins.
    for (int step = 0; step < 3; ++step)
        b.block(0, step * 9, 66 - step * 8, 9, stone.lighter(0.25));
}

// Paints a steep mountain whose lower part disappears in the haze.
void peak(const Canvas& c, double x, double top, double half, const Tone& rock, const Tone& haze)
{
    constexpr double kFoot = 450;
    cairo_move_to(c.cr(), x - half, kFoot);
    // The control points beside the summit have the summit's own height, so the two curves meet
    // there in a rounded top without a kink.
    cairo_curve_to(c.cr(), x - half * 0.45, kFoot - 60, x - half * 0.5, top, x, top);
    cairo_curve_to(c.cr(), x + half * 0.42, top, x + half * 0.5, kFoot - 70, x + half, kFoot);
    c.down(top, kFoot - 30, { { 0, rock }, { 1, haze } });
    c.fill();
}

// Paints from back to front: the gradient over the whole canvas, stars, moon, two rows of
// mountains and clouds. The caller's dice are used here and later for the pines and stones, so
// another draw in this function changes those too.
void sky(const Canvas& c, Dice& dice, const Tone& high, const Tone& low)
{
    c.down(0, 420, { { 0, high.darker(0.6) }, { 0.5, high }, { 1, low } });
    cairo_paint(c.cr());
    for (int i = 0; i < 90; ++i) {
        c.circle(dice.between(0, 640), dice.between(0, 300), dice.between(0.5, 1.6));
        c.use(moonlight.alpha(dice.between(0.2, 0.8)));
        c.fill();
    }
    halo(c, 496, 226, 150, 0.5);
    c.circle(496, 226, 44);
    // The middle of the gradient is 12 points to the left of the moon's and 12 above it, which
    // shades the moon's lower right side.
    c.around(484, 214, 70, { { 0, moonlight.lighter(0.8) }, { 1, moonlight.mix(candle, 0.5) } });
    c.fill();
    // The farther mountains are paler, since their rock is mixed with the colour of the horizon.
    // The nearer and darker row must follow in order to overlap them.
    for (auto [x, top] : { std::array { 30.0, 232.0 }, { 190.0, 262.0 }, { 420.0, 276.0 }, { 610.0, 250.0 } })
        peak(c, x, top, 120, high.mix(low, 0.35), low);
    for (auto [x, top] : { std::array { -20.0, 300.0 }, { 120.0, 312.0 }, { 520.0, 318.0 }, { 660.0, 290.0 } })
        peak(c, x, top, 110, high.darker(0.2), high.mix(low, 0.6));
    for (double x : { 40, 230, 430, 610 })
        cloud(c, x, dice.between(384, 400), 110, low.lighter(0.5).alpha(0.5));
}

// Paints rows of paving stones, which become larger towards the viewer.
void paving(const Canvas& c, Dice& dice, double top, double bottom, double height, const Tone& tone)
{
    // The next row starts below the present one before the height grows by 6 percent, so rows
    // neither overlap nor leave gaps. Each row begins at a random place left of the picture, which
    // keeps the joints from lining up. The last row may reach beyond `bottom`, and a caller that
    // minds this has to clip it.
    for (double y = top; y < bottom; y += height, height *= 1.06)
        for (double x = -dice.between(0, 60); x < 640; x += height * 3) {
            c.box(x + 1, y + 1, height * 3 - 2, height - 2, 3);
            c.use(tone.lighter(dice.between(0, 0.12)));
            c.fill();
        }
}

void wallAndStairs(const Canvas& c, Dice& dice, double top, double foot, const Tone& tone)
{
    c.box(0, top, 640, foot - top, 0);
    c.use(tone.darker(0.6));
    c.fillKeep();
    // Rows of this paving begin at 530, 542, 554.7 and 568.2 when the wall spans 530 to 570. The
    // fourth is about 14 high and would stick out below the foot, so the wall's path, kept by
    // fillKeep, limits the painting.
    c.within([&] { paving(c, dice, top, foot, 12, tone.darker(0.35)); });
    // For a wall from 530 to 570, this makes five steps, at 528 to 568, whose widths grow from 104
    // to 136. The last ends at 578, on the lower terrace, so that terrace has to be painted
    // before.
    for (double y = top - 2, half = 52; y < foot + 8; y += 10, half += 4) {
        c.box(320 - half, y, 2 * half, 10, 2);
        c.down(y, y + 10, { { 0, tone.lighter(0.55) }, { 1, tone.darker(0.15) } });
        c.fill();
    }
    // The two rails end at 264 and begin again at 376. This leaves an opening of 112 points for
    // the stairs, with a lantern post near each side of it.
    for (double left : { -8, 376 }) { // the railing
        c.box(left, top - 3, 272, 6, 2);
        c.use(tone.lighter(0.35));
        c.fill();
    }
    for (double x : { 256, 384 }) {
        c.box(x - 3, top - 22, 6, 26, 2);
        c.use(timber.darker(0.3));
        c.fill();
        halo(c, x, top - 28, 44, 0.7);
        lantern(c, x, top - 42, 18);
    }
}

void pond(const Canvas& c, double x, double y, const Tone& water)
{
    c.ellipse(x, y, 66, 34);
    c.use(stone.lighter(0.2));
    // The rim is stroked first, and filling the kept path with water then covers its inner half.
    c.strokeKeep(10);
    c.down(y - 34, y + 34, { { 0, water.darker(0.4) }, { 1, water.lighter(0.15) } });
    c.fill();
    c.ellipse(x + 18, y - 8, 15, 7);
    c.use(moonlight.alpha(0.7));
    c.fill();
    for (auto [dx, dy] : { std::array { -36.0, 2.0 }, { -6.0, 17.0 }, { 36.0, 13.0 } }) { // water lilies
        c.ellipse(x + dx, y + dy, 13, 6);
        c.use(leaves);
        c.fill();
        halo(c, x + dx, y + dy - 4, 16, 0.6);
        c.star(x + dx, y + dy - 4, 7, 7, 0.55);
        c.use(blossom.lighter(0.3));
        c.fill();
    }
}

}

void paintHall(Canvas& c, const Look& look)
{
    // All painters share one signature, so a new kind needs only a function and an entry here,
    // besides its mention in the message below. The one colour means something else to each: roof
    // tiles for the shrine and the garden, blossoms for the tree, and cloth for the stall and the
    // ring.
    static const std::map<std::string, void (*)(const Builder&, const Tone&)> kinds { { "shrine", shrine },
        { "tree", wishingTree }, { "stall", stall }, { "garden", garden }, { "ring", ring } };
    auto kind = kinds.find(look.option("kind", "shrine"));
    if (kind == kinds.end())
        look.row.fail("a hall is of the kind shrine, tree, stall, garden or ring");
    kind->second(Builder(c, look), look.tone(0, lacquer));
}

// The picture has 640 x 960 points. The first colour is that of the upper sky, and the second that of the horizon.
void paintTerraces(Canvas& c, const Look& look)
{
    constexpr double kWallTop = 530, kWallFoot = 570;
    auto high = look.tone(0, tones::night), low = look.tone(1, candle);
    auto lawn = leaves.mix(high, 0.45), slabs = stone.mix(low, 0.3).mix(high, 0.2);
    Dice dice(look.seed);

    sky(c, dice, high, low);
    // The pines stand at 424 to 434, and the hill painted next begins at about 424 and hides their
    // feet.
    for (double x = 4; x < 640; x += dice.between(18, 44))
        pine(c, x, dice.between(424, 434), dice.between(36, 62), lawn.darker(0.45));
    hill(c, 424, 4, 1.2, 5, lawn.mix(candle, 0.25), lawn.darker(0.2));
    // The path widens from 68 points to 104, which is the width of the topmost stair, so the two
    // join at the wall's upper edge.
    c.polygon({ 286, 440, 354, 440, 372, kWallTop, 268, kWallTop });
    c.use(slabs.lighter(0.3));
    c.fill();

    c.box(0, kWallFoot, 640, 960 - kWallFoot, 0);
    c.use(slabs.darker(0.35));
    c.fill();
    paving(c, dice, kWallFoot, 960, 14, slabs.darker(0.12));
    wallAndStairs(c, dice, kWallTop, kWallFoot, slabs);
    halo(c, 320, 620, 190, 0.3);
    pond(c, 320, 676, high.mix({ 0.2, 0.6, 0.75 }, 0.55));
    // Darkens the lower part of the picture gradually from 660 on. Both ends of the gradient are
    // dark and differ mainly in alpha, so the ground above isn't tinted. It has to come last, as
    // it lies over everything.
    c.down(660, 900, { { 0, high.darker(0.6).alpha(0) }, { 1, high.darker(0.7).alpha(0.85) } });
    cairo_paint(c.cr());
}

}
