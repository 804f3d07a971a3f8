#include "engine/base/object.h"

#include <vector>

namespace engine {

namespace {
std::vector<Object*>& pool()
{
    static auto* objects = new std::vector<Object*>; // outlives every static object
    return *objects;
}
}

void Object::release()
{
    if (--m_count > 0)
        return;
    m_anchor.drop(); // weak references are null from here on, so also during the destructors
    m_count = 1 << 30; // a destructor may retain and release its own object
    delete this;
}

Object* Object::autorelease()
{
    pool().push_back(this);
    return this;
}

void drainPool()
{
    // Destructors may put more into the pool.
    while (!pool().empty()) {
        auto objects = std::move(pool());
        pool().clear();
        for (auto* object : objects)
            object->release();
    }
}

}
