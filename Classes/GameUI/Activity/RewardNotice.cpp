/*
 * Shows the player a notice of rewards that the server pushes. The manager keeps the entries of
 * the last push, up to a limit, and a flag that a notice is due. The view reads the entries once,
 * in init, so a later push doesn't change an open notice. Each frame it checks whether it's the
 * top view, and its destructor uses the result to decide if the notice must be shown again.
 */
#include "engine/base/format.h"
#include "Framework/CGame.h"
#include "Framework/Screen.h"
#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "GameUI/common/Arrange.h"
#include "GameUI/common/ThingIcon.h"
#include "ModelManager/activities/RewardNoticeManager.h"
#include "ModelManager/Character.h"
#include "network/commands/Replies.h"
#include "network/protocol/NoticeMessages.h"

RewardNoticeManager* RewardNoticeManager::Instance()
{
    static RewardNoticeManager manager;
    return &manager;
}

void RewardNoticeManager::parseZQCMD_SC_REWARD_NOTICE(const CProto::ZQCMD_SC_REWARD_NOTICESC& push)
{
    m_entries.assign(push.notices.begin(), push.notices.begin() + std::min<size_t>(push.notices.size(), kMostEntries));
    // A push without entries leaves the flag as it was.
    m_due = m_due || !m_entries.empty();
}

void RewardNoticeManager::ReleaseData()
{
    m_entries.clear();
    m_due = false;
}

namespace {

class RewardNoticeView : public Screen {
public:
    // If a guide, a link or the way to another screen closes the notice before the player has seen it, it opens again
    // at home.
    ~RewardNoticeView() override
    {
        if (!m_seen)
            RewardNoticeManager::Instance()->showLater();
    }
    bool init() override
    {
        if (!loadScene("publish/Common/UI/gift_huiliu.ccbi"))
            return false;
        bind({ { "confirm_btn", &Screen::close }, { "closebtn", &Screen::close } });
        showOrHide(*scene(), "myname", Character::Instance()->getName());
        // The number goes up with each entry, even if the layout has no such holder. Entries
        // beyond the last holder are left out.
        for (int number = 1; auto& entry : RewardNoticeManager::Instance()->getRewardNoticeData())
            if (auto holder = engine::format("rewardnode%d", number++); scene()->hasMember(holder))
                initRewardItem(place(holder, "publish/Common/UI/gongce_list .ccbi"), entry);
        scheduleUpdate();
        return true;
    }
    // Once true, it stays true, even if another view covers the notice later.
    void update(float) override { m_seen = m_seen || CGame::Instance()->TopView() == this; }

private:
    static void initRewardItem(ZQCCBNode& file, const CProto::RewardNotice& entry)
    {
        file.setVisible(entry.kind > 0);
        // Only kinds from 1 to kIconGold get past this line, which must come before the cast to
        // the enum.
        if (entry.kind <= 0 || entry.kind > kIconGold)
            return;
        const Thing thing { _eIconTypeIndex(entry.kind), int(entry.id) };
        const auto content = thing.find();
        if (content)
            showThingPicture(file, "itemicon", content->icon);
        // For an amount, the number takes the place of the name, so "numnode" is hidden below.
        showThingName(file, "itemname", thing.isAmount() ? std::to_string(entry.count) : content ? content->name : "");
        file.setChildVisible("flagnode", false);
        file.setChildVisible("yuan", thing.kind == kIconSoul);
        file.setChildVisible("numnode", !thing.isAmount() && entry.count > 0);
        showThingCount(file, "num", entry.count);
    }

    bool m_seen = false;
};

}

void addRewardNotice()
{
    ViewRegistry::add<RewardNoticeView>(kRewardNoticeView);
    onReply(&RewardNoticeManager::parseZQCMD_SC_REWARD_NOTICE);
}
