#pragma once

#include "engine/app/host.h"

namespace walk {

// Replaces hostService() in programs without a host. A login succeeds at once.
void answerAsHost(std::string_view method, const engine::HostClass::Arguments& arguments);

}
