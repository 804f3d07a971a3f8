/*
 * Collects the values that tell a battle how to show one skill. Init() copies the skill's row from
 * the table, then kSkillTimings replaces some of the times, and kCardBlows replaces the play type,
 * names and times of the skills shown by moving cards. The copy must come first, because both
 * lists overwrite parts of it.
 */
#include "Battle/section/AttackInfo.h"

#include "engine/base/log.h"
#include "Model/skill.pb.h"
#include "ModelManager/skills/SkillManager.h"

#include <algorithm>
#include <optional>

namespace {
constexpr std::nullopt_t kTable = std::nullopt;

// Corrects the times of skills whose effects don't fit the times in the skill table. kTable means that the table's
// value is used.
const struct SkillTiming {
    // Init() applies each row that contains the skill, so if a skill were listed twice, the later
    // row would win.
    std::vector<int> skills;
    std::optional<bool> isMany;
    std::optional<float> particleDelay, hurtDelay;
    // Not optional: a row replaces the table's value in any case.
    float hurtTime;
} kSkillTimings[] = {
    { { 0, 1 }, true, kTable, kTable, 1.0f },
    { { 4, 6, 7, 12, 16 }, false, 0.4f, 0.6f, 0.4f },
    { { 14, 18 }, false, 0.4f, 0.2f, 0.4f },
    { { 20 }, true, 0.2f, 0.2f, 1.2f },
    { { 21, 22, 24, 26 }, false, 0.0f, 0.8f, 0.4f },
    { { 33 }, true, 0.0f, 0.2f, 1.4f },
    { { 39 }, false, 1.4f, 1.4f, 0.6f },
    { { 65 }, true, 0.2f, 0.2f, 1.3f },
    { { 79 }, kTable, 0.2f, 0.2f, 1.2f },
    { { 101 }, true, kTable, kTable, 1.2f },
    { { 112 }, false, 0.0f, 1.3f, 0.4f },
    { { 147 }, false, 0.0f, 0.4f, 1.4f },
    { { 728 }, kTable, 0.4f, 0.4f, 2.2f },
    { { 730 }, kTable, 0.2f, 0.2f, 3.2f },
};

// Attacks that are shown by moving the cards. `emit` is the attacker's timeline, or the scene file of a thrown weapon,
// and `hurt` is the target's timeline. `seconds` is both the time until the hit and the length of the target's
// reaction.
constexpr struct CardBlow {
    int skill;
    float seconds;
    // What `emit` holds must fit the skill's attack type, which still comes from the table. For a
    // plain blow, AttackSection::play() uses that type to choose between a close attack, which
    // needs a timeline, and a thrown one, which needs a scene file.
    const char *emit, *hurt;
    EMIT_TYPE darts = kOneDart;
    AttackInfo::PlayType play = AttackInfo::kPlainBlow;
} kCardBlows[] = {
    { 731, 0.6f, "pugong01", "fltys", kOneDart, AttackInfo::kTitledBlow },
    { 901, 0.6f, "pugong01", "beiji_01" },
    { 902, 0.3f, "publish/Game/Particles/game_texiao_feibiao.ccbi", "beiji_02", kThreeDarts },
    { 903, 0.3f, "publish/Game/Particles/game_texiao_feibiao.ccbi", "beiji_02", kThreeDarts },
    { 904, 0.3f, "publish/Game/Particles/game_texiao_huoqiu01.ccbi", "beiji_02" },
    { 905, 0.6f, "pugong01", "beiji_01" },
    { 906, 0.6f, "zhuang", "quanji01" },
    { 907, 0.6f, "pugong02", "beiji_01" },
    { 908, 0.6f, "pugong03", "beiji_01" },
    { 909, 0.6f, "zhuang", "siyao01" },
    { 910, 0.6f, "zhuang", "zhuaji01" },
};

void takeRow(AttackInfo& info, const skill::skillinfo& row)
{
    // Names are cut off after 63 bytes.
    auto name = [](const std::string& text) { return text.substr(0, 63); };
    auto seconds = [](auto milliseconds) { return float(milliseconds) / 1000; };

    info.m_attackType = row.attacktype();
    // At this point each skill is either super or chanted. Only kCardBlows turns one into a blow.
    info.m_playType = info.m_attackType == AttackInfo::kBySide ? AttackInfo::kSuper : AttackInfo::kChanted;
    info.m_emitName = name(row.emit_particleresname());
    info.m_throwName = name(row.throw_particleresname());
    info.m_hurtName = name(row.hurt_particleresname());
    info.m_fullName = name(row.full_particleresname());
    info.m_soundName = name(row.sound());
    info.m_hurtSoundName = name(row.hurt_sound());
    info.m_throwDuration = float(row.throw_particleduration());
    info.m_hurtParticleDelay = seconds(row.hurt_particledelaytime());
    info.m_hurtDelay = seconds(row.hurt_delaytime());
    info.m_hurtTime = seconds(row.hurt_time());
    info.m_fullDelay = seconds(row.full_particledelaytime());
    info.m_fullPos = row.full_particlepos();
    info.m_isMany = row.hurt_count_type() == 1;
    const bool shakes = row.fullshock_particleon() == 1;
    // The shake takes the table's own times, because this runs before Init() corrects them. With
    // 500 and 400 milliseconds in the table, the field shakes after 0.5 seconds for 0.4 seconds,
    // even if the hurt times are replaced later. A time of 0 means no shake to HasShake().
    info.m_shakeDelay = shakes ? info.m_hurtDelay : 0;
    info.m_shakeTime = shakes ? info.m_hurtTime : 0;
}
}

void AttackInfo::Init(int skillId)
{
    m_skillId = skillId;
    const auto* row = SkillManager::Instance()->getSkillInfoById(skillId);
    ENGINE_ASSERT(row, "The table has no such skill.");
    if (!row)
        return;
    takeRow(*this, *row);

    for (const auto& timing : kSkillTimings) {
        if (!std::ranges::count(timing.skills, skillId))
            continue;
        // Skill 79, for example, keeps the table's m_isMany, but gets 0.2 for both delays and 1.2
        // for the hurt time.
        m_isMany = timing.isMany.value_or(m_isMany);
        m_hurtParticleDelay = timing.particleDelay.value_or(m_hurtParticleDelay);
        m_hurtDelay = timing.hurtDelay.value_or(m_hurtDelay);
        m_hurtTime = timing.hurtTime;
    }
    if (auto* blow = std::ranges::find(kCardBlows, skillId, &CardBlow::skill); blow != std::end(kCardBlows)) {
        m_playType = blow->play;
        // AttackSection::hurt() plays the target's timeline only if this is false.
        m_isMany = false;
        m_hurtParticleDelay = m_hurtDelay = m_hurtTime = blow->seconds;
        m_emitName = blow->emit;
        m_hurtName = blow->hurt;
        m_emitType = blow->darts;
    }
}
