"""Skills: what they do, how they grow, and how a battle shows them."""
import gods
import staging
from growth import *
from output import *
from staging import BURST, DROP, SHOT, VOLLEY

HIT, HEAL, RAISE, LOWER = range(4)  # what a skill does; these are the values of the field `action`

# Id, quality, element, kind, number of targets, strength in percent (of the general's attack or spirit, or of the
# attribute that the skill raises or lowers), that attribute, symbol, name, description.
SKILLS_OF_GENERALS = [
    # The first fight of a new account shows these skills.
    (16, 4, NONE, LOWER, 1, 30, ATTACK, "volume-off", "Hush Now", "A finger on the lips, and a brave heart forgets its song."
     ),
    (20, 4, WATER, HEAL, 5, 135, 0, "cup-water", "Still Water", "Whoever drinks feels no pain. Nor anything else."),
    (28, 5, EARTH, HIT, 1, 640, 0, "pot-mix", "Kettle Drop", "Sixty pounds of cast iron, still warm."),
    (34, 3, EARTH, RAISE, 1, 80, DEFENCE, "shield", "Brew Strength", "One sip of the very dark tea."),
    (51, 4, NONE, HIT, 1, 520, 0, "weather-night", "Borrowed Shadow", "Your own shadow, returned with interest."),
    (65, 5, FIRE, HIT, 3, 280, 0, "fire", "Hearthfire Arc", "One wide stroke that smells of home and burning oak."),
    (67, 4, NONE, RAISE, 5, 25, ATTACK, "weather-fog", "March of Felt", "A hundred soft boots in step."),
    (86, 4, WATER, HIT, 3, 230, 0, "blur-radial", "Bubble Barrage", "They look harmless. They always look harmless."),
    (108, 5, EARTH, RAISE, 5, 50, DEFENCE, "food-fork-drink", "Drinks for All",
     "Nobody fights on an empty stomach."),
    (125, 5, WIND, HIT, 5, 160, 0, "email-open", "Letter Storm", "Forty years of undelivered mail, all at once."),
    (129, 4, EARTH, RAISE, 1, 120, DEFENCE, "border-all", "Wall of Wool", "Blows land, and nobody hears them."),
    (130, 5, WIND, HIT, 1, 840, 0, "script", "The Last Letter",
     "It took her a year to write. It takes a second to arrive."),
    (721, 5, WATER, HIT, 1, 720, 0, "water", "Pearl Dive", "Straight down, with the whole tide behind her."),
    (730, 5, THUNDER, HIT, 5, 170, 0, "weather-lightning", "Thunder Roll",
     "The drum answers the sky, and the sky answers back."),
    (731, 3, THUNDER, HIT, 1, 300, 0, "music-note", "Backbeat", "Two and four, right on the nose."),
    # Legends
    (201, 5, EARTH, HIT, 3, 290, 0, "paw", "Old Friends", "He whistles. Something large comes out of the wood."),
    (202, 5, FIRE, RAISE, 5, 28, ATTACK, "candle", "Light the Lamps", "Every wick on the field catches at once."),
    # Epic
    (211, 4, WATER, HEAL, 5, 165, 0, "heart-pulse", "House Call", "Soup, bandages, no heroics."),
    (212, 4, FIRE, HIT, 1, 540, 0, "gavel", "Anvil Song", "Three beats. The third hurts."),
    (213, 4, FIRE, HIT, 5, 165, 0, "rocket", "Grand Finale", "All the rockets. Yes, all of them."),
    (214, 4, WIND, HEAL, 3, 225, 0, "music-circle", "Evening Air", "A tune that everybody's grandmother knew."),
    (215, 4, THUNDER, HIT, 3, 230, 0, "flash", "Bottled Lightning", "Shake well before use."),
    (216, 4, EARTH, HEAL, 1, 390, 0, "leaf", "Nettle Tea", "Works best on those who complain about the taste."),
    (217, 4, NONE, LOWER, 5, 35, SPIRIT, "book-open-variant", "Overdue Notice", "Terrible words in very small print."),
    # Rare
    (221, 3, FIRE, HIT, 1, 420, 0, "cookie", "Hot Rolls", "Fresh from the oven, at forty miles an hour."),
    (222, 3, WIND, HIT, 1, 430, 0, "email", "Express Delivery", "You'll want to sign for that."),
    (223, 3, WATER, RAISE, 3, 50, DEFENCE, "ferry", "Steady the Boat",
     "Sit down, hold on, and don't look at the water."),
    (224, 3, EARTH, HIT, 3, 180, 0, "flower", "Thorn Bed", "Roses are lovely at one end."),
    (225, 3, THUNDER, HIT, 1, 440, 0, "engine", "Patent Pending", "It wasn't meant to do that, but he writes it down."),
    (226, 3, EARTH, LOWER, 1, 45, DEFENCE, "key", "Light Fingers", "Where did your belt go?"),
    (227, 3, NONE, RAISE, 1, 100, SPIRIT, "pen", "Fine Print", "In her version you win."),
    # Fine
    (231, 2, NONE, HEAL, 3, 135, 0, "silverware-variant", "Second Helping", "There's always more in the pot."),
    (232, 2, EARTH, HIT, 1, 340, 0, "duck", "Goose Charge", "Nothing on earth is as angry as a goose."),
    (233, 2, THUNDER, LOWER, 3, 20, SPEED, "bell-ring", "High Noon", "Twelve strokes, very close to your ear."),
    (234, 2, WIND, HIT, 1, 350, 0, "triangle", "Kite Dive", "Red paper, bamboo and a good deal of speed."),
    (235, 2, WATER, HIT, 1, 340, 0, "fish", "Fresh Catch", "A wet carp is an underrated weapon."),
    (236, 2, FIRE, HIT, 3, 140, 0, "lightbulb", "Lamp Oil", "Spill, spark, apologise."),
    # Common
    (241, 1, NONE, RAISE, 1, 40, SPEED, "run", "Errand Boy", "Already back. What else?"),
    (242, 1, WIND, LOWER, 1, 20, ATTACK, "spray", "Chimney Dust", "Ah. Ah. Ah..."),
    (243, 1, EARTH, RAISE, 3, 30, DEFENCE, "account-multiple", "Huddle", "Sheep know a thing or two about standing together."),
    (244, 1, FIRE, HIT, 1, 280, 0, "tree", "Timber", "He did shout first."),
    (245, 1, WATER, HEAL, 1, 180, 0, "tshirt-crew", "Warm Towel", "Fresh off the line, with a little soap."),
    (246, 1, THUNDER, HIT, 1, 280, 0, "barley", "Flour Bomb", "Stand well back from the lanterns."),
    (247, 2, NONE, HIT, 3, 130, 0, "bowling", "Skittles", "Nine pins, one cheese."),
    (248, 3, WIND, RAISE, 5, 20, SPEED, "weather-windy-variant", "Tailwind", "Everyone's coat lifts a little."),
    (249, 3, FIRE, RAISE, 1, 40, ATTACK, "pizza", "Extra Pepper", "Eyes water, blows land."),
    (250, 4, WATER, LOWER, 3, 25, ATTACK, "weather-rainy", "Grey Sunday", "Suddenly nobody is in the mood."),
    (251, 3, NONE, HEAL, 1, 285, 0, "sofa", "Five More Minutes", "A short nap mends most things."),
    (252, 2, EARTH, RAISE, 1, 30, HEALTH, "food-variant", "Sturdy Breakfast", "Eggs, beans, and a plan for lunch."),
    (253, 4, THUNDER, RAISE, 3, 28, SPEED, "speedometer", "Overwound", "Tick tick tick tick tick."),
    (254, 5, NONE, HIT, 1, 760, 0, "star", "Make a Wish", "It falls quite a long way."),
]

# Skills that some generals have from the start, but that others can't learn: two of quality 4, and all of quality 5
# except 201, which the tower sells.
BORN_ONLY = {213, 214} | {id for id, quality, *_ in SKILLS_OF_GENERALS if quality == 5} - {201}

# How some of the hitting skills are shown, by the skill's id. For all other hitting skills, the skill's symbol falls on
# the target.
MANNERS = {
    **dict.fromkeys((51, 130, 221, 222, 232, 234, 247), SHOT),
    **dict.fromkeys((65, 86, 125, 212, 730), VOLLEY),
    **dict.fromkeys((213, 215, 224), BURST)
}
BACKBEAT = 731  # the client shows this skill as a blow with the hand
# Ids of skills, each with the id of the lasting effect that it has on its targets. A skill that isn't listed has a
# lasting effect only if it raises or lowers an attribute.
LEAVES = {
    28: 52, 34: 5, 51: 97, 67: 22, 108: 40, 129: 47, 215: 125, 224: 124, 236: 123, 301: 112, 305: 124, 306: 123
}

# The skills of enemies, by element. All but the weakest enemies use the first one, which has the id 300 + element.
# Masters also use the second one, 310 + element, which hits everybody. Name, how it's shown, symbol.
SKILLS_OF_ENEMIES = {
    NONE: (("Smother", DROP, "cloud"), ("Dead Silence", VOLLEY, "volume-off")),
    THUNDER: (("Static", BURST, ""), ("Rolling Storm", BURST, "")),
    WIND: (("Cold Draught", SHOT, "weather-windy"), ("Howling Gale", VOLLEY, "leaf")),
    EARTH: (("Clod", DROP, "terrain"), ("Landslide", BURST, "")),
    WATER: (("Bog Spit", SHOT, "water"), ("Undertow", BURST, "")),
    FIRE: (("Hot Wax", SHOT, "candle"), ("Wildfire", BURST, "")),
}

# The basic attack of each weapon. The client knows these ids. The name refers to a drawing in bundle/drawings.txt and
# isn't shown to players. After it come the sounds of the swing and of the hit.
SWORD, DART, NEEDLE, FIRE_BALL, STAFF, SHOVE, MACE, SPEAR, BITE, CLAW = range(901, 911)
BLOWS = [
    ("Sword", "swing_light", "blow_cut"),
    ("Dart", "swing_dart", "blow_prick"),
    ("Needle", "swing_dart", "blow_prick"),
    ("Fire Ball", "swing_heavy", "hit_fire"),
    ("Staff", "swing_light", "fightquanjiao"),
    ("Shove", "swing_heavy", "fightquanjiao"),
    ("Mace", "swing_heavy", "broke"),
    ("Spear", "swing_light", "blow_prick"),
    ("Bite", "swing_heavy", "blow_bite"),
    ("Claw", "swing_light", "blow_cut"),
]
# The gods that come to help when the five generals of a side attack together. The god's element is the one that most of
# the five have. If there's no such element, the god 997 comes. The client has these ids and times in its code, too.
#
# For each id: element, figure, name, seconds until the sound of the first blow, seconds until that of the second.
GODS = {
    991: (WIND, "woman", "The Kite Mother", 1.2, 1.8),
    992: (THUNDER, "man", "The Old Drummer", 1.4, 2.0),
    993: (WATER, "woman", "The Silent Tide", 1.2, 1.8),
    994: (FIRE, "man", "The First Lantern", 1.2, 1.8),
    995: (EARTH, "man", "The Hill That Walks", 1.4, 2.0),
    996: (NONE, "woman", "The Blank Page", 1.6, 2.0),
    997: (NONE, "man", "The Last Round", 1.4, 2.0),
}

# If an effect raises an attribute, the effect's icon has the attribute's number. If the effect lowers the
# attribute, the icon's number is higher by WEAKENS.
WEAKENS = 10
# Id, icon, effect on the card, name. The first eight are used in the first fight of a new account.
IMPACTS = [
    (0, 11, "weak", "Hushed"),
    (5, 2, "guard", "Strong brew"),
    (11, 10, "poison", "Fading"),
    (22, 1, "might", "In step"),
    (40, 2, "guard", "Well fed"),
    (47, 2, "guard", "Woolly"),
    (52, 12, "daze", "Dented"),
    (97, 11, "weak", "Shadowless"),
    (101, 0, "mend", "Hearty"),
    (102, 1, "might", "Fired up"),
    (103, 2, "guard", "Steady"),
    (104, 3, "might", "Bright"),
    (105, 4, "haste", "Quick"),
    (111, 10, "weak", "Weary"),
    (112, 11, "weak", "Meek"),
    (113, 12, "weak", "Brittle"),
    (114, 13, "daze", "Muddled"),
    (115, 14, "daze", "Slow"),
    (120, 5, "might", "Lucky"),
    (121, 6, "guard", "Parry"),
    (122, 7, "haste", "Riposte"),
    (123, 10, "burn", "Burning"),
    (124, 10, "poison", "Poisoned"),
    (125, 14, "daze", "Dazed"),
]

WHOM = {
    HIT: {1: "one enemy", 3: "three enemies",
          5: "all enemies"}, LOWER: {1: "one enemy", 3: "three enemies", 5: "all enemies"},
    HEAL: {1: "the weakest friend", 3: "three friends",
           5: "all friends"}, RAISE: {1: "the bearer", 3: "three friends", 5: "all friends"}
}


def standing(body, blow):
    """Returns the options of a portrait that shows the whole figure with its weapon."""
    return f"body={body} holds={BLOWS[blow - SWORD][0].lower().replace(' ', '_')}"


def besides(effect, on_enemy=False):
    """Describes the lasting effect of a hit. The text must be short to fit into a row of the bag."""
    icon, seen = next((icon, seen) for id, icon, seen, _ in IMPACTS if id == effect)
    them, their = ("it", "its") if on_enemy else ("them", "their")
    lowered = icon - WEAKENS
    harms = {"burn": "burns", "poison": "poisons"}.get(seen)
    return {HEALTH: f"{harms} {them}", SPEED: f"slows {them}"}.get(lowered, f"lowers {their} {ATTRIBUTES[lowered]}")


def in_short(kind, targets, attribute, left):
    """Returns the short description of a skill. The server fills in the strength and the number of turns."""
    whom, name, each = WHOM[kind][targets], ATTRIBUTES[attribute], " each" * (targets > 1)
    if kind == RAISE and attribute == HEALTH:
        return f"Heals {whom} by %d%% over %d turns."
    more = f", and {besides(left, targets == 1)}" if kind == HIT and left else ""
    return {
        HIT: f"Hits {whom} for %d%% of attack{each}{more}.", HEAL: f"Heals {whom} by %d%% of spirit{each}.",
        RAISE: f"Raises the {name} of {whom} by %d%% for %d turns.",
        LOWER: f"Lowers the {name} of {whom} by %d%% for %d turns."
    }[kind]


def skill(id, quality, element, kind, targets, strength, attribute, symbol, name, told):
    icon = picture(SKILL_ICONS, f"skill_{id}", "96x96", f"tile {ELEMENT_COLOUR[element]} symbol={symbol}")
    grows = {HIT: ATTACK, HEAL: SPIRIT}.get(kind, attribute)
    left = impact(id, kind, attribute)
    manner = {HEAL: staging.HEALS, RAISE: staging.RAISES, LOWER: staging.LOWERS}.get(kind, MANNERS.get(id, DROP))
    if id == BACKBEAT:
        shown = staging.blow(False, "swing_heavy", "hit_thunder")
    else:
        shown = staging.skill(id, element, manner, symbol, targets, grand=quality >= 4)
    return dict(id=id, name=name, desc=told, shortdesc=in_short(kind, targets, attribute, left), grade=quality,
                icon=icon, iconsmall=icon, ele=element, canlevelup=1, growid=1 + quality // 2, attrtype=0, attrid=grows,
                attrtype2=-1, attrid2=-1, addson=0, sold_price=200 * quality**2, fragment_num=quality + 1, action=kind,
                targetnum=targets, power=strength, logicid=left, **shown)


def impact(id, kind, attribute):
    """Returns the id of the lasting effect of a skill, or 0."""
    return LEAVES.get(id) or {RAISE: 101 + attribute, LOWER: 111 + attribute}.get(kind, 0)


def unlearnable(id, name, told, quality, element, targets, strength, icon, **shown):
    """Returns a skill that hits, and that players can't own."""
    return dict(id=id, name=name, desc=told, shortdesc=told, grade=quality, ele=element, icon=icon, attrtype=-1,
                attrid=-1, attrtype2=-1, attrid2=-1, canlevelup=0, fragment_num=0, action=HIT, targetnum=targets,
                power=strength, logicid=LEAVES.get(id, 0), **shown)


def cast_by_enemies():
    """Yields the skills of enemies, each with its id, element, number of targets and strength."""
    for element, both in SKILLS_OF_ENEMIES.items():
        kinds = (300 + element, element, 1, 320), (310 + element, element, 5, 144)
        yield from ((*kind, *looks) for kind, looks in zip(kinds, both))


def as_their_victims_tell():
    """Yields id, name and description of the enemies' skills, written for the players whom they hit."""
    for id, _, targets, power, name, *_ in cast_by_enemies():
        hits = f"Hits {'one' if targets == 1 else 'all'} of yours for {power}% of attack{' each' * (targets > 1)}"
        yield id, name, f"{hits}, and {besides(LEAVES[id])}." if id in LEAVES else f"{hits}."


def skills_of_enemies():
    icon = picture(SKILL_ICONS, "skill_enemy", "96x96", "tile plum symbol=ghost")
    for id, element, targets, power, name, manner, symbol in cast_by_enemies():
        yield unlearnable(id, name, f"Hits {WHOM[HIT][targets]}.", max(2, targets), element, targets, power, icon,
                          **staging.skill(id, element, manner, symbol, targets, grand=targets > 1, from_above=True))


def blow(id, name, *sounds):
    icon = picture(SKILL_ICONS, "skill_blow", "96x96", "tile slate symbol=sword")
    return unlearnable(id, name, "A plain blow.", 1, NONE, 1, 200, icon,
                       **staging.blow(id in (DART, NEEDLE, FIRE_BALL), *sounds))


def god(id, element, figure, name, *blows):
    icon = picture(SKILL_ICONS, "skill_god", "96x96", "tile legend symbol=crown")
    return unlearnable(id, name, "Comes when five friends call.", 5, element, 5, 268, icon, attacktype=3,
                       emit_particleresname=gods.coming(id, element, figure, name, *blows), hurt_time=1200,
                       fullshock_particleon=1)


LEVELS = 10
MATERIALS = {
    4441001: (100, 1), 4441002: (500, 1), 4441003: (2500, 1), 4441011: (100, 2), 4441012: (500, 2), 4441013: (2500, 2)
}


def experience():
    for quality in QUALITIES:
        total = curve(100 * quality, 30000 * quality, LEVELS - 1)
        yield dict(level=1, quality=quality, exp=50 * quality, petexp=0)
        for level, exp in enumerate(total, 2):
            yield dict(level=level, quality=quality, exp=exp, petexp=exp // 2)


def growth_tracks():
    for track in (1, 2, 3):
        for level in range(1, LEVELS + 1):
            yield dict(id=track, level=level, levellimit=1 + (level - 1) * (3 + track))


def make():
    rows = [skill(*row) for row in SKILLS_OF_GENERALS]
    rows += skills_of_enemies()
    rows += [blow(id, *row) for id, row in enumerate(BLOWS, 901)]
    rows += [god(id, *row) for id, row in GODS.items()]
    gods.explain({id: name for id, (_, _, name, *_) in GODS.items()})
    impacts = [
        dict(id=id, impact_icon=icon, impact_textname=name,
             impact_particalresname=f"publish/Game/Particles/buff_{seen}.ccbi") for id, icon, seen, name in IMPACTS
    ]
    materials = [dict(item=item, exp=exp, type=kind) for item, (exp, kind) in MATERIALS.items()]
    table("Skill_General", "skill.skilllist", skillinfolist=rows, impactinfolist=impacts, skillexplist=experience(),
          skillitemlist=materials, skillleveluplist=growth_tracks())


NAMES = {row[0]: row[8] for row in SKILLS_OF_GENERALS}
