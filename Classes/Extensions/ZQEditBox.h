#pragma once

#include "engine/ui/edit_box.h"

// A line of text to type into, drawn in a scene file as a button.
class ZQEditBox : public engine::EditBox {
public:
    static ZQEditBox* create() { return engine::make<ZQEditBox>(); }

    void setFontName(const std::string& font);
    void setFontSize(float size);
    void onReturn(const engine::Callback<void(const std::string& text)>& typed); // takes the place of a delegate

private:
    struct Listener : engine::EditBoxDelegate {
        void editBoxReturn(engine::EditBox* box) override { typed(std::string(box->getText())); }
        engine::Callback<void(const std::string&)> typed;
    };

    Listener m_listener;
    std::string m_font;
    float m_fontSize = 20;
};
