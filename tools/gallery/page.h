#pragma once

#include "engine/draw/frame.h"
#include "engine/node/layer.h"
#include "engine/scene/scene_reader.h"

#include <map>
#include <string>

// Returns a picture from the gallery's own sheet.
engine::SpriteFrame* galleryFrame(const std::string& name);

// A page of the gallery, made from a scene file. It fills the 640 x 880 points below the tabs. To add a page, write a
// file and add a row to pages.def.
class Page : public engine::Layer, public engine::MemberAssigner {
public:
    static engine::Size size() { return { 640, 880 }; }

    bool load(const std::string& scene, const engine::NodeLoaders& loaders = engine::NodeLoaders::standard());
    // Returns the member with this name and type. The scene file must have it.
    template <class T = engine::Node>
    T* member(const std::string& name) const
    {
        auto found = m_members.find(name);
        return found == m_members.end() ? nullptr : engine::as<T>(found->second);
    }

    bool onAssignCCBMemberVariable(engine::Object* target, const std::string& name, engine::Node* node) override;

private:
    std::map<std::string, engine::Node*> m_members; // children of this page
};
