// The part of a meeting in which the player asks for a date or a chat. It checks whether that's possible, and shows
// dialogs if not.

#include "Base/TextIds.h"
#include "Base/ZQStringTool.h"
#include "engine/base/log.h"
#include "engine/ui/tap.h"
#include "Framework/CGame.h"
#include "Framework/ModalDialog.h"
#include "Framework/ViewIds.h"
#include "GameUI/common/Cost.h"
#include "GameUI/common/VipBuyTipDlg.h"
#include "GameUI/emotion/Courting.h"
#include "GameUI/emotion/EmotionEntryScene.h"
#include "Model/generalAdmire.pb.h"
#include "ModelManager/affection/AffectionRequests.h"
#include "story/StoryScene.h"

using namespace engine;
using namespace Courting;
using ZQStringTool::Replace;

// If several things prevent a date, only the first one is reported.
void EmotionEntryScene::onClickEngage()
{
    constexpr int kMoreDatesPrivilege = 16; // the privilege's value is added to the limit
    auto& affection = manager();
    const int limit = affection.getDateLimit() + affection.getTotalAddInfo(false).gained.dates;
    if (VipBuyTipDlg::showLocalVipBuyTip({ affection.getAskDateCnt(), limit, kMoreDatesPrivilege }))
        return;
    if (!affection.isMotionEnough(affection.getDateMotionCost()))
        return warnNoMotion();
    if (!courted())
        return say(kTextSomebodyElseWaits);
    if (courted()->admireLevel() < affection.getDateLevelLimit())
        return tip(StringManager::Format(kTextDateNeedsLevel, affection.getDateLevelLimit()));
    if (courted()->dated() || courted()->jealous())
        return showDateFaildMsg();
    if (courted()->dating())
        return remindOfDate();
    if (affection.getDated())
        return say(kTextSomebodyElseWaits);
    if (int gift = courted()->getBreakAdmireLvGiftID(); gift >= 1 && !courted()->isAdvLvWarned())
        return warnAdmireLvOver(gift, &EmotionEntryScene::enterDateList);
    enterDateList();
}

void EmotionEntryScene::remindOfDate()
{
    constexpr std::string_view kPlace = "%dloc%";
    constexpr size_t kShortestMarkup = 6;
    auto& reminder = StringManager::GetString(kTextDateReminderWithPlace);
    auto name = manager().getCurDateLocationName();
    auto text = name && reminder.find(kPlace) != reminder.npos ? Replace(reminder, kPlace, *name) : "";
    if (text.size() >= kShortestMarkup)
        showMsg(text, true);
    else
        say(kTextDateReminder);
}

void EmotionEntryScene::enterDateList()
{
    begin(EMOTION_STATE::DateList);
    auto line = manager().getDateTalkMsgRandom(manager().getcurScenarioID(), manager().getcurGeneralID());
    say(line.value_or(StringManager::GetString(kTextWhereShallWeGo)));
}

void EmotionEntryScene::onEngageResult(bool granted)
{
    if (granted) {
        tip(kTextDateAgreed);
        initData();
    }
    CGame::Instance()->ClosePopup(kDatePlacesView);
    comeIn("buttonin");
    if (courted())
        say(granted ? courted()->dateSuccessMsg() : courted()->dateFailedMsg());
    else
        say(kTextAnotherTime);
}

// Normally the server decides whether the chat can begin. But if the affection can't grow without a special gift, the
// player is warned here. If they go on all the same, the chat begins without asking the server.
void EmotionEntryScene::onClickChat()
{
    if (!manager().isMotionEnough(manager().getChatMotionCost()))
        return warnNoMotion();
    if (!courted())
        return showDefaultTalkMsg();
    if (courted()->chatted() || courted()->jealous())
        return showDateFaildMsg();
    if (int gift = courted()->getBreakAdmireLvGiftID(); gift >= 0 && !courted()->isAdvLvWarned())
        return warnAdmireLvOver(gift, &EmotionEntryScene::enterChatStory);
    DataPacketFactory::SendChatCheck(courted()->generalID());
}

void EmotionEntryScene::onChatCheck(bool granted)
{
    if (granted)
        enterChatStory();
    else
        showDateFaildMsg();
}

void EmotionEntryScene::enterChatStory()
{
    int story = courted() ? manager().getChatIDByGenID(courted()->generalID()) : 0;
    if (story < 1)
        return showDefaultTalkMsg();
    say("");
    StoryScene::setGotoSceneID(story);
    begin(EMOTION_STATE::Chat);
}

void EmotionEntryScene::warnNoMotion()
{
    ask({ .text = kTextTooTired, .center = { kTextOk } });
}

void EmotionEntryScene::warnAdmireLvOver(int breakGift, const UiAction<>& goOn)
{
    auto* gift = manager().getGiftInfoByID(breakGift);
    auto name = gift ? gift->name() : StringManager::GetString(kTextSpecialGift);
    auto give = [this, breakGift] {
        giveOrOffer(breakGift);
        if (auto* offer = ZQTipManager::Instance()->getDialog())
            holdTaps(*offer); // "Buy" is where "Gifts" was
    };
    ask({ .text =
              Replace(StringManager::GetString(kTextAffectionNeedsGift), "%breakitem%", name.empty() ? "NIL" : name),
        .type = kRichText,
        .left = { kTextGifts, give },
        .right = { kTextGoOn, goOn.on(this) } });
}

void EmotionEntryScene::giveOrOffer(int gift)
{
    auto* owned = manager().getPresentInfoByID(gift);
    if (!owned || owned->count < 1)
        return tipBuyGift(gift);
    DataPacketFactory::SendGeneralGift(manager().getcurGeneralID(), owned->tableIndex, owned->presentID, owned->type);
}

// Buying a gift only adds it to the player's gifts. The player has to tap again to give it.
void EmotionEntryScene::tipBuyGift(int gift)
{
    auto* info = manager().getGiftInfoByID(gift);
    if (!info)
        return;
    std::string text;
    if (auto price = info->price2() ? info->price2() : info->price1()) {
        text = Replace(StringManager::GetString(kTextBuyMissingGift), "%price", Cost::priceText(price));
        text = Replace(text, "%s", StringManager::GetString(info->price2() ? kTextGold : kTextSilverCoins));
        text = Replace(text, "%item", info->name());
    } else {
        log("free gift");
    }
    auto buy = [gift, general = manager().getcurGeneralID()] {
        if (gift > 0)
            DataPacketFactory::SendBuyGift(general, gift);
    };
    ask({ .text = text, .type = kRichText, .left = { kTextBuy, buy }, .right = { kTextCancel } });
}
