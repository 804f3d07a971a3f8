#pragma once

#include "Framework/SceneOwner.h"

class ZQChooser;
class ZQPageView;

// Shows icons on pages that the player can swipe. Dots below show the current page, and arrows lead to the previous and
// the next one. A screen that shows such icons has a PagedIcons as a member:
//
//     m_materials.setUp(*this, { .pager = "itempage", .perPage = 4,
//         .count = [] { return int(materials().size()); },
//         .icon = [this](int i) { return iconOf(materials()[i]); } });
//     m_materials.reload();
class PagedIcons {
public:
    struct Declaration {
        // Names of members in the screen's scene file: a ZQPageView, a holder for the dots, and two buttons. Only the
        // first is required.
        std::string pager, dots = "choose", left = "leftbtn", right = "rightbtn";
        std::string ifEmpty = {}; // name of a member that is visible only if there are no icons
        int perPage = 4;
        std::function<int()> count;
        // Returns a new node for the icon. PagedIcons sets the node's position. Null leaves a gap.
        std::function<engine::Node*(int index)> icon;
    };

    PagedIcons() = default;
    PagedIcons(const PagedIcons&) = delete;
    PagedIcons& operator=(const PagedIcons&) = delete;

    void setUp(SceneOwnerBase& owner, Declaration declaration);
    void reload(); // stays on the current page, or goes to the last one if there are fewer pages now

    int page() const; // the page that fills most of the view
    int pageCount() const;
    void turnTo(int page);

private:
    void fill(engine::TableCell& cell, int page) const;
    void showWhere();

    SceneOwnerBase* m_owner = nullptr;
    Declaration m_list;
    engine::WeakRef<ZQPageView> m_pager;
    engine::WeakRef<ZQChooser> m_dots;
};
