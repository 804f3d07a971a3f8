#pragma once

#include "Extensions/ZQCCBNode.h"
#include "ModelManager/things/ContentKinds.h"

// The scene file of a thing's icon and the names of its members. Null means that the file has no such member.
struct ThingLayout {
    const char* path;
    const char* picture; // a sprite, or a button that has the picture as its background
    const char* button = nullptr;
    const char* name = nullptr; // a Label or a BitmapLabel
    const char *count = nullptr, *countBack = nullptr;
    // The names of the sprites that mark souls, fragments and pets' souls. One sprite can be used for all three.
    const char *soul = nullptr, *fragment = nullptr, *petSoul = nullptr;
    const char* markBack = nullptr;
    bool shortAmounts = false; // whether large amounts are written like "250k"
};

// Shows a thing with its picture, name, count and mark. Each screen can use a scene file of its own. A tap opens the
// thing's details. If the icon is in a list, the player can also scroll by dragging it.
//
//     if (auto* icon = ThingIcon::create(kGiftIcon, ThingLookup::reward(row.type(), row.id()), row.num()))
//         fillPlaceholder(*scene(), "itemnode1", icon);
class ThingIcon : public ZQCCBNode {
public:
    // Counts below 2 are hidden. For silver, gold and the like, the amount replaces the name. Returns null for an
    // unknown thing.
    static ThingIcon* create(const ThingLayout& layout, Thing thing, int64_t count = 1)
    {
        return engine::make<ThingIcon>(layout, thing, count);
    }
    using ZQCCBNode::init;
    bool init(const ThingLayout& layout, Thing thing, int64_t count);

private:
    void showPicture(const char* member, const std::string& path);
    void showMark(const ThingLayout& layout, Thing::Mark mark);
};

// Icons of 96 x 96 points, with a name of up to two lines below.
inline constexpr ThingLayout kGiftIcon { "publish/Common/UI/gift_icon.ccbi", "itemicon", "iconbtn", "itemname", "num",
    "num_bg", "yuan", "suipian", "jingpoIcon" };
inline constexpr ThingLayout kStageAwardIcon { "publish/Common/UI/gkxq_actor02.ccbi", "iconbtn", "iconbtn", "name",
    nullptr, nullptr, "yuan", "yuan", "yuan", "yuanbg" };
inline constexpr ThingLayout kMailAttachment { "publish/Common/UI/mail_attach_item.ccbi", "itemicon", nullptr, "name",
    "num", "grpnum", "yuan", "yuan", "yuan", nullptr, true };
inline constexpr ThingLayout kChestContent { "publish/Common/UI/tip_jiangli_list02.ccbi", "iconbtn", "iconbtn", "name",
    "num", "numbg", "yuan", "sui" };

// These functions are for screens that fill in a thing's picture, name and count themselves.
std::string frameOf(Thing::Mark mark); // returns a name for setSpriteFrame
// Scales the picture so that it's at most 96 points wide.
void showThingPicture(ZQCCBNode& file, const std::string& sprite, const std::string& path);
void showThingName(ZQCCBNode& file, const std::string& label, const std::string& name); // shrinks the name to fit
void showThingCount(ZQCCBNode& file, const std::string& label, int64_t count); // shrinks the count to fit on a picture
