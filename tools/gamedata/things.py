"""The contents of the bag: items, fragments, equipment with its upgrades, and gifts."""
from growth import *
from ids import *
from output import *
from skills import MATERIALS as LESSONS

# The slots for equipment: name, the attribute that pieces of this slot raise, symbol. In the tables, the type of a
# piece is the slot's position + 1.
SLOTS = [("weapon", ATTACK, "sword"), ("hat", SPIRIT, "school"), ("clothes", DEFENCE, "tshirt-crew"),
         ("accessory", HEALTH, "diamond")]
WORTH = {ATTACK: 20, SPIRIT: 20, DEFENCE: 18, HEALTH: 160}

# For each slot and each quality, two pieces of equipment: name, symbol, description.
PIECES = [
    [[("Willow Switch", "leaf", "Good for cows."), ("Kitchen Broom", "broom", "Good for floors, and for burglars.")],
     [("Goose Spear", "duck", "Lighter than it looks."), ("Wet Carp", "fish", "Slaps.")],
     [("Ferry Pole", "ferry", "Twelve feet of persuasion."), ("Garden Shears", "content-cut", "Snip.")],
     [("Cormac's Hammer", "gavel", "His third. The first two are retired."),
      ("Rocket on a Stick", "rocket", "Point away from face.")],
     [("Lamplighter's Pole", "candle", "It has lit nine thousand lamps and one dragon."),
      ("Thunder Sticks", "music-note", "Cut from a tree that was struck on the beat.")]],
    [[("Straw Hat", "weather-sunny", "Some of it still grows."), ("Saucepan", "pot", "Fits most heads.")],
     [("Bell Ringer's Cap", "bell", "With very thick ears."), ("Kite Paper Bonnet", "tent", "Don't let go of it.")],
     [("Postman's Cap", "email", "Nobody stops a postman."), ("Ink-stained Beret", "pen", "For thinking in.")],
     [("Songbird Nest", "music-note", "Occupied."),
      ("Weathercock Helmet", "weather-lightning", "Always points at trouble.")],
     [("Antler Crown", "crown", "Lent by an old stag, who may ask for it back."),
      ("Moonlight Hood", "weather-night", "You can hear the stars with it, faintly.")]],
    [[("Patched Coat", "tshirt-v", "More patch than coat."), ("Flour Sack", "barley", "One size.")],
     [("Oilskin", "water", "Smells of herring. Keeps out the rest."),
      ("Quilted Vest", "border-all", "Every square has a story.")],
     [("Baker's Apron", "food-variant", "Fireproof, jam-proof."),
      ("Duke's Spare Robe", "crown", "He won't miss it.")],
     [("Hedge Cloak", "nature", "Blooms in May."),
      ("Librarian's Gown", "book-open-variant", "Rustles. Commands silence.")],
     [("The Great Kettle's Lid", "pot-mix", "A breastplate, on weekdays."),
      ("Coat of Many Pockets", "briefcase", "There is a smaller coat in one of them.")]],
    [[("Lucky Button", "record", "It came off at just the right time."),
      ("String of Acorns", "hops", "Squirrels salute.")],
     [("Tin Whistle", "music-note-eighth", "One note, but a good one."),
      ("Marble", "blur-radial", "There's a tiny storm in it.")],
     [("Steam Watch", "watch", "Runs on tea."), ("Skeleton Key", "key", "Opens doors and conversations.")],
     [("Doctor's Lantern", "heart-pulse", "People feel better when they see it coming."),
      ("Bottled Summer", "flask", "Open on the worst day of winter.")],
     [("Kite of Lost Letters", "send", "It always comes back, and never alone."),
      ("River Pearl", "opacity", "The river's own heart, on loan.")]],
]

# Gifts for generals: symbol, price in silver, price in gold, description.
GIFTS_FOR_FRIENDS = [
    ("Honey Cake", "cake", 500, 0, "Still warm."),
    ("Wild Flowers", "flower", 500, 0, "Picked in a hurry, which is half the charm."),
    ("Good Tea", "coffee", 800, 0, "Two spoons, three minutes."),
    ("Warm Socks", "stocking", 800, 0, "Knitted by somebody's aunt."),
    ("Sheet of Music", "music-note", 1200, 0, "Hum it first."),
    ("Old Map", "map", 1200, 0, "The sea is in the wrong place, but it's a lovely sea."),
    ("Pocket Mirror", "account-circle", 2000, 0, "Be nice to the person in it."),
    ("Novel", "book-open-variant", 2000, 0, "The butler didn't do it."),
    ("Box of Sweets", "candycane", 0, 10, "They stick together. So should you."),
    ("Silk Scarf", "ribbon", 0, 20, "The colour of early evening."),
    ("Music Box", "music-circle", 0, 30, "It plays the song that you've forgotten."),
    ("Paper Moon", "weather-night", 0, 50, "Hangs by itself."),
    ("Friendship Band", "link-variant", 0, 100, "For when liking becomes trusting."),
    ("Half a Locket", "heart", 0, 100, "You keep the other half."),
]
BREAK_GIFTS = (13, 14)  # a general's affection stops at a certain level until the player gives one of these

CONSUMABLE, FRAGMENT, MATERIAL = range(3)

# Id, quality, kind, symbol, sale price, name, short text (None: generated from its effect), description.
ITEMS = [
    (4411001, 2, MATERIAL, "eraser-variant", 50, "Whetstone", "Refines weapons", "Spit on it, for luck."),
    (4412001, 2, MATERIAL, "pin", 50, "Hat Pin", "Refines hats", "Longer than it needs to be."),
    (4413001, 2, MATERIAL, "content-cut", 50, "Good Thread", "Refines clothes", "Doesn't tangle. Well, hardly."),
    (4414001, 2, MATERIAL, "oil", 50, "Polish", "Refines accessories", "Now you can see yourself smile."),
    (4415001, 4, MATERIAL, "diamond", 0, "Violet Spar", "Joins epic fragments", "Warm on one side."),
    (4415002, 5, MATERIAL, "diamond", 0, "Amber Spar", "Joins legendary fragments", "There's a very old bee in it."),
    (4430001, 4, CONSUMABLE, "gift", 0, "Member's Hamper", "A gift for members", "Open it with clean hands."),
    (4430002, 4, CONSUMABLE, "gift", 0, "Member's Picnic", "A gift for members", "With a blanket."),
    (4430003, 5, CONSUMABLE, "gift", 0, "Patron's Hamper", "A gift for super members", "It takes two to carry it."),
    (4430004, 5, CONSUMABLE, "gift", 0, "Patron's Feast", "A gift for super members", "Serves twelve, or one Barnaby."),
    (4430010, 3, CONSUMABLE, "package-variant-closed", 0, "Traveller's Bundle", "Food, tales and a spear",
     "Tied up by Tobin."),
    (4430011, 3, CONSUMABLE, "archive", 0, "Wooden Chest", "Who knows what's inside?", "It rattles."),
    (4430012, 4, CONSUMABLE, "archive", 0, "Silver Chest", "Something good is inside", "It hums."),
    (4430013, 5, CONSUMABLE, "archive", 0, "Golden Chest", "Something wonderful is inside", "It glows around the lid."),
    (4430014, 4, CONSUMABLE, "gift", 0, "Festival Parcel", "A gift for a season", "Smells of gunpowder and cinnamon."),
    (4431001, 2, CONSUMABLE, "food-apple", 20, "Apple", None, "From the old tree by the gate."),
    (4431002, 3, CONSUMABLE, "cookie", 60, "Poppy's Roll", None, "Gone before you sit down."),
    (4431003, 4, CONSUMABLE, "cake-layered", 150, "Layer Cake", None, "Seven layers. She counted."),
    (4431004, 2, CONSUMABLE, "coin", 0, "Purse of Silver", None, "Clinks."),
    (4431005, 3, CONSUMABLE, "cash-usd", 0, "Chest of Silver", None, "Clunks."),
    (4431006, 4, CONSUMABLE, "cash-multiple", 0, "Miller's Savings", None, "Slightly floury."),
    (4431009, 3, CONSUMABLE, "cake", 90, "Lantern Cake", None, "Keeps longer than the lanterns."),
    (4440002, 3, CONSUMABLE, "trophy", 0, "Ring Token", "One more duel", "Shows two geese, fencing."),
    (4440003, 4, CONSUMABLE, "magnify", 0, "Appraiser's Lens", "Appraises a treasure",
     "Everything looks dearer through it."),
    (4441001, 2, CONSUMABLE, "book-open", 50, "Dog-eared Primer", None,
     "The answers are in the back."),
    (4441002, 3, CONSUMABLE, "book-open", 200, "Annotated Manual", None,
     "'No!' says the margin."),
    (4441003, 4, CONSUMABLE, "book-open", 800, "Master's Notebook", None,
     "In a terrible hand."),
    (4441011, 2, CONSUMABLE, "bone", 50, "Dry Biscuit", None, "Sit."),
    (4441012, 3, CONSUMABLE, "bone", 200, "Honey Biscuit", None, "Roll over."),
    (4441013, 4, CONSUMABLE, "bone", 800, "Golden Biscuit", None, "Play the violin."),
    (4442001, 3, MATERIAL, "pill", 80, "Training Pill", "For training generals", "Tastes of knees."),
    (4443001, 3, CONSUMABLE, "bell-ring", 0, "Shop Bell", "New goods in the mystic shop", "Ring once."),
    (4443002, 3, CONSUMABLE, "flag", 0, "White Flag", "Nobody robs you for a while", "An honest tablecloth."),
    (4444001, 3, MATERIAL, "chair-school", 0, "Camp Chair", "Opens places for assistants", "Folds. Bites."),
    (4445001, 2, CONSUMABLE, "message-text", 50, "Small Tale", "1,000 experience for a general",
     "'Once there was a goose...'"),
    (4445002, 3, CONSUMABLE, "message-text", 100, "Tall Tale", "2,000 experience for a general",
     "'... as big as a barn...'"),
    (4445003, 4, CONSUMABLE, "message-text", 250, "Fireside Saga", "5,000 experience for a general",
     "'... and it was my aunt!'"),
    (4445005, 4, CONSUMABLE, "ticket", 0, "Lantern Ticket", "For one draw", "Admit one hero."),
    (4446001, 3, MATERIAL, "dumbbell", 50, "Practice Medal", "For practising with generals", "Made of bottle tops."),
    (4446002, 4, MATERIAL, "autorenew", 100, "Second Chance", "Rebuilds a general's growth", "Third ones are rarer."),
    (4446003, 3, MATERIAL, "ticket-confirmation", 0, "Tower Ticket", "Trade it for prizes in the tower",
     "The stairs are included."),
    (4447001, 2, MATERIAL, "ribbon", 50, "Red String", "Ties budding bonds", "It only looks tangled."),
    (4447002, 3, MATERIAL, "ribbon", 100, "Silver String", "Ties steady bonds", "Holds a wagon."),
    (4447003, 4, MATERIAL, "ribbon", 200, "Golden String", "Ties lasting bonds", "Holds a grudge, or a family."),
    (4448001, 3, MATERIAL, "cow", 50, "Moon Milk", "Lets pets evolve", "From a very high cow."),
    (4449001, 3, MATERIAL, "note-text", 50, "Training Journal", "For normal teaching",
     "Some pages are stuck together."),
    (4449002, 4, MATERIAL, "note-text", 100, "Bound Journal", "For special teaching", "With an index."),
]
# Items that players use up on the bag's screen, with what they gain. That screen also opens chests and other items with
# contents. Tickets, tokens and books are used on other screens.
REFRESHMENTS = {
    4431001: dict(getjing=10),
    4431002: dict(getjing=50),
    4431003: dict(getjing=120),
    4431004: dict(getprice1=1000),
    4431005: dict(getprice1=10000),
    4431006: dict(getprice1=100000),
    4431009: dict(getjing=80, timeouttype=1, timeoutvalue=1893456000),  # expires at the beginning of 2030
}
# Some items have a link to the screen on which they are used. For each of these items: the link's text, and the id of
# the feature that it opens.
WAYS = {
    4415001: ("Join fragments in the bag, under Items", kBagFeature),
    4415002: ("Join fragments in the bag, under Items", kBagFeature),
    4440002: ("To the duelling ring", kArenaFeature),
    4443001: ("To the mystic shop", kMysticShopFeature),
    4443002: ("To the robbers' road", kRobberyFeature),
    4445005: ("Draw a card", kCardDrawFeature),
    4446003: ("To the Lamp Tower", kTowerFeature),
    4448001: ("See your pets", kPetsFeature),
}
REFINING_MATERIALS = [4411001 + 1000 * slot for slot in range(len(SLOTS))]
MATERIAL_WORTH = 10
TOP_VIP = 10
ITEMS += [(4432000 + level, min(5, 2 + level // 3), CONSUMABLE, "crown", 0, f"VIP {level} Hamper",
           f"For VIP {level} and up", "With the compliments of the Lamplighters' Guild.")
          for level in range(1, TOP_VIP + 1)]

PIECES_NEEDED = {4: 10, 5: 20}
SOLID_LEVELS = 3 * TOP_LEVEL  # how often a piece of equipment can be strengthened: three times for each player level
GRADES = 10


def equip_id(slot, quality, which):
    return 1000000 + slot * 100 + quality * 10 + which


def fragment_id(equip):
    return 4420000 + equip % 1000


def each_piece():
    for slot, by_quality in enumerate(PIECES):
        for quality, pair in enumerate(by_quality, 1):
            for which, (name, symbol, told) in enumerate(pair):
                yield equip_id(slot, quality, which), slot, quality, which, name, symbol, told


EQUIP_NAMES = {id: name for id, _, _, _, name, _, _ in each_piece()}


def worth(slot, quality):
    return int(WORTH[SLOTS[slot][1]] * 1.8**(quality - 1))


def gain(id):
    """Returns a short text that says what the player gets for using an item."""
    if id in LESSONS:
        experience, pupil = LESSONS[id]
        return f"{experience:,} experience for a " + ("skill" if pupil == 1 else "pet's skill")
    given = REFRESHMENTS[id]
    return f"+{given['getjing']} energy" if "getjing" in given else f"{given['getprice1']:,} silver"


def item(id, quality, kind, symbol, price, name, short, told):
    icon = picture(ITEM_ICONS, f"item_{id}", "96x96", f"tile {QUALITY_COLOUR[quality]} symbol={symbol}")
    bag = symbol in ("gift", "archive", "crown", "package-variant-closed")
    use = "Open" if bag else "Use" if id in REFRESHMENTS else None
    way = "||[{}](1:1,{})".format(*WAYS[id]) if id in WAYS else ""
    return dict(id=id, name=name, desc=rich(told + way), shortdesc=short or gain(id), type=6 if bag else 1, quality=quality,
                iconsmall=icon, icon=icon, level=1, saleprice=price, listtype=kind,
                sortid=10 - quality if bag else 10 if use else id % 100000 // 10, canuse=int(bool(use)), usetype=use,
                canusebatch=int(bool(use)), usebatchstr=use and f"{use} 10", maxoverlap=999,
                refinevalue=MATERIAL_WORTH if id in REFINING_MATERIALS else None, **REFRESHMENTS.get(id, {}))


def fragment(id, slot, quality, which, name, symbol, told):
    small = f"equip_{id}"
    icon = picture(ITEM_ICONS, f"fragment_{id}", "96x96", f"tile {QUALITY_COLOUR[quality]} symbol={symbol} scale=0.4")
    return dict(id=fragment_id(id), name=name, desc=rich(f"{PIECES_NEEDED[quality]} pieces make the whole."),
                shortdesc=f"A piece of {name}", type=1, quality=quality, iconsmall=small, icon=icon, level=1,
                saleprice=100 * quality, listtype=FRAGMENT, sortid=500, canuse=1,
                usetype="Join", usescriptparam2=id, usescriptparam4=PIECES_NEEDED[quality], maxoverlap=999)


def equip(id, slot, quality, which, name, symbol, told):
    icon = picture(EQUIP_ICONS, f"equip_{id}", "96x96", f"tile {QUALITY_COLOUR[quality]} symbol={symbol}")
    # Selling a piece returns fewer fragments than are needed to compose another one.
    whole = {"returnfragid": fragment_id(id), "returnfragcnt": PIECES_NEEDED[quality] // 5} if quality >= 4 else {}
    return dict(id=id, name=name, desc=rich(told), type=slot + 1, attrid=SLOTS[slot][1],
                attrvalue=worth(slot, quality) + which * quality, quality=quality, iconsmall=icon, icon=icon, level=1,
                saleprice=100 * 3**(quality - 1), quality2=quality * 2 - 1 + which,
                sortid=quality * 100 + 10 * which + slot,
                card_series_id=300 if quality >= 4 else 301 if quality == 3 else 0, **whole)


def solids():
    """Yields the levels of strengthening, for every slot and quality."""
    for slot in range(len(SLOTS)):
        for quality in QUALITIES:
            step = max(1, worth(slot, quality) // 12)
            for level, money in enumerate(curve(60 * quality, 12000 * quality, SOLID_LEVELS), 1):
                yield dict(type=slot + 1, quality=quality, solidlevel=level, money=money, addvalue=step * level)


def grades():
    """Yields the grades of refining. Only the best equipment can be refined."""
    for slot in range(len(SLOTS)):
        for quality in (4, 5):
            spirit, money = curve(50 * quality, 400 * quality, GRADES), curve(2000 * quality, 80000 * quality, GRADES)
            for grade in range(1, GRADES + 1):
                yield dict(type=slot + 1, quality=quality, grade=grade, money=money[grade - 1],
                           refinevalue=spirit[grade - 1], addvalue=worth(slot, quality) * grade // 4)


def gift(id, name, symbol, silver, gold, told):
    return dict(id=id, name=name, type=3 if id in BREAK_GIFTS else 1, price1=silver, price2=gold, des=rich(told),
                maxoverlap=99, icon=picture(GIFT_ICONS, f"gift_{id}", "96x96", f"tile pink symbol={symbol}"))


def gifts():
    return [gift(id, *row) for id, row in enumerate(GIFTS_FOR_FRIENDS, 1)]


def make():
    table("item_new", "item.itemlist",
          items=[item(*row) for row in ITEMS] + [fragment(*row) for row in each_piece() if row[2] >= 4])
    table(
        "equip_new", "equip.equiplist", equips=[equip(*row) for row in each_piece()], equipsolids=solids(),
        equipgrades=grades(), equipreturnmaterial=[
            dict(type=slot + 1, materialid=id, refinevalue=MATERIAL_WORTH, returnrate=80)
            for slot, id in enumerate(REFINING_MATERIALS)
        ])
