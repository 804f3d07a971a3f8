/*
 * Draws the world bosses from the list in ChuangGongManager. showAll() picks a scene file by the
 * boss's state, fills it and connects its button, while the life percentage and the large figure
 * are also offered to other screens.
 */
#include "GameUI/Youli/boss/ChuangGongBossItem.h"

#include "Extensions/UntrustedText.h"
#include "GameUI/common/Marks.h"
#include "ModelManager/adventures/ChuangGongManager.h"
#include "ModelManager/Pictures.h"

using CProto::BossItem;

namespace {

void showBossPicture(ZQCCBNode& file, const std::string& sprite, const std::string& picture)
{
    file.setChildVisible(sprite, !picture.empty());
    if (!picture.empty())
        file.setSprite(sprite, Pictures::card(picture));
}

const char* bossItemFile(const BossItem& boss)
{
    // A closed event comes first: even a defeated boss is then shown asleep.
    if (!ChuangGongManager::Instance()->isActive())
        return "publish/ui/youli/boss_list_no.ccbi";
    return boss.life > 0 ? "publish/ui/youli/boss_list.ccbi" : "publish/ui/youli/boss_list_die.ccbi";
}

void updataBossNode(ZQCCBNode& file, const BossItem& boss)
{
    constexpr float kWidth = 96;
    showBossPicture(file, "iconSprite", ChuangGongManager::Instance()->getBossIconById(int(boss.id)));
    file.setLableBMFont("nameSprite", boss.name);
    file.fitChildWidth("nameSprite", kWidth);
    file.setLableBMFont("levelLabel", levelText(int16_t(boss.level)));
    // The card files differ in their members, so the life bar and the killer's name are filled
    // only where they exist.
    if (file.hasMember("progress_life"))
        file.setProgress("progress_life", ChuangGongBossItem::lifePercent(boss));
    if (file.hasMember("killPlayLabel"))
        showUntrustedLine(file, "killPlayLabel", boss.killer, kWidth);
}

}

void ChuangGongBossItem::showAll(
    SceneOwnerBase& screen, const char* holders, const std::function<void(const BossItem&)>& tapped)
{
    for (int index = 0; index < int(ChuangGongManager::kBosses); ++index) {
        const auto holder = engine::format(holders, index + 1);
        auto* boss = ChuangGongManager::Instance()->getBossItemByIndex(index);
        screen.scene()->setChildVisible(holder, boss != nullptr);
        // Keeps the index, not the boss, because the list may change before the tap. If the boss
        // is gone by then, the tap does nothing.
        auto onButton = [index, tapped] {
            if (auto* now = ChuangGongManager::Instance()->getBossItemByIndex(index))
                tapped(*now);
        };
        if (boss)
            updataBossNode(screen.place(holder, bossItemFile(*boss), { { "button", onButton } }), *boss);
    }
}

int ChuangGongBossItem::lifePercent(const BossItem& boss)
{
    // Multiplied in 64 bits, since a life of 30,000,000 times 100 exceeds 32 bits. The division
    // rounds down: 1 of 200 gives 0.
    return boss.max_life > 0 ? int(std::clamp<int64_t>(int64_t(boss.life) * 100 / boss.max_life, 0, 100)) : 0;
}

void ChuangGongBossItem::showFigure(ZQCCBNode& file, const std::string& sprite, const BossItem& boss)
{
    showBossPicture(file, sprite, ChuangGongManager::Instance()->getBossAvatarById(int(boss.id)));
}
