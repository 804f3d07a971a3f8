#pragma once

// News that the player hasn't asked for: a new level, a title, a map that has opened. Their managers keep it until
// there's time to show it.
//
// It has to wait while a reply is awaited, since the reply may start the very fight that has brought the news. The
// battle's scene would close the popup, and with it the guides that begin on a new level's popup; or the popup would
// give away how the battle ends. News doesn't interrupt a battle or a story either. A title that comes while a guide is
// shown is only listed.
void tellNews(); // shows the waiting news if there's time; also called on each logic tick
void tellGains(); // shows a new level and a title at once; called where a battle's result is shown
