#pragma once

#include "engine/draw/sprite.h"
#include "engine/node/layer.h"
#include "engine/text/label.h"

namespace engine {

// An entry of a menu. A touch anywhere within its content size hits it, not only a touch on the text.
class MenuItem : public Node {
public:
    static MenuItem* create(const Callback<void(Object*)>& handler);
    MenuItem();
    bool init(const Callback<void(Object*)>& handler);
    void setHandler(const Callback<void(Object*)>& handler) { m_handler = handler; }
    void setEnabled(bool enabled) { m_enabled = enabled; }
    bool isEnabled() const { return m_enabled; }
    virtual void setSelected(bool selected) { m_selected = selected; }
    bool isSelected() const { return m_selected; }
    void activate();

private:
    Callback<void(Object*)> m_handler;
    bool m_enabled = true;
    bool m_selected = false;
};

class TextMenuItem : public MenuItem {
public:
    static TextMenuItem* create(
        const std::string& text, const std::string& font, float size, const Callback<void(Object*)>& handler);
    bool init(const std::string& text, const std::string& font, float size, const Callback<void(Object*)>& handler);
    void setText(const std::string& text); // also adapts the content size, unless `setContentSize` was called
    void setFont(const std::string& font, float size);
    void setColor(Color color) override;
    void setContentSize(Size size) override;
    void setLabelPosition(Point position); // by default, the label is in the middle
    Label* getLabel() const { return m_label; }

private:
    void layout();

    Ref<Label> m_label;
    Size m_ownSize;
    Point m_labelPosition;
    bool m_hasLabelPosition = false;
};

class PictureMenuItem : public MenuItem {
public:
    static PictureMenuItem* create(SpriteFrame* normal, SpriteFrame* selected, const Callback<void(Object*)>& handler);
    bool init(SpriteFrame* normal, SpriteFrame* selected, const Callback<void(Object*)>& handler);
    void setFrames(SpriteFrame* normal, SpriteFrame* selected);
    void setSelected(bool selected) override;

private:
    Ref<Sprite> m_sprite;
    Ref<SpriteFrame> m_normal, m_selectedFrame;
};

// Offers a touch to its items, front first, and swallows the touch only if it hits an item.
class Menu : public Layer {
public:
    static Menu* create(const std::vector<MenuItem*>& items = {});
    using Layer::init;
    bool init(const std::vector<MenuItem*>& items);
    void setEnabled(bool enabled) { m_enabled = enabled; }
    bool isEnabled() const { return m_enabled; }

    bool ccTouchBegan(Touch* touch) override;
    void ccTouchMoved(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;
    void ccTouchCancelled(Touch* touch) override;
    void touchTaken(Touch* touch) override { ccTouchCancelled(touch); }
    void onExit() override;

private:
    MenuItem* itemAt(Touch* touch) const;
    void select(MenuItem* item);

    Ref<Touch> m_touch;
    WeakRef<MenuItem> m_selected;
    bool m_enabled = true;
};

}
