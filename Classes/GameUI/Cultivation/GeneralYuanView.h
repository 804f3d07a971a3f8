#pragma once

#include "GameUI/Cultivation/CultivationView.h"
#include "ModelManager/ListManager.h"

// Ties a general's fate to a card, another general or a piece of equipment, in one of three strengths. It's a main
// view; the YuanManager keeps the choices, also for the next visit, and opens the YuanResultView.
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

    std::array<ZQCCBNode*, 3> m_slots {}; // nodes of the scene
    float m_itemNameX = 0; // where a slot's file has the item's name
};
