// Input: a byte each for the width and the form, then a rich text as a player or a server could send it.
#include "engine/base/object.h"
#include "Extensions/ZQText.h"
#include "ZQStream.h"

#include <cstdlib>

extern "C" int LLVMFuzzerTestOneInput(const unsigned char* data, size_t size)
{
    if (size < 2)
        return 0;
    const int width = data[0] * 4, form = data[1] % 3;
    const std::string text(reinterpret_cast<const char*>(data + 2), size - 2);
    if (form == 0) {
        ZQText::Create(text, width, 24, 0, width);
    } else if (form == 1) {
        auto stream = ZQStream::Over(text);
        ZQText::Create(stream, width, 24, 0);
    } else {
        // A typewriter ends after as many steps as it announced, and one for each empty string.
        auto* typed = ZQText::CreateByStory(text, width, 24, 0);
        int left = typed->getStrLen() + typed->getNodeCnt();
        while (!typed->UpdateByStory())
            if (left-- == 0)
                abort();
    }
    engine::drainPool();
    return 0;
}
