#pragma once

#include "Framework/UntouchLayer.h"
#include "Framework/ZQTipManager.h"

// The dialog that ZQTipManager shows: a panel with a title, a text and buttons. The layer behind it takes all other
// touches. The dialog keeps alive the objects that its buttons call.
class ModalDialog : public UntouchLayer {
public:
    using Press = engine::Callback<void(engine::Object*, int)>;

    static ModalDialog* create(const Dialog& dialog, const Press& press)
    {
        return engine::make<ModalDialog>(dialog, press);
    }
    bool init(const Dialog& dialog, const Press& press);

    void setText(const std::string& text, DIALOG_TEXT_TYPE type);
    ZQCCBNode* panel() const { return m_panel; }
    const Dialog& content() const { return m_dialog; }
    const DialogButton* buttonOf(const engine::Object* sender) const;

private:
    void chooseLooks();
    void showButton(const char* slot, const DialogButton& button, const Press& press);

    Dialog m_dialog;
    ZQCCBNode* m_panel = nullptr;
    std::vector<engine::Ref<engine::Object>> m_targets;
    std::vector<std::pair<engine::Object*, const DialogButton*>> m_buttons;
};
