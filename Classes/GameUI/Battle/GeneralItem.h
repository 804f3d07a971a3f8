#pragma once

#include "Framework/SceneOwner.h"
#include "network/protocol/SharedRecords.h"

// A general's portrait in a battle's result, with the level and a bar that shows the gained experience as an animation.
class GeneralItem : public SceneOwner<engine::Node> {
public:
    using Node::init;
    bool init(int generalId, const CProto::LevelUpRelated& progress);

private:
    void onLevelUp();

    int m_newLevel = 0;
};
