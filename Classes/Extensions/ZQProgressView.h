#pragma once

#include "engine/draw/progress_timer.h"

class ZQCCBNode;

// The game's bars: they fill from the left, and a scene file may follow the moving end. "ZQProgressView" in scene
// files, with the properties of a sprite, a nine-slice or a button.
class ZQProgressView : public engine::ProgressTimer {
public:
    static ZQProgressView* create() { return engine::make<ZQProgressView>(); }
    bool init() override;

    void setFrame(engine::SpriteFrame* frame); // an empty bar with this picture
    void AddParticle(const std::string& path); // a scene file at the moving end, visible while the bar is partly filled
    void setPercentage(float percentage) override;

    // Animates the bar for a second. With `wrap` it fills up and starts again from empty; without it, a lower value is
    // reached from 0. The spark moves along and disappears; null: none.
    void roll(int from, int to, bool wrap, engine::Node* spark, float sparkLift);

    void onExit() override;

private:
    void sweep(engine::Node* spark, int from, int to, bool wrap, float y);

    engine::WeakRef<ZQCCBNode> m_rider; // a child
};
