/*
 * Turns the steps of a story into the bytes of a binary file, by handing a writer to each
 * structure, which passes its own fields back to that writer in order.
 */
#pragma once

#include "Base/ZQStream.h"
#include "story/StoryScript.h"

namespace pack {

class ScriptWriter {
public:
    // Every field has a name in here, so that temporaries such as `step.kind()` bind to the
    // non-const references of write(), too.
    void operator()(auto&&... fields) { (write(fields), ...); }
    void list(auto& items, int, unsigned)
    {
        for (auto& item : items)
            write(item);
    }

    ZQStream stream = ZQStream::CreateWriteStream();

private:
    // Numbers take 16 bits in the file, so they must lie between -32768 and 32767.
    void write(int& number) { stream.WriteShort(int16_t(number)); }
    void write(std::string& text) { stream.WriteString(text); }
    template <class T>
    void write(T& field)
    {
        if constexpr (std::is_enum_v<T>)
            stream.WriteString(wordsOf(field)[field]);
        else
            field.fields(*this);
    }
};

// Returns the contents of a file "story/scene_N.bin".
inline std::string bytesOf(int number, std::vector<StoryStepParam> steps)
{
    ScriptWriter write;
    write.stream.WriteInt(number);
    write(StoryHeader { int(steps.size()) });
    for (auto& step : steps) {
        write(step.id, step.duration, step.kind());
        std::visit(write, step.body);
    }
    return std::string(write.stream.Data());
}

}
