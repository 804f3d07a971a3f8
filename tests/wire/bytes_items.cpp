/*
 * Pins the byte layout of bag, item and store messages, each as hex text beside a lambda that
 * fills the message. Several layouts depend on the content: flags select the fields of a bag
 * record, the operation selects the fields of an item request, and a result can cut a reply short.
 * A change to such a rule therefore affects several rows at once. The store records start with a
 * length instead.
 */
#include "bytes.h"
#include "network/protocol/BagMessages.h"
#include "network/protocol/ItemMessages.h"
#include "network/protocol/StoreMessages.h"

using namespace CProto;
using wire::inOrder;
using wire::row;

TEST(Bytes, Bag)
{
    // The flags tell which fields a record contains. The flags are in another order than the fields, and flag 9 stands
    // for two fields.
    row<ZQCMD_SC_USERBAG_SYNSC>("05 0064 02 01 c5 0007 003d0900 01 02"
                                "01 03 0009 00"
                                "0032 01 02 ff 7b 0001 01 000f4240 02 03 0000000000000004 0005 00000006"
                                "0007 0008 00000009 01 0a 0000000b 0c 0d 01 0e 0f 00000010",
        [](auto& sync) {
            sync.version = 5;
            sync.itemgridcnt = 100;
            // Counting from the lowest bit, 0xC5 sets the flags 0, 2, 6 and 7, for gridid, itemid,
            // bindtype and bandstatus. The second item has 0x03, the flags 0 and 1, so its gridid
            // is followed by the unset changeflag as 00.
            sync.items = { { .present = { 0xC5 }, .gridid = 7, .itemid = 4000000, .bindtype = 1, .bandstatus = 2 },
                { .present = { 0x03 }, .gridid = 9 } };
            sync.equipgridcnt = 50;
            // 0xFF and 0x7B set the flags 0 to 15 except 10 and 15. These 14 flags bring 15
            // fields, because of the double flag 9.
            sync.equips = { { { 0xFF, 0x7B }, 1, 1, 1000000, 2, 3, 4, 5, 6, 7, 8, 9, { { 10, 11, 12 } }, 13,
                { 1, 14, 15 }, 16 } };
        });
    // The flags 10 and 15 are set, but no byte follows, so these two bring no field.
    row<stContainerGridData>("02 00 84", [](auto& grid) { grid.present = { 0, 0x84 }; });
    // inOrder numbers all the fields it gets, but just those with a set flag are written. 0x6A and
    // 0x52 set seven flags, and eight fields follow: 2, 4, 6, 8, 10, 11, 12 and 13. The missing
    // numbers 1, 3, 5, 7 and 9 show which fields were skipped.
    row<stContainerGridData>("02 6a52 02 04 0000000000000006 00000008 000a 0000000b 0c 0000000d", [](auto& grid) {
        grid.present = { 0x6A, 0x52 };
        inOrder(grid.gridid, grid.changeflag, grid.itemid, grid.bindtype, grid.bandstatus, grid.guid, grid.overlap,
            grid.timeoutvalue, grid.equipsolidlevel, grid.equipgradelevel, grid.equipgradespirit, grid.equipskillstatus,
            grid.solidsilver);
    });
    // With 2 as the first number, the 3 and the 4 stay out of the bytes.
    row<stEquipOnOffData>("02", [](auto& worn) { worn = { 2, 3, 4 }; });
    // The blocks have no count before them, and the lambda fills them by index without adding any.
    // The data of a block has a four-byte length, so the second block ends with 00000000.
    row<ZQCMD_SC_ITEMS_STATIC_SYNSC>("00000001 02 00000003 040506 00000007 08 00000000", [](auto& sync) {
        sync.blocks[0].number = 1;
        sync.blocks[0].kind = 2;
        sync.blocks[0].data = { 4, 5, 6 };
        sync.blocks[1].number = 7;
        sync.blocks[1].kind = 8;
    });
    // The reply repeats the asked item before the result. With result 0 a grid record follows,
    // whose flag 0 brings the gridid 6. With result 1 in the next row not even the count of its
    // flags is there.
    row<ZQCMD_CSC_ITEM_DETAILSC>("0000000000000001 0000000000000002 03 0004 00000005 00 01 01 0006", [](auto& reply) {
        reply.asked = { { 1, 2 }, 3, 4, 5 };
        reply.grid = { .present = { 1 }, .gridid = 6 };
    });
    row<ZQCMD_CSC_ITEM_DETAILSC>("0000000000000001 0000000000000002 03 0004 00000005 01", [](auto& reply) {
        reply.asked = { { 1, 2 }, 3, 4, 5 };
        reply.result = 1;
    });
}

TEST(Bytes, ItemOperations)
{
    row<ZQCMD_CSC_ITEM_OPERCS>("00 00 0011 0a", [](auto& use) {
        use.gridid = 17;
        use.count = 10;
    });
    // The operation 02 brings fields that the first request lacks. The 0000 is in the place where
    // the sell request below has the count of its grids. Position and list type come after the
    // count.
    row<ZQCMD_CSC_ITEM_OPERCS>("02 01 0005 0000 01 03 01", [](auto& wear) {
        wear.operation = eItemOperation::wear;
        wear.bag = 1;
        wear.gridid = 5;
        wear.count = 1;
        wear.position = 3;
        wear.listtype = 1;
    });
    // No grid count comes before the count here, and automatic has two bytes.
    row<ZQCMD_CSC_ITEM_OPERCS>("04 01 0005 01 0001", [](auto& strengthen) {
        strengthen.operation = eItemOperation::strengthen;
        strengthen.bag = 1;
        strengthen.gridid = 5;
        strengthen.count = 1;
        strengthen.automatic = 1;
    });
    // Materials and their counts are two lists, each with its own two-byte count: 0001 0007, then
    // 0001 0002.
    row<ZQCMD_CSC_ITEM_OPERCS>("05 01 0005 01 0001 0007 0001 0002", [](auto& refine) {
        refine.operation = eItemOperation::refine;
        refine.bag = 1;
        refine.gridid = 5;
        refine.count = 1;
        refine.materials = { 7 };
        refine.material_counts = { 2 };
    });
    // For a sale the gridid stays 0000, and the grids 3 and 9 are in the list.
    row<ZQCMD_CSC_ITEM_OPERCS>("06 01 0000 0002 0003 0009 02", [](auto& sell) {
        sell.operation = eItemOperation::sell;
        sell.bag = 1;
        sell.grids = { 3, 9 };
        sell.count = 2;
    });
    row<ZQCMD_CSC_ITEM_OPERSC>("06 01 0000 0001 0003 02", [](auto& sold) {
        sold.operation = eItemOperation::sell;
        sold.bag = 1;
        sold.grids = { 3 };
        sold.result = 2;
    });
    // The reply to refining has no grid list, so the result follows the gridid directly.
    row<ZQCMD_CSC_ITEM_OPERSC>("05 01 0004 02", [](auto& refined) {
        refined.operation = eItemOperation::refine;
        refined.bag = 1;
        refined.gridid = 4;
        refined.result = 2;
    });
    row<ZQCMD_CSC_ITEM_2_EXPSC>("00 00000001 0002 00000003 00000004 00000005", [](auto& reply) {
        reply.itemid = 1;
        reply.general_index = 2;
        reply.gains = { 3, 4 };
        reply.extra = 5;
    });
    // With result 1 the two gains are left out, but extra is still written, so the reader cannot
    // stop at a failed result.
    row<ZQCMD_CSC_ITEM_2_EXPSC>("01 00000001 0002 00000005", [](auto& reply) {
        reply.result = 1;
        reply.itemid = 1;
        reply.general_index = 2;
        reply.extra = 5;
    });
    row<ZQCMD_CSC_ITEM_BAT_OPER_RETSC>("01 01 0008 00000000 00000064", [](auto& reply) {
        reply.success = 1;
        reply.lines = { { 8, 0, 100 } };
    });
    row<ZQCMD_CSC_ITEM_2_EXPCS>(
        "00000001 0002 00000003", [](auto& body) { inOrder(body.itemid, body.general_index, body.count); });
    row<ZQCMD_CSC_EQUIP_PIECE_COMPOSECS>("01 01 00000002 00000003", [](auto& body) {
        body.quality = 1;
        body.pieces = { { 2, 3 } };
    });
    row<ZQCMD_CSC_EQUIP_PIECE_COMPOSESC>("01 00000002", [](auto& body) { inOrder(body.result, body.equip_id); });
}

TEST(Bytes, Store)
{
    // An item starts with its length, which includes the length byte: two four-byte numbers and
    // that byte give 09.
    row<ZQCMD_CSC_BUYCS>("02 09 00000003 00000002 09 00000004 00000001", [](auto& buy) {
        buy.items = { { 3, 2 }, { 4, 1 } };
    });
    row<ZQCMD_CSC_MYSTIC_BUYCS>("01 0d 00000001 00000002 00000003", [](auto& buy) { buy.items = { { 1, 2, 3 } }; });
    // The record has 30 bytes of fields and one byte of length, so it starts with 1f. The -1 is a
    // single ff, and refresh_time lies outside the record.
    row<ZQCMD_CSC_MYSTIC_ITEMSSC>("01 1f 00000001 00000002 ff 00000003 00000004 00000005 00000006 01 00000007"
                                  "00000008",
        [](auto& shop) {
            shop.items = { { 1, 2, -1, 3, 4, 5, 6, 1, 7 } };
            shop.refresh_time = 8;
        });
    row<ZQCMD_SC_STORE_ITEMS_SYNCSC>("01 09 00000001 ffffffff", [](auto& sync) { sync.items = { { 1, -1 } }; });
    row<ZQCMD_SC_CHARAGE_ITEM_LISTSC>("01 11 00000001 00000002 00000003 ffffffff", [](auto& list) {
        list.items = { { 1, 2, 3, -1 } };
    });
    row<ZQCMD_CS_PAYIOSCS>("01 31 01 32", [](auto& body) { inOrder(body.first_text, body.second_text); });
}
