#pragma once

#include <string>
#include <string_view>

// Steps refer to the game's texts and screens by names: Cancel is the text kTextCancel, and Pets is the screen
// kPetsView.
namespace walk {

int textNamed(std::string_view name); // returns the text's id; -1: there is no such text
int viewNamed(std::string_view name);
std::string nameOfView(unsigned view); // "view 5" if the view has no name

}
