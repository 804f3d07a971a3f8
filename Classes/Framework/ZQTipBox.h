#pragma once

#include "engine/node/layer.h"
#include "Extensions/ZQPlistManager.h"

#include <optional>

class ZQTalkLabelTTF;

class ZQTipBoxDelegate : public engine::Delegate {
public:
    virtual void onTipBoxClosed() = 0;
};

// A bubble with a text, shown as long as the finger is on a "?" button. It takes all other touches, and closes when the
// next one ends. Nothing in the game uses setAutoRemove, setDelegate or reshow.
class ZQTipBox : public engine::ColorLayer {
public:
    // The anchor is the bubble's. Without dimensions the bubble is as large as its text.
    static ZQTipBox* create(const std::string& text, float fontSize, engine::Point position, bool rich,
        engine::Point anchor, std::optional<engine::Size> dimensions = {});
    using ColorLayer::init;
    bool init(const std::string& text, float fontSize, engine::Point position, bool rich, engine::Point anchor,
        std::optional<engine::Size> dimensions);

    void setString(const std::string& text);
    void setFontFillColor(engine::Color color);
    void setAutoRemove(bool remove) { m_autoRemove = remove; } // false: it can be shown again
    void setDelegate(ZQTipBoxDelegate* delegate) { m_delegate = delegate; }
    void checkAutoRemove(); // closes it, after notifying the delegate
    void reshow(); // on the top view

    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(engine::Touch*) override { return true; }
    void ccTouchEnded(engine::Touch*) override;

private:
    LoadedSheets m_sheets { "publish/Common/UI/tips.plist" };
    ZQTalkLabelTTF* m_label = nullptr; // a child
    engine::WeakRef<ZQTipBoxDelegate> m_delegate;
    bool m_autoRemove = true;
};
