#pragma once

#include "Framework/Screen.h"
#include "GameUI/common/PagedIcons.h"
#include "ModelManager/ReplyViews.h"

#include <vector>

namespace equip {
class equipinfo;
}
namespace inventory {
class inventoryitem;
}

// Refines the piece of equipment that is selected in the EquipManager. Each tap on a material puts one unit of it into
// the forge. After enough materials, the grade of the equipment rises.
class ForgingSceen : public Screen, public RefineView {
public:
    bool init() override;
    void refresh() override;
    void updateResult(int result, int gridId) override;

    static std::string getGradeLevelStr(int grade);

private:
    struct Material {
        int gridId, count;
        std::string icon; // path of the picture
    };

    void loadEquipData(const inventory::inventoryitem& piece, const equip::equipinfo& info);
    void loadItemData(int equipType);
    engine::Node* iconOf(const Material& material);
    void onForgingBtn(const Material& material, engine::Point from);
    void flyIntoForge(bool gradeRose);

    int m_gridId = 0;
    bool m_lacksProgress = false;
    std::vector<Material> m_materials;
    PagedIcons m_pages;

    // The material that was used last. Its stack may be empty by now.
    std::string m_fedIcon;
    engine::Point m_fedFrom; // where the icon of that material was when the player tapped it, in world space
};
