#pragma once

#include "Framework/ViewIds.h"
#include "ModelManager/UserManager.h"
#include "tests/command/server.h"
#include "tests/managers/device.h"

// A player who has just logged in. Tests send the server's messages about other players.
class PeopleTest : public CommandTest, protected Device {
protected:
    static constexpr uint64_t kMe = 77;

    PeopleTest()
    {
        for (unsigned id : { kFriendDetailView, kFriendFormationView, kMailDetailView, kMailSendView, kPlayerMenuView,
                 kLeagueView, kLeagueListView, kLeagueCreateView, kLeagueBuildingView, kLeagueNoticeView,
                 kLeagueBeastsView, kLeagueLostView })
            ViewRegistry::add(id, TestView::create);
        logIn();
    }

    void logIn()
    {
        game->ReleaseData();
        UserManager::Instance()->setGuid(kMe);
        game->InitData();
    }

    // Receives a message from the server. `fill` sets its fields.
    template <class Message>
    void tell(auto fill)
    {
        Message message;
        fill(message);
        hear(message);
        tick();
    }

    // Returns the next request that the client sends, and checks whether the client waits for a reply.
    template <class Body>
    Body asked(bool waits = true)
    {
        auto [head, body] = sent<Body>();
        EXPECT_EQ(head.sequence != 0, waits) << head.command;
        tips->StopWaiting();
        return body;
    }

    static const std::string& text(int id) { return StringManager::GetString(id); }

    using Guids = std::vector<uint64_t>;
    // Returns the guids of all records in a manager's list. `recordAt` is the manager's function that returns the
    // record at an index, or null after the last one.
    static Guids guids(auto* manager, auto recordAt)
    {
        Guids all;
        while (auto* record = std::invoke(recordAt, manager, int(all.size())))
            all.push_back(record->guid);
        return all;
    }
};
