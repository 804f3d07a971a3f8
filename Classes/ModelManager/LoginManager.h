#pragma once

#include "ModelManager/StoryListener.h"

#include <cstdint>
#include <string>
#include <vector>

namespace CProto {
struct stPartInfo;
struct ZQCMD_CSC_PUBLICYSC;
}

enum LoginState {
    kLoggedOut = 0,
    kPlatformLogin = 2, // asking the login server to check the account
    kDispatch = 3, // asking the login server for the chosen partition's game server
    kGameServerLogin = 4, // asking the game server to let the player in
    kOpeningStory = 5, // a new account is watching its opening story
    kCharacterCreated = 6,
    kEntered = 7,
};

// Implemented by the title screen.
class LoginManagerDelegate : public engine::Delegate {
public:
    virtual void onServerList(const CProto::stPartInfo* servers, int count) = 0;
    virtual void onLoggedOut() = 0;
};

// Implemented by the screen behind the login's popups.
class LoginBackdrop {
public:
    virtual void setBg(const std::string& path) = 0; // shows this scene file in place of the current one

protected:
    ~LoginBackdrop() = default;
};

// Implemented by the settlement screen after a battle. While the player shares a photo, the screen waits for a call of
// actionAgain.
class SharedSettlement {
public:
    virtual void actionAgain() = 0;

protected:
    ~SharedSettlement() = default;
};

class ResDelegate : public engine::Delegate {
public:
    virtual void onProgress(int percent) = 0;
};

// Leads the player from the publisher's login into the game, and logs them out. Each step is started by a reply from
// the server, a call from the host or a login screen.
//
// A new account first goes through the opening video, a battle and two stories. The battle ends with
// setLoginState(kOpeningStory).
class LoginManager : public engine::Object, public IStoryListener {
public:
    static LoginManager* Instance();

    int getLoginState() const { return m_state; }
    // Sets the state and does what it stands for, such as sending a login request. Until this function returns,
    // getLoginState returns the old state.
    void setLoginState(int state);

    // The publisher's login runs in the host, which then calls loginOnNuvoti.
    void nuvotiLogin();
    void loginOnNuvoti(const std::string& sign, const std::string& account, const std::string& timeStamp);
    std::string getLoginPlatform() const; // the platform's name in login requests
    void logon(bool toGameServer); // connects and logs in; on failure, shows a tip and logs out
    // Called when the usual login server redirects the player to the alternative one. Logs in there and returns true.
    // Returns false for a second redirect, because the two servers could send the player back and forth forever.
    bool followRedirect();
    void reSendGSVersion(); // logs in to the game server again after a reconnect
    void logout(); // asks the host to log out; the host's callback then calls delayLogout
    void delayLogout(); // returns to the title screen a moment later, or after a running resource update
    void invokeVQRefreshToken() { } // this publisher's tokens don't expire

    // Partitions are separate worlds of the game. "Last" partitions are the ones where the account has played before.
    // Each new list from the server replaces the old records, so keep a partition's id, not a pointer to its record.
    void handlePartlist_publisY(const CProto::ZQCMD_CSC_PUBLICYSC& reply);
    void setServerlistDelegate(LoginManagerDelegate* delegate) { m_listDelegate = delegate; }
    int getPartInfoSize() const;
    const CProto::stPartInfo* getPartInfo(int index) const; // null if there's no such index
    const CProto::stPartInfo* partitionWithId(int id) const; // null if there's none
    int getLastPartInfoSize() const { return int(m_lastPartitions.size()); }
    int getLastPartInfo(int index) const; // a partition's id; -1 if there's no such index
    // Sets the partition that the title screen offers. Null means none.
    void setPartInfoFind(const CProto::stPartInfo* partition);
    const CProto::stPartInfo* getPartInfoFind() const { return partitionWithId(m_offered); }
    void dispatchPart(int16_t partition); // logs in to the partition that the player has chosen
    int16_t getPardId() const { return m_partition; }

    // The player's position in the login queue; -1 if they aren't in it.
    int getWaittingCount() const { return m_waitingCount; }
    void setWaittingCount(int count) { m_waitingCount = count; }
    // How many logic ticks are left until the login buttons work again.
    int getClickCountDown() const { return m_clickCountDown; }
    void setClickCountDown(int ticks) { m_clickCountDown = ticks; }
    void setGender(int gender) { m_gender = gender; } // the sex of the character that's being created; 1 is male
    // The delegate is notified while resources are loaded.
    void setResDelegate(ResDelegate* delegate) { m_resDelegate = delegate; }

    // Starts a new account's first battle after the opening video; further calls do nothing.
    void delayInvokeLocalFight();
    // Lets the settlement screen continue after the player has shared a photo.
    void delayInvokeJiesuanActionAgain();
    void onStoryCompleted(STORY_COMPLETE_TYPE type, bool failed) override;
    // Makes the notices open the next time that the player enters the game.
    void showNoticesOnEntry() { m_showNotices = true; }

    void setDeviceToken(const std::string& token) { m_deviceToken = token; } // for the publisher's push notifications
    const std::string& getDeviceToken() const { return m_deviceToken; }
    // The game server asks for the account of another push service, which this game doesn't use.
    std::string getFKToken() const { return {}; }
    std::string getFKAccount() const { return {}; }
    bool checkGuestMode() { return false; } // this game has no guests
    bool checkGuestInchargeTips() { return false; } // shows no tip about recharging, because only guests need one

private:
    LoginManager();
    ~LoginManager() override;

    void connectToLogin(float);
    void startFirstBattle(float);
    void continueSettlement(float);
    void backToTitle(float);
    void tellOpeningStory();
    void tellStory(int scene, STORY_COMPLETE_TYPE type);
    void enterGame();
    void registerDevice();

    int m_state = kLoggedOut;
    bool m_redirected = false; // whether `followRedirect` has been used for this login
    bool m_newCharacter = false; // true while a new account goes through its two stories
    bool m_firstBattle = false; // whether the new account's first battle has started
    bool m_showNotices = false;

    std::vector<CProto::stPartInfo> m_partitions;
    std::vector<int> m_lastPartitions; // ids of partitions where the account has played, the latest first
    int m_offered = -1;
    int16_t m_partition = 0;
    engine::WeakRef<LoginManagerDelegate> m_listDelegate;
    engine::WeakRef<ResDelegate> m_resDelegate;

    int m_waitingCount = -1;
    int m_clickCountDown = 0;
    int m_gender = 1;
    std::string m_deviceToken;
};
