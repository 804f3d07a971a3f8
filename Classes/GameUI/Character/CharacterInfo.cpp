/*
 * Shows the player's values, league, title and membership, and a pager of pictures from which the
 * avatar is chosen. init builds the list of avatars once, while refresh only rewrites the facts
 * around it, so a server message doesn't turn the page. The arrows and the pager's own callback
 * both set m_page, which indexes m_avatars. Nothing is sent while the player pages;
 * closeWithAvatar compares the visible picture with the current avatar and sends a change only if
 * they differ.
 */
#include "GameUI/Character/CharacterInfo.h"

#include "Base/TextIds.h"
#include "engine/base/format.h"
#include "Extensions/UntrustedText.h"
#include "Extensions/ZQPageView.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "GameUI/common/ExpBar.h"
#include "GameUI/common/Marks.h"
#include "Model/battleArray.pb.h"
#include "Model/general.datalist.pb.h"
#include "ModelManager/ButtonManager.h"
#include "ModelManager/Character.h"
#include "ModelManager/FeatureIds.h"
#include "ModelManager/formation/BattleArrayManager.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/league/XianMengDPManager.h"
#include "ModelManager/Pictures.h"
#include "ModelManager/SessionRequests.h"
#include "ModelManager/TitleManager.h"
#include "ModelManager/VipManager.h"
#include "network/protocol/ServerCommand.h"

using namespace engine;

namespace {

// Negative, so that they can't be mistaken for a general's id, which figureOfAvatar takes to be 0
// or more.
constexpr int kHeroAvatar = -2, kHeroineAvatar = -1;
constexpr float kProfileColumnWidth = 208;

std::string figureOfAvatar(int avatar)
{
    if (avatar >= 0)
        return GeneralManager::Instance()->getModelFullPath(avatar);
    return Pictures::card(avatar == kHeroAvatar ? "nanzhujue" : "nvzhujue");
}

void showInColumn(ZQCCBNode& file, const char* label, const DisplayText& text)
{
    // Text of up to 1.5 times the column's width is drawn smaller, so that it fits. Longer text is cut first.
    showUntrustedLine(file, label, text.str(), 1.5f * kProfileColumnWidth);
    file.fitChildWidth(label, kProfileColumnWidth);
}

void showGauge(ZQCCBNode& file, const char* bar, const char* label, int value, int most)
{
    file.setProgress(bar, ExpBar::percent(value, most));
    file.setLableBMFont(label, format("%d/%d", value, most));
}

// The suffix picks the set of labels: none for energy, "_sp" for spirit. Seconds are dropped, so
// 3725 seconds until full are shown as 1 hour and 2 minutes, and 59 seconds as 0 hours and 0
// minutes. Only a value of exactly 0 leaves out the hours.
void showRecovery(ZQCCBNode& file, const std::string& suffix, int nextSeconds, int fullSeconds)
{
    auto &minutes = StringManager::GetString(kTextTimerMinutes), &hours = StringManager::GetString(kTextTimerHours);
    file.setLableTTF("nexttime" + suffix, format("%d%s", nextSeconds / 60, minutes));
    file.setLableTTF("alltime" + suffix,
        fullSeconds == 0 ? "0" + minutes
                         : format("%d%s%d%s", fullSeconds / 3600, hours, fullSeconds / 60 % 60, minutes));
}

}

bool CharacterInfo::init()
{
    if (!loadScene("publish/Common/UI/chaxingxi.ccbi"))
        return false;
    bind({
        { "closebtn", &CharacterInfo::closeWithAvatar },
        { "titleBtn", [] { CGame::Instance()->ShowPopup(kTitlesView); } },
        { "vipBtn", [] { VipManager::Instance()->showVipDetailView(); } },
        { "huiyuanBtn", [] { CGame::Instance()->ShowPopup(kMembershipView); } },
        { "btn_rename", [] { CGame::Instance()->ShowPopup(kRenameView); } },
    });
    // Both files call their button "leftbtn", even the one for the right arrow. The handlers read
    // m_page at the time of the tap, and turnTo clamps the result, so a tap beyond either end
    // stays on the last page there.
    place("leftnode", "publish/Common/UI/chacingxi_jiantou_l.ccbi", { { "leftbtn", [this] { turnTo(m_page - 1); } } });
    place("rightnode", "publish/Common/UI/chacingxi_jiantou_r.ccbi", { { "leftbtn", [this] { turnTo(m_page + 1); } } });
    scene()->setChildVisible("titleBtn", !ButtonManager::Instance()->isNeedHidden(kTitlesFeature));

    showAvatars();
    scheduleOnce(&CharacterInfo::hideTalk, 2);
    // Listens to both messages, because the new name may arrive after the reply to the renaming.
    listen({ ZQCMD_RENAME, ZQCMD_CSC_USERINFO_SYN }, &Screen::refresh);
    return true;
}

void CharacterInfo::refresh()
{
    showName();
    showValues();
    showLeague();
    updateTitleName();
    showMembership();
}

void CharacterInfo::showName()
{
    showInColumn(*scene(), "charactor_name", Character::Instance()->getName());
}

void CharacterInfo::updateTitleName()
{
    auto name = TitleManager::Instance()->getTitleNameInUse();
    showInColumn(*scene(), "charactor_title", name.empty() ? StringManager::GetString(kTextNoneYet) : name);
}

void CharacterInfo::showValues()
{
    auto& me = *Character::Instance();
    auto& file = *scene();
    file.setLableBMFont("levelLabel", me.getLevelString());
    file.setLableTTF("charactor_vip", me.getVipLevel());
    file.setLableTTF("charactor_siliver", me.getSilver());
    file.setLableTTF("charactor_gold", me.getGold());
    showGauge(file, "yueli", "character_exp", me.getExp(), me.getExpMax());
    showGauge(file, "jing_exp", "jing_label", me.getEnergy(), me.getEnergyMax());
    showGauge(file, "shen_exp", "shen_label", me.getSpirit(), me.getSpiritMax());
    showRecovery(file, "", me.getEnergyNextRecoverTime(), me.getEnergyFullRecoverTime());
    showRecovery(file, "_sp", me.getSpiritNextRecoverTime(), me.getSpiritFullRecoverTime());
}

void CharacterInfo::showLeague()
{
    auto* league = XianMengDPManager::Instance();
    const auto name = league->getXianmengName();
    showInColumn(*scene(), "leagueName", name.empty() ? StringManager::GetString(kTextNoLeague) : name);
    // The level counts only if there's a league name, and a level of 0 leaves the label empty.
    const int level = name.empty() ? 0 : league->getXianmengLevel();
    scene()->setLableTTF("leagueLv", level > 0 ? levelText(level) : "");
}

void CharacterInfo::showMembership()
{
    auto* me = Character::Instance();
    scene()->setChildVisible("huiyuanNode", me->getIsHuiyuanShow(2) && (me->getSuperHuiyuan() || me->getHuiyuan()));
    // If the player has both memberships, the super one decides the icon.
    scene()->setSpriteFrame(
        "huiyuanIcon", format("publish/Common/UI/vip.plist#%s_icon.png", me->getSuperHuiyuan() ? "cjhy" : "ozhy"));
}

void CharacterInfo::hideTalk(float)
{
    for (auto* part : { "talkstr", "talkbg" })
        scene()->setChildVisible(part, false);
}

// The player can choose between their own character and the generals in the formation.
void CharacterInfo::showAvatars()
{
    auto* me = Character::Instance();
    auto* generals = GeneralManager::Instance();
    // The hero or heroine is page 0, so the list is never empty. `worn` stays at that page unless
    // a general in the formation is the current avatar.
    m_avatars = { { me->getSex() == 1 ? kHeroAvatar : kHeroineAvatar } };
    int worn = 0;
    // The loop ends at the first column without a grid. Grids with a negative index and generals
    // missing from the player's data or from the table are skipped, so page numbers needn't match
    // columns.
    for (int column = 0; auto* grid = BattleArrayManager::Instance()->getBackupBattleGeneral(column); ++column) {
        auto* general = grid->generalindex() < 0 ? nullptr : generals->getGeneralDataByID(grid->generalindex());
        if (!general || !generals->getGeneralInfoByID(int(general->generalid())))
            continue;
        // The size before push_back is the page that this general is about to get: 1 if only the
        // hero is in the list.
        if (int(general->generalid()) == me->getAvatarId())
            worn = int(m_avatars.size());
        m_avatars.push_back({ int(general->generalid()), grid->generalindex() });
    }
    auto showFigure = [this](SceneCell& page, int index) {
        page.scene()->setSprite("userimg", figureOfAvatar(m_avatars[size_t(index)].id));
    };
    // Keeps m_page right when the pager itself changes the page, without a call to turnTo.
    auto cameTo = [this](SceneCell&, int index) {
        m_page = index;
        showArrows();
    };
    showList<SceneCell>("bigImgView",
        { .file = "publish/Card/cha.ccbi",
            .count = [this] { return int(m_avatars.size()); },
            .fill = showFigure,
            .selected = cameTo });
    turnTo(worn);
}

void CharacterInfo::turnTo(int page)
{
    // With 4 avatars, a request for page 4 becomes 3 and one for -1 becomes 0. The clamp needs at
    // least one avatar, which showAvatars ensures.
    m_page = std::clamp(page, 0, int(m_avatars.size()) - 1);
    node<ZQPageView>("bigImgView").selectPageByIndex(m_page, false, 0);
    showArrows();
}

void CharacterInfo::showArrows()
{
    scene()->setChildVisible("leftnode", m_page > 0);
    scene()->setChildVisible("rightnode", m_page < int(m_avatars.size()) - 1);
}

void CharacterInfo::closeWithAvatar()
{
    auto* me = Character::Instance();
    const auto chosen = m_avatars[size_t(m_page)];
    // The player may have lost the general since showAvatars ran, and then the old avatar stays.
    // The hero and heroine have the index -1 and need no such test.
    const bool isHeld = chosen.generalIndex < 0 || GeneralManager::Instance()->getGeneralDataByID(chosen.generalIndex);
    if (isHeld && chosen.id != me->getAvatarId()) {
        // The request has no argument for the avatar, so the id is set before it's sent.
        me->setAvatarId(chosen.id);
        DataPacketFactory::SendChangeAvatar();
    }
    close();
}
