#pragma once

#include "Framework/SceneOwner.h"
#include "network/protocol/SharedRecords.h"

// A general's head in a battle's result, with his level and a bar that runs through the experience he has gained.
class GeneralItem : public SceneOwner<engine::Node> {
public:
    using Node::init;
    bool init(int generalId, const CProto::LevelUpRelated& progress);

private:
    void onLevelUp();

    int m_newLevel = 0;
};
