#pragma once

#include "Extensions/ZQPlistManager.h"
#include "Framework/SceneOwner.h"

#include <functional>

// A page with three formation maps side by side. The maps that the player owns come first, then those that are unlocked
// at higher levels.
class MapListPageViewCell : public SceneOwner<engine::TableCell> {
public:
    static constexpr int kMaps = 3;
    static int pageCount();

    using Choice = std::function<void(int mapId, int slot)>;

    bool init() override { return loadScene("publish/Common/UI/bz_mappage.ccbi"); }
    void show(int page, int chosenMapId, const Choice& choose);

private:
    LoadedSheets m_icons { "publish/Common/UI/zhenfa.plist" };
};
