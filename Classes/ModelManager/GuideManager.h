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
    // Points at this button, and follows it if it moves. This replaces the position that the guides' table has for the
    // step.
    virtual void pointAt(engine::Node& button) = 0;
    // The area of the window where a touch continues the guide. Empty if there's none yet.
    virtual engine::Rect opening() const { return {}; }
};

// A screen whose buttons can change their positions. It tells the guide's overlay which button to point at.
class GuidedScreen {
public:
    virtual bool pointGuide(GuideOverlay& step, int guide) = 0; // returns false if the button isn't there

protected:
    ~GuidedScreen() = default;
};

// Leads new players from step to step. The forced guides, up to kLastForcedGuide, are played one after the other, and
// the server stores the player's progress. Each of the other guides explains one feature, and is shown once. Screens
// report when they open, and the manager decides which step to show there.
class GuideManager : public ModelBaseManager {
public:
    static GuideManager* Instance();

    // Called when the screen `viewId` has opened. `step` is the step that the screen asks for, or 0 for the next one.
    void onViewChange(unsigned from, unsigned viewId, int step = 0);
    void nextStep(bool anywhere); // called after a touch; `anywhere` is true if the step doesn't point at a button
    // Screens may start a guide themselves: getGuideData(guide), then showGuide(guide, 1).
    bool isNeedShowGuide(int guide, bool onlyNewFeature) const;
    const std::vector<const guide::guideinfo*>& getGuideData(int guide); // call this before showGuide
    void showGuide(int guide, int step);
    void changeViewByGuideProgress(); // opens the screen where the next forced guide begins
    // Opens the screen on which the guide continues; works even if the screen is open already.
    void leadTo(unsigned viewId);
    // Opens a screen, then calls `goOn` to open another one from there. No guide is shown on the first screen, because
    // the guide would cover the second one.
    void passThrough(unsigned viewId, const std::function<void()>& goOn);

    int showId() const { return m_guide; } // the running guide; 0 if there's none
    int showStep() const { return m_step; } // the current step of the running guide, counted from 1
    int ForceGuideProgress() const { return m_progress; } // the next forced guide; kLastForcedGuide + 1 if all are done
    bool isGuideShow() const { return m_overlay; } // true while a step is on screen
    bool IsCloseEnable() const; // whether the back key may close screens
    void setGuideVisible(bool visible);
    void removeGuideLayer();
    // Hides the current step of a forced guide. Called when the screen of that step has closed, or when the
    // player can't do what the step asks for.
    void leaveForcedStep();

    void handleGuideStateData(const CProto::ZQCMD_NEWBIE_GUIDE_SYNSC& sync);
    void handleGuideNotify(const CProto::ZQCMD_NEWBIE_GUIDE_NOFITYSC& notice);
    void forceGuideProgressSync(const CProto::ZQCMD_NEWBIE_FG_CORRECTIONSC& correction);

    int saveLocalData() override { return 0; }
    int readLocalData() override;
    void ReleaseData() override;

private:
    // What the client knows about a guide that explains a feature. The forced guides have only m_progress.
    enum class State {
        Unseen,
        Called, // the server has asked the client to start the guide
        Finished, // the player has seen it, but the server hasn't confirmed that yet
        Seen,
    };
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

    std::array<State, kGuidesEnd> m_states {};
    int m_guide = 0, m_step = 0; // 0 if no guide is running; steps count from 1
    unsigned m_shownOn = 0; // the screen on which step m_step was shown
    bool m_touched = false; // whether the player has touched what step m_step points at
    int m_progress = 1;
    bool m_passing = false;
    bool m_blocksBackKey = false;
    std::unique_ptr<guide::guidelist> m_table;
    std::vector<const guide::guideinfo*> m_steps; // the running guide's steps, which are rows of m_table
    engine::WeakRef<GuideOverlay> m_overlay;
};
