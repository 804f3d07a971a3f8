#pragma once

#include "tools/packer/look.h"

// Things in the landscape of a campaign map: trees, houses, stones.
namespace pack {

struct Prop {
    const char* name;
    double reach, height; // half the width and the height, in points
    void (*draw)(const Canvas&, Dice&); // the origin is the middle of its lower edge
    double lampHeight = 0; // the height of its light, or 0 if it has none
};

const Prop* findProp(const std::string& name); // returns null for an unknown name
void paintProp(Canvas&, const Look&); // paints a single one, which the option `kind` names

}
