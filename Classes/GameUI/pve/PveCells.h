#pragma once

#include "Extensions/ZQPlistManager.h"
#include "Framework/SceneOwner.h"

#include <array>
#include <span>

struct ZQMapInfo;
struct ZQSectionInfo;

// The cells of the list of chapters and maps.

// A page of chapters. The current one shows its name, the others their numbers.
class SectionPageCell : public engine::TableCell {
public:
    static constexpr int kSlots = 5;

    bool init() override;
    void setSectionInfos(std::span<const ZQSectionInfo* const> chapters, const UiAction<int>& chosen);

private:
    std::array<ZQCCBNode*, kSlots> m_slots {}; // children
};

// A map on the board: its picture, and its stars, its full chest or the level that it asks for.
class MapCell : public SceneCell {
public:
    bool init() override;
    void setMapInfo(const ZQMapInfo& map);
    void showAnimation(); // shows that it can't be entered

    // A new map gets its mark only when the screen has stamped it on.
    engine::Point getNewPos() const; // in the world
    void onNewAniFinish() { showMark(true, false); }

private:
    void showMark(bool unfinished, bool finished);

    LoadedSheets m_sheets { "publish/Common/UI/pl0.plist", "publish/Common/UI/pl1.plist" };
    ZQCCBNode* m_mark = nullptr; // a child
};
