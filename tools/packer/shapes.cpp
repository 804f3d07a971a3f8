// Paints the basic shapes of the game's interface, with soft gradients and thin gold lines.
#include "tools/packer/look.h"
#include "tools/packer/props.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace pack {

using std::numbers::pi;

namespace {

// The colours of a button or tab in one of its three states.
struct Faces {
    Tone top, middle, bottom, rim, text;
    double gloss;
    Faces(const Tone& base, const std::string& state)
    {
        auto tone = state == "disabled" ? Tone { 0.74, 0.76, 0.8 } : state == "pressed" ? base.darker(0.16) : base;
        // Judged by the base colour and not by `tone`, so that a light button keeps its dark
        // letters while it is pressed and its face gets darker.
        bool isLight = base.light() > 0.65 && state != "disabled";
        top = tone.lighter(isLight ? 0.42 : 0.16); // only a little lighter on dark buttons, whose letters are cream
        middle = tone;
        bottom = tone.darker(0.28);
        rim = tone.darker(0.62);
        text = state == "disabled" ? Tone { 0.9, 0.9, 0.92 } : isLight ? tones::ink : tones::cream;
        gloss = isLight ? 0.34 : 0.16;
        // Turns the shading around: the top is now darker than the bottom, which makes the face
        // look pushed in.
        if (state == "pressed") {
            top = tone.darker(0.3);
            bottom = tone.lighter(0.08);
        }
    }
};

Tone rimGold(const std::string& state)
{
    return state == "disabled" ? Tone { 0.72, 0.73, 0.77 } : tones::gold;
}

// Paints a dark outline, a gold rim and the face as nested boxes, each over the one before, then
// the gloss, a symbol and the caption. The symbol and the caption share one centre, so a button
// normally has one or the other.
void button(Canvas& c, const Look& look)
{
    auto state = look.option("state", "normal");
    Faces face(look.tone(0, tones::gold), state);
    // The margin stays empty above and below the button. All heights below count from the moved
    // origin: a picture 60 high with a margin of 5 gives h = 50, corners of 15 and letters of size
    // 21.
    double margin = look.number("margin", 0);
    cairo_translate(c.cr(), 0, margin);
    double w = c.width, h = c.height - 2 * margin, r = look.number("round", std::min(h * 0.3, 18.0));
    // A pressed button moves its rim, face, symbol and caption down by 1, while the outline stays
    // in place.
    double press = state == "pressed" ? 1 : 0;
    c.box(0, 1, w, h - 1, r);
    c.use(face.rim.alpha(0.95));
    c.fill();
    // The outline ends at h and this rim at h - 3, but their tops are just 0.5 apart. The outline
    // is therefore thicker at the bottom, like a shadow. When the button is pressed, 2 remain at
    // the bottom and 1.5 at the top.
    c.box(1.5, 1.5 + press, w - 3, h - 4.5, r - 1);
    c.down(0, h, { { 0, rimGold(state).lighter(0.5) }, { 0.5, rimGold(state) }, { 1, rimGold(state).darker(0.3) } });
    c.fill();
    c.box(3.5, 3.5 + press, w - 7, h - 8.5, r - 2.5);
    c.down(3, h - 4, { { 0, face.top }, { 0.45, face.middle }, { 1, face.bottom } });
    c.fillKeep();
    c.within([&] {
        // A pressed face gets no gloss, since its light part is at the bottom.
        if (state != "pressed") {
            c.box(3.5, 3.5, w - 7, h * 0.42, r - 2.5);
            c.down(3, h * 0.46, { { 0, Tone { 1, 1, 1, face.gloss } }, { 1, Tone { 1, 1, 1, 0.06 } } });
            c.fill();
        }
        c.box(4.25, 4.25 + press, w - 8.5, h - 10, r - 3);
        c.use(face.rim.alpha(0.55));
        c.stroke(1);
    });
    if (auto icon = look.option("symbol"); !icon.empty()) {
        // The face reaches from 3.5 to h - 5, so its middle lies a little above h / 2. This is why
        // the symbol and the caption are moved up by 1.
        c.glyph(look.sources.iconFont, icon, w / 2, h / 2 - 1 + press, h * look.number("scale", 0.56));
        c.shadow(3, 0, 1.5, face.rim.alpha(0.9));
        c.use(face.text);
        c.fill();
    }
    caption(c, look, look.text(), w / 2, h / 2 - 1 + press, w - r * 1.6, look.number("font", h * 0.42), face.text);
}

// Draws the thin gold line of panels, with stepped corners like those of old windows.
void windowLine(const Canvas& c, double inset, double step, const Tone& tone)
{
    // `a` is where the straight sides run, and `b` is where the steps at the corners end. With an
    // inset of 7.5 and a step of 5, the top side starts at (12.5, 7.5), and a square of 5 by 5 is
    // cut out of every corner. An inset that ends in .5 puts a line of width 1 exactly on one row
    // of pixels.
    double a = inset, b = inset + step, w = c.width, h = c.height;
    c.polygon({ b, a, w - b, a, w - b, b, w - a, b, w - a, h - b, w - b, h - b, w - b, h - a, b, h - a, b, h - b, a,
        h - b, a, b, b, b });
    // Sharp joins keep the small steps square. The setting would stay in the cairo context, so the
    // round joins are set again after the stroke.
    cairo_set_line_join(c.cr(), CAIRO_LINE_JOIN_MITER);
    c.use(tone);
    c.stroke(1);
    cairo_set_line_join(c.cr(), CAIRO_LINE_JOIN_ROUND);
}

// Paints an outline, an edge and a surface as nested boxes, then a soft inner border, the window
// line and the caption. Whether the surface is dark decides the default edge, the strength of the
// shading and the colour of the letters, so that a row needs to give no more than the first
// colour.
void panel(Canvas& c, const Look& look)
{
    auto tone = look.tone(0, { 0.96, 0.91, 0.8 });
    bool dark = tone.light() < 0.5;
    auto edge = look.tone(1, dark ? tones::gold : tones::bronze);
    double w = c.width, h = c.height, r = look.number("round", 12);
    c.box(0, 0, w, h, r);
    c.use(dark ? tone.darker(0.7) : edge.darker(0.35));
    c.fill();
    c.box(1.5, 1.5, w - 3, h - 3, r - 1.5);
    c.down(0, h, { { 0, edge.lighter(0.35) }, { 1, edge.darker(0.12) } });
    c.fill();
    c.box(3.5, 3.5, w - 7, h - 7, r - 3);
    c.down(0, h, { { 0, tone.lighter(dark ? 0.1 : 0.35) }, { 1, tone.darker(dark ? 0.22 : 0.07) } });
    c.fillKeep();
    c.within([&] {
        // This stroke covers the distances from 0.5 to 5.5 from the side of the panel. The surface
        // starts at 3.5, so a band of 2 is seen within it.
        c.box(3, 3, w - 6, h - 6, r - 2.5);
        c.use(dark ? Tone { 0, 0, 0.05, 0.35 } : edge.alpha(0.22));
        c.stroke(5);
    });
    // The line and its steps take 12.5 from each side. A panel that is 60 high still has 35
    // between them; smaller ones go without the line.
    if (look.option("line", "yes") != "no" && std::min(w, h) >= 60)
        windowLine(c, 7.5, 5, edge.alpha(dark ? 0.55 : 0.5));
    caption(c, look, look.text(), w / 2, h / 2, w - 24, look.number("font", 24), dark ? tones::cream : tones::bronze);
}

// Paints a sunken surface, for lists, text fields and bars.
void well(Canvas& c, const Look& look)
{
    auto tone = look.tone(0, tones::night);
    double w = c.width, h = c.height, r = look.number("round", std::min(h / 2, 8.0));
    c.box(0, 0, w, h, r);
    // The border contrasts with the surface: dark wells get a lighter one, and light wells a
    // darker one.
    c.use(tone.light() < 0.5 ? tone.lighter(0.3).alpha(0.75) : tone.darker(0.35).alpha(0.75));
    c.fill();
    c.box(1, 1, w - 2, h - 2, r - 1);
    // The shadow below the upper side is 6 high whatever the size of the well: its stop is at 0.1
    // for a height of 60. For a height of 8 it would be at 0.75, so the limit of 0.5 keeps it in
    // the upper half.
    c.down(0, h, { { 0, tone.darker(0.3) }, { std::min(0.5, 6 / h), tone.darker(0.04) }, { 1, tone.lighter(0.06) } });
    c.fill();
}

// Paints a bar with round ends, as the default radius is half of the height, and a stripe of light
// along its upper part.
void bar(Canvas& c, const Look& look)
{
    auto tone = look.tone(0, tones::gold);
    double w = c.width, h = c.height, r = look.number("round", h / 2);
    c.box(0, 0, w, h, r);
    double gloss = look.number("gloss", 0.45); // use a low value if there's text on the bar
    c.down(0, h, { { 0, tone.lighter(gloss + 0.1) }, { 0.45, tone }, { 1, tone.darker(0.35) } });
    c.fillKeep();
    c.within([&] {
        // The radius is half of the stripe's height, so the stripe has round ends, too. In a bar
        // 20 high, it starts 4 from the left end and reaches from 2.8 to 8.4.
        c.box(h * 0.2, h * 0.14, w - h * 0.4, h * 0.28, h * 0.14);
        c.use({ 1, 1, 1, gloss });
        c.fill();
    });
}

// Paints a hollow frame for an item's icon. The colour of the frame tells players how good the item is.
void frame(Canvas& c, const Look& look)
{
    auto tone = look.tone(0, tones::gold);
    double w = c.width, h = c.height, r = look.number("round", std::min(w, h) * 0.12);
    // A frame of 100 by 100 is 5.5 thick. One of 40 by 40 would get 2.2, and is given 3 so that
    // the line stays visible.
    double t = look.number("thick", std::max(3.0, std::min(w, h) * 0.055));
    // Two boxes in one path make a ring with this rule: the inner box is a hole, through which the
    // icon is seen. With the winding rule, which is set again below, two boxes drawn in the same
    // direction would fill the hole.
    cairo_set_fill_rule(c.cr(), CAIRO_FILL_RULE_EVEN_ODD);
    c.box(0, 0, w, h, r);
    c.box(t + 1, t + 1, w - 2 * t - 2, h - 2 * t - 2, r - t * 0.6);
    c.use(tone.darker(0.65));
    c.fill();
    // The coloured ring is narrower than the dark one by 1 on both sides, so a dark line remains
    // along its outer and its inner side.
    c.box(1, 1, w - 2, h - 2, r - 1);
    c.box(t, t, w - 2 * t, h - 2 * t, r - t * 0.6);
    c.down(0, h, { { 0, tone.lighter(0.6) }, { 0.35, tone }, { 0.65, tone.darker(0.15) }, { 1, tone.lighter(0.3) } });
    c.fill();
    cairo_set_fill_rule(c.cr(), CAIRO_FILL_RULE_WINDING);
    // Sits in each corner as a small diamond. With a thickness of 5.5, its centre is 7.15 from
    // both sides and it reaches from about 2.5 to 11.8, so it sticks out into the hole.
    double gem = t * 0.85;
    for (double x : { t * 1.3, w - t * 1.3 })
        for (double y : { t * 1.3, h - t * 1.3 }) {
            c.polygon({ x, y - gem, x + gem, y, x, y + gem, x - gem, y });
            c.use(tone.lighter(0.75));
            c.fillKeep();
            c.use(tone.darker(0.6));
            c.stroke(1);
        }
}

// Paints the symbol for tiles, medals and bare symbols. The shadow, the rim and the filling use
// the same path, and their order matters: the rim's stroke lies half inside the symbol, and the
// filling then covers that half. With a size of 100, the rim is 6 wide and 3 of it remain visible.
void paintSymbol(const Canvas& c, const Look& look, const std::string& name, double x, double y, double size,
    const Tone& tone, const Tone& rim)
{
    c.glyph(look.sources.iconFont, name, x, y, size);
    c.shadow(size * 0.08, 0, size * 0.035, rim.alpha(0.8));
    c.use(rim);
    c.strokeKeep(size * 0.06);
    c.down(y - size / 2, y + size / 2, { { 0.1, tone.lighter(0.6) }, { 0.9, tone } });
    c.fill();
}

// Paints a square with a symbol, for items, skills, gifts and features.
void tile(Canvas& c, const Look& look)
{
    auto tone = look.tone(0, { 0.3, 0.45, 0.7 });
    // The colours of a tile are, in the order of the row, the background, the symbol and the edge.
    auto edge = look.tone(2, tones::gold);
    double w = c.width, h = c.height, s = std::min(w, h), r = look.number("round", s * 0.16);
    c.box(0, 0, w, h, r);
    c.use(tone.darker(0.8));
    c.fill();
    c.box(1, 1, w - 2, h - 2, r - 1);
    c.down(0, h, { { 0, edge.lighter(0.5) }, { 1, edge.darker(0.25) } });
    c.fill();
    // The width of the edge together with the dark outline of 1: 4.5 for a tile of 100, and 3 for
    // one of 40, where the lower limit applies.
    double b = std::max(2.0, s * 0.035) + 1;
    c.box(b, b, w - 2 * b, h - 2 * b, r - b);
    c.around(w / 2, h * 0.4, s * 0.75, { { 0, tone.lighter(0.35) }, { 0.55, tone }, { 1, tone.darker(0.5) } });
    c.fillKeep();
    c.within([&] {
        // Rays behind the symbol. The seed turns them by one of 60 steps, for example by 0.5 for
        // the seed 90, so tiles differ but the same seed gives the same picture again.
        c.star(w / 2, h * 0.47, s * 0.9, 10, 0.32, (look.seed % 60) / 60.0);
        c.around(w / 2, h * 0.47, s * 0.6, { { 0, Tone { 1, 1, 1, 0.22 } }, { 1, Tone { 1, 1, 1, 0 } } });
        c.fill();
        c.box(b, b, w - 2 * b, h - 2 * b, r - b);
        c.use({ 0, 0, 0.06, 0.35 });
        c.stroke(3);
    });
    // Text and symbol share the tile. In a tile of 100 by 100, a symbol alone has size 66 and is
    // in the middle; with text it has size 52 and moves up, and the text below it has size 20.
    // Text alone has size 50 and is in the middle. A star is painted if the row gives neither.
    bool named = !look.text().empty();
    auto name = look.option("symbol", named ? "" : "star");
    if (!name.empty())
        paintSymbol(c, look, name, w / 2, h * (named ? 0.42 : 0.5), s * look.number("scale", named ? 0.52 : 0.66),
            look.tone(1, tones::cream), tone.darker(0.7));
    if (named)
        caption(c, look, look.text(), w / 2, name.empty() ? h / 2 : h * 0.82, w - 2 * b - 4,
            look.number("font", name.empty() ? s * 0.5 : s * 0.2), tones::cream);
}

// Paints a symbol without a background, such as a coin, heart, arrow or tick.
void symbol(Canvas& c, const Look& look)
{
    auto tone = look.tone(0, tones::gold);
    // In a picture of 100 by 100, the symbol has size 90. This leaves 5 on each side, of which the
    // rim takes 2.7.
    paintSymbol(c, look, look.option("symbol", "star"), c.width / 2.0, c.height / 2.0,
        std::min(c.width, c.height) * look.number("scale", 0.9), tone, look.tone(1, tone.darker(0.7)));
}

// Paints a round medal with a symbol or a character, for currencies, elements and badges.
void medal(Canvas& c, const Look& look)
{
    auto tone = look.tone(0, tones::gold);
    // Three circles lie on each other. With r = 40, they have the radii 40, 38 and 32: a dark
    // outline of 2, a bright ring of 6 and the face.
    double x = c.width / 2.0, y = c.height / 2.0, r = std::min(x, y);
    c.circle(x, y, r);
    c.use(tone.darker(0.65));
    c.fill();
    c.circle(x, y, r - std::max(1.0, r * 0.05));
    c.down(y - r, y + r, { { 0, tone.lighter(0.75) }, { 1, tone.darker(0.2) } });
    c.fill();
    c.circle(x, y, r * 0.8);
    // The light comes from above the middle. The gradient's radius is the distance from there to
    // the lowest point of the face, 0.3 r + 0.8 r, so the darkest colour is reached exactly at the
    // bottom.
    c.around(x, y - r * 0.3, r * 1.1, { { 0, tone.lighter(0.25) }, { 1, tone.darker(0.3) } });
    c.fill();
    if (auto name = look.option("symbol"); !name.empty())
        paintSymbol(c, look, name, x, y, r * look.number("scale", 1.15), look.tone(1, tones::cream), tone.darker(0.65));
    caption(c, look, look.text(), x, y, r * 1.4, look.number("font", r * 1.1), look.tone(1, tones::cream));
}

// Paints a ribbon: two notched tails, then the band over their inner ends. With a height of 100,
// the tails reach from 24 to 99.5 and the band from 0.5 to 81.3, so the tails seem to hang behind
// it. They end at x = 77, and the band starts at 44.
void banner(Canvas& c, const Look& look)
{
    auto tone = look.tone(0, { 0.72, 0.2, 0.18 });
    double w = c.width, h = c.height, tail = h * 0.55, drop = h * 0.12;
    for (int side : { 0, 1 }) {
        // Mirrors the places for the right tail, so that both tails use the same numbers.
        auto at = [&](double x) { return side ? w - x : x; };
        c.polygon({ at(0), drop * 2, at(tail * 1.4), drop * 2, at(tail * 1.4), h - 0.5, at(0), h - 0.5, at(tail * 0.45),
            h * 0.5 + drop });
        c.down(0, h, { { 0, tone.darker(0.3) }, { 1, tone.darker(0.5) } });
        c.fill();
    }
    c.box(tail * 0.8, 0.5, w - tail * 1.6, h - drop * 1.6, 4);
    c.down(0, h, { { 0, tone.lighter(0.3) }, { 0.5, tone }, { 1, tone.darker(0.3) } });
    c.fill();
    // Both gold lines run 4 inside the band's upper and lower sides.
    for (double y : { 4.5, h - drop * 1.6 - 3.5 }) {
        cairo_move_to(c.cr(), tail * 0.8 + 6, y);
        cairo_line_to(c.cr(), w - tail * 0.8 - 6, y);
        c.use(tones::gold);
        c.stroke(1.5);
    }
    // Centred on the band and not on the whole picture, whose lowest part shows just the tails.
    caption(c, look, look.text(), w / 2, (h - drop * 1.6) / 2, w - tail * 2 - 10, look.number("font", h * 0.44),
        tones::cream);
}

// Paints a thin line with a gem in the middle and faded ends.
void line(Canvas& c, const Look& look)
{
    auto tone = look.tone(0, tones::gold);
    double w = c.width, h = c.height, y = h / 2;
    auto* fade = cairo_pattern_create_linear(0, 0, w, 0);
    for (auto [at, alpha] : { std::pair { 0.0, 0.0 }, { 0.25, 1.0 }, { 0.75, 1.0 }, { 1.0, 0.0 } })
        cairo_pattern_add_color_stop_rgba(fade, at, tone.r, tone.g, tone.b, alpha);
    // The context holds its own reference to the pattern, so ours can be given up before the
    // pattern is used.
    cairo_set_source(c.cr(), fade);
    cairo_pattern_destroy(fade);
    // Rounded down so that the line fills two whole rows of pixels. A height of 11 would otherwise
    // put its sides in the middle of a row, and blur them.
    cairo_rectangle(c.cr(), 0, std::floor(y) - 1, w, 2);
    c.fill();
    // Half of the gem's height, less 0.5 for its outline. A picture that is 12 or more high gets
    // 5.5; with a height of 5 or less the gem would be too small, and is left out.
    double gem = std::min(h / 2, 6.0) - 0.5;
    if (gem > 2) {
        c.polygon({ w / 2, y - gem, w / 2 + gem * 1.4, y, w / 2, y + gem, w / 2 - gem * 1.4, y });
        c.use(tone.lighter(0.4));
        c.fillKeep();
        c.use(tone.darker(0.5));
        c.stroke(1);
    }
}

// Paints a box in one colour, or in a gradient from the first colour at the top to the second at
// the bottom if the row gives two.
void plain(Canvas& c, const Look& look)
{
    c.box(0, 0, c.width, c.height, look.number("round", 0));
    auto top = look.tone(0, {});
    c.down(0, c.height, { { 0, top }, { 1, look.tone(1, top) } });
    c.fill();
}

// Paints a white shape, which the game uses as a stencil to crop other pictures.
void mask(Canvas& c, const Look& look)
{
    // Any form that isn't in the list below is refused. The hexagon is a star with three points
    // whose inner corners are as far out as the points, which makes six equal corners. The star is
    // moved down a little, because its lower points don't reach as far from its centre as its top.
    auto form = look.option("form", "round");
    double w = c.width, h = c.height, x = w / 2, y = h / 2, r = std::min(x, y);
    if (form == "circle")
        c.circle(x, y, r);
    else if (form == "star")
        c.star(x, y * 1.05, r, 5, 0.5);
    else if (form == "diamond")
        c.polygon({ x, 0, w, y, x, h, 0, y });
    else if (form == "hexagon")
        c.star(x, y, r, 3, 1);
    else if (form == "box")
        c.box(0, 0, w, h, 0);
    else if (form == "round")
        c.box(0, 0, w, h, look.number("round", r * 0.35));
    else
        look.row.fail("a mask has the form round, circle, box, star, diamond or hexagon");
    c.use({ 1, 1, 1 });
    c.fill();
}

// Paints a shining rim around an almost transparent area. A guide uses this picture twice: to cut a hole of this shape
// into the darkened screen, and as the border of the hole.
void spot(Canvas& c, const Look& look)
{
    auto tone = look.tone(0, tones::gold);
    double w = c.width, h = c.height, r = look.number("round", std::min(w, h) / 2);
    c.box(0, 0, w, h, r);
    c.use(tone.alpha(0.03));
    c.fill();
    // Each stroke is moved inwards by half its width, so that all of them start at the side of the
    // picture. The glow fades inwards: the outer 5 are bright, from 5 to 9 two layers of 0.2 add
    // up to 0.36, and from 9 to 14 there is one layer of 0.2. The bright stroke must come last to
    // lie on top.
    for (double thick : { 14.0, 9.0, 5.0 }) {
        c.box(thick / 2, thick / 2, w - thick, h - thick, r - thick / 2);
        c.use(thick > 5 ? tone.alpha(0.2) : tone.lighter(0.3));
        c.stroke(thick);
    }
}

void star(Canvas& c, const Look& look)
{
    auto tone = look.tone(0, tones::gold);
    double x = c.width / 2.0, r = std::min(c.width, c.height) / 2.0 - 1.5, y = c.height / 2.0 + r * 0.05;
    c.star(x, y, r, 5, 0.5);
    c.use(tone.darker(0.65));
    c.strokeKeep(2.5);
    c.down(y - r, y + r, { { 0, tone.lighter(0.7) }, { 0.5, tone }, { 1, tone.darker(0.25) } });
    c.fill();
    c.star(x, y, r * 0.62, 5, 0.5);
    c.use(tone.lighter(0.6).alpha(0.55));
    c.fill();
}

// Paints words, such as titles, "Critical!" or "Combo".
void words(Canvas& c, const Look& look)
{
    auto tone = look.tone(0, tones::gold), rim = look.tone(1, tone.darker(0.75));
    double h = c.height, size = look.number("font", h * 0.72);
    Letters letters(c, look.sources.textFont, size);
    // Must come before width() and path(), which need the final size of the letters. The room
    // leaves 0.15 of the font size at each side, enough for the rim, which reaches 0.1 beyond the
    // letters.
    letters.fitted(look.text(), c.width - size * 0.3);
    double x = look.option("left") == "yes" ? size * 0.15 : (c.width - letters.width(look.text())) / 2;
    // The top of the text is at h / 2 less half of its height, and the baseline is one ascent
    // below that. With h = 100, a height of 80 and an ascent of 60, the top is at 10 and the
    // baseline at 70.
    double baseline = h / 2 + letters.ascent() - letters.height() / 2;
    letters.path(look.text(), x, baseline);
    const bool isDark = tone.light() < rim.light(); // dark letters get no highlight
    // The strokes go from wide to narrow over the same path, and each leaves a border of the one
    // before. With a font size of 100 they reach 10, 3.75 and 2.25 beyond the letters: the rim, a
    // bright line, and the letters' own colour, which makes them bolder. In another order the rim
    // would cover the rest.
    c.use(rim);
    c.strokeKeep(size * 0.2);
    c.use(tone.lighter(isDark ? 0 : 0.9));
    c.strokeKeep(size * 0.075);
    c.down(baseline - size * 0.8, baseline + size * 0.1,
        { { 0, tone.lighter(isDark ? 0.1 : 0.7) }, { 0.55, tone }, { 1, tone.darker(0.2) } });
    c.strokeKeep(size * 0.045);
    c.fill();
}

// Paints the plate on which a figure stands.
void plate(Canvas& c, const Look& look)
{
    auto tone = look.tone(0, { 0.35, 0.5, 0.75 });
    double x = c.width / 2.0, y = c.height / 2.0;
    // The lower, dark ellipse is the side of the plate. In a picture 100 high it ends at 99 and
    // the upper one at 89, so the plate looks about 10 thick.
    c.ellipse(x, y * 1.12, x * 0.96, y * 0.86);
    c.use(tone.darker(0.75));
    c.fill();
    c.ellipse(x, y * 0.94, x * 0.96, y * 0.84);
    c.down(0, c.height, { { 0, tone.lighter(0.5) }, { 1, tone.darker(0.2) } });
    c.fill();
    c.ellipse(x, y * 0.94, x * 0.84, y * 0.7);
    // Dark at the top and lighter at the bottom, the reverse of the rim around it, so that the
    // middle looks hollow.
    c.down(0, c.height, { { 0, tone.darker(0.45) }, { 1, tone } });
    c.fill();
    c.ellipse(x, y * 0.94, x * 0.62, y * 0.5);
    c.use(tone.lighter(0.6).alpha(0.7));
    c.stroke(1.5);
    drawCracks(c, int(look.number("cracks", 0)), tone.lighter(0.7));
}

// Finds the painter for the name of a shape. A new painter can't be reached by name until it is
// added here.
const std::map<std::string, Painter> painters { { "aura", paintAura }, { "banner", banner }, { "bar", bar },
    { "battlefield", paintBattlefield }, { "beast", paintBeast }, { "bubble", paintBubble }, { "button", button },
    { "cardback", paintCardBack }, { "cardrim", paintCardRim }, { "cloud", paintCloud }, { "frame", frame },
    { "house", paintHouse }, { "land", paintLand }, { "lantern", paintLantern }, { "letter", paintLetter },
    { "line", line }, { "mask", mask }, { "medal", medal }, { "panel", panel }, { "plain", plain }, { "plate", plate },
    { "portrait", paintPortrait }, { "prop", paintProp }, { "road", paintRoad }, { "room", paintRoom },
    { "scenery", paintScenery }, { "spot", spot }, { "star", star }, { "symbol", symbol }, { "tile", tile },
    { "valley", paintValley }, { "village", paintVillage }, { "well", well }, { "words", words },
    { "terraces", paintTerraces }, { "hall", paintHall }, { "tower", paintTower }, { "landing", paintLanding },
    { "ways", paintWays }, { "coffer", paintCoffer } };

}

// The painters above come first: findLight() is asked just for names that they don't have, and its
// answer is returned as it is.
Painter findPainter(const std::string& shape)
{
    auto found = painters.find(shape);
    return found == painters.end() ? findLight(shape) : found->second;
}

// Writes a text with its middle at (x, y), fitted to the width `room`. An empty text paints
// nothing, so the painters can call this without checking whether their row has a text.
void caption(const Canvas& c, const Look& look, const std::string& text, double x, double y, double room, double size,
    const Tone& tone)
{
    if (text.empty())
        return;
    Letters letters(c, look.sources.textFont, size);
    letters.fitted(text, room);
    letters.path(text, x - letters.width(text) / 2, y + letters.ascent() - letters.height() / 2);
    // Light letters get a dark rim to stay readable on light surfaces. It is at least 2 wide: a
    // size of 24 gives 3.12, but a size of 12 would give 1.56. Dark letters go without it.
    if (tone.light() > 0.5) {
        c.use(Tone { 0.1, 0.07, 0.12, 0.55 });
        c.strokeKeep(std::max(2.0, size * 0.13));
    }
    c.use(tone);
    // Makes the letters slightly bolder, and covers the inner part of the dark rim.
    c.strokeKeep(size * 0.03);
    c.fill();
}

}
