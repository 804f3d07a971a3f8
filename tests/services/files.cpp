/*
 * Checks what the client does with downloaded files: how packages are unpacked into the workspace,
 * how a set of them is installed in one go, and when failed starts remove everything again. The
 * unpacked files wait beside their places until their set is complete, and a failure discards
 * them. The picture tests use a window that is taller than the game's screen to check screenshots,
 * and the last test follows the report of an unzip thread to its listener.
 */
#include "Base/FailedStarts.h"
#include "engine/base/log.h"
#include "engine/draw/sprite.h"
#include "tests/services/workspace.h"
#include "tests/support/stage.h"

#include <minizip/zip.h>

using namespace engine;

class FilesTest : public WorkspaceTest {
protected:
    using Entries = std::vector<std::pair<std::string, std::string>>;

    // Writes the entries in their order and with their names unchanged, even repeated or malformed
    // ones. Each call uses the same path, so a package has to be unpacked before the next one is
    // packed.
    std::string pack(const Entries& entries)
    {
        auto path = Files::getWritablePath() + "b1.zip";
        auto* archive = zipOpen(path.c_str(), APPEND_STATUS_CREATE);
        for (auto& [name, data] : entries) {
            // Level 1 is the fastest compression, which helps with entries of 16 MiB.
            zipOpenNewFileInZip(archive, name.c_str(), nullptr, nullptr, 0, nullptr, 0, nullptr, Z_DEFLATED, 1);
            zipWriteInFileInZip(archive, data.data(), unsigned(data.size()));
            zipCloseFileInZip(archive);
        }
        zipClose(archive, nullptr);
        return path;
    }
};

TEST_F(FilesTest, APackageLandsInTheWorkspace)
{
    // 16 << 20 is 16,777,216 bytes, which a file may still have. One byte more makes the package
    // fail further down.
    std::string large(16 << 20, 'x');
    auto package = pack({ { "./zqcard_oz/./VERSION.cc", "40000" }, { "./zqcard_oz/publish/v1.2/large.txt", large } });
    EXPECT_TRUE(files->Unzip({ package }, true));
    EXPECT_EQ(content("publish/v1.2/large.txt"), large);
    EXPECT_EQ(content("VERSION.cc"), "40000");
    EXPECT_FALSE(Files::exists(package));
    // The lower version is skipped, but the package still counts as unpacked.
    EXPECT_TRUE(files->Unzip({ pack({ { "./zqcard_oz/VERSION.cc", "193" } }) }, true));
    EXPECT_EQ(content("VERSION.cc"), "40000") << "the client's own version is no newer one";
    EXPECT_FALSE(files->Unzip({ pack({ { "./zqcard_oz/huge.txt", large + 'x' } }) }, true));
    EXPECT_FALSE(files->IsFileExist("huge.txt")) << "nor a part of it";
    EXPECT_TRUE(files->Unzip({ pack({}) }, true)) << "an empty package";
}

// An update's files may be installed only when its last package has arrived. The publisher may withdraw the update
// before that.
TEST_F(FilesTest, ASetTakesItsPlacesTogetherOrNotAtAll)
{
    files->SaveFile("a", "old");
    // The numbers start at 0, so in a set of 2 the package with number 1 is the last.
    auto unpack = [this](const char* name, int number) {
        return files->Unzip({ pack({ { name, "new" } }), number, 2 }, true);
    };
    EXPECT_TRUE(unpack("zqcard_oz/a", 0));
    EXPECT_EQ(content("a"), "old");
    // The second package fails because of its folder. This must also discard the waiting file of
    // the first one, so the set has to begin again at 0.
    EXPECT_FALSE(unpack("elsewhere/b", 1));
    EXPECT_EQ(content("a"), "old");
    EXPECT_EQ(Files::listFolder(files->GetWriteablePath()).size(), 2u) << "only that and str.bin";
    // `installing` is an ordinary folder here and must not be confused with the marker
    // "\installing" of the next test.
    EXPECT_TRUE(unpack("zqcard_oz/a", 0) && unpack("zqcard_oz/installing/c", 1));
    EXPECT_EQ(content("a") + content("installing/c"), "newnew");
}

// Simulates that the process was killed while it installed the first file.
TEST_F(FilesTest, AnInstallationThatHasBegunIsEndedByTheNextStart)
{
    const auto folder = files->GetWriteablePath();
    // write() only puts the new contents beside their places. They take effect with an
    // installation.
    for (auto* name : { "/a", "/b" })
        EXPECT_TRUE(NewFiles::write(folder + name, "new"));
    // The marker tells settle() that an installation had begun and must be completed. Without it,
    // as with "newer" below, the waiting file isn't installed. Packages can't bring such a file
    // along, because names with a backslash are refused.
    files->SaveFile("\\installing", "");
    EXPECT_TRUE(NewFiles::settle(folder));
    EXPECT_EQ(content("a") + content("b"), "newnew");
    EXPECT_TRUE(NewFiles::write(folder + "/a", "newer"));
    EXPECT_TRUE(NewFiles::settle(folder));
    EXPECT_EQ(content("a"), "new") << "this one had not begun";

    files->MakeDepthDir("c", false); // an incomplete update has left a folder in the file's place
    EXPECT_TRUE(NewFiles::write(folder + "/c", "new") && NewFiles::install(folder));
    EXPECT_EQ(content("c"), "new");
}

TEST_F(FilesTest, OtherNamesFailThePackageAndAreLogged)
{
    // Entries that end in a slash stand for folders and have no data. They must not fail the
    // package.
    auto asProgramsWriteIt = pack({ { "zqcard_oz/", "" }, { "zqcard_oz/publish/", "" }, { "zqcard_oz/publish/b", "b" },
        { "zqcard_oz/publish/b", "the last one counts" } });
    EXPECT_TRUE(files->Unzip({ asProgramsWriteIt }, true));
    EXPECT_EQ(content("publish/b"), "the last one counts");
    // The names lack the folder in front, use backslashes, climb with "..", or contain an empty
    // part. The last three clash with other names: `publish` is a folder by now, and the other two
    // use the name of a file as a folder.
    for (auto name :
        { "publish/Common/without_its_folder", "bundle/zqcard_oz/a", "zqcard_oz\\publish\\a", "zqcard_oz/publish\\a",
            "./zqcard_oz/../../outside", "./zqcard_oz/a/../../beside", "./zqcard_oz/a/..", "./short", "/absolute/name",
            "zqcard_oz//absolute/name", "./zqcard_oz/publish", "zqcard_oz/str.bin/x", "zqcard_oz/VERSION.cc/x" }) {
        // The good entry comes first, so it has been read by the time the bad name turns up and
        // must be dropped with it.
        EXPECT_FALSE(files->Unzip({ pack({ { "zqcard_oz/good", "good" }, { name, "?" } }) }, true)) << name;
        EXPECT_NE(recentLog().back().find(name), std::string::npos) << name;
    }
    EXPECT_FALSE(files->IsFileExist("good"));
}

// Each letter stands for a start of the game. x: the game crashes. h: it ends in the background. r: it crashes after a
// return from the background. t: it reaches the title screen.
TEST_F(FilesTest, DownloadsGoAfterThreeFailedStartsInARow)
{
    overlookFlaws("The string table is missing");
    // Only crashes count. "xhxhhx" has three of them, and the quiet ends between them neither add
    // to the count nor reset it. In "xxtxx" the title screen resets it, so only two remain. A
    // return from the background makes a start count again, hence "rrr" is like "xxx".
    const std::pair<const char*, bool> cases[] = { { "xx", true }, { "xxx", false }, { "rrr", false },
        { "xhxhhx", false }, { "xxtxx", true }, { "hhhhhhhhhh", true } };
    for (auto& [starts, areKept] : cases) {
        files->SaveFile("any.name", "!");
        for (char start : std::string(starts)) {
            FailedStarts::begin();
            if (start == 'h' || start == 'r')
                FailedStarts::pause();
            if (start == 'r')
                FailedStarts::resume();
            if (start == 't')
                FailedStarts::forget();
        }
        EXPECT_TRUE(files->IsFileExist("any.name")) << starts;
        // The files go at the start after the third failure and not at the failure itself, so they
        // are still there one line above.
        FailedStarts::begin();
        EXPECT_EQ(files->IsFileExist("any.name"), areKept) << starts;
        // Clears the count so that the cases don't add up.
        FailedStarts::forget();
    }
}

// The entries of a package may share their bytes, so that a few kilobytes could unpack to any size. The client must
// refuse such a package.
TEST_F(FilesTest, NoPackageFillsThePhone)
{
    auto package = pack({ { "./zqcard_oz/00", std::string(16 << 20, 'x') } });
    auto bytes = *Files::readFile(package);
    // These signatures begin a record of the zip directory and the closing record. The package has
    // one entry, so everything between them is its single record.
    auto directory = bytes.rfind("PK\1\2"), end = bytes.rfind("PK\5\6");
    auto record = bytes.substr(directory, end - directory), closing = bytes.substr(end);
    bytes.resize(directory);
    constexpr char kEntries = 65;
    // Each copy refers to the same packed data. A record ends with the name, as pack() adds
    // neither extra fields nor comments, so replacing the last two characters turns "00" into "00"
    // to "64". That makes 65 * 16 MiB = 1040 MiB in all.
    for (int i = 0; i < kEntries; ++i)
        bytes += record.substr(0, record.size() - 2) + format("%02d", i);
    auto length = uint32_t(record.size() * kEntries);
    // The closing record has to match, or the package would fail for another reason. Bytes 8 and
    // 10 begin the two entry counts, and the four from 12 on are the directory's length, lowest
    // byte first. The directory's offset stays right, as it still begins at the same place.
    closing[8] = closing[10] = kEntries;
    closing.replace(12, 4, reinterpret_cast<const char*>(&length), 4);
    Files::writeFile(package, bytes + closing);
    EXPECT_FALSE(files->Unzip({ package }, true));
    EXPECT_EQ(Files::listFolder(files->GetWriteablePath()), std::vector<std::string> { "str.bin" });
}

TEST_F(FilesTest, ADamagedOrMissingPackageFails)
{
    auto package = pack({ { "./zqcard_oz/a.txt", std::string(1000, 'a') + "b" } });
    std::fstream file(package, std::ios::in | std::ios::out | std::ios::binary);
    // The entry's header has 30 bytes and the name 17, so they end at 47 and the damage spares
    // both.
    file.seekp(56);
    file << "????";
    file.close();
    EXPECT_FALSE(files->Unzip({ package }, false));
    EXPECT_FALSE(files->Unzip({ "nowhere.zip" }, true));
}

TEST_F(FilesTest, FindsTheWorkspaceFirst)
{
    // checkFileExist also writes to its argument: once the file is found, the path is the full one
    // in the workspace.
    std::string path = "publish/x.png";
    EXPECT_FALSE(files->checkFileExist(path));
    EXPECT_TRUE(files->SaveFile("publish/x.png", "picture"));
    EXPECT_TRUE(files->checkFileExist(path));
    EXPECT_EQ(path, files->GetWriteablePath() + "/publish/x.png");
    EXPECT_FALSE(files->IsFileExist("publish")) << "a folder is no file";
    EXPECT_FALSE(files->SaveFile("../x.png", "picture"));

    // Deletes the files in subfolders too, but keeps the folders themselves.
    files->DeleteFilesInFolder(files->GetWriteablePath());
    EXPECT_FALSE(files->IsFileExist("publish/x.png"));
    EXPECT_TRUE(std::filesystem::is_directory(files->GetWriteablePath() + "/publish"));
}

class PicturesTest : public StageTest {
protected:
    // A tall phone, with 88 unused points above the game's screen and 88 below it. One quarter of the game's screen is
    // red.
    PicturesTest()
        : StageTest(640, 1136)
    {
        // The game's screen is 640 x 960, as 1136 - 2 * 88 = 960. The red quarter is its lower
        // left one and reaches from 88 to 568 in height.
        auto* quarter = ColorLayer::create(255, 0, 0, 255, { 320, 480 });
        quarter->setPosition(0, 88);
        scene->addChild(quarter);
        step();
    }

    FileManager* files = workspace();
};

TEST_F(PicturesTest, TheBlurredScreenStandsBehindAPopupAsItWas)
{
    files->ScreenShotImage();
    // With the old scene gone, the red can only come from the stored picture.
    newScene();
    auto* behind = Sprite::create(files->getScreenShotBlurImage());
    // The picture is stored upside down. Without the flip, the red would appear in the upper half.
    behind->setFlipY(true);
    behind->setPosition(320, 480 + 88);
    scene->addChild(behind);
    step();
    EXPECT_NEAR_COLOR(pixel(100, 188), { 255, 0, 0 });
    EXPECT_NEAR_COLOR(pixel(500, 188), { 0, 0, 0 });
    EXPECT_NEAR_COLOR(pixel(100, 900), { 0, 0, 0 });
    // The red ends at x = 320. A sharp picture would have 0 or 255 beside the edge, so a value in
    // between proves the blur.
    int edge = pixel(321, 300).r;
    EXPECT_GT(edge, 40);
    EXPECT_LT(edge, 215);
}

TEST_F(PicturesTest, SharesOnePictureOfANode)
{
    auto* node = ColorLayer::create(0, 0, 255, 255, { 100, 100 });
    node->setPosition(7, 8);
    scene->addChild(node);
    EXPECT_TRUE(files->ScreenShotImageWithNode(node, false));
    step(2);
    EXPECT_TRUE(files->ScreenShotImageWithNode(node, true));
    // Taking the picture may move the node, but it has to be back in its place afterwards.
    EXPECT_EQ(node->getPosition(), (Point { 7, 8 }));
    EXPECT_EQ(Files::listFolder("shareshot").size(), 1u);
    auto picture = decodeImage(*Files::readFile(files->shareShotName()));
    EXPECT_EQ(picture.width, 628);
    EXPECT_EQ(picture.height, 528);
    // The rows run from the top, so a height of 200 is row 528 - 200 = 328. A pixel has four
    // bytes, and the third is blue.
    EXPECT_EQ(picture.pixels[(size_t(528 - 200) * 628 + 320) * 4 + 2], 255);
    EXPECT_FALSE(files->ScreenShotImageWithNode(nullptr, true));
}

TEST_F(PicturesTest, TheUnzipThreadReportsToTheMainThread)
{
    struct Screen : UnzipListener {
        void UnzipFinished(bool failed) override { reports.push_back(failed); }
        std::vector<bool> reports;
    } screen;
    files->StartUnzipThread({ "nowhere.zip" }, true, &screen);
    step(0, 2);
    {
        // This listener is destroyed before a step can deliver its report, so the report must be
        // dropped. `screen` hears only of its own failure.
        Screen closed;
        files->StartUnzipThread({ "nowhere.zip" }, true, &closed);
    }
    step(0, 2);
    EXPECT_EQ(screen.reports, std::vector<bool> { true });
}
