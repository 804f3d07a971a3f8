/*
 * Stacks nodes downwards from the top of a column, which is raised as the content grows. After
 * heights 30 and 50, the nodes lie at 0 and -30 in the column, and the column at 80.
 */
#include "GameUI/common/ScrollColumn.h"

#include "engine/ui/scroll_view.h"

using namespace engine;

ScrollColumn::ScrollColumn(ScrollView& view)
    : m_view(view)
    , m_column(make<Node>())
{
    view.removeAllChildren();
    view.addChild(m_column);
    skip(0);
}

void ScrollColumn::add(Node* node, float height, float x)
{
    node->setPosition(x, -m_height);
    m_column->addChild(node);
    skip(height);
}

void ScrollColumn::skip(float height)
{
    m_height += height;
    const auto window = m_view.getViewSize();
    m_view.setContentSize({ window.width, m_height });
    // Lines up the content's top with the window's: a window of 200 and content of 80 give 120.
    m_view.setContentOffset({ 0, window.height - m_height });
    m_column->setPosition(0, m_height);
}
