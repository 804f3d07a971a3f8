#pragma once

#include "GameUI/Cultivation/CultivationView.h"
#include "ModelManager/generals/YuanManager.h"
#include "ModelManager/ListManager.h"

// Teaching: a general receives experience from a second one, the teacher. The player picks the teacher, and chooses
// between normal and special teaching. After each choice, the server sends a preview of the result.
class GeneralTransmitView : public CultivationView, public TransmitListener {
public:
    bool init() override;
    void refresh() override;
    void setPreTransitqueryInfo(int level, const std::string& returned) override;
    void playParticles(bool) override;
    void onExit() override;

private:
    static constexpr Portrait kReceiver { "generalModelNode", "general_name", "general_level", "genlvnode",
        "practice_level", "pos_practise" };
    static constexpr Portrait kGiver { "node_transmit_general", "general_name_02", "general_level_02", "translvnode",
        "practice_level_02", "pos_practise2" };

    void onClickHead();
    void deselectFormerTeacher();
    void excludeUnsuitableTeachers() const;
    void callbackForList(LIST_CONTENT_TYPE, int giver);
    void chooseWay(TRANSMIT_TYPE way);
    void askForPreview();
};
