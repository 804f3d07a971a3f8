"""Adventures and events: their hubs, daily missions, the tower and treasures."""
import battlefields
import journey
import things
from growth import *
from ids import *
from output import *
from player import opens, promise

# For each adventure: its id in the client, the player level that opens it, its name, the word on its icon, and its
# symbol. Of the adventures that are still locked, the screen of adventures shows only the first.
MODES = [
    (kTowerAdventure, opens(kTowerFeature), "Lamp Tower", "Tower", "stairs"),
    (kArenaAdventure, opens(kArenaFeature), "Duelling Ring", "Duels", "trophy"),
    (kRobberyAdventure, opens(kRobberyFeature), "Highway Robbery", "Robbery", "incognito"),
    (kEarthVeinsAdventure, opens(kEarthVeinsFeature), "Earth Veins", "Veins", "terrain"),
    (kTrialCaveAdventure, opens(kTrialCaveFeature), "Trial Cave", "Cave", "flashlight"),
    (kTreasureBowlAdventure, opens(kTreasureBowlFeature), "Treasure Bowl", "Bowl", "bowl"),
    (kWanderingAdventure, opens(kWanderingFeature), "Wandering Road", "Road", "walk"),
    (kWorldBossAdventure, opens(kWorldBossFeature), "World Bosses", "Bosses", "ghost"),
]
# For each event: its id, its panel, the player level that opens it, its name, the word on its icon, and its symbol.
EVENTS = [
    (kDailyMissionsEvent, 7, opens(kDailyMissionsFeature), "Today's Errands", "Errands", "calendar-check"),
    (kTaskRewardsEvent, 9, 1, "Thank-you Notes", "Thanks", "trophy-award"),
    (kSevenEveningsEvent, 9, 1, "Seven Evenings", "7 Eves", "calendar-multiple"),
    (kHoneyEvent, 3, opens(kHoneyFeature), "Honey Brewing", "Honey", "hexagon"),
    (kDivinationEvent, 6, opens(kDivinationFeature), "Fortune Sticks", "Fortune", "star"),
    (kMysticShopEvent, 20, opens(kMysticShopFeature), "Mystic Shop", "Mystic", "store"),
    (kExchangeEvent, 26, 1, "Swap Meet", "Swaps", "swap-horizontal"),
    (kDivineGeneralEvent, 27, 1, "Guest Star", "Guest", "star-circle"),
    (kAnnouncementsEvent, 29, 1, "Town Crier", "News", "bullhorn"),
    (kTalismanEvent, 30, opens(kTalismanFeature), "Lucky Charm", "Charm", "leaf"),
    (kAppraisalEvent, 34, 1, "Appraiser", "Appraise", "magnify"),
    (kLimitedStoreEvent, 35, 1, "Pawnshop", "Pawn", "scale-balance"),
    (kWanderingEvent, 36, 1, "Wanderers' Week", "Wander", "map"),
]
# What the hub says about a locked adventure.
PROMISES = {
    kTowerAdventure:
        "Fifty floors of riddles, chests and doormen. The higher you get, the more tickets you bring home.",
    kArenaAdventure:
        "Challenge other keepers and take their places. A good rank earns prestige, and prestige buys rare things.",
    kRobberyAdventure: "Other people have the pieces of skills that you lack. Ask them for one, firmly.",
    kEarthVeinsAdventure: "Silver runs deep under the hills, and somebody is always sitting on it.",
    kTrialCaveAdventure: "A few fights a day in the dark, for heroes who want to grow quickly.",
    kTreasureBowlAdventure: "Hit the bowl as hard as you can. It doesn't mind, and silver falls out.",
    kWanderingAdventure:
        "Past the last milestone the road goes on to World's End, by way of an inn and a bridge. Three fights at each stop.",
    kWorldBossAdventure:
        "Some beasts are too large for one keeper. Everybody joins in, and the last blow wins a chest.",
    kHoneyEvent: "There's honey twice a day, and one taste brings your energy back.",
    kDivinationEvent:
        "Shake the cup, draw a stick, and see what the day has in mind. Good fortune is shared with friends.",
    kDailyMissionsEvent: "Daily errands fill up to five boxes, one after the other.",
    kMysticShopEvent: "A trader from far away, whose stock changes every few hours.",
    kTalismanEvent: "Rub the charm with a little gold, and a great deal of silver falls out.",
}

FORTUNES = [  # title, and two lines of text
    ("Great Fortune", "Somebody you like is thinking of you.", "Buy the better bread today."),
    ("Good Fortune", "A small thing you lost comes back,", "and is glad to see you again."),
    ("Some Fortune", "Take an umbrella. Somebody", "next to you will need it."),
    ("Fortune Sleeps", "Today isn't your day,", "but it's somebody's."),
]

# Daily missions. Name, text, feature that its button opens, score, what is counted, how often it must be done, symbol.
ERRANDS = [
    ("On the Road", "Fight 5 times in the campaign", kCampaignFeature, 10, kFightErrand, 5, "sword"),
    ("Long Walk", "Fight 15 times in the campaign", kCampaignFeature, 15, kFightErrand, 15, "walk"),
    ("New Faces", "Draw a card", kCardDrawFeature, 10, kDrawErrand, 1, "cards"),
    ("Sharp and Shiny", "Strengthen equipment 3 times", kStrengtheningFeature, 10, kStrengtheningErrand, 3, "wrench"),
    ("Good Company", "Chat with a general on the world map", kWorldMapFeature, 10, kChatErrand, 1, "heart"),
    ("One More Floor", "Climb 3 floors of the tower", kTowerFeature, 10, kFloorErrand, 3, "stairs"),
    ("En Garde", "Fight 3 duels", kArenaFeature, 10, kDuelErrand, 3, "trophy"),
    ("Hands Up", "Rob, politely, twice", kRobberyFeature, 10, kRobberyErrand, 2, "incognito"),
    ("For All of Us", "Pray with your league", kLeagueFeature, 10, kPrayerErrand, 1, "candle"),
    ("Who's a Good Boy", "Feed a pet", kPetsFeature, 5, kPetErrand, 1, "paw"),
    ("Practice", "Let a general practise", kPracticeFeature, 10, kPracticeErrand, 1, "dumbbell"),
    ("Big Spender", "Buy something in the store", kCardDrawFeature, 5, kPurchaseErrand, 1, "cart"),
]

TOWER_FLOORS = 50
TOWER_STORIES = {1: 301, 10: 302, 50: 303}  # for some floors, the story that is played at the first visit
TOWER = 3000  # the tower's stages have ids from here on
# What characters in the tower say. The number before each list is the id of its first line, and the ids of the other
# lines follow. 1: enemies before a fight. 100: strangers who ask the player to recognise them, each with a reply to a
# right answer and to a wrong one. 200: the guard of a chest, before a fight and after a fight that the guard has won.
TOWER_TALK = {
    1: ["Tickets, please.", "You're on the wrong floor.", "No running on the stairs!", "I'm meant to stop you. Sorry.",
        "Nobody goes up.", "Nobody comes down, either.", "Wipe your boots, then fight.", "Ah, visitors! Have at you."],
    100: ["Guess who! No peeking behind the fog.", "It's the ears, isn't it? It's always the ears.",
          "Them? I'm far better looking.",
          "I've been lost since Tuesday. Who am I again?", "So I am! Thank you. Take these.",
          "No, that doesn't ring a bell.",
          "Halt! Say my name, and there's a present in it.", "You remembered! I'm not crying, it's the fog.",
          "After all we've been through.",
          "Somebody has blown out my lamp. Do you know me in the dark?", "A true friend. Mind the step.",
          "Close. We use the same tailor."],
    200: ["That's no chest, that's my chair!", "I'm taking my chair somewhere quieter.",
          "Hush! I've only just sung it to sleep.", "Now you've woken it. We're leaving."],
}  # yapf: disable


def cover(id, name, symbol):
    """Writes the scene file that the hub shows for a locked adventure. Its origin is the middle."""
    folder = "publish/ui/youli/"
    land = picture(folder, f"mode_closed_{id}", "560x320", f"scenery night dusk seed=Mode{id}")
    sign = picture(folder, f"mode_sign_{id}", "120x120", f"medal grey symbol={symbol}")
    title = {"class": "BitmapLabel", "position": [0, -80], "string": name, "font": "font/card_name1.fnt"}
    parts = [sprite(folder, land), sprite(folder, sign, 0, 30), title]
    scene(f"{folder}{land}.ccbi", {"class": "Node", "children": parts})
    return land


def entry(id, order, level, name, word, colour, symbol, **more):
    icon = picture(COMMON, f"activity_{id}", "120x120", f'tile {colour} symbol={symbol} "{word}"')
    return dict(id=id, sortid=order, name=name, iconid=icon, minlevel=level, maxlevel=999,
                closedesc=rich(PROMISES.get(id, promise(name, level))), **more)


def hubs():
    for order, (id, level, name, word, symbol) in enumerate(sorted(MODES, key=lambda mode: mode[1]), 1):
        assert level >= opens(kAdventureFeature), f"{name} opens at level {level}, before the screen of adventures"
        yield entry(id, order, level, name, word, "jade", symbol, closepicid=cover(id, name, symbol), uiid=order,
                    activityType=1)
    for order, (id, panel, level, name, word, symbol) in enumerate(EVENTS, 1):
        yield entry(id, order, level, name, word, "red", symbol, uiid=panel, activityType=0)


def fortunes():
    for i, (title, *lines) in enumerate(FORTUNES):
        text = "".join(line.center(max(map(len, lines))) for line in lines)  # the client cuts the text into halves
        won = "[3-4430012][3-4430011][20-0][21-0]" if i == 0 else None
        lucky = i < 3
        yield dict(hdx_id=i, name=title, content=[title, text], des=won,
                   tips1=rich("%s has put in a good word for you." if lucky else "%s has luck to spare. Will you ask?"),
                   tips2=rich("This comes with it." if lucky else "Nothing comes with it. Nothing goes, either."))


def swap(index, takes, gives):
    assert 3 <= len(takes) <= 6, f"a swap takes three to six things, not {len(takes)}: others wouldn't be shown"
    qualities = {1: "Any common", 2: "Any fine", 3: "Any rare", 4: "Any epic", 5: "Any legend"}
    kinds = {1: "{} general", 2: "{} soul", 3: "{} item", 4: "{} piece", 5: "{} skill", 7: "{} gift", 14: "{} fragment"}
    items = []
    for i, (kind, what, number) in enumerate(takes):
        chosen = dict(exchange_type=2, material_id=what)
        if what in qualities:
            chosen = dict(exchange_type=1, material_quality=what,
                          material_des=kinds[kind].format(qualities[what]))
        items.append(dict(exchange_id=i, material_type=kind, material_num=number, **chosen))
    kind, what, number = gives
    return dict(
        exchange_index=index, exchangeItems=items, exchangeResult=[
            dict(material_type=kind, material_id=what, material_num=number, exchange_times=5,
                 exchange_time_type=index % 2)
        ])


# Players win silver for the damage that they deal to the treasure bowl. Each row applies from a certain damage on: that
# damage, the silver for it, and the silver for every 100 points of further damage. More damage must never bring less
# silver.
BOWL = [(1000, 1000, 10), (5600, 3200, 20), (32000, 10000, 30), (180000, 55000, 40), (1000000, 390000, 50)]

SILVER, GOLD = 8, 9  # kinds of things, by their numbers in the table of swaps
SWAPS = [
    ([(ITEM, 4430011, 2), (ITEM, 4446001, 2), (ITEM, 4411001, 2)], (ITEM, 4430012, 1)),
    ([(ITEM, 4430012, 2), (ITEM, 4415001, 1), (ITEM, 4446002, 3)], (ITEM, 4430013, 1)),
    ([(EQUIP, 3, 1), (EQUIP, 3, 1), (EQUIP, 3, 1), (ITEM, 4415001, 2)], (EQUIP, things.equip_id(0, 4, 0), 1)),
    ([(SKILL, 3, 1), (SKILL, 3, 1), (ITEM, 4441003, 1)], (SKILL, 212, 1)),
    ([(ITEM, 4445005, 5), (ITEM, 4447003, 2), (ITEM, 4431003, 2), (ITEM, 4446001, 20), (SILVER, 0, 20000),
      (GOLD, 0, 50)], (SOUL, 84, 20)),
]


def activities():
    errands = [
        dict(id=i, name=f"{name} ", desc=told, url=str(feature), score=score, cond_id=[counter], num_cond_id=1, count=count,
             icon=picture(TITLE_ICONS, f"errand_{i}", "96x96", f"tile blue symbol={symbol}"))
        for i, (name, told, feature, score, counter, count, symbol) in enumerate(ERRANDS, 1)
    ]
    table(
        "activity", "activity.activitylist", activities=hubs(), hdxInfos=fortunes(), dmi=errands,
        dmai=[dict(id=1, num_award=5, award=[dict(score=20 * box, ref_id=400 + box) for box in range(1, 6)])],
        exchangeInfos=[swap(i, *row) for i, row in enumerate(SWAPS)], jbpBonus=[
            dict(id=i, damage=damage, baseBonus=silver, extraRate=rate) for i, (damage, silver, rate) in enumerate(BOWL, 1)
        ])


def tower():
    """Adds three stages for each floor: its doormen, whom players also meet on other floors, a fight for a chest, and
    the floor's guardian."""
    powers = iter(curve(280, 60000, 3 * TOWER_FLOORS))
    for floor in range(1, TOWER_FLOORS + 1):
        crowd = [10101 + 100 * min(2, floor // 17) + (floor + i) % 6 for i in range(5)]
        tickets = 1 + floor // 10
        fights = [
            (crowd[2], []),
            (10001 + floor % 10, [journey.spoil(ITEM, 4446003, tickets)]),
            (10403 if floor % 10 == 0 else 10402,
             [journey.spoil(ITEM, 4446003, 2 * tickets),
              journey.spoil(ITEM, 4430012 if floor % 10 == 0 else 4430011, 1)]),
        ]
        for kind, (leader, prize) in enumerate(fights):
            id, strength = TOWER + 100 * kind + floor, 2 * floor + kind
            chest = journey.award(id + 500, strength, prize, award_des="Chest of This Floor") if prize else 0
            journey.stage(id, f"Floor {floor}" if kind else "Doormen", "Up.", journey.ORDINARY, strength, [crowd[:2] + [leader] + crowd[3:]],
                          [], ex_award_id=chest, npc_fight_ability=next(powers), icon_sound="fightguaiwu",
                          backgrd_id=battlefields.battlefield("hall", "dusk"))
    prizes = [(2, 4445005, 1, 10), (2, 4430011, 1, 5), (2, 4430012, 1, 20), (2, 4446001, 10, 8),
              (2, things.equip_id(1, 4, 1), 1, 150), (3, 11, 5, 20), (3, 84, 5, 60), (8, 211, 1, 80), (9, 14, 1, 200),
              (10, 12, 1, 15), (11, 201 * 8, 1, 40), (11, 201 * 8 + 1, 1, 40)]
    table(
        "vmk", "vmk.vmklist", dialogs=[
            dict(id=first + i, dialog=line) for first, lines in TOWER_TALK.items() for i, line in enumerate(lines)
        ], levelattrs=[
            dict(id=floor, firsttime_story_id=TOWER_STORIES.get(floor, 0), end_story_id=0)
            for floor in range(1, TOWER_FLOORS + 1)
        ], resuscitates=[dict(times=times, gold=gold) for times, gold in enumerate((10, 20, 40, 80, 160))], exchange=[
            dict(id=i, is_show=1, sort_id=i, award_type=kind, award_id=id, award_num=number, consume_num=tickets,
                 total_xch_num=0 if i < 4 else 5, daily_xch_num=5 if i < 4 else 0)
            for i, (kind, id, number, tickets) in enumerate(prizes)
        ])


def make():
    activities()
    tower()
    table(
        "jtjb", "jtjb.jtjblist", showinfo=[
            dict(id=i, is_show=1, sort_id=i, item_type=kind, item_id=id)
            for i, (kind, id) in enumerate([(3, 103), (2, 4430013), (8, 254), (10, 12), (2, 4431005)])
        ])
