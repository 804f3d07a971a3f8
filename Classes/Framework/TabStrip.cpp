/*
 * Links each tab's button to an index, and keeps the highlight, the stacking order and the visible
 * page in step with the selected index. A tap goes through `open`, which may refuse, then
 * `select`, then the screen's action. `setUp` must run first, because the other methods use the
 * owner and files that it stores.
 */
#include "Framework/TabStrip.h"

using namespace engine;

void TabStrip::setUp(SceneOwnerBase& owner, std::vector<Tab> tabs, const UiAction<int>& opened, const ButtonFile& file)
{
    m_owner = &owner;
    m_tabs = std::move(tabs);
    m_opened = opened.on(&owner.asOwner());
    m_files.clear();
    for (auto& tab : m_tabs) {
        auto* node = owner.scene();
        if (tab.button.empty()) {
            // The name is stored in the tab so that `select` finds the placed button the same way
            // as one from the screen's own file.
            tab.button = file.button;
            node = &owner.place(tab.holder, file.path);
            setCaption(*node, file, tab.caption);
        }
        int index = int(m_files.size());
        node->bind(&owner.asOwner(), { { tab.button, [this, index] { open(index); }, tab.events } });
        m_files.push_back(node);
    }
    select(0);
}

void TabStrip::open(int index)
{
    if (index < 0 || index >= int(m_tabs.size()))
        return;
    if (auto& mayOpen = m_tabs[size_t(index)].mayOpen; mayOpen && !mayOpen())
        return;
    // Selecting comes first, so the action already sees the new index in `selected`.
    select(index);
    m_opened(index);
}

void TabStrip::select(int index)
{
    if (index < 0 || index >= int(m_tabs.size()))
        return;
    m_selected = index;
    auto* scene = m_owner->scene();
    for (size_t i = 0; i < m_tabs.size(); ++i) {
        auto& tab = m_tabs[i];
        bool chosen = int(i) == index;
        m_files[i]->with<Control>(tab.button, [=](Control& button) { button.setHighlighted(chosen); });
        scene->with<Node>(tab.holder, [=](Node& holder) { holder.setZOrder(chosen); });
        // Pages are compared by name, not by index: if tabs 0 and 1 both name "list", it stays
        // visible when either is selected.
        if (!tab.page.empty())
            scene->setChildVisible(tab.page, tab.page == m_tabs[size_t(index)].page);
    }
}

void TabStrip::showCount(int index, int count, int most) const
{
    constexpr float kBadgeWidth = 34;
    auto& tab = fileOf(index);
    tab.setChildVisible("grp_num", count > 0);
    tab.setLableTTF("jiaobiao_num", count > most ? "N" : std::to_string(count));
    tab.fitChildWidth("jiaobiao_num", kBadgeWidth);
}
