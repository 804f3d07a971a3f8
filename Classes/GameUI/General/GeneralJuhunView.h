#pragma once

#include "Framework/Screen.h"
#include "GameUI/common/PopGeneralDialog.h"

// Opens after the player has summoned a general. The souls gather, the card appears, and the general greets the player.
// The GeneralManager opens this screen and holds the general's id.
class GeneralJuhunView : public Screen {
public:
    bool init() override;
    void onExit() override;

private:
    void showCard(float);
    void onAnimationCompleted(ZQCCBNode*, const std::string&);
    void showAttributes(ZQCCBNode& panel) const;
    void offer(
        ZQCCBNode& panel, const char* holder, STR_CONST caption, const Handler::OnPress& action, ButtonLook look);

    void onViewGeneral();
    void onClose();

    int m_generalId = -1;
    engine::WeakRef<PopGeneralDialog> m_bubble;
};
