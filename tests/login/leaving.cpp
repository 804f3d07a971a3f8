#include "ModelManager/GuideIds.h"
#include "ModelManager/GuideManager.h"
#include "tests/support/play.h"

#include <set>

namespace {

class LeavingTest : public TitleTest {
protected:
    using Step = std::pair<int, int>; // the id of a guide, and the index of its step

    void SetUp() override
    {
        ASSERT_TRUE(play(
            "until member btn_enter; tap btn_select; tap list_allserver.\"Kettle Hill\"; hurry; read;"
            "until view CreateActor; until idle; tap createbtn; tap leftNode; guided until text \"you light lamps\""));
    }

    // Follows the guide to its end. Calls `leave` when a step is shown for the first time.
    void atEachStep(const std::function<void()>& leave)
    {
        auto* guide = GuideManager::Instance();
        std::set<Step> left;
        auto isNewStep = [&] {
            connectAgain();
            return guide->ForceGuideProgress() > kLastForcedGuide
                || (guide->isGuideShow() && guide->showId() > 0
                    && !left.contains({ guide->showId(), guide->showStep() }));
        };
        for (int reached = 1;; reached = guide->ForceGuideProgress()) {
            ASSERT_TRUE(followGuide(isNewStep));
            EXPECT_GE(guide->ForceGuideProgress(), reached);
            if (guide->ForceGuideProgress() > kLastForcedGuide)
                break;
            left.emplace(guide->showId(), guide->showStep());
            SCOPED_TRACE(engine::format("step %d of guide %d", guide->showStep(), guide->showId()));
            ASSERT_NO_FATAL_FAILURE(leave());
        }
        for (int each = 1; each <= kLastForcedGuide; ++each)
            EXPECT_TRUE(std::ranges::count(left, each, &Step::first)) << "guide " << each;
    }

    // `getBack` has the steps that reconnect, and `onceConnected` the steps after that.
    std::string getBack = "tap leftNode", onceConnected;

private:
    void connectAgain()
    {
        if (shown("$ConnectionLost")) {
            EXPECT_TRUE(play(getBack + "; until idle; " + onceConnected));
        }
    }
};

}

TEST_F(LeavingTest, TheGuideGoesOnAfterALogout)
{
    atEachStep([this] { PLAY("logout; tap btn_enter; until idle"); });
}

// The requests for a fight, a changed formation, practice and a card draw get lost. Each time, the guide must continue
// at the same step.
TEST_F(LeavingTest, TheGuideGoesOnWhereARequestWasLost)
{
    atEachStep([this, lost = std::vector { 503, 603, 607, 617 }]() mutable {
        if (!lost.empty())
            PLAY("server cut %d", lost.back());
        lost.resize(lost.empty() ? 0 : lost.size() - 1);
    });
}

// The server handles all requests, but its replies get lost. The player reconnects, or logs in again.
TEST_F(LeavingTest, TheGuideGoesOnWhereEveryAnswerIsLost)
{
    onceConnected = "server swallow any";
    PLAY("%s", onceConnected);
    atEachStep([] {});
}

TEST_F(LeavingTest, TheGuideGoesOnAtTheNextLoginWhereEveryAnswerIsLost)
{
    getBack = "tap rightNode; tap btn_enter";
    onceConnected = "wait 4; until idle; server swallow any"; // the game requests the mails three seconds after a login
    PLAY("%s", onceConnected);
    atEachStep([] {});
}
