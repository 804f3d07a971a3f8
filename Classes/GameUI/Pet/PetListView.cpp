/*
 * Lists the player's pets on one tab and their souls on the other. Pet rows follow the
 * PetManager's order, while soul rows follow m_souls, which keeps the ids in the order in which
 * they were first seen. Opening a tab builds that order anew, but an ordinary refresh only appends
 * to it, so existing rows stay where they are.
 */
#include "GameUI/Pet/PetListView.h"

#include "Base/TextIds.h"
#include "Framework/CGame.h"
#include "Framework/Reconnect.h"
#include "Framework/ViewIds.h"
#include "GameUI/common/ZQInfoPop.h"
#include "GameUI/Pet/PetCell.h"
#include "ModelManager/pets/PetManager.h"
#include "network/protocol/PetMessages.h"
#include "network/protocol/ServerCommand.h"

#include <algorithm>

bool PetListView::init()
{
    if (!loadScene("publish/pet/liebiao_pet_bg.ccbi"))
        return false;
    m_tabs.setUp(*this, { { "tagpet", kTextPets, "no_pets" }, { "tagpetsoul", kTextPetSouls, "no_souls" } },
        &PetListView::setListTag);
    showList<PetCell>("list_table_01",
        { .cellSize = { 606, 140 },
            .count = [this] { return m_tabs.selected() == kPetsTab ? getCellCnt() : int(m_souls.size()); },
            .fill = [this](PetCell& cell, int row) { fill(cell, row); },
            .unhighlighted = &PetCell::unhighlight,
            .ifEmpty = &node("nothing") });
    bind("btn_cancel", [] { PetManager::Instance()->returnFromPetList(); });
    bind("btn_info", [] {
        ZQInfoPop::s_type = ZQInfoPop::kPets;
        CGame::Instance()->ShowPopup(kInfoView);
    });
    listen({ ZQCMD_SC_PET_LIST, ZQCMD_CSC_PET_SET_STATE }, &Screen::refresh);
    return true;
}

void PetListView::onEnter()
{
    Screen::onEnter();
    m_tabs.open(kPetsTab);
}

void PetListView::fill(PetCell& cell, int row) const
{
    auto* pets = PetManager::Instance();
    if (m_tabs.selected() == kPetsTab)
        return cell.setPetInfo(pets->getPetGridByIdx(row));
    // Keeps the row of a pile that the PetManager no longer has. It carries the pet's id and
    // leaves the other fields at their defaults.
    const CProto::PetSoul usedUp { .pet_id = m_souls[size_t(row)] };
    auto* souls = pets->getPetSoulByID(int(usedUp.pet_id));
    cell.setPetSoulInfo(souls ? souls : &usedUp);
}

void PetListView::addNewSouls()
{
    // Runs until the PetManager has no pile at the position. If the rows are 7 and 3 and the piles
    // are now 3 and 9, the rows become 7, 3 and 9.
    for (int position = 0; auto* souls = PetManager::Instance()->getPetSoulByIdx(position); ++position)
        if (std::ranges::find(m_souls, souls->pet_id) == m_souls.end())
            m_souls.push_back(souls->pet_id);
}

void PetListView::refresh()
{
    if (isResyncing())
        m_souls.clear(); // sorts the rows again, as if the screen had just been opened
    addNewSouls();
    scene()->setLableTTF("list_count", getCellCnt());
    reloadList("list_table_01");
}

// Counts the piles that still exist, not the rows. When a pile is used up, this number falls while
// its row stays.
int PetListView::getCellCnt() const
{
    auto* pets = PetManager::Instance();
    return m_tabs.selected() == kPetsTab ? pets->getPetGridCnt() : pets->getPetSoulCnt();
}

void PetListView::setListTag(int tab)
{
    PetManager::Instance()->setListType(PETLIST_TAG(tab));
    // m_souls has to be complete before the reload, because the list takes both its length and its
    // rows from there.
    m_souls.clear();
    addNewSouls();
    scene()->setLableTTF("list_count", getCellCnt());
    reloadListFromStart("list_table_01");
}
