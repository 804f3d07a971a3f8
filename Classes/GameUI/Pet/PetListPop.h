#pragma once

#include "Framework/Screen.h"

namespace CProto {
struct PetGrid;
}

// The menu of a pet in the list: feeding, evolution, rebirth, and the two states that the pet can change to. Any tap
// closes it.
class PetListPop : public Screen {
public:
    bool init() override;
    void setPetState(const CProto::PetGrid& pet);
    void setPopPos(engine::Point world); // puts the menu beside this point in world space, but keeps it on the screen

private:
    void bindChoice(const std::string& button, const std::function<void(const CProto::PetGrid&)>& action);
    void offerState(int button, int state);

    int m_gridId = -1;
};
