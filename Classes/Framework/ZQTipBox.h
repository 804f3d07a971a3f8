#pragma once

#include "engine/node/layer.h"
#include "Extensions/ZQPlistManager.h"

#include <optional>

class ZQTalkLabelTTF;

class ZQTipBoxDelegate : public engine::Delegate {
public:
    virtual void onTipBoxClosed() = 0;
};

// A bubble with a text, for the "?" buttons. It takes all touches, and closes when the finger is lifted. Nothing in the
// game uses setAutoRemove, setDelegate or reshow.
class ZQTipBox : public engine::ColorLayer {
public:
    // `anchor` says which point of the bubble is at `position`: { 0, 0 } is the lower left corner, { 1, 1 } the upper
    // right one. Without `dimensions`, the bubble is as large as its text.
    static ZQTipBox* create(const std::string& text, float fontSize, engine::Point position, bool rich,
        engine::Point anchor, std::optional<engine::Size> dimensions = {});
    using ColorLayer::init;
    bool init(const std::string& text, float fontSize, engine::Point position, bool rich, engine::Point anchor,
        std::optional<engine::Size> dimensions);

    void setString(const std::string& text);
    void setFontFillColor(engine::Color color);
    void setAutoRemove(bool remove) { m_autoRemove = remove; } // if false, `reshow` works after the bubble has closed
    void setDelegate(ZQTipBoxDelegate* delegate) { m_delegate = delegate; }
    void checkAutoRemove(); // closes the bubble, after notifying the delegate
    void reshow(); // shows a closed bubble again, on the top view

    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(engine::Touch*) override { return true; }
    void ccTouchEnded(engine::Touch*) override;

private:
    LoadedSheets m_sheets { "publish/Common/UI/tips.plist" };
    ZQTalkLabelTTF* m_label = nullptr;
    engine::WeakRef<ZQTipBoxDelegate> m_delegate;
    bool m_autoRemove = true;
};
