#pragma once

#include "Extensions/ZQPlistManager.h"
#include "Framework/SceneOwner.h"

#include <array>
#include <span>

struct ZQMapInfo;
struct ZQSectionInfo;

// The cells of the lists of chapters and maps.

// A page of chapters. The current chapter shows its name, the others show their numbers.
class SectionPageCell : public engine::TableCell {
public:
    static constexpr int kSlots = 5;

    bool init() override;
    void setSectionInfos(std::span<const ZQSectionInfo* const> chapters, const UiAction<int>& chosen);

private:
    std::array<ZQCCBNode*, kSlots> m_slots {}; // child nodes
};

// A map on the board, with its picture. It also shows the map's stars, a full chest, or the level that the map
// requires.
class MapCell : public SceneCell {
public:
    bool init() override;
    void setMapInfo(const ZQMapInfo& map);
    void showAnimation(); // an animation that says the map can't be entered

    // A new map shows its mark only after the screen has animated a stamp at this position.
    engine::Point getNewPos() const; // in world space
    void onNewAniFinish() { showMark(true, false); }

private:
    void showMark(bool unfinished, bool finished);

    LoadedSheets m_sheets { "publish/Common/UI/pl0.plist", "publish/Common/UI/pl1.plist" };
    ZQCCBNode* m_mark = nullptr; // a child node
};
