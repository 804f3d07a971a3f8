#pragma once

#include "Framework/SceneOwner.h"
#include "GameUI/common/GeneralActions.h"
#include "ModelManager/formation/FormationSeat.h"

namespace general {
class generalinfo;
}

// A row that shows one of the player's generals or a general's souls, 606 x 140 points. A tap on the portrait opens the
// details. The buttons depend on the kind of list:
//
//     kDetailFromList         train or practise the general; for souls, summon or practise their general
//     kDetailFromFormation    put the general into that place in the formation
//     kDetailFromSelection    pass the general to the ListManager
//
// The kind is an argument of the functions below. The GeneralManager stores a kind, too, but overwrites it whenever a
// general's details open above the list.
class GeneralCell : public SceneCell {
public:
    bool init() override;

    // `seat` is the place in the formation for which the player picks a general.
    void setGeneralInfo(int generalId, eGeneralDetailFrom list, FormationSeat seat = {});
    // Shows the souls at this position of the GeneralManager's list. If they move to another position later, the row
    // keeps showing them.
    void setYuanInfo(int soulPosition, eGeneralDetailFrom list);
    void reload(); // also called automatically when the server has sent new data about the generals
    void unHighlight();

private:
    void updateNoticeTag();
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
    FormationSeat m_seat;
    engine::WeakRef<ZQCCBNode> m_train, m_action;
};
