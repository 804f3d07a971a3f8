#pragma once

#include "Framework/SceneOwner.h"
#include "ModelManager/things/ContentKinds.h"

class ZQIconNode;
namespace general {
class generalinfo;
}

// A row of the InventoryListView, 600 x 140: one of the player's things, and the button that picks it. Each way of
// filling it needs a scene file of its kind. What the player or the tables lack leaves the row blank.
class SelectCell : public SceneCell {
public:
    using SceneCell::init;
    bool init(const std::string& file);

    // `id` is the thing's id in its table.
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

    ZQIconNode* m_icon = nullptr; // a node of the scene
    int m_id = -1;
    engine::Callback<void(int)> m_picked;
};
