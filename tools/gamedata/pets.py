"""Pets: who they are, what they can do, and what raising them takes."""
from growth import *
from output import *

# id, quality, element, symbol of its skill, fur, name, what is told of it; its skill's name and what it does
PETS = [
    (1, 1, EARTH, "food-apple", "#A9825A", "Button", "A hedgehog who collects buttons. He has yours.", "Prickles",
     "Returns %d%% of the damage to the attacker."),
    (2, 5, WIND, "weather-sunset", "#E0A050", "Biscuit",
     "A fox the colour of toast. She chose you, and not for the biscuits. Not only for the biscuits.", "Tail Wind",
     "Raises everyone's speed by %d%%."),
    (3, 5, NONE, "weather-night", "#5A5570", "Grumble",
     "He followed the Duke because nobody else would have him. He'd rather have a lap.", "Long Shadow",
     "Lowers the enemies' spirit by %d%%."),
    (4, 2, WATER, "water", "#7A6A5E", "Puddle", "An otter who holds hands while asleep, with anybody.", "Slippery",
     "Dodges %d%% more often."),
    (5, 1, NONE, "sword", "#B9B4AE", "Thimble", "A mouse with a sword. It's a needle. Don't tell him.", "En Garde",
     "Raises the front row's attack by %d%%."),
    (6, 3, THUNDER, "weather-cloudy", "#F2EFE6", "Nimbus", "A sheep, or a cloud. It rains a little when she's sad.",
     "Static Wool", "Stuns an attacker in %d%% of the cases."),
    (7, 2, EARTH, "pig", "#F0A8A0", "Truffle", "A piglet who finds things. Often yours.", "Rummage",
     "Finds %d%% more silver."),
    (8, 4, FIRE, "fire", "#D9573A", "Cinder", "A salamander who sleeps in the stove and takes her tea with chilli.",
     "Warm Hearted", "Adds %d%% fire to every blow."),
    (9, 3, EARTH, "paw", "#8A5A3A", "Barley", "A bear cub who believes that he is small.", "Bear Hug",
     "Takes %d%% of the damage meant for friends."),
    (10, 4, WIND, "candle", "#D8E2C0", "Lumen", "A moon moth. Lost travellers follow her, and she them.", "Night Light",
     "Heals everyone by %d%% at the end of a turn."),
]

NAMES = {row[0]: row[5] for row in PETS}
QUALITY = {row[0]: row[1] for row in PETS}
STAGES = 5
SKILL_LEVELS = 10


def targets(quality):
    return curve(130, 220 + 40 * quality, STAGES, round)


def pet(id, quality, element, symbol, fur, name, told, *_):
    looks = f"beast {ELEMENT_COLOUR[element]} {fur} seed={name}"
    scale = 0.8 + 0.2 * quality
    health, attack, defence, spirit, speed = (int(value * scale) for value in (400, 40, 40, 50, 45))
    icon = picture(CARDS, f"pet_{id}_icon", "96x96", looks + " head=29")
    return {
        "id": id, "name": name, "desc": told, "class": quality, "element": element, "level": max(1, 6 * (quality - 1)),
        "model": picture(CARDS, f"pet_{id}", "200x240", looks + " bare=yes"), "icon": icon, "yuan_icon": icon,
        "pet_basic_rate": [10 * value for value in (health, attack, defence, spirit, speed)], "growthinit": 100,
        "healthinit": health, "attackinit": attack, "defenceinit": defence, "spiritinit": spirit, "speedinit": speed,
        "defaultskill": id
    }


def soul(id, quality, *row):
    return {
        "id": id, "name": f"Soul of {NAMES[id]}", "desc": f"Enough of them, and {NAMES[id]} comes when called.",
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


def skill(id, quality, element, symbol, _, __, ___, name, effect):
    return dict(
        id=id, name=name, shortdesc=effect.replace("%d%%", "some"), desc=effect.replace("%d%%", "more and more"),
        grade=quality, icon=picture(SKILL_ICONS, f"pet_skill_{id}", "96x96",
                                    f"tile {ELEMENT_COLOUR[element]} symbol={symbol}"), elem=element)


def skill_levels(id, quality, effect):
    for level in range(1, SKILL_LEVELS + 1):
        strength = 4 + quality + 2 * level
        yield dict(skillid=id, level=level, levellimit=1 + 5 * (level - 1), consumemoney=500 * level * quality,
                   desc=effect.replace("%d%%", f"{strength} %"), skillnum=strength)


def make():
    need = {quality: curve(80 * quality, 90000 * quality, TOP_LEVEL) for quality in QUALITIES}
    table(
        "pet_all_info", "pet.petlist", petBaseInfo=[pet(*row) for row in PETS],
        petSoulInfo=[soul(*row) for row in PETS], lvUp=[
            dict(id=quality, level=level, need_exp=need[quality][level - 1], need_user_lvl=level)
            for quality in QUALITIES for level in range(1, TOP_LEVEL + 1)
        ], jinjiedata=[evolution(row[0], row[1]) for row in PETS], petskillinfo=[skill(*row) for row in PETS],
        skilllvlup=[level for row in PETS for level in skill_levels(row[0], row[1], row[-1])], reborncons=[
            dict(pet_grade=quality, jieshu=stage, money_type=1 if stage < 2 else 2,
                 money_num=5000 * quality * (stage + 1) if stage < 2 else 20 * quality * stage) for quality in QUALITIES
            for stage in range(STAGES + 1)
        ])
