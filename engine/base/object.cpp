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
    m_anchor.drop(); // weak references are null from here on, even during the destructor
    m_count = 1 << 30; // so that the object isn't deleted again if its destructor retains and releases it
    delete this;
}

Object* Object::autorelease()
{
    pool().push_back(this);
    return this;
}

void drainPool()
{
    // Repeated, since destructors may put more objects into the pool.
    while (!pool().empty()) {
        auto objects = std::move(pool());
        pool().clear();
        for (auto* object : objects)
            object->release();
    }
}

}
