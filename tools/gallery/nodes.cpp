// Shows every class of node, each in a frame with its name. nodes.ccbi uses everything that scene files support.
#include "engine/action/actions.h"
#include "engine/audio/audio.h"
#include "engine/base/format.h"
#include "engine/draw/atlas_node.h"
#include "engine/draw/progress_timer.h"
#include "engine/draw/render_texture.h"
#include "engine/draw/shapes.h"
#include "engine/node/clipping.h"
#include "engine/scene/timelines.h"
#include "engine/text/bitmap_label.h"
#include "engine/text/text_field.h"
#include "engine/ui/edit_box.h"
#include "engine/ui/menu.h"
#include "engine/ui/table_view.h"
#include "tools/gallery/page.h"

#include <cmath>
#include <iterator>

using namespace engine;

namespace {

constexpr Color kInkColor { 0x75, 0x34, 0x14 }, kCream { 0xff, 0xfd, 0xe1 };

// A picture that waves like a flag. It's made of tiles, whose corners move.
class Mosaic : public AtlasNode {
public:
    static Mosaic* create() { return make<Mosaic>(); }
    bool init() override
    {
        // The atlas holds 6 * 8 = 48 tiles of 30 x 30 points, so the picture measures 180 x 240.
        // If the base class fails to start, nothing else is set up and the caller gets false.
        if (!AtlasNode::init(TextureCache::load("publish/gallery/face_5.png"), kTile, kTile, kColumns * kRows))
            return false;
        setContentSize({ kColumns * kTile, kRows * kTile });
        setQuadsToDraw(kColumns * kRows);
        scheduleUpdate();
        return true;
    }
    void update(float dt) override
    {
        m_time += dt;
        updateAtlasValues();
    }
    // Works out the corners of the tiles from m_time alone, so a frame doesn't depend on the one
    // before it. Neighbouring tiles get equal values for the corners they share, which keeps the
    // picture free of gaps while it waves.
    void updateAtlasValues() override
    {
        for (int i = 0; i < kColumns * kRows; ++i) {
            int column = i % kColumns, row = i / kColumns;
            for (int corner = 0; corner < 4; ++corner) {
                // `corner / 2` picks left or right and `corner % 2` top or bottom, so the order is
                // top left, bottom left, top right, bottom right. Tile 8 is in column 2 of row 1,
                // and its corner 3 has x = 90 and down = 60.
                float x = float(column + corner / 2) * kTile, down = float(row + corner % 2) * kTile;
                auto& vertex = quads()[i][corner];
                vertex.x = x;
                // `down` counts from the top but y grows upwards, hence the subtraction. The wave
                // depends on x and not on the row, so corners above one another move together, by
                // at most 8 points. At time 0 the corner with x = 90 and down = 60 has y = 180 + 8
                // * sin(-3), about 178.9.
                vertex.y = kRows * kTile - down + 8 * std::sin(m_time * 3 - x / 30);
                // The texture coordinates come from the place of the corner before the wave. That
                // way the image bends with the tiles instead of sliding over them.
                vertex.u = x / (kColumns * kTile);
                vertex.v = down / (kRows * kTile);
            }
        }
    }

private:
    static constexpr int kTile = 30, kColumns = 6, kRows = 8;
    float m_time = 0;
};

class Lines : public Node {
public:
    static Lines* create() { return make<Lines>(); }
    void draw() override
    {
        for (int i = 0; i <= 10; ++i) {
            float along = float(i) * 7;
            drawLine({ 0, along }, { along, 70 }, 1.5f, { 0xed, 0xb7, 0x55 });
        }
    }
};

// Mixes nodes from the scene file with nodes made in code, which are hung under the members whose
// names end in `_place`. The page is also the data source and the delegate of its own table, so
// the table's questions and touches come back here.
class NodesPage : public Page, public TableViewDataSource, public TableViewDelegate {
public:
    static NodesPage* create() { return make<NodesPage>(); }

    bool init() override
    {
        // Must come first: member() finds nothing until the scene is loaded, and the steps below
        // use its results without a check.
        if (!load("publish/gallery/nodes.ccbi"))
            return false;
        member<Button>("btn_ok")->addTarget(Callback(this, &NodesPage::onOk), kTouchUpInside);
        addText();
        addLists();
        addPictures();
        // Follows addPictures, because update uses m_bar and m_clock, which are set there.
        scheduleUpdate();
        return true;
    }

    void update(float dt) override
    {
        m_time += dt;
        // Counts up by 50 a second and starts again at 0 after 200 seconds, so the number never
        // has more than four digits. After 3 seconds it reads +150.
        member<BitmapLabel>("gain")->setString(format("+%d", int(m_time * 50) % 10000));
        // The width swings between 45 and 165 and the height between 36 and 56. Sine and cosine
        // keep the two out of step, so the picture is stretched in changing proportions.
        member<NineSlice>("stretch")->setPreferredSize(
            { 105 + 60 * std::sin(m_time * 2), 46 + 10 * std::cos(m_time * 2) });
        // The bar fills in 5 seconds and the clock in 4, and then they start again. At 7 seconds
        // the bar has 140 - 100 = 40 percent and the clock 175 - 100 = 75.
        m_bar->setPercentage(std::fmod(m_time * 20, 100.0f));
        m_clock->setPercentage(std::fmod(m_time * 25, 100.0f));
    }

    int numberOfCellsInTableView(TableView*) override { return 50; }
    Size tableCellSize(TableView*) override { return { 180, 34 }; }
    // Takes a used cell if the table has one to spare and builds a new one otherwise. A used cell
    // still shows its former row, so the text and the colour are set in both cases. The children
    // are found by tag: 0 is the background and 1 the label.
    TableCell* tableCellAtIndex(TableView* table, int index) override
    {
        auto* cell = table->dequeueCell();
        if (!cell) {
            cell = TableCell::create();
            auto* row = NineSlice::createWithFrame(galleryFrame("row.png"));
            row->setPreferredSize({ 176, 32 });
            // The middle of a cell of 180 x 34, as given by tableCellSize.
            row->setPosition(90, 17);
            cell->addChild(row, 0, 0);
            auto* label = Label::create("", "", 18);
            label->setFillColor(kInkColor);
            label->setPosition(90, 17);
            cell->addChild(label, 0, 1);
        }
        as<Label>(cell->getChildByTag(1))->setString(format("Row %d", index + 1));
        // The plain colour has to be set too, or a used cell would keep the highlight of a row
        // that was chosen before.
        cell->getChildByTag(0)->setColor(index == m_chosen ? Color { 255, 214, 120 } : Color {});
        return cell;
    }
    void tableCellTouched(TableView* table, TableCell* cell) override
    {
        int before = m_chosen;
        // Has to change before the two updates, because tableCellAtIndex compares the index with
        // it. The first update then takes the highlight off the old row and the second puts it on
        // the new one.
        m_chosen = cell->getIndex();
        table->updateCellAtIndex(before);
        table->updateCellAtIndex(m_chosen);
    }

private:
    void onOk(Object*, int)
    {
        ++m_presses;
        member<Label>("pressed")->setString(m_presses == 1 ? "Pressed once" : format("Pressed %d times", m_presses));
        Timelines::of(member("star"))->run("burst");
        Effects::play("sound/effect_android/anniu.ogg");
    }

    void addText()
    {
        member<Label>("outlined")->setStroke(2, kInkColor);
        auto* box = EditBox::create({ 176, 40 }, NineSlice::createWithFrame(galleryFrame("well.png")));
        box->setName("edit");
        box->setFont("", 20);
        box->setFontColor(kInkColor);
        box->setPlaceholder("Tap and type");
        box->setMaxLength(20);
        member("edit_place")->addChild(box);
        auto* field = TextField::create("A text field", "", 18);
        field->setTextColor(kCream);
        field->setPlaceholderColor({ 0xb4, 0xbe, 0xd2 });
        member("field_place")->addChild(field);
        // A button without a picture takes the touch for the text field and opens it with
        // attach(). The callback holds a plain pointer, so the field must live as long as the
        // button; both have the same parent.
        auto* area = Button::create();
        area->setPreferredSize({ 176, 30 });
        area->addTarget([field](Object*, int) { field->attach(); }, kTouchDown);
        member("field_place")->addChild(area);
    }

    void addLists()
    {
        // At a height of 102, three rows of 34 fit into the view. The rest of the 50 are reached
        // by scrolling.
        auto* table = TableView::create(this, { 180, 102 });
        table->setName("table");
        table->setDelegate(this);
        table->setVerticalFillOrder(TableView::TopDown);
        // Comes after the delegate and the fill order are set, so that the first cells are already
        // laid out from the top.
        table->reloadData();
        member("table_place")->addChild(table);

        auto* bow = TextMenuItem::create("Bow", "", 24, [this](Object*) { choose("You bow."); });
        auto* heart = PictureMenuItem::create(
            galleryFrame("heart.png"), galleryFrame("star.png"), [this](Object*) { choose("Thanks!"); });
        bow->setName("bow");
        bow->setPosition(50, 66);
        heart->setPosition(140, 66);
        auto* menu = Menu::create({ bow, heart });
        member("menu_place")->addChild(menu);
    }
    void choose(const char* answer) { member<Label>("chosen")->setString(answer); }

    void addPictures()
    {
        m_bar = ProgressTimer::create(Sprite::createWithFrame(galleryFrame("bar.png")));
        m_bar->setType(ProgressTimer::Bar);
        // With the midpoint at the left edge and a change rate of 1 across and 0 up, the bar grows
        // from left to right at its full height.
        m_bar->setMidpoint({ 0, 0.5f });
        m_bar->setBarChangeRate({ 1, 0 });
        member("bar_place")->addChild(m_bar);
        m_clock = ProgressTimer::create(Sprite::createWithFrame(galleryFrame("tile_5.png")));
        member("clock_place")->addChild(m_clock);

        auto* stencil = Sprite::createWithFrame(galleryFrame("mask_star.png"));
        auto* clip = ClippingNode::create(stencil);
        // Pixels of the star with an alpha below this don't let the picture through. Without a
        // threshold, the whole rectangle of the stencil would count.
        clip->setAlphaThreshold(0.5f);
        auto* masked = Sprite::create("publish/gallery/face_7.png");
        clip->addChild(masked);
        // The moves add up to 24 - 48 + 24 = 0, so the picture doesn't drift however often they
        // repeat. Each one goes at 16 points a second.
        masked->runAction(RepeatForever::create(Sequence::create(
            MoveBy::create(1.5f, { 24, 0 }), MoveBy::create(3, { -48, 0 }), MoveBy::create(1.5f, { 24, 0 }))));
        member("clip_place")->addChild(clip);

        auto* target = RenderTexture::create(180, 240);
        // What is visited between begin() and end() is drawn into the texture and not on the
        // screen. The sprite therefore needs no parent, and its position is the middle of the 180
        // x 240 texture.
        target->begin();
        auto* painted = Sprite::create("publish/gallery/face_9.png");
        painted->setPosition(90, 120);
        painted->visit();
        target->end();
        for (int i = 0; i < 3; ++i) {
            auto* copy = Sprite::create(target->getTexture());
            // A rendered texture has its rows in the opposite order to a loaded picture, so the
            // copy would stand on its head without this.
            copy->setFlipY(true);
            copy->setScale(0.28f);
            // `i - 1` is -1, 0 or 1, which fans the copies out: x is -58, 0 or 58, the tilt is -6,
            // 0 or 6 degrees, and the middle one sits 4 points higher.
            copy->setPosition(float(i - 1) * 58, i == 1 ? 4 : 0);
            copy->setRotation(float(i - 1) * 6);
            member("render_place")->addChild(copy);
        }

        // A batch draws its children with one texture. Stars and hearts can share it because both
        // come from the gallery's sheet.
        auto* batch = SpriteBatch::create(galleryFrame("star.png")->getTexture());
        for (int i = 0; i < 55; ++i) {
            auto* star = Sprite::createWithFrame(galleryFrame(i % 3 ? "star.png" : "heart.png"));
            star->setScale(0.3f);
            // Eleven columns and five rows around the middle of the parent. Sprite 27 is in column
            // 5 of row 2, which gives (0, 0).
            star->setPosition(float(i % 11) * 16 - 80, float(i / 11) * 19 - 38);
            star->runAction(RepeatForever::create(RotateBy::create(2 + float(i % 5) * 0.5f, 360)));
            batch->addChild(star);
        }
        member("batch_place")->addChild(batch);

        auto* mosaic = Mosaic::create();
        mosaic->setScale(0.4f);
        member("atlas_place")->addChild(mosaic);
        member("lines_place")->addChild(Lines::create());
    }

    // The nodes belong to the parents they were added to. These references don't keep them alive.
    WeakRef<ProgressTimer> m_bar, m_clock;
    float m_time = 0;
    int m_presses = 0, m_chosen = 0;
};

}

Page* nodesPage()
{
    return NodesPage::create();
}
