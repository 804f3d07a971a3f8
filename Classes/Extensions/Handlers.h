#pragma once

#include "engine/base/callback.h"
#include "engine/ui/control.h"

#include <functional>

// A row of the table that says what the members of a scene file do:
//
//     bind({ { "btn_back", &PetListView::onBack },
//            { "btn_call", &PetListView::onCall },
//            { "btn_hold", &PetListView::onHold, engine::kTouchDown } });
//
// A handler takes nothing, or the sender and the event.
class Handler {
public:
    using Press = engine::Callback<void(engine::Object*, int)>;

    template <class T>
    Handler(const char* memberName, void (T::*function)(engine::Object*, int), int eventBits = engine::kTouchUpInside)
        : member(memberName)
        , events(eventBits)
        , on([function](engine::Object* target) {
            auto* screen = engine::as<T>(target);
            return screen ? Press(screen, function) : Press();
        })
    {
    }
    template <class T>
    Handler(const char* memberName, void (T::*function)(), int eventBits = engine::kTouchUpInside)
        : member(memberName)
        , events(eventBits)
        , on([function](engine::Object* target) {
            engine::WeakRef<T> screen = engine::as<T>(target);
            return Press([screen, function](engine::Object*, int) {
                if (engine::Ref<T> alive = screen.get())
                    (alive.get()->*function)();
            });
        })
    {
    }

    const char* member;
    int events;
    std::function<Press(engine::Object* target)> on;
};
