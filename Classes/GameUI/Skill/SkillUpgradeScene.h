#pragma once

#include "Framework/Screen.h"
#include "ModelManager/skills/SkillUpgrade.h"

struct GrowingSkill;

// Upgrades a skill with up to five materials, and shows a preview of the result. The SkillManager says which skill.
// This screen closes while the player picks materials in the SkillMaterialScene, so the manager keeps the chosen ones.
class SkillUpgradeScene : public Screen {
public:
    bool init() override;
    void refresh() override;

private:
    void showSkillData(const GrowingSkill& skill);
    void showExp(const GrowingSkill& skill);
    void showForecast(const GrowingSkill& skill);
    void showGains(const GrowingSkill& skill);
    void showMaterialData();
    void showMoney();
    void blinkForecast(float);

    bool mayChoose() const;
    void event_upgrade();
    void event_auto();
    void event_showMaterialList();
    void event_close();
    void handleOverCheck();
    void showHightGradWarn(float = 0);
    void send_upgradeEvent();

    void onAnswer();
    void showResult();
    void setBusy(bool busy);

    SkillUpgradeData m_which;
    bool m_busy = false; // from the request until its result has been handled
    struct Shown {
        int level, exp, percent;
    };
    std::optional<Shown> m_bar; // what the experience bar shows now; its next animation starts there
};
