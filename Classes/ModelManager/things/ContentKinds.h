#pragma once

#include <cstdint>
#include <functional>
#include <initializer_list>
#include <optional>
#include <string>

// What an icon can show.
enum _eIconTypeIndex : int {
    kIconNothing = 0,
    kIconGeneral = 1,
    kIconSoul = 2, // the soul of a general
    kIconItem = 3,
    kIconEquipment = 4,
    kIconSkill = 5,
    kIconOtherItem = 6,
    kIconGift = 7, // a gift for a general
    kIconSilver = 8,
    kIconGold = 9,
    kIconSkillFragment = 13, // the id is the skill's id * 8 + the number of the piece
    kIconFragment = 14, // of equipment
    kIconNpc = 16,
    kIconPlayer = 17,
    kIconBuilding = 18, // of a league
    kIconPet = 19,
    kIconPetSoul = 20,
    kIconPetSkill = 21,
    // No table or message has these numbers, but ThingLookup.h maps to them. Like silver and gold, they need no id.
    kIconChest = 100,
    kIconExperience,
    kIconEnergy,
    kIconSpirit,
    kIconAffection,
};

// A thing from the tables as players see it.
struct Content {
    std::string name;
    std::string icon; // the path of a picture; for buildings the name of a frame
    bool isFragment = false;
};

// How things of a kind are found by their ids, and shown in detail. Features register their kinds in the functions that
// features.def names:
//
//     addContentKind({ kIconSkill }, { .find = findSkill, .open = showSkill, .owned = countSkills });
struct ContentKind {
    std::function<std::optional<Content>(int id)> find;
    std::function<void(int id)> open = {};
    std::function<void(int id)> openLinked = {}; // if a link in a text opens something else than the icon does
    std::function<int64_t(int id)> owned = {};
};
void addContentKind(std::initializer_list<_eIconTypeIndex> kinds, const ContentKind& kind);
std::optional<Content> findContent(_eIconTypeIndex kind, int id); // none: no such thing, or the kind isn't registered
void openContent(_eIconTypeIndex kind, int id);
void openLinkedContent(_eIconTypeIndex kind, int id);

// Something that can be won, bought or paid with. ThingLookup.h converts what tables and messages contain.
struct Thing {
    enum Mark { kUnmarked, kSoul, kFragment, kPetSoul }; // the sign on its picture's corner

    _eIconTypeIndex kind = kIconNothing;
    int id = 0;

    std::optional<Content> find() const { return findContent(kind, id); }
    Mark mark() const;
    const char* nameFont() const; // for a bitmap label
    bool isAmount() const; // silver, gold, experience and the like, whose number says more than their name
    int64_t owned() const; // how many can be spent: worn equipment and skills in the formation don't count
    void open() const; // opens the thing's detail, if it has one

    bool operator==(const Thing&) const = default;
};
