"""Three adventures: the robbery, the world bosses and the wandering road."""
import math
import random

import battle
import battlefields
import journey
import skills
from growth import *
from output import *

WANDERING, ROBBERY, BOSS = 4000, 4100, 4201  # for each adventure, the id of its first stage
HUB = "publish/ui/youli/"

# The places on the wandering road: name, kind of house, the house's roof and symbol, position on the map.
WANDERINGS = [
    ("Ditch Inn", "inn", "red", "glass-mug", (110, 150)),
    ("Three Elms", "pavilion", "jade", "tree", (230, 400)),
    ("Windy Gap", "gate", "blue", "weather-windy", (370, 170)),
    ("Salt Bridge", "gate", "earth", "water", (490, 420)),
    ("Owl Cross", "pavilion", "plum", "owl", (630, 160)),
    ("World's End", "keep", "slate", "flag", (760, 410)),
]
MAP = (870, 690)
BOSSES = {10501: "meadow", 10502: "fen", 10503: "hall", 10504: "fen", 10505: "snow"}  # enemy and battlefield


def compose_table(pieces):
    """Writes the scene file that shows the pieces of a skill in a ring. Each piece has a second copy in "node", which
    the timeline "mix" moves to the middle."""
    spots = [(round(168 * math.sin(turn)), round(168 * math.cos(turn)))
             for turn in (2 * math.pi * i / pieces for i in range(pieces))]
    parts, flights, rests = [], {}, {}
    for i, (x, y) in enumerate(spots):
        parts += [node(f"staychip{i}", x, y), node(f"node{i}", x, y, zOrder=1, children=[node(f"chip{i}", 0, 0)])]
        flights[f"node{i}"] = {
            "position": [[0, [x, y]], [0.3, [1.15 * x, 1.15 * y]], [0.85, [0, 0]]],
            "scale": [[0, 1], [0.3, 1.15], [0.85, 0.6], [1, 0]],
            "rotation": [[0.3, 0], [0.85, 360]]
        }
        rests[f"node{i}"] = {"position": [[0, [x, y]]], "scale": [[0, 1]], "rotation": [[0, 0]]}
    scene(f"{COMMON}ld_list{pieces}.ccbi", {"class": "Node", "children": parts},
          timelines={"mix": {"tracks": flights}, "static": {"tracks": rests}})


def robbery():
    for pieces in range(1, 7):
        compose_table(pieces)
    journey.stage(ROBBERY, "The King's Road", "Stand and deliver.", journey.ORDINARY, 20, [[10102, 10404, 10102]], [],
                  backgrd_id=battlefields.battlefield("meadow", "night"))


def bosses():
    """Adds the fights against world bosses. The player who deals the last blow gets the rewards of a first victory."""
    for i, (boss, ground) in enumerate(BOSSES.items()):
        always = [journey.spoil(ITEM, 4431001, 2 + i), journey.spoil(ITEM, 4446001, 3)]
        journey.stage(BOSS + i, battle.ENEMY_NAMES[boss], "Too large for one.", journey.ORDINARY, 60 + 5 * i, [[boss]],
                      always + [journey.spoil(ITEM, 4430012)], always, music="boss3",
                      backgrd_id=battlefields.battlefield(ground, "night", f"world_boss_{ground}"))
    table("sscg_all_info", "sscg.sscglist",
          skill=[dict(ID=id, skillID=id, name=name, desc=told) for id, name, told in skills.as_their_victims_tell()])


def wandering_map():
    """Draws the map of the wandering road. Stepping stones lead from place to place, and trees fill the rest."""
    sheet, dice = HUB + "yl1.plist", random.Random(7)
    spots = [spot for *_, spot in WANDERINGS]
    stones = [(x0 + (x1 - x0) * i / 11 + 16 * math.sin(i * math.pi / 5.5), y0 - 30 + (y1 - y0) * i / 11)
              for (x0, y0), (x1, y1) in zip(spots, spots[1:]) for i in range(11)]
    trees = []
    for _ in range(400):
        spot = dice.randint(10, MAP[0] - 10), dice.randint(30, 500)
        if all(math.dist(spot, other) > room for others, room in ((spots, 128), (stones, 52), (trees, 58))
               for other in others):
            trees.append(spot)
    ground = picture(HUB, "wander_ground", "%dx%d" % MAP, f"battlefield {battlefields.SKIES['dusk']} #5E9148 kind=meadow")
    stone = picture(sheet, "wander_stone", "30x18", "button sand round=9")
    kinds = [picture(sheet, f"wander_{kind}", "72x84", f"prop kind={kind}") for kind in ("tree", "pine", "apple", "blossom")]
    # The map's ground is the picture of a battlefield. Patches of this grass cover the battlefield's arena.
    grass = picture(HUB, "wander_grass", "128x128", "glow white")
    parts = [sprite(HUB, ground, MAP[0] / 2, MAP[1] / 2)]
    parts += [
        sprite(HUB, grass, x, y, color="#4F7446", scale=[4, 2.8]) for x in range(195, 676, 80) for y in (170, 250, 330, 400)
    ]
    parts += [sprite(sheet, stone, *spot) for spot in stones]
    parts += [sprite(sheet, dice.choice(kinds), *spot) for spot in sorted(trees, key=lambda spot: -spot[1])]
    for position, (name, *_, spot) in enumerate(WANDERINGS, 1):
        sign = {"like": "text onPicture", "position": [0, -62], "string": name, "zOrder": 1}
        parts.append(node(f"place{position}", *spot, visible=False, children=[sign]))
    scene(HUB + "yunyou_map.ccbi", layer(*MAP, *parts))


def wandering():
    """Adds three fights for each place. The server decides which one the player meets."""
    rows = []
    for place, (name, house, roof, sign, _) in enumerate(WANDERINGS):
        icon = picture(HUB + "yl0.plist", f"wander_{place}", "156x144", f"house {roof} kind={house} symbol={sign}")
        rows.append(dict(stage_id=place, name=name, position=place + 1, level_limit=29 + 4 * place, icon=icon))
        for number, keeper in enumerate((10404, 10405, 10406), 1):
            crowd = [10301 + (place + number + i) % 6 for i in range(5)]
            crowd[2] = keeper
            always = [journey.spoil(ITEM, 4445001, number)]
            journey.stage(WANDERING + 10 * place + number, f"{name} {number}",
                          rich(f"{battle.ENEMY_NAMES[keeper]} bars the way at {name}."), journey.ORDINARY,
                          70 + 6 * place + 2 * number, [crowd],
                          always + [journey.spoil(SOUL, [20, 13, 103][number - 1], 2)], always)
    table("YunYouStage", "yunyou.yunyoulist", info=rows)
    wandering_map()


def make():
    robbery()
    bosses()
    wandering()
