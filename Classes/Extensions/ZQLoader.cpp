#include "Extensions/ZQLoader.h"

#include "engine/scene/scene_reader.h"

using namespace engine;

#define LOADER(className, makeLoader) std::shared_ptr<NodeLoader> makeLoader();
#include "Extensions/loaders.def"
#undef LOADER

static const NodeLoaders& allLoaders()
{
    static const NodeLoaders all = [] {
        auto loaders = NodeLoaders::standard();
#define LOADER(className, makeLoader) loaders.add(className, makeLoader());
#include "Extensions/loaders.def"
#undef LOADER
        return loaders;
    }();
    return all;
}

Node* ZQLoader::loadFromCCBReader(
    const std::string& path, Object* owner, MemberAssigner* assigner, LoadListener* listener)
{
    return SceneReader(allLoaders(), assigner, listener).read(path, owner);
}
