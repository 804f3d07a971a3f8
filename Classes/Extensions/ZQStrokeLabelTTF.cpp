/*
 * Creates labels that carry outline settings, from code or from a scene file, where "strokesize"
 * sets the outline's size.
 */
#include "Extensions/ZQStrokeLabelTTF.h"

#include "Extensions/WidgetLoader.h"

using namespace engine;

ZQStrokeLabelTTF* ZQStrokeLabelTTF::create(const std::string& text, const std::string& font, float fontSize,
    float strokeSize, Color strokeColor, int horizontal, int vertical)
{
    auto* label = make<ZQStrokeLabelTTF>();
    label->setFont(font, fontSize);
    label->setHorizontalAlignment(horizontal);
    label->setVerticalAlignment(vertical);
    label->setString(text);
    // The list has no value for `on`, which therefore is false until setIsStroke is called. Size
    // and colour alone don't turn the outline on.
    label->m_outline = { strokeSize, strokeColor };
    return label;
}

namespace {
struct StrokeLabelLoader : WidgetLoader<ZQStrokeLabelTTF, LabelLoader> {
    StrokeLabelLoader()
    {
        property("strokesize", Type::Float, [](ZQStrokeLabelTTF& label, float size) { label.setStrokeSize(size); });
    }
};
}

std::shared_ptr<NodeLoader> strokeLabelLoader()
{
    return std::make_shared<StrokeLabelLoader>();
}
