#pragma once

#include "Framework/SceneOwner.h"
#include "GameUI/common/GeneralActions.h"

namespace general {
class generalinfo;
}

// A row, 606 x 140, that shows one of the player's generals or his souls. Its face opens the detail; what its buttons
// do depends on the list:
//
//     kDetailFromList         train and practise; with souls, summon or practise
//     kDetailFromFormation    put him in the place that is being changed
//     kDetailFromSelection    report him to the ListManager
//
// A list passes its kind with every row, since each detail that opens above it changes the GeneralManager's value.
class GeneralCell : public SceneCell {
public:
    bool init() override;

    void setGeneralInfo(int generalId, eGeneralDetailFrom list);
    void setYuanInfo(int soulPosition, eGeneralDetailFrom list); // from then on it follows that general's souls
    void reload(); // as it does by itself when the generals are pushed
    void updateNoticeTag();
    void unHighlight();

private:
    void showIdentity(const general::generalinfo& info);
    void showGeneral();
    void showAssistSkill(int skillId);
    void showSouls();
    void offer(STR_CONST caption, const Handler::OnPress& action, bool visible, ButtonLook look = ButtonLook::Gold);

    void onShowGeneral();
    void onTrainGeneral();
    void onXiulianGeneral();
    void onChangeGeneral();
    void onCommonList();

    int m_generalId = -1;
    generalDetailType m_type = kDetailOfGeneral;
    eGeneralDetailFrom m_list = kDetailFromList;
    engine::WeakRef<ZQCCBNode> m_train, m_action;
};
