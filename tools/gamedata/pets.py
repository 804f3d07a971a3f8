"""Pets: who they are, what they can do, and what it costs to raise them."""
from growth import *
from output import *

# Id, quality, element, drawing and colour of the fur, name, description.
PETS = [
    (1, 1, EARTH, "hedgehog #A9825A", "Button", "A hedgehog who collects buttons. He has yours."),
    (2, 5, WIND, "fox #E0A050", "Biscuit",
     "A fox the colour of toast. She chose you, and not for the biscuits. Not only for the biscuits."),
    (3, 5, NONE, "pup #5A5570", "Grumble",
     "He followed the Duke because nobody else would have him. He'd rather have a lap."),
    (4, 2, WATER, "otter #7A6A5E", "Puddle", "An otter who holds hands while asleep, with anybody."),
    (5, 1, NONE, "mouse #B9B4AE", "Thimble", "A mouse with a sword. It's a needle. Don't tell him."),
    (6, 3, THUNDER, "sheep #F2EFE6", "Nimbus", "A sheep, or a cloud. It rains a little when she's sad."),
    (7, 2, EARTH, "pig #F0A8A0", "Truffle", "A piglet who finds things. Often yours."),
    (8, 4, FIRE, "salamander #D9573A", "Cinder", "A salamander who sleeps in the stove and takes her tea with chilli."),
    (9, 3, EARTH, "bear #8A5A3A", "Barley", "A bear cub who thinks he's small."),
    (10, 4, WIND, "moth #D8E2C0", "Lumen", "A moon moth. Lost travellers follow her. She follows them."),
]
# The skill of each pet. A pet and its skill have the same id. Symbol, name, what the skill does, how strong it is
# compared with other skills, and the text for a skill level, in which {} stands for the strength at that level. What
# happens in a fight is decided by the server: kPetTricks in standin/fight.cpp has a row for each pet.
TRICKS = {
    1: ("pin", "Prickles", "Helps to strike back.", 2, "Riposte +{}% for everyone, for two turns."),
    2: ("weather-windy", "Tail Wind", "Makes everyone faster.", 1, "Speed +{}% for everyone, for two turns."),
    3: ("weather-night", "Long Shadow", "Dampens the enemies' spirit.", 1,
        "Spirit -{}% for all enemies, for two turns."),
    4: ("water", "Slippery", "Helps to parry skills.", 2, "Parry +{}% for everyone, for two turns."),
    5: ("sword", "En Garde", "Spurs everyone on.", 1, "Attack +{}% for everyone, for two turns."),
    6: ("weather-cloudy", "Static Wool", "Slows the enemies.", 1, "Speed -{}% for all enemies, for two turns."),
    7: ("pig", "Rummage", "Finds weak spots.", 2, "Critical +{}% for everyone, for two turns."),
    8: ("fire", "Warm Hearted", "Avenges the first who falls.", 8,
        "The first friend who falls hits all enemies for {}% of attack each."),
    9: ("paw", "Bear Hug", "Shields everyone.", 1, "Defence +{}% for everyone, for two turns."),
    10: ("candle", "Night Light", "Heals, and wakes the first to fall.", 1,
         "Heals everyone by {}% over two turns, and wakes the first who falls with half the health."),
}

NAMES = {row[0]: row[4] for row in PETS}
QUALITY = {row[0]: row[1] for row in PETS}
STAGES = 5
SKILL_LEVELS = 10


def targets(quality):
    return curve(130, 220 + 40 * quality, STAGES, round)


def pet(id, quality, element, figure, name, told):
    looks = f"beast {ELEMENT_COLOUR[element]} kind={figure}"
    scale = 0.8 + 0.2 * quality
    health, attack, defence, spirit, speed = (int(value * scale) for value in (400, 40, 40, 50, 45))
    icon = picture(CARDS, f"pet_{id}_icon", "96x96", looks + " head=27")
    return {
        "id": id, "name": name, "desc": told, "class": quality, "element": element, "level": max(1, 6 * (quality - 1)),
        "model": picture(CARDS, f"pet_{id}", "200x240", looks + " bare=yes"), "icon": icon, "yuan_icon": icon,
        "pet_basic_rate": [10 * value for value in (health, attack, defence, spirit, speed)], "growthinit": 100,
        "healthinit": health, "attackinit": attack, "defenceinit": defence, "spiritinit": spirit, "speedinit": speed,
        "defaultskill": id
    }


def soul(id, quality, *row):
    return {
        "id": id, "name": f"Soul of {NAMES[id]}", "desc": f"It takes a pile of these to call {NAMES[id]}.",
        "petID": id, "class": quality, "icon": f"pet_{id}_icon", "overlap": 999, "exp": 100 * quality,
        "count": 10 * quality
    }


def evolution(id, quality):
    silver = curve(2000 * quality, 50000 * quality, STAGES)
    return dict(
        id=id, jinjie_level=[
            dict(target_growth_val=target, item_id=4448001, item_num=2 * quality * (stage + 1),
                 soul_num=2 * (stage + 1), silver_num=silver[stage], pet_lv_need=10 * (stage + 1))
            for stage, target in enumerate(targets(quality))
        ])


def skill(id, quality, element, *_):
    symbol, name, short, *_ = TRICKS[id]
    icon = picture(SKILL_ICONS, f"pet_skill_{id}", "96x96", f"tile {ELEMENT_COLOUR[element]} symbol={symbol}")
    return dict(id=id, name=name, shortdesc=short, desc=f"{short} {NAMES[id]} gets better at it with treats.",
                grade=quality, icon=icon, elem=element)


def skill_levels():
    for id, (*_, force, effect) in TRICKS.items():
        assert "{}" in effect, f"'{effect}' needs {{}} where the strength of the trick stands"
        for level in range(1, SKILL_LEVELS + 1):
            strength = force * (4 + QUALITY[id] + 2 * level)
            yield dict(skillid=id, level=level, levellimit=1 + 5 * (level - 1), consumemoney=500 * level * QUALITY[id],
                       desc=effect.format(strength), skillnum=strength)


def levels():
    for quality in QUALITIES:
        for level, exp in enumerate(curve(80 * quality, 90000 * quality, TOP_LEVEL), 1):
            yield dict(id=quality, level=level, need_exp=exp, need_user_lvl=level)


def rebirths():
    """Young pets are reborn for silver, older ones for gold."""
    for quality in QUALITIES:
        for stage in range(STAGES + 1):
            money, price = (1, 5000 * quality * (stage + 1)) if stage < 2 else (2, 20 * quality * stage)
            yield dict(pet_grade=quality, jieshu=stage, money_type=money, money_num=price)


def make():
    table("pet_all_info", "pet.petlist", petBaseInfo=[pet(*row) for row in PETS],
          petSoulInfo=[soul(*row) for row in PETS], lvUp=levels(), jinjiedata=[evolution(*row[:2]) for row in PETS],
          petskillinfo=[skill(*row) for row in PETS], skilllvlup=skill_levels(), reborncons=rebirths())
