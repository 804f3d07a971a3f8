#pragma once

#include "engine/base/object.h"
#include "ModelManager/people/MailInfo.h"

#include <map>
#include <memory>
#include <set>

class ZQText;

// Flags that say which lists of mails to search.
enum MAIL_TYPE { kSystemMails = 1, kFriendMails = 2, kBattleMails = 4, kAllMails = 7 };

// The player's mails, in three lists: from the system, from friends, and reports about battles. The newest mail comes
// first. A type is a CProto::eMailType; for other numbers, the list is empty. Mails are valid until they're deleted or
// the server sends all mails again. Functions return null if there's no such mail.
class MailManager {
public:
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
    // The name in the first mail from this player; empty if there's none.
    std::string getSenderNameByGuid(uint64_t guid) const;

    // The list that the mail screen shows.
    int getMailType() const { return m_type; }
    void setMailType(int type) { m_type = type; }
    int getCurMailTypeCnt() const { return getMailCount(m_type); }
    MailBaseInfo* getCurMailTypeBaseInfoByIdx(int index) const;
    MailBaseInfo* getCurMailTypeBaseInfoByMailID(uint64_t id) const { return findIn(m_type, id); }
    void checkUnreadSortDelete(); // asks the player, then has the server delete the read mails of the current type

    // The mail in the details popup, and the player to whom a new mail goes. 0 if there's none.
    uint64_t getDetailMailID() const { return m_detailId; }
    void setDetailMailID(uint64_t id) { m_detailId = id; }
    // `lists` is a combination of MAIL_TYPE values.
    MailBaseInfo* getCurDetailMailInfo(int lists) const { return find(lists, m_detailId); }
    uint64_t getSendGuid() const { return m_receiver; }
    void setSendGuid(uint64_t guid) { m_receiver = guid; }

    // New mails, for the red dots. A mail is new until the player opens it, or opens the list that it's in.
    bool getHasNewMail() const { return m_hasNew; }
    int getUnreadMailCount(int type) const;
    int getUnReadSysCnt() const { return getUnreadMailCount(CProto::eMailSystem); }
    int getUnReadFriCnt() const { return getUnreadMailCount(CProto::eMailFriend); }
    int getUnReadBatCnt() const { return getUnreadMailCount(CProto::eMailBattleRec); }
    int getNewMailCntTot() const { return getUnReadSysCnt() + getUnReadFriCnt() + getUnReadBatCnt(); }
    void readMail(MailBaseInfo* mail); // each call lowers the number of unread mails, even if the mail was read before
    void clearNewMail(int type);

    // Previews of mails, kept until the mail screen closes, so that its rows don't lay out the same text again.
    // `cacheRich` does nothing if there's already a preview of this mail.
    void cacheRich(uint64_t id, ZQText* text);
    ZQText* getCacheRich(uint64_t id) const;
    void clearCacheRich();

    // True until the server has sent the first list of mails after the login.
    bool getNeedFullList() const { return m_needsFullList; }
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
    // Types and ids of new mails whose list the player has opened. After a reconnect, the server sends them again as
    // new, but they aren't counted again.
    std::set<std::pair<int, uint64_t>> m_seen;
    std::map<uint64_t, std::string> m_senders;
    std::map<uint64_t, engine::Ref<ZQText>> m_previews;
    int m_type = CProto::eMailSystem;
    uint64_t m_detailId = 0, m_receiver = 0;
    bool m_hasNew = false, m_needsFullList = true;
};
