#pragma once

#include "tools/packer/look.h"

// What the pictures of places have in common.
namespace pack {

inline const Tone candle { 1, 0.8, 0.42 }, lacquer { 0.86, 0.3, 0.22 };

void halo(const Canvas&, double x, double y, double radius, double strength); // the light around a candle
void lantern(const Canvas&, double hookX, double hookY, double size, const Tone& paper = lacquer); // its body's size
// From one side of the picture to the other, and down to its lower edge.
void hill(const Canvas&, double base, double tall, double phase, double pace, const Tone& top, const Tone& bottom);
void cloud(const Canvas&, double x, double y, double halfWidth, const Tone&);
struct Patch {
    double left, top, right, bottom;
};
void stars(const Canvas&, Dice&, int count, const Patch&);
void meadow(
    const Canvas&, Dice&, int tufts, const Patch&, const Tone& land, const Tone& flowers); // nearer ones are larger
void pine(const Canvas&, double x, double foot, double height, const Tone&);

}
