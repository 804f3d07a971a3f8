// Tests of the parts of particle emitters, such as curves and shapes.
#include "tests/particles/particles.h"

using namespace Q5NParticles;

namespace {
constexpr double kFirst = 0, kSecond = 0.99; // random values that choose the first or the second of two alternatives
}

TEST(ParticleParts, CurvesTakeTheirNearestPoint)
{
    Q5NValueOption option { 50, 100 };
    // Without a curve only the chance matters, 50 + 0.5 * 50 = 75, and the time of 9 has no
    // effect.
    EXPECT_EQ(option.getValue(0.5f, 9), 75);
    option = { 1, 1, true, { 0, 1, 2, 3, 4 } };
    // Five points lie 0.25 apart. A time of 0.6 is at 0.6 * 4 = 2.4, nearest to point 2, while
    // 0.65 is at 2.6, nearest to point 3. Times outside 0 to 1 take the end points, and NaN takes
    // the first.
    for (auto [time, value] : { std::pair { 0.6, 2 }, { 0.65, 3 }, { 1.7, 4 }, { -3.0, 0 }, { double(NAN), 0 } })
        EXPECT_EQ(option.getValue(0, float(time)), value) << time;
}

TEST(ParticleParts, ShapesPlaceAndAim)
{
    Q5NPointShape point;
    // The angles go from -30 to 30, so a chance of 0 gives -30.
    point.spread = 60;
    Q5NLineShape ends, apart;
    ends.length = apart.length = 100;
    ends.endsOnly = true;
    ends.orientation = 1;
    // The direction then follows from the place: 0.3 * 100 - 50 = -20 is below the middle, so the
    // particle flies down.
    apart.randomDirEnable = false;
    Q5NRectShape edge, leftwards;
    edge.setWidth(100);
    edge.setHeight(40);
    // Two numbers choose a place in the box, and the third moves it to an edge. 0.5 and 0.75 give
    // (0, 10), and the right edge makes it (50, 10).
    edge.edgeOnly = true;
    edge.setRandomDirEnable(false);
    leftwards.setOrientation(0b0100);
    EXPECT_EQ(leftwards.getOrientation(), 0b0100);
    Q5NEllipseShape arc;
    // The arc goes from 45 to 135 degrees. A chance of 0 means 45 degrees, and half way in the
    // distance is 50, so x and y are 50 * 0.7071.
    arc.arc = 90;
    arc.arcCenter = 90;
    arc.spread = 20;
    // The angle then depends on the place on the arc: its start gets the start of the spread, -20
    // / 2 = -10.
    arc.randomAngle = false;

    struct {
        const char* name;
        const Q5NAbstractShape& shape;
        std::vector<double> chances;
        float x, y, angle;
    } const cases[] {
        { "a point's spread", point, { 0 }, 0, 0, -30 },
        { "an end of a line, down", ends, { kSecond }, 0, 50, 270 },
        { "away from a line's middle", apart, { 0.3 }, 0, -20, 270 },
        { "a box's right edge, near its middle", edge, { 0.5, 0.75, 0.25 }, 50, 10, 0 },
        { "a box's upper edge", edge, { 0.75, 0.5, 0.5 }, 25, 20, 90 },
        { "a box, to the left", leftwards, { 0.5, 0.5 }, 0, 0, 180 },
        { "an arc's end, half way in", arc, { 0, 0.5 }, 35.355f, 35.355f, -10 },
    };
    for (auto& [name, shape, chances, x, y, angle] : cases) {
        // The shape takes a random integer modulo 4 to choose an edge of the box. As integers, both 0.25 and 0.5 would
        // choose edge 0. So they are replaced by numbers that result in the integers 1 and 2.
        auto draws = chances;
        // The cases hold references, so the address tells which ones belong to this box.
        if (&shape == &edge)
            draws[2] = draws[2] == 0.25 ? 1 / 2147483648.0 : 2 / 2147483648.0;
        Chances fixed(draws);
        auto birth = shape.InitPosition();
        EXPECT_NEAR(birth.place.x, x, 0.01) << name;
        EXPECT_NEAR(birth.place.y, y, 0.01) << name;
        EXPECT_NEAR(birth.angle, angle, 0.01) << name;
    }
}

TEST(ParticleParts, PicturesScrollAndPlay)
{
    Seen sheet(256, 128);
    sheet.regionWidth = sheet.regionHeight = 64;
    sheet.columns = 4;
    sheet.frameCount = 8;
    sheet.frameRate = 10;
    sheet.scrollSpeedU = 64;
    struct {
        int mode;
        float age, left, top;
    } const cases[] { { 1, 0.55f, 0.25f, 0.5f }, { 1, 0.85f, 0, 0 }, { 0, 2, 0.5f, 0 } };
    Q5NVertex corners[4];
    auto* buffer = reinterpret_cast<unsigned char*>(corners);
    for (auto& [mode, age, left, top] : cases) {
        sheet.animationMode = mode;
        sheet.Initialize();
        ASSERT_EQ(sheet.toBuffer(buffer, sizeof corners, age), int(sizeof corners));
        EXPECT_EQ(corners[3].u, left) << age;
        EXPECT_EQ(corners[3].v, top) << age;
        EXPECT_EQ(corners[1].u, left + 0.25f) << age;
        EXPECT_EQ(corners[1].v, top + 0.5f) << age;
    }
    sheet.pivotX = 0.5f;
    sheet.mirrorY = -1;
    sheet.Initialize();
    sheet.toBuffer(buffer, sizeof corners, 0);
    // The middle of the picture is at 0 without a pivot, from -32 to 32. The pivot moves it by
    // half its width of 64, to the left.
    EXPECT_EQ(corners[0].x, -64);
    EXPECT_EQ(corners[1].x, 0);
    EXPECT_EQ(corners[0].y, 32);
    // Four vertices need 128 bytes, so with 100 nothing is written.
    EXPECT_EQ(sheet.toBuffer(buffer, 100, 0), 0);
}

TEST(ParticleParts, ARibbonJoinsPairs)
{
    struct : Q5NTrailRenderer {
        void onDraw(unsigned char*, unsigned) override { }
    } trail;
    // Three pairs of vertices, 64 bytes each, and space behind them for 12 indices of 2 bytes.
    unsigned char buffer[3 * 64 + 24];
    for (int i = 0; i < 3; ++i)
        EXPECT_EQ(trail.toBuffer(buffer + 64 * i, 64, 0), 64);
    // A single pair has no neighbour to be joined with. Three pairs make two quads of six indices
    // each.
    EXPECT_EQ(trail.triangles(buffer, 64), 0);
    ASSERT_EQ(trail.triangles(buffer, 3 * 64), 12);
    uint16_t indices[12];
    // Copied because the place in a byte buffer needn't be aligned for 16-bit numbers.
    memcpy(indices, buffer + 3 * 64, sizeof indices);
    EXPECT_EQ(std::vector(indices, indices + 12), (std::vector<uint16_t> { 0, 1, 3, 0, 3, 2, 2, 3, 5, 2, 5, 4 }));
}

TEST(ParticleParts, TransformsHangBelowEachOther)
{
    Q5NTransform parent, child;
    parent.setLocalPosition(100, 100);
    parent.setLocalScale(2, 2);
    parent.setLocalRotate(0);
    child.setLocalPosition(10, 0);
    child.setLocalRotate(90);
    child.setParentTransform(&parent);
    // Both ways have to agree. The child's turn makes (1, 0) into (0, 1), the parent doubles it to
    // (0, 2), and the child's origin is at 100 + 2 * 10 = 120.
    for (auto place : { child.TransformVector({ 1, 0 }), child.WorldMatrix3x3().MultiplyVector({ 1, 0 }) }) {
        EXPECT_NEAR(place.x, 120, 1e-3);
        EXPECT_NEAR(place.y, 102, 1e-3);
    }
    // A direction is only turned and gets the length 1, so neither the length of 3 nor the
    // parent's place and scale have an effect.
    auto direction = child.TransformNomDirection({ 3, 0 });
    EXPECT_NEAR(direction.x, 0, 1e-3);
    EXPECT_NEAR(direction.y, 1, 1e-3);
    parent.setLocalRotate(45);
    // The child follows its parent's later change without being set again: 45 + 90.
    EXPECT_EQ(child.getWorldRotate(), 135);
    EXPECT_EQ(child.getWorldScale(), (Q5Vector2 { 2, 2 }));
    // To the right is 360 and not 0, which matters to code that compares angles.
    EXPECT_EQ((Q5Vector2 { 1, 0 }.angle()), 360);
    EXPECT_EQ((Q5Vector2 { 0, -1 }.angle()), 270);
    EXPECT_NEAR(Vector2DAngle({ 1, 0 }, { 0, 2 }), 90, 1e-3);
}
