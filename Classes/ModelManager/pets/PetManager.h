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

// One part of what an evolution costs, or of what a rebirth gives back: an item, or souls of a pet.
struct _stRebornItem {
    _eIconTypeIndex kind;
    int id, count;

    bool operator==(const _stRebornItem&) const = default;
};

// A pet's experience within its current level.
struct PetProgress {
    int64_t gained, needed;
    int percent; // above 100 if the pet has enough experience for the next level but hasn't reached it
};

// Implemented by the screens for evolution and rebirth.
class PetChangeListener : public engine::Delegate {
public:
    virtual void playSucAnimation() = 0;
};

// The player's pets, which fight beside the generals, and the souls that call and feed them. Nothing is saved on the
// device. The server sends all pets after a login, and later sends only those that changed. Each message may move the
// records, so screens should keep ids instead of pointers.
class PetManager : public ModelBaseManager, public PetTable, public PetFeeding, public PetDetail {
public:
    static PetManager* Instance();

    // The pets. The fighting pet comes first, then pets on guard, then idle ones. Each group is sorted by class and
    // level. Null if there's no such pet.
    int getPetGridCnt() const { return int(m_pets.size()); }
    const CProto::PetGrid* getPetGridByIdx(int position) const;
    const CProto::PetGrid* getPetGridByGridID(int gridId) const;
    const CProto::PetGrid* getPetGridByPetID(int petId) const;
    int getFightPetGridID() const { return m_fighting; } // -1 if there's none
    // Returns the grid ids of all pets, sorted by `order`, highest first.
    std::vector<int> filterShowList(ePetShowSort order) const;

    // The stacks of souls. Stacks that are large enough to call their pet come first. Each group is sorted by class and
    // size.
    int getPetSoulCnt() const { return int(m_souls.size()); }
    const CProto::PetSoul* getPetSoulByIdx(int position) const;
    const CProto::PetSoul* getPetSoulByID(int petId) const;

    // If the player doesn't have the pet, these return false or nothing.
    std::optional<PetProgress> getPetProgress(int petId) const;
    bool isPetMaxLv(int petId) const;
    bool isPetUserMaxLv(int petId) const; // despite the name, true if the player's level allows the pet's next level
    bool canPetEvolution(int petId) const;

    // The player's actions on a pet. Each one opens a screen or sends a request, or shows a tip that says why it's
    // impossible. The screens themselves send the requests for an evolution, for a rebirth, and for making a pet fight,
    // guard or rest.
    void onPetCall(int petId);
    void onPetUpgrade(int petId);
    void onEvolution(int petId);
    void onPetReborn(int petId);
    // If the player has too little silver, returns false and opens a dialog with a button that leads to the tower.
    static bool checkSilverShowTip(int price);

    // What an evolution costs, or what a rebirth gives back. The screens show it as a row of icons.
    void parseEvolutionCost(const pet::petJinJieInfo& step, int petId);
    int getPetRebornReturnCnt() const { return int(m_returnItems.size()); }
    const _stRebornItem* getRebornRetItemByIdx(int position) const;
    void clearRebornCache() { m_returnItems.clear(); }
    int getRebornGrid() const { return m_rebornGrid; } // the pet that the server's last preview of a rebirth is about

    // Settings of the screen with the list of pets.
    void setListFrome(ePetListFrom from) { m_listFrom = from; }
    ePetListFrom getListFrom() const { return m_listFrom; }
    void returnFromPetList() const;
    void setListType(PETLIST_TAG tab) { m_listType = tab; }
    void setPetListCallback(const engine::Callback<void(PETLIST_TAG, int row)>& chosen) { m_rowChosen = chosen; }
    void clearPetListCallback() { m_rowChosen = nullptr; }
    bool selectCell(int row) const; // returns false if no callback is set

    void parse_ZQCMD_SC_PET_LIST(const CProto::ZQCMD_SC_PET_LISTSC& list);
    void dropMissing(); // called after a reconnect; drops the pets that the server hasn't sent again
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
    int m_rebornGrid = -1;

    ePetListFrom m_listFrom = kPetsFromHome;
    PETLIST_TAG m_listType = kPetsTab;
    engine::Callback<void(PETLIST_TAG, int)> m_rowChosen;
};
