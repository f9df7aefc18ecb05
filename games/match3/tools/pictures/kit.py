"""Colours and helpers that the drawings share. Drawings stand around 0,0; light comes from above."""
import os

HERE = os.path.abspath(os.path.join(os.path.dirname(__file__), '..', '..', 'content'))
CELL = 134          # the drawings' cell

INK, WELL, LINE = '#2B3052', '#E3E8F3', '#DAE0ED'
LIGHT, DARK = '#EF5C92', '#8F1B4D'      # the game's accent
STAR, STARLIP = '#FFCB3D', '#C98500'

# The colours are numbered 1..6 in this order: name, face, lip, inner, outline
PIECES = [
    ('blue', '#35A6FA', '#1467A8', '#A9DBFF', 'hexagon'),
    ('green', '#6BEBD2', '#1F9C87', '#D6FFF7', 'diamond'),
    ('orange', '#F4508F', '#A31C52', '#FFC4DA', 'flower'),
    ('purple', '#2C3FD6', '#151F80', '#8C98F5', 'square'),
    ('red', '#A8281A', '#5E120A', '#EE7A64', 'circle'),
    ('yellow', '#FFC626', '#B97A00', '#FFE99F', 'triangle'),
]

# outline -> (height of its centre above the cell's centre, drawing around 0,0)
OUTLINES = {
    'hexagon': (-3, '<path stroke-width="18" d="M-22-39h44L43 0 22 39h-44L-43 0z"/>'),
    'diamond': (-3, '<path stroke-width="18" d="M0-44L42 0 0 44-42 0z"/>'),
    'flower': (-3, '<path stroke-width="58" d="M-21-21h42v42h-42z"/>'),
    'square': (-2, '<rect x="-46" y="-46" width="92" height="92" rx="22"/>'),
    'circle': (-3, '<circle r="49"/>'),
    'triangle': (3, '<path stroke-width="24" d="M0-43L39 21H-39z"/>'),
}
OUTLINES['flower'] = (-3, '<circle cx="-21" cy="-21" r="29"/><circle cx="21" cy="-21" r="29"/>'
                          '<circle cx="-21" cy="21" r="29"/><circle cx="21" cy="21" r="29"/><circle r="20"/>')


def mix(a, b, part):
    """`part` of colour b in colour a."""
    pair = [[int(c[i:i + 2], 16) for i in (1, 3, 5)] for c in (a, b)]
    return '#' + ''.join('%02X' % round(x + (y - x) * part) for x, y in zip(*pair))


def num(value):
    return ('%.1f' % value).rstrip('0').rstrip('.') if value else '0'


def paint(colour, shape, x=0, y=0, size=1, turn=0, more=''):
    """A shape filled and stroked in one colour."""
    move = f'translate({num(x)} {num(y)})' if x or y else ''
    move += f' rotate({num(turn)})' if turn else ''
    move += f' scale({size:.3g})' if size != 1 else ''
    move = f' transform="{move.strip()}"' if move else ''
    edge = f' stroke="{colour}" stroke-width="0"' if 'stroke-width' in shape else ''
    return f'<g fill="{colour}"{edge}{move}{more}>{shape}</g>'


def solid(face, lip, shape, drop=8, **where):
    """A toy: its shape, and below it the lip."""
    y = where.pop('y', 0)
    return paint(lip, shape, y=y + drop, **where) + paint(face, shape, y=y, **where)


def outline(kind, colour, size=1, y=0):
    centre, shape = OUTLINES[kind]
    return paint(colour, shape, y=centre + y, size=size)


def fade(name, top, bottom, ends=(0, 1)):
    return (f'<linearGradient id="{name}" x2="0" y2="1"><stop offset="{ends[0]}" stop-color="{top}"/>'
            f'<stop offset="{ends[1]}" stop-color="{bottom}"/></linearGradient>')


def save(name, width, height, body, more='', size=1):
    """Writes a picture whose middle is 0,0, `size` times as large as it is drawn."""
    path = os.path.join(HERE, name + '.svg')
    os.makedirs(os.path.dirname(path), exist_ok=True)
    by = size
    text = (f'<svg xmlns="http://www.w3.org/2000/svg" width="{num(width * by)}" height="{num(height * by)}" '
            f'viewBox="{num(-width / 2)} {num(-height / 2)} {num(width)} {num(height)}"{more}>'
            f'<g stroke-linejoin="round" stroke-linecap="round">{body}</g></svg>\n')
    if len(text) > 6000:
        print('large:', name, len(text))
    with open(path, 'w') as file:
        file.write(text)
