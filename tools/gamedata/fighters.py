"""Generates the card that shows a fighter in a battle, with all its timelines. Each attack and each hit is defined
once, for fighters that face upwards, and mirrored for the other side.

Lengths are for a figure of 200 x 270 points whose feet are at (0, 0). The client itself moves and tints the nodes
"bodyNode", "body" and "bottomNode". So the timelines only move the nodes around them."""
from output import *

ART = "publish/Game/Fight/"
CHEST = 130

# The lengths of timelines, in seconds. They must fit the times that are fixed in the client: the first hit comes 0.6 s
# after the attacker has begun to leap, and the second hit comes 0.5 s after the first.
LEAP, LANDING, BLOW, HIT = 0.26, 0.2, 0.2, 0.34


def light(style, name, **more):
    return {"like": f"show.{style}", "name": name, "visible": False, **more}


def mark(name, size, look, **more):
    return sprite(ART, picture(ART, name, size, look), name=name, visible=False, **more)


def group(name, *children, **more):
    return node(name, 0, 0, children=list(children), **more)


def tree():
    figure = dict(anchorPoint=[0.5, 0])
    body = group("bodyNode", {"class": "Sprite", "name": "body", **figure},
                 {"class": "Sprite", "name": "body_zhuang", "blendFunc": [770, 1], "visible": False, **figure})
    title = group("title", sprite(ART, picture(ART, "ribbon", "480x92", "brush gold ink night"), 14),
                  {"class": "BitmapLabel", "name": "skillTitle", "font": "font/font_jineng_01.fnt"}, visible=False)
    return group(
        "card", light("ring", "ground"), light("rays", "halo", position=[0, CHEST + 20]),
        group("whole", group("bottomNode", {"class": "Sprite", "name": "bottom"}), group("pose", body)),
        light("slash", "arc", color="cream"),
        light("streak", "spear", color="cream"),
        light("glow", "flash", position=[0, CHEST]), light("ring", "wave", position=[0, CHEST], color="cream"),
        *(light("streak", f"cut{i}", color="cream") for i in (1, 2, 3)),
        mark("star", "192x192", "spark gold points=7", blendFunc=[770, 1]),
        *(group(name, *(fang(x, turn) for x in teeth), visible=False)
          for name, turn, teeth in (("upperJaw", 180, (-60, -20, 20, 60)), ("lowerJaw", 0, (-40, 0, 40)))),
        node("titlePlace", 0, 310, children=[title]))


def fang(x, turn):
    shown = picture(ART, "fang", "48x48", "symbol cream red symbol=triangle scale=1")
    return sprite(ART, shown, x, 0, rotation=turn, scale=[0.9, 1.5 if abs(x) > 20 else 1])


def keys(*pairs):
    """keys(0, a, 0.1, b) returns a timeline's keys: the value is a at 0 s and b at 0.1 s."""
    return [[time, list(value) if isinstance(value, tuple) else value] for time, value in zip(pairs[::2], pairs[1::2])]


def shown(**tracks):
    """Returns the tracks of a node that is only visible in this timeline."""
    return dict(tracks, visible=keys(0, True))


def blink(begin, peak, end, most=255):
    return keys(begin, 0, peak, most, end, 0) if peak > begin else keys(begin, most, end, 0)


def ripple(begin, end, width, **more):
    """Returns the tracks of a ring that spreads on the ground."""
    return shown(opacity=blink(begin, begin + 0.02, end), scale=keys(begin, (0.5, 0.17), end, (width, width / 3)),
                 **more)


def standing():
    return {"pose": dict(scale=keys(0, (1, 1), 0.9, (1.012, 0.984), 1.8, (1, 1)))}


def leaping():
    """The fighter crouches, and leaps up until it's out of sight."""
    return {
        "pose": dict(scale=keys(0, (1, 1), 0.1, (1.14, 0.8), 0.14, (1.16, 0.78), 0.18, (0.9, 1.14))),
        "whole": dict(position=keys(0.14, (0, 0), 0.2, (0, 130), LEAP, (0, 330)),
                      scale=keys(0.18, (1, 1), LEAP, (0.45, 1.2))),
        "ground": ripple(0, LEAP, 1.3),
    }


def landing():
    """The fighter lands in front of its target, and steps back."""
    return {
        "whole": dict(position=keys(0, (0, 280), 0.08, (0, 0)), scale=keys(0, (0.55, 1.2), 0.08, (1, 1))),
        "pose": dict(scale=keys(0.07, (0.94, 1.08), 0.12, (1.16, 0.8), LANDING, (1.06, 0.92)),
                     rotation=keys(0.1, 0, LANDING, -10)),
        "ground": ripple(0.07, LANDING + 0.04, 1.4),
    }


# Attacks and hits. `way` is 1 for upwards and -1 for downwards. An attack lands 0.07 s after it begins.


def lunge(way, reach, lean):
    """The fighter strikes at its target. If it strikes downwards, the target hides it, so it rises first."""
    back, strike = (-14, reach) if way > 0 else (90, 80 - reach)
    return dict(position=keys(0, (-12, back), 0.07, (14, strike), 0.16, (16, strike + 6 * way), 0.42, (0, 0)),
                rotation=keys(0, -12, 0.07, lean, 0.16, lean * 1.15, 0.42, 0),
                scale=keys(0, (1.06, 0.92), 0.07, (0.94, 1.1), 0.16, (1.02, 1), 0.42, (1, 1)))


def trail(way, colour):
    return shown(position=keys(0, (0, CHEST + 60 * way)), rotation=keys(0, -140 * way, 0.08, -80 * way, 0.3, -50 * way),
                 scale=keys(0, 1.2, 0.3, 1.55), opacity=blink(0, 0.06, 0.3), color=keys(0, colour))


def slash(way):
    return {"pose": lunge(way, 44, 12), "arc": trail(way, "cream")}


def smash(way):
    return {"pose": lunge(way, 36, 18), "arc": trail(way, "legend"), "ground": ripple(0.06, 0.36, 1.8)}


def thrust(way):
    return {
        "pose": lunge(way, 56, 3),
        "spear": shown(position=keys(0, (70, CHEST - 30 * way), 0.07, (30, CHEST + 130 * way), 0.2,
                                     (34, CHEST + 120 * way), 0.34, (60, CHEST)), rotation=keys(0, -100 * way),
                       scale=keys(0, (1.3, 1.8)), opacity=keys(0.2, 255, 0.34, 0)),
    }


def ram(way):
    return {"pose": lunge(way, 84, 5), "body_zhuang": shown(opacity=blink(0, 0.06, 0.3, 170)),
            "ground": ripple(0, 0.3, 1.5)}


def reel(way, force=1):
    """The tracks that all hits share: the fighter flashes and is pushed back, and a star appears."""
    return {
        "pose": dict(scale=keys(0, (1 + 0.16 * force, 1 - 0.18 * force), 0.08, (1.1, 0.88), 0.2, (0.95, 1.06), HIT,
                                (1, 1)),
                     rotation=keys(0, 9 * force * way, 0.08, 12 * force * way, 0.22, -4 * way, HIT, 0)),
        "body_zhuang": shown(opacity=keys(0, 255, 0.06, 255, 0.24, 0), color=keys(0.04, "white", 0.12, "red")),
        "star": shown(position=keys(0, (0, CHEST + 20)), opacity=keys(0.08, 255, 0.24, 0),
                      scale=keys(0, 0.9 * force, 0.07, 1.6 * force, 0.24, 1.1 * force), rotation=keys(0, 0, 0.24, 20)),
    }


def cut(x, turn, colour="cream", begin=0):
    return shown(position=keys(0, (x, CHEST + 20)), rotation=keys(0, turn), color=keys(0, colour),
                 scale=keys(begin, (0.7, 1.5), begin + 0.07, (1.5, 1.3), HIT, (1.7, 0.2)),
                 opacity=keys(begin + 0.2, 255, HIT, 0))


def shock(colour):
    return {"wave": shown(opacity=blink(0, 0, 0.3), scale=keys(0, 0.4, 0.1, 1.1, 0.3, 1.5)),
            "flash": shown(opacity=blink(0, 0, 0.28, 220), scale=keys(0, 2.4, 0.28, 3.2), color=keys(0, colour))}


def jaw(side):
    return shown(position=keys(0, (0, CHEST + 20 + 90 * side), 0.06, (0, CHEST + 20 + 26 * side), 0.24,
                               (0, CHEST + 20 + 32 * side)), scale=keys(0.24, (1.2, 1.2), HIT, (1.4, 0)))


BLOWS = {"pugong01": slash, "pugong02": smash, "pugong03": thrust, "zhuang": ram}
HITS = {
    "beiji_01": lambda way: reel(way) | {"cut1": cut(0, 32 * way)},  # hit by a weapon
    "beiji_02": lambda way: reel(way, 0.7),  # hit by a dart
    "quanji01": lambda way: reel(way, 1.25) | shock("legend"),  # hit by a fist
    "siyao01": lambda way: reel(way, 0.8) | {"upperJaw": jaw(1), "lowerJaw": jaw(-1)},
    "zhuaji01": lambda way: reel(way, 0.8) | {f"cut{i}": cut(44 * (i - 2), 115, "#FF8A70") for i in (1, 2, 3)},
    "fltys": lambda way: reel(way, 1.2) | shock("thunder") | {"cut1": cut(0, 40), "cut2": cut(0, 140, begin=0.05)},
}


def parrying():
    return {"pose": dict(scale=keys(0, (1.1, 0.88), 0.25, (1.08, 0.9), 0.4, (1, 1))),
            "body_zhuang": shown(opacity=blink(0, 0, 0.35, 200), color=keys(0, "sky"))}


def proclaiming(end):
    """The fighter rises in a halo, below the name of its skill."""
    return {
        "pose": dict(position=keys(0, (0, 0), 0.08, (0, -8), 0.22, (0, 28), end - 0.2, (0, 34), end, (0, 0)),
                     scale=keys(0, (1, 1), 0.08, (1.08, 0.9), 0.22, (1.14, 1.18), end - 0.2, (1.14, 1.16), end,
                                (1, 1))),
        "body_zhuang": shown(opacity=blink(0.08, 0.2, 0.5, 200), color=keys(0, "gold")),
        "halo": shown(opacity=keys(0, 0, 0.2, 255, end - 0.25, 255, end, 0), scale=keys(0, 0.6, 0.25, 2.2, end, 2.5),
                      rotation=keys(0, 0, end, 50)),
        "ground": ripple(0.08, 0.7, 1.9),
        "title": shown(scale=keys(0, (0.1, 0.5), 0.12, (1.12, 1.12), 0.2, (1, 1), end - 0.12, (1.04, 1.04), end,
                                  (1.3, 0))),
    }


def pet():
    """The pets' card, which is only visible during this timeline. It floats above the heads of the lower side."""
    end = 1.4
    tracks = proclaiming(end)
    del tracks["body_zhuang"]
    return tracks | {"whole": dict(scale=keys(0, 0, 0.12, 1.15, 0.2, 1, end - 0.14, 1, end, 0)),
                     "card": dict(position=keys(0, (0, 90)))}


def value_at(track, time):
    before = max((key for key in track if key[0] <= time), default=track[0], key=lambda key: key[0])
    after = next((key for key in track if key[0] > time), before)
    if before is after or isinstance(before[1], (bool, str)):
        return before[1]
    share = (time - before[0]) / (after[0] - before[0])
    mix = lambda a, b: round(a + (b - a) * share, 3)
    return list(map(mix, before[1], after[1])) if isinstance(before[1], list) else mix(before[1], after[1])


def rest_of(tracks, time):
    """Returns the part of a timeline that comes after `time`."""
    later = lambda track: [[0, value_at(track, time)]] + [[round(at - time, 3), to] for at, to in track if at > time]
    return {name: {what: later(track) for what, track in moved.items()} for name, moved in tracks.items()}


def make():
    timelines = {
        "zhanli": dict(tracks=standing(), next="zhanli"),
        "qitiao": dict(tracks=leaping(), length=LEAP),
        "luodi": dict(tracks=landing(), length=LANDING),
        "gedang": dict(tracks=parrying(), next="zhanli"),
        "dajineng_01": dict(tracks=proclaiming(1.2)),
        "cw_jineng": dict(tracks=pet()),
    }
    for suffix, way in (("_up", 1), ("_down", -1)):
        # The battle goes on as soon as an attack's timeline ends, after BLOW seconds. The rest of the movement is in a
        # second timeline, which plays meanwhile.
        for name, blow in BLOWS.items():
            timelines[name + suffix] = dict(tracks=blow(way), length=BLOW, next=f"{name}{suffix}_out")
            timelines[f"{name}{suffix}_out"] = dict(tracks=rest_of(blow(way), BLOW))
        for name, hit in HITS.items():
            timelines[name + suffix] = dict(tracks=hit(way), length=HIT)
    scene(CARDS + "card_dh_01.ccbi", tree(), timelines=timelines)
