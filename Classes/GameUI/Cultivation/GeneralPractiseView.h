#pragma once

#include "GameUI/Cultivation/CultivationView.h"
#include "ModelManager/generals/YuanManager.h"

namespace general {
class generaldata;
class generalinfo;
class practicelevelinfo;
}

// A general's practice: the next step of his ladder, or, on the second tab, a new roll of his growth within the step
// that he has. While its data is out of date, its buttons do nothing.
class GeneralPractiseView : public CultivationView, public PractiseListener {
public:
    bool init() override;
    void refresh() override;
    void showCCBResult(bool show) override;
    void onEnter() override;

    static std::string describeBonuses(const general::practicelevelinfo& step); // empty: it has none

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

    int m_practised = 0; // the step that was last requested
    bool m_full = false; // there's no next step
    bool m_atUpperLimit = false; // of his growth
};
