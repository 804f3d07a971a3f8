/*
 * Each init function picks a kind of award and hands it to one of two helpers: gain() for points
 * and money, whose names and pictures are fixed here, or thing() for contents that are looked up
 * by id. The helper also sets textMode, by which text() later composes the line. Fields that an
 * init function doesn't set keep their old values, and a failed one may have changed some already,
 * so start from a fresh item and use it only after true.
 */
#include "GameUI/common/AwardItem.h"

#include "Base/TextIds.h"
#include "Framework/ZQTipManager.h"
#include "network/protocol/TipMessages.h"

#include <cstdlib>

using CProto::eAwardType;
using engine::format;

// Returns true in every case, so that callers can return it directly or chain it with a condition.
// Without a picture, the icon stays as it was.
bool AwardItem::gain(eAwardType type, int text, int n, const char* picture)
{
    kind = type;
    name = StringManager::GetString(text);
    count = n;
    textMode = kNameAndChange;
    if (picture)
        icon = format("publish/Equip/jiangli_icon/%s.png", picture);
    return true;
}

bool AwardItem::thing(eAwardType type, _eIconTypeIndex content, int id, int n, const std::string& ending)
{
    kind = type;
    auto found = findContent(content, id);
    if (!found)
        return false;
    // The number becomes part of the name here, as in "Sword x 3", so changing `count` later
    // doesn't change the text. The ending goes between the name and the number.
    name = format("%s%s x %d", found->name, ending, n);
    icon = found->icon;
    count = n;
    textMode = kName;
    if (found->isFragment)
        mark = kFragmentMark;
    return true;
}

bool AwardItem::initExpParam(int n)
{
    return gain(eAwardType::experience, kTextExperience, n, "icon_big_jingyan");
}

bool AwardItem::initMoneyParam(int type, int n)
{
    if (type == 1)
        return gain(eAwardType::money, kTextSilver, n, "icon_yingliang");
    return type == 2 && gain(eAwardType::money, kTextGold, n, "icon_big_yuanbao");
}

bool AwardItem::initJingParam(int n)
{
    return gain(eAwardType::jing, kTextEnergy, n, "icon_big_jing");
}

bool AwardItem::initShenParam(int n)
{
    return gain(eAwardType::shen, kTextSpiritPoints, n, "icon_big_shen");
}

bool AwardItem::initAdmireParam(int n)
{
    // Only affection sets a sound: 0 and losses take the first one, gains from 1 on the second.
    sound = n < 1 ? "haogandujiangdi" : "haogandutisheng";
    return gain(eAwardType::affection, kTextAffection, n, "icon_big_love");
}

bool AwardItem::initXianMengParam(eAwardType type, int n)
{
    return (type == eAwardType::league && gain(type, kTextContribution, n, nullptr))
        || (type == eAwardType::otherLeague && gain(type, kTextProsperity, n, nullptr));
}

bool AwardItem::initItemParam(int id, int n)
{
    return thing(eAwardType::item, kIconItem, id, n);
}

bool AwardItem::initEquipParam(int id, int n)
{
    return thing(eAwardType::item, kIconEquipment, id, n);
}

bool AwardItem::initSoulParam(int id, int n)
{
    if (!thing(eAwardType::generalSoul, kIconGeneral, id, n, StringManager::GetString(kTextSouls)))
        return false;
    // Set after thing(), which may have put the fragment mark there.
    mark = kSoulMark;
    return true;
}

bool AwardItem::initSkillParam(int id, int n)
{
    return thing(eAwardType::skill, kIconSkill, id, n);
}

bool AwardItem::initSkillFragParam(int id, int n)
{
    // The shift comes before the mask: 8005 gives skill 1000, and the lowest three bits hold 5.
    int skill = id >> 3 & 0xffff; // the other bits of `id` say which fragment of the skill it is
    if (!thing(eAwardType::skillFragment, kIconSkill, skill, n)) {
        ZQTipManager::Instance()->ShowCenterTip(format("wrong skill id = %d", skill), 3);
        return false;
    }
    // The lookup was for the whole skill, so the mark is set here whatever it found.
    mark = kFragmentMark;
    return true;
}

bool AwardItem::initGeneralParam(int id, int n)
{
    bool known = thing(eAwardType::general, kIconGeneral, id, n);
    // The name already contains `n`, so this changes only the field and not the text.
    count = 1;
    return known;
}

bool AwardItem::initGiftParam(int id, int n)
{
    return thing(eAwardType::affectionGift, kIconGift, id, n);
}

bool AwardItem::initPetParam(int id, int n)
{
    return thing(eAwardType::pet, kIconPet, id, n);
}

std::string AwardItem::text() const
{
    if (name.empty())
        return {};
    switch (textMode) {
    // The sign is written by the format, so -5 reads "- 5". The 64 bits are needed because the
    // lowest int has no positive counterpart.
    case kNameAndChange: return format(count < 0 ? "%s - %d" : "%s + %d", name, std::abs(int64_t(count)));
    case kName: return name;
    // None of the init functions chooses this mode; it applies only if other code sets textMode.
    case kNameAndCount: return count < 0 ? "" : format("%s x %d", name, count);
    default: return {};
    }
}
