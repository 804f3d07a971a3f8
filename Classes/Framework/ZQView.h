#pragma once

#include "engine/node/layer.h"

#include <string>

// What a scene knows of its screens and popups: their number, their music, the layer that dims the rest, and the back
// key. They derive from Screen, add themselves to the ViewRegistry, and are opened by their number through CGame.
class ZQView : public engine::Layer {
public:
    bool init() override;

    virtual void refresh() { } // shows the managers' state; idempotent
    virtual void onForGround() { } // on top again: a popup above it has closed, or the app is back in the foreground
    virtual void enterBackground() { } // the app goes to the background while this view is on top, in the game
    // Called on the top view for every pause of the app, even before the player is in the game and during the guide.
    virtual void appPaused() { }
    virtual void appResumed() { }
    virtual void effectCallBackFunc() { } // the highlight effect that was shown for this view has ended
    virtual engine::Point getTickerPosition() const; // where top tips run while this view is on stage

    unsigned viewID() const { return m_viewId; }
    void SetViewID(unsigned viewId) { m_viewId = viewId; }
    const std::string& music() const { return m_music; }
    bool isPopup() const { return m_popup; }
    void setPopup(bool popup) { m_popup = popup; }

    void showMaskLayer(bool show); // dims what is behind
    void showBlurLayer(bool show); // shows what is behind as through frosted glass

    void onEnter() override;
    // A main view goes back to the home screen, or asks whether to leave the game; a popup closes.
    void keyBackClicked() override;
    virtual bool stepBack() { return false; } // called first on a main view: closes what it has opened within itself
    bool ccTouchBegan(engine::Touch* touch) override; // claims touches that land on the view

protected:
    // All views on stage are notified of the back key, front first. A view calls this before it acts on the key: it's
    // true once for each press.
    static bool takeBackKey();

    std::string m_music; // played while the view is open; empty: the old music goes on. Set it in `init`

private:
    unsigned m_viewId = 0;
    bool m_popup = false;
};

inline constexpr int kMaskLayerTag = 1134, kBlurLayerTag = 1135; // children of every view
