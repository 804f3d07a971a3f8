#pragma once

#include <string>

namespace equip {
class equipinfo;
}
namespace inventory {
class inventoryitem;
}

// Describes the attribute that a piece of equipment improves. All texts are empty if the attribute has no name.
//
//     scene()->setLableTTF("typenum", EquipValue(kind, solidLevel, grade).line());
class EquipValue {
public:
    explicit EquipValue(const equip::equipinfo& kind, int solidLevel = 0, int grade = 0);

    bool isKnown() const;
    std::string attribute() const; // for example "Attack"
    std::string gain() const; // for example "+65"
    std::string line() const; // for example "Attack +65"

private:
    int m_attribute, m_value;
};

std::string gradeText(int grade); // the grade that the piece has reached by refining, as a number and a word
// Names the general in the saved formation who wears the piece. Empty if there's none.
std::string wearerText(const inventory::inventoryitem& piece);
std::string skillUserText(int column); // names the general who uses a skill; `column` is the skill's battlearray_index
