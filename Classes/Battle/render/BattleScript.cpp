/*
 * Picks one of six knock directions from the signs of a vector; a y of 0 counts as down.
 */
#include "Battle/render/BattleScript.h"

void BattleScriptHurt::setAttackDirection(engine::Point fromAttacker)
{
    bool up = fromAttacker.y > 0;
    if (fromAttacker.x == 0)
        direction = up ? kUp : kDown;
    else if (fromAttacker.x > 0)
        direction = up ? kUpRight : kDownRight;
    else
        direction = up ? kUpLeft : kDownLeft;
}
