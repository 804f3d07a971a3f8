#pragma once

#include "walk/script.h"

namespace walk {

// The step "show": opens the popup about a certain thing, such as a general, without the screen from which a player
// would open the popup. popups.cpp lists what can be shown.
StepAction showPopup(StepParser& words);

}
