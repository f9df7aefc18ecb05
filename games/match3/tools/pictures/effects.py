"""White parts that the game colours, moves and lets fade."""
from kit import *


def glow(name, stops):
    return f'<radialGradient id="{name}" gradientUnits="userSpaceOnUse" cx="0" cy="0" r="64">' + ''.join(f'<stop offset="{o}" stop-color="#FFF" stop-opacity="{a}"/>' for o, a in stops) + '</radialGradient>'


def draw():
    white = lambda shape: paint('#FFFFFF', shape)
    save('effects/chosen-tint', CELL, CELL, '<rect x="-60" y="-60" width="120" height="120" rx="26" fill="none" stroke="#FFF" stroke-width="9"/>')
    save('effects/stripe-tint', 96, 640, '<linearGradient id="a" x2="0" y2="1"><stop stop-color="#FFF" stop-opacity="0"/><stop offset=".5" stop-color="#FFF"/><stop offset="1" stop-color="#FFF" stop-opacity="0"/></linearGradient>'
         '<path fill="url(#a)" fill-opacity=".4" d="M0-320C62-120 62 120 0 320-62 120-62-120 0-320z"/><path fill="url(#a)" d="M0-320C28-120 28 120 0 320-28 120-28-120 0-320z"/>')
    save('effects/ring-tint', 160, 160, '<circle r="70" fill="none" stroke="#FFF" stroke-width="12"/>')
    save('effects/blast-tint', 128, 128, glow('a', ((0, 1), (.45, .75), (1, 0))) + '<circle r="64" fill="url(#a)"/>')
    save('effects/crumb-tint', 28, 28, white('<path stroke-width="6" d="M-7-8L6-9 10 2 3 10-9 6z"/>'))
    save('effects/twinkle-tint', 48, 48, white('<path d="M0-23q3 20 23 23-20 3-23 23-3-20-23-23 20-3 23-23z"/>'))
    for _, _, _, _, kind in PIECES:         # a piece breaks into its own outline
        save(f'effects/{kind}-tint', 32, 32, f'<g transform="scale(.26)">{paint("#FFF", OUTLINES[kind][1])}</g>')
