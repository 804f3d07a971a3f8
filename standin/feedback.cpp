// Writes the feedback that players send (command 805) into the log.

#include "engine/base/log.h"
#include "network/protocol/MailMessages.h"
#include "standin/client.h"

static void readFeedback(standin::Client& client, const CProto::ZQCMD_CSC_MAIL_FEEDBACKCS& letter)
{
    engine::log("Feedback from %s: %s", client.player().account, std::string(letter.text));
}

void standin::addFeedback(Rules& rules)
{
    rules.answer(readFeedback);
}
