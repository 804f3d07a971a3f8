#include "ModelManager/activities/ActivityRequests.h"
#include "ModelManager/adventures/AdventureRequests.h"
#include "ModelManager/affection/AffectionRequests.h"
#include "ModelManager/campaign/CampaignRequests.h"
#include "ModelManager/generals/GeneralRequests.h"
#include "ModelManager/league/LeagueRequests.h"
#include "ModelManager/people/SocialRequests.h"
#include "ModelManager/pets/PetRequests.h"
#include "ModelManager/SessionRequests.h"
#include "ModelManager/things/ThingRequests.h"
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
        if (head.sequence == 0)
            told.insert(head.command);
        packets->ClearCache();
    }

    std::set<int> told; // commands that are sent without waiting for a reply
};

}

// Calls every function that sends a request. The key exchange is left out, because the packet cache sends it by itself.
TEST_F(EveryRequestTest, GoesOutWithEmptyArguments)
{
#undef SEND
#undef ASK
#undef TELL
#define SEND(sender, ...) send(#sender, &DataPacketFactory::sender);
#define ASK SEND
#define TELL SEND
#include "ModelManager/activities/ActivityRequests.def"
#include "ModelManager/adventures/AdventureRequests.def"
#include "ModelManager/affection/AffectionRequests.def"
#include "ModelManager/campaign/CampaignRequests.def"
#include "ModelManager/generals/GeneralRequests.def"
#include "ModelManager/league/LeagueRequests.def"
#include "ModelManager/people/SocialRequests.def"
#include "ModelManager/pets/PetRequests.def"
#include "ModelManager/SessionRequests.def"
#include "ModelManager/things/ThingRequests.def"
#undef SEND
#undef ASK
#undef TELL
    // These commands don't wait for a reply. For 839, 840 and 1243, the caller decides whether to wait.
    EXPECT_EQ(told,
        (std::set { 103, 109, 111, 112, 150, 154, 202, 612, 629, 700, 702, 703, 704, 800, 805, 833, 839, 840, 843, 885,
            904, 911, 936, 1243 }));
}
