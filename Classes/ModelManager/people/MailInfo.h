#pragma once

#include "network/protocol/MailMessages.h"

#include <vector>

struct MailAttachment {
    int kind = -1; // as in CProto::stMailAttachment
    uint32_t id = 0;
    uint32_t count = 0;
};

// What all mails have in common. A mail's class depends on the list in which it came, not on its type. To find it out,
// use engine::as<FriendMailInfo>(mail).
struct MailBaseInfo {
    uint64_t id = 0;
    int type = -1; // CProto::eMailType
    int subType = 0; // for the record of a battle: the feature that the battle belongs to
    std::string title;
    std::string content;
    uint32_t sendTime = 0;
    int read = 0;
    bool isNew = false; // the mail's row shows a mark once, and then clears this
    int attachState = 0; // above 0: something waits to be taken
    bool hasDetail = false; // the server has sent the attachments

    virtual ~MailBaseInfo() = default;
    void setInfo(const CProto::Mail& mail);
    virtual void setDetailInfo(const CProto::stMailDetailProto&) { hasDetail = true; }
};

struct MailWithAttachments : MailBaseInfo {
    int hasAttach = 0; // above 0: the mail came with attachments, taken or not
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
