"""The generals: who they are, what they say, and with whom they fight best."""
import skills
import things
from growth import *
from output import *

# Health, attack, defence, spirit and speed of a common general at level 1.
ROLES = {
    "guard": (1000, 90, 125, 80, 85),
    "blade": (820, 125, 95, 85, 105),
    "mage": (760, 95, 85, 130, 95),
    "swift": (740, 110, 85, 95, 130),
    "healer": (860, 80, 95, 125, 100),
}
# The basic attacks of each role. The generals of a role get these in turn.
WEAPONS = {
    "guard": (skills.MACE, skills.SHOVE),
    "blade": (skills.SWORD, skills.SWORD, skills.SPEAR),
    "mage": (skills.FIRE_BALL, ),
    "swift": (skills.DART, ),
    "healer": (skills.STAFF, skills.NEEDLE),
}
MAN, WOMAN = 1, 0  # the same values as in the player's record

# Id, name, sex, face, quality, element, role, own skill, skill as an assistant, description, and three lines of speech:
# for the moment when the player wins the card, for the general's screen, and for the same screen once the general has
# reached level 20. The face can be any word. A different word gives a different face.
HEROES = [
    (125, "Aster", MAN, "Aster", 5, FIRE, "blade", 65, 202,
     "The last keeper of the Lantern Road. He has lit nine thousand lamps and remembers most of them by name.",
     "You carry the flame now. I'll carry the ladder.", "A lamp is a promise that somebody will come home.",
     "I used to count the dark ones. These days I count the lit ones."),
    (85, "Barnaby", MAN, "Barnaby", 5, EARTH, "guard", 28, 108,
     "Innkeeper, knight and owner of the largest kettle in the valley. He has never closed his door to anyone.",
     "Sit. Eat. Then we'll talk about saving the world.", "A shield is only a tray that grew up.",
     "I've moved a bench to the window for you. It's yours."),
    (95, "Wren", WOMAN, "Wren", 5, WIND, "mage", 125, 130,
     "Sky courier. Her kite is patched with stamps from towns that are no longer on any map.",
     "Letter for you! It only says 'yes'. It's from me.", "Look up more often. That's where I keep everything.",
     "I drew you a map of the wind. Don't fold it."),
    (121, "Pearl", WOMAN, "Pearl", 5, WATER, "mage", 86, 721,
     "She grew up under the bridge at Reedwater and taught the river to blow bubbles.",
     "Hold your breath! ... No, I'm joking. You may breathe.", "Every bubble has a little sky in it.",
     "The river asks about you. I say only nice things."),
    (103, "Juno", WOMAN, "Juno", 5, THUNDER, "blade", 730, 731,
     "Drummer of the Storm Parade. Clouds gather when she warms up, and apologise when she's done.",
     "One, two, you know what to do!", "If you can't hear your heart, it's playing my part.",
     "You've stopped counting under your breath. Good."),
    (84, "Rowan", MAN, "Rowan", 5, EARTH, "swift", 201, 34,
     "Warden of the Quiet Wood. He hunts only things that have already hunted somebody.",
     "I've followed you for three days. You walk well.", "The wood isn't silent. You're only new here.",
     "The old stag bowed to you. He hasn't done that since my father."),
    (11, "Odette", WOMAN, "Odette", 4, WATER, "healer", 211, 20,
     "Village doctor of eleven villages, with one very tired donkey.", "Tongue out. Good. You'll do.",
     "If it hurts, don't do it. If it has to be done, call me first.",
     "You've brought me fewer broken things lately. I noticed."),
    (12, "Cormac", MAN, "Cormac", 4, FIRE, "guard", 212, 249,
     "Blacksmith. He speaks to iron the way others speak to horses.",
     "You bend. You don't break. I can work with that.", "Hot, hit, repeat. Most things are like that.",
     "I made you something. It's a nail. It's a very good nail."),
    (13, "Saffron", WOMAN, "Saffron", 4, FIRE, "mage", 213, 236, "Firework maker with nine fingers and no regrets.",
     "Stand there. No, further. Further! Perfect.", "Boom is only the beginning. The 'aah' is what I sell.",
     "I've named a rocket after you. It goes up very straight."),
    (14, "Linnet", WOMAN, "Linnet", 4, WIND, "healer", 214, 248,
     "A wandering singer who collects the songs that the Hush has tried to swallow.",
     "I know a song about you. Well, half of it.", "Hum something. Anything. It keeps the quiet polite.",
     "I've finished your song. It has a good last verse."),
    (15, "Garrick", MAN, "Garrick", 4, THUNDER, "blade", 215, 253,
     "Storm chaser. He has been struck seven times and calls it 'getting to know each other'.",
     "Did you see that one? It had your name on it!", "Count the seconds. Then run towards it.",
     "I asked the storm to wait for you. It did."),
    (16, "Hazel", WOMAN, "Hazel", 4, EARTH, "healer", 216, 252,
     "Herbalist. Her garden has a wall, and nobody is quite sure which side it protects.",
     "Don't touch that. Or that. Welcome.", "Bitter first, better later.",
     "The foxgloves like you. They don't like anyone."),
    (17, "Silas", MAN, "Silas", 4, NONE, "mage", 217, 227,
     "Keeper of the Valley Library, where the books whisper back.",
     "You're late. By eleven years, if I read this right.", "Quiet isn't the enemy. Forgetting is.",
     "I've put you under 'L'. For 'lantern'. Mostly."),
    (20, "Poppy", WOMAN, "Poppy", 3, FIRE, "swift", 221, 249,
     "Baker. Up at three, done by six, on the battlefield by seven.", "Take one. Take two, you look thin.",
     "Nothing bad ever started with fresh bread.", "I've kept you the end piece. Don't tell Bertie."),
    (21, "Finch", MAN, "Finch", 3, WIND, "swift", 222, 248,
     "Postman of the low road. He has outrun two floods and a bull.", "Package! It's me. I'm the package.",
     "Rain or shine. Mostly rain.", "I know your step from half a mile off now."),
    (22, "Marlow", MAN, "Marlow", 3, WATER, "guard", 223, 250,
     "Ferryman. He has never asked what people are running from.", "Sit in the middle. We'll get there.",
     "The far bank is nearer than it looks.", "No fare for you. There hasn't been for a while."),
    (23, "Dahlia", WOMAN, "Dahlia", 3, EARTH, "mage", 224, 226,
     "Gardener to a duke, until the duke stepped on the seedlings.", "Mind the beds, please. All of them.",
     "Patience, water, and very sharp scissors.", "I've planted you something. You'll see it in spring."),
    (24, "Bertie", MAN, "Bertie", 3, THUNDER, "mage", 225, 253,
     "Inventor of the steam umbrella, the self-winding goose and the apology card.",
     "It's perfectly safe! Hold this. With the other hand.", "It works in theory. So do I.",
     "I've removed the part that explodes. I miss it a little."),
    (25, "Ivy", WOMAN, "Ivy", 3, EARTH, "swift", 226, 247,
     "A thief who gives things back, though seldom to the same people.", "Nice purse. Here, have it back.",
     "Locks are only shy doors.", "I left your door locked. From the inside. You're welcome."),
    (26, "Quill", WOMAN, "Quill", 3, NONE, "mage", 227, 251,
     "She writes down everything that happens, and now and then a little before it does.",
     "Chapter one: you arrive. Oh, very good.", "A hero is whoever is still on the page.",
     "I've crossed out the sad ending. It didn't suit you."),
    (10, "Tobin", MAN, "Tobin", 2, NONE, "healer", 231, 251,
     "The cook of your very first camp. He went out for salt and came back with an army.",
     "I heard you were hungry. I heard it from up the hill.", "Good to see you. Soup's on.",
     "You've grown. I've had to buy a larger pot."),
    (30, "Nettle", WOMAN, "Nettle", 2, EARTH, "blade", 232, 252, "Goose girl. The geese chose her.",
     "They like you! They only bit you once.", "Honk means yes. Honk also means no.",
     "The big one sleeps on your coat now. I'd leave it."),
    (31, "Otto", MAN, "Otto", 2, THUNDER, "guard", 233, 246, "Bell ringer. You have to tap him on the shoulder.",
     "WHAT? OH. HELLO!", "THE BELL SAYS IT'S TIME.", "I CAN HEAR YOU NOW. IT'S A NICE VOICE."),
    (32, "Skye", WOMAN, "Skye", 2, WIND, "blade", 234, 241,
     "The kite maker's daughter. She has read every letter that Wren ever dropped.",
     "Is it true that you know Wren? Is it? Is it?", "Run first. The wind comes along.",
     "Wren waved at me. At ME. All right, at you."),
    (33, "Reed", MAN, "Reed", 2, WATER, "blade", 235, 223,
     "Fisherman. He has one story, and the fish gets larger every year.",
     "You should have seen the one I threw at him.", "Sit still long enough and dinner comes by.",
     "I'll tell you the true size of that fish. Come closer."),
    (34, "Ember", WOMAN, "Ember", 2, FIRE, "mage", 236, 244,
     "Aster's apprentice. She has burnt off her eyebrows twice, and is proud of both times.",
     "I lit it! I lit it! Is it meant to be that big?", "One lamp at a time. Or six, if nobody's looking.",
     "Aster says that you and I burn the same way. I think it's a compliment."),
    (40, "Pip", MAN, "Pip", 1, NONE, "blade", 241, 247,
     "Page boy. He has carried so many swords that he knows which end is which.",
     "Reporting for duty! What's the duty?", "I can carry that. And that. And that.",
     "I've stopped asking if we're there yet. Have you noticed?"),
    (41, "Dot", WOMAN, "Dot", 1, WIND, "swift", 242, 241,
     "Chimney sweep. Nobody has ever seen her face, or her aunt's carpet.", "Mind the white curtains.",
     "Every house has a way in. And soot.", "I washed. Don't make it a thing."),
    (42, "Moss", MAN, "Moss", 1, EARTH, "guard", 243, 252, "Shepherd. He counts you too.",
     "... thirty-eight, thirty-nine, you.", "All here. That's a good evening.", "I count you first now."),
    (43, "Bram", MAN, "Bram", 1, FIRE, "blade", 244, 246, "Woodcutter who says sorry to every tree.",
     "Sorry. Oh, you're not a tree. Sorry.", "Measure twice, say sorry once.",
     "I planted one for each. There's a wood now."),
    (44, "Tilly", WOMAN, "Tilly", 1, WATER, "healer", 245, 243,
     "She does the washing for three regiments and knows all their secrets.",
     "Give me that shirt. And the one below it.", "There's no stain like a sulk. Out with it.",
     "I sewed your name in. In case you forget who you are."),
    (45, "Gus", MAN, "Gus", 1, THUNDER, "guard", 246, 242, "Miller. White from head to toe, and sneezes like a cannon.",
     "Pleased to mee... mee... ATCHOO!", "Round and round, and in the end there's bread.",
     "I held one in for you. A whole day."),
]

# Bonds between generals. Each member is stronger while the others are in the formation.
CIRCLES = [
    ("Keepers of the Road", ATTACK, [125, 85, 95]),
    ("Two Sides of a Storm", SPEED, [103, 15]),
    ("Below the Bridge", SPIRIT, [121, 22, 33]),
    ("The Quiet Wood", DEFENCE, [84, 16, 42]),
    ("Kitchen Table", HEALTH, [85, 10, 20]),
    ("Master and Spark", ATTACK, [125, 34]),
    ("First Kite", SPEED, [95, 32]),
    ("The Post Gets Through", SPEED, [95, 21]),
    ("Big Bangs", ATTACK, [13, 24]),
    ("Night Shift", HEALTH, [11, 44]),
    ("Chapter and Verse", SPIRIT, [17, 26, 14]),
    ("Honest Work", DEFENCE, [12, 43, 45]),
    ("Things That Go Missing", SPEED, [25, 41]),
    ("Garden Wall", SPIRIT, [16, 23]),
    ("Marching Band", ATTACK, [103, 31, 14]),
    ("Goose on the Loose", HEALTH, [30, 40]),
    ("Rain Again", DEFENCE, [11, 121]),
    ("Storm Warning", SPIRIT, [24, 15, 45]),
]
# Each general's favourite piece of equipment, which makes the general stronger: slot, quality, and 0 or 1 for the first
# or second piece with this slot and quality.
FAVOURITES = {
    125: (0, 5, 0), 85: (2, 5, 0), 95: (3, 5, 0), 121: (3, 5, 1), 103: (0, 5, 1), 84: (1, 5, 0), 11: (3, 4, 0),
    12: (0, 4, 0), 13: (0, 4, 1), 14: (1, 4, 0), 15: (1, 4, 1), 16: (2, 4, 0), 17: (2, 4, 1), 20: (2, 3, 0),
    21: (1, 3, 0), 22: (0, 3, 0), 23: (0, 3, 1), 24: (3, 3, 0), 25: (3, 3, 1), 26: (1, 3, 1)
}

NAMES = {row[0]: row[1] for row in HEROES}
SEXES = {row[0]: row[2] for row in HEROES}
QUALITY = {row[0]: row[4] for row in HEROES}
SOULS_TO_SUMMON = {1: 10, 2: 20, 3: 40, 4: 80, 5: 120}
PRACTICE_STEPS = 10  # the tables have a row for one more step, which the client never offers
FIRST_GROWTH = 100


def growth_targets(quality):
    return curve(FIRST_GROWTH + 10, 200 + 40 * quality, PRACTICE_STEPS + 1, round)


def portraits(id, sex, face, element, role, blow):
    kind = f"kind={'woman' if sex == WOMAN else 'man'} seed={face}"
    colour = ELEMENT_COLOUR[element]
    whole = f"portrait {colour} {kind} {skills.standing(role, blow)} bare=yes"
    picture(CARDS, f"hero_{id}_m", "200x270", whole + " mask=yes")
    return (picture(CARDS, f"face_{id}", "96x96", f"portrait {colour} {kind} head=27"),
            picture(CARDS, f"head_{id}", "96x96", f"portrait {colour} {kind} head=32 bare=yes"),
            picture(CARDS, f"hero_{id}", "200x270", whole))


def fates():
    """Returns the list of all bonds, and for each general the positions of the bonds in it."""
    rows, owned = [], {id: [] for id in NAMES}

    def bond(hero, name, strength, attribute, **partners):
        owned[hero].append(len(rows))
        rows.append(
            dict(id=len(rows), name=name, attr_type=0, attr_id=attribute,
                 attr_value=strength * (8 if attribute == HEALTH else 1), **partners))

    for name, attribute, members in CIRCLES:
        for hero in members:
            bond(hero, name, 10 + 10 * len(members), attribute, relation_type=0,
                 fate_general=[other for other in members if other != hero])
    for hero, piece in FAVOURITES.items():
        id = things.equip_id(*piece)
        bond(hero, things.EQUIP_NAMES[id], 20 + 5 * QUALITY[hero], things.SLOTS[piece[0]][1], relation_type=1,
             fate_equip=[id])
    for id, _, _, _, quality, element, _, own, assist, *_ in HEROES:
        # The bond requires a skill that players can give to the general. So it can't be one that the general has from
        # the start, or one that nobody can learn.
        others = [row for row in skills.SKILLS_OF_GENERALS
                  if row[2] == element and row[0] not in {own, assist} | skills.BORN_ONLY]
        skill, *_ = min(others, key=lambda row: abs(row[1] - quality))
        bond(id, skills.NAMES[skill], 15 + 5 * quality, SPIRIT, relation_type=2, fate_skill=[skill])
    return rows, owned


def hero(position, bonds, id, name, sex, face, quality, element, role, own, assist, told, *lines):
    blow = WEAPONS[role][position % len(WEAPONS[role])]
    icon, head, model = portraits(id, sex, face, element, role, blow)
    strong = id % 2
    basic = [int(value * (0.85 + 0.15 * quality + 0.03 * strong)) for value in ROLES[role]]
    voice = "nvheng" if sex == WOMAN else "nanheng"
    return {
        "id": id, "name": name, "desc": rich(told), "class": quality, "element": element, "faceid": icon,
        "model_res": model, "speedbar_head": head,
        "defaultskill": own, "assistskill": assist, "attr_basic": basic,
        "basic_rate": [value * 10 for value in basic], "fixfateid": bonds[id], "summon_id": id,
        "summon_num": SOULS_TO_SUMMON[quality], "card_series_id": series(quality), "dialog_id": position,
        "classlevel": rating(quality, strong), "practice_data_id": quality, "practice_rebuild_data_id": quality,
        "core_point": blow, "attack_sound": voice, "dead_sound": voice,
        "speech_sound": "nvxixi" if sex == WOMAN else "nanheihei"
    }


def rating(quality, strong):
    return quality * 2 - 1 + strong


def series(quality):
    """Returns the id of the album's page for generals of this quality."""
    return 100 if quality >= 4 else 101 if quality >= 2 else 102


def lines(position, id, won, always, grown):
    said = [
        dict(type=0, content=won),
        dict(type=2, content=always),
        dict(type=2, limit_general_level=20, content=grown)
    ]
    if id == 10:  # has an extra line, because generals without lines of their own use those of general 10
        # Once the player has won stage 10110, the client prefers lines that require this stage. So the line for level
        # 20 must require it, too, or it would never be shown again.
        said[-1]["limit_pve_stage"] = 10110
        said.append(dict(type=2, limit_pve_stage=10110, content="Our first day on the road was a fine one."))
    return dict(dialogs=[dict(key_id=position, dialog_id=number, **line) for number, line in enumerate(said)])


def added_fates():
    for relation, what in enumerate(("Friendship", "Keepsake")):
        for quality, kind in enumerate(("Budding", "Steady", "Lasting"), 1):
            yield dict(id=10 * relation + quality, name=f"{kind} {what}", desc=f"Ties a {kind.lower()} {what.lower()}.",
                       quality=quality, relation_type=relation, cost_item_id=4447000 + quality,
                       cost_item_num=5 * quality, cost_silver=5000 * quality**2)


def ladder(quality):
    needed = curve(60 + 20 * quality, 60000 + 20000 * quality, TOP_LEVEL - 1)
    return dict(levels=[dict(id=quality, level=level, need_exp=exp) for level, exp in enumerate(needed, 2)])


def practice(quality):
    """Returns the steps of practice for generals of one quality. In turn, they raise a basic attribute and a combat
    attribute."""
    targets = growth_targets(quality)
    silver = curve(60 * quality, 100000 * quality, len(targets))
    steps = []
    for i, target in enumerate(targets):
        kind = i // 2 % 5
        more = 5 * (i + 1) * quality * (8 if kind == HEALTH else 1)
        if i % 2:
            gift = dict(add_fight_attr_type=kind, add_fight_attr_val=10 * (i + 1), add_attr_type=-1, add_attr_val=0,
                        des=sentence(f"{FIGHT_ATTRIBUTES[kind]} +{i + 1}%"))
        else:
            gift = dict(add_fight_attr_type=-1, add_fight_attr_val=0, add_attr_type=kind, add_attr_val=more,
                        des=sentence(f"{ATTRIBUTES[kind]} +{more}"))
        steps.append(
            dict(target_growth_val=target, item_id=4446001, item_num=(i + 1) * (quality + 1) // 2, soul_num=i // 3 * quality,
                 silver_num=silver[i], add_confu_value=5 * (i + 1), **gift))
    return dict(id=quality, practice_level=steps)


def rebuild(quality):
    """Limits how far growth can be rebuilt to what the next step of practice would give. So practice never makes a
    general weaker."""
    return dict(
        id=quality, item_id=4446002, rebuild_level=[
            dict(item_num=1 + i // 2, silver_num=200 * quality * (i + 1), upper_limit=most)
            for i, most in enumerate(growth_targets(quality)[1:])
        ])


def make():
    for row in HEROES:
        assert len(row) == 13, f"a general has 13 values, not {len(row)}; is there a comma behind each?"
        assert 0 < row[0] < 10000, f"a general's id is 1 to 9999, not {row[0]}: all ids up to it have souls"
    bond_rows, bonds = fates()
    generals = [hero(i, bonds, *row) for i, row in enumerate(HEROES)]
    dialogs = [lines(i, row[0], *row[10:]) for i, row in enumerate(HEROES)]
    # The client finds souls by their position in the list, so unused ids need an entry, too.
    souls = [dict(id=id, upgrade_num=[1], artifice_add_yuanqi=5 * QUALITY.get(id, 1)) for id in range(max(NAMES) + 1)]
    training = [
        dict(training_type=0, training_pill_id=4442001, training_pill_num=2, silver=1000, gold=0),
        dict(training_type=1, training_pill_id=4442001, training_pill_num=2, silver=0, gold=10)
    ]
    table("general", "general.generallist", generals=generals, souls=souls, generaldialogs=dialogs,
          generalfixfates=bond_rows, generaladditionfates=added_fates(), generallevelarrays=map(ladder, QUALITIES),
          training=training, practices=map(practice, QUALITIES), practice_rebuilds=map(rebuild, QUALITIES))

    table(
        "generalFunction", "generalFunction.general_function_list", kungfu_transmit=[
            dict(practice_level=level, normal_cost=1 + level, super_cost=1 + level // 2)
            for level in range(PRACTICE_STEPS + 1)
        ], assist_addition=[dict(level=10, rate=10 + 2 * level) for level in range(PRACTICE_STEPS + 1)])
