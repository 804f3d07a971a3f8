// Checks that an action costs something only after a complete tap, and only once. Each action of the files *.cases is
// tested with a finger that slides off the button, with a touch that the system cancels, and with a double tap. In a
// first run, the server replies at once, and in a second run slowly. To test one file: ./test payments_league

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

// Returns how many lines with the text `part` were logged since the log was last cleared.
int timesLogged(const std::string& part)
{
    return int(std::ranges::count_if(engine::recentLog(), [&](auto& line) { return line.find(part) != line.npos; }));
}

bool hasLostSomething() // whether the server has taken something from the player
{
    return timesLogged("Paid: ") + timesLogged("Taken: ") > 0;
}

class PaymentTest : public CaseTest {
protected:
    void arrive()
    {
        run("server clock 1767225600; goto Bare; " + orders + "goto Home; until idle; " + steps + "until idle");
    }

    // Touches the thing twice without completing a tap, and checks that this costs nothing. The second touch may fail,
    // because some buttons react to the first one and disappear.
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
        // If the server charges the player for a request, the request must be declared with PAY.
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

// The first tap of a double tap may open a screen, and the second may hit a button there. The second tap mustn't cost
// anything, because the player can't have read the button yet.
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
