#pragma once

#include "Framework/ZQView.h"
#include "ModelManager/LoginManager.h"

// The background during the login while server lists are loading, and during the first story of a new account.
class LoginLoadingScene : public ZQView, public LoginBackdrop {
public:
    ~LoginLoadingScene() override;
    bool init() override;

    void setBg(const std::string& path) override; // keeps the old picture if the file is missing

private:
    engine::WeakRef<engine::Node> m_background;
};
