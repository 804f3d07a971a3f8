// Paints the backgrounds of battles: at the top a strip of sky or a wall, and below it a plain floor, on which the
// cards stand out. The colours in the list of pictures are those of the upper sky, of the horizon and of the ground.
#include "tools/packer/motifs.h"

#include <cmath>
#include <numbers>

namespace pack {

using std::numbers::pi;

namespace {

// Paints one battlefield in units of 768 by 1152, whatever the size of the canvas. Each kind
// paints from back to front, so the order of its calls decides what covers what. All random
// choices come from the one `dice`, so an added or removed throw changes everything that is
// painted after it.
class Battlefield {
public:
    // Members are initialised in the order of their declaration, and the colours build on each
    // other: `low` and `night` need `high`, `ground` needs `night`, and `dark` needs `ground`.
    // Keep the declarations in that order.
    Battlefield(const Canvas& canvas, const Look& look)
        : c(canvas)
        , cr(canvas.cr())
        , dice(look.seed)
        , high(look.tone(0, tones::night))
        , low(look.tone(1, high.lighter(0.5)))
        , night(high.light() < 0.35)
        , ground(look.tone(2, { 0.3, 0.45, 0.3 }).mix(high.darker(0.35), night ? 0.45 : 0.18))
        , dark(ground.mix(high, 0.2).darker(0.55))
    {
        // The destructor restores this state. The axes are scaled separately, so circles stay
        // round only if the canvas has the proportions 2 to 3.
        cairo_save(cr);
        cairo_scale(cr, c.width / kWide, c.height / kTall);
    }
    ~Battlefield() { cairo_restore(cr); }

    // The row of distant trees comes before the floor, which hides the lowest 4 units of their
    // trunks. The two large trees come after the paving and the plants, so they stand in front.
    void meadow()
    {
        sky();
        ridge(230, 70, 0.3, false);
        ridge(270, 34, 0.55, false);
        for (int i = 0; i < 16; ++i)
            tree(dice.between(0, kWide), kHorizon + 4, dice.between(34, 62), low.mix(dark, dice.between(0.7, 0.9)));
        floor();
        fence();
        paving(ground.mix(Tone { 0.66, 0.55, 0.47 }.mix(high, night ? 0.55 : 0.15), 0.85));
        scatter(150, [&](double x, double y, double s) { tuft(x, y, 20 * s); });
        scatter(70, [&](double x, double y, double s) { flower(x, y, 5 * s); });
        tree(40, 400, 270, dark.lighter(0.06));
        tree(740, 380, 230, dark.lighter(0.02));
        lamps();
    }

    // Here the floor serves as water: ripples go onto it first, then the island covers those in
    // the middle, and the paving lies on the island.
    void fen()
    {
        sky();
        ridge(272, 26, 0.35, false);
        for (int i = 0; i < 14; ++i)
            tree(dice.between(0, kWide), kHorizon + 2, dice.between(40, 90), low.mix(dark, dice.between(0.4, 0.7)));
        floor();
        scatter(60, [&](double x, double y, double s) { // ripples
            c.ellipse(x, y, dice.between(30, 80) * s, 2.2 * s);
            paint(low.lighter(0.3).alpha(0.22));
        });
        // This ellipse is larger and 16 units lower than the island. Its lower end is at 732 + 392
        // = 1124 and the island's at 716 + 386 = 1102, so a dark rim shows below, while at the top
        // the island covers it.
        c.ellipse(kWide / 2, kMiddle + 16, 372, 392); // the edge of the island
        paint(dark.alpha(0.6));
        c.ellipse(kWide / 2, kMiddle, 366, 386);
        paint(ground.mix({ 0.3, 0.42, 0.24 }, 0.6).darker(night ? 0.35 : 0.1));
        paving(ground.mix({ 0.52, 0.56, 0.46 }, night ? 0.35 : 0.65));
        scatter(34, [&](double x, double y, double s) { lily(x, y, 22 * s); });
        scatter(26, [&](double x, double y, double s) { reeds(x, y, 80 * s); });
        for (int i = 0; i < 6; ++i)
            cloud(c, dice.between(0, kWide), kHorizon + dice.between(-30, 40), 130, low.lighter(0.4).alpha(0.16));
        lamps();
    }

    // Unlike the trees of the meadow, the pines come after the floor, because their feet, at 302
    // to 316, stand visibly on the snow.
    void snow()
    {
        sky();
        ridge(215, 130, 0.35, true);
        ridge(275, 70, 0.55, true);
        floor();
        for (int i = 0; i < 26; ++i)
            pine(c, dice.between(0, kWide), kHorizon + dice.between(2, 16), dice.between(36, 74), low.mix(dark, 0.85));
        paving(ground.mix(high.darker(0.4), 0.35));
        scatter(46, [&](double x, double y, double s) { // snowdrifts
            c.ellipse(x, y, dice.between(40, 90) * s, 14 * s);
            // The drift fades to nothing at its lower edge, so only its top stands out from the
            // ground.
            c.down(y - 14 * s, y + 14 * s, { { 0, ground.lighter(0.35).alpha(0.8) }, { 1, ground.alpha(0) } });
            c.fill();
        });
        scatter(16, [&](double x, double y, double s) { rock(x, y, dice.between(12, 26) * s); });
        pine(c, 50, 420, 290, dark.darker(0.25));
        pine(c, 730, 400, 250, dark.darker(0.3));
        lamps();
    }

    // There is no sky here: the wall fills the strip above the horizon, and the windows show the
    // sky's colours. The pillars come after the carpet and the garland last, so that it hangs in
    // front of them.
    void hall()
    {
        cairo_rectangle(cr, 0, 0, kWide, kHorizon);
        c.down(0, kHorizon, { { 0, dark.darker(0.5) }, { 1, dark.mix(low, 0.25) } });
        c.fill();
        for (double x : { 164.0, 384.0, 604.0 })
            window(x, 185, x == 384 ? 92 : 58);
        floor();
        // Boards are 34 units apart at the wall and 84 at the bottom, which gives the perspective.
        // Board 4 runs from x = 520 to x = 720.
        for (int board = -14; board <= 14; ++board) // floorboards, which run towards the wall
            line(kWide / 2 + board * 34, kHorizon, kWide / 2 + board * 84, kTall, 2, dark.alpha(0.4));
        auto wool = low.mix(ground, 0.35).darker(0.3);
        // Each smaller shape covers the middle of the one before. The gold of inset 14 stays
        // visible only up to inset 22, and that of 44 up to 48, which leaves a wide and a narrow
        // stripe.
        for (double inset : { 0.0, 14.0, 22.0, 44.0, 48.0 }) {
            c.polygon(
                { 150 + inset, 340 + inset / 2, 618 - inset, 340 + inset / 2, 790 - inset, kTall, -22 + inset, kTall });
            paint(inset == 14 || inset == 44 ? tones::gold.mix(wool, 0.55) : wool);
        }
        seal();
        for (double x : { 58.0, 270.0, 498.0, 710.0 })
            pillar(x, x < 100 || x > 700 ? 56 : 32);
        garland(58, 710, 96);
    }

    // Darkens the edges, so that the fighters stand out.
    void vignette()
    {
        Tone shade { 0.03, 0.03, 0.1 };
        // The middle stays clear up to 0.4 * 760 = 304 units from the centre, and the shade grows
        // from there to the corners.
        c.around(
            kWide / 2, 600, 760, { { 0.4, shade.alpha(0) }, { 0.75, shade.alpha(0.28) }, { 1, shade.alpha(0.7) } });
        cairo_paint(cr);
    }

private:
    static constexpr double kWide = 768, kTall = 1152, kHorizon = 300, kMiddle = 716;

    // Fills the path that was built just before, so several shapes can be collected and then
    // painted in one colour.
    void paint(const Tone& tone) const
    {
        c.use(tone);
        c.fill();
    }
    void line(double x0, double y0, double x1, double y1, double width, const Tone& tone) const
    {
        cairo_move_to(cr, x0, y0);
        cairo_line_to(cr, x1, y1);
        c.use(tone);
        c.stroke(width);
    }

    // Calls `draw` at random positions around the paving, from far to near, with the scale of things at that distance.
    void scatter(int count, const std::function<void(double x, double y, double size)>& draw)
    {
        for (int i = 0; i < count; ++i) {
            // Depth is spread evenly and only x is random. With a count of 16, y runs from about
            // 341 to 1139 and the scale from 0.575 to 1.325, so later things are nearer and cover
            // earlier ones.
            double near = (i + 0.5) / count, y = kHorizon + 14 + near * (kTall - kHorizon);
            for (int attempt = 0; attempt < 6; ++attempt) {
                double x = dice.between(0, kWide);
                // The sum exceeds 1 outside an ellipse of 325 by 350 units around the middle.
                // After six misses the thing is left out, so `count` is an upper limit.
                if (std::hypot((x - kWide / 2) / 325, (y - kMiddle) / 350) > 1) {
                    draw(x, y, 0.55 + near * 0.8);
                    break;
                }
            }
        }
    }

    void sky()
    {
        // The sky reaches 2 units below the horizon, so that no gap shows where the floor begins.
        cairo_rectangle(cr, 0, 0, kWide, kHorizon + 2);
        c.down(40, kHorizon, { { 0, high }, { 1, low } });
        c.fill();
        for (int i = 0; night && i < 70; ++i) {
            c.circle(dice.between(0, kWide), dice.between(0, 220), dice.between(0.6, 1.6));
            paint({ 1, 1, 0.95, dice.between(0.3, 0.9) });
        }
        double x = dice.upTo(2) ? 230 : 540;
        halo(c, x, 190, 190, 0.5);
        c.circle(x, 190, 40);
        paint({ 1, 0.96, 0.82 });
        for (int i = 0; i < 4; ++i)
            cloud(
                c, dice.between(0, kWide), dice.between(130, 230), dice.between(60, 110), low.lighter(0.4).alpha(0.3));
    }

    // Peaks rise above `base` by 35 to 100 percent of `tall`: a base of 230 and a height of 70 put
    // them between y = 160 and y = 205.5. A higher `nearness` moves the colour away from that of
    // the horizon, so the farther range has to be painted first.
    void ridge(double base, double tall, double nearness, bool jagged)
    {
        auto tone = low.mix(high.darker(0.5), nearness);
        std::vector<std::pair<double, double>> peaks;
        // Peaks start left of the picture and go on past its right edge, so that slopes also fill
        // both sides.
        for (double x = dice.between(-80, 0); x < kWide + 100; x += dice.between(110, 190))
            peaks.emplace_back(x, base - tall * dice.between(0.35, 1));
        for (auto [x, y] : peaks) {
            // The width follows from the height above the horizon: a peak at y = 200 reaches 105
            // units to each side if jagged, and 240 if round.
            double half = (kHorizon - y) * (jagged ? 1.05 : 2.4);
            cairo_move_to(cr, x - half, kHorizon + 2);
            if (jagged)
                cairo_line_to(cr, x, y), cairo_line_to(cr, x + half, kHorizon + 2);
            else
                cairo_curve_to(cr, x - half / 3, y - tall / 3, x + half / 3, y - tall / 3, x + half, kHorizon + 2);
            c.down(y, kHorizon + 30, { { 0, tone }, { 1, tone.mix(low, 0.6) } });
            c.fill();
            // The snow covers the upper 30 percent of a jagged peak. Its edge uses the same factor
            // 1.05 as the slope above, so change both together or the cap leaves the mountain.
            if (double cap = (kHorizon - y) * 0.3; jagged) {
                c.polygon({ x, y, x + cap * 1.05, y + cap, x + cap * 0.4, y + cap * 0.75, x, y + cap * 1.2,
                    x - cap * 0.45, y + cap * 0.7, x - cap * 1.05, y + cap });
                paint(tone.lighter(night ? 0.35 : 0.7));
            }
        }
    }

    void floor()
    {
        cairo_rectangle(cr, 0, kHorizon, kWide, kTall);
        c.down(kHorizon, kTall, { { 0, ground.mix(low, 0.4) }, { 0.2, ground }, { 1, ground.darker(0.3) } });
        c.fill();
    }

    // Paints rings of worn stones. The outer rings have gaps.
    void paving(const Tone& stone)
    {
        cairo_save(cr);
        // Moves the origin to the middle and stretches the rings a little downwards. This must be
        // undone before seal(), which uses the coordinates of the whole picture.
        cairo_translate(cr, kWide / 2, kMiddle);
        cairo_scale(cr, 1, 1.06);
        // The bed of the stones is solid up to 0.8 * 370 = 296 units and clear from 370 on, so
        // painting the whole surface leaves the rest of the floor as it was.
        c.around(0, 0, 370, { { 0.8, stone.darker(0.22) }, { 1, stone.darker(0.22).alpha(0) } });
        cairo_paint(cr);
        for (int ring = 0; ring < 5; ++ring) {
            // Rings are 43 units wide with 4 between them: the first spans 104 to 147, the last
            // 292 to 335. The random start keeps the joints of neighbouring rings from lining up
            // regularly.
            double inner = 104 + ring * 47, outer = inner + 43, start = dice.between(0, 1);
            for (int count = 10 + ring * 4, i = 0; i < count; ++i) {
                // An angle is a length divided by the radius, so 4 / inner leaves a joint of 4
                // units at the inner edge.
                double from = start + 2 * pi * i / count, to = from + 2 * pi / count - 4 / inner;
                // Integer division gives the limits 0, 0, 1, 2 and 4, so the two inner rings stay
                // whole and gaps become likelier further out.
                if (dice.upTo(12) < ring * ring / 4)
                    continue;
                cairo_new_path(cr);
                // The outline is drawn in by 3 units on each side, and the stroke of 6 adds them
                // again. Its round joins give the stone soft corners.
                cairo_arc(cr, 0, 0, outer - 3, from + 3 / outer, to - 3 / outer);
                cairo_arc_negative(cr, 0, 0, inner + 3, to - 3 / inner, from + 3 / inner);
                cairo_close_path(cr);
                c.use(stone.darker(dice.between(0, 0.1) + ring * 0.015));
                c.strokeKeep(6);
                c.fill();
            }
        }
        c.circle(0, 0, 100);
        paint(stone);
        cairo_restore(cr);
        seal();
    }

    // Paints a flower of light in the middle of the floor, between the two sides.
    void seal()
    {
        halo(c, kWide / 2, kMiddle - 20, 420, night ? 0.24 : 0.14);
        c.use(tones::gold.lighter(0.3).alpha(0.28));
        for (double r : { 88.0, 78.0 }) {
            c.circle(kWide / 2, kMiddle, r);
            c.stroke(r / 30);
        }
        // Six circles of radius 38, each centred 38 units from the middle, all pass through the
        // middle and reach 76 units out, just inside the ring of 78.
        for (int petal = 0; petal < 6; ++petal) {
            c.circle(kWide / 2 + 38 * std::sin(petal * pi / 3), kMiddle + 38 * std::cos(petal * pi / 3), 38);
            c.stroke(2);
        }
    }

    // All measures are shares of `tall`, counted upwards from `foot`. The highest leaves reach 0.8
    // + 0.2 = 1, so the tree is exactly `tall` high.
    void tree(double x, double foot, double tall, const Tone& leaves)
    {
        c.polygon({ x - tall * 0.05, foot, x - tall * 0.025, foot - tall * 0.6, x + tall * 0.025, foot - tall * 0.6,
            x + tall * 0.05, foot });
        paint(leaves.darker(0.3));
        for (auto [dx, dy, r] : { std::tuple { -0.24, 0.55, 0.2 }, { 0.24, 0.57, 0.21 }, { 0.0, 0.58, 0.24 },
                 { -0.12, 0.76, 0.2 }, { 0.12, 0.8, 0.2 } }) {
            c.circle(x + dx * tall, foot - dy * tall, r * tall);
            c.down(foot - (dy + r) * tall, foot - (dy - r) * tall, { { 0, leaves.mix(low, 0.14) }, { 1, leaves } });
            c.fill();
        }
    }

    void fence()
    {
        auto wood = tones::bronze.mix(dark, 0.6);
        for (double y : { 304.0, 316.0 })
            line(0, y, kWide, y, 3, wood);
        for (double x = 12; x < kWide; x += 44)
            line(x, 328, x + dice.between(-2, 2), 296, 5, wood);
    }

    // The four blades form one path, so the whole tuft gets a single colour.
    void tuft(double x, double y, double s)
    {
        for (double lean : { -0.6, -0.15, 0.3, 0.7 })
            c.polygon({ x + s * (lean * 0.3 - 0.1), y, x + s * lean, y - s * dice.between(0.6, 1),
                x + s * (lean * 0.3 + 0.1), y });
        paint(dice.upTo(2) ? ground.lighter(0.14) : ground.darker(0.35));
    }

    void flower(double x, double y, double s)
    {
        // The random index below goes with the length of this array, so change both together.
        const Tone petals[] = { { 1, 0.95, 0.85 }, { 0.95, 0.6, 0.68 }, candle };
        c.star(x, y, s, 5, 0.6);
        paint(petals[dice.upTo(3)].mix(ground, night ? 0.5 : 0.2));
    }

    void lily(double x, double y, double s)
    {
        c.ellipse(x, y, s, s * 0.45);
        paint(Tone { 0.3, 0.55, 0.35 }.mix(ground, 0.35).darker(dice.between(0, 0.3)));
        // A wedge in a dark tone of the ground makes the notch of the leaf.
        c.polygon({ x, y, x + s, y + s * 0.1, x + s * 0.75, y + s * 0.35 });
        paint(ground.darker(0.15));
        if (dice.upTo(3) == 0)
            flower(x - s * 0.2, y - s * 0.15, s * 0.45);
    }

    void reeds(double x, double y, double s)
    {
        for (int i = 0; i < 5; ++i) {
            double lean = dice.between(-0.25, 0.25) * s, top = y - s * dice.between(0.6, 1);
            line(x + lean / 3, y, x + lean, top, s * 0.03, dark.mix({ 0.3, 0.5, 0.25 }, 0.35));
            // Of the five stems, those with i = 1 and i = 3 get a thick brown head.
            if (i % 2)
                line(x + lean, top, x + lean * 0.9, top + s * 0.15, s * 0.075, tones::bronze.mix(dark, 0.4));
        }
    }

    void rock(double x, double y, double s)
    {
        c.polygon({ x - s, y, x - s * 0.7, y - s * 0.7, x + s * 0.1, y - s, x + s * 0.8, y - s * 0.55, x + s, y });
        paint(dark.lighter(0.1));
        c.polygon({ x - s * 0.75, y - s * 0.62, x + s * 0.1, y - s * 1.05, x + s * 0.85, y - s * 0.5, x, y - s * 0.6 });
        paint(ground.lighter(0.35));
    }

    void window(double x, double y, double r)
    {
        c.circle(x, y, r);
        c.down(y - r, y + r, { { 0, high.lighter(0.08) }, { 1, low.lighter(0.25) } });
        // Keeps the circle, because within() needs it as the clip for the disc and the bars.
        c.fillKeep();
        c.within([&] {
            // Only the large window shows the disc; in the small ones its radius is 0.
            c.circle(x + r * 0.3, y - r * 0.25, r > 60 ? r * 0.3 : 0);
            paint({ 1, 0.96, 0.82 });
            for (double at : { -0.6, -0.2, 0.2, 0.6 }) {
                line(x + at * r, y - r, x + at * r, y + r, 3, dark.darker(0.3));
                line(x - r, y + at * r, x + r, y + at * r, 3, dark.darker(0.3));
            }
        });
        // The frame comes after the clip has ended, so it covers the cut ends of the bars at its
        // full width.
        cairo_new_path(cr);
        c.circle(x, y, r);
        c.use(tones::gold.mix(dark, 0.55));
        c.stroke(7);
    }

    void pillar(double x, double wide)
    {
        // Wider pillars count as nearer and stand lower on the floor: a width of 56 puts the foot
        // at 378.4, a width of 32 at 325.6.
        double foot = kHorizon + wide * wide / 40;
        auto wood = lacquer.mix(dark, 0.5);
        c.box(x - wide / 2, 0, wide, foot, 0);
        paint(wood.darker(0.3));
        c.box(x - wide * 0.3, 0, wide * 0.35, foot, 0);
        paint(wood);
        c.box(x - wide * 0.65, foot - wide * 0.4, wide * 1.3, wide * 0.5, 5);
        paint(tones::gold.mix(dark, 0.55));
    }

    void garland(double left, double right, double top)
    {
        // A parabola that is 0 at both ends and hangs 200 * 0.25 = 50 units down in the middle.
        auto sagged = [&](double share) { return top + 200 * share * (1 - share); };
        // The limit lies slightly above 1, because the sum of the steps can exceed 1 by a rounding
        // error and the last point would be lost. The first call starts the path, so the path must
        // be empty here.
        for (double share = 0; share <= 1.001; share += 0.025)
            cairo_line_to(cr, left + (right - left) * share, sagged(share));
        c.use(dark.darker(0.4));
        c.stroke(2);
        for (int i = 1; i < 8; ++i) {
            double x = left + (right - left) * i / 8, y = sagged(i / 8.0);
            halo(c, x, y + 20, 56, night ? 0.5 : 0.3);
            lantern(c, x, y, 27, i % 2 ? lacquer : tones::gold);
        }
    }

    // Paints two posts with lanterns between them, and stone lamps at the line between the two sides.
    void lamps()
    {
        // The posts stand at the ends of the garland below and rise 10 units above it.
        for (double x : { 84.0, 684.0 })
            line(x, 372, x, 130, 8, tones::bronze.mix(dark, 0.55));
        garland(84, 684, 140);
        for (double x : { 88.0, 680.0 }) {
            auto stone = dark.lighter(0.2);
            c.ellipse(x, 718, 30, 9);
            paint(dark.alpha(0.5));
            // The foot and the roof form one path and get their colour together. The light goes
            // between them, over its halo.
            c.polygon(
                { x - 18, 718, x - 7, 706, x - 7, 684, x - 17, 678, x + 17, 678, x + 7, 684, x + 7, 706, x + 18, 718 });
            c.polygon({ x - 27, 658, x, 638, x + 27, 658 });
            paint(stone);
            halo(c, x, 668, 90, night ? 0.6 : 0.35);
            c.box(x - 11, 658, 22, 20, 2);
            paint(candle.lighter(0.4));
            line(x, 659, x, 677, 2, stone);
        }
    }

    const Canvas& c;
    cairo_t* cr;
    Dice dice;
    const Tone high, low;
    const bool night;
    const Tone ground, dark;
};

}

void paintBattlefield(Canvas& c, const Look& look)
{
    static const std::map<std::string, void (Battlefield::*)()> kinds { { "meadow", &Battlefield::meadow },
        { "fen", &Battlefield::fen }, { "snow", &Battlefield::snow }, { "hall", &Battlefield::hall } };
    auto kind = kinds.find(look.option("kind", "meadow"));
    // The lines below use `kind`, so fail() must not return here.
    if (kind == kinds.end())
        look.row.fail("a battlefield's kind is meadow, fen, snow or hall");
    // The constructor scales the canvas and the destructor undoes it on leaving. The vignette
    // comes last because it has to darken everything.
    Battlefield field(c, look);
    (field.*kind->second)();
    field.vignette();
}

}
