#pragma once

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

private:
    bool m_gainFrag = true;
};
