// The functions of the steps. Each parses the step's parameters, and returns the action that carries out the step.

#include "App/HostEvents.h"
#include "Battle/BattleMovie.h"
#include "engine/app/director.h"
#include "engine/base/clock.h"
#include "engine/base/format.h"
#include "engine/input/input.h"
#include "engine/text/text_field.h"
#include "engine/ui/edit_box.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "Framework/ZQView.h"
#include "ModelManager/GuideIds.h"
#include "ModelManager/GuideManager.h"
#include "network/SocketThread.h"
#include "walk/guide_follower.h"
#include "walk/names.h"
#include "walk/popups.h"
#include "walk/script.h"
#include "walk/story_reader.h"
#include "walk/visible_nodes.h"
#include "walk/walk.h"

#include <algorithm>
#include <cstdio>
#include <fstream>
#include <iterator>

using namespace engine;

namespace walk {

namespace {

using Obstacle = std::string; // why a step can't be done yet; empty: nothing prevents it

constexpr double kLogicTick = 0.35; // seconds after which the game has certainly processed a reply that has arrived
constexpr double kExpectPatience = 5; // seconds; enough for a reply to arrive and for a number to finish counting up
constexpr double kGlance = 0.001; // seconds; long enough for a single try

CGame& game()
{
    // Throws StepFailed instead of using a null pointer, so that in a program without the game
    // only the steps that need it fail.
    if (!CGame::Instance())
        throw StepFailed("this step needs the game, which this program doesn't run");
    return *CGame::Instance();
}

bool isSceneChanging()
{
    return !Director::get().getRunningScene() || Director::get().getNextScene();
}

StepAction waitFor(std::function<Obstacle()> obstacle)
{
    return [=](Walk& walk) { walk.until(obstacle); };
}

// A position is returned as it is, without waiting. Anything else must first be found.
Point placeOf(Walk& walk, const Selector& thing)
{
    if (thing.place())
        return *thing.place();
    walk.until([&] { return thing.find().whyNone; });
    // The wait ends when find() gives no reason, and then it has at least one node. The first one
    // is the frontmost.
    return middleOf(*thing.find().nodes.front());
}

// Touches and keys

StepAction tap(StepParser& words)
{
    return [thing = words.thing()](Walk& walk) {
        walk.finger.press(thing);
        walk.finger.release();
    };
}

StepAction doubleTap(StepParser& words)
{
    auto once = tap(words);
    // The second tap goes to the place of the first and doesn't search again, so it works even if
    // the first tap has moved or removed the thing.
    return [=, pause = words.atEnd() ? 0 : words.number()](Walk& walk) {
        once(walk);
        walk.wait(pause);
        walk.finger.press(walk.finger.place());
        walk.finger.release();
    };
}

StepAction release(StepParser& words)
{
    return [goal = words.atEnd() ? std::nullopt : std::optional(words.thing())](Walk& walk) {
        // Comes before the search for the goal, so that a missing finger is reported at once
        // instead of after a wait.
        if (!walk.finger.isDown())
            throw StepFailed("no finger is down: `hold THING` puts one down");
        if (goal)
            walk.finger.dragTo(placeOf(walk, *goal));
        walk.finger.release();
    };
}

StepAction drag(StepParser& words)
{
    auto from = words.thing();
    bool isRelative = words.take("by");
    // The result doesn't matter: "to" only makes the step easier to read and may be left out.
    words.take("to");
    return [=, goal = isRelative ? Selector(words.point()) : words.thing()](Walk& walk) {
        walk.finger.press(from);
        // With "by", the goal is a distance, which is added to where the finger has just been
        // pressed. Pressing at 300,500 and dragging by 0,-200 ends at 300,300.
        walk.finger.dragTo(placeOf(walk, goal) + (isRelative ? walk.finger.place() : Point {}));
        walk.finger.release();
    };
}

StepAction hold(StepParser& words)
{
    auto thing = words.thing();
    return [=, seconds = words.atEnd() ? 0 : words.number()](Walk& walk) {
        walk.finger.press(thing);
        // Without a time, the finger stays down after this step, until a later step releases it.
        if (seconds > 0) {
            walk.wait(seconds);
            walk.finger.release();
        }
    };
}

Obstacle noKeyboard()
{
    return TextReceiver::current() ? "" : "no text field is in use";
}

// Casting to void* gives the address of the whole object, so pointers to two different bases of it
// become equal. Returns null if the field isn't among the visible nodes.
Node* fieldInUse()
{
    for (auto* node : visibleBelow(*Director::get().getRunningScene()))
        // Compares addresses, because a text field inherits TextReceiver privately.
        if (dynamic_cast<void*>(node) == dynamic_cast<void*>(TextReceiver::current()))
            return node;
    return nullptr;
}

StepAction type(StepParser& words)
{
    return [wording = words.wording()](Walk& walk) {
        walk.until(noKeyboard);
        Input::type(wording.text());
        walk.frame();
    };
}

StepAction erase(StepParser& words)
{
    return [count = int(words.number())](Walk& walk) {
        walk.until(noKeyboard);
        for (int left = count; left > 0; --left)
            Input::erase();
        walk.frame();
    };
}

StepAction fill(StepParser& words)
{
    auto open = tap(words);
    return [=, wording = words.wording()](Walk& walk) {
        open(walk);
        walk.until(noKeyboard);
        // A weak reference, because the field may be destroyed while the text is erased and typed.
        WeakRef<Node> field = fieldInUse();
        // size() counts bytes, so there is at least one erase for each character, even if
        // characters take several bytes.
        for (size_t left = field ? textOf(*field).value_or("").size() : 0; left > 0; --left)
            Input::erase();
        Input::type(wording.text());
        walk.frame();
        // The two kinds of fields are left in different ways. The field must be left so that it no
        // longer receives what later steps type.
        if (auto* box = as<EditBox>(field.get()))
            box->close();
        else if (auto* lines = as<TextField>(field.get()))
            lines->detach();
        walk.frame();
    };
}

StepAction back(StepParser&)
{
    return [](Walk& walk) {
        Input::back();
        walk.frame();
    };
}

StepAction shake(StepParser& words)
{
    return [seconds = words.number()](Walk& walk) {
        double side = 1;
        // The tilt changes sides in every frame, beginning with -1.
        for (const double end = walk.time() + seconds; walk.time() < end; walk.frame())
            Input::tilt(side = -side, -1, 0);
        // Two frames at rest follow, so that the last sideways tilt doesn't remain.
        for (int still = 0; still < 2; ++still, walk.frame())
            Input::tilt(0, -1, 0);
    };
}

// Checks and waiting

StepAction expect(StepParser& words)
{
    auto thing = words.thing();
    // Accepts either the whole reading of the thing or a single text within it, so a caption can
    // be checked without naming its label. Looks only at the frontmost match.
    auto obstacle = [thing, wording = words.wording()]() -> Obstacle {
        auto found = thing.find();
        if (found.nodes.empty())
            return found.whyNone;
        auto reading = readingOf(*found.nodes.front());
        auto isWanted = [&](auto& shown) { return wording.is(shown.text); };
        if (wording.is(reading) || std::ranges::any_of(textsIn(*found.nodes.front()), isWanted))
            return "";
        // name() isn't allowed for a position, but find() returns no nodes for one, so a position
        // has already been turned away above.
        return format("%s reads \"%s\", not \"%s\"", thing.name(), reading, wording.text());
    };
    return [=](Walk& walk) { walk.until(obstacle, kExpectPatience); };
}

StepAction untilText(StepParser& words)
{
    // Less strict than expect(): the wording may be a part of any text in the scene, but that text
    // must be in sight. The check for a scene change also makes sure that there is a running scene
    // to search.
    return waitFor([wording = words.wording()]() -> Obstacle {
        if (!isSceneChanging())
            for (auto& shown : textsIn(*Director::get().getRunningScene()))
                if (wording.isIn(shown.text) && isInSight(*shown.node))
                    return "";
        return format("no text in sight contains \"%s\"", wording.text());
    });
}

StepAction untilMember(StepParser& words)
{
    return waitFor([thing = words.thing()] { return thing.find().whyNone; });
}

StepAction untilGone(StepParser& words)
{
    return waitFor([thing = words.thing()]() -> Obstacle {
        // find() returns nothing while the scene changes. Without this check, the thing would
        // count as gone although the change has only begun.
        if (isSceneChanging())
            return "the scene is changing";
        auto found = thing.find();
        return found.nodes.empty() ? "" : describe(*found.nodes.front()) + " is still there";
    });
}

Obstacle otherThan(unsigned view)
{
    return game().CurViewID() == view && !isSceneChanging() ? "" : nameOfView(game().CurViewID()) + " is on top";
}

StepAction untilView(StepParser& words)
{
    return [view = words.view()](Walk& walk) {
        // Fails at once, because waiting for a screen that isn't registered would be pointless.
        if (std::ranges::count(ViewRegistry::all(), view) == 0)
            throw StepFailed("no screen is registered under this number");
        walk.until([=] { return otherThan(view); });
    };
}

void settle(Walk& walk)
{
    double quietSince = walk.time();
    unsigned sent = SocketThread::Instance()->framesSent();
    walk.until([&]() -> Obstacle {
        // Stores the new count and returns the old one, so messages are noticed even if they were
        // sent and answered between two calls.
        unsigned sentBefore = std::exchange(sent, SocketThread::Instance()->framesSent());
        if (isSceneChanging() || sent != sentBefore || isWaitingForServer())
            quietSince = walk.time();
        return walk.time() - quietSince < kLogicTick ? "the game still waits for the server" : "";
    });
}

StepAction untilIdle(StepParser&)
{
    return settle;
}

StepAction wait(StepParser& words)
{
    return [seconds = words.number()](Walk& walk) { walk.wait(seconds); };
}

StepAction setClock(StepParser& words)
{
    return [seconds = words.number()](Walk& walk) {
        Clock::adjust(seconds);
        walk.wait(kLogicTick);
    };
}

// Steps that contain other steps

StepAction never(StepParser& words)
{
    // The inner step is parsed now, not when it runs, so a mistake in it is reported as a syntax
    // error of the script. The other steps that contain steps do the same.
    return [action = parseStep(words.rest())](Walk& walk) {
        if (canDo(walk, action, 1))
            throw StepFailed("it could be done, but shouldn't be possible");
    };
}

StepAction perhaps(StepParser& words)
{
    // Drops the result, so the walk goes on whether or not the step could be done within a second.
    return [action = parseStep(words.rest())](Walk& walk) { canDo(walk, action, 1); };
}

StepAction within(StepParser& words)
{
    // Even with 0 seconds, the step gets time for a single try.
    double seconds = std::max(words.number(), kGlance);
    return [=, action = parseStep(words.rest())](Walk& walk) { walk.withPatience(seconds, [&] { action(walk); }); };
}

StepAction steadily(StepParser& words)
{
    return [action = parseStep(words.rest())](Walk& walk) {
        constexpr double kMost = 0.15;
        const auto flashes = walk.measured([&] { action(walk); });
        // Brightness and red are fractions of the picture, and the larger one decides. With 0.05
        // and 0.2 the step fails and reports 5% and 20%.
        if (std::max(flashes.inBrightness(), flashes.inRed()) > kMost)
            throw StepFailed(format("%.0f%% of the picture flashes more than three times a second, %.0f%% in red",
                100 * flashes.inBrightness(), 100 * flashes.inRed()));
    };
}

StepAction repeat(StepParser& words)
{
    if (words.isAtNumber()) {
        int times = int(words.number());
        return [=, action = parseStep(words.rest())](Walk& walk) {
            for (int i = 0; i < times; ++i)
                action(walk);
        };
    }
    // before() leaves the word "until" unread, so the goal is itself a step that begins with it.
    // `repeat tap btn_next until text "End"` gives the action `tap btn_next` and the goal `until
    // text "End"`.
    auto action = parseStep(words.before("until"));
    return [=, goal = parseStep(words.rest())](Walk& walk) {
        walk.until([&]() -> Obstacle {
            // The goal is tried first, so the action isn't done at all if the goal has been
            // reached already. Its longer patience lets the game process the previous action
            // before the next one.
            if (canDo(walk, goal, kLogicTick))
                return "";
            // An action that can't be done right now doesn't end the loop, because a later round
            // may succeed.
            canDo(walk, action, kGlance);
            return "the goal hasn't been reached";
        });
    };
}

StepAction otherWalk(StepParser& words)
{
    const auto path = words.wording().text();
    std::ifstream file(path);
    if (!file)
        throw StepSyntaxError(path + " can't be read");
    std::vector<StepAction> actions;
    // Parses the whole file before anything is done, so a mistake in its last step shows before
    // its first step runs. Each Step owns its text, so the temporary string with the script
    // needn't outlive splitSteps().
    for (auto& step : splitSteps(std::string(std::istreambuf_iterator(file), {})))
        actions.push_back(parseStep(step.text));
    return [=](Walk& walk) {
        for (auto& action : actions)
            action(walk);
    };
}

// The game and its servers

bool isBattlePlaying()
{
    return BattleMovie::Instance()->getState() == BattleMovie::kPlaying;
}

Obstacle noBattle()
{
    return isBattlePlaying() ? "" : "no battle is playing";
}

StepAction watch(StepParser&)
{
    return [](Walk& walk) {
        constexpr double kLongestBattle = 600;
        walk.until(noBattle);
        // The first wait uses the usual patience for the battle to begin; this one allows ten
        // minutes for it to end. Stories that come up on the way are read, and the state is
        // checked again afterwards, since reading takes time.
        walk.until(
            [&] {
                if (isBattlePlaying() && game().CurViewID() == kStoryView)
                    readStory(walk);
                return isBattlePlaying() ? "the battle is still playing" : "";
            },
            kLongestBattle);
    };
}

StepAction hurry(StepParser&)
{
    return [](Walk& walk) {
        walk.until(noBattle);
        BattleMovie::Instance()->SkipBattle(0);
    };
}

StepAction login(StepParser&)
{
    std::vector<StepAction> taps;
    // The order matters: each round tries the buttons from first to last and stops at the first
    // that can be tapped.
    for (std::string button : { "leftNode", "centerNode", "createbtn", "btn_enter", "btn_enter_kt" })
        taps.push_back(parseStep("tap " + button));
    return [=](Walk& walk) {
        bool isNew = false;
        // The login may begin on any of its screens. So each round looks at what is there, does
        // what fits, and waits a tick before it looks again.
        walk.until([&]() -> Obstacle {
            // Once set, this stays true in later rounds, because the screen for creating a
            // character is gone by the time the login is complete.
            isNew |= game().CurViewID() == kCreateActorView;
            if (game().isInGame() && game().CurSceneID() == kGameScene)
                return "";
            if (isBattlePlaying())
                BattleMovie::Instance()->SkipBattle(0);
            if (game().CurViewID() == kStoryView)
                readStory(walk);
            for (auto& action : taps)
                if (canDo(walk, action, kGlance))
                    break;
            walk.wait(kLogicTick);
            return "the login has only reached " + nameOfView(game().CurViewID());
        });
        settle(walk);
        // A new player would be held by the forced guide. This has the server push other progress,
        // goes to the home screen, and waits for the replies.
        if (isNew && GuideManager::Instance()->ForceGuideProgress() <= kLastForcedGuide) {
            walk.order("push guide progress=none unseen=none");
            game().ClosePopupsAndChangeView(kGameScene, kHomeView);
            settle(walk);
        }
        if (game().CurViewID() == kNoticeBoardView)
            parseStep("tap closeBtn")(walk);
        // Popups are left open while the guide is shown, because the guide may need them.
        if (game().TopView()->isPopup() && !GuideManager::Instance()->isGuideShow())
            game().ClosePopups(); // closes popups with gifts, which may open after a login
    };
}

StepAction guided(StepParser& words)
{
    // The goal may be any step, and gets a single try each time it is asked for. If it is a tap,
    // it is reached as soon as the tap has been done.
    return
        [goal = parseStep(words.rest())](Walk& walk) { followGuide(walk, [&] { return canDo(walk, goal, kGlance); }); };
}

StepAction readTo(StepParser& words)
{
    // Uses the action of untilText() as a condition: it succeeds if the text is in sight at that
    // moment.
    return [isInSight = untilText(words)](
               Walk& walk) { readUntil(walk, [&] { return canDo(walk, isInSight, kGlance); }); };
}

StepAction read(StepParser&)
{
    return [](Walk& walk) { readStory(walk); };
}

StepAction story(StepParser& words)
{
    return [number = int(words.number())](Walk& walk) {
        tellStory(number);
        walk.frame();
    };
}

StepAction reconnect(StepParser&)
{
    return [](Walk& walk) {
        // The button must be gone before the wait for the server begins, so that the quiet time
        // isn't measured while the message is still open. The strings are parsed when the step
        // runs.
        for (auto* step : { "until text $ConnectionLost", "tap leftNode", "until gone leftNode", "until idle" })
            parseStep(step)(walk);
    };
}

StepAction logout(StepParser&)
{
    return [](Walk& walk) {
        handleHostCall("ZQSendNeedLogin", {});
        walk.wait(kLogicTick);
        // Waits for the title screen, so that the next step doesn't act on the screen that is
        // being left.
        walk.until([] { return otherThan(kTitleScreenView); });
    };
}

StepAction openPopup(StepParser& words)
{
    return [view = words.view()](Walk& walk) {
        bool opened = game().ShowPopup(view);
        walk.frame();
        if (!opened)
            throw StepFailed("the screen didn't open");
    };
}

StepAction goTo(StepParser& words)
{
    return [view = words.view()](Walk& walk) {
        game().ClosePopupsAndChangeView(view == kBattleView ? kBattleScene : kGameScene, view);
        // The change of screen returns nothing that is used here, so success is judged by whether
        // the game now has the screen.
        bool opened = game().GetViewByID(view);
        walk.frame();
        if (!opened)
            throw StepFailed("the screen didn't open");
    };
}

StepAction server(StepParser& words)
{
    return [order = words.rest()](Walk& walk) {
        walk.order(order);
        // Gives the game time to process what the server sends because of the order, so that the
        // next step sees the result.
        walk.wait(kLogicTick);
    };
}

// Other steps

StepAction monkey(StepParser& words)
{
    // The seed is read in a statement of its own, so it comes before the number of taps.
    auto seed = unsigned(words.number());
    return [=, taps = int(words.number())](Walk& walk) { playMonkey(walk, seed, taps); };
}

StepAction shot(StepParser& words)
{
    return [file = words.wording().text()](Walk& walk) {
        // A picture taken during a change could show the old scene or none.
        walk.until([] { return isSceneChanging() ? "the scene is changing" : ""; });
        walk.shot(file);
    };
}

StepAction dump(StepParser&)
{
    return [](Walk&) {
        std::fputs(describeStage().c_str(), stdout);
        // Writes the text out at once, so that it isn't lost in the buffer if the program crashes
        // later.
        std::fflush(stdout);
    };
}

StepAction quit(StepParser&)
{
    return [](Walk&) { Director::get().end(); };
}

// The include turns each STEP entry of steps.def into a row, and leaves out its meaning. A new
// step needs a function above and an entry there.
const struct {
    const char *name, *arguments;
    StepAction (*read)(StepParser&);
} kSteps[] = {
#define STEP(name, arguments, meaning, function) { name, arguments, function },
#include "walk/steps.def"
#undef STEP
};

}

bool canDo(Walk& walk, const StepAction& action, double patience)
{
    // Catches only StepFailed, so syntax errors and other exceptions still get through. What the
    // action did before it failed isn't undone; a finger that it put down, for example, may still
    // be down.
    try {
        walk.withPatience(patience, [&] { action(walk); });
        return true;
    } catch (const StepFailed&) {
        return false;
    }
}

StepAction parseStep(std::string_view step)
{
    StepParser words(step);
    // The first name that fits wins. If one name continues another after a blank, the longer one
    // must therefore come first in the table.
    for (auto& row : kSteps) {
        if (!words.take(row.name))
            continue;
        auto action = row.read(words);
        // Each function reads only its own parameters, so words left over here are a mistake in
        // the script. The parser ends with this call, so actions must hold copies of what they
        // need and no reference to it.
        if (!words.atEnd())
            throw StepSyntaxError(format("unexpected \"%s\"; usage: %s %s", words.rest(), row.name, row.arguments));
        return action;
    }
    throw StepSyntaxError("unknown step; ./run --help lists all");
}

}
