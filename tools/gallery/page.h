#pragma once

#include "engine/draw/frame.h"
#include "engine/node/layer.h"
#include "engine/scene/scene_reader.h"

#include <map>
#include <string>

// A picture of the gallery's own sheet.
engine::SpriteFrame* galleryFrame(const std::string& name);

// A page of the gallery: 640 x 880 points below the tabs, made from a scene file. A new page is one file and one row
// in pages.def.
class Page : public engine::Layer, public engine::MemberAssigner {
public:
    static engine::Size size() { return { 640, 880 }; }

    bool load(const std::string& scene, const engine::NodeLoaders& loaders = engine::NodeLoaders::standard());
    // The member with this name and type. Pages only ask for members that their scene files have.
    template <class T = engine::Node>
    T* member(const std::string& name) const
    {
        auto found = m_members.find(name);
        return found == m_members.end() ? nullptr : engine::as<T>(found->second);
    }

    bool onAssignCCBMemberVariable(engine::Object* target, const std::string& name, engine::Node* node) override;

private:
    std::map<std::string, engine::Node*> m_members; // children of the page
};
