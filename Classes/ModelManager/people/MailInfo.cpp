/*
 * Copies mail messages from the server into the records that the mail lists hold. The setInfo()
 * functions aren't virtual, so the caller has to know the mail's class, but setDetailInfo() works
 * through a base pointer.
 */
#include "ModelManager/people/MailInfo.h"

using namespace CProto;

// Leaves `hasDetail` and the attachments alone, so a mail that is sent again keeps its details.
void MailBaseInfo::setInfo(const Mail& mail)
{
    id = mail.base.mailid;
    type = int8_t(mail.base.mailtype);
    subType = int8_t(mail.base.subtype);
    read = int8_t(mail.base.isread);
    isNew = mail.base.isnew != 0;
    attachState = int8_t(mail.base.attachstate);
    title = mail.title;
    content = mail.content;
    sendTime = mail.sendtime;
}

void MailWithAttachments::setDetailInfo(const stMailDetailProto& detail)
{
    MailBaseInfo::setDetailInfo(detail);
    // Without this, a second detail reply would add the same attachments again.
    attachments.clear();
    for (auto& attachment : detail.attachments)
        attachments.push_back({ attachment.type, attachment.id, attachment.count });
}

void SysMailInfo::setInfo(const stMailSystemDataProto& mail)
{
    MailBaseInfo::setInfo(mail);
    hasAttach = int8_t(mail.hasattach);
}

void FriendMailInfo::setInfo(const stMailFriendDataProto& mail)
{
    MailBaseInfo::setInfo(mail);
    hasAttach = int8_t(mail.hasattach);
    senderGuid = mail.senderguid;
    senderName = mail.sendername;
}

void BattelRecMailInfo::setInfo(const stMailBattleRecDataProto& mail)
{
    MailBaseInfo::setInfo(mail);
    opponentGuid = mail.guid;
    opponentName = mail.name;
    won = mail.result == 1;
}
