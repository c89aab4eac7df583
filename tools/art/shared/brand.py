"""The program's emblem and its name, and the lanterns that rise above them."""
from art.shared.pen import *


def comet_ring(a):
    """The sister world's sign, as on its palace."""
    a.circ(0, 0, 56, INK)
    a.circ(0, 1, 50, GOLD_D)
    a.circ(0, -1, 50, GOLD)
    a.circ(0, 0, 41, "#0A2233")
    a.path("M-36 24Q-14 -8 14 -16L26 4Q-8 4 -33 30Z", "#FF9A6A")
    a.path("M-32 23Q-10 -4 14 -11L20 0Q-8 5 -28 26Z", "#FFE08A")
    a.path(sparkle(17, -8, 25), "#FFF3C8", stroke="#FFF3C8", stroke_width=4, stroke_linejoin="round")


def emblem(a, x, y, s, world="Zantalia"):
    """A paper lantern that carries the Z. 100 high at s 1."""
    if world == "Dazmora":
        a.open(transform=f"translate({n(x)} {n(y)}) scale({n2(s)})")
        comet_ring(a)
        return a.close()
    a.open(transform=f"translate({n(x)} {n(y)}) scale({n2(s)})")
    a.stroke("M-9 -50Q-9 -60 0 -60T9 -50", INK, 5)
    a.path("M-25 -42H25Q50 -22 50 2T25 42H-25Q-50 26 -50 2T-25 -42Z", INK, stroke=INK, stroke_width=9, stroke_linejoin="round")
    a.path("M-25 -42H25Q50 -22 50 2T25 42H-25Q-50 26 -50 2T-25 -42Z", a.lin((0, "#FFD668"), (.55, "#FF9A57"), (1, "#F0574F")))
    a.path("M-25 -42H-10Q-34 -20 -34 2T-10 42H-25Q-50 26 -50 2T-25 -42Z", "#FFF0B0", opacity=.35)
    a.path("M25 -42H10Q34 -20 34 2T10 42H25Q50 26 50 2T25 -42Z", "#B02E5C", opacity=.22)
    a.rect(-27, -50, 54, 11, "#5E469A", r=5, stroke=INK, stroke_width=4)
    a.rect(-27, 38, 54, 11, "#5E469A", r=5, stroke=INK, stroke_width=4)
    a.stroke("M-19 -19H17L-18 21H21", INK, 19)
    a.stroke("M-19 -19H17L-18 21H21", "#FFFAF0", 11.5)
    a.close()


LETTERS = {  # lines on a baseline at 0: path and width
    "Z": ("M2 -60H42L1 0H46", 46), "a": ("M46 -22A23 22 0 1 1 0 -22A23 22 0 1 1 46 -22M46 -43V0", 46), "n": ("M0 -42V0M0 -22A20 20 0 0 1 40 -22V0", 40),
    "t": ("M11 -60V-15Q11 0 25 0M0 -42H25", 26), "l": ("M0 -66V-14Q0 0 13 0", 12), "i": ("M0 -42V0", 0),
    "D": ("M0 -60V0H14A30 30 0 0 0 14 -60H0", 44), "z": ("M0 -42H34L0 0H36", 36), "o": ("M46 -22A23 22 0 1 1 0 -22A23 22 0 1 1 46 -22", 46),
    "m": ("M0 -42V0M0 -24A17 18 0 0 1 34 -24V0M34 -24A17 18 0 0 1 68 -24V0", 68), "r": ("M0 -42V0M0 -22Q2 -42 24 -42", 24),
    # of the partners' names
    "B": ("M0 -60V0H21A17 17 0 0 0 21 -33H0M0 -60H18A13.500 13.500 0 0 1 18 -33", 38), "O": ("M56 -30A28 30 0 1 1 0 -30A28 30 0 1 1 56 -30", 56),
    "P": ("M0 0V-60H21A18 18 0 0 1 21 -24H0", 39), "Q": ("M56 -30A28 30 0 1 1 0 -30A28 30 0 1 1 56 -30M36 -16L56 3", 56), "T": ("M0 -60H46M23 -60V0", 46),
    "b": ("M0 -66V0M46 -22A23 22 0 1 1 0 -22A23 22 0 1 1 46 -22", 46), "e": ("M2 -22H46A23 22 0 1 0 38 -5", 46),
    "g": ("M46 -22A23 22 0 1 1 0 -22A23 22 0 1 1 46 -22M46 -43V2Q46 20 24 20Q11 20 5 14", 46), "h": ("M0 -66V0M0 -22A20 20 0 0 1 40 -22V0", 40),
    "s": ("M32 -38Q26 -43 17 -43Q2 -43 2 -32Q2 -23 17 -21Q33 -19 33 -10Q33 1 16 1Q4 1 0 -6", 33), "u": ("M0 -42V-20A20 20 0 0 0 40 -20M40 -42V0", 40),
    "x": ("M0 -42L36 0M36 -42L0 0", 36),
}


def word(a, x, y, s=1.0, text="Zantalia"):
    """Left end and baseline at x, y; answers the width."""
    lines, stars, at = [], [], 0
    for c in text:
        d, w = LETTERS[c]
        lines.append((d, at))
        if c == "i":
            stars.append(at)
        at += w + 23
    a.open(transform=f"translate({n(x)} {n(y)}) scale({n2(s)})")
    for colour, width, dy in ((INK, 25, 5), (INK, 25, 0), ("#F0A05A", 13, 3), ("#FFF6E2", 13, 0)):
        for d, q in lines:
            a.raw(f'<path transform="translate({n(q)} {dy})" d="{d}" fill="none" stroke="{colour}" stroke-width="{width}" stroke-linecap="round" stroke-linejoin="round"/>')
        if colour == INK:
            for q in stars:
                a.path(sparkle(q, -65 + dy, 19), INK, stroke=INK, stroke_width=11, stroke_linejoin="round")
    for q in stars:
        a.path(sparkle(q, -65, 19), GOLD, stroke=GOLD, stroke_width=2, stroke_linejoin="round")
        a.path(sparkle(q, -65, 10), "#FFF6D0")
    if text == "Dazmora":
        comet(a, lines[4][1])
    a.close()
    return (at - 23) * s


def comet(a, o):
    """It crosses the o of the name, and its tail runs over the last letters and out of the word."""
    x, y = o + 20, -50
    tail = f"M{x} {y - 9}Q{x + 110} {y - 26} {x + 262} {y - 40}Q{x + 130} {y - 4} {x} {y + 9}Z"
    a.path(tail, INK, stroke=INK, stroke_width=9, stroke_linejoin="round")
    a.path(tail, a.lin((0, "#FFE08A"), (.6, GOLD), (1, "#FF9A57"), across=True))
    a.path(sparkle(x, y, 25), INK, stroke=INK, stroke_width=12, stroke_linejoin="round")
    a.path(sparkle(x, y, 25), GOLD, stroke=GOLD, stroke_width=3, stroke_linejoin="round")
    a.path(sparkle(x, y, 13), "#FFF6D0")


def sky_lantern(a, x, y, s, c):
    a.glow(x, y, 74 * s, None, lit(c, .3), .55)
    a.path(f"M{x - 15 * s:.1f} {y + 22 * s:.1f}Q{x - 27 * s:.1f} {y - 6 * s:.1f} {x - 17 * s:.1f} {y - 21 * s:.1f}Q{x:.1f} {y - 31 * s:.1f} {x + 17 * s:.1f} {y - 21 * s:.1f}"
           f"Q{x + 27 * s:.1f} {y - 6 * s:.1f} {x + 15 * s:.1f} {y + 22 * s:.1f}Z", a.lin((0, shade(c, .1)), (.55, lit(c, .45)), (1, "#FFF8DC")))
    a.path(f"M{x + 5 * s:.1f} {y - 26 * s:.1f}Q{x + 14 * s:.1f} {y - 2 * s:.1f} {x + 7 * s:.1f} {y + 22 * s:.1f}H{x + 15 * s:.1f}Q{x + 27 * s:.1f} {y - 6 * s:.1f} {x + 17 * s:.1f} {y - 21 * s:.1f}Z", shade(c, .2), opacity=.3)
    a.ell(x, y + 22 * s, 15 * s, 3.6 * s, "#FFFDF0")
