#pragma once

#include "Extensions/ZQCCBNode.h"
#include "ModelManager/HeadManager.h"
#include "ModelManager/things/ContentKinds.h"

namespace engine {
class SpriteFrame;
class Texture;
}

// An icon with a frame, a name, a count, a level and small marks. Most screens use it. Each screen can choose a scene
// file for the layout. Parts that the file doesn't have aren't shown. A tap opens the details of the thing.
//
//     auto* icon = ZQIconNode::create("publish/Phase2/iconView_01.ccbi");
//     icon->setContent(kIconItem, itemId, count);
class ZQIconNode : public engine::Node, public MHeadmanger {
public:
    // Null if the file can't be read.
    static ZQIconNode* create(const std::string& path) { return engine::make<ZQIconNode>(path); }
    // Creates an icon for a list. It has no name, and the player can scroll the list by dragging the icon.
    static ZQIconNode* createForRow();
    using Node::init;
    bool init(const std::string& path) { return initWithFilename(path); }
    virtual bool initWithFilename(const std::string& path);
    ZQCCBNode* getCCBNode() const { return m_scene; }

    // Shows a thing. If the thing is unknown, there's no picture.
    void setContent(_eIconTypeIndex kind, int id, int count = 0, bool showZeroCount = false);
    // `avatar` is a general's id, -1 for the heroine or -2 for the hero.
    void setPlayerIcon(uint64_t guid, int avatar, const std::string& name);
    void setBuildIcon(int buildingId);
    void handleHeadLoaded(const std::string& openId, engine::Texture* texture, bool downloaded) override;
    const std::string& getName() const { return m_name; }

    // These functions change single parts of the icon.
    void setIconSprite(const std::string& imagePath);
    void setIconSprite(engine::Texture* texture); // null removes the picture
    void setIconSprite(engine::SpriteFrame* frame);
    void _setIconScale(float scale);
    float _getIconScale() const;
    void setIconPosIncr(float dx, float dy); // moves the picture, but only once: later calls have no effect
    void setNameString(const std::string& name);
    void markNameShort(); // colours the name red, for a price that the player can't afford
    void setNameNodeVisible(bool visible) { m_scene->setChildVisible("nameNode", visible); }
    void setNameNodeVisibleDefault(bool visible) { m_showsName = visible; } // takes effect when the next name is set
    void setCount(int count);
    void setCount(int part, int whole);
    void setCountColor(engine::Color color);
    void setCountNodeVisible(bool visible) { m_scene->setChildVisible("numNode", visible); }
    void setLevel(int level, bool withWord);
    void setLevelVisible(bool visible) { setMarkVisible("levelLabel", visible); }
    void setYuanIconVisible(bool visible) { setMarkVisible("yuanIcon", visible); }
    void setSuiPianIconVisible(bool visible) { setMarkVisible("suiPianIcon", visible); }
    void setJingpoIconVisible(bool visible) { setMarkVisible("jingpoIcon", visible); }
    void setBlingNodeVisible(bool visible) { m_scene->setChildVisible("blingNode", visible); }

    // These functions are for taps on the icon. The handler's sender is this ZQIconNode.
    void setButtonEvents(const Handler::Press& onTap) { m_onTap = onTap; }
    void setButtonEnable(bool enable) { m_scene->setChildVisible("iconButton", enable); }
    void setSwallowsTouches(bool swallow) { m_scene->setBtnSwallEvent("iconButton", swallow); }
    void unHighlight();

private:
    void onButton(engine::Object* sender, int event);
    void openPlayer();
    void showFramed(bool framed, float scale);
    void setMarkVisible(const char* name, bool visible);

    ZQCCBNode* m_scene = nullptr;
    _eIconTypeIndex m_kind = kIconNothing;
    int m_id = 0;
    uint64_t m_player = 0;
    std::string m_name;
    Handler::Press m_onTap;
    float m_scale = 1; // the picture's scale in the scene file
    bool m_showsName = true, m_shifted = false;
};
