#pragma once

#include "Framework/ZQView.h"
#include "ModelManager/LoginManager.h"

// The backdrop of the login while servers are queried, and of the first story of a new account.
class LoginLoadingScene : public ZQView, public LoginBackdrop {
public:
    ~LoginLoadingScene() override;
    bool init() override;

    void setBg(const std::string& path) override; // a missing one changes nothing

private:
    engine::WeakRef<engine::Node> m_background; // a child
};
