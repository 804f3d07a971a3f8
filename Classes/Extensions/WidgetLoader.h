#pragma once

#include "engine/scene/loaders.h"

// The loader of a widget that has the properties of an engine class.
template <class Widget, class EngineLoader>
struct WidgetLoader : EngineLoader {
    engine::Node* createNode() override { return Widget::create(); }
};
