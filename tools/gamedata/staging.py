"""How skills look and sound. Each skill has its own effect, made from its symbol, the way in which it's shown, and the
element's colours."""
from growth import *
from output import *

# How a skill that hits is shown. DROP: its symbol falls on the target. SHOT: its symbol flies at the target. VOLLEY:
# its symbol hits the target several times. BURST: there's no symbol, only the element's explosion.
DROP, SHOT, VOLLEY, BURST = "drop", "shot", "volley", "burst"
HEALS, RAISES, LOWERS = "heal", "raise", "lower"  # the symbol shines above the target

# For each element: a light colour, the picture of debris, the font of titles, and the effect that crosses a whole side
# of the field.
LOOKS = {
    NONE: ("#F4E6B4", "spark", 1, "silence"),
    THUNDER: ("#C9AEFF", "spark", 5, "storm"),
    WIND: ("#9CEBCB", "leaf", 1, "gale"),
    EARTH: ("#E2B878", "shard", 1, "quake"),
    WATER: ("#9ADFFF", "drop", 3, "tide"),
    FIRE: ("#FFB45A", "flame", 2, "meteors"),
}
# The places where large effects are played. OWN_SIDE is the side of the fighter who uses the skill.
CENTRE, OWN_SIDE, OTHER_SIDE = range(3)
# The client has fixed times for these skills. In milliseconds, they are: from the skill's start to the effect, from the
# skill's start to the hit, and the length of the hit.
FIXED_TIMES = {16: (400, 600, 400), 20: (200, 200, 1200), 65: (200, 200, 1300), 730: (200, 200, 3200)}
FLIGHT = 0.3  # seconds for which a skill's symbol flies before it hits
SWOOP = -140  # the direction in which a thrown symbol flies, in degrees
WAIST = [0, 55]  # moves an effect from the figure's feet, where the client places it, to the middle of the body


def effect(name, **layers):
    files[f"particles/{name}.json"] = json.dumps(layers, indent=1) + "\n"
    return name


def like(part, **changes):
    return dict(like=part, **changes)


def sign_of(symbol, light, name):
    """A separate function, so that error messages name the line of the symbol and not of LOOKS."""
    return picture("particles/", name, "128x128", f"symbol {light} symbol={symbol}") + ".png"


def own_effect(id, element, manner, symbol, seconds, from_above):
    """Writes the effect of a skill. Returns its name, and the seconds from its start to the hit."""
    light, debris, *_ = LOOKS[element]
    colour, burst, name = ELEMENT_COLOUR[element], f"hit_{ELEMENTS[element]}", f"skill_{id}"
    if manner == BURST:
        return burst, 0.05
    sign = sign_of(symbol, light, name)
    if manner == DROP:
        falling = [like("drop.trail", color=colour), like("drop.sign", picture=sign), like("drop.landed", picture=sign)]
        return effect(name, at=WAIST, front=falling, then=[[burst, FLIGHT]]), FLIGHT
    if manner == SHOT:
        landing = [
            like("flash", color=colour), like("core"), like("wave", color=light),
            like("shot.debris", picture=debris + ".png", color=[light, colour])
        ]
        flying = [like("shot.trail", color=colour), like("shot.sign", picture=sign)]
        # The client can turn a thrown object towards its target, but that only looks right from one side of the field.
        # Heroes fight on both sides. So their shots aren't turned, but always come from the same diagonal direction.
        aim, slant = ([0, -70], 0) if from_above else ([0, 90], SWOOP)
        front = [{"rotation": slant, "with": flying}, {"after": FLIGHT, "with": landing}]
        return effect(name, at=aim, front=front), FLIGHT
    if manner == VOLLEY:
        lasting = min(seconds, 2.4) - 0.4
        pelting = [
            like("volley.signs", picture=sign, seconds=lasting),
            like("volley.flashes", color=colour, seconds=lasting),
            like("volley.debris", picture=debris + ".png", color=[light, colour], seconds=lasting)
        ]
        return effect(name, at=WAIST, front=pelting, then=[[burst, 0.1], [burst, round(lasting, 1)]]), 0.15
    shining = [like("omen.light", color=colour), like("omen.sign", picture=sign)]
    return effect(name, at=WAIST, front=shining, then=[[manner, 0]]), 0.25


def sweep(element, manner):
    """Writes the effect for skills that hit everybody. It fills one side of the field or the whole screen. Returns its
    name and where it's played."""
    name, place = LOOKS[element][3], OTHER_SIDE
    if manner in (HEALS, RAISES):
        name, place = "blessing", OWN_SIDE
    elif manner == LOWERS or element == NONE:
        return effect("silence", top=[like("silence")]), CENTRE
    effect(name + "_up", top=[like(name)])
    effect(name + "_down", top=[{"scale": [-1, 1], "with": [like(name)]}])
    return name, place


def skill(id, element, manner, symbol, targets, grand, from_above=False):
    """Returns the table's columns for how a skill looks and sounds. A grand skill is announced with its name."""
    word, hits = ELEMENTS[element], manner not in (HEALS, RAISES, LOWERS)
    start, hit, lasting = FIXED_TIMES.get(id, (None, 800 if grand else 700, 1200 if manner == VOLLEY else 400))
    shown, lead = own_effect(id, element, manner, symbol, lasting / 1000, from_above)
    columns = dict(attacktype=1 if manner == SHOT and from_above else 2, emit_particleresname=f"cast_{word}",
                   hurt_particleresname=shown, hurt_particledelaytime=start or hit - round(1000 * lead),
                   hurt_delaytime=hit, hurt_time=lasting, hurt_count_type=int(manner == VOLLEY),
                   fullshock_particleon=int(hits and (grand or targets == 5)), tiptype=int(grand), sound=f"cast_{word}",
                   hurt_sound=f"{'volley' if manner == VOLLEY else 'hit'}_{word}" if hits else f"skill_{manner}")
    if grand:
        columns["nameicon"] = f"publish/font/font_jineng_0{LOOKS[element][2]}.fnt"
    if targets == 5:
        name, place = sweep(element, manner)
        columns |= dict(full_particleresname=name, full_particlepos=place, full_particledelaytime=max(0, hit - 500))
    return columns


def blow(thrown, swing, landing):
    """Returns the table's columns for how a basic attack looks and sounds. The client knows its movements and times."""
    return dict(attacktype=int(thrown), hurt_delaytime=300 if thrown else 600, hurt_time=400, tiptype=2, sound=swing,
                hurt_sound=landing)
