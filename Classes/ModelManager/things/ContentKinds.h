#pragma once

#include <cstdint>
#include <functional>
#include <initializer_list>
#include <optional>
#include <string>

// The kinds of things that an icon can show.
enum _eIconTypeIndex : int {
    kIconNothing = 0,
    kIconGeneral = 1,
    kIconSoul = 2, // souls of a general; enough of them summon the general
    kIconItem = 3,
    kIconEquipment = 4,
    kIconSkill = 5,
    kIconOtherItem = 6,
    kIconGift = 7, // a gift for a general
    kIconSilver = 8,
    kIconGold = 9,
    kIconSkillFragment = 13, // the id is the skill's id * 8 + the fragment's index in the skill
    kIconFragment = 14, // a fragment of equipment
    kIconNpc = 16,
    kIconPlayer = 17,
    kIconBuilding = 18, // a building of a league
    kIconPet = 19,
    kIconPetSoul = 20,
    kIconPetSkill = 21,
    // Tables and messages have other numbers for these kinds, which ThingLookup.h converts. Like silver and gold, these
    // kinds need no id.
    kIconChest = 100,
    kIconExperience,
    kIconEnergy,
    kIconSpirit,
    kIconAffection,
};

// The name and the picture of a thing, as players see them.
struct Content {
    std::string name;
    std::string icon; // the path of a picture; for buildings, the name of a sprite frame
    bool isFragment = false;
};

// Functions that look up things of one kind by id, and open their details. Features register their kinds in the
// functions that features.def lists:
//
//     addContentKind({ kIconSkill }, { .find = findSkill, .open = showSkill, .owned = countSkills });
struct ContentKind {
    std::function<std::optional<Content>(int id)> find;
    std::function<void(int id)> open = {};
    // Opens what a link in a text leads to. Only set if that differs from what the icon opens.
    std::function<void(int id)> openLinked = {};
    std::function<int64_t(int id)> owned = {};
};
void addContentKind(std::initializer_list<_eIconTypeIndex> kinds, const ContentKind& kind);
// Returns nothing if there's no such thing, or if its kind isn't registered.
std::optional<Content> findContent(_eIconTypeIndex kind, int id);
void openContent(_eIconTypeIndex kind, int id);
void openLinkedContent(_eIconTypeIndex kind, int id);

// Something that the player can win, buy or pay with. ThingLookup.h converts the types and ids of tables and messages
// to a Thing.
struct Thing {
    enum Mark { kUnmarked, kSoul, kFragment, kPetSoul }; // the sign in the corner of the thing's picture

    _eIconTypeIndex kind = kIconNothing;
    int id = 0;

    std::optional<Content> find() const { return findContent(kind, id); }
    Mark mark() const;
    const char* nameFont() const; // the font for the thing's name in a bitmap label
    // True for silver, gold, experience and the like, where the amount matters more than the name.
    bool isAmount() const;
    // How many the player can spend. Equipment that's worn and skills in the formation don't count.
    int64_t owned() const;
    void open() const; // opens the popup with the thing's details, if there is one

    bool operator==(const Thing&) const = default;
};
