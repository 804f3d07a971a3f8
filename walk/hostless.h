#pragma once

#include "engine/app/host.h"

namespace walk {

// For programs without a host, as the substitute of hostService(): a login succeeds at once.
void answerAsHost(std::string_view method, const engine::HostClass::Arguments& arguments);

}
