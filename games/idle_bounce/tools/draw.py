#!/usr/bin/env python3
"""Writes the pictures of the game. Standard library only: python3 draw.py"""
import sys
from math import cos, pi, sin
from pathlib import Path

sys.path.append(str(Path(__file__).resolve().parents[3] / "tools"))
from svg import circle, line, mix, rect, saver  # noqa: E402

PICTURES = Path(__file__).parent.parent / "content/pictures"
save = saver(PICTURES)
WHITE, SHADE, INK = "#FFFFFF", "#1B2140", "#2B3052"
STAR, STAR_LIP, STAR_INK = "#FFCB3D", "#C98500", "#6B4300"
LIGHT, DARK = "#9BD147", "#3C6409"
STAR_PATH = "M0-19l5.6 12.3 13.4 1.5-10 9.1 2.8 13.3L0 9.6l-11.8 6.6L-9 2.9l-10-9.1 13.4-1.5z"


def shape(path, fill, width=0):
    """A filled path; `width` rounds its corners."""
    return f'<path d="{path}" fill="{fill}"' + (f' stroke="{fill}" stroke-width="{width}" stroke-linejoin="round"/>' if width else "/>")


def at(x, y, body, scale=1):
    return f'<g transform="translate({x} {y}){f" scale({scale})" if scale != 1 else ""}">{body}</g>'


def ray(angle, r):
    return f"{cos(angle * pi / 180) * r:.1f} {sin(angle * pi / 180) * r:.1f}"


# name: face, lip, mark; a mark is drawn round 0, 0 on a face of radius 40
BALLS = {
    "01-plain": ("#2F96EE", "#0E4F8E", lambda c: ""),
    "02-ring": ("#E8502F", "#8E2212", lambda c: circle(0, 0, 18.5, "none", f' stroke="{c}" stroke-width="9"')),
    "03-diamond": ("#8E6CF0", "#4A2CA6", lambda c: shape("M0-19L17 0 0 19-17 0z", c, 8)),
    "04-stripe": ("#FF9F43", "#9A4A06", lambda c: shape("M-39-9Q0-17 39-9V9Q0 1-39 9z", c)),
    "05-flower": ("#F4508F", "#971B4E", lambda c: "".join(circle(x, y, 11.5, c) for x in (-9, 9) for y in (-9, 9)) + circle(0, 0, 8, c)),
    "06-triangle": ("#16A5AE", "#07575E", lambda c: shape("M0-18L17 11H-17z", c, 9)),
    "07-moon": ("#4B5796", "#232B58", lambda c: shape("M8-21A22 22 0 1 0 21 9 18 18 0 0 1 8-21z", c, 3)),
    "08-cross": ("#C45FD6", "#6E2080", lambda c: line("M0-17V17M-17 0H17", c, 13)),
    "09-dots": ("#B07A4A", "#5E3A1A", lambda c: "".join(circle(x, y, 7.5, c) for x, y in ((0, -17), (-16, -3), (16, -3), (-10, 15), (10, 15)))),
    "10-bolt": ("#2B3052", "#0F1226", lambda c: shape("M5-23L-14 4H-1L-5 23 14-5H1z", c, 5)),
}
PRESTIGE = {
    "11-crown": ("#E8502F", lambda c: shape("M-16 12L-20-11-9-3 0-16 9-3 20-11 16 12z", c, 5)),
    "12-heart": ("#F4508F", lambda c: shape("M0 16L-15 1A9.5 9.5 0 0 1 0-10 9.5 9.5 0 0 1 15 1z", c, 6)),
    "13-star": ("#8E6CF0", lambda c: at(0, 1, shape(STAR_PATH, c, 6), .95)),
    "14-wave": ("#2F96EE", lambda c: line("M-18-8Q-9-18 0-8T18-8M-18 9Q-9-1 0 9T18 9", c, 8)),
    "15-eye": ("#2B3052", lambda c: shape("M-22 0Q0-25 22 0 0 25-22 0z", c, 3) + circle(0, 0, 8.5, "#2B3052")),
}


def ball(face, edge, mark):
    """80 x 88: radius 40 and a lip of 8."""
    shine = circle(28, 26, 9, WHITE) if not mark(WHITE) else line("M8 31.5A33 33 0 0 1 31.5 8", WHITE, 5, ' stroke-opacity=".6"')
    return circle(40, 48, 40, edge) + circle(40, 40, 40, face) + at(40, 40, mark(mix(face, WHITE, .82))) + shine


def prestige_ball(face, mark):
    """104 x 112: a star-yellow rim with twelve teeth, so that the outline tells it too."""
    rim = "M" + "L".join(ray(i * 15, 47 if i % 2 else 39) for i in range(24)) + "z"
    return (at(52, 60, shape(rim, STAR_LIP, 8)) + at(52, 52, shape(rim, STAR, 8)) + circle(52, 52, 35, mix(face, SHADE, .35)) + circle(52, 53, 33, face)
            + at(52, 52, mark(WHITE)) + line("M27 46Q30 34 40 29", WHITE, 5, ' stroke-opacity=".5"'))


def balls():
    for name, look in BALLS.items():
        save(f"balls/ball-{name}", 80, 88, ball(*look))
    for name, look in PRESTIGE.items():
        save(f"balls/prestige-{name}", 104, 112, prestige_ball(*look))


def field():
    save("field/circle-tint", 136, 146, circle(68, 78, 68, "#A0A0A0") + circle(68, 68, 68, WHITE))
    save("field/hit-ring-tint", 166, 166, circle(83, 83, 78, "none", ' stroke="#fff" stroke-width="8"'))
    fade = '<defs><linearGradient id="f"><stop offset="0" stop-color="#fff" stop-opacity="0"/><stop offset="1" stop-color="#fff" stop-opacity=".5"/></linearGradient></defs>'
    save("field/trail-tint", 220, 64, fade + shape("M220 0L0 29v6L220 64z", "url(#f)"), ' data-pivot="1 0.5"')
    save("field/walls", 132, 132, rect(0, 0, 132, 132, 48, WHITE) + rect(14, 14, 104, 104, 36, "#EFF7E1"), ' data-slices="56 56 56 56"')
    save("field/spark-tint", 24, 24, circle(12, 12, 12, WHITE))
    arms = "".join(f'<path transform="rotate({a})" d="M30 0C70-60 150-50 190 20"/>' for a in range(0, 360, 60))
    save("field/swirl-tint", 420, 420, f'<g transform="translate(210 210)" fill="none" stroke="#fff" stroke-width="20" stroke-linecap="round">{arms}</g>')


def coin(x, y, r):
    return circle(x, y + r * .14, r, STAR_LIP) + circle(x, y, r, STAR) + circle(x, y, round(r * .54, 1), "none", f' stroke="{STAR_LIP}" stroke-width="{round(r * .2, 1)}"')


def disc(face, edge, picture):
    """120 x 128, for panels and the shop."""
    return circle(60, 68, 60, edge) + circle(60, 60, 60, face) + at(60, 60, picture)


def hand(c):
    return rect(-9, -22, 18, 48, 9, c) + shape("M-9 8H16a12 12 0 0 1 12 12v3a14 14 0 0 1-14 14H2Q-6 37-12 30L-23 17q-5-8 3-11 5-1 11 6z", c)


def rewards():
    up = lambda c, w=9: line("M0 17V-17M-13-5L0-18 13-5", c, w)
    save("boosters/tap", 120, 128, disc("#2F96EE", "#0E4F8E", line("M-25-8a25 25 0 0 1 50 0", WHITE, 8) + hand(WHITE)))
    save("boosters/speed", 120, 128, disc("#E8502F", "#8E2212", line("M-24-20L-4 0-24 20M4-20L24 0 4 20", WHITE, 12)))
    save("boosters/income", 120, 128, disc(LIGHT, DARK, coin(-14, 0, 25) + at(29, 0, up(DARK, 10))))
    save("boosters/size", 120, 128, disc("#8E6CF0", "#4A2CA6", circle(0, 0, 15, WHITE) + line("M-17-32H-32V-17M17-32H32V-17M-17 32H-32V17M17 32H32V17", WHITE, 8)))
    save("boosters/power", 120, 128, disc("#FF9F43", "#9A4A06", at(0, 0, shape("M5-23L-14 4H-1L-5 23 14-5H1z", WHITE, 5), 1.45)))
    # The same as small one-coloured signs (48), where the common icons have none
    view = ' viewBox="-24 -24 48 48"'
    save("boosters/tap-icon-tint", 48, 48, line("M-17-4a17 17 0 0 1 34 0", WHITE, 6) + at(0, 1, hand(WHITE), .58), view)
    save("boosters/income-icon", 68, 48, coin(20, 22, 18) + at(54, 24, up(DARK, 9), .75))
    top, low = "#6BEBD2", "#1F9C87"
    gem = shape("M-20-30H20L38-6 0 34-38-6z", low, 9) + shape("M-20-30H20L38-6H-38z", top, 9) + shape("M-17-6H17L0 33z", top) + shape("M-17-6L0-30 17-6z", "#D6FFF7")
    save("rewards/gem", 88, 80, at(44, 38, gem))
    # An hourglass whose sand runs, with the sign for fast
    glass = (rect(-27, -38, 54, 12, 6, WHITE) + rect(-27, 26, 54, 12, 6, WHITE) + shape("M-18-26H18Q18-8 5 0 18 8 18 26H-18Q-18 8-5 0-18-8-18-26z", "#C1E0FA")
             + shape("M-12-14H12Q9-5 0 1-9-5-12-14zM-15 26Q-13 12 0 11 13 12 15 26z", STAR))
    save("rewards/time-warp", 120, 128, disc("#6C57D2", "#3A2A8E", at(-10, 0, glass) + line("M26-12L38 0 26 12", WHITE, 9)))
    save("rewards/multiplier", 120, 128, disc("#F4508F", "#971B4E", line("M-27-10L-7 12M-7-10L-27 12", WHITE, 11) + line("M7-12Q11-22 20-22 31-21 31-11 31-4 7 19H33", WHITE, 11)))
    save("rewards/coin", 96, 103, coin(48, 48, 48))
    moon = shape("M8-21A22 22 0 1 0 21 9 18 18 0 0 1 8-21z", "#8C98F5", 3)
    save("rewards/while-away", 132, 128, at(54, 54, moon, 2.2) + coin(66, 100, 18) + coin(102, 92, 25))


balls()
field()
rewards()
