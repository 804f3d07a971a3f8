#pragma once

#include "engine/base/object.h"
#include "ModelManager/ModelBaseManager.h"
#include "ModelManager/SlotPicker.h"

namespace CProto {
struct ZQCMD_CSC_EQUIP_PIECE_COMPOSESC;
}

enum MIXLISTSHOW_TYPE { kMixNothing = 0, kMixEquipment = 1 };

// A pile of fragments, or a slot with one piece from it. An empty slot is all 0.
struct _stEquipSource {
    int gridId = 0; // in the bag
    int itemId = 0;
    int count = 0; // of a pile: the pieces that lie in no slot
    int index = 0; // of the pile

    std::pair<int, int> key() const { return { gridId, itemId }; }
};

class ComposeView : public engine::Delegate {
public:
    virtual void refreshSelect(bool all) = 0; // redraws the slots
    virtual void refreshCost(int cost, bool affordable) = 0;
    virtual void refreshSuipianList() = 0; // redraws the piles
    virtual void setSuipianCellCntByIdx(const _stEquipSource& pile, int index) = 0;
    virtual void playMixSucAni() = 0;
};

// Making equipment from fragments ("suipian"), in two ways: any five of one quality become a piece that the server
// chooses, and enough of one kind become the piece that they belong to.
class MixManager : public ModelBaseManager {
public: // nothing in the game uses getType, getEquipSuipianSelectCnt, getSelectBySuipianIdx or refreshMainScene
    static constexpr int kSlots = SlotPicker<_stEquipSource>::kSlots;

    static MixManager* Instance();

    // Making a piece from enough fragments of its own kind. Spar ("jingshi") stands in for missing pieces of the
    // qualities 4 and 5.
    bool canSuipianMix(int itemId) const;
    int getJingshiID(int quality) const { return termsOf(quality).spar; } // 0: none
    int getJingshiCnt(int quality) const; // in the bag
    float getJingshiRatio() const { return m_ratio; } // the share of the pieces that spar can't replace

    // Making a piece from any five fragments. The screen sets the type, chooses a quality, and clears everything when
    // it closes.
    void setType(MIXLISTSHOW_TYPE type) { m_type = type; }
    MIXLISTSHOW_TYPE getType() const { return m_type; }
    void updateSuipianListByTag(int quality); // rebuilds the piles; pieces that are gone leave their slots
    int getQuality() const { return m_quality; }
    int getComposeCost(int quality) const { return termsOf(quality).cost; } // silver
    void clearAll();

    int getEquipSuipianSourceCnt() const { return int(m_picker.piles().size()); }
    const _stEquipSource* getEquipSuipianSourceByIdx(int pile) const;
    int getEquipSuipianSelectCnt() const { return int(m_picker.slots().size()); } // 0 until a quality is chosen
    const _stEquipSource* getSelectEquipSuipianByIdx(int slot) const;
    const _stEquipSource* getSelectBySuipianIdx(int pile) const; // the first slot with a piece from that pile
    int getSelectCnt() const; // slots that are filled

    enum Redraw { kRedrawSlots = 1, kRedrawPile = 2 };
    void selectBySuipianIdx(int pile, int redraw); // fills as many slots as it can
    void unSelectBySuipanIdx(int slot, bool redraw);
    void clearSelectSuipian() { m_picker.emptySlots(); } // the piles don't get their pieces back
    void onAuto();
    void onMix();
    void parseZQCMD_CSC_EQUIP_PIECE_COMPOSE(const CProto::ZQCMD_CSC_EQUIP_PIECE_COMPOSESC& reply);
    std::vector<int>& getRetItemIDs() { return m_results; } // the screen clears what it has shown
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
