/*
 * Plays the server's part for the friend manager: replies are delivered, and the lists, flags,
 * views and tips they lead to are checked. Tests often send several replies in a row, because the
 * manager merges a new one into what it holds or compares the two. All of this sits in one shared
 * manager, which a new log-in empties, so the tests that log in do it after their other checks.
 */
#include "Base/TextIds.h"
#include "ModelManager/people/FriendManager.h"
#include "network/protocol/RecallMessages.h"
#include "tests/people/people.h"

using namespace CProto;

namespace {

stFriendDataProto somebody(uint64_t guid, int power = 0, const std::string& name = "Somebody")
{
    stFriendDataProto player;
    player.guid = guid;
    player.power = power;
    player.name = name;
    player.openid = "open" + std::to_string(guid);
    return player;
}

class FriendsTest : public PeopleTest {
protected:
    void requestsCome(const Guids& askers)
    {
        tell<ZQCMD_CSC_FRIEND_NEWSC>([&](auto& list) {
            for (auto guid : askers)
                list.players.push_back(somebody(guid));
        });
    }
    void presentsCome(const Guids& givers, uint8_t claims)
    {
        tell<ZQCMD_CSC_FRIEND_PRESENTLISTSC>([&](auto& list) {
            for (auto guid : givers)
                list.presents.push_back({ guid });
            list.ramiancount = claims;
        });
    }
    Guids sorted() { return guids(friends, &FriendManager::getFriendInfoBySortIndex); }

    FriendManager* friends = FriendManager::Instance();
};

TEST_F(FriendsTest, ListsAreMergedAndSortedByPowerAndPresence)
{
    std::string longest(32, 'n');
    tell<ZQCMD_CSC_FRIENDINFO_LISTSC>([&](auto& list) {
        list.friends = { somebody(1, 50), somebody(2, 50), somebody(3, -9, longest), somebody(4, 70), somebody(5, 60) };
        list.friends[0].generals = { { 12, 30 } };
        list.online_states = { { 3, -1 }, { 4, 30 }, { 5, -2 } };
        list.memberships = { { 4, 2 } };
    });
    // By index the order is rising power, and of equals the higher guid comes first: -9, 50 (2),
    // 50 (1), 60, 70.
    EXPECT_EQ(guids(friends, &FriendManager::getFriendInfoByIndex), (Guids { 3, 2, 1, 5, 4 }));
    // The sorted list leaves out state -2 (friend 5) and puts -1 (friend 3) last. State 30 and no
    // state rank the same, so power decides between them.
    EXPECT_EQ(sorted(), (Guids { 2, 1, 4, 3 }));
    EXPECT_EQ(friends->checkGetFriendNickName(3), longest);
    EXPECT_EQ(friends->trimCheckGetFriendNickName(3), "nnnnnn...");
    // One general was sent, but the places up to the fifth exist, with -1 as id and level.
    auto& generals = friends->getFriendInfoByOpendId("open1")->generals;
    EXPECT_EQ(
        std::tuple(generals[0].generalID, generals[1].generalID, generals[4].generalLevel), std::tuple(12, -1, -1));

    // A later list is merged: 2 gets its new power and moves behind 4, 6 is added, 5 appears with
    // its new state, and the others stay.
    tell<ZQCMD_CSC_FRIENDINFO_LISTSC>([](auto& list) {
        list.friends = { somebody(2, 99), somebody(6, 0) };
        list.online_states = { { 5, 0 } };
    });
    EXPECT_EQ(sorted(), (Guids { 6, 1, 5, 4, 2, 3 }));
    EXPECT_EQ(friends->getFriendHuiyuanFlagByGuid(4), 2);
    friends->DeleteFriendById(4);
    EXPECT_EQ(sorted(), (Guids { 6, 1, 5, 2, 3 }));
    EXPECT_EQ(friends->getFriendHuiyuanFlagByGuid(4) + friends->getFriendOnlineTimeByGuid(4), 0);

    // Names and open ids must not reach the log. The smaller position is npos only if neither was
    // found.
    for (auto& line : engine::recentLog())
        EXPECT_EQ(std::min(line.find("Somebody"), line.find("open2")), line.npos) << line;
    logIn();
    EXPECT_EQ(sorted(), Guids {});
    EXPECT_EQ(friends->getFriendOnlineTimeByGuid(3), -1);
}

TEST_F(FriendsTest, OnlyARequestThatWasNotThereIsNews)
{
    // A request is news if the list before lacked it. {2} follows {1, 2} and brings nothing new;
    // after the empty list, 2, 1 and 3 are all new.
    for (auto [askers, news] :
        { std::pair { Guids { 1, 2 }, true }, { { 2 }, false }, { {}, false }, { { 2, 1, 3 }, true } }) {
        requestsCome(askers);
        EXPECT_EQ(friends->hasNewFriend(), news);
    }
    using enum eFriendOperation;
    // A successful accept or ignore takes the request out. The first case fails and `ask` doesn't
    // answer a request, so both leave the list alone.
    for (auto [operation, guid, result, left] : { std::tuple { accept, 1, 2, Guids { 2, 1, 3 } },
             { ask, 1, 1, { 2, 1, 3 } }, { accept, 1, 1, { 2, 3 } }, { ignore, 2, 1, { 3 } }, { ignore, 3, 1, {} } }) {
        ZQCMD_CSC_FRIEND_OPSC reply;
        std::tie(reply.type, reply.guid, reply.isSucceed) = std::tuple(operation, guid, result);
        hear(reply);
        tick();
        EXPECT_EQ(guids(friends, &FriendManager::getFriendNewInfoByIndex), left);
        EXPECT_EQ(friends->hasNewFriend(), !left.empty());
        EXPECT_EQ(friends->GetOperationRet().success, result == 1);
    }
    EXPECT_EQ(friends->GetFriendInfoCount(), 0) << "until the next list";
}

TEST_F(FriendsTest, APresentIsNewsWhileItCanBeClaimed)
{
    // Present 1 first comes when nothing can be claimed, so it is no news, and it is already known
    // when claims become possible. The presents from 2 are new.
    for (auto [givers, claims, news] :
        { std::tuple { Guids { 1 }, 0, false }, { { 1 }, 5, false }, { { 1, 2, 2 }, 5, true } }) {
        presentsCome(givers, uint8_t(claims));
        EXPECT_EQ(friends->hasNewPresent(), news);
    }
    auto claim = [&](uint8_t left) {
        tell<ZQCMD_CSC_FRIEND_GET_PRESENTSC>(
            [&](auto& reply) { std::tie(reply.guid, reply.isSucceed, reply.ramiancount) = std::tuple(2, 1, left); });
    };
    // Claiming lowers the claims but leaves the present in the list. DeletePresentInfoByGuid then
    // removes both of 2's, so one of three is left, and it stops being news when the claims reach
    // 0.
    claim(4);
    EXPECT_EQ(friends->GetOperationRet().type, FriendOperationResult::kPresentClaimed);
    EXPECT_EQ(friends->GetFriendPresentCount(), 3);
    friends->DeletePresentInfoByGuid(2);
    EXPECT_EQ(friends->GetFriendPresentCount(), 1);
    EXPECT_TRUE(friends->hasNewPresent());
    claim(0);
    EXPECT_FALSE(friends->hasNewPresent());

    presentsCome({ 3 }, 1);
    friends->DeletePresentInfoByGuid(3);
    EXPECT_FALSE(friends->hasNewPresent());
}

TEST_F(FriendsTest, AFriendRestsForFiveMinutesAfterAFight)
{
    tick();
    auto start = game->GetTime();
    friends->sendFriendFight(5);
    auto fight = asked<ZQCMD_CSC_FRIEND_OPCS>();
    EXPECT_EQ(
        std::pair(fight.opType, fight.guid), std::pair(eFriendOperation::challenge, friends->getShareFriendGuid()));
    EXPECT_FALSE(friends->isFightInCD(6));
    // Skips most of the wait, so the loop goes tick by tick only over the limit. At 300 seconds
    // the friend still rests, and after that he is free. This last check runs because the
    // condition tests `passed` from the round before.
    step(298);
    for (int passed = 0; passed <= 300; tick()) {
        passed = int(game->GetTime() - start);
        EXPECT_EQ(friends->isFightInCD(5), passed <= 300) << passed;
    }
}

TEST_F(FriendsTest, LookingAtAPlayerClosesTheChatsPopup)
{
    // The failure comes first, while the home view is still in front. Both replies close the
    // popup, but only result 1 opens the details; the other gives a tip.
    for (uint8_t result : { 2, 1 }) {
        game->ShowPopup(kPlayerMenuView);
        tell<ZQCMD_CSC_BASICUSER_INFOSC>([&](auto& reply) {
            reply.result = result;
            reply.player = somebody(5);
            reply.league = { "Moths", 3 };
        });
        EXPECT_FALSE(view(kPlayerMenuView));
        EXPECT_EQ(game->CurViewID(), result == 1 ? kFriendDetailView : kHome);
        EXPECT_EQ(takeTip(), result == 1 ? "" : text(kTextPlayerNotFound));
    }
    EXPECT_EQ(friends->getPlayerDetailData()->generals[4].generalID, -1);
    EXPECT_EQ(friends->getPlayerLeagueInfo()->name, "Moths");
    logIn();
    EXPECT_FALSE(friends->getPlayerDetailData());
}

TEST_F(FriendsTest, AViewedFormationAlwaysHasTheSameShape)
{
    // Six pieces of equipment are more than the four kept, and the other lists are too short, so
    // both cutting and filling up are seen.
    auto slot = [](uint8_t number, int16_t general, int assist) {
        stBattleArrayGeneralBasic sent { .slot = number, .general_id = general, .level = 9, .assist_id = assist };
        sent.equips = { { 1 }, { 2 }, { 3 }, { 4 }, { 5 }, { 6 } };
        sent.assist_equips = { { 7 } };
        sent.assist_bonuses = sent.attributes = { 8 };
        return sent;
    };
    tell<ZQCMD_CSC_BASICARRAY_INFOSC>([](auto&) {});
    EXPECT_FALSE(friends->getPlayerBuzhenInfo());
    tell<ZQCMD_CSC_BASICARRAY_INFOSC>([&](auto& reply) {
        reply.result = 1;
        // The slots come unordered: 5 is outside 0 to 4 and is dropped, 1 has no general and
        // becomes empty, and 2 and 4, which weren't sent, are filled in.
        reply.formation.slots = { slot(3, 11, 12), slot(5, 13, 14), slot(1, -1, 15), slot(0, 16, -1) };
        reply.formation.pet.skills.setsize(6);
    });
    EXPECT_EQ(game->CurViewID(), kFriendFormationView);

    auto& formation = *friends->getPlayerBuzhenInfo();
    using Slot = std::array<int, 7>;
    std::vector<Slot> slots;
    for (auto& kept : formation.slots) {
        EXPECT_EQ(kept.slot, slots.size());
        ASSERT_EQ((std::array { kept.equips.size(), kept.assist_equips.size(), kept.attributes.size(),
                      kept.assist_bonuses.size() }),
            (std::array { 4, 4, 5, 5 }));
        slots.push_back({ kept.general_id, kept.level, kept.assist_id, kept.equips[3].equip_id,
            kept.assist_equips[0].equip_id, int(kept.attributes[0]), int(kept.assist_bonuses[0]) });
    }
    // An empty slot has assistant -2, while -1 is a general without an assistant, whose
    // assistant's equipment and bonuses are emptied too, as in slot 0.
    Slot empty { -1, 0, -2, -1, -1, 0, 0 };
    EXPECT_EQ(
        slots, (std::vector<Slot> { { 16, 9, -1, 4, -1, 8, 0 }, empty, empty, { 11, 9, 12, 4, 7, 8, 8 }, empty }));
    // Six skills are cut to four, but the number sent is remembered.
    EXPECT_EQ(std::tuple(
                  formation.pet.skills.size(), formation.pet.attributes.size(), friends->getFriendPetInstallSkilllen()),
        std::tuple(4, 5, 6));
}

TEST_F(FriendsTest, LapsedFriendsAreCalledBackForABonus)
{
    tell<ZQCMD_CSC_INVITE_LEFT_FRIEND_ENTRANCESC>([](auto& recall) { recall.open = 1, recall.forbidden = 2; });
    EXPECT_TRUE(friends->isRefluenceOpen() && !friends->isForbiddenInvite());
    for (uint8_t result : { 1, 1, 2 })
        tell<ZQCMD_CSC_GET_LEFT_FRIEND_LISTSC>([&](auto& reply) {
            reply.result = result;
            reply.friends = { { .openid = "a", .closed = 2 }, { .openid = "b" }, { .openid = "c", .closed = 1 },
                { .openid = "d" } };
            reply.choice = { 2, { { 8, 0, 0x101, 500 }, { 9, 1, 2, 20 } } };
        });
    // Returns the ids of friends who have stopped playing. A capital letter means that the player can't invite the
    // friend any more.
    auto lapsed = [&] {
        std::string all;
        while (auto* one = friends->getLeftFriendInfoBySortIndex(int(all.size())))
            all += char(one->done ? toupper(one->openId[0]) : one->openId[0]);
        return all;
    };
    // Friends who can still be invited come first, each group in the order sent. Both 1 and 2 in
    // `closed` count as done, and a repeated list isn't added twice.
    EXPECT_EQ(lapsed(), "bdAC");

    for (uint8_t result : { 0, 2 }) {
        tell<ZQCMD_CSC_INVITE_LEFT_FRIENDSC>(
            [&](auto& reply) { reply.result = result, reply.closed = 1, reply.openid = "b"; });
        // B stays in front: the list isn't sorted again after an invitation. Result 0 changes
        // nothing and shows no dialog.
        EXPECT_EQ(lapsed(), result ? "BdAC" : "bdAC");
        EXPECT_EQ(dialogText(), result ? text(kTextInvitationSent) : "(none)");
    }

    friends->getLeftBonusInfo(0)->chosen = true;
    // Result 2 keeps the old bonuses and the mark on the first. Result 1 replaces them, which
    // loses the mark, and 0xFF is read as -1.
    for (auto [result, bonuses, selectable] : { std::tuple { 2, 2, 2 }, { 1, 1, -1 } }) {
        ZQCMD_CSC_GET_LEFT_FRIEND_BONUSSC reply;
        reply.result = uint8_t(result);
        reply.choice = { 0xFF, { { 8, 1, 0x101, 500 } } };
        hear(reply);
        tick();
        EXPECT_EQ(std::pair(friends->getLeftBonusCount(), friends->getLeftBonusCanSelectCount()),
            std::pair(bonuses, selectable));
        EXPECT_EQ(friends->getLeftBonusInfo(0)->chosen, result != 1);
    }
    logIn();
    EXPECT_FALSE(friends->isRefluenceOpen() || friends->getLeftBonusInfo(0) || friends->getLeftFriendCountBySort());
}

}
