#include "Base/StringManager.h"

#include "Base/ZQStream.h"
#include "engine/file/files.h"

using namespace engine;

StringManager* StringManager::Instance()
{
    static StringManager manager;
    return &manager;
}

// Returns false if the table is empty, truncated, or followed by more bytes. Keeps the texts that were read before the
// error.
static bool readTexts(std::string file, std::deque<std::string>& texts)
{
    ZQStream stream(std::move(file));
    int count = stream.ReadShort();
    for (int id = 0; id < count; ++id) {
        auto text = stream.ReadString();
        if (stream.HasFailed()) {
            logError("The string table ends before text %d of %d", id, count);
            return false;
        }
        if (size_t(id) == texts.size())
            texts.emplace_back();
        texts[size_t(id)] = std::move(text);
    }
    return count > 0 && stream.Remaining() == 0;
}

void StringManager::ReloadString()
{
    Files::clearPathCache(); // a new table may have been unpacked
    bool isWhole =
        Files::load("str.bin", [this](auto& path) { return readTexts(Files::readFile(path).value_or(""), m_texts); });
    if (!isWhole && !Files::exists("str.bin"))
        flaw("The string table is missing.");
}

// Returns whether the table has no text for this id. If text 700 is missing, for example, the table contains "#700".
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
