#pragma once

#include "engine/draw/nine_slice.h"
#include "engine/text/label.h"
#include "engine/ui/control.h"

#include <map>
#include <optional>
#include <string>

namespace engine {

// A button with a picture and a title for each state. A state without its own picture or title uses the normal state's.
// A button without picture and title is an invisible touch area.
class Button : public Control {
public:
    static Button* create() { return make<Button>(); }
    static Button* create(NineSlice* background);
    static Button* create(const std::string& title, const std::string& font, float fontSize);
    bool init() override;

    void setBackground(NineSlice* background, int state = kNormal);
    void setBackgroundFrame(SpriteFrame* frame, int state = kNormal); // drawn at the button's size
    NineSlice* getBackground(int state = kNormal) const; // if this state has none, returns the normal state's
    void setTitle(const std::string& title, int state = kNormal);
    std::string getTitle(int state = kNormal) const;
    void setTitleColor(Color color, int state = kNormal);
    Color getTitleColor(int state = kNormal) const;
    void setTitleFont(const std::string& font, float size, int state = kNormal);
    void setTitleFontName(const std::string& font, int state = kNormal); // keeps the size
    void setTitleFontSize(float size, int state = kNormal); // keeps the font
    void setTitleOutline(float size); // an outline in points, for all states
    void setTitleOutlineColor(Color color);
    Label* getTitleLabel(int state = kNormal) const; // there's one label for all states; null without a title
    void setLabelAnchorPoint(Point anchor);
    Point getLabelAnchorPoint() const { return m_labelAnchor; }

    // Sets the content size. With (0, 0), the button becomes as large as its picture or title needs.
    void setPreferredSize(Size size);
    Size getPreferredSize() const { return m_preferredSize; }
    void setContentSize(Size size) override;
    void updateDisplayedColor(Color parent) override;
    void updateDisplayedOpacity(int parent) override;

protected:
    void stateChanged() override;
    virtual void layout();

    // Holds the backgrounds and the title. They take the button's colour and opacity, and lie behind all other
    // children.
    Ref<Node> m_parts;

private:
    struct Font { // the defaults are those of a new label
        std::string name;
        float size = 20;
        bool operator==(const Font&) const = default;
    };
    struct Look {
        Ref<NineSlice> background;
        std::optional<std::string> title;
        std::optional<Color> color;
        std::optional<Font> font;
    };
    // Returns the state's own value, or else that of the normal state.
    template <class Value>
    Value valueOf(std::optional<Value> Look::*member, int state) const;
    void showTitle();

    std::map<int, Look> m_looks;
    Ref<Label> m_label;
    Look m_shown; // what the label shows now
    float m_outline = 0;
    Color m_outlineColor { 0, 0, 0 };
    Size m_preferredSize;
    Point m_labelAnchor { 0.5f, 0.5f };
};

}
