#pragma once

#include <string>
#include <string_view>

// The names of the game's texts and screens in steps: Cancel for kTextCancel, Pets for kPetsView.
namespace walk {

int textNamed(std::string_view name); // returns the text's id; -1: there is no such text
int viewNamed(std::string_view name);
std::string nameOfView(unsigned view); // "view 5" if the view has no name

}
