// Paints the Lamp Tower: its outside, its halls, the doors between them, and its chests.
#include "tools/packer/motifs.h"

#include <cmath>
#include <numbers>

namespace pack {

namespace {

// The picture of a hall has 720 x 1136 points. Things are drawn larger if they are nearer to the viewer, and `near` is
// their scale. It's 1 at the far wall, 2.25 where the side walls end at the picture's left and right edges, and 3.4
// where the floor ends at the lower edge.
constexpr double kEyeX = 360, kEyeY = 520, kWall = 160, kCeiling = 330, kGround = 700, kNearest = 3.5;
const Tone kTimber { 0.42, 0.24, 0.16 };

struct Spot {
    // `near` is the scale. At scale 1, x is the distance from the picture's middle, and y the distance from its upper
    // edge.
    double x, y, near = 1;
};

// Adds a closed shape to the path and leaves the painting to the caller. Each spot moves away from
// the eye's point in proportion to its scale. The far wall's lower right corner (160, 700) is at
// (520, 700) for scale 1 and at (680, 880) for scale 2, while anything at height 520 stays at that
// height. The new sub-path keeps the shape from being joined to one added before.
void outline(const Canvas& c, const std::vector<Spot>& spots)
{
    cairo_new_sub_path(c.cr());
    for (auto [x, y, near] : spots)
        cairo_line_to(c.cr(), kEyeX + x * near, kEyeY + (y - kEyeY) * near);
    cairo_close_path(c.cr());
}

// Outlines a piece of a side wall between two scales. `side` is -1 or 1. The upper and lower edges
// run towards the eye's point, so the piece is taller at its nearer end.
void onSide(const Canvas& c, double side, double top, double bottom, double from, double to)
{
    const double x = side * kWall;
    outline(c, { { x, top, from }, { x, top, to }, { x, bottom, to }, { x, bottom, from } });
}

// Outlines a piece of a level surface such as the floor. If left < right and from < to, all pieces
// have the same direction, which matters when several are filled as one path.
void onLevel(const Canvas& c, double y, double left, double right, double from, double to)
{
    outline(c, { { left, y, from }, { right, y, from }, { right, y, to }, { left, y, to } });
}

// Needs a finished path. The dark line is stroked first and the filling covers its inner half, so
// a width of 3 leaves 1.5 points visible outside the shape.
void inked(const Canvas& c, const Tone& tone, double width = 3)
{
    c.use(tone.darker(0.7));
    c.strokeKeep(width);
    c.use(tone);
    c.fill();
}

// Draws a doorway in the far wall (side 0), in the left wall (-1) or in the right one (1).
void doorway(const Canvas& c, double side, double grow)
{
    constexpr double kSpring = 520, kRise = 72;
    std::vector<Spot> spots;
    // `across` goes from -1 to 1 over the doorway. Depth is proportional to the reciprocal of the
    // scale, so on a side wall the reciprocal changes evenly: the edges are at scales 1.24 and
    // 1.74, and the middle is at 1.45. This makes the nearer half look wider. `grow` widens the
    // shape for the frame: 14 turns the half width of 74 into 88.8.
    auto add = [&](double across, double y) {
        across *= 1 + grow / 70;
        spots.push_back(side == 0 ? Spot { across * 74, y } : Spot { side * kWall, y, 1 / (0.69 - across * 0.115) });
    };
    add(1, kGround);
    // Follows half an ellipse in 24 parts from the side at 1 to that at -1. Without growth, the
    // arch starts at height 520 and its top is at 448.
    for (int step = 0; step <= 24; ++step)
        add(std::cos(step * std::numbers::pi / 24), kSpring - (kRise + grow) * std::sin(step * std::numbers::pi / 24));
    add(-1, kGround);
    outline(c, spots);
}

// Paints three doorways of decreasing size over each other, so that what remains of the first two
// is a broad frame with a thin gold edge. `beyond` is called at once and paints only inside the
// opening.
void door(const Canvas& c, double side, const std::function<void()>& beyond)
{
    doorway(c, side, 14);
    inked(c, lacquer.darker(0.2), 4);
    doorway(c, side, 3);
    inked(c, tones::gold, 1.5);
    doorway(c, side, 0);
    c.within([&] {
        c.down(430, 800, { { 0, tones::night.darker(0.3) }, { 0.45, { 0.42, 0.22, 0.26 } }, { 0.85, candle } });
        cairo_paint(c.cr());
        beyond();
    });
}

// Calls `path` three times, for a dark border, a gold stripe and the red middle. Each call has to
// build the whole outline, moved inwards by the inset, as it is filled right afterwards.
void carpet(const Canvas& c, const std::function<void(double inset)>& path)
{
    for (auto& [inset, tone] :
        { std::pair { 0.0, lacquer.darker(0.55) }, { 4.0, tones::gold.darker(0.15) }, { 7.0, lacquer } }) {
        path(inset);
        c.down(kGround, c.height, { { 0, tone.darker(0.1) }, { 1, tone.darker(0.55) } });
        c.fill();
    }
}

void stairs(const Canvas& c)
{
    halo(c, kEyeX, 480, 190, 1);
    // Goes from the farthest step to the nearest, since each step is 40 high and the next one
    // covers its lower part. The rises shrink by 14 percent each: the lowest step is 26.6 above
    // the ground, and the eighth is about 133 above it. The lowest step also reaches below the
    // ground, where the doorway cuts it off.
    for (int step = 7; step >= 0; --step) {
        const double half = 80 - 5 * step, top = kGround - 190 * (1 - std::pow(0.86, step + 1));
        c.box(kEyeX - half, top, 2 * half, 40, 2);
        c.down(top, top + 26, { { 0, tones::cream }, { 0.25, candle }, { 1, kTimber.lighter(0.04 * step) } });
        c.fill();
        c.box(kEyeX - half * 0.5, top, half, 40, 0);
        c.use(lacquer.alpha(0.7));
        c.fill();
    }
}

void roundWindow(const Canvas& c, const Tone& sky, Dice& dice)
{
    constexpr double kY = 530, kRadius = 62;
    c.circle(kEyeX, kY, kRadius);
    c.within([&] {
        c.down(kY - kRadius, kY + kRadius, { { 0, tones::night }, { 1, sky } });
        cairo_paint(c.cr());
        // The stars only extend the path here. They are filled together with the moon below, in
        // the same colour. Some lie outside the round window, and the clipping removes them.
        for (int star = 0; star < 24; ++star)
            c.circle(kEyeX + dice.between(-60, 60), kY + dice.between(-60, 20), dice.between(0.6, 1.6));
        c.circle(kEyeX + 20, kY - 20, 15);
        c.use(tones::cream);
        c.fill();
        cloud(c, kEyeX - 14, kY + 36, 60, sky.lighter(0.5));
    });
    // The frame is stroked from 59.5 to 70.5 points around the middle and so covers the window's
    // edge at 62. The path is kept for the gold line along the middle of the frame.
    c.circle(kEyeX, kY, kRadius + 3);
    c.use(kTimber);
    c.strokeKeep(11);
    c.use(tones::gold);
    c.stroke(2);
}

void hangingScroll(const Canvas& c, const Look& look, double side, const Tone& tone)
{
    onSide(c, side, 480, 610, 1.32, 1.6);
    inked(c, tones::cream.mix(candle, 0.4), 2);
    for (double y : { 476, 608 }) {
        onSide(c, side, y, y + 6, 1.3, 1.63);
        inked(c, kTimber, 2);
    }
    cairo_save(c.cr());
    // The symbol is placed in the middle of the scroll as it appears at scale 1.46: the height 545
    // becomes 520 + 25 * 1.46 = 556.5. The narrowing to 0.6 imitates the slanted view of the side
    // wall.
    cairo_translate(c.cr(), kEyeX + side * kWall * 1.46, 556);
    cairo_scale(c.cr(), 0.6, 1);
    c.glyph(look.sources.iconFont, look.option("symbol", "leaf"), 0, 0, 66);
    // Restoring ends the narrowing for later drawing. Cairo's path isn't part of the saved state,
    // so the symbol is still there to be filled.
    cairo_restore(c.cr());
    c.use(tone.darker(0.4));
    c.fill();
}

void tiles(const Canvas& c, const Tone& tone, Dice& dice)
{
    // Each row ends at 1.175 times the scale at which it starts. After eight rows the scale is
    // 3.63, which is past the picture's lower edge at 3.42. The six columns fill the floor between
    // the walls, from -160 to 160.
    for (int row = 0; row < 8; ++row)
        for (int column = -3; column < 3; ++column) {
            onLevel(c, kGround, column * kWall / 3, (column + 1) * kWall / 3, std::pow(1.175, row),
                std::pow(1.175, row + 1));
            c.use(tone.darker(((row + column) & 1 ? 0.3 : 0.08) + dice.between(0, 0.07)));
            c.fillKeep();
            c.use(tone.darker(0.6));
            c.stroke(1.5);
        }
}

}

// Paints from the far wall towards the viewer, as nothing here sorts by depth: floor, far wall
// with its window, side walls, gateways, lanterns and flags. The shade at the edges comes last.
void paintLanding(Canvas& c, const Look& look)
{
    const auto wall = look.tone(0, candle), ground = look.tone(1, kTimber), sky = look.tone(2, lacquer);
    Dice dice(look.seed);
    c.use(kTimber.darker(0.55));
    cairo_paint(c.cr());
    tiles(c, ground, dice);

    c.box(kEyeX - kWall, kCeiling, 2 * kWall, kGround - kCeiling, 0);
    c.down(kCeiling, kGround, { { 0, wall.darker(0.3) }, { 0.5, wall }, { 1, wall.darker(0.1) } });
    c.fill();
    c.box(kEyeX - kWall, 630, 2 * kWall, kGround - 630, 0);
    inked(c, kTimber);
    roundWindow(c, sky, dice);
    for (double side : { -1, 1 }) {
        // The side walls go on to kNearest, 3.5, although they leave the picture at 2.25, so no
        // strip at the edges stays bare.
        onSide(c, side, kCeiling, kGround, 1, kNearest);
        c.down(100, 900, { { 0, wall.darker(0.6) }, { 0.55, wall.darker(0.16) }, { 1, wall.darker(0.35) } });
        c.fill();
        onSide(c, side, 630, kGround, 1, kNearest);
        inked(c, kTimber.darker(0.2));
        hangingScroll(c, look, side, wall);
    }

    // Two gateways, the farther one first. Each consists of two pillars and a beam.
    for (double near : { 1.0, 2.0 }) {
        for (double side : { -1, 1 }) {
            const double x = side * kWall, in = x - side * 17;
            outline(c, { { x, kCeiling, near }, { in, kCeiling, near }, { in, kGround, near }, { x, kGround, near } });
            inked(c, lacquer.darker(0.28));
            // The pillar is 17 wide and its foot 24, so the foot sticks out 3.5 on each side. Its
            // size and position are multiplied by the scale here, because c.box doesn't know the
            // perspective.
            c.box(kEyeX + (x - side * 8.5 - 12) * near, kEyeY + (kGround - 14 - kEyeY) * near, 24 * near, 17 * near, 4);
            inked(c, tones::gold.darker(0.25));
        }
        c.box(kEyeX - (kWall + 4) * near, kEyeY + (kCeiling - kEyeY) * near, 2 * (kWall + 4) * near, 24 * near, 3);
        inked(c, kTimber);
    }
    for (double side : { -1, 1 }) {
        const double x = kEyeX + side * 116;
        c.box(x - 1, kCeiling + 24, 2, 30, 0);
        c.use(tones::night);
        c.fill();
        halo(c, x, 410, 130, 0.55);
        lantern(c, x, 378, 46);
    }
    // Small flags along the far beam
    for (int flag = -4; flag <= 4; ++flag) {
        // The flags hang on a curve, at 374 in the middle and at 354.8 at both ends, just under
        // the beam. Shifting the upper corners by `flag` in opposite directions tilts each flag
        // along that curve.
        const double x = kEyeX + flag * 22, y = kCeiling + 44 - flag * flag * 1.2;
        const Tone colours[] = { lacquer, tones::gold, sky.lighter(0.3), tones::cream };
        c.polygon({ x - 10, y + flag, x + 10, y - flag, x, y + 22 });
        inked(c, colours[(flag + 4) % 4], 1.5);
    }
    // The shade is clear up to 0.35 * 720 = 252 points from the middle and grows towards the
    // corners.
    c.around(kEyeX, 560, 720, { { 0.35, tones::night.alpha(0) }, { 1, tones::night.darker(0.5).alpha(0.85) } });
    cairo_paint(c.cr());
}

// Paints what is added to a hall: its doors, and carpets that lead to them.
void paintWays(Canvas& c, const Look& look)
{
    const auto doors = look.option("doors", "a");
    const bool upwards = doors == "stairs";
    // "stairs" needs its own case: it contains the letters a and r, and a plain search would open
    // a door on the right as well.
    auto has = [&](char way) { return upwards ? way == 'a' : doors.find(way) != std::string::npos; };
    // The carpet to the viewer and the one across are a single path, so no border is drawn where
    // they meet. Both run in the same direction, which keeps their overlap filled under cairo's
    // winding rule. Without a door ahead, the first one starts at the far edge of the one across.
    carpet(c, [&](double inset) {
        const double from = 1.3 + inset / 250, to = 1.66 - inset / 180;
        onLevel(c, kGround, inset - 52, 52 - inset, has('a') ? 1 : from, kNearest);
        if (has('l') || has('r'))
            onLevel(c, kGround, has('l') ? -kWall : 0, has('r') ? kWall : 0, from, to);
    });
    // The doors come after the carpets. What is painted in the lambda appears only within the
    // opening, so the glow and the carpet beyond can't spill onto the wall.
    if (has('a'))
        door(c, 0, [&] {
            if (upwards)
                return stairs(c);
            halo(c, kEyeX, 590, 110, 0.7);
            lantern(c, kEyeX, 520, 22);
            c.polygon({ kEyeX - 52, kGround, kEyeX - 16, 640, kEyeX + 16, 640, kEyeX + 52, kGround });
            c.use(lacquer.alpha(0.75));
            c.fill();
        });
    for (auto [way, side] : { std::pair { 'l', -1.0 }, { 'r', 1.0 } })
        if (has(way))
            door(c, side, [&c, x = kEyeX + side * 245] { halo(c, x, 680, 150, 0.7); });
}

// Paints the tower from outside. It stands on legs, because in the game's story, a footstool has grown into this tower.
void paintTower(Canvas& c, const Look& look)
{
    const auto wall = look.tone(0, candle), roof = look.tone(1, lacquer);
    const double middle = c.width / 2.0;
    // These values describe the storey being painted and change with every turn of the loop below.
    // The legs and the platform use them first, while they still have the size of the lowest
    // storey.
    double foot = c.height - 46, half = c.width * 0.24, tall = c.height * 0.15, x = middle;
    for (double side : { -1, 1 }) {
        const double leg = middle + side * half;
        c.polygon({ leg - 12, foot, leg + 12, foot, leg + side * 14 + 7, foot + 42, leg + side * 14 - 7, foot + 42 });
        inked(c, kTimber);
    }
    c.box(middle - half - 26, foot - 4, 2 * half + 52, 18, 8);
    inked(c, kTimber.lighter(0.15));
    for (int storey = 0; storey < 7; ++storey) {
        const double top = foot - tall, eave = half * 1.5;
        c.box(x - half, top, 2 * half, tall, 2);
        inked(c, wall.darker(0.35));
        for (double across : { -0.58, 0.0, 0.58 }) {
            halo(c, x + across * half, foot - tall * 0.36, tall * 0.6, 0.5);
            c.box(x + (across - 0.16) * half, foot - tall * 0.6, half * 0.32, tall * 0.48, half * 0.14);
            inked(c, candle.lighter(0.4), 2);
        }
        cairo_move_to(c.cr(), x - eave, top);
        cairo_curve_to(c.cr(), x - half, top + tall * 0.32, x + half, top + tall * 0.32, x + eave, top);
        cairo_curve_to(c.cr(), x + half, top, x + half, top - tall * 0.1, x + half * 0.7, top - tall * 0.16);
        cairo_line_to(c.cr(), x - half * 0.7, top - tall * 0.16);
        cairo_curve_to(c.cr(), x - half, top - tall * 0.1, x - half, top, x - eave, top);
        inked(c, roof);
        for (double side : { -1, 1 })
            lantern(c, x + side * (eave - 4), top + 3, tall * 0.22);
        // The next storey starts inside this roof, which reaches up to 0.16 of the height, so no
        // sky shows between them. This has to use `tall` before it shrinks.
        foot = top - tall * 0.12;
        x += storey * 1.6; // each storey is moved to the side, so the tower leans
        half *= 0.86;
        tall *= 0.86;
    }
    // `x` has been moved once more after the top storey, by 9.6. Subtracting 8 brings the star
    // back to nearly above that storey.
    halo(c, x - 8, foot - 14, 40, 1);
    c.star(x - 8, foot - 14, 14, 5, 0.45);
    inked(c, tones::gold.lighter(0.4), 2);
}

void paintCoffer(Canvas& c, const Look& look)
{
    const auto wood = look.tone(0, lacquer), metal = look.tone(1, tones::gold);
    const auto open = look.option("open", "no");
    // From here on, the picture measures 100 x 100 whatever its real size, and line widths are
    // scaled with it.
    cairo_scale(c.cr(), c.width / 100.0, c.height / 100.0);
    c.ellipse(50, 92, 46, 7);
    c.use(tones::night.alpha(0.45));
    c.fill();
    // Paints a part of the chest with its two metal bands. The bands are 2 points longer than the
    // part at both ends, so clipping removes their upper and lower outlines and they seem to wrap
    // around it.
    auto banded = [&](double top, double height, double round, const Tone& tone) {
        c.box(12, top, 76, height, round);
        c.use(wood.darker(0.75));
        c.strokeKeep(3.5);
        c.within([&] {
            c.down(top, top + height, { { 0, tone.lighter(0.2) }, { 1, tone.darker(0.3) } });
            cairo_paint(c.cr());
            for (double x : { 21, 70 }) {
                c.box(x, top - 2, 9, height + 4, 0);
                inked(c, metal, 1.4);
            }
        });
    };
    // The lid reaches below 57, where the chest's body begins, and the body is painted later and
    // covers its lower end. Any value other than "no" opens the lid, but only "yes" adds the
    // coins, so another value shows an empty chest.
    if (open == "no") {
        banded(28, 50, 18, wood);
    } else {
        banded(12, 50, 12, wood.darker(0.45));
        c.box(16, 48, 68, 14, 3);
        inked(c, tones::night, 1);
    }
    if (open == "yes") {
        halo(c, 50, 48, 46, 1);
        for (int coin = 0; coin < 13; ++coin) {
            // The remainder scatters the coins without dice: x is 22, 59, 39, 76 and so on. As 37
            // and 57 have no common divisor, no two of the 13 coins share a place. The next line
            // puts coins near the middle higher, which forms a heap.
            const double x = 22 + coin * 37 % 57;
            c.circle(x, 47 + std::abs(x - 50) * 0.25 + coin * 0.5, 6);
            inked(c, tones::gold.lighter(0.1 * (coin % 4)), 1.4);
        }
    }
    banded(57, 35, 4, wood);
    c.box(10, 54, 80, 7, 2);
    inked(c, metal, 2);
    c.circle(50, 62, 9);
    inked(c, metal.lighter(0.25), 2);
    // The circle and the box are filled together and form the keyhole.
    c.circle(50, 60.5, 2.6);
    c.box(48.8, 61, 2.4, 6, 1);
    c.use(tones::ink);
    c.fill();
}

}
