#!/usr/bin/env python3
"""Draws the game's pictures into its content folder: python3 tools/draw_pictures.py"""
import sys
from pathlib import Path

sys.path.append(str(Path(__file__).resolve().parents[3] / "tools"))
from svg import line, mix, rect, saver  # noqa: E402

CONTENT = Path(__file__).parent.parent / "content"
save = saver(CONTENT)
VALUES = [2 ** i for i in range(1, 14)] + [-1]
# White on each of these, and each of them on white, has a contrast of at least 4.5:1.
COLOURS = "#478426 #1C78C7 #7F5EDE #D34324 #0C8289 #AD4DBE #4B5796 #C45318".split()
STAR, STAR_LIP, STAR_INK = "#FFCB3D", "#C98500", "#6B4300"
INK, WHITE, SHADE = "#2B3052", "#FFFFFF", "#1B2140"
NEON = "#7BE35A #52B8FF #A992FF #FF8164 #3BE0D2 #EE86FF #95A6FF #FFA75A".split()
WIDTHS = dict(zip("0123456789", (.61, .36, .54, .52, .71, .58, .55, .57, .59, .55)))  # of Quicksand's digits, in em
STAR_PATH = "M0-19l5.6 12.3 13.4 1.5-10 9.1 2.8 13.3L0 9.6l-11.8 6.6L-9 2.9l-10-9.1 13.4-1.5z"


def ring(x, y, w, h, r, colour, width):
    return rect(x, y, w, h, r, "none", f' stroke="{colour}" stroke-width="{width}"')


def shape(path, fill, more=""):
    return f'<path d="{path}" fill="{fill}"{more}/>'


def lip(width, height, depth, r, fill):
    """The darker edge below a face that ends `depth` above `height`. It begins where the face begins to round, so that no hairline shows beside it."""
    return shape(f"M0 {height - depth - r}v{depth}a{r} {r} 0 0 0 {r} {r}H{width - r}a{r} {r} 0 0 0 {r}-{r}v-{depth}z", fill)


def label(value, y, fill, room=118, largest=90):
    """The number of a brick, centred on (86, y) and at most `room` wide: digits of Quicksand are 0.7 em high."""
    text = str(value)
    size = min(largest, 72 if len(text) == 3 else 90, int(room / sum(WIDTHS[c] for c in text)))
    return (f'<text x="86" y="{round(y + size * .35, 1)}" font-family="Quicksand" font-weight="700" font-size="{size}" text-anchor="middle"'
            f' fill="{fill}" stroke="{fill}" stroke-width="2">{text}</text>')


def star(x, y, scale, fill, width=6):
    return (f'<path transform="translate({x} {y}) scale({scale})" d="{STAR_PATH}" fill="{fill}" stroke="{fill}" stroke-width="{width}" stroke-linejoin="round"/>')


# One function per skin. All draw a brick of 172 x 172: `i` is the place of its colour, `high` is set from 512 on, where the colours begin again;
# i = -1 is the brick that is left after the merge beyond 8192: star yellow with a star.

def face(value, i, y, fill, **fit):
    if i >= 0:
        return label(value, y, fill, **fit)
    return star(86, y + 8, 2.3, STAR_LIP, 12) + star(86, y + 2, 2.3, STAR_LIP, 12) + star(86, y + 2, 2.3, WHITE)


def day(value, i, high):
    """Solid toy blocks: the look of the other merge games."""
    colour = COLOURS[i] if i >= 0 else STAR
    body = lip(172, 172, 12, 38, mix(colour, SHADE, .38) if i >= 0 else STAR_LIP) + rect(0, 0, 172, 160, 38, colour)
    body += ring(11, 11, 150, 138, 28, WHITE, 6) if high else rect(32, 14, 108, 13, 6.5, WHITE, ' fill-opacity=".32"')
    return body + face(value, i, 82, WHITE)


def night(value, i, high):
    """Dark blocks with a lit frame; the number shines in the same light."""
    glow = NEON[i] if i >= 0 else STAR
    body = lip(172, 172, 12, 38, "#0B0D1C") + rect(0, 0, 172, 160, 38, mix("#14172E", glow, .16))
    body += ring(12, 12, 148, 136, 27, glow, 16).replace("/>", ' stroke-opacity=".25"/>') + ring(12, 12, 148, 136, 27, glow, 6)
    if high:
        body += "".join(f'<circle cx="{x}" cy="{y}" r="8" fill="{glow}"/>' for x in (33, 139) for y in (33, 127))
    return body + (face(value, i, 81, mix(glow, WHITE, .45)) if i >= 0 else star(86, 83, 2.3, STAR))


def crop(value, i, high):
    """Ripe fruit: round shoulders, two leaves, from 512 on a blossom."""
    colour = COLOURS[i] if i >= 0 else STAR
    body = lip(172, 172, 12, 62, mix(colour, SHADE, .38) if i >= 0 else STAR_LIP) + rect(0, 10, 172, 150, 62, colour)
    body += line("M44 36Q18 56 16 86", mix(colour, WHITE, .28), 10)
    if high:
        petals = "".join(f'<circle cx="{86 + x}" cy="{22 + y}" r="12.5" fill="#fff"/>' for x, y in ((0, -10), (13, -1), (8, 13), (-8, 13), (-13, -1)))
        body += shape("M86 26Q60 44 40 22 62 4 86 26zM86 26Q112 44 132 22 110 4 86 26z", "#8CC63F") + petals + f'<circle cx="86" cy="23" r="8" fill="{STAR}"/>'
    else:
        body += shape("M86 26Q58 50 34 22 60 0 86 26z", "#8CC63F") + shape("M86 26Q114 50 138 22 112 0 86 26z", "#6FA82C") + line("M86 28V10", "#5E4226", 9)
    return body + face(value, i, 96, WHITE, room=130, largest=84)


def crystal(value, i, high):
    """Cut stones: light from above falls on the upper facets; from 512 on the table is clear."""
    colour = COLOURS[i] if i >= 0 else STAR
    light, dark = (lambda part: mix(colour, WHITE, part)), (lambda part: mix(colour, SHADE if i >= 0 else STAR_LIP, part * (1 if i >= 0 else 2)))
    body = shape("M36 0H136L172 36V136L136 172H36L0 136V36z", light(.24))
    body += shape("M36 0H136L130 22H42z", light(.5)) + shape("M136 0L172 36 154 46 130 22z", light(.36)) + shape("M36 0L0 36 18 46 42 22z", light(.66))
    body += shape("M172 36V136L154 126V46z", dark(.16)) + shape("M36 172H136L130 150H42z", dark(.4)) + shape("M172 136L136 172 130 150 154 126z", dark(.5))
    body += shape("M0 136L36 172 42 150 18 126z", dark(.24))
    table = "M42 22H130L154 46V126L130 150H42L18 126V46z"
    if high:
        return body + shape(table, "#fff") + shape("M42 22H96L18 100V46z", light(.88)) + face(value, i, 86, colour, room=124)
    return body + shape(table, colour) + shape("M42 22H96L18 100V46z", light(.14)) + face(value, i, 86, WHITE)


def flat(value, i, high):
    """Paper: no lip, no light. Small values are pale with a dark number, high ones full."""
    colour = COLOURS[i] if i >= 0 else STAR
    if i < 0:
        return rect(0, 0, 172, 172, 20, STAR) + star(86, 88, 2.4, WHITE)
    if high:
        return rect(0, 0, 172, 172, 20, colour) + face(value, i, 86, WHITE, room=134)
    return rect(0, 0, 172, 172, 20, mix(colour, WHITE, .7)) + face(value, i, 86, mix(colour, SHADE, .3))


# name: brick, press face and lip, lane, lit lane from above to below, panel behind the lanes
SKINS = {
    "DAY": (day, "#2F96EE", "#0E4F8E", "#F1F4FA", ("#E4F1FD", "#A5D2F8"), "#FFFFFF"),
    "NIGHT": (night, "#3A4377", "#171A33", "#2B3052", ("#343B66", "#5560A0"), "#1B1F3B"),
    "Crop": (crop, "#A9744A", "#5E4226", "#F4EEDF", ("#EEF3D5", "#C5DE92"), "#FFFDF7"),
    "Crystal": (crystal, "#7FC4E8", "#2C6E97", "#EAF5FB", ("#DDF3FB", "#9EDCF2"), "#FFFFFF"),
    "Flat": (flat, "#2B3052", "#2B3052", "#F1F4FA", ("#E3E8F3", "#C3CCE1"), "#FFFFFF"),
}
RIM = 4  # around a brick: its picture is as large as its place on the board


def skins():
    for name, (brick, face, edge, lane, light, panel) in SKINS.items():
        for i, value in enumerate(VALUES):
            body = brick(value, i % 8 if value > 0 else -1, 8 <= i < 13)
            save(f"UI/{name}/{value}", 172 + 2 * RIM, 172 + 2 * RIM, f'<g transform="translate({RIM} {RIM})">{body}</g>')
        arrows = "".join(line(f"M{x - 16} 28l16 16 16-16", WHITE, 9, ' stroke-opacity=".6"') for x in range(116, 869, 188))
        sink = 0 if name == "Flat" else 12
        save(f"UI/{name}/press", 984, 88,
             shape("M0 50H984V68a20 20 0 0 1-20 20H20a20 20 0 0 1-20-20z", edge)
             + shape(f"M0 48a48 48 0 0 1 48-48H936a48 48 0 0 1 48 48V{68 - sink}a20 20 0 0 1-20 20H20a20 20 0 0 1-20-20z", face) + arrows)
        # The two posts that push the press down, to be stretched upwards
        save(f"UI/{name}/posts", 984, 40, "".join(rect(x, 0, 76, 40, 0, edge) + rect(x + 10, 0, 22, 40, 0, mix(edge, face, .6)) for x in (172, 736)))
        save(f"UI/{name}/lane", 184, 120, rect(0, 0, 184, 120, 40, lane), ' data-slices="44 44 44 44"')
        save(f"UI/{name}/panel", 120, 120, rect(0, 0, 120, 120, 48, panel), ' data-slices="52 52 52 52"')
        save(f"UI/{name}/column-light", 184, 480,
             f'<defs><linearGradient id="l" x2="0" y2="1"><stop offset=".1" stop-color="{light[0]}"/><stop offset=".9" stop-color="{light[1]}"/></linearGradient></defs>'
             + rect(0, 0, 184, 480, 40, "url(#l)"), ' data-slices="44 48 44 48"')
        mini = "".join(f'<g transform="translate({x} {y}) scale(.62)">{brick(v, c, False)}</g>'
                       for x, y, v, c in ((28, 34, 2, 0), (146, 34, 16, 3), (28, 152, 8, 2), (146, 152, 64, 5)))
        save(f"pictures/store/look-{name.lower()}", 280, 292, rect(0, 0, 280, 292, 48, panel if name == "NIGHT" else lane) + mini)


def board():
    save("pictures/chosen", 192, 192, ring(5, 5, 182, 182, 43, STAR, 10))
    save("pictures/bottom-line", 918, 6, line("M3 3h912", WHITE, 6, ' stroke-dasharray="0 24"'))
    save("pictures/aim-arrow", 72, 46, line("M10 36L36 10l26 26", WHITE, 15))
    # Marks of cells to fill: lies over its cell, with or without a brick
    save("pictures/site", 180, 180, ring(10, 10, 160, 148, 33, STAR, 12).replace("/>", ' stroke-dasharray="36 21.5" stroke-linecap="round"/>'))


def coin(x, y, r):
    return (f'<circle cx="{x}" cy="{y + r * .1}" r="{r}" fill="{STAR_LIP}"/><circle cx="{x}" cy="{y}" r="{r}" fill="{STAR}"/>'
            f'<circle cx="{x}" cy="{y}" r="{r * .56}" fill="none" stroke="{STAR_LIP}" stroke-width="{r * .2}"/>')


def disc(colour, edge, picture):
    """A power-up: a button-like disc, 120 x 128."""
    return f'<circle cx="60" cy="68" r="60" fill="{edge}"/><circle cx="60" cy="60" r="60" fill="{colour}"/><g transform="translate(60 60)">{picture}</g>'


def tile(x, y, size, colour, picture=""):
    return rect(x, y + size * .08, size, size, size * .23, mix(colour, SHADE, .38)) + rect(x, y, size, size, size * .23, colour) + picture


def sign(name, body):
    """What introduces a mission: drawn on a field of 96 x 96, and shown five times as large."""
    save(f"pictures/{name}", 384, 384, f'<g transform="scale(4)">{body}</g>')


def items():
    save("pictures/coin", 96, 101, coin(48, 48, 48))
    clock = '<circle r="33" fill="#fff"/>' + line("M0-17V2l12 9", "#0E4F8E", 8)
    plus = f'<circle cx="34" cy="30" r="22" fill="#0E4F8E"/><circle cx="34" cy="30" r="17" fill="{STAR}"/>' + line("M26 30h16M34 22v16", STAR_INK, 6)
    save("pictures/add-time", 120, 128, disc("#2F96EE", "#0E4F8E", clock + plus))
    # The press held up by two posts
    stop = rect(-38, -34, 76, 18, 7, WHITE) + rect(-26, -8, 18, 42, 7, WHITE) + rect(8, -8, 18, 42, 7, WHITE)
    save("pictures/stop-press", 120, 128, disc("#7F5EDE", "#3F2A94", stop))
    # Missions: have bricks at marked places, merge a number of times, have a number of equal bricks; and the hard game
    blue, pale = "#1C78C7", "#C1E0FA"
    sign("mission-position", rect(4, 4, 40, 40, 10, pale) + rect(52, 52, 40, 40, 10, pale) + rect(4, 52, 40, 40, 10, pale)
         + tile(52, 2, 40, blue) + line("M62 23l7 7 13-14", WHITE, 6))
    sign("mission-merge", tile(4, 2, 34, blue) + tile(58, 2, 34, blue) + line("M39 45l9 7 9-7", INK, 7) + tile(29, 57, 36, "#0E4F8E"))
    sign("mission-have", tile(4, 6, 38, blue) + tile(54, 6, 38, blue) + tile(4, 52, 38, blue) + rect(54, 52, 38, 40, 10, pale))
    sign("hard", tile(10, 6, 76, "#D34324", shape("M54 16L28 50h16l-6 28 28-38H49z", STAR, f' stroke="{STAR}" stroke-width="4" stroke-linejoin="round"')))


skins()
board()
items()
