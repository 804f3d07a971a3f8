/*
 * Drives the player-side managers through their public calls and checks what they keep, show and
 * forget. The managers are singletons that outlive a test, so each test sets up the state it
 * depends on, and the fixture's login gives it a fresh guid. Logging in again under another guid,
 * or releasing the data, is how the tests tell what belongs to one account from what stays on the
 * device.
 */
#include "tests/managers/player.h"

#include "Base/StringManager.h"
#include "Base/TextIds.h"
#include "ModelManager/LoginServer.h"
#include "ModelManager/VersionManager.h"
#include "network/protocol/CharacterMessages.h"
#include "network/protocol/LoginRecords.h"

#include <array>

namespace {

TEST_F(PlayerTest, NumbersAreReadyToShow)
{
    auto& unit = StringManager::GetString(kTextTenThousand);
    // Five digits are shown in full. 123456 is shown in units of ten thousand with the remainder
    // dropped: 123456 / 10000 = 12.
    character->setCrystal(99'999);
    EXPECT_EQ(character->getCrystalString(), "99999");
    character->setCrystal(123'456);
    EXPECT_EQ(character->getCrystalString(), "12" + unit);
    // This is the first level set since the fixture's login, so there is no earlier one and -1
    // says so. Setting 8 then makes 7 the last level.
    character->setLevel(7);
    EXPECT_EQ(character->getLastLevel(), -1);
    character->setLevel(8);
    EXPECT_EQ(character->getLastLevel(), 7);
    EXPECT_EQ(character->getLevelString(), "8" + StringManager::GetString(kTextLevel));
    character->setEnergyMax(0);
    character->setSpiritMax(0);
    EXPECT_EQ(character->getEnergyMax(), 1); // never 0, because screens divide by it
    EXPECT_EQ(character->getSpiritMax(), 1);
    character->setVipLevel(-3);
    EXPECT_EQ(character->getVipLevel(), 0);
    // Setting flag 9 has no effect, so it still reads as false.
    character->setHuiyuanShowFlag(9, true);
    EXPECT_FALSE(character->getIsHuiyuanShow(9));
}

TEST_F(PlayerTest, AChallengeWaitIsToldWhenItChanges)
{
    ViewRegistry::add(kStageView, TestView::create);
    game->ChangeView(kGameScene, kStageView);
    // A reference, so the checks below see the view's running count.
    auto& told = view(kStageView)->refreshes;
    auto now = game->GetTime();
    // This time has already passed. The player wasn't waiting before either, so the view isn't
    // told.
    character->setChallengeBatTime(now - 10);
    EXPECT_EQ(told, 0);
    EXPECT_FALSE(character->isNeedWaitingChallengeBat());
    EXPECT_EQ(character->getWaitingTime(), 0);
    character->setChallengeBatTime(now + 100);
    EXPECT_EQ(told, 1);
    EXPECT_TRUE(character->isNeedWaitingChallengeBat());
    EXPECT_EQ(character->getWaitingTime(), 100);
    // Zero ends the wait of 100 seconds, which is a change and refreshes the view a second time.
    character->setChallengeBatTime(0);
    EXPECT_EQ(told, 2);
    // A wait that ends exactly now is already over.
    character->setChallengeBatTime(now);
    EXPECT_FALSE(character->isNeedWaitingChallengeBat());
}

TEST_F(PlayerTest, EachPlayerHasFilesOfTheirOwn)
{
    auto* versions = VersionManager::Instance();
    logIn(1001);
    character->setShareTime(5);
    character->setRefluenceEndTime("friend", 77);
    versions->setVersion_dynamic(CProto::kItemData, 3);
    // The later version must replace the first, so 4 is expected after the return to this player.
    versions->setVersion_dynamic(CProto::kItemData, 4);
    // Nothing is saved explicitly before the switch. The second player must see zeros, and the
    // first must find the old values again.
    logIn(1002);
    EXPECT_EQ(character->getShareTime(), 0u);
    EXPECT_EQ(character->getRefluenceEndTime("friend"), 0u);
    EXPECT_EQ(versions->getVersion_dynamic(CProto::kItemData), 0u);
    logIn(1001);
    EXPECT_EQ(character->getShareTime(), 5u);
    EXPECT_EQ(character->getRefluenceEndTime("friend"), 77u);
    EXPECT_EQ(versions->getVersion_dynamic(CProto::kItemData), 4u);
}

TEST_F(PlayerTest, TheDeviceRemembersItsAccount)
{
    auto* user = UserManager::Instance();
    // Needs more than 32 bits, so a shortened guid would be noticed.
    user->setGuid(0x123456789abcull);
    user->setIsNewGuestUsage(false);
    user->setNewFlagTime(-1);
    user->setPaytoken("secret");
    EXPECT_EQ(user->saveLocalData(), 0);
    EXPECT_EQ(engine::Files::readFile("userinfo.dat").value().find("secret"), std::string::npos);
    // Overwrites the values in memory, so that only reading the file can bring the saved ones
    // back.
    user->setGuid(1);
    user->setIsNewGuestUsage(true);
    user->setNewFlagTime(0);
    user->readLocalData();
    EXPECT_EQ(user->getGuid(), 0x123456789abcull);
    EXPECT_FALSE(user->getIsNewGuestUsage());
    EXPECT_EQ(user->getNewFlagTime(), -1);
    // Releasing the data forgets the pay token but keeps the guid.
    user->ReleaseData();
    EXPECT_EQ(user->getPayToken(), "");
    EXPECT_EQ(user->getGuid(), 0x123456789abcull);
}

// Each sex has its own list of names. Each request returns the next name in the list, except for the first request
// after a change of sex, which returns the list's current name. At the start, the sex is male, so the first request for
// a man's name already returns the second name, "B".
TEST_F(PlayerTest, RandomNamesComeInTheirOrder)
{
    auto* user = UserManager::Instance();
    auto name = [](const std::string& text, uint8_t sex) {
        CProto::stRandName record { {}, sex };
        for (char letter : text)
            record.name.push_back(letter);
        return record;
    };
    // Sex 3 belongs to neither list and the empty name is passed over, so the men's list is A, B
    // and the long name.
    std::array names { name("A", 1), name("X", 0), name("B", 1), name("", 1), name("?", 3), name("Y", 0),
        name(std::string(255, 'C'), 1) };
    user->setNameList(names);
    std::vector<std::string> taken;
    // The fourth request gets the long name, one letter shorter than it was sent. The fifth finds
    // the list used up and gets an empty text, as does sex 2, which has no list.
    for (int sex : { 1, 0, 1, 1, 1, 0, 0, 0, 2 })
        taken.push_back(user->getRandName(sex));
    EXPECT_EQ(taken, (std::vector<std::string> { "B", "X", "B", std::string(254, 'C'), "", "X", "Y", "", "" }));

    user->ReleaseData(); // the next account begins with a new list
    user->setNameList(names);
    // The last sex asked for was 2, so this counts as a change of sex and returns the current
    // name, which is the first again.
    EXPECT_EQ(user->getRandName(1), "A");
}

TEST_F(PlayerTest, GameServersAreTriedInTurn)
{
    auto* list = LoginServer::Instance();
    std::array<CProto::stConnectInfo, 2> servers { { { std::string("a"), 1 }, { std::string("b"), 2 } } };
    list->setGameServerList(servers);
    list->setCurGameServerIndex(-1);
    // Asking for a server also makes it the current one, so each call moves on by one. Starting
    // from -1, the first call asks for index 0.
    auto next = [&] { return list->getGameServerByIndex(unsigned(list->getCurGameServerIndex() + 1)); };
    EXPECT_EQ(next()->port, 1);
    EXPECT_EQ(next()->port, 2);
    // Index 2 is past the end. The failed request leaves the current index at 1.
    EXPECT_EQ(next(), nullptr);
    EXPECT_EQ(list->getCurGameServerIndex(), 1);
}

}
