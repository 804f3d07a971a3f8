/*
 * Copies the player's data from the Character into the bar when it enters the scene and when the
 * server sends user data outside battle. Energy and spirit share showGauge(), which either jumps
 * to the new value or rolls there with a spark. Two flags in the Character ask for the rolling,
 * and showPlayerData() clears them once both gauges have read them.
 */
#include "GameUI/TopBar.h"

#include "engine/action/actions.h"
#include "engine/base/format.h"
#include "engine/draw/sprite.h"
#include "engine/ui/button.h"
#include "Extensions/ZQNumberTo.h"
#include "Extensions/ZQProgressView.h"
#include "ModelManager/Character.h"
#include "ModelManager/FeatureHooks.h"
#include "ModelManager/generals/GeneralManager.h"
#include "network/protocol/ServerCommand.h"

#include <algorithm>

using namespace engine;

namespace {

// The bar and its spark use the same duration, which keeps them together.
constexpr float kRoll = 1; // duration of the bars' animations, in seconds
constexpr int kSparkTag = 1;

// Shared by all instances, so a TopBar that is created later doesn't fill from empty again.
bool firstRefresh = true; // when the game has just started, the bars fill from empty

Character* me()
{
    return Character::Instance();
}

// Energy can be above its limit because of gifts, but the bar ends at 100 percent.
int percent(int64_t part, int whole)
{
    // The 64-bit product leaves room for large experience values: 30,000,000 * 100 wouldn't fit
    // into 32 bits. An energy of 150 with a limit of 120 gives 125, which is cut to 100. The whole
    // must not be 0.
    return int(std::clamp<int64_t>(part * 100 / whole, 0, 100));
}

float ratio(int part, int whole)
{
    return std::clamp(float(part) / float(whole), 0.f, 1.f);
}

// Shows a spark that moves with the end of the bar and disappears a second later.
void sweep(Node& bar, const char* file, float from, float to)
{
    // The tag finds a spark that is still moving, so a bar has at most one.
    bar.removeChildByTag(kSparkTag);
    auto* spark = ZQCCBNode::create(file);
    if (!spark)
        return;
    auto size = bar.getContentSize();
    auto at = [=](float share) { return Point { size.width * share, size.height / 2 }; };
    spark->setPosition(at(from));
    spark->runAction(Sequence::create(MoveTo::create(kRoll, at(to)), Delay::create(1), RemoveSelf::create()));
    bar.addChild(spark, 0, kSparkTag);
}

}

// The bar for energy or for spirit.
struct TopBar::Gauge {
    const char *bar, *glow, *text; // names of members
    const char* spark;
    // The animation runs from before to value, and limit is the full bar for both.
    int value, before, limit;
    bool rolls;
};

bool TopBar::init()
{
    if (!loadScene("publish/Home/UI/zjm_ui.ccbi"))
        return false;
    bind("btn_showdetail", [] { me()->showMyCharacterDetailView(); });
    // These members are optional in the layout, so they are looked up before they are hidden.
    for (auto* member : { "label_sysmsg", "label_sysmsg_bg" })
        if (scene()->hasMember(member))
            scene()->setChildVisible(member, false);
    listen({ ZQCMD_CSC_USERINFO_SYN }, [this] {
        // Updates during a battle aren't drawn. The next update after it, or the next onEnter(),
        // shows the current data.
        if (featureHooks().inBattle())
            return;
        // Makes the energy bar roll on each update that is drawn here. The spirit bar rolls only
        // if its flag was set elsewhere.
        me()->setEnergyParticleShow(true);
        showPlayerData();
    });
    return true;
}

void TopBar::onEnter()
{
    SceneOwner::onEnter();
    showPlayerData();
}

void TopBar::showPlayerData()
{
    showName();
    scene()->setLableBMFont("label_level", me()->getLevelString());
    scene()->setLableTTF("label_gold", me()->getGoldString());
    scene()->setLableTTF("label_silver", me()->getSilverString());
    showGauge({ "sprite_jing", "sprite_jing_light", "label_energy", "publish/Common/Particles/texiao_jing.ccbi",
        me()->getEnergy(), me()->getEnergyLast(), me()->getEnergyMax(), me()->getEnergyParticleShow() });
    showGauge({ "sprite_shen", "sprite_shen_light", "label_spirit", "publish/Common/Particles/texiao_shen.ccbi",
        me()->getSpirit(), me()->getSpiritLast(), me()->getSpiritMax(), me()->getSpriteParticleShow() });
    me()->setEnergyParticleShow(false);
    me()->setSpriteParticleShow(false);
    scene()->setProgress("sprite_exp", percent(me()->getExp(), me()->getExpMax()));
    showAvatar();
    showMembership();
    // Comes after both gauges, since each of them reads the flag.
    firstRefresh = false;
}

// Centres the name, together with the VIP emblem if the player has one.
void TopBar::showName()
{
    scene()->setLableTTF("label_name", me()->getName());
    auto* name = scene()->FindNodeByName("label_name");
    auto* badge = scene()->member<Sprite>("viplevel");
    // Without a VIP level or its picture, the name stays where the layout has it.
    auto* frame = me()->getVipLevel() > 0 ? FrameCache::frame(format("vip%d.png", me()->getVipLevel())) : nullptr;
    if (!name || !badge || !frame)
        return;
    badge->setFrame(frame);
    badge->setVisible(true);
    // The pair is centred if the name is placed by its middle and the emblem by its left edge.
    // With a name 100 wide and an emblem 40 wide, the name is at -20 and the emblem at 30, so
    // together they reach from -70 to 70.
    int x = -int(badge->getContentSize().width) / 2;
    name->setPositionX(float(x));
    badge->setPositionX(float(x + int(name->getContentSize().width) / 2));
}

void TopBar::showGauge(const Gauge& gauge)
{
    // With 30 before, 60 now and a limit of 120, the bar rolls from 25 to 50.
    int from = firstRefresh ? 0 : percent(gauge.before, gauge.limit), to = percent(gauge.value, gauge.limit);
    for (auto* member : { gauge.bar, gauge.glow })
        scene()->with<ZQProgressView>(member, [&](auto& bar) {
            // A roll that is still running would overwrite the new percentage.
            bar.stopAllActions();
            if (gauge.rolls)
                bar.runAction(ZQNumberFromTo::create(kRoll, from, to));
            else
                bar.setPercentage(float(to));
        });
    if (gauge.rolls)
        scene()->with<Node>(gauge.bar, [&](Node& bar) {
            sweep(
                bar, gauge.spark, firstRefresh ? 0 : ratio(gauge.before, gauge.limit), ratio(gauge.value, gauge.limit));
        });
    // The text isn't clamped, so it can read 150/120 beside a full bar.
    scene()->setLableTTF(gauge.text, format("%d/%d", gauge.value, gauge.limit));
}

void TopBar::showAvatar()
{
    int avatar = me()->getAvatarId();
    if (avatar < -2)
        return;
    // If the picture isn't found, the one before stays.
    if (auto* frame = FrameCache::find(GeneralManager::Instance()->getFaceFullPath(avatar)))
        scene()->with<NineSlice>("sprite_head", [=](auto& head) { head.setFrame(frame); });
}

void TopBar::showMembership()
{
    if (!me()->getIsHuiyuanShow(1))
        return;
    // The super membership wins if the player has both.
    scene()->setChildVisible("huiyuanIcon", me()->getSuperHuiyuan() || me()->getHuiyuan());
    scene()->setSpriteFrame("huiyuanIcon", me()->getSuperHuiyuan() ? "cjhy_icon.png" : "ozhy_icon.png");
}
