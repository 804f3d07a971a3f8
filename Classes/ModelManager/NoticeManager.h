#pragma once

#include "engine/base/object.h"
#include "ModelManager/ModelBaseManager.h"

#include <array>
#include <string>
#include <vector>

namespace CProto {
struct ZQCMD_SC_ACTIVITYS_SYNSC;
}
namespace engine {
class Node;
struct Point;
}

// The screens and lists with nodes that can carry a badge.
enum class BadgeGroup { Bar, ButtonBar, Home, Bag, Generals, Artifice, Gift, League };

enum TAG_TYPE {
    kNumberBadge = 0,
    kSparkBadge = 1,
    kSparkBadge2 = 2,
    kBarBadge = 3,
    kRedDot = 4,
    kRoundSparkBadge = 5,
    kNewBadge = 6,
    kRecommendedBadge = 7,
};

enum NOTICE_TYPE {
    kNewGeneral = 0,
    kSummonGeneral = 1, // the player has enough souls to summon a general
    kComposeItem = 2,
    kSpareSkills = 3,
    kGalleryAward = 4,
    kNewItem = 5,
    kPractise = 6, // a general in the formation can practise
    kNoticeTypes,
};

// Red dots and other badges, which show the player where something new waits. When a screen opens, it registers a
// group of nodes that can carry a badge. It updates this group whenever something may have changed, and clears it when
// the screen closes.
class NoticeManager : public ModelBaseManager {
public:
    static NoticeManager* Instance();

    void setBarNotice(engine::Node* node, int slot) { attach(BadgeGroup::Bar, slot, node); }
    void setButtonBarNotice(engine::Node* node, int slot) { attach(BadgeGroup::ButtonBar, slot, node); }
    void setHomeNotice(engine::Node* node, int slot) { attach(BadgeGroup::Home, slot, node); }
    void setBgNotice(engine::Node* node, int slot) { attach(BadgeGroup::Bag, slot, node); }
    engine::Node* setGenNotice(engine::Node* node, int slot) { return attach(BadgeGroup::Generals, slot, node); }
    void setArtificeNotice(engine::Node* node, int slot) { attach(BadgeGroup::Artifice, slot, node); }
    void setGiftNotice(engine::Node* node, int kind) { attach(BadgeGroup::Gift, kind, node); }
    engine::Node* setXianmengNotice(engine::Node* node, int slot) { return attach(BadgeGroup::League, slot, node); }
    void clearBarNotice() { clear(BadgeGroup::Bar); }
    void clearButtonBarNotice() { clear(BadgeGroup::ButtonBar); }
    void clearHomeNotice() { clear(BadgeGroup::Home); }
    void clearBagNotice() { clear(BadgeGroup::Bag); }
    void clearGenNotice() { clear(BadgeGroup::Generals); }
    void clearArtificeNotice() { clear(BadgeGroup::Artifice); }
    void clearGiftNotice() { clear(BadgeGroup::Gift); }
    void clearXianmengNotice() { clear(BadgeGroup::League); }
    void clearXianmengNotice(int slot) { badges(BadgeGroup::League).at(size_t(slot)) = nullptr; }
    void updateBarNotice();
    void updateButtonBarNotice() { update(BadgeGroup::ButtonBar); }
    void updateHomeNotice() { update(BadgeGroup::Home); }
    void updateBagNotice() { update(BadgeGroup::Bag); }
    void updateGenNotice() { update(BadgeGroup::Generals); }
    void updateArtificeNotice() { update(BadgeGroup::Artifice); }
    void updateGiftNotice() { update(BadgeGroup::Gift); }
    void updateXianmengNotice() { update(BadgeGroup::League); }
    // Creates a badge, but doesn't add it to a screen. Returns null if the badge's scene file is missing.
    static engine::Node* createTagByType(TAG_TYPE type);

    // Called when the home screen's drop-down list opens or closes. A closed list hides its badges, and gets a mark
    // instead.
    void setBarShow(bool open) { m_barOpen = open; }
    void setBarNoticeVisibleByType(int slot, bool visible);

    void setNoticeByType(NOTICE_TYPE type, bool notice); // also updates the badges that depend on it
    bool getNoticeByType(NOTICE_TYPE type) const { return m_notices[type]; }
    void clearNotice() { m_notices = {}; }
    void updateBattleGenCanPractise();
    bool isAnyBattleGenCanPractise() const;
    static bool isPractiseItem(int item) { return item == 4446001; }

    // Features that the player hasn't opened since they became available. Kept in the player's file.
    bool isFunctionFirstIn(int feature) const;
    bool needShowFunctionFirstIn(int feature) const; // whether isFunctionFirstIn is true and the feature is open
    bool setFunctionFirstInFlag(int feature) { return changeFirstIn(feature, true); }
    bool clearFunctionFirstInFlag(int feature) { return changeFirstIn(feature, false); }
    void chechClearFunctionFirstIn(int feature); // called when the player has opened the feature
    void setFirstInFlagByLv(int level, bool changed); // called when the server has sent the player's level

    void parseActivityRemainTime(const CProto::ZQCMD_SC_ACTIVITYS_SYNSC& message);

    int saveLocalData() override;
    int readLocalData() override;
    void ReleaseData() override { m_firstIn.clear(); }

private:
    static constexpr size_t kSlots = 13; // the number of badges in the largest group
    using Badges = std::array<engine::WeakRef<engine::Node>, kSlots>;

    engine::Node* attach(BadgeGroup group, int slot, engine::Node* node); // returns the badge, or null
    void clear(BadgeGroup group) { badges(group) = {}; }
    bool update(BadgeGroup group); // returns true if the home screen's list must show a mark while it's closed
    Badges& badges(BadgeGroup group) { return m_badges[size_t(group)]; }
    bool markFirstIn(int feature, bool first); // returns false if there's no such feature
    bool changeFirstIn(int feature, bool first); // like markFirstIn, but also saves the change

    std::array<Badges, 8> m_badges;
    std::array<bool, kNoticeTypes> m_notices {};
    std::string m_firstIn; // the flags that isFunctionFirstIn returns, one bit per feature
    bool m_firstInReset = false; // true if the player's file of these flags was missing or incomplete
    bool m_barOpen = false;
};
