/*
 * Plays a user who taps, types and presses the back key, and checks what the edit box, the text
 * field and the layers make of it. Simulated input is followed by step() before its effect is
 * checked, whereas open() and removeFromParent() show theirs at once. The fixtures act as
 * delegates and write each callback into one list, so a single comparison covers both the content
 * and the order of the events. With a TypingPhone, the text exists twice, in the game and in the
 * phone's own field, and the two must agree after each step.
 */
#include "engine/input/input.h"
#include "engine/input/keys.h"
#include "engine/text/text_field.h"
#include "engine/ui/edit_box.h"
#include "tests/support/stage.h"
#include "tests/support/typing_phone.h"

using namespace engine;
using Events = std::vector<std::string>;

class EditBoxTest : public StageTest, protected EditBoxDelegate {
protected:
    EditBox* add(const std::string& name, float y)
    {
        auto* box = EditBox::create({ 300, 60 }, nullptr);
        box->setName(name);
        box->setPosition(320, y);
        box->setDelegate(this);
        scene->addChild(box);
        return box;
    }
    void editBoxEditingDidBegin(EditBox* box) override { events.push_back(box->getName() + " begins"); }
    void editBoxTextChanged(EditBox* box, const std::string& text) override
    {
        events.push_back(box->getName() + ": " + text);
    }
    void editBoxReturn(EditBox* box) override { events.push_back(box->getName() + " returns"); }
    void editBoxEditingDidEnd(EditBox* box) override { events.push_back(box->getName() + " ends"); }

    Events events;
};

TEST_F(EditBoxTest, EditingEndsBeforeOtherNodesGetTheTouch)
{
    auto* box = add("name", 800);
    auto* send = Button::create();
    send->setPreferredSize({ 100, 100 });
    send->setPosition(320, 200);
    // Reads the box at the moment of the touch, so "send hi there" proves that the editing had
    // already ended with the final text.
    send->addTarget([&](Object*, int) { events.push_back("send " + box->getText()); }, kTouchDown);
    scene->addChild(send);
    step();

    Input::tap(box);
    step();
    Input::type("hi");
    Input::tap(box); // another tap doesn't end the editing
    step();
    box->setText("hi there"); // the change is reported when the editing ends
    Input::press({ 320, 200 });
    step();
    EXPECT_EQ(
        events, (Events { "name begins", "name: hi", "name: hi there", "name returns", "name ends", "send hi there" }));
}

TEST_F(EditBoxTest, TakesCharactersUpToItsLimit)
{
    auto* box = add("box", 800);
    // The limit counts characters, not bytes: of the five typed below, the first four stay, which
    // take 8 bytes.
    box->setMaxLength(4);
    box->setEnabled(false);
    step();
    Input::tap(box);
    step();
    EXPECT_FALSE(box->isEditing());
    box->open(); // open() works even if the box is disabled
    Input::type("\u4e2d\u6587abc");
    step();
    EXPECT_EQ(box->getText(), "\u4e2d\u6587ab");
    Input::erase();
    Input::erase();
    Input::erase();
    // Three erasures have left one character. The line break ends the editing after "x", so "lost"
    // goes nowhere.
    Input::type("x\nlost");
    step();
    EXPECT_EQ(box->getText(), "\u4e2dx");
    EXPECT_FALSE(box->isEditing());
    Input::type("y");
    step();
    EXPECT_EQ(box->getText(), "\u4e2dx");
}

TEST_F(EditBoxTest, OnlyOneIsInUse)
{
    auto* first = add("first", 800);
    auto* second = add("second", 600);
    first->open();
    // The first box must report its end before the second one begins, because only one can receive
    // text.
    second->open();
    // A box that is taken off the stage while in use must still report its end and let go of the
    // keyboard.
    second->removeFromParent();
    EXPECT_EQ(events,
        (Events { "first begins", "first returns", "first ends", "second begins", "second returns", "second ends" }));
    EXPECT_EQ(TextReceiver::current(), nullptr);
}

TEST_F(EditBoxTest, ThePhonesFieldShowsWhatTheGamesHolds)
{
    TypingPhone phone;
    auto* box = add("box", 800);
    box->setMaxLength(6);
    box->setText("Ash");
    Input::tap(box);
    step();
    EXPECT_TRUE(phone.isOpen);
    EXPECT_EQ(phone.text, "Ash");

    // Each row starts from the text that the previous row left. The phone reports its whole
    // content, not single letters, so the box has to find out what changed. "Ahe-en F" puts two
    // characters into the middle of a full box; simply cutting it to six would give "Ahe-en" and
    // lose the end. The line break in "a\tb\r\x01\n" doesn't end the editing, unlike one from
    // Input::type().
    const struct {
        const char *typed, *held;
    } kCases[] = {
        { "Ashe", "Ashe" },
        { "Ashen", "Ashen" },
        { "Ahen", "Ahen" }, // the player deletes a letter in the middle
        { "Ahen Fern", "Ahen F" }, // the end is cut off, because the box is full
        { "Ahe-en F", "Ahen F" }, // refused, because the box is full
        { "a\tb\r\x01\n", "a b " }, // control characters are removed or replaced by blanks
        { "\u4e2d\u6587", "\u4e2d\u6587" },
        { "\u4e2e\u6587", "\u4e2e\u6587" }, // the first character differs from the previous one only in its last byte
        { "e\u0301\U0001F43C", "e\u0301\U0001F43C" },
        { "", "" },
    };
    for (auto& [typed, held] : kCases) {
        phone.type(typed);
        step();
        EXPECT_EQ(box->getText(), held) << typed;
        // The phone's field must be corrected too, or its next report would bring the refused
        // characters back.
        EXPECT_EQ(phone.text, held) << typed;
    }

    box->setText("Briar"); // changes the text before the phone reports the next letter
    // Both reports build on the empty field from before setText(), so they are outdated and the
    // game's text wins.
    phone.type("x");
    phone.type("xy");
    step();
    EXPECT_EQ(box->getText(), "Briar");
    EXPECT_EQ(phone.text, "Briar");
    phone.type("Briar!");
    phone.isOpen = false; // phones don't report that their keyboard was closed
    // The box is still being edited, so this tap only opens the keyboard again. That is why "box
    // begins" is counted once at the end.
    Input::tap(box);
    phone.type("Briar?"); // the player types before the phone knows of the tap
    step();
    EXPECT_TRUE(phone.isOpen);
    EXPECT_EQ(box->getText(), "Briar?");
    EXPECT_EQ(phone.text, "Briar?");
    EXPECT_EQ(std::count(events.begin(), events.end(), "box begins"), 1);

    Input::type("\n");
    step();
    EXPECT_FALSE(phone.isOpen);
    // A report that arrives after the end must not change the text.
    phone.type("late");
    step();
    EXPECT_EQ(box->getText(), "Briar?");
}

TEST_F(EditBoxTest, APopupOnlyInterruptsTheTyping)
{
    TypingPhone phone;
    auto* box = add("box", 800);
    Input::tap(box);
    Input::type("half a");
    step();
    // Takes the touches away as a popup does. The keyboard closes, but the box doesn't report an
    // end; the list at the bottom has only one "box ends".
    scene->setAllowTouch(false);
    step();
    EXPECT_FALSE(phone.isOpen);
    Input::type("lost");
    phone.type("lost, too");
    Input::tap({ 320, 100 }); // taps the popup
    step();
    scene->setAllowTouch(true);
    step();
    // The keyboard returns without another tap and shows the text from before the interruption.
    EXPECT_TRUE(phone.isOpen);
    EXPECT_EQ(phone.text, "half a");
    phone.type("half a word");
    // The same spot as the tap during the popup, but now it ends the editing. The typed text is
    // reported before the end.
    Input::tap({ 320, 100 });
    step();
    EXPECT_FALSE(phone.isOpen);
    EXPECT_EQ(events, (Events { "box begins", "box: half a", "box: half a word", "box returns", "box ends" }));
}

class TextFieldTest : public StageTest, protected TextFieldDelegate {
protected:
    TextFieldTest()
    {
        field = TextField::create("your name", "", 24);
        field->setDelegate(this);
        scene->addChild(field);
    }
    // The return value tells the field whether the delegate has dealt with the event itself; on
    // true the field leaves out its own action, such as attaching or inserting.
    bool answer(const std::string& event)
    {
        events.push_back(event);
        return handled;
    }
    bool onAttach(TextField*) override { return answer("attach"); }
    bool onDetach(TextField*) override { return answer("detach"); }
    bool onInsertText(TextField*, const char* text, int bytes) override
    {
        // Uses the given length instead of relying on a zero at the end.
        return answer("insert " + std::string(text, size_t(bytes)));
    }
    bool onDeleteBackward(TextField* sender, const char* text, int bytes) override
    {
        sender->setString("a"); // the delegate deletes the character itself; the field mustn't delete another
        return answer("delete " + std::string(text, size_t(bytes)));
    }

    Ref<TextField> field;
    Events events;
    bool handled = false;
};

TEST_F(TextFieldTest, AsksItsDelegateFirst)
{
    handled = true;
    EXPECT_FALSE(field->attach());
    handled = false;
    EXPECT_TRUE(field->attach());
    Input::type("a\u4e2d");
    step();
    // Two characters, although they take 4 bytes.
    EXPECT_EQ(field->charCount(), 2);
    handled = true;
    Input::type("b");
    step();
    EXPECT_EQ(field->getText(), "a\u4e2d");
    handled = false;
    // The delegate has already cut the text to "a" and still answers false. A second deletion by
    // the field would leave it empty.
    Input::erase();
    step();
    EXPECT_EQ(field->getText(), "a"); // only one character was deleted
    Input::type("\n");
    step();
    EXPECT_FALSE(field->isAttached());
    EXPECT_EQ(
        events, (Events { "attach", "attach", "insert a\u4e2d", "insert b", "delete \u4e2d", "insert \n", "detach" }));
}

TEST_F(TextFieldTest, ShowsItsPlaceholderWhileEmpty)
{
    // getString() gives what is shown, including the placeholder, while getText() gives only what
    // was entered.
    EXPECT_EQ(field->getString(), "your name");
    field->setString("Zhao");
    EXPECT_EQ(field->getString(), "Zhao");
    field->setString("");
    EXPECT_EQ(field->getString(), "your name");
    EXPECT_EQ(field->getText(), "");
}

class BackTest : public StageTest { };

TEST_F(BackTest, TheBackKeyGoesToTheFrontLayerFirst)
{
    struct Screen : Layer {
        void keyBackClicked() override { pressed(); }
        // Must be set before the back key is pressed, because calling an empty std::function
        // throws.
        std::function<void()> pressed;
    };
    Events order;
    auto add = [&](const std::string& name, Node* parent, int z) {
        auto* screen = make<Screen>();
        // Copies the name, since the parameter is gone when the key arrives, but refers to the
        // list, which outlives the step.
        screen->pressed = [&order, name] { order.push_back(name); };
        screen->setKeysEnabled(true);
        parent->addChild(screen, z);
        return screen;
    };
    auto* view = add("view", scene, 0);
    add("behind the view", view, -1);
    add("popup", view, 1);
    auto* dialog = add("dialog", scene, 5);
    Input::back();
    step();
    // One key press reaches all four, from front to back: the dialog's 5 beats the view's 0, and
    // within the view the child at 1 comes before it and the child at -1 after it.
    EXPECT_EQ(order, (Events { "dialog", "popup", "view", "behind the view" }));

    order.clear();
    // The first layer to get the key removes the view while the key is still being passed on. The
    // view and its two children must then be left out, so the list stays empty.
    dialog->pressed = [&] { view->removeFromParent(); };
    Input::back();
    step();
    EXPECT_EQ(order, Events());
}
