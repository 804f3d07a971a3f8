#pragma once

#include "engine/base/geometry.h"
#include "engine/base/object.h"

#include <cstdint>
#include <functional>
#include <string>

class ZQView;

enum SceneId : int {
    kFirstStartScene = -1, // brings the resources up to date
    kLoginScene = 1,
    kGameScene = 2, // home and all features, with the bars around them
    kMiniGameScene = 3, // a general's mini-game, without the bars
    kBattleScene = 4,
};

// How the screens, of 640 x 960 points, fit this device.
enum eBorderType { kPlainBorder, kTallPhone, kTablet };

// The game's controller: which screen is open, whether the player is in the game, the connection, and the logic tick.
// Screens are opened by number; each feature adds its own to the ViewRegistry. All changes of screens take effect at
// once.
class CGame : public engine::Object {
public:
    static void Create(); // once, at the launch
    static CGame* Instance(); // null before the launch

    // Screens. A number without a screen changes nothing.
    void ChangeView(int sceneId, unsigned viewId); // another scene drops the old one with all its popups
    void ClosePopupsAndChangeView(int sceneId, unsigned viewId);
    ZQView* ShowPopup(unsigned viewId, bool blur = false); // with blur, what's behind shows as through frosted glass
    void ClosePopup(unsigned viewId = 0); // 0: the top one
    void ClosePopups();
    ZQView* TopView() const; // the top popup, else the main view, or null
    ZQView* GetViewByID(unsigned viewId) const; // null unless it's open
    unsigned CurViewID() const; // the top view's, or 0
    int CurSceneID() const; // 0: none
    bool hasScene() const;

    // Whether the back key may close screens. Besides this switch, modal layers block it while they're open.
    bool isCloseEnable() const { return m_closeEnable && m_closeBlockers == 0; }
    void setCloseEnable(bool enable) { m_closeEnable = enable; }
    void blockClose() { ++m_closeBlockers; }
    void unblockClose() { --m_closeBlockers; }

    // True from the server's message that the player has entered until a lost connection, a kick or a logout.
    bool isInGame() const { return m_inGame; }
    void setInGame(bool inGame) { m_inGame = inGame; }

    bool Init(); // after the resource update: loads the data, starts the logic tick and opens the title screen
    void InitData(); // every manager reads its tables and the player's files, in the order of managers.def
    void ReleaseData();

    // The connection. `then` gets 0 or the error in a later frame, or isn't called if another connection or
    // `DisConnect` comes first. The first two functions show the waiting layer, and a tip when they fail.
    using Connected = std::function<void(int error)>;
    void CreateConnect(bool alternative, Connected then); // to the login server
    void CreateConnectPlat(Connected then); // to the next game server of the list; -1 at once when none is left
    void ReConnect(Connected then); // to the same address again
    void DisConnect();
    void DoReConnect(); // tries several times, behind the waiting layer
    void startWaitMailRequest(); // requests the mails and the friends after 3 s

    int64_t GetTime() const { return m_time; } // seconds since 1970, as of the last logic tick
    static engine::Size GetGameSize(); // 640 x 960, whatever the device
    eBorderType getBorderType() const { return m_borderType; }
    void setBorderType(eBorderType type) { m_borderType = type; }
    engine::Point getScreenScale() const { return m_screenOffset; } // the lower-left corner of the screens
    void setScreenScale(engine::Point offset) { m_screenOffset = offset; }

    void OpenUrl(const std::string& url); // outside the game
    int GetFreeStorageSize(); // in the host's units; 0: unknown
    int64_t GetFreeStorangeSizeByLong(); // nothing in the game uses it
    static std::string getApiURL();
    void Exit();

    void cameToForeground() { m_foregroundPending = true; } // the next tick notifies the top view

private:
    CGame();
    void prepareConnection();
    void UpdateLogic(float);
    void tellForeground();
    void onWaitMailRequestOver(float);

    int64_t m_time;
    int m_closeBlockers = 0;
    bool m_closeEnable = true;
    bool m_inGame = false;
    bool m_foregroundPending = false;
    eBorderType m_borderType = kPlainBorder;
    engine::Point m_screenOffset;
};

engine::Object* openView(unsigned viewId); // null unless it's open

// How managers reach an open screen. Most only have it show their state again. A manager that needs more declares a
// small interface in its own header, which the screen implements:
//
//     refreshView(kPetsView);
//     withView<PetUpgradeListener>(kPetUpgradeView, [](auto& view) { view.onUpgraded(); });
bool refreshView(unsigned viewId);
template <class T, class F>
bool withView(unsigned viewId, F what)
{
    auto* view = engine::as<T>(openView(viewId));
    if (view)
        what(*view);
    return view != nullptr;
}
