#pragma once

#include "GameUI/Cultivation/CultivationView.h"
#include "ModelManager/ListManager.h"

// Adds a fate to a general. A fate is a bond with another general or with a piece of equipment, and the player chooses
// one of three strengths. The YuanManager keeps the player's choices, even after this screen is closed, and opens the
// YuanResultView.
class GeneralYuanView : public CultivationView {
public:
    bool init() override;
    void refresh() override;

private:
    static constexpr Portrait kPortrait { "generalModelNode", "general_name", "general_level", "practiceLvNode",
        "practice_level", "LeftPinjiNode" };

    void onClickSelectBtn();
    void callbackForList(LIST_CONTENT_TYPE type, int value);
    void chooseGeneral(int id);
    void chooseEquipment(int row);
    void nameCard(const char* font, const std::string& name, int rating);
    void showFate(int slot);
    void onClickCardBtn(int slot);
    void onClickCancelBtn();

    std::array<ZQCCBNode*, 3> m_slots {}; // nodes of this scene
    float m_itemNameX = 0; // the x that the scene file gives to the node "item_name", before the code moves it
};
