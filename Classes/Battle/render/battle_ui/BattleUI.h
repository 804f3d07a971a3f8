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

// The HUD over a battle. It shows the wave and turn, the score, the rage, the pets and the turn order, and has buttons
// to skip the battle and to speed it up. It reads the current values from BattleUIManager in every frame. The HUD's
// origin is the lower left corner of the 640 x 960 field. Members that are missing in its scene file are ignored.
class BattleUI : public engine::Node, public ZQNumberBMFontDelegate {
public:
    static BattleUI* create() { return engine::make<BattleUI>(); }
    bool init() override; // also sets the engine's time scale to the play speed

    // The scene calls this when the battle begins. Starts the countdown after which the player may skip the battle.
    void playStarter();
    void resetScore(); // also resets everything else that the previous battle has changed on the HUD
    void destroyRes(); // also deletes the BattleUIManager

    void SetSkipButton(bool allowed); // even if allowed, the button is disabled until playStarter's countdown ends
    void SetSkipButtonVisable(bool visible) { show("skipBtnNode", visible); }
    void SetSkipBUttonEnable(bool enabled);
    // Enables the skip button. Unused, because the countdown of playStarter does the same.
    void update(float) override;
    void setProgressVisible(bool visible);
    void setSpeedUpBtnVisible(bool visible) { show("speedUpNode", visible); }
    float getPlaySpeed() const { return m_playSpeed; }

    // The upper pet is the enemy's.
    void setPetInfo(bool upper, const std::string& picture);
    void setPetVisible(bool upper, bool visible);
    void setPetFight(bool upper, bool fighting);

    void setElementTypeIcon(const std::string& picture);
    void setLianXieVisibale(bool visible) { show("lianxie", visible); } // shows or hides the rage bar for joint attacks
    void updateRoundNum(float = 0); // shows the current turn and wave
    BattleUI_SpeedOrder* getSpeedOrder() const { return m_speedOrder; } // null if there is none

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
    // Owned by the scene graph, as children and grandchildren of this node.
    ZQCCBNode* m_scene = nullptr;
    BattleUI_SpeedOrder* m_speedOrder = nullptr;
    ZQCCBNode* m_pets[2] {}; // first the lower pet, then the upper one
    engine::BitmapLabel *m_turnLabel = nullptr, *m_waveLabel = nullptr, *m_additionLabel = nullptr;
    ZQNumberBMFont* m_scoreLabel = nullptr;
    engine::Node* m_scorePlate = nullptr;
    ZQProgressView* m_rageBar = nullptr;
    engine::Particles* m_rageParticle = nullptr;
    engine::Button* m_skipButton = nullptr;
    engine::ProgressTimer* m_skipProgress = nullptr;

    float m_playSpeed = 0;
    bool m_skipAllowed = false;
    bool m_addingScore = false; // true while an addition flies to the score, or the score counts up
    int m_shownTurn = 0, m_shownWave = 0, m_shownRage = 0;
};
