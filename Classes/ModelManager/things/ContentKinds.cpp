/*
 * Keeps a registry from icon kinds to lookup functions, and answers questions about a Thing
 * through it. addContentKind fills the registry; the other functions find the entry for a kind and
 * call the function they need from it. If the kind isn't registered or lacks that function, the
 * result is empty or zero, or nothing opens.
 */
#include "ModelManager/things/ContentKinds.h"

#include "Framework/CGame.h"
#include "Framework/ViewIds.h"

#include <map>

static std::map<_eIconTypeIndex, ContentKind>& kinds()
{
    // Created on the first call, so kinds can be registered at any point of the program's start.
    static std::map<_eIconTypeIndex, ContentKind> all;
    return all;
}

void addContentKind(std::initializer_list<_eIconTypeIndex> added, const ContentKind& kind)
{
    // Registering a kind again replaces its whole entry, including functions that the new one
    // leaves unset.
    for (auto index : added)
        kinds()[index] = kind;
}

std::optional<Content> findContent(_eIconTypeIndex kind, int id)
{
    auto known = kinds().find(kind);
    return known != kinds().end() && known->second.find ? known->second.find(id) : std::nullopt;
}

void openContent(_eIconTypeIndex kind, int id)
{
    auto known = kinds().find(kind);
    if (known != kinds().end() && known->second.open)
        known->second.open(id);
}

void openLinkedContent(_eIconTypeIndex kind, int id)
{
    auto known = kinds().find(kind);
    if (known != kinds().end() && known->second.openLinked)
        known->second.openLinked(id);
    else
        openContent(kind, id);
}

Thing::Mark Thing::mark() const
{
    // Souls are recognised by kind alone, so they get their mark even if the id is unknown.
    if (kind == kIconSoul || kind == kIconPetSoul)
        return kind == kIconSoul ? kSoul : kPetSoul;
    auto content = find();
    return content && content->isFragment ? kFragment : kUnmarked;
}

const char* Thing::nameFont() const
{
    switch (kind) {
    case kIconGeneral:
    case kIconSoul:
    case kIconPet:
    case kIconPetSoul: return "publish/font/card_name2.fnt";
    case kIconGift: return "publish/font/love_name.fnt";
    case kIconSkill:
    case kIconSkillFragment:
    case kIconPetSkill: return "publish/font/jineng_name.fnt";
    default:
        if (isAmount())
            return "publish/font/jineng_name.fnt";
        return kind == kIconEquipment || mark() == kFragment ? "publish/font/zhuangbei_name.fnt"
                                                             : "publish/font/daoju_name.fnt";
    }
}

bool Thing::isAmount() const
{
    // The range relies on the order of the enum: it covers 101 to 104, and leaves out the chest at
    // 100.
    return kind == kIconSilver || kind == kIconGold || (kind >= kIconExperience && kind <= kIconAffection);
}

int64_t Thing::owned() const
{
    auto known = kinds().find(kind);
    return known != kinds().end() && known->second.owned ? known->second.owned(id) : 0;
}

void Thing::open() const
{
    if (kind == kIconSoul) // a general's souls open the general's details
        openLinkedContent(kind, id);
    else if (kind == kIconOtherItem) // a treasure box; its popup doesn't reveal the contents, so it needs no id
        CGame::Instance()->ShowPopup(kStageBoxView);
    else
        openContent(kind, id);
}
