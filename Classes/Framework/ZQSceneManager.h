#pragma once

#include "engine/base/object.h"

class ZQScene;

// Owns the current scene. To open screens, use CGame.
class ZQSceneManager {
public:
    static ZQSceneManager* Shared();

    ZQScene* CurrScene() const; // null before the first scene; a new scene is on stage from the next frame on
    int CurrSceneID() const; // 0 if there's no scene
    bool hasScene() const { return m_current.get() != nullptr; }

    // Replaces the scene with another one and opens its first view. The old scene's resources are freed first. If
    // there's no such view, the old scene stays.
    void ChangeScene(int sceneId, unsigned viewId);

private:
    engine::Ref<ZQScene> m_current;
};
