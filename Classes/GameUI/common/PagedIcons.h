#pragma once

#include "Framework/SceneOwner.h"

class ZQChooser;
class ZQPageView;

// Things side by side on pages that slide, with dots below and an arrow on each side where there's more. A member of
// its screen:
//
//     m_materials.setUp(*this, { .pager = "itempage", .perPage = 4,
//         .count = [] { return int(materials().size()); },
//         .icon = [this](int i) { return iconOf(materials()[i]); } });
//     m_materials.reload();
class PagedIcons {
public:
    struct Declaration {
        // Members: a ZQPageView, a holder and two buttons. All but the first may be empty.
        std::string pager, dots = "choose", left = "leftbtn", right = "rightbtn";
        std::string ifEmpty = {}; // a member that is shown while there's nothing
        int perPage = 4;
        std::function<int()> count;
        // Returns a new node, whose position becomes the middle of its share of the page. Null leaves a gap.
        std::function<engine::Node*(int index)> icon;
    };

    PagedIcons() = default;
    PagedIcons(const PagedIcons&) = delete;
    PagedIcons& operator=(const PagedIcons&) = delete;

    void setUp(SceneOwnerBase& owner, Declaration declaration);
    void reload(); // stays on its page, or on the last one that is left

    int page() const; // the one that fills most of the view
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
