#pragma once

#include "engine/scene/loaders.h"

// The scene-file loader of a widget that has the same properties as an engine class.
template <class Widget, class EngineLoader>
struct WidgetLoader : EngineLoader {
    engine::Node* createNode() override { return Widget::create(); }
};
