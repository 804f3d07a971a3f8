// Input: one of the prepared battles, with any of its values and lists replaced, and how it's watched. Whatever the
// record says, the battle must end.

#include "engine/action/scheduler.h"
#include "engine/base/log.h"
#include "standin/battles.h"
#include "standin/world.h"
#include "tests/battle/battle.h"
#include "tests/fuzz/inventor.h"
#include "tests/paths.h"

using namespace CProto;

namespace {

// Walks a record, and now and then has a value or a list invented anew.
class Forger {
public:
    explicit Forger(Inventor& inventor)
        : m_inventor(inventor)
    {
    }

    void operator()(auto&... fields) { (visit(fields), ...); }

private:
    template <class T>
    void visit(T& field)
    {
        if (m_inventor.isSpent())
            return;
        if (m_distance-- == 0) {
            m_inventor(field);
            m_distance = m_inventor.byte();
        } else if constexpr (std::ranges::range<T>) {
            for (auto& item : field)
                visit(item);
        } else if constexpr (!Number<T>) {
            field.fields(*this);
        }
    }

    Inventor& m_inventor;
    unsigned m_distance = m_inventor.byte();
};

class Audience : public BattleTest {
public:
    Audience()
        : BattleTest(64, 96)
    {
        frameTime = 0.1;
        standin::World world(bundlePath());
        for (auto& name : standin::preparedBattleNames())
            m_battles.push_back(standin::preparedBattle(world, name, kViewer));
        for (auto& battle : m_battles) {
            for (auto& general : battle.record.field.generals)
                m_ids[0].push_back(general.id);
            for (auto& step : battle.record.field.skills)
                m_ids[1].push_back(uint32_t(step.skill));
        }
    }

    void watch(std::span<const unsigned char> input)
    {
        Inventor inventor(input, m_ids);
        auto battle = m_battles[inventor.byte() % m_battles.size()];
        unsigned interruption = inventor.byte() % 4, moment = inventor.byte();
        Forger forger(inventor);
        battle.record.fields(forger);

        game->ClosePopups();
        movie->ParseBattleDataPacket(battle.record);
        results->parseResultData(battle.result);
        if (interruption && !playOn(moment * 0.3)) {
            if (interruption == 1)
                movie->DoSkipBattle();
            else if (interruption == 2)
                movie->Replay();
            else
                leave();
        }
        constexpr double kLongestSection = 100; // seconds; a joint attack may have hundreds of clashes
        if (!playOn(kLongestSection * double(movie->getSections().size() + 10)))
            std::abort();
        engine::takeFlaws(); // unknown ids have no pictures
    }

private:
    void TestBody() override { }

    bool playOn(double seconds) // true: it's over
    {
        engine::Scheduler::get().setTimeScale(3);
        return runUntil(
            [this] {
                game->ClosePopup(kStoryView);
                return movie->getState() != BattleMovie::kPlaying;
            },
            seconds / 3);
    }

    std::vector<standin::Battle> m_battles;
    Inventor::Ids m_ids { {}, {} }; // combatants, skills
};

}

extern "C" int LLVMFuzzerTestOneInput(const unsigned char* data, size_t size)
{
    static auto* audience = new Audience;
    audience->watch({ data, size });
    return 0;
}
