// Fuzz target. Input: a story's script. The story plays for some seconds, with taps all over the screen.
#include "Base/FileManager.h"
#include "engine/base/log.h"
#include "engine/draw/texture.h"
#include "engine/file/files.h"
#include "engine/input/input.h"
#include "engine/text/bitmap_label.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Framework/ZQTipManager.h"
#include "network/DataPacketCache.h"
#include "story/ScenexmlManager.h"
#include "story/StoryScene.h"
#include "tests/paths.h"
#include "tests/support/play.h"

#include <filesystem>
#include <random>

namespace {

class Audience : public TitleTest, public IStoryListener {
public:
    Audience()
        : TitleTest(64, 96)
    {
        engine::Director::get().setDrawing(false);
        game->InitData(); // works without a player; a login would take longer than a thousand stories
        game->setInGame(true);
        game->ChangeView(kBattleScene, kLoginBackdropView); // this screen has no buttons that random taps could reach
        step(0);
        for (auto* folder : { "/publish/story", "/publish/Home/Scene", "/publish/Login/Scene" })
            for (auto& file : std::filesystem::recursive_directory_iterator(bundlePath() + folder))
                if (file.path().extension() == ".png")
                    m_kept.emplace_back(engine::TextureCache::load(file.path().lexically_relative(bundlePath())));
        for (auto* sheet : { "publish/Common/UI/common_m.png", "publish/Common/UI/tips.png" })
            m_kept.emplace_back(engine::TextureCache::load(sheet));
        for (auto* font : { "publish/font/card_name1.fnt", "publish/font/wenzi_anniu03.fnt" })
            m_kept.emplace_back(engine::BitmapFont::load(font));
    }

    void watch(std::string_view script)
    {
        constexpr int kStory = 9000, kTicks = 80;
        std::minstd_rand dice(unsigned(std::hash<std::string_view>()(script)));
        // Most broken scripts are skipped, because the game handles them all in the same way.
        if (!ScenexmlManager().load(script) && dice() % 64)
            return;
        FileManager::Instance()->SaveFile(engine::format("story/scene_%d.bin", kStory), script);
        engine::Files::clearPathCache();
        m_ends = 0;
        m_closes = dice() % 2;
        StoryScene::setCanSkip(dice() % 4 == 0);
        StoryScene::setAutoClean(dice() % 2);
        StoryScene::setGotoSceneID(kStory);
        StoryScene::setStoryListener(this, kWithinBattle);
        game->ShowPopup(kStoryView);

        int drawn = int(dice() % (8 * kTicks)); // only this tick is drawn, and often none, to save time
        for (int tick = 0; tick < kTicks && openView(kStoryView); ++tick) {
            engine::Point place { float(40 + dice() % 560), float(dice() % 760) };
            engine::Input::press(place);
            engine::Input::release(place);
            if (dice() % 8 == 0)
                StoryScene::Instance()->setCurStepOver();
            DataPacketCache::Instance()->ClearCache(); // removes requests that would wait for the server
            engine::Director::get().setDrawing(tick == drawn);
            step(dice() % 2 ? 0.101 : 0.301);
        }
        game->ClosePopups();
        ZQTipManager::Instance()->CloseCenterTip();
        engine::Director::get().setDrawing(false);
        step(0);
        if (m_ends > 1 || StoryScene::IsRunning())
            abort();
        engine::takeFlaws(); // ignores the flaws, because most names in random scripts don't exist
    }

private:
    void TestBody() override { }
    void onStoryCompleted(STORY_COMPLETE_TYPE, bool) override
    {
        ++m_ends;
        if (m_closes)
            game->ClosePopup(kStoryView);
    }

    // Pictures that stay loaded, because loading them again would take most of the time.
    std::vector<engine::Ref<engine::Object>> m_kept;
    int m_ends = 0;
    bool m_closes = false;
};

}

extern "C" int LLVMFuzzerTestOneInput(const unsigned char* data, size_t size)
{
    static auto* audience = new Audience;
    audience->watch({ reinterpret_cast<const char*>(data), size });
    return 0;
}
