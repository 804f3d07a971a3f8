#pragma once

#include "GameUI/common/CCBCommonView.h"
#include "ModelManager/league/XMBossManager.h"
#include "ModelManager/PassedSeconds.h"

// What the trial's three screens share: the way back, the clock, and how guards and gauges are shown.
class TrialScreen : public CCBCommonView, public TrialListener {
public:
    void trialInfoCame() override;
    void onEnter() override;
    void onExit() override;

protected:
    enum Gauge { kCalm, kWarm, kHot }; // its colour

    static XMBossManager* manager() { return XMBossManager::Instance(); }
    static const XMBossManager::Trial& trial() { return manager()->trial(); }

    bool loadTrialScene(const std::string& path, const char* music);
    virtual void showClocks(); // every second

    void showEffects(); // the effects of all guards, a line each
    ZQCCBNode& showGauge(const std::string& holder, Gauge look, double percent);
    static void showFigure(ZQCCBNode& file, const CProto::TrialGuardInfo& guard);
    static std::string effectTitle(const CProto::TrialGuardInfo& guard); // with its level; empty: it has no effect

    bool m_hidesButtonBar = false;

private:
    void updateTime(float);
    void showButtonBar(bool shown);

    PassedSeconds m_passed;
};
