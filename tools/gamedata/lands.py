"""Draws the maps of the campaign: the landscape, the path, and the lamps that mark the stages."""
import random

import battlefields
from output import *

# The maps in the order of the campaign: the house at the end of the path, its roof and symbol, the number of ponds, and
# the things that stand in the landscape. There are a few of the first thing, and the others fill the remaining space.
LANDS = {
    "Lane": ("inn", "jade", "lightbulb", 1, "cottage,tree,bush,blossom,fence,tree"),
    "Mill": ("forge", "earth", "barley", 0, "windmill,hay,tree,fence,bush"),
    "Pond": ("pavilion", "blue", "duck", 6, "willow,reeds,tree,reeds,bush"),
    "Market": ("pavilion", "red", "store", 0, "cottage,tent,blossom,bush,tree,fence"),
    "Orchard": ("inn", "forest", "food-apple", 1, "cottage,apple,apple,blossom,bush"),
    "Field": ("keep", "earth", "barley", 0, "cottage,hay,hay,fence,tree,rock"),
    "Bridge": ("gate", "blue", "water", 8, "cottage,reeds,willow,reeds,rock"),
    "Lights": ("pavilion", "jade", "fire", 7, "shrine,toadstools,willow,reeds"),
    "Tower": ("keep", "blue", "fish", 6, "cottage,reeds,pine,willow,rock"),
    "Fair": ("pavilion", "red", "ticket", 5, "tent,willow,tent,reeds,toadstools"),
    "Mudland": ("keep", "bronze", "crown", 5, "shrine,rock,toadstools,reeds,willow"),
    "Manor": ("inn", "plum", "music-note", 4, "shrine,willow,fence,pine,bush"),
    "Snow": ("inn", "red", "weather-snowy", 2, "cottage,fir,fir,rock"),
    "Echo": ("gate", "blue", "bullhorn", 1, "shrine,rock,crystal,fir,rock"),
    "Stair": ("pavilion", "red", "bell", 0, "blossom,shrine,fir,rock,fir"),
    "Pasture": ("forge", "thunder", "flash", 1, "cottage,fence,hay,fir,rock"),
    "Gate": ("gate", "slate", "lock", 1, "shrine,crystal,fir,fir"),
    "Hall": ("keep", "plum", "volume-off", 0, "shrine,crystal,fir,shrine,fir"),
}
GROUNDS = [("meadow", "#79AE4E"), ("fen", "#55937A"), ("snow", "#E4EDF8")]  # for each chapter

# For maps with 10, 6, 4 and 3 stages: the positions of the stages, and last the position of the chest. The screen's
# bars and arrows don't cover any of these positions. A map with another number of stages uses the first positions of
# the list for 10 stages.
WAYS = {
    10: [(125, 210), (290, 196), (455, 222), (505, 358), (345, 350), (196, 336), (150, 506), (315, 496), (478, 512),
         (345, 638), (165, 652)],
    6: [(160, 212), (420, 226), (470, 384), (215, 384), (185, 536), (375, 610), (520, 560)],
    4: [(190, 230), (450, 330), (190, 430), (340, 610), (520, 560)],
    3: [(190, 230), (450, 370), (270, 560), (490, 580)],
}
MARKER_SHEET = "publish/Home/UI/stages.plist"


def way(number, stages):
    """Returns the positions on a map. Every second map is mirrored."""
    return [(x if number % 2 else 640 - x, y) for x, y in WAYS.get(stages, WAYS[10][:stages + 1])]


def land(number, chapter, name, sky, stages):
    """Returns the names of the map's scene file and of its picture in the list of maps."""
    house, roof, sign, ponds, props = LANDS[name]
    weather, ground = GROUNDS[chapter]
    *spots, gift = places = way(number, stages)
    look = (f"land {battlefields.SKIES[sky]} {ground} {roof} kind={house} symbol={sign} ponds={ponds} props={props} "
            f"way={','.join(f'{x},{y}' for x, y in places)} seed={name.replace(' ', '')}")
    folder, title = battlefields.FOLDER, f"map_{number}"
    drifter = battlefields.FIREFLIES if sky == "night" and weather != "snow" else battlefields.GROUNDS[weather][1:]
    drifters, tracks = battlefields.drifting(random.Random(title), *drifter)
    points = [node(f"point{i}", *spot) for i, spot in enumerate(spots, 1)]
    painting = sprite(folder, picture(folder, title, "640x960", look), 320, 480)
    scene(f"{folder}{title}.ccbi",
          layer(640, 960, painting, node("dianpanel", 0, 0), *points, node("pointgift", *gift), *drifters),
          autoPlay="drift", timelines={"drift": {"tracks": tracks, "next": "drift"}})
    return title, picture(COMMON + f"pl{(number - 1) // 12 % 2}.plist", title, "546x134", look)


def glow(name, **more):
    return sprite(MARKER_SHEET, picture(MARKER_SHEET, "stage_glow", "128x128", "glow gold"), 0, 20, name=name,
                  blendFunc=[1, 1], **more)


def looping(name, **tracks):
    return {name: {"tracks": tracks, "next": name}}


def lamp(name, symbol, colour):
    """Writes the marker of a stage: a lantern that is dark until the player has won the stage."""
    paper = sprite(MARKER_SHEET, picture(MARKER_SHEET, name, "88x124", f"lantern {colour}"), 0, -10, name="paper")
    sign = picture(MARKER_SHEET, f"{name}_sign", "44x44", f"symbol cream night symbol={symbol}")
    icon = node("icon", 0, 24, children=[paper, sprite(MARKER_SHEET, sign, 0, 1, name="sign")])
    waiting = looping("Default Timeline", icon={"position": [[0, [0, 24]], [0.6, [0, 34]], [1.2, [0, 24]]]},
                      paper={"color": [[0, "#77739A"]]})
    lit = looping("finished", icon={"rotation": [[0, -3], [1.4, 3], [2.8, -3]], "scale": [[0, 0.9]]},
                  light={"opacity": [[0, 150], [1.4, 220], [2.8, 150]]})
    scene(f"publish/Home/UI/{name}.ccbi", {"class": "Node", "children": [glow("light", scale=1.5, opacity=0), icon]},
          timelines=waiting | lit)


def chest(name):
    box = picture(MARKER_SHEET, name, "84x84", "prop kind=chest")
    parts = [glow(f"gifteff{i}", scale=1.2 + i / 2) for i in range(2)] + [sprite(MARKER_SHEET, box, 0, 20, name="icon")]
    rattling = [[0, 0], [0.1, -10], [0.2, 10], [0.3, -6], [0.4, 0], [1.2, 0]]
    full = looping("open", icon={"rotation": rattling, "scale": [[0, 1], [0.2, 1.15], [0.5, 1]]})
    scene(f"publish/Home/UI/{name}.ccbi", {"class": "Node", "children": parts},
          timelines=full | {"close": {"tracks": {"icon": {"scale": [[0, 0.85]]}}}})
