"""Who can speak in a story: every general and enemy, and the player, as a large figure in a scene file."""
import re

from output import *

FOLDER = "publish/story/figures/"
PLAYERS = {"nanzhujue": "portrait blue kind=man seed=Leon body=blade holds=staff",
           "nvzhujue": "portrait pink kind=woman seed=Lina body=blade holds=staff"}


def figure(name, look):
    """The story player mirrors and fades the sprite "icon". All stand just behind the box, faces above the answers."""
    if look.startswith("beast"):
        icon = sprite(FOLDER, picture(FOLDER, name, "440x594", look), 0, 42, name="icon")
    else:
        icon = sprite(FOLDER, picture(FOLDER, name, "520x612", f"{look} head=102"), 0, 24, name="icon")
    scene(f"{CARDS}{name}.ccbi", {"class": "Node", "children": [icon]})


def make():
    """Called after the generals and the enemies are made, as each looks as on the battlefield."""
    for name, row in pictures[CARDS].items():
        if re.fullmatch(r"(hero|enemy)_\d+", name):
            figure(name, row.split(" ", 1)[1])
    for name, look in PLAYERS.items():
        figure(name, f"{look} bare=yes")
