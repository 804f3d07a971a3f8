#pragma once

#include "engine/scene/node_loader.h"

namespace engine {

// Loaders for the engine's own classes. The game derives its own loaders from them. The constructors declare the
// properties.

struct LayerLoader : NodeLoader {
    Node* createNode() override;
};
struct ColorLayerLoader : NodeLoader {
    Node* createNode() override;
};
struct SpriteLoader : NodeLoader {
    SpriteLoader();
    Node* createNode() override;
};
struct NineSliceLoader : NodeLoader {
    NineSliceLoader();
    Node* createNode() override;
};
struct LabelLoader : NodeLoader {
    LabelLoader();
    Node* createNode() override;
};
struct BitmapLabelLoader : NodeLoader {
    BitmapLabelLoader();
    Node* createNode() override;
};
struct ButtonLoader : NodeLoader {
    ButtonLoader();
    Node* createNode() override;
};
struct ScrollViewLoader : NodeLoader {
    ScrollViewLoader();
    Node* createNode() override;
};
struct ParticlesLoader : NodeLoader { // properties: those of Particles::Config, and positionType
    ParticlesLoader();
    Node* createNode() override;
};
// Nests a scene file. The file's root becomes the node's only child, and the node takes over its size and timelines.
struct FileLoader : NodeLoader {
    FileLoader();
};

}
