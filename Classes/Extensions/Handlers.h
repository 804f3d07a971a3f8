#pragma once

#include "engine/base/callback.h"
#include "engine/ui/control.h"

#include <functional>
#include <string>
#include <typeinfo>

void reportWrongOwner(const engine::Object* owner, const std::type_info& wanted);

// What a screen or a row does on an event: one of its own member functions, a lambda or a plain function. The function
// takes either all arguments of the event or none.
template <class... Args>
class UiAction {
public:
    UiAction() = default;
    template <class T, class... Own>
    UiAction(void (T::*function)(Own...))
        : m_call([function](engine::Object& owner, Args... args) {
            if constexpr (sizeof...(Own) == 0)
                (engine::as<T>(&owner)->*function)();
            else
                (engine::as<T>(&owner)->*function)(args...);
        })
        , m_suits([](engine::Object* owner) {
            if (!engine::as<T>(owner))
                reportWrongOwner(owner, typeid(T));
            return engine::as<T>(owner) != nullptr;
        })
    {
    }
    template <std::invocable<Args...> F>
    UiAction(F function)
        : m_call([function](engine::Object&, Args... args) { function(args...); })
    {
    }
    template <std::invocable F>
    requires(!std::invocable<F, Args...>) UiAction(F function)
        : m_call([function](engine::Object&, Args...) { function(); })
    {
    }

    // Returns a callback that does nothing once the owner is destroyed, so a lambda may capture `this`. If this action
    // is a member function, the owner must be an object of that function's class. Otherwise a flaw is reported.
    engine::Callback<void(Args...)> on(engine::Object* owner) const
    {
        if (!m_call || (m_suits && !m_suits(owner)))
            return {};
        return [call = m_call, weak = engine::WeakRef(owner)](Args... args) {
            if (engine::Ref alive = weak.get())
                call(*alive, args...);
        };
    }

private:
    std::function<void(engine::Object& owner, Args...)> m_call;
    bool (*m_suits)(engine::Object* owner) = nullptr;
};

inline constexpr int kTouchUp = engine::kTouchUpInside | engine::kTouchUpOutside;

// Binds an action to a button of a scene file. Screens pass a table of these to `bind`. The action may take the sender
// and the event.
struct Handler {
    using Press = engine::Callback<void(engine::Object* sender, int event)>;
    using OnPress = UiAction<engine::Object*, int>;

    std::string member;
    OnPress action;
    int events = engine::kTouchUpInside;
};
