#pragma once

#include "engine/base/geometry.h"
#include "engine/base/object.h"

#include <cstdint>
#include <functional>
#include <string>

class ZQView;

enum SceneId : int {
    kFirstStartScene = -1, // downloads updates before the game starts
    kLoginScene = 1,
    kGameScene = 2, // the home screen and all features, with the bars above and below them
    kMiniGameScene = 3, // a general's mini-game, without the bars
    kBattleScene = 4,
};

// What surrounds a screen of 640 x 960 points on this device: nothing, bands above and below, or bands at the sides.
enum eBorderType { kPlainBorder, kTallPhone, kTablet };

// The game's controller: which screen is open, whether the player is in the game, the connection, and the logic tick.
// Screens are opened by the ids of ViewIds.h. Changes of screens take effect at once.
class CGame : public engine::Object {
public:
    static void Create(); // called once, at the launch
    static CGame* Instance(); // null before the launch

    // Opening and closing screens. An id without a screen changes nothing.
    void ChangeView(int sceneId, unsigned viewId);
    void ClosePopupsAndChangeView(int sceneId, unsigned viewId);
    ZQView* ShowPopup(unsigned viewId, bool blur = false); // `blur` blurs everything behind the popup
    void ClosePopup(unsigned viewId = 0); // 0 closes the top popup
    void ClosePopups();
    ZQView* TopView() const; // the top popup, or the main view if no popup is open; may be null
    ZQView* GetViewByID(unsigned viewId) const; // null if it isn't open
    unsigned CurViewID() const; // the id of the top view, or 0
    int CurSceneID() const; // 0 if there's no scene
    bool hasScene() const;

    // Whether the back key may close screens. `setCloseEnable` switches this on and off. A modal layer blocks the back
    // key while it's open, with `blockClose` and `unblockClose`.
    bool isCloseEnable() const { return m_closeEnable && m_closeBlockers == 0; }
    void setCloseEnable(bool enable) { m_closeEnable = enable; }
    void blockClose() { ++m_closeBlockers; }
    void unblockClose() { --m_closeBlockers; }

    // True once the server has let the player in, until the connection is lost or the player is kicked or logs out.
    bool isInGame() const { return m_inGame; }
    void setInGame(bool inGame) { m_inGame = inGame; }

    bool Init(); // loads the data, starts the logic tick and opens the title screen
    void InitData(); // every manager reads its tables and the player's files, in the order of managers.def
    void ReleaseData();

    // These functions connect to a server. `then` is called in a later frame, with 0 or an error code. It isn't called
    // if another connection is started or `DisConnect` is called before that. CreateConnect and CreateConnectPlat show
    // the waiting layer, and a tip if the connection fails.
    using Connected = std::function<void(int error)>;
    void CreateConnect(bool alternative, Connected then); // connects to the usual or the alternative login server
    // Connects to the next game server in the list. If there are no more, calls `then(-1)` before it returns.
    void CreateConnectPlat(Connected then);
    void ReConnect(Connected then); // connects to the same address again
    void DisConnect();
    void DoReConnect(); // tries several times, and shows the waiting layer meanwhile
    void startWaitMailRequest(); // after 3 s, requests the player's mails and friends

    int64_t GetTime() const { return m_time; } // seconds since 1970, as of the last logic tick
    static engine::Size GetGameSize(); // 640 x 960 on every device
    eBorderType getBorderType() const { return m_borderType; }
    void setBorderType(eBorderType type) { m_borderType = type; }
    // Not a scale, but the position of the screens' lower-left corner.
    engine::Point getScreenScale() const { return m_screenOffset; }
    void setScreenScale(engine::Point offset) { m_screenOffset = offset; }

    void OpenUrl(const std::string& url); // opens it in the device's browser
    int GetFreeStorageSize(); // free space on the device, in MB; 0 if unknown
    int64_t GetFreeStorangeSizeByLong(); // the same in bytes; unused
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

engine::Object* openView(unsigned viewId); // returns the view if it's already open, else null

// How managers reach an open screen. Most managers only refresh it. A manager that needs more declares a small
// interface in its own header, which the screen implements:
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
