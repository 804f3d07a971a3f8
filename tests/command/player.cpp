#include "Framework/SysMsgManager.h"
#include "Framework/ViewIds.h"
#include "GameUI/common/AwardView.h"
#include "GameUI/common/CombatPowerView.h"
#include "Model/title.dynamic.pb.h"
#include "ModelManager/cards/DrawCardManager.h"
#include "ModelManager/Character.h"
#include "ModelManager/FeatureHooks.h"
#include "ModelManager/generals/YuanManager.h"
#include "ModelManager/GuideIds.h"
#include "ModelManager/ModelParseUtil.h"
#include "ModelManager/TitleManager.h"
#include "ModelManager/UserManager.h"
#include "ModelManager/VersionManager.h"
#include "network/protocol/ActivityMessages.h"
#include "network/protocol/DialogMessages.h"
#include "network/protocol/PlayerInfoMessages.h"
#include "network/protocol/TipMessages.h"
#include "network/protocol/TitleMessages.h"
#include "tests/command/server.h"

using namespace CProto;
using namespace engine;

namespace {

// The game creates the view through the registry, so the result is kept in a static member that a
// test can read without the object. -1 means that no result has come yet.
struct Wards : TestView, ResultView {
    static Wards* create() { return make<Wards>(); }
    void updateResult(int result) override { last = result; }
    static inline int last = -1;
};

struct VipDialog : TestView, VipDialogView {
    static VipDialog* create() { return make<VipDialog>(); }
    using TestView::init;
    bool init(int style, int, const std::string& ok, const std::string&, std::span<const int32_t> numbers,
        const std::string&) override
    {
        // Appends one line per opening, so a dialog that opened twice would show as two lines.
        // numbers must not be empty, because back() reads its last element.
        filled += ok + std::to_string(style) + ' ' + std::to_string(numbers.back()) + '\n';
        return true;
    }
    static inline std::string filled;
};

class PlayerTest : public CommandTest {
protected:
    PlayerTest() { Character::Instance()->ReleaseData(); }

    // Makes the game receive new values of the player, as if from the server. `bits` says which values are sent, by
    // their positions in `present`.
    void tell(std::initializer_list<int> bits, void (*set)(ZQCMD_CSC_USERINFO_SYNSC&))
    {
        ZQCMD_CSC_USERINFO_SYNSC info;
        // 8 bytes hold the positions 0 to 63. Position 27 is bit 3 of byte 3, since 27 / 8 = 3 and
        // 27 % 8 = 3; position 60 is bit 4 of byte 7.
        info.present.setsize(8);
        for (int number : bits)
            info.present[number / 8] = uint8_t(info.present[number / 8] | 1 << number % 8);
        set(info);
        hear(info);
        tick();
    }
    void tellLevel(int level)
    {
        // tell() takes a plain function pointer, and a lambda converts to one only if it captures
        // nothing. A static variable can be used without a capture, so it carries the level into
        // the lambda.
        static int16_t next;
        next = int16_t(level);
        tell({ 3 }, [](auto& info) { info.level = next; });
    }
    template <class T>
    int onStage() // returns how many nodes of type T are in the scene
    {
        // Counts direct children of the scene, not nodes nested deeper.
        return int(std::ranges::count_if(scene()->getChildren(), [](auto& node) { return as<T>(node) != nullptr; }));
    }

    Character* me = Character::Instance();
};

}

TEST_F(PlayerTest, OnlyWhatIsToldChanges)
{
    tell({ 0, 6, 7, 10, 15, 27 }, [](auto& info) {
        info.name = "Ling";
        info.silver = 250'000;
        info.gold = 12;
        info.energynext = 30;
        info.energyfull = 900;
        info.resdata = { 1000, 50, 30 };
        info.memberflags = { 0b101, 1 };
    });
    EXPECT_EQ(me->getName(), "Ling");
    EXPECT_EQ(me->getGold(), 12);
    EXPECT_EQ(me->getEnergyFullRecoverTime(), 900);
    // The flags are numbered through the bytes from the lowest bit: 0b101 sets 0 and 2, and the 1
    // in the second byte sets 8.
    EXPECT_TRUE(me->getIsHuiyuanShow(0) && !me->getIsHuiyuanShow(1) && me->getIsHuiyuanShow(2));
    EXPECT_TRUE(me->getIsHuiyuanShow(8));

    tell({ 7, 18, 60 }, [](auto& info) {
        info.gold = -5;
        info.raretime = 600;
    });
    // Silver isn't among the positions of the second message, so it keeps its value instead of
    // taking the empty field of that message.
    EXPECT_EQ(me->getSilver(), 250'000);
    EXPECT_EQ(me->getGold(), -5);
    EXPECT_EQ(DrawCardManager::Instance()->getRareTime(), 600) << "features keep some of the values";

    tell({ 15 }, [](auto& info) { info.resdata = { 1000, 60, 30 }; });
    // The second number of resdata is the energy limit. It rose from 50 to 60, and the limit
    // before the change is remembered.
    EXPECT_EQ(me->getEnergyMax_last(), 50);
    tell({ 15 }, [](auto& info) { info.resdata = { 1000, 60, 30 }; });
    // If a repeated value counted as a change, this would be 60.
    EXPECT_EQ(me->getEnergyMax_last(), 50) << "nothing was new";

    me->setEnchantmentLevel({ 6 });
    // Releasing the data and reading the local data again stands for a change of player. Neither
    // the old limit nor the enchantment levels may pass to the next one.
    me->ReleaseData();
    me->readLocalData();
    tell({ 15 }, [](auto& info) { info.resdata = { 1000, 70, 30 }; });
    EXPECT_EQ(me->getEnergyMax_last(), 0) << "the limit of 60 was another player's";
    EXPECT_TRUE(me->getEnchantmentLevel().empty());
}

TEST_F(PlayerTest, ANewLevelIsCelebratedWhenThereIsTime)
{
    ViewRegistry::add(kLevelUpView, TestView::create);
    auto* later = YuanManager::Instance();
    // The hook captures this variable by reference, so each step can switch the battle on or off.
    // For the same reason the hook must be cleared before the test ends.
    bool inBattle = false;
    ::featureHooks().inBattle = [&] { return inBattle; };
    struct {
        int level;
        bool battle, shown, postponed;
    } steps[] = {
        { 2, false, false, false }, // the first level after a login isn't a level-up
        { 3, false, false, false }, // the level-up screen isn't shown to beginners
        { 4, false, true, false },
        { 4, false, false, false },
        { 5, true, false, true },
        { 6, false, true, false },
    };
    for (auto& [level, battle, shown, postponed] : steps) {
        inBattle = battle;
        // The flag would otherwise stay set after the step in battle and spoil the check of the
        // step after it.
        later->setNeedShowLevelUp(false);
        tellLevel(level);
        EXPECT_EQ(view(kLevelUpView) != nullptr, shown) << level;
        EXPECT_EQ(later->getNeedShowLevelUp(), postponed) << level;
        game->ClosePopup(kLevelUpView);
    }
    // Outside the game scene there is no place for the level-up screen, so it is postponed as in a
    // battle.
    game->ChangeView(kLoginScene, kTitleScreenView);
    step();
    tellLevel(7);
    EXPECT_TRUE(later->getNeedShowLevelUp());
    ::featureHooks().inBattle = nullptr;
}

TEST_F(PlayerTest, CombatPowerTellsHowItChanged)
{
    tell({ 17 }, [](auto& info) { info.combat = 1000; });
    EXPECT_EQ(onStage<CombatPowerView>(), 0) << "the first word after the login";
    tell({ 17 }, [](auto& info) { info.combat = 1000; });
    EXPECT_EQ(onStage<CombatPowerView>(), 0);
    tell({ 17 }, [](auto& info) { info.combat = 900; });
    // A loss is shown as well as a gain. The view stays in the scene, so the counts below add up.
    EXPECT_EQ(onStage<CombatPowerView>(), 1);
    popup(kStory);
    tell({ 17 }, [](auto& info) { info.combat = 1100; });
    EXPECT_EQ(onStage<CombatPowerView>(), 1) << "not into a story";
    // The value is taken over during the story, although its change isn't shown.
    EXPECT_EQ(me->getCombat(), 1100);
    game->ClosePopup(kStory);
    // The difference from 1100 is -2,147,484,748, which doesn't fit into 32 bits. The change must
    // be shown all the same.
    tell({ 17 }, [](auto& info) { info.combat = INT32_MIN; });
    EXPECT_EQ(onStage<CombatPowerView>(), 2);
}

TEST_F(PlayerTest, EnergySparklesWhereItIsShown)
{
    for (unsigned id : { kHome, kFeature }) {
        game->ChangeView(kGameScene, id);
        // Both flags are cleared for each screen, so that what Home sets can't be mistaken for the
        // work of the next one.
        me->setEnergyParticleShow(false);
        me->setSpriteParticleShow(false);
        tell({ 9 }, [](auto& info) { info.energy = 7; });
        EXPECT_EQ(me->getEnergyParticleShow(), id == kHome);
        EXPECT_FALSE(me->getSpriteParticleShow());
    }
}

TEST_F(PlayerTest, TheServersTipsAreShownAsTheyAre)
{
    ZQCMD_SC_SYSTEM_TIPSC tip;
    tip.text = "<S>100%s</S>";
    // Kind 0 goes to the centre and kind 1 to the top, while kind 2 shows neither. The markup and
    // the percent sign in the text must arrive unchanged.
    for (int kind : { 2, 0, 1 }) {
        tip.kind = kind;
        hear(tip);
        tick();
        auto* centre = as<Label>(findMember("tipString"));
        EXPECT_EQ(centre ? centre->getString() : "", kind == 0 ? tip.text : "") << kind;
        EXPECT_EQ(findMember("toptip_clip_node") != nullptr, kind == 1) << kind;
        tips->CloseCenterTip();
        tips->CloseTopTip();
    }

    // "é" takes two bytes in UTF-8, here the 8191st and 8192nd. A cut between them would leave
    // half a character, so the expected text ends after the 8190 spaces.
    std::string start(8190, ' ');
    tip.kind = 0;
    tip.text = start + "é and more";
    hear(tip);
    tick();
    EXPECT_EQ(as<Label>(findMember("tipString"))->getString(), start) << "cut before the character that doesn't fit";
}

TEST_F(PlayerTest, TheServerCountsTheGuides)
{
    auto* guides = GuideManager::Instance();
    ZQCMD_NEWBIE_GUIDE_SYNSC state;
    state.progress = kLastForcedGuide;
    hear(state);
    tick();
    EXPECT_FALSE(game->isCloseEnable());
    // 60,000 is above 32,767, so a signed 16-bit number would turn it negative and the guide would
    // seem unfinished.
    state.progress = 60'000;
    hear(state);
    tick();
    EXPECT_TRUE(game->isCloseEnable());
    ZQCMD_NEWBIE_FG_CORRECTIONSC correction;
    correction.progress = kLastForcedGuide + 1;
    hear(correction);
    tick();
    // The correction replaces the count of 60,000 instead of being added to it or ignored.
    EXPECT_EQ(guides->ForceGuideProgress(), kLastForcedGuide + 1);
}

TEST_F(PlayerTest, AwardsAreListedAndALeaguesFlashUp)
{
    auto award = [](eAwardType type, int count, int id = 0) {
        stAwardUnit unit;
        unit.type = type;
        unit.count = count;
        unit.id = id;
        return unit;
    };
    auto hearOf = [&](std::initializer_list<stAwardUnit> awards) {
        ZQCMD_SC_AWARD_TIPSC message;
        message.awards = { awards };
        hear(message);
        tick();
    };
    // An empty list must not open anything.
    hearOf({});
    hearOf({ award(eAwardType::league, 5), award(eAwardType::otherLeague, 6), award(eAwardType::league, 7) });
    EXPECT_EQ(onStage<AwardView>(), 0);
    std::vector<float> places;
    for (auto& node : view(kHome)->getChildren())
        if (as<ZQCCBNode>(node))
            places.push_back(node->getPosition().y);
    // Three league awards in one message are placed 200 apart, so they don't cover each other.
    // They appear on the Home view, not in an AwardView.
    EXPECT_EQ(places, (std::vector<float> { 480, 680, 880 }));
    step(0.1, 4);
    shot("league_awards");

    // Neither these item ids nor the types 4 and 99 may open a list, whether they come first or
    // last in a message.
    for (int id : { 3'999'999, 2'000'000, 1'999'999, 4'999'999 })
        hearOf({ award(eAwardType::item, 1, id), award(eAwardType(4), 1), award(eAwardType(99), 1) });
    EXPECT_EQ(onStage<AwardView>(), 0);
    hearOf({ award(eAwardType::experience, 100) });
    hearOf({ award(eAwardType::jing, 100) });
    EXPECT_EQ(onStage<AwardView>(), 1) << "later ones join the open list";
    step(0.1, 4);
    shot("awards");
}

TEST_F(PlayerTest, TheServerOpensDialogs)
{
    ZQCMD_SC_SYSTEM_DIALOGSC message;
    message.lefttext = "Go";
    message.leftcommand = "0,3";
    message.hasright = 1;
    message.righttext = "Stay";
    hear(message);
    tick();
    // Without a text, no dialog opens, even though the buttons are filled in.
    EXPECT_EQ(dialogText(), "(none)");
    message.text = "100% of %s and %n";
    message.dialogparam = 7;
    hear(message);
    tick();
    // The percent signs would be read as placeholders if the text were used as a format.
    EXPECT_EQ(dialogText(), message.text);
    EXPECT_EQ(tips->dialogValue, 7);
    // The message has a left text and a left command, but it sets just hasright, so the left
    // button stays out.
    EXPECT_FALSE(findMember("leftNode")->getFirstChild()) << "its text isn't meant";
    tips->CloseDialog();
}

TEST_F(PlayerTest, ListsReachTheirManagers)
{
    // The title list is saved to a file when it arrives, so the directory must exist before the
    // tick.
    std::filesystem::create_directories(ModelParseUtil::get_cache_filePath(""));
    ZQCMD_SC_TITLE_STATE_LIST_SYNSC titles;
    titles.version = -56;
    titles.titles = { { 11, 4, kTitleInUse, 0 } };
    hear(titles);
    ZQCMD_SC_HIGHLIGHT_TIPSC result;
    result.lines = { { 0, "Stronger", 0 } };
    hear(result);
    ZQCMD_SC_ACTIVITYS_SYNSC activities;
    activities.activities = { { 99 } };
    hear(activities);
    int told = 0;
    ::featureHooks().otherActivity = [&](auto& activity) { told = activity.type; };
    tick();
    ::featureHooks().otherActivity = nullptr;
    ASSERT_NE(TitleManager::Instance()->getTitleDataInUse(), nullptr);
    EXPECT_EQ(TitleManager::Instance()->getTitleDataInUse()->index(), 11);
    // The version travels as a signed number and is kept as an unsigned one: -56 becomes
    // 4,294,967,240.
    EXPECT_EQ(VersionManager::Instance()->getVersion_dynamic(kTitleData), uint32_t(-56));
    title::titledatalist saved;
    // Reads the saved file back, to show that the list reached the disk as well as the manager.
    ModelParseUtil::read_message_from_path(saved, UserManager::Instance()->playerFile("title_%llu.dat"), false);
    EXPECT_EQ(saved.dynamic_version(), uint32_t(-56));
    EXPECT_EQ(saved.titles_size(), 1);
    EXPECT_EQ(SysMsgManager::Instance()->getHightLightMsg().size(), 1);
    EXPECT_EQ(told, 99);
}

TEST_F(PlayerTest, ScreensHearHowItWent)
{
    ViewRegistry::add(kWardsView, Wards::create);
    ZQCMD_CSC_ENCHANTMENT_LEVELUPSC reply;
    reply.result = 3;
    hear(reply);
    tick();
    // No Wards view was open, so the first reply reached none.
    EXPECT_EQ(Wards::last, -1);
    game->ShowPopup(kWardsView);
    hear(reply);
    tick();
    EXPECT_EQ(Wards::last, 3);
}

TEST_F(PlayerTest, TheVipDialogOpensOnce)
{
    ViewRegistry::add(kVipDialogView, VipDialog::create);
    ZQCMD_SC_SYSTEM_SPECIAL_DIALOGSC message;
    message.style = 1;
    message.okcommand = "ok";
    message.values = { 5, 9 };
    hear(message);
    // Both messages arrive before the tick, so the second one meets a dialog that the first has
    // just opened.
    hear(message);
    tick();
    EXPECT_EQ(VipDialog::filled, "ok1 9\n");
}
