#pragma once

#include <string_view>

namespace walk {

// For programs without a host, as the substitute of hostService(): a login succeeds at once.
void answerAsHost(std::string_view method);

}
