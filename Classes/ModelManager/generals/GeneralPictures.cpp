// The part of GeneralManager that returns the paths of pictures.

#include "engine/draw/sprite.h"
#include "Model/general.datalist.pb.h"
#include "Model/general.pb.h"
#include "ModelManager/Elements.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/Pictures.h"

// The id -1 has a picture of its own, so it is tested before the table is searched. Any other id
// without a row in the table gets the general fallback face instead of an empty string, which the
// model, mask and speedbar functions below return.
std::string GeneralManager::getFaceFullPath(int id) const
{
    if (id == -1)
        return Pictures::kHeroineFace;
    auto* info = getGeneralInfoByID(id);
    return info ? Pictures::card(info->faceid()) : Pictures::kHeroFace;
}

std::string GeneralManager::getModelFullPath(int id) const
{
    auto* info = getGeneralInfoByID(id);
    return info ? Pictures::card(info->model_res()) : "";
}

// The mask shares the model's resource name with "_m" added: a model "abc" has the mask "abc_m".
std::string GeneralManager::getModelMaskFullPath(int id) const
{
    auto* info = getGeneralInfoByID(id);
    return info ? Pictures::card(info->model_res() + "_m") : "";
}

std::string GeneralManager::getSpeedbarHeadFullPath(int id) const
{
    auto* info = getGeneralInfoByID(id);
    return info ? Pictures::card(info->speedbar_head()) : "";
}

// Turns the practice level into a stage from 0 to 2, which `pedestal` uses as an index into
// kStages. Levels 2 and 3 give 1, and levels from 4 up give 2. A general of class 3 or lower, or
// one whom the player doesn't own, stays at 0.
int GeneralManager::getGeneralPracticeForBottom(int generalId) const
{
    auto* info = getGeneralInfoByID(generalId);
    auto* own = getGeneralDataByID(generalId);
    if (!info || !own || info->class_() <= 3)
        return 0;
    return own->practice_level() > 3 ? 2 : own->practice_level() > 1 ? 1 : 0;
}

// The suffix joins the stage and the crack: stage 1 with crack "2" gives "_22", and stage 0 gives
// just "2". kStages needs an entry for each value that getGeneralPracticeForBottom can return.
std::string GeneralManager::pedestal(int id, const std::string& crack) const
{
    static constexpr const char* kStages[] = { "", "_2", "_3" };
    auto* info = getGeneralInfoByID(id);
    return info ? Pictures::pedestal(info->class_(), kStages[getGeneralPracticeForBottom(id)] + crack) : "";
}

std::string GeneralManager::getBottomFullPath(int id) const
{
    return pedestal(id, "");
}

std::string GeneralManager::getBottomLieFullPath(int id, int crack) const
{
    return pedestal(id, std::to_string(crack));
}

std::string GeneralManager::getBottomIconFullPath(int id) const
{
    auto* info = getGeneralInfoByID(id);
    return info ? Elements::pedestalIcon(info->element()) : "";
}

engine::Sprite* GeneralManager::getFaceSprite(int id) const
{
    return engine::Sprite::create(getFaceFullPath(id));
}

engine::Sprite* GeneralManager::getModelSprite(int id) const
{
    return engine::Sprite::create(getModelFullPath(id));
}

std::string GeneralManager::getGeneralDefaultImgFullPath()
{
    return Pictures::card("renwujianying");
}

std::string GeneralManager::getTxDefaultkuangFullPath()
{
    return "kk_touxiang.png";
}
