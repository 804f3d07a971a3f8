#include "engine/draw/image.h"

#include "engine/draw/gl.h"

#include <algorithm>
#include <optional>
#include <png.h>
#include <SDL2/SDL_image.h>

namespace engine {

namespace {
SDL_Surface* surfaceOver(const Image& image) // shares the image's pixels
{
    return SDL_CreateRGBSurfaceWithFormatFrom(const_cast<uint8_t*>(image.pixels.data()), image.width, image.height, 32,
        image.width * 4, SDL_PIXELFORMAT_RGBA32);
}

constexpr unsigned kLargest = 4096; // the maximum width and height, since a small file can claim a huge picture

unsigned numberAt(std::string_view file, size_t place, size_t bytes) // big-endian; 0 past the end
{
    unsigned number = 0;
    for (unsigned char byte : file.substr(std::min(place, file.size()), bytes))
        number = number << 8 | byte;
    return place + bytes <= file.size() ? number : 0;
}

// Keeps only the chunks of a PNG that the picture needs. Others may hold texts that unpack to gigabytes, or a gamma
// value that would change the colours.
std::string withoutExtras(std::string_view png)
{
    // Lengths in bytes. Each chunk has a size and a name before its content, and a checksum after it.
    constexpr size_t kSignature = 8, kAroundContent = 12;
    constexpr std::string_view kKept[] = { "IHDR", "PLTE", "tRNS", "IDAT", "IEND" };
    std::string plain(png.substr(0, kSignature));
    plain.reserve(png.size());
    for (size_t at = kSignature; at < png.size();) {
        auto chunk = png.substr(at, kAroundContent + std::min<size_t>(numberAt(png, at, 4), png.size()));
        if (std::ranges::count(kKept, chunk.substr(std::min<size_t>(4, chunk.size()), 4)))
            plain += chunk;
        at += chunk.size();
    }
    return plain;
}

// Returns no value if the file isn't a PNG. Decodes straight into the image, since copying from another buffer would
// take as long as the decoding.
std::optional<Image> decodePng(std::string_view file)
{
    if (!file.starts_with("\x89PNG"))
        return {};
    const auto plain = withoutExtras(file);
    png_image png {};
    png.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_memory(&png, plain.data(), plain.size()))
        return Image {};
    if (std::max(png.width, png.height) > kLargest) {
        png_image_free(&png);
        return Image {};
    }
    png.format = PNG_FORMAT_RGBA;
    png.flags |= PNG_IMAGE_FLAG_16BIT_sRGB; // otherwise pictures with 16 bits a colour would be brightened
    Image image { int(png.width), int(png.height), std::vector<uint8_t>(PNG_IMAGE_SIZE(png)) };
    if (!png_image_finish_read(&png, nullptr, image.pixels.data(), 0, nullptr))
        return Image {};
    return image; // not in a conditional expression, which would copy the pixels
}

// Returns the larger side of a JPEG, read from its frame header, or 0 if that's missing.
unsigned sideOfJpeg(std::string_view file)
{
    auto number = [file](size_t at) { return numberAt(file, at, 2); };
    constexpr unsigned kStart = 0xFFD8, kFrames[] = { 0xFFC0, 0xFFCF }, kCodes[] = { 0xFFC4, 0xFFCC }, kScan = 0xFFDA,
                       kFilling = 0xFFFF;
    size_t at = number(0) == kStart ? 2 : file.size();
    while (number(at) > kScan || std::ranges::count(kCodes, number(at)))
        at += number(at) == kFilling ? 1 : 2 + number(at + 2);
    const bool isFrame = number(at) >= kFrames[0] && number(at) <= kFrames[1];
    return isFrame ? std::max(number(at + 5), number(at + 7)) : 0;
}
}

void Image::premultiply()
{
    for (size_t i = 0; i + 3 < pixels.size(); i += 4) {
        int alpha = pixels[i + 3];
        if (alpha == 255)
            continue;
        for (size_t c = i; c < i + 3; ++c)
            pixels[c] = uint8_t((pixels[c] * alpha + 127) / 255);
    }
}

void Image::unpremultiply()
{
    for (size_t i = 0; i + 3 < pixels.size(); i += 4) {
        int alpha = pixels[i + 3];
        if (alpha == 255 || alpha == 0)
            continue;
        for (size_t c = i; c < i + 3; ++c)
            pixels[c] = uint8_t(std::min(255, (pixels[c] * 255 + alpha / 2) / alpha));
    }
}

void Image::flipRows()
{
    size_t row = size_t(width) * 4;
    for (int top = 0, bottom = height - 1; top < bottom; ++top, --bottom)
        std::swap_ranges(pixels.begin() + top * row, pixels.begin() + (top + 1) * row, pixels.begin() + bottom * row);
}

Image decodeImage(std::string_view file)
{
    if (auto png = decodePng(file))
        return std::move(*png);
    Image image;
    const unsigned side = sideOfJpeg(file);
    auto* stream = side > 0 && side <= kLargest ? SDL_RWFromConstMem(file.data(), int(file.size())) : nullptr;
    if (!stream)
        return image;
    // IMG_Load_RW would also accept formats whose size wasn't checked.
    SDL_Surface* decoded = IMG_LoadJPG_RW(stream);
    SDL_RWclose(stream);
    if (!decoded)
        return image;
    image = { decoded->w, decoded->h, std::vector<uint8_t>(size_t(decoded->w) * decoded->h * 4) };
    auto* rgba = surfaceOver(image);
    SDL_SetSurfaceBlendMode(decoded, SDL_BLENDMODE_NONE);
    if (!rgba || SDL_BlitSurface(decoded, nullptr, rgba, nullptr) != 0)
        image = {};
    SDL_FreeSurface(rgba);
    SDL_FreeSurface(decoded);
    return image;
}

std::string encodePng(const Image& image)
{
    if (image.pixels.empty())
        return {};
    auto* surface = surfaceOver(image);
    if (!surface)
        return {};
    // Pixels that don't compress need a little more room in a file than in memory.
    std::string file(image.pixels.size() + image.pixels.size() / 100 + size_t(image.height) + 65536, '\0');
    auto* stream = SDL_RWFromMem(file.data(), int(file.size()));
    bool written = IMG_SavePNG_RW(surface, stream, 0) == 0;
    file.resize(written ? size_t(SDL_RWtell(stream)) : 0);
    SDL_RWclose(stream);
    SDL_FreeSurface(surface);
    return file;
}

Image readPixels(int width, int height)
{
    gl::flush();
    Image image { width, height, std::vector<uint8_t>(size_t(width) * height * 4) };
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, image.pixels.data());
    image.flipRows();
    return image;
}

Image readFrame(int width, int height)
{
    auto image = readPixels(width, height);
    for (size_t i = 3; i < image.pixels.size(); i += 4)
        image.pixels[i] = 255;
    return image;
}

}
