"""The pieces: six colours, each with four special forms, and the rainbow."""
from kit import *

# White marks for the middle of a piece. The same marks stand on the boosters.
ARROW = '<path stroke-width="6" d="M0-29L13-15H3V15H13L0 29-13 15H-3V-15H-13z"/>'
SLIM = ('<path fill="none" stroke="#FFF" stroke-width="9" d="M0-30V30M-8-23L0-31 8-23M-8 23L0 31 8 23"/>')
MARKS = {
    'column_breaker': paint('#FFFFFF', ARROW),
    'row_breaker': paint('#FFFFFF', ARROW, turn=90),
    'bomb_breaker': '<path d="M8-10l6-8q5-6 11-2" fill="none" stroke="#FFF" stroke-width="6"/>'
                    '<circle cx="-2" cy="5" r="20" fill="#FFF"/><circle cx="26" cy="-19" r="6.5" fill="#FFCB3D"/>',
    'x_breaker': f'<g transform="rotate(45)">{SLIM}</g><g transform="rotate(-45)">{SLIM}</g>',
    'column_row_breaker': SLIM + f'<g transform="rotate(90)">{SLIM}</g>',
}
# Where a mark stands in an outline: its middle's height and its size
PLACES = {'triangle': (6, .8), 'diamond': (-2, .94)}


def body(face, lip, kind):
    """Lip and face; the face is a little lighter at its upper edge."""
    centre, shape = OUTLINES[kind]
    return (outline(kind, lip, y=10) + outline(kind, mix(face, '#FFFFFF', .38)) + outline(kind, face, size=.955, y=2.9))


def plain(face, lip, inner, kind):
    return body(face, lip, kind) + outline(kind, mix(face, lip, .55), .52, 4) + outline(kind, inner, .52)


def socket(face, lip, inner, kind):
    """A piece that waits for a mark."""
    size = {'triangle': .8, 'diamond': .8}.get(kind, .74)
    deep = mix(face, lip, .5) if kind in ('square', 'circle') else lip
    return body(face, lip, kind) + outline(kind, inner, size + .07, 1) + outline(kind, deep, size, 1)


def mark(name, kind):
    y, size = PLACES.get(kind, (-2, 1))
    return f'<g transform="translate(0 {y}) scale({size})">{MARKS[name]}</g>'


def rainbow():
    from math import sin, cos, pi
    beads = ''
    for i, (_, face, lip, inner, _) in enumerate(PIECES):
        x, y = 32 * sin(i * pi / 3), -3 - 32 * cos(i * pi / 3)
        beads += (f'<circle cx="{num(x)}" cy="{num(y + 2)}" r="13.5" fill="{lip}"/><circle cx="{num(x)}" cy="{num(y)}" r="13" fill="{face}"/>'
                  f'<circle cx="{num(x)}" cy="{num(y - 5)}" r="4" fill="{inner}"/>')
    return ('<circle cy="7" r="52" fill="#141833"/><circle cy="-3" r="52" fill="#6A73A6"/><circle cy="-1" r="50" fill="#2B3052"/>' + beads
            + '<path d="M0-21q3 15 18 18-15 3-18 18-3-15-18-18 15-3 18-18z" fill="#FFF"/>')


def draw():
    for name, *look in PIECES:
        kind = look[-1]
        save(f'cookies/{name}', CELL, CELL, plain(*look))
        for special in ('column_breaker', 'row_breaker', 'bomb_breaker', 'x_breaker'):
            save(f'cookies/{name}_{special}', CELL, CELL, socket(*look) + mark(special, kind))
    save('cookies/rainbow', CELL, CELL, rainbow())
    neutral = ('#AAB3D6', '#69739E', '#E3E8F3', 'circle')
    for name, special in (('column_row_breaker',) * 2, ('generic_bomb_breaker', 'bomb_breaker'), ('generic_x_breaker', 'x_breaker')):
        save(f'items/{name}', CELL, CELL, socket(*neutral) + mark(special, 'circle'))
