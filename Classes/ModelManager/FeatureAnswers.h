#pragma once

#include "ModelManager/generals/GeneralChoices.h"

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
    Answer<bool()> affectionNews; // a new friend, friends' drops, a jealous general
    Answer<bool()> adventureNews, activityNews;
    Answer<bool()> betterEquipment; // for a general of the formation
    Answer<bool()> ownGeneralsListed; // the generals list is open, and shows the player's own
    Answer<std::array<int, 10>()> formationGenerals; // indexes of those who fight and assist; else -1
    Answer<bool(int index)> canPractise; // a general of the formation, now
    Answer<void(bool)> markHomeList; // the home screen's drop-down list hides something new

    // How often the player may still do what an activity offers, by the activity's id. `left` is never below 0.
    std::map<int, Answer<void(const CProto::stActivityData& activity, int left)>> activityCounts;
    Answer<void(const CProto::stActivityData&)> otherActivity; // those without an entry above

    // Opening a feature's screen at the right place. False: there's no such place for this player.
    Answer<void(int tab)> generalsTab; // 0 generals, 1 souls
    Answer<bool(int mode)> selectAdventure;
    Answer<void(int index)> selectAdventureEntry;
    Answer<bool(int activity)> selectActivity;

    // The newbie guide. The overlay is shown above the scene's views when this returns; null: it can't be.
    Answer<GuideOverlay*(const guide::guideinfo& step)> showGuideStep;
    Answer<void(int general)> gainedGeneral; // whom the popup about a new general shows; 0: the first one of all

    // The selection list. Each gives how many rows there are.
    Answer<int(int except)> sortGenerals; // all but one; -1: all
    Answer<int(int criterion, std::array<int, 300>& rows)> filterGenerals;
    Answer<int(SORTTYPE, bool except, int row)> generalInRow; // after the last sorting
    Answer<int(int shop)> openLeagueShop; // 0 or 1; asks the server for what it offers
    Answer<int()> leagueShopRefreshIn; // seconds until its second list offers other things
    Answer<void()> leagueShopSecond; // one has passed while the player looks at its offers
    Answer<void()> selectionClosed;

    // Where the player came from to cultivate a general: 0 the list of generals, 1 that general's detail, 2 drawing
    // cards, 3 the campaign's map.
    Answer<int()> cultivatedFrom;
    Answer<void()> showCultivatedGeneral;

    Answer<void()> levelUpLater; // tell the player when the battle is over
    Answer<bool()> skipsFloors; // the tower is being run through
    Answer<void(int affection)> affectionAwarded; // to be shown by the affection screens

    Answer<bool()> rewardNoticeDue; // to be shown on entering the game
    Answer<int()> partition; // the world that the player has chosen
    Answer<bool()> inBattle; // a battle is being played back
    Answer<void()> titlesChanged;
    Answer<void()> challengeWaitChanged;
};

FeatureAnswers& answers();
