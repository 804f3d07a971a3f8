/*
 * Provides a shared loader for ZQLabelTTFUnderLine nodes, based on the engine's label loader.
 */
#include "Extensions/ZQUnderline.h"

#include "Extensions/WidgetLoader.h"

std::shared_ptr<engine::NodeLoader> underLineLabelLoader()
{
    return std::make_shared<WidgetLoader<ZQLabelTTFUnderLine, engine::LabelLoader>>();
}
