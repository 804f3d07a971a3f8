#pragma once

#include "Framework/Screen.h"

namespace notice {
class noticeInfo;
}

// The notice board: the notices for the player's server, the first at the bottom. A tap on a notice replaces the list
// by its page. Nothing is marked as read.
class NoticeListView : public Screen {
public:
    bool init() override;
    void onEnter() override;

private:
    void openNotice(int index);
    void showText(ZQCCBNode& page, const notice::noticeInfo& notice);
    void showPage(bool show);

    LoadedSheets m_sheets { "publish/Common/UI/common_n05.plist" }; // the table names its pictures
};
