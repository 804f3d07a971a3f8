"""The road that all new players are guided along: it follows the first map. The client knows which step belongs to which
screen."""
import lands
from growth import rich
from output import *

# Where the buttons are that the guide points at: middle, in the 640 x 960 frame, y up.
FIGHT, NEWEST_MAP, CARD = (320, 196), (300, 684), (330, 447)
GENERALS = (140, 280)  # the home screen's inn
FORMATION, CAMPAIGN, DRAW = (164, 64), (268, 64), (580, 64)  # on the button bar
ARRANGE, OWN_SKILL, EQUIP_BEST = (546, 920), (554, 600), (92, 176)  # on the formation's screen
SECOND_MAP, AUTO, SAVE = (320, 293), (320, 160), (520, 160)  # on that of its maps
PRACTISE, LEAVE_PRACTICE = (470, 160), (602, 890)  # on the screen of practice
FIRST_ROW, CHANGE = (543, 702), (422, 96)  # the buttons of the generals' list, and of a general's own screen
FREE_DRAW = (474, 191)  # in the store
MIDDLE = (320, 480)
*STAGES, CHEST = lands.way(1, 10)  # of the first map
LOW, HIGH = 1, 3  # places of the bubble
REACH = 80  # around the middle; generous, so that nobody gets stuck
NARROW = 44  # where other buttons are near


def say(text, bubble=HIGH):
    """A touch anywhere leads on."""
    return dict(tip_text=rich(text), jumpy_ptr=False, rectangle=(1, 959, 639, 1), dialog_pos=bubble)


def press(where, text="", reach=REACH):
    x, y = where
    return dict(tip_text=rich(text) if text else "", jumpy_ptr=True, jumpy_ptr_x=x, jumpy_ptr_y=y,
                image_name="guide_hole", image_x=x, image_y=y, jumpy_ptr_name="guide_pointer",
                rectangle=(x - reach, y + reach, x + reach, y - reach),
                dialog_pos=LOW if y > 400 else HIGH)  # Tobin keeps out of the way


def look(text="", where=MIDDLE):
    """The player does something on a screen of many places: all of it stays open."""
    return press(where, text, 960)


def fight(stage, text, *before):
    return [*before, press(STAGES[stage], text), press(FIGHT)]


GUIDES = {
    1: [
        say("There you are! Now then: I cook, you light lamps. Deal?"),
        say("..."),
        press(STAGES[0], "That's the first lamp. Go on, touch it."),
        press(FIGHT, "They're small. They're soft. Off with you!")
    ],
    2: fight(1, "Turnips. I only wanted three for the soup.",
             say("One lamp is lit. Look, they can see it from the mill!")),
    3: fight(2, "Somebody steals the left socks."),
    4: fight(3, "Careful, the gate leans back."),
    5: [
        press(FORMATION, "We've found things on the road. Let's see who they fit.", 50),
        press(EQUIP_BEST, "Is that for me? Let me try it on.", NARROW),
        press(CAMPAIGN, "It pinches, but I feel stronger already.", 50),
        press(NEWEST_MAP, "Back to the road.")
    ],
    6: fight(4, "Dust shouldn't hop."),
    7: fight(5, "They want my recipe! Nobody gets my recipe!"),
    8: fight(6, "Follow the smell of candles."),
    9: [
        press((320, 260), "You've grown! Now for the others."),
        press(GENERALS, "Everybody is in here."),
        press(FIRST_ROW, "This one first.", NARROW),
        press(PRACTISE, "Practice makes strong.", NARROW),
        press(PRACTISE, "Once more, with feeling.", NARROW),
        press(LEAVE_PRACTICE, "See? That's worth a second helping.", NARROW)
    ],
    10: [say("Stronger legs, longer lane."),
         press(STAGES[7], "Count those haystacks."),
         press(FIGHT)],
    11: fight(8, "The crows don't like the light."),
    12: fight(9, "Beyond that post it's been dark for years."),
    13: [press(CHEST, "The whole lane is lit! And somebody has left us a thank-you.")],
    14: [press(DRAW, "Somebody has heard of you, and is on the way."),
         press(FREE_DRAW, "Draw a card! This one is free.", NARROW)],
    15: [
        say("Welcome! There's soup.", LOW),
        press(FORMATION, "A doctor! She should walk with us.", 50),
        press(CARD, "Poppy has bread in the oven anyway."),
        press(CHANGE, "Let somebody else take her place.", NARROW),
        press(FIRST_ROW, "There's Odette.", NARROW),
        press(CAMPAIGN, "That'll do nicely. Off we go!", 50)
    ],
    16: [
        press(NEWEST_MAP, "The next map is Mill Hill."),
        press(lands.way(2, 6)[0], "Gus has lost his cat. Or the other way round."),
        press(FIGHT)
    ],
}


def rows(guides):
    for guide, steps in guides.items():
        for number, step in enumerate(steps, 1):
            left, top, right, bottom = step.pop("rectangle")
            yield dict(guide_id=guide, step=number, penetrate_click_area=True, penetrate_top_left_x=left,
                       penetrate_top_left_y=top, penetrate_bottom_right_x=right, penetrate_bottom_right_y=bottom,
                       delay=0, guide_style=1, **step)
