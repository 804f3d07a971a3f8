#include "Base/StringManager.h"

#include "Base/ZQStream.h"
#include "engine/file/files.h"

using namespace engine;

StringManager* StringManager::Instance()
{
    static StringManager manager;
    return &manager;
}

static void readTexts(std::string file, std::deque<std::string>& texts)
{
    ZQStream stream(std::move(file));
    int count = stream.ReadShort();
    for (int id = 0; id < count; ++id) {
        auto text = stream.ReadString();
        if (stream.HasFailed()) {
            logError("The string table ends before text %d of %d", id, count);
            return;
        }
        if (size_t(id) == texts.size())
            texts.emplace_back();
        texts[size_t(id)] = std::move(text);
    }
}

void StringManager::ReloadString()
{
    Files::clearPathCache(); // a new table may have been unpacked
    auto file = Files::readFile("str.bin");
    if (!file)
        return flaw("The string table is missing.");
    if (auto bundled = m_texts.empty() ? Files::readBundled("str.bin") : std::nullopt)
        readTexts(std::move(*bundled), m_texts); // for what a damaged download lacks
    readTexts(std::move(*file), m_texts);
}

// The table has no holes: the packer fills them with "#700".
static bool isGap(const std::string& text, int id)
{
    return text.starts_with('#') && text == format("#%d", id);
}

const std::string& StringManager::GetString(int id)
{
    static const std::string nothing;
    auto& texts = Instance()->m_texts;
    bool inTable = id >= 0 && size_t(id) < texts.size();
    if (!inTable || isGap(texts[size_t(id)], id))
        flaw("texts.txt has no text %d", id);
    return inTable ? texts[size_t(id)] : texts.empty() ? nothing : texts.front();
}
