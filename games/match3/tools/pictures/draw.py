"""Writes all pictures of the game into its content folder, and where things stand on the map: python3 draw.py"""
import boosters
import cakes
import effects
import items
import pieces
import scenery
import wheel

for part in (pieces, items, boosters, cakes, scenery, wheel, effects):
    part.draw()
