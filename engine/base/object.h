#pragma once

#include <cstddef>
#include <memory>
#include <type_traits>
#include <utility>

namespace engine {

class Node;

// Lets weak references notice that their object is gone. A copy of an object gets its own anchor.
class WeakAnchor {
public:
    WeakAnchor() = default;
    WeakAnchor(const WeakAnchor&) { }
    WeakAnchor& operator=(const WeakAnchor&) { return *this; }
    ~WeakAnchor() { drop(); }

    std::shared_ptr<bool> alive() const
    {
        if (!m_alive)
            m_alive = std::make_shared<bool>(true);
        return m_alive;
    }
    void drop()
    {
        if (m_alive)
            *m_alive = false;
        m_alive.reset();
    }

private:
    mutable std::shared_ptr<bool> m_alive;
};

// Base of everything that is reference-counted. Main thread only.
//
// Every object is made by a `static T* create(...)`, which constructs it with all members initialised, autoreleases it
// and calls `init(...)`. A failed `init` gives null. No other code uses `new`.
class Object {
public:
    Object() = default;
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;
    virtual ~Object() = default;

    void retain() { ++m_count; }
    void release();
    Object* autorelease(); // released when the frame ends
    int retainCount() const { return m_count; }

    // Returns this object if it's a node, else null. Callbacks need this, because they keep their targets alive, except
    // for nodes.
    virtual Node* asNode() { return nullptr; }

    const WeakAnchor& weakAnchor() const { return m_anchor; }

private:
    int m_count = 1;
    WeakAnchor m_anchor;
};

// Base class of delegate interfaces. The object that calls a delegate doesn't own it, and skips the call if the
// delegate was destroyed.
class Delegate {
public:
    virtual ~Delegate() = default;
    const WeakAnchor& weakAnchor() const { return m_anchor; }

private:
    WeakAnchor m_anchor;
};

// Empties the pool of autoreleased objects; the director calls it at the end of each frame.
void drainPool();

// Owns one reference to an object.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) { }
    Ref(T* object)
        : m_object(object)
    {
        if (m_object)
            m_object->retain();
    }
    Ref(const Ref& other)
        : Ref(other.m_object)
    {
    }
    template <class U>
    requires std::is_convertible_v<U*, T*> Ref(const Ref<U>& other)
        : Ref(other.get())
    {
    }
    Ref(Ref&& other) noexcept
        : m_object(std::exchange(other.m_object, nullptr))
    {
    }
    ~Ref() { reset(); }
    Ref& operator=(Ref other) noexcept
    {
        std::swap(m_object, other.m_object);
        return *this;
    }
    void reset()
    {
        if (auto* object = std::exchange(m_object, nullptr))
            object->release();
    }

    T* get() const { return m_object; }
    T* operator->() const { return m_object; }
    T& operator*() const { return *m_object; }
    operator T*() const { return m_object; }

private:
    T* m_object = nullptr;
};

// A reference that becomes null when its object is destroyed. The object's class must be derived from Object or
// Delegate.
template <class T>
class WeakRef {
public:
    WeakRef() = default;
    WeakRef(std::nullptr_t) { }
    WeakRef(T* thing)
        : m_thing(thing)
    {
        if (!thing)
            return;
        if constexpr (std::is_base_of_v<Object, T>)
            m_alive = thing->Object::weakAnchor().alive();
        else
            m_alive = thing->Delegate::weakAnchor().alive();
    }
    template <class U>
    requires std::is_convertible_v<U*, T*> WeakRef(const Ref<U>& owner)
        : WeakRef(static_cast<T*>(owner.get()))
    {
    }

    T* get() const { return m_alive && *m_alive ? m_thing : nullptr; }
    T* operator->() const { return get(); }
    operator T*() const { return get(); }

private:
    T* m_thing = nullptr;
    std::shared_ptr<bool> m_alive;
};

// Checked cast: null for null and for an object of another class.
template <class T, class From>
T* as(From* object)
{
    return dynamic_cast<T*>(object);
}
template <class T, class From>
T* as(const Ref<From>& object)
{
    return dynamic_cast<T*>(object.get());
}

// Constructs, autoreleases and initialises an object, as every `create` does.
template <class T, class... Args>
T* make(Args&&... args)
{
    T* object = new T;
    object->autorelease();
    return object->init(std::forward<Args>(args)...) ? object : nullptr;
}

}
