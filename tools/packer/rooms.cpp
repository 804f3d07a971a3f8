// Paints backgrounds for stories: a room by lantern light, the paper behind speeches, and the bubble that shows a
// speaker's mood.
#include "tools/packer/motifs.h"

#include <algorithm>

namespace pack {

namespace {

// The outline is drawn first and the fill then covers its inner half, so 1.5 of the 3 points
// remain visible around the wood.
void beam(const Canvas& c, double x, double y, double w, double h, const Tone& wood)
{
    c.box(x, y, w, h, 3);
    c.use(wood.darker(0.65));
    c.strokeKeep(3);
    c.down(y, y + h, { { 0, wood.lighter(0.14) }, { 1, wood.darker(0.25) } });
    c.fill();
}

void lattice(const Canvas& c, double x, double y, double w, double h, const Tone& wood, const Tone& paper)
{
    c.box(x, y, w, h, 0);
    c.down(y, y + h, { { 0, paper.lighter(0.3) }, { 1, paper.darker(0.2) } });
    c.fill();
    // Bars are centred on their lines, so the outer ones stand out by 2.5. The extra 1 in the
    // limit keeps the last bar when the repeated additions end slightly above x + w. With w = 120,
    // bars stand at 0, 40, 80 and 120.
    for (double at = x; at <= x + w + 1; at += w / 3)
        c.box(at - 2.5, y, 5, h, 0);
    for (double at = y; at <= y + h + 1; at += h / 7)
        c.box(x, at - 2.5, w, 5, 0);
    c.use(wood.darker(0.35));
    c.fill();
}

// Paints the view clipped to the circle, and then the frame over its edge. The caller's dice move
// on with each draw, so one more draw in here would also change the jars that `paintRoom` paints
// afterwards.
void moonWindow(const Canvas& c, double x, double y, double r, const Tone& wood, Dice& dice)
{
    const Tone plum { 0.43, 0.29, 0.55 };
    c.circle(x, y, r);
    c.within([&] {
        c.down(y - r, y + r, { { 0, tones::night }, { 0.6, plum }, { 1, plum.mix(candle, 0.5) } });
        cairo_paint(c.cr());
        stars(c, dice, 40, { x - r, y - r, x + r, y + r * 0.1 });
        halo(c, x + r * 0.3, y - r * 0.35, r * 0.8, 0.5);
        c.circle(x + r * 0.3, y - r * 0.35, r * 0.22);
        c.use(tones::cream);
        c.fill();
        hill(c, y + r * 0.35, r * 0.13, dice.between(0, 6), 15, plum.darker(0.35), plum);
        hill(c, y + r * 0.62, r * 0.08, dice.between(0, 6), 11, tones::night.lighter(0.06), tones::night);
        for (double at : { -0.62, -0.42, 0.5 })
            pine(c, x + r * at, y + r * 0.72, r * dice.between(0.4, 0.55), tones::night.darker(0.3));
    });
    // All rings share the radius r + 6, so the widest must come first. What stays visible is 3
    // points of dark wood on both sides, the lighter wood, and a thin gold line in the middle. The
    // ring covers r - 7 to r + 19 and so hides the edge of the view.
    for (auto& [width, tone] :
        { std::pair { 26.0, wood.darker(0.65) }, { 20.0, wood.lighter(0.08) }, { 2.0, tones::gold } }) {
        c.circle(x, y, r + 6);
        c.use(tone);
        c.stroke(width);
    }
}

void jars(const Canvas& c, double from, double to, double foot, Dice& dice)
{
    const Tone glazes[] = { { 0.3, 0.55, 0.5 }, { 0.85, 0.8, 0.68 }, { 0.62, 0.3, 0.22 }, { 0.3, 0.42, 0.62 } };
    // The centres are at least 52 apart and the radii at most 24, so neighbours don't overlap,
    // even with the 2 visible points of their outlines. `to` limits the centres, so the last jar
    // can reach beyond it.
    for (double x = from; x < to; x += dice.between(52, 84)) {
        double r = dice.between(17, 24), tall = r * dice.between(1, 1.4);
        auto glaze = glazes[dice.upTo(std::size(glazes))];
        c.ellipse(x, foot - tall, r, tall);
        // The neck reaches 5 points down into the body, so that both join into one outline.
        c.box(x - r * 0.45, foot - 2 * tall - 7, r * 0.9, 12, 3);
        c.use(glaze.darker(0.7));
        c.strokeKeep(4);
        c.around(x - r * 0.3, foot - tall * 1.4, tall * 1.6, { { 0, glaze.lighter(0.4) }, { 1, glaze.darker(0.4) } });
        c.fill();
    }
}

}

// The room has 720 x 1136 points, of which the middle 640 x 960 are visible on every device.
void paintRoom(Canvas& c, const Look& look)
{
    auto wall = look.tone(0, candle), wood = look.tone(1, tones::bronze), light = look.tone(2, candle);
    constexpr double kRail = 660, kFloor = 860;
    Dice dice(look.seed);

    c.down(100, kRail, { { 0, wall.darker(0.45) }, { 0.5, wall }, { 1, wall.darker(0.2) } });
    cairo_paint(c.cr());
    moonWindow(c, 360, 390, 150, wood, dice);
    // The windows mirror each other around x = 360, since 720 - 18 - 120 = 582. The posts further
    // down do the same with 142 and 548. Keep such pairs in step when moving one.
    for (double x : { 18, 582 })
        lattice(c, x, 230, 120, 350, wood, light);
    // The jars stand on the rail, so they come before the beams that are painted from `kRail`
    // down.
    jars(c, 200, 540, kRail, dice);

    // Wide beams start at -5 and are 730 wide, which puts their outlines at the ends outside the
    // picture.
    beam(c, -5, kRail, 730, kFloor - kRail, wood.darker(0.2));
    // Gives six panels, at x = 12 to 602, with gaps of 14 between them.
    for (double x = 12; x < 720; x += 118)
        beam(c, x, kRail + 44, 104, kFloor - kRail - 70, wood.darker(0.38));
    beam(c, -5, kRail, 730, 22, wood.lighter(0.12));
    beam(c, -5, kFloor, 730, 300, wood.darker(0.15));
    // The gaps between the boards are 66 points at the wall and 130 at the lower edge. The 13
    // lines thus spread out from x = 360, as if seen in perspective.
    for (int board = -6; board <= 6; ++board) {
        cairo_move_to(c.cr(), 360 + board * 66, kFloor);
        cairo_line_to(c.cr(), 360 + board * 130, c.height);
    }
    c.use(wood.darker(0.7).alpha(0.6));
    c.stroke(2.5);

    for (double x : { 142, 548 }) {
        beam(c, x, 0, 30, kFloor + 8, wood.mix(lacquer, 0.45));
        beam(c, x - 6, kFloor - 16, 42, 30, tones::gold.darker(0.3));
    }
    beam(c, -5, -5, 730, 130, wood.darker(0.45));
    beam(c, -5, 122, 730, 34, wood);
    // Darkens the room towards its corners. The first 35% of the radius, 266 points around the
    // middle, stay clear.
    c.around(360, 480, 760, { { 0.35, tones::night.alpha(0) }, { 1, tones::night.darker(0.5).alpha(0.8) } });
    cairo_paint(c.cr());
}

// Paints a sheet of paper in a red frame. The option `top` is the height of the empty space above the frame.
void paintLetter(Canvas& c, const Look& look)
{
    auto paper = look.tone(0, tones::cream), rim = look.tone(1, lacquer);
    double x = 8, y = look.number("top", 4), w = c.width - 2 * x, h = c.height - y - 10, r = look.number("round", 20);
    // Sets the sheet's outline, moved inwards by `by` on each side. The corner radius shrinks by
    // the same amount, down to 3, so a border keeps its width around the corners.
    auto inset = [&](double by) { c.box(x + by, y + by, w - 2 * by, h - 2 * by, std::max(r - by, 3.0)); };
    double thick = look.number("thick", 7);
    inset(0);
    c.shadow(6, 0, 3, { 0.03, 0.02, 0.1, 0.6 });
    c.down(y, y + h, { { 0, rim.darker(0.15) }, { 1, rim.darker(0.5) } });
    c.fill();
    // Each layer covers the middle of the one before. With the default thickness of 7, 5 points of
    // red and 2 of gold remain visible around the paper.
    inset(thick - 2);
    c.down(y, y + h, { { 0, tones::gold.lighter(0.4) }, { 1, tones::gold.darker(0.15) } });
    c.fill();
    inset(thick);
    c.down(y, y + h, { { 0, paper.lighter(0.55) }, { 1, paper.darker(0.03) } });
    c.fillKeep();
    c.within([&] {
        // Low sheets stay plain. The return leaves only this lambda. With the default `top`, h is
        // the picture's height less 14, so the hills start at a height of 134.
        if (h < 120)
            return;
        // A watermark of hills
        hill(c, y + h * 0.8, h * 0.06, 2.2, 9, tones::bronze.alpha(0.07), tones::bronze.alpha(0.02));
        hill(c, y + h * 0.9, h * 0.04, 0.4, 13, tones::bronze.alpha(0.08), tones::bronze.alpha(0.04));
        inset(thick + 6);
        c.use(tones::bronze.alpha(0.3));
        c.stroke(1);
    });
}

// Paints an empty speech bubble whose tail points down to the left. The game mirrors the bubble for speakers on the
// right, so the symbol in the bubble is a separate picture.
void paintBubble(Canvas& c, const Look& look)
{
    // All measures follow the width, and the tail ends at 0.94 s, so the picture has to be nearly
    // as high as it is wide.
    double s = c.width;
    c.circle(s * 0.5, s * 0.47, s * 0.42);
    c.polygon({ s * 0.2, s * 0.7, s * 0.36, s * 0.84, s * 0.07, s * 0.94 });
    c.use(tones::bronze.darker(0.3));
    // The circle and the tail are one path. Filling it after the stroke hides the lines where they
    // cross, so they look like one shape with 3 points of outline.
    c.strokeKeep(6);
    c.down(0, s, { { 0, look.tone(0, tones::cream).lighter(0.8) }, { 1, look.tone(0, tones::cream) } });
    c.fill();
}

}
