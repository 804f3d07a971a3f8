#pragma once

#include "engine/ui/edit_box.h"

// A text field with one line. It has the same properties in scene files as a button.
class ZQEditBox : public engine::EditBox {
public:
    static ZQEditBox* create() { return engine::make<ZQEditBox>(); }

    void setFontName(const std::string& font);
    void setFontSize(float size);
    // Sets a function that is called with the text when editing ends. It replaces the box's delegate.
    void onReturn(const engine::Callback<void(const std::string& text)>& typed);

private:
    struct Listener : engine::EditBoxDelegate {
        void editBoxReturn(engine::EditBox* box) override { typed(std::string(box->getText())); }
        engine::Callback<void(const std::string&)> typed;
    };

    Listener m_listener;
    std::string m_font;
    float m_fontSize = 20;
};
