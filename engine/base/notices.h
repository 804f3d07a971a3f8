#pragma once

#include "engine/base/callback.h"

#include <string>

namespace engine {

// Sends named notices to all callbacks that were added for the name. Adding the same callback twice has no effect.
namespace Notices {
void add(const Callback<void(Object*)>& callback, const std::string& name);
void remove(const Callback<void(Object*)>& callback, const std::string& name);
void post(const std::string& name, Object* object = nullptr);
}

}
