#pragma once

#include "Extensions/ZQCursorTextField.h"
#include "Framework/Screen.h"

// Lets the player write a new notice for the league. The popup closes when the server has accepted the new notice. Only
// the server checks whether the player may change the notice.
class XianMeng_NoticeModifyPop : public Screen, public ZQCursorTextFieldDelegate {
public:
    bool init() override;

    void onInputStart() override { }
    void onInputOver() override { }
    void onInputText() override;

private:
    void onSend();
    void onClose();

    engine::Ref<ZQCursorTextField> m_field;
};
