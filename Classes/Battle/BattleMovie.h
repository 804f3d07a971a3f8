#pragma once

// Plays a battle back.
class BattleMovie {
public:
    static BattleMovie* Instance();

    void Update(); // a logic tick
    void LocalFightDelay(float seconds); // the first battle, which is part of the client
    void cancelLocalFight();
    bool isInBattle() const { return m_inBattle; }
    void setInBattle(bool inBattle) { m_inBattle = inBattle; }

private:
    bool m_inBattle = false;
};
