#pragma once

// News that the player hasn't asked for: a new level, a title, a map that has opened. The managers keep it until it can
// be shown.
//
// News is held back while the client waits for a reply, because the reply can start a battle whose outcome the news
// would reveal. The battle's scene could also close the news popup, together with any guide that begins on it. News
// doesn't interrupt a battle or a story either. If a title arrives while a guide is shown, the title gets no popup and
// only appears in the list of titles.
void showNews(); // shows the waiting news if nothing holds it back; also called on each logic tick
// Shows a new level or a new title without delay, even where showNews would wait. Called by the screens that show a
// battle's result.
void showNewLevelAndTitle();
