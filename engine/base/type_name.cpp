/*
 * Demangles a type's name and cuts off its scopes.
 */
#include "engine/base/type_name.h"

#include <cstdlib>
#include <cxxabi.h>
#include <memory>

namespace engine {

std::string typeName(const std::type_info& type)
{
    std::unique_ptr<char, decltype(&std::free)> plain(
        abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr), std::free);
    std::string name = plain ? plain.get() : type.name();
    // Searches backwards from the first `<`, so scopes inside template arguments don't count.
    auto lastScope = name.rfind("::", name.find('<'));
    return lastScope == name.npos ? name : name.substr(lastScope + 2);
}

}
