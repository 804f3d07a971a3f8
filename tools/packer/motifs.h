#pragma once

#include "tools/packer/look.h"

// Draws things that are in many landscapes, such as lanterns, hills and clouds.
namespace pack {

inline const Tone candle { 1, 0.8, 0.42 }, lacquer { 0.86, 0.3, 0.22 };

void halo(const Canvas&, double x, double y, double radius, double strength); // draws the light around a candle
// Draws a lantern that hangs from a hook. `size` is about the height of the lantern without its cord and tassel.
void lantern(const Canvas&, double hookX, double hookY, double size, const Tone& paper = lacquer);
// Draws a hill across the whole width of the picture, and down to the lower edge.
void hill(const Canvas&, double base, double tall, double phase, double pace, const Tone& top, const Tone& bottom);
void cloud(const Canvas&, double x, double y, double halfWidth, const Tone&);
struct Patch {
    double left, top, right, bottom;
};
void stars(const Canvas&, Dice&, int count, const Patch&);
// Draws grass and flowers. Those in the lower part of the picture are larger, because they're nearer to the viewer.
void meadow(const Canvas&, Dice&, int tufts, const Patch&, const Tone& land, const Tone& flowers);
void pine(const Canvas&, double x, double foot, double height, const Tone&);

}
