#pragma once

#include "engine/input/keys.h"
#include "engine/text/label.h"

namespace engine {

class TextField;

// The field calls these functions before it attaches, detaches, or inserts or deletes text. If the function returns
// true, the field skips the action.
class TextFieldDelegate : public Delegate {
public:
    virtual bool onAttach(TextField* field) { return false; }
    virtual bool onDetach(TextField* field) { return false; }
    virtual bool onInsertText(TextField* field, const char* text, int bytes) { return false; }
    virtual bool onDeleteBackward(TextField* field, const char* text, int bytes) { return false; }
};

// A label that the player can type into.
class TextField : public Label, private TextReceiver {
public:
    static TextField* create(const std::string& placeholder, const std::string& font, float size);
    using Label::init;
    bool init(const std::string& placeholder, const std::string& font, float size);

    virtual bool attach(); // opens the keyboard
    virtual bool detach();
    bool isAttached() const { return m_attached; }
    void setDelegate(TextFieldDelegate* delegate) { m_delegate = delegate; }
    TextFieldDelegate* getDelegate() const { return m_delegate; }

    void setString(const std::string& text) override; // an empty text shows the placeholder
    const std::string& getText() const { return m_input; }
    void setPlaceholder(const std::string& text);
    const std::string& getPlaceholder() const { return m_placeholder; }
    void setPlaceholderColor(Color color);
    void setTextColor(Color color);
    int charCount() const;
    virtual void insertText(const char* text, int bytes); // "\n", the return key, ends the typing
    virtual void deleteBackward();

    void onExit() override;

private:
    void onText(std::string_view utf8) override;
    void onDelete() override;
    void onReplaced() override;
    std::string heldText() const override; // the typed text, without line breaks
    bool isCovered() const override { return !hasAllowTouchParents(); }
    void refresh();

    WeakRef<TextFieldDelegate> m_delegate;
    std::string m_input, m_placeholder;
    Color m_textColor, m_placeholderColor { 168, 168, 168 };
    bool m_attached = false;
};

}
