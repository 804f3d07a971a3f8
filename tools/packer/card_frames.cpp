// Paints the background and the frame of the cards that players collect. The card's rank sets the time of day and the
// metal of the frame. Rank 1 has a misty morning and iron, and rank 5 has a night with lanterns and gold.
#include "tools/packer/look.h"

#include <cmath>

namespace pack {

namespace {

// Paints a card in two parts that share the same measures: paintCardBack does the sky, moon and
// hills, and paintCardRim does the foot, the bands and the ornaments. Both read a CardLook, whose
// rank sets strengths and sizes and adds details at certain steps. The helpers add a path to the
// canvas, choose a paint, and then fill or stroke it. Later shapes cover earlier ones, so the
// order of the calls is part of the design. paintAura stands apart and paints a blurred box.
constexpr double kCardCorner = 20, kCardRim = 12, kCardFoot = 66;

// The rank is 1 if the look gives none, and a fraction is cut off. Both tones fall back to gold.
struct CardLook {
    explicit CardLook(const Look& look)
        : rank(int(look.number("rank", 1)))
        , tone(look.tone(0, tones::gold))
        , metal(look.tone(1, tones::gold))
    {
    }
    int rank;
    Tone tone, metal;
};

void useMetal(const Canvas& c, const Tone& metal, double top, double bottom)
{
    c.down(top, bottom,
        { { 0, metal.lighter(0.75) }, { 0.22, metal }, { 0.45, metal.darker(0.25) }, { 0.6, metal.lighter(0.5) },
            { 0.8, metal }, { 1, metal.darker(0.3) } });
}

// Fills the current path so that it looks like metal.
void castInMetal(const Canvas& c, const Tone& metal, double top, double bottom)
{
    // The outline is centred on the path, so the fill that follows covers its inner half and 1.25
    // stays visible outside.
    c.use(metal.darker(0.75));
    c.strokeKeep(2.5);
    c.down(top, bottom, { { 0, metal.lighter(0.7) }, { 0.55, metal }, { 1, metal.darker(0.25) } });
    c.fill();
}

// Runs `paint` twice, the second time with x turned into width - x, so in a picture 200 wide a gem
// at 11 appears again at 189. `paint` must leave no path behind, because cairo_restore doesn't
// bring back an earlier path.
void mirrored(const Canvas& c, const std::function<void()>& paint)
{
    paint();
    cairo_save(c.cr());
    cairo_translate(c.cr(), c.width, 0);
    cairo_scale(c.cr(), -1, 1);
    paint();
    cairo_restore(c.cr());
}

// Both control points of a hill lie at `peak`, and such a curve rises three quarters of the way to
// them. With a height of 70 and a throw of 1, the top is 52.5 above y.
void hillsBehindFigure(const Canvas& c, Dice& dice, double y, double height, const Tone& tone)
{
    cairo_move_to(c.cr(), -30, c.height);
    cairo_line_to(c.cr(), -30, y);
    for (double x = -30; x < c.width;) {
        double step = dice.between(56, 92), peak = y - height * dice.between(0.6, 1.3);
        cairo_curve_to(c.cr(), x + step * 0.3, peak, x + step * 0.6, peak, x + step, y);
        x += step;
    }
    // The last hill ends at or beyond the right edge, and the fill closes the shape along the
    // bottom.
    cairo_line_to(c.cr(), c.width, c.height);
    c.down(y - height, y + 60, { { 0, tone }, { 1, tone.lighter(0.25) } });
    c.fill();
}

void skyLantern(const Canvas& c, double x, double y, double size)
{
    // The glow ends with an alpha of 0, so painting the whole clipped area changes nothing outside
    // its radius.
    c.around(x, y, size * 2.6, { { 0, tones::gold.alpha(0.6) }, { 1, tones::gold.alpha(0) } });
    cairo_paint(c.cr());
    c.box(x - size * 0.7, y - size, size * 1.4, size * 2, size * 0.5);
    c.down(y - size, y + size, { { 0, Tone { 0.95, 0.45, 0.2 } }, { 1, tones::cream } });
    c.fill();
}

void cardGem(const Canvas& c, const CardLook& card, double x, double y, double size)
{
    c.polygon({ x, y - size, x + size, y, x, y + size, x - size, y });
    castInMetal(c, card.metal, y - size, y + size);
    // With a size of 10 the stone reaches 6.2 from the middle, which leaves 3.8 of metal at each
    // tip.
    double stone = size * 0.62;
    c.polygon({ x, y - stone, x + stone, y, x, y + stone, x - stone, y });
    c.around(x - stone * 0.3, y - stone * 0.3, stone * 1.3,
        { { 0, card.tone.lighter(0.85) }, { 0.4, card.tone }, { 1, card.tone.darker(0.5) } });
    c.fill();
}

// Draws an ornament in the upper left corner: a line that turns at right angles, as on old window frames.
void cardFret(const Canvas& c, const CardLook& card)
{
    // The arms grow with the rank: `reach` is 54 at rank 2 and 84 at rank 5. The path must be
    // empty here, since the first cairo_line_to then acts as a move.
    double a = kCardRim + 7, reach = 34 + card.rank * 10;
    for (auto [x, y] : { std::pair { a, a + reach }, { a, a + 12 }, { a + 20, a + 12 }, { a + 20, a + 20 },
             { a + 12, a + 20 }, { a + 12, a }, { a + reach, a } })
        cairo_line_to(c.cr(), x, y);
    c.use(card.metal.lighter(0.4).alpha(0.85));
    c.stroke(1.8);
}

// Draws feathers that spread to the left from a point.
void cardWing(const Canvas& c, const CardLook& card, double x, double y, int feathers, double length, double lift)
{
    for (int i = feathers - 1; i >= 0; --i) {
        // The longest feather comes first and is raised least, and shorter ones lie on top. Three
        // feathers with length 85 and lift 5 reach 85, 64.6 and 44.2. With more than five feathers
        // the shortest would get a negative reach and point to the right.
        double reach = length * (1 - 0.24 * (feathers - 1 - i)), tip = y - lift * (feathers - i) / feathers;
        cairo_move_to(c.cr(), x, y - 6);
        cairo_curve_to(c.cr(), x - reach * 0.4, y - 8, x - reach * 0.7, tip + 4, x - reach, tip - 4);
        cairo_curve_to(c.cr(), x - reach * 0.85, tip + 12, x - reach * 0.4, y + 8, x, y + 6);
        cairo_close_path(c.cr());
        castInMetal(c, card.metal, tip - 4, y + 8);
    }
}

// Adds an open line from left to right, which cardFoot either extends to the bottom corners for
// filling or strokes as it is.
void footEdge(const Canvas& c)
{
    double w = c.width, top = c.height - kCardFoot;
    cairo_move_to(c.cr(), 4, top - 14);
    cairo_curve_to(c.cr(), w * 0.12, top + 4, w * 0.25, top + 4, w / 2, top + 4);
    cairo_curve_to(c.cr(), w * 0.75, top + 4, w * 0.88, top + 4, w - 4, top - 14);
}

void cardFoot(const Canvas& c, const CardLook& card)
{
    double w = c.width, h = c.height, top = h - kCardFoot;
    c.box(3, 3, w - 6, h - 6, kCardCorner - 3);
    c.within([&] {
        footEdge(c);
        cairo_line_to(c.cr(), w, h);
        cairo_line_to(c.cr(), 0, h);
        c.shadow(10, 0, -5, tones::night.alpha(0.6));
        c.down(top, h, { { 0, card.tone.darker(0.35) }, { 1, card.tone.darker(0.75) } });
        // The path is kept because it also clips the waves.
        c.fillKeep();
        c.within([&] { // waves
            for (int row = 0; row < 6; ++row)
                for (double x = row % 2 * 14 - 2; x < w + 14; x += 28) {
                    // Without a new sub-path, cairo_arc would join each wave to the one before
                    // with a straight line.
                    cairo_new_sub_path(c.cr());
                    cairo_arc(c.cr(), x, top + 6 + row * 13, 13, -2.9, -0.24);
                }
            c.use(card.metal.alpha(0.2));
            c.stroke(1.2);
        });
        // The edge is traced again without the bottom corners, so that the strokes follow just the
        // upper edge. The metal line of 4 leaves 1.5 of the dark line of 7 on either side.
        footEdge(c);
        c.use(card.metal.darker(0.75));
        c.strokeKeep(7);
        c.down(top - 14, top + 7, { { 0, card.metal }, { 1, card.metal.lighter(0.5) } });
        c.stroke(4);
    });
}

}

void paintCardBack(Canvas& c, const Look& look)
{
    const CardLook card(look);
    Dice dice(look.seed);
    double w = c.width, h = c.height, night = 0.1 + card.rank * 0.13;
    c.box(4, 4, w - 8, h - 8, kCardCorner - 4);
    c.down(
        0, h * 0.8, { { 0, card.tone.darker(night) }, { 0.5, card.tone.darker(0.05) }, { 1, card.tone.lighter(0.7) } });
    c.fillKeep();
    c.within([&] {
        // Ranks 1 and 2 have no stars, as the count isn't above 0; rank 3 has 26 and rank 5 has
        // 78. The hills use the same dice afterwards, so changing the number of throws here also
        // changes the hills.
        for (int i = 0; i < (card.rank - 2) * 26; ++i) {
            c.circle(dice.between(0, w), dice.between(0, h * 0.5), dice.between(0.5, 1.5));
            c.use(tones::cream.alpha(dice.between(0.3, 0.9)));
            c.fill();
        }
        // The moon stands behind the head.
        double x = w / 2, y = h * 0.36, r = w * 0.34;
        c.around(x, y, r * 1.5, { { 0.5, tones::cream.alpha(card.rank * 0.1) }, { 1, tones::cream.alpha(0) } });
        cairo_paint(c.cr());
        c.circle(x, y, r);
        c.down(y - r, y + r,
            { { 0, card.tone.lighter(0.92).alpha(0.3 + card.rank * 0.13) }, { 1, card.tone.lighter(0.5).alpha(0.4) } });
        c.fill();
        // Rank 3 gets one ring and rank 5 gets three, each fainter than the one inside it.
        for (int ring = 1; ring < card.rank - 1; ++ring) {
            c.circle(x, y, r + ring * 7);
            c.use(card.metal.lighter(0.5).alpha(0.7 / ring));
            c.stroke(1.4);
        }
        hillsBehindFigure(c, dice, h * 0.6, 70, card.tone.darker(0.2).alpha(0.7));
        hillsBehindFigure(c, dice, h * 0.72, 50, card.tone.darker(0.5));
        if (card.rank >= 4)
            for (auto [across, down, size] : { std::tuple { 0.1, 0.3, 6.0 }, { 0.88, 0.2, 7.0 }, { 0.91, 0.4, 5.0 },
                     { 0.13, 0.46, 4.0 }, { 0.76, 0.11, 3.5 } })
                skyLantern(c, w * across, h * down, size);
    });
}

void paintCardRim(Canvas& c, const Look& look)
{
    const CardLook card(look);
    double w = c.width, h = c.height;
    // Strokes the band from `inset` to `inset + thick` with the paint chosen beforehand. A stroke
    // is centred on its path, so band(4.4, 4.2) runs along 6.5 and covers 4.4 to 8.6. The smaller
    // corner radius keeps the bands parallel.
    auto band = [&](double inset, double thick) {
        double middle = inset + thick / 2;
        c.box(middle, middle, w - 2 * middle, h - 2 * middle, kCardCorner - middle);
        c.stroke(thick);
    };
    if (card.rank >= 2)
        mirrored(c, [&] { cardFret(c, card); });
    cardFoot(c, card);
    c.use(card.metal.darker(0.8));
    band(0, kCardRim + 1);
    useMetal(c, card.metal, 0, h);
    // Covers 1.2 to 11.8 of the dark band, which is 13 wide, so a dark line of 1.2 remains on both
    // sides.
    band(1.2, kCardRim - 1.4);
    c.down(0, h, { { 0, card.tone.lighter(0.15) }, { 1, card.tone.darker(0.35) } });
    band(4.4, 4.2);
    if (card.rank >= 4)
        mirrored(c, [&] {
            cardWing(c, card, w / 2 - 6, 13, card.rank - 2, card.rank * 17, 5);
            cardWing(c, card, w / 2 - 62, h - 30, card.rank - 2, 66, 26);
            cardGem(c, card, 11, h / 2, 10);
        });
    if (card.rank >= 3) {
        // Comes after the wings so that the gem covers the place where their feathers meet.
        cardGem(c, card, w / 2, 15, 5 + card.rank * 1.8);
        mirrored(c, [&] { cardGem(c, card, 15, h - 15, 12); });
    }
}

// Paints a glow around a box. `reach` is the distance from the box to the edges of the picture.
void paintAura(Canvas& c, const Look& look)
{
    double reach = look.number("reach", 24);
    // The box extends 0.3 * reach beyond the one it surrounds. With a reach of 24 it starts at
    // 16.8, and the blur of 12 softens it towards the edges.
    c.box(reach * 0.7, reach * 0.7, c.width - reach * 1.4, c.height - reach * 1.4, reach);
    c.use(look.tone(0, {}));
    c.fill();
    c.blur(reach * 0.5);
}

}
