// Requests about the events of the activities hub, and about rewards.

#include "ModelManager/activities/ActivityRequests.h"

#include "network/commands/Request.h"
#include "network/protocol/AppraisalMessages.h"
#include "network/protocol/DailyGrowingMessages.h"
#include "network/protocol/DailyMissionMessages.h"
#include "network/protocol/DivinationMessages.h"
#include "network/protocol/ExchangeMessages.h"
#include "network/protocol/GodGeneralMessages.h"
#include "network/protocol/HoneyMessages.h"
#include "network/protocol/LimitedStoreMessages.h"
#include "network/protocol/RewardMessages.h"

using namespace CProto;

#include "network/commands/defined.def"

#include "ModelManager/activities/ActivityRequests.def"
