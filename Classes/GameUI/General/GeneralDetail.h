#pragma once

#include "Framework/Screen.h"
#include "Framework/TabStrip.h"
#include "GameUI/common/GeneralActions.h"
#include "ModelManager/BagCell.h"
#include "ModelManager/FeatureIds.h"

class PopGeneralDialog;

// All about a general or his souls, on four pages. The general is one of the player's own, a plain one from the table,
// or another player's. For the player's own, buttons lead to the screens that cultivate him. The GeneralManager opens
// it; GeneralPages fills the pages.
class GeneralDetail : public Screen {
public:
    bool init() override;
    void refresh() override;

    using Screen::setTag;
    void setTag(generalDetailTab tab) { m_tabs.open(tab); } // as if the player had tapped the tab

private:
    ZQCCBNode& page(generalDetailTab tab) const { return *m_pages[tab]; }
    bool isOwn() const; // the general that is shown is the player's own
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

    GeneralDetailData m_shown; // has the general's id even if his souls are shown; -1: none
    TGeneralDetailShowData m_showData;
    TabStrip m_tabs;
    std::array<ZQCCBNode*, 4> m_pages {}; // nodes of the scene
    PopGeneralDialog* m_bubble = nullptr; // a node of the scene
};
