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

// Plays steps of a walk (walk/steps.def), given as a format. If one fails, the test ends and shows what was on stage.
#define PLAY(...)                                                                                                      \
    do {                                                                                                               \
        ASSERT_TRUE(play(engine::format(__VA_ARGS__)));                                                                \
    } while (false)

// The whole game at its title screen: all real features, stand-in servers of its own, and a host that answers at once.
class TitleTest : public StageTest {
protected:
    explicit TitleTest(int frameWidth = 640, int frameHeight = 960);
    ~TitleTest() override;

    testing::AssertionResult play(const std::string& steps);
    testing::AssertionResult until(const std::function<bool()>& isSo); // plays on, for a minute at most
    testing::AssertionResult followGuide(const std::function<bool()>& hasArrived); // as the step "guided"
    void shot(const std::string& name); // as the step "shot"

    // The node that a step would find by this name, or its text, without waiting. If there's none: null, or "(none)".
    static engine::Node* shown(const std::string& thing);
    static std::string textOf(const std::string& thing);
    static bool isLogged(std::string_view part); // in this test, or since `clearRecentLog`

    standin::Servers& servers() { return *m_servers; }
    void useSettings(const std::string& json); // until then, the settings lead to the stand-in servers

    CGame* game;

private:
    std::unique_ptr<standin::Servers> m_servers;
    std::unique_ptr<walk::Walk> m_walk;
};

// The same after a fresh login, at the home screen, with everything that the stand-in sends a player who enters.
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

void forgetPlayersFiles(); // as on a new device

// Launches the game as a host does, once per process: with its data read, and on a device of its own.
void launchGame();
