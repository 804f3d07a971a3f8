#pragma once

// No limit stops every file that could end the game, and one that was downloaded might do so at each start, before the
// update that would mend it. So a start counts as failed until the game has got on. After three in a row all downloads
// go, and the application's own files stand in.
namespace FailedStarts {
void begin(); // before any downloaded file is read
void pause(); // whoever leaves the game may also end it, and so may the system then
void resume();
void forget(); // the game got on: a part of an update has come, or the title stands and there's no newer one
}
