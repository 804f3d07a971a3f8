// Only a whole tap pays, and only once. So each action of the files *.cases is tried with a finger that slides off its
// button, with a touch that the system cancels, as for a phone call, and then with a double tap; both with a server
// that replies at once and with a slow one: ./test payments_league

#include "engine/base/log.h"
#include "engine/input/input.h"
#include "tests/reconnect/cases.h"
#include "walk/script.h"

#include <algorithm>
#include <utility>

namespace {

enum class Cost { None, Maybe, Sure };

constexpr std::pair<std::string_view, Cost> kCosts[] = {
#define ASK(sender, ...) { #sender, Cost::None },
#define PAY(sender, ...) { #sender, Cost::Sure },
#define TELL(sender, ...) { #sender, Cost::None },
#define SEND(sender, ...) { #sender, Cost::Maybe },
#include "tests/reconnect/requests.def"
};

Cost costOf(const std::string& request)
{
    return std::ranges::find(kCosts, request, &std::pair<std::string_view, Cost>::first)->second;
}

// Since the log was cleared.
int timesLogged(const std::string& part)
{
    return int(std::ranges::count_if(engine::recentLog(), [&](auto& line) { return line.find(part) != line.npos; }));
}

bool hasLostSomething() // whether the player has lost something, as the server says
{
    return timesLogged("Paid: ") + timesLogged("Taken: ") > 0;
}

class PaymentTest : public CaseTest {
protected:
    void arrive()
    {
        run("server clock 1767225600; goto Bare; " + orders + "goto Home; until idle; " + steps + "until idle");
    }

    // A button that costs nothing may act, and be gone for the second try.
    void letGoOf(const std::string& thing)
    {
        play("within 1 drag " + thing + " by -640,0");
        run("wait 1; until idle");
        play("within 1 hold " + thing);
        engine::Input::cancel();
        run("wait 1; until idle");
        EXPECT_FALSE(hasLostSomething()) << "by letting go of " << thing;
    }

    static int timesPaid() { return timesLogged(engine::format("CMD[%d] takes something", GetParam().command)); }

    void payOnce(const std::string& before = "", const std::string& after = "")
    {
        auto& row = GetParam();
        const auto cost = costOf(row.request);
        arrive();
        engine::clearRecentLog();
        int payments = 0;
        bool hasLost = false, hasPaid = false;
        const auto actions = walk::splitSteps(row.action);
        for (auto& action : actions) {
            const bool isTap = cost != Cost::None && action.text.starts_with("tap "),
                       isLast = &action == &actions.back();
            if (isTap)
                letGoOf(action.text.substr(4));
            if (isLast)
                run(before);
            play("within 2 " + (isTap && isLast ? "double" + action.text + " 0.33" : action.text));
            if (isLast)
                run(after);
            run("wait 1; until idle");
            payments += timesPaid();
            hasPaid |= timesLogged("takes something") > 0;
            hasLost |= hasLostSomething();
            engine::clearRecentLog();
        }
        if (cost == Cost::Sure)
            EXPECT_EQ(payments, 1) << row;
        else
            EXPECT_LE(payments, 1) << row;
        // Finds requests that should be declared with PAY: the server knows what they cost.
        EXPECT_TRUE(hasPaid || !hasLost) << row.request << " takes something: it should PAY (commands/Request.h)";
    }
};

}

TEST_P(PaymentTest, TakesAWholeTapAndIsMadeOnce)
{
    if (GetParam().action.empty())
        GTEST_SKIP() << "nobody taps for it";
    payOnce();
}

TEST_P(PaymentTest, IsMadeOnceToAServerThatIsLate)
{
    if (GetParam().action.empty() || costOf(GetParam().request) == Cost::None)
        GTEST_SKIP() << "it costs nothing";
    payOnce("server stall", "wait 1; server calm");
}

// The second half of the double tap that opens a screen may hit a button that the player hasn't read yet.
TEST_P(PaymentTest, IsNotMadeByOpeningItsScreen)
{
    auto& row = GetParam();
    const auto opening = steps.rfind("tap ");
    if (row.action.empty() || costOf(row.request) == Cost::None || opening == steps.npos)
        GTEST_SKIP() << "no tap opens it, or it costs nothing";
    steps = steps.substr(0, opening) + "double" + steps.substr(opening, steps.find(';', opening) - opening) + " 0.1; ";
    arrive();
    EXPECT_EQ(timesPaid(), 0) << row;
}

EACH_CASE(PaymentTest);
