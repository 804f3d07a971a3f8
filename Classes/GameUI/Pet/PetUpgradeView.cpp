/*
 * Feeds souls to a pet and previews the result. The PetManager owns the piles and the selection,
 * and pileAt and slotAt translate them for the picker that this screen is built on. Each redraw of
 * the selection also updates the price, the expected experience and the button. During the feeding
 * animation, messages from the server don't redraw the screen, and onMixSucAniOver catches up at
 * its end.
 */
#include "GameUI/Pet/PetUpgradeView.h"

#include "Base/TextIds.h"
#include "Framework/Reconnect.h"
#include "Framework/UnlessChanged.h"
#include "GameUI/common/Arrange.h"
#include "GameUI/common/Cost.h"
#include "GameUI/common/ExpBar.h"
#include "GameUI/common/Marks.h"
#include "GameUI/Pet/PetCard.h"
#include "Model/pet.pb.h"
#include "ModelManager/Character.h"
#include "ModelManager/GlobalManager.h"
#include "ModelManager/pets/PetManager.h"
#include "ModelManager/Pictures.h"
#include "ModelManager/Power.h"
#include "network/protocol/ServerCommand.h"

#include <cmath>

using engine::format;

namespace {

PetManager& feeder()
{
    return *PetManager::Instance();
}

// Counts how many rows in turn the pet's experience plus the food can satisfy. Nothing is
// subtracted between rows, so need_exp is a running total. With 250 experience, 300 food and needs
// of 300, 500 and 900 from the current level on, 550 passes two rows, and the result is 2. The end
// of the table also ends the count.
int levelsGainedBy(const CProto::PetGrid& pet, int petClass, int food)
{
    for (int levels = 0;; ++levels) {
        auto* row = feeder().getPetLevelUpInfoByLv(petClass, pet.level + levels);
        if (!row || int64_t(pet.exp) + food < row->need_exp())
            return levels;
    }
}

}

bool PetUpgradeView::init()
{
    m_petId = feeder().getPetDetailParam().petId;
    if (!loadPicker("publish/pet/shengji_pet.ccbi", kIconPetSoul))
        return false;
    bind("backbtn", &Screen::close);
    if (auto* base = feeder().getPetInfoByID(m_petId)) {
        scene()->setSprite("model", Pictures::card(base->model()));
        scene()->setLableBMFont("petname", base->name());
        // Comes after the name is set, because the stage is placed behind that text.
        placeBehind(*scene(), "petjie", "petname");
    }
    // Makes the preview bar blink by switching its visibility every half second.
    schedule(&PetUpgradeView::updateYuceProgressVisible, 0.5f);
    listenDebounced({ ZQCMD_CSC_USERINFO_SYN, ZQCMD_SC_PET_LIST }, [this] {
        if (!isMixing()) // during the animation, the old values stay visible
            refresh();
    });
    assumeDoneOnReconnect(*this, { ZQCMD_CSC_PET_LEVELUP }, &PetUpgradeView::updateSourceList);
    return true;
}

void PetUpgradeView::onExit()
{
    SlotPickerView::onExit();
    feeder().clearUpgradeCache();
}

void PetUpgradeView::refresh()
{
    // The piles are rebuilt before they are drawn. The selection comes last, because its price and
    // preview build on the pet's current values.
    feeder().updateSuipianList();
    showPiles();
    updateDynInfo(false);
    refreshSelect(true);
}

// Unlike refresh, this drops the selection first. It runs when a feeding is taken as done after a
// reconnect, and the chosen souls may be used up by then.
void PetUpgradeView::updateSourceList()
{
    feeder().clearSelectSuipian();
    feeder().updateSuipianList();
    showPiles();
    refreshSelect(true);
}

void PetUpgradeView::refreshSelect(bool)
{
    scene()->setLableTTF("goldnum", Character::Instance()->getSilverString());
    showSlots();
    updateExpYuce();
    scene()->setBtnEnable("mix", feeder().getPetSoulSelectCnt() > 0);
}

// Animates the bar if the pet's experience has changed since the last call. The change can arrive with several
// messages, but only the first of them starts the animation.
void PetUpgradeView::updateDynInfo(bool)
{
    auto* pet = feeder().getPetGridByPetID(m_petId);
    if (!pet)
        return;
    scene()->setLableBMFont("level", levelText(pet->level));
    showOrHide(*scene(), "petjie", pet->stage > 0 ? format("+%d", pet->stage) : "");
    auto progress = feeder().getPetProgress(m_petId);
    // The bar moves from the percentage shown last, or gets -1 if no level has been shown yet. The
    // last argument reports a rise in level, because the percentage can fall then, for example
    // from 80 at level 4 to 10 at level 5.
    if (progress && (pet->level != m_shownLevel || progress->percent != m_shownPercent))
        m_shownPercent = PetCard::setPetExpProgress(
            scene(), m_petId, m_shownLevel > 0 ? m_shownPercent : -1, kMyPet, pet->level > m_shownLevel);
    m_shownLevel = pet->level;
}

// Calculates the price in single precision, as the server does.
void PetUpgradeView::updateExpYuce()
{
    auto* pet = feeder().getPetGridByPetID(m_petId);
    auto* base = feeder().getPetInfoByID(m_petId);
    if (!pet || !base)
        return;
    const int food = feeder().getSelectMatExp();
    // Rounds up, so 101 food at a ratio of 0.5 costs 51. The clamp keeps a huge price within the
    // range of int.
    const int cost = clampToInt(std::ceil(float(food) * GlobalManager::Instance()->getPetUpgradeSilverRatio()));
    refreshCost(cost, cost <= Character::Instance()->getSilver());

    auto progress = feeder().getPetProgress(m_petId);
    if (!progress)
        return;
    // If the next level needs nothing, 100 takes its place, so that the percentage is never taken
    // of an empty span.
    const int64_t gained = progress->gained + food, span = progress->needed > 0 ? progress->needed : 100;
    const int levels = food > 0 ? levelsGainedBy(*pet, base->class_(), food) : 0;
    scene()->setLableBMFont("expvalue", format("%d/%d", gained, progress->needed));
    // The blink timer also runs when nothing is selected. With the progress at 0, the bar it then
    // shows is empty.
    scene()->setProgress("progress_exp_yuce", food > 0 ? ExpBar::percent(gained, span) : 0);
    scene()->setChildVisible("progress_exp_yuce", food > 0);
    showOrHide(*scene(), "incr_level", levels > 0 ? format("+%d", levels) : "");
    placeBehind(*scene(), "incr_level", "level");
}

void PetUpgradeView::updateYuceProgressVisible(float)
{
    auto& preview = node("progress_exp_yuce");
    preview.setVisible(!preview.isVisible());
}

void PetUpgradeView::refreshCost(int cost, bool affordable)
{
    Cost::showPrice(*scene(), "costgoldnum", cost);
    Cost::markShort(*scene(), "costgoldnum", !affordable);
}

int PetUpgradeView::pileCount() const
{
    return feeder().getPetSoulSourceCnt();
}

// An index without a pile gives an empty optional, and slotAt does the same for an empty slot.
auto PetUpgradeView::pileAt(int index) const -> std::optional<Pieces>
{
    auto* source = feeder().getPetUpSrcByIdx(index);
    return source ? std::optional(Pieces { source->petId, source->count }) : std::nullopt;
}

auto PetUpgradeView::slotAt(int index) const -> std::optional<Pieces>
{
    auto* slot = feeder().getSelectPetUpSrcByIdx(index);
    return slot ? std::optional(Pieces { slot->petId, slot->count }) : std::nullopt;
}

void PetUpgradeView::onClickSuipian(int pile)
{
    // The selection has to stay as it is while the animation shows it being used up.
    if (!isMixing())
        feeder().selectBySuipianIdx(pile, PetManager::kRedrawBoth);
}

void PetUpgradeView::onClickChoose(int slot)
{
    feeder().unSelectBySuipanIdx(slot, true);
}

void PetUpgradeView::onClickAuto()
{
    feeder().onAutoSelectUpSrc();
}

void PetUpgradeView::onClickMix()
{
    if (!feeder().getPetGridByPetID(m_petId))
        return;
    // The limits are tested before the question, so that the player isn't asked about a feeding
    // that can't happen. isPetUserMaxLv is true while the player's level still lets the pet grow,
    // so its false answer leads to the tip. For valuable souls, the answer counts only if the
    // chosen food still gives the same experience as when the question opened.
    if (feeder().isPetMaxLv(m_petId))
        tip(kTextPetAtTopLevel);
    else if (!feeder().isPetUserMaxLv(m_petId))
        tip(kTextPetAtYourLevel);
    else if (feeder().isSelectHighLv())
        confirm(
            kTextReallyFeedValuables, unlessChanged([] { return feeder().getSelectMatExp(); }, [this] { doMix(); }));
    else
        doMix();
}

void PetUpgradeView::doMix()
{
    // Looks the pet up again, because it can disappear while the question is open.
    if (auto* pet = feeder().getPetGridByPetID(m_petId))
        feeder().send_ZQCMD_CSC_PET_LEVELUP(int(pet->grid_id));
}

void PetUpgradeView::playMixSucAni()
{
    // Stays off until onMixSucAniOver, so that an automatic choice can't change the slots during
    // the animation.
    scene()->setBtnEnable("auto", false);
    playMix();
    ZQTipManager::Instance()->ShowAwardEffect(kTextWellFed, "");
}

void PetUpgradeView::onMixSucAniOver()
{
    // Makes up for the refreshes that were skipped during the animation. The piles are rebuilt
    // first, so that the screen is drawn from what is left after the feeding.
    feeder().updateSuipianList();
    showPiles();
    feeder().refreshUpScene(true);
    scene()->setBtnEnable("auto", true);
}
