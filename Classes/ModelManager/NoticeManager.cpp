#include "ModelManager/NoticeManager.h"

#include "engine/base/log.h"
#include "engine/node/node.h"
#include "Extensions/ZQCCBNode.h"
#include "Model/noticedymic.pb.h"
#include "ModelManager/ButtonManager.h"
#include "ModelManager/FeatureAnswers.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/ModelParseUtil.h"
#include "ModelManager/UserManager.h"
#include "network/protocol/ActivityMessages.h"

#include <algorithm>

using engine::Node;
using engine::Point;

void readNoticeManager()
{
    NoticeManager::Instance()->readLocalData();
}

namespace {

constexpr size_t kFirstInBytes = 9;
constexpr int kGiftBadgeTag = 1010; // gift buttons can carry one of their own
constexpr int kAnySlot = -1;

// Features that badges speak of
enum : int {
    kFriends = 4,
    kMail = 6,
    kChat = 9,
    kWards = 14,
    kCompose = 15,
    kGallery = 22,
    kFates = 26,
    kMysticShop = 42,
    kAffection = 44,
    kArtifice = 45,
    kSkillButton = 52,
};

bool open(int feature)
{
    return ButtonManager::Instance()->isOpened(feature);
}
bool isNew(int feature)
{
    return NoticeManager::Instance()->needShowFunctionFirstIn(feature);
}
bool notice(NOTICE_TYPE type)
{
    return NoticeManager::Instance()->getNoticeByType(type);
}
bool leagueNews()
{
    auto& news = answers().leagueNews;
    return news(LeagueNews::Applicants) || news(LeagueNews::God) || news(LeagueNews::Tree) || news(LeagueNews::Trial);
}

// A place that can carry a badge, and when it does. A place without a row never does.
struct Badge {
    BadgeGroup group;
    int slot;
    bool (*shown)(int slot);
    TAG_TYPE kind = kRedDot;
    Point place = {};
    bool marksList = false; // of the home screen: its marker tells of this one while the list is closed
};
using enum BadgeGroup;
const Badge kBadges[] = {
    // The home screen's drop-down list. Slot 0 is its marker, which the screen switches.
    { Bar, 0, nullptr, kBarBadge },
    { Bar, 2, [](int) { return open(kChat) && answers().privateChat(); }, kRedDot, {}, true },
    { Bar, 3, [](int) { return open(kFriends) && answers().friendNews(); }, kRedDot, {}, true },
    { Bar, 4, [](int) { return open(kMail) && answers().newMail(); }, kRedDot, {}, true },
    { Bar, 6, [](int) { return isNew(kWards); }, kNewBadge, {}, true },
    { Bar, 7, [](int) { return isNew(kCompose); }, kNewBadge, {}, true },
    { Bar, 8, [](int) { return isNew(kMysticShop); }, kNewBadge },
    { Bar, 9, [](int) { return leagueNews(); } },

    { ButtonBar, 1, [](int) { return answers().betterEquipment(); } },
    { ButtonBar, 3, [](int) { return notice(kComposeItem) || notice(kNewItem); } },
    { ButtonBar, 4, [](int) { return answers().adventureNews(); } },
    { ButtonBar, 5, [](int) { return answers().freeCardDraw(); } },

    { Home, 0,
        [](int) {
            return open(kAffection)
                && (NoticeManager::Instance()->isFunctionFirstIn(kAffection) || answers().affectionNews());
        } },
    { Home, 2,
        [](int) { return notice(kSummonGeneral) || (open(kGallery) && notice(kGalleryAward)) || notice(kPractise); } },
    { Home, 3, [](int) { return isNew(kArtifice); } },
    { Home, 4, [](int) { return leagueNews(); } },
    { Home, 5, [](int) { return answers().commonGift(); } },
    { Home, 7, [](int) { return answers().activityNews(); } },
    { Home, 8, [](int) { return answers().rechargeGift(); } },

    { Bag, 1, [](int) { return notice(kComposeItem) || notice(kNewItem); }, kNumberBadge, { 130, 50 } },

    { Generals, 1, [](int) { return answers().ownGeneralsListed() && notice(kSummonGeneral); }, kRedDot, { 130, 50 } },
    { Generals, 2, [](int) { return answers().ownGeneralsListed() && open(kGallery) && notice(kGalleryAward); },
        kRedDot, { 130, 50 } },

    { Artifice, 1, [](int) { return isNew(kMysticShop); }, kNumberBadge, { 50, 30 } },

    { Gift, kAnySlot, [](int kind) { return answers().giftOfKind(kind); }, kRedDot, { 110, 100 } },

    { League, 0, [](int) { return answers().leagueNews(LeagueNews::Applicants); }, kRedDot, { 30, 30 } },
    { League, 1, [](int) { return answers().leagueNews(LeagueNews::Applicants); }, kRedDot, { 50, 20 } },
    { League, 2, [](int) { return answers().leagueNews(LeagueNews::God); }, kRedDot, { 100, 85 } },
    { League, 3, [](int) { return answers().leagueNews(LeagueNews::Tree); }, kRedDot, { -60, 104 } },
    { League, 4, [](int) { return answers().leagueNews(LeagueNews::Trial); }, kRedDot, { 67, 45 } },
};

const Badge* badgeOf(BadgeGroup group, int slot)
{
    return firstWhere(
        kBadges, [=](auto& badge) { return badge.group == group && (badge.slot == slot || badge.slot == kAnySlot); });
}

}

NoticeManager* NoticeManager::Instance()
{
    static NoticeManager manager;
    return &manager;
}

Node* NoticeManager::createTagByType(TAG_TYPE type)
{
    static const char* const files[] = { "publish/Common/UI/icon_numbg.ccbi",
        "publish/Common/Particles/texiao_yingdao03.ccbi", "publish/Common/Particles/texiao_yingdao04.ccbi",
        "publish/Home/UI/home_ui_02.ccbi", "publish/Common/UI/radtip.ccbi",
        "publish/Common/Particles/tip_dian_round.ccbi", "publish/Common/UI/icon_new.ccbi",
        "publish/Home/UI/home_ui_xintj.ccbi" };
    auto* badge = ZQCCBNode::create(files[type]);
    if (!badge)
        return nullptr;
    badge->setTag(type);
    if (type == kNumberBadge) {
        badge->setVisible(false);
        badge->setChildVisible("jiaobiao_num", false);
    }
    return badge;
}

void NoticeManager::attach(BadgeGroup group, int slot, Node* node)
{
    auto* row = badgeOf(group, slot);
    if (!node || !row || slot < 0 || slot >= int(kSlots))
        return;
    Node* badge = group == Gift ? node->getChildByTag(kGiftBadgeTag) : nullptr;
    if (!badge && (badge = createTagByType(row->kind))) {
        node->addChild(badge, 10);
        badge->setPosition(row->place);
        if (group == Gift)
            badge->setTag(kGiftBadgeTag);
    }
    badges(group)[size_t(slot)] = badge;
}

bool NoticeManager::update(BadgeGroup group)
{
    bool marksList = false;
    for (int slot = 0; slot < int(kSlots); ++slot) {
        Node* badge = badges(group)[size_t(slot)];
        auto* row = badge ? badgeOf(group, slot) : nullptr;
        if (!row || !row->shown)
            continue;
        bool shown = row->shown(slot);
        badge->setVisible(shown);
        marksList = marksList || (shown && row->marksList);
        if (auto* animated = engine::as<ZQCCBNode>(badge); animated && shown && group == ButtonBar)
            animated->runAnimationByName("Default Timeline");
    }
    return marksList;
}

void NoticeManager::updateBarNotice()
{
    answers().markHomeList(update(Bar) && !m_barOpen);
}

void NoticeManager::setBarNoticeVisibleByType(int slot, bool visible)
{
    Node* badge = badges(Bar)[0];
    if (slot != 0 || !badge)
        return;
    badge->setVisible(visible);
    if (visible)
        updateBarNotice();
}

void NoticeManager::setNoticeByType(NOTICE_TYPE type, bool notice)
{
    m_notices[type] = notice;
    switch (type) {
    case kNewGeneral:
    case kSummonGeneral:
    case kGalleryAward:
        updateHomeNotice();
        updateGenNotice();
        break;
    case kComposeItem:
    case kNewItem:
        updateButtonBarNotice();
        updateBagNotice();
        break;
    case kSpareSkills: updateBarNotice(); break;
    default: break;
    }
}

void NoticeManager::updateBattleGenCanPractise()
{
    setNoticeByType(kPractise, isAnyBattleGenCanPractise());
}

bool NoticeManager::isAnyBattleGenCanPractise() const
{
    return std::ranges::any_of(
        answers().formationGenerals(), [](int general) { return general >= 0 && answers().canPractise(general); });
}

bool NoticeManager::isFunctionFirstIn(int feature) const
{
    return feature >= 0 && feature < int(m_firstIn.size()) * 8
        && (m_firstIn[size_t(feature) / 8] >> feature % 8 & 1) != 0;
}

bool NoticeManager::needShowFunctionFirstIn(int feature) const
{
    return open(feature) && isFunctionFirstIn(feature);
}

bool NoticeManager::markFirstIn(int feature, bool first)
{
    if (feature < 0 || feature >= int(m_firstIn.size()) * 8)
        return false;
    char bit = char(1 << feature % 8);
    auto& byte = m_firstIn[size_t(feature) / 8];
    byte = char(first ? byte | bit : byte & ~bit);
    return true;
}

bool NoticeManager::changeFirstIn(int feature, bool first)
{
    bool known = markFirstIn(feature, first);
    if (known)
        saveLocalData();
    return known;
}

void NoticeManager::chechClearFunctionFirstIn(int feature)
{
    if (needShowFunctionFirstIn(feature))
        clearFunctionFirstInFlag(feature);
}

void NoticeManager::setFirstInFlagByLv(int level, bool changed)
{
    std::vector<int> features;
    if (changed)
        features = ButtonManager::Instance()->getLvOpenFuncs(level);
    else if (m_firstInReset && level == 1)
        features = { kFates, kSkillButton }; // a new player
    for (int feature : features)
        markFirstIn(feature, true);
    if (!features.empty())
        saveLocalData();
}

void NoticeManager::parseActivityRemainTime(const CProto::ZQCMD_SC_ACTIVITYS_SYNSC& message)
{
    // 0 tower, 1 arena, 3 brewing, 4 earth veins, 5 trial cave, 6 divination, 8 appraisal, 28 treasure bowl,
    // 37 bosses
    constexpr int kOwnCounts[] = { 0, 1, 3, 4, 5, 6, 8, 28, 37 };
    constexpr int kOnButtonBar[] = { 0, 1, 3, 4, 5, 37 };
    bool changed = false;
    for (auto& activity : message.activities) {
        auto& counts = answers().activityCounts;
        if (auto known = counts.find(activity.type); known != counts.end())
            known->second(activity, std::max(0, activity.totalCount - activity.usedCount));
        else if (std::ranges::find(kOwnCounts, activity.type) == std::end(kOwnCounts))
            answers().otherActivity(activity);
        changed = changed || std::ranges::find(kOnButtonBar, activity.type) != std::end(kOnButtonBar);
    }
    if (changed)
        updateButtonBarNotice();
}

static std::string file()
{
    return UserManager::Instance()->playerFile("noticedymic_%llu.bin");
}

int NoticeManager::saveLocalData()
{
    noticedymic::noticedymicinfo info;
    info.set_version(1);
    info.set_firstopen(m_firstIn);
    return ModelParseUtil::save_message_to_path(info, file());
}

int NoticeManager::readLocalData()
{
    noticedymic::noticedymicinfo info;
    int result = ModelParseUtil::read_message_from_path(info, file(), false);
    m_firstIn = result == 0 ? info.firstopen() : "";
    m_firstInReset = m_firstIn.size() < kFirstInBytes;
    if (m_firstInReset) {
        m_firstIn.assign(kFirstInBytes, '\0');
        saveLocalData();
    }
    return result;
}
