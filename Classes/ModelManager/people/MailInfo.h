#pragma once

#include "network/protocol/MailMessages.h"

#include <vector>

struct MailAttachment {
    int kind = -1; // see CProto::stMailAttachment for the values
    uint32_t id = 0;
    uint32_t count = 0;
};

// The data that all mails have. The server sends three lists of mails, and there's a class for the mails of each list.
// Don't rely on `type` to find out a mail's class. Use engine::as<FriendMailInfo>(mail).
struct MailBaseInfo {
    uint64_t id = 0;
    int type = -1; // a CProto::eMailType
    int subType = 0; // for a report about a battle, the game feature that the battle belongs to
    std::string title;
    std::string content;
    uint32_t sendTime = 0;
    int read = 0;
    bool isNew = false; // true until the mail's row was shown for the first time
    int attachState = 0; // above 0 if there are attachments to take
    bool hasDetail = false; // true once the server has sent the attachments

    virtual ~MailBaseInfo() = default;
    void setInfo(const CProto::Mail& mail);
    virtual void setDetailInfo(const CProto::stMailDetailProto&) { hasDetail = true; }
};

struct MailWithAttachments : MailBaseInfo {
    int hasAttach = 0; // above 0 if the mail was sent with attachments, even if they have been taken
    std::vector<MailAttachment> attachments;

    void setDetailInfo(const CProto::stMailDetailProto& detail) override;
};

struct SysMailInfo : MailWithAttachments {
    void setInfo(const CProto::stMailSystemDataProto& mail);
};

struct FriendMailInfo : MailWithAttachments {
    uint64_t senderGuid = 0;
    std::string senderName;

    void setInfo(const CProto::stMailFriendDataProto& mail);
};

struct BattelRecMailInfo : MailBaseInfo {
    uint64_t opponentGuid = 0;
    std::string opponentName;
    bool won = false;

    void setInfo(const CProto::stMailBattleRecDataProto& mail);
};
