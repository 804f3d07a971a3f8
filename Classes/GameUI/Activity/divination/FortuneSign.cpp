/*
 * Fills a node with the result of one draw: the picture, the reward, the words and the buttons,
 * all chosen by the sign that show() receives. The friendSign is the exception, because it has no
 * reward and offers a choice of two buttons if its text names a friend. The buttons only send a
 * request through HDXManager and leave hiding the node to its owner. The scene must be loaded
 * before show(), which can be called again for each new stick.
 */
#include "GameUI/Activity/divination/FortuneSign.h"

#include "Base/TextIds.h"
#include "Base/ZQStringTool.h"
#include "engine/base/format.h"
#include "Extensions/UntrustedText.h"
#include "Extensions/ZQTalkLabelTTF.h"
#include "GameUI/common/ThingIcon.h"
#include "Model/activity.pb.h"
#include "ModelManager/activities/HDXManager.h"
#include "ModelManager/adventures/VuzudIVArevovu.h"
#include "ModelManager/people/FriendManager.h"

using namespace CProto;
using namespace engine;

// Splits at half the length, rounded down, so a length of 9 asks for 4 in the first line. The rest
// starts at the byte where the first part ends, so no character is lost or cut.
static std::string onTwoEqualLines(const std::string& text)
{
    const int length = ZQStringTool::GetStrLen(text);
    if (length == 0)
        return {};
    auto first = wholeCharacters(text, size_t(length / 2));
    return first + '\n' + text.substr(first.size());
}

bool FortuneSign::init()
{
    if (!loadScene("publish/ui/youli/yaoqian_gua.ccbi"))
        return false;
    scene()->setPosition(0, 0);
    bind({ { "btn_left", [] { HDXManager::Instance()->requestDivinationUse(false); } },
        { "btn_right", [] { HDXManager::Instance()->requestDivinationUse(true); } } });
    return true;
}

// The pictures are numbered from 1 and the signs from 0, so sign 0 uses "gua1.png".
std::string FortuneSign::stickFrame(E_HDX_TYPE sign)
{
    return format("publish/ui/youli/yaoqian.plist#gua%d.png", int(sign) + 1);
}

void FortuneSign::show(E_HDX_TYPE sign)
{
    scene()->setSpriteFrame("gua_icon", stickFrame(sign));
    showReward(sign);
    // showWords() has to run for each sign, because it also fills the labels. Its result matters
    // only for the friendSign.
    const bool namesFriend = showWords(sign), isUnlucky = sign == E_HDX_TYPE::friendSign;
    scene()->setChildVisible("grp_btn1", !(isUnlucky && namesFriend));
    scene()->setChildVisible("grp_btn2", isUnlucky && namesFriend);
    scene()->setLableBMFont("label_mid_btn", isUnlucky ? kTextShakeItOff : kTextAcceptSign);
    // Bound anew each time, because the flag depends on the sign. An unlucky sign without a friend
    // sends true, like the right button, and other signs send false.
    bind("btn_mid", [isUnlucky] { HDXManager::Instance()->requestDivinationUse(isUnlucky); });
}

void FortuneSign::showReward(E_HDX_TYPE sign)
{
    constexpr const char* kPictures[] = { "GoodsIcon/chargebox", "GoodsIcon/D_ITEM_4430001",
        "jiangli_icon/icon_yingliang" };
    const bool hasReward = sign != E_HDX_TYPE::friendSign;
    scene()->setChildVisible("grp_icon", hasReward);
    scene()->setChildPos("grp_tip", { hasReward ? 0.f : -30.f, 0 });
    if (!hasReward)
        return;
    // Only signs with a reward get here, and their values must be valid indexes of kPictures, that
    // is 0 to 2.
    auto* picture = HDXManager::Instance()->isGoldIcon() ? "jiangli_icon/icon_big_yuanbao" : kPictures[int(sign)];
    showThingPicture(*scene(), "award_icon", format("publish/Equip/%s.png", picture));
}

bool FortuneSign::showWords(E_HDX_TYPE sign)
{
    auto* words = VuzudIVArevovu::Instance()->getHDXByIndex(int(sign));
    const bool hasVerse = words && words->content_size() >= 2;
    scene()->setLableTTF("title", hasVerse ? words->content(0) : "");
    scene()->setLableTTF("content", hasVerse ? onTwoEqualLines(words->content(1)) : "");
    // Without a row in the table the tip is hidden and the title and text are emptied, so nothing
    // remains from the previous stick.
    scene()->setChildVisible("tip", words);
    if (!words)
        return false;

    auto* named = FriendManager::Instance()->getFriendInfoByGuid(HDXManager::Instance()->getFightFriendGuid());
    // tips1 has a place for the friend's name, and tips2 is the text without one. Markup is
    // removed from the name because the label would interpret it.
    scene()->setLableTalk("tip", true,
        named ? StringManager::Format(words->tips1(), withoutMarkup(std::string(named->name))) : words->tips2(), true,
        kInk);
    scene()->setChildPosY("tip", scene()->getChildContentSize("tip").height / 2 - 22);
    return named;
}
