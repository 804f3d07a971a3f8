#pragma once

#include "Extensions/ZQTableView.h"

#include <optional>

// Gives a pager its pages. Each is as large as the view.
class ZQPageViewDelegate : public ZQTableViewDelegate {
public:
    // The pager has stopped at this page.
    virtual void onSelectPageViewCell(engine::TableView* pages, engine::TableCell* page) { }

    engine::Size tableCellSizeForIndex(engine::TableView* pages, int) override { return pages->getViewSize(); }
    void onSelectTableViewCell(engine::TableView* pages, engine::TableCell* page) override
    {
        onSelectPageViewCell(pages, page);
    }
};

// A list of pages that always stops at one of them; a flick moves one page further. "ZQPageView" in scene files, where
// its content size is that of a page. showList (ListSpec.h) fills it, too.
class ZQPageView : public engine::TableView {
public: // nothing in the game uses setScrollDelegate
    static ZQPageView* create() { return engine::make<ZQPageView>(); }
    static ZQPageView* create(ZQPageViewDelegate* delegate, engine::Size viewSize, engine::Node* container = nullptr);

    void setPageDelegate(ZQPageViewDelegate* delegate);
    void setScrollDelegate(engine::ScrollViewDelegate* delegate) { ScrollView::setDelegate(delegate); }

    void selectPageByIndex(int index, bool animated, float seconds);

    bool ccTouchBegan(engine::Touch* touch) override;
    void ccTouchMoved(engine::Touch* touch) override;
    void ccTouchEnded(engine::Touch* touch) override;

protected:
    void touchLost() override;
    void cameToRest() override;

private:
    int pageInMiddle(engine::Point offset) const;
    void relocatePageOffset();
    void selectCellView();

    std::optional<engine::Point> m_touchBegin; // the offset at the start of the touch, until it ends
};
