"""Makes the game's tables, with their pictures and scene files: make.py FOLDER

Design (names, lines, prices) is at the top of each module; what follows from it is derived below.
"""
import sys

import origins  # before the others, because it records their lines
import battle
import battlefields
import dailies
import feature_guides
import fighters
import figures
import friends
import heroes
import journey
import league
import outings
import output
import pastimes
import pets
import player
import skills
import things
import trade

for part in (skills, fighters, things, heroes, pets, battle, battlefields, figures, journey, friends, trade, pastimes,
             dailies, outings, league, player, feature_guides):
    part.make()
journey.finish()
output.write(sys.argv[1])
