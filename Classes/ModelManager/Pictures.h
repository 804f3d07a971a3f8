#pragma once

#include <string>

// Tables name pictures and scene files without folder and extension. These functions give the full paths.
namespace Pictures {

// Pictures of generals, enemies and pets, their faces and their pedestals.
inline std::string card(const std::string& name)
{
    return "publish/Card/" + name + ".png";
}
// The picture of the pedestal under a card of this quality class (1 to 5). Empty for unknown classes.
inline std::string pedestal(int quality, const std::string& variant = "")
{
    static constexpr const char* kSuffixes[] = { "", "_l", "_j", "_z", "_ji" };
    return quality >= 1 && quality <= 5 ? card(std::string("dizuo") + kSuffixes[quality - 1] + variant) : "";
}
constexpr const char* kHeroFace = "publish/Card/t_nanzhujue.png";
constexpr const char* kHeroineFace = "publish/Card/t_nvzhujue.png";

inline std::string skillIcon(const std::string& name) // also for pets' skills
{
    return "publish/Equip/SkillIcon/" + name + ".png";
}

inline std::string equipIcon(const std::string& name) // also for fragments of equipment
{
    return "publish/Equip/EquipIcon/" + name + ".png";
}

inline std::string goodsIcon(const std::string& name)
{
    return "publish/Equip/GoodsIcon/" + name + ".png";
}

inline std::string giftIcon(const std::string& name) // for gifts to generals
{
    return "publish/Equip/GiftIcon/" + name + ".png";
}

inline std::string commonScene(const std::string& name)
{
    return "publish/Common/UI/" + name + ".ccbi";
}

// The word for a quality class (1 to 5) in the names of scene files. Empty for other values.
inline std::string qualityWord(int quality)
{
    static constexpr const char* kWords[] = { "pu", "liang", "jing", "zhen", "ji" };
    return quality >= 1 && quality <= 5 ? kWords[quality - 1] : "";
}

// The scene file with the frame for a card of this quality class. Empty for unknown classes.
inline std::string qualityCard(int quality)
{
    auto word = qualityWord(quality);
    return word.empty() ? "" : commonScene("pinzhi_card_" + word + "2");
}

}
