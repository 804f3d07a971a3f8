// Fuzz target. Input: a line with the name of one of the bundle's scene files; a byte that seeds the random taps; and
// changes to the file. Each change removes a value, or replaces it by an extreme number, by a text with a special
// meaning, or by a copy of another part. So every input can be parsed. The scene is shown, and plays its timelines
// during the taps.
#include "engine/base/log.h"
#include "engine/file/files.h"
#include "engine/file/json.h"
#include "engine/input/input.h"
#include "engine/scene/timelines.h"
#include "Extensions/ZQCCBNode.h"
#include "Framework/ZQTipManager.h"
#include "tests/support/play.h"

#include <algorithm>
#include <cfloat>
#include <random>
#include <rapidjson/stringbuffer.h>
#include <rapidjson/writer.h>
#include <span>

using namespace engine;
using rapidjson::Value;

namespace {

constexpr char kName[] = "publish/changed.ccbi";

class Stage : public TitleTest {
public:
    Stage()
        : TitleTest(64, 96)
    {
        Director::get().setDrawing(false);
        Files::replace(kName, m_path);
    }

    void run(std::span<const unsigned char> input)
    {
        auto lineEnd = std::ranges::find(input, '\n');
        rapidjson::Document file;
        if (lineEnd == input.end() || !readJson({ input.begin(), lineEnd }, file))
            return;
        m_input = { lineEnd + 1, input.end() };
        std::minstd_rand dice(byte() + 1);
        while (!m_input.empty() && change(file)) { }

        rapidjson::StringBuffer text;
        rapidjson::Writer writer(text);
        file.Accept(writer);
        Files::writeCopy(m_path, { text.GetString(), text.GetSize() });
        newScene(); // needed because the title screen has replaced the test's scene
        if (auto* node = ZQCCBNode::create(kName)) {
            scene->addChild(node);
            play(*node, dice);
        }
        ZQTipManager::Instance()->CloseDialog();
        takeFlaws(); // ignores the flaws that most changes cause
    }

private:
    void TestBody() override { }

    unsigned byte() // returns 0 after the end of the input
    {
        if (m_input.empty())
            return 0;
        return std::exchange(m_input, m_input.subspan(1)).front();
    }

    static void collect(Value& value, std::vector<Value*>& all)
    {
        all.push_back(&value);
        if (value.IsObject())
            for (auto& member : value.GetObject())
                collect(member.value, all);
        else if (value.IsArray())
            for (auto& item : value.GetArray())
                collect(item, all);
    }

    // Makes a change. Returns false if the file has become too large. Without this limit, a few dozen changes could use
    // up the memory, because a part can be copied into itself again and again.
    bool change(rapidjson::Document& file)
    {
        static constexpr double kNumbers[] = { 0, 1, -1, 2, 0.5, 0.001, 1e-30, 100, 255, 256, 1000, 4096, 65536, 1e6,
            1e9, -1e9, 2147483648, 1e19, FLT_MAX, -FLT_MAX, DBL_MAX };
        static constexpr const char* kTexts[] = { "", "%d%s%n", "changed", "<S><C>0xFF0000</C>Red</S>", "\xE4\xBD",
            "Common/UI/tips_small02", "Common/UI/common_m.plist#no.png", "Button", "Label", "ScrollView", "Particles",
            "File", "ZQPageView", "ZQTableView", "ZQEditBox", "ZQProgressView", "ZQTalkLabelTTF" };
        std::vector<Value*> all;
        collect(file, all);
        auto any = [&]() -> Value& {
            size_t choice = byte() << 8;
            return *all[(choice | byte()) % all.size()];
        };
        auto& value = any();
        const unsigned kind = byte();
        if (kind < 96)
            value.SetDouble(kNumbers[kind % std::size(kNumbers)]);
        else if (kind < 128)
            value.SetString(rapidjson::StringRef(kTexts[kind % std::size(kTexts)]));
        else if (kind < 144)
            value.SetNull();
        else if (Value copy(any(), file.GetAllocator()); kind < 176 && value.IsArray())
            value.PushBack(copy, file.GetAllocator());
        else
            value = copy;
        return all.size() < 5000;
    }

    void play(ZQCCBNode& node, std::minstd_rand& dice)
    {
        auto somewhere = [&dice] { return Point { float(dice() % 640), float(dice() % 960) }; };
        for (auto& [number, name] : node.getAnimationManager()->sequences()) {
            node.runAnimationByName(name, dice() % 2 ? 0.2f : 0);
            Input::press(somewhere());
            step(0.1);
            Input::move(somewhere());
            Director::get().setDrawing(dice() % 16 == 0);
            step(0.1);
            Director::get().setDrawing(false);
            Input::release(somewhere());
            step(1);
        }
    }

    const std::string m_path = Files::getWritablePath() + "changed.ccbi";
    std::span<const unsigned char> m_input;
};

}

extern "C" int LLVMFuzzerTestOneInput(const unsigned char* data, size_t size)
{
    static auto* stage = new Stage;
    stage->run({ data, size });
    return 0;
}
