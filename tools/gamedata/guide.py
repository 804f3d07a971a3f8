"""The guide for all new players, which leads through the first map. The client refers to steps by their numbers. If you
add a step before others, correct the numbers in Classes/ModelManager/GuideRules.h."""
import pathlib
import re
import sys

import lands
import origins
from chapters import DALE
from growth import rich
from ids import *
from output import *
from places import Box, place

RULES = pathlib.Path(__file__).parents[2] / "Classes/ModelManager/GuideRules.h"

# The buttons that the guide points at, by scene file and member. Buttons in a list are those of its top row, because
# the list has only one row when the guide appears.
FIGHT = place("Common/UI/gkxq_xq", "fightbtn")
GENERALS = place("Home/Scene/Home_01", "btn_kapaipu")
FORMATION = place("Home/UI/zjm_ui_down", "button_buzhen")
CAMPAIGN = place("Home/UI/zjm_ui_down", "button_tansuo")
DRAW = place("Home/UI/zjm_ui_down", "button_shop")
FREE_DRAW = place("Common/UI/chouka_bg", "btn_draw_02")
PRACTISE = place("Common/UI/huoban_xiulian_first", "btn_ok")
LEAVE_PRACTICE = place("Common/UI/huoban_xiulian_first", "btn_quit")
NEW_FEATURE = place("Common/UI/shengji_jiangli", "jiangli_btn").under(place("Common/UI/shengji", "node_btns"))

PAGE = place("Common/UI/bz_szkp_zx", "arrayinfo_page")  # a page of the formation's screen
CARD = place("Common/UI/bz_szkp", "generalTouchBtn").under(PAGE)
EQUIP_BEST = place("Common/UI/bz_szkp", "quickEquipBtn").under(PAGE)

GENERAL_ROW = place("Common/UI/liebiao_bg", "general_list").top_row(140)
FIRST_ROW = place("Common/UI/btn_small", "action_btn").around(GENERAL_ROW.moved(526, 70))
CHANGE = place("Common/UI/anniu", "button").around(Box(422, 96))  # the button next to "Teach"

# The newest map. It's the lowest row of the list of maps, which is always at the same place on the screen.
MAP_ROW = place("Common/UI/pve_menu", "sectionlist").moved(0, 44 - 150)
NEWEST_MAP = place("Common/UI/pve_list", "highlightimg").under(MAP_ROW)

# For each screen, the buttons at which guides may point. A scene file stands for all buttons in it. check() uses this
# list to find steps of guides that would be shown on the wrong screen.
SCREENS = {
    "kCampaignMapView": ("Home/UI/texiao_pve_guang", "Home/UI/zjm_ui_down"), "kStageView": ("Common/UI/gkxq_xq", ),
    "kChapterView": ("Common/UI/pve_menu", ), "kHomeView": ("Home/Scene/Home_01", "Home/UI/zjm_ui_down"),
    "kGeneralsView": ("Common/UI/liebiao_bg", ), "kGeneralView": ("Common/UI/anniu", ),
    "kFormationView": ("Common/UI/bz_szkp_zx", "Home/UI/zjm_ui_down"), "kBagView": ("Common/UI/liebiao_bg_dj", ),
    "kAdventureView": ("ui/youli/yl_view", ), "kPracticeView": (LEAVE_PRACTICE, ),
    "kSkillUpgradeView": ("Common/UI/jinengyanxi", ), "kMysticShopView": ("Common/UI/yiyushangren", )
}


def stages(number):
    """Returns the boxes of the stages on one of the first maps, and of the map's chest."""
    *_, its_stages = DALE[number - 1]
    return [place("Home/UI/texiao_pve_guang", "stagebtn").moved(x, y) for x, y in lands.way(number, len(its_stages))]


*STAGES, CHEST = stages(1)

# Milliseconds that a step waits until something has been shown: the growing path to the next stage, the new combat
# power after a change of the generals, and the words of a drawn general.
PATH_GROWS, POWER_FLASHES, CARD_GREETS = 1300, 1300, 3500
# Tobin's speech bubble can appear in three places, which the client numbers 1 to 3. For each number, the height above
# the lower edge of the screen.
BUBBLES = {3: 575, 1: 171, 2: 448}
TALLER = 88  # on tall phones, everything but the bubble and Tobin is moved up by this much


def overlap(a, b):
    """Returns the area that two boxes share, in square points."""
    width = min(a.x + a.width, b.x + b.width) - max(a.x, b.x)
    height = min(a.y + a.height, b.y + b.height) - max(a.y, b.y)
    return max(width, 0) * max(height, 0)


def bubble_beside(shown):
    """Returns the height at which Tobin and his speech bubble hide as little as possible of what he explains."""

    def hidden(place):
        y = BUBBLES[place]
        words, tobin = Box(203, y - 73, 410, 146), Box(8, y - 78, 200, 275)
        return sum(overlap(part, shown.moved(0, rise)) for part in (words, tobin) for rise in (0, TALLER))

    return min(BUBBLES, key=hidden)


def spoken(text):
    return origins.mark(rich(text) if text else "", origins.at_work())


def say(text, bubble=3, after=0):
    """Shows a text. A touch anywhere continues."""
    return dict(tip_text=spoken(text), jumpy_ptr=False, rectangle=(1, 959, 639, 1), dialog_pos=bubble, delay=after)


def press(button, text="", after=0):
    """Points at a button, `after` milliseconds after the previous step. A touch goes to everything in the button's
    box."""
    x, y = button.middle()
    left, bottom, width, height = map(round, button[:4])
    above = bottom + height + 130 < 960  # whether there's room for the pointer above the button
    pointer = y + height // 2 - 36 if above else y - height // 2 + 36
    shown = button.grown(16)
    hole = picture(COMMON, f"guide_hole_{shown.width:g}x{shown.height:g}", f"{shown.width:g}x{shown.height:g}",
                   "spot gold round=28")
    return dict(
        tip_text=spoken(text), jumpy_ptr=True, jumpy_ptr_x=x, jumpy_ptr_y=pointer,
        jumpy_ptr_name="guide_pointer" if above else "guide_pointer_up", image_name=hole, image_x=x, image_y=y,
        rectangle=(left, bottom + height, left + width, bottom), dialog_pos=bubble_beside(shown), delay=after,
        button=button)


def next_fight(stage, text):
    """Leads to the next stage and its fight. The stage's window usually opens by itself after the previous fight, so
    the first step is only for players who were away."""
    return [press(STAGES[stage], "That's the next lamp.", after=PATH_GROWS), press(FIGHT, text)]


GUIDES = {
    kFirstFightGuide: [
        say("There you are! Now then: I cook, you light lamps. Deal?"),
        say("..."),  # shown as a popup with the general who has joined the player
        press(STAGES[0], "That's the first lamp. Go on, touch it."),
        press(FIGHT, "They're small. They're soft. Off with you!")
    ],
    kSecondFightGuide: [
        say("Look, it's lit!"),  # shown while the path to the next stage grows
        press(STAGES[1], "They can see it from the mill! On to the next."),
        press(FIGHT, "Turnips. I only wanted three for the soup.")
    ],
    kThirdFightGuide: next_fight(2, "Somebody's stealing the left socks."),
    kFourthFightGuide: next_fight(3, "Careful, the gate leans back."),
    kDressingGuide: [
        press(FORMATION, "We've found things on the road. Let's see who they fit."),
        press(EQUIP_BEST, "Is that for me? Let me try it on."),
        press(CAMPAIGN, "It pinches, but I feel stronger already.", after=POWER_FLASHES),
        press(NEWEST_MAP, "Back to the road.")
    ],
    kFifthFightGuide: [press(STAGES[4], "Dust shouldn't hop."), press(FIGHT)],
    kSixthFightGuide: next_fight(5, "They want my recipe! Nobody gets my recipe!"),
    kSeventhFightGuide: next_fight(6, "Follow the smell of candles."),
    kPracticeGuide: [
        press(NEW_FEATURE, "You've grown! Now for the others."),
        press(GENERALS, "Everybody is in here."),
        press(FIRST_ROW, "This one first."),
        press(PRACTISE, "Medals and silver in, health out. And he'll get more out of every new level."),
        press(PRACTISE, "Once more! Critical blows are next."),
        press(LEAVE_PRACTICE, "See? Whoever practises can take more, and hits harder.", after=POWER_FLASHES)
    ],
    kEighthFightGuide: [
        say("Stronger legs, longer lane."),
        press(STAGES[7], "Count those haystacks."),
        press(FIGHT)
    ],
    kNinthFightGuide: next_fight(8, "The crows don't like the light."),
    kTenthFightGuide: next_fight(9, "Beyond that post it's been dark for years."),
    kFirstChestGuide: [
        press(CHEST, "The whole lane is lit! And somebody has left us a thank-you.", after=PATH_GROWS)
    ],
    kCardDrawGuide: [
        press(DRAW, "Somebody has heard of you, and is on the way."),
        press(FREE_DRAW, "Draw a card! This one is free.")
    ],
    kNewFighterGuide: [
        say("Welcome! There's soup.", 1, after=CARD_GREETS),
        press(FORMATION, "A doctor! She should walk with us."),
        press(CARD, "Poppy has bread in the oven anyway."),
        press(CHANGE, "Let somebody else take her place."),
        press(FIRST_ROW, "There's Odette."),
        press(CAMPAIGN, "She hits less, but she mends us. Off we go!", after=POWER_FLASHES)
    ],
    kSecondMapGuide: [
        press(NEWEST_MAP, "The next map is Mill Hill."),
        press(stages(2)[0], "Gus has lost his cat. Or the other way round."),
        press(FIGHT)
    ],
}


def check(guides):
    """Checks the numbers in the client's GuideRules.h. If a screen asks for a step, the button that the step points at
    must be on that screen. First steps aren't checked."""
    for table in re.findall(r"Steps\[\] = \{(.*?)\n\};", RULES.read_text(), re.S):
        for guide, view, number in re.findall(r"\{ (k\w+), (?:\w+, \{ )?(k\w+View)[^{}]*(?:\},)? (\d+)[ ,]", table):
            steps = guides.get(globals()[guide], [])[int(number) - 1:]
            button = next((step["button"] for step in steps if "button" in step), None)
            if number != "1" and button and not {button, button.file} & set(SCREENS.get(view, ())):
                sys.exit(f"{steps[0]['tip_text'].origin}: a step was added before this one, or taken away: {view} asks "
                         f"for step {number} of {guide}, and doesn't have its button. {RULES.name} counts the steps: "
                         "give each screen the number that its step has now")


def rows(guides):
    check(guides)
    for guide, steps in guides.items():
        for number, step in enumerate(steps, 1):
            left, top, right, bottom = step.pop("rectangle")
            step.pop("button", None)
            yield dict(guide_id=guide, step=number, penetrate_click_area=True, penetrate_top_left_x=left,
                       penetrate_top_left_y=top, penetrate_bottom_right_x=right, penetrate_bottom_right_y=bottom,
                       guide_style=1, **{"delay": 0} | step)
