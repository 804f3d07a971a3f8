#pragma once

#include "engine/base/object.h"
#include "ModelManager/people/MailInfo.h"

#include <map>
#include <memory>

class ZQText;

// Which lists to search, as bits.
enum MAIL_TYPE { kSystemMails = 1, kFriendMails = 2, kBattleMails = 4, kAllMails = 7 };

// The player's mails in three lists, each with the newest first: the system's, the friends' and the records of battles.
// A type is a CProto::eMailType; any other number is a list that stays empty. Mails are valid until they're deleted or
// the server sends all mails again; null: there's no such mail.
class MailManager {
public: // nothing in the game uses getNeedFullList, getSysMailByID, getFriendMailByID or getBattleRecMailByID
    static MailManager* Instance();

    int getMailCount(int type) const;
    MailBaseInfo* getBaseMailByID(uint64_t id) const { return find(kAllMails, id); }
    SysMailInfo* getSysMailByID(uint64_t id) const { return static_cast<SysMailInfo*>(find(kSystemMails, id)); }
    FriendMailInfo* getFriendMailByID(uint64_t id) const
    {
        return static_cast<FriendMailInfo*>(find(kFriendMails, id));
    }
    BattelRecMailInfo* getBattleRecMailByID(uint64_t id) const
    {
        return static_cast<BattelRecMailInfo*>(find(kBattleMails, id));
    }
    std::string getSenderNameByGuid(uint64_t guid) const; // taken from the player's first mail; empty: unknown

    // The list on the mail screen
    int getMailType() const { return m_type; }
    void setMailType(int type) { m_type = type; }
    int getCurMailTypeCnt() const { return getMailCount(m_type); }
    MailBaseInfo* getCurMailTypeBaseInfoByIdx(int index) const;
    MailBaseInfo* getCurMailTypeBaseInfoByMailID(uint64_t id) const { return findIn(m_type, id); }
    void checkUnreadSortDelete(); // has the server delete that list's read mails, once the player has agreed

    // The mail in the detail popup, and the player to whom a new mail goes; 0: none.
    uint64_t getDetailMailID() const { return m_detailId; } // nothing in the game uses it
    void setDetailMailID(uint64_t id) { m_detailId = id; }
    MailBaseInfo* getCurDetailMailInfo(int lists) const { return find(lists, m_detailId); } // MAIL_TYPE
    uint64_t getSendGuid() const { return m_receiver; }
    void setSendGuid(uint64_t guid) { m_receiver = guid; }

    // The badges count what came as new, less what the player has read or looked at since.
    bool getHasNewMail() const { return m_hasNew; }
    int getUnreadMailCount(int type) const;
    int getUnReadSysCnt() const { return getUnreadMailCount(CProto::eMailSystem); }
    int getUnReadFriCnt() const { return getUnreadMailCount(CProto::eMailFriend); }
    int getUnReadBatCnt() const { return getUnreadMailCount(CProto::eMailBattleRec); }
    int getNewMailCntTot() const { return getUnReadSysCnt() + getUnReadFriCnt() + getUnReadBatCnt(); }
    void readMail(MailBaseInfo* mail); // lowers the count on every call
    void clearNewMail(int type);

    // The previews that rows have laid out, kept until the mail screen closes. A mail keeps its first preview.
    void cacheRich(uint64_t id, ZQText* text);
    ZQText* getCacheRich(uint64_t id) const;
    void clearCacheRich();

    bool getNeedFullList() const { return m_needsFullList; } // no list of mails has come since the login
    void parseMailList(const CProto::ZQCMD_CSC_MAIL_LISTSC& list);
    void parseMailDetail(const CProto::ZQCMD_CSC_MAIL_DETAILSC& reply);
    void parseMailSendRes(const CProto::ZQCMD_CSC_MAIL_SENDSC& reply);
    void parseMailDelRes(const CProto::ZQCMD_CSC_MAIL_DELETESC& reply);
    void parseMailAttach(const CProto::ZQCMD_CSC_MAIL_GET_ATTACHSC& reply);

    void ReleaseData();

private:
    struct Box {
        std::vector<std::unique_ptr<MailBaseInfo>> mails;
        int unread = 0;
    };

    MailManager();
    MailBaseInfo* findIn(int type, uint64_t id) const;
    MailBaseInfo* find(int lists, uint64_t id) const;
    template <class Info>
    void receive(CProto::eMailType type, const auto& mails);
    void countAsRead(const MailBaseInfo& mail);
    void deleteMail(uint64_t id);

    std::array<Box, 3> m_boxes;
    std::map<uint64_t, std::string> m_senders;
    std::map<uint64_t, engine::Ref<ZQText>> m_previews;
    int m_type = CProto::eMailSystem;
    uint64_t m_detailId = 0, m_receiver = 0;
    bool m_hasNew = false, m_needsFullList = true;
};
