#!/usr/bin/env python3
"""Draws the pictures of the colour gates into content/: run `python3 tools/draw_pictures.py`."""
import math
import pathlib

CONTENT = pathlib.Path(__file__).parent.parent / "content"
# name, face, lip and mark; the order is the one of the palette: 1, 2, 3, 4
COLORS = [("yellow", "#FFC626", "#B97A00"), ("pink", "#F4508F", "#A31C52"),
          ("mint", "#6BEBD2", "#1F9C87"), ("blue", "#35A6FA", "#1467A8")]
RINGS = [(236, 56), (320, 56)]  # radius of the middle line, thickness
BARS = [127, 262]  # lengths: 8 and 4 of them fill the screen's width with gaps of 8
THICK, GAP, BALL = 56, 8, 55
WHITE, PALE, SLATE, INK = "#FFFFFF", "#C9CDE0", "#98A1CF", "#1B2247"


def n(value):
    text = f"{value:.1f}".removesuffix(".0")
    return "0" if text == "-0" else text


def write(name, box, body, pivot=None, slices=None):
    left, top, width, height = box
    file = CONTENT / f"{name}.svg"
    file.parent.mkdir(parents=True, exist_ok=True)
    extra = (f' data-pivot="{pivot}"' if pivot else "") + (f' data-slices="{slices}"' if slices else "")
    file.write_text(f'<svg xmlns="http://www.w3.org/2000/svg" width="{n(width)}" height="{n(height)}" '
                    f'viewBox="{n(left)} {n(top)} {n(width)} {n(height)}"{extra}>{body}</svg>\n')


def mark(color, place, scale):
    """One mark of a colour's pattern; the chevron points to +y."""
    name, _, dark = color
    if name == "yellow":
        return ""
    if name == "mint":
        return f'<circle transform="{place}" r="{n(9 * scale)}" fill="{dark}"/>'
    path = "M-12-8L12 8" if name == "pink" else "M-13-6L0 6 13-6"
    return (f'<path transform="{place} scale({scale:.2f})" d="{path}" fill="none" stroke="{dark}" stroke-width="8" '
            'stroke-linecap="round" stroke-linejoin="round"/>')


# --- Rings: a quarter, drawn in the upper right; its pivot is the ring's centre ---
def arc(radius, thick):
    gap = (thick / 2 + GAP / 2) / radius
    a, b = gap, math.pi / 2 - gap
    size = radius + thick // 2
    path = (f"M{n(radius * math.sin(a))} {n(-radius * math.cos(a))}"
            f"A{radius} {radius} 0 0 1 {n(radius * math.sin(b))} {n(-radius * math.cos(b))}")
    line = '<path d="%s" fill="none" stroke="%s" stroke-width="%s" stroke-linecap="round"/>'
    box = (0, -size, size, size)
    steps = max(1, round((b - a) * radius / 51))
    for color in COLORS:
        marks = "".join(mark(color, f"rotate({n(math.degrees(a + (b - a) * i / steps) - 90)}) translate({radius} 0)", thick / 52)
                        for i in range(steps + 1))
        write(f"rings/arc-{radius}-{color[0]}", box, line % (path, color[1], thick) + marks, "0 0")
    write(f"rings/arc-{radius}-lip-tint", box, line % (path, WHITE, thick), "0 0")
    rim = 60  # the glow reaches beyond the quarter
    wide = size + 2 * rim
    write(f"rings/arc-{radius}-glow-tint", (-rim, -size - rim, wide, wide), glow(path, thick), f"{rim / wide:.4f} {rim / wide:.4f}")


def glow(path, thick):
    """A soft light without a filter: many thin veils."""
    veils = "".join(f'<path d="{path}" stroke-width="{thick + 4 + 8 * i}"/>' for i in range(14))
    return f'<g fill="none" stroke="#fff" stroke-opacity=".065" stroke-linecap="round">{veils}</g>'


def bar(length):
    half, height = length / 2, THICK
    box = (-half, -height / 2, length, height)
    end = half - height / 2
    shape = '<rect x="%s" y="%s" width="%s" height="%s" rx="%s" fill="%%s"/>' % tuple(map(n, (*box, height / 2)))
    steps = max(1, round(2 * end / 51))
    for color in COLORS:
        marks = "".join(mark(color, f"translate({n(-end + 2 * end * i / steps)} 0) rotate(-90)", 1.08) for i in range(steps + 1))
        write(f"bars/bar-{length}-{color[0]}", box, shape % color[1] + marks)
    write(f"bars/bar-{length}-lip-tint", box, shape % WHITE)
    write(f"bars/bar-{length}-glow-tint", (-half - 60, -height / 2 - 60, length + 120, height + 120), glow(f"M{n(-end)} 0H{n(end)}", THICK))


def walls():
    """Pieces that stack without a seam: the marks keep their distance across the joint."""
    for color in COLORS:
        marks = "".join(mark(color, f"translate(0 {y}) rotate(180)", 1.08) for y in (-50, 0, 50))
        write(f"walls/wall-{color[0]}", (-28, -75, THICK, 150), f'<path d="M-28-75h56v150h-56z" fill="{color[1]}"/>{marks}')


def cave():
    """The cave's left side: as deadly as a thorn, stacks without a seam; mirrored for the right."""
    edge = [(58, 0), (104, 38), (62, 74), (88, 104), (52, 140), (112, 186), (66, 226), (92, 262), (58, 300)]
    outline = lambda inset: "M-20-20" + "".join(f"L{x - inset} {y + shift}" for shift in (-300, 0, 300) for x, y in edge[shift != -300:] if -60 <= y + shift <= 360) + "L-20 320z"
    write("walls/cave", (0, 0, 120, 300), shape(outline(0), PALE, 10) + shape(outline(26), SLATE, 10))


# --- The ball ---
def disc_band(radius, x1, x2, turn):
    """The part of a disc between two parallel lines."""
    y1, y2 = math.sqrt(radius ** 2 - x1 ** 2), math.sqrt(radius ** 2 - x2 ** 2)
    return (f'<path transform="rotate({turn})" d="M{n(x1)} {n(-y1)}A{radius} {radius} 0 0 1 {n(x2)} {n(-y2)}V{n(y2)}'
            f'A{radius} {radius} 0 0 1 {n(x1)} {n(y1)}z"/>')


def ball_pattern(name, dark, r=BALL):
    if name == "pink":
        return f'<g fill="{dark}">' + "".join(disc_band(r, x - 5, x + 5, 45) for x in (-40, -13.5, 13.5, 40)) + "</g>"
    if name == "mint":
        spots = [(0, 0)] + [(36 * math.cos(math.radians(a)), 36 * math.sin(math.radians(a))) for a in range(0, 360, 60)]
        return f'<g fill="{dark}">' + "".join(f'<circle cx="{n(x)}" cy="{n(y)}" r="8"/>' for x, y in spots) + "</g>"
    if name == "blue":
        rows = ((-30, 24), (-4, 38), (22, 38))
        lines = "".join(f"M{-w} {n(y + w * .42)}L0 {n(y - 6)} {w} {n(y + w * .42)}" for y, w in rows) + "M-17 45L0 38 17 45"
        return f'<path d="{lines}" fill="none" stroke="{dark}" stroke-width="9" stroke-linecap="round" stroke-linejoin="round"/>'
    return ""


def balls():
    for name, face, dark in COLORS:
        write(f"ball/{name}", (-60, -60, 120, 132),
              f'<circle cy="9" r="{BALL}" fill="{dark}"/><circle r="{BALL}" fill="{face}"/>' + ball_pattern(name, dark),
              f"0.5 {72 / 132:.4f}")
    write("ball/trail-tint", (-50, 0, 100, 210), '<defs><linearGradient id="t" x2="0" y2="1"><stop stop-color="#fff" stop-opacity=".55"/>'
          '<stop offset="1" stop-color="#fff" stop-opacity="0"/></linearGradient></defs>'
          '<path d="M-50 0L-16 194a16 16 0 0 0 32 0L50 0z" fill="url(#t)"/>', "0.5 1")
    write("ball/drop-tint", (-14, -14, 28, 28), '<circle r="14" fill="#fff"/>')


# --- The thirty characters: white porcelain over the coloured ball, never one of the four colours ---
def eye(x, y=-6, r=13, dx=0, dy=-3):
    p = r * .52
    return (f'<circle cx="{n(x)}" cy="{n(y)}" r="{n(r)}" fill="#fff"/><circle cx="{n(x + dx)}" cy="{n(y + dy)}" r="{n(p)}" fill="{INK}"/>'
            f'<circle cx="{n(x + dx + p * .35)}" cy="{n(y + dy - p * .35)}" r="{n(p * .32)}" fill="#fff"/>')


def eyes(x=18, y=-6, r=13, dy=-3):
    return eye(-x, y, r, 1, dy) + eye(x, y, r, -1, dy)


def line(d, color=INK, width=6):
    return (f'<path d="{d}" fill="none" stroke="{color}" stroke-width="{width}" stroke-linecap="round" stroke-linejoin="round"/>')


def shape(d, fill=WHITE, round_=0):
    edge = f' stroke="{fill}" stroke-width="{round_}" stroke-linejoin="round"' if round_ else ""
    return f'<path d="{d}" fill="{fill}"{edge}/>'


def toy(d, fill=WHITE, lip=SLATE, round_=6, down=6):
    """A solid part: its lip below it."""
    return f'<g transform="translate(0 {down})">{shape(d, lip, round_)}</g>{shape(d, fill, round_)}'


def both(part):
    return part + f'<g transform="scale(-1 1)">{part}</g>'


def oval(x, y, a, b, fill=WHITE, turn=0):
    spin = f' transform="rotate({turn} {n(x)} {n(y)})"' if turn else ""
    return f'<ellipse cx="{n(x)}" cy="{n(y)}" rx="{n(a)}" ry="{n(b)}" fill="{fill}"{spin}/>'


SMILE = line("M-10 18q10 9 20 0")
SMALL_SMILE = line("M-7 16q7 6 14 0")

CHARACTERS = [
    # name, behind the ball, over the ball
    ("plain", "", oval(-19, -26, 15, 10, turn=-38)),
    ("eyes", "", eyes() + SMILE),
    ("one-eye", "", eye(0, -6, 25, 0, -4) + line("M-9 31q9 7 18 0")),
    ("sleeper", "", shape("M-50-18q50-14 100 0v10q-4 24-24 24-16 0-26-12-10 12-26 12-20 0-24-24z", WHITE, 4)
     + line("M-33-4q9 9 18 0M15-4q9 9 18 0", INK, 6)),
    ("reader", "", both(f'<circle cx="21" cy="-6" r="18" fill="#fff" stroke="{INK}" stroke-width="6"/>' + line("M39-8l12-5"))
     + line("M-4-8q4-4 8 0") + f'<circle cx="-20" cy="-8" r="7" fill="{INK}"/><circle cx="20" cy="-8" r="7" fill="{INK}"/>' + SMALL_SMILE.replace("16", "23")),
    ("cat", both(toy("M18-48L46-74 50-26z") + shape("M30-48L43-61 45-38z", PALE, 4)),
     eyes(19, -8, 12) + oval(0, 9, 6, 4.5, INK) + line("M-7 18q7 6 14 0", INK, 5) + both(line("M20 12l22-4M20 20l22 4", INK, 4))),
    ("rabbit", both(toy("M8-50C2-84 12-98 20-96 32-94 34-70 27-44z") + line("M19-82q4 14 0 30", PALE, 8)),
     eyes(18, -8, 12) + oval(0, 8, 6, 4.5, INK) + shape("M-8 17h7v11h-7zM1 17h7v11h-7z", WHITE, 3)),
    ("bear", both(toy("M24-44a16 16 0 1 1 24 20z") + oval(39, -42, 8, 8, PALE)),
     eyes(20, -12, 10) + oval(0, 13, 22, 17) + oval(0, 6, 8, 6, INK) + line("M0 10v7M-7 20q7 5 14 0", INK, 4)),
    ("panda", both(toy("M24-44a16 16 0 1 1 24 20z", SLATE, "#626DA6")),
     both(oval(20, -6, 14, 18, INK, 28)) + eyes(18, -8, 9, -1) + oval(0, 14, 8, 6, INK) + line("M-8 25q8 6 16 0", INK, 5)),
    ("deer", both(line("M16-50C20-66 26-72 28-92M24-70q14-2 18-16", SLATE, 10) + line("M16-53C20-69 26-75 28-94M24-73q14-2 18-16", WHITE, 9)
                  + toy("M40-36q12-14 24-12-4 16-18 22z")),
     eyes(20, -8, 12) + oval(0, 15, 12, 9) + oval(0, 12, 6, 4.5, INK)),
    ("owl", both(toy("M16-50q18-2 28-20 6 18 2 36z")),
     both(oval(20, -8, 22, 22, PALE)) + eyes(20, -8, 17, 0) + toy("M-7 8h14L0 20z", WHITE, SLATE, 5, 3)),
    ("chick", toy("M-4-50q-16-6-16-22 14 2 18 12-2-18 8-26 8 12 3 27 6-9 17-9-2 14-16 18z", round_=3),
     eyes(21, -10, 11) + toy("M-14 8L0 0 14 8 0 17z", WHITE, SLATE, 6, 4)),
    ("pig", both(toy("M18-48Q38-66 52-58 54-40 44-28z") + shape("M32-47q8-6 13-5 0 8-4 13z", PALE, 3)),
     eyes(20, -13, 10) + oval(0, 13, 21, 15, SLATE) + oval(0, 10, 21, 15) + both(oval(7.5, 10, 4, 6, INK))),
    ("frog", both('<g transform="translate(26 -44)">' + oval(0, 5, 21, 21, SLATE) + oval(0, 0, 21, 21) + "</g>"),
     f'<circle cx="-25" cy="-46" r="11" fill="{INK}"/><circle cx="25" cy="-46" r="11" fill="{INK}"/>'
     '<circle cx="-21" cy="-50" r="3.5" fill="#fff"/><circle cx="29" cy="-50" r="3.5" fill="#fff"/>' + line("M-28 4q28 26 56 0", INK, 7)),
    ("bee", both(line("M12-46q2-26 20-32", WHITE, 7) + oval(33, -76, 10, 10, SLATE) + oval(33, -80, 10, 10)
                 + oval(62, 2, 26, 15, SLATE, -24) + oval(62, -4, 26, 15, WHITE, -24)), eyes() + SMILE),
    ("robot", line("M0-50v-22", WHITE, 8) + oval(0, -76, 11, 11, SLATE) + oval(0, -80, 11, 11) + both(toy("M50-14h12v24H50z")),
     shape("M-32-20h64v30h-64z", WHITE, 14) + shape("M-30-18h60v26h-60z", INK, 6) + both(shape("M12-11h10v12H12z", WHITE, 5)) + line("M-12 29h24")),
    ("ninja", toy("M44-14L80-34 74-16z") + toy("M46-10L82-6 70 8z"),
     shape("M-52.500-16.500Q0-30 52.500-16.500L54.500 8Q0 20-54.500 8z", INK) + eyes(19, -5, 12, 0)
     + line("M-30-17l17 6M30-17l-17 6", INK, 8)),
    ("pirate", toy("M40-34L72-42 66-26z") + toy("M42-32L70-18 56-8z"),
     toy("M-50-22A55 55 0 0 1 50-22Q0-40-50-22z", round_=4, down=4) + both(oval(20, -40, 4.5, 4.5, SLATE)) + oval(0, -45, 4.5, 4.5, SLATE)
     + eye(-18, -3, 13, 1, -1) + line("M4-20L50 6", INK, 5) + shape("M7-12h24q0 24-12 24T7-12z", INK, 4) + SMILE.replace("18", "22")),
    ("cowboy", "", eyes(18, 0, 12, -2) + line("M-10 23q10 8 20 0")
     + toy("M-30-30C-30-70-22-84-12-82-4-80-4-74 0-74S4-80 12-82C22-84 30-70 30-30z") + shape("M-31-40h62v10h-62z", SLATE)
     + toy("M-74-42C-56-24-30-28 0-28S56-24 74-42C68-14 34-16 0-16S-68-14-74-42z")),
    ("gentleman", "", toy("M-28-84h56l-4 46h-48z") + shape("M-27.500-52h55l-1 12h-53z", SLATE) + toy("M-46-38h92v6h-92z", round_=8)
     + eye(-18, 0, 11, 1, -1) + f'<circle cx="19" cy="0" r="17" fill="#fff" stroke="{INK}" stroke-width="5"/><circle cx="18" cy="-1" r="7" fill="{INK}"/>'
     + line("M34 10q8 14 0 28", INK, 4) + line("M-10 26q10 6 18-2", INK, 5)),
    ("cook", "", toy("M-30-34V-52C-56-54-50-88-26-80-18-100 18-100 26-80 50-88 56-54 30-52V-34z") + line("M-12-50v-12M12-50v-12", PALE, 6)
     + shape("M-31-42h62v10h-62z", PALE, 4) + eyes(18, -4, 12, -1) + shape("M0 13C-8 6-20 10-34 22-20 28-6 27 0 20 6 27 20 28 34 22 20 10 8 6 0 13z", INK, 3)),
    ("party", "", toy("M0-94L30-40Q0-28-30-40z") + shape("M-9-75L17-63 22-53-15-66zM-21-55L27-43 29-40Q20-36 12-35L-26-45z", SLATE)
     + oval(0, -92, 11, 11, SLATE) + oval(0, -95, 11, 11) + eyes(18, -4, 12) + shape("M-13 16h26q-2 17-13 17T-13 16z", INK, 5) + shape("M-8 17h16v3H-8z", WHITE, 3)),
    ("listener", line("M-58-2C-62-84 62-84 58-2", SLATE, 12) + line("M-58-8C-62-88 62-88 58-8", WHITE, 11),
     both(toy("M52-18h10q6 0 6 8v22q0 8-6 8H52z") + line("M53-12v26", SLATE, 7)) + line("M-28-4q9-11 18 0M10-4q9-11 18 0", INK, 7) + SMILE),
    ("skier", "", toy("M-50-30C-46-82 46-82 50-30z") + line("M-24-40v-18M0-40v-24M24-40v-18", PALE, 7) + shape("M-50-36Q0-52 50-36V-24Q0-40-50-24z", SLATE, 8)
     + oval(0, -74, 16, 16, SLATE) + oval(0, -79, 16, 16) + eyes(18, -2, 12, -1) + line("M-10 22q10 8 20 0")),
    ("wizard", "", toy("M-34-36C-22-58-18-82 12-97 20-92 28-88 34-76 26-80 18-80 16-74 22-60 28-46 34-36z") + toy("M-58-34Q0-54 58-34 40-20 0-24-40-20-58-34z")
     + shape("M-2-72l3 7 7 1-5 5 1 8-6-4-7 4 2-8-6-5 8-1z", SLATE, 2) + eyes(18, -3, 11, -1) + shape("M-24 13Q0 5 24 13 20 36 0 48-20 36-24 13z", WHITE, 5) + line("M-8 20q8 6 16 0", INK, 5)),
    ("viking", both(toy("M40-40C62-42 66-58 62-80 82-62 80-28 48-20z")),
     toy("M-50-24A56 56 0 0 1 50-24Q0-38-50-24z", round_=8) + shape("M-5-60h10v44q-5 8-10 0z", SLATE, 3) + both(oval(28, -38, 4.5, 4.5, SLATE))
     + eyes(20, -3, 12, -1) + shape("M-20 19Q0 8 20 19L12 30 0 25-12 30z", WHITE, 4)),
    ("unicorn", toy("M-11-50L0-99 11-50z") + line("M-6-66L8-71M-3-80L5-83", SLATE, 5) + both(toy("M24-46Q38-72 50-68 54-48 44-30z")),
     eyes(19, -6, 13) + both(line("M31-14l8-5M32-6l9-1", INK, 5)) + SMALL_SMILE),
    ("astronaut", line("M40-50L58-74", WHITE, 7) + oval(60, -75, 9, 9, SLATE) + oval(60, -78, 9, 9) + both(toy("M58-16h12v32H58z")),
     f'<circle cy="6" r="62" fill="none" stroke="{SLATE}" stroke-width="12"/><circle r="62" fill="none" stroke="#fff" stroke-width="12"/>'
     + eyes(17, 0, 12) + SMILE.replace("18", "22") + line("M-40-18Q-34-34-18-41", WHITE, 8) + '<circle cx="-4" cy="-45" r="4" fill="#fff"/>'),
    ("angel", '<ellipse cy="-72" rx="32" ry="11" fill="none" stroke="%s" stroke-width="9"/><ellipse cy="-77" rx="32" ry="11" fill="none" stroke="#fff" stroke-width="9"/>' % SLATE
     + both(toy("M44 12C58 8 60-4 66-22 76-36 94-38 97-28 98-16 92-10 88-8 94 0 86 8 80 8 82 18 62 26 46 22z") + line("M66 0q12-2 20-10M62 12q10 0 16-5", PALE, 5)),
     line("M-28-6q9 9 18 0M10-6q9 9 18 0", INK, 7) + SMILE),
    ("king", "", toy("M-36-38L-44-80-22-62 0-92 22-62 44-80 36-38Q0-50-36-38z") + shape("M-35-44Q0-56 35-44l-1 9Q0-47-34-35z", SLATE, 3)
     + both(oval(44, -82, 7, 7)) + oval(0, -92, 8, 8) + shape("M0-74l7 9-7 9-7-9z", SLATE, 3) + eyes(18, -4, 13) + SMILE.replace("18", "20")),
]


def characters():
    """One picture each: what stands behind the ball is cut out along its edge, so it can be drawn over it."""
    cut = ('<defs><clipPath id="c"><path clip-rule="evenodd" d="M-110-110h220v200h-220zM-54 0a54 54 0 1 0 108 0 54 54 0 1 0-108 0z"/>'
           '</clipPath></defs><g clip-path="url(#c)">%s</g>')
    for number, (name, behind, over) in enumerate(CHARACTERS, 1):
        write(f"characters/{number:02}-{name}", (-100, -104, 200, 184), (cut % behind if behind else "") + over, f"0.5 {80 / 184:.4f}")


# --- Things on the course ---
def sector(radius, start, end, fill):
    """A slice; degrees run clockwise from the top."""
    point = lambda r, a: f"{n(r * math.sin(math.radians(a)))} {n(-r * math.cos(math.radians(a)))}"
    return (f'<path d="M0 0L{point(radius, start)}A{radius} {radius} 0 {int(end - start > 180)} 1 {point(radius, end)}z" fill="{fill}"/>')


def changers():
    """The white coin stays, the face on it turns. One face for each set of colours that a changer may give."""
    write("things/changer", (-52, -52, 104, 114), '<circle cy="9" r="52" fill="#151B3D"/><circle r="52" fill="#fff"/>', f"0.5 {62 / 114:.4f}")
    for bits in range(1, 16):
        chosen = [i for i in range(4) if bits >> i & 1]
        if len(chosen) < 2:
            continue
        step = 360 / len(chosen)
        face = "".join(sector(42, step * k, step * (k + 1), COLORS[i][1]) for k, i in enumerate(chosen))
        face += "".join(mark(COLORS[i], f"rotate({n(step * (k + .5))}) translate(0 -26)", .72) for k, i in enumerate(chosen))
        write("things/changer-" + "".join(str(i + 1) for i in chosen), (-42, -42, 84, 84), face + '<circle r="11" fill="#fff"/>')


STAR = "M0-19l5.6 12.3 13.4 1.5-10 9.1 2.8 13.3L0 9.6l-11.8 6.6L-9 2.9l-10-9.1 13.4-1.5z"


def star(x, y, scale, fill="#FFCB3D"):
    return (f'<path transform="translate({n(x)} {n(y)}) scale({scale})" d="{STAR}" fill="{fill}" stroke="{fill}" stroke-width="6" stroke-linejoin="round"/>')


def things():
    write("field/sky", (0, 0, 128, 1664), '<defs><linearGradient id="n" x2="0" y2="1"><stop stop-color="#303B75"/><stop offset=".55" stop-color="#262F60"/>'
          '<stop offset="1" stop-color="#1E264F"/></linearGradient></defs><path d="M0 56A56 56 0 0 1 56 0H72a56 56 0 0 1 56 56V1664H0z" fill="url(#n)"/>', slices="60 60 60 4")
    for name, lip, face in (("coin", "#151B3D", "#fff"), ("coin-on-white", "#262F60", "#4B5796")):  # the second one for the screens
        write(f"things/{name}", (-44, -44, 88, 97), f'<circle cy="9" r="44" fill="{lip}"/><circle r="44" fill="{face}"/>'
              + star(0, 3, 1.28, "#C98500") + star(0, -1, 1.28), f"0.5 {53 / 97:.4f}")
    write("things/hub", (-38, -38, 76, 85), f'<circle cy="9" r="38" fill="{SLATE}"/><circle r="38" fill="#fff"/><circle r="13" fill="{PALE}"/>', f"0.5 {47 / 85:.4f}")
    spikes = "".join(f"{'ML'[i > 0]}{n(r * math.sin(i * math.pi / 10))} {n(-r * math.cos(i * math.pi / 10))}" for i in range(20) for r in [(52, 36)[i % 2]]) + "z"
    write("things/thorn", (-60, -60, 120, 120), f'<path d="{spikes}" fill="{PALE}" stroke="{PALE}" stroke-width="8" stroke-linejoin="round"/>'
          f'<circle r="27" fill="{INK}"/>' + line("M-9-9L9 9M9-9L-9 9", WHITE, 8))
    write("things/thorn-lip-tint", (-60, -60, 120, 120), f'<path d="{spikes}" fill="#fff" stroke="#fff" stroke-width="8" stroke-linejoin="round"/>')
    for name, across, down in (("finish", 1080, 90), ("finish-upright", 90, 1665)):
        squares = "".join(f"M{x} {y}h45v45h-45z" for y in range(0, down, 45) for x in range(0, across, 45) if (x + y) // 45 % 2)
        write(f"things/{name}", (0, 0, across, down), f'<path d="M0 0h{across}v{down}H0z" fill="#fff"/><path d="{squares}" fill="#4B5796"/>')
    write("things/finish-flag", (-66, -66, 132, 142), '<circle cy="10" r="66" fill="#151B3D"/><circle r="66" fill="#fff"/>'
          + line("M-24-36V38", INK, 9) + shape("M-20-34Q-6-42 8-34T38-34V4Q22 12 8 4T-20 4z", "#FFCB3D", 5)
          + shape("M-20-34Q-12-39-5-39V-18H-20zM9-34Q22-26 24-29V-13Q12-10 9-13zM-5-18Q2-18 9-13V5Q2 0-5 0zM24-13Q32-12 38-15V4Q32 7 24 7z", "#C98500"), f"0.5 {76 / 142:.4f}")


# --- Screens around the run ---
def key(width, height, radius, face, lip, deep=10):
    return (f'<rect y="{deep}" width="{width}" height="{height}" rx="{radius}" fill="{lip}"/>' if lip else "") + \
        f'<rect width="{width}" height="{height}" rx="{radius}" fill="{face}"/>'


LOCK = "M-14-4V-12a14 14 0 0 1 28 0V-4"


def lock(x, y, scale, fill):
    return (f'<g transform="translate({x} {y}) scale({scale})"><path d="{LOCK}" fill="none" stroke="{fill}" stroke-width="7"/>'
            f'<rect x="-21" y="-5" width="42" height="31" rx="9" fill="{fill}"/></g>')


def levels():
    box = (0, 0, 168, 178)
    write("levels/active", box, key(168, 168, 44, "#4B5796", "#262F60"))
    write("levels/unlock", box, key(168, 168, 44, WHITE, "#C3CCE1"))
    write("levels/lock", box, '<rect y="10" width="168" height="168" rx="44" fill="#D9E0EE"/>' + lock(84, 90, 1.35, "#A3AECA"))
    write("levels/checked", (-30, -30, 60, 60), '<circle r="30" fill="#EEF1F8"/><circle r="24" fill="#1F8F57"/>' + line("M-10 1l7 7L10-7", WHITE, 6))
    card = (0, 0, 300, 312)
    write("characters/card", card, key(300, 300, 48, "#343E76", "#1B2247", 12) + '<ellipse cx="150" cy="234" rx="52" ry="11" fill="#1B2247" opacity=".5"/>')
    write("characters/card-chosen", (-14, -14, 328, 340), '<rect x="-9" y="-9" width="318" height="330" rx="57" fill="none" stroke="#FFCB3D" stroke-width="10"/>')


def modes():
    """The five level modes of the mode menu."""
    ball = lambda x, y, r=19: f'<circle cx="{x}" cy="{y + 5}" r="{r}" fill="#B97A00"/><circle cx="{x}" cy="{y}" r="{r}" fill="#FFC626"/>'
    tones = [color[1] for color in COLORS]
    quarter = "".join(f'<path transform="rotate({90 * i + 20})" d="M13.400-48.200A50 50 0 0 1 48.200-13.400" fill="none" stroke="{tone}" stroke-width="17" stroke-linecap="round"/>'
                      for i, tone in enumerate([WHITE, tones[1], WHITE, tones[3]]))
    arrow = lambda x, y, turn, way="M-17 7L0-9 17 7": f'<path transform="translate({x} {y}) rotate({turn})" d="{way}" fill="none" stroke="#fff" stroke-width="12" stroke-linecap="round" stroke-linejoin="round"/>'
    pictures = {
        "challenge": quarter + ball(0, -2),
        "reserved": ball(0, -40) + arrow(0, 8, 180) + arrow(0, 40, 180),
        "cave": shape("M-56-56H56V-42L36-6 16-42H-16L-36-6-56-42zM-56 56H56V46H24L0 18-24 46H-56z", WHITE, 8) + ball(0, -16, 17),
        "fly": "".join(f'<rect x="24" y="{y}" width="20" height="{h}" rx="9" fill="{t}"/>' for y, h, t in ((-62, 34, WHITE), (-22, 44, tones[0]), (28, 34, WHITE)))
               + line("M-62-18h16M-66 0h12M-62 18h16", WHITE, 9) + ball(-20, -2),
        "split": line("M0-58v22M0-11v22M0 36v22", PALE, 9) + ball(-32, -2, 17) + ball(32, -2, 17) + arrow(-58, 0, -90, "M-11 2L0-9 11 2") + arrow(58, 0, 90, "M-11 2L0-9 11 2"),
    }
    for name, body in pictures.items():
        write(f"modes/{name}", (-90, -90, 180, 180), '<rect x="-90" y="-90" width="180" height="180" rx="44" fill="#343E76"/>' + body)


PRIZES = [("new", "pink"), (10, "blue"), (25, "mint"), (0, "slate"), (99, "yellow"), (50, "blue"), (25, "mint"), (0, "slate")]


def wheel(radius=420):
    """Slice i comes to the pointer when the wheel has turned 45 i to 45 (i + 1) degrees counter-clockwise."""
    tones = {name: (face, lip) for name, face, lip in COLORS} | {"slate": (PALE, "#6C77AE")}
    text = {"pink": "#fff", "blue": "#0B3F69", "mint": "#0C5A4D", "slate": "#5A659C", "yellow": "#6B4300"}
    body = f'<circle r="{radius}" fill="#262F60"/>'
    for i, (prize, tone) in enumerate(PRIZES):
        face, lip = tones[tone]
        body += sector(radius - 26, 45 * i, 45 * i + 45, face)
        if prize == "new":
            inside = (f'<g transform="translate(0 -258) scale(1.12)">{both(toy("M18-48L46-74 50-26z"))}<circle cy="9" r="55" fill="{SLATE}"/><circle r="55" fill="#fff"/>'
                      f'<text y="30" font-size="84" fill="#A31C52">?</text></g>')
        else:
            inside = f'<text y="-284" font-size="92" fill="{text[tone]}">{prize}</text>' + (
                star(0, -222, 1.3, text[tone]) if prize else "")
        body += f'<g transform="rotate({45 * i + 22.5})">{inside}</g>'
    rays = "".join(f"M0 0L{n((radius - 26) * math.sin(math.radians(a)))} {n(-(radius - 26) * math.cos(math.radians(a)))}" for a in range(0, 360, 45))
    body += f'<path d="{rays}" stroke="#262F60" stroke-width="6"/>'
    body += "".join(f'<circle cx="{n((radius - 13) * math.sin(math.radians(a)))}" cy="{n(-(radius - 13) * math.cos(math.radians(a)))}" r="7" fill="#fff"/>' for a in range(0, 360, 45))
    write("wheel/wheel", (-radius, -radius, 2 * radius, 2 * radius), f'<g font-family="Quicksand" font-weight="700" text-anchor="middle">{body}</g>')
    write("wheel/lip", (-radius, -radius, 2 * radius, 2 * radius), f'<circle r="{radius}" fill="#151B3D"/>')
    write("wheel/hub", (-70, -70, 140, 152), f'<circle cy="12" r="70" fill="{SLATE}"/><circle r="70" fill="#fff"/>' + star(0, 4, 1.9, "#C98500") + star(0, -2, 1.9), f"0.5 {82 / 152:.4f}")
    write("wheel/pointer", (-48, -60, 96, 124), toy("M-34-42Q0-62 34-42 40-20 0 48-40-20-34-42z", WHITE, SLATE, 10, 9), "0.5 0.1")


if __name__ == "__main__":
    for ring in RINGS:
        arc(*ring)
    for length in BARS:
        bar(length)
    walls()
    balls()
    characters()
    changers()
    things()
    levels()
    wheel()
    modes()
    cave()
