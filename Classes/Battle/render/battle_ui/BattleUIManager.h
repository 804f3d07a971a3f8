#pragma once

#include "Battle/DelayedCalls.h"
#include "engine/base/geometry.h"

#include <deque>
#include <span>
#include <vector>

class BattleHead;
class BattleHeadBorder;
class BattleUI_SpeedOrder;

// The values that the HUD shows during a battle. Movie, sections and actors set them, and the HUD reads them in each
// frame. The manager also lays out the turn order: a column of the actors' portraits, in the order in which they act.
class BattleUIManager {
public:
    static BattleUIManager* Instance(); // created on first use
    static void Destroy(); // called when the battle's HUD is destroyed

    // Turns and waves. The function names call a wave a "fight".
    void setTotalTurnNum(int turns) { m_totalTurns = turns; }
    void changeCurTurnNum(int turn) { m_turn = turn; }
    int getTotalTurnNum() const { return m_totalTurns; }
    int getCurTurnNum() const { return m_turn; }
    void setTotalFightNum(int waves) { m_totalWaves = waves; }
    void changeCurFightNum(int wave) { m_wave = wave; }
    int getTotalFightNum() const { return m_totalWaves; }
    int getCurFightNum() const { return m_wave; }

    // The score, which only rises.
    void changeScore(int score);
    int getScore() const { return m_score; }
    // Increases of the score that the HUD hasn't shown yet, oldest first.
    std::deque<int64_t>& AddScoreArray() { return m_additions; }
    void ResetSocre(); // also drops the increases that the HUD hasn't shown yet
    void ShowScore(bool show) { m_showScore = show; }
    bool isShowScore() const { return m_showScore; }
    void changeRageRatio(int rage) { m_rage = rage; } // in percent
    int getCurRageRatio() const { return m_rage; }
    // Sets rage and score after the delay. If an earlier change is still pending, that change keeps its time but gets
    // the new values. A rage below 0 hides the rage bar.
    void SetRateValueAndScoreAndDelay(int rage, int score, float delay);

    // Rewards that dying enemies drop. Each enemy drops a random share, and the last one drops everything that is left.
    void setEnemyCnt(int enemies) { m_enemies = enemies; }
    void clearEnemyDie() { m_enemies = m_deadEnemies = 0; }
    void DieDropItems(engine::Point origin);

    // The portraits. New ones appear with the next call of InitView.
    void AddBattleHead(int slot, int id);
    BattleHead* GetBattleHead(int slot) const; // null if there is none
    void SetHeadAttack(int slot, bool acting);
    void SetHeadDie(int slot);
    void deleteDeadHead();
    void RemoveAllHeads(); // also clears the order in which the actors act
    // The order in which the actors act in the coming turn; an empty list is ignored.
    void setSpeedPosArray(std::span<const int> slots);
    void InitView(); // rebuilds the column of portraits
    void ReSortAndShow(); // removes the portraits of the dead, and moves the others to their places

    // The panel that holds the portraits.
    void setSpeedListRoot(BattleUI_SpeedOrder* panel);
    BattleUI_SpeedOrder* getSpeedListRoot() const; // null if there is none
    void setSpeedListRootVisible(bool visible);
    void onShowSpeedList(); // slides the panel open or shut
    bool isSpeedListShown() const { return m_listShown; }
    void setIsSpeedListShown(bool shown) { m_listShown = shown; }
    int getHeadW() const;

private:
    BattleUIManager();
    ~BattleUIManager();

    void HandleSetRateAndScore();
    // Index of the slot in the turn order; an index past the end if the slot isn't in it.
    int isIdInArray(int slot) const;
    void rejustSpeedHeadsArray();
    engine::Point headPosition(int index) const;
    engine::Rect borderRect() const; // the rectangle's `origin` is the centre of the border, not a corner

    static inline BattleUIManager* _instance = nullptr;

    int m_turn = 1, m_totalTurns = 1, m_wave = 1, m_totalWaves = 1;
    int m_enemies = 0, m_deadEnemies = 0;

    int m_score = 0, m_rage = 0;
    std::deque<int64_t> m_additions;
    bool m_showScore = false;
    int m_pendingScore = 0, m_pendingRage = 0;
    DelayedCalls m_pending;

    std::vector<int> m_order;
    std::vector<engine::Ref<BattleHead>> m_heads;
    engine::WeakRef<BattleUI_SpeedOrder> m_panel;
    engine::WeakRef<BattleHeadBorder> m_border;
    int m_headWidth = 0, m_buttonWidth = 0; // measured by the last InitView
    bool m_listShown = false;
};
