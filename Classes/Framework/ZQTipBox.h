#pragma once

#include "engine/node/layer.h"
#include "Extensions/ZQPlistManager.h"

#include <optional>

class ZQTalkLabelTTF;

class ZQTipBoxDelegate : public engine::Delegate {
public:
    virtual void onTipBoxClosed() = 0;
};

// A bubble with a text, for the "?" buttons. It takes all touches, and closes when the finger is lifted. The game
// doesn't use setAutoRemove, setDelegate and reshow.
class ZQTipBox : public engine::ColorLayer {
public:
    // `anchor` is the bubble's anchor point at `position`. Without dimensions the bubble is as large as its text.
    static ZQTipBox* create(const std::string& text, float fontSize, engine::Point position, bool rich,
        engine::Point anchor, std::optional<engine::Size> dimensions = {});
    using ColorLayer::init;
    bool init(const std::string& text, float fontSize, engine::Point position, bool rich, engine::Point anchor,
        std::optional<engine::Size> dimensions);

    void setString(const std::string& text);
    void setFontFillColor(engine::Color color);
    void setAutoRemove(bool remove) { m_autoRemove = remove; } // if false, it can be shown again after it has closed
    void setDelegate(ZQTipBoxDelegate* delegate) { m_delegate = delegate; }
    void checkAutoRemove(); // closes the bubble, after notifying the delegate
    void reshow(); // shows it again, on the top view

    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(engine::Touch*) override { return true; }
    void ccTouchEnded(engine::Touch*) override;

private:
    LoadedSheets m_sheets { "publish/Common/UI/tips.plist" };
    ZQTalkLabelTTF* m_label = nullptr; // a child of this node
    engine::WeakRef<ZQTipBoxDelegate> m_delegate;
    bool m_autoRemove = true;
};
