#include "Extensions/ZQNumberBMFont.h"

#include "engine/action/actions.h"
#include "Extensions/WidgetLoader.h"
#include "Extensions/ZQNumberTo.h"

#include <cstdlib>

using namespace engine;

static constexpr int kRollTag = 1;

ZQNumberBMFont* ZQNumberBMFont::create(int value, const std::string& fontFile)
{
    auto* number = create();
    number->setFontFile(fontFile);
    number->m_value = value;
    number->setString(std::to_string(value));
    return number;
}

void ZQNumberBMFont::setValue(int value, float duration)
{
    if (value == m_value)
        return;
    if (duration > 0) {
        stopActionByTag(kRollTag);
        auto* roll = Sequence::create({ ZQNumberTo::create(duration, value), Call::create([this] { rolled(); }) });
        roll->setTag(kRollTag);
        runAction(roll);
        return;
    }
    m_value = value;
    setString(std::to_string(value));
    if (m_delegate)
        m_delegate->valueChange(this);
}

void ZQNumberBMFont::rolled()
{
    if (m_delegate)
        m_delegate->animationFinish(this);
}

namespace {
struct NumberLoader : WidgetLoader<ZQNumberBMFont, BitmapLabelLoader> {
    NumberLoader()
    {
        property("string", Type::Text,
            [](ZQNumberBMFont& number, const std::string& text) { number.setValue(std::atoi(text.c_str())); });
    }
};
}

std::shared_ptr<NodeLoader> numberLabelLoader()
{
    return std::make_shared<NumberLoader>();
}
