"""What belongs to a player's account: features that open at a level, wards, titles and the album."""
import heroes
import things
from chapters import CHAPTERS
from growth import *
from ids import *
from output import *

# Name, player level that opens the feature, symbol. At most three features may open at the same level, because the
# level-up screen has room for three.
FEATURES = {
    kProfileFeature: ("Profile", 1, "account"),
    kRoomForFourFeature: ("Room for Four", 5, "grid"),
    kAdventureFeature: ("Adventure", 7, "compass"),
    kCampaignFeature: ("Campaign", 1, "map"),
    kFriendsFeature: ("Friends", 5, "account-multiple"),
    kStoreFeature: ("Store", 1, "store"),
    kMailFeature: ("Mail", 3, "email"),
    kCardDrawFeature: ("Draw", 1, "cards"),
    kBagFeature: ("Bag", 1, "briefcase"),
    kChatFeature: ("Chat", 1, "forum"),
    kSettingsFeature: ("Settings", 1, "settings"),
    kNoticeBoardFeature: ("Notices", 1, "bulletin-board"),
    kHelpFeature: ("Help", 1, "help"),
    kRankingFeature: ("Rankings", 9, "trophy"),
    kWardsFeature: ("Wards", 18, "shield"),
    kComposingFeature: ("Composing", 15, "puzzle"),
    kSweepFeature: ("Sweep", 6, "broom"),
    kGiftCodeFeature: ("Gift Code", 1, "key"),
    kTitlesFeature: ("Titles", 8, "certificate"),
    kRefiningFeature: ("Refining", 26, "diamond"),
    kStrengtheningFeature: ("Strengthening", 6, "wrench"),
    kGuideBookFeature: ("Guide Book", 1, "book-open"),
    kAlbumFeature: ("Card Album", 11, "book-multiple"),
    kSummoningFeature: ("Souls", 3, "ghost"),
    kPracticeFeature: ("Practice", 4, "dumbbell"),
    kGeneralsFeature: ("Generals", 1, "account-multiple"),
    kAddedFatesFeature: ("Added Fates", 24, "ribbon"),
    kTrainingFeature: ("Training", 12, "run"),
    kTeachingFeature: ("Teaching", 2, "school"),
    kAssistantsGearFeature: ("Assistants' Gear", 27, "tshirt-crew"),
    kSkillUpgradeFeature: ("Skill Practice", 14, "flash"),
    kArenaFeature: ("Duelling Ring", 10, "sword"),
    kTowerFeature: ("Lamp Tower", 7, "stairs"),
    kHoneyFeature: ("Honey Brewing", 9, "hexagon"),
    kAssistantsFeature: ("Assistants", 16, "account-plus"),
    kFormationsFeature: ("Formations", 1, "grid"),
    kFourthFormationFeature: ("Fourth Formation", 12, "grid"),
    kRoomForFiveFeature: ("Room for Five", 8, "grid"),
    kFifthFormationFeature: ("Fifth Formation", 16, "grid"),
    kSeventhFormationFeature: ("Seventh Formation", 24, "grid"),
    kEighthFormationFeature: ("Eighth Formation", 30, "grid"),
    kNinthFormationFeature: ("Ninth Formation", 40, "grid"),
    kMysticShopFeature: ("Mystic Shop", 12, "store"),
    kLineUpFeature: ("Line-up", 1, "view-module"),
    kWorldMapFeature: ("World Map", 9, "heart"),
    kMeltingFeature: ("Melting", 17, "fire"),
    kEarthVeinsFeature: ("Earth Veins", 17, "terrain"),
    kSixthFormationFeature: ("Sixth Formation", 20, "grid"),
    kFormationMapsFeature: ("Formation Maps", 1, "grid"),
    kRobberyFeature: ("Robbery", 13, "incognito"),
    kJointAttackFeature: ("Joint Attacks", 8, "account-multiple"),
    kFasterFightsFeature: ("Faster Fights", 3, "fast-forward"),
    kInnateSkillFeature: ("Own Skills", 1, "flash"),
    kTrialCaveFeature: ("Trial Cave", 21, "flashlight"),
    kEliteMapsFeature: ("Elite Maps", 20, "weather-night"),
    kDivinationFeature: ("Fortune Sticks", 19, "star"),
    kDailyMissionsFeature: ("Errands", 6, "calendar-check"),
    kRechargeFeature: ("Recharge", 1, "coin"),
    kTreasureBowlFeature: ("Treasure Bowl", 25, "bowl"),
    kTalismanFeature: ("Lucky Charm", 15, "leaf"),
    kLeagueFeature: ("League", 7, "flag"),
    kComposingButtonFeature: ("Composing", 15, "puzzle"),
    kPetsFeature: ("Pets", 10, "paw"),
    kWanderingFeature: ("Wandering Road", 29, "walk"),
    kWorldBossFeature: ("World Bosses", 33, "ghost"),
}
# Until these features open, they have no button, and the game doesn't mention them.
SURPRISES = {kTitlesFeature, kAlbumFeature, kAddedFatesFeature, kTrainingFeature, kJointAttackFeature}
# The adventure button and the league button become available at the same level. While they're locked, a single text
# names both.
PROMISED_TOGETHER = {kAdventureFeature: "Adventure and leagues"}
# These features have no screen of their own. The level-up screen mentions them, but has no button for them.
WITHOUT_SCREEN = {kStoreFeature, kSettingsFeature, kHelpFeature, kSweepFeature, kGiftCodeFeature, kGuideBookFeature,
                  kJointAttackFeature, kFasterFightsFeature, kInnateSkillFeature, kEliteMapsFeature}
# The level-up screen doesn't announce these features, because each is only a second button for another feature.
SECOND_BUTTONS = {kComposingButtonFeature}
# Features that the level-up screen suggests when nothing new opens. It shows three at a time.
WORTH_A_VISIT = [kCampaignFeature, kPracticeFeature, kCardDrawFeature, kStrengtheningFeature, kArenaFeature,
                 kTrainingFeature, kSkillUpgradeFeature, kTowerFeature, kPetsFeature, kWardsFeature, kWorldMapFeature,
                 kRefiningFeature]
CLOSED, OPEN, SUGGESTED, UNTOLD, ONLY_TOLD = range(5)

LAST_MAP = 5  # the position of a chapter's last map

TITLES_TO_EARN = [  # name, how to earn it, 1 for a special title, attributes that it raises, symbol
    ("Newcomer", (kStartOfJourney, 0), 0, {HEALTH: 50}, "walk"),
    ("Lamplighter", (kMapWon, 0), 0, {ATTACK: 10}, "candle"),
    ("Dale Walker", (kMapWon, LAST_MAP), 0, {ATTACK: 20, HEALTH: 100}, "weather-sunny"),
    ("Dry Feet", (kMapWon, 10 + LAST_MAP), 0, {DEFENCE: 30, SPIRIT: 20}, "water"),
    ("Voice of the Valley", (kMapWon, 20 + LAST_MAP), 0, {ATTACK: 60, SPIRIT: 60}, "music-note"),
    ("Collector", (kGeneralsOwned, 20), 0, {SPIRIT: 25}, "cards"),
    ("Goose Friend", (kMapWon, 2), 0, {SPEED: 5}, "duck"),
    ("Everybody's Friend", (kLuckBorrowed, 0), 0, {HEALTH: 300}, "heart"),
    ("Duellist", (kPlaceInRing, 20), 1, {ATTACK: 30}, "sword"),
    ("Champion", (kPlaceInRing, 1), 1, {ATTACK: 80, SPEED: 10}, "trophy"),
    ("Patron", (kVipLevel, 5), 1, {HEALTH: 500}, "crown"),
    ("Festival Guest", (kFestivalGift, 0), 1, {SPIRIT: 15}, "rocket"),
]

WARDS = [  # One for each attribute.
    ("Hearth Ward", "Warms the bones.", 18, "heart"),
    ("Ember Ward", "Keeps an edge keen.", 18, "fire"),
    ("Stone Ward", "Doesn't budge.", 20, "terrain"),
    ("Moon Ward", "Clears the head.", 22, "weather-night"),
    ("Feather Ward", "Takes a load off your feet.", 24, "leaf"),
]
WARD_LEVELS = 40

ALBUM = {  # By the client's id of the series: its name, and the ids of the cards in it.
    100: ("Legends and Masters", {id for id in heroes.NAMES if heroes.series(heroes.QUALITY[id]) == 100}),
    101: ("Good Neighbours", {id for id in heroes.NAMES if heroes.series(heroes.QUALITY[id]) == 101}),
    102: ("The First Camp", {id for id in heroes.NAMES if heroes.series(heroes.QUALITY[id]) == 102}),
    300: ("Heirlooms", {piece[0] for piece in things.each_piece() if piece[2] >= 4}),
    301: ("Good Honest Gear", {piece[0] for piece in things.each_piece() if piece[2] == 3}),
}


def opens(feature):
    """Returns the player level that opens a feature. Other tables use this function instead of repeating the level."""
    return FEATURES[feature][1]


def promise(name, level):
    """Returns the text on a locked feature, such as "Wards open at level 18." Names that end in an s count as
    plurals."""
    return f"{name} {'open' if name.endswith('s') else 'opens'} at level {level}."


def news(level):
    """Returns the features that the level-up screen announces, in the order in which it shows them."""
    return [id for id in FEATURES if opens(id) == level and id not in SECOND_BUTTONS]


def features():
    for id, (name, level, symbol) in FEATURES.items():
        yield dict(fun_type=id, icon=picture(COMMON, f"feature_{id}", "96x96", f"tile blue symbol={symbol}"), name=name,
                   type=int(id not in SURPRISES), tips=promise(PROMISED_TOGETHER.get(id, name), level))


def feature_states(level):
    known = [id for id in WORTH_A_VISIT if opens(id) < level]
    suggested = {known[(3 * level + i) % len(known)] for i in range(3)} if known else ()

    def state(id):
        if level < opens(id):
            return CLOSED
        if id in suggested:
            return SUGGESTED
        if id in WITHOUT_SCREEN:
            return ONLY_TOLD
        return UNTOLD if id in SECOND_BUTTONS else OPEN

    return [state(id) for id in range(len(FEATURES))]


def album():
    rewards, series = [], []
    for order, (id, (name, cards)) in enumerate(ALBUM.items()):
        steps = [max(1, len(cards) // 3), max(2, len(cards) * 2 // 3), len(cards)]
        for i, needed in enumerate(steps):
            kind, what, number = [(1, 4445005, 1), (1, 4430012, 1 + order // 2),
                                  (0, (84, 13, 20, 95, 121)[order], 20)][i]
            rewards.append(
                dict(id=10 * id + i, next_collect_target=10 * id + i + 1 if i < 2 else -1, num_cards_required=needed,
                     award_type=kind, award_id=what, award_num=number))
        series.append(
            dict(series_id=id, series_name=name, background=f"kapaipu_bg0{1 + id % 100}",
                 chronicle_flag=1 if id % 100 == 0 else 2,
                 series_index=1 + id % 100, first_collect_target=10 * id, enable=1))
    table(
        "card_gallery", "card_gallery.cardgallerylist", series=series, collectawards=rewards, categories=[
            dict(category_id=i, category_name=name) for i, name in enumerate(("Heroes", "Neighbours", "Gear"), 1)
        ])


def how_to_earn(what, number):
    if what == kMapWon:
        chapter, place = divmod(number, 10)
        title, _, _, maps = CHAPTERS[chapter]
        _, name, _, stages = maps[place]
        return f"Finish [{f'the {title}' if place == LAST_MAP else name}](1:3,{chapter},{place},{len(stages) - 1})."
    return {
        kStartOfJourney: "Start your journey.",
        kGeneralsOwned: f"Own {number} generals.",
        kLuckBorrowed: "Borrow a friend's luck with a fortune stick.",
        kPlaceInRing: f"Be {f'among the first {number}' if number > 1 else 'first'} in [the ring](1:1,31).",
        kVipLevel: f"Support the Lamplighters' Guild up to VIP {number}.",
        kFestivalGift: "Claim a gift from the Festival of Lights.",
    }[what]


def titles():
    for id, (name, (what, number), special, raises, symbol) in enumerate(TITLES_TO_EARN, 1):
        (first, worth), (second, more) = (list(raises.items()) + [(-1, 0)])[:2]
        brief = dict(timeouttype=2, timeoutvalue="10080") if what == kFestivalGift else dict(
            timeouttype=0, timeoutvalue="")
        colour = ("red", "plum")[id % 2] if special else ("blue", "jade", "legend")[id % 3]
        yield dict(id=id, name=name, getdesc=rich(how_to_earn(what, number)), quality=min(5, 1 + id // 2),
                   mutexid=what, level=number, type=special,
                   rewardtype1=first, rewardvalue1=worth, rewardtype2=second, rewardvalue2=more,
                   iconid=picture(TITLE_ICONS, f"title_{id}", "96x96", f"medal {colour} gold symbol={symbol}"), **brief)


def wards():
    sheet = COMMON + "common_n07.plist"
    rows, levels = [], []
    spirit, silver = curve(10, 5000, WARD_LEVELS), curve(500, 200000, WARD_LEVELS)
    for id, (name, told, level, symbol) in enumerate(WARDS):
        rows.append(
            dict(id=id, name=name, desc=told, enhance_type=0, attr_id=id, unlock_level=level,
                 icon_id=picture(sheet, f"ward_{id}", "96x96", f"medal jade symbol={symbol}"),
                 name_id=picture(sheet, f"ward_{id}_name", "160x44", f'words cream ink font=26 left=yes "{name}"')))
        levels += [
            dict(id=id, level=i, required_level=level + i // 2, yuanqi=spirit[i - 1], silver=silver[i - 1],
                 val=i * (40 if id == HEALTH else 5)) for i in range(1, WARD_LEVELS + 1)
        ]
    return rows, levels


def melting(rating):
    """Returns what generals of this rating are melted to. It's never less than the player would get from the souls for
    a second copy of the general."""
    souls = heroes.SOULS_TO_SUMMON[(rating + 1) // 2] // 2
    embers, crystals = 2 * rating, max(1, rating // 2)
    return dict(gclass=rating, general2yuanqi=max(10, souls) * embers, soul2yuanqi=embers,
                general2crystal=max(4 * rating, souls * crystals), soul2crystal=crystals)


def make():
    table("button", "button.buttonlist", buttonbasicinfoes=features(),
          buttonarr=[dict(level=level, buttons=feature_states(level)) for level in range(1, TOP_LEVEL + 1)])
    album()
    table("title_new", "title.titlelist", titles=titles())
    rows, levels = wards()
    table("userinfo", "user_zqcard.userinfo", enchantments=rows, enchantmentlevels=levels,
          artifice=map(melting, range(1, 11)))
