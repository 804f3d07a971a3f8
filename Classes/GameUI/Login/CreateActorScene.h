#pragma once

#include "Framework/Screen.h"
#include "ModelManager/ReplyViews.h"

// Where a new player chooses a gender and a name.
class CreateActorScene : public Screen, public CharacterView {
public:
    ~CreateActorScene() override;
    bool init() override;
    void refresh() override;
    void onEnter() override;
    void onExit() override;

    void onNotifyMsgErr() override { allowCreating(true); }

private:
    enum Gender { kFemale = 0, kMale = 1 };

    void choose(Gender gender);
    void randomName(); // from those that the server proposes; may come later
    void setCreateName(const std::string& name); // none: the old one stays
    const std::string& typedName() const;
    void onCreateActor();
    void onSendCreate(const std::string& name);
    void allowCreating(bool allow);

    SheetUse m_sheets { "publish/story/story0.plist" };
    ZQCCBNode* m_confirm = nullptr; // placed in the scene
    Gender m_gender = kMale;
    std::string m_textBefore; // what a proposed name replaces, unless the player has typed meanwhile
};
