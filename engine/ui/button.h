#pragma once

#include "engine/draw/nine_slice.h"
#include "engine/text/label.h"
#include "engine/ui/control.h"

#include <map>
#include <string>

namespace engine {

// A picture and a title for each state; a missing state uses the normal one. Without both it's an invisible touch area
// of its size.
class Button : public Control {
public:
    static Button* create() { return make<Button>(); }
    static Button* create(NineSlice* background);
    static Button* create(const std::string& title, const std::string& font, float fontSize);
    bool init() override;

    void setBackground(NineSlice* background, int state = kNormal);
    void setBackgroundFrame(SpriteFrame* frame, int state = kNormal); // drawn at the button's size
    NineSlice* getBackground(int state = kNormal) const;
    void setTitle(const std::string& title, int state = kNormal);
    std::string getTitle(int state = kNormal) const;
    void setTitleColor(Color color, int state = kNormal);
    Color getTitleColor(int state = kNormal) const;
    void setTitleFont(const std::string& font, float size, int state = kNormal);
    Label* getTitleLabel(int state = kNormal) const;
    void setLabelAnchorPoint(Point anchor);
    Point getLabelAnchorPoint() const { return m_labelAnchor; }

    void setPreferredSize(Size size); // the content size, at once
    Size getPreferredSize() const { return m_preferredSize; }
    void setContentSize(Size size) override;
    void setColor(Color color) override;
    void setOpacity(int opacity) override;

protected:
    void stateChanged() override;
    virtual void layout();

private:
    struct Look {
        Ref<NineSlice> background;
        Ref<Label> label;
        std::string title;
        bool hasTitle = false;
    };
    Look& look(int state) { return m_looks[state]; }

    std::map<int, Look> m_looks;
    Size m_preferredSize;
    Point m_labelAnchor { 0.5f, 0.5f };
};

}
