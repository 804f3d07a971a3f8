#pragma once

#include "walk/script.h"

namespace walk {

// The step "show": opens popups that need a subject, which otherwise the screens leading to them choose. popups.cpp
// lists what can be shown.
StepAction showPopup(StepParser& words);

}
