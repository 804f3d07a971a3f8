#pragma once

#include "engine/base/object.h"

class ZQScene;

// Owns the current scene. To open screens use CGame.
class ZQSceneManager {
public:
    static ZQSceneManager* Shared();

    ZQScene* CurrScene() const; // null before the first; on stage from the next frame on
    int CurrSceneID() const; // 0: none
    bool hasScene() const { return m_current.get() != nullptr; }

    // Builds another scene with its first view. What the old one held is released first. Without such a view the old
    // one stays.
    void ChangeScene(int sceneId, unsigned viewId);

private:
    engine::Ref<ZQScene> m_current;
};
