#pragma once

#include "Battle/DelayedCalls.h"
#include "engine/base/geometry.h"

#include <deque>
#include <span>
#include <vector>

class BattleHead;
class BattleHeadBorder;
class BattleUI_SpeedOrder;

// What the HUD shows of one battle. Movie, sections and actors write it, and the HUD follows. It also lays out the
// speed order: a column of the actors' portraits, in the order in which they act.
class BattleUIManager {
public:
    static BattleUIManager* Instance(); // created on first use
    static void Destroy(); // called when the battle's HUD is destroyed

    // Turns, and waves ("fights")
    void setTotalTurnNum(int turns) { m_totalTurns = turns; }
    void changeCurTurnNum(int turn) { m_turn = turn; }
    int getTotalTurnNum() const { return m_totalTurns; }
    int getCurTurnNum() const { return m_turn; }
    void setTotalFightNum(int waves) { m_totalWaves = waves; }
    void changeCurFightNum(int wave) { m_wave = wave; }
    int getTotalFightNum() const { return m_totalWaves; }
    int getCurFightNum() const { return m_wave; }

    // The score, which only rises, and the rage in percent
    void changeScore(int score);
    int getScore() const { return m_score; }
    std::deque<int64_t>& AddScoreArray() { return m_additions; } // additions that the HUD has yet to show, oldest first
    void ResetSocre(); // drops pending values, too
    void ShowScore(bool show) { m_showScore = show; }
    bool isShowScore() const { return m_showScore; }
    void changeRageRatio(int rage) { m_rage = rage; }
    int getCurRageRatio() const { return m_rage; }
    // Sets rage and score after the delay, when a hit lands. While values are pending, newer ones replace them and keep
    // their time. A rage below 0 hides its bar.
    void SetRateValueAndScoreAndDelay(int rage, int score, float delay);

    // Drops: the last enemy to die drops all that are left, earlier ones a random share.
    void setEnemyCnt(int enemies) { m_enemies = enemies; }
    void clearEnemyDie() { m_enemies = m_deadEnemies = 0; }
    void DieDropItems(engine::Point origin);

    // The portraits. New ones show from the next InitView on.
    void AddBattleHead(int slot, int id);
    BattleHead* GetBattleHead(int slot) const; // or null
    void SetHeadAttack(int slot, bool acting);
    void SetHeadDie(int slot);
    void deleteDeadHead();
    void RemoveAllHeads(); // also clears their order
    void setSpeedPosArray(std::span<const int> slots); // the order of the coming turn; an empty one is ignored
    void InitView(); // rebuilds the column
    void ReSortAndShow(); // the dead leave, the others glide to their places

    // The panel that holds the portraits
    void setSpeedListRoot(BattleUI_SpeedOrder* panel);
    BattleUI_SpeedOrder* getSpeedListRoot() const; // or null
    void setSpeedListRootVisible(bool visible);
    void onShowSpeedList(); // slides it open, or shut
    bool isSpeedListShown() const { return m_listShown; }
    void setIsSpeedListShown(bool shown) { m_listShown = shown; }
    int getHeadW() const;

private:
    BattleUIManager();
    ~BattleUIManager();

    void HandleSetRateAndScore();
    int isIdInArray(int slot) const; // the slot's index in the order; if it isn't there, an index past the end
    void rejustSpeedHeadsArray();
    engine::Point headPosition(int index) const;
    engine::Rect borderRect() const; // its origin is the border's middle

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
    int m_headWidth = 0, m_buttonWidth = 0; // as of the last InitView
    bool m_listShown = false;
};
