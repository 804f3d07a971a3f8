#pragma once

#include "engine/node/layer.h"

class TouchLayerDelegate : public engine::Delegate {
public:
    virtual void onTouchLeft() = 0; // the finger has moved to the right, to see what is on the left
    virtual void onTouchRight() = 0;
};

// An invisible layer that recognises fast swipes to the left or right, and reports them when the finger lifts.
class TouchLayer : public engine::Layer {
public:
    static TouchLayer* create() { return engine::make<TouchLayer>(); }
    bool init() override;
    void setDelegate(TouchLayerDelegate* delegate) { m_delegate = delegate; }

    bool ccTouchBegan(engine::Touch* touch) override;
    bool dragMayBegin(engine::Touch* touch) override { return ccTouchBegan(touch); }
    void ccTouchMoved(engine::Touch* touch) override;
    void ccTouchEnded(engine::Touch* touch) override;
    void ccTouchCancelled(engine::Touch* touch) override;

private:
    enum { Ignored, Undecided, Decided, Swiped } m_state = Ignored;
    bool m_leftward = false;
    engine::Point m_last;
    engine::WeakRef<TouchLayerDelegate> m_delegate;
};
