#pragma once

#include "engine/scene/node_loader.h"

namespace engine {

// Loaders for the engine's own classes, to derive others from. Their properties are declared in the constructors.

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
struct FileLoader : NodeLoader { // the node gets the file's root as its only child, its size and its timelines
    FileLoader();
};

}
