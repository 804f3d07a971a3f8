"""The guides that explain a single feature, when it opens or when the player first visits its screen. They lead the
player to the feature, but don't make the player spend anything, except for strengthening a piece of equipment once. The
client decides on which screen a step appears."""
from guide import *
from ids import *
from player import news, opens


def sized(holder, width, height):
    """Returns a box around the middle of a holder, for holders that have no size of their own."""
    x, y = holder.middle()
    return Box(x - width / 2, y - height / 2, width, height, holder.file)


HOME = place("Home/UI/zjm_ui_down", "button_zhuye")
ADVENTURE = place("Home/UI/zjm_ui_down", "button_youli")
# An icon on the home screen. The position is only an example, because the home screen moves the highlight to the
# icon's real position.
HOME_ICON = sized(place("Home/Scene/Home_01", "gift1"), 80, 80)

# The formation and its maps
ARRANGE = place("Common/UI/bz_szkp_zx", "arraybtn")
OWN_SKILL = place("Common/UI/bz_szkp", "skill1btn").under(PAGE)
ASSISTANT = place("Common/UI/bz_szkp", "yuanhurenbtn").under(PAGE)
MAPS = place("Common/UI/bz_zx", "arraymapPage")
SECOND_MAP, THIRD_MAP = (place("Common/UI/bz_mapcell", "mapCellBtn").around(
    place("Common/UI/bz_mappage", f"mapnode{number}").under(MAPS)) for number in (2, 3))

# The window of a general and its pages
FATES = place("Common/UI/yeqian_small02", "action_btn").around(place("Common/UI/xiangqing_huoban", "xianyuan_tab"))
GENERAL_PAGE = place("Common/UI/xiangqing_huoban", "prop_detail_node").moved(-310, -360)

STRENGTHEN = place("Common/UI/btn_small", "action_btn").around(
    # The top row of the bag's list of equipment.
    place("Common/UI/liebiao_bg_dj", "general_list").top_row(140).moved(531, 101))


def new_feature(feature):
    """Points at the feature's button on the level-up screen, where all features that open at this level are in a
    row."""
    step = 165
    row = news(opens(feature))
    return NEW_FEATURE.moved(step * (row.index(feature) - (len(row) - 1) / 2), 0)


def hub(file, member):
    """Returns the box of a member on the panel of an adventure or an activity. The panel is centred."""
    panel_height = 712
    middle = place("ui/youli/yl_view", "yl_view_middle")
    return place(file, member).moved(0, (middle.height - panel_height) / 2).under(middle)


def holding(holder, button="anniu"):
    """Returns the box of a button that the code places into this holder."""
    return place(f"Common/UI/{button}", "button").around(holder)


def show(shown, text):
    """Highlights something and explains it. A touch anywhere continues."""
    return press(shown, text) | dict(jumpy_ptr=False, rectangle=(1, 959, 639, 1))


def first_visit():
    house = place("Scene/wordmap_house03", "scenebtn").under(place("Scene/wordmap", "place1").moved(960, 400))
    gifts = place("story/scene/gift_table", "giftlist")
    return [
        press(new_feature(kWorldMapFeature), "The whole valley, drawn on one napkin. Shall we go and see people?"),
        press(place("Home/Scene/Home_01", "btn_qingyuan"), "Visits start over there."),
        press(house, "The Kettle! Best soup in the valley. I'm told."),
        press(place("Scene/love_icon", "btnicon").moved(120, 213), "Somebody's in. Go on, knock!"),
        press(place("story/scene/emotion_main", "gift"), "Nobody should turn up empty-handed. I'm just saying."),
        show(gifts.top_row(116), "Everybody has favourites, and good friends fight better. You choose!")
    ]


# The box around all pieces of a skill. The pieces form a ring, and the first one is at the top.
PIECES = sized(hub("Common/UI/ld_hecheng", "mixtable"), 460, 460)

LATER_GUIDES = {
    kRoomForFourGuide: [
        press(new_feature(kRoomForFourFeature), "You know a new formation, with one more seat."),
        press(ARRANGE, "There's room for a fourth now. Let's rearrange."),
        press(SECOND_MAP, "This one. Two pull, two push."),
        press(place("Common/UI/bz_zx", "auto"), "I'll work out who's best where."),
        press(place("Common/UI/bz_zx", "arraymap_yes"), "Save it."),
        say("Drag the heads about if you know better. Back to the road!") | dict(delay=POWER_FLASHES)
    ],
    kAlbumGuide: [
        press(new_feature(kAlbumFeature), "Somebody has drawn everyone who ever ate with us."),
        press(GENERALS, "The album lies in here."),
        press(place("Common/UI/liebiao_bg", "compareBtn"), "Up there, under the soup stain."),
        press(place("Common/UI/kapaipu_bg", "serieslist").top_row(150), "Let's have a look at the first series."),
        say("Everybody who joins you fills a place. Fill enough, and you get a present.")
    ],
    kHisFirstVisitGuide: first_visit(),
    kHerFirstVisitGuide: first_visit(),
    kStrengtheningGuide: [
        press(new_feature(kStrengtheningFeature), "A hammer! Old things can be better things."),
        press(STRENGTHEN, "Let's see what's under the dents."),
        press(holding(place("Common/UI/zhuangbei_qianghua", "node_qianghua")),
             "Silver in, strength out. It stays with the piece, whoever wears it.")
    ],
    kWardsGuide: [
        say("Wards! A bowl of soup feeds one. A ward feeds the whole formation."),
        show(place("Common/UI/jj_bg", "tablelist").top_row(176), "They burn embers. You get those by melting.")
    ],
    kMeltingGuide: [
        show(place("Common/UI/jj_bg02", "lefttable"), "Souls that you'll never need melt into embers, for the wards."),
        show(place("Common/UI/jj_bg02", "righttable"),
             "Generals melt, too. It doesn't hurt, but it's for good. Look twice!")
    ],
    kRoomForFiveGuide: [
        press(new_feature(kRoomForFiveFeature), "Five can fight from now on! An empty seat helps nobody."),
        press(ARRANGE, "There's room for a fifth. Let's rearrange."),
        press(THIRD_MAP, "The Goose Flight seats five. Take it, tap Auto, and save. Later ones are a swipe away.")
    ],
    kTeachingGuide: [
        say("One of you teaches, one learns. Like soup: you pour it over."),
        show(sized(place("Common/UI/huoban_chuangong_first", "node_head"), 219, 317),
             "So choose a teacher who won't fight any more. He starts over at level one.")
    ],
    kRobberyGuide: [
        press(new_feature(kRobberyFeature), "Psst. Skills can be torn to pieces. And pieces can be ... found."),
        press(ADVENTURE, "Not so loud. Over there."),
        show(PIECES, "One of each piece makes the skill."),
        press(place("Common/UI/ld_icon02", "btn").moved(*PIECES.middle()).moved(0, 168), "Take this one."),
        say("Haven't got it? Ask who has. Then ask again, with a club.", 1)
    ],
    kSkillUpgradeGuide: [
        say("A skill grows on what other skills leave behind."),
        show(place("Common/UI/jinengyanxi", "button_auto"),
             "This picks what you can spare. Have a look before you upgrade!")
    ],
    kComposingGuide: [say("It works! Any five fragments of one quality make something new.")],
    kJealousyGuide: [say("Ouch. Word gets around, you know. A present usually clears the air.")],
    kDatingGuide: [
        say("You two get on so well. Why not ask for a date?"),
        press(place("story/scene/emotion_main", "date"),
              "Agree on a place. When you're expected, a heart hangs over it on the map.")
    ],
    kRefiningGuide: [
        say("Now we're cooking! Refining takes a piece to its next grade."),
        show(place("Common/UI/zhuangbei_lianqi", "itempage"), "Feed the forge with materials until the bar is full.")
    ],
    kTowerGuide: [
        press(new_feature(kTowerFeature), "There's a lamp burning on top of that tower. Nobody knows who lights it."),
        show(hub("ui/youli/yl_vmk_view", "button"), "Each floor is another riddle, and some have teeth."),
        show(hub("ui/youli/yl_vmk_view", "btn_exchange"),
             "Bring back the tickets lying about up there. You can swap them here.")
    ],
    kMysticShopGuide: [
        press(new_feature(kMysticShopFeature), "Do you smell that? Cinnamon, and no questions asked."),
        show(place("Common/UI/yiyushangren", "pageview"),
             "Today this, tomorrow that. Whatever you want, you can have it once."),
        show(holding(place("Common/UI/yiyushangren", "btn2")), "New wares come by themselves. Or if you insist.")
    ],
    kWayToAssistantsGearGuide: [
        press(new_feature(kAssistantsGearFeature), "Our assistants look a bit plain, don't they?")
    ],
    kAssistantsGearGuide: [
        show(place("Common/UI/bz_yuanhu", "yuanhu_quickEquipBtn"),
             "An assistant can wear things, too, and from level 10 lends a share.")
    ],
    kTrainingGuide: [
        say("Practice makes strong. Training makes ... different."),
        say("It may turn out better or worse, and you may keep it or not. No hard feelings.")
    ],
    kArenaGuide: [
        press(new_feature(kArenaFeature), "A ring, and people around it shouting numbers. Let's go!"),
        show(sized(hub("ui/youli/yl_pj_view", "yl_pj_view_rank_item_1"), 290, 206),
             "Beat somebody ranked above you, and you take their place."),
        show(holding(hub("ui/youli/yl_pj_view", "yl_pj_view_button_1"), "btn_short"),
             "Prestige buys things in here. And your rank pays every day.")
    ],
    kAddedFatesGuide: [
        press(new_feature(kAddedFatesFeature), "Some people are meant for each other. Others need a little help."),
        press(GENERALS, "Let's find somebody."),
        press(place("Common/UI/liebiao_wujiang_list", "head_btn").under(GENERAL_ROW),
              "Here's a face that could use a friend."),
        press(FATES, "These are all the fates that the stars have tied."),
        press(place("Common/UI/xiangqing_xianyuan", "fujiaBtn").under(GENERAL_PAGE),
              "But who asks the stars? Tie another."),
        say("Choose anybody, or anything. With them along, our friend hits harder.")
    ],
    kAssistantsGuide: [
        press(new_feature(kAssistantsFeature), "Five can fight. But who says the others have to sit about?"),
        press(FORMATION, "Come, I'll show you."),
        press(ASSISTANT, "There's a place beside each of them, for an assistant.")
    ],
    kJointAttackGuide: [
        press(new_feature(kSixthFormationFeature), "One more way to stand. And five can strike as one!"),
        press(ARRANGE, "Come and see who you'd call."),
        show(place("Common/UI/bz_zx", "lianxieBtn"),
             "The element that most of you share decides it. Hold its badge to read more.")
    ],
    kEarthVeinsGuide: [
        press(new_feature(kEarthVeinsFeature), "Down there the earth has veins of silver. And they hum."),
        show(hub("ui/youli/yl_shdm", "button"), "Deeper is richer. Deeper is also bigger.")
    ],
    kLevelGiftsGuide: [
        say("Ten levels! You've outgrown the small ladle."),
        press(HOME_ICON, "I've been keeping something for you."),
        press(sized(place("Common/UI/gift_main", "gift_view_list").moved(-75, 0), 150, 128),
              "Every level has its gift."),
        show(place("Common/UI/gift_main", "thetable").top_row(187),
             "Take what's yours. And come back when you've grown.")
    ],
    kSummoningGuide: [
        press(HOME, "You've gathered all that's left of somebody. Let's go home and see who it is."),
        press(GENERALS, "There's a light in the back room."),
        press(place("Common/UI/yeqian", "yeqian_btn").around(place("Common/UI/liebiao_bg", "second_tab").moved(80, 36)),
              "Here. Call the name, and they come.")
    ],
    kTrialCaveGuide: [
        press(new_feature(kTrialCaveFeature), "That cave is where heroes go to feel small."),
        show(hub("ui/youli/yl_tmv", "button"), "Whoever comes out again has learned a lot. Take those who need it.")
    ],
    kDivinationGuide: [
        press(new_feature(kDivinationFeature), "A seer has come to town. Let's hear what she has to say."),
        press(HOME_ICON, "Her stall is among the Events, up there."),
        show(hub("ui/youli/yaoqian", "btn_tip"), "Shake the tube, or tap it, until a stick falls out.")
    ],
    kInnateSkillGuide: [press(OWN_SKILL, "A general's own skill can grow, too.")]
}


def make():
    table("guide", "guide.guidelist", guideinfos=rows(GUIDES | LATER_GUIDES))
