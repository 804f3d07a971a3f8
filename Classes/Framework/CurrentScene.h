#pragma once

#include "Framework/ZQSceneManager.h"

// The current scene, or null before the first one. A shorthand that only the .cpp files of this folder use.
inline ZQScene* scene()
{
    return ZQSceneManager::Shared()->CurrScene();
}
