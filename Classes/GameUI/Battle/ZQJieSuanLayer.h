#pragma once

#include "Framework/Screen.h"
#include "ModelManager/LoginManager.h"

// The settlement, which comes up over the field when a battle ends: the grade with its stars and the score, a banner of
// defeat, or the end of a story. After two seconds it closes by itself.
class ZQJieSuanLayer : public Screen, public SharedSettlement {
public:
    bool init() override;
    void actionAgain() override; // goes on without checking the friends' ranking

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
