#pragma once
#include "codec.h"

// Messages about mails and their attachments.
namespace CProto {

enum eMailType : uint8_t {
    eMailSystem = 0,
    eMailFriend = 1,
    eMailBattleRec = 2,
};

struct stMailBaseInfo {
    uint64_t mailid = 0;
    eMailType mailtype = eMailSystem;
    uint8_t subtype = 0; // for a mail about a battle: the feature that the battle belongs to
    uint8_t isread = 0;
    uint8_t isnew = 0;
    uint8_t attachstate = 0; // not 0: the mail has attachments that the player hasn't taken

    void fields(auto& c) { c(mailid, mailtype, subtype, isread, isnew, attachstate); }
};

struct Mail {
    stMailBaseInfo base;
    proto_string<> title;
    uint32_t sendtime = 0;
    proto_string<> content;

    void fields(auto& c) { c(base, title, sendtime, content); }
};

struct stMailSystemDataProto : Mail {
    uint8_t hasattach = 0;

    void fields(auto& c)
    {
        Mail::fields(c);
        c(hasattach);
    }
};

struct stMailFriendDataProto : Mail {
    uint8_t hasattach = 0;
    uint64_t senderguid = 0;
    proto_string<> sendername;

    void fields(auto& c)
    {
        Mail::fields(c);
        c(hasattach, senderguid, sendername);
    }
};

struct stMailBattleRecDataProto : Mail {
    uint64_t guid = 0;
    proto_string<> name;
    uint8_t result = 0; // 1: the player won

    void fields(auto& c)
    {
        Mail::fields(c);
        c(guid, name, result);
    }
};

struct stMailAttachment {
    // 0 experience, 1 silver, 2 item or equipment, 3 and 9 general, 5 energy, 6 spirit, 7 affection, 8 skill, 10 gift,
    // 12 chest, 17 gold
    uint16_t type = 0;
    uint32_t id = 0;
    uint32_t count = 0;

    void fields(auto& c) { c(type, id, count); }
};

struct stMailDetailProto {
    stMailBaseInfo base;
    List<stMailAttachment> attachments;

    void fields(auto& c) { c(base, attachments); }
};

using MailIds = List<uint64_t, uint16_t>;

struct ZQCMD_CSC_MAIL_LISTCS : Body<800, ZQCMD_CSC_MAIL_LISTCS> {
    uint16_t value = 0;

    void fields(auto& c) { c(value); }
};

struct ZQCMD_CSC_MAIL_LISTSC : Body<800, ZQCMD_CSC_MAIL_LISTSC> {
    List<uint8_t> flags;
    uint16_t value = 0;
    List<stMailSystemDataProto, uint16_t> system_mails;
    List<stMailFriendDataProto, uint16_t> friend_mails;
    List<stMailBattleRecDataProto, uint16_t> battle_mails;

    // Whether these lists contain all mails. Otherwise they only contain new and changed mails.
    bool complete() const { return bit(flags, 0); }

    void fields(auto& c) { c(flags, value, system_mails, friend_mails, battle_mails); }
};

struct ZQCMD_CSC_MAIL_DETAILCS : Body<801, ZQCMD_CSC_MAIL_DETAILCS> {
    uint64_t mailid = 0;

    void fields(auto& c) { c(mailid); }
};

struct ZQCMD_CSC_MAIL_DETAILSC : Body<801, ZQCMD_CSC_MAIL_DETAILSC> {
    stMailDetailProto detail;

    void fields(auto& c) { c(detail); }
};

struct ZQCMD_CSC_MAIL_SENDCS : Body<802, ZQCMD_CSC_MAIL_SENDCS> {
    uint16_t mailtype = 0; // an eMailType, but in 16 bits
    uint64_t receiver = 0;
    proto_string<> title;
    proto_string<> content;

    void fields(auto& c) { c(mailtype, receiver, title, content); }
};

struct ZQCMD_CSC_MAIL_SENDSC : Body<802, ZQCMD_CSC_MAIL_SENDSC> {
    uint16_t result = 0; // 0: sent

    void fields(auto& c) { c(result); }
};

struct ZQCMD_CSC_MAIL_DELETECS : Body<803, ZQCMD_CSC_MAIL_DELETECS> {
    eMailType mailtype = eMailSystem;
    uint8_t all_read = 0; // 1: deletes all read mails of this type; mailids is empty then
    MailIds mailids;

    void fields(auto& c) { c(mailtype, all_read, mailids); }
};

struct ZQCMD_CSC_MAIL_DELETESC : Body<803, ZQCMD_CSC_MAIL_DELETESC> {
    MailIds mailids;

    void fields(auto& c) { c(mailids); }
};

struct ZQCMD_CSC_MAIL_GET_ATTACHCS : Body<804, ZQCMD_CSC_MAIL_GET_ATTACHCS> {
    MailIds mailids;

    void fields(auto& c) { c(mailids); }
};

struct ZQCMD_CSC_MAIL_GET_ATTACHSC : Body<804, ZQCMD_CSC_MAIL_GET_ATTACHSC> {
    List<stMailBaseInfo, uint16_t> mails;

    void fields(auto& c) { c(mails); }
};

// Sends the player's feedback on the game to its developers.
struct ZQCMD_CSC_MAIL_FEEDBACKCS : Body<805, ZQCMD_CSC_MAIL_FEEDBACKCS> {
    proto_string<> text;

    void fields(auto& c) { c(text); }
};

}
