#pragma once

#include "engine/node/layer.h"
#include "ModelManager/GuideIds.h"
#include "ModelManager/ModelBaseManager.h"

#include <array>
#include <functional>
#include <memory>
#include <vector>

namespace CProto {
struct ZQCMD_NEWBIE_FG_CORRECTIONSC;
struct ZQCMD_NEWBIE_GUIDE_NOFITYSC;
struct ZQCMD_NEWBIE_GUIDE_SYNSC;
}
namespace guide {
class guideinfo;
class guidelist;
}

// Shows one step of a guide above everything else, and passes touches on to nextStep. Created by
// FeatureHooks::showGuideStep.
class GuideOverlay : public engine::Layer {
public:
    virtual void setGuideVisible(bool visible) = 0; // while hidden, it still blocks touches
    virtual void pointAt(engine::Node& button) = 0; // points at the button and follows it, not at the table's place
    // The area of the window where a touch continues the guide; empty: there's none yet.
    virtual engine::Rect opening() const { return {}; }
};

// A screen whose buttons aren't always in the same places. It points the guide's steps at them itself.
class GuidedScreen {
public:
    virtual bool pointGuide(GuideOverlay& step, int guide) = 0; // false: the button isn't there

protected:
    ~GuidedScreen() = default;
};

// Leads new players from step to step. The forced guides, up to kLastForcedGuide, are played one after the other, and
// the server keeps count of them. Each of the others explains one feature, once. Screens report when they come up, and
// the manager decides which step to show there.
class GuideManager : public ModelBaseManager {
public:
    static GuideManager* Instance();

    // The screen `viewId` has come up. Some screens ask for a certain step; 0: the next one.
    void onViewChange(unsigned from, unsigned viewId, int step = 0);
    void nextStep(bool anywhere); // after a touch; `anywhere`: the step doesn't point at a button
    // Screens may start a guide themselves: getGuideData(guide), then showGuide(guide, 1).
    bool isNeedShowGuide(int guide, bool onlyNewFeature) const;
    const std::vector<const guide::guideinfo*>& getGuideData(int guide); // also sets the steps that showGuide uses
    void showGuide(int guide, int step);
    void changeViewByGuideProgress(); // opens the screen where the next forced guide begins
    void leadTo(unsigned viewId); // opens the screen on which the guide goes on, even if it's open already
    // Opens a screen only to go on from there with `goOn`. No guide is shown on it, since that would cover what `goOn`
    // opens.
    void passThrough(unsigned viewId, const std::function<void()>& goOn);

    int showId() const { return m_guide; } // the running guide; 0: none
    int showStep() const { return m_step; } // the running guide's step, from 1
    int ForceGuideProgress() const { return m_progress; } // the next forced guide, or one more than the last
    bool isGuideShow() const { return m_showing; } // a step is on screen
    bool IsCloseEnable() const; // whether the back key may close things
    void setGuideVisible(bool visible);
    void removeGuideLayer();
    void leaveForcedStep(); // the step's screen has closed, or the player can't do what the step asks for

    void handleGuideStateData(const CProto::ZQCMD_NEWBIE_GUIDE_SYNSC& state);
    void handleGuideNotify(const CProto::ZQCMD_NEWBIE_GUIDE_NOFITYSC& notice);
    void forceGuideProgressSync(const CProto::ZQCMD_NEWBIE_FG_CORRECTIONSC& correction);

    int saveLocalData() override { return 0; }
    int readLocalData() override;
    void ReleaseData() override;

private:
    struct Choice {
        int guide = 0, step = 0;
    };

    GuideManager();
    ~GuideManager() override;
    Choice forcedChoice(unsigned view, int next) const;
    Choice individualChoice(unsigned view, int next) const;
    void advance(int next, bool anywhere);
    void finish();
    void pointOn(unsigned viewId);
    void finishUnlessItGoesOn();
    void giveUp();
    void reportGuide();
    void allowBackKey();
    void blockBackKey(bool block);

    std::array<bool, kGuidesEnd> m_done {};
    int m_guide = 0, m_step = 0; // 0: none; steps count from 1
    unsigned m_shownOn = 0; // the screen that has asked for step m_step
    int m_progress = 1;
    bool m_showing = false;
    bool m_passing = false;
    bool m_blocksBackKey = false;
    std::array<bool, kGuidesEnd> m_called {}; // by guide: the server has asked for it
    std::unique_ptr<guide::guidelist> m_table;
    std::vector<const guide::guideinfo*> m_steps; // of the running guide, rows of the table
    engine::WeakRef<GuideOverlay> m_overlay;
};
