#!/usr/bin/env python3
"""Draws every picture of the cards into content/pictures/cards.

Run it after a change here and commit what it writes; building the game does not need it. It needs rsvg-convert
and the font Quicksand, from which it takes the outlines of the ranks.

A card is 130 x 184 canvas units, its size on the table of a 1080 wide screen. In a column 50 units of a covered
card show, so the rank and the small suit stand above that line.
"""
import pathlib
import re
import subprocess

OUT = pathlib.Path(__file__).parent.parent / 'content/pictures/cards'
WIDTH, HEIGHT, RADIUS = 130, 184, 20
INK, WHITE, STAR, STAR_LIP = '#2B3052', '#FFFFFF', '#FFCB3D', '#C98500'
RANKS = ['A', *map(str, range(2, 11)), 'J', 'Q', 'K']

# Around (0, 0), about 36 high.
SUITS = {
    'H': '<path d="M0 17C-11 8-17 2-17-6c0-10 12-13 17-4 5-9 17-6 17 4C17 2 11 8 0 17z"/>',
    'D': '<path stroke-width="4" stroke-linejoin="round" d="M0-16L12 0 0 16-12 0z"/>',
    'S': '<path d="M0-18C5-9 17-4 17 5c0 9-10 11-14 5 0 4 2 6 5 8H-8c3-2 5-4 5-8-4 6-14 4-14-5C-17-4-5-9 0-18z"/>',
    'C': '<path d="M0-18a8.5 8.5 0 0 1 7 13.300A8.5 8.5 0 1 1 3 9c0 5 2 7 5 9H-8c3-2 5-4 5-9'
         'A8.5 8.5 0 1 1-7-4.700 8.5 8.5 0 0 1 0-18z"/>',
}
SUIT_NAMES = {'H': 'heart', 'D': 'diamond', 'S': 'spade', 'C': 'club'}


def suit(letter, x, y, scale, color):
    stroke = f' stroke="{color}"' if letter == 'D' else ''
    return f'<g transform="translate({x} {y}) scale({scale})" fill="{color}"{stroke}>{SUITS[letter]}</g>'


def outlines(texts, size):
    """The texts in Quicksand Bold as path data, their baseline at 0."""
    lines = ''.join(f'<text x="0" y="{1000 * (i + 1)}" letter-spacing="-{size * .07}">{text}</text>'
                    for i, text in enumerate(texts))
    page = (f'<svg xmlns="http://www.w3.org/2000/svg" width="1000" height="{1000 * (len(texts) + 1)}" '
            f'font-family="Quicksand" font-weight="700" font-size="{size}">{lines}</svg>')
    drawn = subprocess.run(['rsvg-convert', '-f', 'svg'], input=page.encode(), stdout=subprocess.PIPE, check=True)
    result = {text: '' for text in texts}
    for data in re.findall(r' d="([^"]*)"', drawn.stdout.decode()):
        data = re.sub(r'M [\d. ]+$', '', data.strip())
        line = int(float(re.search(r'M \S+ (\S+)', data)[1]) + 100) // 1000 - 1
        numbers = re.split(r'([A-Z])', data)
        for i in range(2, len(numbers), 2):
            values = [float(v) for v in numbers[i].split()]
            numbers[i] = ' '.join(f'{v - (1000 * (line + 1) if k % 2 else 0):.1f}'.removesuffix('.0')
                                  for k, v in enumerate(values))
        result[texts[line]] += ''.join(numbers)
    return result


RANK_OUTLINES = outlines(RANKS, 49)


def index(rank, letter, color):
    place = 'translate(11 38.5) scale(.88)' if rank == 'Q' else 'translate(11 44)'  # room for the tail
    return (f'<path transform="{place}" fill="{color}" stroke="{color}" stroke-width="1.5" '
            f'stroke-linejoin="round" d="{RANK_OUTLINES[rank]}"/>' + suit(letter, 105, 27.5, .95, color))


def picture(content, width=WIDTH, height=HEIGHT, attributes=''):
    return f'<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="{height}"{attributes}>{content}</svg>\n'


def card(paper, content):
    shape = f'<rect width="{WIDTH}" height="{HEIGHT}" rx="{RADIUS}"'
    return picture(f'<defs><clipPath id="card">{shape}/></clipPath></defs>{shape} fill="{paper}"/>'
                   f'<g clip-path="url(#card)">{content}</g>'
                   f'<rect x="1" y="1" width="{WIDTH - 2}" height="{HEIGHT - 2}" rx="{RADIUS - 1}" fill="none" '
                   f'stroke="#C9D3E3" stroke-width="2"/>')


# Shapes of the court.

def rect(x, y, w, h, r, color, more=''):
    return f'<rect x="{x}" y="{y}" width="{w}" height="{h}" rx="{r}" fill="{color}"{more}/>'


def circle(x, y, r, color, more=''):
    return f'<circle cx="{x}" cy="{y}" r="{r}" fill="{color}"{more}/>'


def path(d, color, more=''):
    return f'<path d="{d}" fill="{color}"{more}/>'


def line(d, color, width):
    return (f'<path d="{d}" fill="none" stroke="{color}" stroke-width="{width}" stroke-linecap="round" '
            f'stroke-linejoin="round"/>')


def lipped(shape, color, lip, depth=4):
    """A shape, given as a function of its colour, on its darker lower edge."""
    return f'<g transform="translate(0 {depth})">{shape(lip)}</g>{shape(color)}'


def eyes(y, apart=10, size=5):
    return ''.join(circle(65 + side * apart, y, size, WHITE) + circle(65 + side * apart, y + .5, size * .62, INK)
                   for side in (-1, 1))


def crown(y, half=23, height=27):
    """Its lower edge is at y."""
    wide, top = half + 3, y - height
    outline = (f'M{65 - half} {y}L{65 - wide} {top + 8} {66 - half / 2} {y - height / 2 + 1} 65 {top + 2} '
               f'{64 + half / 2} {y - height / 2 + 1} {65 + wide} {top + 8} {65 + half} {y}z')
    points = ((65 - wide, top + 6), (65, top - 1), (65 + wide, top + 6))

    def shape(color):
        return (path(outline, color, f' stroke="{color}" stroke-width="4" stroke-linejoin="round"') +
                ''.join(circle(x, y, 4.5, color) for x, y in points))
    return lipped(shape, STAR, STAR_LIP, 3)


def robe(color):
    return rect(17, 147, 96, 60, 28, color)


def fur_collar():
    return rect(29, 146, 72, 16, 8, WHITE) + ''.join(circle(x, 154, 2.6, INK) for x in (39, 52, 65, 78, 91))


def scarf():
    return path('M44 146h42l-21 24z', WHITE, f' stroke="{WHITE}" stroke-width="6" stroke-linejoin="round"')


def cap(color, dark, x=36, y=66, w=58):
    feather = path('M84 74C88 56 100 50 110 54 110 66 100 76 84 78z', STAR) + line('M86 75q8-10 17-15', STAR_LIP, 2)
    return (lipped(lambda c: rect(x, y, w, 24, 12, c), color, dark) + rect(x + 2, y + 17, w - 4, 7, 3.5, STAR) +
            f'<g transform="translate({x + w - 94} {y - 66})">{feather}</g>')


# People: skin and hair by suit, clothes in the suit's colour.
PEOPLE = {
    'H': ('#F6C9A4', '#E3A77B', '#8C4A2B'),
    'D': ('#B9784C', '#965B36', '#3B2430'),
    'S': ('#FBDCC4', '#E9B896', '#E8A13A'),
    'C': ('#7C4A32', '#5E3523', '#211C33'),
}


def person(rank, letter, color, dark):
    skin, skin_lip, hair = PEOPLE[letter]
    head = lipped(lambda c: rect(43, 86, 44, 50, 21, c), skin, skin_lip)
    neck = rect(56, 128, 18, 26, 9, skin_lip)
    cheeks = ''.join(circle(x, 118, 4, '#E8604C', ' fill-opacity=".35"') for x in (50, 80))
    if rank == 'K':
        beard = path('M43 108v12a22 26 0 0 0 44 0v-12q-5 8-12 7-10-4-20 0-7 1-12-7z', hair)
        return (robe(color) + neck + fur_collar() + head + eyes(105) + beard + line('M60 122q5 4 10 0', WHITE, 3) +
                crown(90))
    if rank == 'Q':
        back = rect(32, 78, 66, 78, 30, hair)
        fringe = path('M42 108C40 84 54 80 66 82 80 80 90 88 88 108 80 104 72 98 66 90 60 100 52 106 42 108z', hair)
        necklace = line('M52 152q13 12 26 0', STAR, 4)
        return (back + robe(color) + neck + necklace + head + cheeks + eyes(109) +
                line('M60 123q5 5 10 0', '#D0342F', 3.5) + fringe + crown(84, 16, 24))
    bob = rect(37, 84, 56, 44, 18, hair)
    fringe = path('M42 104q0-16 12-18h24q10 4 10 18-20 2-26-6-6 8-20 6z', hair)
    return (bob + robe(color) + scarf() + neck + head + cheeks + eyes(109) + line('M59 121q6 6 12 0', INK, 3) +
            fringe + cap(color, dark))


# Animals: one kind for each suit, in its colour.

def both_sides(shape):
    """The shape and its mirror image."""
    return shape + f'<g transform="matrix(-1 0 0 1 130 0)">{shape}</g>'


def fox():
    fur, lip = '#EC6A4C', '#B23A22'
    ear = path('M34 106L31 74Q31 68 36 71L62 92z', fur) + path('M36 94L36.5 80 49 90z', '#7A2A1C')
    face = 'M31 112C31 94 46 86 65 86S99 94 99 112C99 128 82 142 65 142S31 128 31 112z'
    head = lipped(lambda c: path(face, c), fur, lip)
    cheeks = path('M31 113Q52 112 65 132 78 112 99 113C99 128 82 142 65 142S31 128 31 113z', WHITE)
    nose = path('M59 129h12q2 0 1 2l-5 6q-2 2-4 0l-5-6q-1-2 1-2z', INK)
    return both_sides(ear) + head + cheeks + eyes(110, 15) + nose


def lion():
    mane, mane_lip, fur, lip = '#D97400', '#9C5200', '#FFC76A', '#E89B33'
    def locks(color):
        one_side = ''.join(circle(x, y, 13, color) for x, y in ((46, 83), (32, 96), (28, 114), (37, 130), (52, 138)))
        return both_sides(one_side) + circle(65, 80, 13, color) + circle(65, 110, 33, color)
    head = lipped(lambda c: rect(40, 90, 50, 48, 23, c), fur, lip, 3)
    ears = both_sides(circle(43, 92, 8, fur) + circle(43, 92, 4, lip))
    muzzle = both_sides(circle(58, 126, 9, WHITE)) + path('M59 117h12q2 0 1 2l-5 5q-2 2-4 0l-5-5q-1-2 1-2z', INK)
    mouth = line('M65 124v4m-6 2q6 3 6-2 0 5 6 2', INK, 2.5)
    return lipped(locks, mane, mane_lip) + ears + head + eyes(107, 11) + muzzle + mouth


def cat():
    fur, lip = '#56629F', '#2F3A70'
    ear = path('M34 106L32 74Q32 68 37 71L62 92z', fur) + path('M37 93L37 80 49 89z', '#F3A6BE')
    head = lipped(lambda c: rect(32, 87, 66, 54, 27, c), fur, lip)
    nose = path('M61 119h8q2 0 1 2l-3 4q-2 2-4 0l-3-4q-1-2 1-2z', '#F3A6BE')
    muzzle = both_sides(circle(58, 127, 8.5, '#DDE1F3')) + nose
    whiskers = both_sides(line('M44 124l-18-3M44 130l-17 4', '#AEB7E0', 2.5))
    return both_sides(ear) + head + whiskers + muzzle + eyes(109, 15, 6)


def frog():
    skin, lip = '#3FAE74', '#1C7F4F'
    head = lipped(lambda c: rect(28, 92, 74, 52, 26, c), skin, lip)
    mouth = line('M45 120q20 16 40 0', '#0F4F30', 3.5)
    cheeks = both_sides(circle(39, 121, 5, '#F7A38B', ' fill-opacity=".8"'))
    return head + mouth + cheeks + both_sides(circle(61, 110, 1.8, '#0F4F30'))


def frog_eyes():
    return both_sides(circle(41, 91, 14, '#3FAE74') + circle(41, 90, 9, WHITE) + circle(42.5, 91, 5.5, INK))


ANIMALS = {'H': fox, 'D': lion, 'S': cat, 'C': frog}


def animal(rank, letter, color, dark):
    head = ANIMALS[letter]()
    front = frog_eyes() if letter == 'C' else ''
    robe_color = dark if letter == 'D' else color  # apart from the mane
    if rank == 'K':
        return robe(robe_color) + fur_collar() + head + crown(91, 15, 26) + front
    if rank == 'Q':
        bow = both_sides(path('M65 154l-16-8q-4-1-4 3v12q0 4 4 3z', STAR)) + circle(65, 155, 5, STAR_LIP)
        return robe(robe_color) + head + bow + crown(89, 9, 18) + front
    cap_lip = '#5E2A00' if letter == 'D' else dark
    return robe(robe_color) + scarf() + head + cap(robe_color, cap_lip, 46, 67, 38) + front


# Number cards.

def pips(count):
    """Where the symbols of a number stand, and their size."""
    left, middle, right, top, bottom = 37, 65, 93, 76, 162
    center = (top + bottom) / 2
    def rows(number):
        return [(x, top + (bottom - top) * i / (number - 1)) for i in range(number) for x in (left, right)]
    quarter = (bottom - top) / 4
    return {
        2: ([(middle, top + 4), (middle, bottom - 4)], 1),
        3: ([(middle, top), (middle, center), (middle, bottom)], .85),
        4: (rows(2), .85),
        5: (rows(2) + [(middle, center)], .85),
        6: (rows(3), .85),
        7: (rows(3) + [(middle, center - quarter)], .72),
        8: (rows(3) + [(middle, center - quarter), (middle, center + quarter)], .72),
        9: (rows(4) + [(middle, center)], .66),
        10: (rows(4) + [(middle, top + (bottom - top) / 6), (middle, bottom - (bottom - top) / 6)], .66),
    }[count]


def classic_card(rank, letter):
    color, dark, tint = ('#D0342F', '#8E1F28', '#FBE3E1') if letter in 'HD' else (INK, '#171A33', '#E3E8F3')
    if rank in 'JQK':
        middle = circle(65, 122, 54, tint) + person(rank, letter, color, dark)
    else:
        middle = suit(letter, 65, 115, 2.45, color)
    return card(WHITE, middle + index(rank, letter, color))


WOODLAND = {
    'H': ('#D0342F', '#8E1F28', '#FBE0DC'),
    'D': ('#D97400', '#8F4100', '#FFEBCF'),
    'S': (INK, '#171A33', '#E0E4F4'),
    'C': ('#1C7F4F', '#0F4F30', '#D9EFE2'),
}


def woodland_card(rank, letter):
    color, dark, tint = WOODLAND[letter]
    if rank in 'JQK':
        middle = circle(65, 122, 54, tint) + animal(rank, letter, color, dark)
    elif rank == 'A':
        middle = circle(65, 117, 50, tint) + suit(letter, 65, 117, 1.8, color)
    else:
        places, size = pips(int(rank))
        middle = ''.join(suit(letter, x, y, size, color) for x, y in places)
    return card('#FFFDF8', middle + index(rank, letter, color))


def back(color, emblem):
    return card(WHITE, rect(7, 7, WIDTH - 14, HEIGHT - 14, 14, color) + emblem)


def write(name, text):
    file = OUT / f'{name}.svg'
    file.parent.mkdir(parents=True, exist_ok=True)
    file.write_text(text)


def main():
    for letter in SUITS:
        write(f'suits/{SUIT_NAMES[letter]}', picture(suit(letter, 40, 40, 2, WHITE), 80, 80))  # to be tinted
        for rank in RANKS:
            write(f'classic/{letter}{rank}', classic_card(rank, letter))
            write(f'woodland/{letter}{rank}', woodland_card(rank, letter))
    ring = f'<circle cx="65" cy="92" r="32" fill="none" stroke="#6FD0AC" stroke-width="10"/>'
    paw = ''.join(f'<ellipse cx="{x}" cy="{y}" rx="8" ry="10.5" fill="#AEB8EA" transform="rotate({turn} {x} {y})"/>'
                  for x, y, turn in ((38, 88, -24), (54, 72, -8), (76, 72, 8), (92, 88, 24)))
    paw += path('M65 90c14 0 24 12 24 22 0 8-7 11-13 9-7-2-15-2-22 0-6 2-13-1-13-9 0-10 10-22 24-22z', '#AEB8EA')
    card_shape = f'<rect width="{WIDTH}" height="{HEIGHT}" rx="{RADIUS}" fill="#0A5A41" fill-opacity="%s"/>'
    # The lower edge alone, 5 below a card: the card hides the rest.
    write('lip', picture('<path d="M0 0v4a20 20 0 0 0 20 20h90a20 20 0 0 0 20-20V0z" fill="#0A5A41" '
                         'fill-opacity="0.45"/>', height=24))
    write('slot', picture(card_shape % .28))
    write('glow', picture('<rect x="5" y="5" width="130" height="184" rx="20" fill="none" stroke="#FFCB3D" '
                          'stroke-width="10"/>', 140, 194, ' data-slices="30 30 30 30"'))
    write('backs/classic', back('#0F6B4D', ring))
    write('backs/woodland', back('#3E4A8A', paw))


if __name__ == '__main__':
    main()
