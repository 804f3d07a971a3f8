#pragma once

#include "network/protocol/TipMessages.h"

// The headline that the server sent with the last result worth one: a strengthened weapon, a beaten monster. It stays
// until the next one.
class SysMsgManager {
public:
    static SysMsgManager* Instance()
    {
        static SysMsgManager manager;
        return &manager;
    }

    void parseHightlightTip(const CProto::ZQCMD_SC_HIGHLIGHT_TIPSC& message) { m_lines = message.lines; }
    const auto& getHightLightMsg() const { return m_lines; }

private:
    decltype(CProto::ZQCMD_SC_HIGHLIGHT_TIPSC::lines) m_lines;
};
