// Tests how the client downloads updates of its resources from a content server. An incomplete update must never count
// as complete, no matter what goes wrong.

#include "App/GameApplication.h"
#include "Base/GameSettings.h"
#include "Base/InstalledResources.h"
#include "Base/TextIds.h"
#include "engine/audio/audio.h"
#include "engine/base/log.h"
#include "engine/draw/frame.h"
#include "engine/file/files.h"
#include "engine/input/input.h"
#include "engine/text/font.h"
#include "engine/text/label.h"
#include "Extensions/ZQCCBNode.h"
#include "Framework/CGame.h"
#include "Framework/ViewRegistry.h"
#include "Framework/ZQTipManager.h"
#include "network/SocketThread.h"
#include "ParticleSystem/ZQParticleSystem.h"
#include "standin/servers.h"
#include "story/ScenexmlManager.h"
#include "tests/paths.h"
#include "tests/support/stage.h"
#include "tests/support/void_audio.h"
#include "Update/FirstStartScene.h"

#include <csignal>
#include <filesystem>
#include <fstream>
#include <random>
#include <set>
#include <sys/resource.h>

using namespace engine;
namespace fs = std::filesystem;

namespace {

constexpr int kKiB = 1024;
constexpr size_t kPartSize = 64 * kKiB;
constexpr int kLatest = 194;

// The folder for this run. Some tests start a second process, which uses the same folder and is killed during an
// update.
const fs::path& testFolder()
{
    static const fs::path folder = [] {
        constexpr const char* kVariable = "UPDATE_TEST_FOLDER";
        if (auto* given = std::getenv(kVariable))
            return fs::path(given);
        static struct Folder {
            std::string name = fs::temp_directory_path() / "update-XXXXXX";
            Folder() { setenv(kVariable, mkdtemp(name.data()), 1); }
            ~Folder() { fs::remove_all(name); }
        } made;
        return fs::path(made.name);
    }();
    return folder;
}

std::string noise(int size)
{
    std::minstd_rand random { unsigned(size) };
    std::string data(size_t(size), '\0');
    for (char& c : data)
        c = char(random() >> 8);
    return data;
}

void write(const fs::path& file, const std::string& data)
{
    fs::create_directories(file.parent_path());
    std::ofstream(file, std::ios::binary) << data;
}

using FileSet = std::map<std::string, std::string>;

// The files of two downloads, each of which consists of two zipped packages. The 150 KiB of random data make one
// package so large that it's split into parts. The long texts are there because they shrink a lot when they are zipped.
const FileSet kFullSet { { "1/publish/picture.bin", noise(150 * kKiB) },
    { "1/publish/long.txt", std::string(1 << 20, 'x') }, { "2/story/b.txt", "story" } };
const FileSet kUpdate { { "1/VERSION.cc", std::to_string(kLatest) }, { "1/publish/new.bin", noise(50 * kKiB) },
    { "2/story/b2.txt", "more" }, { "2/publish/c.txt", std::string(1 << 20, 'y') } };

class Title : public ZQView {
public:
    static Title* create() { return make<Title>(); }
};
constexpr unsigned kTitle = 3, kFirstStart = 156;

}

class UpdateTest : public StageTest {
protected:
    UpdateTest()
        : StageTest(64, 96, { 640, 960 }) // small, because the tests don't look at the pictures
    {
        Files::setWritablePath(data.string());
        auto settings = testFolder() / (std::to_string(getpid()) + ".json");
        write(settings, servers.settings());
        Files::replace("settings.json", settings);
        static auto* application = [] {
            FileManager::Instance();
            CGame::Create();
            ViewRegistry::add(kTitle, Title::create);
            return new GameApplication;
        }();
        (void)application;
        Files::setSearchPaths({ workspace, bundlePath() }); // StageTest sets only the bundle's path
        game = CGame::Instance();
        for (auto& [name, content] : kFullSet)
            write(offer / "full" / name, content);
        for (auto& [name, content] : kUpdate)
            write(offer / "update" / name, content);
        order("resources", offer);
    }
    ~UpdateTest() override
    {
        ZQTipManager::Instance()->CloseDialog();
        fs::remove_all(offer);
        fs::remove_all(data);
    }

    void order(const std::string& what, const fs::path& folder)
    {
        order(what + ' ' + folder.string() + ' ' + std::to_string(kPartSize));
    }
    void order(const std::string& text) { EXPECT_EQ(servers.order(text), ""); }

    // Starts the game, and plays until the title screen. Returns how often the player had to tap "Try again".
    int update()
    {
        game->ChangeView(kFirstStartScene, kFirstStart);
        int dialogs = 0;
        for (int frames = 0; game->CurViewID() != kTitle; ++frames) {
            if (frames == 1000) {
                ADD_FAILURE() << "The title screen never came";
                return dialogs;
            }
            step();
            expectNothingHalf();
            if (auto* again = findMember("centerNode")) {
                ++dialogs;
                EXPECT_FALSE(fs::exists(workspace / "publish/new.bin")) << "the server may take the update back";
                mend();
                step(0.4); // for a moment after a dialog has opened, the game ignores touches
                Input::tap(again);
                step();
            }
        }
        return dialogs;
    }
    void mend()
    {
        limitFiles(RLIM_INFINITY);
        order("resources", offer);
    }
    // Limits the size of files, which has the same effect as a full disk.
    static void limitFiles(rlim_t bytes)
    {
        rlimit limit { bytes, RLIM_INFINITY };
        setrlimit(RLIMIT_FSIZE, &limit);
    }

    // Prepares a device that has installed the complete download, but not the update that the server offers.
    void installFullSet()
    {
        write(offer / "files/android", "193\n0123456789abcdef01\n193\naddress\n");
        mend();
        EXPECT_EQ(update(), 0);
        fs::remove_all(offer / "files");
        mend();
    }

    std::string missingOf(const FileSet& set)
    {
        std::string missing;
        for (auto& [name, content] : set)
            if (Files::readFile(workspace / name.substr(2)) != content)
                missing += name + ' ';
        return missing;
    }
    void expectNothingHalf()
    {
        if (!InstalledResources::AreComplete())
            return;
        ASSERT_EQ(missingOf(kFullSet), "");
        ASSERT_EQ(InstalledResources::Version() == kLatest ? missingOf(kUpdate) : "", "");
    }
    void expectUpToDate()
    {
        EXPECT_TRUE(InstalledResources::AreComplete());
        EXPECT_EQ(FirstStartScene::GetCurrVersion(), kLatest);
        expectNothingHalf();
        std::set<std::string> left;
        for (auto& file : fs::directory_iterator(data))
            left.insert(file.path().filename());
        EXPECT_EQ(left, (std::set<std::string> { "b.ver", "soversion", "zqcard_oz" }));
    }

    standin::Servers servers { bundlePath() };
    fs::path data = testFolder() / "data", workspace = data / "zqcard_oz", offer = testFolder() / "offer";
    CGame* game;
};

TEST_F(UpdateTest, SurvivesEveryFault)
{
    auto evil = testFolder() / "evil";
    fs::copy(offer, evil, fs::copy_options::recursive);
    write(evil / "full/2/%2e%2e/%2e%2e/stolen.txt", "!");
    auto evilUpdate = testFolder() / "evil-update";
    fs::copy(offer, evilUpdate, fs::copy_options::recursive);
    write(evilUpdate / "update/2/story/%2e%2e/%2e%2e/%2e%2e/stolen.txt", "!");
    auto offers = [](const fs::path& folder) { return "resources " + folder.string() + " 65536"; };

    struct Case {
        const char* fault;
        std::vector<std::string> orders;
        int dialogs; // how many error dialogs open before the update succeeds
        rlim_t largestFile = RLIM_INFINITY;
        bool hasFullSet = false;
    } cases[] = {
        { "none", {}, 0 },
        { "damaged parts", { "damage b1.z", "damage 0_0.z" }, 0 },
        { "a part of the full set is missing", { "refuse b1.z" }, 1 },
        { "a part of the update is missing for a moment", { "refuse 0_0.z", "refuse 0_0.z" }, 0 },
        { "a part of the update is missing", { "refuse 0_0.z", "refuse 0_0.z", "refuse 0_0.z" }, 1 },
        { "the connection is cut in the full set", { "cut b.ver", "cut b2.z" }, 0 },
        { "the connection is cut in the update", { "cut v.ver", "cut 1_0.z" }, 1 },
        { "answers without content", { "empty b1.z", "empty android" }, 1 },
        { "names lead out of the full set", { offers(evil) }, 1 },
        { "names lead out of the update", { offers(evilUpdate) }, 1 },
        { "no room for a part", {}, 1, 50 * kKiB },
        { "no room for a package", {}, 1, 120 * kKiB },
        { "no room for a file", {}, 1, 500 * kKiB },
        { "no room for a part of the update", {}, 1, 20 * kKiB, true },
        { "no room for the update's last package", {}, 1, 500 * kKiB, true },
    };
    std::signal(SIGXFSZ, SIG_IGN);
    for (auto& c : cases) {
        SCOPED_TRACE(c.fault);
        fs::remove_all(data);
        fs::create_directories(data);
        c.hasFullSet ? installFullSet() : mend();
        for (auto& text : c.orders)
            order(text);
        limitFiles(c.largestFile);
        EXPECT_EQ(update(), c.dialogs);
        limitFiles(RLIM_INFINITY);
        expectUpToDate();
        EXPECT_FALSE(fs::exists(testFolder() / "stolen.txt") || fs::exists(data / "stolen.txt"));
    }
    fs::remove_all(evil);
    fs::remove_all(evilUpdate);
}

// The process is killed while it writes a part, joins the parts of a package, or unpacks a package.
class KilledUpdateTest : public UpdateTest, public testing::WithParamInterface<int> { };

TEST_P(KilledUpdateTest, GoesOnAtTheNextStart)
{
    testing::FLAGS_gtest_death_test_style = "threadsafe";
    EXPECT_EXIT(
        {
            std::signal(SIGXFSZ, SIG_DFL);
            limitFiles(rlim_t(GetParam()));
            update();
        },
        testing::KilledBySignal(SIGXFSZ), "");
    EXPECT_FALSE(InstalledResources::AreComplete());
    EXPECT_FALSE(fs::is_empty(data));
    EXPECT_EQ(update(), 0);
    expectUpToDate();
}
INSTANTIATE_TEST_SUITE_P(, KilledUpdateTest, testing::Values(50 * kKiB, 120 * kKiB, 500 * kKiB));

// The first package already contains the new version's number, which doesn't mean that the update is complete.
TEST_F(UpdateTest, AnUpdateThatIsKilledInItsLastPackageIsMadeAgain)
{
    testing::FLAGS_gtest_death_test_style = "threadsafe";
    EXPECT_EXIT(
        {
            installFullSet();
            std::signal(SIGXFSZ, SIG_DFL);
            limitFiles(500 * kKiB);
            update();
        },
        testing::KilledBySignal(SIGXFSZ), "");
    EXPECT_TRUE(fs::exists(workspace / "publish/new.bin\\next"));
    EXPECT_FALSE(fs::exists(workspace / "publish/new.bin")) << "the server may take the update back";
    EXPECT_EQ(InstalledResources::Version(), InstalledResources::kBuiltInVersion);
    order("refuse b.ver");
    EXPECT_EQ(update(), 0);
    expectUpToDate();
}

// A file may be damaged by a power failure, or belong to another version. The first screen must open anyway.
TEST_F(UpdateTest, TheFirstScreenOpensWhateverWasDownloaded)
{
    expectFlaw("Login_beijing01_loading.ccbi has no root");
    const std::string screen = "publish/Login/Scene/Login_beijing01_loading.ccbi";
    for (auto* content : { "", "another format", "{}" }) {
        write(workspace / screen, content);
        Files::clearPathCache();
        EXPECT_EQ(update(), 0) << content;
        expectUpToDate();
    }
}

// A damaged file stays on the device until it's downloaded again, which may never happen. The application's own file
// must be used instead.
TEST_F(UpdateTest, TheApplicationsFilesStandInForDamagedDownloads)
{
    const std::pair<std::string, std::function<bool(const std::string&)>> cases[] = {
        { "publish/Login/Scene/Login_beijing01.ccbi", ZQCCBNode::create },
        { "publish/Common/UI/common_m.plist", [](auto& name) { return FrameCache::find(name + "#coin_silver.png"); } },
        { "publish/Common/UI/common_m.png", TextureCache::load },
        { "publish/font/youyuan.ttf", [](auto& name) { return !Fonts::resolve(name).empty(); } },
        { "sound/effect_android/anniu.ogg",
            [](auto& name) {
                Effects::unload(name);
                return Effects::play(name);
            } },
        { "sound/music_android/dlbeijing.ogg",
            [](auto& name) {
                Music::stop(true);
                Music::play(name, true);
                return Music::isPlaying();
            } },
        { "story/scene_1.bin", [](auto& name) { return ScenexmlManager().loadXML(name); } },
        { "particles/death.ptx", [](auto& name) { return ZQParticleSystem::Instance()->Load(name); } },
        { "str.bin",
            [](auto&) {
                StringManager::Instance()->ReloadString();
                return recentLog().back().ends_with("using the bundle's copy instead");
            } },
    };
    std::string noise;
    for (int i = 0; i < 2000; ++i)
        noise += char(i);
    for (auto& [name, loads] : cases) {
        const auto whole = Files::readFile(bundlePath() + '/' + name).value_or("");
        for (auto& damaged :
            { whole.substr(0, whole.size() / 2), std::string(whole.size(), '\0'), noise, std::string() }) {
            write(workspace / name, damaged);
            Director::get().forgetFiles();
            EXPECT_TRUE(loads(name)) << name << ", " << damaged.size() << " of " << whole.size() << " bytes";
        }
    }
}

// The application determines to which servers the player's login is sent. Packages come over an insecure network, so no
// file from a package may change that, even if it was installed earlier.
TEST_F(UpdateTest, BringsNoOtherServers)
{
    const std::string evil = R"({ "loginServer": "203.0.113.7 5001 0" })";
    write(offer / "update/1/settings.json", evil);
    write(offer / "full/1/publish/settings.json", evil);
    installFullSet();
    EXPECT_EQ(update(), 0);
    expectUpToDate();
    Files::replace("settings.json", ""); // removes the test's settings, which a phone doesn't have
    EXPECT_EQ(gameSetting("loginServer"), "localhost 5001 101");
}

// If a part of a package is damaged on the server, all phones request it again and again, perhaps for hours. So the
// client must wait longer after each attempt.
TEST_F(UpdateTest, ADamagedPartIsRequestedLessAndLessOften)
{
    auto requestsFor = [](std::string_view part) {
        auto isIt = [part](auto& line) { return line.starts_with("http request") && line.ends_with(part); };
        return std::ranges::count_if(recentLog(), isIt);
    };
    auto damage = [this](const char* part, int times) {
        for (int i = 0; i < times; ++i)
            order(std::string("damage ") + part);
    };
    damage("b1.z", 100);
    clearRecentLog();
    game->ChangeView(kFirstStartScene, kFirstStart);
    step(1, 600);
    EXPECT_GT(requestsFor("b1.z"), 10);
    EXPECT_LT(requestsFor("b1.z"), 50); // in ten minutes
    EXPECT_EQ(as<Label>(findMember("tipLabel"))->getString(), StringManager::GetString(kTextUpdateNotReady));

    // If the player returns to the game, the client requests the damaged part again at once. If the next part is also
    // damaged, the client begins with short pauses again.
    clearRecentLog();
    order("relent");
    damage("b2.z", 1);
    Application::get()->onEnterBackground();
    Application::get()->onEnterForeground();
    step(0.1, 5);
    EXPECT_EQ(requestsFor("b1.z"), 1);
    EXPECT_EQ(requestsFor("b2.z"), 1);
    step(0.1, 20);
    EXPECT_EQ(requestsFor("b2.z"), 2);
    EXPECT_EQ(update(), 0);
    expectUpToDate();
}

// The client was killed while it unpacked an update, which the server has withdrawn since then. What is left of the
// update must be deleted.
TEST_F(UpdateTest, NothingStaysOfWhatIsNeverInstalled)
{
    auto leave = [this] {
        for (auto* name : { "b7.z", "b7.z.new", "b3.zip", "slipzipdir/9_9.z", "slipzipdir/9.zip",
                 "zqcard_oz/story/a/b.txt\\next", "zqcard_oz/other\\next" })
            write(data / name, "left");
    };
    for (bool isNew : { true, false }) { // in the second round, there is nothing to download
        leave();
        order("cut b0.z");
        EXPECT_EQ(update(), 0);
        expectUpToDate();
        EXPECT_FALSE(fs::exists(workspace / "story/a/b.txt\\next") || fs::exists(workspace / "other\\next")) << isNew;
    }
}

TEST_F(UpdateTest, AnUpdateWithoutPackagesIsDone)
{
    write(offer / "files/respack/android/194/193/v.ver", "0\n");
    mend();
    EXPECT_EQ(update(), 0);
    EXPECT_EQ(FirstStartScene::GetCurrVersion(), InstalledResources::kBuiltInVersion);
}

// The first screen still uses the old pictures when the next screen loads the new ones.
TEST_F(UpdateTest, NewPicturesShowWithoutAnotherStart)
{
    class NewTitle : public ZQView {
    public:
        Ref<SpriteFrame> picture = FrameCache::find("publish/Common/UI/common_m.plist#new.png");
    };
    ViewRegistry::add(kTitle, [] { return make<NewTitle>(); });
    write(offer / "update/2/publish/Common/UI/common_m.plist",
        R"({ "texture": "common_m.png", "frames": { "new.png": { "rect": [0, 0, 8, 8] } } })");
    mend();
    EXPECT_EQ(update(), 0);
    EXPECT_TRUE(as<NewTitle>(game->TopView())->picture);
    ViewRegistry::add(kTitle, Title::create);
    InstalledResources::DeleteAll();
}

TEST_F(UpdateTest, DownloadsNothingTwiceAndKeepsNothingOld)
{
    EXPECT_EQ(update(), 0);
    for (auto* list : { "b.ver", "v.ver" })
        order(std::string("refuse ") + list);
    EXPECT_EQ(update(), 0) << "what is there isn't asked for again";

    // Files of another client version must be deleted, and so must resources older than the client's own. Then the full
    // set is downloaded again.
    for (auto [file, content] :
        { std::pair { "soversion", "1.1.22" }, { "b.ver", "1.1.22\n" }, { "zqcard_oz/VERSION.cc", "193" } }) {
        write(data / file, content);
        write(workspace / "publish/old.txt", "old");
        Files::clearPathCache();
        EXPECT_EQ(update(), 1) << file;
        EXPECT_FALSE(fs::exists(workspace / "publish/old.txt")) << file;
        expectUpToDate();
        order("refuse b.ver");
    }
    // If one of these files is missing, for example after the phone was cleaned up or restored from a backup, the full
    // set must be downloaded again.
    for (auto* lost : { "zqcard_oz", "zqcard_oz/story", "zqcard_oz/VERSION.cc", "soversion", "b.ver" }) {
        fs::remove_all(data / lost);
        Files::clearPathCache();
        EXPECT_EQ(update(), 1) << lost;
        expectUpToDate();
        order("refuse b.ver");
    }
}

TEST_F(UpdateTest, TheServersMistakeIsNoLostConnection)
{
    installFullSet();
    constexpr const char* loginPage = "\n<html>Please log in to this network</html>";
    write(offer / "files/respack/android/194/193/0_0.z", loginPage);
    mend();
    game->ChangeView(kFirstStartScene, kFirstStart);
    step(1 / 30.0, 60);
    EXPECT_EQ(as<Label>(findMember("tipLabel"))->getString(), StringManager::GetString(kTextNoConnection));
    for (auto& [list, why] : { std::pair { "1\n1\n900150983cd24fb0d6963f7d28e17f72\n", kTextUpdateNotReady },
             { loginPage, kTextNoConnection } }) {
        write(offer / "files/respack/android/194/193/v.ver", list);
        order("resources", offer);
        game->ChangeView(kFirstStartScene, kFirstStart);
        step(1 / 30.0, 60);
        auto text = StringManager::GetString(why);
        EXPECT_TRUE(std::ranges::any_of(recentLog(), [&](auto& line) { return line.ends_with(text); })) << list;
        ZQTipManager::Instance()->CloseDialog();
        game->ChangeView(kLoginScene, kTitle);
    }
}

TEST_F(UpdateTest, TheVersionServerDecides)
{
    EXPECT_EQ(update(), 0);
    struct Case {
        const char* answer;
        const char* shows; // a button of the dialog that opens, or "" if no dialog opens and the game continues
        int lookUpTime;
    } cases[] = {
        { "193\n0123456789abcdef01\n999\naddress\n", "", 5 }, // the client's built-in resources are the latest
        { "194\r\n0123456789abcdef01\r\n193\r\naddress\r\nstor  \r\n\r\n7\r\n", "", 7 },
        { "194\n0123456789abcdef01\n195\naddress\n", "rightNode", 5 }, // a new version of the client is needed
        { "<html>Please log in to this network</html>", "centerNode", 5 },
    };
    for (auto& c : cases) {
        write(offer / "files/android", c.answer);
        order("resources", offer);
        game->ChangeView(kFirstStartScene, kFirstStart);
        step(1 / 30.0, 60);
        EXPECT_EQ(game->CurViewID() == kTitle, !*c.shows) << c.answer;
        if (*c.shows)
            EXPECT_TRUE(findMember(c.shows)) << c.answer;
        else
            EXPECT_EQ(SocketThread::dns_wait_time, c.lookUpTime) << c.answer;
        ZQTipManager::Instance()->CloseDialog();
        game->ChangeView(kLoginScene, kTitle);
    }
}

TEST(DownLoadList, RejectsInvalidDownloadLists)
{
    // The digest of the text "abc", with each byte as a signed number.
    const std::string abc = "-112.1.80.-104.60.-46.79.-80.-42.-106.63.125.40.-31.127.114\n";
    const std::string unsignedAbc = "144.1.80.152.60.210.79.176.214.150.63.125.40.225.127.114\n";
    struct Case {
        bool full;
        std::string text;
        std::vector<int> parts; // the number of parts of each package; empty: the list is invalid
    } cases[] = {
        { true, "1.1.23\n2\n2 4\n5\n" + abc + abc + abc + abc + unsignedAbc, { 3, 2 } },
        { true, "1.1.23\n2\n2 4\n5\n" + abc, {} }, // digests are missing
        { true, "1.1.23\n2\n2 1\n5\n" + abc + abc + abc + abc + abc, {} },
        { true, "1.1.23\n65\n0\n1\n" + abc, {} },
        { true, "1.1.23\n1\n99999999\n-5\n" + abc, {} },
        { false, "2\n2\n" + unsignedAbc + abc + "1\n" + abc, { 2, 1 } },
        { false, "1\n-1\n" + abc, {} },
        { false, "2000000000\n1\n" + abc, {} },
        { false, "1\n1\n1.2.3\n", {} },
        { false, "", {} },
    };
    for (auto& c : cases) {
        SCOPED_TRACE(c.text);
        auto list = c.full ? DownLoadList::FullSet() : DownLoadList::Update(kLatest, 193);
        EXPECT_EQ(list.Read(c.text), !c.parts.empty());
        EXPECT_EQ(list.GetZipTotal(), int(c.parts.size()));
        int part = 0;
        for (int total : c.parts)
            for (int i = 0; i < total; ++i) {
                EXPECT_EQ(list.GetCurrZipChildTotal(), total);
                EXPECT_EQ(list.GetDownloadedChildCount(), ++part);
                EXPECT_TRUE(list.CheckMD5("abc"));
                EXPECT_FALSE(list.CheckMD5("abd"));
                list.GoToNextStep();
            }
        EXPECT_TRUE(list.DownLoadOver());
        EXPECT_FALSE(list.CheckMD5("abc"));
    }
    auto nothing = DownLoadList::FullSet();
    EXPECT_TRUE(nothing.Read("1.1.23\n0\n\n0\n") && nothing.DownLoadOver()) << "a version may bring no packages";
}
