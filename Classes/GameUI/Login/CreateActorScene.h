#pragma once

#include "engine/ui/edit_box.h"
#include "Extensions/SceneOwner.h"
#include "Extensions/ZQPlistManager.h"
#include "Framework/ZQView.h"
#include "network/commands/DataPacketHandler.h"
#include "network/commands/ReplyViews.h"

class ZQEditBox;

// Where a new player chooses to be a man or a woman, and a name.
class CreateActorScene : public SceneOwner<ZQView>,
                         public engine::EditBoxDelegate,
                         public MDataReceiveHandler,
                         public CharacterView {
public:
    static CreateActorScene* create() { return engine::make<CreateActorScene>(); }
    ~CreateActorScene() override;
    bool init() override;
    void onEnter() override;
    void onExit() override;

    void setGender(int gender); // 1 male, 0 female
    void setCreateName(const std::string& name);

    void onNotifyMsgErr() override;
    int HandelDataReceive(unsigned command) override;
    void editBoxReturn(engine::EditBox* box) override;

private:
    void onClickMale() { choose(1); }
    void onClickFemale() { choose(0); }
    void choose(int gender);
    void onChangeName();
    void onCreateActor();
    void onSendCreate();
    void showWhetherNamed();

    SheetUse m_sheets { "publish/story/story0.plist" };
    ZQEditBox* m_name = nullptr; // members of the scene file, or null
    ZQCCBNode* m_confirm = nullptr; // a child of one
    int m_gender = 1;
    bool m_randomNames = false; // a new choice also brings a new name
};
