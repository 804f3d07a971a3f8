"""Generates the large figures of those who can speak in a story: all generals and enemies, and the player."""
import re

from output import *

FOLDER = "publish/story/figures/"
PLAYERS = {"nanzhujue": "portrait blue kind=man seed=Leon body=blade holds=staff",
           "nvzhujue": "portrait pink kind=woman seed=Lina body=blade holds=staff"}


def figure(name, look):
    """Writes the figure's scene file. The story player mirrors and fades its sprite "icon". The figures stand behind
    the text box, with their faces above the answers."""
    if look.startswith("beast"):
        icon = sprite(FOLDER, picture(FOLDER, name, "440x594", look), 0, 42, name="icon")
    else:
        icon = sprite(FOLDER, picture(FOLDER, name, "520x612", f"{look} head=102"), 0, 24, name="icon")
    scene(f"{CARDS}{name}.ccbi", {"class": "Node", "children": [icon]})


def make():
    """Must be called after the generals and enemies are made, because their figures look the same as in battles."""
    for name, row in pictures[CARDS].items():
        if re.fullmatch(r"(hero|enemy)_\d+", name):
            figure(name, row.split(" ", 1)[1])
    for name, look in PLAYERS.items():
        figure(name, f"{look} bare=yes")
