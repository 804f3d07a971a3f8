#pragma once

#include "Framework/ZQSceneManager.h"

// Shorthand for the .cpp files of this folder. Null before the first scene.
inline ZQScene* scene()
{
    return ZQSceneManager::Shared()->CurrScene();
}
