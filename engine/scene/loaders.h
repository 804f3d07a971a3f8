#pragma once

#include "engine/scene/node_loader.h"

namespace engine {

// The engine's own classes, for loaders that add to them.

struct LayerLoader : NodeLoader {
    Node* createNode() override;
};
struct ColorLayerLoader : NodeLoader {
    Node* createNode() override;
};
struct SpriteLoader : NodeLoader { // displayFrame, flip, blendFunc
    SpriteLoader();
    Node* createNode() override;
    void onSpriteFrame(Node* node, const char* property, SpriteFrame* value) override;
    void onFlip(Node* node, const char* property, bool x, bool y) override;
};
struct NineSliceLoader : NodeLoader { // spriteFrame, insets, preferedSize
    NineSliceLoader();
    Node* createNode() override;
    void onSpriteFrame(Node* node, const char* property, SpriteFrame* value) override;
    void onInsets(Node* node, const char* property, const Insets& value) override;
    void onSize(Node* node, const char* property, Size value) override;
};
struct LabelLoader : NodeLoader { // string, fontName, fontSize, dimensions, horizontalAlignment, verticalAlignment
    LabelLoader();
    Node* createNode() override;
    void onText(Node* node, const char* property, const std::string& value) override;
    void onFont(Node* node, const char* property, const std::string& value) override;
    void onFloat(Node* node, const char* property, float value) override;
    void onSize(Node* node, const char* property, Size value) override;
    void onInteger(Node* node, const char* property, int value) override;
};
struct BitmapLabelLoader : NodeLoader { // string, font
    BitmapLabelLoader();
    Node* createNode() override;
    void onText(Node* node, const char* property, const std::string& value) override;
    void onFont(Node* node, const char* property, const std::string& value) override;
};
// backgroundSpriteFrame|1, title|1, fontName, fontSize, labelAnchorPoint, preferedSize, enabled, swallow, touchPriority
struct ButtonLoader : NodeLoader {
    ButtonLoader();
    Node* createNode() override;
    void onSpriteFrame(Node* node, const char* property, SpriteFrame* value) override;
    void onText(Node* node, const char* property, const std::string& value) override;
    void onFont(Node* node, const char* property, const std::string& value) override;
    void onFloat(Node* node, const char* property, float value) override;
    void onPoint(Node* node, const char* property, Point value) override;
    void onSize(Node* node, const char* property, Size value) override;
    void onCheck(Node* node, const char* property, bool value) override;
    void onInteger(Node* node, const char* property, int value) override;
};
struct ScrollViewLoader : NodeLoader { // viewSize, direction, bounce, clip, container
    ScrollViewLoader();
    Node* createNode() override;
    void onSize(Node* node, const char* property, Size value) override;
    void onInteger(Node* node, const char* property, int value) override;
    void onCheck(Node* node, const char* property, bool value) override;
    void onFile(Node* node, const char* property, Node* value) override;
};
struct ParticlesLoader : NodeLoader { // those of Particles::Config, and positionType
    ParticlesLoader();
    Node* createNode() override;
    void onText(Node* node, const char* property, const std::string& value) override;
    void onInteger(Node* node, const char* property, int value) override;
    void onBlendFunc(Node* node, const char* property, BlendFunc value) override;
    void onNumbers(Node* node, const char* property, const std::array<float, 4>& values) override;
};
struct FileLoader : NodeLoader { // file: the node gets the file's root as its only child, and its size
    FileLoader();
    Node* createNode() override;
    void onFile(Node* node, const char* property, Node* value) override;
};

}
