#pragma once

class ZQCCBNode;
struct ButtonFile;

// The look of a button that is off, for one on which a tap still says why it can't be done. `setLook` ends it.
void greyOut(ZQCCBNode& file, const ButtonFile& button);
