"""Cakes that grow with the score, cake_<kind>_<stage>, and the pictures of the pop-ups."""
from boosters import piece, small, turning
from items import dots, line
from kit import *
from pieces import rainbow

#        sponge     its lip    cream      its lip    topping
KINDS = [('#F3C98B', '#B3803F', '#FFB3C8', '#D87896', 'cherry'), ('#A9714A', '#6B3F22', '#FFF1DC', '#D6BC98', 'berries'),
         ('#FBE0A6', '#C69A4C', '#9BE3D4', '#54AE9C', 'star'), ('#F7B9C6', '#C4738A', '#FFFFFF', '#C9D0E4', 'heart'),
         ('#F3C98B', '#B3803F', '#8A5733', '#553119', 'nuts'), ('#D9C3F2', '#9A78C4', '#FFE08A', '#CFA136', 'candles')]


def topping(kind):
    if kind == 'cherry':
        return line('#7A4A25', 5, 'M0-66q2-14 14-20') + solid('#D6403F', '#8E1F28', '<circle r="15"/>', 5, y=-58) + dots('#FFF', 3.5, (-5, -64))
    if kind == 'berries':
        return ''.join(solid('#5B6FD6', '#2E3C92', '<circle r="12"/>', 4, x=x, y=y) for x, y in ((-17, -53), (17, -53), (0, -66)))
    if kind == 'star':
        return solid(STAR, STARLIP, '<path stroke-width="8" d="M0-22l7 14 15 2-11 10 3 15-14-7-14 7 3-15-11-10 15-2z"/>', 5, y=-70)
    if kind == 'heart':
        return solid('#EF5C92', '#8F1B4D', '<path stroke-width="8" d="M0 18C-34-6-16-26 0-10 16-26 34-6 0 18z"/>', 5, y=-62)
    if kind == 'nuts':
        return ''.join(solid('#E9BE83', '#A0682E', '<ellipse rx="14" ry="9"/>', 4, x=x, y=y, turn=t) for x, y, t in ((-20, -50, -25), (20, -50, 25), (0, -60, 0)))
    return ''.join(solid(c, mix(c, INK, .4), '<rect x="-5" y="-18" width="10" height="30" rx="5"/>', 3, x=x, y=-58) + paint('#FF8A3D', '<path stroke-width="3" d="M0-10q7 8 0 14-7-6 0-14z"/>', x=x, y=-84)
                   for x, c in ((-26, '#EF5C92'), (0, '#35A6FA'), (26, '#5DBB63')))


def cake(kind, stage):
    sponge, slip, cream, clip, top = KINDS[kind - 1]
    tier = lambda half, y, high: solid(sponge, slip, f'<rect x="{-half}" y="{y}" width="{2 * half}" height="{high}" rx="14"/>', 8)
    part = solid('#FFFFFF', '#B9C4DD', '<path stroke-width="10" d="M-92 84H92Q80 98 60 98H-60Q-80 98-92 84z"/>', 7) + tier(76, 26, 52) + line(mix(cream, sponge, .15), 9, 'M-70 53H70')
    if stage >= 2:
        part += tier(54, -26, 48) + line(mix(cream, sponge, .15), 9, 'M-48 0H48')
    if stage >= 3:
        low = '<path stroke-width="8" d="M-76 30Q-76 22-66 22H66Q76 22 76 30V44a9 9 0 0 1-18 0 8 8 0 0 0-16 0v8a9 9 0 0 1-18 0v-8a8 8 0 0 0-16 0a8 8 0 0 1-16 0 8 8 0 0 0-16 0v10a9 9 0 0 1-18 0V44a8 8 0 0 0-16 0 9 9 0 0 1-18 0z"/>'
        high = '<path stroke-width="8" d="M-54-26Q-54-36-44-36H44Q54-36 54-26V-14a9 9 0 0 1-18 0 8 8 0 0 0-16 0v8a9 9 0 0 1-18 0v-8a8 8 0 0 0-16 0 8 8 0 0 1-16 0a3 3 0 0 0-6 0v4a7 7 0 0 1-14 0z"/>'
        part += solid(cream, clip, low, 5) + solid(cream, clip, high, 5)
    if stage == 4:
        part += f'<g transform="translate(0 9)">{topping(top)}</g>' + dots('#FFF' if cream != '#FFFFFF' else '#EF5C92', 4.5, (-46, 31), (-14, 30), (18, 31), (50, 30), (-26, -26), (26, -26))
    return part


def sunk():
    """The cake of a level that was not finished."""
    return (solid('#FFFFFF', '#B9C4DD', '<path stroke-width="10" d="M-110 74H110Q96 90 74 90H-74Q-96 90-110 74z"/>', 7)
            + solid('#F3C98B', '#B3803F', '<path stroke-width="16" d="M-72 30Q-30 18 0 28T70 22V56H-72z"/>', 8)
            + solid('#FFB3C8', '#D87896', '<path stroke-width="10" d="M-74 24Q-68-16-34-4-14 4 4-8 38-30 62-8 78 6 74 26 70 44 62 30 54 20 44 32 34 48 24 32 14 22 2 34-8 44-18 32-30 22-40 36-50 48-58 32-68 46-74 24z"/>', 6)
            + line('#7A4A25', 5, 'M86 42q12-6 14-18') + solid('#D6403F', '#8E1F28', '<circle r="15"/>', 5, x=84, y=56) + dots('#E0AE6B', 6, (-92, 66), (-82, 56))
            + dots('#FFF', 10, (-22, 14), (20, 12)) + dots(INK, 5.5, (-21, 17), (19, 15)) + line(INK, 5, 'M-10 36Q0 28 10 35'))


def heart():
    shape = '<path stroke-width="14" d="M0 66C-60 28-78-4-70-32-60-64-20-66 0-34 20-66 60-64 70-32 78-4 60 28 0 66z"/>'
    return solid('#F0526B', '#9E2038', shape, 12, y=-8) + line('#FFB9C4', 12, 'M-56-22Q-52-46-32-46')


def coins(stacks):
    part, wide = '', 52
    for i, high in enumerate(stacks):
        x = (i - (len(stacks) - 1) / 2) * wide
        for k in range(high):
            y = 46 - 17 * k
            part += f'<ellipse cx="{num(x)}" cy="{y + 12}" rx="34" ry="15" fill="#C98500"/><path fill="#C98500" d="M{num(x - 34)} {y}h68v12h-68z"/><ellipse cx="{num(x)}" cy="{y}" rx="34" ry="15" fill="#FFD54A"/>'
        part += f'<ellipse cx="{num(x)}" cy="{46 - 17 * (high - 1)}" rx="20" ry="8" fill="none" stroke="#E0A51C" stroke-width="5"/>'
    return part


def chest():
    money = ''.join(solid('#FFD54A', '#C98500', f'<circle r="{r}"/>', 4, x=x, y=y) + f'<circle cx="{x}" cy="{y}" r="{r - 8}" fill="none" stroke="#E0A51C" stroke-width="4"/>'
                    for x, y, r in ((-38, -16, 17), (40, -16, 17), (14, -28, 18), (-14, -24, 19)))
    return (money + solid(LIGHT, DARK, '<path stroke-width="12" d="M-58-4H58V46H-58z"/>', 10) + line('#FFE3EC', 8, 'M-58 12H-20M20 12H58')
            + solid('#FFD54A', '#C98500', '<rect x="-16" y="-8" width="32" height="38" rx="10"/>', 5) + dots('#6B4300', 6, (0, 11)))


def star(x, y, size, turn=0):
    return solid(STAR, STARLIP, '<path stroke-width="6" d="M0-19l5.6 12.3 13.4 1.5-10 9.1 2.8 13.3L0 9.6l-11.8 6.6L-9 2.9l-10-9.1 13.4-1.5z"/>', 8, x=x, y=y, size=size, turn=turn)


def praise(count):
    """Great, excellent, amazing: one, two, three stars. The word stands on the ribbon."""
    places = {1: ((0, -34, 3.2, 0),), 2: ((-62, -30, 2.8, -12), (62, -30, 2.8, 12)), 3: ((-104, -22, 2.6, -14), (104, -22, 2.6, 14), (0, -48, 3.4, 0))}[count]
    return ''.join(star(*place) for place in places) + f'<g transform="translate(0 20)">{ribbon()}</g>'


def ribbon():
    return (solid('#C83F74', '#6E1239', '<path stroke-width="8" d="M-256 34H-170V104H-256L-234 69zM256 34H170V104H256L234 69z"/>', 6)
            + solid(LIGHT, DARK, '<rect x="-206" y="14" width="412" height="80" rx="20"/>', 9))


def target():
    return (solid('#D9A05B', '#8F5D2C', '<path stroke-width="16" d="M-84 6H84L68 74H-68z"/>', 9) + line('#B57D3E', 7, 'M-80 26H80M-74 50H74M-42 8l8 66M0 8v66M42 8l-8 66')
            + small(piece('blue'), -50, -24, .8, -12) + small(piece('yellow'), 50, -24, .8, 12) + small(piece('orange'), 0, -40, .9)
            + solid('#EFC07F', '#B57D3E', '<rect x="-100" y="-8" width="200" height="26" rx="13"/>', 6))


def no_matches():
    around = turning(84, (200, 325)) + turning(84, (20, 145))
    return solid('#AAB3D6', '#69739E', f'<g fill="none" stroke-width="15">{around}</g>', 7, y=-4) + small(piece('green'), -32, -18, .62, -10) + small(piece('red'), 32, -18, .62, 8) + small(piece('purple'), 0, 30, .62)


def draw():
    for kind in range(1, len(KINDS) + 1):
        for stage in (1, 2, 3, 4):
            save(f'cakes/cake_{kind}_{stage}', 240, 220, cake(kind, stage))
    for name, body in (('lose', sunk()), ('target', target()), ('no_matches', no_matches())):
        save('pictures/' + name, 280, 220, body)
    for i, name in enumerate(('great', 'excellent', 'amazing'), 1):
        save('pictures/' + name, 540, 280, praise(i))
    save('pictures/ribbon', 540, 130, f'<g transform="translate(0 -58)">{ribbon()}</g>')
    rays = ''.join(f'<path d="M0 0L-46-300H46z" transform="rotate({t})"/>' for t in range(0, 360, 30))
    save('pictures/rays-tint', 600, 600, '<radialGradient id="a" gradientUnits="userSpaceOnUse" cx="0" cy="0" r="295"><stop offset=".3" stop-color="#FFF"/><stop offset="1" stop-color="#FFF" stop-opacity="0"/></radialGradient>'
         + f'<g fill="url(#a)">{rays}</g>')
    ring = [small(piece(name), *spot, 1.5) for name, spot in zip((p[0] for p in PIECES), ((0, -196), (170, -98), (170, 98), (0, 196), (-170, 98), (-170, -98)))]
    save('pictures/splash', 540, 580, ''.join(ring[i] for i in (0, 1, 5, 2, 4, 3)) + small(rainbow(), 0, 0, 1.7))
    save('pictures/life', 180, 180, heart())
    for day, stacks in enumerate(([1], [2], [1, 2], [2, 3], [2, 4, 3], [4, 5, 4]), 1):
        save(f'rewards/day_{day}', 180, 160, f'<g transform="translate(0 {[-78, -62, -46, -40, -16, -8][day - 1]}) scale({[1.6, 1.5, 1.2, 1.2, 1, 1][day - 1]})">{coins(stacks)}</g>')
    save('rewards/day_7', 180, 160, f'<g transform="translate(0 -8) scale(1.15)">{chest()}</g>')
