// The rules of a fight. They are simple, but produce everything that the client can show.

#include "standin/fight.h"

#include "Model/skill.pb.h"
#include "ModelManager/Lookup.h"
#include "standin/battle_recorder.h"
#include "standin/client.h"

#include <cmath>
#include <random>
#include <stdexcept>

using namespace CProto;

namespace standin {

namespace {

using Step = BattleRecorder::Step;
using Outcome = BattleRecorder::Outcome;

constexpr int kFull = 100; // the full value of health, rage and the rescue gauge
constexpr int kRageOfAction = 9, kRageOfWound = 3;
constexpr int kRescueOfTurn = 35, kRescueOfWound = 20;
constexpr int kRevivedHealth = 50;
constexpr int kRiposteStrength = 100, kSideEffectStrength = 20;
// A target that is faster than its attacker dodges more often. This is the most that speed can add to the chance, in
// percent. Being twice as fast adds a third of this.
constexpr int kDodgesOfSpeed = 30;
enum Luck { LuckyHit, Parry, Riposte, Dodge, Accuracy };

// The values of a skill's `action` in the table
enum Action { Hit, Heal, Raise, Lower };
// What an impact does depends on its icon. Icons 0 to 4 raise one of the five attributes, and icons 10 to 14 lower one.
// Raising health means healing in each turn, and lowering health means damage in each turn.
enum Icon { Lucky = 5, Parrying, Riposting, Lowered = 10 };

// The gods' ids, by element. The first is for a side without a prevailing element.
constexpr int kGods[] = { 997, 996, 992, 991, 995, 993, 994 };

// What each pet does, by the pet's id. The pet casts `impact` when a wave begins. The first fighter of the pet's side
// who falls performs `lastAction`: rising again or exploding.
constexpr struct {
    int impact = -1;
    unsigned lastAction = 0;
} kPetTricks[] = { {}, { 122 }, { 105 }, { 114 }, { 121 }, { 102 }, { 115 }, { 120 }, { -1, BattleRecorder::Bursts },
    { 103 }, { 101, BattleRecorder::Revives } };

struct Effect {
    int impact, icon, strength;
    int turns = kTurnsOfEffects;
};

struct Combatant : Fighter {
    int position = 0;
    int hp = 0, rescue = 0;
    std::vector<Effect> effects = {};

    int side() const { return position / BattleRecorder::kPlaces; }
    int fullHp() const { return attributes[kAttrHealth]; }
    int share(int percent) const { return clampToInt(std::ceil(fullHp() * double(percent) / kFull)); }
    // Rounded up, so that only a dead fighter has 0.
    int percent() const { return int((int64_t(hp) * kFull + fullHp() - 1) / fullHp()); }
    int bonus(int icon) const
    {
        auto* effect = firstWith(effects, &Effect::icon, icon);
        return effect ? effect->strength : 0;
    }
    int strengthOf(const skill::skillinfo& skill) const
    {
        auto own = strengths.find(skill.id());
        return own == strengths.end() ? skill.power() : own->second;
    }
    double attribute(int which) const
    {
        return attributes[which] * (1 + (bonus(which) - bonus(Lowered + which)) / 100.0);
    }
    Outcome outcome(int change = 0, unsigned marks = 0) const { return { position, percent(), change, marks, rescue }; }
    BattleRecorder::Entrant entrant() const { return { id, position, percent(), assist }; }
};

using Group = std::vector<Combatant*>;

std::vector<int> positionsOf(const Group& group)
{
    std::vector<int> positions;
    for (auto* one : group)
        positions.push_back(one->position);
    return positions;
}

// Returns the element that most fighters have, as the formation screen shows it. 0: two elements are equally common.
int elementOf(const Wave& wave)
{
    std::array<int, std::size(kGods)> counts {};
    for (auto& fighter : wave.fighters)
        ++counts.at(size_t(fighter.element));
    auto most = std::ranges::max_element(counts);
    return std::ranges::count(counts, *most) == 1 ? int(most - counts.begin()) : 0;
}

class Fight {
public:
    Fight(const skill::skilllist& table, const Side& first, const Side& second, const Terms& terms)
        : m_table(table)
        , m_terms(terms)
        , m_dice(terms.seed)
        , m_parties { { { first }, { second } } }
    {
    }

    Battle run()
    {
        m_told.pets({ m_parties[0].side.pet, m_parties[1].side.pet });
        for (int side : { 0, 1 })
            m_told.rage[side] = m_parties[side].side.callsGod ? m_terms.rage : -1;
        bringOn(0, m_parties[0].side.waves.at(0));
        for (auto& wave : m_parties[1].side.waves)
            if (m_winner = fightWave(wave); m_winner != 0)
                break;
        return conclude();
    }

private:
    struct Party {
        const Side& side;
        const Wave* wave = nullptr;
        size_t reservesUsed = 0;
        bool lastActionDone = false;
        int64_t damage = 0; // the damage that this side has dealt
    };

    int fightWave(const Wave& wave) // returns the winning side
    {
        bool first = !m_parties[1].wave;
        bringOn(1, wave);
        std::vector<BattleRecorder::Entrant> entrants;
        for (auto* one : living()) {
            one->effects.clear(); // the client clears them between waves, too
            one->rescue = 0;
            entrants.push_back(one->entrant());
        }
        auto& own = *m_parties[0].wave;
        m_told.wave(entrants, { own.map, wave.map }, { elementOf(own) - 1, elementOf(wave) - 1 });
        for (int turn = 1; turn <= m_terms.turns && isOpen(); ++turn)
            playTurn(turn, first && turn == 1);
        if (isOpen() && m_terms.whenTimeIsUp != Terms::Fair)
            return m_terms.whenTimeIsUp == Terms::Win ? viewer() : 1 - viewer();
        if (isOpen())
            clash();
        return living(0).empty() ? 1 : 0;
    }

    void bringOn(int side, const Wave& wave)
    {
        m_parties[side].wave = &wave;
        m_parties[side].reservesUsed = 0;
        std::erase_if(m_field, [side](auto& entry) { return entry.second.side() == side; });
        for (auto& fighter : wave.fighters)
            place(fighter, side * BattleRecorder::kPlaces + fighter.place);
    }

    Combatant& place(const Fighter& fighter, int position)
    {
        auto& placed = m_field[position] = { fighter, position };
        placed.hp = placed.share(fighter.health);
        return placed;
    }

    void playTurn(int turn, bool opening)
    {
        auto order = living();
        std::map<int, int> gauges;
        for (auto* one : order)
            if (one->assist >= 0)
                gauges[one->position] = fillRescue(*one, kRescueOfTurn);
        auto tellOrder = [&] {
            std::ranges::stable_sort(order, std::greater(), [](auto* one) { return one->attribute(kAttrSpeed); });
            m_told.speedOrder(positionsOf(order));
        };
        m_told.turn(gauges);
        tellOrder();
        if (turn == 1 && playPets())
            tellOrder(); // pets' effects may have changed the fighters' speed

        if (opening && !m_terms.script.empty()) {
            for (auto& move : m_terms.script)
                use(m_field.at(move.position), move.skill, move.marks, true);
        } else {
            for (auto* actor : order)
                if (!(opening && m_terms.sneak && actor->side() == 1))
                    act(*actor);
        }
        if (isOpen())
            wearEffects();
    }

    // Each fighter strikes once in a turn, with one of its own skills or a plain blow. Skills that don't strike are
    // cast in addition, so that a newly learned skill never makes a fighter weaker.
    void act(Combatant& actor)
    {
        if (m_told.rage[actor.side()] >= kFull)
            return use(actor, kGods[elementOf(*m_parties[actor.side()].wave)]);
        if (actor.rescue >= kFull)
            use(actor, actor.assistSkill, BattleRecorder::Assisted);
        cast(actor, actor.learnt, m_terms.odds.learnt);
        const int own = actor.skills.empty() ? 0 : actor.skills[roll(int(actor.skills.size()))];
        if (!cast(actor, own, m_terms.odds.skill))
            use(actor, actor.blow);
    }

    // Casts the skill if it's useful, with a chance of `odds` percent. Returns true only if it was cast and
    // strikes enemies.
    bool cast(Combatant& actor, int id, int odds)
    {
        if (id == 0 || !chance(odds) || !isOfUse(actor, skillRow(id)))
            return false;
        use(actor, id);
        return skillRow(id).action() == Hit;
    }

    bool isOfUse(Combatant& actor, const skill::skillinfo& skill)
    {
        if (skill.action() == Heal)
            return std::ranges::any_of(living(actor.side()), [](auto* one) { return one->percent() < 70; });
        return skill.action() != Raise || actor.bonus(iconOf(skill.logicid())) < actor.strengthOf(skill);
    }

    // Lets the actor use a skill or a plain blow. Does nothing if the actor has fallen or has no enemies left. In a
    // scripted move, `marks` decides whether the targets dodge, parry and so on. Otherwise chance decides.
    void use(Combatant& actor, int id, unsigned marks = 0, bool scripted = false)
    {
        if (!isOpen() || actor.hp == 0)
            return;
        auto& skill = skillRow(id);
        bool god = skill.attacktype() == 3;
        Step step { id };
        auto targets = targetsOf(actor, skill);
        if (int& rage = m_told.rage[actor.side()]; rage >= 0)
            rage = god ? 0 : std::min(kFull, rage + kRageOfAction);
        if (marks & BattleRecorder::Assisted)
            actor.rescue = 0;
        if (!god)
            step.joining = sendReserves();

        auto own = actor.outcome();
        for (auto* target : targets) {
            unsigned luck = 0;
            if (skill.action() == Hit) {
                luck = scripted ? marks & ~BattleRecorder::Assisted : rollLuck(actor, *target, skill);
                own = strike(actor, *target, skill, luck, step);
            } else {
                double cure = skill.action() == Heal ? actor.attribute(kAttrSpirit) * actor.strengthOf(skill) / 100 : 0;
                step.defenders.push_back(change(*target, cure));
                own = actor.outcome();
            }
            if (skill.logicid() > 0 && target->hp > 0 && !(luck & BattleRecorder::Dodges))
                afflict(*target, skill.logicid(),
                    skill.action() >= Raise ? actor.strengthOf(skill) : kSideEffectStrength, step);
        }
        own.marks |= marks & BattleRecorder::Assisted;
        step.attackers.push_back(own);
        for (auto* other : god ? living(actor.side()) : Group {})
            if (other != &actor)
                step.attackers.push_back(other->outcome());
        tell(step);
    }

    // Returns the targets: the enemies, or the most wounded friends. Enemies in the front row aren't attacked first,
    // because the usual formation has its best fighter there, who would then always fall first.
    Group targetsOf(Combatant& actor, const skill::skillinfo& skill)
    {
        bool friendly = skill.action() == Heal || skill.action() == Raise;
        auto group = living(friendly ? actor.side() : 1 - actor.side());
        bool finishing = skill.action() == Heal || (!friendly && chance(50));
        std::ranges::stable_sort(group, {}, [&](auto* one) {
            return std::pair(finishing ? one->percent() : 0, std::abs(one->position % 5 - actor.position % 5));
        });
        group.resize(std::min<size_t>(group.size(), skill.targetnum()));
        return group;
    }

    unsigned rollLuck(Combatant& actor, Combatant& target, const skill::skillinfo& skill)
    {
        auto& odds = m_terms.odds;
        if (skill.attacktype() == 3)
            return 0;
        const double speed = target.attribute(kAttrSpeed), pursuit = actor.attribute(kAttrSpeed);
        const int lead = int(std::lround(kDodgesOfSpeed * (speed - pursuit) / (speed + pursuit)));
        if (chance(odds.dodge + lead + target.luck[Dodge] + target.temporaryEffects.swerve - actor.luck[Accuracy]))
            return BattleRecorder::Dodges;
        unsigned luck =
            chance(odds.critical + actor.luck[LuckyHit] + actor.bonus(Lucky)) ? BattleRecorder::Critical : 0u;
        if (skill.id() != actor.blow) { // the client shows parries only against skills
            bool parried = skill.attacktype() != 0 && chance(odds.parry + target.luck[Parry] + target.bonus(Parrying));
            return parried ? BattleRecorder::Parries : luck;
        }
        if (chance(odds.riposte + target.luck[Riposte] + target.bonus(Riposting)))
            return luck | BattleRecorder::StrikesBack;
        return chance(odds.combo) ? luck | BattleRecorder::Sweeps : luck;
    }

    // Between equal fighters, the damage is `percent` of the attack, and a plain blow takes a quarter of the health.
    // The defence attribute reduces the damage of blows, and the spirit attribute that of skills.
    double damage(Combatant& actor, Combatant& target, double percent, int ward = kAttrDefence)
    {
        double attack = actor.attribute(kAttrAttack), defence = target.attribute(ward);
        percent *= (1 + actor.temporaryEffects.temper / 100.) * (1 - target.temporaryEffects.armour / 100.)
            * (1 - target.temporaryEffects.breath / 100.);
        return attack * percent / 100 * 2 * attack / (attack + defence) * (90 + roll(21)) / 100;
    }

    // Hits the target. Returns what happens to the actor, who loses health if the target strikes back.
    Outcome strike(Combatant& actor, Combatant& target, const skill::skillinfo& skill, unsigned luck, Step& step)
    {
        double factor = luck & BattleRecorder::Dodges ? 0
            : luck & BattleRecorder::Parries          ? 0.4
            : luck & BattleRecorder::Critical         ? 1.6
                                                      : 1;
        double hurt = factor
            * damage(
                actor, target, actor.strengthOf(skill), int(skill.id()) == actor.blow ? kAttrDefence : kAttrSpirit);
        // In the client, the target of a deadly attack falls at the first blow, so such an attack has only one blow
        // instead of two. A fallen fighter can't strike back.
        if (2 * (hurt + 1) >= target.hp)
            luck &= ~BattleRecorder::Sweeps;
        if (hurt + 1 >= target.hp)
            luck &= ~BattleRecorder::StrikesBack;
        for (int blows = luck & BattleRecorder::Sweeps ? 2 : 1; blows > 0; --blows)
            step.defenders.push_back(change(target, -hurt, luck));
        if (luck & BattleRecorder::StrikesBack)
            return change(actor, -damage(target, actor, kRiposteStrength));
        return actor.outcome(0, luck & BattleRecorder::Sweeps);
    }

    // Changes a fighter's health. All changes must use this function.
    Outcome change(Combatant& one, double amount, unsigned marks = 0)
    {
        int by = clampToInt(amount < 0 ? std::floor(amount) : std::ceil(amount));
        one.hp = int(std::clamp<int64_t>(int64_t(one.hp) + by, 0, one.fullHp()));
        if (by >= 0)
            return one.outcome(by, marks);

        int side = one.side();
        m_parties[1 - side].damage -= by;
        m_told.score[1 - side] += std::min(kFull, clampToInt(-100.0 * by / one.fullHp())) * (one.hp ? 5 : 10);
        if (m_told.rage[side] >= 0)
            m_told.rage[side] = std::min(kFull, m_told.rage[side] + kRageOfWound);
        if (one.assist >= 0)
            fillRescue(one, kRescueOfWound);
        unsigned action = kPetTricks[m_parties[side].side.pet % std::size(kPetTricks)].lastAction;
        if (one.hp == 0 && action && !std::exchange(m_parties[side].lastActionDone, true)) {
            marks |= action | BattleRecorder::ByPet;
            if (action == BattleRecorder::Revives)
                one.hp = one.share(kRevivedHealth);
            else
                m_bursting = &one;
        }
        return one.outcome(by, marks);
    }

    // Records the step, and the explosion that it may cause.
    void tell(const Step& step)
    {
        m_told.step(step);
        if (auto* fallen = std::exchange(m_bursting, nullptr); fallen && isOpen()) {
            Step burst;
            for (auto* one : living(1 - fallen->side()))
                burst.impacts.push_back({ BattleRecorder::Work, -1,
                    change(*one, -damage(*fallen, *one, m_parties[fallen->side()].side.petStrength)) });
            tell(burst);
        }
    }

    std::vector<BattleRecorder::Entrant> sendReserves()
    {
        std::vector<BattleRecorder::Entrant> joining;
        for (auto& [position, one] : m_field)
            if (auto& party = m_parties[one.side()]; one.hp == 0 && party.reservesUsed < party.wave->reserves.size())
                joining.push_back(place(party.wave->reserves[party.reservesUsed++], position).entrant());
        return joining;
    }

    // When the turns run out, both sides attack at once, and the side with more strength left wins.
    void clash()
    {
        double strength[2] = {};
        for (auto* one : living())
            strength[one->side()] += weightedPower(one->attributes) * one->percent();
        int loser = strength[0] > strength[1] ? 1 : 0;
        auto beaten = living(loser);
        int count = std::min(3, int(beaten.size()));
        std::vector<BattleRecorder::Clash> clashes(count);
        for (int i = 0; i < count; ++i) {
            clashes[i].attackers = positionsOf(living());
            for (size_t nth = i; nth < beaten.size(); nth += count) {
                beaten[nth]->hp = 0;
                clashes[i].knockedOut.push_back(beaten[nth]->position);
            }
            int lost = kFull * (i + 1) / count;
            clashes[i].bars[loser] = kFull - lost;
            clashes[i].bars[1 - loser] = kFull - int(0.9 * lost * strength[loser] / std::max(1.0, strength[1 - loser]));
        }
        m_told.jointAttack(clashes);
    }

    bool playPets() // returns whether any pet acted
    {
        bool played = false;
        for (int side : { 0, 1 }) {
            int impact = kPetTricks[m_parties[side].side.pet % std::size(kPetTricks)].impact;
            if (impact < 0)
                continue;
            Step step { .petOfSide = side };
            for (auto* one : living(iconOf(impact) >= Lowered ? 1 - side : side))
                afflict(*one, impact, m_parties[side].side.petStrength, step);
            tell(step);
            played = true;
        }
        return played;
    }

    // Of several effects with the same icon, a fighter keeps only the strongest. Otherwise, the client would remove the
    // icon when the first of them ends.
    void afflict(Combatant& one, int impact, int strength, Step& step)
    {
        Effect effect { impact, iconOf(impact), strength };
        auto* old = firstWith(one.effects, &Effect::icon, effect.icon);
        if (old && old->strength > strength)
            return;
        if (old && old->impact != impact)
            step.impacts.push_back({ BattleRecorder::TakeOffAtOnce, old->impact, one.outcome() });
        replaceOrAppend(one.effects, effect, &Effect::icon);
        step.impacts.push_back({ BattleRecorder::PutOn, impact, one.outcome() });
    }

    void wearEffects()
    {
        Step step;
        for (auto* one : living()) {
            for (auto& [impact, icon, strength, turns] : one->effects) {
                const bool heals = icon == kAttrHealth && one->hp < one->fullHp();
                if (one->hp > 0 && (heals || icon == Lowered + int(kAttrHealth)))
                    step.impacts.push_back({ BattleRecorder::Work, impact,
                        change(*one,
                            heals ? one->share(strength) / double(kTurnsOfEffects)
                                  : -damage(*one, *one, 4 * strength)) });
                if (--turns == 0)
                    step.impacts.push_back({ BattleRecorder::TakeOff, impact, one->outcome() });
            }
            std::erase_if(one->effects, [](auto& effect) { return effect.turns == 0; });
        }
        if (!step.impacts.empty())
            tell(step);
    }

    Battle conclude()
    {
        Battle battle { m_told.record(), {}, {} };
        auto& field = battle.record.field;
        battle.record.type = battle.result.type = m_terms.type;
        field.stage = battle.result.stage = uint32_t(m_terms.stage);
        field.camps = { { { m_parties[0].side.guid } }, { { m_parties[1].side.guid } } };
        field.flags = { uint8_t(m_terms.skippable | m_terms.sneak << 1 | m_terms.scored << 3) };
        field.total_turns = int8_t(std::min(m_terms.turns, INT8_MAX));
        for (auto [position, health] : finalHealth(battle.record))
            battle.health[(position + viewer() * BattleRecorder::kPlaces) % (2 * BattleRecorder::kPlaces)] = health;

        // The number of stars depends on how many of the winning side's fighters have fallen. A defeat is graded in the
        // same way.
        int lost = int(m_parties[m_winner].wave->fighters.size()) - int(living(m_winner).size());
        int stars = lost <= 0 ? 3 : lost <= 2 ? 2 : 1;
        battle.result.result = int8_t(m_winner == viewer() ? stars : -stars);
        battle.result.total_score = uint32_t(m_told.score[viewer()]);
        battle.result.total_damage = uint32_t(clampToInt(double(m_parties[viewer()].damage)));
        return battle;
    }

    Group living(int side = -1)
    {
        Group group;
        for (auto& [position, one] : m_field)
            if (one.hp > 0 && (side < 0 || one.side() == side))
                group.push_back(&one);
        return group;
    }
    bool isOpen() { return !living(0).empty() && !living(1).empty(); }
    int viewer() const { return m_terms.viewerIsSecond; }
    static int fillRescue(Combatant& one, int by) { return one.rescue = std::min(kFull, one.rescue + by); }

    const skill::skillinfo& skillRow(int id) const
    {
        auto* row = firstWith(m_table.skillinfolist(), &skill::skillinfo::id, id);
        return row ? *row : throw std::runtime_error("There's no skill " + std::to_string(id));
    }
    int iconOf(int impact) const
    {
        return firstWith(m_table.impactinfolist(), &skill::impactinfo::id, impact)->impact_icon();
    }

    // std::uniform_int_distribution isn't used, because its results differ between standard libraries.
    int roll(int sides) { return int(m_dice() % unsigned(sides)); }
    bool chance(int percent) { return roll(100) < percent; }

    const skill::skilllist& m_table;
    const Terms& m_terms;
    std::mt19937 m_dice;
    std::array<Party, 2> m_parties;
    std::map<int, Combatant> m_field; // by position; fallen fighters stay until they are replaced
    Combatant* m_bursting = nullptr;
    int m_winner = 0;
    BattleRecorder m_told;
};

}

void Battle::tell(Client& client)
{
    client.push(record);
    client.push(result);
}

// If the terms say who must win, repeats the fight until that side wins, and makes that side stronger each time.
Battle fight(World& world, Side first, Side second, Terms terms)
{
    constexpr int kMostAttempts = 40;
    if (world.due("win", ""))
        terms.verdict = Terms::Win;
    else if (world.due("lose", ""))
        terms.verdict = Terms::Lose;
    bool toWin = terms.verdict == Terms::Win;
    for (int attempt = 0; attempt < kMostAttempts; ++attempt) {
        auto battle = Fight(world.table<skill::skilllist>(), first, second, terms).run();
        if (terms.verdict == Terms::Fair || battle.won() == toWin)
            return battle;
        (toWin != terms.viewerIsSecond ? first : second).scale(1.3);
    }
    throw std::runtime_error("This fight can't be made to end as ordered");
}

}
