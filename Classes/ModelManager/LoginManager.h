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

// The title screen.
class LoginManagerDelegate : public engine::Delegate {
public:
    virtual void onServerList(const CProto::stPartInfo* servers, int count) = 0;
    virtual void onLoggedOut() = 0;
};

// The screen behind the login's popups.
class LoginBackdrop {
public:
    virtual void setBg(const std::string& path) = 0; // a scene file, which replaces the last one

protected:
    ~LoginBackdrop() = default;
};

// The settlement screen of a battle, which waits while the player shares it.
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

// The way from the publisher's login into the game, and the way out. The server's replies, the host's calls and the
// login screens lead from step to step.
//
// A new account first goes through the opening video, a battle and two stories. The battle ends with
// setLoginState(kOpeningStory). Nothing in the game uses getDeviceToken.
class LoginManager : public engine::Object, public IStoryListener {
public:
    static LoginManager* Instance();

    int getLoginState() const { return m_state; }
    void setLoginState(int state); // acts on the new state; until it returns, getLoginState gives the old one

    // The publisher's login runs in the host, which then calls loginOnNuvoti.
    void nuvotiLogin();
    void loginOnNuvoti(const std::string& sign, const std::string& account, const std::string& timeStamp);
    std::string getLoginPlatform() const; // the platform's name in login requests
    void logon(bool toGameServer); // connects and logs in; on failure, shows a tip and logs out
    void reSendGSVersion(); // logs in to the game server again after a reconnect
    void logout(); // asks the host, which answers with a call that leads to delayLogout
    void delayLogout(); // back to the title screen a moment later, or after a running resource update
    void invokeVQRefreshToken() { } // this publisher's tokens don't expire

    // The server's partitions, which are the worlds of the game, and those where the account has played before. Each
    // new list replaces them, so keep a partition's id, not its pointer.
    void handlePartlist_publisY(const CProto::ZQCMD_CSC_PUBLICYSC& reply);
    void setServerlistDelegate(LoginManagerDelegate* delegate) { m_listDelegate = delegate; }
    int getPartInfoSize() const;
    const CProto::stPartInfo* getPartInfo(int index) const; // null outside the list
    const CProto::stPartInfo* partitionWithId(int id) const; // null: none
    int getLastPartInfoSize() const { return int(m_lastPartitions.size()); }
    int getLastPartInfo(int index) const; // an id; -1 outside the list
    void setPartInfoFind(const CProto::stPartInfo* partition); // the partition that the title screen offers; null: none
    const CProto::stPartInfo* getPartInfoFind() const { return partitionWithId(m_offered); }
    void dispatchPart(int16_t partition); // logs in to the partition that the player has chosen
    int16_t getPardId() const { return m_partition; }

    int getWaittingCount() const { return m_waitingCount; } // the place in the login queue; -1: not in it
    void setWaittingCount(int count) { m_waitingCount = count; }
    int getClickCountDown() const { return m_clickCountDown; } // logic ticks until the login buttons work again
    void setClickCountDown(int ticks) { m_clickCountDown = ticks; }
    void setGender(int gender) { m_gender = gender; } // of the character being made: 1 male
    void setResDelegate(ResDelegate* delegate) { m_resDelegate = delegate; } // shows how far resources are loaded

    void delayInvokeLocalFight(); // the opening video has ended; a second call changes nothing
    void delayInvokeJiesuanActionAgain(); // a story's photo was shared; the settlement screen goes on if it's on top
    void onStoryCompleted(STORY_COMPLETE_TYPE type, bool failed) override;
    void showNoticesOnEntry() { m_showNotices = true; } // the next time that the player enters the game

    void setDeviceToken(const std::string& token) { m_deviceToken = token; } // for the publisher's push notifications
    const std::string& getDeviceToken() const { return m_deviceToken; }
    std::string getFKToken() const { return {}; } // for another notification service, which the game server asks about
    std::string getFKAccount() const { return {}; }
    bool checkGuestMode() { return false; } // this game has no guests
    bool checkGuestInchargeTips() { return false; } // true: a guest is shown advice before buying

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
    bool m_newCharacter = false; // from the opening story to the end of the new character's own story
    bool m_firstBattle = false; // the new account's first battle has been started
    bool m_showNotices = false;

    std::vector<CProto::stPartInfo> m_partitions;
    std::vector<int> m_lastPartitions; // ids, the latest first
    int m_offered = -1;
    int16_t m_partition = 0;
    engine::WeakRef<LoginManagerDelegate> m_listDelegate;
    engine::WeakRef<ResDelegate> m_resDelegate;

    int m_waitingCount = -1;
    int m_clickCountDown = 0;
    int m_gender = 1;
    std::string m_deviceToken;
};
