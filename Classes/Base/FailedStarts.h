#pragma once

// Detects that the game keeps failing to start. A damaged download may crash it each time, before it can download the
// update that would replace the file. So a start counts as failed until `forget` is called. After three failures in a
// row, all downloads are deleted, and the game uses the files that it was shipped with.
namespace FailedStarts {
void begin(); // must be called before any downloaded file is read
// Must be called when the game enters the background. Closing the game there doesn't count as a failed start.
void pause();
void resume();
// Must be called when the start has succeeded, which means that a part of an update has arrived or that the title
// screen is open.
void forget();
}
