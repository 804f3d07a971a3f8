#include "Extensions/ZQEditBox.h"

#include "Extensions/WidgetLoader.h"

using namespace engine;

void ZQEditBox::setFontName(const std::string& font)
{
    m_font = font;
    setFont(m_font, m_fontSize);
}

void ZQEditBox::setFontSize(float size)
{
    m_fontSize = size;
    setFont(m_font, m_fontSize);
}

void ZQEditBox::onReturn(const Callback<void(const std::string&)>& typed)
{
    m_listener.typed = typed;
    setDelegate(&m_listener);
}

namespace {
// An edit box has the same properties in scene files as a button. The title is the placeholder, and the title's colour
// and font are those of the text that the player types.
struct EditBoxLoader : WidgetLoader<ZQEditBox, ButtonLoader> {
    EditBoxLoader()
    {
        property("title", Type::Text, [](ZQEditBox& box, const std::string& hint) { box.setPlaceholder(hint); });
        property("titleColor", Type::Color, [](ZQEditBox& box, Color color) { box.setFontColor(color); });
        property("fontName", Type::Font, [](ZQEditBox& box, const std::string& font) { box.setFontName(font); });
        property("fontSize", Type::Float, [](ZQEditBox& box, float size) { box.setFontSize(size); });
    }
};
}

std::shared_ptr<NodeLoader> editBoxLoader()
{
    return std::make_shared<EditBoxLoader>();
}
