#pragma once

#include "network/protocol/TipMessages.h"

// Stores the last headline that the server sent about a result, such as a strengthened weapon or a beaten monster.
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
