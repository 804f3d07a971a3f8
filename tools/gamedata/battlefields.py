"""Generates the backgrounds of battles."""
import random

from output import *

FOLDER = "publish/Scene/"
# The colours of the sky, at the top and at the horizon.
SKIES = {"sky": "#5FA8E0 #DCEBE6", "dusk": "#7A5A96 #F5B487", "mist": "#7F9FB0 #DCE6DF", "night": "#141B38 #4B4A86"}
# For each kind of battlefield, the colour of the ground, and what drifts through the air by day: picture, colour, size,
# and how many points it falls. If this number is negative, it rises.
GROUNDS = {
    "meadow": ("#55843F", "petal", "pink", 22, 260),
    "fen": ("#2F6670", "glow", "#D8FFB0", 30, -70),
    "snow": ("#B4C6DE", "glow", "white", 22, 420),
    "hall": ("#6B4630", "glow", "gold", 22, -90),
}
FIREFLIES = ("glow", "#FFE58A", 30, -70)
DRIFTERS, SECONDS = 12, 9


def drifting(dice, shape, colour, size, sinks):
    """Returns the sprites that drift through the air, and their timelines. Each sprite is visible for a part of the
    loop, and sways while it falls."""
    shown = picture(FOLDER, f"drift_{shape}", "32x32", f"{shape} white")
    sprites, tracks = [], {}
    for i in range(DRIFTERS):
        x, y, start = dice.randint(20, 620), dice.randint(150, 850) + sinks // 2, round(dice.uniform(0.1, 4.4), 2)
        times = [round(start + 1.5 * step, 2) for step in range(4)]
        tracks[f"drifter{i}"] = {
            "position": [[at, [x + dice.randint(-30, 30), y - sinks * step // 3]] for step, at in enumerate(times)],
            "opacity": [[0, 0], *zip(times, (0, 230, 200, 0)), [SECONDS, 0]]
        }
        sprites.append(
            sprite(FOLDER, shown, x, y, name=f"drifter{i}", color=colour, opacity=0, rotation=dice.randint(0, 359),
                   scale=round(size / 32 * dice.uniform(0.6, 1.1), 2)))
    return sprites, tracks


def battlefield(kind, sky, name=None):
    """Returns the scene file of a battlefield. Its picture is larger than the screen, because the view shakes and
    zooms."""
    ground, *drifter = GROUNDS[kind]
    painting = picture(FOLDER, f"battle_{kind}_{sky}", "768x1152", f"battlefield {SKIES[sky]} {ground} kind={kind}")
    sprites, tracks = drifting(random.Random(painting), *(FIREFLIES if (kind, sky) == ("meadow", "night") else drifter))
    path = f"{FOLDER}{name or painting}.ccbi"
    scene(path, layer(640, 960, sprite(FOLDER, painting, 320, 480, name="battle_background"), *sprites),
          autoPlay="Default Timeline", timelines={"Default Timeline": {"tracks": tracks, "next": "Default Timeline"}})
    return path


def of_map(chapter, name, sky):
    """Returns the battlefield for a map of the campaign, with the same sky as the map."""
    indoors = name.split()[0] in ("Manor", "Hall")
    return battlefield("hall" if indoors else ("meadow", "fen", "snow")[chapter], sky)


def make():
    battlefield("meadow", "dusk", "morlakvin_texiao")  # the client's default background
