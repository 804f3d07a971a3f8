// Steps at which the player chooses an answer, or a place in a picture. They have no timeout.

#include "Base/AudioManager.h"
#include "engine/action/actions.h"
#include "engine/ui/menu.h"
#include "engine/ui/tap.h"
#include "Extensions/ZQCCBNode.h"
#include "Framework/ViewIds.h"
#include "ModelManager/GuideManager.h"
#include "story/DialogueStep.h"

#include <algorithm>
#include <array>

using namespace engine;

namespace {

// Shows a speaker, sometimes a text, and in front of them a panel with the choices.
class QuestionStep : public DialogueStep {
protected:
    // The subclasses fill the panel before they call this, because the panel starts to arrive
    // here. The head is drawn at 0, the text at 5 and the choices at 10, so the text can't cover
    // the choices.
    void ask(const auto& record)
    {
        useHead(record.head, 0);
        head().startAniIn();
        if (record.msg.text.empty()) {
            box().setVisible(false);
        } else {
            say(record.msg, 5);
            box().playSound();
        }
        attach(*m_panel, 10);
        debounceTaps(*m_panel); // many players tap quickly through the text before a question
        // startAniIn reads both the kind of animation and the place, so they must be set before
        // it.
        m_panel->setAniParam(record.ani, storyPlace(record.x, record.y));
        m_panel->startAniIn();
    }

    bool isOver() override { return m_chosen; }

    void onExit() override
    {
        setStateExited();
        head().startAniOut();
        box().startAniOut();
        m_panel->startAniOut();
    }

    // The head decides when the step is over, because it may need the longest: its tip closes
    // before it starts to leave. If the panel finishes first, the head is still ANI_STATE_SHOWN
    // and the step waits.
    void onAniOutFinished(StoryAniEntity* entity) override
    {
        if (entity == m_panel)
            m_panel->removeFromParent(false);
        if (getState() == STEP_STATE_EXITED && head().state() == StoryAniEntity::ANI_STATE_HIDDEN)
            setStateOver();
    }

    void onClean() override
    {
        // The head can also finish before the panel, which is then still attached.
        m_panel->removeFromParent();
        detachUnlessTheyStay();
    }

    Ref<StoryAniEntity> m_panel = createEntity();
    bool m_chosen = false;
};

class StoryOptionStep : public QuestionStep {
public:
    // Creates the lines once, and each record only refills them. From back to front, the panel
    // holds the paper at 0, the backgrounds at 5 and the menu at 15.
    bool init()
    {
        m_panel->addChild(m_paper, 0);
        m_panel->addChild(m_menu, 15);
        for (auto& line : m_lines) {
            line.item = TextMenuItem::create(
                " ", kTextFont, 20, Callback<void(Object*)>::weak(this, &StoryOptionStep::onSeleceted));
            line.item->setColor(kStoryInk);
            m_menu->addChild(line.item);
            m_panel->addChild(line.behind = Node::create(), 5);
        }
        return true;
    }

private:
    static constexpr float kLineWidth = 512, kFinger = 64;

    struct Line {
        // Both nodes belong to their parents, m_menu and m_panel. Clearing a line hides or empties
        // them but never removes them, so the pointers stay valid.
        TextMenuItem* item = nullptr;
        Node* behind = nullptr; // contains the line's background and arrow
        STORY_ACTION_PARAM action;
    };

    void onParam(const StoryStepParam::Body& body) override
    {
        auto& record = std::get<STORY_OPTION_PARAM>(body);
        m_chosen = false;
        // The cast turns a negative slot into a huge number: -1 becomes 4294967295 and fails the
        // same test as a slot that is too high.
        auto hasSlot = [this](auto& option) { return unsigned(option.slot) < m_lines.size(); };
        // This is also true for an empty list, so items[0] exists below.
        if (std::ranges::none_of(record.items, hasSlot))
            return setStateOver(); // there's nothing that the player could choose

        m_paper->setVisible(!record.panelBg.empty());
        // Must come before fill, which adds the menu's position to that of each background. A font
        // size of 20 and a spacing of 10 give -(60 + 10) / 2 = -35. The pitch is then 30, and
        // slots 0, 1 and 2 lie at -35, -5 and 25 in the panel.
        m_menu->setPosition(0, float(-(3 * record.items[0].fontSize + record.spacing) / 2));
        clearMenuItem();
        for (auto& option : record.items)
            if (hasSlot(option))
                fill(m_lines[size_t(option.slot)], option, record.spacing);
        ask(record);
    }

    void clearMenuItem()
    {
        for (auto& line : m_lines) {
            line.item->setVisible(false); // an invisible item doesn't get taps either
            line.behind->removeAllChildren();
        }
    }

    void fill(Line& line, const STORY_OPTION_ITEM& option, int spacing)
    {
        auto& item = *line.item;
        line.action = option.action;
        item.setTag(option.slot);
        item.setVisible(true);
        item.setFont(option.fontName, float(option.fontSize));
        item.setText(option.text);

        float pitch = float(spacing + option.fontSize), textHeight = item.getLabel()->getContentSize().height;
        // With font size 30, spacing 10 and a text height of 36, the pitch is 40 and the height is
        // max(43.2, 40) = 43.2. With spacing 50 the pitch is 80, which kFinger limits to 64, so
        // the height is 64.
        float height = std::max(textHeight * 1.2f, std::min(pitch, kFinger));
        item.setContentSize({ kLineWidth, height });
        item.setLabelPosition({ kLineWidth / 2, height / 2 - textHeight * 0.1f });
        item.setPosition(0, float(option.slot) * pitch);

        // Two options may name the same slot. The later one wins, and must not add its background
        // to the earlier one's.
        line.behind->removeAllChildren();
        // The item's position is relative to m_menu, but this node is a child of m_panel.
        line.behind->setPosition(item.getPosition() + m_menu->getPosition() - Point { 0, 3 });
        if (auto* background = ZQCCBNode::create(option.bgName.empty() ? "publish/story/choice_bg" : option.bgName))
            line.behind->addChild(background);
        if (auto* arrow = option.showTip ? ZQCCBNode::create(kStoryArrow) : nullptr) {
            arrow->setPosition(-220, 0);
            arrow->with<Node>("anrow", [](Node& sprite) { sprite.setRotation(270); });
            arrow->runAnimationByName("tita_h");
            line.behind->addChild(arrow);
        }
    }

    void onAniInFinished(StoryAniEntity* entity) override
    {
        if (entity == &head())
            GuideManager::Instance()->onViewChange(0, kAffectionPlaceView); // continues the guide about dating generals
        QuestionStep::onAniInFinished(entity);
    }

    void onSeleceted(Object* sender)
    {
        // Set before the action runs, so that isOver is already true if the action ends the step.
        m_chosen = true;
        m_controller->excuteAction(m_lines[size_t(as<Node>(sender)->getTag())].action);
        AudioManager::Instance()->PlayEffect("anniu");
    }

    Ref<Node> m_paper = storySprite("msgbg.png");
    Ref<Menu> m_menu = Menu::create();
    std::array<Line, STORY_OPTION_PARAM::kMostItems> m_lines;
};

// Shows a picture in which the player touches a place. The picture is a scene file, and each place is a node in that
// file. The positions of these nodes are relative to the file's node "touchroot".
class StoryTouchStep : public QuestionStep {
    static constexpr float kReactionTime = 1;

    void onParam(const StoryStepParam::Body& body) override
    {
        auto& record = std::get<STORY_TOUCH_PARAM>(body);
        m_chosen = m_touched = false;
        // A percentage, so 150 becomes 1.5. showPicture needs it, because show applies it to each
        // node.
        m_scale = float(record.scale) / 100;
        m_panel->removeAllChildren();
        if (record.ccbName.empty() || record.items.empty() || !showPicture(record))
            return setStateOver();
        ask(record);
    }

    // Returns false if there's nothing to touch. The caller then ends the step, which would
    // otherwise wait forever for a choice.
    bool showPicture(const STORY_TOUCH_PARAM& record)
    {
        auto* picture = ZQCCBNode::create(findScene(record.ccbName, { kCards, kProps }));
        auto* origin = picture ? picture->member("touchroot") : nullptr;
        if (!origin)
            return false;

        auto* menu = Menu::create();
        menu->setAnchorPoint({});
        menu->setPosition(origin->getPosition());
        for (auto& place : record.items) {
            auto* area = picture->member(place.nodeName);
            if (!area)
                continue;
            // The item keeps its own copy of the place, so a touch doesn't depend on the record.
            // The weak reference makes a touch do nothing once the step is gone.
            auto* item = MenuItem::create([step = WeakRef(this), place](Object*) {
                if (step)
                    step->onSeleceted(place);
            });
            item->setName(place.nodeName);
            // The index in record.items, which works because `place` is a reference into that
            // list. If the second of three nodes is missing, the tags are 0 and 2.
            item->setTag(int(&place - record.items.data()));
            item->setContentSize(area->getContentSize());
            item->setPosition(area->getPosition());
            menu->addChild(item);
        }
        if (menu->getChildrenCount() == 0)
            return false;
        show(*picture, 0);
        show(*menu, 100);
        return true;
    }

    void show(Node& node, int z)
    {
        node.setScale(m_scale);
        m_panel->addChild(&node, z);
    }

    // m_touched blocks further touches at once, while m_chosen stays false until the reaction has
    // been shown, so that isOver doesn't end the step too early.
    void onSeleceted(const STORY_TOUCH_ITEM& place)
    {
        if (std::exchange(m_touched, true))
            return;
        m_action = place.action;
        auto path = format("publish/story/charactor/%s.ccbi", place.userData);
        auto* reaction = place.userData.empty() ? nullptr : ZQCCBNode::create(path);
        if (!reaction)
            return excuteMenuItemAction();
        show(*reaction, 10);
        reaction->runAction(Sequence::create(Delay::create(kReactionTime),
            Call::create(Callback<void()>::weak(this, &StoryTouchStep::excuteMenuItemAction)), RemoveSelf::create()));
    }

    void excuteMenuItemAction()
    {
        m_chosen = true;
        m_controller->excuteAction(m_action);
    }

    STORY_ACTION_PARAM m_action;
    float m_scale = 1;
    bool m_touched = false; // only the first touch counts
};

}

// The argument only selects the overload by its type. The step gets its data later, in onParam.
StoryStep* createStep(const STORY_OPTION_PARAM&)
{
    return make<StoryOptionStep>();
}

StoryStep* createStep(const STORY_TOUCH_PARAM&)
{
    return make<StoryTouchStep>();
}
