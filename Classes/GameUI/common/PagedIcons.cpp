/*
 * Spreads a series of icons over the pages of a horizontal pager. The scroll offset is the only
 * record of the current page: page() calculates it, and showWhere passes it on to the dots and
 * arrows after each scroll and reload. The pager's callbacks and the arrows hold a pointer to this
 * object, which is why it can't be copied.
 */
#include "GameUI/common/PagedIcons.h"

#include "Extensions/ZQChooser.h"
#include "Extensions/ZQPageView.h"
#include "GameUI/common/Placeholders.h"

#include <algorithm>
#include <cmath>

using namespace engine;

void PagedIcons::setUp(SceneOwnerBase& owner, Declaration declaration)
{
    m_owner = &owner;
    m_list = std::move(declaration);
    m_pager = owner.scene()->member<ZQPageView>(m_list.pager);
    if (!m_pager)
        return;
    m_pager->setDirection(ScrollView::Horizontal);
    if (!m_list.dots.empty())
        m_dots = fillPlaceholder(*owner.scene(), m_list.dots, ZQChooser::create(0, "publish/Common/UI/common_m.plist"));
    for (auto [arrow, by] : { std::pair { &m_list.left, -1 }, { &m_list.right, 1 } })
        if (!arrow->empty())
            owner.bind(*arrow, [this, by = by] { turnTo(page() + by); });
    showList<TableCell>(m_pager,
        { .count = [this] { return pageCount(); },
            .fill = [this](TableCell& cell, int page) { fill(cell, page); },
            .scrolled = [this] { showWhere(); },
            .ifEmpty = m_list.ifEmpty.empty() ? nullptr : &owner.node(m_list.ifEmpty) });
    reload();
}

void PagedIcons::reload()
{
    if (!m_pager)
        return;
    const int pages = pageCount();
    if (m_dots)
        m_dots->setCount(pages > 1 ? pages : 0);
    m_pager->setScrollEnabled(pages > 1);
    m_pager->reloadInPlace();
    showWhere();
}

int PagedIcons::page() const
{
    if (!m_pager)
        return 0;
    // The offset is negative on later pages: -620 with a view 300 wide gives page 2. The clamp
    // covers offsets beyond either end, and its inner maximum keeps the range valid when there are
    // no pages.
    auto nearest = std::lround(-m_pager->getContentOffset().x / m_pager->getViewSize().width);
    return std::clamp(int(nearest), 0, std::max(pageCount() - 1, 0));
}

int PagedIcons::pageCount() const
{
    // Rounds up, so 9 icons with 4 per page need 3 pages. perPage must not be 0.
    return (m_list.count() + m_list.perPage - 1) / m_list.perPage;
}

void PagedIcons::turnTo(int page)
{
    if (m_pager && page >= 0 && page < pageCount())
        m_pager->selectPageByIndex(page, true, 0.1f);
}

void PagedIcons::fill(TableCell& cell, int page) const
{
    cell.removeAllChildren();
    const auto size = m_pager->getViewSize();
    const int first = page * m_list.perPage, shown = std::min(m_list.perPage, m_list.count() - first);
    for (int place = 0; place < shown; ++place)
        if (auto* icon = m_list.icon(first + place)) {
            // Divides the width by perPage even on a page that isn't full, so a single last icon
            // stays in the first column.
            icon->setPosition(size.width * (float(place) + 0.5f) / float(m_list.perPage), size.height / 2);
            cell.addChild(icon);
        }
}

void PagedIcons::showWhere()
{
    const int now = page();
    if (m_dots)
        m_dots->setSelectIndex(now);
    if (!m_list.left.empty())
        m_owner->scene()->setChildVisible(m_list.left, now > 0);
    if (!m_list.right.empty())
        m_owner->scene()->setChildVisible(m_list.right, now < pageCount() - 1);
}
