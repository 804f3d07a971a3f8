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
    std::array<ZQCCBNode*, kSlots> m_slots {}; // one for each chapter; owned as child nodes
};

// A map in the list of a chapter's maps. It shows a picture, and one of these: the map's stars, a chest that is ready
// to be opened, or the player level that the map requires.
class MapCell : public SceneCell {
public:
    bool init() override;
    void setMapInfo(const ZQMapInfo& map);
    void showAnimation(); // played when the player taps a map that can't be entered

    // A map that has just opened has no "new" mark yet. The screen stamps the mark onto the place that getNewPos
    // returns. After this animation, the screen calls onNewAniFinish, and the cell shows the mark itself.
    engine::Point getNewPos() const; // in world space
    void onNewAniFinish() { showMark(true, false); }

private:
    void showMark(bool unfinished, bool finished);

    LoadedSheets m_sheets { "publish/Common/UI/pl0.plist", "publish/Common/UI/pl1.plist" };
    ZQCCBNode* m_mark = nullptr;
};
