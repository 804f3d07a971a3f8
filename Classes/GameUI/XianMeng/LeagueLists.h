#pragma once

namespace engine {
class TableView;
}

// Leagues as rows, with a button to apply to them or to withdraw. They show what the XianMengDPManager holds.
namespace LeagueLists {

void showFound(engine::TableView& table); // the pages that have come, and a row that asks for the next
void showRanking(engine::TableView& table, bool mayApply);

}
