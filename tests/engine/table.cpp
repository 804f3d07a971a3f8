/*
 * Drives a list with simulated touches and frames, and compares the rows it makes, the places they
 * take, the calls it sends and the way its offset moves. The fixture is both data source and
 * delegate: the list asks it for counts, sizes and cells, and it answers from fields that a test
 * changes before it reloads. Button events and row callbacks go into one log, `heard`, so that
 * their order can be compared too. The y axis points up, so ten rows of 100 points show their top
 * at the offset 300 - 10 * 100 = -700.
 */
#include "tests/support/stage.h"

#include "engine/action/actions.h"
#include "engine/input/input.h"
#include "engine/ui/button.h"
#include "engine/ui/table_view.h"
#include "engine/ui/tap.h"

#include <algorithm>

using namespace engine;

namespace {
// A list of 300 x 300 points at the position (100, 100). The left half of each row is a button.
class TableTest : public StageTest, public TableViewDataSource, public TableViewDelegate {
protected:
    TableTest()
        : table(TableView::create(this, { 300, 300 }))
    {
        table->setPosition(100, 100);
        table->setDelegate(this);
        table->setVerticalFillOrder(TableView::TopDown);
        scene->addChild(table);
    }

    int numberOfCellsInTableView(TableView*) override { return count; }
    Size tableCellSizeForIndex(TableView*, int index) override { return size(index); }
    TableCell* tableCellAtIndex(TableView*, int index) override
    {
        // Counts requests, not new cells: it also rises for a reused cell and for the row that
        // stays empty.
        ++made;
        if (onMake)
            onMake(index);
        // This comes before dequeueCell(), so an empty row takes no cell away from the free ones.
        if (index == hole)
            return nullptr;
        if (index == 0 && ownRow)
            return ownRow;
        auto* cell = table->dequeueCell();
        if (!cell)
            cell = TableCell::create();
        else if (newButtons)
            cell->removeAllChildren();
        // A reused cell keeps its old button, with the settings that makeButton() gave it, unless
        // `newButtons` has just removed it.
        if (!cell->getFirstChild())
            cell->addChild(makeButton(), 0, 1);
        // The tag 1 finds the button again in a reused cell. Rows beyond the end of `names` keep
        // the caption that they have.
        if (index < int(names.size()))
            as<Button>(cell->getChildByTag(1))->setTitle(names[size_t(index)]);
        return cell;
    }
    Button* makeButton()
    {
        auto* button = Button::create();
        button->setAnchorPoint({ 0, 0 });
        button->setContentSize({ 150, 100 });
        button->setSwallow(swallow);
        button->addTarget(
            [this](Object*, int event) {
                // The event is logged before the handler runs, so whatever the handler causes
                // stands after it in the log.
                heard.push_back("button " + std::to_string(event));
                if (event == 32 && onButton)
                    onButton();
            },
            1 | 32 | 64);
        return button;
    }
    void tableCellHighlight(TableView*, TableCell* cell) override { hear("highlight", cell); }
    void tableCellUnhighlight(TableView*, TableCell* cell) override
    {
        hear("unhighlight", cell);
        as<Button>(cell->getChildByTag(1))->setHighlighted(false); // real rows do the same
    }
    void tableCellTouched(TableView*, TableCell* cell) override { hear("touched", cell); }
    void scrollViewDidScroll(ScrollView*) override { ++scrolled; }
    void scrollViewScrollOver(ScrollView*) override { ++rested; }
    void hear(const std::string& what, TableCell* cell)
    {
        // The index is written down at once, because the same cell can later show another row.
        heard.push_back(what + " " + std::to_string(cell->getIndex()));
    }

    // Presses the list at `from` and moves the finger to each of the places in `moves`, one in each frame.
    void drag(Point from, std::vector<Point> moves, bool release = true)
    {
        // Places are relative to the lower left corner of the list, while the input takes those of
        // the scene: (50, 250) in the list is pressed at (150, 350).
        const Point corner { 100, 100 };
        Input::press(corner + from);
        step();
        for (auto place : moves) {
            Input::move(corner + place);
            step();
        }
        // The finger stays down after this, so the caller has to release it.
        if (!release)
            return;
        Input::release(corner + (moves.empty() ? from : moves.back()));
        step();
    }
    // Keeps the order of the list's used cells, so a comparison with the result also covers their
    // order.
    std::vector<int> rows() const
    {
        std::vector<int> indices;
        for (auto& cell : table->getUsedCells())
            indices.push_back(cell->getIndex());
        return indices;
    }
    float offset() const { return table->getContentOffset().y; }

    // This reference lets a test take the list out of the scene and add it again.
    Ref<TableView> table;
    Ref<TableCell> ownRow; // the first row, which the data source keeps
    int count = 10;
    std::function<Size(int)> size = [](int) { return Size { 300, 100 }; };
    // -1 equals no index, so by default every row gets a cell.
    int hole = -1;
    bool swallow = false;
    bool newButtons = false; // whether a row gets new buttons each time that it's filled
    std::vector<std::string> names; // the captions of the buttons
    std::function<void(int)> onMake;
    std::function<void()> onButton;
    std::vector<std::string> heard;
    int made = 0, scrolled = 0, rested = 0;
};
using Heard = std::vector<std::string>;
}

// The vertical offset at the start is the height of the view minus that of the rows: 300 - 1000 =
// -700 for ten rows, 300 - 200 = 100 for two and 300 for none. With BottomUp, row 0 is at the
// bottom of the content, but the list still starts at the top and so shows rows 7 to 9.
TEST_F(TableTest, RowsStandInTheirOrderAndTheListStartsAtItsStart)
{
    struct {
        ScrollView::Direction direction;
        TableView::Order order;
        int count;
        Point offset;
        std::vector<int> rows;
        Point first, second; // the positions of the first two rows
    } cases[] = {
        { ScrollView::Vertical, TableView::TopDown, 10, { 0, -700 }, { 0, 1, 2 }, { 0, 900 }, { 0, 800 } },
        { ScrollView::Vertical, TableView::BottomUp, 10, { 0, -700 }, { 7, 8, 9 }, { 0, 0 }, { 0, 100 } },
        { ScrollView::Vertical, TableView::TopDown, 2, { 0, 100 }, { 0, 1 }, { 0, 100 }, { 0, 0 } },
        { ScrollView::Vertical, TableView::BottomUp, 2, { 0, 100 }, { 0, 1 }, { 0, 0 }, { 0, 100 } },
        { ScrollView::Horizontal, TableView::TopDown, 10, { 0, 0 }, { 0 }, { 0, 0 }, { 300, 0 } },
        { ScrollView::Vertical, TableView::TopDown, 0, { 0, 300 }, {}, {}, {} },
    };
    for (auto& expected : cases) {
        count = expected.count;
        table->setDirection(expected.direction);
        table->setVerticalFillOrder(expected.order);
        table->reloadData();
        EXPECT_EQ(table->getContentOffset(), expected.offset);
        EXPECT_EQ(rows(), expected.rows);
        EXPECT_EQ(table->offsetFromIndex(0), expected.first);
        EXPECT_EQ(table->offsetFromIndex(1), expected.second);
        for (auto& cell : table->getUsedCells())
            EXPECT_EQ(cell->getPosition(), table->offsetFromIndex(cell->getIndex()));
    }
}

TEST_F(TableTest, RowsOfDifferentSizes)
{
    // The heights repeat as 20, 50 and 80, so a row can't be found by dividing the offset by one
    // fixed height.
    size = [](int index) { return Size { 300, 20.0f + 30 * (index % 3) }; };
    count = 50;
    for (auto order : { TableView::TopDown, TableView::BottomUp }) {
        table->setVerticalFillOrder(order);
        table->reloadData();
        for (int index = 0; index < count; ++index) {
            auto corner = table->offsetFromIndex(index);
            // Looks one point inside the lower edge and then one point inside the upper edge,
            // where a wrong sum of heights would give the neighbouring row.
            EXPECT_EQ(table->indexFromOffset(corner + Point { 0, 1 }), index);
            EXPECT_EQ(table->indexFromOffset(corner + Point { 0, size(index).height - 1 }), index);
        }
        EXPECT_EQ(table->indexFromOffset({ 0, -1 }), -1);
        EXPECT_EQ(table->indexFromOffset({ 0, table->getContentSize().height + 1 }), -1);
    }
}

TEST_F(TableTest, MakesOnlyWhatComesIntoSight)
{
    count = 10000;
    hole = 5002;
    table->reloadData();
    EXPECT_EQ(made, 3);
    // The reference keeps the cell at hand after its row has left the view, when it is either free
    // or reused.
    Ref<TableCell> first(table->cellAtIndex(0));
    first->setTag(77);
    first->runAction(MoveBy::create(1, {})); // paused while the row isn't shown, but not stopped

    // The offset is -499700, so the view covers the heights 499700 to 500000, which are the rows
    // 5000 to 5002.
    table->setContentOffset({ 0, 300 - 10000 * 100 + 5000 * 100 });
    // Row 5002 is also visible, but the data source returns nothing for it.
    EXPECT_EQ(rows(), (std::vector { 5000, 5001 }));
    EXPECT_EQ(made, 6);
    // Three cells became free, and rows 5000 and 5001 took two of them.
    EXPECT_EQ(table->getFreeCells().size(), 1u);
    EXPECT_EQ(first->getTag(), 77);
    EXPECT_EQ(first->getRunningActionCount(), 1);

    // One point of row 5003 comes into view at the bottom, while row 5000 is still partly visible
    // at the top.
    table->setContentOffset(table->getContentOffset() + Point { 0, 1 });
    EXPECT_EQ(made, 7); // only row 5003 was requested; the empty row 5002 wasn't requested again
    EXPECT_EQ(table->cellAtIndex(4999), nullptr);
    table->updateCellAtIndex(4999);
    // The row is created although it isn't visible, for code that is about to scroll there.
    EXPECT_NE(table->cellAtIndex(4999), nullptr);
    table->reloadData(true);
    EXPECT_TRUE(table->getFreeCells().empty());
}

// The source returns the same cell at each reload without dequeueing it. If it stayed among the
// free cells while it shows, it could be handed out for a second row.
TEST_F(TableTest, ARowThatItsSourceKeepsIsNotFreeWhileItShows)
{
    ownRow = TableCell::create();
    for (int i = 0; i < 3; ++i)
        table->reloadData();
    EXPECT_EQ(rows(), (std::vector { 0, 1, 2 }));
    EXPECT_TRUE(table->getFreeCells().empty());
}

TEST_F(TableTest, ReleaseOnARowWithAButton)
{
    const Heard all { "button 1", "highlight 0", "unhighlight 0", "button 32", "touched 0" };
    // The same without "touched 0": the handler runs at "button 32", so it can still prevent the
    // touch of the row that would follow.
    const Heard cut(all.begin(), all.end() - 1);
    struct {
        const char* handler;
        std::function<void()> run;
        Heard heard;
    } cases[] = {
        { "does nothing", [] {}, all },
        { "refreshes the row", [&] { table->updateCellAtIndex(0); }, all },
        { "reloads", [&] { table->reloadData(); }, cut },
        { "reloads in place", [&] { table->reloadInPlace(); }, cut },
        { "reloads with new rows", [&] { table->reloadData(true); }, cut },
        { "hides the list", [&] { scene->setVisible(false); }, cut },
        { "removes the list", [&] { table->removeFromParent(); }, cut },
    };
    for (auto& [handler, run, expected] : cases) {
        table->reloadData();
        heard.clear();
        onButton = run;
        drag({ 50, 250 }, {});
        EXPECT_EQ(heard, expected) << handler;
        // Undoes what the handler did to the scene, so the next case again starts with a list that
        // is visible and attached.
        scene->setVisible(true);
        if (!table->getParent())
            scene->addChild(table);
    }
}

// The finger may slip 15 points and still tap; at 16 the drag begins. Those 16 points don't move
// the list: from 150 to 196 the finger goes 46 points and the list 30.
TEST_F(TableTest, DragAgainstTap)
{
    table->reloadData();
    const Point button { 50, 150 }, row { 250, 150 };
    struct {
        const char* gesture;
        Point from;
        std::vector<Point> moves;
        Heard heard;
        float moved;
    } cases[] = {
        { "a slip is a tap", row, { { 250, 165 } }, { "highlight 1", "unhighlight 1", "touched 1" }, 0 },
        { "a drag is none", row, { { 250, 166 }, { 250, 196 } }, { "highlight 1", "unhighlight 1" }, 30 },
        { "sideways doesn't scroll", row, { { 200, 150 } }, { "highlight 1", "unhighlight 1", "touched 1" }, 0 },
        { "a drag takes the button's press away", button, { { 50, 196 } },
            { "button 1", "highlight 1", "unhighlight 1" }, 30 },
    };
    for (auto& [gesture, from, moves, expected, moved] : cases) {
        table->reloadData();
        heard.clear();
        // The finger stays down, because isDragging() has to be read before the release.
        drag(from, moves, false);
        EXPECT_EQ(table->isDragging(), moved != 0) << gesture;
        EXPECT_EQ(offset(), -700 + moved) << gesture;
        step(1); // the finger rests before it's lifted, so the list doesn't continue to scroll
        Input::release(Point { 100, 100 } + moves.back());
        step();
        EXPECT_EQ(heard, expected) << gesture;
        EXPECT_EQ(offset(), -700 + moved) << gesture;
    }

    swallow = true;
    // The cells must be replaced here: `swallow` is only read when a button is made, and reused
    // cells would keep their old buttons.
    table->reloadData(true);
    heard.clear();
    drag(button, { { 50, 190 } });
    // There is no "highlight 1", since the row doesn't get a touch that its button swallows.
    EXPECT_EQ(heard, Heard { "button 1" });
    EXPECT_LT(-700, offset()) << "a drag moves the list also from a button that swallows";
    table->reloadData(true);
    heard.clear();
    drag(button, {});
    EXPECT_EQ(heard, (Heard { "button 1", "button 32" })) << "a tap there isn't the row's";
    table->setScrollEnabled(false);
    drag(row, { { 250, 190 } });
    EXPECT_EQ(offset(), -700);
    EXPECT_EQ(heard.back(), "unhighlight 1") << "nor does a drag tap a row of a list that stands still";
    drag(row, { { 150, 150 }, row });
    EXPECT_EQ(heard.back(), "unhighlight 1") << "even if it goes across the list and comes back";
    drag(row, { { 250, 165 } });
    EXPECT_EQ(heard.back(), "touched 1");
    table->setTouchEnabled(false);
    heard.clear();
    drag(row, {});
    EXPECT_EQ(heard, Heard {});
}

TEST_F(TableTest, ATouchThatComesTooSoonOnlyScrolls)
{
    table->reloadData();
    for (Point place : { Point { 50, 150 }, { 250, 150 } }) { // a button, and the row beside it
        drag(place, {});
        // Drops the entries of the first tap, so that only touches after debounceTaps() count.
        heard.clear();
        debounceTaps(*scene);
        drag(place, {});
        EXPECT_EQ(heard, Heard {});
        drag(place, { place + Point { 0, 46 } });
        EXPECT_EQ(heard, Heard {});
        // The drag of 46 points moves the list by 30, from -700 to -670, and it may scroll on
        // after the release.
        EXPECT_GE(offset(), -670);
        step(1);
        table->reloadData();
    }
}

// The second finger presses the button either before the drag begins or during it. Both times the
// button hears the press, but its release must not count as a click.
TEST_F(TableTest, WhileOneFingerDragsNoOtherPressesAButton)
{
    for (bool isLate : { false, true }) {
        table->reloadData();
        heard.clear();
        // These are places in the scene: the first finger is at (250, 50) in the list, beside the
        // button of row 2, and the second is on the button of row 1. The move of 40 points scrolls
        // by 40 - 16 = 24, which takes that button from 250 to 274.
        Input::press({ 350, 150 });
        if (!isLate)
            Input::press({ 150, 250 }, 1);
        step();
        Input::move({ 350, 190 });
        step();
        if (isLate)
            Input::press({ 150, 274 }, 1);
        Input::release({ 150, 274 }, 1); // the button has moved with the list to this place
        Input::release({ 350, 190 });
        step();
        EXPECT_EQ(std::ranges::count(heard, "button 1"), 1) << isLate;
        EXPECT_EQ(std::ranges::count(heard, "button 32"), 0) << isLate;
    }
}

TEST_F(TableTest, OffsetsOfCodeAreKeptUntilTheNextTouch)
{
    table->reloadData();
    // 50 is beyond the end of the range, which is 0. The list leaves it there for a whole second,
    // and only the tap below makes it return.
    table->setContentOffset({ 0, 50 });
    step(1 / 30.0, 30);
    EXPECT_EQ(offset(), 50);
    drag({ 250, 150 }, {});
    step(1 / 30.0, 10);
    EXPECT_EQ(offset(), 0);

    // If code sets the offset during a drag, the list stays there until the drag ends.
    for (auto before : { std::vector<Point> {}, { Point { 250, 190 } } }) {
        table->reloadData();
        drag({ 250, 150 }, before, false);
        table->setContentOffset({});
        Input::move({ 350, 390 });
        Input::release({ 350, 390 });
        step(1 / 30.0, 30);
        EXPECT_EQ(offset(), 0) << before.size();
    }

    count = 4;
    table->reloadData();
    // Four rows are 400 points high, so the offset may go from 300 - 400 = -100 to 0.
    EXPECT_EQ(table->clampOffset({ 0, -700 }), (Point { 0, -100 }));
    EXPECT_EQ(table->clampOffset({ 0, 50 }), Point());
    count = 2;
    table->reloadData();
    // A list that is shorter than its view is aligned with the top.
    EXPECT_EQ(table->clampOffset({ 0, -700 }), (Point { 0, 100 }));
}

TEST_F(TableTest, ComesToRestOnce)
{
    table->reloadData();
    // Reset after the reload, so that only calls from the movements below are counted.
    scrolled = rested = 0;
    table->setContentOffset({ 0, -300 }, true);
    step(0.1);
    EXPECT_LT(offset(), -300);
    EXPECT_EQ(rested, 0);
    // The animation has now run for 0.1 + 2 * 0.11 = 0.32 seconds and must have arrived.
    step(0.11, 2);
    EXPECT_EQ(offset(), -300);
    step(1 / 30.0, 5);
    EXPECT_EQ(rested, 1);
    EXPECT_GE(scrolled, 2);

    drag({ 250, 150 }, { { 250, 180 }, { 250, 190 } }); // a fast movement, after which the list continues to scroll
    EXPECT_EQ(table->getScrollDistance().y > 0, true);
    auto released = offset();
    step();
    EXPECT_GT(offset(), released);
    step(1 / 30.0, 100);
    // The drag itself moves the list by 40 - 16 = 24 points; the other 50 must come from scrolling
    // on after the release.
    EXPECT_GT(offset(), -300 + 24 + 50);
    EXPECT_EQ(rested, 2);

    drag({ 250, 150 }, { { 250, 180 }, { 250, 190 } });
    // A distance of zero stops the list where it is, and this also counts as coming to rest.
    table->setScrollDistance({});
    released = offset();
    step(1 / 30.0, 10);
    EXPECT_EQ(offset(), released);
    EXPECT_EQ(rested, 3);
}

TEST_F(TableTest, BouncesBackOrStopsAtTheEnd)
{
    for (bool bounce : { true, false }) {
        table->setBounceable(bounce);
        table->reloadData();
        rested = 0;
        drag({ 250, 290 }, { { 250, 190 }, { 250, 90 } });
        // The finger pulls 200 points down from the start of the list. Only a list that bounces
        // follows it below -700.
        EXPECT_EQ(offset() < -700, bounce);
        step(1 / 30.0, 60);
        EXPECT_EQ(offset(), -700);
        EXPECT_EQ(rested, 1);
    }
}

// Does each gesture twice, the second time with a reload in every frame, and compares the offsets
// of all 100 frames.
TEST_F(TableTest, AReloadInPlaceDisturbsNoMovement)
{
    struct {
        const char* movement;
        Point from;
        std::vector<Point> moves;
        float end;
    } cases[] = {
        { "a flick", { 250, 30 }, { { 250, 60 }, { 250, 90 } }, -66 },
        { "pulled beyond the start", { 250, 290 }, { { 250, 190 }, { 250, 90 } }, -700 },
    };
    for (auto& [movement, from, moves, end] : cases) {
        std::vector<float> ways[2];
        for (bool reloads : { false, true }) {
            table->reloadData();
            drag(from, moves, false);
            for (int frame = 0; frame < 100; ++frame) {
                // The finger rests for two frames first, so the reloads happen both while it's
                // down and after it's lifted.
                if (frame == 2)
                    Input::release(Point { 100, 100 } + moves.back());
                if (reloads)
                    table->reloadInPlace();
                ways[reloads].push_back(offset());
                step();
            }
        }
        EXPECT_EQ(ways[0], ways[1]) << movement;
        EXPECT_NEAR(offset(), end, 1) << movement;
    }
}

// The press goes on if "Bow" is still the second row from the top, where the finger is. Its index
// doesn't matter: in "one comes below" it changes from 2 to 3, but the row stays in its place. In
// "one goes above" the index stays 2, but "Bow" moves up to the top.
TEST_F(TableTest, APressOutlivesAReloadWhereTheRowLooksTheSame)
{
    struct {
        const char* change;
        std::vector<std::string> names; // the buttons' captions after the change; "Bow" is pressed
        bool goesOn;
        TableView::Order order = TableView::TopDown;
    } cases[] = {
        { "none", { "Axe", "Bow", "Cap", "Dart" }, true },
        { "another row's", { "Adze", "Bow", "Cap", "Dart" }, true },
        { "one goes below", { "Axe", "Bow", "Cap" }, true },
        { "one comes above", { "Adze", "Axe", "Bow", "Cap", "Dart" }, false },
        { "it goes itself", { "Axe", "Cap", "Dart" }, false },
        { "all go", {}, false },
        { "one comes below", { "Dart", "Cap", "Cane", "Bow", "Axe" }, true, TableView::BottomUp },
        { "one goes above", { "Dart", "Cap", "Bow" }, false, TableView::BottomUp },
    };
    for (auto& [change, changed, goesOn, order] : cases)
        for (bool fresh : { false, true }) {
            names = { "Axe", "Bow", "Cap", "Dart" };
            // With BottomUp the reversed names give the same picture, with "Axe" at the top and
            // "Bow" below it.
            if (order == TableView::BottomUp)
                std::ranges::reverse(names);
            count = int(names.size());
            // With new buttons, the press has to pass to another button object when the row is
            // filled again.
            newButtons = fresh;
            table->setVerticalFillOrder(order);
            table->reloadData(true);
            heard.clear();
            drag({ 50, 150 }, {}, false);
            names = changed;
            count = int(names.size());
            table->reloadInPlace();
            step(1, 3);
            // A second reload, three seconds later and with the same names, must not end a press
            // that outlived the first.
            table->reloadInPlace();
            Input::release({ 150, 250 });
            step();
            EXPECT_EQ(std::ranges::count(heard, "button 32"), goesOn) << change << fresh;
            EXPECT_EQ(heard.back().starts_with("touched"), goesOn) << change << fresh;
        }
}

TEST_F(TableTest, AReloadFromARowRunsAfterTheCurrentOne)
{
    onMake = [this](int index) {
        // The count is 10 only the first time, so the reload that follows doesn't request another
        // one.
        if (index == 1 && count == 10) {
            count = 2; // the list shrinks to two rows while the second row is being made
            table->reloadData();
            EXPECT_EQ(table->getUsedCells().size(), 1u); // the reload runs later
        }
    };
    table->reloadData();
    // The later reload has already run when the outer call returns; no frame is needed in between.
    EXPECT_EQ(rows(), (std::vector { 0, 1 }));
    EXPECT_EQ(offset(), 100);

    // The call must still return, so requests made during a reload can't be followed without end.
    onMake = [this](int) { table->reloadData(); }; // each reload requests another one
    table->reloadData();
    EXPECT_EQ(rows(), (std::vector { 0, 1 }));
}
