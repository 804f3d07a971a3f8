#pragma once

#include "Framework/ZQSceneManager.h"

// The current scene, for the sources of this folder. Null before the first one.
inline ZQScene* scene()
{
    return ZQSceneManager::Shared()->CurrScene();
}
