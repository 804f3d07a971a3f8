#include "ModelManager/adventures/LueduoManager.h"

#include "Framework/CGame.h"
#include "Framework/ViewIds.h"

void LueduoManager::showSkillFragOriginDataViewByFullID(uint16_t id, int count)
{
    m_shownFragment = { id >> 3, id & 7, count };
    CGame::Instance()->ShowPopup(kFragmentView);
}
