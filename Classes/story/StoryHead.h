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

    void setParam(const STORY_TITLE_PARAM& title); // without a text, the previous name stays

private:
    engine::BitmapLabel* m_label = nullptr;
};

// The speaker: a portrait, the name, and maybe a mood beside it (the tip). A head with a tip has arrived only when the
// tip has popped up, and leaves only after it.
//
// Both are scene files with a sprite "icon", which is what is mirrored, scaled and faded. A tip has the timelines "in",
// "tipani" and "out".
class StoryHead : public StoryAniEntity {
public:
    static StoryHead* create() { return engine::make<StoryHead>(); }
    bool init() override;

    bool setParam(const STORY_HEAD_PARAM& head); // false: there is no portrait, and no name shows
    bool hasTip() const { return m_tip; }
    bool isStay() const { return m_stay; }
    void onClean(); // the portrait goes, unless the head stays

    void startAniIn() override;
    void startAniOut() override;
    engine::Size getContentSize() const override; // the portrait's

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
