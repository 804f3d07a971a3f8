#pragma once
#include "GeneralRecords.h"

// Messages for calling, raising and releasing pets. Each pet that the player owns has a grid id, but most requests
// carry only its low 16 bits. To call a pet, the player needs enough of its souls. Souls are also food for other pets.
namespace CProto {

enum PetStatusCode : uint8_t { petIdle, petFighting, petGuarding };

struct stSkillData {
    int32_t id = 0; // negative: an empty slot
    uint8_t level = 0;
    uint32_t exp = 0;
    stSkillLevelData next;
    stSkillLevelData current;

    void fields(auto& c) { c(id, level, exp, next, current); }
};

struct PetGrid {
    uint32_t grid_id = 0;
    int32_t pet_id = 0; // negative: the pet is gone
    PetStatusCode state = petIdle;
    int16_t level = 0;
    uint32_t exp = 0; // total experience since level 1
    Array<uint32_t, 5> attributes; // health, attack, defence, spirit, speed
    uint32_t growth = 0;
    uint32_t stage = 0; // how many times the pet has evolved
    stSkillData default_skill;
    Array<stSkillData, 8> skills;

    void fields(auto& c) { c(grid_id, pet_id, state, level, exp, attributes, growth, stage, default_skill, skills); }
};

struct PetSoul {
    uint32_t pet_id = 0;
    int32_t count = 0; // 0 and below: the player has none left

    void fields(auto& c) { c(pet_id, count); }
};

// Something that the player gets back for releasing a pet.
struct stPetRebornRetItemInfo {
    uint16_t kind = 0; // 2 an item, 16 souls of a pet
    uint32_t id = 0;
    uint32_t count = 0;

    void fields(auto& c) { c(kind, id, count); }
};

struct stPetLvlupSoulInfo {
    uint32_t pet_id = 0;
    uint32_t count = 0;

    void fields(auto& c) { c(pet_id, count); }
};

struct stPetSkillCost {
    uint8_t kind = 0; // 0 a skill, 1 an item
    uint32_t index = 0; // index in the skill list, or number of the item's place in the bag

    void fields(auto& c) { c(kind, index); }
};

// Pets and souls that the message doesn't list stay as they are.
struct ZQCMD_SC_PET_LISTSC : Body<621, ZQCMD_SC_PET_LISTSC> {
    List<PetGrid, uint8_t, 128> pets;
    List<PetSoul, uint8_t, 128> souls;

    void fields(auto& c) { c(pets, souls); }
};

struct ChosenPet {
    int16_t grid_id = 0;

    void fields(auto& c) { c(grid_id); }
};

struct PetResult {
    uint32_t result = 0;

    void fields(auto& c) { c(result); }
};

struct PetResultMessage {
    uint32_t result = 0;
    proto_string<> message;

    void fields(auto& c) { c(result, message); }
};

struct ZQCMD_CSC_PET_CALLCS : Body<622, ZQCMD_CSC_PET_CALLCS> {
    uint32_t pet_id = 0;

    void fields(auto& c) { c(pet_id); }
};

struct ZQCMD_CSC_PET_CALLSC : Body<622, ZQCMD_CSC_PET_CALLSC>, PetResultMessage { };

// Requests the data of another player's pet.
struct ZQCMD_CSC_PET_INFOCS : Body<623, ZQCMD_CSC_PET_INFOCS> {
    uint64_t guid = 0;
    uint32_t pet = 0;

    void fields(auto& c) { c(guid, pet); }
};

struct ZQCMD_CSC_PET_INFOSC : Body<623, ZQCMD_CSC_PET_INFOSC> {
    uint32_t result = 0;
    proto_string<> message;
    PetGrid pet;

    void fields(auto& c) { c(result, message, pet); }
};

// Lets a pet evolve to its next stage.
struct ZQCMD_CSC_PET_JINJIECS : Body<624, ZQCMD_CSC_PET_JINJIECS>, ChosenPet { };

struct ZQCMD_CSC_PET_JINJIESC : Body<624, ZQCMD_CSC_PET_JINJIESC> {
    uint16_t result = 0;

    void fields(auto& c) { c(result); }
};

struct ZQCMD_CSC_PET_REBORNCS : Body<625, ZQCMD_CSC_PET_REBORNCS>, ChosenPet { };
struct ZQCMD_CSC_PET_REBORNSC : Body<625, ZQCMD_CSC_PET_REBORNSC>, PetResult { };

struct ZQCMD_CSC_PET_SET_STATECS : Body<626, ZQCMD_CSC_PET_SET_STATECS> {
    int16_t grid_id = 0;
    uint16_t state = petIdle;

    void fields(auto& c) { c(grid_id, state); }
};

struct ZQCMD_CSC_PET_SET_STATESC : Body<626, ZQCMD_CSC_PET_SET_STATESC>, PetResultMessage { };

struct ZQCMD_CS_ASK_PET_SKILL_LEVELUPCS : Body<627, ZQCMD_CS_ASK_PET_SKILL_LEVELUPCS> {
    uint32_t grid_id = 0;
    int32_t skill = 0;
    Array<stPetSkillCost, 5> materials;

    void fields(auto& c) { c(grid_id, skill, materials); }
};

struct ZQCMD_SC_RET_PET_SKILL_LEVELUPSC : Body<628, ZQCMD_SC_RET_PET_SKILL_LEVELUPSC> {
    uint32_t value = 0;
    int8_t result = 0; // 1: the skill gained a level

    void fields(auto& c) { c(value, result); }
};

// Asks what the player would get back for releasing the pet.
struct ZQCMD_CSC_PET_REBORN_QUERYCS : Body<629, ZQCMD_CSC_PET_REBORN_QUERYCS>, ChosenPet { };

struct ZQCMD_CSC_PET_REBORN_QUERYSC : Body<629, ZQCMD_CSC_PET_REBORN_QUERYSC> {
    int16_t grid_id = 0;
    int32_t souls = 0; // how many pet souls the player would get back
    List<stPetRebornRetItemInfo> items;

    void fields(auto& c) { c(grid_id, souls, items); }
};

struct ZQCMD_CSC_PET_LEVELUPCS : Body<630, ZQCMD_CSC_PET_LEVELUPCS> {
    int16_t grid_id = 0;
    Array<stPetLvlupSoulInfo, 5> souls;

    void fields(auto& c) { c(grid_id, souls); }
};

struct ZQCMD_CSC_PET_LEVELUPSC : Body<630, ZQCMD_CSC_PET_LEVELUPSC>, PetResult { };

}
