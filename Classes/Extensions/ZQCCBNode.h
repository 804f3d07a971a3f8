#pragma once

#include "Base/StringManager.h"
#include "engine/scene/timelines.h"
#include "Extensions/SceneFileNode.h"

// A scene file as a node: nearly every screen, popup and effect is one. The node's centre is the tree's. Setters take
// the name of a member; if it's missing or has the wrong type, that's a flaw and they do nothing.
//
//     auto* card = ZQCCBNode::create("publish/pet/pet_card.ccbi");
//     card->setLableTTF("name", pet.name);
//     card->setLableBMFont("level", pet.level);
//     card->runAnimationByName("open");
class ZQCCBNode : public SceneFileNode {
public: // nothing in the game uses LogAllCCB, setBtn, removeBtn, setChildTag or checkSender
    using Completed = engine::Callback<void(ZQCCBNode*, const std::string& timeline)>;

    static ZQCCBNode* create(const std::string& path) { return engine::make<ZQCCBNode>(path); } // null: not readable
    ZQCCBNode() { ++s_ccbNodeCount; }
    ~ZQCCBNode() override { --s_ccbNodeCount; }
    using Node::init;
    bool init(const std::string& path) { return initWithFile(path); }
    virtual bool initWithFile(const std::string& path);

    // For finding memory leaks.
    static int getAllCount() { return s_ccbNodeCount; }
    static void Log() { needLog = true; }
    static void LogAllCCB(); // logs textures and sheets, once after each Log

    // Timelines. A tween is the time to reach the first key, in seconds. Returns the timeline's number, or -1.
    int runAnimationByName(const std::string& timeline, float tween = 0);
    void runSubCCBAnimationByName(const std::string& name, const std::string& timeline); // of a nested scene file
    engine::Timelines* getAnimationManager() const { return m_timelines; }
    // Called only while this node is on stage and visible.
    void setAnimationCompletedCallback(const Completed& callback) { m_completed = callback; }

    // Texts: a text, a STR_CONST or a number.
    void setLableTTF(const std::string& name, const DisplayText& text);
    void setLableTTFColor(const std::string& name, engine::Color color);
    void setLableBMFont(const std::string& name, const DisplayText& text);
    void setLableBMFColor(const std::string& name, engine::Color color);
    void setLabelTimerCnt(const std::string& name, int seconds);
    void setLableTalk(const std::string& name, bool rich, const std::string& text, bool showAll, int color);
    void setLableTalkCheck(const std::string& name, const std::string& text, int color); // rich when it has an "<S>"
    void startTalkLabel(const std::string& name, int lettersPerSecond);
    bool isTalkOver(const std::string& name) const;

    // Buttons. `bind` does this for a whole table.
    void setBtn(const std::string& name, const Handler::Press& onDown, const Handler::Press& onUp);
    void removeBtn(const std::string& name, const Handler::Press& onDown, const Handler::Press& onUp);
    void setBtnEnable(const std::string& name, bool enabled);
    void setBtnSwallEvent(const std::string& name, bool swallow);
    void setTouchPriority(const std::string& name, int priority);
    void setZQBtnSound(const std::string& name, const char* sound); // null: silent

    // Any member.
    void setChildVisible(const std::string& name, bool visible);
    void setChildPos(const std::string& name, engine::Point position);
    void setChildPosX(const std::string& name, float x);
    void setChildPosY(const std::string& name, float y);
    engine::Size getChildContentSize(const std::string& name) const;
    void setChildTag(const std::string& name, int tag);
    int getChildTag(const std::string& name) const; // -1: no such member
    void fitChildWidth(const std::string& name, float width); // a wider text is drawn smaller
    bool checkSender(const std::string& name, const engine::Object* sender) const; // whether this member sent an event

    // Bars, in percent.
    void setProgress(const std::string& name, int percent);
    // Animates the bar for a second, with a particle at its moving end. With `wrap` the bar fills up and starts again
    // from empty.
    void runProgress(
        const std::string& name, int from, int to, const std::string& particleName, float yOffset, bool wrap);

    // Pictures. A missing one leaves the sprite as it was.
    void setSpriteFrame(const std::string& name, const std::string& frameName); // or "sheet.plist#frame.png"
    void setSprite(const std::string& name, const std::string& imageFile);
    void setSpriteFlipX(const std::string& name, bool flip);
    void setSpriteGray(const std::string& name, bool gray);

    void onEnter() override;
    void onExit() override;

private:
    void timelineCompleted(engine::Node* root, const std::string& timeline);

    static inline int s_ccbNodeCount = 0;
    static inline bool needLog = false;

    engine::WeakRef<engine::Timelines> m_timelines; // the root's
    Completed m_completed;
};
