#pragma once

#include "Extensions/ZQNumberBMFont.h"
#include "Extensions/ZQPlistManager.h"

namespace engine {
class Button;
class Particles;
class ProgressTimer;
}
class BattleUI_SpeedOrder;
class ZQCCBNode;
class ZQProgressView;

// The HUD over a battle: wave and turn, score, rage, pets, the speed order, and the buttons to skip and to speed up. It
// follows BattleUIManager frame by frame. Its (0, 0) is the lower left corner of the 640 x 960 field. Members that its
// scene file lacks are left out.
class BattleUI : public engine::Node, public ZQNumberBMFontDelegate {
public:
    static BattleUI* create() { return engine::make<BattleUI>(); }
    bool init() override; // also sets the time scale to the play speed

    // For the scene
    void playStarter(); // called when the battle begins: starts the wait for the skip button
    void resetScore(); // also resets everything else that the last battle has left on the HUD
    void destroyRes(); // drops the manager's state, too

    void SetSkipButton(bool allowed); // disabled until the wait after playStarter is over
    void SetSkipButtonVisable(bool visible) { show("skipBtnNode", visible); }
    void SetSkipBUttonEnable(bool enabled);
    void update(float) override; // if the caller schedules it: enables the skip button once the game's clock runs
    void setProgressVisible(bool visible);
    void setSpeedUpBtnVisible(bool visible) { show("speedUpNode", visible); }
    float getPlaySpeed() const { return m_playSpeed; }

    // The upper pet is the enemy's.
    void setPetInfo(bool upper, const std::string& picture);
    void setPetVisible(bool upper, bool visible);
    void setPetFight(bool upper, bool fighting);

    void setElementTypeIcon(const std::string& picture);
    void setLianXieVisibale(bool visible) { show("lianxie", visible); } // the rage bar of joint attacks
    void updateRoundNum(float = 0); // turn and wave
    BattleUI_SpeedOrder* getSpeedOrder() const { return m_speedOrder; } // or null

private:
    void initNode();
    void initScore();
    void initButtons();
    void initPets();
    void show(const char* member, bool visible);

    void setPlaySpeed(float speed);
    void DoSpeedUpButtonEvent();
    void callBackForSkip();

    void updateScore(float);
    void StartScoreAnimation(int64_t addition);
    void FinishScoreAnimation();
    void animationFinish(engine::Node*) override;
    void updateRageRatio(float);

    LoadedSheets m_sheets { "publish/Game/UI/zdn_ui.plist", "publish/Common/UI/common_m.plist" };
    // Its children, and their children
    ZQCCBNode* m_scene = nullptr;
    BattleUI_SpeedOrder* m_speedOrder = nullptr;
    ZQCCBNode* m_pets[2] {}; // lower, upper
    engine::BitmapLabel *m_turnLabel = nullptr, *m_waveLabel = nullptr, *m_additionLabel = nullptr;
    ZQNumberBMFont* m_scoreLabel = nullptr;
    engine::Node* m_scorePlate = nullptr;
    ZQProgressView* m_rageBar = nullptr;
    engine::Particles* m_rageParticle = nullptr;
    engine::Button* m_skipButton = nullptr;
    engine::ProgressTimer* m_skipProgress = nullptr;

    float m_playSpeed = 0;
    bool m_skipAllowed = false;
    bool m_addingScore = false; // an addition flies to the score, or the score rolls
    int m_shownTurn = 0, m_shownWave = 0, m_shownRage = 0;
};
