#pragma once

#include "engine/ui/edit_box.h"
#include "Extensions/SceneOwner.h"
#include "Framework/ZQView.h"
#include "network/commands/DataPacketHandler.h"

class ZQEditBox;

// Asks for the player's new name. The server's answer closes it.
class ReNameDlg : public SceneOwner<ZQView>, public engine::EditBoxDelegate, public MDataReceiveHandler {
public:
    static ReNameDlg* create() { return engine::make<ReNameDlg>(); }
    bool init() override;
    void onEnter() override;
    void onExit() override;

    void setName(const std::string& name);
    void randomName(); // from those that the server proposes; may come later
    void refreshCurName();

    int HandelDataReceive(unsigned command) override;
    void editBoxReturn(engine::EditBox* box) override;

private:
    void rename();
    void close();

    ZQEditBox* m_name = nullptr; // a member of the scene file, or null
};
