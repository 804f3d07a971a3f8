#pragma once

#include "Framework/Screen.h"

namespace engine {
class BitmapLabel;
class Button;
class Label;
class Sprite;
}

// A screen that plays the timeline "Default Timeline" when it opens. Its functions find a node of the scene file by the
// node's name, and set the node's content in the same call.
class CCBCommonView : public Screen {
public:
    bool initCCBRoot(const std::string& path); // call this instead of `loadScene`

    // These functions look for the member in `file`, or in the screen's own scene file if that is null. They return
    // null if the member is missing.
    template <class T = engine::Node>
    T* getNode(const std::string& name, const SceneFileNode* file = nullptr) const
    {
        return (file ? file : scene())->member<T>(name);
    }
    engine::Label* getLabel(
        const std::string& name, const DisplayText& text, const SceneFileNode* file = nullptr) const;
    engine::BitmapLabel* getLabelBM(
        const std::string& name, const DisplayText& text, const SceneFileNode* file = nullptr) const;
    // `picture` is the name of a sprite frame or the path of a file. If there's no such picture, the sprite keeps its
    // old one.
    engine::Sprite* getSprite(
        const std::string& name, const std::string& picture, const SceneFileNode* file = nullptr) const;
    // Sets the picture for all of the button's states.
    static void setButtonTex(engine::Button* button, const std::string& picture);
    static void playAnim(const engine::Node* nestedFile, const std::string& timeline);

    void backToFrom(); // called when a general's cultivation ends; returns to where the player began it
};
