#pragma once

#include "Extensions/ZQCursorTextField.h"
#include "Framework/Screen.h"

// Writing the league's notice. Any member may try: the server decides, and the popup closes if it accepts.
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
