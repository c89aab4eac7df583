"""Things that several pictures of shops show. (0, 0) is where a thing touches the floor."""
from art.rooms.tailor import WOOD, form, view
from art.shared import compose
from art.shared.symbols import *


def piece(a, file, x, y, s=1.0, flip=False):
    """A thing that stands in a room already."""
    a.open(transform=f"translate({x} {y}) scale({-s if flip else s:g} {s:g})")
    a.raw(compose.part(file).strip())
    a.close()


def at(a, x, y, s=1.0, sx=1):
    a.open(transform=f"translate({x:g} {y:g}) scale({s * sx:g} {s:g})")


def bottle(a, x, y, s, c, kind=0):
    """It glows a little by itself."""
    a.glow(x, y - 16 * s, 30 * s, None, c, .55)
    at(a, x, y, s)
    a.path(("M-5 -34H5V-26Q14 -20 14 -10Q14 0 5 0H-5Q-14 0 -14 -10Q-14 -20 -5 -26Z", "M-5 -38H5V-30L13 -4Q14 0 10 0H-10Q-14 0 -13 -4L-5 -30Z", "M-5 -40H5V-32H10V-3Q10 0 7 0H-7Q-10 0 -10 -3V-32H-5Z")[kind], a.lin((0, mix(c, "#FFFFFF", .65)), (.45, c), (1, mix(c, DUSK, .25))))
    a.path("M-8 -18Q-9 -8 -5 -4", stroke="#FFFFFF", stroke_width=2.400, stroke_linecap="round", opacity=.7)
    a.rect(-5, (-40, -44, -46)[kind], 10, 8, "#A8604A", r=2)
    a.close()


def floor_lamp(a, x, y, s=1.0, c=GOLD, k=.75):
    a.glow(x, y - 150 * s, 130 * s, 150 * s, GLOW, k)
    at(a, x, y, s)
    a.ell(0, 1, 26, 6, INK, opacity=.3)
    a.rect(-2.500, -140, 5, 138, GOLD_D, r=2)
    a.ell(0, -2, 18, 4.500, GOLD_D)
    a.path("M-18 -186H18L34 -140Q0 -130 -34 -140Z", a.lin((0, mix(c, "#FFFFFF", .35)), (1, "#FFEDB4")))
    a.path("M-34 -140Q0 -130 34 -140L34 -136Q0 -126 -34 -136Z", shade(c, .25))
    a.close()


def cat(a, x, y, s=1.0, c="#35294D", sx=1):
    """It sits and looks at whoever looks."""
    at(a, x, y, s, sx)
    a.stroke("M16 -4Q34 -2 32 -20Q31 -28 38 -30", c, 6)
    a.path("M-17 0Q-20 -24 -8 -36H8Q20 -24 18 0Z", c)
    a.path("M-14 -46Q-14 -60 0 -60T14 -46Q14 -33 0 -33T-14 -46Z", mix(c, PLUM5, .22))
    a.path("M-13 -50L-14 -68L-3 -58ZM13 -50L14 -68L3 -58Z", mix(c, PLUM5, .22))
    a.circ(-5.500, -48, 2.300, GOLD_L)
    a.circ(5.500, -48, 2.300, GOLD_L)
    a.path("M-2 -43H2L0 -40.500Z", "#F58FB0")
    a.close()


def stool(a, x, y, s, c):
    at(a, x, y, s)
    a.ell(0, 0, 24, 6, INK, opacity=.3)
    for q in (-15, 11):
        a.rect(q, -38, 5, 40, shade(WOOD, .35), r=2)
    a.path("M-22 -44V-38A22 6 0 0 0 22 -38V-44Z", shade(c, .35))
    a.ell(0, -44, 22, 6.500, c)
    a.ell(2, -45.500, 14, 3.600, lit(c, .5))
    a.close()


def pendant(a, x, y, s, c, k=.6):
    """A lamp on its cord; y is the lower edge of the shade."""
    a.stroke(f"M{x} 0V{y - 30 * s:.0f}", INK, 2.400)
    a.glow(x, y, 130 * s, 110 * s, GLOW, k)
    at(a, x, y, s)
    a.path("M-34 0Q-30 -34 0 -36Q30 -34 34 0Z", a.lin((0, shade(c, .35)), (1, c)))
    a.stroke("M-24 -6Q-20 -26 -6 -29", lit(c, .6), 3)
    a.ell(0, 0, 34, 5.500, "#FFF3CC")
    a.circ(0, 3, 8, "#FFFDF0")
    a.close()


def board(a, x, y, w, text, size=17, h=34):
    a.rect(x, y + 2, w, h, INK, r=9, opacity=.4)
    a.rect(x, y, w, h, PLUM8, r=9)
    a.rect(x + 1.500, y + 1.500, w - 3, h - 3, "none", r=8, stroke=GOLD, stroke_width=1.600, stroke_opacity=.7)
    a.text(x + w / 2, y + h / 2 + size * .36, text, size, "#FFE7B8", 900)


def bulbs(a, x0, y0, x1, y1, sag, count, r=2.6):
    a.stroke(f"M{x0} {y0}Q{(x0 + x1) / 2:g} {(y0 + y1) / 2 + 2 * sag:g} {x1} {y1}", INK, 1.600)
    for i in range(count):
        t = (i + .5) / count
        x, y = x0 + (x1 - x0) * t, y0 + (y1 - y0) * t + 4 * sag * t * (1 - t)
        a.glow(round(x, 1), round(y + r, 1), r * 5, None, GLOW, .8)
        a.circ(round(x, 1), round(y + r, 1), r, "#FFF6D6")


def bust(a, x, y, s, c, hair=None, arm=False):
    """Somebody from behind."""
    at(a, x, y, s)
    if arm:
        a.stroke("M20 -30Q34 -50 30 -84", c, 13)
        a.circ(30, -90, 8, mix(c, "#F0C09A", .25))
    a.path("M-32 0Q-32 -46 0 -46T32 0Z", c)
    a.circ(0, -60, 19, hair or mix(c, INK, .3))
    a.close()
