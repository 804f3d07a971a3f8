#pragma once

#include "engine/base/object.h"

class ZQScene;

// Owns the current scene. To open screens, use CGame.
class ZQSceneManager {
public:
    static ZQSceneManager* Shared();

    // The current scene, or null before the first one. After a change of scenes, this is already the new one, although
    // it appears only in the next frame.
    ZQScene* CurrScene() const;
    int CurrSceneID() const; // 0 if there's no scene
    bool hasScene() const { return m_current.get() != nullptr; }

    // Replaces the scene with another one and opens its first view. The old scene's resources are freed first. If
    // there's no such view, the old scene stays.
    void ChangeScene(int sceneId, unsigned viewId);

private:
    engine::Ref<ZQScene> m_current;
};
