#include "Extensions/ZQChooser.h"

using namespace engine;

ZQChooser* ZQChooser::create(
    int count, const std::string& sheet, const std::string& selected, const std::string& unselected)
{
    return make<ZQChooser>(count, sheet, selected, unselected);
}

bool ZQChooser::init(int count, const std::string& sheet, const std::string& selected, const std::string& unselected)
{
    m_sheet.emplace({ sheet.c_str() });
    m_selectedFrame = selected;
    m_unselectedFrame = unselected;
    setCount(count);
    return true;
}

void ZQChooser::setCount(int count)
{
    removeAllChildren();
    m_dots.clear();
    m_selected = -1;
    for (int i = 0; i < count; ++i) {
        auto* dot = Sprite::create();
        dot->initWithFrameName(m_unselectedFrame);
        dot->setPositionX(dot->getContentSize().width * (float(i) - float(count - 1) / 2));
        addChild(dot);
        m_dots.push_back(dot);
    }
}

void ZQChooser::setSelectIndex(int index)
{
    if (index == m_selected)
        return;
    setSpriteTexture(m_selected, m_unselectedFrame);
    m_selected = index;
    setSpriteTexture(m_selected, m_selectedFrame);
}

void ZQChooser::setSpriteTexture(int index, const std::string& frameName)
{
    if (index >= 0 && index < int(m_dots.size()))
        m_dots[size_t(index)]->initWithFrameName(frameName);
}
