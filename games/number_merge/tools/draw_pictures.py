#!/usr/bin/env python3
"""Draws all pictures of the game into content/pictures. Standard library only: tools/draw_pictures.py

Blocks are drawn 190 apart; the game shows them a quarter larger."""
import sys
from pathlib import Path

sys.path.append(str(Path(__file__).resolve().parents[3] / "tools"))
from svg import mix, rect, saver  # noqa: E402

PICTURES = Path(__file__).resolve().parent.parent / "content/pictures"
save = saver(PICTURES)
# White on each of these, and each of them on white, has a contrast of at least 4.5:1.
COLOURS = "#478426 #1C78C7 #7F5EDE #D34324 #0C8289 #AD4DBE #4B5796 #C45318".split()
STAR, STAR_LIP, STAR_INK = "#FFCB3D", "#C98500", "#6B4300"
LIGHT, DARK, LABEL = "#FF9F43", "#8F4100", "#6E3200"
STAR_PATH = "M0-19l5.6 12.3 13.4 1.5-10 9.1 2.8 13.3L0 9.6l-11.8 6.6L-9 2.9l-10-9.1 13.4-1.5z"


def lip(width, height, depth, r, fill):
    """The darker edge below a face that ends `depth` above `height`. It begins where the face begins to round, so that no hairline shows beside it."""
    return f'<path d="M0 {height - depth - r}v{depth}a{r} {r} 0 0 0 {r} {r}H{width - r}a{r} {r} 0 0 0 {r}-{r}v-{depth}z" fill="{fill}"/>'


def ring(x, y, w, h, r, colour, width):
    return rect(x, y, w, h, r, "none", f' stroke="{colour}" stroke-width="{width}"')


def number(x, y, text, size, fill, bold=2):
    """Text centred on (x, y): digits of Quicksand are 0.7 em high."""
    return (f'<text x="{x}" y="{round(y + size * .35, 1)}" font-family="Quicksand" font-weight="700" font-size="{size}" text-anchor="middle"'
            f' fill="{fill}" stroke="{fill}" stroke-width="{bold}">{text}</text>')


def dots(colour):
    return "".join(f'<circle cx="{x}" cy="{y}" r="8" fill="{colour}"/>' for x in (32, 144) for y in (32, 132))


def block(n, lit=False):
    """A block, 176 x 176 with its lip of 12. Every eight numbers the colours begin again with a richer frame:
    plain, ring, ring with studs, then the same three with a white plate; from 50 on, where no card helps any more, a crown."""
    colour = COLOURS[(n - 1) % 8]
    face = mix(colour, "#FFFFFF", .1) if lit else colour
    body = lip(176, 176, 12, 38, mix(colour, "#1B2140", .38)) + rect(0, 0, 176, 164, 38, face)
    if n >= 50:
        crown = '<path d="M62 42L57 17l17 11L88 10l14 18 17-11-5 25z" fill="{0}" stroke="{0}" stroke-width="{1}" stroke-linejoin="round"/>'
        return body + rect(12, 24, 152, 128, 28, STAR) + crown.format(face, 18) + crown.format(STAR, 7) + number(88, 95, n, 80, STAR_INK)
    tier = min((n - 1) // 8, 5)
    ink = "#fff"
    if tier >= 3:
        body += rect(12, 12, 152, 140, 27, "#fff")
        ink = colour
    if tier == 0:
        body += rect(32, 14, 112, 13, 6.5, "#fff", ' fill-opacity=".32"')
    elif tier in (1, 2):
        body += ring(13, 13, 150, 138, 27, ink, 6)
    elif tier in (4, 5):
        body += ring(22, 22, 132, 120, 18, ink, 5)
    if tier in (2, 5):
        body += dots(ink)
    return body + number(88, 83, n, 98 if n < 10 else 84 if tier < 4 else 74, ink)


def numbers():
    for n in range(1, 61):
        save(f"numbers/Num_{n:02}", 176, 176, block(n))
        save(f"numbers/NumHighlight_{n:02}", 196, 196, rect(0, 0, 196, 196, 48, STAR) + f'<g transform="translate(10 10)">{block(n, True)}</g>')
    for n in (1, 2, -1, -2):
        face, edge, ink = (LIGHT, DARK, LABEL) if n > 0 else ("#fff", "#C3CCE1", DARK)
        shine = rect(40, 18, 144, 14, 7, "#fff", ' fill-opacity=".45"') if n > 0 else ""
        body = lip(224, 276, 12, 54, edge) + rect(0, 0, 224, 264, 54, face) + shine
        save(f"numbers/Num_{n:+}", 224, 276, body + number(112, 134, f"{n:+}".replace("-", "−"), 116, ink))


def star(x, y, scale, angle):
    path = '<path transform="{}" d="' + STAR_PATH + '" fill="{}" stroke="{}" stroke-width="6" stroke-linejoin="round"/>'
    place = f"translate({x} {{}}) rotate({angle}) scale({scale})"
    return path.format(place.format(y + 7), STAR_LIP, STAR_LIP) + path.format(place.format(y), STAR, STAR)


def board():
    wells = "".join(rect(7 + 190 * x, 7 + 190 * y, 176, 176, 38, "#E3E8F3") for x in range(5) for y in range(5))
    save("board/wells", 950, 950, wells)
    save("board/glow", 196, 196, rect(0, 0, 196, 196, 48, "#FFE9B0"))
    save("board/glow-join", 196, 102, rect(0, 0, 196, 102, 0, "#FFE9B0"))


def gem(outline=""):
    """Centred on 0, 0; 84 wide, 76 high."""
    shape = "M-20-30H20L38-6 0 34-38-6z"
    return (f'<g stroke-linejoin="round" stroke-width="9">{outline}<path d="{shape}" fill="#1F9C87" stroke="#1F9C87"/>'
            '<path d="M-20-30H20L38-6H-38z" fill="#6BEBD2" stroke="#6BEBD2"/></g>'
            '<path d="M-17-6H17L0 33z" fill="#6BEBD2"/><path d="M-17-6L0-30 17-6z" fill="#D6FFF7"/>')


def tools():
    save("tools/diamond", 88, 80, f'<g transform="translate(44 38)">{gem()}</g>')
    halo = '<path d="M-20-30H20L38-6 0 34-38-6z" fill="#fff" stroke="#fff" stroke-width="27"/>'
    save("tools/diamond-on-block", 72, 66, f'<g transform="translate(36 31.5) scale(.66)">{gem(halo)}</g>')
    save("tools/hammer", 176, 176,
         '<g transform="translate(84 78) rotate(-35)">'
         + rect(-13, 0, 26, 92, 13, "#C96A12") + rect(-13, 0, 20, 92, 10, LIGHT)
         + rect(-70, -48, 140, 66, 20, "#5E2A00") + rect(-70, -52, 140, 60, 20, DARK)
         + rect(-70, -52, 34, 60, 17, "#B3601A") + rect(36, -52, 34, 60, 17, "#B3601A")
         + rect(-24, -42, 48, 10, 5, "#fff", ' fill-opacity=".3"') + "</g>")
    arcs = "".join(f'<path d="M{88 - r} {{0}}a{r} {r} 0 0 1 {2 * r} 0" stroke="{{{i}}}"/>' for i, r in ((1, 68), (2, 46), (3, 24)))
    bands = ("#D34324", "#FFC626", "#1C78C7")
    rainbow = ('<g fill="none" stroke-width="22" stroke-linecap="round"{}>'
               + arcs.format(100, *(mix(c, "#1B2140", .38) for c in bands)) + arcs.format(90, *bands) + "</g>")
    save("tools/rainbow", 176, 120, rainbow.format(""))
    save("tools/rainbow-large", 704, 480, rainbow.format(' transform="scale(4)"'))


    fan = "".join(f'<g transform="rotate({turn} 110 250)">' + rect(64, 26, 92, 118, 24, edge) + rect(64, 18, 92, 118, 24, face) + "</g>"
                  for turn, edge, face in ((-19, "#E8A868", "#FFE2C7"), (19, "#E8A868", "#FFE2C7"), (0, DARK, LIGHT)))
    plus = '<path d="M110 55v44M88 77h44" stroke="#6E3200" stroke-width="14" stroke-linecap="round"/>'
    save("tools/cards", 220, 168, fan + plus)


def effects():
    for i, (scale, angle) in enumerate(((2.1, -14), (1.7, 10), (1.9, -6), (1.5, 18)), 1):
        save(f"effects/star_{i}", 108, 108, star(54, 53, scale, angle))
    rays = "".join(f'<path transform="rotate({30 * i})" d="M0 {-(96 if i % 2 else 108)}V{-(124 if i % 2 else 148)}"/>' for i in range(12))
    save("effects/burst-rays-tint", 320, 320, f'<g transform="translate(160 160)" stroke="#fff" stroke-width="15" stroke-linecap="round">{rays}</g>')
    save("effects/burst-chip-tint", 40, 40, rect(0, 0, 40, 40, 12, "#fff"))
    save("effects/burst-dot-tint", 28, 28, '<circle cx="14" cy="14" r="14" fill="#fff"/>')


numbers()
board()
tools()
effects()
