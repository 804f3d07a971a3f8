#pragma once

#include "engine/base/callback.h"

#include <string>

namespace engine {

// Named notices, sent to all their listeners. Adding the same callback to a name again changes nothing.
namespace Notices {
void add(const Callback<void(Object*)>& callback, const std::string& name);
void remove(const Callback<void(Object*)>& callback, const std::string& name);
void post(const std::string& name, Object* object = nullptr);
}

}
