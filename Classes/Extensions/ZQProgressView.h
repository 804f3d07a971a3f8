#pragma once

#include "engine/draw/progress_timer.h"

class ZQCCBNode;

// The game's progress bar. It fills from the left. A particle effect can follow its moving end. Scene files contain it
// as "ZQProgressView", and may give it the properties of a sprite, a nine-slice or a button.
class ZQProgressView : public engine::ProgressTimer {
public:
    static ZQProgressView* create() { return engine::make<ZQProgressView>(); }
    bool init() override;

    void setFrame(engine::SpriteFrame* frame); // empties the bar and gives it this picture
    // The scene file is shown at the bar's moving end while the bar is partly filled.
    void AddParticle(const std::string& path);
    void setPercentage(float percentage) override;

    // Animates the bar for a second. With `wrap`, the bar first fills up, then starts again from empty. Without `wrap`,
    // the bar starts from 0 if `to` is less than `from`. The node `spark`, which may be null, moves along with the
    // bar's end and is hidden afterwards.
    void roll(int from, int to, bool wrap, engine::Node* spark, float sparkLift);

    void onExit() override;

private:
    void sweep(engine::Node* spark, int from, int to, bool wrap, float y);

    // The child node that shows the scene file at the bar's moving end.
    engine::WeakRef<ZQCCBNode> m_rider;
};
