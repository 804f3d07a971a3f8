#pragma once

#include "engine/node/layer.h"

inline constexpr int kUntouchPriority = -127;
inline constexpr int kDialogButtonPriority = -128; // for buttons on an UntouchLayer

// While on stage, takes every touch that nothing in front of it has taken, and blocks the back key.
class UntouchLayer : public engine::ColorLayer {
public:
    static UntouchLayer* create(int red, int green, int blue, int alpha)
    {
        return engine::make<UntouchLayer>(red, green, blue, alpha);
    }
    static UntouchLayer* create() { return create(0, 0, 0, 128); }

    void onEnter() override;
    void onExit() override;
    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(engine::Touch* touch) override { return true; }
    bool dragMayBegin(engine::Touch* touch) override { return true; }
};
