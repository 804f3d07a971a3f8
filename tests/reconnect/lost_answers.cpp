// The line breaks under a request, and the player connects again: his screen then is as if it had just been opened.
//
// The files *.cases have a line for every request that awaits an answer:
//
//     605 SendUpdateMyBattleArray: goto 9 | drag piece0 to piece1
//     1202 SendRequestTormavenOpen: tap button_youli; tap yl_view_list["Trial Cave"]
//     1101 SendZQCMD_LEVEL_STARTCS: goto 17; open 56 | tap main_01_floor_bt1 | goto 17
//
// First come the steps from the home screen to the request's, as in a walk, then the one that sends it. Without the
// second part it's sent as the screen opens. The third leads to what the deed leaves on stage, where that isn't the
// screen on which it was done. What still reads "to do" is skipped, and so is a reason in brackets. Each file is a test
// of its own, and each line can run alone:
//
//     ./test reconnect_league
//     build/test/tests/test_reconnect --gtest_filter='*605*'

#include "tests/paths.h"
#include "tests/support/play.h"
#include "walk/portrait.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <optional>
#include <set>
#include <sstream>

namespace {

struct LostAnswer {
    std::string name; // league_839_Send
    int command = 0;
    std::string request, way, deed, wayAfter;

    bool isSkipped() const { return way == "to do" || way.starts_with('('); }
    friend std::ostream& operator<<(std::ostream& out, const LostAnswer& it)
    {
        return out << it.way << " | " << it.deed;
    }
};

std::string nextPart(std::istream& line, char end)
{
    std::string part;
    std::getline(line >> std::ws, part, end);
    return part.erase(part.find_last_not_of(' ') + 1);
}

std::vector<LostAnswer> readCases()
{
    std::vector<LostAnswer> cases;
    for (auto& entry : std::filesystem::directory_iterator(sourcePath("tests/reconnect"))) {
        if (entry.path().extension() != ".cases")
            continue;
        std::ifstream file(entry.path());
        for (std::string text; std::getline(file, text);) {
            std::istringstream line(text);
            LostAnswer row;
            if (!(line >> row.command))
                continue; // blank, or a comment
            row.request = nextPart(line, ':');
            row.way = nextPart(line, '|');
            row.deed = nextPart(line, '|');
            row.wayAfter = nextPart(line, '|');
            row.name = engine::format("%s_%d_%s", entry.path().stem().string(), row.command, row.request);
            if (auto others = std::ranges::count(cases, row.request, &LostAnswer::request))
                row.name += engine::format("_%d", others + 1);
            cases.push_back(row);
        }
    }
    return cases;
}

// One login serves many cases.
class SharedGame : public PlayTest {
public:
    SharedGame()
    {
        SetUp();
        if (!HasFatalFailure())
            run("server clock 1767225600");
    }
    void TestBody() override { }

    void run(const std::string& steps)
    {
        auto result = play(steps);
        if (!result)
            throw std::runtime_error(result.message());
    }
    walk::Portrait portrait()
    {
        return walk::Portrait::atRest([this](auto& steps) { run(steps); });
    }
};

class LostAnswerTest : public testing::TestWithParam<LostAnswer> {
protected:
    static void TearDownTestSuite() { game.reset(); }
    void TearDown() override
    {
        if (HasFailure()) // who knows what it has left behind
            game.reset();
    }

    static inline std::unique_ptr<SharedGame> game;
};

}

TEST_P(LostAnswerTest, LeavesAScreenAsNewlyOpened)
{
    auto& row = GetParam();
    if (row.isSkipped())
        GTEST_SKIP() << row.way;
    if (!game)
        game = std::make_unique<SharedGame>();
    try {
        const std::string home = "goto 8; until idle; ", cut = engine::format("server cut %d; ", row.command);
        std::optional<walk::Portrait> opened;
        if (row.deed.empty()) {
            game->run(home + cut + row.way);
        } else {
            game->run(home + row.way);
            if (row.wayAfter.empty())
                opened = game->portrait();
            game->run(cut + row.deed);
        }
        game->run("reconnect");
        const auto after = game->portrait();
        if (!opened) {
            game->run(home + (row.deed.empty() ? row.way : row.wayAfter));
            opened = game->portrait();
        }
        for (auto& difference : after.differencesFrom(*opened, "newly opened"))
            ADD_FAILURE() << row.command << ": " << difference;
    } catch (const std::runtime_error& problem) {
        FAIL() << problem.what();
    }
}

INSTANTIATE_TEST_SUITE_P(
    Each, LostAnswerTest, testing::ValuesIn(readCases()), [](auto& test) { return test.param.name; });

// Those that tell the server something, and await nothing, are left out; so is the way into the game.
TEST(LostAnswers, EveryAwaitedRequestHasItsCase)
{
    std::set<std::string> covered { "SendLoginPlat", "SendGSDispatch", "SendLoginGSVersion", "SendChat",
        "SendChatList" };
    for (auto& row : readCases())
        covered.insert(row.request);
    constexpr const char* kAwaited[] = {
#undef ASK
#undef TELL
#undef SEND
#define ASK(sender, ...) #sender,
#define TELL(...)
#define SEND(sender, ...) #sender,
#include "ModelManager/activities/ActivityRequests.def"
#include "ModelManager/adventures/AdventureRequests.def"
#include "ModelManager/affection/AffectionRequests.def"
#include "ModelManager/campaign/CampaignRequests.def"
#include "ModelManager/generals/GeneralRequests.def"
#include "ModelManager/league/LeagueRequests.def"
#include "ModelManager/people/SocialRequests.def"
#include "ModelManager/pets/PetRequests.def"
#include "ModelManager/SessionRequests.def"
#include "ModelManager/things/ThingRequests.def"
    };
    for (std::string request : kAwaited)
        EXPECT_TRUE(covered.contains(request))
            << request << " awaits an answer, but tests/reconnect has no line for it";
}
