"""What belongs to the player's own account: features by level, wards, titles, the album."""
import heroes
import things
from chapters import CHAPTERS
from growth import *
from output import *

# By feature id, as the client numbers them: name, level that opens it, symbol. At most three may open at a level: the
# level-up screen shows no more.
FEATURES = {
    0: ("Profile", 1, "account"),
    1: ("Room for Four", 5, "grid"),
    2: ("Adventure", 7, "compass"),
    3: ("Campaign", 1, "map"),
    4: ("Friends", 5, "account-multiple"),
    5: ("Store", 1, "store"),
    6: ("Mail", 3, "email"),
    7: ("Draw", 1, "cards"),
    8: ("Bag", 1, "briefcase"),
    9: ("Chat", 1, "forum"),
    10: ("Settings", 1, "settings"),
    11: ("Notices", 1, "bulletin-board"),
    12: ("Help", 1, "help"),
    13: ("Rankings", 9, "trophy"),
    14: ("Wards", 18, "shield"),
    15: ("Composing", 15, "puzzle"),
    16: ("Sweep", 6, "broom"),
    17: ("Gift Code", 1, "key"),
    18: ("Titles", 8, "certificate"),
    19: ("Refining", 26, "diamond"),
    20: ("Strengthening", 6, "wrench"),
    21: ("Guide Book", 1, "book-open"),
    22: ("Card Album", 11, "book-multiple"),
    23: ("Souls", 3, "ghost"),
    24: ("Practice", 4, "dumbbell"),
    25: ("Generals", 1, "account-multiple"),
    26: ("Added Fates", 24, "ribbon"),
    27: ("Training", 12, "run"),
    28: ("Teaching", 2, "school"),
    29: ("Assistants' Gear", 27, "tshirt-crew"),
    30: ("Skill Practice", 14, "flash"),
    31: ("Duelling Ring", 10, "sword"),
    32: ("Lamp Tower", 7, "stairs"),
    33: ("Honey Brewing", 9, "hexagon"),
    34: ("Assistants", 16, "account-plus"),
    35: ("Formations", 1, "grid"),
    36: ("Fourth Formation", 12, "grid"),
    37: ("Room for Five", 8, "grid"),
    38: ("Fifth Formation", 16, "grid"),
    39: ("Seventh Formation", 24, "grid"),
    40: ("Eighth Formation", 30, "grid"),
    41: ("Ninth Formation", 40, "grid"),
    42: ("Mystic Shop", 12, "store"),
    43: ("Line-up", 1, "view-module"),
    44: ("World Map", 9, "heart"),
    45: ("Melting", 17, "fire"),
    46: ("Earth Veins", 17, "terrain"),
    47: ("Sixth Formation", 20, "grid"),
    48: ("Formation Maps", 1, "grid"),
    49: ("Robbery", 13, "incognito"),
    50: ("Joint Attacks", 8, "account-multiple"),
    51: ("Faster Fights", 3, "fast-forward"),
    52: ("Own Skills", 1, "flash"),
    53: ("Trial Cave", 21, "flashlight"),
    54: ("Elite Maps", 20, "weather-night"),
    55: ("Fortune Sticks", 19, "star"),
    56: ("Errands", 6, "calendar-check"),
    57: ("Recharge", 2, "coin"),
    58: ("Treasure Bowl", 25, "bowl"),
    59: ("Lucky Charm", 15, "leaf"),
    60: ("League", 7, "flag"),
    61: ("Composing", 15, "puzzle"),
    62: ("Pets", 10, "paw"),
    63: ("Wandering Road", 29, "walk"),
    64: ("World Bosses", 33, "ghost"),
}
# Nothing hints at these before they open: their buttons aren't there.
SURPRISES = {18, 22, 26, 27, 50}
# Buttons that open with another feature's, and tell the same.
PROMISED_TOGETHER = {2: "Adventure and leagues"}
# These are no places: the level-up screen tells of them, and leads nowhere.
WITHOUT_SCREEN = {5, 10, 12, 16, 17, 21, 50, 51, 52, 54}
# A second button to what another feature has told of.
SECOND_BUTTONS = {61}
# What that screen suggests, three at a time and in turn, at a level that opens nothing.
WORTH_A_VISIT = [3, 24, 7, 20, 31, 27, 30, 32, 62, 14, 44, 19]
CLOSED, OPEN, SUGGESTED, UNTOLD, ONLY_TOLD = range(5)

# What earns a title. standin/titles.cpp looks it up by the same numbers, with the one that stands beside it.
START, MAP, GENERALS, LUCK, RING, VIP, FESTIVAL = range(7)
LAST_MAP = 5  # of a chapter; a map's number is its chapter's * 10 + its place there

TITLES_TO_EARN = [  # name, what earns it, special, what it raises, symbol
    ("Newcomer", (START, 0), 0, {HEALTH: 50}, "walk"),
    ("Lamplighter", (MAP, 0), 0, {ATTACK: 10}, "candle"),
    ("Dale Walker", (MAP, LAST_MAP), 0, {ATTACK: 20, HEALTH: 100}, "weather-sunny"),
    ("Dry Feet", (MAP, 10 + LAST_MAP), 0, {DEFENCE: 30, SPIRIT: 20}, "water"),
    ("Voice of the Valley", (MAP, 20 + LAST_MAP), 0, {ATTACK: 60, SPIRIT: 60}, "music-note"),
    ("Collector", (GENERALS, 20), 0, {SPIRIT: 25}, "cards"),
    ("Goose Friend", (MAP, 2), 0, {SPEED: 5}, "duck"),
    ("Everybody's Friend", (LUCK, 0), 0, {HEALTH: 300}, "heart"),
    ("Duellist", (RING, 20), 1, {ATTACK: 30}, "sword"),
    ("Champion", (RING, 1), 1, {ATTACK: 80, SPEED: 10}, "trophy"),
    ("Patron", (VIP, 5), 1, {HEALTH: 500}, "crown"),
    ("Festival Guest", (FESTIVAL, 0), 1, {SPIRIT: 15}, "rocket"),
]

WARDS = [  # one for each attribute
    ("Hearth Ward", "Warms the bones.", 18, "heart"),
    ("Ember Ward", "Keeps an edge keen.", 18, "fire"),
    ("Stone Ward", "Doesn't budge.", 20, "terrain"),
    ("Moon Ward", "Clears the head.", 22, "weather-night"),
    ("Feather Ward", "Takes a load off your feet.", 24, "leaf"),
]
WARD_LEVELS = 40

ALBUM = {  # series of cards, the client's numbers: name, what it counts
    100: ("Legends and Masters", {id for id in heroes.NAMES if heroes.series(heroes.QUALITY[id]) == 100}),
    101: ("Good Neighbours", {id for id in heroes.NAMES if heroes.series(heroes.QUALITY[id]) == 101}),
    102: ("The First Camp", {id for id in heroes.NAMES if heroes.series(heroes.QUALITY[id]) == 102}),
    300: ("Heirlooms", {piece[0] for piece in things.each_piece() if piece[2] >= 4}),
    301: ("Good Honest Gear", {piece[0] for piece in things.each_piece() if piece[2] == 3}),
}


def opens(feature):
    """The player level that opens a feature: other tables that name a level for it take it from here."""
    return FEATURES[feature][1]


def promise(name, level):
    """What a closed feature says: "Wards open at level 18." Names that end in an s are plurals."""
    return f"{name} {'open' if name.endswith('s') else 'opens'} at level {level}."


def news(level):
    """What the level-up screen tells of, in its order."""
    return [id for id in FEATURES if opens(id) == level and id not in SECOND_BUTTONS]


def features():
    for id, (name, level, symbol) in FEATURES.items():
        yield dict(fun_type=id, icon=picture(COMMON, f"feature_{id}", "96x96", f"tile blue symbol={symbol}"), name=name,
                   type=int(id not in SURPRISES), tips=promise(PROMISED_TOGETHER.get(id, name), level))


def feature_states(level):
    known = [id for id in WORTH_A_VISIT if opens(id) < level]
    suggested = {known[(3 * level + i) % len(known)] for i in range(3)} if known else ()

    def state(id):
        if level < opens(id):
            return CLOSED
        if id in suggested:
            return SUGGESTED
        if id in WITHOUT_SCREEN:
            return ONLY_TOLD
        return UNTOLD if id in SECOND_BUTTONS else OPEN

    return [state(id) for id in range(len(FEATURES))]


def album():
    rewards, series = [], []
    for order, (id, (name, cards)) in enumerate(ALBUM.items()):
        steps = [max(1, len(cards) // 3), max(2, len(cards) * 2 // 3), len(cards)]
        for i, needed in enumerate(steps):
            kind, what, number = [(1, 4445005, 1), (1, 4430012, 1 + order // 2),
                                  (0, (84, 13, 20, 95, 121)[order], 20)][i]
            rewards.append(
                dict(id=10 * id + i, next_collect_target=10 * id + i + 1 if i < 2 else -1, num_cards_required=needed,
                     award_type=kind, award_id=what, award_num=number))
        series.append(
            dict(series_id=id, series_name=name, background=f"kapaipu_bg0{1 + id % 100}",
                 chronicle_flag=1 if id % 100 == 0 else 2,
                 series_index=1 + id % 100, first_collect_target=10 * id, enable=1))
    table(
        "card_gallery", "card_gallery.cardgallerylist", series=series, collectawards=rewards, categories=[
            dict(category_id=i, category_name=name) for i, name in enumerate(("Heroes", "Neighbours", "Gear"), 1)
        ])


def how_to_earn(what, number):
    if what == MAP:
        chapter, place = divmod(number, 10)
        title, _, _, maps = CHAPTERS[chapter]
        _, name, _, stages = maps[place]
        return f"Finish [{f'the {title}' if place == LAST_MAP else name}](1:3,{chapter},{place},{len(stages) - 1})."
    return {
        START: "Start your journey.",
        GENERALS: f"Own {number} generals.",
        LUCK: "Borrow a friend's luck with a fortune stick.",
        RING: f"Be {f'among the first {number}' if number > 1 else 'the first'} of [the ring](1:1,31).",
        VIP: f"Support the Lamplighters' Guild up to VIP {number}.",
        FESTIVAL: "Claim a gift of the Festival of Lights.",
    }[what]


def titles():
    for id, (name, (what, number), special, raises, symbol) in enumerate(TITLES_TO_EARN, 1):
        (first, worth), (second, more) = (list(raises.items()) + [(-1, 0)])[:2]
        brief = dict(timeouttype=2, timeoutvalue="10080") if name == "Festival Guest" else dict(
            timeouttype=0, timeoutvalue="")
        colour = ("red", "plum")[id % 2] if special else ("blue", "jade", "legend")[id % 3]
        yield dict(id=id, name=name, getdesc=rich(how_to_earn(what, number)), quality=min(5, 1 + id // 2),
                   mutexid=what, level=number, type=special,
                   rewardtype1=first, rewardvalue1=worth, rewardtype2=second, rewardvalue2=more,
                   iconid=picture(TITLE_ICONS, f"title_{id}", "96x96", f"medal {colour} gold symbol={symbol}"), **brief)


def wards():
    sheet = COMMON + "common_n07.plist"
    rows, levels = [], []
    spirit, silver = curve(10, 5000, WARD_LEVELS), curve(500, 200000, WARD_LEVELS)
    for id, (name, told, level, symbol) in enumerate(WARDS):
        rows.append(
            dict(id=id, name=name, desc=told, enhance_type=0, attr_id=id, unlock_level=level,
                 icon_id=picture(sheet, f"ward_{id}", "96x96", f"medal jade symbol={symbol}"),
                 name_id=picture(sheet, f"ward_{id}_name", "160x44", f'words cream ink font=26 left=yes "{name}"')))
        levels += [
            dict(id=id, level=i, required_level=level + i // 2, yuanqi=spirit[i - 1], silver=silver[i - 1],
                 val=i * (40 if id == HEALTH else 5)) for i in range(1, WARD_LEVELS + 1)
        ]
    return rows, levels


def melting(rating):
    """A general brings no less than the souls that come in place of his double."""
    souls = heroes.SOULS_TO_SUMMON[(rating + 1) // 2] // 2
    embers, crystals = 2 * rating, max(1, rating // 2)
    return dict(gclass=rating, general2yuanqi=max(10, souls) * embers, soul2yuanqi=embers,
                general2crystal=max(4 * rating, souls * crystals), soul2crystal=crystals)


def make():
    table("button", "button.buttonlist", buttonbasicinfoes=features(),
          buttonarr=[dict(level=level, buttons=feature_states(level)) for level in range(1, TOP_LEVEL + 1)])
    album()
    table("title_new", "title.titlelist", titles=titles())
    rows, levels = wards()
    table("userinfo", "user_zqcard.userinfo", enchantments=rows, enchantmentlevels=levels,
          artifice=map(melting, range(1, 11)))
