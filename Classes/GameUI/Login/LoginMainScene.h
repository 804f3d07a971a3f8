#pragma once

#include "Framework/Screen.h"
#include "ModelManager/LoginManager.h"

// The title screen. It opens the publisher's login by itself. Once the servers are known, it suggests one to the
// player.
class LoginMainScene : public Screen, public LoginManagerDelegate {
public:
    ~LoginMainScene() override;
    bool init() override;

    void showBtn(bool show); // shows or hides the login button
    void showMiniServerList(bool show); // shows or hides the suggested server, with its buttons
    void checkLoginView(); // opens the publisher's login again if the player has logged out

    void onEnter() override;
    void onExit() override;
    void update(float seconds) override;
    void appResumed() override;
    void onServerList(const CProto::stPartInfo* partitions, int count) override;
    void onLoggedOut() override;

private:
    void onChooseNuvoto();
    void onLogout();
    void onEnterGame();
    void offer(const CProto::stPartInfo& partition);
    void markNewServer();

    float m_untilLogin = 2; // seconds until the publisher's login opens by itself
    bool m_loggingOut = false; // the player has pressed this screen's logout button
};
