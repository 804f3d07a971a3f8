#pragma once

// Plays a battle back.
class BattleMovie {
public:
    static BattleMovie* Instance();

    void Update(); // a logic tick
    void LocalFightDelay(float seconds); // the first battle, which is part of the client
    void cancelLocalFight();
};
