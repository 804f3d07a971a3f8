#pragma once

#include <string>
#include <typeinfo>

namespace engine {

// A class's readable name, without its namespaces: "Label".
std::string typeName(const std::type_info& type);

}
