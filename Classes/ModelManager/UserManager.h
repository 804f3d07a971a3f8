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

// What the client knows about the account, rather than about the character.
class UserManager : public ModelBaseManager {
public:
    static UserManager* Instance();

    // The player's id, which is part of the names of all their files. A logout doesn't clear the id.
    uint64_t getGuid() const { return m_guid; }
    void setGuid(uint64_t guid) { m_guid = guid; }
    // Returns the path of a file that belongs to the player. Example: playerFile("title_%llu.dat"), where "%llu" stands
    // for the player's id.
    std::string playerFile(const char* pattern) const;

    // The data of the player's login. Only the account number (getOZ) is stored on the device.
    uint32_t getOZ() const { return m.account; } // the player's account number on the publisher's messenger
    const std::string& getOpenId() const { return m.openId; }
    const std::string& getA2sig() const { return m.signature; }
    const std::string& getPayToken() const { return m.payToken; }
    const std::string& getPf() const { return m.pf; }
    const std::string& getPfkey() const { return m.pfKey; }
    const std::string& getSid() const { return m.sessionId; } // the id of the session with the game server
    void setOZ(uint32_t account) { m.account = account; }
    void setOpenId(const std::string& id) { m.openId = id; }
    void setA2sig(const std::string& signature) { m.signature = signature; }
    void setPaytoken(const std::string& token) { m.payToken = token; }
    void setPf(const std::string& pf) { m.pf = pf; }
    void setPfkey(const std::string& key) { m.pfKey = key; }
    void setSid(const std::string& id) { m.sessionId = id; }
    // The login data from the regional publisher. A logout doesn't clear it.
    const std::string& getNuvotoSessionID() const { return m_publisherSession; }
    const std::string& getNuvotoAcccount() const { return m_publisherAccount; }
    const std::string& getNuvotoTimeStamp() const { return m_publisherTime; }
    void setNuvotoSessionID(const std::string& id) { m_publisherSession = id; }
    void setNuvotoAcccount(const std::string& account) { m_publisherAccount = account; }
    void setNuvotoTimeStamp(const std::string& time) { m_publisherTime = time; }
    int getLoginType() const { return m_loginType; }
    void setLoginType(int type) { m_loginType = type; }

    // These values are stored on the device. saveLocalData writes them.
    bool getIsNewGuestUsage() const { return m_newGuest; } // true until a player has entered the game
    bool getIsNewGuestIncharge() const { return m_guestTipDue; } // true until a guest has seen the tip about recharging
    // The newest partition, and when this device first saw it. The time is 0 once the player has opened the list of
    // partitions.
    int getNewFlagTime() const { return m_newServerTime; }
    int getNewServerPartId() const { return m_newServer; }
    void setIsNewGuestUsage(bool newGuest) { m_newGuest = newGuest; }
    void setIsNewGuestIncharge(bool due) { m_guestTipDue = due; }
    void setNewFlagTime(int time) { m_newServerTime = time; }
    void setNewServerPartId(int partition) { m_newServer = partition; }
    const char* getA2SigFromConfig() const { return "a2"; }
    int getChannelIdFromConfig() const { return 0; }

    bool isShowGuide() const { return m_showGuide; } // false if the player sees no newbie guide at all
    void setShowGuide(bool show) { m_showGuide = show; }

    // Whether the app store has a newer version of the game. 0: no; 1: yes, but the player doesn't know yet; 2: yes,
    // and the player knows; 3: the dialog that tells the player is open.
    int getCheckUpdateFinish() const { return m_updateCheck; }
    void setCheckUpdateFinish(int state) { m_updateCheck = state; }
    // What the update dialog shows: sizes in bytes, the progress of the download, and the download's address.
    int getNewApkSize() const { return m_update.packageSize; }
    int getPatchSize() const { return m_update.patchSize; }
    int getReceiveDataLen() const { return m_update.received; }
    int getTotalDataLen() const { return m_update.total; }
    const std::string& getNewFeature() const { return m_update.feature; }
    const std::string& getUpdateDownloadUrl() const { return m_update.url; }
    int getUpdateMethod() const { return m_update.method; }
    void setNewApkSize(int bytes) { m_update.packageSize = bytes; }
    void setPatchSize(int bytes) { m_update.patchSize = bytes; }
    void setReceiveDataLen(int bytes) { m_update.received = bytes; }
    void setTotalDataLen(int bytes) { m_update.total = bytes; }
    void setNewFeature(const std::string& text) { m_update.feature = text; }
    void setUpdateDownloadUrl(const std::string& url) { m_update.url = url; }
    void setUpdateMethod(int method) { m_update.method = method; }

    // Random names for new characters. `sex` is 0 for female, 1 for male. An empty name means that the list is used up.
    // Call sendRandNameRequest then; the new names come with the reply.
    std::string getRandName(int sex);
    std::string getFirstNewName(int sex); // the first name of the latest batch; getRandName continues from there
    void sendRandNameRequest(int sex);
    void setNameList(std::span<const CProto::stRandName> names);
    int getNextSeed() const { return m_nextSeed != 0; }
    void setNextSeed(uint32_t seed) { m_nextSeed = seed; }

    // The table of wards, which also says what melting a general yields.
    const user_zqcard::userinfo& getUserInfo() const { return *m_table; }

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
