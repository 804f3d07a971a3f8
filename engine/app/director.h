#pragma once

#include "engine/base/geometry.h"
#include "engine/base/object.h"

#include <array>
#include <string>

namespace engine {

class Scene;

// How the design size is fitted to the frame.
enum class Fit {
    ShowAll, // the whole design is visible and centred, between black bars where touches are ignored
    FixedHeight, // the height is kept and the width follows the frame
};

using Matrix = std::array<float, 16>; // column by column

// The surface that the host provides.
struct View {
    Size frameSize; // pixels
    Rect viewport; // pixels: the part of the frame in which the game is drawn; the rest is black
};

// Runs the game frame by frame. Each frame does the following, in this order: scene change, posted functions and HTTP
// replies, touches and keys, timers, actions, timelines and particles, drawing, release of autoreleased objects.
class Director {
public:
    static Director& get();

    // Called by the host, with its GL context current.
    void setFrameSize(int width, int height); // the first call sets the renderer up
    void drawFrame(); // one frame in real time; called once per animation interval
    void step(double seconds); // one frame of exactly that length; needs no display
    void setDrawing(bool drawing) { m_drawing = drawing; } // false: frames run without being drawn
    void restoreContext(); // called after the GL context was lost
    void enterBackground();
    void enterForeground();
    bool hasEnded() const { return m_ended; }

    // A requested scene change happens at the start of the next frame. If several are requested in one frame, the last
    // one wins. The new scene's `init` runs while the old scene is still on stage.
    void runScene(Scene* first);
    void replaceScene(Scene* next);
    Scene* getRunningScene() const; // null before the first scene
    Scene* getNextScene() const; // the scene that the next frame will change to, or null
    void end() { m_ended = true; } // quits after this frame

    // With FixedHeight the width may be 0, since it's computed from the frame. Until this is called, the design size is
    // the frame size.
    void setDesignSize(float width, float height, Fit fit);
    Size getWinSize() const { return m_designSize; }
    Size getVisibleSize() const { return m_designSize; }
    Point getVisibleOrigin() const { return {}; }
    const View* getView() const; // null until `setFrameSize` was called
    Point toDesign(Point windowPoint) const; // windowPoint: pixels, origin top left
    Point toWindow(Point designPoint) const;
    bool isInDesign(Point windowPoint) const; // false on the black bars

    void setAnimationInterval(double seconds) { m_interval = seconds; }
    double getAnimationInterval() const { return m_interval; }
    void stopAnimation();
    void startAnimation();

    int drawCalls() const { return m_drawCalls; } // during the last frame
    // Frees textures and glyphs that only the caches hold. Keeps the frames of added sheets, with their textures.
    void dropUnused();
    // To be called after files have changed: pictures, sheets and bitmap fonts are reloaded when they're next
    // requested. Nodes keep what they show.
    void forgetFiles();

    // Neither matrix includes the transforms of nodes.
    const Matrix& getProjection() const { return m_projection; }
    const Matrix& getModelView() const { return m_modelView; }

private:
    Director();
    void frame(double time, double sinceUpdates);
    void changeScene();
    void applySizes();
    void draw();
    friend bool saveFrame(const std::string& file);

    Ref<Scene> m_running;
    Ref<Scene> m_next;
    Size m_frameSize;
    Size m_designSize;
    Size m_wantedDesign; // as passed to `setDesignSize`; 0 x 0 before that
    Fit m_fit = Fit::ShowAll;
    View m_view;
    Matrix m_projection {};
    Matrix m_modelView {};
    double m_interval = 1 / 30.0;
    double m_lastFrame = -1; // when the last frame began; negative: the next frame's duration counts as 0
    double m_updatesEnded = 0;
    double m_stopped = 0; // when `stopAnimation` was last called
    int m_drawCalls = 0;
    bool m_ready = false;
    bool m_inFrame = false;
    bool m_animating = true;
    bool m_drawing = true;
    bool m_ended = false;
};

// Finds a node on stage by its name in the scene file. Returns the frontmost one, or null.
Node* findMember(const std::string& name);
// Saves a PNG of what the player would see.
bool saveFrame(const std::string& file);

}
