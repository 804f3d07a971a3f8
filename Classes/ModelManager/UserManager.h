#pragma once

#include "ModelManager/ModelBaseManager.h"

#include <array>
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

namespace CProto {
struct stRandName;
}
namespace user_zqcard {
class userinfo;
}

// What the client knows of the account, rather than of the character.
class UserManager : public ModelBaseManager {
public:
    static UserManager* Instance();

    // The player's id, which is part of the names of all their files. Stays after a logout.
    uint64_t getGuid() const { return m_guid; }
    void setGuid(uint64_t guid) { m_guid = guid; }
    // The path of a file of the player: playerFile("title_%llu.dat")
    std::string playerFile(const char* pattern) const;

    // How the player has logged in. Of this, only getOZ is stored.
    uint32_t getOZ() const { return m.account; } // the number on the publisher's messenger; nothing in the game uses it
    const std::string& getOpenId() const { return m.openId; }
    const std::string& getA2sig() const { return m.signature; }
    const std::string& getPayToken() const { return m.payToken; }
    const std::string& getPf() const { return m.pf; }
    const std::string& getPfkey() const { return m.pfKey; } // nothing in the game uses it
    const std::string& getSid() const { return m.sessionId; } // of the game server
    void setOZ(uint32_t account) { m.account = account; } // nothing in the game uses it
    void setOpenId(const std::string& id) { m.openId = id; }
    void setA2sig(const std::string& signature) { m.signature = signature; }
    void setPaytoken(const std::string& token) { m.payToken = token; }
    void setPf(const std::string& pf) { m.pf = pf; }
    void setPfkey(const std::string& key) { m.pfKey = key; }
    void setSid(const std::string& id) { m.sessionId = id; }
    // The regional publisher's values outlive a logout.
    const std::string& getNuvotoSessionID() const { return m_publisherSession; }
    const std::string& getNuvotoAcccount() const { return m_publisherAccount; }
    const std::string& getNuvotoTimeStamp() const { return m_publisherTime; }
    void setNuvotoSessionID(const std::string& id) { m_publisherSession = id; }
    void setNuvotoAcccount(const std::string& account) { m_publisherAccount = account; }
    void setNuvotoTimeStamp(const std::string& time) { m_publisherTime = time; }
    int getLoginType() const { return m_loginType; }
    void setLoginType(int type) { m_loginType = type; }

    // Kept on the device from one start to the next; saveLocalData writes them.
    bool getIsNewGuestUsage() const { return m_newGuest; } // no player has entered the game on this device yet; unused
    bool getIsNewGuestIncharge() const { return m_guestTipDue; } // a guest has yet to see the advice before buying
    // When this device first saw the newest partition, and its id. The time is 0 once the player has opened the list.
    int getNewFlagTime() const { return m_newServerTime; }
    int getNewServerPartId() const { return m_newServer; }
    void setIsNewGuestUsage(bool newGuest) { m_newGuest = newGuest; } // nothing in the game uses these two
    void setIsNewGuestIncharge(bool due) { m_guestTipDue = due; }
    void setNewFlagTime(int time) { m_newServerTime = time; }
    void setNewServerPartId(int partition) { m_newServer = partition; }
    const char* getA2SigFromConfig() const { return "a2"; }
    int getChannelIdFromConfig() const { return 0; } // nothing in the game uses it

    bool isShowGuide() const { return m_showGuide; } // false: no newbie guide at all
    void setShowGuide(bool show) { m_showGuide = show; }

    // A newer version of the application in the store. 1: to be announced, 3: being announced, 2: done.
    int getCheckUpdateFinish() const { return m_updateCheck; }
    void setCheckUpdateFinish(int state) { m_updateCheck = state; }
    // What the dialog about it shows: sizes in bytes, the progress of the download, and its address.
    int getNewApkSize() const { return m_update.packageSize; }
    int getPatchSize() const { return m_update.patchSize; }
    int getReceiveDataLen() const { return m_update.received; }
    int getTotalDataLen() const { return m_update.total; }
    const std::string& getNewFeature() const { return m_update.feature; } // nothing in the game uses these ten
    const std::string& getUpdateDownloadUrl() const { return m_update.url; }
    int getUpdateMethod() const { return m_update.method; }
    void setNewApkSize(int bytes) { m_update.packageSize = bytes; }
    void setPatchSize(int bytes) { m_update.patchSize = bytes; }
    void setReceiveDataLen(int bytes) { m_update.received = bytes; }
    void setTotalDataLen(int bytes) { m_update.total = bytes; }
    void setNewFeature(const std::string& text) { m_update.feature = text; }
    void setUpdateDownloadUrl(const std::string& url) { m_update.url = url; }
    void setUpdateMethod(int method) { m_update.method = method; }

    // Random names for new characters, 0 female or 1 male, in the order in which the server sent them. An empty name
    // means that none is left: request more, which come later.
    std::string getRandName(int sex);
    std::string getFirstNewName(int sex); // the first one of the latest batch; getRandName goes on from there
    void sendRandNameRequest(int sex);
    void setNameList(std::span<const CProto::stRandName> names);
    int getNextSeed() const { return m_nextSeed != 0; }
    void setNextSeed(uint32_t seed) { m_nextSeed = seed; }

    const user_zqcard::userinfo& getUserInfo() const { return *m_table; } // wards, and what melting generals yields

    int saveLocalData() override;
    int readLocalData() override;
    void ReleaseData() override;

private:
    struct Login {
        uint32_t account = 0;
        std::string openId, signature, payToken, pf, pfKey, sessionId;
    };
    struct Update {
        int packageSize = 0, patchSize = 0, received = 0, total = 0, method = 0;
        std::string feature, url;
    };
    struct Names {
        std::vector<std::string> names;
        int next = 0;
        size_t firstNew = 0;
    };
    UserManager();
    ~UserManager() override;

    Login m;
    uint64_t m_guid = 0;
    std::string m_publisherSession, m_publisherAccount, m_publisherTime;
    int m_loginType = 0;
    bool m_newGuest = true, m_guestTipDue = true, m_showGuide = true;
    int m_newServerTime = 0, m_newServer = 0;
    int m_updateCheck = 0;
    Update m_update;
    std::array<Names, 2> m_names;
    int m_lastSex = 1;
    uint32_t m_nextSeed = 0;
    std::unique_ptr<user_zqcard::userinfo> m_table;
};
