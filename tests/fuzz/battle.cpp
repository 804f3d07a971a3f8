// Fuzz target. Input: a line with the name of one of the server's prepared battles; four bytes that determine how fast
// the battle plays and when it's interrupted; and changes to the battle's record. Each change replaces a field, such as
// a number or a list, by a random one. So every input can be decoded, and is mostly valid. The battle must always end,
// even if it's skipped, replayed, left or interrupted by the next battle.

#include "Battle/BattleMovie.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/draw/texture.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Framework/ZQTipManager.h"
#include "ModelManager/campaign/ResultManager.h"
#include "ModelManager/UserManager.h"
#include "network/DataPacketCache.h"
#include "standin/battles.h"
#include "standin/world.h"
#include "tests/fuzz/record_generator.h"
#include "tests/paths.h"
#include "tests/support/play.h"

#include <filesystem>

namespace {

constexpr double kLongestSection = 40; // seconds of game time

// Counts the fields of a record in `seen`, and gives a random value to the field with the number `chosen`. A field is
// counted before the fields inside it.
struct Changer {
    RecordGenerator& generator;
    size_t chosen = SIZE_MAX;
    size_t seen = 0;

    void operator()(auto&... fields) { (visit(fields), ...); }
    void visit(auto& field)
    {
        if (seen++ == chosen)
            generator(field);
        else if constexpr (requires { field.fields(*this); })
            field.fields(*this);
        else if constexpr (requires { field.begin(); })
            for (auto& item : field)
                visit(item);
    }
};

void changeOneField(CProto::ZQCMD_SC_BATTLESC& record, RecordGenerator& generator)
{
    Changer all { generator };
    record.fields(all);
    size_t choice = generator.byte() << 8;
    Changer one { generator, (choice | generator.byte()) % all.seen };
    record.fields(one);
}

class Viewer : public TitleTest {
public:
    Viewer()
        : TitleTest(64, 96)
    {
        engine::Director::get().setDrawing(false);
        standin::World world(bundlePath());
        for (auto& name : standin::preparedBattleNames())
            m_battles[name] = standin::preparedBattle(world, name, UserManager::Instance()->getGuid());
        for (auto& [name, battle] : m_battles)
            noteIds(battle.record.field);
        game->InitData();
        keepPictures();
    }

    void run(std::span<const unsigned char> input)
    {
        auto lineEnd = std::ranges::find(input, '\n');
        auto named = m_battles.find({ input.begin(), lineEnd });
        if (lineEnd == input.end() || named == m_battles.end())
            return;
        RecordGenerator generator({ lineEnd + 1, input.end() }, m_ids);
        const unsigned pace = generator.byte(), actions = generator.byte(), first = generator.byte(),
                       second = generator.byte();
        auto battle = named->second;
        while (!generator.isSpent())
            changeOneField(battle.record, generator);

        constexpr double kFrameTimes[] = { 0.31, 0.31, 0.12, 1 };
        m_frameTime = kFrameTimes[pace % 4];
        goHome();
        m_movie.ParseBattleDataPacket(battle.record);
        if (pace & 4)
            ResultManager::Instance()->parseResultData(battle.result);
        interfere(first, actions % 5, battle);
        interfere(second, actions / 5 % 5, battle);
        watchToTheEnd();
        step(1, pace & 8 ? 7 : 0); // in some runs, goes on until the game has given up waiting for the result
        engine::takeFlaws(); // ignores the flaws, because random ids have no pictures
    }

private:
    void TestBody() override { }

    // Keeps all pictures loaded. Loading them again for every battle would take half of the test's time.
    void keepPictures()
    {
        for (auto* folder : { "publish/Card", "publish/Game", "publish/Scene", "publish/font", "particles" })
            for (auto& file :
                std::filesystem::recursive_directory_iterator(std::filesystem::path(bundlePath()) / folder))
                if (file.path().extension() == ".png")
                    m_pictures.emplace_back(engine::TextureCache::load(file.path().lexically_relative(bundlePath())));
    }

    void noteIds(const CProto::ProtoBattleField& field)
    {
        for (auto& general : field.generals)
            m_ids[0].push_back(general.id);
        for (auto& step : field.skills) {
            m_ids[1].push_back(uint32_t(step.skill));
            for (auto& impacter : step.impacters)
                m_ids[2].insert(m_ids[2].end(), impacter.impacts.begin(), impacter.impacts.end());
        }
    }

    void goHome()
    {
        ZQTipManager::Instance()->CloseDialog();
        DataPacketCache::Instance()->ClearCache();
        m_movie.ReleaseData();
        ResultManager::Instance()->clearDrop();
        game->setInGame(true);
        game->ClosePopupsAndChangeView(kGameScene, kBareView);
        step(0);
        engine::Random::seed(1);
    }

    bool isPlaying() const { return m_movie.getState() == BattleMovie::kPlaying; }
    void frame() { step(m_frameTime / engine::Scheduler::get().getTimeScale()); }

    void interfere(unsigned afterFrames, unsigned action, const standin::Battle& battle)
    {
        if (action == 0)
            return;
        for (; afterFrames > 0 && isPlaying(); --afterFrames)
            frame();
        if (action == 1)
            m_movie.DoSkipBattle();
        else if (action == 2)
            m_movie.Replay();
        else if (action == 3)
            m_movie.ParseBattleDataPacket(battle.record);
        else
            goHome();
    }

    void watchToTheEnd()
    {
        double patience = kLongestSection * double(m_movie.getSections().size() + 1);
        for (; isPlaying(); frame())
            if ((patience -= m_frameTime) < 0) {
                std::fputs("The battle plays for ever\n", stderr);
                std::abort();
            }
    }

    BattleMovie& m_movie = *BattleMovie::Instance();
    RecordGenerator::Ids m_ids { {}, {}, {} }; // ids of fighters, skills and impacts
    std::map<std::string, standin::Battle> m_battles;
    std::vector<engine::Ref<engine::Texture>> m_pictures;
    double m_frameTime = 0;
};

}

extern "C" int LLVMFuzzerTestOneInput(const unsigned char* data, size_t size)
{
    static auto* viewer = new Viewer;
    viewer->run({ data, size });
    return 0;
}
