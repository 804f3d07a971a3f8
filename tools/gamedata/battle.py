"""Formations and enemies."""
import math
from ids import *

from growth import *
from output import *
from player import opens
from skills import BITE, CLAW, DART, FIRE_BALL, MACE, NEEDLE, SHOVE, SPEAR, STAFF, SWORD, standing

COLUMNS, ROWS = 5, 3
STEP = 110  # points between two columns
# In battles, the rows are closer together than the columns, so that both sides keep apart and the last row isn't at the
# screen's edge.
ROW_HEIGHTS = (180, 115, 50)

# Id, player level that opens the formation, name, places, attributes that the formation raises, description. There is
# one place for each column, written as row * 5 + column. Row 0 faces the enemy.
#
# A formation must be the best one when it opens, so each raises more than those before it.
FORMATIONS = [
    (0, 1, "Campfire", (6, 2, 8), {DEFENCE: 2}, "Three friends, back to back."),
    (1, opens(kRoomForFourFeature), "Hay Wagon", (5, 1, 2, 8), {HEALTH: 30}, "Two pull, two push."),
    (2, opens(kRoomForFiveFeature), "Goose Flight", (10, 6, 2, 8, 14), {SPEED: 5}, "The one in front gets the wind."),
    (3, opens(kFourthFormationFeature), "Long Table", (5, 1, 7, 3, 9), {HEALTH: 150}, "Everyone can reach the salt."),
    (4, opens(kFifthFormationFeature), "Windmill", (0, 11, 7, 3, 14), {ATTACK: 30}, "Round it goes."),
    (7, opens(kSixthFormationFeature), "Lantern Row", (0, 6, 2, 8, 4), {ATTACK: 30, SPIRIT: 60},
     "Lights at equal distances."),
    (8, opens(kSeventhFormationFeature), "Kite Tail", (10, 1, 7, 3, 14), {ATTACK: 40, SPEED: 25},
     "It only looks untidy."),
    (9, opens(kEighthFormationFeature), "Garden Fence", (0, 1, 12, 3, 4), {HEALTH: 1000, DEFENCE: 100},
     "Good ones make good neighbours."),
    (10, opens(kNinthFormationFeature), "Harvest Moon", (5, 11, 2, 13, 9), {ATTACK: 200, DEFENCE: 200},
     "Everybody helps, everybody eats."),
    # These are only used by enemies.
    (5, 0, "Felt Wall", (0, 6, 12, 8, 4), {}, "Soft, and in the way."),
    (6, 0, "Closing Hand", (0, 11, 2, 13, 4), {}, "It doesn't make a sound."),
    (20, 0, "Ambush", (6, 2, 8), {}, "Behind you."),
    (21, 0, "Crossroads", (5, 1, 3, 9), {}, "No way round."),
    (22, 0, "All Alone", (2, ), {}, "It needs nobody."),
]
EMBLEMS = {
    0: "red symbol=fire", 1: "earth symbol=barley", 2: "blue symbol=duck", 3: "bronze symbol=silverware-variant",
    4: "wind symbol=fan", 7: "legend symbol=lightbulb", 8: "pink symbol=weather-windy", 9: "jade symbol=flower",
    10: "plum symbol=weather-night"
}
# The small map of a formation, which shows the generals' heads: its size, the distance between rows, and the size of a
# place.
BOARD, BOARD_ROWS, BOARD_PLACE = (560, 220), 58, [136, 170]
PLACES = {row[0]: row[3] for row in FORMATIONS}

MAN, WOMAN = "man", "woman"  # all other figures are defined in bundle/drawings.txt
# The sounds of attacking and of dying.
VOICES = {
    MAN: ("nanheng", "nanheng"), WOMAN: ("nvheng", "nvheng"), "small": ("beast_squeak", "bugsdead"),
    "large": ("fightguaiwu", "drvdead"), "master": ("drvfight", "drangondead")
}
BODIES = {SWORD: "blade", SPEAR: "guard", DART: "swift"}  # how people with these weapons are drawn
MASTER = 130  # enemies of at least this size are masters, the strongest kind

# Id, quality, element, figure, colour of the fur or dress, size in percent, basic attack, name.
ENEMIES = [
    # The first fight of a new account: first the enemies of the second wave, then those of the first.
    (10001, 4, NONE, MAN, "#6A6484", 110, SPEAR, "Captain Felt"),
    (10002, 4, EARTH, WOMAN, "#B9A07A", 110, STAFF, "Sister Wool"),
    (10003, 4, NONE, MAN, "#4A5A58", 105, DART, "The Collector"),
    (10004, 4, WATER, WOMAN, "#7FA8C8", 105, NEEDLE, "Nurse Hush"),
    (10005, 5, NONE, "shade", "#453A6A", 130, STAFF, "Duke Hush"),
    (10006, 1, NONE, "ghost", "#B4B0C8", 90, SHOVE, "Muffling"),
    (10007, 2, EARTH, "scarecrow", "#6A7A9A", 100, MACE, "Tatters"),
    (10008, 1, FIRE, "snuffer", "#B5503C", 90, BITE, "Snuffer"),
    (10009, 1, WIND, "bug", "#4E9A7A", 90, BITE, "Earwig"),
    (10010, 2, THUNDER, "wolf", "#7A72A8", 100, CLAW, "Growler"),
    # For the stages of the Dale
    (10101, 1, EARTH, "turnip", "#B0589A", 90, SHOVE, "Turnip Imp"),
    (10102, 1, WIND, "magpie", "#46587A", 85, CLAW, "Sock Thief"),
    (10103, 1, NONE, "hare", "#A8A0A0", 90, SHOVE, "Dust Bunny"),
    (10104, 2, EARTH, "ghost", "#E2C26A", 100, STAFF, "Hay Ghost"),
    (10105, 2, FIRE, "candlerat", "#8A7468", 95, BITE, "Candle Rat"),
    (10106, 2, WIND, "bird", "#4A4260", 100, DART, "Crow Widow"),
    (10107, 3, EARTH, "scarecrow", "#8A4A3A", 130, MACE, "Old Tatters"),
    (10108, 1, WIND, "cat", "#D98A48", 90, SWORD, "Miller's Cat"),
    (10109, 2, WATER, "goose", "#F4F2EA", 95, BITE, "Goose"),
    (10110, 1, WATER, "frog", "#7AA84A", 90, SHOVE, "Choir Frog"),
    (10111, 1, WIND, "wasp", "#F0BC38", 85, NEEDLE, "Wasp"),
    (10112, 1, EARTH, "golem", "#8FA294", 90, SHOVE, "Stepping Stone"),
    # For the stages of the Fens
    (10201, 2, WATER, "pup", "#7A9468", 90, BITE, "Bog Pup"),
    (10202, 2, WATER, WOMAN, "#5E9A7A", 100, NEEDLE, "Reed Maid"),
    (10203, 2, FIRE, "wisp", "#F0803C", 85, FIRE_BALL, "False Light"),
    (10204, 2, WIND, "heron", "#C4D0DE", 105, SPEAR, "Heron Knight"),
    (10205, 3, EARTH, "bull", "#8A6444", 110, SHOVE, "Mud Bull"),
    (10206, 3, THUNDER, "serpent", "#3FA0A8", 95, BITE, "Spark Eel"),
    (10207, 4, WATER, "mire", "#3A6A8A", 130, FIRE_BALL, "Lady Mire"),
    (10208, 2, WATER, "goose", "#F4C83C", 90, BITE, "Fair Duck"),
    # For the stages of the Peak
    (10301, 3, WIND, "hare", "#EEF2F8", 95, BITE, "Snow Hare"),
    (10302, 3, THUNDER, "bat", "#7A5AA0", 95, CLAW, "Echo Bat"),
    (10303, 3, EARTH, "golem", "#9A9A94", 110, SHOVE, "Stone Monk"),
    (10304, 3, WATER, WOMAN, "#B4DCF0", 100, NEEDLE, "Icicle"),
    (10305, 4, THUNDER, "goat", "#8A90A8", 115, SHOVE, "Storm Goat"),
    (10306, 4, NONE, MAN, "#7A7490", 105, SWORD, "Felt Guard"),
    (10307, 5, NONE, "shade", "#56709A", 140, STAFF, "The Duke's Echo"),
    # For the treasure bowl, the tower, the wandering road and the league's trial
    (10401, 3, NONE, "piggybank", "#F0A8A0", 130, SHOVE, "Piggy Bank"),
    (10402, 3, THUNDER, "golem", "#7A74A0", 100, MACE, "Stair Warden"),
    (10403, 4, FIRE, "serpent", "#C2452F", 110, FIRE_BALL, "Lamp Eater"),
    (10404, 3, WIND, MAN, "#3F7A5E", 100, SWORD, "Highwayman"),
    (10405, 3, WATER, WOMAN, "#5A6AB0", 100, DART, "Toll Lady"),
    (10406, 5, EARTH, "troll", "#8A9478", 140, MACE, "Hill Troll"),
    (10420, 2, WIND, "monkey", "#A8703F", 90, CLAW, "Peach Thief"),
    # The world bosses
    (10501, 5, EARTH, "golem", "#6E9A5A", 150, MACE, "Old Hill"),
    (10502, 5, WIND, "ghost", "#9AB8C8", 150, STAFF, "Gran Fog"),
    (10503, 5, THUNDER, "snuffer", "#5E8A80", 150, SHOVE, "Dull Bell"),
    (10504, 5, WATER, "carp", "#E8823C", 150, BITE, "King Carp"),
    (10505, 5, NONE, "shade", "#8A3A44", 150, CLAW, "The Coat"),
]
# Some enemies share a drawing. The first of them is shown as it's drawn, and the others are mirrored.
MIRRORED = {row[0] for i, row in enumerate(ENEMIES) if row[3] in [other[3] for other in ENEMIES[:i]]}
MASTERS = {row[0] for row in ENEMIES if row[5] >= MASTER}
ENEMY_NAMES = {row[0]: row[-1] for row in ENEMIES}

PEDESTALS = {1: "dizuo", 2: "dizuo_l", 3: "dizuo_j", 4: "dizuo_z", 5: "dizuo_ji"}


def place(index):
    row, column = divmod(index, COLUMNS)
    return dict(index=index, x=STEP * (column - 2), y=ROW_HEIGHTS[row], node=f"pos{index}")


def board(name, places, colour, facing=1, names=None):
    """Draws the map of a formation: all places faintly, and lines between those that the formation uses. Adds a node
    for each of these. Row 0 faces the other side, so it's at the top of the player's map and at the bottom of the
    enemy's."""
    def point(index):
        row, column = divmod(index, COLUMNS)
        return BOARD[0] / 2 + STEP * (column - 2), BOARD[1] / 2 + BOARD_ROWS * facing * (1 - row)

    def link(start, end):
        (x0, y0), (x1, y1) = point(start), point(end)
        return sprite(sheet, "link", (x0 + x1) / 2, (y0 + y1) / 2, color=colour, opacity=150,
                      scale=[math.hypot(x1 - x0, y1 - y0) / 100, 1], rotation=-math.degrees(math.atan2(y1 - y0, x1 - x0)))

    sheet = COMMON + "bz.plist"
    names = names or [place(index)["node"] for index in places]
    scene(
        f"{COMMON}{name}.ccbi",
        layer(
            *BOARD, *[sprite(sheet, "grid", *point(index), opacity=70) for index in range(COLUMNS * ROWS)],
            *map(link, places, places[1:]), *[sprite(sheet, "place", *point(index), color=colour) for index in places],
            *[node(mark, *point(index), contentSize=BOARD_PLACE) for mark, index in zip(names, places)]))
    return name


def formation(id, level, name, places, raises, told):
    icon = picture(COMMON + "zhenfa.plist", f"zhenfa_{id}", "96x96", "tile " + EMBLEMS.get(id, "slate symbol=ghost"))
    gains = {ATTRIBUTE_FIELDS[attribute]: value for attribute, value in raises.items()}
    brings = sentence(", ".join(f"{ATTRIBUTES[attribute]} +{value}" for attribute, value in raises.items()))
    return dict(id=id, name=name, needlevel=level, icon_name=icon, des=f"Seats {len(places)}. {told}\n{brings}",
                ccb=board(f"zhenfa_{id}", places, "gold"), enemy_ccb=board(f"zhenfa_{id}_enemy", places, "fire", -1),
                battlepos=[place(index) for index in places], **gains)


def enemy(id, quality, element, figure, colour, size, blow, name):
    person = figure in (MAN, WOMAN)
    shape, manner = ("portrait", f"hushed=yes seed={name.replace(' ', '')}") if person else ("beast", "mood=cross")
    looks = f"{shape} {ELEMENT_COLOUR[element]} {colour} kind={figure} {manner}"
    face = picture(CARDS, f"face_{id}", "96x96", looks + " head=27")
    head = picture(CARDS, f"head_{id}", "96x96", looks + " head=32" * person + " bare=yes")
    if person:
        looks += " " + standing(BODIES.get(blow, "mage"), blow)
    attack, dead = VOICES[figure if person else "master" if size >= MASTER else "large" if size >= 100 else "small"]
    return dict(id=id, name=name, model_res=picture(CARDS, f"enemy_{id}", "200x270", looks + " bare=yes"),
                bottom_res=PEDESTALS[quality], portrait=head, faceid=face, element_category=element, core_point=blow,
                attack_sound=attack, dead_sound=dead, class_=quality, model_ratio=size, mirror=int(id in MIRRORED))


def pedestals():
    """Draws the plates on which figures stand: for each quality, before and after practice, whole and with two degrees
    of cracks. Also draws the badges of the elements."""
    for quality, stem in PEDESTALS.items():
        for stage in ("", "_2", "_3") if quality >= 4 else ("", ):
            for crack, count in (("", 0), ("1", 3), ("2", 8)):
                picture(CARDS, stem + stage + crack, "160x64", f"plate {QUALITY_COLOUR[quality]} cracks={count}")
    for element, letter in zip(ELEMENTS, "wlftsh"):
        picture(
            CARDS, f"dizuow3_{letter}", "40x40", f"medal {ELEMENT_COLOUR[element]} symbol=" +
            ("record", "flash", "leaf", "terrain", "water", "fire")[element - 1])


def make():
    pedestals()
    board("gkxq_zx01", PLACES[2], "gold", names=[f"node{i}" for i in range(COLUMNS)])
    table(
        "battle", "battlemap.battlemaplist", battlemaps=[formation(*row) for row in FORMATIONS],
        assistconfig=[dict(assist_index=column, item_id=4444001, item_num=2 * column + 1) for column in range(COLUMNS)],
        battlenpcs=[enemy(*row) for row in ENEMIES])
