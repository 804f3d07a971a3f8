#pragma once

#include "Framework/Screen.h"
#include "ModelManager/LoginManager.h"

// Appears over the battlefield when a battle ends. It shows the grade with its stars and the score, or a banner for a
// defeat, or the end of a story. It closes by itself after two seconds.
class ZQJieSuanLayer : public Screen, public SharedSettlement {
public:
    bool init() override;
    // Called after the player has shared a picture. Opens the battle's result, or goes back to where the battle began.
    void actionAgain() override;

    void onEnter() override;
    void onExit() override;
    void onForGround() override;
    engine::Point getTickerPosition() const override;
    bool ccTouchBegan(engine::Touch*) override { return true; }
    void ccTouchEnded(engine::Touch*) override;

private:
    bool showStoryEnd();
    bool showDefeat();
    bool showVictory();
    void showGradeWord();
    void showStar(int number);

    void onShare();
    void Exitable();
    void Exit();
    bool celebrateRank();
    void showResult();

    int m_grade = 0;
    bool m_offersShare = false, m_sharing = false;
    bool m_exitAllowed = false;
};
