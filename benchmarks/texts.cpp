#include "benchmarks/bench.h"
#include "benchmarks/stage.h"
#include "engine/node/layer.h"
#include "Extensions/ZQText.h"
#include "Extensions/ZQTextBuilder.h"

using namespace engine;

// Measures a page of chat: 50 lines, each with a name that can be tapped, a badge and Chinese text in colours.
void addTextCases(Bench& bench)
{
    bench.add("widgets.rich_text", [] {
        auto* scene = newStage();
        ZQTextBuilder page;
        for (int i = 0; i < 50; ++i) {
            page.AppendString("[World] ", 0xF67B31);
            page.AppendString("剑侠客" + std::to_string(i), 0xD0FF, "cuid" + std::to_string(i));
            page.AppendIcon(std::to_string(i % 15 + 1), 4);
            page.AppendString(": 今天的副本太难了,一起去吧 " + std::to_string(i), 0xFFFDE1);
            page.AppendNewLine();
        }
        return median([&] {
            scene->removeAllChildren();
            scene->addChild(ZQText::Create(page.GetText(), 640, 24, 0xFFFFFF));
            drainPool(); // frees the previous page
        });
    });
}
