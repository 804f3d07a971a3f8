#pragma once

#include <string>

class ZQCCBNode;

// Switches a button off for half a second. A quick server answers between the halves of a double tap, and then the
// waiting layer no longer keeps the second from paying again.
void restButton(ZQCCBNode& file, const std::string& button);
