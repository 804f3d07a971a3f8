#include "Base/StringManager.h"

#include "Base/ZQStream.h"
#include "engine/base/log.h"
#include "engine/file/files.h"

using namespace engine;

StringManager* StringManager::Instance()
{
    static StringManager manager;
    return &manager;
}

void StringManager::ReloadString()
{
    Files::clearPathCache(); // a new table may have been unpacked
    auto file = Files::readFile("str.bin");
    ENGINE_ASSERT(file, "The string table is missing.");
    if (!file)
        return;
    ZQStream stream(std::move(*file));
    int count = stream.ReadShort();
    for (int id = 0; id < count; ++id) {
        auto text = stream.ReadString();
        if (stream.HasFailed()) {
            logError("The string table ends before text %d of %d", id, count);
            return;
        }
        if (size_t(id) == m_texts.size())
            m_texts.emplace_back();
        m_texts[size_t(id)] = std::move(text);
    }
}

const std::string& StringManager::GetString(int id)
{
    static const std::string nothing;
    auto& texts = Instance()->m_texts;
    if (id >= 0 && size_t(id) < texts.size())
        return texts[size_t(id)];
    log("Can't find the string :%d", id);
    return texts.empty() ? nothing : texts.front();
}
