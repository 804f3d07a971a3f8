// Paints the home screen's village at dusk: the ground, and the houses that the scene file places on it.
#include "tools/packer/builder.h"

#include <array>
#include <cmath>

namespace pack {

namespace {

// Paints from back to front, like the other houses, so the order of the calls decides what covers
// what. Heights given to the Builder count upward from the ground, while calls on b.c use the
// canvas's own y, which grows downward; that's why they have negative values in the functions
// below.
void inn(const Builder& b, const Tone& tiles)
{
    b.steps(200);
    b.block(0, 14, 164, 72, plaster);
    for (double x : { -79, -28, 28, 79 })
        b.block(x, 14, 7, 72, lacquer.darker(0.15));
    b.arch(0, 15, 34, 52, lacquer, candle);
    b.block(0, 108, 112, 52, plaster);
    for (double side : { -1, 1 }) {
        b.window(side * 54, 36, 28, 28);
        b.window(side * 37, 126, 20, 20, 10);
        b.block(side * 54, 108, 6, 52, lacquer.darker(0.15));
    }
    // The lower roof has to follow the upper wall: the wall starts at 108, but the roof reaches
    // from 82 to 82 + 34 = 116, and so hides the wall's foot.
    b.roof(0, 82, 228, 34, 124, tiles);
    b.roof(0, 156, 176, 40, 70, tiles);
    b.sign(0, 132, 19);
    for (double x : { -99, 99 })
        b.lamp(x, 84);
}

void forge(const Builder& b, const Tone& tiles)
{
    b.masonry(52, 60, 34, 122, stone.mix(lacquer, 0.35));
    b.block(52, 180, 44, 10, stone.darker(0.2));
    b.steps(204);
    b.masonry(0, 14, 170, 88, stone.mix(plaster, 0.35));
    b.arch(-26, 15, 72, 68, lacquer.darker(0.3), { 1, 0.58, 0.2 });
    halo(b.c, -26, -24, 66, 0.45);
    b.c.polygon({ -56, -46, -4, -46, -4, -38, -17, -33, -17, -24, -8, -15, -44, -15, -35, -24, -35, -33 }); // an anvil
    // The foot and the height repeat the outline above: its lowest points are 15 above the ground,
    // its highest 46, and 46 - 15 = 31. Change them together.
    b.finish(tones::night.lighter(0.12), 15, 31);
    b.window(50, 48, 28, 28);
    b.block(84, 4, 28, 32, timber.lighter(0.2), 7); // a barrel
    for (double y : { 11, 26 })
        b.block(84, y, 29, 2, stone.darker(0.3));
    b.roof(0, 98, 228, 54, 104, tiles);
    b.sign(-14, 124, 21);
    b.lamp(-99, 103);
}

void gate(const Builder& b, const Tone& tiles)
{
    halo(b.c, 0, -62, 70, 0.55);
    b.steps(222);
    for (double side : { -1, 1 }) {
        b.block(side * 68, 92, 62, 11, lacquer);
        b.block(side * 92, 14, 12, 100, lacquer);
        b.block(side * 92, 14, 20, 16, stone, 4);
        b.roof(side * 76, 112, 82, 24, 34, tiles);
        b.lamp(side * 68, 91, 16);
    }
    b.block(0, 118, 112, 12, lacquer);
    b.block(0, 130, 84, 28, tiles.darker(0.35));
    b.block(0, 156, 116, 11, lacquer);
    // A second loop, because these pillars must cover the inner ends of the side beams, at 68 - 31
    // = 37, and cross in front of the lintel. They end at 14 + 152 = 166, where the main roof
    // begins.
    for (double side : { -1, 1 }) {
        b.block(side * 44, 14, 15, 152, lacquer);
        b.block(side * 44, 14, 24, 20, stone, 4);
    }
    b.roof(0, 166, 176, 40, 84, tiles);
    b.sign(0, 139, 23);
}

void pavilion(const Builder& b, const Tone& tiles)
{
    b.c.polygon({ 62, -4, 68, -70, 56, -112, 66, -116, 76, -88, 88, -118, 96, -112, 82, -68, 86, -4 });
    b.finish(timber, 4, 110);
    b.crown({ { 40, 160, 28 }, { 74, 176, 28 }, { 92, 146, 24 }, { 90, 118, 22 }, { 60, 132, 30 } }, blossom);
    // Moves the origin for everything that follows, so the pavilion stands 22 to the left of where
    // the tree's coordinates would put it. Nothing in this function undoes the shift.
    cairo_translate(b.c.cr(), -22, 0);
    b.steps(170);
    halo(b.c, 0, -56, 62, 0.55);
    b.lamp(0, 92, 22);
    for (double side : { -1, 1 }) {
        for (double y : { 22, 36 })
            b.block(side * 42, y, 34, 4, lacquer.darker(0.2));
        for (double x : { 26, 58 })
            b.block(side * x, 14, 8, 84, lacquer);
    }
    b.block(0, 90, 134, 9, lacquer.darker(0.15));
    b.roof(0, 98, 186, 62, 8, tiles);
    b.block(0, 162, 12, 12, tones::gold, 6);
    b.sign(0, 118, 18);
}

void keep(const Builder& b, const Tone& tiles)
{
    b.block(0, 90, 92, 62, plaster);
    for (double x : { -24, 24 })
        b.window(x, 120, 18, 20);
    b.roof(0, 148, 150, 42, 50, tiles);
    // The battlements come before the wall that carries them. They start at 84 and the wall ends
    // at 90, so their lowest 6 points vanish behind it and no gap shows. The towers do the same
    // with 106 and 112.
    for (double x : { -36, -12, 12, 36 })
        b.block(x, 84, 15, 18, stone);
    b.masonry(0, 0, 130, 90, stone);
    for (double side : { -1, 1 }) {
        b.flag(side * 78, 116, side, lacquer);
        for (double x : { 60, 78, 96 })
            b.block(side * x, 106, 12, 18, stone.lighter(0.1));
        b.masonry(side * 78, 0, 48, 112, stone.lighter(0.1));
        b.arch(side * 78, 62, 13, 26, candle, candle);
        b.lamp(side * 40, 56, 14);
    }
    b.arch(0, 1, 46, 58, timber.darker(0.3), candle);
    b.sign(0, 82, 19);
}

}

void paintHouse(Canvas& c, const Look& look)
{
    // A new kind needs a function with this signature, a row here, and its name in the message
    // below. The result of the search is used right after the check, so fail() must not return.
    static const std::map<std::string, void (*)(const Builder&, const Tone&)> kinds { { "inn", inn },
        { "forge", forge }, { "gate", gate }, { "pavilion", pavilion }, { "keep", keep } };
    auto kind = kinds.find(look.option("kind", "inn"));
    if (kind == kinds.end())
        look.row.fail("a house is of the kind inn, forge, gate, pavilion or keep");
    kind->second(Builder(c, look), look.tone(0, { 0.25, 0.4, 0.6 }));
}

// The picture has 640 x 960 points. The lanes lead to the places where the home screen puts its houses.
void paintVillage(Canvas& c, const Look& look)
{
    auto high = look.tone(0, tones::night), low = look.tone(1, candle), land = look.tone(2, { 0.3, 0.5, 0.35 });
    auto* cr = c.cr();
    // One sequence of random numbers serves the stars, pines, meadow and paving stones in turn, so
    // one draw more or less changes everything random that follows.
    Dice dice(look.seed);

    c.down(60, 400, { { 0, high.darker(0.35) }, { 0.4, high }, { 0.78, low }, { 1, candle.lighter(0.3) } });
    cairo_paint(cr);
    stars(c, dice, 50, { 0, 100, 640, 240 });
    halo(c, 320, 345, 300, 0.75);
    hill(c, 345, 34, 4.4, 13, high.mix(low, 0.42), low);
    hill(c, 392, 20, 1.1, 9, high.mix(land, 0.35).mix(low, 0.2), high.mix(land, 0.6));
    // Trees within 50 of the middle are left out, which keeps the far end of the lane clear. The
    // hill that is painted next stands in front of the pines' feet.
    for (double x = 8; x < 640; x += dice.between(14, 34))
        if (std::abs(x - 320) > 50)
            pine(c, x, dice.between(432, 446), dice.between(44, 74), land.mix(high, 0.4).darker(0.3));
    hill(c, 436, 6, 3.2, 5, land.mix(candle, 0.3), land);
    c.down(600, 960, { { 0, high.darker(0.5).alpha(0) }, { 1, high.darker(0.6).alpha(0.7) } });
    cairo_paint(cr);
    meadow(c, dice, 130, { 0, 460, 640, 860 }, land, blossom);

    // The lanes, and the square where they meet
    auto sand = candle.mix(low, 0.4).lighter(0.15);
    // Paints the lanes and the square twice: first 4 points larger on each side in a dark tone,
    // then in sand at their real size, which leaves a border. A stroke grows on both sides, so its
    // width gets 2 * edge: 34, then 26. Finishing one pass before the next keeps borders out of
    // the places where lanes meet.
    for (double edge : { 4, 0 }) {
        if (edge > 0)
            c.use(land.darker(0.35).alpha(0.55));
        else
            c.down(400, 900, { { 0, sand.lighter(0.35) }, { 0.45, sand.darker(0.08) }, { 1, sand.mix(high, 0.55) } });
        cairo_move_to(cr, 312 - edge, 428);
        cairo_curve_to(cr, 270 - edge, 520, 296 - edge, 700, 256 - edge, 960);
        cairo_line_to(cr, 384 + edge, 960);
        cairo_curve_to(cr, 344 + edge, 700, 370 + edge, 520, 328 + edge, 428);
        c.fill();
        c.ellipse(320, 604, 104 + edge, 38 + edge);
        c.fill();
        for (double side : { -1, 1 }) {
            cairo_move_to(cr, 320, 604);
            cairo_curve_to(cr, 320 + side * 130, 600, 320 + side * 210, 560, 320 + side * 220, 490);
            c.stroke(26 + 2 * edge);
            cairo_move_to(cr, 320, 816);
            cairo_curve_to(cr, 320 + side * 90, 820, 320 + side * 170, 816, 320 + side * 180, 766);
            c.stroke(30 + 2 * edge);
        }
    }
    for (double ring : { 0.35, 0.62, 0.88 })
        c.ellipse(320, 604, 104 * ring, 38 * ring);
    c.use(timber.alpha(0.22));
    c.stroke(2);
    for (double y = 664; y < 860; y += 22) { // paving stones
        c.box(320 + dice.between(-30, 8), y, dice.between(16, 26), 8, 4);
        c.use(timber.alpha(0.16));
        c.fill();
    }
    // These come last, because they stand nearest to the viewer and may overlap the meadow and the
    // lanes.
    for (auto [x, foot, height] :
        { std::array { 14.0, 650.0, 120.0 }, { 630.0, 660.0, 130.0 }, { 622.0, 880.0, 100.0 }, { 20.0, 884.0, 96.0 } })
        pine(c, x, foot, height, land.mix(high, 0.35).darker(0.4));
}

}
