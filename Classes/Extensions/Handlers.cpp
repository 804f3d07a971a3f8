/*
 * Reports a flaw that names both the class a handler needs and the owner's actual class.
 */
#include "Extensions/Handlers.h"

#include "engine/base/log.h"
#include "engine/base/type_name.h"

using namespace engine;

void reportWrongOwner(const Object* owner, const std::type_info& wanted)
{
    flaw(
        "A handler of %s can't be called on %s", typeName(wanted), owner ? typeName(typeid(*owner)) : "a null pointer");
}
