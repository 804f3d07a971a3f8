/*
 * Lets a test act as the player and as the host at once. The constructor saves settings that lead
 * to the test servers and goes to the title. Everything then runs on pass, which ticks the game,
 * moves its log into logged and answers the requests it finds there; until, untilShown, press and
 * playOn wait by calling it, so the host keeps answering meanwhile. The look-ups give nullptr or
 * "(none)" when nothing visible fits.
 */
#pragma once

#include "App/HostEvents.h"
#include "Base/FileManager.h"
#include "engine/base/log.h"
#include "engine/text/label.h"
#include "Framework/ViewIds.h"
#include "GameUI/Login/LoginManager.h"
#include "network/SocketThread.h"
#include "standin/servers.h"
#include "tests/paths.h"
#include "tests/shell/game.h"

void addHome();
void addLogin();
void addUnbuilt();

// The game at its title screen, with servers to log in to, a host that answers at once, and a player who taps what is
// there to be tapped.
class RoadTest : public GameTest {
protected:
    explicit RoadTest(int frameWidth = 640, int frameHeight = 960)
        : GameTest(frameWidth, frameHeight)
    {
        addUnbuilt();
        addHome();
        addLogin(); // other tests have put plain screens in their place
        auto* files = FileManager::Instance();
        // Members are constructed before this body runs, so servers can already tell its settings.
        files->SaveFile("settings.json", servers.settings());
        engine::Files::setSearchPaths({ files->GetWriteablePath(), bundlePath() });
        logout();
    }
    ~RoadTest() override
    {
        // The servers are still there, because members are destroyed after this body.
        logout();
        engine::Files::remove(FileManager::Instance()->GetWriteablePath() + "/settings.json");
        engine::Files::clearPathCache();
    }

    // An empty reply means that the order was taken. A failed ASSERT leaves just this method, so
    // the test itself runs on.
    void order(const std::string& text) { ASSERT_EQ(servers.order(text), ""); }

    // A logic tick, with the host's answers to what the game has asked for.
    void pass()
    {
        tick();
        // Copied and cleared before the answers are given, because handling them can log more
        // lines; these wait for the next pass.
        auto lines = engine::recentLog();
        engine::clearRecentLog();
        for (auto& line : lines) {
            logged += line + '\n';
            // Whole lines are compared, so another wording in the game's log would leave its
            // request unanswered.
            if (line == "LoginManager::nuvotiLogin")
                takeHostCall("ZQSendNuvotiLogin", { "ling", "sign", "1700000000" });
            else if (line == "LoginManager::logout")
                takeHostCall("ZQSendNeedLogin", {});
        }
    }
    // A condition that already holds costs no tick. It is evaluated once more for the result, so
    // one with side effects, like playOn's, must bear being called again after it came true.
    bool until(const std::function<bool()>& what, int ticks = 60)
    {
        for (int i = 0; i < ticks && !what(); ++i)
            pass();
        return what();
    }
    // A node counts as shown only if it and all its parents are visible.
    static engine::Node* shown(const std::string& member)
    {
        auto* found = engine::findMember(member);
        for (auto* node = found; node; node = node->getParent())
            if (!node->isVisible())
                return nullptr;
        return found;
    }
    bool untilShown(const std::string& member)
    {
        return until([&] { return shown(member); });
    }
    // True means that the tap was sent, not that it had an effect.
    bool press(const std::string& member)
    {
        if (!untilShown(member))
            return false;
        tap(shown(member));
        return true;
    }

    bool isHome() { return game->CurSceneID() == kGameScene && game->CurViewID() == kHomeView && game->isInGame(); }
    // Does what anybody would do to get into the game, whatever comes.
    bool playOn()
    {
        auto tapOn = [this] {
            // Answers to dialogs come first, the publisher's login last. One tap a tick lets the
            // screen react before the next look.
            for (auto* member : { "leftNode", "centerNode", "createbtn", "btn_enter", "btn_enter_kt" })
                if (auto* button = shown(member)) {
                    tap(button);
                    break;
                }
            return isHome();
        };
        return until(tapOn, 120);
    }
    void logout()
    {
        tips->CloseDialog();
        takeHostCall("ZQSendNeedLogin", {});
        pass();
        // Over view 0, so that going to the title is a change even if it was already open.
        game->ChangeView(kLoginScene, 0);
        game->ChangeView(kLoginScene, kTitleView);
        step();
    }
    // On the popup of all servers
    bool chooseServer(const std::string& name)
    {
        if (!press("btn_select") || !untilShown("list_allserver"))
            return false;
        auto* label = labelWith(*scene(), name);
        if (label)
            tap(label);
        return label;
    }

    static std::string textOf(const std::string& member)
    {
        // An empty label gives "", which differs from one that is missing or hidden.
        auto* label = engine::as<engine::Label>(shown(member));
        return label ? label->getString() : "(none)";
    }
    static std::string dialogText()
    {
        auto* place = shown("tipLabel");
        auto* label = place ? engine::as<engine::Label>(place->getFirstChild()) : nullptr;
        return label ? label->getString() : "(none)";
    }
    // The front one that shows exactly this
    static engine::Node* labelWith(engine::Node& node, const std::string& text)
    {
        auto& children = node.getChildren();
        // Backwards, because later children are drawn in front. A hidden child is skipped with
        // everything below it, and a node's own text is compared after its children's.
        for (auto child = children.rbegin(); child != children.rend(); ++child)
            if (auto* found = (*child)->isVisible() ? labelWith(**child, text) : nullptr)
                return found;
        auto* label = engine::as<engine::Label>(&node);
        return label && label->getString() == text ? label : nullptr;
    }

    standin::Servers servers { bundlePath() };
    std::string logged; // all that was logged
};
