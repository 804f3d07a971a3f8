#pragma once

#include "engine/node/layer.h"

inline constexpr int kUntouchPriority = -127;
inline constexpr int kDialogButtonPriority = -128; // what lies on the layer and can be touched

// Takes every touch that nobody in front took, and blocks the back key, for as long as it's on stage.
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
};
