/*
 * Makes the next attack count as the battle's first one again.
 */
#include "Battle/section/Section.h"

void Section::Init()
{
    isFirstAttack = true;
}
