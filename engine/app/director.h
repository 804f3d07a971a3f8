#pragma once

#include "engine/base/geometry.h"
#include "engine/base/object.h"

#include <array>
#include <string>

namespace engine {

class Scene;

// How the design size is fitted to the frame.
enum class Fit {
    ShowAll, // the whole design is visible and centred, with black bars whose touches are ignored
    FixedHeight, // the height is kept and the width follows the frame
};

using Matrix = std::array<float, 16>; // column by column

// The surface that the host provides.
struct View {
    Size frameSize; // pixels
    Rect viewport; // pixels: the part of the frame that shows the design
};

// Runs the frames: scene change; posted functions and HTTP answers; touch and keys; timers; actions; timelines and
// particles; drawing; pool.
class Director {
public:
    static Director& get();

    // Called by the host, with its GL context current.
    void setFrameSize(int width, int height); // the first call sets the renderer up
    void drawFrame(); // one frame in real time; called once per animation interval
    void step(double seconds); // one frame of exactly that length; needs no display
    void setDrawing(bool drawing) { m_drawing = drawing; } // off for frames that aren't looked at
    void restoreContext(); // after the GL context was lost
    void enterBackground();
    void enterForeground();
    bool hasEnded() const { return m_ended; }

    // Scenes: the change comes at the start of the next frame, and the last request of a frame wins. The new scene's
    // `init` runs while the old one is on stage.
    void runScene(Scene* first);
    void replaceScene(Scene* next);
    Scene* getRunningScene() const; // null before the first
    Scene* getNextScene() const; // the pending one or null
    void end() { m_ended = true; } // quits after this frame

    // With FixedHeight the width may be 0: it follows from the frame. Until this is called, the design size is the
    // frame size.
    void setDesignSize(float width, float height, Fit fit);
    Size getWinSize() const { return m_designSize; }
    Size getVisibleSize() const { return m_designSize; }
    Point getVisibleOrigin() const { return {}; }
    const View* getView() const; // null until the renderer was first set up
    Point toDesign(Point windowPoint) const; // window: pixels, origin top left
    Point toWindow(Point designPoint) const;
    bool isInDesign(Point windowPoint) const; // false on the black bars

    void setAnimationInterval(double seconds) { m_interval = seconds; }
    double getAnimationInterval() const { return m_interval; }
    void stopAnimation();
    void startAnimation();

    int drawCalls() const { return m_drawCalls; } // of the last frame
    // Frees textures and glyphs that only the caches hold. Frames of added sheets stay.
    void dropUnused();
    // To be called after files have changed: pictures, sheets and bitmap fonts are reloaded when they're next
    // requested. Nodes keep what they show.
    void forgetFiles();

    // Neither holds node transforms.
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
    Size m_wantedDesign; // as set; 0 x 0 until then
    Fit m_fit = Fit::ShowAll;
    View m_view;
    Matrix m_projection {};
    Matrix m_modelView {};
    double m_interval = 1 / 30.0;
    double m_lastFrame = -1; // when the last frame began; below 0: the next one counts no time
    double m_updatesEnded = 0;
    double m_stopped = 0; // when the animation was last stopped
    int m_drawCalls = 0;
    bool m_ready = false;
    bool m_inFrame = false;
    bool m_animating = true;
    bool m_drawing = true;
    bool m_ended = false;
};

// The frontmost scene-file member on stage with that name, or null.
Node* findMember(const std::string& name);
// What the player would see, as PNG.
bool saveFrame(const std::string& file);

}
