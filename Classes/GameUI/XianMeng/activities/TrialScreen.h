#pragma once

#include "GameUI/common/CCBCommonView.h"
#include "ModelManager/league/XMBossManager.h"

inline constexpr float kTrialPollSeconds = 10;

// The base of the trial's three screens: the back button, the countdown, the guards and the progress bars.
class TrialScreen : public CCBCommonView, public TrialListener {
public:
    void trialInfoCame() override;
    void onEnter() override;
    void onExit() override;

protected:
    enum Gauge { kCalm, kWarm, kHot }; // the colour of the progress bar

    static XMBossManager* manager() { return XMBossManager::Instance(); }
    static const XMBossManager::Trial& trial() { return manager()->trial(); }

    bool loadTrialScene(const std::string& path, const char* music);
    virtual void showClocks(); // called every second

    void showEffects(); // lists the effects of all guards, one on each line
    ZQCCBNode& showGauge(const std::string& holder, Gauge look, double percent);
    static void showFigure(ZQCCBNode& file, const CProto::TrialGuardInfo& guard);
    // The effect's name and level; empty if the guard has no effect.
    static std::string effectTitle(const CProto::TrialGuardInfo& guard);

    bool m_hidesButtonBar = false;

private:
    void updateTime(float);
    void showButtonBar(bool shown);

    bool m_isRunning = false; // whether the countdown was still running at the last update
    float m_pace = 1; // the seconds between updates
};
