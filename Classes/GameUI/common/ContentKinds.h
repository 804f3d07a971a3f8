#pragma once

#include <functional>
#include <initializer_list>
#include <optional>
#include <string>

// What an icon can show.
enum _eIconTypeIndex : int {
    kIconNothing = 0,
    kIconGeneral = 1,
    kIconSoul = 2, // of a general
    kIconItem = 3,
    kIconEquipment = 4,
    kIconSkill = 5,
    kIconOtherItem = 6,
    kIconGift = 7, // for a general
    kIconSilver = 8,
    kIconGold = 9,
    kIconSkillFragment = 13,
    kIconFragment = 14, // of equipment
    kIconNpc = 16,
    kIconPlayer = 17,
    kIconBuilding = 18, // of a league
    kIconPet = 19,
    kIconPetSoul = 20,
    kIconPetSkill = 21,
};
_eIconTypeIndex iconOfReward(int rewardType); // rewards of tables and messages count in a way of their own

// A thing from the tables as players see it.
struct Content {
    std::string name;
    std::string icon; // the path of a picture; for buildings the name of a frame
    bool isFragment = false;
};

// How things of a kind are found by their ids, and shown in detail. Features add what they keep in the functions that
// features.def names:
//
//     addContentKind({ kIconSkill }, { findSkill, showSkill });
struct ContentKind {
    std::function<std::optional<Content>(int id)> find;
    std::function<void(int id)> open = {};
    std::function<void(int id)> openLinked = {}; // where the link of a text leads elsewhere than the icon
};
void addContentKind(std::initializer_list<_eIconTypeIndex> kinds, const ContentKind& kind);
std::optional<Content> findContent(_eIconTypeIndex kind, int id); // none: no such thing, or nobody keeps that kind
void openContent(_eIconTypeIndex kind, int id);
void openLinkedContent(_eIconTypeIndex kind, int id);
