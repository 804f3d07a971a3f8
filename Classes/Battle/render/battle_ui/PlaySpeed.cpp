#include "Battle/render/battle_ui/PlaySpeed.h"

#include "engine/file/files.h"
#include "Framework/ZQTipManager.h"
#include "Model/global.pb.h"
#include "ModelManager/ButtonManager.h"
#include "ModelManager/Character.h"
#include "ModelManager/FeatureIds.h"
#include "ModelManager/GlobalManager.h"

namespace PlaySpeed {

namespace {
constexpr const char* kSetting = "PlaySpeed";

float stored(float speed)
{
    engine::Settings::setFloat(kSetting, speed);
    return speed;
}

// Returns the record about triple speed, or null if the table has none. Its first two numbers are the player level and
// the VIP level, either of which unlocks triple speed. Its text is the tip for players who have reached neither.
const global::globalrecord* tripleRule()
{
    auto* rule = GlobalManager::Instance()->getGlobalRecordByID(18);
    return rule && rule->intvalue_size() >= 2 ? rule : nullptr;
}

bool meets(const global::globalrecord& rule, int level)
{
    return level >= rule.intvalue(0) || Character::Instance()->getVipLevel() >= rule.intvalue(1);
}
}

float atStart(int level)
{
    float speed = engine::Settings::getFloat(kSetting, kSingle);
    bool allowed =
        speed == kSingle || speed == kDouble || (speed == kTriple && (!tripleRule() || meets(*tripleRule(), level)));
    return allowed && ButtonManager::Instance()->isOpened(kFasterFightsFeature) ? speed : stored(kSingle);
}

float next(float speed, int level)
{
    auto& tips = *ZQTipManager::Instance();
    if (!ButtonManager::Instance()->isOpened(kFasterFightsFeature, true, level)) {
        tips.DoShowLastCenterTip();
        return speed;
    }
    if (speed == kSingle)
        return stored(kDouble);
    if (auto* rule = tripleRule(); speed == kDouble && rule && rule->strvalue_size() > 0) {
        if (meets(*rule, level))
            return stored(kTriple);
        tips.ShowCenterTip(rule->strvalue(0), 3);
        tips.DoShowLastCenterTip();
    }
    return stored(kSingle);
}

const char* caption(float speed)
{
    return speed == kDouble ? "x2" : speed == kTriple ? "x3" : "x1";
}

}
