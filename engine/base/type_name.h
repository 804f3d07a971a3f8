#pragma once

#include <string>
#include <typeinfo>

namespace engine {

// A class as people call it, without its namespaces: "Label".
std::string typeName(const std::type_info& type);

}
