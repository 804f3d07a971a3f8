#pragma once

#include <array>
#include <functional>
#include <map>
#include <string>
#include <utility>

class GuideOverlay;
namespace CProto {
struct stActivityData;
}
namespace guide {
class guideinfo;
}

// A function that a feature sets and that managers call. Until it's set, calling it does nothing and returns 0, false
// or null.
template <class Signature>
class Hook;
template <class Result, class... Args>
class Hook<Result(Args...)> {
public:
    template <class Function>
    Hook& operator=(Function function)
    {
        m_function = std::move(function);
        return *this;
    }
    Result operator()(Args... args) const { return m_function ? m_function(args...) : Result(); }

private:
    std::function<Result(Args...)> m_function;
};

// Functions through which managers call features without including them. Each feature sets its hooks in the function
// that features.def lists for it:
//
//     featureHooks().skipsFloors = [] { return VermoskaManager::Instance()->isInJump(); };
struct FeatureHooks {
    // Whether something new waits for the player in the adventure hub or the activities hub. If so, the button that
    // opens the hub gets a badge.
    Hook<bool()> adventureNews, activityNews;
    Hook<bool()> ownGeneralsListed; // whether the generals list is open and shows the player's own generals
    Hook<void(bool)> markHomeList; // called with true if the home screen's closed drop-down list contains a badge

    // Called with the number of times that the player can still take part in an activity. The key is the activity's id.
    // `left` is never below 0.
    std::map<int, Hook<void(const CProto::stActivityData& activity, int left)>> activityCounts;
    // Called for activities that have no entry in activityCounts.
    Hook<void(const CProto::stActivityData&)> otherActivity;

    // These three select what the adventure hub or the activities hub shows when it opens. selectAdventure and
    // selectActivity return false if the player can't use that adventure or activity now.
    Hook<bool(int mode)> selectAdventure;
    Hook<void(int index)> selectAdventureEntry;
    Hook<bool(int activity)> selectActivity;

    // Shows a step of the newbie guide above the scene's views. Returns the step's overlay, or null if the step
    // couldn't be shown.
    Hook<GuideOverlay*(const guide::guideinfo& step)> showGuideStep;

    // Requests the offers of the league's first (0) or second (1) store. Returns the number of offers that the last
    // reply contained, or 0 before the first reply.
    Hook<int(int shop)> openLeagueShop;
    // Called each second while the player looks at the offers of the league's second store.
    Hook<void()> leagueShopSecond;

    Hook<bool()> skipsFloors; // whether the player is skipping floors of the tower

    Hook<int()> partition; // the id of the partition (game world) that the player has chosen
    Hook<bool()> inBattle; // whether a battle is being played back
    Hook<void()> titlesChanged;
};

FeatureHooks& featureHooks();

// Returns true if a popup would disturb the player now: during a battle, a story, a mini-game or the login, while drawn
// cards are shown, and while floors of the tower are skipped.
bool isPlayerBusy();
