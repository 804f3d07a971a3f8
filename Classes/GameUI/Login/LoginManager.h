#pragma once

#include "ScreenDelegates.h"

#include <cstdint>
#include <string>

namespace CProto {
struct ZQCMD_CSC_PUBLICYSC;
}

enum LoginState {
    kLoggedOut = 0,
    kPlatformLogin = 2, // the login server is asked who this is
    kDispatch = 3, // it's asked for the chosen partition's game server
    kGameServerLogin = 4, // that one is asked to let the player in
    kOpeningStory = 5, // of a new account
    kCharacterCreated = 6,
    kEntered = 7,
};

// The road from the publisher's login into the game, and the way out. Its steps follow from the server's replies, the
// host's calls and the login screens.
class LoginManager : public engine::Object {
public:
    static LoginManager* Instance();

    int getLoginState() const { return m_state; }
    void setLoginState(int state); // does what the step asks for; meanwhile getLoginState gives the one before

    // The publisher's login runs in the host, which answers with a call.
    void nuvotiLogin();
    void loginOnNuvoti(const std::string& sign, const std::string& account, const std::string& timeStamp);
    std::string getLoginPlatform() const; // as login requests say it
    void logon(bool toGameServer); // connects and goes on; else the player is told and logged out
    void reSendGSVersion(); // after the connection was lost and found again
    void logout(); // asks the host, which answers with a call that leads to delayLogout
    void delayLogout(); // back to the title screen in a moment; resources that are being updated go first
    void invokeVQRefreshToken() { } // this publisher's tokens last

    // The server's partitions, the worlds of the game, and where the account has played before.
    void handlePartlist_publisY(const CProto::ZQCMD_CSC_PUBLICYSC& reply);
    void dispatchPart(int16_t partition); // the player's choice
    int16_t getPardId() const { return m_partition; }

    int getWaittingCount() const { return m_waitingCount; } // the place in the login queue; -1: not in it
    void setWaittingCount(int count) { m_waitingCount = count; }
    int getClickCountDown() const { return m_clickCountDown; } // logic ticks until the login buttons work again
    void setClickCountDown(int ticks) { m_clickCountDown = ticks; }
    void setGender(int gender) { m_gender = gender; } // of the character being made: 1 male

    void delayInvokeLocalFight(); // the first battle, in a moment

    void setDeviceToken(const std::string& token); // for the publisher's notices
    std::string getFKToken() const { return {}; } // another notice service, which the game server asks about
    std::string getFKAccount() const { return {}; }
    bool checkGuestInchargeTips(); // true: a guest is told first what to consider before buying

private:
    void backToTitle(float);

    int m_state = kLoggedOut;
    int16_t m_partition = 0;
    int m_waitingCount = -1;
    int m_clickCountDown = 0;
    int m_gender = 1;
};
