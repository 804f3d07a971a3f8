#pragma once

#include "engine/node/layer.h"

#include <string>

// What a scene needs to know about each screen and popup: its id and music, the layer that dims what is behind it, and
// what the back key does. Screens derive from Screen, not directly from this class.
class ZQView : public engine::Layer {
public:
    bool init() override;

    virtual void refresh() { } // shows the managers' current state; may be called at any time
    virtual void onForGround() { } // called when a popup above this view has closed, or the app is in front again
    // Called if this is the top view when the app goes to the background during the game.
    virtual void enterBackground() { }
    // Called on the top view whenever the app pauses, even before the player has logged in and during the guide.
    virtual void appPaused() { }
    virtual void appResumed() { }
    virtual void effectCallBackFunc() { } // called when a tip that flashed up above this view has ended
    virtual engine::Point getTickerPosition() const; // where tips run along the top while this view is on stage

    unsigned viewID() const { return m_viewId; }
    void SetViewID(unsigned viewId) { m_viewId = viewId; }
    const std::string& music() const { return m_music; }
    bool isPopup() const { return m_popup; }
    void setPopup(bool popup) { m_popup = popup; }

    void showMaskLayer(bool show); // dims what is behind
    void showBlurLayer(bool show); // shows a blurred picture of what is behind

    void onEnter() override;
    // Closes a popup. From a main view, goes back to the home screen, or asks whether to leave the game.
    void keyBackClicked() override;
    // Called when the back key is pressed in a main view. Returns true if the view has closed a part of itself, such as
    // an open list. Otherwise the key leaves the view.
    virtual bool stepBack() { return false; }
    // Called when the back key is pressed in a popup. Closes the popup. Popups that then open another screen override
    // this, and use it for their close button, too.
    virtual void goBack();
    bool ccTouchBegan(engine::Touch* touch) override; // takes touches within the view

protected:
    // A view that handles the back key itself must call this first, and do nothing if the result is false. All views on
    // stage are notified of each press, but only the first call after a press returns true. So only one view reacts.
    static bool takeBackKey();

    std::string m_music; // Played while the view is open. If empty, the previous music goes on. Set it in `init`.

private:
    unsigned m_viewId = 0;
    bool m_popup = false;
};

inline constexpr int kMaskLayerTag = 1134, kBlurLayerTag = 1135; // the tags of two children that every view has
