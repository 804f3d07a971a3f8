#include "benchmarks/bench.h"
#include "benchmarks/stage.h"
#include "engine/base/format.h"
#include "engine/node/layer.h"
#include "Framework/SceneOwner.h"

using namespace engine;

namespace {

class Row : public SceneCell {
public:
    bool init() override { return loadScene("publish/gallery/list_row.ccbi"); }
    void show(int index) { scene()->setLableTTF("name", format("Row %d", index)); }
};

ZQTableView* addList(int rows)
{
    auto* table = ZQTableView::create();
    table->setViewSize({ 276, 900 });
    showList(table,
        ListSpec<Row> {
            .cellSize = { 276, 72 }, .count = [rows] { return rows; }, .fill = [](Row& row, int i) { row.show(i); } });
    return table;
}

// Draws 60 frames. In each of them, five new rows scroll into view.
void scroll(Scene* scene, ZQTableView* table)
{
    scene->addChild(table);
    for (int frame = 0; frame < 60; ++frame) {
        table->setContentOffset(table->clampOffset({ 0, -72.0f * float(frame % 15) * 5 }));
        drawFrame();
    }
    table->removeFromParent();
}

}

// Scrolling should take the same time for any length, so a list of 10,000 rows is compared with one of 100.
void addListCases(Bench& bench)
{
    bench.add("widgets.list", [] {
        auto* scene = newStage();
        Ref<ZQTableView> large(addList(10000)), small(addList(100));
        return compare([&] { scroll(scene, large); }, [&] { scroll(scene, small); });
    });
}
