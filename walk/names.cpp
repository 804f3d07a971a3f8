/*
 * Translates between names and ids of texts and views by linear search in two constant tables,
 * whose rows come from the included .inc lists.
 */
#include "walk/names.h"

#include "engine/base/format.h"

#include <algorithm>
#include <span>

namespace walk {

namespace {

constexpr struct Named {
    std::string_view name;
    int id;
} kTexts[] = {
#include "names/TextIds.inc"
}, kViews[] = {
#include "names/ViewIds.inc"
};

int idOf(std::string_view name, std::span<const Named> all)
{
    auto found = std::ranges::find(all, name, &Named::name);
    return found == all.end() ? -1 : found->id;
}

}

int textNamed(std::string_view name)
{
    return idOf(name, kTexts);
}

int viewNamed(std::string_view name)
{
    return idOf(name, kViews);
}

std::string nameOfView(unsigned view)
{
    // If several names share an id, the one listed first is returned.
    auto* found = std::ranges::find(kViews, int(view), &Named::id);
    return found == std::end(kViews) ? engine::format("view %d", view) : std::string(found->name);
}

}
