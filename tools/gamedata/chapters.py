"""The campaign's contents: chapters, their maps, and the stages on the way.

A map has a name (also written from top to bottom, so it's short), a place, its sky (see battlefields.py), and up to ten
stages. A stage with a third value is a boss: the enemy that it names. The client moves on to the next chapter from the
sixth map, once its boss is beaten. The opening guide walks through ten stages on the very first map.
"""

DALE = [
    ("Lane", "Lamp Lane", "sky", [
        ("The First Lamp", "It went out at supper time. Something small and soft sat next to it."),
        ("Turnip Patch", "The turnips have opinions, and little fists."),
        ("Washing Day", "All the left socks are gone. All of them."),
        ("The Leaning Gate", "Somebody is leaning on it from the other side."),
        ("Dust in the Barn", "It hops. Dust shouldn't hop."),
        ("Tobin's Soup", "They're after the recipe. Over my dead ladle!"),
        ("Two Candles Left", "And a rat who's very fond of candles."),
        ("Haystack Hollow", "Count the haystacks. Now count them again."),
        ("Crows at Noon", "They wear black, and don't say for whom."),
        ("End of the Lane", "Beyond this post nobody has lit a lamp for years."),
    ]),
    ("Mill", "Mill Hill", "sky", [
        ("Broken Sail", "The mill turns without wind. Gus isn't happy."),
        ("White Footprints", "Flour, going uphill, on three feet."),
        ("Sack Race", "The sacks are winning."),
        ("Grindstone", "Keep your sleeves out of it."),
        ("The Miller's Cat", "Missing since Tuesday. Armed."),
        ("Top of the Hill", "You can see every dark window from here."),
    ]),
    ("Pond", "Goosewater", "sky", [
        ("Wet Boots", "The shallow end isn't."),
        ("Angry Geese", "They were angry before you came. Nettle swears."),
        ("Stepping Stones", "One of them steps back."),
        ("Frog Choir", "Somebody has stolen the bass."),
        ("Lost Rowboat", "It rows itself, and badly."),
        ("The Scarecrow's Bath", "Old Tatters is in there, and he's shy.", 10107),
    ]),
    ("Market", "Market Day", "dusk", [
        ("Short Change", "The coins are made of felt."),
        ("Apple Cart", "Don't upset it. Too late."),
        ("Hat Stall", "Every hat has somebody under it."),
        ("The Silent Auction", "Nobody bids. Nobody can."),
        ("Pie Thieves", "Follow the crumbs."),
        ("Closing Time", "The bell has lost its clapper."),
    ]),
    ("Orchard", "Old Orchard", "dusk", [
        ("Windfall", "Apples fall up here."),
        ("Ladder Trouble", "It has one rung too many."),
        ("Wasps", "Mostly wasps. That's bad enough."),
        ("The Hollow Tree", "Somebody is snoring in it, without a sound."),
        ("Cider Cellar", "Careful, it's strong. So are they."),
        ("Last Harvest", "The crows have brought their widow."),
    ]),
    ("Field", "Tatters' Field", "dusk", [
        ("Crooked Furrows", "Someone ploughed this with his feet."),
        ("Straw Men", "One, two, three. There were two."),
        ("The Coat Rack", "He keeps the coats of everyone he frightened."),
        ("Crow Parliament", "The motion is carried. So are you, nearly."),
        ("Burning Straw", "Bring water. And Ember. In that order."),
        ("Old Tatters", "He guarded this field for a hundred years. Then someone took away his voice.", 10107),
    ]),
]

FENS = [
    ("Bridge", "Reedwater", "mist", [
        ("Soft Ground", "Softer than you'd like."),
        ("Bog Pups", "They only want to play. With your leg."),
        ("The Rope Ferry", "Marlow says: sit."),
        ("Reed Pipes", "Lovely music. Don't follow it."),
        ("Eel Traps", "The eels have set them."),
        ("Under the Bridge", "Pearl knows the password. It's 'blub'."),
    ]),
    ("Lights", "False Lights", "night", [
        ("A Light Ahead", "Oh good, a light."),
        ("Another Light", "Oh."),
        ("Twelve Lights", "They're dancing. We're sinking."),
        ("Lamp Oil", "Ember has an idea. Everybody, down!"),
        ("The Honest One", "One of them really wants to help. It gets in the way."),
        ("Dark Again", "And now with frogs."),
    ]),
    ("Tower", "Heron Tower", "mist", [
        ("One Leg", "He stands on it. He fights on it."),
        ("Fish Tax", "One in three, says the heron."),
        ("Long Stairs", "They were built for long legs."),
        ("The Nest", "Don't sit on that."),
        ("Duel at Dawn", "He bows first. It's a trap, but a polite one."),
        ("Sir Stilt", "He has sworn to let nobody pass. He's sorry about it.", 10204),
    ]),
    ("Fair", "Sunken Fair", "night", [
        ("Carousel", "The horses have gills."),
        ("Hook a Duck", "The duck hooks back."),
        ("Hall of Mirrors", "That one isn't you."),
        ("Candy Floss", "It's moss."),
        ("The Last Ride", "Keep your arms inside. Count them after."),
        ("Lights Out", "Somebody pulled the plug on joy."),
    ]),
    ("Mudland", "Mud Kingdom", "mist", [
        ("Knee Deep", "It gets deeper."),
        ("Mud Guards", "Yes, that's what they are called."),
        ("The Bull", "Red flag? Brown flag. Everything is brown."),
        ("Bath Time", "Tilly has brought soap. They flee."),
        ("Throne of Clay", "Still wet. Don't lean."),
        ("King for a Day", "The crown fits whoever stays clean."),
    ]),
    ("Manor", "Mire Manor", "night", [
        ("The Garden Path", "You're being led up it."),
        ("Wet Wallpaper", "The roses drip."),
        ("Tea with Eels", "One lump or two thousand volts?"),
        ("The Drowned Library", "Silas wept. Then he started drying."),
        ("The Ballroom", "Everybody dances. Nobody hears the band."),
        ("Lady Mire", "She only wanted it to be quiet for one evening. "
         "It has been one evening for sixty years.", 10207),
    ]),
]

PEAK = [
    ("Snow", "Snowline", "sky", [
        ("First Flakes", "Catch one. It bites."),
        ("Snow Hares", "White on white. Look for the teeth."),
        ("Cold Camp", "Tobin has burnt his second-best spoon for warmth."),
        ("The Rope Bridge", "It hums in the wind. Something hums along."),
        ("Blue Ice", "There's a lamp frozen in it, still lit."),
        ("Tree Line", "From here on only the brave grow."),
    ]),
    ("Echo", "Echo Pass", "mist", [
        ("Hello?", "... ello? ... lo? ... Get lost!"),
        ("Bats", "They steal the ends of words. Watch ou"),
        ("Falling Rocks", "They were pushed."),
        ("The Yodeller", "He has been waiting forty years for an answer."),
        ("Narrow Ledge", "Breathe in."),
        ("Silence", "You shout, and nothing comes back."),
    ]),
    ("Stair", "Monks' Stair", "dusk", [
        ("Step One", "Of nine thousand."),
        ("Stone Monks", "They've sworn not to move. They lied."),
        ("Prayer Wheels", "One of them squeaks. Good."),
        ("The Vow", "Say nothing. Hit gently."),
        ("Tea House", "The tea has been cooling since the last war."),
        ("The Abbot", "He opens one eye. The mountain shakes.", 10303),
    ]),
    ("Pasture", "Storm Pasture", "night", [
        ("Goat Track", "For goats."),
        ("Thunder Udder", "Don't milk her. Garrick, no!"),
        ("Lightning Rod", "Hold this, says Bertie."),
        ("Cheese Cave", "Aged ten years, and angry."),
        ("Hail", "The size of goose eggs. Some are goose eggs."),
        ("The Herd", "Juno plays. They charge in time."),
    ]),
    ("Gate", "Felt Gate", "night", [
        ("Soft Walls", "You can't even hear yourself be afraid."),
        ("The Guards", "They march in slippers."),
        ("Lost and Found", "Here are the songs. In jars."),
        ("Linnet's Jar", "She opened it, and everybody cried."),
        ("The Last Lamp", "Aster lit it, and didn't say a word."),
        ("Doorbell", "It has to work. It has to."),
    ]),
    ("Hall", "Hush Hall", "night", [
        ("The Long Carpet", "It swallows your steps, and then your boots."),
        ("Portraits", "All with a finger on the lips."),
        ("The Music Room", "Every string is tied up."),
        ("Grumble's Basket", "Empty. There's a biscuit in it."),
        ("Captain Felt", "He asks you to keep it down."),
        ("Duke Hush", "Once, somebody laughed at a boy who sang. Go on. Ask him to sing again.", 10307),
    ]),
]

# For each chapter: its name, the player level that opens it, its enemies from the weakest to the strongest, and its
# maps.
CHAPTERS = [
    ("Dale", 1, range(10101, 10107), DALE),
    ("Fens", 15, range(10201, 10207), FENS),
    ("Peak", 27, range(10301, 10307), PEAK),
]

# For each chapter, a hidden stage. It appears at the end of the chapter's last map by night.
HIDDEN_STAGES = [
    ("Behind the Scarecrow", "There's a little door in his back. Somebody has left the light on."),
    ("The Dry Room", "The only one in the Fens. It's very well guarded."),
    ("Under the Carpet", "So this is where all the noise was swept."),
]

# For some maps, the number of the story in bundle/stories/campaign.txt that is played at the first visit.
MAP_STORIES = {1: 101, 7: 102, 13: 103}
# For each stage, the ids of three stories: before the fight, at the start of the fight's last wave, and after the
# fight. 0 means that there is no story.
STAGE_STORIES = {
    "Turnip Patch": (0, 0, 200), "The Scarecrow's Bath": (201, 202, 203), "Old Tatters": (211, 0, 212),
    "Lady Mire": (221, 0, 222), "Duke Hush": (231, 232, 233)
}
STORY_STAGES = {"The Silent Auction": 241}  # this stage is a story without a fight
# For each stage whose description mentions an enemy, that enemy's id. The enemy stands in the middle of the row, and is
# shown on the stage's picture.
TOLD_OF = {
    "The First Lamp": 10103, "Turnip Patch": 10101, "Dust in the Barn": 10103, "Haystack Hollow": 10104,
    "Crows at Noon": 10106, "White Footprints": 10103, "Sack Race": 10104, "The Miller's Cat": 10108,
    "Angry Geese": 10109, "Stepping Stones": 10112, "Frog Choir": 10110, "Hat Stall": 10007, "Closing Time": 10008,
    "Wasps": 10111, "Last Harvest": 10106, "Straw Men": 10007, "The Coat Rack": 10007, "Crow Parliament": 10106,
    "Burning Straw": 10104, "Behind the Scarecrow": 10007, "Reed Pipes": 10202, "Eel Traps": 10206,
    "Under the Bridge": 10206, "Another Light": 10203, "Twelve Lights": 10203, "The Honest One": 10203,
    "Dark Again": 10110, "One Leg": 10204, "Fish Tax": 10204, "The Nest": 10204, "Duel at Dawn": 10204,
    "Carousel": 10206, "Hook a Duck": 10208, "Lights Out": 10008, "Mud Guards": 10205, "The Bull": 10205,
    "Bath Time": 10201, "Tea with Eels": 10206, "The Dry Room": 10204, "First Flakes": 10304, "Blue Ice": 10304,
    "Hello?": 10302, "Bats": 10302, "Falling Rocks": 10303, "Stone Monks": 10303, "Goat Track": 10305,
    "Thunder Udder": 10305, "Hail": 10109, "The Herd": 10305, "The Guards": 10306, "Portraits": 10004,
    "Captain Felt": 10001, "Under the Carpet": 10302
}
