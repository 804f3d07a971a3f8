#pragma once

#include "tools/packer/look.h"

// Things that appear in several pictures of places.
namespace pack {

inline const Tone candle { 1, 0.8, 0.42 }, lacquer { 0.86, 0.3, 0.22 };

void halo(const Canvas&, double x, double y, double radius, double strength); // draws the light around a candle
// `size` is the size of the lantern's body.
void lantern(const Canvas&, double hookX, double hookY, double size, const Tone& paper = lacquer);
// Draws a hill from the left to the right edge of the picture, which fills everything below it.
void hill(const Canvas&, double base, double tall, double phase, double pace, const Tone& top, const Tone& bottom);
void cloud(const Canvas&, double x, double y, double halfWidth, const Tone&);
struct Patch {
    double left, top, right, bottom;
};
void stars(const Canvas&, Dice&, int count, const Patch&);
void meadow(
    // Draws the nearer flowers larger.
    const Canvas&, Dice&, int tufts, const Patch&, const Tone& land, const Tone& flowers);
void pine(const Canvas&, double x, double foot, double height, const Tone&);

}
