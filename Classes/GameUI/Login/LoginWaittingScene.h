#pragma once

#include "Extensions/SceneOwner.h"
#include "Framework/ZQView.h"
#include "network/commands/DataPacketHandler.h"

// Tells how many players are ahead while the game server is full. Its dialog also leads out of the queue.
class LoginWaittingScene : public SceneOwner<ZQView>, public MDataReceiveHandler {
public:
    static LoginWaittingScene* create() { return engine::make<LoginWaittingScene>(); }
    ~LoginWaittingScene() override;
    bool init() override;
    void onEnter() override;
    void onExit() override;
    int HandelDataReceive(unsigned command) override;

private:
    void CloseDialog();
};
