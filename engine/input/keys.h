#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Layer;
class Node;

// The keyboard, the back key and the tilt, on their way to layers and to the text field in use.
//
// A phone's keyboard covers the field, so the phone shows what is typed in one of its own. Both always hold the same:
// `showKeyboard(turn, text)` gives the phone's field a text, and each change that the player makes there comes back
// whole by `edit(turn, text)`. If the game takes less, or changes the text itself, the phone's field gets what the
// game's holds, and a new turn: what was typed there before it heard of that is dropped on both sides. The same turn
// only asks for the keyboard once more, and `showKeyboard(0, "")` ends the typing.
namespace Keys {
void addKeyReceiver(Layer* layer);
void removeKeyReceiver(Layer* layer);
void addTiltReceiver(Layer* layer);
void removeTiltReceiver(Layer* layer);

void back(); // to every layer that listens on stage, front first
void text(std::string_view utf8); // typed; "\n" is the return key
void deleteBackward();
void edit(int turn, std::string_view utf8);
void tellHost(); // once a frame
void tellDeeds(); // typing and shaking go into the log before the next deed
void tilt(double x, double y, double z, double time);
}

// Who gets the typed text; one at a time.
class TextReceiver {
public:
    virtual ~TextReceiver();
    virtual void onText(std::string_view utf8) = 0;
    virtual void onDelete() = 0;
    virtual void onReplaced() = 0; // somebody else gets the text from now on
    virtual std::string heldText() const = 0; // as it was typed
    // Behind a popup or a question, say. Nothing is typed meanwhile, the keyboard would lie over them; then it comes
    // back.
    virtual bool isCovered() const = 0;

    // Null: nobody. The same receiver asks for the keyboard again: the host may have hidden it without a word.
    static void use(TextReceiver* receiver);
    static TextReceiver* current();
};

// The place of a node in the drawing of its tree: compared with another's, the greater one is drawn in front.
std::vector<int> drawingOrder(const Node* node);

}
