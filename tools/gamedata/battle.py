"""Formations, and who stands in the way."""
from growth import *
from output import *
from player import opens

COLUMNS, ROWS = 5, 3
STEP = 120  # design pixels from place to place

# id, player level, name, places by column (row * 5 + column; row 0 faces the enemy), what it raises, what is told of it
FORMATIONS = [
    (0, 1, "Campfire", (6, 2, 8), {DEFENCE: 2}, "Three friends, back to back."),
    (1, opens(35), "Hay Wagon", (5, 1, 2, 8), {HEALTH: 30}, "Two pull, two push."),
    (2, opens(36), "Goose Flight", (10, 6, 2, 8, 14), {SPEED: 5}, "The one in front gets the wind."),
    (3, opens(37), "Long Table", (5, 1, 7, 3, 9), {HEALTH: 60}, "Everyone can reach the salt."),
    (4, opens(38), "Windmill", (0, 11, 7, 3, 14), {ATTACK: 5}, "Round it goes."),
    (7, opens(39), "Lantern Row", (0, 6, 2, 8, 4), {SPIRIT: 8}, "Lights at equal distances."),
    (8, opens(40), "Kite Tail", (10, 1, 7, 3, 14), {ATTACK: 4, SPEED: 4}, "It only looks untidy."),
    (9, opens(41), "Garden Fence", (0, 1, 12, 3, 4), {DEFENCE: 10}, "Good ones make good neighbours."),
    (10, 40, "Harvest Moon", (5, 11, 2, 13, 9), {ATTACK: 6, DEFENCE: 6}, "Everybody helps, everybody eats."),
    # Only enemies stand like this.
    (5, 0, "Felt Wall", (0, 6, 12, 8, 4), {}, "Soft, and in the way."),
    (6, 0, "Closing Hand", (0, 11, 2, 13, 4), {}, "It doesn't make a sound."),
    (20, 0, "Ambush", (6, 2, 8), {}, "Behind you."),
    (21, 0, "Crossroads", (5, 1, 2, 8), {}, "No way round."),
]
PLACES = {row[0]: row[3] for row in FORMATIONS}

BEAST, MAN, WOMAN = "beast", "man", "woman"
VOICES = {BEAST: ("fightguaiwu", "bugsdead"), MAN: ("nanheng", "nanheng"), WOMAN: ("nvheng", "nvheng")}

# id, quality, element, figure, size in percent, name
ENEMIES = [
    # The first fight of a new account: five of the second wave, then five of the first.
    (10001, 4, NONE, MAN, 110, "Captain Felt"),
    (10002, 4, EARTH, WOMAN, 110, "Sister Wool"),
    (10003, 4, NONE, MAN, 105, "The Collector"),
    (10004, 4, WATER, WOMAN, 105, "Nurse Hush"),
    (10005, 5, NONE, MAN, 130, "Duke Hush"),
    (10006, 1, NONE, BEAST, 90, "Muffling"),
    (10007, 2, EARTH, MAN, 100, "Tatters"),
    (10008, 1, FIRE, BEAST, 90, "Snuffer"),
    (10009, 1, WIND, BEAST, 90, "Earwig"),
    (10010, 2, THUNDER, BEAST, 100, "Growler"),
    # The Dale
    (10101, 1, EARTH, BEAST, 90, "Turnip Imp"),
    (10102, 1, WIND, BEAST, 85, "Sock Thief"),
    (10103, 1, NONE, BEAST, 90, "Dust Bunny"),
    (10104, 2, EARTH, MAN, 100, "Hay Ghost"),
    (10105, 2, FIRE, BEAST, 95, "Candle Rat"),
    (10106, 2, WIND, WOMAN, 100, "Crow Widow"),
    (10107, 3, EARTH, MAN, 130, "Old Tatters"),
    # The Fens
    (10201, 2, WATER, BEAST, 90, "Bog Pup"),
    (10202, 2, WATER, WOMAN, 100, "Reed Maid"),
    (10203, 2, FIRE, BEAST, 85, "False Light"),
    (10204, 2, WIND, MAN, 105, "Heron Knight"),
    (10205, 3, EARTH, BEAST, 110, "Mud Bull"),
    (10206, 3, THUNDER, BEAST, 95, "Spark Eel"),
    (10207, 4, WATER, WOMAN, 130, "Lady Mire"),
    # The Peak
    (10301, 3, WIND, BEAST, 95, "Snow Hare"),
    (10302, 3, THUNDER, BEAST, 95, "Echo Bat"),
    (10303, 3, EARTH, MAN, 110, "Stone Monk"),
    (10304, 3, WATER, WOMAN, 100, "Icicle"),
    (10305, 4, THUNDER, BEAST, 115, "Storm Goat"),
    (10306, 4, NONE, MAN, 105, "Felt Guard"),
    (10307, 5, NONE, MAN, 140, "The Duke's Echo"),
    # Keepers of other places: the treasure bowl, the tower, the wandering road, the league's trial
    (10401, 3, NONE, BEAST, 130, "Piggy Bank"),
    (10402, 3, THUNDER, MAN, 100, "Stair Warden"),
    (10403, 4, FIRE, WOMAN, 110, "Lamp Eater"),
    (10404, 3, WIND, MAN, 100, "Highwayman"),
    (10405, 3, WATER, WOMAN, 100, "Toll Lady"),
    (10406, 5, EARTH, BEAST, 140, "Hill Troll"),
]
ENEMY_NAMES = {row[0]: row[-1] for row in ENEMIES}

PEDESTALS = {1: "dizuo", 2: "dizuo_l", 3: "dizuo_j", 4: "dizuo_z", 5: "dizuo_ji"}


def place(index):
    row, column = divmod(index, COLUMNS)
    return dict(index=index, x=STEP * (column - 2), y=STEP * (ROWS - 1 - row), node=f"pos{index}")


def formation(id, level, name, places, raises, told):
    icon = picture(COMMON + "zhenfa.plist", f"zhenfa_{id}", "96x96", f'tile slate "{name[0]}"')
    return dict(id=id, name=name, needlevel=level, icon_name=icon, ccb="zhenfa_own", enemy_ccb="zhenfa_enemy", des=told,
                battlepos=[place(index) for index in places],
                **{ATTRIBUTES[attribute]: raises.get(attribute, 0)
                   for attribute in range(5)})


def enemy(id, quality, element, figure, size, name):
    looks = f"{'beast' if figure == BEAST else 'portrait'} {ELEMENT_COLOUR[element]} seed={name.replace(' ', '')}"
    if figure != BEAST:
        looks += f" kind={figure}"
    face = picture(CARDS, f"face_{id}", "96x96", looks + " head=29")
    attack, dead = VOICES[figure]
    return dict(id=id, name=name, model_res=picture(CARDS, f"enemy_{id}", "200x270", looks + " bare=yes"),
                bottom_res=PEDESTALS[quality], portrait=face, faceid=face, element_category=element,
                attack_sound=attack, dead_sound=dead, class_=quality, model_ratio=size, mirror=0,
                core_point={BEAST: 909 + id % 2, MAN: 907 + id % 2, WOMAN: 903 + id % 2}[figure])


def pedestals():
    """What figures stand on: by quality, whole and cracked, after practice; and the mark of the element."""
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
    # The nodes mark the places; on the enemy's side row 0 is the lowest, since it faces the player.
    for name, side in (("zhenfa_own", 1), ("zhenfa_enemy", -1)):
        spots = [place(index) for index in range(COLUMNS * ROWS)]
        marks = [
            node(spot["node"], 320 + spot["x"], 60 + (spot["y"] if side > 0 else STEP * (ROWS - 1) - spot["y"]))
            for spot in spots
        ]
        scene(f"{COMMON}{name}.ccbi", layer(640, 400, *marks))
    table(
        "battle", "battlemap.battlemaplist", battlemaps=[formation(*row) for row in FORMATIONS],
        assistconfig=[dict(assist_index=column, item_id=4444001, item_num=2 * column + 1) for column in range(COLUMNS)],
        battlenpcs=[enemy(*row) for row in ENEMIES])
