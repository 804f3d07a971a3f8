#pragma once

#include "story/StoryAniEntity.h"

namespace engine {
class BitmapLabel;
class Sprite;
}
class ZQCCBNode;

// The plate with the speaker's name.
class StoryHeadTitle : public engine::Node {
public:
    static StoryHeadTitle* create() { return engine::make<StoryHeadTitle>(); }
    bool init() override;

    void setParam(const STORY_TITLE_PARAM& title); // if the title has no text, the previous name stays

private:
    engine::BitmapLabel* m_label = nullptr;
};

// The speaker: a portrait, the name, and sometimes a "tip", which is a small picture of the speaker's mood beside the
// portrait. The tip pops up after the head has arrived, and closes before the head leaves.
//
// Portraits and tips are scene files. Their sprite "icon" is mirrored, scaled and faded. A tip has the timelines "in",
// "tipani" and "out".
class StoryHead : public StoryAniEntity {
public:
    static StoryHead* create() { return engine::make<StoryHead>(); }
    bool init() override;

    bool setParam(const STORY_HEAD_PARAM& head); // if there's no portrait, returns false and shows no name
    bool hasTip() const { return m_tip; }
    bool isStay() const { return m_stay; }
    void onClean(); // removes the portrait, unless the head is set to stay

    void startAniIn() override;
    void startAniOut() override;
    engine::Size getContentSize() const override; // the size of the portrait

private:
    bool initWithFile(const std::string& name);
    void setTip(const STORY_HEAD_TIP_PARAM& tip);
    std::vector<engine::Node*> fadingParts() const;
    void onAniInFinished() override;
    void onAnimationComplete(ZQCCBNode* tip, const std::string& timeline);

    ZQCCBNode* m_portrait = nullptr;
    ZQCCBNode* m_tip = nullptr;
    StoryHeadTitle* m_title = nullptr;
    bool m_stay = false;
};
