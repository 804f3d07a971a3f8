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

// One question to a feature, or one thing to be done by it.
template <class Signature>
class Answer;
template <class Result, class... Args>
class Answer<Result(Args...)> {
public:
    template <class Function>
    Answer& operator=(Function function)
    {
        m_function = std::move(function);
        return *this;
    }
    Result operator()(Args... args) const { return m_function ? m_function(args...) : Result(); }

private:
    std::function<Result(Args...)> m_function;
};

// What the managers of the player's state ask of features, and tell them. Each feature gives its answers in the
// function that features.def names:
//
//     answers().skipsFloors = [] { return VermoskaManager::Instance()->isInJump(); };
//
// A feature that isn't there has nothing to tell: the answer is "no", 0 or null, and what it's told is lost.
struct FeatureAnswers {
    // Badges: does something wait for the player?
    Answer<bool()> adventureNews, activityNews;
    Answer<bool()> ownGeneralsListed; // the generals list is open, and shows the player's own
    Answer<void(bool)> markHomeList; // the home screen's drop-down list hides something new

    // How often the player may still do what an activity offers, by the activity's id. `left` is never below 0.
    std::map<int, Answer<void(const CProto::stActivityData& activity, int left)>> activityCounts;
    Answer<void(const CProto::stActivityData&)> otherActivity; // those without an entry above

    // Opening a feature's screen at the right place. False: there's no such place for this player.
    Answer<bool(int mode)> selectAdventure;
    Answer<void(int index)> selectAdventureEntry;
    Answer<bool(int activity)> selectActivity;

    // The newbie guide. The overlay is shown above the scene's views when this returns; null: it can't be.
    Answer<GuideOverlay*(const guide::guideinfo& step)> showGuideStep;

    // The selection list
    Answer<int(int shop)> openLeagueShop; // 0 or 1; asks the server for what it offers
    Answer<void()> leagueShopSecond; // one has passed while the player looks at the offers of its second list

    Answer<bool()> skipsFloors; // the tower is being run through

    Answer<int()> partition; // the world that the player has chosen
    Answer<bool()> inBattle; // a battle is being played back
    Answer<void()> titlesChanged;
};

FeatureAnswers& answers();

// Whether a popup would break into a battle, a story, a game, the login, drawn cards or a run through the tower.
bool isPlayerBusy();
