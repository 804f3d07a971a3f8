/*
 * Builds the picture, name and count of a mail's attachment on top of ThingIcon, with a few
 * differences that apply to mails. Amounts other than gold are returned just as ThingIcon made
 * them.
 */
#include "GameUI/mail/MailAttachItem.h"

#include "engine/text/bitmap_label.h"
#include "GameUI/common/ThingIcon.h"
#include "ModelManager/people/MailInfo.h"
#include "ModelManager/Pictures.h"
#include "ModelManager/things/ThingLookup.h"

using namespace engine;

ZQCCBNode* MailAttachItem::create(const MailAttachment& attachment)
{
    const auto thing = ThingLookup::mail(attachment.kind, int(attachment.id));
    auto& layout = kMailAttachment;
    ZQCCBNode* icon = ThingIcon::create(layout, thing, attachment.count);
    if (icon && thing.isAmount() && thing.kind != kIconGold)
        return icon;
    // Without an icon, the bare layout is loaded so that the number can still be shown. Null is
    // returned only if this fails as well.
    if (!icon && (icon = ZQCCBNode::create(layout.path)))
        icon->setChildVisible(layout.soul, false);
    if (!icon)
        return nullptr;

    if (thing.kind == kIconChest) // mails have their own picture for chests
        showThingPicture(*icon, layout.picture, Pictures::goodsIcon("D_ITEM_4432005"));
    // In mails, the names of gold and of gifts for generals use the same font as items.
    if (auto content = thing.find(); content && (thing.kind == kIconGold || thing.kind == kIconGift)) {
        icon->with<BitmapLabel>(layout.name, [](auto& name) { name.setFontFile(Thing { kIconChest }.nameFont()); });
        showThingName(*icon, layout.name, content->name);
    }
    // The bare layout has no count yet, so it is filled in here for both kinds of node, and its
    // two parts are made visible whatever their state was.
    showThingCount(*icon, layout.count, attachment.count);
    for (auto* part : { layout.count, layout.countBack })
        icon->setChildVisible(part, true);
    return icon;
}
