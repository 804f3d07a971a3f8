#pragma once

#include "Extensions/SceneOwner.h"
#include "Extensions/ZQPlistManager.h"
#include "Framework/ZQView.h"

// All servers, and where the player was last. A touch on one logs in there.
class LoginServerListScene : public SceneOwner<ZQView> {
public:
    static LoginServerListScene* create() { return engine::make<LoginServerListScene>(); }
    void onEnter() override;

private:
    void close();

    SheetUse m_sheets { "publish/Common/UI/common_n11.plist" };
};
