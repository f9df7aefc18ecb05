"""The map: nodes, path, ground and what stands on it; layout.csv says where. The name `map` belongs to Python."""
import random

from items import dots, line
from kit import *

STEP, TURN = 190, 5             # height from level to level; levels on one piece of path
HALF = STEP * TURN // 2         # the path's picture is 2 * HALF high and is mirrored each time
SIDE = 250                      # how far it swings
BIG = 1.25                      # things beside the path, against their drawings
# Ten levels each, from the bottom up: ground, its waves, what stands there
WORLDS = [('#DCEFD9', '#CBE5C8', 'tree_green flowers house bush_green tree_green hay'), ('#FBE4EC', '#F5D3E0', 'tree_blossom bush_blossom fence tree_blossom flowers mill'),
          ('#D8ECF8', '#C5E1F3', 'pond+boat pine_green stones tree_green pond bush_green'), ('#FBECD2', '#F5DEB8', 'tree_amber hay bush_amber tree_amber house fence'),
          ('#E8E6F7', '#D8D5F0', 'pine_snow stones tree_snow snowman pine_snow house')]
HILL = 'V-20C-400-90-250-80-90-30S200 50 330 0 480-60 540-50V'
LEAVES = {'green': ('#8CCB8E', '#5C9E66', '#A6DAA5'), 'blossom': ('#F7A9C4', '#CF7899', '#FCC6D8'), 'amber': ('#F4B266', '#C58238', '#FACB90'), 'snow': ('#F4F6FD', '#B9C4E2', '#FFFFFF')}
WOOD, WOODLIP = '#B98A62', '#8A6142'


def node(state):
    if state == 'locked':       # flat: it does not react
        return ('<circle r="62" fill="#FFF"/><circle r="54" fill="#D9E0EE"/>' + paint('#A9B2CB', '<path fill="none" stroke-width="6" d="M-9 40v-7a9 9 0 0 1 18 0v7"/><rect x="-16" y="39" width="32" height="23" rx="8"/>'))
    if state == 'opened':
        return solid(LIGHT, DARK, '<circle r="62"/>', 11, y=-5) + f'<circle cy="-5" r="52" fill="none" stroke="#FFC4DA" stroke-width="4"/>'
    return (paint(STAR, '<circle r="78"/>', more=' fill-opacity=".35"') + solid('#FFFFFF', DARK, '<circle r="67"/>', 11, y=-5) + f'<circle cy="-5" r="55" fill="none" stroke="{LIGHT}" stroke-width="12"/>')


def person():
    """The player's marker: a small baker; it stands on its pivot."""
    return (solid('#EF5C92', '#8F1B4D', '<path stroke-width="16" d="M-26 44Q-24 8 0 8T26 44z"/>', 7) + paint('#FFF', '<path stroke-width="6" d="M-12 22H12V46H-12z"/>')
            + solid('#F6C9A0', '#C08D5E', '<circle r="32"/>', 6, y=-12) + dots('#FFF', 8, (-11, -13), (11, -13)) + dots(INK, 5, (-10, -12), (12, -12)) + line(INK, 4, 'M-8 3q8 7 16 0')
            + solid('#FFFFFF', '#B9C4DD', '<path stroke-width="8" d="M-24-36Q-44-40-38-54T-16-62Q0-76 16-62 34-68 38-54T24-36z"/>', 5))


def path():
    curve = f'M-{SIDE} {HALF}C-{SIDE} {HALF * .35:g} {SIDE}-{HALF * .35:g} {SIDE}-{HALF}'
    curve = curve.replace(f'{HALF * .35:g} {SIDE}-', f'{HALF * .35:g} {SIDE} -')
    lines = ''.join(f'<path fill="none" stroke="{c}" stroke-width="{w}" stroke-linecap="butt"{more} d="{curve}"/>' for c, w, more in
                    ((INK, 88, ' stroke-opacity=".08"'), ('#FFF', 76, ''), ('#EEE9F2', 6, ' stroke-dasharray="1 26"')))
    return lines.replace('stroke-linecap="butt" stroke-dasharray', 'stroke-dasharray')


def spot(level):
    """The middle of a level's node: x from the map's middle, y upward from its foot."""
    piece, place = divmod(level - 1, TURN)
    want, low, high = (place + .5) * STEP - HALF, 0.0, 1.0
    for _ in range(40):
        t = (low + high) / 2
        y = HALF * (-(1 - t) ** 3 - 3 * .35 * (1 - t) ** 2 * t + 3 * .35 * (1 - t) * t * t + t ** 3)
        low, high = (t, high) if y < want else (low, t)
    x = SIDE * (-(1 - t) ** 3 - 3 * (1 - t) ** 2 * t + 3 * (1 - t) * t * t + t ** 3)
    return round(-x if piece % 2 else x), round((level - .5) * STEP)


def tree(kind):
    face, lip, light = LEAVES[kind]
    crown = '<circle cx="-30" cy="-6" r="34"/><circle cx="30" cy="-6" r="34"/><circle cy="-38" r="40"/><rect x="-34" y="-20" width="68" height="46" rx="20"/>'
    return solid(WOOD, WOODLIP, '<rect x="-9" y="10" width="18" height="64" rx="8"/>', 4) + solid(face, lip, crown, 9) + paint(light, '<circle cx="-14" cy="-48" r="15"/><circle cx="-38" cy="-14" r="9"/><circle cx="26" cy="-18" r="11"/>')


def pine(kind):
    face, lip, light = LEAVES[kind]
    part = solid(WOOD, WOODLIP, '<rect x="-9" y="30" width="18" height="46" rx="8"/>', 4)
    for y, half in ((44, 46), (10, 38), (-22, 28)):
        part += solid(face, lip, f'<path stroke-width="14" d="M0 {y - 46}L{half} {y}H-{half}z"/>', 7)
    return part + paint(light, '<path stroke-width="8" d="M-3-62L-14-42"/>')


def bush(kind):
    face, lip, light = LEAVES[kind]
    return solid(face, lip, '<circle cx="-36" cy="8" r="24"/><circle cx="36" cy="8" r="24"/><circle cy="-6" r="34"/><rect x="-52" y="8" width="104" height="24" rx="12"/>', 7) + paint(light, '<circle cx="-8" cy="-18" r="11"/><circle cx="-38" cy="2" r="7"/><circle cx="30" cy="0" r="8"/>')


def things():
    """Everything that stands beside the path: name, width, height, picture."""
    for kind in LEAVES:
        yield f'tree_{kind}', 150, 180, tree(kind)
        yield f'bush_{kind}', 140, 90, bush(kind)
    for kind in ('green', 'snow'):
        yield f'pine_{kind}', 130, 190, f'<g transform="translate(0 6)">{pine(kind)}</g>'
    flower = lambda x, y, c: line('#7DB883', 5, f'M{x} {y + 6}V{y + 34}') + dots(c, 9, (x - 7, y - 6), (x + 7, y - 6), (x - 7, y + 7), (x + 7, y + 7)) + dots('#FFF3CF', 6, (x, y))
    yield 'flowers', 130, 90, flower(-40, -4, '#F7A9C4') + flower(2, -18, '#FFFFFF') + flower(42, 0, '#B7A6EE')
    yield 'house', 190, 180, (solid('#FFF8EE', '#D9C3A6', '<rect x="-58" y="-14" width="116" height="86" rx="10"/>', 7) + solid('#F1A0A0', '#C06C70', '<path stroke-width="16" d="M-66-14L0-66 66-14z"/>', 8)
                              + solid('#B98A62', '#8A6142', '<rect x="-14" y="24" width="28" height="50" rx="12"/>', 3) + paint('#BFE0F2', '<rect x="-46" y="14" width="22" height="22" rx="6"/><rect x="24" y="14" width="22" height="22" rx="6"/>'))
    yield 'mill', 190, 230, (solid('#FFF8EE', '#D9C3A6', '<path stroke-width="12" d="M-26-30H26L38 96H-38z"/>', 7) + solid('#F1A0A0', '#C06C70', '<path stroke-width="14" d="M-30-34Q0-78 30-34z"/>', 7)
                             + solid('#B98A62', '#8A6142', '<rect x="-13" y="58" width="26" height="42" rx="12"/>', 3) + f'<g transform="translate(0 -26)">{sails()}</g>')
    yield 'hay', 130, 100, solid('#F2D086', '#C39A4A', '<rect x="-48" y="-34" width="96" height="70" rx="34"/>', 8) + line('#D9B262', 6, 'M14 0a10 10 0 1 0-10 10M32 0a28 28 0 1 0-28 28')
    yield 'fence', 180, 90, solid('#FFFFFF', '#C9CFE2', '<path stroke-width="12" fill="none" d="M-76-8H76M-76 16H76"/><path stroke-width="8" d="M-62-20l8-8 8 8V34H-62zM-8-20l8-8 8 8V34H-8zM46-20l8-8 8 8V34H46z"/>', 5)
    yield 'stones', 140, 80, solid('#D5DAE8', '#A6AFC8', '<ellipse cx="-24" cy="2" rx="32" ry="24"/><ellipse cx="26" cy="10" rx="26" ry="17"/>', 7) + paint('#EDF0F8', '<ellipse cx="-32" cy="-8" rx="11" ry="6"/><ellipse cx="20" cy="4" rx="8" ry="4"/>')
    yield 'pond', 260, 130, paint('#B4DCF2', '<ellipse cy="4" rx="122" ry="54"/>') + paint('#9FD0EE', '<ellipse cy="-2" rx="122" ry="50"/>') + paint('#B4DCF2', '<ellipse cy="6" rx="114" ry="42"/>') + line('#FFF', 6, 'M-60-8h40M20 16h46M-30 30h24') + solid('#8CCB8E', '#5C9E66', '<ellipse cx="62" cy="-12" rx="20" ry="9"/>', 4)
    yield 'boat', 160, 150, (line('#B98A62', 8, 'M0 30V-58') + paint('#FFF', '<path stroke-width="8" d="M10-52Q56-14 52 14H10z"/>') + paint('#F7A9C4', '<path stroke-width="8" d="M-10-40Q-42-10-40 14H-10z"/>') + solid('#F1A0A0', '#C06C70', '<path stroke-width="12" d="M-58 32H58L40 54H-40z"/>', 7))
    yield 'snowman', 120, 160, (solid('#FFFFFF', '#B9C4E2', '<circle cy="34" r="38"/>', 7) + solid('#FFFFFF', '#B9C4E2', '<circle cy="-18" r="28"/>', 5) + dots(INK, 4, (-9, -22), (9, -22)) + dots('#A9B2CB', 4.5, (0, 28), (0, 46)) + paint('#FF9440', '<path stroke-width="4" d="M0-15l18 4-18 4z"/>')
                                + line('#EF5C92', 10, 'M-20 4Q0 14 20 4M14 8v18') + solid('#4B5796', '#2B3052', '<rect x="-18" y="-68" width="36" height="24" rx="6"/><rect x="-28" y="-48" width="56" height="10" rx="5"/>', 3))


def sails():
    blade = '<path stroke-width="6" d="M-4-12V-66H16V-12z"/>'
    return ''.join(paint('#FFFFFF', blade, turn=t) + f'<path transform="rotate({t})" fill="none" stroke="#C9CFE2" stroke-width="4" d="M-4-8V-66M6-30H16M6-48H16"/>' for t in (20, 110, 200, 290)) + dots('#B98A62', 9, (0, 0))


def layout():
    """One round of the worlds, in drawing order: kind, picture or colour, x from the middle, y of its foot, mirrored. Then it repeats."""
    dice, size = random.Random(7), {name: (w * BIG, h * BIG) for name, w, h, _ in things()}
    world, stand = 10 * STEP, []
    rows = [('ground', colour, 0, world * i, 0) for i, (colour, _, _) in enumerate(WORLDS)]
    rows += [('hill', colour, 0, world * (i + 1), i % 2) for i, (colour, _, _) in enumerate(WORLDS)]
    rows += [('wave', wave, 0, world * i + HALF * k + 60, (i + k) % 2) for i, (_, wave, _) in enumerate(WORLDS) for k in range(4)]
    for i, (_, _, stock) in enumerate(WORLDS):
        stock, turn = stock.split(), 0
        for step in range(400):      # throw things beside the path; keep what has room
            name = stock[turn % len(stock)]
            wide, high = size[name.split('+')[0]]
            x, y = dice.randint(-500, 500), world * i + dice.randint(0, world - 100)
            level = min(max(round(y / STEP + .5), 1), 50)
            way = [spot(n)[0] for n in (max(level - 1, 1), level, level + 1)]
            if min(way) - 100 - wide / 2 < x < max(way) + 100 + wide / 2 or abs(x) + wide / 2 > 560:
                continue
            close = lambda a, b, w, h, other: abs(x - a) < (wide + w) / 2 + 10 and -high - 12 < b - y and y - b < h + 12 or name == other and abs(y - b) < 330
            if any(close(*thing) for thing in stand):
                continue
            stand.append((x, y, wide, high, name))
            turn += 1
    rows += [('path', 'path', 0, 2 * HALF * k, k % 2) for k in range(10)]
    for x, y, _, _, name in sorted(stand, key=lambda thing: -thing[1]):
        rows += [('thing', part, x, y + 60 * k, turn) for k, part in enumerate(name.split('+')) for turn in [x > 0]]
    return [row[:4] + (int(row[4]),) for row in rows]


def draw():
    for state in ('opened', 'current', 'locked'):
        save('map/' + state, 160, 160, node(state))
    save('map/person', 110, 140, f'<g transform="translate(0 10)">{person()}</g>', more=' data-pivot="0.5 0"')
    save('map/path', 2 * SIDE + 100, 2 * HALF, path())
    save('map/hill-tint', 1080, 150, f'<path fill="#FFF" d="M-540 75{HILL}75z"/>')
    save('map/wave-tint', 1080, 300, '<linearGradient id="a" x2="0" y2="1"><stop offset=".2" stop-color="#FFF"/><stop offset="1" stop-color="#FFF" stop-opacity="0"/></linearGradient>'
         + f'<path fill="url(#a)" transform="translate(0 -75)" d="M-540 225{HILL}225z"/>')
    for name, width, height, body in things():
        save('map/things/' + name, width, height, body, more=' data-pivot="0.5 0"', size=BIG)
    save('map/things/cloud', 220, 110, paint('#FFF', '<circle cx="-50" cy="12" r="30"/><circle cx="50" cy="14" r="28"/><circle cx="-8" cy="-10" r="40"/><circle cx="30" cy="-2" r="30"/><rect x="-76" y="10" width="152" height="34" rx="17"/>', more=' fill-opacity=".85"'))
    with open(os.path.join(HERE, 'map', 'layout.csv'), 'w') as file:
        file.write('kind,picture or colour,x,y,mirrored\n')
        for row in layout() + [('level', n, *spot(n), 0) for n in range(1, 11)]:
            file.write(','.join(map(str, row)) + '\n')
