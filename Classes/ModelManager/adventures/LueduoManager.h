#pragma once

#include <cstdint>
#include <optional>
#include <utility>

// Robbing others of skill fragments.
class LueduoManager {
public:
    static LueduoManager* Instance()
    {
        static LueduoManager manager;
        return &manager;
    }

    // Whether the last robbery won its fragment. Only setting out on one clears it.
    bool getGainFrag() const { return m_gainFrag; }
    void setGainFrag(bool gained) { m_gainFrag = gained; }

    // The piece that the player is after, and how many robberies were made for it in one go.
    int getCurSkillID() const { return m_skillId; }
    int getCurChipID() const { return m_chipId; }
    int getBatCnt() const { return m_batCount; }
    void setCurSkillID(int id) { m_skillId = id; }
    void setCurChipID(int piece) { m_chipId = piece; }
    void setBatCnt(int count) { m_batCount = count; }

    // Opens the popup about one piece of a skill, which takes from here what to show.
    struct ShownFragment {
        int skill, piece, count;
    };
    void showSkillFragOriginDataViewByFullID(uint16_t id, int count); // skill * 8 + piece
    std::optional<ShownFragment> takeShownFragment() { return std::exchange(m_shownFragment, {}); }

private:
    std::optional<ShownFragment> m_shownFragment;
    bool m_gainFrag = true;
    int m_skillId = 0, m_chipId = 0, m_batCount = 0;
};
