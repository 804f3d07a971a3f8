#pragma once

#include "engine/base/format.h"
#include "tests/support/stage.h"

#include <functional>
#include <memory>
#include <string>

class CGame;
namespace standin {
class Servers;
}
namespace walk {
class Walk;
}

// Plays steps of a walk (walk/steps.def), given as a format string and values. If a step fails, the test stops and
// prints what was on the screen.
#define PLAY(...)                                                                                                      \
    do {                                                                                                               \
        ASSERT_TRUE(play(engine::format(__VA_ARGS__)));                                                                \
    } while (false)

// The whole game at its title screen, with all real features and its own development servers. The publisher's login is
// simulated and succeeds at once.
class TitleTest : public StageTest {
protected:
    explicit TitleTest(int frameWidth = 640, int frameHeight = 960);
    ~TitleTest() override;

    testing::AssertionResult play(const std::string& steps);
    // Plays until the function returns true, for a minute at most.
    testing::AssertionResult until(const std::function<bool()>& isSo);
    testing::AssertionResult followGuide(const std::function<bool()>& hasArrived); // does the same as the step "guided"
    void shot(const std::string& name); // does the same as the step "shot"

    // Returns the node that a step would find by this name, or null. Doesn't wait for the node to appear.
    static engine::Node* shown(const std::string& thing);
    static std::string textOf(const std::string& thing); // the text of the node that shown() finds, or "(none)"
    // Whether the text was logged after the test began, or after the last clearRecentLog().
    static bool isLogged(std::string_view part);

    standin::Servers& servers() { return *m_servers; }
    // Replaces the settings, which lead to the development servers by default.
    void useSettings(const std::string& json);

    CGame* game;

private:
    std::unique_ptr<standin::Servers> m_servers;
    std::unique_ptr<walk::Walk> m_walk;
};

// The whole game at the home screen after a new login. The server has sent everything that a player gets when entering
// the game.
//
//     TEST_F(PlayTest, TheGoldFollowsTheServer)
//     {
//         PLAY("server push player gold=5; expect label_gold 5");
//         DataPacketFactory::SendZQCMD_CSC_MAIL_LIST();
//         PLAY("until idle");
//     }
class PlayTest : public TitleTest {
protected:
    using TitleTest::TitleTest;
    void SetUp() override { ASSERT_TRUE(play("login")); }
};

void forgetPlayersFiles(); // deletes the player's files, as on a new device

// Starts the game as a host does, with its own folder for files. If the game is already running, it isn't started
// again.
void launchGame();
