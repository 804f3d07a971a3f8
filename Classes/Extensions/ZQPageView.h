#pragma once

#include "Extensions/ZQTableView.h"

#include <optional>

// Provides the pages of a pager. Each page is as large as the view.
class ZQPageViewDelegate : public ZQTableViewDelegate {
public:
    // Called when the pager has stopped at this page.
    virtual void onSelectPageViewCell(engine::TableView* pages, engine::TableCell* page) { }

    engine::Size tableCellSizeForIndex(engine::TableView* pages, int) override { return pages->getViewSize(); }
    void onSelectTableViewCell(engine::TableView* pages, engine::TableCell* page) override
    {
        onSelectPageViewCell(pages, page);
    }
};

// A list of pages that always comes to rest at one page. A flick moves it by one page. In scene files its class is
// "ZQPageView" and its content size is the size of a page. showList (ListSpec.h) can fill it.
class ZQPageView : public engine::TableView {
public:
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

    std::optional<engine::Point> m_touchBegin; // the content offset when the touch began; empty when there's no touch
};
