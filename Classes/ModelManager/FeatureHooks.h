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

// One question that a feature answers, or one action that it takes.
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

// What the managers of the player's state ask the features, and what they report to them. Each feature sets its answers
// in the function that features.def names:
//
//     featureHooks().skipsFloors = [] { return VermoskaManager::Instance()->isInJump(); };
//
// If the feature is missing, the answer is "no", 0 or null, and a report does nothing.
struct FeatureHooks {
    // Badges: does something wait for the player?
    Hook<bool()> adventureNews, activityNews;
    Hook<bool()> ownGeneralsListed; // the generals list is open, and shows the player's own
    Hook<void(bool)> markHomeList; // the home screen's drop-down list hides something new

    // Receives how often the player can still take part in an activity, by the activity's id. `left` is never below 0.
    std::map<int, Hook<void(const CProto::stActivityData& activity, int left)>> activityCounts;
    Hook<void(const CProto::stActivityData&)> otherActivity; // for activities that have no entry in activityCounts

    // Select what a feature's screen shows when it opens. False: that isn't available to this player.
    Hook<bool(int mode)> selectAdventure;
    Hook<void(int index)> selectAdventureEntry;
    Hook<bool(int activity)> selectActivity;

    // Shows a step of the newbie guide above the scene's views, and returns the overlay; null: it couldn't be shown.
    Hook<GuideOverlay*(const guide::guideinfo& step)> showGuideStep;

    // The selection list
    Hook<int(int shop)> openLeagueShop; // `shop` is 0 or 1; requests its offers from the server
    // Called each second while the player looks at the offers of the league shop's second list.
    Hook<void()> leagueShopSecond;

    Hook<bool()> skipsFloors; // the player is skipping floors of the tower

    Hook<int()> partition; // the world that the player has chosen
    Hook<bool()> inBattle; // a battle is being played back
    Hook<void()> titlesChanged;
};

FeatureHooks& featureHooks();

// Whether a popup would interrupt a battle, a story, a mini-game, the login, drawn cards or a run through the tower.
bool isPlayerBusy();
