#include "engine/base/notices.h"

#include <algorithm>
#include <map>
#include <vector>

namespace engine::Notices {

namespace {
struct Listener {
    Callback<void(Object*)> callback;
    bool removed = false;
};
using Listeners = std::vector<std::shared_ptr<Listener>>;

Listeners& listeners(const std::string& name)
{
    // Never destroyed, since nodes may still remove their callbacks at process exit.
    static auto* all = new std::map<std::string, Listeners>;
    auto& found = (*all)[name];
    std::erase_if(found, [](auto& l) { return !l->callback; }); // removes callbacks whose targets were destroyed
    return found;
}

Listeners::iterator find(Listeners& in, const Callback<void(Object*)>& callback)
{
    return std::find_if(in.begin(), in.end(), [&](auto& l) { return l->callback == callback; });
}
}

void add(const Callback<void(Object*)>& callback, const std::string& name)
{
    auto& all = listeners(name);
    if (callback && find(all, callback) == all.end())
        all.push_back(std::make_shared<Listener>(Listener { callback }));
}

void remove(const Callback<void(Object*)>& callback, const std::string& name)
{
    auto& all = listeners(name);
    auto found = find(all, callback);
    if (found == all.end())
        return;
    // Keeps the callback until it's off the list. Freeing the callback may destroy its target, whose destructor may
    // call `remove` again.
    auto gone = *found;
    gone->removed = true;
    all.erase(found);
}

void post(const std::string& name, Object* object)
{
    Ref<Object> keep(object);
    for (auto& listener : Listeners(listeners(name)))
        if (!listener->removed)
            listener->callback(object);
}

}
