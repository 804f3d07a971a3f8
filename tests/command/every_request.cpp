#include "network/commands/ActivityRequests.h"
#include "network/commands/AdventureRequests.h"
#include "network/commands/AffectionRequests.h"
#include "network/commands/CampaignRequests.h"
#include "network/commands/GeneralRequests.h"
#include "network/commands/LeagueRequests.h"
#include "network/commands/PetRequests.h"
#include "network/commands/SessionRequests.h"
#include "network/commands/SocialRequests.h"
#include "network/commands/ThingRequests.h"
#include "network/protocol/all.h"
#include "tests/command/server.h"

#include <set>

namespace {

class EveryRequestTest : public CommandTest {
protected:
    template <class... Arguments>
    void send(const char* name, void (*sender)(Arguments...))
    {
        SCOPED_TRACE(name);
        sender(std::decay_t<Arguments> {}...);
        auto head = sentBytes().first;
        (head.sequence != 0 ? awaited : told).insert(head.command);
        packets->ClearCache();
    }

    std::set<int> awaited, told;
};

}

// All but the key exchange, which the packet cache sends by itself.
TEST_F(EveryRequestTest, GoesOutWithEmptyArguments)
{
#undef SEND
#undef ASK
#undef TELL
#define SEND(sender, ...) send(#sender, &DataPacketFactory::sender);
#define ASK SEND
#define TELL SEND
#include "network/commands/ActivityRequests.def"
#include "network/commands/AdventureRequests.def"
#include "network/commands/AffectionRequests.def"
#include "network/commands/CampaignRequests.def"
#include "network/commands/GeneralRequests.def"
#include "network/commands/LeagueRequests.def"
#include "network/commands/PetRequests.def"
#include "network/commands/SessionRequests.def"
#include "network/commands/SocialRequests.def"
#include "network/commands/ThingRequests.def"
#undef SEND
#undef ASK
#undef TELL
    // Those of 839, 840 and 1243 wait when their callers say so.
    EXPECT_EQ(told,
        (std::set { 103, 109, 111, 112, 150, 154, 202, 612, 629, 700, 702, 703, 704, 800, 805, 833, 839, 840, 843, 885,
            904, 911, 936, 1243 }));
    EXPECT_EQ(awaited.size() + told.size(), 173u);
}
