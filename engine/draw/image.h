#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Pixels in memory: RGBA with straight alpha, top row first.
struct Image {
    int width = 0, height = 0;
    std::vector<uint8_t> pixels;

    void premultiply();
    void unpremultiply();
    void flipRows();
};

Image decodeImage(std::string_view file); // PNG or JPEG; empty if the file is neither, or is damaged or too large
std::string encodePng(const Image& image);

// The pixels drawn so far, premultiplied. Reads from the surface, or from the render texture that is being drawn into.
Image readPixels(int width, int height);
Image readFrame(int width, int height); // the same, but opaque, as the player sees it

}
