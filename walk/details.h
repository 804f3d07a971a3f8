#pragma once

#include "walk/script.h"

namespace walk {

// The step "show": the popups that need to be told what they are about, as the screens that lead to them would tell it.
// details.cpp lists what can be shown.
Deed showDetail(Words& words);

}
