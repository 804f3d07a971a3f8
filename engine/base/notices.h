#pragma once

#include "engine/base/callback.h"

#include <string>

namespace engine {

// Named notices to whoever listens. A pair of callback and name is kept once.
namespace Notices {
void add(const Callback<void(Object*)>& callback, const std::string& name);
void remove(const Callback<void(Object*)>& callback, const std::string& name);
void post(const std::string& name, Object* object = nullptr);
}

}
