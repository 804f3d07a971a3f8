#pragma once

#include "Framework/Screen.h"
#include "Framework/TabStrip.h"
#include "ModelManager/league/XianMengDPManager.h"

// The members of the player's league and, for its leader and elders, those who have applied. Both lists are
// forgotten when it closes.
class XianMeng_MemberListView : public Screen, public LeagueMembersListener {
public:
    bool init() override;
    void refresh() override; // the counts, and the tab that the player's post allows
    void onEnter() override;
    void onExit() override;

    void reloadMemberListData() override;
    void reloadApplyListData() override;
    void notifyMemberOptRet(CProto::eLeagueMemberOptType done) override;
    void notifyApplicantOptRet(CProto::eLeagueApplyOptType done) override;

private:
    enum { kMembersTab, kApplicantsTab };

    void showMember(SceneCell& row, int index);
    void showApplicant(SceneCell& row, int index);
    void onTab(int tab);
    void onLeagueValuesCame();
    void onAgreeAll();
    void onRefuseAll();
    void returnToRow(const std::string& table, int rows);

    TabStrip m_tabs;
    int m_tab = kMembersTab; // the one that is shown
    CProto::eIdentity m_post = {}; // the player's, as last shown
    int m_row = 0; // the last one that was acted on; 0 is the lowest
};
