"""What else lies on the board: obstacles and their stages, the things to bring down, tiles and their borders."""
from kit import *

def symbol(kind, colour, x, y, size):
    return f'<g transform="translate({x} {y}) scale({size})">{paint(colour, OUTLINES[kind][1])}</g>'


def marshmallow():
    drum = '<path stroke-width="10" d="M-45-26C-45-56 45-56 45-26V26C45 56-45 56-45 26z"/>'
    return (solid('#FFC9D6', '#D0839A', drum, 8, y=-3) + '<path fill="none" stroke="#FFE6EC" stroke-width="9" d="M-42 0Q0 30 42 0M-40 22Q0 50 40 22"/>'
            '<ellipse cy="-26" rx="45" ry="22" fill="#FFF"/><path fill="none" stroke="#FFD9E2" stroke-width="6" d="M-22-26q10-10 22-2t22-2"/>')


def gingerbread(face, lip, inner, kind):
    """Climbs a cell a turn. On its belly the outline of its colour."""
    limbs = ('<g fill="none"><path stroke-width="25" d="M-34-4Q0 4 34-4"/><path stroke-width="27" d="M0 6L-17 42M0 6L17 42"/></g>'
             '<circle cy="-31" r="25"/><ellipse cy="8" rx="25" ry="24"/>')
    icing = ('<path fill="none" stroke="#FFF" stroke-width="5" d="M-35-14l-4 18M35-14l4 18M-27 33l16 8M27 33l-16 8"/>'
             f'<path fill="none" stroke="{inner if kind in ("square", "circle") else INK}" stroke-width="4.5" d="M-8-22q8 7 16 0"/>'
             + dots('#FFF', 7.5, (-10, -35), (10, -35)) + dots(INK, 4.5, (-9, -34), (9, -34)))
    belly = symbol(kind, inner, 0, 11, .36) if kind else ''.join(f'<circle cy="{y}" r="5.5" fill="#FFF"/>' for y in (2, 18))
    return solid(face, lip, limbs, 8, y=-2) + f'<g transform="translate(0 -2)">{icing}{belly}</g>'


DOTS = {1: [(0, 0)], 2: [(-1, 0), (1, 0)], 3: [(0, -.9), (-1, .8), (1, .8)], 4: [(-1, -1), (1, -1), (-1, 1), (1, 1)],
        5: [(-1, -1), (1, -1), (0, 0), (-1, 1), (1, 1)], 6: [(-1, -1), (0, -1), (1, -1), (-1, 1), (0, 1), (1, 1)]}


def chocolate(layers):
    """As many cream drops as hits are needed; the block is as much thicker."""
    thick = 8 + 4 * (layers - 1)
    top, high = -54, 106 - thick
    part = ''
    for i in range(layers):
        y = thick - 4 * i if i else thick
        part += f'<rect x="-52" y="{top + y}" width="104" height="{high}" rx="22" fill="{("#4A2414", "#7A4428")[i % 2]}"/>'
    part += (f'<rect x="-52" y="{top}" width="104" height="{high}" rx="22" fill="#B5764E"/>'
             f'<rect x="-50" y="{top + 3}" width="100" height="{high - 3}" rx="20" fill="#8F5233"/>'
             f'<rect x="-39" y="{top + 13}" width="78" height="{high - 25}" rx="12" fill="#7A4428"/>')
    r = 15 if layers == 1 else 11 if layers < 5 else 9
    for x, y in DOTS[layers]:
        x, y = x * (24 if layers > 4 else 20), top + high / 2 + .5 + y * (high - 48) / 2
        part += f'<circle cx="{num(x)}" cy="{num(y + 3)}" r="{r}" fill="#4A2414"/><circle cx="{num(x)}" cy="{num(y)}" r="{r}" fill="#FFE9CF"/>'
    return part


def rock_candy(face, lip, inner, kind):
    """Crystals on a common foot, with the outline of their colour."""
    side = '<path stroke-width="8" d="M-15 40L-17-8-2-28 15-10V40z"/>'
    half = '<path stroke-width="0" d="M-17 40L-20-8-2-31V40z"/>'
    middle = '<path stroke-width="8" d="M-26 42L-24-28 0-50 24-28 26 42z"/>'
    part = ''.join(paint(lip, side, x, 12, turn=turn) for x, turn in ((-34, -9), (34, 9))) + paint(lip, middle, y=9)
    for x, turn in ((-34, -9), (34, 9)):
        part += paint(mix(face, lip, .35), side, x, 3, turn=turn) + paint(mix(face, lip, .05), half, x, 3, turn=turn)
    part += paint(face, middle) + paint(mix(face, inner, .6), '<path stroke-width="4" d="M-27 43L-25-28 0-51V43z"/>')
    return part + (symbol(kind, '#FFFFFF', 0, 8, .38) if kind else paint('#FFFFFF', '<path d="M0-16q3 21 22 24-19 3-22 24-3-21-22-24 19-3 22-24z"/>'))


def waffle(layers):
    """Lies under a piece, so its corners tell the stage: whole, two bitten off, four bitten off."""
    bitten = {3: '', 2: 'bd', 1: 'abcd'}[layers]
    face, pocket, lip = {3: ('#BE8042', '#97602A', '#63390F'), 2: ('#E0A862', '#C2843F', '#8F5D2C'), 1: ('#F6D197', '#E3B06C', '#BF8A4C')}[layers]
    corner = lambda name, round_, bite: bite if name in bitten else round_
    path = ('M-30-60H30' + corner('a', 'a30 30 0 0 1 30 30', 'h12a18 18 0 0 0 18 18v12') + 'V26' + corner('b', 'a30 30 0 0 1-30 30', 'v12a18 18 0 0 0-18 18h-12')
            + 'H-30' + corner('c', 'a30 30 0 0 1-30-30', 'h-12a18 18 0 0 0-18-18v-12') + 'V-30' + corner('d', 'a30 30 0 0 1 30-30', 'v-12a18 18 0 0 0 18-18h12') + 'z')
    part = solid(face, lip, f'<path d="{path}"/>', 5)
    for column in range(3):
        for row in range(3):
            name = {(2, 0): 'a', (2, 2): 'b', (0, 2): 'c', (0, 0): 'd'}.get((column, row))
            if name is None or name not in bitten:
                part += f'<rect x="{-49 + 35 * column}" y="{-50 + 34 * row}" width="28" height="27" rx="8" fill="{pocket}"/>'
    return part


def cage():
    bars = '<path fill="none" stroke-width="7" d="M-37-50V46M37-50V46"/><rect fill="none" stroke-width="11" x="-55" y="-56" width="110" height="106" rx="24"/>'
    lock = '<path fill="none" stroke-width="7" d="M-9 38v-8a9 9 0 0 1 18 0v8"/><rect x="-18" y="36" width="36" height="25" rx="8"/>'
    return (solid('#9AA5CB', '#56608C', bars, 6) + solid('#FFCB3D', '#C98500', lock, 4, y=-2) + f'<circle cy="46" r="4.5" fill="#6B4300"/>')


def dots(colour, r, *places):
    return ''.join(f'<circle cx="{x}" cy="{y}" r="{r}" fill="{colour}"/>' for x, y in places)


def line(colour, width, path):
    return f'<path fill="none" stroke="{colour}" stroke-width="{width}" d="{path}"/>'


def shine(path='M-26-4Q-24-20-12-24'):
    return f'<path fill="none" stroke="#FFF" stroke-opacity=".55" stroke-width="7" d="{path}"/>'


def collectibles():
    """A picnic: twenty things that differ in outline."""
    leaf = lambda x, y, turn: solid('#5DBB63', '#2C7A3B', '<path d="M0 0Q14-20 34-6 18 12 0 0z"/>', 4, x=x, y=y, turn=turn)
    berry = lambda x, y: solid('#D6403F', '#8E1F28', '<circle r="23"/>', x=x, y=y) + shine(f'M{x - 12}{y - 3:+}q1-8 8-10')
    yield 'cherry', line('#7A4A25', 7, 'M-22 12Q-10-20 14-44Q18-14 26 14') + leaf(12, -42, 10) + berry(-23, 24) + berry(25, 26)
    yield 'strawberry', (solid('#EE4B5E', '#9E2233', '<path stroke-width="20" d="M-32-18Q0-30 32-18 34 14 0 42-34 14-32-18z"/>')
                         + dots('#FFE3A3', 3.5, (-20, -2), (0, 2), (20, -2), (-10, 18), (10, 18), (0, 34))
                         + solid('#5DBB63', '#2C7A3B', '<path stroke-width="8" d="M-30-30L-12-34 0-50 12-34 30-30 14-20 0-12-14-20z"/>', 4))
    yield 'lemon', solid('#FFD84A', '#B98A00', '<path stroke-width="12" d="M-50 0Q-42-4-36-14 0-48 36-14 42-4 50 0 42 4 36 14 0 48-36 14-42 4-50 0z"/>', turn=-24) + shine()
    yield 'pear', (line('#7A4A25', 8, 'M0-38q0-10 8-16') + solid('#A9CF4B', '#5C7F1B', '<path stroke-width="8" d="M-14-26Q0-46 14-26C18-6 40 0 38 24 36 52-36 52-38 24-40 0-18-6-14-26z"/>')
                   + shine('M-28 24Q-28 10-18 4'))
    yield 'apple', (line('#7A4A25', 8, 'M0-24q0-16 8-24') + leaf(8, -36, 0)
                    + solid('#7CC24E', '#3E7A22', '<path stroke-width="8" d="M0-22C40-44 56 4 32 34 20 50 10 44 0 42-10 44-20 50-32 34-56 4-40-44 0-22z"/>') + shine('M-32 8Q-34-10-22-16'))
    banana = '<path d="M-46-22Q-44 30 10 36 36 38 50 20 54 10 44 10 10 20-8 2-20-10-24-30L-26-42-40-44z" stroke-width="8"/>'
    yield 'banana', solid('#FFD84A', '#B98A00', banana) + line('#E0AE1E', 6, 'M-32-18Q-24 18 14 24') + line('#7A4A25', 11, 'M-34-42l3 8')
    yield 'carrot', (line('#3E9B4A', 10, 'M0-26L-16-48M0-26V-54M0-26L16-48') + solid('#FF9440', '#B4530F', '<path stroke-width="20" d="M-22-20Q0-28 22-20 20 18 0 46-20 18-22-20z"/>')
                     + line('#D26A1C', 6, 'M-28-4h16M14 10h10M-14 24h10'))
    yield 'mushroom', (solid('#FFF1DC', '#C4A37C', '<path stroke-width="10" d="M-15 0H15L19 38Q0 46-19 38z"/>')
                       + solid('#B9774A', '#6F4123', '<path stroke-width="12" d="M-46 2Q-44-42 0-42T46 2Q0 12-46 2z"/>', 6) + dots('#EBC6A0', 7, (-22, -14), (22, -12)) + dots('#EBC6A0', 9, (2, -26)))
    yield 'acorn', (solid('#E3A55A', '#96602A', '<path stroke-width="10" d="M-30-10H30Q30 26 0 46-30 26-30-10z"/>') + line('#6F4123', 9, 'M0-36q0-10 8-16')
                    + solid('#8A5733', '#553119', '<path stroke-width="12" d="M-38-12Q-34-38 0-38T38-12z"/>', 6))
    grapes = ''.join(f'<circle cx="{x}" cy="{y}" r="15"/>' for x, y in ((-26, -14), (0, -14), (26, -14), (-13, 8), (13, 8), (0, 30)))
    yield 'grapes', (line('#7A4A25', 8, 'M0-26V-48') + leaf(2, -36, 0) + solid('#9A6BD0', '#5B3490', grapes, 9) + dots('#D3B4F2', 4.5, (-31, -19), (-5, -19), (21, -19), (-18, 3), (8, 3), (-5, 25)))
    yield 'egg', solid('#FFF6E6', '#CDAE88', '<path stroke-width="6" d="M0-46C26-46 40-8 38 12 36 52-36 52-38 12-40-8-26-46 0-46z"/>') + dots('#E5C9A3', 5, (-14, -14), (14, 2), (-8, 20), (20, 24), (6, -28))
    yield 'milk', (solid('#FFFFFF', '#A9B7D6', '<path stroke-width="12" d="M-13-34H13V-20L26-2V40H-26V-2L-13-20z"/>') + paint('#7FC4F2', '<path stroke-width="4" d="M-29 8H29V30H-29z"/>')
                   + solid('#35A6FA', '#1467A8', '<rect x="-20" y="-52" width="40" height="15" rx="7"/>', 4))
    yield 'honey', (solid('#F5A623', '#A86400', '<rect x="-40" y="-24" width="80" height="70" rx="24"/>') + paint('#FFF3CF', '<rect x="-26" y="-6" width="52" height="34" rx="10"/>')
                    + paint('#F5A623', '<path stroke-width="4" d="M0-1q10 13 10 17a10 10 0 0 1-20 0q0-4 10-17z"/>') + solid('#FFFFFF', '#C3CCE1', '<rect x="-34" y="-46" width="68" height="20" rx="9"/>', 5))
    yield 'cheese', (solid('#FFD15C', '#BD8412', '<path stroke-width="12" d="M-46 0L22-34Q44-24 46 0V34H-46z"/>') + line('#E5AC33', 6, 'M-46 2H46')
                     + dots('#E5AC33', 8, (-22, 22), (26, 18)) + dots('#E5AC33', 6, (4, 28), (18, -16)))
    yield 'cup', (f'<path fill="none" stroke="#37607E" stroke-width="11" d="M32 0h6a14 14 0 0 1 0 28h-8"/>' + solid('#6FB7DD', '#37607E', '<path stroke-width="10" d="M-42-16H32Q34 40-5 40T-42-16z"/>')
                  + '<ellipse cx="-5" cy="-17" rx="35" ry="7" fill="#8A5733"/>' + line('#B9C3DC', 6, 'M-18-32q-6-8 0-16M4-32q-6-8 0-16') + shine('M-32 0q2 14 10 20'))
    yield 'cupcake', (solid('#C98BD9', '#7E4391', '<path stroke-width="8" d="M-34 4H34L24 44H-24z"/>') + line('#A865BA', 5, 'M-12 10l4 30M12 10l-4 30')
                      + solid('#FFF1F5', '#D9A9B8', '<path stroke-width="14" d="M-36 2Q-40-16-22-18-18-38 0-38T22-18Q40-16 36 2z"/>', 5) + dots('#D6403F', 10, (0, -46)))
    yield 'lolly', '<g transform="translate(0 -2) scale(1.12)">' + (solid('#EBC99B', '#A67C4A', '<rect x="-8" y="16" width="16" height="38" rx="8"/>', 3) + solid('#FF9FB8', '#B84C6D', '<path d="M-30-20a30 32 0 0 1 60 0V20a10 10 0 0 1-10 10H-20a10 10 0 0 1-10-10z"/>', 6)
                    + paint('#FFF4DC', '<path d="M-30-20a30 32 0 0 1 60 0v6q-10 12-20 0t-20 0-20 0z"/>') + line('#E87797', 6, 'M-12 2v14M12 2v14')) + '</g>'
    ring = '<circle r="34" fill="none" stroke-width="32"/>'
    yield 'doughnut', (solid('#E3AC6B', '#96602A', ring, y=-2) + '<circle cy="-4" r="34" fill="none" stroke="#7A4428" stroke-width="24"/>'
                       + line('#FFE9A8', 6, 'M-34-14l5 7M0-40h8M32-16l-5 7') + line('#9BE3D4', 6, 'M-22 20l7 4M18 24l7-5M-18-32l6 5'))
    yield 'bread', (solid('#E0A15C', '#8F5D2C', '<path stroke-width="10" d="M-38-4Q-54-34-20-36H20Q54-34 38-4V38H-38z"/>') + paint('#FFE7C2', '<path stroke-width="8" d="M-28-6Q-44-28-18-28H18Q44-28 28-6V30H-28z"/>'))
    yield 'melon', (solid('#4FA65B', '#256B35', '<path stroke-width="10" d="M-48-20H48Q44 34 0 34T-48-20z"/>') + paint('#FFF1DC', '<path stroke-width="4" d="M-44-22H44Q38 24 0 24T-44-22z"/>')
                    + paint('#F4606C', '<path stroke-width="4" d="M-38-22H38Q32 17 0 17T-38-22z"/>') + dots(INK, 3.5, (-18, -10), (0, -6), (18, -10), (-9, 6), (9, 6)))


def basket():
    """Hangs below an exit cell; the arrow says: out here."""
    body = '<path stroke-width="10" d="M-46-8H46L38 20H-38z"/>'
    return (solid('#D9A05B', '#8F5D2C', body, 7) + line('#B57D3E', 5, 'M-42 2H42M-39 12H39M-24-8l3 28M0-8V20M24-8l-3 28')
            + solid('#EFC07F', '#B57D3E', '<rect x="-56" y="-22" width="112" height="16" rx="8"/>', 4))


# Tiles. The white of the board is one cell wide; its rim comes from the borders.
RIM, ROUND, BITE, HAIR = 20, 44, 16, 3


def tile(colour):
    return (f'<path fill="#FFF" d="M-68-68H68V68H-68z"/><rect x="-62" y="-62" width="124" height="124" rx="28" fill="{colour}"/>')


def border(first, second):
    """The rim above a tile. An end is an outer 'corner', an inner 'bevel' or runs 'straight' on. The tile's upper edge is at y = 10."""
    high, low, out = -RIM / 2, RIM / 2 + 3, 67 + RIM        # 3 of it lie on the tile, so that no gap shows
    foot = num(out - ROUND + (ROUND ** 2 - (ROUND - RIM - 3) ** 2) ** .5)
    arc, bite = f'A{ROUND} {ROUND} 0 0 1', f'A{BITE} {BITE} 0 0 0'
    left = {'corner': ('', f'M-{foot} {low:g}{arc} {ROUND - out} {high:g}'),
            'straight': (f'M-68 {low:g}V{high:g}', f'M-68 {high:g}'),
            'bevel': (f'M-67 {low:g}V{high - BITE:g}H-47', f'M-47 {high - BITE:g}{bite} {BITE - 47} {high:g}')}[first]
    right = {'corner': (f'H{out - ROUND}{arc} {foot} {low:g}', ''),
             'straight': ('H68', f'V{low:g}'),
             'bevel': (f'H{47 - BITE}{bite} 47 {high - BITE:g}', f'H67V{low:g}')}[second]
    edge = left[1] + right[0]
    return (f'<path fill="#FFF" d="{left[0]}{edge.replace("M", "L") if left[0] else edge}{right[1]}z"/>'
            f'<path fill="none" stroke="{LINE}" stroke-width="{HAIR}" d="{edge}"/>')


def borders():
    """Nine for each side. Names read from left to right, or from top to bottom."""
    kinds = ('bevel', 'straight', 'corner')
    for side, turn, ends in (('top', 0, ('left', 'right')), ('bottom', 180, ('left', 'right')), ('left', -90, ('top', 'bottom')), ('right', 90, ('top', 'bottom'))):
        for first in kinds:
            for second in kinds:
                word = lambda end, kind: side if kind == 'straight' else f'{end}_{kind}'
                a, b = (second, first) if turn in (180, -90) else (first, second)
                wide, high = (180, 56) if turn in (0, 180) else (56, 180)
                save(f'tiles/{side.capitalize()}/{side}_{word(ends[0], first)}_{word(ends[1], second)}', wide, high,
                     f'<g transform="rotate({turn})">{border(a, b)}</g>' if turn else border(a, b))


def draw():
    put = lambda name, body: save('items/' + name, CELL, CELL, body)
    put('marshmallow', marshmallow())
    for i, (_, *look) in enumerate(PIECES, 1):
        put(f'gingerbread_{i}', gingerbread(*look))
        put(f'rock_candy_{i}', rock_candy(*look))
        put(f'chocolate_{i}', chocolate(i))
    put('gingerbread_generic', gingerbread('#C98A52', '#7A4A25', '#FFF', None))
    put('rock_candy_generic', rock_candy('#AAB3D6', '#69739E', '#E3E8F3', None))
    for i in (1, 2, 3):
        put(f'waffle_{i}', waffle(i))
    put('cage_1', cage())
    for i, (_, body) in enumerate(collectibles(), 1):
        put(f'collectible_{i}', body)
    save('items/collectible_box', CELL, 72, basket())
    save('tiles/LightTile', 136, 136, tile(WELL))
    save('tiles/DarkTile', 136, 136, tile('#D3DBEC'))
    borders()
