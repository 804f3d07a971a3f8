#include "GameUI/System/FeedbackSendPop.h"

#include "ModelManager/people/SocialRequests.h"

bool FeedbackSendPop::init()
{
    if (!MailSendPanel::init())
        return false;
    scene()->setLableBMFont("label", STR_CONST(495));
    scene()->setLableBMFont("titlename", STR_CONST(496));
    scene()->setLableTTF("receiver", STR_CONST(497));
    scene()->setChildVisible("cursor", false);
    scene()->setBtnEnable("dropbtn", false);
    return true;
}

void FeedbackSendPop::onSend()
{
    const auto text = writtenText();
    if (!text.empty())
        DataPacketFactory::SendFeedbackSend(text);
    tip(STR_CONST(text.empty() ? 406 : 498));
    close();
}
