/*
 * Draws the parts of which pictures of houses are put together, such as walls, roofs, windows and
 * trees. The constructor moves and scales the canvas, and the parts then turn their upward y into
 * cairo's downward one by negating it. Most solid parts build a path and hand it to finish(),
 * which gives them a common outline and shading. Parts cover what was drawn before them, so a
 * house is drawn from back to front.
 */
#pragma once

#include "tools/packer/motifs.h"

#include <array>
#include <numbers>

// Parts of houses, and the materials that they are made of.
namespace pack {

inline const Tone plaster { 0.98, 0.9, 0.74 }, timber { 0.47, 0.27, 0.17 }, stone { 0.62, 0.62, 0.7 },
    blossom { 0.98, 0.66, 0.74 };

// Draws parts of a house that is 240 points wide. The origin is the middle of its lower edge; x goes right and y goes
// up.
class Builder {
public:
    // Changes the canvas's transformation and doesn't restore it, so later drawing on the canvas
    // also uses these units. Both axes are scaled by the width: at 480 pixels, a unit is 2 pixels.
    // The shadow on the ground comes first, so that the house covers it.
    Builder(const Canvas& canvas, const Look& look)
        : c(canvas)
        , m_look(look)
    {
        cairo_translate(c.cr(), c.width / 2.0, c.height * 0.94);
        cairo_scale(c.cr(), c.width / 240.0, c.width / 240.0);
        c.ellipse(0, -3, 116, 14);
        c.use({ 0.05, 0.05, 0.15, 0.28 });
        c.fill();
    }

    // Draws a block whose middle is at x and whose lower edge is at y.
    void block(double x, double y, double width, double height, const Tone& tone, double round = 1.5) const
    {
        // box() takes the upper left corner. A block with y = 7 and a height of 7 spans -14 to -7
        // on the canvas.
        c.box(x - width / 2, -y - height, width, height, round);
        finish(tone, y, height);
    }

    void masonry(double x, double y, double width, double height, const Tone& tone) const
    {
        block(x, y, width, height, tone);
        // The clip lies 1 unit inside the wall, so the joints don't run over its outline, and
        // bricks that stick out are cut off.
        c.box(x - width / 2 + 1, -y - height + 1, width - 2, height - 2, 0);
        c.within([&] {
            // Courses are 12 high and bricks 22 wide. Odd courses start 11 further left, which
            // staggers the joints.
            for (int row = 0; row * 12 < height; ++row)
                for (double left = x - width / 2 - row % 2 * 11; left < x + width / 2; left += 22)
                    c.box(left, -y - (row + 1) * 12, 22, 12, 2);
            c.use(tone.darker(0.5).alpha(0.4));
            c.stroke(1);
        });
    }

    void steps(double width) const
    {
        block(0, 0, width, 7, stone);
        block(0, 7, width - 18, 7, stone.lighter(0.15));
    }

    // Draws a roof with eaves that curl up at both ends.
    void roof(double x, double y, double width, double height, double ridge, const Tone& tone) const
    {
        auto* cr = c.cr();
        double half = width / 2, top = -y - height, tip = -y - height * 0.36;
        // Both finish() and within() use up the path, so the outline is built twice.
        auto outline = [&] {
            cairo_move_to(cr, x - half, tip);
            cairo_curve_to(
                cr, x - half * 0.72, tip + height * 0.1, x - ridge / 2 - 8, top + height * 0.45, x - ridge / 2, top);
            cairo_line_to(cr, x + ridge / 2, top);
            cairo_curve_to(
                cr, x + ridge / 2 + 8, top + height * 0.45, x + half * 0.72, tip + height * 0.1, x + half, tip);
            cairo_curve_to(cr, x + half * 0.94, -y - 2, x + half * 0.85, -y, x + half * 0.74, -y);
            cairo_line_to(cr, x - half * 0.74, -y);
            cairo_curve_to(cr, x - half * 0.85, -y, x - half * 0.94, -y - 2, x - half, tip);
            cairo_close_path(cr);
        };
        outline();
        finish(tone, y, height);
        outline();
        c.within([&] {
            // Lines are always 9 units apart at the eaves, because half the width times 18 / width
            // is 9, and they draw together towards the ridge.
            for (double along = -1; along <= 1; along += 18 / width) {
                cairo_move_to(cr, x + along * (ridge / 2 + half * 0.25), top);
                cairo_line_to(cr, x + along * half, -y);
            }
            c.use(tone.darker(0.55).alpha(0.45));
            c.stroke(1.4);
        });
        block(x, y - 2, width * 0.76, 4, tones::gold, 2);
        block(x, y + height - 2, ridge + 10, 6, tones::gold, 3);
    }

    // Draws a window with light behind it.
    void window(double x, double y, double width, double height, double round = 2) const
    {
        c.box(x - width / 2, -y - height, width, height, round);
        c.use(timber.darker(0.3));
        // The fill covers the inner half of this stroke, which leaves a frame of 2 units.
        c.strokeKeep(4);
        c.down(-y - height, -y, { { 0, candle.lighter(0.65) }, { 1, candle } });
        c.fill();
        c.box(x - 0.8, -y - height, 1.6, height, 0);
        c.box(x - width / 2, -y - height / 2 - 0.8, width, 1.6, 0);
        c.use(timber);
        c.fill();
        halo(c, x, -y - height / 2, width * 1.2, 0.25);
    }

    void arch(double x, double y, double width, double height, const Tone& inside, const Tone& glow) const
    {
        cairo_new_sub_path(c.cr());
        // The arc runs over the top from left to right. The height should be at least half the
        // width, or the sides would turn back upwards.
        cairo_arc(c.cr(), x, -y - height + width / 2, width / 2, std::numbers::pi, 0);
        cairo_line_to(c.cr(), x + width / 2, -y);
        cairo_line_to(c.cr(), x - width / 2, -y);
        cairo_close_path(c.cr());
        c.use(timber.darker(0.45));
        c.strokeKeep(6);
        // The light is centred on the threshold and fades to `inside` at the distance `height`.
        c.around(x, -y, height, { { 0, glow.lighter(0.7) }, { 0.45, glow }, { 1, inside } });
        c.fill();
    }

    void lamp(double x, double y, double size = 17) const
    {
        halo(c, x, -y + size * 0.7, size * 1.3, 0.5);
        lantern(c, x, -y, size);
    }

    // Draws a round board with the symbol that the picture's option `symbol` names.
    void sign(double x, double y, double radius) const
    {
        // The lower edge is one radius below y, so the board is centred on y. box() limits the
        // rounding to half the side, which makes both blocks circles.
        block(x, y - radius, radius * 2, radius * 2, tones::gold, radius);
        block(x, y - radius + 3, radius * 2 - 6, radius * 2 - 6, tones::night.lighter(0.1), radius);
        c.glyph(m_look.sources.iconFont, m_look.option("symbol", "star"), x, -y, radius * 1.3);
        c.use(tones::gold.lighter(0.5));
        c.fill();
    }

    // A `side` of 1 makes the flag fly to the right and -1 to the left. The shading covers 24 to
    // 45 units above y, the same span as the cloth.
    void flag(double x, double y, double side, const Tone& tone) const
    {
        block(x, y, 3, 46, timber);
        c.polygon({ x, -y - 45, x + side * 30, -y - 40, x + side * 22, -y - 34, x + side * 30, -y - 27, x, -y - 24 });
        finish(tone, y + 24, 21);
    }

    void crown(std::initializer_list<std::array<double, 3>> puffs, const Tone& tone) const // draws the crown of a tree
    {
        // All outlines come before the fills, so the fills hide the lines inside the crown and
        // only its outer edge stays.
        for (auto [x, y, radius] : puffs)
            c.circle(x, -y, radius);
        c.use(tone.darker(0.5));
        c.stroke(3.5);
        for (auto [x, y, radius] : puffs) {
            c.circle(x, -y, radius);
            c.around(x - radius * 0.2, -y - radius * 0.5, radius * 1.6,
                { { 0, tone.lighter(0.55) }, { 1, tone.darker(0.12) } });
            c.fill();
        }
    }

    // Outlines and fills the current path, with a lighter upper part.
    void finish(const Tone& tone, double y, double height) const
    {
        // The stroke goes first, so that the fill hides its inner half and 1.5 units remain
        // outside. `y` and `height` only place the shading; the shape is that of the path.
        c.use(tone.darker(0.7));
        c.strokeKeep(3);
        c.down(-y - height, -y, { { 0, tone.lighter(0.2) }, { 1, tone.darker(0.18) } });
        c.fill();
    }

    const Canvas& c;

private:
    // Held by reference, like the canvas, so both must outlive the builder.
    const Look& m_look;
};

}
