#pragma once

#include <string>

class ZQCCBNode;
struct ButtonFile;

// Half a second in which a button takes no tap, whether it's on or off. A quick server answers between the halves of a
// double tap, and then the waiting layer no longer keeps the second from paying again.
void restButton(ZQCCBNode& file, const std::string& button);

// The look of a button that is off, for one on which a tap still says why it can't be done. `setLook` ends it.
void greyOut(ZQCCBNode& file, const ButtonFile& button);
