/*
 * Turns the binary script of a story into a list of step records. loadXML finds the file and hands
 * its bytes to load, which reads a header and then the id, duration, kind and body of each step.
 * ScriptReader passes itself to a record's `fields`, and the record calls it back with its members
 * in file order. A stream that fails at any point discards the whole list.
 */
#include "story/ScenexmlManager.h"

#include "Base/ZQStream.h"
#include "engine/base/log.h"
#include "engine/file/files.h"

#include <algorithm>
#include <optional>

namespace {

// Reads fields from a stream. After the end of the data, all fields are 0 or empty, and the stream reports a failure.
class ScriptReader {
public:
    explicit ScriptReader(ZQStream& stream)
        : m_stream(stream)
    {
    }

    // The comma fold reads from left to right, so the order of the arguments is the order in the
    // file.
    void operator()(auto&... fields) { (read(fields), ...); }
    void list(auto& items, int count, unsigned most)
    {
        items.resize(std::min(unsigned(count), most)); // counts above `most` and negative counts become `most`
        for (auto& item : items)
            read(item);
    }

private:
    void read(int& number) { number = m_stream.ReadShort(); }
    void read(std::string& text) { text = m_stream.ReadString(); }
    template <class T>
    void read(T& field)
    {
        if constexpr (std::is_enum_v<T>)
            field = readWord<T>();
        else
            field.fields(*this);
    }

    // The position of a word in wordsOf is the enum's value, so the two orders must agree. A word
    // that isn't found becomes 0.
    template <class Enum>
    Enum readWord()
    {
        auto word = m_stream.ReadString();
        auto words = wordsOf(Enum {});
        auto found = std::ranges::find(words, word);
        auto value = Enum(found == words.end() ? 0 : found - words.begin());
        if (std::is_same_v<Enum, STORY_ACTION_TYPE> && value == Enum {})
            engine::log("unknown action str: %s ", word);
        return value;
    }

    ZQStream& m_stream;
};

// Kinds count from 1 in the order of the variant's alternatives: kind 1 gives alternative 0.
// Reordering the alternatives would change how files are read. Kind 0 and kinds beyond the last
// give nothing.
template <size_t index = 0>
std::optional<StoryStepParam::Body> blankBodyOf(int kind)
{
    using Body = StoryStepParam::Body;
    if constexpr (index == std::variant_size_v<Body>)
        return {};
    else
        return kind == index + 1 ? Body(std::in_place_index<index>) : blankBodyOf<index + 1>(kind);
}

}

bool ScenexmlManager::loadXML(const std::string& name)
{
    clear();
    return engine::Files::load(name, [this](auto& path) { return load(engine::Files::readFile(path).value_or("")); });
}

bool ScenexmlManager::load(std::string_view bytes)
{
    clear();
    auto stream = ZQStream::Over(bytes);
    ScriptReader read(stream);
    int sceneId = stream.ReadInt();
    StoryHeader header;
    read(header);
    if (header.stepCount == 0)
        return false;
    engine::log("sceneID = %d", sceneId);
    engine::log("count is: %d", header.stepCount);

    for (int i = 0; i < header.stepCount && !stream.HasFailed(); ++i) {
        int id = 0, duration = 0, kind = 0;
        read(id, duration, kind);
        if (auto body = blankBodyOf(kind)) {
            std::visit(read, *body);
            m_steps.push_back({ id, duration, std::move(*body) });
        }
    }
    // The last step may have been stored with zeros for the data that was missing.
    if (stream.HasFailed())
        clear();
    engine::log("m_steps.size() = %lu", m_steps.size());
    return !stream.HasFailed();
}

// The position is an index into m_steps, not the id stored in the step.
const StoryStepParam* ScenexmlManager::getStepById(int position) const
{
    return position >= 0 && position < std::ssize(m_steps) ? &m_steps[size_t(position)] : nullptr;
}
