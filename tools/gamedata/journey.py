"""The campaign's chapters, maps and stages, with their enemies and rewards. Other modes add their stages to the same
table."""
import battle
import battlefields
import heroes
import lands
import pets
import skills
import things
from chapters import CHAPTERS, HIDDEN_STAGES, MAP_STORIES, STAGE_STORIES, STORY_STAGES, TOLD_OF
from growth import *
from output import *

ORDINARY, ELITE, BOSS, STORY, HIDDEN, CHEST = -1, 0, 1, 2, 3, 4

# The number of fights in the campaign. The curves below have a value for each.
STAGES_A_RUN = sum(len(its_stages) for *_, maps in CHAPTERS for *_, its_stages in maps)
# The enemies are as strong as a player who fills the formation, equips generals, strengthens the equipment and
# practises. Players who do none of that sometimes lose at the end of the first chapter, and can't go on in the second.
POWER = [350 + 75 * step + step**2 for step in range(STAGES_A_RUN)]
SILVER = curve(200, 6000, STAGES_A_RUN)
PLAYER_EXP = curve(35, 2400, STAGES_A_RUN)
# Players reach level 4 with the seventh stage, and level 5 with the eleventh. Level 4 opens practice. Level 5 starts a
# guide of its own, so players mustn't reach it before the first guide has ended.
PLAYER_EXP[:10] = [39] * 7 + [35] * 3
GENERAL_EXP = curve(45, 3200, STAGES_A_RUN)

stages, depletes, awards, battles = [], [], [], []  # the parts of the stage table; every game mode adds rows to them


def spoil(kind, id, num=1):
    return dict(type=kind, id=id, num=num)


def at(values, step):
    """Returns the curve's value for a fight of the campaign, or for the nearest one."""
    return values[max(0, min(step, STAGES_A_RUN - 1))]


def award(id, strength, first, repeat=(), **more):
    """Adds the rewards of a fight. They are the same as for a campaign fight of this strength."""
    awards.append(
        dict(id=id, user_exp=at(PLAYER_EXP, strength), general_exp=at(GENERAL_EXP, strength),
             silver=at(SILVER, strength), five_mul=3, ex_first=list(first), ex_repeat=list(repeat), **more))
    return id


def fight(stage, waves):
    """Adds the waves of enemies. Each wave gets a formation with exactly as many places as it has enemies."""
    fights = []
    for i, wave in enumerate(waves):
        # A boss stands in the front row, because there's no room for its large head at the back.
        led = i > 0 or battle.MASTERS & set(wave)
        formation = {1: 22, 3: 20, 4: 21, 5: 6 if led else 5}[len(wave)]
        fights.append(
            dict(id=stage * 10 + i, array_id=formation,
                 npcs=[dict(npc_id=enemy, npc_pos=index) for enemy, index in zip(wave, battle.PLACES[formation])]))
    battles.append(dict(fights=fights))
    return stage * 10


def stage(id, name, told, kind, strength, waves, spoils, repeat=(), **more):
    """Adds a stage with its fights and rewards. Its picture shows the enemy in the middle of the last wave."""
    fields = dict(id=id, name=name, desc=told, icon_key=f"enemy_{waves[-1][len(waves[-1]) // 2]}", stage_type=kind,
                  max_fight_times=-1, type_icon_name=MARKERS[kind][0], stage_battle_id=fight(id, waves), deplete_id=1,
                  award_id=award(id, strength, spoils, repeat), story_id=0, story_id_after_battle=0,
                  backgrd_id=battlefields.battlefield("meadow", "dusk"), music="boss2",
                  npc_fight_ability=at(POWER, strength), ex_award_id=0)
    stages.append(fields | more)
    return id


# The kinds of stages, with scene file, symbol and colour of their markers on the map.
MARKERS = {
    ORDINARY: ("stage_fight", "sword", "red"), ELITE: ("stage_elite", "weather-night", "plum"),
    BOSS: ("stage_boss", "crown", "legend"), STORY: ("stage_story", "book-open-variant", "jade"),
    HIDDEN: ("stage_hidden", "eye", "blue"), CHEST: ("stage_chest", )
}
FIGHTS_A_DAY = {ORDINARY: -1, ELITE: 3, BOSS: 10, STORY: -1, HIDDEN: -1}
MUSIC = ("boss2", "battle_fens", "battle_peak")  # the music of ordinary fights, by chapter
TAUGHT = [(1, 2), (3, ), (4, )]  # the qualities of the skills that players win in each chapter
APPLE = 4431001  # brings more energy than a fight costs, so players only win it once per stage

# In these stages, the first victory brings special rewards instead of the usual ones: the player's first generals, the
# things that players need to follow the guides, and the bosses' gifts.
FIRST_SPOILS = {
    "Turnip Patch": [spoil(GENERAL, 10), spoil(GENERAL, 20)],
    "Two Candles Left": [spoil(ITEM, 4446001, 10), spoil(SOUL, 10, 2)],
    "The Scarecrow's Bath": [
        spoil(GIFT, 1, 3),
        spoil(SKILL_FRAGMENT, 8 * 16),
        spoil(ITEM, 4446001, 5)
    ],
    "Last Harvest": [spoil(ITEM, 4444001, 1), spoil(EQUIP, things.equip_id(3, 2, 0))],
    "Old Tatters": [spoil(PET, 1), spoil(GIFT, 2, 3), spoil(ITEM, 4446001, 10)],
}


def cast(chapter, crowd, number, told_of, master):
    """Returns the enemies of a stage. They become stronger towards the end of a map, and the first stages have fewer of
    them. A boss comes with a second wave. The enemy from the stage's description stands in the middle.
    With the same total power, fewer enemies hit harder, so from the fourth stage on there are always five."""
    count = 5 if master or chapter or number > 3 else 4 if number > 1 else 3
    wave = [crowd[(number * 2 + i) % (3 + number % 4)] for i in range(count)]
    wave[count // 2] = told_of or wave[count // 2]
    return [wave, [crowd[0], crowd[1], master, crowd[2], crowd[3]]] if master else [wave]


def spoils(chapter, step):
    """Returns the rewards of a stage: a soul of a quality that fits the chapter, something useful, and in turn a piece
    of equipment, a pet's soul or a skill."""
    found = [id for id, quality in heroes.QUALITY.items() if chapter + 1 <= quality <= chapter + 2]
    useful = [
        4445001, APPLE, 4446001, 4441001, 4442001, 4411001, 4447001, 4448001, 4449001, 4412001, 4413001, 4414001
    ]
    first = [spoil(SOUL, found[step % len(found)], 2), spoil(ITEM, useful[step % len(useful)], 1 + chapter)]
    if step % 3 == 0:
        first.append(spoil(EQUIP, things.equip_id(step // 3 % 4, chapter + 1 + step % 2, step // 12 % 2)))
    elif step % 3 == 1:
        first.append(spoil(PET_SOUL, 1 + step // 3 % len(pets.PETS), 1))
    else:
        taught = [id for id, quality, *_ in skills.SKILLS_OF_GENERALS if quality in TAUGHT[chapter]]
        first.append(spoil(SKILL, taught[step // 3 % len(taught)]))
    again = first[:2]
    if again[1]["id"] == APPLE:
        again[1] = spoil(ITEM, useful[0], 1 + chapter)
    if step % 6 == 2:
        again.append(spoil(SKILL_FRAGMENT, 8 * first[2]["id"] + step // 6 % 2))
    elif step % 6 == 4:
        again.append(spoil(GIFT, 1 + step // 6 % 4))
    return first, again


def chest(id, chapter, step):
    awards.append(
        dict(
            id=id, gold=20 + 10 * chapter, silver=5 * at(SILVER, step), award_des="For all stars of this map", ex_first=[
                spoil(ITEM, 4445005),
                spoil(ITEM, 4431002, 2),
                spoil(EQUIP, things.equip_id(step % 4, chapter + 2, 0))
            ]))
    stages.append(
        dict(id=id, name="Star Chest", desc="Opens for all stars of the map.", icon_key="enemy_10401", stage_type=CHEST,
             type_icon_name=MARKERS[CHEST][0], max_fight_times=1, award_id=id, deplete_id=1, story_id=0,
             story_id_after_battle=0, ex_award_id=0))
    return id


def stories(stage):
    """Returns the columns for a stage's stories. A story during the fight is written as two lists, of rounds and of
    stories, with an entry for each wave."""
    before, within, after = STAGE_STORIES.get(stage, (0, 0, STORY_STAGES.get(stage, 0)))
    told = dict(story_id=before, story_id_after_battle=after)
    return told | dict(story_round="-1|0", story_id_during_battle=f"0|{within}") if within else told


def check_rows(its_stages):
    for row in its_stages:
        assert isinstance(row, tuple), f"the stage '{row}' needs a comma and a description"


def add_map(number, chapter, name, place, sky, its_stages, step, night=False, hidden=None):
    """Adds a map with all its stages. `step` is the position of its first stage in the campaign's curves."""
    _, _, crowd, _ = CHAPTERS[chapter]
    check_rows(its_stages)
    ids = []
    for i, (title, told, *master) in enumerate(its_stages + [hidden] * bool(hidden)):
        id = 100 * number + i + 1
        by_day = None if night else title
        kind = STORY if by_day in STORY_STAGES else ELITE if night else BOSS if master else ORDINARY
        if i == len(its_stages):
            kind = HIDDEN
        first, again = spoils(min(chapter + night, 2), step + i)
        first = FIRST_SPOILS.get(by_day, first)
        ids.append(
            stage(id, title + ", by Night" * (kind == ELITE), told, kind, step + i,
                  cast(chapter, crowd, i, TOLD_OF.get(title), master[0] if master else None), first, again,
                  max_fight_times=FIGHTS_A_DAY[kind], deplete_id=chapter + 1,
                  music=MUSIC[chapter] if kind == ORDINARY else "boss3",
                  backgrd_id=battlefields.of_map(chapter, name, sky), **stories(by_day)))

    # The chest is the last stage of the list. It must also be at position 10, where the client looks up its contents.
    box = chest(100 * number + 50, chapter, step)
    assert len(ids) <= 10, f"{name} has {len(ids)} stages, but a map has room for ten"
    listed = ids + [box]
    listed += [-1] * (10 - len(listed)) + [box] * (len(listed) < 11)
    background, strip = lands.land(number, chapter, name.removesuffix(" II"), sky, len(ids))
    return dict(id=number, name=name, name_on_section=place, max_star_num=3 * len(ids), stage_num=len(ids) + 1,
                stage_id=listed, story_id=MAP_STORIES.get(number, 0), background_id=background, form_name=strip)


def campaign():
    maps, sections, step = [], [], 0
    for chapter, (chapter_name, level, _, its_maps) in enumerate(CHAPTERS):
        first = len(maps)
        for slot, (name, place, sky, its_stages) in enumerate(its_maps):
            maps.append(add_map(6 * chapter + slot + 1, chapter, name, place, sky, its_stages, step))
            step += len(its_stages)
        by_night = len(maps)
        # The maps by night, for players who have finished all maps by day.
        for half, (name, place, _, its_stages) in enumerate(its_maps[2::3]):
            maps.append(
                add_map(51 + 2 * chapter + half, chapter, name + " II", place + " by Night", "night",
                        its_stages[-3:], step, night=True, hidden=HIDDEN_STAGES[chapter] if half else None))
        # The client reserves slots 6 to 8 for side maps. The maps by night begin at slot 9.
        slots = [*range(first, by_night), -1, -1, -1, *range(by_night, len(maps))]
        sections.append(dict(id=chapter + 1, name=chapter_name, limit_level=level, map_num=len(slots), map_id=slots))
    return sections, maps


def make():
    # The first fight of a new account uses this stage's background and music. The treasure bowl's screen also uses this
    # stage until the server has sent another one.
    stage(89, "The Night the Lamps Went Out", "Everybody who could hold a light came.", ORDINARY, 0,
          [[10006, 10008, 10010, 10009, 10007], [10001, 10003, 10005, 10004, 10002]], [], icon_key="enemy_10401",
          backgrd_id=battlefields.battlefield("meadow", "night"), music="boss3")
    sections, maps = campaign()
    names = {stage["name"] for stage in stages}
    for name in [*TOLD_OF, *STAGE_STORIES, *STORY_STAGES, *FIRST_SPOILS]:
        assert name in names, f"no stage is named '{name}'"
    for chapter in range(len(CHAPTERS)):
        depletes.append(dict(id=chapter + 1, first_energy=5 + chapter, energy=5 + chapter))
    for kind, marker in MARKERS.items():
        (lands.chest if kind == CHEST else lands.lamp)(*marker)
    table("section", "explore.explorelist", sections=sections, maps=maps)


def finish():
    """Must be called after all modes have added their stages."""
    table("stage", "stage.stagelist", stages=stages, depletes=depletes, awards=awards, battles=battles)
