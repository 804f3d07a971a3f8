/*
 * Shows a list of gifts that move from the first tab to the second when they are taken. m_tabs
 * chooses the vector that is listed and m_order the direction, and both call refresh when they
 * change. The list fetches its length and its rows through functions, so after a change it's
 * enough to reload it.
 */
#include "Framework/TabStrip.h"
#include "tools/gallery/page.h"

#include <numeric>

namespace {

// Shows the shared styles, and a list with tabs that uses them.
class StylesPage : public SceneOwner<Page> {
public:
    bool init() override
    {
        if (!loadScene("publish/gallery/styles.ccbi"))
            return false;
        // Numbers the gifts from 1 to 20.
        std::iota(m_gifts[0].begin(), m_gifts[0].end(), 1);
        placeButton(
            "placed", kShortButton, "placed", [] {}, ButtonLook::Gold);
        m_tabs.setUp(*this, { { "first_tab", "Gifts" }, { "second_tab", "Taken" } }, &StylesPage::refresh);
        m_order.setUp(*this, { { "first_on_top" }, { "last_on_top" } }, &StylesPage::refresh, kRoundChoice);
        showList<SceneCell>("list",
            { .file = "publish/gallery/styled_row.ccbi",
                .cellSize = { 606, 140 },
                .count = [this] { return int(shown().size()); },
                .fill = [this](SceneCell& row, int i) { show(row, size_t(i)); },
                .ifEmpty = &node("empty") });
        refresh();
        return true;
    }

private:
    const std::vector<int>& shown() const { return m_gifts[m_tabs.selected()]; }
    void refresh()
    {
        scene()->setLableTTF("count", shown().size());
        reloadList("list");
    }
    void show(SceneCell& row, size_t index)
    {
        // In reverse order, row 0 of 20 gifts takes position 19. The index is below the size, so
        // the unsigned subtraction can't wrap.
        int gift = shown()[m_order.selected() == 0 ? index : shown().size() - 1 - index];
        row.scene()->setLableTTF("name", engine::format("Gift %d", gift));
        row.scene()->setBtnEnable("btn", m_tabs.selected() == 0);
        // Captures the number of the gift and not the row, because rows shift when a gift is
        // taken.
        row.bind("btn", [this, gift] { take(gift); });
    }
    void take(int gift)
    {
        // The button works on the first tab alone, so the gift is taken out of the first vector.
        std::erase(m_gifts[0], gift);
        m_gifts[1].push_back(gift);
        refresh();
    }

    TabStrip m_tabs, m_order;
    std::vector<int> m_gifts[2] { std::vector<int>(20), {} }; // the contents of the list, by tab
};

}

Page* stylesPage()
{
    return engine::make<StylesPage>();
}
