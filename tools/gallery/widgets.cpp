/*
 * Builds a gallery page that tries out list, paging, icon and pop-up widgets with sample content.
 * The page's init loads the scene first, because the later steps find their nodes in it by name,
 * and it registers the sample things before it makes the icons. The lists pull their cells through
 * callbacks: a count, a fill by zero-based index and a reaction to selection. The buttons then
 * jump in the long list, move the energy bar or lay a view over the page.
 */
#include "Extensions/ZQChooser.h"
#include "Extensions/ZQPageView.h"
#include "Extensions/ZQPlistManager.h"
#include "Framework/SceneOwner.h"
#include "GameUI/common/AwardView.h"
#include "GameUI/common/CombatPowerView.h"
#include "GameUI/common/ZQIconNode.h"
#include "tools/gallery/page.h"

using namespace engine;

namespace {

// Sets both the number of dots and the number of pages, so that a page's index is also its dot's
// index. The pages ask for face_1.png to face_12.png.
constexpr int kFaces = 12;

class WidgetRow : public SceneCell {
public:
    bool init() override { return loadScene("publish/gallery/list_row.ccbi"); }
    void show(int index)
    {
        // The ten tiles repeat: index 9 shows tile_10.png and index 10 shows tile_1.png again.
        scene()->setSpriteFrame("icon", format("tile_%d.png", index % 10 + 1));
        scene()->setLableTTF("name", format("Row %d", index + 1));
        scene()->setLableTTF("time", format("shown by cell %d", m_number));
    }

private:
    static inline int s_made = 0;
    // Counts the cells as they are constructed. The number stays with the cell, so a row that is
    // filled again for another index still shows it.
    int m_number = ++s_made;
};

class Portrait : public SceneCell {
public:
    bool init() override { return loadScene("publish/gallery/page.ccbi"); }
    void show(int index)
    {
        scene()->setSprite("face", format("publish/gallery/face_%d.png", index + 1));
        scene()->setLableTTF("name", format("%d of %d", index + 1, kFaces));
    }
};

// Adds sample things for the icons, in place of those in the game's tables.
void addThings()
{
    auto face = [](int id) { return Content { format("Hero %d", id), format("publish/gallery/face_%d.png", id) }; };
    addContentKind({ kIconGeneral, kIconSoul }, { face });
    addContentKind({ kIconSkill, kIconFragment }, { [](int id) {
        return Content { format("Skill %d", id), format("publish/Equip/SkillIcon/skill_%d.png", id) };
    } });
}

class WidgetsPage : public SceneOwner<Page> {
public:
    static WidgetsPage* create() { return make<WidgetsPage>(); }

    bool init() override
    {
        if (!loadScene("publish/gallery/widgets.ccbi"))
            return false;
        addThings();
        showList("list",
            ListSpec<WidgetRow> {
                .cellSize = { 276, 72 },
                .count = [] { return 10000; },
                .fill = [](WidgetRow& row, int i) { row.show(i); },
                .selected = [this](WidgetRow&, int i) { scene()->setLableTTF("list_title", format("Row %d", i + 1)); },
            });
        addPages();
        addIcons();
        bind({ { "btn_middle", &WidgetsPage::onMiddle }, { "btn_gain", &WidgetsPage::onGain },
            { "btn_award", &WidgetsPage::onAward }, { "btn_power", &WidgetsPage::onPower } });
        return true;
    }

private:
    void addPages()
    {
        auto* dots = ZQChooser::create(kFaces, "publish/Common/UI/common_m.plist");
        dots->setScale(0.7f);
        dots->setSelectIndex(0);
        scene()->FindNodeByName("dots")->addChild(dots);
        // The callback keeps a plain pointer to the dots, so they must stay in the scene as long
        // as the list can report a selection.
        showList("pages",
            ListSpec<Portrait> {
                .count = [] { return kFaces; },
                .fill = [](Portrait& page, int i) { page.show(i); },
                .selected = [dots](Portrait&, int i) { dots->setSelectIndex(i); },
            });
    }

    void addIcons()
    {
        // The lambda is mutable because it carries x from call to call: icons land at 0, 122, 244
        // and so on. The name is read at the press, not when the icon is added.
        auto add = [this, x = 0.0f](const char* file) mutable {
            auto* icon = ZQIconNode::create(file);
            icon->setPositionX(x);
            x += 122;
            icon->setButtonEvents([this, icon](Object*, int) { scene()->setLableTTF("icons_title", icon->getName()); });
            scene()->FindNodeByName("icons")->addChild(icon);
            return icon;
        };
        add("publish/Phase2/iconView_01.ccbi")->setContent(kIconSkill, 125, 340);
        add("publish/Phase2/iconView_02.ccbi")->setContent(kIconGold, 0, 500);
        add("publish/Phase2/iconView_01.ccbi")->setContent(kIconFragment, 233, 3);
        add("publish/Phase2/iconView_04.ccbi")->setPlayerIcon(1, -1, "Lina");
        auto* leveled = add("publish/Phase2/iconView_01.ccbi");
        leveled->setContent(kIconSkill, 241);
        leveled->setLevel(35, true);
        leveled->setLevelVisible(true);
    }

    void onMiddle() { scene()->member<ZQTableView>("list")->selectCellByIndex(4999, true); }
    void onGain()
    {
        // `from` gets the old value. From 90 the new one is 120 % 100 = 20, so `from` is larger
        // and the last argument reports the wrap.
        int from = std::exchange(m_energy, (m_energy + 30) % 100);
        scene()->runProgress("energy", from, m_energy, "spark", -140, from > m_energy);
    }
    void onAward()
    {
        std::array<AwardItem, 3> gained;
        gained[0].initExpParam(1200);
        gained[1].initMoneyParam(2, 50);
        gained[2].initSkillParam(721, 3);
        auto* awards = AwardView::create(gained);
        awards->setPosition(320, 440);
        addChild(awards, 1);
    }
    void onPower() { addChild(CombatPowerView::create(kPowerRose, 120), 1); }

    LoadedSheets m_sheets { "publish/gallery/gallery.plist" };
    int m_energy = 0;
};

}

Page* widgetsPage()
{
    return WidgetsPage::create();
}
