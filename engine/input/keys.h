#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Layer;
class Node;

// The keyboard, the back key and the tilt, on their way to layers and to the text field in use.
namespace Keys {
void addKeyReceiver(Layer* layer);
void removeKeyReceiver(Layer* layer);
void addTiltReceiver(Layer* layer);
void removeTiltReceiver(Layer* layer);

void back(); // to every layer that listens on stage, front first
void text(std::string_view utf8); // typed; "\n" is the return key
void deleteBackward();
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

    // Null: nobody. The host shows or hides its keyboard. The same receiver asks for it again: the host may have hidden it
    // without a word.
    static void use(TextReceiver* receiver);
    static TextReceiver* current();
};

// The place of a node in the drawing of its tree: compared with another's, the greater one is drawn in front.
std::vector<int> drawingOrder(const Node* node);

}
