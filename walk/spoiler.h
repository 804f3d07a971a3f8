#pragma once

namespace walk {

// From now on, whenever a screen has been created, overwrites what managers store for new screens, for example which
// general the screen is about. Screens must take these values in `init` and keep them, because another screen above
// them may change the values. A screen that reads them later now gets invalid values, so a walk fails.
void spoilSelections();

}
