#pragma once

#include "Framework/Screen.h"
#include "ModelManager/StoryListener.h"

enum GAME_TYPE : int;

// What the three games that a player plays with a general have in common: the phases from the start to the end and to
// the next round, the score and the lives, and the general's story for reaching the highest score. The style "game" has
// the members for these.
class EmotionGame : public Screen, public IStoryListener {
public:
    void onEnter() override;
    void onStoryCompleted(STORY_COMPLETE_TYPE type, bool failed) override;

protected:
    enum Phase { kAtStart, kGettingReady, kPlaying, kEndStory, kOver };
    struct Setup {
        GAME_TYPE type;
        const char* file;
        const char* music;
        float secondsToGetReady;
    };
    static constexpr int kLives = 3;

    bool setUp(const Setup& setup);
    virtual void onPhase(Phase phase) = 0; // called when it has begun and the groups of buttons are switched

    void enter(Phase phase);
    bool isPlaying() const { return m_phase == kPlaying; }

    int score() const { return m_score; }
    void addScore(int points); // may end the play with the story
    void restoreLives();
    void loseLife(); // the last one ends the play

    static int roll(int below) { return int(lrand48() % below); }
    static void sound(const char* name);

private:
    void loadGameConfig();
    void startWait();
    void start(float);
    void showEndDrama();

    float m_secondsToGetReady = 0;
    Phase m_phase = kAtStart;
    int m_score = 0, m_lives = 0;
    int m_best = 0; // of all rounds; this is the score that is reported
    int m_maxScore = 0, m_endStory = 0; // a highest score below 1: no story
};
