#!/usr/bin/env python3
"""Writes the blocks, bridges, effects and the bomb of this game into content/pictures. Standard library only: python3 draw.py"""
import sys
from math import cos, pi, sin
from pathlib import Path

sys.path.append(str(Path(__file__).resolve().parents[3] / "tools"))
from svg import circle, line, mix, rect, saver  # noqa: E402

PICTURES = Path(__file__).parent.parent / "content/pictures"
save = saver(PICTURES)
WHITE, SHADE, INK = "#FFFFFF", "#1B2140", "#2B3052"
STAR, STAR_LIP = "#FFCB3D", "#C98500"


def shape(path, fill, more=""):
    return f'<path d="{path}" fill="{fill}"{more}/>'


def at(x, y, body, scale=1):
    return f'<g transform="translate({x} {y}){f" scale({scale})" if scale != 1 else ""}">{body}</g>'


# The marks, centred on 0, 0, of equal weight. Each colour has its own, so that colour is never the only sign.

def solid(path, width):
    return lambda c: shape(path, c, f' stroke="{c}" stroke-width="{width}" stroke-linejoin="round"')


MARKS = {
    "triangle": solid("M0-23L23 17H-23z", 14),
    "flower": lambda c: "".join(circle(x, y, 17, c) for x in (-13, 13) for y in (-13, 13)) + circle(0, 0, 12, c),
    "diamond": solid("M0-26L23 0 0 26-23 0z", 12),
    "hexagon": solid("M-13-22h26L26 0 13 22h-26L-26 0z", 12),
    "ring": lambda c: circle(0, 0, 21, "none", f' stroke="{c}" stroke-width="15"'),
    "square": lambda c: rect(-26, -26, 52, 52, 11, c),
}
# name: face, lip, mark, its shape
COLOURS = {
    "yellow": ("#FFC626", "#B97A00", "#FFE99F", "triangle"),
    "pink": ("#F4508F", "#A31C52", "#FFC4DA", "flower"),
    "mint": ("#6BEBD2", "#1F9C87", "#D6FFF7", "diamond"),
    "blue": ("#35A6FA", "#1467A8", "#A9DBFF", "hexagon"),
    "red": ("#A8281A", "#5E120A", "#EE7A64", "ring"),
    "violet": ("#2C3FD6", "#151F80", "#8C98F5", "square"),
}


def base(face, lip, r=34):
    """A face of 146 x 136 with its lip of 10."""
    return shape(f"M0 {136 - r}v10a{r} {r} 0 0 0 {r} {r}H{146 - r}a{r} {r} 0 0 0 {r}-{r}v-10z", lip) + rect(0, 0, 146, 136, r, face)


# One function per look: what lies on the face. The faces and bridges keep their shape, so every look joins in the same way.

def soft(face, lip, inner, mark):
    return at(73, 68, mark(inner))


def jelly(face, lip, inner, mark):
    glow = mix(face, inner, .55)
    return (line("M20 96Q26 118 52 120H94Q120 118 126 96", glow, 8) + line("M22 42Q24 22 46 20H78", WHITE, 11, ' stroke-opacity=".8"')
            + circle(99, 20, 5.5, WHITE, ' fill-opacity=".8"') + at(73, 70, mark(inner), .92))


def felt(face, lip, inner, mark):
    return (rect(13, 13, 120, 110, 22, "none", f' stroke="{inner}" stroke-width="5" stroke-dasharray="13 10.7" stroke-linecap="round"')
            + at(73, 71, mark(lip), .9) + at(73, 67, mark(inner), .9))


def sprinkle(face, lip, inner, mark):
    """Icing with sprinkles round a biscuit."""
    grains = ((24, 30, 30), (56, 17, -40), (97, 18, 25), (124, 36, -60), (19, 72, 80), (127, 76, 70), (28, 110, -35), (64, 120, 15), (103, 117, -30))
    colours = (WHITE, mix(face, SHADE, .4), inner)
    dots = "".join(f'<path transform="translate({x} {y}) rotate({a})" d="M-5 0H5" stroke="{colours[i % 3]}"/>' for i, (x, y, a) in enumerate(grains))
    return f'<g stroke-width="7" stroke-linecap="round">{dots}</g>' + at(73, 68, mark(WHITE), .86)


def night(face, lip, inner, mark):
    """Dark, the mark is a lamp."""
    glow = inner if face in ("#A8281A", "#2C3FD6") else mix(face, inner, .35)
    return at(73, 68, at(0, 0, mark(mix(NIGHT, glow, .4)), 1.42) + mark(glow))


def pals(face, lip, inner, mark):
    """A face whose nose is the mark."""
    eyes = "".join(circle(x, 46, 17, WHITE) + circle(x + (2 if x < 73 else -2), 48, 9, INK) + circle(x + (5 if x < 73 else 1), 44, 3, WHITE) for x in (47, 99))
    return eyes + at(73, 96, mark(inner), .72)


NIGHT = "#1D2144"
LOOKS = {"Soft": soft, "Jelly": jelly, "Felt": felt, "Sprinkle": sprinkle, "Night": night, "Pals": pals}


def tones(look, colour):
    face, lip, inner, mark = COLOURS[colour]
    return (mix(NIGHT, face, .2), mix("#0B0D1C", face, .1)) if look == "Night" else (face, lip)


def block(look, colour):
    face, lip, inner, mark = COLOURS[colour]
    return base(*tones(look, colour)) + LOOKS[look](face, lip, inner, MARKS[mark])


def join_side(look, colour):
    """Centred on 0, 0: the middle of the gap, at half the height of the faces."""
    face, lip = tones(look, colour)
    return shape("M-12-30C-6-24 6-24 12-30V53C6 46-6 46-12 53z", lip) + shape("M-16-46C-6-34 6-34 16-46V46C6 34-6 34-16 46z", face)


def join_down(look, colour):
    return shape("M-48-27C-34-13-34 3-48 15H48C34 3 34-13 48-27z", tones(look, colour)[0])


def group(look, cells):
    """Blocks {(column, row): colour} with their bridges, as the game shows them: 158 from one to the next."""
    body = "".join(at(158 * x, 158 * y, block(look, c)) for (x, y), c in cells.items())
    for (x, y), c in cells.items():
        if cells.get((x + 1, y)) == c:
            body += at(158 * x + 152, 158 * y + 68, join_side(look, c))
        if cells.get((x, y + 1)) == c:
            body += at(158 * x + 73, 158 * y + 152, join_down(look, c))
    return body


def looks():
    for look in LOOKS:
        for colour in COLOURS:
            save(f"{look}/block-{colour}", 146, 146, block(look, colour))
            save(f"{look}/join-side-{colour}", 32, 112, at(16, 56, join_side(look, colour)))
            save(f"{look}/join-down-{colour}", 96, 54, at(48, 27, join_down(look, colour)))
        sample = {(0, 0): "pink", (1, 0): "pink", (0, 1): "yellow", (1, 1): "blue"}
        save(f"{look}/look", 304, 304, group(look, sample))


def board():
    save("board/cell", 146, 146, rect(0, 0, 146, 146, 34, "#E3E8F3"))
    save("board/cell-lit", 146, 146, rect(0, 0, 146, 146, 34, "#DDD3FA") + rect(4, 4, 138, 138, 30, "none", ' stroke="#8E6CF0" stroke-width="8"'))
    save("board/glow", 174, 174, rect(0, 0, 174, 174, 50, STAR))
    save("board/glow-join", 174, 100, rect(0, 0, 174, 100, 0, STAR))


def effects():
    # From the cell (right) to the one it slides into (left); turns round the middle of its cell
    save("effects/tail-tint", 226, 136, shape("M0 22C60 34 100 22 124 0H192a34 34 0 0 1 34 34V102a34 34 0 0 1-34 34H124C100 114 60 102 0 114z", WHITE), ' data-pivot="0.7 0.5"')
    body = circle(0, 0, 82, WHITE)
    for angle, far, r in ((0, 122, 17), (40, 100, 13), (78, 128, 16), (118, 104, 15), (160, 130, 18), (200, 98, 12), (236, 126, 17), (276, 106, 14), (318, 118, 15)):
        arm = f"M62 {-r - 26}Q86 {-r + 3} {far} {-r}A{r} {r} 0 0 1 {far} {r}Q86 {r - 3} 62 {r + 26}z"
        body += shape(arm, WHITE, f' transform="rotate({angle})"')
    for angle, far, r in ((20, 134, 8), (98, 138, 9), (180, 128, 7), (256, 140, 8), (297, 136, 6)):
        body += circle(round(cos(angle * pi / 180) * far), round(sin(angle * pi / 180) * far), r, WHITE)
    save("effects/splash-tint", 304, 304, at(152, 152, body))
    save("../../../../kits/arcade/content/pictures/point", 96, 102, circle(48, 54, 48, "#4A2CA6") + circle(48, 48, 48, "#8E6CF0") + circle(48, 48, 37, "none", ' stroke="#fff" stroke-opacity=".35" stroke-width="5"')
         + at(48, 48, MARKS["flower"](WHITE), .9))
    save("effects/drop-tint", 32, 32, circle(16, 16, 16, WHITE))


def bomb():
    body = line("M112 50Q122 18 146 26", "#8A5A2B", 13) + rect(84, 36, 44, 30, 9, "#2F1B72", ' transform="rotate(24 106 51)"')
    body += circle(80, 114, 66, "#2A1766") + circle(80, 106, 66, "#4A2CA6") + line("M36 96Q42 70 66 62", WHITE, 12, ' stroke-opacity=".55"') + circle(86, 58, 6, WHITE, ' fill-opacity=".55"')
    spark = "".join(f"M0 0L{cos(i * pi / 4) * r:.0f} {sin(i * pi / 4) * r:.0f}" for i, r in enumerate((22, 14) * 4))
    body += at(150, 27, line(spark, STAR, 9) + circle(0, 0, 8, "#FFF3CF"))
    save("bomb/bomb", 176, 184, body, ' data-pivot="0.455 0.424"')
    save("bomb/bomb-area", 474, 474, circle(237, 237, 232, "#8E6CF0", ' fill-opacity=".2"')
         + circle(237, 237, 231, "none", ' stroke="#4A2CA6" stroke-width="10" stroke-dasharray="30 30.47" stroke-linecap="round"'))
    points = lambda r, s: "M" + "L".join(f"{cos(i * pi / 12) * (r if i % 2 else s):.0f} {sin(i * pi / 12) * (r if i % 2 else s):.0f}" for i in range(24)) + "z"
    save("bomb/blast", 474, 474, at(237, 237, "".join(shape(points(r, s), c, f' stroke="{c}" stroke-width="18" stroke-linejoin="round"')
         for r, s, c in ((226, 158, "#FF9F43"), (170, 118, STAR), (104, 74, "#FFF3CF")))))


def lessons():
    """How many equal blocks merge: shown before the first match."""
    shapes = {3: ((0, 0), (1, 0), (1, 1)), 4: ((0, 0), (1, 0), (2, 0), (1, 1)), 5: ((0, 0), (1, 0), (2, 0), (0, 1), (2, 1))}
    for n, cells in shapes.items():
        columns = max(x for x, y in cells) + 1
        save(f"lessons/merge-{n}", 158 * columns - 12, 304, group("Soft", {cell: "pink" for cell in cells}))


looks()
board()
effects()
bomb()
lessons()
