/*
 * Supplies the grade's word, the music and the label, bar and item updates that the screens after
 * a battle share. The functions keep no state: what they show comes from their arguments or is
 * read afresh from the managers. Those that animate only start an action and return, so a caller
 * learns of a level-up through the callback of rollExperience.
 */
#include "GameUI/Battle/ResultParts.h"

#include "Base/TextIds.h"
#include "Extensions/ZQCCBNode.h"
#include "Extensions/ZQNumberTo.h"
#include "GameUI/common/ExpBar.h"
#include "GameUI/common/ResultDropItem.h"
#include "ModelManager/Character.h"
#include "ModelManager/GlobalManager.h"

using namespace engine;
using CProto::eBattleType;

static constexpr float kRollSeconds = 0.5f;

std::string gradeWord(int resultFlag)
{
    constexpr std::pair<int, int> kWords[] = { { 3, kTextSuperb }, { 2, kTextGreat }, { 1, kTextGood },
        { -1, kTextAlmost }, { -2, kTextDefeat }, { -3, kTextRouted } };
    // The table has no entry for 0 or for flags beyond 3 and -3, so those end in the empty string
    // below.
    for (auto [flag, text] : kWords)
        if (flag == resultFlag)
            return StringManager::GetString(STR_CONST(text));
    return {};
}

const char* resultMusic()
{
    auto type = ResultManager::Instance()->getBattleType();
    bool inTower = type == eBattleType::tower || type == eBattleType::otherTower || type == eBattleType::towerSweep;
    return inTower ? "vermoskawaibu" : "zhujiemian";
}

void showMemberBonus(ZQCCBNode& file, const std::string& silverLabel)
{
    const bool shown = ResultManager::Instance()->needShowVipAdd();
    file.setChildVisible("grp_hy", shown);
    // The colour is set in both cases, so a label that was green turns yellow again without a
    // bonus.
    file.setLableTTFColor(silverLabel, shown ? Color { 0, 255, 0 } : Color { 255, 255, 0 });
    if (!shown)
        return;
    const bool super = Character::Instance()->getSuperHuiyuan();
    auto* values = GlobalManager::Instance();
    file.setLableBMFont("huiyuanName", format("%s:", StringManager::GetString(super ? kTextSuperMember : kTextMember)));
    file.setSpriteFrame("huiyuanIcon", format("publish/Common/UI/vip.plist#%s_icon.png", super ? "cjhy" : "ozhy"));
    file.setLableTTF(
        "hy_add", format("+%d%%", super ? values->getSuperHuiyuanSilverAdd() : values->getHuiyuanSilverAdd()));
}

void rollNumber(ZQCCBNode& file, const std::string& label, int to)
{
    file.with<Node>(label, [to](Node& number) { number.runAction(ZQNumberTo::create(kRollSeconds, to)); });
}

void rollExperience(
    ZQCCBNode& file, const std::string& bar, const CProto::LevelUpRelated& progress, const Callback<void()>& onLevelUp)
{
    file.setProgress(bar, progress.exp_from);
    file.with<Node>(bar, [&](Node& node) {
        node.runAction(
            ExpBar::roll({ progress.exp_from, progress.exp_to, progress.levels_gained != 0 }, kRollSeconds, onLevelUp));
    });
}

bool showDrop(ResultDropItem* icon, const CProto::DropItem* drop)
{
    // setItemBaseInfo runs only once both pointers are known to be set, so a caller may pass a
    // lookup's result unchecked.
    if (!icon || !drop || !icon->setItemBaseInfo(drop->id, drop->kind))
        return false;
    // A count of 0 or less is shown as 1.
    icon->setNum(std::max<int>(drop->count, 1));
    return true;
}
