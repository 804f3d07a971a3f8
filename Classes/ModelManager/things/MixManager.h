#pragma once

#include "engine/base/object.h"
#include "ModelManager/ModelBaseManager.h"
#include "ModelManager/SlotPicker.h"

namespace CProto {
struct ZQCMD_CSC_EQUIP_PIECE_COMPOSESC;
}

enum MIXLISTSHOW_TYPE { kMixNothing = 0, kMixEquipment = 1 };

// A pile of equal fragments, or a slot with one fragment from a pile. All fields of an empty slot are 0.
struct _stEquipSource {
    int gridId = 0; // the grid in the bag
    int itemId = 0;
    int count = 0; // for a pile, excludes the fragments in slots
    int index = 0; // the index of the pile

    std::pair<int, int> key() const { return { gridId, itemId }; }
};

class ComposeView : public engine::Delegate {
public:
    virtual void refreshSelect(bool all) = 0; // redraws the slots
    virtual void refreshCost(int cost, bool affordable) = 0;
    virtual void refreshSuipianList() = 0; // redraws the piles of fragments
    virtual void setSuipianCellCntByIdx(const _stEquipSource& pile, int index) = 0;
    virtual void playMixSucAni() = 0;
};

// Making equipment from fragments ("suipian"). There are two ways. Any five fragments of the same quality become
// equipment that the server chooses. Enough fragments of one piece of equipment become that piece.
class MixManager : public ModelBaseManager {
public:
    static constexpr int kSlots = SlotPicker<_stEquipSource>::kSlots;

    static MixManager* Instance();

    // Making a certain piece of equipment from its own fragments. For qualities 4 and 5, a mineral called spar
    // ("jingshi") can replace missing fragments.
    bool canSuipianMix(int itemId) const;
    // The id of the spar for this quality; 0 if there's none.
    int getJingshiID(int quality) const { return termsOf(quality).spar; }
    int getJingshiCnt(int quality) const; // how many pieces of this spar the player has
    float getJingshiRatio() const { return m_ratio; } // the share of the fragments that spar can't replace

    // Making equipment from any five fragments. The screen sets the type of list that it shows, and lets the player
    // choose a quality. When it closes, it calls `clearAll`.
    void setType(MIXLISTSHOW_TYPE type) { m_type = type; }
    MIXLISTSHOW_TYPE getType() const { return m_type; }
    // Rebuilds the piles. Fragments that the player no longer has are removed from the slots.
    void updateSuipianListByTag(int quality);
    int getQuality() const { return m_quality; }
    int getComposeCost(int quality) const { return termsOf(quality).cost; } // the price in silver
    void clearAll();

    int getEquipSuipianSourceCnt() const { return int(m_picker.piles().size()); }
    const _stEquipSource* getEquipSuipianSourceByIdx(int pile) const;
    // The number of slots. It's 0 until the player has chosen a quality.
    int getEquipSuipianSelectCnt() const { return int(m_picker.slots().size()); }
    const _stEquipSource* getSelectEquipSuipianByIdx(int slot) const;
    const _stEquipSource* getSelectBySuipianIdx(int pile) const; // the first slot with a fragment from this pile
    int getSelectCnt() const; // the number of filled slots

    enum Redraw { kRedrawSlots = 1, kRedrawPile = 2 };
    void selectBySuipianIdx(int pile, int redraw); // fills free slots from this pile until either runs out
    void unSelectBySuipanIdx(int slot, bool redraw);
    void clearSelectSuipian() { m_picker.emptySlots(); } // call updateSuipianListByTag afterwards, to refill the piles
    void onAuto();
    void onMix();
    void parseZQCMD_CSC_EQUIP_PIECE_COMPOSE(const CProto::ZQCMD_CSC_EQUIP_PIECE_COMPOSESC& reply);
    // The ids of the equipment that was made; the screen removes the ids that it has shown.
    std::vector<int>& getRetItemIDs() { return m_results; }
    void refreshMainScene(bool all);

    int saveLocalData() override { return 0; }
    int readLocalData() override;
    void ReleaseData() override;

private:
    struct Terms {
        int spar = 0;
        int cost = 0;
    };

    Terms termsOf(int quality) const { return quality == 4 ? m_purple : quality == 5 ? m_gold : Terms(); }
    void show(_stEquipSource pile, int redraw) const;

    MIXLISTSHOW_TYPE m_type = kMixNothing;
    int m_quality = 0;
    Terms m_purple, m_gold;
    float m_ratio = 0;
    SlotPicker<_stEquipSource> m_picker;
    std::vector<int> m_results;
};
