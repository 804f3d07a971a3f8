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

// Shows one step of a guide above everything else, and passes touches on to nextStep. FeatureAnswers::showGuideStep
// makes one.
class GuideOverlay : public engine::Layer {
public:
    virtual void setGuideVisible(bool visible) = 0; // hidden, it still keeps touches off
    virtual void pointAt(engine::Node& button) = 0; // and follow it, instead of where its table says
    virtual engine::Rect opening() const { return {}; } // where a touch leads on, in the window; empty: nowhere yet
};

// A screen whose buttons don't always stand in the same places. It gets a step that was made for it.
class GuidedScreen {
public:
    virtual bool pointGuide(GuideOverlay& step, int guide) = 0; // false: the button isn't there

protected:
    ~GuidedScreen() = default;
};

// Leads new players from step to step. The forced guides, up to kLastForcedGuide, are played one after the other, and
// the server counts them; the others each explain a feature once. Screens tell when they come up, and the manager knows
// what belongs there.
class GuideManager : public ModelBaseManager {
public:
    static GuideManager* Instance();

    // `viewId` is on stage. Some screens ask for a certain step; 0: the next one.
    void onViewChange(unsigned from, unsigned viewId, int step = 0);
    void nextStep(bool anywhere); // after a touch: anywhere, or on what the step points at
    // Screens may start a guide themselves: getGuideData(guide), then showGuide(guide, 1).
    bool isNeedShowGuide(int guide, bool onlyNewFeature) const;
    const std::vector<const guide::guideinfo*>& getGuideData(int guide); // takes up the guide's steps
    void showGuide(int guide, int step);
    void changeViewByGuideProgress(); // to where the forced guide that is next begins
    void leadTo(unsigned viewId); // the guide goes on at that screen, also when it's open already
    // Whoever only passes that screen is shown no guide there; it would speak over what `goOn` opens.
    void passThrough(unsigned viewId, const std::function<void()>& goOn);

    int showId() const { return m_guide; } // the running guide; 0: none
    int showStep() const { return m_step; } // its step, from 1
    int ForceGuideProgress() const { return m_progress; } // the forced guide that is next, or one more than the last
    bool isGuideShow() const { return m_showing; } // a step is on screen
    bool IsCloseEnable() const; // whether the back key may close things
    void setGuideVisible(bool visible);
    void removeGuideLayer();
    void leaveForcedStep(); // its screen has gone, or what it wants can't be done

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
    int m_guide = 0, m_step = 0; // from 1
    unsigned m_shownOn = 0; // the screen that has asked for that step
    int m_progress = 1;
    bool m_showing = false;
    bool m_passing = false;
    bool m_blocksBackKey = false;
    std::array<bool, kGuidesEnd> m_called {}; // the server has asked for it
    std::unique_ptr<guide::guidelist> m_table;
    std::vector<const guide::guideinfo*> m_steps; // of the running guide, rows of the table
    engine::WeakRef<GuideOverlay> m_overlay;
};
