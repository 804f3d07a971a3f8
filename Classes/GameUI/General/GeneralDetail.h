#pragma once

#include "Framework/Screen.h"
#include "Framework/TabStrip.h"
#include "GameUI/common/GeneralActions.h"
#include "ModelManager/BagCell.h"
#include "ModelManager/FeatureIds.h"
#include "ModelManager/formation/FormationSeat.h"

class PopGeneralDialog;

// The details of a general or the general's souls, on four pages that GeneralPages fills. If the player owns the
// general, buttons lead to the screens that improve it. The screen can also show another player's general, or one that
// nobody owns. The GeneralManager opens it.
class GeneralDetail : public Screen {
public:
    bool init() override;
    void refresh() override;

    using Screen::setTag;
    void setTag(generalDetailTab tab) { m_tabs.open(tab); } // has the same effect as a tap on the tab

private:
    ZQCCBNode& page(generalDetailTab tab) const { return *m_pages[tab]; }
    bool isOwn() const; // whether the general on display belongs to the player
    bool isGuided() const;
    bool addPages();
    void bindAttributes();
    void onTab(int tab);
    void showPage();

    void offerActions(ZQCCBNode& page);
    ZQCCBNode& offer(ZQCCBNode& page, const char* holder, bool offered, STR_CONST caption,
        const Handler::OnPress& action, ButtonLook look = ButtonLook::Jade);
    void offerElementHelp();
    bool hasFatesBadge() const;
    void showBadges();
    void speak();

    void choose() const;
    void cultivate(FeatureId feature, unsigned viewId);
    void onPractise();
    void onChangeGeneral();
    void onAddXianyuan();
    void onSkill(BAGCELL_TYPE which);
    void onClose();

    // What the screen shows. Even for souls, `general` is the general's id here, not a position in the list of souls.
    // It's -1 if the player no longer has the souls.
    GeneralDetailData m_shown;
    TGeneralDetailShowData m_showData;
    FormationSeat m_seat; // the general's place in the formation, if the screen has opened from there
    TabStrip m_tabs;
    std::array<ZQCCBNode*, 4> m_pages {}; // nodes of this scene
    PopGeneralDialog* m_bubble = nullptr; // a node of this scene
};
