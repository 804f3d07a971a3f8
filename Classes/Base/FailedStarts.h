#pragma once

// Detects that the game keeps failing to start. A downloaded file might end it each time, before the update that would
// fix the file, and no check finds every such file. So a start counts as failed until `forget`. After three failures in
// a row all downloads are deleted, and the application's own files are used.
namespace FailedStarts {
void begin(); // before any downloaded file is read
void pause(); // in the background, where the player or the system may end the game without a failure
void resume();
void forget(); // the start has succeeded: part of an update has arrived, or there's none and the title screen is up
}
