"""Affection: the places where generals live, what they like, and what they say to a friend."""
import heroes
import journey
import lands
import things
from growth import *
from output import *

# For each place: its name, the campaign map that opens it, the generals who live there, and the text while the place is
# closed.
PLACES = [
    ("The Kettle", 1, [85, 10], "Barnaby opens when the first map is behind you."),
    ("Guild Hall", 2, [125, 12], "The lamplighters meet here. Light Mill Hill first."),
    ("Bridge End", 7, [121, 11], "The river is too high. Come back from Reedwater."),
    ("Kite Hill", 4, [95, 14], "You need a reason to climb it. Try Market Day."),
    ("Old Wood", 5, [84, 16, 17], "The wood lets in those who know the orchard."),
    ("Stormtop", 13, [103, 13, 15], "Not without a coat. Light the Snowline first."),
]

# For each place: the words below its name, the symbol on its house, and the background of its screen. The house itself
# looks like the house at the end of the campaign map that opens the place.
SIGHTS = [
    ("Stew and gossip", "coffee", "room #E8BC84 #7A4B2E #FFD98A seed=1"),
    ("Ladders and wicks", "lightbulb", "room #8FA7B8 #5A4034 #FFD98A seed=2"),
    ("Sunsets by boat", "anchor", "scenery blue pink seed=14"),
    ("Hold on to your hat", "weather-windy", "scenery sky cream seed=15"),
    ("The path moves", "pine-tree", "scenery #3C6B5A #D9E3A8 seed=16"),
    ("Bring an umbrella", "flash", "scenery night thunder seed=17"),
]

# For each general: two favourite gifts; three answers to an invitation to a date, which mean yes, no and "not now";
# greetings for a stranger, a friend and a close friend; the thanks for a favourite gift.
HEARTS = {
    125: ((6, 12), "There's a lamp I've never shown anybody.", "I have the whole west side to light tonight.",
          "Later. The dusk doesn't wait.", "Mind the ladder.", "You walk like somebody who knows the way.",
          "I leave one lamp burning for you. Every night.", "I used to own one of these. How did you know?"),
    85: ((3, 1), "I'll close early. I've never closed early.", "The stew needs me.",
         "Full house! Come when the chairs are up.", "What'll it be?", "Your usual? You have a usual now.",
         "This house has one more key. Guess whose.", "Oh! That goes on the good shelf."),
    95: ((2, 9), "Hold on tight. No, tighter.", "I've forty letters and one sky.", "Wind's turning. Catch me later!",
         "Sign here, please.", "I take the long way round, if it leads past you.",
         "I wrote you a letter. I didn't dare to deliver it.", "For me? Nobody ever sends ME anything!"),
    121: ((5, 9), "Take off your shoes. All of them.", "The tide says no.", "I'm a bit under water just now.", "Blub.",
          "The river has your eyes today. Don't worry, it gives them back.",
          "When I hold my breath, I think of you. That's why it takes so long.",
          "It's lovely! May I sink it? Only a little?"),
    103: ((5, 11), "I'll bring the drum. You bring the silence after.", "Rehearsal. And then more rehearsal.",
          "Not now, I'm on the three.", "You're standing on my beat.",
          "You hum while walking. It's in five. I like it.", "I wrote a rest into the march. It's you.",
          "Listen to that! Again! AGAIN!"),
    84: ((6, 4), "Wear something quiet.", "The deer are restless.", "Shh.", "You step on twigs.",
         "You stepped on fewer twigs today.", "I carved your name into nothing. The trees know it anyway.",
         "You noticed what I was missing. Nobody notices."),
    11: ((4, 3), "An evening off? I'll have to look up what one does.", "Measles in three villages.",
         "Unless you're bleeding: later.", "Where does it hurt?",
         "You look well. I'm allowed to say that, I'm a doctor.", "My own heart? A little fast. It's you, I checked.",
         "Prescribed by whom? ... Oh. Thank you."),
    12: ((3, 4), "I'll wash. Twice.", "The iron's hot.", "Hot. Later.", "Hm.", "Hm. Sit.",
         "I talk more when you're here. Did you count? Eleven words.", "Hm! ... Hm."),
    13: ((9, 7), "Wear something that may burn.", "The fuse is already lit, sorry!", "Three, two ... not now!",
         "Don't breathe near that.", "You only flinched once. We're getting somewhere.",
         "The heart-shaped ones are hard. I've practised for weeks.", "Ooh! Does it explode? No? We'll fix that."),
    14: ((5, 8), "I know a hill that echoes kindly.", "I've lost a verse. I must go after it.",
         "My voice is resting. So am I.", "La?", "You always stop to listen. Most people only drop a coin.",
         "All my songs end on the same note lately. It's your name.", "I'm going to need a new rhyme for 'grateful'."),
    15: ((6, 2), "The forecast is terrible. Perfect!", "There's a big one over the lake, I have to run!",
         "Did you feel that? Sorry, what?", "You're not wearing metal, are you?",
         "My hair stands up when you come in. That's usually lightning.",
         "I've stopped running towards storms. I walk. You're slower than me.",
         "Ha! It's almost as good as being struck!"),
    16: ((2, 3), "Bring gloves. And an open mind.", "The mandrakes are teething.", "Can't you see that I'm repotting?",
         "Wipe your feet.", "You may smell that one. Only that one.",
         "There's a flower that opens once in ten years. I saved you a chair.",
         "Picked by hand, and the roots left in. Good."),
    17: ((8, 6), "There's a reading room with only two chairs.", "Stocktaking.",
         "I'm on the last page. Nobody speaks on the last page.", "Shh.", "You may borrow five instead of three.",
         "I've read about this. The books got it wrong. It's warmer.", "A first edition! Have you read it? Shall we?"),
    10: ((1, 3), "A night without pots? I'll give it a try.", "The bread won't watch itself.", "Mind the ladle! Later!",
         "Hungry?", "I always cook for one more. That's you.",
         "The salt story? I never went out for salt. I went out to find somebody to cook for.",
         "Somebody else made this! Do you know how long it's been?"),
}
# What the legendary generals say to a very close friend, if the player is a woman and if the player is a man.
ENDEARMENTS = {
    125: ("My lady of the last lamp. Mind the step.", "My lord of the last lamp. Mind the step."),
    85: ("There's the lady of the house! Well. One day.", "There's the man of the house! Well, the other one."),
    95: ("Special delivery for the girl with the nice laugh.", "Special delivery for the boy with the nice laugh."),
    121: ("I told the river about you. It said: keep her.", "I told the river about you. It said: keep him."),
    103: ("Here she comes, right on the one.", "Here he comes, right on the one."),
    84: ("The deer asked who she is. I said: mine.", "The deer asked who he is. I said: mine."),
}
CLOSE = 6  # the lowest affection level at which a general uses these endearments
# The chats of each general. A second one is available from the affection level SECOND_CHAT on.
CHATS = {
    125: [501, 521], 85: [502, 522], 95: [503, 523], 121: [504, 524], 103: [505, 525], 84: [506, 526], 10: [531],
    11: [532], 12: [533], 13: [534], 14: [535], 15: [536], 16: [537], 17: [538]
}
SECOND_CHAT = 5
POLITE = ["How kind. Thank you.", "Oh, you shouldn't have.", "I'll find a place for it.", "That's thoughtful of you."]

LEVELS = 10  # the number of affection levels, which begin at 0
SCORES = [0] + curve(40, 4000, LEVELS - 1)
LEGENDS = [id for id in HEARTS if heroes.QUALITY[id] == 5]
# The client has these three games, each with one general. For each general: the text before the game, the text after
# it, the score at which the player wins, and the id of the story that is then played.
GAMES = {
    95: ("Fly with me! Mind the clouds, they bite.", "Not bad for somebody with feet.", 60, 511),
    121: ("Help me blow one as big as the moon!", "The river laughed. I heard it.", 60, 512),
    84: ("Be still. Breathe out. Now.", "You see more than you did this morning.", 50, 513),
}
DATES = 5001  # the id of the first date's stage; each place has one such stage
JEALOUS = 520  # the id of the story in which a jealous general doesn't open the door


def affection(id):
    (first, second), yes, no, busy, *_ = HEARTS[id]
    week = [first, second, 1, 2, 3, 4, 5]
    days = {}
    for day, gift in zip(("mon", "tue", "wed", "thu", "fri", "sat", "sun"), week):
        days |= {f"{day}toolid": gift, f"{day}admire": 10}
    return dict(generaladmireid=id, sex=heroes.SEXES[id], emotiontype=1 if id in LEGENDS else 0,
                chatstoryid=f"{SECOND_CHAT - 1}-{id}-{id}|{LEVELS}-{1000 + id}-{1000 + id}", datesuc=yes, datefail=no,
                datefailchat=busy, datejealous=JEALOUS, direction=0, xpos=220, ypos=530, **days)


def opinions(id):
    """Yields what a general thinks of each gift."""
    favourites, *_, thanks = HEARTS[id]
    for gift in range(1, len(things.GIFTS_FOR_FRIENDS) + 1):
        loved = gift in favourites
        _, _, silver, gold, _ = things.GIFTS_FOR_FRIENDS[gift - 1]
        points = (silver // 100 or gold) * (2 if loved else 1)
        polite = POLITE[(id + gift) % len(POLITE)]
        yield dict(general_id=id, gift_id=gift, attitude=2 if loved else 1, admire=points, fav=thanks,
                   fav_oneday=f"And today of all days! {thanks if loved else polite}", normal=polite)


def chats(id):
    """Yields the general's chats before the level SECOND_CHAT, and from that level on."""
    yield dict(chatstoryid=id, chatstorylist=str(CHATS[id][0]))
    yield dict(chatstoryid=1000 + id, chatstorylist="|".join(map(str, CHATS[id])))


def small_talk(id):
    *_, stranger, friend, close, _ = HEARTS[id]
    for level in range(LEVELS):
        said = [stranger, friend, close][max(0, level // 3 - 1):level // 3 + 1]
        for sex, dear in enumerate(ENDEARMENTS.get(id, ()) if level >= CLOSE else ()):
            yield dict(generaladmireid=id, sex=sex, admirelevel=level, generaldefaultchat=[*said, dear])
        yield dict(generaladmireid=id, sex=-1, admirelevel=level, generaldefaultchat=said)


def level_row(level, score):

    def icon(kind, look):
        """Returns the icon for a level of affection. The screens write the level on it."""
        return picture("publish/Common/map/map01.plist", f"admire_{kind}", "48x48", look)

    band, locket = things.BREAK_GIFTS
    return dict(admirelevel=level, admirevalue=score, normalicon=icon("friend", "medal jade"),
                hetericon=icon("love", "symbol #F0608A symbol=heart scale=1.15"),
                homoicon=icon("bond", "symbol #B070E0 symbol=heart scale=1.15"), homobreaklevelid=band, heterbreaklevelid=locket)


def bonuses():
    """Yields what the player wins when the affection of all generals together reaches certain sums. The last sum is the
    highest possible one. It wins nothing, and only marks the end of the progress bar."""
    sums = curve(100, 30000, 12)
    for level, needed in enumerate(sums, 1):
        date, chat = int(level % 4 == 0), int(level % 5 == 0)
        won = ["attack +10", "max energy +5"] + ["one more date a day"] * date + ["one more chat a day"] * chat
        yield dict(admireadditionlevel=level, admiresum=needed, attack=10, energy=5, askdatecountadd=date,
                   chatcountadd=chat, tips=sentence(", ".join(won)))
    yield dict(admireadditionlevel=len(sums) + 1, admiresum=SCORES[-1] * len(HEARTS))


def invitations():
    """Yields where generals can be asked for a date: at home and at two other places, one of which some of them like
    less."""
    for id in HEARTS:
        home = next(place for place, row in enumerate(PLACES) if id in row[2])
        for distance, feeling in enumerate((1, 0, -1 if id % 3 == 0 else 0)):
            place = (home + distance) % len(PLACES)
            asked = {
                1: "A date? I was hoping you'd ask.", 0: "A date? Why not?", -1: "A date? If I must."
            }[feeling]
            yield dict(senarioid=place, generaladmireid=id, admirelevel=1 + 2 * distance, datefeeling=feeling,
                       dateasklist=[asked])


def place_row(id, name, map_id, residents, closed):
    sheet = "publish/Common/map/map01.plist"
    words, sign, within = SIGHTS[id]
    house, roof, *_ = list(lands.LANDS.values())[map_id - 1]
    return dict(id=id, name=name, mapid=map_id, generalid=residents, tips=closed,
                backgrdname=picture("publish/Scene/", f"place_{id}", "720x1136", within),
                scenarioicon=picture(sheet, f"place_{id}", "204x192", f"house {roof} kind={house} symbol={sign}"),
                backgrdnamedes=picture(sheet, f"place_{id}_name", "200x30", f'words cream night "{words}"'))


def drop(name, colour, symbol):
    """Writes the scene file of something that the player can pick up. It shines and moves up and down. The client puts
    a button on the node "btn"."""
    folder = "publish/story/drop/"
    glow = sprite(folder, picture(folder, "drop_glow", "128x128", "glow gold"), 40, 40)
    thing = sprite(folder, picture(folder, name, "64x64", f"medal {colour} symbol={symbol}"), 40, 40, name="thing")
    bobbing = {"tracks": {"thing": {"position": [[0, [40, 40]], [0.7, [40, 48]], [1.4, [40, 40]]]}}, "next": "bob"}
    scene(f"{folder}{name}.ccbi", layer(80, 80, glow, thing, node("btn", 0, 0, contentSize=[80, 80], anchorPoint=[0, 0])), autoPlay="bob",
          timelines={"bob": bobbing})
    return name


def drops():
    spots = [(16, 42), (36, 52), (40, 40), (22, 60), (10, 52), (42, 66), (28, 46), (26, 72)]  # percent of the screen
    looks = drop("drop_coin", "gold", "coin"), drop("drop_gift", "pink", "gift")
    table("drop_list", "drop.droplist",
          droplistinfos=[dict(dropid=i, x_pos=x, y_pos=y, partres=looks[i % 2]) for i, (x, y) in enumerate(spots)],
          frienddroplistinfos=[dict(dropid=i, x_pos=100 - x, y_pos=y) for i, (x, y) in enumerate(spots)])


def make():
    table("scenarioInfo", "scenario.scenariolist", scenarioinfos=[place_row(i, *row) for i, row in enumerate(PLACES)])
    table(
        "general_admire", "generalAdmire.generalAdmirelist", generaladmireinfos=[affection(id) for id in HEARTS],
        generaladmirelevels=[level_row(*row) for row in enumerate(SCORES)], generaladditionadditions=bonuses(),
        gifts=things.gifts(), general_gifts=[row for id in HEARTS for row in opinions(id)], emotionbasics=[
            dict(askdatelevel=1, dateenergycost=5, admiremaxcur=SCORES[-1], askdatecountlimit=5, chatbasecountlimit=10,
                 shopbasecountlimit=10)
        ], general_games=[
            dict(generalid=id, desbeforegame=before, desaftergame=after, maxgamescore=highest, maxgamestoryid=story)
            for id, (before, after, highest, story) in GAMES.items()
        ])
    table("chat_story", "chat.chatlist", chatstoryinfos=[row for id in CHATS for row in chats(id)],
          generaldefaultchatinfos=[row for id in HEARTS for row in small_talk(id)])
    for place, (name, *_) in enumerate(PLACES):
        journey.stage(DATES + place, name, "An evening for two.", journey.HIDDEN, 10 * place, [[10103, 10101, 10102]], [])
    table("date", "date.datelist", dateaskinfos=invitations(),
          datestageinfos=[dict(datestageid=DATES + place, storyid=401 + place) for place in range(len(PLACES))])
    drops()
