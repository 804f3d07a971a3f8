#pragma once

#include "engine/base/object.h"

#include <functional>
#include <typeinfo>

namespace engine {

// A function to call later, mostly a member function of a target:
//
//     button->addTarget(Callback(this, &ShopView::onBuy), 32);
//     Callback sell([id](Object*, int) { sellItem(id); });
//
// Two callbacks are equal if they have the same target and function. A callback made from a lambda equals only its
// copies.
//
// A callback doesn't keep a node alive: once the node is destroyed, calling it does nothing. It does keep any other
// reference-counted target alive. If such a target owns the object that holds the callback, neither would ever be
// destroyed, so use `Callback::weak` there or clear the callback by hand.
template <class Signature>
class Callback;

template <class... Args>
class Callback<void(Args...)> {
public:
    Callback() = default;
    Callback(std::nullptr_t) { }
    template <class T, class Base>
    Callback(T* target, void (Base::*function)(Args...))
        : Callback(target, function, true)
    {
    }
    template <class F>
    requires(!std::is_same_v<std::decay_t<F>, Callback> && std::is_invocable_v<F&, Args...>) Callback(F&& function)
        : m_target(std::make_shared<Lambda<std::decay_t<F>>>(std::forward<F>(function)))
    {
    }

    template <class T, class Base>
    static Callback weak(T* target, void (Base::*function)(Args...))
    {
        return Callback(target, function, false);
    }

    // Calls the function unless the target was destroyed. Keeps the target alive until the function returns.
    void operator()(Args... args) const
    {
        if (auto target = m_target)
            target->call(args...);
    }
    // False if there's no function, or if the target was destroyed.
    explicit operator bool() const { return m_target && m_target->alive(); }
    // The target if it's a reference-counted object, else null.
    Object* object() const { return m_target ? m_target->object() : nullptr; }

    friend bool operator==(const Callback& a, const Callback& b)
    {
        return a.m_target == b.m_target || (a.m_target && b.m_target && a.m_target->equals(*b.m_target));
    }

private:
    struct Target {
        virtual ~Target() = default;
        virtual void call(Args... args) = 0;
        virtual bool alive() const { return true; }
        virtual Object* object() const { return nullptr; }
        virtual bool equals(const Target&) const { return false; }
    };

    template <class F>
    struct Lambda final : Target {
        explicit Lambda(F f)
            : function(std::move(f))
        {
        }
        void call(Args... args) override { function(args...); }
        F function;
    };

    template <class Base>
    struct Member final : Target {
        Member(Base* t, void (Base::*f)(Args...), Object* counted, bool own)
            : target(t)
            , function(f)
            , isCounted(counted)
            , weak(counted)
        {
            if (own && counted && !counted->asNode())
                owned = counted;
        }
        void call(Args... args) override
        {
            if (!alive())
                return;
            Ref<Object> keep(object());
            (target->*function)(args...);
        }
        bool alive() const override { return isCounted ? weak.get() != nullptr : target != nullptr; }
        Object* object() const override { return weak.get(); }
        // If a target was destroyed, its callbacks equal no others, since a new object may have the same address.
        bool equals(const Target& other) const override
        {
            auto* same = dynamic_cast<const Member*>(&other);
            return same && same->target == target && same->function == function && alive() && same->alive();
        }

        Base* target;
        void (Base::*function)(Args...);
        bool isCounted;
        WeakRef<Object> weak;
        Ref<Object> owned;
    };

    template <class T, class Base>
    Callback(T* target, void (Base::*function)(Args...), bool own)
    {
        Object* counted = nullptr;
        if constexpr (std::is_base_of_v<Object, T>)
            counted = target;
        m_target = std::make_shared<Member<Base>>(target, function, counted, own);
    }

    std::shared_ptr<Target> m_target;
};

namespace detail {
template <class>
struct CallSignature;
template <class F, class... Args>
struct CallSignature<void (F::*)(Args...) const> {
    using Type = void(Args...);
};
template <class F, class... Args>
struct CallSignature<void (F::*)(Args...)> {
    using Type = void(Args...);
};
}

template <class T, class Base, class... Args>
Callback(T*, void (Base::*)(Args...)) -> Callback<void(Args...)>;
template <class F>
Callback(F) -> Callback<typename detail::CallSignature<decltype(&F::operator())>::Type>;

}
