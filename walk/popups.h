#pragma once

#include "walk/script.h"

namespace walk {

// The step "show": opens popups that show a certain thing, such as a general. In the game, the previous screen chooses
// that thing. popups.cpp lists what can be shown.
StepAction showPopup(StepParser& words);

}
