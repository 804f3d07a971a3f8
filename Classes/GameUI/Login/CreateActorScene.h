#pragma once

#include "Framework/Screen.h"
#include "ModelManager/ReplyViews.h"

// Here a new player chooses a gender and a name.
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
    void randomName(); // replaces the text with a name from the server, as soon as there is one
    void setCreateName(const std::string& name); // does nothing if the name is empty
    const std::string& typedName() const;
    void onCreateActor();
    void onSendCreate(const std::string& name);
    void allowCreating(bool allow);

    LoadedSheets m_sheets { "publish/story/story0.plist" };
    ZQCCBNode* m_confirm = nullptr; // a node of this scene
    Gender m_gender = kMale;
    // What the input field contained when a name was requested. If the player has typed something else since, the name
    // that the server proposes is ignored.
    std::string m_textBefore;
};
