#pragma once

#include "engine/base/object.h"

#include <map>
#include <string>
#include <vector>

class ZQParticleNode;

// Loads effects, the .ptx files of the folder particles/. The packer makes them from the texts in bundle/particles/.
class ZQParticleSystem {
public:
    static ZQParticleSystem* Instance();

    // Creates an effect. Add it to the stage, then play it. Null if the file is missing or damaged.
    ZQParticleNode* Load(const std::string& path);
    // Detaches the child nodes of an effect and returns them, so that they can be added to different parents.
    std::vector<engine::Ref<ZQParticleNode>> GetChildren(ZQParticleNode* node);
    void clearMapPathData() { m_files.clear(); }

private:
    ZQParticleSystem();

    std::map<std::string, std::string> m_files; // the bytes of loaded files, by path
};
