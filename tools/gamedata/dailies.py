"""The stages of the earth veins, the trial cave and the treasure bowl. The server decides which one a player fights."""
import battlefields
import journey
from growth import *

# For each of these three adventures, the id of the first stage. The table of energy costs uses the same ids.
VEINS, CAVE, BOWL = 7101, 7201, 7301
ENERGY = {VEINS: 10, CAVE: 10, BOWL: 5}

# For each difficulty: the enemies' power as shown to the player, the enemies, and the silver that the player wins. The
# global table in bundle/ must contain the same powers.
EARTH_VEINS = [
    (2500, [10101, 10303, 10103], 10000),
    (7000, [10105, 10205, 10303, 10101], 25000),
    (16000, [10105, 10303, 10205, 10303, 10105], 50000),
    (36000, [10205, 10303, 10406, 10303, 10205], 100000),
]
# For each difficulty: the enemies' power as shown to the player, the enemies, the experience that generals gain, and
# the id of a book that the player wins.
TRIAL_CAVE = [
    (3000, [10302, 10006, 10302], 1000, 4445001),
    (8000, [10302, 10203, 10006, 10302], 2500, 4445002),
    (18000, [10302, 10203, 10402, 10304, 10302], 5000, 4445002),
    (40000, [10302, 10304, 10307, 10203, 10302], 10000, 4445003),
]


def add(mode, number, name, ground, power, enemies, spoils=(), **riches):
    strength = sum(step < power for step in journey.POWER)
    journey.stage(mode + number, name, "Open every day.", journey.ORDINARY, strength, [enemies], spoils, spoils,
                  npc_fight_ability=power, deplete_id=mode,
                  backgrd_id=battlefields.battlefield(*ground, f"daily_{mode}"))
    journey.awards[-1].update(riches)


def make():
    journey.depletes.extend(dict(id=id, first_energy=energy, energy=energy) for id, energy in ENERGY.items())
    for i, (power, enemies, silver) in enumerate(EARTH_VEINS):
        add(VEINS, i, f"Earth Veins {i + 1}", ("meadow", "dusk"), power, enemies, silver=silver)
    for i, (power, enemies, exp, tale) in enumerate(TRIAL_CAVE):
        add(CAVE, i, f"Trial Cave {i + 1}", ("fen", "night"), power, enemies, [journey.spoil(ITEM, tale, 1 + i // 2)],
            general_exp=exp)
    add(BOWL, 0, "Treasure Bowl", ("hall", "dusk"), 2000, [10105, 10401, 10105])
