// Other players, mails and leagues.

#include "network/protocol/LeagueMessages.h"
#include "network/protocol/MailMessages.h"
#include "network/protocol/PlayerSummaryMessages.h"
#include "network/Request.h"

using namespace CProto;

#include "network/SocialRequests.def"
