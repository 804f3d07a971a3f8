/*
 * Registers a case that times new texts together with the frame that shows them.
 */
#include "benchmarks/bench.h"
#include "benchmarks/stage.h"
#include "engine/base/format.h"
#include "engine/node/layer.h"
#include "engine/text/label.h"

using namespace engine;

// Measures a frame in which 200 labels get a new text.
void addLabelCases(Bench& bench)
{
    bench.add("engine.labels", [] {
        auto* scene = newStage();
        std::vector<Label*> labels;
        for (int i = 0; i < 200; ++i) {
            labels.push_back(Label::create("", "", 20));
            // Four columns and 50 rows fit the stage: the last label is at (560, 941).
            labels.back()->setPosition(80 + float(i % 4) * 160, 10 + float(i / 4) * 19);
            scene->addChild(labels.back());
        }
        int frame = 0;
        return median(
            [&] {
                ++frame;
                // The first number grows by 7,919 modulo 100,000, so no label keeps its text from
                // one frame to the next.
                for (int i = 0; i < 200; ++i)
                    labels[size_t(i)]->setString(format("Gold %d / %d", frame * 7919 % 100000, i * 331));
                drawFrame();
            },
            60);
    });
}
