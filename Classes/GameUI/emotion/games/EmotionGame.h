#pragma once

#include "Framework/Screen.h"
#include "ModelManager/StoryListener.h"

enum GAME_TYPE : int;

// The base of the three games that the player can play with a general. It handles the phases of a round, the score, the
// lives, and a story that the general tells if the player reaches the highest score. The scene file of each game must
// use the style "game", which adds the score, the rules and the buttons.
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
    virtual void onPhase(Phase phase) = 0; // called after the phase has begun and its buttons are visible

    void enter(Phase phase);
    bool isPlaying() const { return m_phase == kPlaying; }

    int score() const { return m_score; }
    void addScore(int points); // when the score reaches m_maxScore, the round ends with the general's story
    void restoreLives();
    void loseLife(); // losing the last life ends the game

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
    int m_best = 0; // the best score of all rounds, which is sent to the server
    // When the player reaches m_maxScore, the story m_endStory starts. There's no story if m_maxScore is less than 1.
    int m_maxScore = 0, m_endStory = 0;
};
