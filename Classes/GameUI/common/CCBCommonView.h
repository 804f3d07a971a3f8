#pragma once

#include "Base/StringManager.h"
#include "Battle/render/CardCCBNode.h"
#include "Framework/ZQView.h"

namespace engine {
class BitmapLabel;
class Button;
class Label;
class Sprite;
}

// A screen that is one scene file, whose opening plays by itself. What the file lacks is logged and null.
//
//     bool GainView::init()
//     {
//         if (!CCBCommonView::init() || !initCCBRoot("publish/gain/gain.ccbi"))
//             return false;
//         getLabel("name", general.name());
//         return bind({ { "btn_ok", &GainView::onOk, kTouchUp } });
//     }
class CCBCommonView : public ZQView {
public:
    static constexpr int kTouchUp = engine::kTouchUpInside | engine::kTouchUpOutside;

    bool initCCBRoot(const std::string& path);
    bool bind(std::initializer_list<Handler> handlers); // while the view is on stage

    // These look in the given card, or else in the view's own file.
    template <class T = engine::Node>
    T* getNode(const std::string& name, const CardCCBNode* card = nullptr) const
    {
        auto* file = card ? card : m_root;
        auto* found = file ? file->member<T>(name) : nullptr;
        return found ? found : (logMissing(name), nullptr);
    }
    engine::Label* getLabel(const std::string& name, const DisplayText& text, const CardCCBNode* card = nullptr) const;
    engine::BitmapLabel* getLabelBM(
        const std::string& name, const DisplayText& text, const CardCCBNode* card = nullptr) const;
    // The picture is the name of a frame or a path. A missing one leaves the sprite as it was.
    engine::Sprite* getSprite(
        const std::string& name, const std::string& picture, const CardCCBNode* card = nullptr) const;
    static void setButtonTex(engine::Button* button, const std::string& picture); // in all states
    static void playAnim(const engine::Node* nestedFile, const std::string& timeline);

    void backToFrom(); // to where the player came from to cultivate a general

    CardCCBNode* root() const { return m_root; }

private:
    static void logMissing(const std::string& name);

    CardCCBNode* m_root = nullptr; // a child
};
