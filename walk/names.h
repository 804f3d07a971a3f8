#pragma once

#include <string>
#include <string_view>

// What steps call the game's texts and screens: Cancel for kTextCancel, Pets for kPetsView.
namespace walk {

int textNamed(std::string_view name); // -1: none
int viewNamed(std::string_view name);
std::string nameOfView(unsigned view); // without a name it's "view 5"

}
