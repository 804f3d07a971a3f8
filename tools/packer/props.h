#pragma once

#include "tools/packer/look.h"

// What stands about on a campaign's map: trees, houses, stones.
namespace pack {

struct Prop {
    const char* name;
    double reach, height; // in points, from its foot
    void (*draw)(const Canvas&, Dice&); // upwards from the origin
    double lampHeight = 0; // where it shines from; 0: it doesn't
};

const Prop* findProp(const std::string& name); // null for an unknown one
void paintProp(Canvas&, const Look&); // one alone, by its `kind`

}
