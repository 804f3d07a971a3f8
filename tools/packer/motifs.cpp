/*
 * Draws the things that landscapes share, from the glow of a candle to hills, stars and trees.
 * Each function builds a path on the canvas, sets a colour or a gradient, and fills or strokes the
 * path. Only lantern() changes the coordinates, and it restores them before it returns. stars()
 * and meadow() take their numbers from the caller's Dice, so other calls on the same Dice before
 * them change what they draw.
 */
#include "tools/packer/motifs.h"

#include <cmath>

namespace pack {

void halo(const Canvas& c, double x, double y, double r, double strength)
{
    // The light falls to half its strength at a quarter of the radius and to nothing at the rim,
    // so the circle shows no edge.
    c.around(x, y, r,
        { { 0, candle.lighter(0.3).alpha(strength) }, { 0.25, candle.alpha(strength * 0.5) }, { 1, candle.alpha(0) } });
    c.circle(x, y, r);
    c.fill();
}

void lantern(const Canvas& c, double hookX, double hookY, double size, const Tone& paper)
{
    auto* cr = c.cr();
    cairo_save(cr);
    // From here on the hook is at (0, 0) and one unit is `size`. The body reaches from 0.24 to 1.2
    // and the tassel to 1.72, so a lantern of size 100 hangs about 172 below its hook.
    cairo_translate(cr, hookX, hookY);
    cairo_scale(cr, size, size);
    for (double x : { -0.05, 0.0, 0.05 }) { // the tassel
        cairo_move_to(cr, 0, 1.3);
        cairo_line_to(cr, x, 1.72);
        c.use(tones::gold.darker(0.15));
        c.stroke(0.035);
    }
    c.ellipse(0, 0.72, 0.56, 0.48);
    c.use(paper.darker(0.6));
    c.strokeKeep(0.05);
    c.around(0, 0.78, 0.62,
        { { 0, candle.lighter(0.75) }, { 0.35, candle.mix(paper, 0.2) }, { 0.75, paper.lighter(0.12) },
            { 1, paper.darker(0.2) } });
    c.fill();
    for (double x : { 0.2, 0.4 }) { // ribs
        c.ellipse(0, 0.72, x, 0.48);
        c.use(paper.darker(0.45).alpha(0.45));
        c.stroke(0.022);
    }
    for (double y : { 0.2, 1.16 }) {
        c.box(-0.24, y, 0.48, 0.12, 0.03);
        c.use(tones::bronze.darker(0.4));
        c.strokeKeep(0.04);
        c.down(y, y + 0.12, { { 0, tones::gold.lighter(0.3) }, { 1, tones::gold.darker(0.3) } });
        c.fill();
    }
    cairo_move_to(cr, 0, 0);
    cairo_line_to(cr, 0, 0.2);
    c.use(tones::bronze.darker(0.3));
    c.stroke(0.04);
    cairo_restore(cr);
}

void hill(const Canvas& c, double base, double tall, double phase, double pace, const Tone& top, const Tone& bottom)
{
    double w = c.width, h = c.height;
    cairo_move_to(c.cr(), 0, h);
    // Goes one step beyond the width, so that the line reaches the right edge even if the width
    // isn't a multiple of 4. A width of 10 gives points at 0, 4, 8 and 12.
    for (double x = 0; x <= w + 4; x += 4)
        cairo_line_to(c.cr(), x,
            base - tall * (std::sin(x / w * pace + phase) + 0.35 * std::sin(x / w * pace * 2.3 + phase * 2)));
    cairo_line_to(c.cr(), w, h);
    c.down(base - tall, base + h * 0.2, { { 0, top }, { 1, bottom } });
    c.fill();
}

void cloud(const Canvas& c, double x, double y, double s, const Tone& tone)
{
    // The three boxes overlap but are filled as one path, so a translucent tone doesn't get darker
    // where they meet.
    cairo_new_path(c.cr());
    c.box(x - s, y, s * 2, s * 0.16, s * 0.08);
    c.box(x - s * 0.55, y - s * 0.13, s * 1.25, s * 0.17, s * 0.08);
    c.box(x - s * 0.2, y - s * 0.26, s * 0.62, s * 0.17, s * 0.08);
    c.use(tone);
    c.fill();
}

void stars(const Canvas& c, Dice& dice, int count, const Patch& sky)
{
    for (int i = 0; i < count; ++i) {
        c.circle(dice.between(sky.left, sky.right), dice.between(sky.top, sky.bottom), dice.between(0.5, 1.7));
        c.use({ 1, 1, 0.92, dice.between(0.15, 0.8) });
        c.fill();
    }
}

void meadow(const Canvas& c, Dice& dice, int tufts, const Patch& ground, const Tone& land, const Tone& flowers)
{
    for (int i = 0; i < tufts; ++i) {
        double x = dice.between(ground.left, ground.right), y = dice.between(ground.top, ground.bottom), size = y / 110;
        for (double lean : { -0.6, 0.0, 0.6 })
            c.polygon({ x - 1.2, y, x + lean * size, y - size, x + 1.2, y });
        c.use(land.darker(0.3).alpha(0.6));
        c.fill();
        // Each third tuft has a flower, and the colours alternate: tuft 0 is cream, tuft 3 has the
        // colour `flowers`, tuft 6 is cream again.
        if (i % 3 != 0)
            continue;
        c.circle(x, y - size, size * 0.32);
        c.use(i % 2 ? flowers : tones::cream);
        c.fill();
    }
}

void pine(const Canvas& c, double x, double y, double s, const Tone& tone)
{
    // Four triangles, each lower and wider than the one before. Half their width grows from 0.1 to
    // 0.265 of the height.
    for (int i = 0; i < 4; ++i)
        c.polygon({ x, y - s + i * s * 0.18, x + s * (0.1 + i * 0.055), y - s * 0.66 + i * s * 0.2,
            x - s * (0.1 + i * 0.055), y - s * 0.66 + i * s * 0.2 });
    c.box(x - s * 0.025, y - s * 0.2, s * 0.05, s * 0.25, 0);
    c.use(tone);
    c.fill();
}

}
