// Paints a map of the campaign: a landscape with a winding road that ends at a house on the horizon.
#include "tools/packer/motifs.h"
#include "tools/packer/props.h"

#include <algorithm>
#include <cmath>
#include <sstream>

namespace pack {

namespace {

// y grows downwards. The house's foot is 22 below the horizon, so the house stands on the ground
// and reaches into the sky.
constexpr int kLandWidth = 640, kLandHeight = 960;
constexpr double kHorizon = 258, kGoalX = 440, kGoalFoot = 280;

struct Spot {
    double x, y;
};

// An empty text gives no parts, and a comma at the end adds none: "1,2," gives "1" and "2".
std::vector<std::string> commaList(const std::string& text)
{
    std::vector<std::string> parts;
    std::istringstream all(text);
    for (std::string part; std::getline(all, part, ',');)
        parts.push_back(part);
    return parts;
}

// Paints one map. The constructor reads the colours and traces the road, because ponds and props
// need to know where it runs before anything is painted. All random choices come from one seeded
// Dice, so the same seed gives the same map, and one more or one fewer throw in a step changes
// what the later steps paint.
class Land {
public:
    Land(const Canvas& canvas, const Look& look)
        : c(canvas)
        , m_look(look)
        , m_dice(look.seed)
        , m_high(look.tone(0, tones::night))
        , m_low(look.tone(1, candle))
        , m_ground(look.tone(2, { 0.4, 0.6, 0.3 }))
        , m_night(m_high.light() < 0.25)
        , m_snowy(m_ground.light() > 0.7)
    {
        auto way = commaList(look.option("way"));
        if (way.size() < 6 || way.size() % 2)
            look.row.fail("a land's 'way=' is the x,y of two or more stages, and of the chest");
        // The option counts y from the bottom, the canvas from the top: "100,200" becomes x 100, y
        // 760.
        for (size_t i = 0; i < way.size(); i += 2)
            m_clearings.push_back({ std::stod(way[i]), kLandHeight - std::stod(way[i + 1]) });
        traceRoad();
    }

    // The order matters. Ponds claim their space before `scatter` looks for room, and the house
    // comes before the props, so that those in front can cover it. The shade needs a canvas whose
    // sky is still empty. The lights come last, so that nothing darkens them.
    void paint()
    {
        ground();
        for (int i = 0; i < m_look.number("ponds", 0); ++i)
            pond();
        road();
        scatter();
        goal();
        for (auto& [prop, at, size] : m_standing)
            stand(*prop, at, size);
        shade();
        cairo_push_group(c.cr()); // painted separately, because it isn't shaded like the ground
        sky();
        cairo_pop_group_to_source(c.cr());
        // DEST_OVER puts the sky behind everything that is already painted.
        paintWith(CAIRO_OPERATOR_DEST_OVER);
        lights();
    }

private:
    struct Standing {
        const Prop* prop;
        Spot at;
        double size;
    };
    // A place that a pond or prop occupies, so that isFree keeps others away.
    struct Taken {
        Spot at;
        double reach;
    };

    // Returns the scale for things that stand at y: 0.62 at the horizon, 0.93 halfway down and
    // 1.24 at the lower edge.
    static double nearness(double y) { return 0.62 + 0.62 * (y - kHorizon) / (kLandHeight - kHorizon); }

    void paintWith(cairo_operator_t mode) const
    {
        cairo_set_operator(c.cr(), mode);
        cairo_paint(c.cr());
        // OVER is Cairo's default, which the rest of the painting relies on.
        cairo_set_operator(c.cr(), CAIRO_OPERATOR_OVER);
    }

    // Between the stages, the road follows the same curve as the dots that the game draws.
    void traceRoad()
    {
        // The last clearing belongs to the chest. It gets a stone and free space, but the road
        // doesn't lead there.
        const int stages = int(m_clearings.size()) - 1;
        // Index -1 is the last stage, and indexes past the end stay at the last one. With three
        // stages, the first curve uses stages 2, 0, 1, 2 and the second 0, 1, 2, 2.
        auto stage = [&](int i) { return m_clearings[size_t(i < 0 ? stages - 1 : std::min(i, stages - 1))]; };
        // Adds points of a cubic curve from `b` to `to`. Its direction is (to - a) / 2 at the
        // start and (d - b) / 2 at the end, so curves in a row join without a corner. Halfway,
        // `share` is 0.5, `leave` 0.0625 and `come` -0.0625. The loop stops before `to`, where the
        // next curve begins.
        auto trace = [this](Spot a, Spot b, Spot to, Spot d) {
            for (double u = 0; u < 1; u += 0.02) {
                const double u2 = u * u, u3 = u2 * u, leave = (u3 - 2 * u2 + u) / 2, come = (u3 - u2) / 2;
                const double share = 3 * u2 - 2 * u3;
                m_road.push_back({ b.x + (to.x - b.x) * share + (to.x - a.x) * leave + (d.x - b.x) * come,
                    b.y + (to.y - b.y) * share + (to.y - a.y) * leave + (d.y - b.y) * come });
            }
        };
        // The road enters from below the picture, 70 to the side of the first stage: a stage at x
        // 200 gives x 130, and one at x 400 gives x 470.
        const Spot entry { stage(0).x + (stage(0).x < 320 ? -70 : 70), kLandHeight + 20 }, door { kGoalX, kGoalFoot };
        trace(entry, entry, stage(0), stage(0));
        for (int i = 0; i + 1 < stages; ++i)
            trace(stage(i - 1), stage(i), stage(i + 1), stage(i + 2));
        trace(stage(stages - 1), stage(stages - 1), door, { door.x - 60, door.y - 90 });
    }

    // Tells whether something with its foot at `at` keeps clear of the road, the clearings, the
    // house and what was placed before. `reach` is half its width.
    bool isFree(Spot at, double reach, double height) const
    {
        auto near = [&](Spot other, double room) {
            // Measures from the nearest point on a line that goes from the foot up to 70% of the
            // height, so that tall things don't hide the road behind them. With the foot at 500
            // and height 100, the line covers 430 to 500, and a road point at 450 has no vertical
            // distance.
            return std::hypot(other.x - at.x, other.y - std::clamp(other.y, at.y - height * 0.7, at.y)) < room + reach;
        };
        auto crowded = [&](const Taken& other) {
            // Depth counts 1.5 times, so things may stand closer behind each other than side by
            // side: 20 instead of 30 if their reaches add up to 30.
            return std::hypot(other.at.x - at.x, (other.at.y - at.y) * 1.5) < other.reach + reach;
        };
        return std::ranges::none_of(m_road, [&](Spot on) { return near(on, 22 * nearness(on.y)); })
            && std::ranges::none_of(m_clearings,
                [&](Spot on) {
                    return near({ on.x, on.y + 14 }, 56);
                })
            && !near({ kGoalX, kGoalFoot - 20 }, 66) && std::ranges::none_of(m_taken, crowded);
    }

    void sky()
    {
        c.down(70, kHorizon, { { 0, m_high }, { 0.6, m_high.mix(m_low, 0.65) }, { 1, m_low } });
        cairo_paint(c.cr());
        // By day there are no stars, and the loop throws no dice.
        for (int i = 0; m_night && i < 70; ++i) {
            c.circle(m_dice.between(0, kLandWidth), m_dice.between(100, 230), m_dice.between(0.5, 1.6));
            c.use({ 1, 1, 0.92, m_dice.between(0.25, 0.9) });
            c.fill();
        }
        const double sunX = m_dice.between(270, 340);
        halo(c, sunX, 172, 170, m_night ? 0.3 : 0.7);
        c.circle(sunX, 172, 26);
        c.use({ 1, 0.97, 0.86 });
        c.fill();
        for (double x : { 150, 380, 560 })
            cloud(c, x + m_dice.between(-30, 30), m_dice.between(146, 190), m_dice.between(44, 76),
                m_low.lighter(0.6).alpha(m_night ? 0.16 : 0.55));
        const auto far = m_high.mix(m_low, 0.5).darker(0.16);
        // A peak is 200 wide and the steps are at most 130, so neighbours overlap and the chain
        // has no gaps.
        for (double x = -20; x < kLandWidth + 60; x += m_dice.between(70, 130))
            peak(x, m_dice.between(0.6, 1) * (m_snowy ? 118 : 66), far);
        hill(c, kHorizon - 18, 10, m_dice.between(0, 6), 11, far.mix(m_ground, m_night ? 0.12 : 0.4).darker(0.14), far);
    }

    void peak(double x, double height, const Tone& tone) const
    {
        const double top = kHorizon - height, half = 100;
        c.polygon({ x - half, kHorizon, x - half * 0.4, top + height * 0.42, x, top, x + half * 0.3,
            top + height * 0.26, x + half, kHorizon });
        c.down(top, kHorizon, { { 0, tone }, { 1, tone.mix(m_low, 0.7) } });
        c.fillKeep();
        // The outline is still the path here, and it keeps the snow and the shadow inside the
        // mountain.
        c.within([&] {
            c.polygon({ x - 60, top, x + 60, top, x + 40, top + 34, x + 16, top + 26, x + 2, top + 40, x - 12, top + 27,
                x - 40, top + 40 });
            c.use(tone.lighter(0.85).alpha(m_snowy ? 0.85 : 0));
            c.fill();
            c.polygon({ x, top, x + half, top, x + half, kHorizon, x + 14, kHorizon, x - 6, top + height * 0.5 });
            c.use(m_high.darker(0.5).alpha(0.14));
            c.fill();
        });
    }

    void ground()
    {
        const auto haze = m_ground.mix(m_low, 0.35);
        for (double x = 4; x < kLandWidth; x += m_dice.between(8, 26))
            pine(c, x, kHorizon + 8, m_dice.between(20, 38), haze.mix({ 0.13, 0.33, 0.3 }, 0.6));
        // The steps grow towards the viewer: the first hill is at 258, the next at 320 and then at
        // about 387.
        for (double y = kHorizon; y < kLandHeight; y += 100 * nearness(y)) { // hills, one behind the other
            // The haze fades over the first 200 rows below the horizon. At y 358, half of it is
            // left.
            const auto tone = haze.mix(m_ground, std::min((y - kHorizon) / 200, 1.0));
            hill(c, y, y == kHorizon ? 4 : 17, m_dice.between(0, 6), m_dice.between(4, 7), tone.lighter(0.13),
                tone.darker(0.2));
        }
        for (int i = 0; i < 260; ++i) { // grass and flowers, or glitter on snow
            const double x = m_dice.between(0, kLandWidth), y = m_dice.between(kHorizon + 24, kLandHeight);
            const double size = 7 * nearness(y);
            for (double lean : { -0.6, 0.0, 0.6 })
                c.polygon({ x - 1.2, y, x + lean * size, y - size, x + 1.2, y });
            c.use(m_ground.darker(0.35).alpha(m_snowy ? 0.1 : 0.45));
            c.fill();
            // One tuft in four has a flower, since a radius of 0 paints nothing. Every second
            // flower is yellow, unless there's snow.
            c.circle(x, y - size, i % 4 ? 0 : size * 0.3);
            c.use(m_snowy || i % 8 ? Tone {} : Tone { 1, 0.82, 0.4 });
            c.fill();
        }
    }

    // Paints a pond that is as large as the free space allows.
    void pond()
    {
        // Each attempt tries one random spot and is slightly smaller than the one before, and the
        // first spot that fits is taken. If none fits down to a reach of 26, there's no pond.
        for (double reach = 74; reach > 26; reach -= 0.1) {
            const Spot at { m_dice.between(10, kLandWidth - 10), m_dice.between(kHorizon + 60, 830) };
            // Two circles side by side stand for the pond, because it's much wider than high.
            if (!isFree({ at.x - reach / 2, at.y }, reach / 2, 0) || !isFree({ at.x + reach / 2, at.y }, reach / 2, 0))
                continue;
            const Tone water = Tone { 0.3, 0.62, 0.82 }.mix(m_low, 0.2).lighter(m_snowy ? 0.35 : 0);
            // The first round paints the bank, 5 wider on all sides, and the second one the water
            // on it.
            for (double bank : { 5, 0 }) {
                c.ellipse(at.x - reach * 0.2, at.y - reach * 0.08, reach * 0.8 + bank, reach * 0.36 + bank);
                c.ellipse(at.x + reach * 0.3, at.y + reach * 0.12, reach * 0.7 + bank, reach * 0.32 + bank);
                if (bank > 0)
                    c.use(m_ground.darker(0.38));
                else
                    c.down(at.y - reach / 2, at.y + reach / 2, { { 0, water.darker(0.2) }, { 1, water.lighter(0.4) } });
                c.fill();
            }
            for (double row : { -0.2, 0.0, 0.2 })
                c.box(at.x + reach * m_dice.between(-0.55, 0.2), at.y + reach * row, reach * 0.4, 2.2, 1);
            c.use({ 1, 1, 1, 0.55 });
            c.fill();
            m_taken.push_back({ at, reach * 0.9 });
            return;
        }
    }

    void road()
    {
        const Tone sand = m_snowy ? Tone { 0.72, 0.7, 0.76 } : Tone { 0.9, 0.77, 0.54 }.mix(m_ground, 0.1);
        // Each layer covers the whole road before the next one starts. Otherwise the dark edge of
        // one point would lie across the sand of the point before it.
        for (auto [edge, tone] : { std::pair { 3.5, m_ground.darker(0.42) }, { 0, sand.darker(0.1) }, { -5, sand } }) {
            c.use(tone);
            for (auto [x, y] : m_road) {
                c.ellipse(x, y, 25 * nearness(y) + edge, 20 * nearness(y) + edge);
                c.fill();
            }
        }
        for (size_t i = 0; i < m_road.size(); i += 5)
            c.ellipse(m_road[i].x + m_dice.between(-11, 11), m_road[i].y + m_dice.between(-8, 8),
                m_dice.between(2, 5.5), m_dice.between(1.5, 2.6));
        c.use(sand.darker(0.5).alpha(0.25));
        c.fill();
        for (auto [x, y] : m_clearings) { // a round stone below each stage's marker
            for (auto [drop, tone] :
                { std::pair { 16, sand.grey(0.5).darker(0.4) }, { 9, sand.grey(0.5).lighter(0.3) } }) {
                c.ellipse(x, y + drop, 46, 25);
                c.use(sand.darker(0.7));
                c.strokeKeep(3);
                c.use(tone);
                c.fill();
            }
            c.ellipse(x, y + 9, 33, 16);
            c.use(sand.darker(0.5).alpha(0.35));
            c.stroke(2);
        }
    }

    // Places trees, houses and other props where there's room. The option `props` lists their kinds: the land gets only
    // a few props of the first kind, and many of the others.
    void scatter()
    {
        std::vector<const Prop*> props;
        // emplace_back returns the new pointer, which is null for an unknown name.
        for (auto& name : commaList(m_look.option("props", "tree")))
            if (!props.emplace_back(findProp(name)))
                m_look.row.fail("no prop is named '" + name + "'");
        // Tries random spots until `count` props are placed or the attempts run out, so a crowded
        // land simply gets fewer. Nothing is painted yet.
        auto sow = [this](const Prop& prop, int count, int attempts) {
            while (count > 0 && attempts-- > 0) {
                const Spot at { m_dice.between(0, kLandWidth), m_dice.between(kHorizon + 14, 900) };
                const double size = nearness(at.y) * m_dice.between(0.9, 1.12);
                if (!isFree(at, prop.reach * size, prop.height * size))
                    continue;
                m_standing.push_back({ &prop, at, size });
                // Things that shine claim half as much space again.
                m_taken.push_back({ at, prop.reach * size * (prop.lampHeight > 0 ? 1.5 : 1) });
                --count;
            }
        };
        // The first kind gets many attempts while there's still room. Then come the lamps, and
        // then 260 single attempts that take turns among the other kinds: with three kinds, 1, 2,
        // 1, 2. If just one kind is listed, it's used here too.
        sow(*props[0], 5, 300);
        sow(*findProp("lamp"), 4, 100);
        for (size_t i = 0; i < 260; ++i)
            sow(*props[props.size() > 1 ? 1 + i % (props.size() - 1) : 0], 1, 1);
        // Far props are painted first, so that nearer ones cover them.
        std::ranges::sort(m_standing, {}, [](const Standing& each) { return each.at.y; });
    }

    void goal() const
    {
        Canvas house(240, 240);
        paintHouse(house, { m_look.row, m_look.sources, { m_look.tone(3, lacquer) }, m_look.seed });
        constexpr double kScale = 0.66;
        // Puts the point (120, 222) of the house picture on the goal. The picture's corner is then
        // at about (361, 133).
        c.draw(house, kGoalX - 120 * kScale, kGoalFoot - 222 * kScale, kScale);
    }

    void stand(const Prop& prop, Spot at, double size)
    {
        cairo_save(c.cr());
        // Props are drawn around (0, 0), which is the middle of their foot. Restoring afterwards
        // keeps the shift and scale from adding up.
        cairo_translate(c.cr(), at.x, at.y);
        cairo_scale(c.cr(), size, size);
        c.ellipse(3, 0, prop.reach * 1.1, prop.reach * 0.3);
        c.use({ 0.04, 0.06, 0.16, 0.22 });
        c.fill();
        prop.draw(c, m_dice);
        cairo_restore(c.cr());
    }

    // Tints everything on the ground with the colour of the sky. Near things are tinted most.
    void shade() const
    {
        // At night the tint's alpha runs from 0.31 at the top to 0.78 at the bottom. By day it
        // depends on the sky: a light of 0.5 gives a gloom of 0.1, and so 0.06 to 0.36.
        const double gloom = m_night ? 0.52 : 0.4 * (0.75 - m_high.light());
        const auto tone = m_high.darker(m_night ? 0 : 0.3);
        c.down(kHorizon - 100, kLandHeight,
            { { 0, tone.alpha(gloom * 0.6) }, { 0.6, tone.alpha(gloom) },
                { 1, tone.darker(0.4).alpha(gloom + 0.26) } });
        // ATOP colours just what is already painted, so the empty sky stays empty for the real
        // one.
        paintWith(CAIRO_OPERATOR_ATOP);
    }

    void lights() const
    {
        const double strength = m_night ? 0.62 : 0.3;
        halo(c, kGoalX, kGoalFoot - 36, 100, strength * 0.6);
        for (auto& [prop, at, size] : m_standing)
            if (prop->lampHeight > 0)
                halo(c, at.x + 4 * size, at.y - prop->lampHeight * size, 52 * size, strength);
    }

    const Canvas& c;
    const Look& m_look;
    Dice m_dice;
    // m_night and m_snowy are computed from these tones, so they must be declared after them.
    const Tone m_high, m_low, m_ground;
    const bool m_night, m_snowy;
    std::vector<Spot> m_clearings, m_road;
    std::vector<Standing> m_standing;
    std::vector<Taken> m_taken;
};

}

// Paints the whole map, or a strip of its horizon if the picture isn't as high as a map. The left side of the strip is
// dark, so that a title on it is readable.
void paintLand(Canvas& c, const Look& look)
{
    if (c.height == kLandHeight)
        return Land(c, look).paint();
    Canvas whole(kLandWidth, kLandHeight);
    Land(whole, look).paint();
    const double scale = double(c.width) / kLandWidth;
    c.box(0, 0, c.width, c.height, 14);
    c.within([&] {
        // Row 292 of the map, just below the house's foot, lands on the strip's lower edge. A
        // strip of 320 x 100 has scale 0.5 and shows rows 92 to 292.
        c.draw(whole, 0, c.height - (kGoalFoot + 12) * scale, scale);
        c.around(0, c.height, c.width * 0.62, { { 0, tones::night.alpha(0.8) }, { 1, tones::night.alpha(0) } });
        cairo_paint(c.cr());
    });
}

}
