/*
 * Calls the functions that build requests and reads the queued frames back from the packet cache.
 * Each sent<Body>() takes the next frame, so the reads in a test follow the order in which the
 * cache hands the requests out, and a wrong body type is reported as a failure. Fields are
 * compared after encoding and decoding, which also covers the cuts to a maximum length.
 */
#include "ModelManager/SessionRequests.h"

#include "ModelManager/Character.h"
#include "ModelManager/FeatureHooks.h"
#include "ModelManager/GuideIds.h"
#include "network/protocol/CharacterMessages.h"
#include "network/protocol/DialogMessages.h"
#include "network/protocol/GuideMessages.h"
#include "network/protocol/LoginMessages.h"
#include "network/protocol/PlayerInfoMessages.h"
#include "network/protocol/TitleMessages.h"
#include "tests/command/server.h"

using namespace CProto;

namespace {
class RequestsTest : public CommandTest {
protected:
};
}

TEST_F(RequestsTest, ThePlayerWaitsForTheAnswersToSome)
{
    auto waits = [this] {
        tick();
        return engine::findMember("spinner") != nullptr;
    };
    DataPacketFactory::SendChangeAvatar();
    DataPacketFactory::SendGuideIdvFinish(40);
    EXPECT_FALSE(waits());
    DataPacketFactory::SendUseTitle(1, 3);
    EXPECT_TRUE(waits());
    // The first request, which brought no spinner, has sequence 0. The title request, which did
    // bring one, has another number.
    EXPECT_EQ(sent<ZQCMD_CSC_CHANGEFACECS>().first.sequence, 0);
    EXPECT_EQ(sent<ZQCMD_NEWBIE_IDV_GUIDE_FINISHCS>().second.guideid, 40);
    auto [head, title] = sent<ZQCMD_CSC_TITLE_USECS>();
    EXPECT_NE(head.sequence, 0);
    EXPECT_EQ(title.op, 1);
    EXPECT_EQ(title.index, 3);
}

TEST_F(RequestsTest, AFeaturesGuideIsReportedAsItBegins)
{
    struct Overlay : GuideOverlay {
        void setGuideVisible(bool) override { }
        void pointAt(engine::Node&) override { }
    };
    // The hook is global, so its former value is kept and put back at the end. Until then the
    // guide gets an overlay that draws nothing.
    auto overlays = std::exchange(::featureHooks().showGuideStep, {});
    ::featureHooks().showGuideStep = [](auto&) { return engine::make<Overlay>(); };
    auto* guides = GuideManager::Instance();
    guides->readLocalData();
    // Three steps are shown, but just one report may result, with kRoomForFourGuide. A report for
    // kSecondFightGuide would be read first and fail the comparison, and a second one for the
    // other guide would leave data to send.
    for (auto [guide, step] :
        { std::pair { kSecondFightGuide, 1 }, { kRoomForFourGuide, 3 }, { kRoomForFourGuide, 2 } }) {
        guides->getGuideData(guide);
        guides->showGuide(guide, step);
    }
    EXPECT_EQ(sent<ZQCMD_NEWBIE_IDV_GUIDE_FINISHCS>().second.guideid, kRoomForFourGuide);
    EXPECT_FALSE(packets->NeedSendData());
    guides->ReleaseData();
    ::featureHooks().showGuideStep = overlays;
}

TEST_F(RequestsTest, TheChoiceOfAPartitionGoesFirst)
{
    // The name is requested first but read last, because the choice of a partition goes to the
    // front of the queue. For the same reason -1 overtakes 7. It arrives as 0xFFFF, its low 16
    // bits.
    DataPacketFactory::SendRandName(1, 2);
    DataPacketFactory::SendGSDispatch(7);
    DataPacketFactory::SendGSDispatch(-1);
    EXPECT_EQ(sent<ZQCMD_CSC_GSDISPATCHCS>().second.part_id, 0xFFFF);
    EXPECT_EQ(sent<ZQCMD_CSC_GSDISPATCHCS>().second.part_id, 7);
    auto names = sent<ZQCMD_RANDNAMECS>().second;
    EXPECT_EQ(names.hasseed, 1u);
    EXPECT_EQ(names.selector, 2);
}

TEST_F(RequestsTest, WhatIsTooLongIsCut)
{
    std::string text;
    // The letters repeat after 26, so a shifted start changes the result as well as a wrong length
    // does. 2000 exceeds both limits, 32 and 1024.
    for (int i = 0; i < 2000; ++i)
        text += char('a' + i % 26);
    DataPacketFactory::SendReName(text);
    DataPacketFactory::SendCharactor(text, 1, 0);
    DataPacketFactory::SendRecycleCheck(text);
    DataPacketFactory::SendLoginPlat(text, text, text);
    DataPacketFactory::SendEnchantmentArtifice(std::vector<stArtifice>(301, stArtifice { 5, 1, 9 }));
    EXPECT_EQ(std::string_view(sent<ZQCMD_RENAMECS>().second.name), text.substr(0, 32));
    auto character = sent<ZQCMD_CREATECHARCS>().second;
    EXPECT_EQ(std::string_view(character.name), text.substr(0, 32));
    EXPECT_EQ(character.sex, 1);
    EXPECT_EQ(sent<ZQCMD_CS_SYSTEM_RECYCLECHECKCS>().second.command, text.substr(0, 1024));
    EXPECT_EQ(std::string_view(sent<ZQCMD_CSC_LOGINCS>().second.login_info.account), text.substr(0, 1024));
    auto given = sent<ZQCMD_CSC_ENCHANTMENT_ARTIFICECS>().second.artifices;
    EXPECT_EQ(given.size(), 300);
    EXPECT_EQ(given[299].count, 9);
}

TEST_F(RequestsTest, LoggingIn)
{
    DataPacketFactory::SendLoginPlat("ling", "secret", "1700000000");
    auto platform = sent<ZQCMD_CSC_LOGINCS>().second.login_info;
    EXPECT_EQ(std::string_view(platform.account), "ling");
    EXPECT_EQ(std::string_view(platform.token), "secret");
    EXPECT_EQ(std::string_view(platform.timestamp), "1700000000");
    EXPECT_EQ(std::string_view(platform.channel), "pervolanski");
    EXPECT_EQ(std::string_view(platform.publisher), "hastrel");
    EXPECT_EQ(platform.client_version, "1.1.23");
    // The token has just passed through the code that sends it, so a log line that quotes it would
    // be found here.
    for (auto& line : engine::recentLog())
        EXPECT_EQ(line.find("secret"), line.npos) << line;

    for (bool reconnect : { false, true }) {
        DataPacketFactory::SendLoginGSVersion("ling", "signature", "", "pf", reconnect);
        auto [login, server] = sent<ZQCMD_CSC_GSLOGINCS>().second;
        EXPECT_EQ(std::string_view(login.token), "signature");
        EXPECT_EQ(login.client_version, "");
        EXPECT_EQ(std::string_view(server.pf), "pf");
        EXPECT_TRUE(server.pay_token.empty());
        EXPECT_EQ(server.data_version.versions.size(), 16);
        EXPECT_EQ(server.data_version.extra_versions.size(), 64);
        EXPECT_EQ(server.reconnect, reconnect);
        EXPECT_EQ(server.client_version, "1.1.23");
    }
}
