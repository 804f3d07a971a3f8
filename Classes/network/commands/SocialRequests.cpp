// Other players, mails and leagues.

#include "network/commands/Request.h"
#include "network/protocol/LeagueMessages.h"
#include "network/protocol/MailMessages.h"
#include "network/protocol/PlayerSummaryMessages.h"

using namespace CProto;

#include "network/commands/SocialRequests.def"
