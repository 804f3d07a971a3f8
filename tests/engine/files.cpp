/*
 * Checks how file names become places on disk, and what happens with damaged files, forbidden
 * names and failed writes. Each test works in a folder tree where data is writable, update and
 * bundle are searched in that order, and secret must stay out of reach. The tests put their files
 * there without going through Files, so its answers can be compared with what is known to be on
 * disk. Files and Settings hold state for the whole process, so the fixture points them at the
 * tree before a test and resets them afterwards.
 */
#include "engine/file/files.h"
#include "engine/file/json.h"
#include "tests/support/test_folder.h"

#include <gtest/gtest.h>
#include <limits>
#include <thread>

using namespace engine;
namespace fs = std::filesystem;

namespace {

class FilesTest : public testing::Test {
protected:
    FilesTest()
    {
        for (auto* part : { "data", "update", "bundle/publish", "secret" })
            fs::create_directories(root / part);
        Files::setWritablePath(root / "data");
        Files::setSearchPaths({ root / "update", root / "bundle" });
        // Must follow setWritablePath(), because the switches are read from the data folder.
        Settings::reload();
    }
    ~FilesTest() override
    {
        Files::setSearchPaths({});
        Settings::reload();
    }

    void put(const std::string& path, const std::string& text) { folder.put(path, text); }

    // Must stay declared before root, which is initialised from it.
    TestFolder folder;
    fs::path root = folder.path();
};

}

TEST_F(FilesTest, FirstPlaceWinsAndPublishComesAfterAll)
{
    put("bundle/publish/a.txt", "published");
    EXPECT_EQ(Files::readFile("a.txt"), "published");
    EXPECT_EQ(Files::readFile("publish//./a.txt"), "published");
    put("bundle/a.txt", "bundled");
    put("update/a.txt", "updated");
    EXPECT_EQ(Files::readFile("a.txt"), "updated");
    EXPECT_EQ(Files::fullPath("a.txt"), (root / "update/a.txt").string());
    // A name that isn't found comes back unchanged, while a forbidden name gives an empty string
    // (see NamesThatLeadOutsideAreRefused).
    EXPECT_EQ(Files::fullPath("missing.txt"), "missing.txt");
    EXPECT_FALSE(Files::readFile("missing.txt"));
    EXPECT_FALSE(Files::readFile("publish")); // a folder can't be read
}

TEST_F(FilesTest, TheBundlesOwnStandsInForADamagedDownload)
{
    put("bundle/publish/a.ccbi", "[1]");
    const auto downloaded = root / "update/publish/a.ccbi";
    for (auto* damaged : { "", "[1", "claims to be huge" }) {
        put("update/publish/a.ccbi", damaged);
        // Only the third text starts with 'c'. Its file is stretched to 40 GiB, so a reader that
        // trusts the reported size would try to allocate that much.
        if (*damaged == 'c')
            fs::resize_file(downloaded, uintmax_t(40) << 30);
        // The same file by its path, by its short name and by its absolute path. Each must lead on
        // to the bundle's "[1]", which is an array.
        for (auto& name : { std::string("publish/a.ccbi"), std::string("a.ccbi"), downloaded.string() }) {
            rapidjson::Document json;
            EXPECT_TRUE(readJson(name, json)) << name << ": " << damaged;
            EXPECT_TRUE(json.IsArray());
        }
    }
    // An intact download wins again: the object can only come from update, since the bundle holds
    // an array.
    put("update/publish/a.ccbi", "{}");
    rapidjson::Document json;
    EXPECT_TRUE(readJson("a.ccbi", json) && json.IsObject());
    put("update/b.ccbi", "[1");
    int times = 0;
    // The callback rejects the first copy and would accept a second one, so a wrong retry would
    // turn the result into true.
    EXPECT_FALSE(Files::load("b.ccbi", [&](auto&) { return ++times == 2; })) << "nobody else has it";
    EXPECT_FALSE(Files::load("missing", [](auto&) { return true; }));
    EXPECT_FALSE(Files::load("../secret/key", [](auto&) { return true; }));
}

TEST_F(FilesTest, NamesThatLeadOutsideAreRefused)
{
    put("secret/key", "secret");
    put("data/own", "own");
    auto secret = (root / "secret/key").string(), data = (root / "data").string();
    // The last two look allowed at first sight: "data-other" merely begins with the same letters
    // as the data folder, and "own\0.png" has its length given, because a C function would stop at
    // the zero and find the existing file "own".
    for (auto& name : std::vector<std::string> { "../secret/key", "x/../../secret/key", secret, data + "/../secret/key",
             data + "-other", std::string("own\0.png", 8) }) {
        EXPECT_FALSE(Files::exists(name)) << name;
        EXPECT_FALSE(Files::readFile(name)) << name;
        EXPECT_EQ(Files::fullPath(name), "") << name;
        EXPECT_FALSE(Files::writeFile(name, "")) << name;
        EXPECT_FALSE(Files::remove(name)) << name;
        EXPECT_FALSE(Files::createFolder(name)) << name;
    }
    EXPECT_TRUE(Files::exists(data + "//own"));
    EXPECT_FALSE(Files::writeFile((root / "bundle/new").string(), "")) << "the bundle is only read";
    EXPECT_FALSE(Files::remove(data));
    EXPECT_TRUE(fs::exists(root / "secret/key"));
}

TEST_F(FilesTest, WritingReplacesWholeFiles)
{
    EXPECT_FALSE(Files::writeFile("mail/1.dat", "x")) << "makes no folders";
    EXPECT_TRUE(Files::createFolder("mail/old"));
    EXPECT_TRUE(Files::createFolder(Files::getWritablePath()));
    EXPECT_TRUE(Files::writeFile("mail/1.dat", std::string("a\0b", 3)));
    EXPECT_TRUE(Files::writeFile(Files::getWritablePath() + "mail/2.dat", ""));
    EXPECT_EQ(Files::readFile("mail/1.dat"), std::string("a\0b", 3));
    EXPECT_EQ(Files::readFile("mail/2.dat"), "");
    EXPECT_EQ(Files::listFolder("mail"), (std::vector<std::string> { "1.dat", "2.dat", "old" }));
    EXPECT_FALSE(Files::writeFile("mail/old", "x")) << "a folder stays";
    EXPECT_TRUE(Files::remove("mail/1.dat"));
    EXPECT_FALSE(Files::exists("mail/1.dat"));

    // When the disk is full, the old file must stay.
    if (fs::exists("/dev/full")) {
        put("data/kept", "old");
        // Writes to /dev/full fail as on a full disk. The link catches a write that goes to
        // "kept.new" before "kept" is replaced.
        fs::create_symlink("/dev/full", root / "data/kept.new");
        EXPECT_FALSE(Files::writeFile("kept", "new"));
        EXPECT_EQ(Files::readFile("kept"), "old");
    }
}

TEST_F(FilesTest, AFileStandsInForTheBundles)
{
    put("bundle/settings.json", "bundled");
    put("secret/mine.json", "mine");
    Files::replace("settings.json", root / "update/../secret/mine.json");
    EXPECT_EQ(Files::readFile("settings.json"), "mine");
    // The replacement also counts for bundledPath(), not just for the normal search.
    EXPECT_EQ(Files::readFile(Files::bundledPath("settings.json")), "mine");
    Files::replace("settings.json", "");
    EXPECT_EQ(Files::readFile("settings.json"), "bundled");
    put("update/settings.json", "downloaded");
    EXPECT_EQ(Files::readFile("settings.json"), "downloaded");
    // bundledPath() passes over update, so it still finds the bundle's text after a download.
    EXPECT_EQ(Files::readFile(Files::bundledPath("settings.json")), "bundled");
    EXPECT_EQ(Files::bundledPath("missing"), "");
}

TEST_F(FilesTest, ThreadsReadWhileOthersWrite)
{
    Files::writeFile("shared", "0000");
    std::thread writer([] {
        for (int i = 0; i < 200; ++i)
            Files::writeFile("shared", std::string(4, char('0' + i % 10)));
    });
    for (int i = 0; i < 200; ++i) {
        auto text = Files::readFile("shared").value_or("");
        EXPECT_EQ(text, std::string(4, text.empty() ? '?' : text[0]));
    }
    writer.join();
}

TEST_F(FilesTest, SwitchesOutliveTheProgram)
{
    EXPECT_TRUE(Settings::getBool("music", true));
    Settings::setBool("music", false);
    Settings::setFloat("volume", 0.3f);
    // NaN must be ignored: the volume read back below is still 0.3.
    Settings::setFloat("volume", std::numeric_limits<float>::quiet_NaN());
    Settings::flush();
    Settings::setBool("music", true);
    Settings::reload(); // simulates that the process was killed before the next flush
    EXPECT_FALSE(Settings::getBool("music", true));
    EXPECT_EQ(Settings::getFloat("volume", 1), 0.3f);
    EXPECT_FALSE(Settings::getBool("volume")) << "another kind";

    // A file that breaks off counts as no settings, so the default returns, and the next flush
    // must replace it with a readable one.
    put("data/switches.json", "{ \"music\": fal");
    Settings::reload();
    EXPECT_TRUE(Settings::getBool("music", true));
    Settings::setBool("music", false);
    Settings::flush();
    Settings::reload();
    EXPECT_FALSE(Settings::getBool("music", true));
}
