#pragma once

#include "Battle/section/Section.h"
#include "engine/text/bitmap_label.h"
#include "Extensions/ZQCCBNode.h"
#include "Model/skill.pb.h"
#include "ModelManager/skills/SkillManager.h"
#include "tests/battle/battle.h"
#include "tests/support/flaws.h"

// A battle of three against three that doesn't play by itself, so that tests can play single sections and moves. One
// second in a test is one second in the game.
class ActorsTest : public BattleTest {
protected:
    static constexpr int8_t kHero = 7, kFriend = 1, kCaller = 3; // kCaller has an assist
    static constexpr int8_t kFoe = 21, kFoe2 = 15, kFoe3 = 19;
    static constexpr int kSword = 901, kDarts = 902, kLabelled = 221;

    ActorsTest()
    {
        frameTime = 0.01;
        start(TestRecord().wave({ { kHero, 100, 95 }, { kFriend, 100, 95 }, { kCaller, 100, 95, 95 },
            { kFoe, 100, 10008 }, { kFoe2, 100, 10008 }, { kFoe3, 100, 10008 } }));
        movie->setBatState();
        engine::Scheduler::get().setTimeScale(1);
        run(0.05);
    }
    ~ActorsTest() override
    {
        for (auto& [row, before] : m_changedRows)
            *row = before;
    }

    // A combatant's entry in a record. `flags` lists the bits to set, by their numbers.
    static CProto::ProtoBattleTarget entry(int8_t slot, int health, int change = 0, std::vector<int> flags = {})
    {
        int bits = 0;
        for (int flag : flags)
            bits |= 1 << flag;
        return { slot, { health, change, { uint8_t(bits >> 8), uint8_t(bits) }, 30 } };
    }
    static CProto::ProtoBattleImpacter impact(
        int8_t op, const CProto::List<int32_t>& ids, const CProto::ProtoBattleTarget& on)
    {
        return { op, ids, on.position, on.state };
    }
    static CProto::ProtoBattleSkillInfo attack(
        int skill, const CProto::ProtoBattleTarget& attacker, const CProto::List<CProto::ProtoBattleTarget>& defenders)
    {
        return { skill, { attacker }, defenders, {}, { 10, 20 }, { 300, 400 }, {} };
    }

    skill::skillinfo& changeSkill(int id) // returns a skill's row for changes, which are undone after the test
    {
        auto* row = const_cast<skill::skillinfo*>(SkillManager::Instance()->getSkillInfoById(id));
        m_changedRows.emplace(row, *row);
        return *row;
    }

    // begin() starts a section. when() then returns after how many seconds `isSo` becomes true, or -1 if it never does.
    void begin(Section& section)
    {
        m_now = 0;
        section.Prepare();
    }
    double when(const std::function<bool()>& isSo)
    {
        for (const double end = m_now + 15; m_now < end; m_now += frameTime) {
            if (isSo())
                return m_now;
            run(frameTime);
        }
        return -1;
    }
    double whenHealthIs(int slot, float health)
    {
        return when([&] { return actor(slot)->getMaxHp() == health; });
    }
    double finish(Section& section)
    {
        const double end = when([&] { return section.Update(); });
        EXPECT_GE(end, 0) << "it never ends";
        section.DoEnd();
        return end;
    }

    // The texts of the numbers and names that pop up on the layer.
    static std::vector<std::string> popsOn(const engine::Node* layer)
    {
        std::vector<std::string> texts;
        for (const auto& child : layer->getChildren())
            if (auto* pop = engine::as<ZQCCBNode>(child); pop && pop->hasMember("fontLabel_2"))
                texts.push_back(pop->member<engine::BitmapLabel>("fontLabel_2")->getString());
        return texts;
    }
    std::vector<std::string> pops() const { return popsOn(front()); }
    engine::Node* front() const { return movie->getScene()->getCardRootFront(); }
    bool isHome(int slot) const
    {
        const auto* move = actor(slot)->getMoveNode();
        return move->getParent() == actor(slot)->getRoot() && move->getPosition().length() < 0.01f;
    }

private:
    std::map<skill::skillinfo*, skill::skillinfo> m_changedRows;
    double m_now = 0;
};

using Texts = std::vector<std::string>;
inline constexpr double kFewFrames = 0.06;
