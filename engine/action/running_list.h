#pragma once

#include <algorithm>
#include <memory>
#include <unordered_map>
#include <vector>

namespace engine {

class Object;

// Something that runs for an owner: a timer or an action.
struct Running {
    const Object* owner = nullptr;
    int started = 0; // the frame in which it was started
    bool removed = false;
};

// Running items in the order in which they started, also indexed by owner. The list may change during a `walk`, which
// skips items that are added or removed meanwhile.
template <class Item>
class RunningList {
public:
    Item& add(Item item)
    {
        auto& added = *m_items.emplace_back(std::make_unique<Item>(std::move(item)));
        m_owners[added.owner].push_back(&added);
        return added;
    }

    void remove(Item& item)
    {
        if (item.removed)
            return;
        item.removed = true;
        auto of = m_owners.find(item.owner);
        std::erase(of->second, &item);
        if (of->second.empty())
            m_owners.erase(of);
        ++m_removed;
        sweep();
    }

    size_t count(const Object* owner) const
    {
        auto of = m_owners.find(owner);
        return of == m_owners.end() ? 0 : of->second.size();
    }

    template <class Match>
    Item* find(const Object* owner, Match match) const
    {
        auto of = m_owners.find(owner);
        if (of == m_owners.end())
            return nullptr;
        auto found = std::ranges::find_if(of->second, [&](Item* item) { return match(*item); });
        return found == of->second.end() ? nullptr : *found;
    }

    Item* first(const Object* owner) const
    {
        return find(owner, [](auto&) { return true; });
    }

    template <class Visit>
    void walk(Visit visit)
    {
        ++m_walks;
        for (size_t i = 0, end = m_items.size(); i < end; ++i)
            if (!m_items[i]->removed)
                visit(*m_items[i]);
        --m_walks;
        sweep();
    }

private:
    // Frees removed items. That's slow, so it only happens when there are many, and never during a walk.
    void sweep()
    {
        if (m_walks > 0 || m_removed * 2 < m_items.size())
            return;
        std::erase_if(m_items, [](auto& item) { return item->removed; });
        m_removed = 0;
    }

    std::vector<std::unique_ptr<Item>> m_items;
    std::unordered_map<const Object*, std::vector<Item*>> m_owners;
    size_t m_removed = 0;
    int m_walks = 0;
};

}
