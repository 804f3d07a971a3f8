"""Generates the scenes in which a god helps one side in a battle. The god rises below its name, strikes twice and
fades."""
from fighters import blink, group, keys, light, shown
from growth import *
from output import *

ART = "publish/Game/Particles/"

# For each god: the symbol that rains down on the enemies, and the seconds after which the client shows the hit.
GIFTS = {991: ("leaf", 1.84), 992: ("flash", 1.66), 993: ("water", 1.66), 994: ("fire", 1.66), 995: ("terrain", 2.1),
         996: ("file", 2.5), 997: ("glass-mug", 2.1)}


def storm(name, symbol, colour, **more):
    return {"class": "Particles", "name": name, "positionType": 2, "visible": False, "blendFunc": [770, 1],
            "texture": frame(ART, picture(ART, f"gift_{symbol}", "64x64", f"gleam white symbol={symbol} halo=0.5")),
            "startColor": "cream", "endColor": [colour, 0.2], "spin": [0, 120], **more}


def clouds(colour):
    """Returns the clouds at the god's feet."""
    return {"class": "Particles", "name": "clouds", "positionType": 2, "texture": "Game/Show/smoke.png",
            "blendFunc": [770, 771], "position": [0, -192], "area": [170, 8], "rate": 16, "life": [1.5, 0.3],
            **dict(speed=[20, 20]), "startSize": [190, 40], "endSize": [230, 40], "spin": [0, 30],
            "startColor": ["cream", 0.6], "endColor": [colour, 0]}


def during(begin, end):
    return {"visible": keys(0, False, begin, True, end, False)}


def coming(id, element, figure, name, first, second):
    """Writes the scene of a god for both sides. Returns the scene file's name for the player's side."""
    colour = "gold" if element == NONE else ELEMENT_COLOUR[element]
    symbol, hit = GIFTS[id]
    title = picture(ART, f"god_{id}_name", "620x120", f'brush cream ink {colour} font=50 "{name}"')
    end = max(second, hit) + 1.1
    there = keys(0, 0, 0.3, 255, end - 0.3, 255, end, 0)

    # The enemy's god wears a hood, so that players don't mistake it for their own.
    for suffix, home, target, hushed in (("", 270, 660, "no"), ("_2", 680, 250, "yes")):
        body = picture(ART, f"god_{id}{suffix}", "340x460",
                       f"portrait {colour} kind={figure} seed=God{id} bare=yes hushed={hushed} fading=120")
        way = 1 if target > home else -1
        place = keys(0, (320, home - 90), 0.35, (320, home + 12), 0.5, (320, home))
        size = keys(0, 0.7, 0.35, 1.06, 0.5, 1)
        burst, spread = [], []
        for blow in (first, second):
            burst += blink(blow - 0.02, blow, blow + 0.36)
            spread += keys(blow - 0.02, 0.6, blow + 0.12, 2.6, blow + 0.36, 3.4)
        # The god moves towards its enemies with the first blow, and further with the second. Only then does it return.
        place += keys(first - 0.1, (320, home), first, (320, home + 55 * way), second - 0.1, (320, home + 55 * way),
                      second, (320, home + 110 * way), second + 0.4, (320, home))
        size += keys(first - 0.1, 1, first, 1.08, second - 0.1, 1.08, second, 1.16, second + 0.4, 1)
        # A single light, which grows with each of the two blows. Two separate flashes over the whole field would
        # flicker.
        swell = lambda most: keys(first - 0.02, 0, first, most / 2, second, most, second + 0.4, 0)
        tracks = {
            "god": dict(position=place, scale=size),
            "figure": dict(opacity=there),
            "shine": dict(opacity=keys(0, 0) + swell(160)),
            "aura": shown(opacity=there),
            "halo": shown(opacity=there, scale=keys(0, 0.2, 0.4, 1.25, end, 1.35)),
            "rays": shown(opacity=there, rotation=keys(0, 0, end, 24), scale=keys(0, 1, 0.4, 3.2)),
            "title": dict(position=keys(0.15, (-320, 0), 0.35, (10, 0), first - 0.15, (-10, 0), first, (640, 0)),
                          opacity=keys(0.15, 0, 0.3, 255, first - 0.15, 255, first - 0.05, 0)),
            "clouds": during(0.05, end),
            "gathering": during(0.3, first),
            "rain": during(first, end - 0.3),
            "wave": shown(opacity=burst, scale=spread),
            "star": shown(opacity=swell(255), scale=keys(first - 0.02, 0.6, first + 0.12, 2.6, second + 0.4, 3.6),
                          rotation=keys(0, 0, end, -24)),
            "veil": shown(opacity=swell(70)),
        }
        god = group("god", light("glow", "aura", color=colour, scale=6),
                    light("rays", "rays", color=colour, position=[0, 90]),
                    light("ring", "halo", position=[0, 110]), sprite(ART, body, name="figure"),
                    sprite(ART, body, name="shine", blendFunc=[770, 1]), clouds(colour))
        parts = [
            god,
            storm("gathering", symbol, colour, position=[320, home - 200], area=[280, 20], rate=16, life=[0.9, 0.2],
                  speed=[360, 100], startSize=[30, 10], endSize=[54, 10]),
            storm("rain", symbol, colour, position=[320, home + 130 * way], area=[200, 30], rate=16, life=[0.65, 0.1],
                  angle=[90 * way, 34], speed=[720, 160], startSize=[44, 10], endSize=[110, 30],
                  startColor=["cream", 0.6]),
            light("rays", "star", position=[320, target], color=colour), light("ring", "wave", position=[320, target]),
            node("titlePlace", 320, home - 130, children=[sprite(ART, title, name="title")]),
            light("veil", "veil", color="cream", position=[-100, -100], contentSize=[840, 1160]),
        ]
        scene(f"{ART}god_{id}{suffix}.ccbi", group("coming", *parts),
              timelines={"Default Timeline": {"tracks": tracks}})
    return f"{ART}god_{id}.ccbi"


def explain(names):
    """Draws the window that explains which god comes for which element."""
    text = lambda x, y, string, **more: {"like": "text left", "position": [x, y], "string": string, **more}
    told = [text(40, 528, "Five together can call for help. The element that most of them share decides who comes.",
                 dimensions=[500, 90])]
    called = {"Thunder": 992, "Wind": 991, "Earth": 995, "Water": 993, "Fire": 994}
    for row, (element, god) in enumerate(called.items()):
        y = 450 - 68 * row
        told += [sprite(COMMON + "tips.plist", f"element_{row + 1}", 76, y, scale=0.75),
                 text(136, y, f"{element}: {names[god]}")]
    told += [text(136, 110, f"No element: {names[996]}"), text(136, 62, f"A tie: {names[997]}")]
    window = {"like": "window", "$title": "Five elements", "$close": "closeBtn", "preferedSize": [580, 640],
              "children": told}
    scene(COMMON + "5lingshuxing.ccbi", layer(580, 664, window), like="pops")
