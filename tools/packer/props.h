#pragma once

#include "tools/packer/look.h"

// Things in the landscape of a campaign map: trees, houses, stones.
namespace pack {

struct Prop {
    const char* name;
    double reach, height; // in points; `reach` is half of the width
    void (*draw)(const Canvas&, Dice&); // draws the prop so that the middle of its lower edge is at (0, 0)
    double lampHeight = 0; // the height of the prop's light above the ground, or 0 if there's no light
};

const Prop* findProp(const std::string& name); // returns null for an unknown name
void paintProp(Canvas&, const Look&); // paints the prop that the option `kind` names

}
