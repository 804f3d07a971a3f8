#pragma once

#include "GameUI/Cultivation/CultivationView.h"
#include "ModelManager/generals/YuanManager.h"

namespace general {
class generaldata;
class generalinfo;
class practicelevelinfo;
}

// A general's practice. On the first tab, the player pays for the general's next practice level. On the second tab, the
// player pays for a new growth value, which the server draws at random from the range of the present level. The buttons
// do nothing while the general's data is out of date.
class GeneralPractiseView : public CultivationView, public PractiseListener {
public:
    bool init() override;
    void refresh() override;
    void showCCBResult(bool show) override;
    void onEnter() override;

    static std::string describeBonuses(const general::practicelevelinfo& step); // empty if the step has no bonuses

private:
    static constexpr Portrait kPortrait { "generalModelNode", "general_name", "general_level", "practice_node",
        "practice_level", "pos_practise" };

    void bindWhenFresh(const std::string& button, const std::function<void()>& action, int events = kTouchUp);
    void showRebuilding(const general::generalinfo& info, const general::generaldata& own);
    void showNextStep(
        const general::generalinfo& info, const general::generaldata& own, const general::practicelevelinfo& next);
    void showItem(const char* way, const char* group, int itemId, int needed);
    void showTab();

    void practise();
    void selectTab(bool rebuild);
    void onClickFace();
    void onClickQuitBtn();

    int m_practised = 0; // the practice level that was requested last
    bool m_full = false; // there's no next level
    bool m_atUpperLimit = false; // the growth has the highest value that the present practice level allows
};
