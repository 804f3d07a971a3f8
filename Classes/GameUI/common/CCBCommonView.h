#pragma once

#include "Framework/Screen.h"

namespace engine {
class BitmapLabel;
class Button;
class Label;
class Sprite;
}

// A screen that plays its opening, the "Default Timeline", by itself, and has functions that find and set a member in
// one call.
class CCBCommonView : public Screen {
public:
    bool initCCBRoot(const std::string& path); // in place of `loadScene`

    // These look in the given file, or else in the view's own. Null after a flaw.
    template <class T = engine::Node>
    T* getNode(const std::string& name, const SceneFileNode* file = nullptr) const
    {
        return (file ? file : scene())->member<T>(name);
    }
    engine::Label* getLabel(
        const std::string& name, const DisplayText& text, const SceneFileNode* file = nullptr) const;
    engine::BitmapLabel* getLabelBM(
        const std::string& name, const DisplayText& text, const SceneFileNode* file = nullptr) const;
    // The picture is the name of a frame or a path. A missing one leaves the sprite as it was.
    engine::Sprite* getSprite(
        const std::string& name, const std::string& picture, const SceneFileNode* file = nullptr) const;
    static void setButtonTex(engine::Button* button, const std::string& picture); // in all states
    static void playAnim(const engine::Node* nestedFile, const std::string& timeline);

    void backToFrom(); // returns to where the player came from to cultivate a general
};
