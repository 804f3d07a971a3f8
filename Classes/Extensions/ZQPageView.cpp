#include "Extensions/ZQPageView.h"

#include "engine/scene/loaders.h"

#include <algorithm>
#include <cmath>
#include <utility>

using namespace engine;

namespace {
constexpr float kFlick = 5; // in points; if the finger's last movement was at least this long, the page turns
constexpr float kSnapTime = 0.15f;
}

ZQPageView* ZQPageView::create(ZQPageViewDelegate* delegate, Size viewSize, Node* container)
{
    auto* pages = create();
    pages->setViewSize(viewSize);
    pages->setContainer(container);
    pages->setPageDelegate(delegate);
    pages->reloadData();
    return pages;
}

void ZQPageView::setPageDelegate(ZQPageViewDelegate* delegate)
{
    setDataSource(delegate);
    setDelegate(delegate);
}

void ZQPageView::selectPageByIndex(int index, bool animated, float seconds)
{
    auto offset = Point {} - offsetFromIndex(index);
    if (animated && seconds > 0)
        return setContentOffsetInDuration(offset, seconds);
    setContentOffset(offset);
    selectCellView();
}

int ZQPageView::pageInMiddle(Point offset) const
{
    return indexFromOffset(Point { getViewSize().width / 2, getViewSize().height / 2 } - offset);
}

void ZQPageView::relocatePageOffset()
{
    int page = pageInMiddle(getContentOffset());
    float move = getDirection() == Horizontal ? getScrollDistance().x : getScrollDistance().y;
    if (std::abs(move) >= kFlick) {
        // If page 0 is on top, a swipe up leads to the next page. In all other cases, a swipe up or to the right leads
        // to the previous page.
        bool lastComesFirst = getDirection() == Vertical && getVerticalFillOrder() == TopDown;
        page = std::max(pageInMiddle(*m_touchBegin) + ((move > 0) == lastComesFirst ? 1 : -1), 0);
    }
    auto offset = Point {} - offsetFromIndex(page);
    if (offset != getContentOffset())
        setContentOffsetInDuration(offset, kSnapTime);
    else if (!isDragging()) // during a drag, cameToRest calls selectCellView later
        selectCellView();
}

void ZQPageView::selectCellView()
{
    int page = pageInMiddle(getContentOffset());
    if (auto* delegate = as<ZQTableViewDelegate>(getDelegate()); delegate && page >= 0)
        delegate->onSelectTableViewCell(this, cellAtIndex(page));
}

bool ZQPageView::ccTouchBegan(Touch* touch)
{
    auto offset = getContentOffset();
    if (!TableView::ccTouchBegan(touch))
        return false;
    if (follows(touch))
        m_touchBegin = offset;
    return true;
}

void ZQPageView::ccTouchMoved(Touch* touch)
{
    TableView::ccTouchMoved(touch);
    if (isDragging())
        setContentOffset(clampOffset(getContentOffset())); // pages can't be dragged past either end
}

void ZQPageView::ccTouchEnded(Touch* touch)
{
    if (follows(touch) && isVisible()) {
        relocatePageOffset();
        setScrollDistance({});
    }
    if (follows(touch))
        m_touchBegin.reset();
    TableView::ccTouchEnded(touch);
}

// Called when a list on a page has taken over the touch, or the touch was cancelled. By then the finger may have moved
// the pages a little, so they are aligned again.
void ZQPageView::touchLost()
{
    TableView::touchLost();
    if (!std::exchange(m_touchBegin, {}))
        return;
    auto offset = Point {} - offsetFromIndex(pageInMiddle(getContentOffset()));
    if (offset != getContentOffset())
        setContentOffsetInDuration(offset, kSnapTime);
}

void ZQPageView::cameToRest()
{
    selectCellView();
    TableView::cameToRest();
}

namespace {
struct PageViewLoader : ScrollViewLoader {
    PageViewLoader()
    {
        property("contentSize", Type::Size, [](ScrollView& view, Size size) { view.setViewSize(size); });
    }
    Node* createNode() override { return ZQPageView::create(); }
};
}

std::shared_ptr<NodeLoader> pageViewLoader()
{
    return std::make_shared<PageViewLoader>();
}
