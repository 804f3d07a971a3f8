#pragma once

#include "Extensions/ZQCursorTextField.h"
#include "Framework/Screen.h"

// Writing the league's notice. Anybody may try: the server decides, and its consent closes the popup.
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
