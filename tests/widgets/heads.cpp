/*
 * Checks how players' pictures are fetched, kept and handed to those who asked. A content server
 * on this machine offers the files of one temporary folder, and the downloads are kept in another.
 * Each question goes to the head manager with an observer, which notes in words what it was told.
 * The questions build on each other, because pictures stored by earlier ones change the later
 * answers.
 */
#include "ModelManager/HeadManager.h"
#include "ModelManager/people/FriendManager.h"
#include "standin/servers.h"
#include "tests/paths.h"
#include "tests/support/stage.h"
#include "tests/support/test_folder.h"

using namespace engine;

namespace {

// Tells three answers apart: a downloaded picture is "own", another texture is "face", and no
// texture at all is "none".
struct Observer : MHeadmanger {
    void handleHeadLoaded(const std::string& openId, Texture* texture, bool downloaded) override
    {
        told += openId + (downloaded ? " own" : texture ? " face" : " none") + "; ";
    }
    std::string told;
};

}

class HeadsTest : public StageTest {
protected:
    std::string address(const std::string& file)
    {
        return "http://127.0.0.1:" + std::to_string(servers.contentPort()) + '/' + file;
    }
    std::string picture() { return Files::readFile(bundlePath() + "/publish/Common/UI/exit_girl.png").value(); }

    TestFolder folder, offer;
    standin::Servers servers { bundlePath() };
};

TEST_F(HeadsTest, PicturesAreDownloadedOnceAndFriendsHaveAFaceWithoutOne)
{
    expectFlaw("can't be decoded");
    Files::setWritablePath(folder.path());
    Files::setSearchPaths({ bundlePath() });
    std::filesystem::create_directories(offer.path() / "full");
    std::filesystem::create_directories(offer.path() / "update");
    offer.put("files/ling.png", picture());
    offer.put("files/broken.png", "<html>");
    // An empty answer means that the server took the folder. Otherwise the downloads below would
    // all miss, so the test ends here.
    ASSERT_EQ(servers.order("resources " + offer.path().string()), "");
    CProto::ZQCMD_CSC_FRIENDINFO_LISTSC list;
    list.friends.setsize(1);
    list.friends[0].openid = "friend";
    list.friends[0].faceID = -1;
    FriendManager::Instance()->parseFriendList(list);

    auto* heads = HeadManager::Instance();
    Observer observer;
    // Keeps what was told before a frame has passed apart from what came during the next three.
    // That shows whether an answer was ready or had to be downloaded.
    auto ask = [&](const std::string& openId, const std::string& url) {
        observer.told.clear();
        heads->getHeadByOpenIdAndUrl(&observer, openId, url);
        auto atOnce = observer.told;
        step(1 / 30.0, 3);
        return atOnce.empty() ? observer.told : "at once " + atOnce;
    };
    EXPECT_EQ(ask("ling", address("ling.png")), "ling own; ");
    EXPECT_EQ(ask("ling", address("ling.png")), "at once ling own; ");
    // Without an address there is nothing to load, although a picture for this id is stored.
    EXPECT_EQ(ask("ling", ""), "at once ling none; ");
    EXPECT_EQ(ask("friend", address("missing.png")), "friend face; ");
    EXPECT_EQ(ask("stranger", address("missing.png")), "stranger none; ");
    for (int i = 0; i < 2; ++i) // the file isn't a picture, so it isn't cached and must be downloaded again
        EXPECT_EQ(ask("friend", address("broken.png")), "friend face; ");
    EXPECT_EQ(ask("../../outside", address("ling.png")), "../../outside own; ");
    // The two files are ling's and the one for the id with dots and slashes, which must land in
    // the same folder. The broken picture left none.
    EXPECT_EQ(Files::listFolder("head").size(), 2u);

    observer.told.clear();
    {
        // Destroyed before its download has ended. It must not be called any more, while the
        // observer that still exists gets its answer.
        Observer closed;
        heads->getHeadByOpenIdAndUrl(&closed, "left", address("ling.png"));
        heads->getHeadByOpenIdAndUrl(&observer, "stays", address("ling.png"));
    }
    step(1 / 30.0, 3);
    EXPECT_EQ(observer.told, "stays own; ");
    EXPECT_EQ(Files::listFolder("head").size(), 3u) << "nobody waits for the other";
}
