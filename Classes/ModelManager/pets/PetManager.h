#pragma once

#include "engine/base/callback.h"
#include "ModelManager/ModelBaseManager.h"
#include "ModelManager/pets/PetDetail.h"
#include "ModelManager/pets/PetFeeding.h"
#include "ModelManager/pets/PetTable.h"

#include <optional>

enum _eIconTypeIndex : int;
namespace pet {
class petJinJieInfo;
}

enum ePetListFrom { kPetsFromHome, kPetsFromFormation };
enum PETLIST_TAG { kPetsTab, kPetSoulsTab };
enum ePetShowSort { kPetsByLevel, kPetsByClass, kPetsByState };

// What an evolution costs or a rebirth gives back: an item, or souls of a pet.
struct _stRebornItem {
    _eIconTypeIndex kind;
    int id, count;

    bool operator==(const _stRebornItem&) const = default;
};

// How far a pet has come within its level.
struct PetProgress {
    int64_t gained, needed;
    int percent; // not limited to 0 to 100
};

// The screens of evolution and of rebirth.
class PetChangeListener : public engine::Delegate {
public:
    virtual void playSucAnimation() = 0;
};

// The player's pets, which fight beside the generals, and the stacks of souls that call and feed them. Nothing is
// saved: the server sends everything after each login, and later what changes. Each list may move the records, so
// screens keep ids. Nothing in the game uses filterShowList, getListFrom, setPetListCallback or selectCell.
class PetManager : public ModelBaseManager, public PetTable, public PetFeeding, public PetDetail {
public:
    static PetManager* Instance();

    // The fighting pet comes first, then those on guard, then the idle; each by class and level. Null: no such pet.
    int getPetGridCnt() const { return int(m_pets.size()); }
    const CProto::PetGrid* getPetGridByIdx(int position) const;
    const CProto::PetGrid* getPetGridByGridID(int gridId) const;
    const CProto::PetGrid* getPetGridByPetID(int petId) const;
    int getFightPetGridID() const { return m_fighting; } // -1: none
    std::vector<int> filterShowList(ePetShowSort order) const; // grid ids, the highest first

    // Stacks that are large enough to call their pet come first; then by class and size.
    int getPetSoulCnt() const { return int(m_souls.size()); }
    const CProto::PetSoul* getPetSoulByIdx(int position) const;
    const CProto::PetSoul* getPetSoulByID(int petId) const;

    // All return false or nothing for a pet that the player doesn't have.
    std::optional<PetProgress> getPetProgress(int petId) const;
    bool isPetMaxLv(int petId) const;
    bool isPetUserMaxLv(int petId) const; // true: the player's level allows the pet's next level
    bool canPetEvolution(int petId) const;

    // The player's actions on a pet. Each opens a screen or sends a request, or a tip says why not. The screens request
    // an evolution, a rebirth or another state through DataPacketFactory.
    void onPetCall(int petId);
    void onPetUpgrade(int petId);
    void onEvolution(int petId);
    void onPetReborn(int petId);
    static bool checkSilverShowTip(int price); // false: there's too little, and a dialog offers a way to get more

    // The icons on the screens of evolution and rebirth.
    void parseEvolutionCost(const pet::petJinJieInfo& step, int petId);
    int getPetRebornReturnCnt() const { return int(m_returnItems.size()); }
    const _stRebornItem* getRebornRetItemByIdx(int position) const;
    void clearRebornCache() { m_returnItems.clear(); }

    // The screen that lists the pets.
    void setListFrome(ePetListFrom from) { m_listFrom = from; }
    ePetListFrom getListFrom() const { return m_listFrom; }
    void returnFromPetList() const;
    void setListType(PETLIST_TAG tab) { m_listType = tab; }
    void setPetListCallback(const engine::Callback<void(PETLIST_TAG, int row)>& chosen) { m_rowChosen = chosen; }
    void clearPetListCallback() { m_rowChosen = nullptr; }
    bool selectCell(int row) const; // false: no callback is set

    void parse_ZQCMD_SC_PET_LIST(const CProto::ZQCMD_SC_PET_LISTSC& list);
    void dropMissing(); // after a reconnect, drops what the server hasn't sent again
    void parse_ZQCMD_CSC_PET_CALL(const CProto::ZQCMD_CSC_PET_CALLSC& reply);
    void parse_ZQCMD_CSC_PET_INFO(const CProto::ZQCMD_CSC_PET_INFOSC& reply);
    void parse_ZQCMD_CSC_PET_JINJIE(const CProto::ZQCMD_CSC_PET_JINJIESC& reply);
    void parse_ZQCMD_CSC_PET_REBORN(const CProto::ZQCMD_CSC_PET_REBORNSC& reply);
    void parse_ZQCMD_CSC_PET_SET_STATE(const CProto::ZQCMD_CSC_PET_SET_STATESC& reply);
    void parse_ZQCMD_CSC_PET_REBORN_QUERY(const CProto::ZQCMD_CSC_PET_REBORN_QUERYSC& reply);
    void parse_ZQCMD_CSC_PET_LEVELUP(const CProto::ZQCMD_CSC_PET_LEVELUPSC& reply);

    int saveLocalData() override { return 0; }
    int readLocalData() override;
    void ReleaseData() override;

private:
    PetManager() = default;
    void takeSouls(const CProto::PetSoul& stack);
    void takePet(const CProto::PetGrid& pet);
    int64_t classRank(int petId) const;
    bool mayOperate(int petId, int actionText) const;
    void openScreen(unsigned viewId, int petId);

    std::vector<CProto::PetGrid> m_pets;
    std::vector<CProto::PetSoul> m_souls;
    int m_fighting = -1;
    std::vector<_stRebornItem> m_returnItems;

    ePetListFrom m_listFrom = kPetsFromHome;
    PETLIST_TAG m_listType = kPetsTab;
    engine::Callback<void(PETLIST_TAG, int)> m_rowChosen;
};
