"""Leagues: their buildings, prayers, guardian beasts and the trial."""
import battle
import battlefields
import journey
from growth import *
from output import *

FOLDER = "publish/xianmeng/"
SHEET = FOLDER + "xm_zy.plist"
LEVELS = 10

# The client knows the buildings by their positions in this list. Buildings of the same type share one level. For type
# 0, that's the level of the league.
BUILDINGS = [  # name, type, scene file, symbol
    ("Shrine of Voices", 0, "home_shen", "music-note"),
    ("Shrine of Lamps", 0, "home_shen_fx", "candle"),
    ("Shrine of Roads", 0, "home_shen_sn", "map-marker"),
    ("Wishing Tree", 2, "home_tree", "tree"),
    ("League Store", 1, "home_store", "store"),
    ("Beast Garden", 3, "home_beasts", "paw"),
    ("Moss Bear", 3, "beast_health", "shield"),
    ("Ember Ox", 3, "beast_attack", "fire"),
    ("Stone Boar", 3, "beast_defence", "terrain"),
    ("White Deer", 3, "beast_spirit", "star"),
    ("Grey Hare", 3, "beast_speed", "run"),
    ("Trial Ground", 4, "home_trial", "trophy"),
]
BEASTS = range(6, 11)
FIGURES = dict(zip(BEASTS, ("bear #5E8A5A", "bull #C2452F", "boar #8A8478", "deer #F2EFE6", "hare #9AA0AA")))

# Name, symbol of the offering, 1 if it costs gold or 0 if silver, price, prosperity gained, contribution gained
PRAYERS = [
    ("A quiet word", "candle", 0, 10000, 10, 10),
    ("A song", "music-note", 1, 20, 30, 30),
    ("A feast", "food-variant", 1, 100, 180, 180),
]

# The strengths that the trial's boss gets from its guards. The client adds the level directly after the name, so each
# name ends in a space.
EFFECTS = [
    ("Armour ", "Takes %d%% less damage."),
    ("Temper ", "Hits %d%% harder."),
    ("Swerve ", "Dodges another %d%% of all blows."),
    ("Breath ", "Heals %d%% of every wound."),
]
# For each guard: its id, and the id of the enemies to its left and right.
GUARDS = [(10303, 10104), (10205, 10105), (10204, 10301), (10305, 10201)]
BOSS, MONKEY = 10406, 10420
FIGHTS = 7600  # the guards' fights have the stage ids 7601 to 7604, the boss has 7605, and the monkeys have 7606


def caption(text, x, y, scale=0.6, **more):
    return {
        "class": "BitmapLabel", "position": [x, y], "string": text, "font": "font/card_name1.fnt", "scale": scale,
        **more
    }


def words(like, x, y, **more):
    return {"like": like, "position": [x, y], **more}


def button(shown, width, height):
    return {
        "class": "Button", "name": "button", "preferedSize": [width, height],
        "backgroundSpriteFrame|1": frame(FOLDER, shown)
    }


def scenes(id, name, file, symbol):
    """Writes the scene file of a building on the league's grounds, whose origin is its middle. For a beast, also writes
    one for the row of all five, and a large one."""

    def save(suffix, *parts):
        scene(f"{FOLDER}{file}{suffix}.ccbi", {"class": "Node", "children": parts})

    house = picture(FOLDER, file, "120x120", f"medal jade symbol={symbol}")
    save("", button(house, 120, 120), caption(name, 0, -76), caption("1", 50, 50, name="levelLabel"))
    if id in BEASTS:
        looks = f"beast jade kind={FIGURES[id]} bare=yes"
        raised = ("Health", "Attack", "Defence", "Spirit", "Speed")[BEASTS.index(id)]
        save("01", {"like": "slate", "preferedSize": [184, 284]},
             sprite(FOLDER, "activity_glow", 0, 10, like="light", opacity=110, scale=0.7),
             button(picture(FOLDER, file + "01", "150x180", looks), 150, 180) | {"position": [0, 12], "scale": 0.92},
             words("text onDark", 0, 112, string=name), words("text.small left onDark", -72, -86, string="Level"),
             words("text.small right onDark", 72, -86, name="level_label"),
             words("text.small left onDark", -72, -112, string=raised),
             words("text.small right", 72, -112, name="value_label", color="gold"))
        save("02", sprite(FOLDER, picture(FOLDER, file + "02", "180x230", looks)),
             words("text.large onPicture", 0, -134, string=name))


def building(id, name, kind, file, symbol):
    if id in BEASTS:  # the scene files of all other buildings are in bundle/
        scenes(id, name, file, symbol)
    colour = ("plum", "earth", "pink", "jade", "red")[kind]
    return dict(id=id, building_name=name, building_type=kind, ccb_path=file,
                icon=picture(SHEET, f"building_{id}", "96x96", f"tile {colour} symbol={symbol}"))


def gain(kind, level):
    """Returns a text about what a building of this type does at this level."""
    return [
        f"The league rises with its shrine: it has room for {20 + 3 * level} members, and its other buildings may "
        f"reach level {level}.",
        f"The shelves open for everything that needs store level {level}.",
        "The tree grows another ring, and is proud of it.",
        f"The garden and its five beasts grow together: each beast may be raised to level {level}.",
        "The guards of the trial leave richer spoils, and so does their boss.",
    ][kind]


def growth():
    prosperity = curve(100, 60000, LEVELS)
    for id, (_, kind, *_) in enumerate(BUILDINGS):
        for level in range(1, LEVELS + 1):
            yield dict(index=100 * id + level, id=id, building_type=kind, building_level=level,
                       des1=rich(gain(kind, level)), prosperity_point=prosperity[level - 1],
                       statue_level=0 if kind == 0 else level)


def beasts():
    spirit, money = curve(100, 20000, LEVELS + 1), curve(1000, 100000, LEVELS + 1)
    for attribute, id in enumerate(BEASTS):
        for level in range(LEVELS + 1):
            yield dict(index=100 * id + level, id=id, building_level=level, buff_attr_type=attribute,
                       buff_type=int(attribute == DEFENCE), sprite_needed=spirit[level], sprit_add=25 * level,
                       buff_num=level * {HEALTH: 80, DEFENCE: 2}.get(attribute, 10),
                       user_level=1 + 4 * level, contri_need=10 * (level + 1), money_need=money[level],
                       des1=BUILDINGS[id][0])


def prayers():
    for id, (name, symbol, gold, price, prosperity, contribution) in enumerate(PRAYERS, 1):
        colour, metal = (("paper", "jade"), ("mist", "blue"), ("sand", "red"))[id - 1]
        card = picture(FOLDER + "jibai_all01.plist", f"pray_{id}", "186x253", f"panel {colour}")
        offering = picture(FOLDER, f"offering_{id}", "96x96", f"medal {metal} symbol={symbol}")
        yield dict(id=id, pray_type=name, pray_bg_res=card + ".png", tribute_icon=f"{FOLDER}{offering}.png",
                   consume_type=gold, consume_num=price, vip_limit=0, pray_prosprity=prosperity,
                   pray_contribution=contribution, time_limit=0)


def trial():
    for level in range(1, LEVELS + 1):
        journey.award(7000 + level, 10 * level, [
            journey.spoil(ITEM, 4446001, level),
            journey.spoil(ITEM, 4445002, level),
            journey.spoil(SOUL, (84, 121)[level % 2], 1 + level // 3)
        ])
        hoard = journey.award(7020 + level, 15 * level, [
            journey.spoil(ITEM, 4446001, 5 * level),
            journey.spoil(ITEM, 4445002, 5 * level),
            journey.spoil(ITEM, 4431001, 5 + level),
            journey.spoil(SOUL, (84, 121)[level % 2], 5 + level)
        ], [journey.spoil(ITEM, 4446001, level), journey.spoil(ITEM, 4431001, 1)])
        yield dict(id=level, blevel=level, guardRewardID=7000 + level, bossNpcID=BOSS, bossRewardID=hoard)


def fights():
    """Adds the fights. The server decides how strong the enemies are, and the rewards depend on the trial's level."""
    night = dict(backgrd_id=battlefields.battlefield("meadow", "night", "league_night"), music="boss3")
    dusk = dict(backgrd_id=battlefields.battlefield("meadow", "dusk", "league_dusk"))
    for number, (keeper, crowd) in enumerate(GUARDS + [(BOSS, GUARDS[0][0]), (MONKEY, MONKEY)], 1):
        name = battle.ENEMY_NAMES[keeper]
        journey.stage(FIGHTS + number, name, rich(f"{name} waits for the league."), journey.ORDINARY, 40 + number,
                      [[crowd, keeper, crowd]], [], **(dusk if keeper == MONKEY else night))


def effects():
    for effect, (name, told) in enumerate(EFFECTS, 1):
        for level in range(6):
            yield dict(id=10 * effect + level, name=name, effectID=effect, effectLevel=level,
                       # The strength in percent is the same as the level.
                       desc=told % level if level else "Its guard is beaten.")


def make():
    picture(SHEET, "icon_hh", "96x96", "tile blue symbol=bullhorn")
    picture(SHEET, "icon_js", "96x96", "tile slate symbol=flag-outline")
    fights()
    table(
        "league_all_info", "league.leaguelist",
        leaguebaseInfos=[dict(id=1, create_cost_gold=200, create_cost_silver=100000,
                              chat_cost=10)], buildingInfos=[building(id, *row) for id, row in enumerate(BUILDINGS)],
        buildinggrowingInfos=growth(), leaguePrayInfos=prayers(), leagueLevelConfInfos=[
            dict(id=level, league_level=level, league_user_limit=20 + 3 * level, league_elder_limit=1 + level // 3,
                 user_pray_time_limit=1 + level // 4, league_pray_time_limit=20 + 3 * level)
            for level in range(1, LEVELS + 1)
        ], leagueMonsterGrowInfos=beasts())
    table(
        "league_trial_all_info", "league_trial.leaguetriallist", leagueTrialLVInfo=trial(),
        leagueTrialGuardInfo=[
            dict(guardID=id, monsterID=FIGHTS + id, npcID=guard) for id, (guard, _) in enumerate(GUARDS, 1)
        ],
        leagueTrialEffectInfo=effects(), leagueIspireSkillInfo=[
            dict(id=percent, skillID=skill, desc=f"{told}: power +{percent}%" if percent else told)
            for skill, (percent, told) in enumerate([
                (0, "Nobody has cheered you on yet."), (10, "Your friends hum"), (20, "Your friends sing"),
                (40, "The whole league sings")])
        ])
