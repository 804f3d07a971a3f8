/*
 * Reuses the mail panel with a fixed receiver, and sends the text as feedback instead of mail.
 */
#include "GameUI/System/FeedbackSendPop.h"

#include "Base/TextIds.h"
#include "ModelManager/people/SocialRequests.h"

bool FeedbackSendPop::init()
{
    // The base class loads the scene, so the changes must come after it.
    if (!MailSendPanel::init())
        return false;
    scene()->setLableBMFont("label", kTextSend);
    scene()->setLableBMFont("titlename", kTextFeedback);
    scene()->setLableTTF("receiver", kTextGameMakers);
    scene()->setChildVisible("cursor", false);
    scene()->setBtnEnable("dropbtn", false);
    return true;
}

void FeedbackSendPop::onSend()
{
    const auto text = writtenText();
    if (!text.empty())
        DataPacketFactory::SendFeedbackSend(text);
    // Empty text isn't sent, but the panel closes anyway.
    tip(text.empty() ? kTextNothingWritten : kTextThanksForWriting);
    close();
}
