#pragma once

#include "engine/base/object.h"

#include <string>

// The road from the title screen into the game, step by step.
class LoginManager : public engine::Object {
public:
    static LoginManager* Instance();

    int getLoginState() const { return m_state; } // 0: at the title screen
    int getClickCountDown() const { return m_clickCountDown; } // logic ticks until the login button works again
    void setClickCountDown(int ticks) { m_clickCountDown = ticks; }

    void loginOnNuvoti(const std::string& sign, const std::string& account, const std::string& timeStamp);
    void reSendGSVersion(); // after the connection was lost and found again
    void logout(); // asks the host, which answers with a call that leads to delayLogout
    void delayLogout(); // back to the title screen in a moment
    void delayInvokeLocalFight(); // the first battle, in a moment

    void setDeviceToken(const std::string& token); // for the publisher's notices
    bool checkGuestInchargeTips(); // true: a guest is told first what to consider before buying

private:
    void backToTitle(float);

    int m_state = 0;
    int m_clickCountDown = 0;
};
