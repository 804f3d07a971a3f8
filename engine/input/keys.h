#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Layer;
class Node;

// Passes the keyboard, the back key and the tilt on to layers and to the text field in use.
//
// A phone's keyboard covers the game's field, so the phone shows the text in a field of its own. Both always hold the
// same text: `showKeyboard(turn, text)` sets the phone's field, and after each change there, `edit(turn, text)` returns
// the whole text. If the game accepts less, or changes the text itself, it sets the phone's field again with a new
// turn; both sides drop what was typed in the old turn. Calling `showKeyboard` with the same turn only requests the
// keyboard again, and `showKeyboard(0, "")` ends the typing.
namespace Keys {
void addKeyReceiver(Layer* layer);
void removeKeyReceiver(Layer* layer);
void addTiltReceiver(Layer* layer);
void removeTiltReceiver(Layer* layer);

void back(); // to every layer that listens on stage, front first
void text(std::string_view utf8); // typed; "\n" is the return key
void deleteBackward();
void edit(int turn, std::string_view utf8);
void tellHost(); // updates the phone's field, once a frame
void tellActions(); // logs typing and shaking, before the next action is logged
void tilt(double x, double y, double z, double time);
}

// Receives the typed text. Only one does at a time.
class TextReceiver {
public:
    virtual ~TextReceiver();
    virtual void onText(std::string_view utf8) = 0;
    virtual void onDelete() = 0;
    virtual void onReplaced() = 0; // another receiver gets the text from now on
    virtual std::string heldText() const = 0; // as it was typed
    // Whether a popup or dialog covers the field. Until that closes, nothing is typed, and the keyboard is hidden so as
    // not to cover the popup.
    virtual bool isCovered() const = 0;

    // Null: no receiver. Passing the current one requests the keyboard again, since the host may have hidden it without
    // notice.
    static void use(TextReceiver* receiver);
    static TextReceiver* current();
};

// A node's place in the drawing order of its tree: of two nodes, the one with the greater place is drawn in front.
std::vector<int> drawingOrder(const Node* node);

}
