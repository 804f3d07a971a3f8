#pragma once

// Plays a battle back.
class BattleMovie {
public:
    enum State { kIdle, kPlaying, kFinished }; // finished: it waits for the result

    static BattleMovie* Instance();

    void Update(); // a logic tick
    void LocalFightDelay(float seconds); // the first battle, which is part of the client
    void cancelLocalFight();
    bool isInBattle() const { return m_inBattle; }
    void setInBattle(bool inBattle) { m_inBattle = inBattle; }

    State getState() const { return m_state; }
    void setBatState() { m_state = kFinished; } // for a battle that won't be shown
    void CancleWaitForResult();
    void SkipBattle(float); // on to what follows the battle
    void playDrama(int stage); // of the current map: its story in place of a fight
    void setCachePveCharacterLevel(int level) { m_levelBefore = level; }

private:
    State m_state = kIdle;
    int m_levelBefore = 0; // the player's
    bool m_inBattle = false;
};
