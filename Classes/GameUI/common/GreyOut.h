#pragma once

class ZQCCBNode;
struct ButtonFile;

// Makes a button look disabled although it still takes taps, to say why the action isn't possible. `setLook` undoes it.
void greyOut(ZQCCBNode& file, const ButtonFile& button);
