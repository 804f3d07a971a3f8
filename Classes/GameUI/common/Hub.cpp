/*
 * Runs a screen that has a row of icons and, in its middle, the panel or cover of one entry.
 * Derived classes supply the entries and build the panels. A tap lights the icon and passes its
 * index to `choose`; `setSelectIndex` is what replaces the middle. The lit icon and the shown
 * entry are tracked separately, so they can differ.
 */
#include "GameUI/common/Hub.h"

#include "Base/AudioManager.h"
#include "Base/TextIds.h"
#include "engine/base/format.h"
#include "Extensions/ZQText.h"
#include "Framework/Reconnect.h"
#include "GameUI/common/Placeholders.h"
#include "Model/activity.pb.h"
#include "network/protocol/ServerCommand.h"

using namespace engine;

namespace {

constexpr const char* kHubMiddle = "yl_view_middle";
constexpr Size kHubIconSize { 128, 128 };

class HubIcon : public SceneCell {
public:
    bool init() override
    {
        if (!loadScene("publish/ui/youli/yl_cell.ccbi"))
            return false;
        setContentSize(kHubIconSize);
        scene()->setPosition(64, 70);
        return true;
    }
};

}

bool HubPanel::loadScene(const std::string& path)
{
    bool loaded = Screen::loadScene(path);
    setKeysEnabled(false); // because the hub handles the back key
    // `addPanel` puts this node at the middle of its holder, so the scene has to lie at the node's
    // origin to be centred.
    scene()->setPosition(0, 0);
    return loaded;
}

void HubPanel::onEnter()
{
    Screen::onEnter();
    AudioManager::Instance()->PlayMusic(m_music, true);
}

bool Hub::init()
{
    if (!loadScene("publish/ui/youli/yl_view.ccbi"))
        return false;
    scene()->setChildVisible("yl_view_scrollView", false);
    showList<HubIcon>(kList,
        { .cellSize = kHubIconSize,
            .count = [this] { return iconCount(); },
            .fill = [this](HubIcon& icon, int index) { fillIcon(icon, index); },
            .touched =
                [this](HubIcon&, int index) {
                    light(index);
                    choose(index);
                } });
    // Builds the panel again after a reconnect, even if its icon is lit already.
    listen({ kBackInGame }, [this] { setSelectIndex(chosen()); });
    listenDebounced({ ZQCMD_CSC_USERINFO_SYN }, [this] { // a new level may open the covered entry
        // Without the check for a cover, each update of the player's data would replace an open
        // panel and close its dialogs.
        if (m_isCovered && isActivityOpen(entryAt(chosen())))
            setSelectIndex(chosen());
    });
    return true;
}

void Hub::fillIcon(SceneCell& icon, int index) const
{
    auto& file = *icon.scene();
    auto* entry = entryAt(index);
    file.setSprite(
        "yl_cell_icon", format("publish/Common/UI/%s.png", entry ? entry->iconid().c_str() : "gift_chose_icondi"));
    file.setChildVisible("yl_cell_select", index == m_lit);
    // Only an open entry is asked for its badge, so empty and locked places show none.
    auto badge = isActivityOpen(entry) ? badgeOf(*entry) : HubBadge {};
    file.setChildVisible("jiaobiao", badge.isLit());
    // A lit badge with count 0 shows the plain mark, one with count 3 shows the number.
    file.setChildVisible("jiaobiao_mark", badge.count <= 0);
    file.setChildVisible("jiaobiao_num", badge.count > 0);
    file.setLableTTF("jiaobiao_num", badge.count);
}

void Hub::refreshIcons()
{
    auto& list = node<ZQTableView>(kList);
    // In a view 640 wide, five icons fit exactly, and a sixth brings up the arrows.
    scene()->setChildVisible("arrows", float(iconCount()) * kHubIconSize.width > list.getViewSize().width);
    // Only cells in use are refreshed; the others are filled when the list needs them. A cell's
    // place among those in use isn't its index in the list.
    for (int i = 0; i < list.getUsedCellNum(); ++i)
        if (auto* icon = as<HubIcon>(list.getUsedCellByIdx(i)))
            fillIcon(*icon, icon->getIndex());
}

void Hub::light(int index)
{
    m_lit = index;
    refreshIcons();
    auto& list = node<ZQTableView>(kList);
    const float left = list.offsetFromIndex(index).x, right = left + kHubIconSize.width;
    // Keeps the offset where both edges of the icon are in view. If the view is 600 wide, icon 4
    // spans 512 to 640, so the offset must lie between -512 and -40; from 0 it moves to -40. The
    // view must be at least one icon wide, or the limits would cross.
    const float now = list.getContentOffset().x, whole = std::clamp(now, -left, list.getViewSize().width - right);
    if (whole != now) // scrolls if the icon is only partly visible
        list.setContentOffset({ whole, 0 }, true);
}

void Hub::setSelectIndex(int index)
{
    // After a tap the icon is lit already, so only the middle has to change.
    if (index != m_lit && index >= 0 && index < iconCount()) {
        node<ZQTableView>(kList).selectCellByIndex(index, false);
        light(index);
    }
    node(kHubMiddle).removeAllChildren();
    auto* entry = entryAt(index);
    m_isCovered = entry && !isActivityOpen(entry);
    if (entry)
        m_isCovered ? showCover(*entry) : showPanel(*entry);
}

void Hub::addPanel(Node* panel, std::optional<Point> place)
{
    if (!panel)
        return;
    Ref<Node> keep(panel); // when the panel enters the stage, it may change the screen, which removes the panel
    auto& middle = node(kHubMiddle);
    auto size = middle.getContentSize();
    panel->setPosition(place.value_or(Point { size.width / 2, size.height / 2 }));
    middle.addChild(panel);
    // A panel that was removed again while it entered the stage isn't running, and makes no first
    // request.
    if (auto* own = as<HubPanel>(panel); own && own->isRunning())
        own->SelectCallBackFunc();
}

ZQCCBNode* Hub::addCover(const std::string& file, const Entry& entry)
{
    auto* cover = ZQCCBNode::create(file);
    if (!cover)
        return nullptr;
    addPanel(cover, {});
    // Cover files may lack this holder or the level label, so both are looked up as optional.
    if (auto* holder = cover->optionalMember("yl_no_view_text")) {
        auto size = holder->getContentSize();
        auto* text = ZQText::Create(entry.closedesc(), int(size.width), 22, kInk);
        text->setSystemText(true);
        fillPlaceholder(*cover, "yl_no_view_text", text)->setPosition(0, size.height);
    }
    if (cover->hasMember("yl_no_view_level"))
        cover->setLableBMFont("yl_no_view_level", StringManager::Format(kTextFromLevel, int(entry.minlevel())));
    return cover;
}
