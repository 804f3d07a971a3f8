#pragma once

#include "engine/node/layer.h"

#include <functional>

class ZQView;

// A bar at the edge of the game scene: the row of buttons below, or the player's values above.
class SceneBar : public engine::Layer {
public:
    virtual void enableButtons(bool enable) { }
};

// One scene with its main view and the popups above it. Only the top popup takes touches and dims what is behind it.
// Layers from back to front: view, bars, popups, guide, waiting; modal dialogs are in front of all.
class ZQScene : public engine::Scene {
public:
    static ZQScene* create(int sceneId) { return engine::make<ZQScene>(sceneId); }
    bool init(int sceneId);
    int SceneID() const { return m_sceneId; }

    bool ChangeView(unsigned viewId); // false: no such screen, the old one stays
    ZQView* ShowPopup(unsigned viewId, bool blur);
    void ClosePopup(unsigned viewId); // the oldest with that id; 0: the top one
    void closePopup(ZQView& popup); // this very one
    void PopToRootView(); // closes all popups
    void PopToView(unsigned viewId); // the same, then changes the view; the old view isn't notified that it's on top
    ZQView* TopView() const; // the top popup, else the main view, or null
    ZQView* GetViewByID(unsigned viewId) const; // popups first, oldest first

    // Asks whether to leave the game, unless the game waits for the server or another dialog is open.
    void showExitDialog();
    // A scene has one modal dialog at a time, the exit dialog included: a new one replaces it.
    void showModal(engine::Node* dialog);
    void closeModal();

    engine::Layer* getNetWaitingLayer() const { return m_waiting; }
    engine::Layer* getGuideLayer() const { return m_guide; }

    // Sets how the game scene's bars are made; a feature calls it.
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
    // Children of this scene, or of one another.
    engine::Layer* m_views = nullptr;
    engine::Layer* m_bars = nullptr;
    engine::Layer* m_popups = nullptr;
    engine::Layer* m_guide = nullptr;
    engine::Layer* m_waiting = nullptr;
    SceneBar* m_buttonBar = nullptr;
    SceneBar* m_topBar = nullptr;
};
