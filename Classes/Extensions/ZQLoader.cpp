#include "Extensions/ZQLoader.h"

#include "engine/scene/scene_reader.h"

using namespace engine;

#define LOADER(className, makeLoader) std::shared_ptr<NodeLoader> makeLoader();
#include "Extensions/loaders.def"
#undef LOADER

const NodeLoaders& ZQLoader::loaders()
{
    static const NodeLoaders all = [] {
        auto known = NodeLoaders::standard();
#define LOADER(className, makeLoader) known.add(className, makeLoader());
#include "Extensions/loaders.def"
#undef LOADER
        return known;
    }();
    return all;
}

Node* ZQLoader::loadFromCCBReader(
    const std::string& path, Object* owner, MemberAssigner* assigner, LoadListener* listener)
{
    return SceneReader(loaders(), assigner, listener).read(path, owner);
}
