#pragma once

#include "Extensions/ZQCCBNode.h"
#include "ModelManager/HeadManager.h"
#include "ModelManager/things/ContentKinds.h"

namespace engine {
class SpriteFrame;
class Texture;
}

// The common icon of all screens: a picture in a frame with a name, a count, a level and small marks, laid out by a
// scene file that the screen chooses; what that lacks isn't shown. A tap opens the detail of what it shows.
//
//     auto* icon = ZQIconNode::create("publish/Phase2/iconView_01.ccbi");
//     icon->setContent(kIconItem, itemId, count);
class ZQIconNode : public engine::Node, public MHeadmanger {
public: // nothing in the game uses setYuanIconVisible, setSuiPianIconVisible or setJingpoIconVisible
    static ZQIconNode* create(const std::string& path) { return engine::make<ZQIconNode>(path); } // null: unreadable
    static ZQIconNode* createForRow(); // without its name; a drag that begins on it moves the list
    using Node::init;
    bool init(const std::string& path) { return initWithFilename(path); }
    virtual bool initWithFilename(const std::string& path);
    ZQCCBNode* getCCBNode() const { return m_scene; }

    // What it shows. The picture of something unknown is hidden.
    void setContent(_eIconTypeIndex kind, int id, int count = 0, bool showZeroCount = false);
    void setPlayerIcon(uint64_t guid, int avatar, const std::string& name); // a general, -1 the heroine, -2 the hero
    void setBuildIcon(int buildingId);
    void handleHeadLoaded(const std::string& openId, engine::Texture* texture, bool downloaded) override;
    const std::string& getName() const { return m_name; }

    // Its parts, one by one
    void setIconSprite(const std::string& imagePath);
    void setIconSprite(engine::Texture* texture); // null: none
    void setIconSprite(engine::SpriteFrame* frame);
    void _setIconScale(float scale);
    float _getIconScale() const;
    void setIconPosIncr(float dx, float dy); // moves the picture, once and for all
    void setNameString(const std::string& name);
    void markNameShort(); // marks the name as a price that the player can't afford
    void setNameNodeVisible(bool visible) { m_scene->setChildVisible("nameNode", visible); }
    void setNameNodeVisibleDefault(bool visible) { m_showsName = visible; } // from the next name on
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

    // Taps. The handler gets this icon as its sender.
    void setButtonEvents(const Handler::Press& onTap) { m_onTap = onTap; }
    void setButtonEnable(bool enable) { m_scene->setChildVisible("iconButton", enable); }
    void setSwallowsTouches(bool swallow) { m_scene->setBtnSwallEvent("iconButton", swallow); }
    void unHighlight();

private:
    void onButton(engine::Object* sender, int event);
    void openPlayer();
    void showFramed(bool framed, float scale);
    void setMarkVisible(const char* name, bool visible);

    ZQCCBNode* m_scene = nullptr; // a child
    _eIconTypeIndex m_kind = kIconNothing;
    int m_id = 0;
    uint64_t m_player = 0;
    std::string m_name;
    Handler::Press m_onTap;
    float m_scale = 1; // as the scene file has it
    bool m_showsName = true, m_shifted = false;
};
