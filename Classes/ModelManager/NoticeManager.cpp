/*
 * Keeps the state behind the badges: notices, which live only in memory, and first-in flags, which
 * are stored in the player's file with one bit per feature. Setting a notice can also refresh the
 * groups of badges that depend on it. Activity counts from the server are passed on, not kept
 * here. readLocalData has to run before the flags are used, because look-ups and changes are
 * refused while the flag string is empty.
 */
#include "ModelManager/NoticeManager.h"

#include "Model/noticedymic.pb.h"
#include "ModelManager/adventures/ChuangGongManager.h"
#include "ModelManager/ButtonManager.h"
#include "ModelManager/FeatureHooks.h"
#include "ModelManager/FeatureIds.h"
#include "ModelManager/formation/BattleArrayManager.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/ModelParseUtil.h"
#include "ModelManager/UserManager.h"
#include "network/protocol/ActivityMessages.h"

#include <algorithm>

namespace {

// Enough for the flags of features 0 to 71. A longer string from the file is kept and covers more
// features.
constexpr size_t kFirstInBytes = 9;

}

NoticeManager* NoticeManager::Instance()
{
    static NoticeManager manager;
    return &manager;
}

void NoticeManager::setNoticeByType(NOTICE_TYPE type, bool notice)
{
    // Stored before the updates, so that a badge that asks for this notice gets the new value.
    // Types without a case, such as kPractise, are only stored.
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
    auto* formation = BattleArrayManager::Instance();
    auto canPractise = [](int id) { return id >= 0 && GeneralManager::Instance()->canBattleGeneralPractise(id); };
    return std::ranges::any_of(formation->getBattleGeneralIndex(true), canPractise)
        || std::ranges::any_of(formation->getAssistGeneralIndex(true), canPractise);
}

bool NoticeManager::isFunctionFirstIn(int feature) const
{
    // Feature 10, for example, is bit 2 of byte 1. The range check must come first, because it
    // guards the index into the string.
    return feature >= 0 && feature < int(m_firstIn.size()) * 8
        && (m_firstIn[size_t(feature) / 8] >> feature % 8 & 1) != 0;
}

bool NoticeManager::needShowFunctionFirstIn(int feature) const
{
    return ButtonManager::Instance()->isOpened(feature) && isFunctionFirstIn(feature);
}

// Changes the flag only in memory, so that a caller can mark several features and save once.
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
    // Stays empty if the new level opens nothing, or if the level is unchanged and this isn't a
    // level 1 player whose flags were reset. Nothing is saved or updated then.
    std::vector<int> features;
    if (changed)
        features = ButtonManager::Instance()->getLvOpenFuncs(level);
    else if (m_firstInReset && level == 1)
        features = { kAddedFatesFeature, kInnateSkillFeature }; // new players begin with these two marked as new
    for (int feature : features)
        markFirstIn(feature, true);
    if (features.empty())
        return;
    saveLocalData();
    updateBarNotice();
}

static void countBossFights(const CProto::stActivityData& activity)
{
    bool open = activity.openFlag == 1;
    ChuangGongManager::Instance()->setCount(open ? activity.usedCount : 0);
    ChuangGongManager::Instance()->setMaxCount(open ? activity.totalCount : 0);
}

void NoticeManager::parseActivityRemainTime(const CProto::ZQCMD_SC_ACTIVITYS_SYNSC& message)
{
    // These constants are ids of activities: 0 is the tower, 1 the arena, 3 honey, 4 the earth veins, 5 the trial cave,
    // 6 divination, 8 appraisal, 28 the treasure bowl.
    constexpr int kBossChallenge = 37;
    constexpr int kOwnCounts[] = { 0, 1, 3, 4, 5, 6, 8, 28 };
    constexpr int kOnButtonBar[] = { 0, 1, 3, 4, 5, kBossChallenge };
    bool changed = false;
    for (auto& activity : message.activities) {
        auto& counts = featureHooks().activityCounts;
        // The first match wins. A registered handler gets the remaining count, which is never
        // below 0: 5 in total with 7 used gives 0. An id in kOwnCounts without a handler is
        // ignored, and other ids go to otherActivity.
        if (activity.type == kBossChallenge)
            countBossFights(activity);
        else if (auto known = counts.find(activity.type); known != counts.end())
            known->second(activity, std::max(0, activity.totalCount - activity.usedCount));
        else if (std::ranges::find(kOwnCounts, activity.type) == std::end(kOwnCounts))
            featureHooks().otherActivity(activity);
        changed = changed || std::ranges::find(kOnButtonBar, activity.type) != std::end(kOnButtonBar);
    }
    if (changed)
        updateButtonBarNotice();
}

static std::string noticesFile()
{
    return UserManager::Instance()->playerFile("noticedymic_%llu.bin");
}

int NoticeManager::saveLocalData()
{
    noticedymic::noticedymicinfo info;
    info.set_version(1);
    info.set_firstopen(m_firstIn);
    return ModelParseUtil::save_message_to_path(info, noticesFile());
}

int NoticeManager::readLocalData()
{
    clearNotice(); // the old notices belong to the previous player; the server's next messages set the new ones
    noticedymic::noticedymicinfo info;
    int result = ModelParseUtil::read_message_from_path(info, noticesFile(), false);
    m_firstIn = result == 0 ? info.firstopen() : "";
    // A string that is too short is discarded whole, not padded. The cleared flags are saved at
    // once, so after a successful save the next read finds nine bytes and no longer counts as a
    // reset. The result still reports the failed read.
    m_firstInReset = m_firstIn.size() < kFirstInBytes;
    if (m_firstInReset) {
        m_firstIn.assign(kFirstInBytes, '\0');
        saveLocalData();
    }
    return result;
}
