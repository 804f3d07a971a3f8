// Paints lights and small flying things. Most are white, because the particles that use these pictures have their own
// colours.
#include "tools/packer/look.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace pack {

using std::numbers::pi;

namespace {

// The circle has half the width as its radius and is then squeezed to the canvas's height, so it
// becomes an ellipse that fades out exactly at the edges. A canvas of 200 x 100 gives a radius of
// 100 and a vertical scale of 0.5.
void glow(Canvas& c, const Look& look)
{
    auto tone = look.tone(0, {});
    double x = c.width / 2.0, y = c.height / 2.0;
    cairo_translate(c.cr(), x, y);
    cairo_scale(c.cr(), 1, y / x);
    c.around(0, 0, x,
        { { 0, tone.lighter(0.7) }, { 0.12, tone.lighter(0.4).alpha(0.85) }, { 0.35, tone.alpha(0.4) },
            { 0.65, tone.alpha(0.1) }, { 1, tone.alpha(0) } });
    cairo_paint(c.cr());
}

void spark(Canvas& c, const Look& look)
{
    auto tone = look.tone(0, tones::gold);
    double x = c.width / 2.0, y = c.height / 2.0, r = std::min(x, y);
    // The soft glow comes first, so that the star lies on it.
    c.around(x, y, r * 0.7, { { 0, tone.alpha(0.7) }, { 1, tone.alpha(0) } });
    cairo_paint(c.cr());
    c.star(x, y, r * 0.98, int(look.number("points", 4)), 0.16);
    c.around(x, y, r, { { 0, Tone { 1, 1, 1 } }, { 0.4, tone.lighter(0.6) }, { 1, tone.alpha(0.1) } });
    c.fill();
}

void rays(Canvas& c, const Look& look)
{
    auto tone = look.tone(0, tones::gold);
    double x = c.width / 2.0, y = c.height / 2.0, r = std::min(x, y);
    int count = int(look.number("count", 12));
    for (int i = 0; i < count; ++i) {
        // Wide and narrow rays alternate. With 12 rays, each has a slot of 30 degrees and fills
        // 16.5 or 10.5 of them, which leaves gaps between them.
        double a = 2 * pi * i / count, half = pi / count * (i % 2 ? 0.35 : 0.55);
        c.polygon({ x, y, x + r * std::cos(a - half), y + r * std::sin(a - half), x + r * std::cos(a + half),
            y + r * std::sin(a + half) });
    }
    // The rays are one path with one fill, so they don't add up in the middle. The colour ends at
    // 0.97 of the radius, which hides the straight outer ends of the default 12 rays.
    c.around(x, y, r, { { 0, tone.lighter(0.6) }, { 0.3, tone.alpha(0.7) }, { 0.97, tone.alpha(0) } });
    c.fill();
}

void ring(Canvas& c, const Look& look)
{
    auto tone = look.tone(0, tones::gold);
    double x = c.width / 2.0, y = c.height / 2.0, r = std::min(x, y), t = look.number("thick", r * 0.12);
    cairo_translate(c.cr(), x, y);
    // Stretches everything that follows, including the line, to the canvas's shape. On a square
    // canvas, it changes nothing.
    cairo_scale(c.cr(), x / r, y / r);
    c.around(
        0, 0, r, { { 0, tone.alpha(0) }, { 0.7, tone.alpha(0) }, { 0.86, tone.alpha(0.6) }, { 1, tone.alpha(0) } });
    cairo_paint(c.cr());
    // The thin bright line runs where the soft ring is strongest.
    c.circle(0, 0, r * 0.86);
    c.use(tone.lighter(0.6));
    c.stroke(t * 0.5);
}

void petal(Canvas& c, const Look& look)
{
    auto tone = look.tone(0, { 0.95, 0.6, 0.7 });
    double w = c.width, h = c.height;
    cairo_move_to(c.cr(), w / 2, h * 0.96);
    cairo_curve_to(c.cr(), w * 0.02, h * 0.7, w * 0.1, h * 0.12, w * 0.42, h * 0.05);
    // These two lines cut the notch into the petal's upper end.
    cairo_line_to(c.cr(), w / 2, h * 0.16);
    cairo_line_to(c.cr(), w * 0.58, h * 0.05);
    cairo_curve_to(c.cr(), w * 0.9, h * 0.12, w * 0.98, h * 0.7, w / 2, h * 0.96);
    c.down(0, h, { { 0, tone.lighter(0.6) }, { 1, tone } });
    c.fill();
}

void smoke(Canvas& c, const Look& look)
{
    auto tone = look.tone(0, { 0.9, 0.9, 0.95 });
    Dice dice(look.seed);
    double s = std::min(c.width, c.height);
    for (int i = 0; i < 14; ++i) {
        // A puff's distance and radius add up to at most half of the shorter side, so no puff is
        // cut off at the edge.
        double a = dice.between(0, 2 * pi), d = dice.between(0, 0.26) * s, r = dice.between(0.1, 0.24) * s;
        double x = c.width / 2.0 + d * std::cos(a), y = c.height / 2.0 + d * std::sin(a);
        c.around(x, y, r, { { 0, tone.alpha(0.35) }, { 1, tone.alpha(0) } });
        cairo_paint(c.cr());
    }
}

// Paints a shining symbol without a rim.
void gleam(Canvas& c, const Look& look)
{
    auto tone = look.tone(0, {});
    double size = std::min(c.width, c.height) * look.number("scale", 0.66);
    // Two blurred outlines make the halo, the wide one first. The blur affects all that is painted
    // so far, so the sharp symbol has to come after the loop.
    for (double wide : { 0.16, 0.07 }) {
        double halo = wide * look.number("halo", 1);
        c.glyph(look.sources.iconFont, look.option("symbol", "star"), c.width / 2.0, c.height / 2.0, size);
        c.use(tone.alpha(0.5));
        c.stroke(size * halo);
        c.blur(size * halo * 0.6);
    }
    c.glyph(look.sources.iconFont, look.option("symbol", "star"), c.width / 2.0, c.height / 2.0, size);
    c.use(tone);
    c.fill();
}

// Paints something that flies to the right, with a tail.
void streak(Canvas& c, const Look& look)
{
    auto tone = look.tone(0, {});
    // The head's centre is half a height away from the right edge, so that its round front fits:
    // on a canvas of 200 x 40 it's at 180, and the largest radius is 19. The tail fades to nothing
    // at the left edge.
    double w = c.width, y = c.height / 2.0, head = w - y;
    for (auto [thick, alpha] : { std::pair { 0.95, 0.25 }, { 0.55, 0.5 }, { 0.22, 1.0 } }) {
        double r = y * thick;
        cairo_move_to(c.cr(), 0, y);
        cairo_line_to(c.cr(), head, y - r);
        cairo_arc(c.cr(), head, y, r, -pi / 2, pi / 2);
        cairo_close_path(c.cr());
        c.around(head, y, head, { { 0, tone.alpha(alpha) }, { 0.25, tone.alpha(alpha * 0.6) }, { 1, tone.alpha(0) } });
        c.fill();
    }
}

// Paints a flame.
void flame(Canvas& c, const Look& look)
{
    auto tone = look.tone(0, {});
    double w = c.width, h = c.height, x = w / 2;
    constexpr int kSkins = 12;
    // Paints see-through skins on each other, so the middle becomes the brightest. The size
    // shrinks from 0.92 to 0.37, while the alpha of a skin grows from 0.05 to about 0.25. The
    // lower end rises too, from 0.95 to 0.72 of the height, so the core stays inside the flame.
    for (int skin = 0; skin < kSkins; ++skin) {
        double size = 0.92 - 0.6 * skin / kSkins, half = x * size, bottom = h * (0.56 + 0.42 * size);
        double top = bottom - h * size * 1.02;
        cairo_move_to(c.cr(), x + half * 0.1, top);
        cairo_curve_to(c.cr(), x + half * 0.15, top + h * size * 0.4, x + half, top + h * size * 0.5, x + half * 0.86,
            bottom - h * size * 0.24);
        cairo_curve_to(
            c.cr(), x + half * 0.7, bottom, x - half * 0.7, bottom, x - half * 0.86, bottom - h * size * 0.24);
        cairo_curve_to(
            c.cr(), x - half, top + h * size * 0.55, x - half * 0.2, top + h * size * 0.45, x + half * 0.1, top);
        c.use(tone.alpha(0.05 + 0.22 * skin / kSkins));
        c.fill();
    }
    c.blur(w * 0.03);
}

// Paints a bolt of lightning from top to bottom. The option `frames` says how many different bolts to paint side by
// side, for an animation.
void bolt(Canvas& c, const Look& look)
{
    auto tone = look.tone(0, {});
    int frames = int(look.number("frames", 1));
    double w = double(c.width) / frames, h = c.height;
    auto trace = [&] {
        // Each call starts again with the same seed, so the halos and the sharp line follow the
        // same zigzag. A Dice shared between the calls would give three different bolts.
        Dice dice(look.seed);
        for (int frame = 0; frame < frames; ++frame) {
            double x = 0.5;
            for (double y = 0; y < 1; y += dice.between(0.03, 0.1)) {
                cairo_line_to(c.cr(), (frame + x) * w, y * h);
                // Stays in the middle half of the frame, which leaves room for the halo beside it.
                x = std::clamp(x + dice.between(-0.22, 0.22), 0.25, 0.75);
            }
            cairo_line_to(c.cr(), (frame + 0.5) * w, h);
            // Without this, a line would join the lower end of this bolt to the top of the next
            // one.
            cairo_new_sub_path(c.cr());
        }
    };
    // Both halos are blurred before the sharp line is drawn, which therefore stays crisp.
    for (auto [thick, halo] : { std::pair { 0.16, 0.09 }, { 0.07, 0.03 } }) {
        trace();
        c.use(tone.alpha(0.7));
        c.stroke(thick * w);
        c.blur(halo * w);
    }
    trace();
    c.use(tone);
    c.stroke(0.035 * w);
}

// Paints the trail of a blade: a crescent that opens to the left.
void slash(Canvas& c, const Look& look)
{
    auto tone = look.tone(0, {});
    double r = std::min(c.width, c.height) / 2.0, x = c.width / 2.0, y = c.height / 2.0, half = pi * 0.43;
    double endX = x + r * 0.96 * std::cos(half), endY = r * 0.96 * std::sin(half);
    constexpr int kSkins = 16; // layers that become thinner towards the crescent's edge
    for (int skin = 0; skin < kSkins; ++skin) {
        double inside = x + r * (0.62 + 0.33 * skin / kSkins); // x of the layer's inner edge, halfway up
        // Halfway, this kind of curve has gone three quarters of the way to its control points.
        // Placing them 4/3 as far away makes it pass through `inside`.
        double bend = endX + (inside - endX) * 4 / 3;
        // All layers share this outer arc, so the alphas add up towards it and fade towards the
        // inner side.
        cairo_arc(c.cr(), x, y, r * 0.96, -half, half);
        cairo_curve_to(c.cr(), bend, y + endY * 0.5, bend, y - endY * 0.5, endX, y - endY);
        cairo_close_path(c.cr());
        c.use(tone.alpha(0.04 + 0.2 * skin / kSkins));
        c.fill();
    }
}

// Paints a piece of rock with a light and a dark side.
void shard(Canvas& c, const Look& look)
{
    auto tone = look.tone(0, { 0.85, 0.85, 0.85 });
    Dice dice(look.seed);
    double x = c.width / 2.0, y = c.height / 2.0, r = std::min(x, y) * 0.94;
    std::vector<std::pair<double, double>> corners;
    for (int i = 0; i < 7; ++i) {
        // A corner moves by at most 0.3 of its slot, so the corners keep their order around the
        // middle and the outline doesn't cross itself.
        double a = (i + dice.between(-0.3, 0.3)) * 2 * pi / 7, far = r * dice.between(0.65, 1);
        corners.emplace_back(x + far * std::cos(a), y + far * std::sin(a));
    }
    double midX = x + r * dice.between(-0.2, 0.2), midY = y + r * dice.between(-0.3, 0);
    for (size_t i = 0; i < corners.size(); ++i) {
        auto [ax, ay] = corners[i];
        auto [bx, by] = corners[(i + 1) % corners.size()];
        // The light comes from above. A side whose corners are on average 0.6 r above the middle
        // point gets 0.9, and one as far below gets 0.1.
        double light = std::clamp(0.5 - (ay + by - 2 * midY) / (3 * r), 0.0, 1.0);
        c.polygon({ midX, midY, ax, ay, bx, by });
        c.use(tone.darker(0.55 * (1 - light)).lighter(0.5 * light));
        // The thin stroke in the side's own colour closes the fine seams between neighbouring
        // triangles.
        c.strokeKeep(0.7);
        c.fill();
    }
}

const std::map<std::string, Painter> lights { { "bolt", bolt }, { "brush", paintBrush }, { "cracks", paintCracks },
    { "rush", paintRush }, { "flame", flame }, { "gleam", gleam }, { "glow", glow }, { "petal", petal },
    { "rays", rays }, { "ring", ring }, { "shard", shard }, { "slash", slash }, { "smoke", smoke }, { "spark", spark },
    { "streak", streak } };

}

// Returns null for an unknown shape, so callers have to check before they paint.
Painter findLight(const std::string& shape)
{
    auto found = lights.find(shape);
    return found == lights.end() ? nullptr : found->second;
}

}
