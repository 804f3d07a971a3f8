/*
 * Fills a general's portrait with the level from before the gain, starts the experience bar
 * rolling and switches to the new level when the bar reports the level-up.
 */
#include "GameUI/Battle/GeneralItem.h"

#include "Base/AudioManager.h"
#include "GameUI/Battle/ResultParts.h"
#include "GameUI/common/Marks.h"
#include "ModelManager/generals/GeneralManager.h"

bool GeneralItem::init(int generalId, const CProto::LevelUpRelated& progress)
{
    if (!loadScene("publish/Common/UI/pinzhikuang.ccbi"))
        return false;
    if (auto* generals = GeneralManager::Instance(); generals->getGeneralInfoByID(generalId))
        scene()->setSprite("posicon", generals->getFaceFullPath(generalId));
    scene()->setLableTTF("level", levelText(progress.level));
    // With level 9 and 2 levels gained, the label starts at 9, and onLevelUp, which gets no
    // argument, later sets 11.
    m_newLevel = progress.level + progress.levels_gained;
    rollExperience(*scene(), "lvprogress", progress, engine::Callback(this, &GeneralItem::onLevelUp));
    return true;
}

void GeneralItem::onLevelUp()
{
    scene()->setLableTTF("level", levelText(m_newLevel));
    scene()->runAnimationByName("level up");
    scene()->setChildVisible("lvup", true);
    AudioManager::Instance()->PlayEffect("yaoyuesuc");
}
