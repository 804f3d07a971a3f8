#pragma once

#include "tools/packer/json.h"

namespace pack {

// Checks that bundle/scene_classes.txt knows the classes and properties in scene files. Mistakes are added to the plan.
class NodeCheck {
public:
    explicit NodeCheck(Plan& plan);

    void check(const Json& scene) const;

private:
    void checkNode(const Json& node, const std::string& file, std::set<std::string>& names) const;
    void wrong(const Json& where, const std::string& what) const;

    Plan& m_plan;
    std::map<std::string, std::set<std::string>> m_properties; // by class
};

}
