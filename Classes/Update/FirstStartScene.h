#pragma once

#include "Base/FileManager.h"
#include "Framework/Screen.h"
#include "network/PagRequest.h"
#include "Update/DownLoadList.h"

#include <map>

// The first screen of every start. It updates the downloaded resources and enters the game. The full set for this
// version of the client is downloaded once, then only what has changed since.
class FirstStartScene : public Screen, public MHttpResponse, public UnzipListener {
public:
    bool init() override;

    // The version of the resources in use. The login server compares it with its own.
    static int GetCurrVersion();
    // Opens this screen to download the version that the login server requires. If it isn't available yet, the screen
    // says so and offers to try again.
    static void updateTo(int requiredVersion);

    void onEnter() override;
    void appResumed() override;
    bool ccTouchBegan(engine::Touch* touch) override;
    void update(float) override;
    void HandleHttpData(const std::string& data, const std::string& tag) override;
    void HandleHttpError(int status, const std::string& tag) override;
    void UnzipFinished(bool failed) override;

private:
    // Each frame runs the step that `go` has set. No step is set while the screen waits for a reply, for the unzip
    // thread or for the player.
    using Step = void (FirstStartScene::*)();
    void go(Step step) { m_step = step; }
    void goLater(Step step, float seconds);
    void goNow(float);

    void checkResources();
    void requestFullSet();
    void fetchPart();
    void installPackage();
    void finishSet();
    void checkStore();
    void requestVersion();
    void requestUpdate();
    void askPlayer();
    void showDownload();
    void enterGame();

    // These handle the replies. They return false if a reply is invalid.
    bool gotList(const std::string& list);
    bool gotPart(const std::string& part);
    bool gotVersion(const std::string& text);

    // Called after errors. What was downloaded before is kept for the next attempt.
    void fullSetFailed(STR_CONST why);
    void tryAgain(Step step, STR_CONST why); // tries again without asking the player
    void noRoom();
    void showError(STR_CONST text);
    void retry();

    // Called by the buttons of the dialog about a large update.
    void DoUpdate();
    void CancelUpdate();

    void request(const std::string& url, const char* tag);
    bool awaitsPart() const;
    void SetTip(const DisplayText& text);
    void showBar(float done, int total);
    void openingEnded(ZQCCBNode*, const std::string&);

    struct HttpStep;
    static const HttpStep kHttpSteps[];
    static const HttpStep& stepOf(const std::string& tag);

    Step m_step = nullptr, m_laterStep = nullptr;
    DownLoadList m_set = DownLoadList::FullSet();
    int m_installing = 0; // the package that is being installed
    int m_latest = 0; // the latest version of the resources
    int m_agreed = 0; // the version for which the player has agreed to a large download
    std::string m_awaited; // tag of the pending request
    std::map<std::string, int> m_notFound; // for each request's tag, the number of "not found" replies in a row
    bool m_opening = true; // true while the first animation plays
    bool m_inTrouble = false; // true from an error until a later attempt succeeds
    float m_pause = 0; // seconds of the last pause between two attempts, without the random change in `tryAgain`
};
