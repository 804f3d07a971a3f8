#pragma once

// News that the player hasn't asked for: a new level, a title, a map that has opened. The managers keep it until it can
// be shown.
//
// News is held back while the client waits for a reply, because the reply may start the battle that brought the news.
// The battle's scene would close the popup, together with any guide that begins on it, or the popup would reveal how
// the battle ends. News doesn't interrupt a battle or a story either. If a title arrives while a guide is shown, it
// gets no popup and only appears in the list of titles.
void showNews(); // shows the waiting news if nothing holds it back; also called on each logic tick
void showNewLevelAndTitle(); // shows a new level and a new title without waiting; called where a battle's result is
                             // shown
