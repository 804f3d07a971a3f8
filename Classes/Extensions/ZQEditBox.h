#pragma once

#include "engine/ui/edit_box.h"

// A line of text to type into, drawn in a scene file as a button.
class ZQEditBox : public engine::EditBox {
public:
    static ZQEditBox* create() { return engine::make<ZQEditBox>(); }

    void setFontName(const std::string& font);
    void setFontSize(float size);

private:
    std::string m_font;
    float m_fontSize = 20;
};
