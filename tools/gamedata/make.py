"""Generates most of the game's tables, with their pictures and scene files: make.py FOLDER

Each module begins with what a designer decides, such as names, texts and prices. The functions below compute the
rest."""
import sys

import origins  # must come first, because it records in which lines the values of the other modules are written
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
