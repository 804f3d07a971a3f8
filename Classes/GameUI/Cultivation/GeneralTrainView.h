#pragma once

#include "GameUI/Cultivation/CultivationView.h"
#include "ModelManager/generals/YuanManager.h"

class ZQTipBox;

// Training. The player pays with pills and money. The server then proposes changes to a general's base attributes,
// which the player accepts or rejects.
class GeneralTrainView : public CultivationView, public TrainingListener {
public:
    bool init() override;
    void refresh() override;
    void showRET() override;
    void showAttributes() override;

private:
    static constexpr Portrait kPortrait { "generalModelNode", "general_name", "general_level", "practice_node",
        "practice_level", "pos_practise" };

    void showPrices();
    void showPills();
    void initAttrs();
    void showResultPanel(bool show);

    void chooseWay(TRAINING_TYPE way);
    void train(int times);
    void decide(bool keep);
    void onClickInfoBtn();
    void onClickInfoBtnUp();

    // The general's attributes when the screen opened, plus the changes that the player has accepted since.
    std::array<int64_t, kAttributeLabels.size()> m_attributes {};
    engine::WeakRef<ZQTipBox> m_rules;
};
