/*
 * Creates the shared SysMsgManager when Instance is first called.
 */
#include "ModelManager/SysMsgManager.h"

SysMsgManager* SysMsgManager::Instance()
{
    static SysMsgManager manager;
    return &manager;
}
