#pragma once

#include "Framework/Screen.h"
#include "Framework/TabStrip.h"
#include "ModelManager/league/XianMengDPManager.h"

// The members of the player's league. Its leader and elders also see the applicants. Both lists are cleared when the
// screen closes.
class XianMeng_MemberListView : public Screen, public LeagueMembersListener {
public:
    bool init() override;
    void refresh() override; // updates the counts, and shows or hides the applicants' tab
    void onEnter() override;
    void onExit() override;
    void onForGround() override { updateFriends(); } // the player may have removed a friend

    void reloadMemberListData() override;
    void reloadApplyListData() override;
    void notifyMemberOptRet(CProto::eLeagueMemberOptType done) override;
    void notifyApplicantOptRet(CProto::eLeagueApplyOptType done) override;

private:
    enum { kMembersTab, kApplicantsTab };

    void showMember(SceneCell& row, int index);
    void showApplicant(SceneCell& row, int index);
    void onTab(int tab);
    void updateFriends(); // shows again which members are friends
    void onLeagueValuesCame();
    void onAgreeAll();
    void onRefuseAll();
    void returnToRow(const std::string& table, int rows);

    TabStrip m_tabs;
    int m_tab = kMembersTab; // the visible tab
    // The player's role in the league, and whether anybody had applied, when the screen was last updated.
    CProto::eIdentity m_post = {};
    bool m_hadApplicants = false;
    int m_row = 0; // the row in which the player last tapped a button; row 0 is at the bottom
};
