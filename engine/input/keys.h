#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Layer;
class Node;

// Passes typed text to the text field in use, and the back key and the accelerometer's data to layers.
//
// A phone's keyboard covers the game's field, so the phone shows the text in a field of its own. Both always hold the
// same text. `showKeyboard(turn, text)` sets the phone's field. After each change there, the phone passes the whole
// text to `edit`, with the same `turn`. If the game accepts less, or changes the text itself, it sets the phone's field
// again and increases `turn`. Edits with an older `turn` are then ignored. Calling `showKeyboard` with the same `turn`
// only requests the keyboard again, and `showKeyboard(0, "")` ends the typing.
namespace Keys {
void addKeyReceiver(Layer* layer);
void removeKeyReceiver(Layer* layer);
void addTiltReceiver(Layer* layer);
void removeTiltReceiver(Layer* layer);

void back(); // calls all key receivers on stage, front first
void text(std::string_view utf8); // typed text; "\n" is the return key
void deleteBackward();
void edit(int turn, std::string_view utf8);
void updateHostField(); // called once a frame; updates the phone's own text field
void logActions(); // logs the latest typing and shaking; called before any other action is logged
void tilt(double x, double y, double z, double time);
}

// Receives the typed text. Only one receiver is in use at a time.
class TextReceiver {
public:
    virtual ~TextReceiver();
    virtual void onText(std::string_view utf8) = 0;
    virtual void onDelete() = 0;
    virtual void onReplaced() = 0; // called when another receiver has taken over
    virtual std::string heldText() const = 0; // the text that the player has typed so far
    // Whether a popup covers the field. Until the popup closes, typed text is ignored, and the keyboard is hidden so as
    // not to cover the popup.
    virtual bool isCovered() const = 0;

    // Sets the receiver in use; null: none. Passing the current one again requests the keyboard again, since the host
    // may have hidden it without notice.
    static void use(TextReceiver* receiver);
    static TextReceiver* current();
};

// Returns a node's position in the drawing order of its tree. Of two nodes, the one with the greater result is in
// front.
std::vector<int> drawingOrder(const Node* node);

}
