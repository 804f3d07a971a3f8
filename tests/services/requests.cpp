/*
 * Checks the client's HTTP requests against a content server that runs locally during the test. An
 * Asker notes each answer as its tag and the first three characters, or as its tag and the status
 * after an error. Answers arrive only while engine::Http::deliver runs, so waitFor calls it until
 * the expected state is reached.
 */
#include "engine/base/format.h"
#include "network/PagRequest.h"
#include "standin/servers.h"
#include "tests/paths.h"

#include <chrono>
#include <gtest/gtest.h>

namespace {

struct Asker : MHttpResponse {
    std::vector<std::string> heard;
    // Called as the last step of both handlers, because it may destroy the Asker. Nothing may
    // touch a member after it.
    std::function<void()> atAnswer = [] {};

    void HandleHttpData(const std::string& data, const std::string& tag) override
    {
        heard.push_back(tag + ": " + data.substr(0, 3));
        atAnswer();
    }
    void HandleHttpError(int status, const std::string& tag) override
    {
        heard.push_back(tag + ": " + std::to_string(status));
        atAnswer();
    }
};

class Requests : public testing::Test {
protected:
    standin::Servers servers { bundlePath() };

    void ask(Asker& asker, const std::string& path, const std::string& tag)
    {
        auto url = engine::format("http://127.0.0.1:%d%s", servers.contentPort(), path);
        PagRequest::Instance()->Request(&asker, url, tag);
    }
    // Delivers the answers on the test's own thread and gives up after 10 seconds, so a lost
    // answer fails the test instead of blocking it.
    void waitFor(const std::function<bool()>& what)
    {
        for (auto end = std::chrono::steady_clock::now() + std::chrono::seconds(10); !what();) {
            ASSERT_LT(std::chrono::steady_clock::now(), end);
            engine::Http::deliver();
            std::this_thread::yield();
        }
    }
};

}

TEST_F(Requests, EachAskerHearsItsOwnAnswer)
{
    Asker first, second;
    auto gone = std::make_unique<Asker>();
    // All three requests have the same tag, and two even the same address, so an answer can only
    // be assigned by its asker. The first asker is gone before anything is delivered.
    ask(*gone, "/android?version=193", "version");
    ask(first, "/android?version=193", "version");
    ask(second, "/nothing", "version");
    gone.reset();
    waitFor([&] { return first.heard.size() == 1 && second.heard.size() == 1; });
    EXPECT_EQ(first.heard[0], "version: 194");
    EXPECT_EQ(second.heard[0], "version: 404");
}

TEST_F(Requests, AnAnswerMayAskAgainOrEndTheAsker)
{
    auto asker = std::make_unique<Asker>();
    Asker other;
    asker->atAnswer = [&] {
        // Asks again after the first and the second answer. The third one ends the asker.
        if (asker->heard.size() < 3)
            return ask(*asker, "/android", "again");
        ask(*asker, "/android", "too late");
        // A destroyed asker can't be waited for, so the test waits for the answer to this one
        // instead.
        ask(other, "/android", "last");
        auto ending = std::move(asker->atAnswer); // keeps the running function alive when `asker` is destroyed
        asker.reset();
    };
    ask(*asker, "/android", "first");
    waitFor([&] { return other.heard.size() == 1; });
    EXPECT_FALSE(asker);
}

// Simulates the faults that a content server can have. An update must cope with all of them.
TEST_F(Requests, TheContentServerMisbehavesOnOrder)
{
    Asker asker;
    // Gives the server an order, which it accepts with an empty reply, then requests the same list
    // again. The old answer is cleared first, as waitFor would otherwise return at once.
    auto answer = [&](const std::string& order) {
        EXPECT_EQ(servers.order(order), "");
        asker.heard.clear();
        ask(asker, "/res/android/1.1.23/b.ver", "list");
        waitFor([&] { return !asker.heard.empty(); });
        return asker.heard[0];
    };
    EXPECT_EQ(answer("calm"), "list: 1.1");
    EXPECT_EQ(answer("refuse b.ver"), "list: 404");
    // An answer that breaks off is reported as -1, unlike a refusal, which has a proper status.
    EXPECT_EQ(answer("cut b.ver"), "list: -1");
    EXPECT_EQ(answer("cutafter 20"), "list: -1");
    // The faults end with "calm", so no order outlasts its turn.
    EXPECT_EQ(answer("calm"), "list: 1.1");
}
