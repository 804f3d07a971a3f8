// Scene files that several screens share. A change for one screen mustn't remove what the others need.

#include "engine/text/bitmap_label.h"
#include "engine/ui/button.h"
#include "Extensions/ZQTableView.h"
#include "tests/common/shared.h"

#include <sstream>

using namespace engine;

namespace {

using SharedFilesTest = SharedTest;

// Checks each name in the list on its own and goes on after a failure, so one run reports all
// members of a file that are absent or of another type.
template <class T>
void expectMembers(const ZQCCBNode& file, const char* names)
{
    // Extraction splits at white space, so an empty list checks nothing. A list written as two
    // literals needs a space at the seam: without the one after itemTypePanel, the next name would
    // be read as "itemTypePanelallbtn".
    std::istringstream list(names);
    for (std::string name; list >> name;)
        EXPECT_TRUE(as<T>(file.member(name))) << name;
}

}

// A screen that starts to use another member of one of these files needs its name here, since a
// member that isn't listed can disappear without a failure.
TEST_F(SharedFilesTest, HaveTheMembersOfAllTheirUsers)
{
    const struct {
        const char* path;
        // The names are grouped by the type that the users need. The empty defaults let a row
        // leave out a group, but the groups it has must keep the order of these fields, because
        // C++ demands it of designated initializers.
        const char *nodes = "", *sprites = "", *labels = "", *bitmapLabels = "", *buttons = "", *tables = "";
    } files[] = {
        { .path = "Common/UI/liebiao_bg_dj",
            .nodes = "first_tab second_tab thered_tab list_title list_bottom list_return moneyPanel itemTypePanel "
                     "allbtn xiaohaobtn shuipianbtn cailiaobtn salenode soldMoneyNode rebackTipNode",
            .sprites = "bagicon",
            .labels = "zerostr yaopin slilver gold totalsiliver totalcount",
            .bitmapLabels = "titlename cmpBtnWenzi",
            .buttons = "allalphabtn xiaohaoalphabtn suipianalphabtn cailiaoalphabtn compareBtn backbtn salebtn",
            .tables = "general_list selllist" },
        { .path = "Common/UI/liebiao_zhuangbei_list",
            .nodes = "xinxibg pingjiNode suipianNode num_node strengthen lianqi badge",
            .sprites = "head_img chong_num",
            .labels = "duan_img styleimg fight_num ownerlabel itemlv",
            .bitmapLabels = "name_str pingjiLv",
            .buttons = "selectedbtn" },
        { .path = "Common/UI/liebiao_daoju_list",
            .nodes = "background num_node teach_btn",
            .sprites = "head_img",
            .labels = "des_str levelstr time_str",
            .bitmapLabels = "name_str",
            .buttons = "selectedbtn" },
        { .path = "Common/UI/mail_friend",
            .nodes = "nodeInput",
            .sprites = "cursor",
            .labels = "cnt receiver",
            .bitmapLabels = "titlename label",
            .buttons = "btnsend btnclose dropbtn closebtn" },
        { .path = "Common/UI/mail_attach_item",
            .nodes = "posicon grpnum rect black nodenum nodeflag grp_po blingNode",
            .sprites = "itemicon yuan",
            .labels = "num label",
            .bitmapLabels = "name" },
        { .path = "Common/UI/gift_icon",
            .nodes = "num_bg blingNode",
            .sprites = "itemicon yuan suipian jingpoIcon",
            .labels = "itemname num vip",
            .bitmapLabels = "baobeiname",
            .buttons = "iconbtn" },
        { .path = "ui/youli/yl_view", .nodes = "yl_view_middle yl_view_scrollView", .tables = "yl_view_list" },
        { .path = "ui/youli/yl_cell",
            .nodes = "yl_cell_select jiaobiao",
            .sprites = "yl_cell_icon",
            .labels = "jiaobiao_num" },
        { .path = "ui/youli/yl_pj_dj_main",
            .nodes = "barnode yl_pj_dj_button",
            .labels = "dj_mytitle yl_pj_dj_prestige yl_pj_dj_centertip yl_pj_dj_lastrank yl_pj_dj_award",
            .bitmapLabels = "titlename btn_round_label1 btn_round_label2",
            .buttons = "closebtn button",
            .tables = "yl_pj_dj_list" },
        { .path = "ui/youli/yl_pj_dj_list_02",
            .nodes = "iconNode",
            .labels = "cell_dj_label yl_pj_dj_list_name yl_pj_dj_list_prestige yl_pj_dj_list_dh_count",
            .bitmapLabels = "content_str",
            .buttons = "action_btn" },
        { .path = "ui/youli/yl_pj_wb_list_v3",
            .nodes = "yl_pj_wb_list_top1 yl_pj_wb_list_top2 friend_icon headicon icon01 icon02 icon03 icon04 icon05",
            .labels = "yl_pj_wb_list_num1 yl_pj_wb_list_num2 yl_pj_wb_list_power yl_pj_wb_list_name" },
    };
    for (auto& wanted : files) {
        // Adds the path to each failure, as expectMembers() names just the member.
        SCOPED_TRACE(wanted.path);
        auto* file = ZQCCBNode::create(format("publish/%s.ccbi", wanted.path));
        // The file is dereferenced next, so a failure to load ends the whole test, and the rows
        // after it aren't checked.
        ASSERT_TRUE(file);
        // Any member is a Node, so this group asks just for existence. The calls below also ask
        // for the type: a label that became a plain node would fail there.
        expectMembers<Node>(*file, wanted.nodes);
        expectMembers<Sprite>(*file, wanted.sprites);
        expectMembers<Label>(*file, wanted.labels);
        expectMembers<BitmapLabel>(*file, wanted.bitmapLabels);
        expectMembers<Button>(*file, wanted.buttons);
        expectMembers<ZQTableView>(*file, wanted.tables);
    }
}
