// Fuzz target. Input: one byte for the width, one for the kind of text, and a text with markup as a player or a server
// could send it.
#include "Base/ZQStream.h"
#include "engine/base/object.h"
#include "engine/file/files.h"
#include "Extensions/UntrustedText.h"
#include "Extensions/ZQText.h"
#include "Extensions/ZQTextBuilder.h"

#include <cstdlib>

extern "C" int LLVMFuzzerTestOneInput(const unsigned char* data, size_t size)
{
    [[maybe_unused]] static bool hasFont = (engine::Files::setSearchPaths({ BUNDLE }), true);
    if (size < 2)
        return 0;
    const int width = data[0] * 4, form = data[1] % 4;
    const std::string text(reinterpret_cast<const char*>(data + 2), size - 2);
    if (form == 0) {
        ZQText::Create(text, width, 24, 0, width);
    } else if (form == 1) {
        auto stream = ZQStream::Over(text);
        ZQText::Create(stream, width, 24, 0);
    } else if (form == 3) {
        // A player's text must stay one string, without line breaks and links.
        ZQTextBuilder line;
        line.AppendString(onOneLine(text), 0);
        if (ZQText::Create(line.GetText(), width, 24, 0)->getNodeCnt() != 1 || line.GetText().find("<A>") != text.npos
            || line.GetText().find('\n') != text.npos)
            abort();
    } else {
        // A text that appears letter by letter must be complete after one step for each letter, and one more for each
        // node, because empty strings may take a step, too.
        auto* typed = ZQText::CreateByStory(text, width, 24, 0);
        int left = typed->getStrLen() + typed->getNodeCnt();
        while (!typed->UpdateByStory())
            if (left-- == 0)
                abort();
    }
    engine::drainPool();
    return 0;
}
