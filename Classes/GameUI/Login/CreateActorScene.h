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
    void randomName(); // takes a name that the server proposes, which may arrive later
    void setCreateName(const std::string& name); // an empty name changes nothing
    const std::string& typedName() const;
    void onCreateActor();
    void onSendCreate(const std::string& name);
    void allowCreating(bool allow);

    LoadedSheets m_sheets { "publish/story/story0.plist" };
    ZQCCBNode* m_confirm = nullptr; // placed in the scene
    Gender m_gender = kMale;
    std::string m_textBefore; // a proposed name replaces this text, unless the player has changed it meanwhile
};
