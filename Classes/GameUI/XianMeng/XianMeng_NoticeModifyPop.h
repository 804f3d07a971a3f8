#pragma once

#include "Extensions/ZQCursorTextField.h"
#include "Framework/Screen.h"

// Lets a member write the league's notice. The server decides whether the member may do this, and the popup closes if
// so.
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
