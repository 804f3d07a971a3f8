/*
 * Shows the popup for a used-up limit, a purchase or a recharge, together with what a higher VIP
 * level would bring. init picks the scene file by kind, and Figures sorts the numbers it is given
 * into named fields. showLimit fills in limits and purchases, showPurchase then adds the cost, and
 * showRecharge fills in its own file with a list of awards. showLocalVipBuyTip works out the
 * numbers from the player's privileges and then goes through the same init. The buttons run
 * command strings that init receives.
 */
#include "GameUI/common/VipBuyTipDlg.h"

#include "App/DialogCommands.h"
#include "Base/TextIds.h"
#include "engine/ui/button.h"
#include "Extensions/LabelFit.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "GameUI/common/Cost.h"
#include "GameUI/common/Marks.h"
#include "GameUI/common/ResultDropItem.h"
#include "Model/reward.pb.h"
#include "Model/store.pb.h"
#include "Model/treasuerBox.pb.h"
#include "Model/vip.pb.h"
#include "ModelManager/Character.h"
#include "ModelManager/GlobalManager.h"
#include "ModelManager/things/TreasureManager.h"
#include "ModelManager/trade/GiftManager.h"
#include "ModelManager/trade/ShopManager.h"
#include "ModelManager/VipManager.h"
#include "network/protocol/RewardMessages.h"

using namespace engine;

namespace {

constexpr int kLimitedDates = 4; // the value of `subKind` for the daily limit on dates with generals
// Starts with "1,", so bindCommand also gives the button the title for recharging.
constexpr const char* kRechargeCommand = "1,0,0";

struct _stVipAward {
    unsigned itemId;
    int awardCount;
    int rewardType; // a RewardKind
};

class VipAwardCell : public TableCell {
public:
    bool init() override
    {
        m_item = ResultDropItem::create(ResultDropItem::kVipAward);
        if (!m_item)
            return false;
        m_item->setPosition(68.75f, 80);
        addChild(m_item);
        return true;
    }
    ResultDropItem* getItem() const { return m_item; }

    void setAwardInfo(const _stVipAward& award)
    {
        constexpr unsigned kMultipliedGold = 5487; // id of the gold that a recharge activity adds
        // An award that setItemBaseInfo can't show leaves the cell's item hidden. The visibility
        // is set on each fill, so a cell used again for a known award shows up again.
        m_item->setVisible(m_item->setItemBaseInfo(award.itemId, award.rewardType, ResultDropItem::kAsUsedUp));
        m_item->setNum(award.awardCount);
        m_item->setBtnSwapEvent(false);
        // The activity's percentage comes on top of the usual gold: 200 percent gives 200 / 100 +
        // 1 = 3 times.
        if (award.itemId == kMultipliedGold && award.rewardType == kRewardGold)
            m_item->setName(StringManager::Format(
                kTextGoldTimes, GlobalManager::Instance()->getRechargeActivityPercent() / 100 + 1));
    }

private:
    ResultDropItem* m_item = nullptr;
};

int nextVipLevel()
{
    // Capped, so a player who already has the highest level gets that level back, not one that
    // doesn't exist.
    return std::min(Character::Instance()->getVipLevel() + 1, VipManager::Instance()->getVipMaxLevel());
}

// Returns what the player gets for reaching the next VIP level. That's either the gifts of a recharge activity or the
// gift pack that the store sells from that level on.
std::vector<_stVipAward> awardsOfNextVipLevel()
{
    constexpr int kSecondChargeRewards = 309, kFirstVipPack = 20000, kShownOfPack = 4;
    // A range check on the enum, so it depends on the order of the reward kinds. A kind added
    // between these two is shown as well.
    auto isShown = [](int type) { return type >= kRewardGeneral && type <= kRewardSilver; };
    auto* gifts = GiftManager::Instance();
    std::vector<_stVipAward> awards;
    // Concerns players whose next level is at most 1, while the second-charge activity runs. This
    // branch returns even when it has found no awards, so the gift pack isn't used as a
    // substitute.
    if (nextVipLevel() <= 1 && gifts->getCurChargeActivityType() == CProto::USER_REWARD_TYPE::secondCharge) {
        // Silver is accepted without an id, since the amount says everything. Other awards need an
        // id above 0.
        if (auto* list = gifts->getRewardItemListByRewardId(kSecondChargeRewards))
            for (auto& award : list->award())
                if (isShown(award.type()) && (award.id() > 0 || award.type() == kRewardSilver))
                    awards.push_back({ unsigned(award.id()), award.num(), award.type() });
        return awards;
    }
    // The store's id of a pack is 20000 plus the VIP level, so level 3 has pack 20003. The pack's
    // item is in turn the id of the box whose contents are previewed.
    auto* pack = ShopManager::Instance()->getStorItemInfoByID(kFirstVipPack + nextVipLevel());
    auto* box = pack ? TreasureManager::Instance()->getBoxPreviewInfoById(int(pack->itemid())) : nullptr;
    // The limit of four applies before the filter, so fewer awards are returned if some of the
    // first four are of a kind that isn't shown. Without a box the loop doesn't start.
    for (int i = 0; box && i < std::min(box->content_size(), kShownOfPack); ++i)
        if (auto& content = box->content(i); isShown(content.type()))
            awards.push_back({ unsigned(content.id()), content.num(), content.type() });
    return awards;
}

std::string whatIsLimited(int subKind)
{
    // The word returned is put into several texts of the popup. Kinds not listed here get the
    // general word for buying.
    switch (subKind) {
    case 1:
    case 2: return StringManager::GetString(kTextPurchases);
    case 3: return StringManager::GetString(kTextAttempts);
    case kLimitedDates: return StringManager::GetString(kTextDates);
    case 6: return StringManager::GetString(kTextUses);
    default: return StringManager::GetString(kTextBuy);
    }
}

}

struct VipBuyTipDlg::Figures {
    Figures(int kind, std::span<const int32_t> numbers)
    {
        // The order of these pointers is the order in which the numbers arrive. A purchase sends
        // all five, a limit leaves out the cost, and a recharge sends just the cost. For a limit,
        // { 3, 3, 2, 5 } means 3 of 3 used, and 5 from VIP level 2 on.
        int* const all[] = { &cost, &used, &limit, &nextLevel, &nextLimit };
        auto sent = kind == kPurchase ? std::span(all).subspan(0)
            : kind == kLimit          ? std::span(all).subspan(1)
                                      : std::span(all).first(1);
        // Surplus numbers are ignored, and fields without a number keep the defaults below.
        for (size_t i = 0; i < std::min(sent.size(), numbers.size()); ++i)
            *sent[i] = numbers[i];
    }

    // The defaults are set before the constructor's body runs, so a number that was sent replaces
    // them. A recharge sends no level and therefore relies on nextVipLevel().
    int cost = 0, used = 0, limit = 0, nextLevel = nextVipLevel(), nextLimit = 0;
};

bool VipBuyTipDlg::showLocalVipBuyTip(const _stLocalVipBuyParam& param)
{
    auto* vips = VipManager::Instance();
    auto* privilege = vips->getvipAddInfoByID(param.vipAddId);
    const int level = Character::Instance()->getVipLevel(), bonus = vips->privilege(param.vipAddId, level);
    // Returning false means that no popup was shown. With a base limit of 2 and a bonus of 1, two
    // uses return false here, and the third use leads to the popup.
    if (!privilege || param.usedCount < param.baseLimit + bonus)
        return false;
    auto* dialog = as<VipBuyTipDlg>(CGame::Instance()->ShowPopup(kVipDialogView));
    if (!dialog)
        return false;

    // Finds the lowest level with a larger bonus, because several levels can share one. If levels
    // 3, 4 and 5 give 1, 1 and 2, a player at level 3 is told about level 5. The loop ends once
    // nextBonus differs. If no level gives more, nextBonus stays equal to the present bonus.
    int nextLevel = level + 1, nextBonus = bonus;
    for (int higher = level + 1; higher < privilege->vip_size() && nextBonus == bonus; ++higher)
        if (int more = vips->privilege(param.vipAddId, higher); more > bonus) {
            nextLevel = higher;
            nextBonus = more;
        }
    // In the order that Figures expects for kLimit, so without a cost in front.
    const int32_t numbers[] = { param.usedCount, param.baseLimit + bonus, nextLevel, param.baseLimit + nextBonus };
    return dialog->init(kLimit, kLimitedDates, kRechargeCommand, "", numbers,
        StringManager::Format(kTextUsedUpToday, whatIsLimited(kLimitedDates)));
}

bool VipBuyTipDlg::init(int kind, int subKind, const std::string& okCommand, const std::string& cancelCommand,
    std::span<const int32_t> numbers, const std::string& content)
{
    constexpr const char* kFiles[] = { "tip_vip2", "tip_vip1", "tip_vip3" };
    // The kind has to be checked before it is used as an index into kFiles, so the order of these
    // conditions matters.
    if (kind < kPurchase || kind > kRecharge || !addScene(format("publish/Common/UI/%s.ccbi", kFiles[kind])))
        return true;
    const Figures figures(kind, numbers);
    scene()->setSpriteFrame("vip_cur", vipFrame(Character::Instance()->getVipLevel()));
    scene()->setSpriteFrame("vip_next", vipFrame(figures.nextLevel));
    bind("btn_close", &Screen::close);
    bindCommand("btn_ok", okCommand);
    bindCommand("btn_cancle", cancelCommand);
    bind("btn_leave", &Screen::close);
    // Without a cancel command the second button merely closes the popup, so a third one isn't
    // needed.
    if (!cancelCommand.empty())
        makeRoomToLeave();
    if (kind == kRecharge)
        showRecharge(figures);
    else
        showLimit(figures, subKind, content);
    // Has to come after showLimit, because it measures and moves the content text that is set
    // there.
    if (kind == kPurchase)
        showPurchase(figures);
    return true;
}

void VipBuyTipDlg::bindCommand(const char* button, const std::string& command)
{
    // The comma matters: a command such as "12,0" also starts with 1 but keeps its usual title.
    if (command == "1" || command.starts_with("1,")) // this command opens the screen for buying gold
        node<Button>(button).setTitle(StringManager::GetString(kTextRecharge), kNormal);
    // The command may already have closed this popup, so close() is called only if it is still
    // running. The string is copied because the tap comes long after init has returned.
    bind(button, [this, command] {
        runCommand(command);
        if (isRunning())
            close();
    });
}

// Adds a third button, which only closes the popup. It's needed when the second button has a command of its own.
void VipBuyTipDlg::makeRoomToLeave()
{
    constexpr float kStep = 178;
    constexpr Size kNarrow { 168, 72 };
    setLook(*scene(), { nullptr, "btn_cancle" }, ButtonLook::Jade);
    scene()->setChildVisible("btn_leave", true);
    // Starts one step left of the centre, and each button then moves x on by a step. In a window
    // 600 points wide, the buttons stand at 122, 300 and 478.
    float x = scene()->getChildContentSize("window").width / 2 - kStep;
    for (auto* name : { "btn_ok", "btn_cancle", "btn_leave" }) {
        auto& button = node<Button>(name);
        button.setPreferredSize(kNarrow);
        button.setPositionX(std::exchange(x, x + kStep));
    }
}

void VipBuyTipDlg::showLimit(const Figures& figures, int subKind, const std::string& content)
{
    auto limited = whatIsLimited(subKind);
    scene()->setLableTTF("content", content);
    // The content comes from the caller and can have any length, so it is shrunk after it has been
    // set.
    shrinkToFit(node<Label>("content"));
    scene()->setLableTTF("used_time", StringManager::Format(kTextUsedToday, limited, figures.used, figures.limit));
    scene()->setLableBMFont("dec_last", limited);
    scene()->setLableBMFont("time_vip_next", format("%d%s", figures.nextLimit, StringManager::GetString(kTextADay)));
}

// Moves the text to the right, to make room for the cost in front of it. Then moves the whole line to the left, to keep
// it roughly centred.
void VipBuyTipDlg::showPurchase(const Figures& figures)
{
    constexpr float kUsualContent = 216, kWidestContent = 380;
    showWhetherFull();
    Cost::showPrice(*scene(), "cost_money", figures.cost);
    // The width is limited before it is used for the shift below, which therefore stays under
    // about 110 points to the left.
    scene()->fitChildWidth("content", kWidestContent);
    auto &content = node("content"), &line = node("grp_title");
    // With a cost 60 points wide and a text of 316, the text moves right by 50 and the line moves
    // left by (316 - 216) * 0.67 = 67. Both shifts start from the present position, so this should
    // run once per loaded scene.
    content.setPositionX(content.getPositionX() + scene()->getChildContentSize("cost_money").width - 10);
    line.setPositionX(line.getPositionX() - (content.getBoundingBox().size.width - kUsualContent) * 0.67f);
}

void VipBuyTipDlg::showRecharge(const Figures& figures)
{
    // At the highest level the price is left out and the description keeps its place. Otherwise
    // the price has to be set first, because its width decides how far the description moves.
    if (!showWhetherFull()) {
        Cost::showPrice(*scene(), "cost_money", figures.cost);
        auto& behind = node("grp_des");
        behind.setPositionX(behind.getPositionX() + scene()->getChildContentSize("cost_money").width);
    }
    const bool first = GiftManager::Instance()->isShowChong();
    scene()->setChildVisible("grp_first", first);
    scene()->setChildVisible("grp_nofirst", !first);
    scene()->setLableBMFont("lbl_vip", format("VIP%d", figures.nextLevel));

    auto awards = awardsOfNextVipLevel();
    // The list asks for cells later, while the player scrolls, so the functions hold copies of the
    // awards and their count instead of references to local variables.
    showList<VipAwardCell>("droplist",
        { .cellSize = { 137.5f, 130 },
            .count = [count = int(awards.size())] { return count; },
            .fill = [awards](VipAwardCell& cell, int i) { cell.setAwardInfo(awards[size_t(i)]); },
            .unhighlighted = [](VipAwardCell& cell) { cell.getItem()->setBtnHighlighted(false); } });
}

// Switches between the two groups and returns true at the highest level. showRecharge uses the
// result to leave out the price, while showPurchase needs only the switch.
bool VipBuyTipDlg::showWhetherFull()
{
    const bool full = Character::Instance()->getVipLevel() >= VipManager::Instance()->getVipMaxLevel();
    scene()->setChildVisible("grp_not_full", !full);
    scene()->setChildVisible("grp_vipfull", full);
    return full;
}
