#pragma once

#include "Base/StringManager.h"
#include "engine/scene/timelines.h"
#include "Extensions/SceneFileNode.h"

// A node that shows a scene file. Nearly every screen, popup and effect contains such a node. The node is as large as
// the file's root, and its anchor is in the middle. Setters take the name of a member. If the member is missing or has
// the wrong type, the setter reports a flaw and does nothing.
//
//     auto* card = ZQCCBNode::create("publish/pet/pet_card.ccbi");
//     card->setLableTTF("name", pet.name);
//     card->setLableBMFont("level", pet.level);
//     card->runAnimationByName("open");
class ZQCCBNode : public SceneFileNode {
public:
    using Completed = engine::Callback<void(ZQCCBNode*, const std::string& timeline)>;

    // Null if the file can't be read.
    static ZQCCBNode* create(const std::string& path) { return engine::make<ZQCCBNode>(path); }
    ZQCCBNode() { ++s_ccbNodeCount; }
    ~ZQCCBNode() override { --s_ccbNodeCount; }
    using Node::init;
    bool init(const std::string& path) { return initWithFile(path); }
    virtual bool initWithFile(const std::string& path);

    // Counts the existing nodes, to find memory leaks.
    static int getAllCount() { return s_ccbNodeCount; }
    static void Log() { needLog = true; }
    // Logs all textures and sprite sheets, but only the first time after a call of Log.
    static void LogAllCCB();

    // Runs a timeline of the scene file. The members first take `tween` seconds to reach the timeline's first key.
    // Returns the timeline's index, or -1 if there's no such timeline.
    int runAnimationByName(const std::string& timeline, float tween = 0);
    // Runs a timeline of the nested scene file `name`.
    void runSubCCBAnimationByName(const std::string& name, const std::string& timeline);
    engine::Timelines* getAnimationManager() const { return m_timelines; }
    // Called at the end of a timeline, but only while this node is on stage and visible.
    void setAnimationCompletedCallback(const Completed& callback) { m_completed = callback; }

    // Texts. A DisplayText is a string, a STR_CONST or a number.
    void setLableTTF(const std::string& name, const DisplayText& text);
    void setLableTTFColor(const std::string& name, engine::Color color);
    void setLableBMFont(const std::string& name, const DisplayText& text);
    void setLableBMFColor(const std::string& name, engine::Color color);
    void setLabelTimerCnt(const std::string& name, int seconds);
    void setLableTalk(const std::string& name, bool rich, const std::string& text, bool showAll, int color);
    // Shows the text as rich text if it contains "<S>".
    void setLableTalkCheck(const std::string& name, const std::string& text, int color);
    void startTalkLabel(const std::string& name, int lettersPerSecond);
    bool isTalkOver(const std::string& name) const;

    // Buttons. To bind several of them at once, use `bind`.
    void setBtn(const std::string& name, const Handler::Press& onDown, const Handler::Press& onUp);
    void removeBtn(const std::string& name, const Handler::Press& onDown, const Handler::Press& onUp);
    void setBtnEnable(const std::string& name, bool enabled);
    void setBtnSwallEvent(const std::string& name, bool swallow);
    void setTouchPriority(const std::string& name, int priority);
    void setZQBtnSound(const std::string& name, const char* sound); // null: no sound

    // These functions accept members of any type.
    void setChildVisible(const std::string& name, bool visible);
    void setChildPos(const std::string& name, engine::Point position);
    void setChildPosX(const std::string& name, float x);
    void setChildPosY(const std::string& name, float y);
    engine::Size getChildContentSize(const std::string& name) const;
    void setChildTag(const std::string& name, int tag);
    int getChildTag(const std::string& name) const; // -1 if there's no such member
    void fitChildWidth(const std::string& name, float width); // shrinks the member if it's wider
    // Returns whether the member `name` is the object `sender`, which has sent an event.
    bool checkSender(const std::string& name, const engine::Object* sender) const;

    // Progress bars, in percent.
    void setProgress(const std::string& name, int percent);
    // Animates the bar for a second, with a particle effect at its moving end. With `wrap`, the bar first fills up,
    // then starts again from empty.
    void runProgress(
        const std::string& name, int from, int to, const std::string& particleName, float yOffset, bool wrap);

    // Pictures. If the new picture is missing, the sprite keeps the old one. A frame is given by its name if its sheet
    // is loaded, otherwise as "sheet.plist#frame.png".
    void setSpriteFrame(const std::string& name, const std::string& frameName);
    void setSprite(const std::string& name, const std::string& imageFile);
    void setSpriteFlipX(const std::string& name, bool flip);
    void setSpriteGray(const std::string& name, bool gray);

    void onEnter() override;
    void onExit() override;

private:
    void timelineCompleted(engine::Node* root, const std::string& timeline);

    static inline int s_ccbNodeCount = 0;
    static inline bool needLog = false;

    engine::WeakRef<engine::Timelines> m_timelines; // the timelines of the scene file's root node
    Completed m_completed;
};
