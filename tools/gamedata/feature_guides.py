"""The guides that explain one feature each, when it opens or when the player first comes to its screen."""
from guide import *

LATER_GUIDES = {
    18: [
        look("You know a new formation."),
        press(ARRANGE, "There's room for a fourth now. Let's rearrange.", NARROW),
        press(SECOND_MAP, "This one. Two pull, two push.", NARROW),
        press(AUTO, "I'll see who stands best where.", NARROW),
        press(SAVE, "Save it.", NARROW),
        say("Drag the heads about if you know better. Back to the road!")
    ],
    24: [look("Here generals melt into spirit. It doesn't hurt.")],
    25: [
        look("You know another formation."),
        press(ARRANGE, "We've grown. Let's line up again.", NARROW),
        press(AUTO, "The best of us, each in the right row.", NARROW),
        press(SAVE, "Save it.", NARROW),
        say("More formations come with your level. Each is good for something.")
    ],
    30: [look("Any five fragments of one quality make something new.")],
    31: [say("Ouch. Word gets around, you know. A present usually clears the sky.")],
    32: [say("You could ask for a date now. Agree on a place, then go there on the world map.")],
    40: [say("An assistant brings a skill along, and lends strength once grown.")],
    41: [look("Training raises what a general was born with.")],
    45: [
        look("Five friends can strike as one."),
        press(ARRANGE, "Come and see whom you'd call.", NARROW),
        say("The element that most of you share decides the joint attack. Hold its badge to read about it.")
    ],
    51: [
        press((320, 260), "A seer has come to town. Let's hear what she has to say."),
        press((330, 730), "Her stall is among the Events, up there.", 110),  # the icon moves with its neighbours
        say("Shake the tube, or tap it, until a stick falls out."),
        say("That's your fortune! You get three a day.")
    ],
    52: [press(OWN_SKILL, "A general's own skill can grow, too.", NARROW)],
}


def make():
    table("guide", "guide.guidelist", guideinfos=rows(GUIDES | LATER_GUIDES))
