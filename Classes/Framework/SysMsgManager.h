#pragma once

#include "network/protocol/TipMessages.h"

// The headline that the server last sent with a result, such as a strengthened weapon or a beaten monster. It stays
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
