#pragma once

#include "GameUI/Cultivation/CultivationView.h"
#include "ModelManager/ListManager.h"

// Adds a fate to a general: a bond with a card, another general or a piece of equipment. There are three strengths of
// fates. The YuanManager keeps the player's choices, even after this screen is closed, and opens the YuanResultView.
class GeneralYuanView : public CultivationView {
public:
    bool init() override;
    void refresh() override;
    void onExit() override;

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
    float m_itemNameX = 0; // the original x of the item's name in a slot's file
};
