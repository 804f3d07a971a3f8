"""What players can buy or earn: the store, recharges, VIP levels, rewards, and the contents of bags."""
import friends
import things
from growth import *
from ids import *
from output import *
from player import opens

BOX, SILVER, GOLD = 6, 8, 9  # kinds of rewards, besides those in growth.py

# Id of the offer, item, price in gold, reduced price. The client buys by this id, so never change it.
SHOP = [
    (1000, 4445005, 60, 0),
    (1001, 4431001, 10, 0),
    (1002, 4431002, 45, 0),
    (1003, 4431003, 100, 80),
    (1004, 4431004, 10, 0),
    (1005, 4431005, 90, 0),
    (1006, 4431006, 800, 0),
    (1007, 4445001, 10, 0),
    (1008, 4445002, 18, 0),
    (1009, 4445003, 40, 0),
    (1010, 4441001, 10, 0),
    (1011, 4441002, 45, 0),
    (1012, 4441003, 200, 0),
    (1013, 4441011, 10, 0),
    (1014, 4441012, 45, 0),
    (1015, 4441013, 200, 0),
    (1016, 4446001, 15, 0),
    (1017, 4446002, 30, 0),
    (1018, 4442001, 12, 0),
    (1019, 4443001, 8, 0),
    (1020, 4443002, 50, 0),
    (1021, 4440002, 30, 0),
    (1022, 4444001, 60, 0),
    (1023, 4447001, 10, 0),
    (1024, 4447002, 25, 0),
    (1025, 4447003, 60, 0),
    (1026, 4448001, 20, 0),
    (1027, 4449001, 25, 0),
    (1028, 4449002, 60, 0),
    (1029, 4415001, 80, 0),
    (1030, 4415002, 160, 0),
    (1033, 4430011, 40, 0),
    (1034, 4430012, 120, 0),
]

A_DAY = {4431002: 25, 4431003: 5, 4431006: 3, 4440002: 10, 4415001: 5, 4415002: 2}  # how many a player can buy per day

# Offers for players who have recharged. Each can be bought once a day. Item, price, end of the sale.
OFFERS = [(4430010, 60, ""), (4430014, 280, "203012312359"), (4430013, 480, "202402152359")]

# The contents of the bags that players can open, by the bag's id: silver, gold, and up to four things.
BAGS = {
    4430001: (10000, 0, [(ITEM, 4431002, 2), (ITEM, 4445001, 5)]),
    4430002: (20000, 20, [(ITEM, 4431002, 3), (ITEM, 4445002, 3)]),
    4430003: (50000, 50, [(ITEM, 4431003, 2), (ITEM, 4445003, 3)]),
    4430004: (80000, 100, [(ITEM, 4431003, 3), (ITEM, 4445005, 1)]),
    4430010: (5000, 50, [(ITEM, 4431001, 5), (ITEM, 4445001, 5), (EQUIP, things.equip_id(0, 2, 0), 1),
                         (ITEM, 4445005, 1)]),
    4430011: (1000, 0, [(ITEM, 4445001, 1), (ITEM, 4441001, 1), (ITEM, 4446001, 1)]),
    4430012: (5000, 0, [(ITEM, 4445002, 2), (ITEM, 4441002, 1), (ITEM, 4446002, 1), (ITEM, 4415001, 1)]),
    4430013: (20000, 20, [(ITEM, 4445003, 2), (ITEM, 4441003, 1), (ITEM, 4415002, 1), (ITEM, 4445005, 1)]),
    4430014: (8888, 88, [(GIFT, 9, 3), (GIFT, 12, 1), (ITEM, 4445005, 1), (BOX, 4430011, 1)]),
}
VIP_SOULS = [20, 11, 12, 13, 14, 15, 84, 121, 95, 125]
BAGS |= {
    4432000 + vip: (5000 * vip, 0, [(ITEM, 4445005, vip), (SOUL, VIP_SOULS[vip - 1], 5 + vip), (ITEM, 4446001, 5 * vip),
                                    (ITEM, 4431002, vip)])
    for vip in range(1, things.TOP_VIP + 1)
}

# Privileges: id, text, value at the first VIP level, value at the last. The client applies the privileges with the ids
# 10, 11, 16, 18, 19 and 20. It only shows the texts of the others.
PRIVILEGES = [
    (10, "Fights a day at each elite stage: +%d", 1, 10),
    (11, "Fights a day at each boss stage: +%d", 1, 10),
    (16, "Dates a day: +%d", 0, 5),
    (18, "Fortune sticks bought a day: %d", 0, 9),
    (19, "Chats a day: +%d", 1, 2),
    (20, "Gifts bought for generals a day: +%d", 2, 20),
    (30, "Purchases of energy a day: %d", 2, 11),
]
CHARGES = [6, 24, 70, 200, 400, 800, 1500, 3000, 6000, 12000]

# The rewards of a new player's first seven days.
NEWCOMER = [
    [(ITEM, 4445005, 1), (SILVER, 0, 2000, 1, 2)],
    [(SOUL, 20, 10), (ITEM, 4431002, 1)],
    [(EQUIP, things.equip_id(0, 3, 0), 1), (GOLD, 0, 50)],
    [(ITEM, 4446001, 10), (SILVER, 0, 5000, 3, 2)],
    [(PET_SOUL, 4, 10), (ITEM, 4441002, 2)],
    [(EQUIP, things.equip_id(2, 3, 0), 1), (GOLD, 0, 80)],
    [(GENERAL, 13, 1), (GOLD, 0, 100), (ITEM, 4445005, 1), (SILVER, 0, 10000, 2, 2)],
]
# Additional rewards for each day of the festival.
FESTIVAL = [(GIFT, 9, 3), (BOX, 4430011, 2), (SKILL, 20, 1), (GIFT, 12, 1), (BOX, 4430013, 1), (PET, 4, 1)]

TEXTS = [
    dict(id=1, des1="Many Happy Returns", des2="A gift for each day, six in all.", des3="They never expire."),
    dict(id=2, des1="Festival of Lights", des2="Only while the lanterns float!", des3="Be quick."),
    dict(id=3, des1="Seven Days", des2="Any seven days will do, gaps and all.", des3="No hurry!"),
    dict(id=4, des2="Thank you for keeping the lights on", des3="Recharge, and your gold is on its way.",
         des4="It arrives within a minute or two.", des5="If it doesn't, write to us, and we'll go and look for it.",
         des6=rich("Barnaby says hello.")),
    dict(id=5, des5=rich("The gifts are yours as soon as you claim them."),
         des6=rich("Your first purchase brings twice the gold.")),
    dict(id=7, des1="Gifts", des2="For you, from all of us.", des3=""),
]


def store():
    far = "203012312359"  # the latest date that the client accepts
    for *_, price, reduced in SHOP:
        assert reduced < price, f"the reduced price {reduced} isn't below {price}"
    for *_, end in OFFERS:
        assert not end or len(end) == len(far) and end.isdigit(), f"a sale's end is written like '{far}', not like '{end}'"
    rows = [
        dict(id=number, tab=0, itemid=item, price=price, price2=reduced or price, limitperday=A_DAY.get(item),
             buyendtime="",
             price2endtime=far if reduced else "", newendtime=far if reduced else "")
        for number, item, price, reduced in SHOP
    ]
    rows += [
        dict(id=20000 + vip, tab=1, itemid=4432000 + vip, price=100 * vip, price2=100 * vip, limittotal=1,
             buyendtime="", price2endtime="", newendtime="") for vip in range(1, things.TOP_VIP + 1)
    ]
    rows += [
        dict(id=30001 + i, tab=2, itemid=bag, price=price, price2=price, limitperday=1, buyendtime=end, price2endtime="",
             newendtime="") for i, (bag, price, end) in enumerate(OFFERS)
    ]
    return rows


def awards(listed):
    """Converts awards to the table's form. An award is a kind, an id and a number, and sometimes a VIP level with the
    factor that players of that level get."""
    return [dict(zip(("type", "id", "num", "viplevel", "vipmul"), award)) for award in listed]


def rewards():
    """Returns the lists of awards, and when players get them."""
    lists, levels, steps = [], [], []

    def listed(id, content):
        lists.append(dict(awardlist_id=id, award=awards(content)))
        return id

    for level in range(2, TOP_LEVEL + 1):
        content = [(SILVER, 0, 500 * level), (ITEM, 4431001 + level // 25, 1)]
        if level % 5 == 0:
            content += [(GOLD, 0, 10 * level), (ITEM, 4445005, 1 + level // 30)]
        elif level % 5 == 3 and level > opens(kAssistantsFeature):
            content += [(ITEM, 4444001, 3)]  # chairs, which players need to add assistants
        levels.append(dict(level=level, awardlist_id=listed(1000 + level, content)))
    for day, content in enumerate(NEWCOMER, 1):
        steps.append(
            dict(activity_id=3, days=day, level_limit_down=1, level_limit_up=999,
                 awardlist_id=listed(200 + day, content)))
    for kind in (1, 2):
        for step in range(1, 7):
            content = [(GOLD, 0, 50 * step * kind, (step + 1) // 2, 2),
                       (ITEM, 4446001, 5 * step) if kind == 1 else FESTIVAL[step - 1], (ITEM, 4445005, step),
                       (SOUL, VIP_SOULS[step], 5 * step)]
            steps.append(
                dict(activity_id=kind, days=step, level_limit_down=1, level_limit_up=999,
                     awardlist_id=listed(100 * kind + 10 + step, content)))
    first_gifts = [(GOLD, 0, 1000), (ITEM, 4445005, 10), (ITEM, 4430013, 1), (SOUL, 125, 20)]
    listed(309, first_gifts)  # shown by the dialog that offers the next VIP level
    steps.append(
        dict(activity_id=5, days=1, level_limit_down=1, level_limit_up=999, awardlist_id=listed(310, first_gifts)))
    for box in range(1, 6):  # the boxes that players open with the score of daily missions
        listed(400 + box, [(GOLD, 0, 5 * box), (SILVER, 0, 2000 * box),
                           (ITEM, (4431001, 4445001, 4446001, 4441002, 4430012)[box - 1], 1)])
    return lists, levels, steps


def make():
    table("storeitems", "store.storeitemlist", storeitems=store())
    packs = [(1, 1, "lamp.card30", 300, 30, 0), (2, 0, "lamp.gold60", 60, 6, 0), (3, 0, "lamp.gold300", 300, 30, 15),
             (4, 0, "lamp.gold980", 980, 98, 90), (5, 0, "lamp.gold1980", 1980, 198, 250),
             (6, 0, "lamp.gold6480", 6480, 648, 1200)]
    table(
        "charge_item_list", "charge_item_list.chargeItemRet", mchargeitemret=[
            dict(id=id, pay_type=card, plat_type=0, store_id=store_id, is_valid=1, buy_num=gold, price=price,
                 buy_day=30 * card, present_num=present, present_per_day=100 * card)
            for id, card, store_id, gold, price, present in packs
        ])
    lists, levels, steps = rewards()
    table("reward", "reward.rewardlist", rewardactivitylist=TEXTS, rewarditemlist=lists, rewardleveluplist=levels,
          rewardloginlist=steps)
    names = {row[0]: row[5] for row in things.ITEMS}
    table(
        "box", "treasuerBox.treasureboxlist", treasureboxes=[
            dict(id=level, type=1, box_des="This chest opens at affection %d with %s." if level < friends.LEVELS else
                 "No chest waits at affection %d. %s has given you everything.") for level in range(1, friends.LEVELS + 1)
        ], box_reviews=[
            dict(id=id, box_name=names[id], box_des="", silver=silver, gold=gold,
                 content=[dict(type=kind, id=what, num=number) for kind, what, number in content])
            for id, (silver, gold, content) in BAGS.items()
        ])
    span = things.TOP_VIP - 1
    table(
        "vip", "vip.vip_add_list", vip_addition_list=[
            dict(
                vip_add_id=id, des=rich(text), vip=[
                    dict(content=value, show=int(value > 0)) for value in (first + (last - first) * i // span
                                                                           for i in range(things.TOP_VIP))
                ]) for id, text, first, last in PRIVILEGES
        ], vip_level_charge_list=[dict(level=level, rmb=charge) for level, charge in enumerate(CHARGES, 1)])
