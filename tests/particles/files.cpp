/*
 * Writes effect files in memory and checks what readEffect() makes of them. `File` appends single
 * fields, writeShape() adds one shape, and wholeFile() joins them to a root with four children,
 * each with an emitter. The fields have no names in the file, so the writers have to keep exactly
 * the order that the reader expects. One test compares the effect that was read with the numbers
 * written; the other damages the same bytes, or nests nodes too deeply, and expects no effect at
 * all.
 */
#include "Base/ZQStream.h"
#include "ParticleSystem/EffectReader.h"
#include "tests/particles/particles.h"
#include "tests/support/flaws.h"

#include <cstring>

using namespace Q5NParticles;

namespace {

// Builds an effect file field by field.
struct File {
    ZQStream stream = ZQStream::CreateWriteStream();

    File& ints(std::initializer_list<int> values)
    {
        for (int value : values)
            stream.WriteInt(value);
        return *this;
    }
    File& floats(std::initializer_list<float> values)
    {
        for (float value : values)
            stream.WriteFloat(value);
        return *this;
    }
    File& flags(std::initializer_list<bool> values)
    {
        for (bool value : values)
            stream.WriteChar(value);
        return *this;
    }
    // Adds a list of numbers. They are little-endian, unlike single numbers.
    template <class Number>
    File& raw(std::initializer_list<Number> values)
    {
        // Copies the numbers as they lie in memory, so their byte order is that of the machine
        // that runs the test.
        stream.WriteBytes({ reinterpret_cast<const char*>(values.begin()), values.size() * sizeof(Number) });
        return *this;
    }
    // Writes the letters alone. The caller has to write their number first.
    File& text(std::string_view text)
    {
        stream.WriteBytes(text);
        return *this;
    }
    // Writes two equal limits, the flag for the use of a curve, and 0 as the number of the curve's
    // points.
    File& option(float value) { return floats({ value, value }).flags({ true }).ints({ 0 }); }
    // The flag for the alignment stands between the second and the third option. From 100 on, the
    // file gets 100 and 101, the flag, and then 102 to 109.
    File& affector(float first, bool align)
    {
        option(first).option(first + 1).flags({ align });
        for (int i = 2; i < 10; ++i)
            option(first + float(i));
        return *this;
    }
    std::string bytes() const { return std::string(stream.Data()); }
};

constexpr int kShapes = 4;

void writeShape(File& file, int kind)
{
    file.ints({ kind });
    switch (kind) {
    case 0: file.floats({ 11 }); break;
    case 1: file.floats({ 12 }).flags({ false, true }).ints({ 2 }); break;
    case 2: file.floats({ 13, 14 }).flags({ false, true }).ints({ 0b0110 }); break;
    case 3: file.floats({ 15, 16, 17, 18, 19 }).flags({ false, true }); break;
    }
}

// Returns a file whose root has a child for each kind of shape. The kinds of rates and renderers alternate.
std::string wholeFile()
{
    File file;
    // Place, scale and rotation of the root. The 2 stands where a 1 would announce an emitter, and
    // the number of children follows.
    file.floats({ 1, 2, 3, 4, 5 }).ints({ 2, kShapes });
    for (int kind = 0; kind < kShapes; ++kind) {
        file.floats({ 0, 0, 1, 1, 0 }).ints({ 1 });
        // At most 30 particles. The two times add up to the total of 3 s that the test expects.
        file.ints({ 30 }).floats({ 2.5f, 0.5f }).flags({ false, true });
        file.affector(100, false);
        // The upper limit comes first in the file: 4 is read as maxValue. Equal limits, as in
        // option(), don't show this order.
        file.flags({ true }).floats({ 4, 3 }).flags({ false }).ints({ 2 }).raw({ 1.0f, 0.5f });
        file.affector(200, true).floats({ 0.1f, 0.2f, 0.3f, 0.4f, 0.5f, 0.6f, 0.7f, 0.8f });
        writeShape(file, kind);
        // Bursts have their number, then all times, then all counts. The other kind of rate is a
        // single option.
        if (kind % 2)
            file.ints({ 1, 2 }).raw({ 0.0f, 1.0f }).raw({ 7, 8 });
        else
            file.ints({ 0 }).option(60);
        file.affector(300, false).option(9.5f).floats({ 1, 1, 1, 1, 0, 0, 0, 1 }).ints({ 1 }).raw({ 0.25f });
        file.ints({ 0, 4 }).text("none");
        // The first number is a fraction on purpose: 1.9 has to be read as a regionX of 1.
        file.ints({ 1 })
            .floats({ 1.9f, 2, 64, 32, 5, 6 })
            .ints({ 8, 4 })
            .floats({ 12, 0.5f, 0.25f, -1, 1 })
            .ints({ 4 });
        // The child has no children of its own. As this is the file's last field, even the loss of
        // its last byte has to be noticed.
        file.ints({ 0 });
    }
    return file.bytes();
}

}

TEST(EffectFiles, EveryKindOfRecordIsRead)
{
    // The picture named in the file doesn't exist. This is reported, but the effect has to be read
    // nevertheless.
    expectFlaw("particles/none");
    auto effect = readEffect(wholeFile());
    ASSERT_TRUE(effect);
    EXPECT_EQ(effect->y, 2);
    EXPECT_EQ(effect->scaleY, 4);
    EXPECT_EQ(effect->rotation, 5);
    EXPECT_FALSE(effect->emitter) << "only a 1 announces one";
    ASSERT_EQ(effect->children.size(), size_t(kShapes));
    for (auto& child : effect->children) {
        auto& emitter = *child.emitter;
        EXPECT_EQ(emitter.maxParticles, 30);
        EXPECT_EQ(emitter.getTotalTime(), 3);
        EXPECT_FALSE(emitter.loop);
        EXPECT_TRUE(emitter.worldSpace);
        auto& birth = emitter.getParticleOption();
        EXPECT_TRUE(birth.loopParticle);
        EXPECT_EQ(birth.life.maxValue, 4);
        EXPECT_EQ(birth.life.curve, (std::vector<float> { 1, 0.5f }));
        EXPECT_TRUE(birth.affector.alignToDirection);
        EXPECT_EQ(birth.colorB.r, 0.5f);
        EXPECT_EQ(emitter.getParticleAffector().gravity.minValue, 9.5f);
        EXPECT_EQ(emitter.getParticleAffector().colorTo.g, 1);
        EXPECT_EQ(emitter.getParticleAffector().alphaCurve.curve, (std::vector<float> { 0.25f }));
        // Each affector starts 100 higher than the one before, in the order of the list below.
        // Option 3 of the birth affector, for example, has to be 200 + 3 = 203. An option read
        // from the wrong place would differ.
        int first = 100;
        for (auto* affector : { &emitter.getAffector(), &birth.affector, &emitter.getParticleAffector().affector }) {
            for (int i = 0; i < AffectorOptions; ++i)
                EXPECT_EQ((*affector)[AffectorOption(i)].maxValue, float(first + i));
            first += 100;
        }
        auto& renderer = dynamic_cast<Q5NTextureRenderer&>(*emitter.getRenderer());
        EXPECT_EQ(renderer.regionX, 1);
        EXPECT_EQ(renderer.regionHeight, 32);
        EXPECT_EQ(renderer.columns, 4);
        EXPECT_EQ(renderer.mirrorX, -1);
        EXPECT_EQ(renderer.getBlendMode(), BLEND_SCREEN);
        emitter.active();
        EXPECT_TRUE(emitter.isActive()) << "has a shape, a rate and a renderer";
    }
}

TEST(EffectFiles, DamagedOnesGiveNothing)
{
    overlookFlaws("Picture");
    auto whole = wholeFile();
    // Tries every beginning of the file, from none of its bytes to all but the last.
    for (size_t length = 0; length < whole.size(); ++length)
        ASSERT_FALSE(readEffect(std::string_view(whole).substr(0, length))) << length;

    std::string deep;
    // Each node has no emitter and one child, and the last has no child. The file is complete and
    // well formed, so its depth is the only reason to refuse it.
    for (int i = 0; i < 1000; ++i)
        deep += File().floats({ 0, 0, 1, 1, 0 }).ints({ 0, 1 }).bytes();
    deep += File().floats({ 0, 0, 1, 1, 0 }).ints({ 0, 0 }).bytes();
    EXPECT_FALSE(readEffect(deep)) << "a chain of a thousand nodes";

    // In each round, the file claims to contain a huge number of one thing: children of a node, points of a curve, or
    // letters of a name.
    std::string wild = File().ints({ 0x7fffffff }).bytes();
    for (auto& count : { File().ints({ 2, kShapes }).bytes(), File().ints({ 2 }).raw({ 1.0f, 0.5f }).bytes(),
             File().ints({ 4 }).text("n").bytes() }) {
        auto at = whole.find(count);
        ASSERT_NE(at, std::string::npos);
        // The number to replace is the first of the pattern, except for the children: there the 2
        // of the root comes first and has to be skipped. The length of 8 is given because the text
        // contains zeros.
        at += count.starts_with(std::string("\0\0\0\2\0\0\0\4", 8)) ? 4 : 0;
        EXPECT_FALSE(readEffect(std::string(whole).replace(at, 4, wild))) << at;
    }
    auto name = File().ints({ 4 }).text("none").bytes();
    // All 256 letters are really there, and the rest of the file is intact, so it's the length of
    // the name that is refused, not a lack of bytes.
    auto longName = File().ints({ 256 }).bytes() + std::string(256, 'x');
    EXPECT_FALSE(readEffect(std::string(whole).replace(whole.find(name), name.size(), longName)));
}
