/*
 * Loads a scene, fills a list with 10000 rows, adds a blurred picture and ties four buttons to
 * methods of the page. A row loads a small scene of its own, and its contents follow from its
 * index alone, so no list of data is kept. The silver buttons and a touch on a row write to the
 * same label, where the latest text stays. The scene must be loaded before the rest of init, which
 * looks up nodes in it by name.
 */
#include "Base/ZQSpriteBlur.h"
#include "Base/ZQStringTool.h"
#include "Battle/render/CardCCBNode.h"
#include "Extensions/ZQGraySprite.h"
#include "Extensions/ZQPlistManager.h"
#include "Extensions/ZQSoundNode.h"
#include "Framework/SceneOwner.h"
#include "tools/gallery/page.h"

using namespace engine;

namespace {

class Row : public SceneCell {
public:
    bool init() override { return loadScene("publish/gallery/list_row.ccbi"); }

    void show(int index)
    {
        // Ten pictures take turns: index 23 shows tile_4.png beside "Letter 24".
        scene()->setSpriteFrame("icon", format("tile_%d.png", index % 10 + 1));
        scene()->setLableTTF("name", format("Letter %d", index + 1));
        // The times grow with the square of the index, from 0 to very long ones. The cast comes
        // before the multiplication because the last row needs 9999 * 9999 * 40 = 3999200040,
        // which is too much for an int.
        scene()->setLableTTF("time", ZQStringTool::GetElapseTimeDetail(0, uint64_t(index) * index * 40));
    }
};

// A page that is written like the game's screens: a scene file, a table of handlers and a list.
class SceneNodesPage : public SceneOwner<Page> {
public:
    static SceneNodesPage* create() { return make<SceneNodesPage>(); }

    bool init() override
    {
        if (!loadScene("publish/gallery/scene_nodes.ccbi"))
            return false;
        addList();
        addBlurredPicture();
        bind({ { "btn_up", &SceneNodesPage::onGain }, { "btn_down", &SceneNodesPage::onReset },
            { "btn_gray", &SceneNodesPage::onPortrait }, { "btn_effect", &SceneNodesPage::onStrike } });
        return true;
    }

private:
    void addList()
    {
        // Gets no data source here. showList receives the table together with the functions that
        // count, fill and answer touches.
        auto* table = TableView::create(nullptr, { 276, 506 });
        scene()->FindNodeByName("list_place")->addChild(table);
        ::showList(table,
            ListSpec<Row> {
                .cellSize = { 276, 72 },
                .count = [] { return 10000; },
                .fill = [](Row& row, int i) { row.show(i); },
                .touched = [this](Row&, int i) { scene()->setLableTTF("silver", format("Letter %d", i + 1)); },
            });
    }

    void addBlurredPicture()
    {
        auto* picture = ZQSpriteBlur::createWithTexture(TextureCache::load("publish/gallery/face_5.png"));
        picture->setBlurSize(3);
        scene()->FindNodeByName("blur_place")->addChild(picture);
    }

    void onGain() { showSilver(m_silver + 12345); }
    void onReset() { showSilver(0); }
    // Keeps the number and the label in step. A touched row replaces the label's text but not
    // m_silver, so the next gain goes on from the old amount.
    void showSilver(int silver)
    {
        m_silver = silver;
        scene()->setLableTTF("silver", ZQStringTool::GetNumShort(silver));
    }

    void onPortrait()
    {
        scene()->with<ZQGraySprite>("portrait", [](ZQGraySprite& portrait) { portrait.setGray(!portrait.isGray()); });
    }

    void onStrike()
    {
        auto* strike = CardCCBNode::create("publish/gallery/strike.ccbi");
        scene()->FindNodeByName("effect_place")->addChild(strike);
        ZQSoundNode::PlaySoundDelay(strike, "fightquanjiao", 0.1f);
        // Counts first and then prints, so the label includes this blow.
        scene()->setLableTTF("struck", format("Blows: %d", ++m_strikes));
    }

    // Is built together with the page, before init loads the scene, and lives as long as the page
    // does.
    LoadedSheets m_sheets { "publish/gallery/gallery.plist" };
    int m_silver = 0;
    int m_strikes = 0;
};

}

Page* sceneNodesPage()
{
    return SceneNodesPage::create();
}
