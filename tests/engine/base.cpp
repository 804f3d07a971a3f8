/*
 * Checks text formatting, the log, random numbers, callbacks and notices. The log and the
 * registered notices are shared by the whole process, so tests clear the log before they count its
 * lines, and remove their listeners at the end. The tests of lifetimes first drain the pool, which
 * drops the references left over from create, and then watch what the remaining holders do.
 */
#include "engine/base/callback.h"
#include "engine/base/format.h"
#include "engine/base/log.h"
#include "engine/base/notices.h"
#include "engine/base/random.h"
#include "engine/node/node.h"
#include "tests/support/flaws.h"

#include <climits>
#include <cstdlib>
#include <gtest/gtest.h>

using namespace engine;

namespace {
// Counts the calls it gets and the listeners that were destroyed. The second count is static, so
// it can be read when the object is gone. It goes on over all tests, so compare it with an earlier
// value.
struct Listener : Object {
    static Listener* create() { return make<Listener>(); }
    bool init() { return true; }
    ~Listener() override { ++destroyed; }
    void on(Object*) { ++heard; }

    int heard = 0;
    static inline int destroyed = 0;
};
}

TEST(Format, ObeysFittingConversionsOnly)
{
    const char* nothing = nullptr;
    // The type of the argument decides how it is printed, not the length in the conversion: a
    // short fits %ld, and %d prints the full UINT64_MAX. A null string gives an empty text, and a
    // percent sign without a known conversion stays as it is.
    const std::pair<std::string, const char*> rows[] = {
        { format("%d of %s, 100%%", 3, std::string("ten")), "3 of ten, 100%" },
        { format("%05d|%-5d|%+d|%5.3d", 42, 42, 42, 7), "00042|42   |+42|  007" },
        { format("%ld %llu %hhd %zu", short(-5), 7, 300L, 'a'), "-5 7 300 97" },
        { format("%u %x %04X %o", -1, -1, 255, 8), "4294967295 ffffffff 00FF 10" },
        { format("%d %u", UINT64_MAX, INT64_MIN), "18446744073709551615 9223372036854775808" },
        { format("%.2f %e %g %5.1f|", 3.14159, 1500.0, 0.5f, 2.25), "3.14 1.500000e+03 0.5   2.2|" },
        { format("%c%c|%3c", 'o', 107, 'x'), "ok|  x" },
        { format("%.2s|%4s|%-4s|", "abc", "ab", "ab"), "ab|  ab|ab  |" },
        { format("[%s]", nothing), "[]" },
        { format("50%, %y, 5% %d%", 1), "50%, %y, 5% 1%" },
        { format("%2$s: %1$d%%", 5, "Pip"), "Pip: 5%" },
    };
    for (auto& [printed, expected] : rows)
        EXPECT_EQ(printed, expected);
}

// A conversion that doesn't match its argument is printed unchanged. It still consumes the argument.
TEST(Format, TellsWhatDoesntFit)
{
    // Each row has the printed text, the expected text and the start of the message. In the first
    // row both %s and %d fail, but the message names the first one.
    const std::array<std::string, 3> rows[] = {
        { format("%s %d %s", 1, "two", "three"), "%s %d three", "The %s of \"%s %d %s\"" },
        { format("%d %f %d %p", 0, 1, 1.5, 2), "0 %f %d %p", "The %f of \"%d %f %d %p\"" },
        { format("%d %d", 1), "1 %d", "The %d of \"%d %d\"" },
        { format("%3$s", "a"), "%3$s", "The %3$s of \"%3$s\"" },
        { format("%-5d gold"), "%-5d gold", "The %-5d of \"%-5d gold\"" },
        { format("%n%d", 1, 2), "%n2", "The %n of \"%n%d\"" },
    };
    for (auto& [printed, expected, flaw] : rows) {
        EXPECT_EQ(printed, expected);
        expectFlaw(flaw + " doesn't match its argument");
    }
}

TEST(Format, BoundsWildWidths)
{
    EXPECT_LE(format("%999999999999d", 1).size(), 1000u);
    EXPECT_LE(format("%.999999999999f", 1.0).size(), 1100u);
    // A precision can only shorten a string, so a huge one leaves all 5000 characters. The bounds
    // above apply to padding and digits, not to the length of text.
    EXPECT_EQ(format("%.999999999999s", std::string(5000, 'x')).size(), 5000u);
    EXPECT_EQ(format("%s", std::string(100000, 'x')).size(), 100000u);
}

TEST(Log, KeepsAssertionsAndGoesOn)
{
    clearRecentLog();
    ENGINE_ASSERT(1 + 1 == 3, "one and one");
    logOnce("missing %s", "a.png");
    logOnce("missing %s", "a.png");
    auto lines = recentLog();
    // The failed assertion gives two lines, the message and the place in the source, and the
    // program goes on. The two equal calls of logOnce add just one line.
    ASSERT_EQ(lines.size(), 3u);
    EXPECT_EQ(lines[0], "Assert failed: one and one");
    EXPECT_NE(lines[1].find("base.cpp"), std::string::npos);
    EXPECT_EQ(lines[2], "missing a.png");
}

TEST(RandomNumbers, AreThoseOfTheCLibrary)
{
    for (int seed : { 0, 1, 20140601, INT_MAX, -1 }) {
        // Both generators start from the same seed for each round. The seeds include zero, a
        // negative number and the greatest int.
        Random::seed(seed);
        srand48(seed);
        for (int i = 0; i < 1000; ++i)
            ASSERT_EQ(Random::next(), lrand48()) << seed;
    }
}

TEST(Callbacks, LapseWithNodesAndHoldOthers)
{
    struct Target : Node {
        static Target* create() { return make<Target>(); }
        void hear(Object*) { ++heard; }
        int heard = 0;
    };
    Ref<Target> node(Target::create());
    Ref<Listener> listener(Listener::create());
    Callback toNode(node.get(), &Target::hear), toListener(listener.get(), &Listener::on);
    auto weak = Callback<void(Object*)>::weak(listener.get(), &Listener::on);
    // Without this, the counts below would still include the references of the pool.
    drainPool();
    // Only the Ref counts here, since a callback to a node doesn't hold it. The listener has two
    // holders, its Ref and toListener, while the weak callback adds none.
    EXPECT_EQ(node->retainCount(), 1);
    EXPECT_EQ(listener->retainCount(), 2);
    EXPECT_EQ(toListener, weak); // two callbacks are equal if they have the same object and function

    toNode(nullptr);
    EXPECT_EQ(node->heard, 1);
    node = nullptr;
    EXPECT_FALSE(toNode);
    // Calling a callback whose node is gone does nothing.
    toNode(nullptr);

    // The listener lives on through toListener, so the weak callback is still valid until that is
    // cleared too.
    listener = nullptr;
    EXPECT_TRUE(weak);
    toListener = nullptr;
    EXPECT_FALSE(weak);
}

TEST(Notices, KeepTheirListenersUntilTheyReturn)
{
    int before = Listener::destroyed;
    auto* listener = Listener::create();
    Callback callback(listener, &Listener::on);
    int added = 0, late = 0;
    Callback lateOne([&](Object*) { ++late; });
    // Changes the list of listeners while a notice is being posted: it removes the one whose turn
    // is next, gives up the last callback to it, and adds a new one.
    Callback remover([&](Object*) {
        ++added;
        Notices::remove(callback, "n");
        callback = nullptr;
        Notices::add(lateOne, "n");
    });
    Notices::add(remover, "n");
    Notices::add(remover, "n"); // ignored, because a listener can be registered only once for a notice
    Notices::add(callback, "n");
    drainPool();
    EXPECT_EQ(Listener::destroyed, before);
    Notices::post("n");
    EXPECT_EQ(added, 1);
    // The listener was removed before its turn, so it was released without a call.
    EXPECT_EQ(Listener::destroyed, before + 1);
    // A listener added during a post is first called by the next one.
    EXPECT_EQ(late, 0);
    Notices::post("n");
    EXPECT_EQ(late, 1);
    // These callbacks refer to local variables, so they must be removed before the test returns.
    Notices::remove(remover, "n");
    Notices::remove(lateOne, "n");
}
