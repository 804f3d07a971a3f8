#pragma once

#include "Extensions/ZQCCBNode.h"

// For screens, dialogs and rows that are one scene file and what its members do:
//
//     class PetListView : public SceneOwner<ZQView> { ... };
//
//     bool PetListView::init()
//     {
//         return Base::init() && loadScene("publish/pet/pet_list.ccbi")
//             && bind({ { "btn_back", &PetListView::onBack }, { "btn_call", &PetListView::onCall } });
//     }
template <class T>
class SceneOwner : public T {
public:
    // The scene file as a child, with its lower-left corner on this node's.
    bool loadScene(const std::string& path)
    {
        m_scene = ZQCCBNode::create(path);
        if (!m_scene)
            return false;
        auto size = m_scene->getContentSize();
        m_scene->setPosition(size.width / 2, size.height / 2);
        this->addChild(m_scene);
        return true;
    }
    // From entering the stage to leaving it. Members that the file lacks are logged and left out: a screen goes on
    // without them, so this is always true.
    bool bind(std::initializer_list<Handler> handlers)
    {
        m_scene->bind(this, handlers);
        return true;
    }
    ZQCCBNode* scene() const { return m_scene; }

protected:
    using Base = T;

private:
    ZQCCBNode* m_scene = nullptr; // a child
};
