#pragma once

#include "engine/input/keys.h"
#include "engine/ui/button.h"

namespace engine {

class EditBox;

// When editing ends, editBoxTextChanged is called if the text differs from the last one reported. Then editBoxReturn
// and editBoxEditingDidEnd are called. If a touch ends the editing, this happens before any receiver gets that touch.
class EditBoxDelegate : public Delegate {
public:
    virtual void editBoxEditingDidBegin(EditBox* box) { }
    virtual void editBoxTextChanged(EditBox* box, const std::string& text) { }
    virtual void editBoxReturn(EditBox* box) { }
    virtual void editBoxEditingDidEnd(EditBox* box) { }
};

inline constexpr int kReturnDone = 1;

class EditBox : public Button, private TextReceiver {
public:
    static EditBox* create(Size size, NineSlice* background);
    bool init() override;
    bool init(Size size, NineSlice* background); // also completes a box that a scene file has created

    void setDelegate(EditBoxDelegate* delegate) { m_delegate = delegate; }
    void setText(const std::string& text); // doesn't notify the delegate
    const std::string& getText() const { return m_text; }
    void setFont(const std::string& font, float size);
    void setFontColor(Color color);
    void setPlaceholder(const std::string& text);
    const std::string& getPlaceholder() const { return m_placeholder; }
    void setPlaceholderColor(Color color);
    void setMaxLength(int characters) { m_maxLength = characters; } // limits what can be typed; 0: no limit
    int getMaxLength() const { return m_maxLength; }
    void setReturnType(int type) { m_returnType = type; }
    int getReturnType() const { return m_returnType; }

    void open(); // starts editing, even if the box is disabled
    void close();
    bool isEditing() const { return m_editing; }

    void onExit() override;

protected:
    void layout() override;

private:
    void onText(std::string_view utf8) override;
    void onDelete() override;
    void onReplaced() override;
    std::string heldText() const override { return m_text; }
    bool isCovered() const override { return !hasAllowTouchParents(); }
    void onTouched(Object* sender, int event);
    void onTouchLanded(Touch* touch);
    void typed(const std::string& text);
    void tellChange();
    void refresh();

    WeakRef<EditBoxDelegate> m_delegate;
    Ref<Label> m_line;
    Ref<Node> m_caret;
    std::string m_text, m_toldText, m_placeholder;
    Color m_fontColor, m_placeholderColor { 111, 92, 74 };
    int m_maxLength = 0;
    int m_returnType = kReturnDone;
    bool m_editing = false;
};

}
