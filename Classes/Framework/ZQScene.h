#pragma once

#include "engine/node/layer.h"

#include <functional>

class ZQView;

// A bar of the game scene: the row of buttons at the bottom, or the player's values at the top.
class SceneBar : public engine::Layer {
public:
    virtual void enableButtons(bool enable) { }
};

// A scene with its main view and the popups above it. Only the top popup takes touches, and what is behind it is
// dimmed. The layers from back to front: main view, bars, popups, guide, waiting layer, running text. Modal dialogs are
// in front of all.
class ZQScene : public engine::Scene {
public:
    static ZQScene* create(int sceneId) { return engine::make<ZQScene>(sceneId); }
    bool init(int sceneId);
    int SceneID() const { return m_sceneId; }

    bool ChangeView(unsigned viewId); // if there's no such screen, returns false and keeps the old one
    ZQView* ShowPopup(unsigned viewId, bool blur);
    void ClosePopup(unsigned viewId); // closes the oldest popup with that id; 0 closes the top one
    void closePopup(ZQView& popup);
    void PopToRootView(); // closes all popups
    // Closes all popups, then changes the view, without calling the old view's `onForGround`.
    void PopToView(unsigned viewId);
    ZQView* TopView() const; // the top popup, or the main view if no popup is open; null if there's neither
    ZQView* GetViewByID(unsigned viewId) const; // looks through the popups first, from the oldest to the newest

    // Asks whether to leave the game. Does nothing while the game waits for the server or another dialog is open.
    void showExitDialog();
    // Shows a modal dialog. It replaces an open one, even the exit dialog.
    void showModal(engine::Node* dialog);
    void closeModal();

    engine::Layer* getNetWaitingLayer() const { return m_waiting; }
    engine::Layer* getGuideLayer() const { return m_guide; }
    engine::Layer* getTickerLayer() const { return m_tickers; }

    // Sets the functions that create the game scene's bars. The home screen's feature calls this.
    static void setBars(std::function<SceneBar*()> makeButtonBar, std::function<SceneBar*()> makeTopBar);
    void enableButtonBar(bool enable);
    void setVisibleButtonBar(bool visible);

    void removeChild(engine::Node* child, bool cleanup = true) override;
    void onEnter() override;
    void onExit() override;
    void visit() override;

private:
    ZQView* mainView() const;
    ZQView* topPopup() const;
    void updateTouch();
    void popupClosed();

    int m_sceneId = 0;
    engine::WeakRef<engine::Node> m_front; // the dialog or view that the player can touch
    // Descendants of this scene.
    engine::Layer* m_views = nullptr;
    engine::Layer* m_bars = nullptr;
    engine::Layer* m_popups = nullptr;
    engine::Layer* m_guide = nullptr;
    engine::Layer* m_waiting = nullptr;
    engine::Layer* m_tickers = nullptr;
    SceneBar* m_buttonBar = nullptr;
    SceneBar* m_topBar = nullptr;
};
