#pragma once

#include "Framework/ZQSceneManager.h"

// For the sources of this folder. Null before the first scene.
inline ZQScene* scene()
{
    return ZQSceneManager::Shared()->CurrScene();
}
