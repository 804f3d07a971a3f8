/*
 * Makes sprite frames, which are rectangles of a texture, and keeps them in a cache by name. A
 * sheet opened with its own picture stays parsed in `sheets` as plain numbers, from which frames
 * are built on demand, while `added` holds the frames put into the cache, each with the sheet it
 * came from. Adding a sheet fills `added`, and `frame` reads only that; `find` can also build a
 * frame from a sheet or a whole picture without storing it. Frames hold their texture but `sheets`
 * refers to it weakly, so a sheet is read again once its texture is gone.
 */
#include "engine/draw/frame.h"

#include "engine/base/log.h"
#include "engine/draw/texture.h"
#include "engine/file/json.h"

#include <algorithm>
#include <map>
#include <optional>

namespace engine {

SpriteFrame* SpriteFrame::create(Texture* texture, const Rect& rect)
{
    auto* frame = create(texture, rect, false, {}, {});
    // Takes the size after the cut: a rectangle 50 wide at x = 80 on a texture 100 wide gets an
    // original width of 20.
    if (frame)
        frame->m_originalSize = frame->m_rect.size;
    return frame;
}

// Returns null without a texture. Cutting the rectangle leaves `offset` and `originalSize` as
// given.
SpriteFrame* SpriteFrame::create(Texture* texture, const Rect& rect, bool rotated, Point offset, Size originalSize)
{
    if (!texture)
        return nullptr;
    auto* frame = new SpriteFrame;
    frame->autorelease();
    frame->m_texture = texture;
    frame->m_rotated = rotated;
    frame->m_offset = offset;
    frame->m_originalSize = originalSize;
    // On the texture, a rotated picture has its width and height swapped.
    auto turned = [&](Size size) { return rotated ? Size { size.height, size.width } : size; };
    // The cut is made in the sheet's layout, then the size is turned back: a rotated 30 x 10
    // picture takes up 10 x 30 pixels there.
    auto packed = Rect({}, texture->getContentSize()).intersection({ rect.origin, turned(rect.size) });
    frame->m_rect = { packed.origin, turned(packed.size) };
    return frame;
}

void showPart(Quad& quad, const Texture* texture, const Rect& rect, bool rotated)
{
    auto whole = texture->getContentSize();
    // Keeps the divisions below finite for a texture without a size.
    float width = std::max(whole.width, 1e-6f), height = std::max(whole.height, 1e-6f);
    for (int i = 0; i < 4; ++i) {
        bool right = i >= 2, bottom = i % 2;
        Point place { right ? rect.size.width : 0, bottom ? rect.size.height : 0 };
        // The picture's top left corner lies at the top right of its area on the sheet. For a 30 x
        // 10 picture, (0, 0) becomes (10, 0), and the bottom left corner (0, 10) becomes (0, 0).
        if (rotated)
            place = { rect.size.height - place.y, place.x };
        quad[i].u = (rect.origin.x + place.x) / width;
        quad[i].v = (rect.origin.y + place.y) / height;
    }
}

namespace FrameCache {

namespace {
// The cached content of a sheet's file. It's used as long as the sheet's texture exists.
struct Sheet {
    struct Part {
        Rect rect;
        Point offset;
        Size size;
        bool rotated = false;
    };
    WeakRef<Texture> texture;
    std::map<std::string, Part, std::less<>> parts;

    SpriteFrame* frame(const Part& part, Texture* shown) const
    {
        return SpriteFrame::create(shown, part.rect, part.rotated, part.offset, part.size);
    }
};

struct Entry {
    std::string sheet; // empty for frames that were added one by one
    Ref<SpriteFrame> frame;
};

// Neither map is ever destroyed, so both can still be used while static objects are destroyed at
// exit.
auto& sheets = *new std::map<std::string, Sheet>;
auto& added = *new std::map<std::string, std::vector<Entry>>; // by frame name; the last entry is used

// Returns no value unless the member is a list of exactly `Count` numbers.
template <size_t Count>
std::optional<std::array<float, Count>> numbersOf(const rapidjson::Value& object, const char* name)
{
    double read[Count];
    auto* member = jsonMember(object, name);
    if (!member || jsonNumbers(*member, read) != Count)
        return {};
    std::array<float, Count> numbers;
    std::ranges::transform(read, numbers.begin(), [](double number) { return float(number); });
    return numbers;
}

// A frame without a rectangle is skipped, and the sheet still counts as read.
bool readSheet(const std::string& plist, Sheet& sheet, std::string& picture)
{
    rapidjson::Document json;
    auto* frames = readJson(plist, json) ? jsonMember(json, "frames") : nullptr;
    if (!frames || !frames->IsObject()) {
        flaw("Sheet %s is missing or broken", plist);
        return false;
    }
    // The picture's path is relative to the sheet: "ui/a.plist" with "a.png" gives "ui/a.png".
    // Without a slash, `rfind` + 1 wraps to 0 and the folder is empty.
    picture = plist.substr(0, plist.rfind('/') + 1) + jsonText(json, "texture");
    for (auto& [name, frame] : frames->GetObject()) {
        auto rect = numbersOf<4>(frame, "rect");
        if (!rect) {
            flaw("Sheet %s: frame %s has no rectangle", plist, name.GetString());
            continue;
        }
        auto [x, y, width, height] = *rect;
        auto offset = numbersOf<2>(frame, "offset").value_or(std::array { 0.0f, 0.0f });
        auto size = numbersOf<2>(frame, "size").value_or(std::array { width, height });
        auto* rotated = jsonMember(frame, "rotated");
        sheet.parts[name.GetString()] = { { x, y, width, height }, { offset[0], offset[1] }, { size[0], size[1] },
            rotated && rotated->IsTrue() };
    }
    return true;
}

// Returns null if the sheet or its picture is missing.
const Sheet* openSheet(const std::string& plist)
{
    if (auto known = sheets.find(plist); known != sheets.end() && known->second.texture)
        return &known->second;
    Sheet sheet;
    std::string picture;
    if (!readSheet(plist, sheet, picture))
        return nullptr;
    sheet.texture = TextureCache::load(picture);
    if (!sheet.texture)
        return nullptr;
    // Overwrites an entry whose texture is gone. The pointer stays valid until `dropUnused` or
    // `clear` erases the entry, since a map's elements don't move.
    return &(sheets[plist] = std::move(sheet));
}

void addFrames(const std::string& plist, const Sheet& sheet, Texture* texture)
{
    removeSheet(plist); // removes frames of this sheet that `dropUnused` has kept
    for (auto& [name, part] : sheet.parts)
        added[name].push_back({ plist, sheet.frame(part, texture) });
}

// False once `dropUnused` has removed even one of the sheet's frames, which makes `addSheet` build
// them all again.
bool isWhole(const std::string& plist, const Sheet& sheet)
{
    return std::ranges::all_of(sheet.parts, [&](auto& part) {
        auto entry = added.find(part.first);
        return entry != added.end() && std::ranges::find(entry->second, plist, &Entry::sheet) != entry->second.end();
    });
}

void eraseEntries(auto condition)
{
    for (auto& [name, entries] : added)
        std::erase_if(entries, condition);
    // Names without entries must go, because `frame` and `find` call `back()` without checking for
    // an empty list.
    std::erase_if(added, [](auto& entry) { return entry.second.empty(); });
}
}

void addSheet(const std::string& plist)
{
    auto* sheet = openSheet(plist);
    if (sheet && !isWhole(plist, *sheet))
        addFrames(plist, *sheet, sheet->texture);
}

// Reads the file on each call and bypasses `sheets`, so `find` with a '#' still uses the sheet's
// own picture.
void addSheet(const std::string& plist, Texture* texture)
{
    Sheet sheet;
    std::string picture;
    if (texture && readSheet(plist, sheet, picture))
        addFrames(plist, sheet, texture);
}

void removeSheet(const std::string& plist)
{
    eraseEntries([&](auto& entry) { return entry.sheet == plist; });
}

SpriteFrame* frame(const std::string& name)
{
    auto entry = added.find(name);
    if (entry != added.end())
        return entry->second.back().frame;
    flaw("Frame %s is missing", name);
    return nullptr;
}

// Hides an earlier frame of the same name instead of replacing it; that one is found again if this
// entry is dropped.
void addFrame(const std::string& name, SpriteFrame* frame)
{
    if (frame)
        added[name].push_back({ {}, frame });
}

void dropUnused()
{
    // The entry's own reference makes the count 1, so a frame added under two names stays. Frames
    // go first, since they hold textures that the next line checks for.
    eraseEntries([](auto& entry) { return entry.frame->retainCount() == 1; });
    std::erase_if(sheets, [](auto& entry) { return !entry.second.texture; });
}

void clear()
{
    added.clear();
    sheets.clear();
}

SpriteFrame* find(const std::string& name)
{
    if (auto mark = name.find('#'); mark != std::string::npos) {
        auto* sheet = openSheet(name.substr(0, mark));
        // The default iterator only gives both branches one type; it's never compared, since
        // `sheet` is tested first.
        auto part =
            sheet ? sheet->parts.find(std::string_view(name).substr(mark + 1)) : decltype(sheet->parts.end()) {};
        if (sheet && part != sheet->parts.end())
            return sheet->frame(part->second, sheet->texture);
        flaw("Frame %s is missing", name);
        return nullptr;
    }
    // Searches directly, since `frame` would report a missing name, which here may still be a
    // picture's path.
    if (auto entry = added.find(name); entry != added.end())
        return entry->second.back().frame;
    auto* texture = TextureCache::load(name);
    return texture ? SpriteFrame::create(texture, { {}, texture->getContentSize() }) : nullptr;
}

}

}
