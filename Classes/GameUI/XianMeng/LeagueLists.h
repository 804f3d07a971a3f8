#pragma once

namespace engine {
class TableView;
}

// Shows leagues as rows with a button to apply or to withdraw the application. The data comes from the
// XianMengDPManager.
namespace LeagueLists {

void showFound(engine::TableView& table); // the leagues that have been received so far, and a row that requests more
void showRanking(engine::TableView& table);

}
