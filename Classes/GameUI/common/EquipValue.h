#pragma once

#include <string>

namespace equip {
class equipinfo;
}
namespace inventory {
class inventoryitem;
}

// What a piece of equipment adds to its one attribute, in words. All are empty for an attribute that has no name.
//
//     scene()->setLableTTF("typenum", EquipValue(kind, solidLevel, grade).line());
class EquipValue {
public:
    explicit EquipValue(const equip::equipinfo& kind, int solidLevel = 0, int grade = 0);

    bool isKnown() const;
    std::string attribute() const; // "Attack"
    std::string gain() const; // "+65"
    std::string line() const; // "Attack +65"

private:
    int m_attribute, m_value;
};

std::string gradeText(int grade); // a grade of refining, followed by the word for it
// The general in the confirmed formation who uses it; empty: none.
std::string wearerText(const inventory::inventoryitem& piece);
std::string skillUserText(int column); // the same for a skill; `column` is its battlearray_index
