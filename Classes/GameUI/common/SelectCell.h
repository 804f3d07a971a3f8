#pragma once

#include "Framework/SceneOwner.h"
#include "ModelManager/things/ContentKinds.h"

class ZQIconNode;
namespace general {
class generalinfo;
}

// A row of the InventoryListView, 600 x 140 points. It shows one of the player's things with a button to pick it. Each
// kind of thing has its own scene file. If the thing doesn't exist, the row stays blank.
class SelectCell : public SceneCell {
public:
    using SceneCell::init;
    bool init(const std::string& file);

    // The callback gets the thing's id in the design tables, even if the row was filled by `gridId` or `skillIndex`.
    void setSelectCallFunc(const engine::Callback<void(int id)>& picked) { m_picked = picked; }

    void setGeneraldate(int generalId);
    void setSouldate(int generalId);
    void setItem(int gridId);
    void setFragment(int gridId);
    void setPresentInfo(int giftId);
    void setEquipment(int gridId);
    void setSkilldata(int skillIndex);

private:
    bool showIf(bool known);
    void showIcon(_eIconTypeIndex kind, int id, int count = 0, int level = 0);
    void showIdentity(const general::generalinfo& info);
    void showStack(_eIconTypeIndex kind, int gridId);
    void showName(const std::string& name, float width);
    void showDescription(const std::string& text);

    ZQIconNode* m_icon = nullptr;
    int m_id = -1;
    engine::Callback<void(int)> m_picked;
};
