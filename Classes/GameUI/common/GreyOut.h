#pragma once

class ZQCCBNode;
struct ButtonFile;

// Makes a button look disabled, but lets it react to taps, so that it can say why the action isn't possible. `setLook`
// restores its normal look.
void greyOut(ZQCCBNode& file, const ButtonFile& button);
