#pragma once

#include <string_view>

namespace walk {

// For programs without a host, as the substitute of hostService(): a login succeeds at once, a video is over.
void answerAsHost(std::string_view method);

}
