/*
 * Draws landscape props as vector shapes with cairo, each standing on the ground line y = 0 with
 * its middle at x = 0. The y axis points down, so a height of 30 is written as -30. paintProp
 * looks up an entry of kProps, fits its reach and height into the canvas and calls its draw
 * function. That function builds paths and fills them from back to front, because later shapes
 * cover earlier ones.
 */
#include "tools/packer/props.h"

#include "tools/packer/motifs.h"

#include <array>
#include <numbers>

namespace pack {

namespace {

const Tone bark { 0.45, 0.29, 0.19 }, leaves { 0.3, 0.58, 0.3 }, needles { 0.17, 0.42, 0.34 },
    granite { 0.6, 0.62, 0.7 }, straw { 0.92, 0.74, 0.34 }, frost { 0.96, 0.98, 1 }, whitewash { 0.98, 0.9, 0.74 };

// Outlines and fills the current path, with a lighter upper part.
void solid(const Canvas& c, const Tone& tone, double top, double bottom = 0)
{
    // The outline comes first and keeps the path, so the fill then covers its inner half and about
    // 1.3 of the 2.6 stays visible. If the path holds several overlapping shapes, the fill also
    // hides the lines between them.
    c.use(tone.darker(0.62));
    c.strokeKeep(2.6);
    c.down(-top, -bottom, { { 0, tone.lighter(0.28) }, { 1, tone.darker(0.2) } });
    c.fill();
}

// x is the middle of the window and y the height of its lower edge. The cottage's window (11, 9,
// 14, 12) spans heights from 9 to 21, so its middle is near the lampHeight of 14 in kProps. Move
// both together.
void lightWindow(const Canvas& c, double x, double y, double width, double height)
{
    c.box(x - width / 2, -y - height, width, height, 2);
    c.use(bark.darker(0.4));
    c.strokeKeep(2.5);
    c.use(candle.lighter(0.45));
    c.fill();
}

void leafy(const Canvas& c, const Tone& tone)
{
    constexpr std::array<double, 3> kPuffs[] = { { 0, 54, 19 }, { -16, 38, 16 }, { 16, 39, 16 }, { 0, 33, 16 } };
    c.polygon({ -6, 0, -3, -26, 3, -26, 6, 0 });
    solid(c, bark, 26);
    // The outlines of all puffs are stroked before the first one is filled. The fills then cover
    // the lines inside the crown, and just its outer contour remains.
    for (auto [x, y, radius] : kPuffs)
        c.circle(x, -y, radius);
    c.use(tone.darker(0.55));
    c.stroke(3);
    for (auto [x, y, radius] : kPuffs) {
        c.circle(x, -y, radius);
        c.around(x - 5, -y - 9, radius * 1.7, { { 0, tone.lighter(0.4) }, { 1, tone.darker(0.2) } });
        c.fill();
    }
}

void tree(const Canvas& c, Dice& dice)
{
    leafy(c, leaves.mix(straw, dice.between(0, 0.35)));
}

void blossomTree(const Canvas& c, Dice&)
{
    leafy(c, { 0.97, 0.62, 0.72 });
}

void appleTree(const Canvas& c, Dice& dice)
{
    leafy(c, leaves);
    // i % 6 is 0 for the first and the last apple, at x = -21 and 21. Their height is limited to
    // 42, because the crown is lower at its sides.
    for (int i = 0; i < 7; ++i)
        c.circle(-21 + 7 * i, -dice.between(28, i % 6 ? 58 : 42), 3.3);
    c.use(lacquer.lighter(0.1));
    c.fill();
}

void willow(const Canvas& c, Dice& dice)
{
    const Tone tone { 0.36, 0.6, 0.46 };
    c.polygon({ -7, 0, -3, -44, 4, -44, 6, 0 });
    solid(c, bark.darker(0.2), 44);
    c.ellipse(0, -55, 28, 17);
    solid(c, tone, 72, 38);
    // Eight strands, from x = -27 to 23.4, hang from height 56. They are 26 to 42 long, so the
    // longest ends at 14, where the gradient ends too.
    for (double x = -27; x < 24; x += 7.2) {
        c.box(x, -56, 6, dice.between(26, 42), 3);
        c.down(-56, -14, { { 0, tone }, { 1, tone.darker(0.35) } });
        c.fill();
    }
}

void conifer(const Canvas& c, bool snowy)
{
    c.box(-3, -12, 6, 12, 1);
    solid(c, bark, 12);
    for (int tier = 0; tier < 3; ++tier) {
        const double foot = 10 + 17 * tier, half = 24 - 5.5 * tier, top = foot + 32;
        c.polygon({ -half, -foot, 0, -top, half, -foot, 0, 4 - foot });
        solid(c, needles, top, foot);
        if (!snowy)
            continue;
        // The snow reaches down to 11 above the foot. There the tier, which is 32 high, has 21 /
        // 32 = 0.66 of its full width, so the corners of the snow lie on the tier's edges.
        c.polygon({ -half * 0.66, -foot - 11, 0, -top, half * 0.66, -foot - 11, 5, -foot - 15, -1, -foot - 9 });
        c.use(frost);
        c.fill();
    }
}

void bush(const Canvas& c, Dice& dice)
{
    for (auto [x, y, radius] : { std::array { -10., 7., 8. }, { 10., 7., 8. }, { 0., 11., 11. } })
        c.circle(x, -y, radius);
    solid(c, leaves.darker(0.08), 22);
    for (int i = 0; i < 4; ++i)
        c.circle(-12 + 8 * i, -dice.between(6, 15), 2);
    c.use(dice.upTo(2) ? tones::cream : Tone { 1, 0.7, 0.78 });
    c.fill();
}

void rock(const Canvas& c, Dice& dice)
{
    const double top = dice.between(18, 30);
    c.polygon({ -19, 0, -14, 8 - top, -3, -top, 11, 5 - top, 19, -4, 14, 2 });
    solid(c, granite, top);
    c.polygon({ -3, -top, 11, 5 - top, 19, -4, 14, 2, 3, 1, 2, 9 - top });
    c.use(granite.darker(0.6).alpha(0.3));
    c.fill();
}

void crystal(const Canvas& c, Dice& dice)
{
    // The middle crystal is drawn last, in front of the others. The outer ones lean outwards: for
    // x = 11 the base is around 6.6 and the tip at 14.3.
    for (double x : { -11, 11, 0 }) {
        const double top = x == 0 ? dice.between(38, 48) : dice.between(20, 30);
        c.polygon({ x * 0.6 - 6, 0, x - 7, 9 - top, x * 1.3, -top, x + 7, 9 - top, x * 0.6 + 6, 0 });
        solid(c, { 0.55, 0.78, 0.98 }, top);
    }
}

void haystack(const Canvas& c, Dice&)
{
    cairo_move_to(c.cr(), -21, 0);
    cairo_curve_to(c.cr(), -24, -46, 24, -46, 21, 0);
    cairo_curve_to(c.cr(), 10, 4, -10, 4, -21, 0);
    solid(c, straw, 36);
    for (double x : { -13, -5, 4, 12 }) {
        cairo_move_to(c.cr(), x * 0.5, -27);
        cairo_line_to(c.cr(), x, -6);
    }
    c.use(bark.alpha(0.4));
    c.stroke(1.4);
}

void fence(const Canvas& c, Dice&)
{
    for (double y : { 9, 18 })
        c.box(-26, -y, 52, 4, 1);
    solid(c, bark.lighter(0.25), 20);
    for (double x : { -20, 0, 20 })
        c.box(x - 2.5, -24, 5, 24, 2);
    solid(c, bark.lighter(0.35), 24);
}

void reeds(const Canvas& c, Dice& dice)
{
    for (double x : { -10, -5, 0, 5, 10 }) {
        const double top = dice.between(24, 42);
        c.polygon({ x * 0.6 - 1.6, 0, x * 1.4, -top, x * 0.6 + 1.6, 0 });
        c.use(leaves.mix(straw, 0.35).darker(0.15));
        c.fill();
        c.ellipse(x * 1.35, 3 - top, 2.4, 6);
        c.use(bark);
        c.fill();
    }
}

void toadstools(const Canvas& c, Dice&)
{
    for (auto [x, size] : { std::array { -6., 13. }, { 11., 8. } }) {
        c.box(x - size * 0.25, -size * 1.3, size * 0.5, size * 1.3, 2);
        solid(c, whitewash, size);
        // cairo raises the end angle until it passes the start, so this arc runs from pi to 2 pi,
        // the upper half with y pointing down. solid has emptied the path, so no line joins the
        // stem to the arc.
        cairo_arc(c.cr(), x, -size * 1.1, size, std::numbers::pi, 0);
        cairo_close_path(c.cr());
        solid(c, lacquer, size * 2.1, size);
        c.circle(x - size * 0.4, -size * 1.5, size * 0.17);
        c.circle(x + size * 0.3, -size * 1.7, size * 0.2);
        c.use(tones::cream);
        c.fill();
    }
}

void cottage(const Canvas& c, Dice& dice)
{
    const Tone roofs[] = { lacquer.darker(0.1), { 0.27, 0.43, 0.62 }, straw.darker(0.12) };
    c.box(12, -62, 9, 22, 1);
    solid(c, granite, 62, 40);
    c.box(-27, -30, 54, 30, 2);
    solid(c, whitewash, 30);
    c.polygon({ -36, -27, -20, -54, 20, -54, 36, -27 });
    solid(c, roofs[dice.upTo(3)], 54, 27);
    c.box(-18, -20, 13, 20, 3);
    solid(c, bark, 20);
    lightWindow(c, 11, 9, 14, 12);
}

void tent(const Canvas& c, Dice& dice)
{
    const Tone cloth = dice.upTo(2) ? lacquer : Tone { 0.25, 0.55, 0.7 };
    c.box(-25, -28, 50, 28, 1);
    solid(c, whitewash, 28);
    c.polygon({ -10, 0, 0, -26, 10, 0 });
    c.use(candle);
    c.fill();
    c.polygon({ -32, -26, 0, -56, 32, -26 });
    solid(c, cloth, 56, 26);
    for (double x : { -22, -4, 14 })
        c.polygon({ x, -26, 0, -56, x + 8, -26 });
    c.use(tones::cream.alpha(0.9));
    c.fill();
    c.polygon({ 0, -56, 0, -69, 13, -64, 1, -60 });
    solid(c, tones::gold, 69, 56);
}

void shrine(const Canvas& c, Dice&)
{
    // The three boxes overlap by 1 and form a single path, so no outline shows where they meet and
    // one gradient runs over the whole stone.
    c.box(-11, -6, 22, 6, 1);
    c.box(-4, -20, 8, 15, 1);
    c.box(-10, -35, 20, 16, 1);
    solid(c, granite, 35);
    lightWindow(c, 0, 23, 9, 9);
    c.polygon({ -18, -34, -5, -44, 0, -50, 5, -44, 18, -34 });
    solid(c, granite.darker(0.15), 50, 34);
}

void lampPost(const Canvas& c, Dice&)
{
    c.box(-9, -52, 4, 52, 1);
    c.box(-10, -52, 20, 3.5, 1);
    solid(c, bark.darker(0.15), 52);
    lantern(c, 6, -49, 15);
}

void windmill(const Canvas& c, Dice&)
{
    c.polygon({ -24, 0, -15, -66, 15, -66, 24, 0 });
    solid(c, whitewash, 66);
    c.polygon({ -20, -64, 0, -86, 20, -64 });
    solid(c, lacquer, 86, 64);
    lightWindow(c, 0, 1, 12, 20);
    // From here on the origin is the hub, and the turns add up from sail to sail. Nothing undoes
    // them, so other parts must be drawn before. The highest tip is at about 66 + 54 * cos(0.55) =
    // 112, the height in kProps.
    cairo_translate(c.cr(), 0, -66);
    cairo_rotate(c.cr(), 0.55);
    for (int sail = 0; sail < 4; ++sail) {
        cairo_rotate(c.cr(), std::numbers::pi / 2);
        c.box(0, -52, 13, 39, 1);
        solid(c, tones::cream, 52, 13);
        c.box(-1.5, -54, 3, 54, 1);
        solid(c, bark, 54);
    }
}

void chest(const Canvas& c, Dice&)
{
    c.box(-25, -42, 50, 34, 12);
    solid(c, lacquer, 42, 20);
    c.box(-25, -23, 50, 23, 2);
    solid(c, lacquer.darker(0.15), 23);
    for (double x : { -19, 13 })
        c.box(x, -41, 6, 41, 1);
    c.box(-26, -26, 52, 5, 1);
    solid(c, tones::gold, 42);
    c.box(-6, -29, 12, 15, 3);
    solid(c, tones::gold.lighter(0.3), 29, 14);
    c.circle(0, -22, 2.4);
    c.use(tones::ink);
    c.fill();
}

constexpr Prop kProps[] = {
    { "chest", 28, 42, chest },
    { "tree", 24, 72, tree },
    { "blossom", 24, 72, blossomTree },
    { "apple", 24, 72, appleTree },
    { "willow", 24, 72, willow },
    { "pine", 18, 76, [](const Canvas& c, Dice&) { conifer(c, false); } },
    { "fir", 18, 76, [](const Canvas& c, Dice&) { conifer(c, true); } },
    { "bush", 16, 22, bush },
    { "rock", 18, 28, rock },
    { "crystal", 16, 46, crystal },
    { "hay", 21, 36, haystack },
    { "fence", 26, 24, fence },
    { "reeds", 13, 40, reeds },
    { "toadstools", 17, 28, toadstools },
    { "cottage", 34, 60, cottage, 14 },
    { "tent", 31, 66, tent, 10 },
    { "shrine", 16, 50, shrine, 27 },
    { "lamp", 12, 52, lampPost, 38 },
    { "windmill", 36, 112, windmill, 12 },
};

}

const Prop* findProp(const std::string& name)
{
    for (auto& prop : kProps)
        if (name == prop.name)
            return &prop;
    return nullptr;
}

void paintProp(Canvas& c, const Look& look)
{
    auto* prop = findProp(look.option("kind"));
    // The lines below use prop, so they rely on fail not returning.
    if (!prop)
        look.row.fail("no prop is named '" + look.option("kind") + "'");
    // For the cottage (reach 34, height 60) on a canvas of 136 x 128, both limits give 2. The
    // ground is then at (128 + 120) / 2 = 124, with 4 pixels left above and below. The translation
    // is in pixels of the canvas, so it has to come before the scaling.
    const double scale = std::min(c.width / (2 * prop->reach), c.height / (prop->height + 4));
    cairo_translate(c.cr(), c.width / 2.0, (c.height + prop->height * scale) / 2);
    cairo_scale(c.cr(), scale, scale);
    // The same seed repeats the same picture. Adding or reordering calls on the dice in a draw
    // function changes what existing seeds produce.
    Dice dice(look.seed);
    prop->draw(c, dice);
}

}
