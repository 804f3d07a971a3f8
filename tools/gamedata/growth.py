"""Functions for values that grow with a level, and the words and colours that all tables share."""
import re

TOP_LEVEL = 60  # of the player; generals and pets have the same limit
QUALITIES = range(1, 6)

HEALTH, ATTACK, DEFENCE, SPIRIT, SPEED = range(5)
ATTRIBUTES = ["health", "attack", "defence", "spirit", "speed"]
# The names of fields in the tables, never shown to players. They are written as a single text, so that a translator who
# replaces "attack" in all files, with its quotes, doesn't change them.
ATTRIBUTE_FIELDS = "health attack defence spirit speed".split()
FIGHT_ATTRIBUTES = ["critical", "parry", "riposte", "dodge", "accuracy", "pierce", "block"]

# The kinds of rewards, by their numbers in the tables. 8 means a skill fragment only in the table of stages. In other
# tables, 8 means silver.
GENERAL, SOUL, ITEM, EQUIP, SKILL, GIFT, SKILL_FRAGMENT, PET, PET_SOUL = 1, 2, 3, 4, 5, 7, 8, 17, 18

NONE, THUNDER, WIND, EARTH, WATER, FIRE = range(1, 7)
# Used in the names of effects and sounds, never shown to players.
ELEMENTS = {NONE: "none", THUNDER: "thunder", WIND: "wind", EARTH: "earth", WATER: "water", FIRE: "fire"}
# Colours, by their names in bundle/palette.txt.
ELEMENT_COLOUR = {NONE: "grey", THUNDER: "thunder", WIND: "wind", EARTH: "earth", WATER: "water", FIRE: "fire"}
QUALITY_COLOUR = {1: "common", 2: "fine", 3: "rare", 4: "epic", 5: "legend"}
LINK_COLOUR = "6FE3C1"  # light jade


def sentence(text):
    """Capitalises the first letter only. Other capitals must stay, for example in German."""
    return text[:1].upper() + text[1:]


def tidy(value):
    """Rounds to two significant digits, because players can remember such prices."""
    unit = 10**max(0, len(str(int(value))) - 2)
    return int(round(value / unit)) * unit


def curve(first, last, count, rounded=tidy):
    """Returns `count` numbers from `first` to `last`. Each is larger than the one before by about the same factor."""
    values = []
    for i in range(count):
        value = rounded(first * (last / first)**(i / max(1, count - 1)))
        values.append(max(value, values[-1] + 1) if values else value)
    return values


def rich(text, colour=None):
    """Wraps a text in the client's markup, without which the client doesn't show it. '|' starts a new line, and [the
    tower](1:1,32) is a link."""
    mark = f"<C>0x{colour}</C>" if colour else ""
    plain = lambda line: f"<S>{mark}{line}</S>"
    link = lambda found: f"</S><S><C>0x{LINK_COLOUR}</C>{found[1]}<A>{found[2]}</A></S><S>{mark}"
    return "<N>".join(re.sub(r"\[(.+?)\]\((.+?)\)", link, plain(line)) for line in text.split("|")).replace(plain(""), "")
