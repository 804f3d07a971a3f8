#pragma once

#include "Framework/Screen.h"

namespace notice {
class noticeInfo;
}

// The notice board, with the notices for the player's server. The first notice is at the bottom. A tap on a notice
// shows its page in place of the list. The game doesn't remember which notices were read.
class NoticeListView : public Screen {
public:
    bool init() override;
    void onEnter() override;

private:
    void openNotice(int index);
    void showText(ZQCCBNode& page, const notice::noticeInfo& notice);
    void showPage(bool show);

    // The sprite sheet with the pictures for the notices.
    LoadedSheets m_sheets { "publish/Common/UI/common_n05.plist" };
};
