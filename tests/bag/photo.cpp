// The pictures of cards that players share.

#include "Base/FileManager.h"
#include "engine/file/files.h"
#include "Framework/ViewRegistry.h"
#include "ModelManager/affection/EmotionManager.h"
#include "ModelManager/cards/DrawCardManager.h"
#include "ModelManager/trade/ShopManager.h"
#include "network/protocol/byteorder.h"
#include "network/protocol/CardDrawMessages.h"
#include "tests/bag/bag_test.h"

#include <filesystem>
#include <fstream>

namespace {

class PhotoTest : public BagScreenTest {
protected:
    // The popup is passed no details of the share. They go through ShopManager, so the setters
    // must run before ShowPopup.
    void open(SHARE_TYPE type, int rank = 1)
    {
        auto* shop = ShopManager::Instance();
        shop->setShareSceneType(type);
        shop->setShareRank(rank);
        shop->setShareContent("Floor 12");
        shop->setStoryId(241);
        game->ShowPopup(kSharePhotoView, true);
    }

    // Returns the widths of the pictures in the folder from which the host shares them.
    static std::vector<uint32_t> sharedWidths()
    {
        constexpr int kWidthAt = 16; // the position of the width in a PNG file
        std::vector<uint32_t> widths;
        for (auto& file : std::filesystem::directory_iterator(engine::Files::getWritablePath() + "shareshot")) {
            // The zeros make the width of a file that is too short come out as 0 or a fragment
            // instead of garbage.
            char bytes[4] {};
            std::ifstream(file.path()).seekg(kWidthAt).read(bytes, sizeof bytes);
            // PNG stores numbers with the high byte first, so 555 is in the file as 00 00 02 2B.
            widths.push_back(CProto::GetUInt32BE(reinterpret_cast<unsigned char*>(bytes)));
        }
        return widths;
    }
};

}

TEST_F(PhotoTest, EveryCardBecomesTheOnlyPictureOfTheFolder)
{
    const struct {
        SHARE_TYPE type;
        uint32_t width;
        GAME_TYPE game = kNoGame;
    } kCards[] = { { kShareFormation, 555 }, { kShareStory, 628 }, { kShareArenaRank, 555 }, { kShareCardDraw, 555 },
        { kShareMiniGame, 628, kFlyGame }, { kShareMiniGame, 628, kBubbleGame }, { kShareMiniGame, 628, kHuntGame } };
    CProto::ZQCMD_CSC_CARDLOTTERY_DRAWSC drawn;
    drawn.general_id = 125;
    // A bare view stands in for the rare card's screen, and ClosePopups then clears the field, so
    // that the loop starts without a popup left from the draw.
    ViewRegistry::add<ZQView>(kRareCardView);
    DrawCardManager::Instance()->drawResult(drawn);
    game->ClosePopups();
    for (int number = 0; auto [type, width, miniGame] : kCards) {
        EmotionManager::Instance()->setCurGameType(miniGame);
        open(type);
        PLAY("shot share_%d.png; tap rightbtn; until view Home; wait 1", number++);
        // Comparing the whole list also proves that the previous picture is gone. If the first one
        // stayed, the second pass would find both 555 and 628.
        EXPECT_EQ(sharedWidths(), std::vector { width }) << type;
        EXPECT_FALSE(FileManager::Instance()->getScreenShotImage());
    }
    EXPECT_TRUE(isLogged("gameSharePhoto"));
}

TEST_F(PhotoTest, BackLeadsToTheRankingThatClosedForIt)
{
    // Ranks 3 and 4 select different nodes, while 0 and -1 both count as having no rank. Exactly
    // one of the three nodes may be visible in each case.
    const struct {
        SHARE_TYPE type;
        int rank;
        const char* shows;
        unsigned back;
    } kCases[] = { { kShareArenaRank, 3, "123node", kArenaRankingView },
        { kShareTowerRank, 4, "45node", kTowerRankingView }, { kShareStageRank, 0, "nonlabel", kStageRankingView },
        { kShareOtherRanking, -1, "nonlabel", kHomeView } };
    // Bare views are enough here, because the test asks which view opens and not what it shows.
    for (auto view : { kArenaRankingView, kTowerRankingView, kStageRankingView })
        ViewRegistry::add<ZQView>(view);
    for (auto [type, rank, shows, back] : kCases) {
        open(type, rank);
        for (std::string member : { "123node", "45node", "nonlabel" })
            EXPECT_EQ(top().node(member).isVisible(), member == shows) << rank;
        PLAY("tap backbtn; until view %d", back);
        game->ClosePopups();
        // The first way back closed the popup, so it is opened again to try the back command as
        // well as the button.
        open(type, rank);
        PLAY("back; wait 0.1; until view %d", back);
        game->ClosePopups();
    }
}
