/*
 * Fills the nodes that show a general or an assist, using values that the caller supplies and
 * general data from the GeneralManager. The node names come from PortraitMembers, so one function
 * serves scene files with different names. Nothing is stored here, so callers must call again when
 * a value changes.
 */
#include "GameUI/BattleArray/Portrait.h"

#include "Base/TextIds.h"
#include "Framework/SceneOwner.h"
#include "GameUI/common/Arrange.h"
#include "GameUI/common/GeneralCard.h"
#include "GameUI/common/Marks.h"
#include "GameUI/common/Tooltip.h"
#include "Model/general.pb.h"
#include "ModelManager/generals/GeneralManager.h"

using namespace engine;

void showPortraitOf(ZQCCBNode& file, const PortraitMembers& members, int id, int practice)
{
    constexpr int kLastShownPractice = 10;
    GeneralCard::show(file, members.card, id < 0 ? GeneralCard::kNobody : id);

    auto* info = GeneralManager::Instance()->getGeneralInfoByID(id);
    // Shows or hides the name together with the plate behind it.
    file.with<Node>(members.name, [=](Node& name) { name.getParent()->setVisible(info); });
    // Without general data, the name and rating are hidden and their old texts stay in the nodes.
    file.setChildVisible(members.ratingGroup, info);
    if (info) {
        showVerticalText(file, members.name, info->name());
        file.setLableTTF(members.rating, info->classlevel());
    }
    // Practice 1 to 10 appears as "+1" to "+10". Other values, such as 0 or 11, give an empty
    // text.
    showOrHide(file, members.practice, practice >= 1 && practice <= kLastShownPractice ? format("+%d", practice) : "");
}

void showLevelOnly(ZQCCBNode& file, const PortraitMembers& members, int level)
{
    file.setLableTTF(members.level, levelText(level));
    file.setProgress(members.expBar, 0);
}

void showAssistBonuses(
    ZQCCBNode& file, std::optional<int> level, int rate, const std::array<int64_t, kBaseAttributes>& bonuses)
{
    // The order must match kAttributeNames and the bonuses, because one index is used for all
    // three.
    constexpr const char* kLabels[] = { "yuanhu_tiplus", "yuanhu_attackplus", "yuanhu_defenceplus", "yuanhu_lingplus",
        "yuanhu_speedplus" };
    const int fromLevel = GeneralManager::Instance()->getAssistAdditionLevel();
    // If assists lend from level 30, level 30 shows the bonuses and level 29 the explanation.
    // Without an assist, both are hidden.
    const bool lends = level && *level >= fromLevel;
    file.setChildVisible("yuanhu_attplusnode", lends);
    file.setChildVisible("yuanhu_desc", level && !lends);
    file.setLableTTF("yuanhu_desc", format(StringManager::GetString(kTextAssistantLendsFrom), fromLevel, rate));
    for (size_t attribute = 0; attribute < bonuses.size(); ++attribute)
        file.setLableTTF(kLabels[attribute],
            format("%s +%d", StringManager::GetString(kAttributeNames[attribute]), bonuses[attribute]));
}

void explainAssist(SceneOwnerBase& window)
{
    // Each explanation stays open only while its button is held: the touch opens it and the
    // release closes it.
    window.bind({ { "yuanhu_tipbtn", tooltip(kTextAssistantExplained, { 243.2f, 480 }), kTouchDown },
        { "yuanhu_tipbtn", closeTooltip, kTouchUp },
        { "yuanhujiTip", tooltip(kTextAssistSkillExplained, { 320, 691.2f }), kTouchDown },
        { "yuanhujiTip", closeTooltip, kTouchUp } });
}
