/*
 * Runs the screen on which the player picks fragments and composes them. The MixManager holds the
 * state: taps on piles, slots and buttons go to it, and the drawing methods read the list, the
 * choice and the price back from it. A change of tab goes through `refresh`, which loads the list
 * of the new quality and redraws everything. During the animation, refreshes caused by the server
 * wait until it is over.
 */
#include "GameUI/mixture/MixMainScene.h"

#include "Base/TextIds.h"
#include "Framework/Reconnect.h"
#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "GameUI/common/AwardView.h"
#include "GameUI/common/Cost.h"
#include "ModelManager/Character.h"
#include "ModelManager/FeatureIds.h"
#include "ModelManager/NoticeManager.h"
#include "network/protocol/ServerCommand.h"

namespace {

constexpr const char* kReadySign = "publish/Common/UI/hecheng_cuilian_anniu.ccbi";

MixManager& mixer()
{
    return *MixManager::Instance();
}

}

void addComposingScreen()
{
    ViewRegistry::add<MixMainScene>(kComposeView);
}

bool MixMainScene::init()
{
    mixer().setType(kMixEquipment);
    if (!loadPicker("publish/Common/UI/hecheng_cuilian.ccbi", kIconFragment))
        return false;
    m_qualities.setUp(*this, { { .holder = "sort0", .button = "sort0" }, { .holder = "sort1", .button = "sort1" } },
        &MixMainScene::onClickSort);
    // Composing changes the bag, so these messages also arrive in the middle of the animation. The
    // refresh that is skipped then is made up for in `onMixSucAniOver`.
    listenDebounced({ ZQCMD_CSC_USERINFO_SYN, ZQCMD_SC_USERBAG_SYN }, [this] {
        if (!isMixing()) // during the animation, the used pieces stay visible
            refresh();
    });
    // After a reconnect, the answer to a composing request may be lost. The chosen fragments may
    // be used up by then, so the choice is dropped.
    assumeDoneOnReconnect(*this, { ZQCMD_CSC_EQUIP_PIECE_COMPOSE }, [] { mixer().clearSelectSuipian(); });
    NoticeManager::Instance()->chechClearFunctionFirstIn(kComposingFeature);
    return true;
}

void MixMainScene::onExit()
{
    // The manager is a singleton and outlives this screen, so what it holds for the screen is
    // cleared here.
    SlotPickerView::onExit();
    mixer().clearAll();
}

// Each tab lists the fragments of one quality. The scene file stores that quality as the tab's tag.
void MixMainScene::refresh()
{
    const int quality = scene()->getChildTag(engine::format("sort%d", m_qualities.selected()));
    // Has to come before `showPiles`, because `pileCount` and `pileAt` read the list that is set
    // here.
    mixer().updateSuipianListByTag(quality);
    scene()->setLableTTF("tipmsg", quality == 5 ? kTextJoinLegendaryFragments : kTextJoinEpicFragments);
    showPiles();
    refreshSelect(true);
}

void MixMainScene::onClickSort(int tab)
{
    // A tap on the tab that is already shown must not throw away the player's choice.
    if (scene()->getChildTag(engine::format("sort%d", tab)) == mixer().getQuality())
        return;
    // The chosen fragments have the old quality, and one composition can't mix qualities.
    mixer().clearSelectSuipian();
    refresh();
    reloadListFromStart("tablesource");
}

void MixMainScene::refreshSelect(bool)
{
    const bool full = mixer().getSelectCnt() == MixManager::kSlots;
    const int cost = mixer().getComposeCost(mixer().getQuality());
    scene()->setLableTTF("goldnum", Character::Instance()->getSilverString());
    showSlots();
    place("rootCuilian", kReadySign).runAnimationByName(full ? "roll" : "stay");
    // The price is marked as too high only when all slots are filled. With one slot still empty,
    // it looks normal even if the player has no silver.
    refreshCost(cost, !full || Character::Instance()->getSilver() >= cost);
}

void MixMainScene::refreshCost(int cost, bool affordable)
{
    Cost::showPrice(*scene(), "costgoldnum", cost);
    Cost::markShort(*scene(), "costgoldnum", !affordable);
}

void MixMainScene::playMixSucAni()
{
    playMix();
    tellGuide();
}

void MixMainScene::onMixBurst()
{
    constexpr int kFirstEquipment = 1'000'000, kLastEquipment = 1'999'998;
    // Takes the results out of the manager, so that a second call finds an empty list and doesn't
    // show the same award again.
    auto results = std::exchange(mixer().getRetItemIDs(), {});
    if (results.empty())
        return;
    const int id = results.front();
    AwardItem award;
    // The id's range decides how the award is set up: 1,000,000 and 1,999,998 are equipment,
    // 1,999,999 is an item. If the setup fails, no tip appears.
    if (id >= kFirstEquipment && id <= kLastEquipment ? award.initEquipParam(id, 1) : award.initItemParam(id, 1))
        ZQTipManager::Instance()->showCustomAwardTip(AwardView::create({ &award, 1 }));
}

int MixMainScene::pileCount() const
{
    return mixer().getEquipSuipianSourceCnt();
}

auto MixMainScene::pileAt(int index) const -> std::optional<Pieces>
{
    auto* pile = mixer().getEquipSuipianSourceByIdx(index);
    return pile ? std::optional(Pieces { pile->itemId, pile->count }) : std::nullopt;
}

auto MixMainScene::slotAt(int index) const -> std::optional<Pieces>
{
    auto* slot = mixer().getSelectEquipSuipianByIdx(index);
    return slot ? std::optional(Pieces { slot->itemId, slot->count }) : std::nullopt;
}

void MixMainScene::onClickSuipian(int pile)
{
    mixer().selectBySuipianIdx(pile, MixManager::kRedrawSlots | MixManager::kRedrawPile);
}

void MixMainScene::onClickChoose(int slot)
{
    mixer().unSelectBySuipanIdx(slot, true);
}

void MixMainScene::onClickAuto()
{
    mixer().onAuto();
}

void MixMainScene::onClickMix()
{
    mixer().onMix();
}
