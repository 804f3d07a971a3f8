/*
 * Drives the table view, the pager and the row of dots on a test stage and checks what a caller
 * can observe: offsets, cells and callbacks. The list tests put a table of 200 x 300 points into
 * the scene and let a delegate supply its cells, so the expected offsets follow from the cells'
 * heights. The pager tests send touches through Input and then let frames pass, because the pager
 * goes on moving after the finger has left. Callbacks are written down in a field or a string,
 * which shows whether, when and how often they came.
 */
#include "engine/input/input.h"
#include "Extensions/ListSpec.h"
#include "Extensions/ZQCCBNode.h"
#include "Extensions/ZQChooser.h"
#include "Extensions/ZQPageView.h"
#include "tests/support/stage.h"
#include "tests/support/test_folder.h"

using namespace engine;

namespace {

struct Cell : TableCell {
    static Cell* create() { return make<Cell>(); }
    // Stays at -1 until the list fills the cell, so a page that comes to rest unfilled is noticed.
    int shown = -1;
};

class Rows : public ZQTableViewDelegate {
public:
    explicit Rows(int count)
        : rows(count)
    {
    }
    int numberOfCellsInTableView(TableView*) override { return rows; }
    Size tableCellSize(TableView*) override { return { 200, 50 }; }
    TableCell* tableCellAtIndex(TableView*, int) override { return Cell::create(); }
    // A null cell is recorded as -1, which differs from the initial -2 that means nothing has been
    // reported yet.
    void onSelectTableViewCell(TableView*, TableCell* cell) override { selected = cell ? cell->getIndex() : -1; }

    int rows, selected = -2;
};

class ListTest : public StageTest {
protected:
    ZQTableView* addTable(ZQTableViewDelegate& delegate)
    {
        auto* table = ZQTableView::create();
        table->setViewSize({ 200, 300 });
        // With this order row 0 is at the top. The offset that shows it is the view's height minus
        // that of the rows, for example 300 - 20 * 50 = -700.
        table->setVerticalFillOrder(TableView::TopDown);
        table->setZQTableViewDelegate(&delegate);
        scene->addChild(table);
        // Must come after the delegate is set, because the number and size of the rows are asked
        // from it.
        table->reloadData();
        return table;
    }
};

// A pager of 200 x 100 points, loaded from a scene file.
class PagerTest : public StageTest {
protected:
    ZQPageView* addPager(const char* direction = "0")
    {
        m_folder.put("publish/pager.ccbi",
            format(R"({ "root": { "class": "Layer", "children": [
                { "class": "ZQPageView", "name": "pages", "contentSize": [200, 100], "direction": %s } ] } })",
                direction));
        auto* node = ZQCCBNode::create("publish/pager.ccbi");
        // With the anchor in the corner, touch points in the scene are also points in the view.
        node->setAnchorPoint({ 0, 0 });
        scene->addChild(node);
        auto* pager = node->member<ZQPageView>("pages");
        // The count is asked through a function, so a test can change the number of pages and
        // reload. A page at rest adds its index to the record, or -1 if its cell was filled for
        // another page.
        showList(pager,
            ListSpec<Cell> {
                .count = [this] { return pages; },
                .fill = [](Cell& page, int i) { page.shown = i; },
                .selected = [this](Cell& page, int i) { rests += format("%d ", page.shown == i ? i : -1); },
            });
        return pager;
    }
    // Drags from the middle of the view, with one move per frame.
    void drag(const std::vector<Point>& moves)
    {
        Point finger { 100, 50 };
        Input::press(finger);
        step();
        // The last move before the release decides between a flick and a slow drag, so the moves
        // mustn't be merged into one frame.
        for (auto& move : moves) {
            Input::move(finger += move);
            step();
        }
        Input::release(finger);
        step(1 / 30.0, 10);
    }

    int pages = 5;
    std::string rests;

private:
    TestFolder m_folder;
};

}

TEST_F(PagerTest, ComesToRestOnOnePageAndTellsOnce)
{
    // The moves of a case add up. A flick of 30 + 6 = 36 points turns the page, while 94 + 2 = 96
    // points with a slow end fall back. A slow drag of 134 + 2 = 136 points is long enough for a
    // page of 200. The third case covers 276 points, more than a whole page, and still turns just
    // one.
    struct {
        const char* what;
        int from;
        std::vector<Point> moves;
        int to;
    } cases[] = {
        { "a flick to the next", 1, { { -30, 0 }, { -6, 0 } }, 2 },
        { "one back", 1, { { 30, 0 }, { 6, 0 } }, 0 },
        { "only one, however far", 0, { { -96, 0 }, { -90, 0 }, { -90, 0 } }, 1 },
        { "nothing before the first", 0, { { 30, 0 }, { 6, 0 } }, 0 },
        { "nor behind the last", 4, { { -30, 0 }, { -6, 0 } }, 4 },
        { "slow and short: back again", 2, { { -94, 0 }, { -2, 0 } }, 2 },
        { "slow and long enough", 2, { { -134, 0 }, { -2, 0 } }, 3 },
        { "a tap", 2, {}, 2 },
    };
    auto* pager = addPager();
    for (auto& [what, from, moves, to] : cases) {
        pager->selectPageByIndex(from, false, 0);
        // Selecting a page without animation is reported at once, so that report is removed before
        // the drag.
        rests.clear();
        drag(moves);
        EXPECT_EQ(pager->getContentOffset(), (Point { -200.0f * float(to), 0 })) << what;
        // A tap or a drag that ends on the same page is reported too, and exactly once.
        EXPECT_EQ(rests, format("%d ", to)) << what;
    }
}

TEST_F(PagerTest, NeverShowsWhatLiesBesideItsPages)
{
    auto* pager = addPager();
    Input::press({ 20, 50 });
    Input::move({ 90, 50 });
    step();
    // The finger went 70 points to the right, but no page comes before the first, so nothing may
    // move.
    EXPECT_EQ(pager->getContentOffset(), Point {});
    Input::cancel();
    Input::press({ 150, 50 });
    step();
    Input::move({ 50, 50 });
    step();
    // The finger went 100 points. The check asks for a little more than half, so the pager needn't
    // follow from the very first point.
    EXPECT_LT(pager->getContentOffset().x, -50);
    Input::cancel(); // the system cancels the touch while the pager is between two pages
    step(1 / 30.0, 10);
    EXPECT_EQ(pager->getContentOffset(), Point {});
}

TEST_F(PagerTest, NeverStaysBetweenTwoPages)
{
    auto* pager = addPager();
    pager->selectPageByIndex(1, true, 1);
    // Half of the move, which takes one second, is done after these two steps.
    step(0.25, 2);
    Input::press({ 100, 50 }); // stops the pager between two pages
    step();
    Input::cancel();
    step(1 / 30.0, 10);
    EXPECT_EQ(pager->getContentOffset(), (Point { -200, 0 }));

    Input::press({ 150, 50 });
    Input::move({ 100, 50 });
    step();
    // The reference keeps the screen, and the pager in it, alive while it is out of the scene.
    Ref<Node> screen = pager->getParent();
    screen->removeFromParent(); // the screen is closed while a finger is on the pager
    Input::release({ 100, 50 });
    step();
    scene->addChild(screen);
    step(1 / 30.0, 10);
    EXPECT_EQ(pager->getContentOffset(), (Point { -200, 0 }));
    // One report for each time the pager settled: after the cancelled touch and after the return
    // to the scene.
    EXPECT_EQ(rests, "1 1 ");
}

TEST_F(PagerTest, GoesWhereItIsSent)
{
    auto* pager = addPager();
    pager->selectPageByIndex(2, false, 0);
    EXPECT_EQ(rests, "2 ");
    pager->selectPageByIndex(4, true, 0.3f);
    // After 0.2 of 0.3 seconds the pager is still on its way, so page 4 mustn't be reported yet.
    step(0.1, 2);
    EXPECT_EQ(rests, "2 ");
    step(0.1, 3);
    EXPECT_EQ(rests, "2 4 ");

    // Without pages there is nothing to come to rest on, so the drag must not add a report.
    pages = 0;
    pager->reloadData();
    drag({ { -30, 0 }, { -30, 0 } });
    EXPECT_EQ(rests, "2 4 ");
}

TEST_F(PagerTest, TurnsDownwardsToo)
{
    auto* pager = addPager("1");
    drag({ { 0, 30 }, { 0, 6 } });
    EXPECT_EQ(rests, "1 ") << "the finger went up, so what lies below came";
    // Subtracting the offset turns the middle of the view into a point of the content.
    EXPECT_EQ(pager->indexFromOffset(Point { 0, 50 } - pager->getContentOffset()), 1);
}

TEST_F(PagerTest, DotsStandInTheMiddleAndOneShines)
{
    auto* dots = ZQChooser::create(4, "publish/gallery/gallery.plist", "star.png", "heart.png");
    scene->addChild(dots);
    auto& row = dots->getChildren();
    // Four dots, 64 points apart, are centred on 0: -96, -32, 32 and 96.
    EXPECT_EQ(row.front()->getPositionX(), -96);
    EXPECT_EQ(row.back()->getPositionX(), 96);
    // Recognizes the selected dot by the part of the texture it shows, which must be the star's.
    auto shining = [&] {
        std::string which;
        auto star = Ref(Sprite::createWithFrameName("star.png"));
        for (auto& dot : dots->getChildren())
            which += as<Sprite>(dot)->getTextureRect() == star->getTextureRect() ? '*' : '.';
        return which;
    };
    // An index outside 0 to 3 leaves no dot shining. Each call must also put out the dot that the
    // previous one lit.
    for (auto [index, shown] :
        { std::pair { 2, "..*." }, { 0, "*..." }, { 9, "...." }, { 3, "...*" }, { -1, "...." } }) {
        dots->setSelectIndex(index);
        EXPECT_EQ(shining(), shown) << index;
    }
    dots->setSelectIndex(1);
    dots->setCount(2);
    // A new count drops the selection, although index 1 would still exist among two dots.
    EXPECT_EQ(dots->selectIndex(), -1);
    EXPECT_EQ(shining(), "..");
}

TEST_F(ListTest, ASelectedRowIsBroughtIntoSightWithinTheRange)
{
    Rows rows(20);
    auto* table = addTable(rows);
    // The rows are 20 * 50 = 1000 points high, so offsets range from -700 at the top to 0 at the
    // bottom. Row 10 lies 450 to 500 points above the bottom, and -350 puts its upper edge in the
    // middle of the view. The same rule would give -850 for row 0 and 100 for row 19, so both are
    // held at the ends of the range.
    for (auto [row, offset] : { std::pair { 0, -700 }, { 10, -350 }, { 19, 0 } }) {
        table->selectCellByIndex(row, false);
        EXPECT_EQ(table->getContentOffset().y, float(offset)) << row;
        EXPECT_EQ(rows.selected, row);
        EXPECT_EQ(table->getTouchedCell(), table->cellAtIndex(row));
    }
    table->selectCellByIndex(20, false);
    EXPECT_EQ(rows.selected, -1) << "there's no such row";
    // Goes back to the top, so that row 19 is out of sight and the animated call has a way to go.
    table->setContentOffset({ 0, -700 });
    table->selectCellByIndex(19, true);
    EXPECT_EQ(rows.selected, 19) << "told before the list gets there";

    rows.rows = 3;
    table->reloadData();
    auto offset = table->getContentOffset();
    table->selectCellByIndex(2, false);
    EXPECT_EQ(table->getContentOffset(), offset) << "all rows are in sight";
    EXPECT_EQ(rows.selected, 2);
    EXPECT_EQ(table->getUsedCellNum(), 3);
    EXPECT_EQ(table->getUsedCellByIdx(2), table->cellAtIndex(2));
    EXPECT_EQ(table->getUsedCellByIdx(3), nullptr);
}

TEST_F(ListTest, GrowsWithoutAJump)
{
    Rows rows(20);
    auto* table = addTable(rows);
    // The view's upper edge is now 1000 - 800 = 200 points below the top of the rows, where row 4
    // begins. With 25 rows the same distance needs an offset of 300 - 1250 + 200 = -750.
    table->setContentOffset({ 0, -500 });
    auto top = table->getContentTopPoint();
    rows.rows = 25;
    table->reloadData();
    table->setContentOffset(table->getContentOffsetByTopPoint(top));
    EXPECT_EQ(table->indexFromOffset(Point { 0, 299 } - table->getContentOffset()), 4) << "still the fifth on top";

    ++rows.rows; // adds a line at the end, as the chat does
    table->InsertButton(true);
    // The old lines are still in place and the new one, 50 points high, is just below the view.
    // The list then rolls up to 0.
    EXPECT_EQ(table->getContentOffset().y, -50);
    step(1 / 30.0, 10);
    EXPECT_EQ(table->getContentOffset().y, 0);
    rows.rows = 2;
    table->InsertButton(true);
    EXPECT_EQ(table->getContentOffset().y, 200) << "a short list hangs from the top";
}

TEST_F(ListTest, ACellForMoreStandsBeforeTheItemsUntilAllAreThere)
{
    struct League : ZQPagingTableViewDelegate {
        TableCell* ItemCellAtIndex(TableView*, int index) override { return note(format("%d ", index)); }
        TableCell* MoreCellAtIndex(TableView*, int index) override { return note("more "); }
        Size ItemCellSizeForIndex(TableView*, int) override { return { 200, 50 }; }
        Size MoreCellSizeForIndex(TableView*, int) override { return { 200, 30 }; }
        int numberOfCurrent(TableView*) override { return current; }
        int numberOfFull(TableView*) override { return 5; }
        TableCell* note(const std::string& cell)
        {
            cells += cell;
            return TableCell::create();
        }
        int current = 0;
        std::string cells;
    } league;
    auto* table = addTable(league);
    // The view has room for all these cells, so each one is asked for. With 2 of 5 items the
    // height is 30 + 2 * 50 = 130. With 7 items the full number of 5 is the limit, and the cell
    // for more is gone.
    for (auto [current, cells, height] : { std::tuple { 0, "more ", 30 }, { 2, "more 0 1 ", 130 },
             { 5, "0 1 2 3 4 ", 250 }, { 7, "0 1 2 3 4 ", 250 } }) {
        league.current = current;
        league.cells.clear();
        table->reloadData();
        EXPECT_EQ(league.cells, cells) << current;
        EXPECT_EQ(table->getContentSize().height, float(height)) << current;
    }
}
