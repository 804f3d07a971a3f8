// Handles replies about the player's values, titles and guide, and the tips, dialogs and awards that the server sends.

#include "Base/TextIds.h"
#include "Base/ZQStringTool.h"
#include "engine/base/log.h"
#include "Framework/CGame.h"
#include "Framework/Reconnect.h"
#include "Framework/SysMsgManager.h"
#include "Framework/ViewIds.h"
#include "Framework/ZQScene.h"
#include "Framework/ZQSceneManager.h"
#include "Framework/ZQTipManager.h"
#include "Framework/ZQView.h"
#include "GameUI/common/AwardView.h"
#include "GameUI/common/CombatPowerView.h"
#include "ModelManager/affection/EmotionManager.h"
#include "ModelManager/campaign/PveManager.h"
#include "ModelManager/cards/CardCollectManager.h"
#include "ModelManager/cards/DrawCardManager.h"
#include "ModelManager/Character.h"
#include "ModelManager/generals/YuanManager.h"
#include "ModelManager/GuideManager.h"
#include "ModelManager/News.h"
#include "ModelManager/NoticeManager.h"
#include "ModelManager/ReplyViews.h"
#include "ModelManager/TitleManager.h"
#include "ModelManager/VersionManager.h"
#include "network/commands/Replies.h"
#include "network/protocol/ActivityMessages.h"
#include "network/protocol/DialogMessages.h"
#include "network/protocol/GuideMessages.h"
#include "network/protocol/PlayerInfoMessages.h"
#include "network/protocol/TipMessages.h"
#include "network/protocol/TitleMessages.h"

#include <algorithm>
#include <climits>

using namespace CProto;
using engine::log;

namespace {

ZQScene* scene()
{
    return ZQSceneManager::Shared()->CurrScene();
}

using Info = ZQCMD_CSC_USERINFO_SYNSC;

// Whether the open screen shows the player's energy and spirit.
bool showsEnergy()
{
    auto view = CGame::Instance()->CurViewID();
    return view == kHomeView || view == kCampaignMapView;
}

void setMaxima(const stUserResData& maxima, Character& me)
{
    // The names are bound by position, in the order in which stUserResData declares its fields. If
    // that order changes, this line has to change too.
    auto& [exp, energy, spirit] = maxima;
    if (exp == me.getExpMax() && energy == me.getEnergyMax() && spirit == me.getSpiritMax())
        return;
    me.setExpMax(exp);
    me.setEnergyMax(energy);
    me.setSpiritMax(spirit);
}

void setCombat(int power, Character& me)
{
    // Read before the new value is stored, since the animation needs the difference.
    int old = me.getCombat();
    me.setCombat(power);
    // An old power of 0 means that there is nothing to compare with, so the first value is stored
    // silently.
    if (old == 0 || old == power || CGame::Instance()->CurSceneID() != kGameScene)
        return;
    // The difference of two ints may not fit into an int, so it's computed in 64 bits and then
    // capped. From 5000 to 4200, the change is 800, and the direction is passed separately.
    auto change = int(std::min<int64_t>(std::abs(int64_t(power) - old), INT_MAX));
    // The animation is left out while the story view is on top or no view is open. The power
    // itself is already stored by then.
    if (auto* view = scene()->TopView(); view && view->viewID() != kStoryView)
        scene()->addChild(CombatPowerView::create(power < old ? kPowerFell : kPowerRose, change));
}

// The values that a message may contain. `bit` is the number of the flag that is set if the value is present.
constexpr struct {
    int bit;
    // The lambdas capture nothing, so they convert to plain function pointers and the table can be
    // constexpr.
    void (*take)(const Info&, Character&);
} kValues[] = {
    { 0, [](auto& info, auto& me) { me.setName(info.name); } },
    { 1, [](auto& info, auto& me) { me.setAvatarId(info.avatarid); } },
    { 2, [](auto& info, auto& me) { me.setSex(info.sex); } },
    { 3, [](auto& info, auto& me) { me.setLevel(info.level); } },
    { 4, [](auto& info, auto& me) { me.setExp(info.exp); } },
    { 5,
        [](auto& info, auto& me) {
            // The level has to be stored first, because the next line reads it back from the
            // character.
            me.setVipLevel(info.viplevel);
            PveManager::Instance()->updateFightExMaxByVipLv(me.getVipLevel());
        } },
    { 6, [](auto& info, auto& me) { me.setSilver(info.silver); } },
    { 7,
        [](auto& info, auto& me) {
            // Compares before storing, so that only real changes of the gold are logged.
            if (info.gold != me.getGold())
                log("Gold: %d", info.gold);
            me.setGold(info.gold);
        } },
    { 8, [](auto& info, auto& me) { me.setCrystal(info.crystal); } },
    { 9,
        [](auto& info, auto& me) {
            // The value is stored on every screen, but the particles are requested only where the
            // energy is visible.
            me.setEnergy(info.energy);
            if (showsEnergy())
                me.setEnergyParticleShow(true);
        } },
    { 10,
        [](auto& info, auto& me) {
            me.setEnergyNextRecoverTime(info.energynext);
            me.setEnergyFullRecoverTime(info.energyfull);
        } },
    { 11,
        [](auto& info, auto& me) {
            me.setSpirit(info.spirit);
            if (showsEnergy())
                me.setSpriteParticleShow(true);
        } },
    { 12,
        [](auto& info, auto& me) {
            me.setSpiritNextRecoverTime(info.spiritnext);
            me.setSpiritFullRecoverTime(info.spiritfull);
        } },
    { 13,
        [](auto& info, auto& me) {
            me.setEnchantmentLevel({ info.enchantlevels.begin(), info.enchantlevels.end() });
        } },
    { 14, [](auto& info, auto& me) { me.setYuanQi(info.yuanqi); } },
    { 15, [](auto& info, auto& me) { setMaxima(info.resdata, me); } },
    { 16, [](auto& info, auto&) { CardCollectManager::Instance()->setCardColletRewardInfo(info); } },
    { 17, [](auto& info, auto& me) { setCombat(info.combat, me); } },
    { 18, [](auto& info, auto&) { DrawCardManager::Instance()->setRareTime(info.raretime); } },
    { 19, [](auto& info, auto&) { DrawCardManager::Instance()->setEpicTime(info.epictime); } },
    { 20, [](auto& info, auto& me) { me.setTimesToDrawCard(info.drawtimes); } },
    { 21, [](auto& info, auto& me) { me.setPrestige(info.prestige); } },
    { 22, [](auto& info, auto& me) { me.setChallengeBatTime(info.challengetime); } },
    { 23, [](auto& info, auto& me) { me.setChargeRMB(info.charge); } },
    { 24, [](auto& info, auto& me) { me.setHuiyuan(info.member != 0); } },
    { 25, [](auto& info, auto& me) { me.setShare(info.shared != 0); } },
    { 26, [](auto& info, auto& me) { me.setSuperHuiyuan(info.supermember != 0); } },
    { 27,
        [](auto& info, auto& me) {
            // All nine badges are written each time, so a cleared bit also switches its badge off.
            // Flags of 5 switch on badges 0 and 2 and switch off the rest.
            constexpr int kBadges = 9;
            for (int badge = 0; badge < kBadges; ++badge)
                me.setHuiyuanShowFlag(unsigned(badge), bit(info.memberflags, badge));
        } },
};

void valuesCame(const Info& info)
{
    // The player's sex never changes, so only a message with all values contains it.
    if (constexpr int kSex = 2; bit(info.present, kSex))
        markResyncComplete();
    auto* me = Character::Instance();
    // Has to be read before the loop below, which overwrites the level if the message contains
    // one.
    const int levelBefore = me->getLevel(); // -1: this is the first message after the login
    // Values are taken in the order of the table, and those whose flag isn't set keep their old
    // value.
    for (auto& [number, take] : kValues)
        if (bit(info.present, number))
            take(info, *me);

    auto* notices = NoticeManager::Instance();
    // 3 is the number of the level in kValues.
    if (bit(info.present, 3)) {
        constexpr int kFirstLevels = 3; // these levels are reached too quickly to show the level-up screen for each
        const bool changed = levelBefore != -1 && levelBefore != me->getLevel();
        // A sweep can raise the player by several levels at once.
        const int firstNew = changed ? std::min(levelBefore + 1, me->getLevel()) : me->getLevel();
        // From level 5 to 8, firstNew is 6, and levels 6, 7 and 8 are each reported as changed. If
        // the level falls from 8 to 5, the minimum makes this a single pass for level 5. If the
        // level is the same or this is the first message, the current level is reported once, with
        // `changed` false.
        for (int level = firstNew; level <= me->getLevel(); ++level)
            notices->setFirstInFlagByLv(level, changed);
        // Going from 2 to 3 shows nothing, while going from 3 to 4 shows the level-up screen.
        // Calling showNews here saves waiting for the next tick of CGame::UpdateLogic.
        if (changed && me->getLevel() > kFirstLevels) {
            YuanManager::Instance()->setNeedShowLevelUp(true);
            showNews();
        }
    }
    // Comes after all values have been taken, so the notices and the saved data reflect the whole
    // message. Both steps run even if the level wasn't part of it.
    notices->updateHomeNotice();
    me->saveLocalData();
}

// After a reconnect, the server sends this message last. So by now the client has received all that the player has
// missed.
void guideCorrected(const ZQCMD_NEWBIE_FG_CORRECTIONSC& correction)
{
    finishResync();
    GuideManager::Instance()->forceGuideProgressSync(correction);
}

// Shared by the replies for the melting and wards screens, which are both handled as a ResultView
// and differ only in their id.
void showResult(unsigned viewId, int result)
{
    withView<ResultView>(viewId, [&](auto& view) { view.updateResult(result); });
}

void titlesCame(const ZQCMD_SC_TITLE_STATE_LIST_SYNSC& list)
{
    // Converted once, so that the version manager and the title manager get the same number.
    auto version = uint32_t(list.version);
    VersionManager::Instance()->setVersion_dynamic(kTitleData, version);
    auto* titles = TitleManager::Instance();
    titles->setDynamicVersion(version);
    // The message holds the full list, so the old data is reset before the new titles are parsed.
    // Saving and notifying wait until the loop is done, so that neither works with half a list.
    titles->resetTitleListData();
    for (auto& title : list.titles)
        titles->parseTitleDynamicData(title);
    titles->saveDynamicList();
    titles->notifyUpdateTitleListView();
}

bool isMarkup(std::string_view text)
{
    // Only the first character counts. Text that begins with a space is plain even if a tag
    // follows, and so is empty text.
    return text.starts_with('<');
}

void showTip(const ZQCMD_SC_SYSTEM_TIPSC& tip)
{
    constexpr int kCentre = 0, kTop = 1;
    constexpr size_t kLongest = 8191; // bytes
    // The cut comes before the test for emptiness, so the test applies to the text that would
    // really be shown.
    std::string text(ZQStringTool::cutToBytes(tip.text, kLongest));
    if (text.empty())
        return;
    // Only top tips are told whether their text is markup. A tip of any kind other than these two
    // is dropped.
    if (tip.kind == kCentre)
        ZQTipManager::Instance()->ShowCenterTip(text, 3);
    else if (tip.kind == kTop)
        ZQTipManager::Instance()->ShowTopTip(text, 0, isMarkup(text));
}

void showDialog(const ZQCMD_SC_SYSTEM_DIALOGSC& message)
{
    // A message without text opens no dialog, even if it has a title or buttons.
    if (message.text.empty())
        return;
    Dialog dialog { .text = message.text, .type = isMarkup(message.text) ? kSystemText : kPlainText };
    dialog.value = message.dialogparam;
    // The title and the two buttons are optional. If a flag isn't set, the dialog keeps its
    // default for that part, and the text in the message is ignored.
    if (message.hastitle)
        dialog.title = message.title;
    if (message.hasleft)
        dialog.left = { .text = message.lefttext, .command = message.leftcommand };
    if (message.hasright)
        dialog.right = { .text = message.righttext, .command = message.rightcommand };
    ZQTipManager::Instance()->ShowDialog(dialog);
}

void showVipDialog(const ZQCMD_SC_SYSTEM_SPECIAL_DIALOGSC& message)
{
    // If the view is already there, the new message is dropped and the view keeps its content.
    if (openView(kVipDialogView))
        return;
    // The cast gives null if the popup isn't a VipDialogView, and then nothing is filled in. The
    // values are passed as a pointer and a length into the message, so they are valid only as long
    // as the message is.
    if (auto* view = engine::as<VipDialogView>(CGame::Instance()->ShowPopup(kVipDialogView)))
        view->init(message.style, message.reason, message.okcommand, message.cancelcommand,
            { message.values.data(), size_t(message.values.size()) }, message.content);
}

bool describeThing(AwardItem& line, int id, int count)
{
    // Both limits are exclusive. Ids from 4,000,000 to 4,999,998 are items, and those from
    // 1,000,000 to 1,999,998 are equipment. Any other id returns false and gets no line.
    if (id > 3'999'999 && id < 4'999'999)
        return line.initItemParam(id, count);
    return id > 999'999 && id < 1'999'999 && line.initEquipParam(id, count);
}

// Fills in an award's line for the list of awards. Returns false if the list doesn't show such awards.
bool describe(AwardItem& line, const stAwardUnit& award)
{
    int id = award.id, count = award.count;
    switch (award.type) {
    case eAwardType::experience: return line.initExpParam(count);
    case eAwardType::money: return line.initMoneyParam(award.moneytype, count);
    case eAwardType::item: return describeThing(line, id, count);
    case eAwardType::generalSoul: return line.initSoulParam(id, count);
    case eAwardType::jing: return line.initJingParam(count);
    case eAwardType::shen: return line.initShenParam(count);
    case eAwardType::affection:
        // An amount that isn't to be listed is handed to the EmotionManager instead. With a count
        // of 5 and admireshow 0, the 5 is cached and the result is false. With admireshow 1, it
        // becomes a line and isn't cached. A count of 0 does neither.
        if (count != 0 && award.admireshow != 1)
            EmotionManager::Instance()->cacheAdmireAward(count);
        return count != 0 && award.admireshow == 1 && line.initAdmireParam(count);
    case eAwardType::skill: return line.initSkillParam(id, count);
    case eAwardType::general: return line.initGeneralParam(id, count);
    case eAwardType::affectionGift: return line.initGiftParam(id, count);
    case eAwardType::skillFragment: return line.initSkillFragParam(id, count);
    case eAwardType::pet:
    case eAwardType::otherPet: return line.initPetParam(id, count);
    // Types without a case are left out of the list, and the other awards of the message still
    // appear.
    default: return false;
    }
}

// League awards flash up on the screen, one above the other. All other awards become lines of a list.
void showAwards(const ZQCMD_SC_AWARD_TIPSC& message)
{
    // Without a scene, the whole message is skipped, including the amounts that describe would
    // cache.
    if (!scene())
        return;
    // The middle of the 640 x 960 points of a screen. Each league award moves it up by 200, so
    // three of them appear at heights 480, 680 and 880.
    engine::Point place { 320, 480 };
    std::vector<AwardItem> lines;
    for (auto& award : message.awards) {
        log("type = %d", int(award.type));
        AwardItem line;
        if (award.type == eAwardType::league || award.type == eAwardType::otherLeague) {
            auto title = award.type == eAwardType::league ? kTextContribution : kTextProsperity;
            ZQTipManager one; // a manager shows one effect at a time, so each award gets a manager of its own
            one.ShowAwardEffect(title, engine::format("+%d", award.count), place);
            place.y += 200;
        } else if (describe(line, award)) {
            lines.push_back(std::move(line));
        }
    }
    // A message with only league awards, or with none that can be listed, ends here and opens no
    // empty list.
    if (lines.empty())
        return;
    // If a list is still open from an earlier message, the new lines are added to it. Otherwise
    // two lists would lie on top of each other.
    if (auto* open = engine::as<AwardView>(scene()->getChildByTag(kAwardViewTag))) {
        open->addItemPlay(lines);
    } else if (auto* view = AwardView::create(lines)) {
        // The offset from GameApplication::fitToDevice keeps the list centred within the borders.
        // On a tall phone, (0, 88) puts it at (320, 568).
        view->setPosition(CGame::Instance()->getScreenScale() + engine::Point { 320, 480 });
        // The tag is what lets the next message find this list.
        scene()->addChild(view, 500, kAwardViewTag);
    }
}

}

void addPlayerReplies()
{
    // No message id is given here: the type of a handler's parameter tells which message it
    // handles. So changing that type changes which reply arrives there.
    onReply(valuesCame);
    // Stores the avatar directly, without going through valuesCame, so the notices aren't updated
    // and nothing is saved at this point.
    onReply([](const ZQCMD_CSC_CHANGEFACESC& reply) { Character::Instance()->setAvatarId(int16_t(reply.avatarid)); });
    onReply([](const ZQCMD_CSC_ENCHANTMENT_ARTIFICESC& reply) { showResult(kMeltingView, reply.result); });
    onReply([](const ZQCMD_CSC_ENCHANTMENT_LEVELUPSC& reply) { showResult(kWardsView, reply.result); });
    onReply(&TitleManager::parseTitleNewGainedData);
    onReply(titlesCame);
    onReply(&NoticeManager::parseActivityRemainTime);

    onReply(&GuideManager::handleGuideStateData);
    onReply(&GuideManager::handleGuideNotify);
    onReply(guideCorrected);

    onReply(&SysMsgManager::parseHightlightTip);
    onReply(showTip);
    onReply(showDialog);
    onReply(showVipDialog);
    onReply(showAwards);
}
