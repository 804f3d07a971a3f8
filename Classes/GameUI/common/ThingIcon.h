#pragma once

#include "Extensions/ZQCCBNode.h"
#include "ModelManager/things/ContentKinds.h"

// What a scene file calls the parts of a thing's icon; null: it has no such part.
struct ThingLayout {
    const char* path;
    const char* picture; // a sprite, or a button that shows the picture
    const char* button = nullptr;
    const char* name = nullptr; // a label of either kind
    const char *count = nullptr, *countBack = nullptr;
    const char *soul = nullptr, *fragment = nullptr, *petSoul = nullptr; // sprites; one may serve for all three
    const char* markBack = nullptr;
    bool shortAmounts = false; // "250k"
};

// A thing in a scene file of its screen's own choice: picture, name, count and mark. A tap opens its detail, and a drag
// that begins on it moves its list.
//
//     if (auto* icon = ThingIcon::create(kGiftIcon, ThingLookup::reward(row.type(), row.id()), row.num()))
//         fillPlaceholder(*scene(), "itemnode1", icon);
class ThingIcon : public ZQCCBNode {
public:
    // A count below 2 isn't shown, and that of an amount replaces the name. Null for an unknown thing.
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

// These are 96 x 96, with up to two lines of name below.
inline constexpr ThingLayout kGiftIcon { "publish/Common/UI/gift_icon.ccbi", "itemicon", "iconbtn", "itemname", "num",
    "num_bg", "yuan", "suipian", "jingpoIcon" };
inline constexpr ThingLayout kStageAwardIcon { "publish/Common/UI/gkxq_actor02.ccbi", "iconbtn", "iconbtn", "name",
    nullptr, nullptr, "yuan", "yuan", "yuan", "yuanbg" };
inline constexpr ThingLayout kMailAttachment { "publish/Common/UI/mail_attach_item.ccbi", "itemicon", nullptr, "name",
    "num", "grpnum", "yuan", "yuan", "yuan", nullptr, true };
inline constexpr ThingLayout kChestContent { "publish/Common/UI/tip_jiangli_list02.ccbi", "iconbtn", "iconbtn", "name",
    "num", "numbg", "yuan", "sui" };

// For screens that fill such members themselves.
std::string frameOf(Thing::Mark mark); // for setSpriteFrame
void showThingPicture(ZQCCBNode& file, const std::string& sprite, const std::string& path); // no wider than 96
void showThingName(ZQCCBNode& file, const std::string& label, const std::string& name); // shrunk to fit
void showThingCount(ZQCCBNode& file, const std::string& label, int64_t count); // shrunk to fit across a picture
