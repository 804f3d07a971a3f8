"""The campaign: chapters, maps and stages with their enemies and spoils. Other modes add their stages here."""
import battle
import heroes
import pets
import things
from growth import *
from output import *

ORDINARY, ELITE, BOSS, STORY, HIDDEN, CHEST = -1, 0, 1, 2, 3, 4

# A chapter: name, player level, enemies from the weakest to the master, colours of its sky.
# Its six maps: name and stages. The client moves on to the next chapter from the sixth map, whose last fight is a boss.
# The opening guide walks through ten stages on the very first map.
CHAPTERS = [
    ("Dale", 1, range(10101, 10108), "sky forest", [
        ("Lamp Lane", [
            ("The First Lamp", "It went out at supper time. Something small and soft sat next to it."),
            ("Turnip Patch", "The turnips have opinions, and little fists."),
            ("Washing Day", "All the left socks are gone. All of them."),
            ("The Leaning Gate", "Somebody leans on it from the other side."),
            ("Dust in the Barn", "It hops. Dust shouldn't hop."),
            ("Tobin's Soup", "They're after the recipe. Over my dead ladle!"),
            ("Two Candles Left", "And a rat who's very fond of candles."),
            ("Haystack Hollow", "Count the haystacks. Now count them again."),
            ("Crows at Noon", "They wear black, and don't say for whom."),
            ("End of the Lane", "Beyond this post nobody has lit a lamp for years."),
        ]),
        ("Mill Hill", [
            ("Broken Sail", "The mill turns without wind. Gus isn't happy."), ("White Footprints", "Flour, going uphill, on three feet."),
            ("Sack Race", "The sacks are winning."), ("Grindstone", "Keep your sleeves out of it."),
            ("The Miller's Cat", "Missing since Tuesday. Armed."), ("Top of the Hill", "You can see every dark window from here."),
        ]),
        ("Goosewater", [
            ("Wet Boots", "The shallow end isn't."), ("Angry Geese", "They were angry before you came. Nettle swears."),
            ("Stepping Stones", "One of them steps back."), ("Frog Choir", "Somebody has stolen the bass."),
            ("Lost Rowboat", "It rows itself, and badly."), ("The Scarecrow's Bath", "Old Tatters is in there, and he's shy."),
        ]),
        ("Market Day", [
            ("Short Change", "The coins are made of felt."), ("Apple Cart", "Don't upset it. Too late."),
            ("Hat Stall", "Every hat has somebody under it."), ("The Silent Auction", "Nobody bids. Nobody can."),
            ("Pie Thieves", "Follow the crumbs."), ("Closing Time", "The bell has lost its clapper."),
        ]),
        ("Old Orchard", [
            ("Windfall", "Apples fall up here."), ("Ladder Trouble", "It has one rung too many."), ("Wasps", "Just wasps. That's bad enough."),
            ("The Hollow Tree", "Somebody snores in it, without a sound."), ("Cider Cellar", "Careful, it's strong. So are they."),
            ("Last Harvest", "The crows have brought their widow."),
        ]),
        ("Tatters' Field", [
            ("Crooked Furrows", "Someone ploughed this with his feet."), ("Straw Men", "One, two, three. There were two."),
            ("The Coat Rack", "He keeps the coats of everyone he frightened."), ("Crow Parliament", "The motion is carried. So are you, nearly."),
            ("Burning Straw", "Bring water. And Ember. In that order."),
            ("Old Tatters", "He guarded this field for a hundred years. Then someone took away his voice."),
        ]),
    ]),
    ("Fens", 15, range(10201, 10208), "mist forest", [
        ("Reedwater", [
            ("Soft Ground", "Softer than you'd like."), ("Bog Pups", "They only want to play. With your leg."), ("The Rope Ferry", "Marlow says: sit."),
            ("Reed Pipes", "Lovely music. Don't follow it."), ("Eel Traps", "The eels have set them."), ("Under the Bridge", "Pearl knows the password. It's 'blub'."),
        ]),
        ("False Lights", [
            ("A Light Ahead", "Oh good, a light."), ("Another Light", "Oh."), ("Twelve Lights", "They're dancing. We're sinking."),
            ("Lamp Oil", "Ember has an idea. Everybody, down!"), ("The Honest One", "One of them really wants to help. Find it."), ("Dark Again", "And now with frogs."),
        ]),
        ("Heron Tower", [
            ("One Leg", "He stands on it. He fights on it."), ("Fish Tax", "One in three, says the heron."), ("Long Stairs", "They were built for long legs."),
            ("The Nest", "Don't sit on that."), ("Duel at Dawn", "He bows first. It's a trap, but a polite one."), ("Sir Stilt", "He has sworn to let nobody pass. He's sorry about it."),
        ]),
        ("Sunken Fair", [
            ("Carousel", "The horses have gills."), ("Hook a Duck", "The duck hooks back."), ("Hall of Mirrors", "That one isn't you."),
            ("Candy Floss", "It's moss."), ("The Last Ride", "Keep your arms inside. Count them after."), ("Lights Out", "Somebody pulled the plug on joy."),
        ]),
        ("Mud Kingdom", [
            ("Knee Deep", "It gets deeper."), ("Mud Guards", "Yes, that's what they are called."), ("The Bull", "Red flag? Brown flag. Everything is brown."),
            ("Bath Time", "Tilly has brought soap. They flee."), ("Throne of Clay", "Still wet. Don't lean."), ("King for a Day", "The crown fits whoever stays clean."),
        ]),
        ("Mire Manor", [
            ("The Garden Path", "It leads you up it."), ("Wet Wallpaper", "The roses drip."), ("Tea with Eels", "One lump or two thousand volts?"),
            ("The Drowned Library", "Silas wept. Then he started drying."), ("The Ballroom", "Everybody dances. Nobody hears the band."),
            ("Lady Mire", "She only wanted it to be quiet for one evening. It has been one evening for sixty years."),
        ]),
    ]),
    ("Peak", 32, range(10301, 10308), "night plum", [
        ("Snowline", [
            ("First Flakes", "Catch one. It bites."), ("Snow Hares", "White on white. Look for the teeth."), ("Cold Camp", "Tobin has burnt his second-best spoon for warmth."),
            ("The Rope Bridge", "It hums in the wind. Something hums along."), ("Blue Ice", "There's a lamp frozen in it, still lit."), ("Tree Line", "From here on only the brave grow."),
        ]),
        ("Echo Pass", [
            ("Hello?", "... ello? ... lo? ... Get lost!"), ("Bats", "They steal the ends of words. Watch ou"), ("Falling Rocks", "They were pushed."),
            ("The Yodeller", "He has been waiting forty years for an answer."), ("Narrow Ledge", "Breathe in."), ("Silence", "You shout, and nothing comes back."),
        ]),
        ("Monks' Stair", [
            ("Step One", "Of nine thousand."), ("Stone Monks", "They've sworn not to move. They lie."), ("Prayer Wheels", "One of them squeaks. Good."),
            ("The Vow", "Say nothing. Hit gently."), ("Tea House", "The tea has been cooling since the last war."), ("The Abbot", "He opens one eye. The mountain shakes."),
        ]),
        ("Storm Pasture", [
            ("Goat Track", "For goats."), ("Thunder Udder", "Don't milk her. Garrick, no!"), ("Lightning Rod", "Hold this, says Bertie."),
            ("Cheese Cave", "Aged ten years, and angry."), ("Hail", "The size of goose eggs. Some are goose eggs."), ("The Herd", "Juno plays. They charge in time."),
        ]),
        ("Felt Gate", [
            ("Soft Walls", "You can't even hear yourself be afraid."), ("The Guards", "They march in slippers."), ("Lost and Found", "Here are the songs. In jars."),
            ("Linnet's Jar", "She opened it, and everybody cried."), ("The Last Lamp", "Aster lit it, and didn't say a word."), ("Doorbell", "It has to work. It has to."),
        ]),
        ("Hush Hall", [
            ("The Long Carpet", "It swallows your steps, and then your boots."), ("Portraits", "All with a finger on the lips."), ("The Music Room", "Every string is tied up."),
            ("Grumble's Basket", "Empty. There's a biscuit in it."), ("Captain Felt", "He asks you to keep it down."),
            ("Duke Hush", "Once, somebody laughed at a boy who sang. Go on. Ask him to sing again."),
        ]),
    ]),
]

# Fights of the whole campaign: the curves run over them.
STAGES_A_RUN = sum(len(its_stages) for *_, its_maps in CHAPTERS for _, its_stages in its_maps)
POWER = curve(260, 60000, STAGES_A_RUN)
SILVER = curve(200, 6000, STAGES_A_RUN)
PLAYER_EXP = curve(10, 900, STAGES_A_RUN)
GENERAL_EXP = curve(20, 2500, STAGES_A_RUN)

stages, depletes, awards, battles = [], [], [], []  # what every mode adds to the stage table

# Kinds of spoils in this table
GENERAL, SOUL, ITEM, EQUIP, SKILL, GIFT, FRAGMENT, PET, PET_SOUL = 1, 2, 3, 4, 5, 7, 8, 17, 18


def spoil(kind, id, num=1):
    return dict(type=kind, id=id, num=num)


def award(id, strength, first, repeat=(), **more):
    """Riches by how far along the campaign a fight of the same strength would be."""
    step = max(0, min(strength, STAGES_A_RUN - 1))
    awards.append(dict(id=id, user_exp=PLAYER_EXP[step], general_exp=GENERAL_EXP[step], silver=SILVER[step], five_mul=3,
                       ex_first=list(first), ex_repeat=list(repeat), **more))
    return id


def fight(stage, waves):
    """Waves of enemies, each in a formation that has exactly their number of places."""
    fights = []
    for i, wave in enumerate(waves):
        formation = {3: 20, 4: 21, 5: 5 if i == 0 else 6}[len(wave)]
        fights.append(dict(id=stage * 10 + i, array_id=formation,
                           npcs=[dict(npc_id=enemy, npc_pos=index) for enemy, index in zip(wave, battle.PLACES[formation])]))
    battles.append(dict(fights=fights))
    return stage * 10


def stage(id, name, told, kind, strength, waves, spoils, repeat=(), **more):
    """One fight with all around it. The last enemy of the last wave is the one on the picture."""
    step = max(0, min(strength, STAGES_A_RUN - 1))
    fields = dict(id=id, name=name, desc=told, icon_key=f"enemy_{waves[-1][len(waves[-1]) // 2]}", stage_type=kind, max_fight_times=-1,
                  type_icon_name=MARKERS[kind], stage_battle_id=fight(id, waves), deplete_id=1,
                  award_id=award(id, strength, spoils, repeat), story_id=0, story_id_after_battle=0,
                  backgrd_id="publish/Scene/battle_dale.ccbi", music="boss2", npc_fight_ability=POWER[step], ex_award_id=0)
    stages.append(fields | more)
    return id


MARKERS = {ORDINARY: "stage_fight", ELITE: "stage_elite", BOSS: "stage_boss", STORY: "stage_story", HIDDEN: "stage_hidden",
           CHEST: "stage_chest"}


def cast(enemies, boss, number, last):
    """Who fights: more and stronger ones towards the end of a map, the master of the chapter at its end."""
    count = 3 if number < 2 else 4 if number < 4 else 5
    crowd = enemies[:-1]
    wave = [crowd[(number * 2 + i) % (3 + number % 4)] for i in range(count)]
    if not boss:
        return [wave]
    wave = [crowd[i % len(crowd)] for i in range(5)]
    master = enemies[-1] if last else crowd[-1]
    return [wave, [crowd[0], crowd[1], master, crowd[2], crowd[3]]]


def spoils(chapter, step):
    """A soul that fits the chapter, something useful, and now and then a piece of equipment."""
    found = [id for id, quality in heroes.QUALITY.items() if chapter + 1 <= quality <= chapter + 2]
    useful = [4445001, 4431001, 4446001, 4441001, 4442001, 4410001, 4447001, 4448001, 4449001, 4411001, 4412001, 4413001]
    first = [spoil(SOUL, found[step % len(found)], 2), spoil(ITEM, useful[step % len(useful)], 1 + chapter)]
    if step % 3 == 0:
        first.append(spoil(EQUIP, things.equip_id(step // 3 % 4, chapter + 1 + step % 2, step // 12 % 2)))
    elif step % 3 == 1:
        first.append(spoil(PET_SOUL, 1 + step // 3 % len(pets.PETS), 1))
    return first, first[:2]


def chest(id, chapter, step):
    awards.append(dict(id=id, gold=20 + 10 * chapter, silver=SILVER[step] * 5, award_des="All stars of this map!", ex_first=[
        spoil(ITEM, 4445005), spoil(ITEM, 4431002, 2), spoil(EQUIP, things.equip_id(step % 4, chapter + 2, 0))]))
    stages.append(dict(id=id, name="Star Chest", desc="Opens for all stars of the map.", icon_key="enemy_10401", stage_type=CHEST,
                       type_icon_name=MARKERS[CHEST], max_fight_times=1, award_id=id, deplete_id=1, story_id=0,
                       story_id_after_battle=0, ex_award_id=0))
    return id


def map_of(number, name, ids, box, scenery):
    """The chest closes the list of stages, and stands once more at position 10, where its contents are looked up."""
    listed = ids + [box]
    listed += [-1] * (10 - len(listed)) + ([box] if len(listed) < 11 else [])
    frame = picture(COMMON + f"pl{(number - 1) // 12}.plist", f"map_{number}", "200x140", f"scenery {scenery} seed={number}")
    return dict(id=number, name=name, name_on_section=name, form_name=frame, max_star_num=3 * len(ids), stage_num=len(ids) + 1,
                stage_id=listed, story_id=0, background_id=f"map_{len(ids)}_{scenery.replace(' ', '_')}")


def campaign():
    maps, sections, step = [], [], 0
    elite = []
    for chapter, (chapter_name, level, enemies, scenery, its_maps) in enumerate(CHAPTERS):
        first = len(maps)
        dressing = dict(backgrd_id=f"publish/Scene/battle_{chapter_name.lower()}.ccbi", deplete_id=chapter + 1)
        for slot, (name, its_stages) in enumerate(its_maps):
            number, ids = len(maps) + 1, []
            for i, (stage_name, told) in enumerate(its_stages):
                boss = slot % 3 == 2 and i == len(its_stages) - 1
                found, again = spoils(chapter, step)
                ids.append(stage(100 * number + i + 1, stage_name, told, BOSS if boss else ORDINARY, step,
                                 cast(enemies, boss, i, slot == 5), found, again, max_fight_times=10 if boss else -1,
                                 music="boss3" if boss else "boss2", **dressing))
                step += 1
            maps.append(map_of(number, name, ids, chest(100 * number + 50, chapter, step - 1), scenery))
        for half in range(2):  # the same places at night, for those who have seen them by day
            name, its_stages = its_maps[3 * half + 2]
            number, ids = 51 + len(elite), []
            for i, (stage_name, told) in enumerate(its_stages[-3:]):
                strength = min(STAGES_A_RUN - 1, step + 6 * half + 2 * i)
                found, again = spoils(min(chapter + 1, 2), strength)
                ids.append(stage(100 * number + i + 1, f"{stage_name}, by Night", told, ELITE, strength, cast(enemies, True, i, i == 2),
                                 found, again, max_fight_times=3, music="boss3", **dressing))
            elite.append((chapter, map_of(number, f"{name} II", ids, chest(100 * number + 50, chapter, step - 1), "night dusk")))
        sections.append(dict(id=chapter + 1, name=chapter_name, limit_level=level, map_id=list(range(first, len(maps)))))
    for chapter, row in elite:
        slots = sections[chapter]["map_id"]
        slots += [-1] * (9 - len(slots)) + [len(maps)]
        maps.append(row)
    for section in sections:
        section["map_num"] = len(section["map_id"])
    return sections, maps


def winding(count):
    """Places along a map's way, which sways from the bottom to the top."""
    for i in range(count):
        yield 320 + (-110, 60, 160, 10)[i % 4], 190 + i * 560 // (count - 1)


def scenes():
    """The grounds of maps and battles: places to fill, on a painted sky."""
    skies = {scenery for *_, scenery, _ in CHAPTERS} | {"night dusk"}
    for scenery in sorted(skies):
        word = scenery.replace(" ", "_")
        picture("publish/Scene/", f"sky_{word}", "640x960", f"scenery {scenery} seed={word}")
        backdrop = {"class": "Sprite", "position": [320, 480], "displayFrame": f"Scene/sky_{word}.png"}
        for count in (3, 6, 10):
            *spots, gift = winding(count + 1)
            scene(f"publish/Scene/map_{count}_{word}.ccbi", {"class": "Layer", "contentSize": [640, 960], "children": [
                backdrop, node("dianpanel", 0, 0)] + [node(f"point{i}", *spot) for i, spot in enumerate(spots, 1)]
                + [node("pointgift", *gift)]})
        for name, *_, chapter_scenery, _ in CHAPTERS:
            if chapter_scenery == scenery:
                scene(f"publish/Scene/battle_{name.lower()}.ccbi",
                      {"class": "Layer", "contentSize": [640, 960], "children": [backdrop]})


def markers():
    sheet = "publish/Home/UI/stages.plist"
    for kind, name in MARKERS.items():
        symbol, colour = {ORDINARY: ("sword", "blue"), ELITE: ("weather-night", "plum"), BOSS: ("crown", "red"), STORY: (
            "book-open-variant", "jade"), HIDDEN: ("eye", "slate"), CHEST: ("archive", "gold")}[kind]
        icon = picture(sheet, name, "80x80", f"medal {colour} symbol={symbol}")
        done, idle, bounce = {"scale": [[0, 1]]}, {"scale": [[0, 1], [0.6, 1.08], [1.2, 1]]}, {"scale": [[0, 1], [0.3, 1.2], [0.6, 1]]}
        timelines = {"finished": {"tracks": {"icon": done}}, "Default Timeline": {"next": "Default Timeline", "tracks": {"icon": idle}}}
        body = {"class": "Sprite", "name": "icon", "displayFrame": f"{sheet.removeprefix('publish/')}#{icon}.png"}
        lights = []
        if kind == CHEST:
            glow = picture(sheet, "stage_glow", "128x128", "glow gold")
            lights = [{"class": "Sprite", "name": f"gifteff{i}", "scale": 1 + i / 2, "opacity": 160, "visible": False,
                       "displayFrame": f"{sheet.removeprefix('publish/')}#{glow}.png"} for i in range(2)]
            timelines |= {"open": {"next": "open", "tracks": {"icon": bounce}}, "close": {"tracks": {"icon": done}}}
        scene(f"publish/Home/UI/{name}.ccbi", {"class": "Node", "children": lights + [body]}, timelines=timelines)


def make():
    # Dresses the first fight of a new account; the treasure bowl starts on it too.
    stage(89, "The Night the Lamps Went Out", "Everybody who could hold a light came.", ORDINARY, 0,
          [[10006, 10008, 10010, 10009, 10007], [10001, 10003, 10005, 10004, 10002]], [], icon_key="enemy_10401",
          backgrd_id="publish/Scene/battle_peak.ccbi", music="boss3")
    sections, maps = campaign()
    for chapter in range(len(CHAPTERS)):
        depletes.append(dict(id=chapter + 1, first_energy=5 + chapter, energy=5 + chapter))
    scenes()
    markers()
    table("section", "explore.explorelist", sections=sections, maps=maps)


def finish():
    """Once all modes have added theirs."""
    table("stage", "stage.stagelist", stages=stages, depletes=depletes, awards=awards, battles=battles)
