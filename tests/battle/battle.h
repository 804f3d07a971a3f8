#pragma once

#include "Battle/BattleActor.h"
#include "Battle/BattleMovie.h"
#include "Battle/render/BattleScene.h"
#include "engine/base/random.h"
#include "Framework/ViewIds.h"
#include "ModelManager/campaign/ResultManager.h"
#include "ModelManager/UserManager.h"
#include "network/protocol/BattleRecordMessages.h"
#include "tests/shell/game.h"

#include <map>

// A battle record, written in playing order. The first side's formation has the slots 1, 3, 7, 10 and 14, and the
// second side's has 15, 19, 21, 23 and 27.
//
//     TestRecord().wave({ { 7, 100, 95 }, { 21, 100, 10008 } }).round().turn(1).blow(901, 7, 21, 0).ends({ 100, 0 })
struct TestRecord : CProto::ZQCMD_SC_BATTLESC {
    using Node = CProto::ProtoBattleFightNode;

    explicit TestRecord(CProto::eBattleType battleType = CProto::eBattleType::stage)
    {
        type = battleType;
        field.stage = 101;
        field.flags = { 1 << BattleMovie::kMaySkip };
        field.total_turns = 8;
    }
    TestRecord& wave(const std::vector<BattleGeneralInfo>& generals, int ownMap = 8, int enemyMap = 5)
    {
        CProto::ProtoBattleFightInfo entry { ++field.total_fights, { ownMap, enemyMap }, { 0, 1 }, {} };
        for (auto [slot, health, id, assist] : generals) {
            entry.generals.push_back(uint16_t(field.generals.size()));
            field.generals.push_back({ uint32_t(id), assist, int8_t(slot), int(health) });
        }
        return add(Node::fight, field.fights, entry);
    }
    // A round with the number 1 plays the battle's opening, but only once in a record.
    TestRecord& round(int8_t number = 1) { return add(Node::round, field.rounds, { number }); }
    TestRecord& turn(int8_t number, const CProto::List<CProto::ProtoBattleTurnObj>& gauges = {})
    {
        return add(Node::turn, field.turns, { number, gauges });
    }
    TestRecord& order(const CProto::List<int8_t>& slots)
    {
        return add(Node::attackOrder, field.attack_orders, { slots });
    }
    TestRecord& step(const CProto::ProtoBattleSkillInfo& entry) { return add(Node::skill, field.skills, entry); }
    TestRecord& blow(int skill, int8_t from, int8_t to, int healthLeft)
    {
        return step({ skill, { { from, { 100, 0, {}, 0 } } }, { { to, { healthLeft, -1234, {}, 0 } } }, {}, { 0, 0 },
            { 0, 0 }, {} });
    }
    TestRecord& ends(const std::vector<int>& health) // the remaining health of each general of the last wave
    {
        field.result = { field.total_fights, int8_t(field.turns.size()), {} };
        for (size_t i = 0; uint16_t index : field.fights[field.fights.size() - 1].generals)
            field.result.generals.push_back({ index, field.generals[index].position, health.at(i++), 0 });
        return *this;
    }
    template <class Entry>
    TestRecord& add(Node::Kind kind, CProto::List<Entry, uint16_t>& list, const Entry& entry)
    {
        field.nodes.push_back({ kind, uint16_t(list.size()) });
        list.push_back(entry);
        return *this;
    }
};

// The real battle scene. All other screens are empty test views. Time passes without drawing.
class BattleTest : public GameTest {
protected:
    static constexpr uint64_t kViewer = 77;

    explicit BattleTest(int frameWidth = 640, int frameHeight = 960)
        : GameTest(frameWidth, frameHeight)
    {
        movie->ReleaseData();
        UserManager::Instance()->setGuid(kViewer);
        ViewRegistry::add(kSettlementView, [this] { return ++settlements, TestView::create(); });
        results->clearDrop();
        results->clearStoryInBattle();
        results->setStoryIDBeforeBattle(0);
        results->setStoryIDAfterBattle(0);
        results->setCurStageFinished(false);
        engine::Random::seed(1);
    }
    ~BattleTest() override
    {
        ViewRegistry::add(kSettlementView, TestView::create);
        leave();
        movie->ReleaseData();
    }

    void start(const CProto::ZQCMD_SC_BATTLESC& record) // also sets the battle's result: the player wins
    {
        movie->ParseBattleDataPacket(record);
        results->setHasReceived(true);
        results->setResultFlag(3);
    }
    void leave()
    {
        game->ClosePopupsAndChangeView(kGameScene, kHome);
        run(0.1);
    }

    // `seconds` is real time. The play speed turns it into more game time.
    void run(double seconds)
    {
        runUntil([] { return false; }, seconds);
    }
    bool runUntil(const std::function<bool()>& isSo, double patience = 600)
    {
        engine::Director::get().setDrawing(false);
        for (double passed = 0; passed < patience - 0.001 && !isSo(); passed += frameTime)
            step(frameTime);
        engine::Director::get().setDrawing(true);
        return isSo();
    }
    bool runToEnd()
    {
        return runUntil([this] { return movie->getState() != BattleMovie::kPlaying; });
    }
    void look(const std::string& name) // saves a screenshot in the folder that the environment variable SHOTS names
    {
        step(0);
        shot(name);
    }

    BattleActor* actor(int slot) const { return movie->GetBattleActor(slot); }
    std::map<int, int> living() const // returns the living actors' health, by slot
    {
        std::map<int, int> health;
        for (int slot = 0; slot < kSlots; ++slot)
            if (auto* one = actor(slot); one && !one->IsDie())
                health[slot] = int(one->getMaxHp());
        return health;
    }

    BattleMovie* movie = BattleMovie::Instance();
    ResultManager* results = ResultManager::Instance();
    double frameTime = 1 / 30.0;
    int settlements = 0; // how often the screen with the battle's result was opened
};
