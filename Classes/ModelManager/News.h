#pragma once

// News that nobody has asked for: a new level, a title, a map that has opened. Their managers keep it until there's
// time. Whatever the player waits for may be the very fight that has brought it: the battle's scene would sweep it
// away, and with it the guides that begin on a new level's popup, or it would tell how the battle ends. It breaks into
// no battle or story either. A title that comes while a guide speaks is only listed.
void tellNews(); // if there's time; each logic tick does it as well
void tellGains(); // the new level and a title at once, where a battle's result is told
