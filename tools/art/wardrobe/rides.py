"""What carries people home: boards, scooters, small cars, what flies, and dragons.

art(p) draws a thing from its side, its front to the right, (0, 0) where its rider's feet stand, in the avatars' measures: `under` lies
behind the rider, `over` before him. It hangs from his left foot, so that it stays below him whatever he does; whoever sits down has it at his
feet. What flies hangs from his back. HIGH is how far each lifts him.
"""
import math

from art.wardrobe.common import Pen, m

Tone, CORAL, SUN, CREAM, TEAL, SNOW, INK = m.Tone, m.CORAL, m.SUN, m.CREAM, m.TEAL, m.SNOW, m.INK
WOOD, BRASS, GLOW, FLAME = "#C98B4E", "#D9983A", "#FFD27A", "#FFE9A8"


def solid(p, points, colour, width=1.0):
    return p.area(points, colour, Tone(colour).line, width)


def wheel(p, x, y, r, tyre="#46407A", hub=SUN):
    return p.oval(x, y, r, r, tyre, Tone(tyre).line) + p.oval(x, y, r * .5, r * .5, hub, Tone(hub).line, width=.7) + p.oval(x - r * .14, y - r * .16, r * .16, r * .16, SNOW)


def glow(p, x, y, r):
    return p.oval(x, y, r, r, GLOW, opacity=".16") + p.oval(x, y, r * .66, r * .66, GLOW, opacity=".24")


# ---------------------------------------------------------------- skateboards
def crate(p):
    """The lid of a herring crate. One herring stayed."""
    fish, t = "#8FA8D8", Tone(WOOD)
    svg = solid(p, [(-27, 3, 1), (-35, 1.4), (-41, -4.4, 1), (-40.6, 2), (-43.6, 7.4, 1), (-35, 6.4), (-27, 7, 1)], fish)
    svg += p.line([(-39.6, -1.2), (-36.4, 2)], Tone(fish).light, 1) + p.line([(-41, 5.4), (-36.6, 4.6)], Tone(fish).line, .8)
    svg += "".join(p.box(x - 2.4, 4, 4.8, 6, "#8E8AA8", Tone("#8E8AA8").line, .8) + wheel(p, x, 10.4, 4.4, "#E2574F", CREAM) for x in (-20, 20))
    svg += solid(p, [(-31, -4.6, 1), (31, -4.6, 1), (33.6, 2.6, 1), (-33.6, 2.6, 1)], "#E0AA6C")
    svg += p.line([(-32.2, -1.2), (32.2, -1.2)], t.line, .9, ".7")
    svg += solid(p, [(-33.6, 2.6, 1), (33.6, 2.6, 1), (33.6, 7, 1), (-33.6, 7, 1)], WOOD) + p.area([(8, 3.2, 1), (33, 3.2, 1), (33, 6.5, 1), (3, 6.5, 1)], t.shade)
    svg += "".join(p.oval(x, 4.8, .8, .8, t.line) for x in (-31, -9, 9, 31))
    svg += p.area([(-4.6, 4.8), (-1, 3.4), (3, 4.8), (5, 3.5, 1), (5, 6.1, 1), (3, 4.8), (-1, 6.2)], "#3F6F9E")      # its stencil
    return svg + p.line([(31, .6), (37, -3.4), (39, 1.6), (32.4, 3.6)], "#F2DDB0", 2)                               # the rope that it was carried by


def ironing(p):
    """An ironing board, with its iron."""
    cloth, stripe = "#FFF1D6", "#3FA39A"
    svg = "".join(p.line([(x - 4, 5), (x + 4, 9)], "#8E8AA8", 2.2) + p.line([(x + 4, 5), (x - 4, 9)], "#B9B4D0", 2.2) + wheel(p, x, 10.6, 4.2, "#5E469A", CREAM) for x in (-22, 20))
    top = [(-36, -4.4, 1), (24, -4.4), (40, -2.6), (48, 1.4), (40, 3), (-38, 3, 1)]
    svg += solid(p, top, cloth)
    svg += "".join(p.area([(x, -4, 1), (x + 4.6, -4, 1), (x + 4, 2.7, 1), (x - 1, 2.7, 1)], stripe) for x in (-30, -19.6, -9, 1.6, 12, 22.6))
    svg += solid(p, [(-38, 3, 1), (40, 3), (48, 1.4), (46, 4.8), (38, 6.6), (-37.6, 6.6, 1)], "#E8D7C4") + p.line([(-34, 5), (38, 5)], stripe, 1, ".7")
    svg += solid(p, [(-41, -4.2, 1), (-24, -4.2, 1), (-27, -8.4), (-33, -11), (-40.4, -11.4, 1)], "#C9CCE0")           # still warm
    return svg + p.line([(-39.4, -11.4), (-39, -15.6), (-32, -15.8), (-29.6, -10.6)], "#E2574F", 2.6) + p.oval(-36.8, -8, 1.2, 1.2, "#FF7A59")


# ---------------------------------------------------------------- hoverboards
def doormat(p):
    """It knows the way home, and the key is still under it."""
    mat, edge = "#B98A5A", "#E2574F"
    t = Tone(mat)
    svg = p.oval(0, 19, 26, 2.6, GLOW, opacity=".2") + p.oval(0, 18.6, 15, 1.6, GLOW, opacity=".3")
    svg += p.line([(4, 5), (4, 8.6)], "#F2DDB0", .9) + p.oval(4, 10.4, 2.1, 2.1, "none", BRASS, width=1.5) + p.line([(4, 12.4), (4, 17.4)], BRASS, 1.5) + p.line([(4, 15), (6.4, 15)], BRASS, 1.3) + p.line([(4, 17), (6.8, 17)], BRASS, 1.3)
    svg += "".join(p.line([(s * 33, y), (s * 39.6, y + 1.6 - s)], "#F2DDB0", 1.6) for s in (1, -1) for y in (-3.4, -.8, 1.8, 4.2))
    svg += solid(p, [(-32, -7.4, 1), (-16, -6.2), (0, -7.4), (17, -8.4), (32, -6.8, 1), (35, 3, 1), (17, 1.6), (0, 3), (-17, 4), (-35, 2.6, 1)], mat)
    svg += p.line([(-29.4, -5.2), (-16, -4), (0, -5.2), (17, -6.2), (29.4, -4.8), (31.4, .8), (17, -.6), (0, .8), (-17, 1.8), (-31.6, .4), (-29.4, -5.2)], edge, 1.5)
    svg += p.area([(-21, -3.4, 1), (-24.4, -5.6), (-28, -3.4), (-26, -.6), (-20.6, 1.9, 1), (-15.4, -1), (-14, -3.8), (-17.6, -5.6)], CREAM)                     # a heart, worn on one side
    svg += solid(p, [(-35, 2.6, 1), (-17, 4), (0, 3), (17, 1.6), (35, 3, 1), (35, 6.4, 1), (17, 5.2), (0, 6.6), (-17, 7.6), (-35, 6, 1)], t.shade)
    return svg + "".join(p.line([(x, 4.3 + math.sin(x / 11) * -.9), (x, 6 + math.sin(x / 11) * -.9)], t.line, .8, ".6") for x in range(-31, 32, 5))


def cloud(p):
    """A low one, lit from below by the harbour."""
    white, warm = "#EFE6FB", "#FFC6A0"
    svg = "".join(p.area([(x, y, 1), (x + 1.5, y + 3.2), (x, y + 5), (x - 1.5, y + 3.2)], "#8FB8EE") for x, y in ((-15, 14.6), (1, 16), (17, 14)))
    svg += solid(p, [(-36, 8), (-41, 3), (-36, -3), (-29, -3.4), (-24, -8.4), (-13, -7), (-4, -5), (8, -5.6), (18, -9.4), (28, -6.4), (31, -2.6), (39, -1.6), (42, 4), (36, 9.4), (26, 10), (18, 13.4), (8, 11), (-2, 14), (-12, 11), (-22, 13)], white)
    svg += p.area([(-36, 7.4), (-28, 5), (-20, 8), (-8, 6), (4, 8.6), (16, 6), (26, 7), (38, 4.6), (35, 8.8), (26, 9.3), (18, 12.7), (8, 10.3), (-2, 13.3), (-12, 10.3), (-22, 12.3)], warm)
    return svg + p.line([(-31, .6), (-27, -2.6), (-22, -2.4)], SNOW, 2) + p.line([(17, -5.4), (22, -6.2), (26, -3.6)], SNOW, 2)


# ---------------------------------------------------------------- scooters
def lamp(p):
    """A street lamp that has somewhere to go."""
    iron, deck = "#5E469A", "#E2574F"
    t = Tone(iron)
    svg = glow(p, 31, -101, 26)
    svg += solid(p, [(-31, -1.6, 1), (20, -1.6), (27, -6, 1), (29.6, -2), (21, 4.6), (-31, 4.6, 1)], deck) + p.area([(-30, 1.6, 1), (21, 1.6), (27, -3), (21, 3.9), (-30, 3.9, 1)], Tone(deck).shade)
    svg += solid(p, [(25.6, 4, 1), (29, -90, 1), (33, -90, 1), (30.6, 4, 1)], iron) + p.area([(28.8, 3, 1), (31.2, -88, 1), (32.5, -88, 1), (30, 3, 1)], t.shade)
    svg += p.box(25.4, -34, 6.8, 3, t.light, t.line, 1) + p.box(27.4, -88, 7, 3.2, t.light, t.line, 1)
    svg += p.line([(20, -77), (38, -75)], t.line, 4.4) + p.line([(20.4, -77), (37.6, -75)], "#FFF1D6", 2.8)
    svg += solid(p, [(25, -108, 1), (37, -108, 1), (34.6, -91, 1), (27.4, -91, 1)], FLAME) + p.area([(31, -104), (33.6, -99), (31, -94), (28.6, -99)], "#FF9A4D") + p.area([(31, -100.4), (32.2, -97.6), (31, -95), (29.8, -97.6)], "#FFF4C8")
    svg += solid(p, [(22.6, -107.6, 1), (31, -115), (39.4, -107.6, 1)], iron) + p.oval(31, -116, 1.8, 1.8, SUN, Tone(SUN).line, width=.7)
    return svg + wheel(p, -28, 6.4, 6) + wheel(p, 28.4, 6.4, 6)


def broom(p):
    """Sweeps as it rolls."""
    straw, stick, deck = "#F0C062", "#B5713C", "#3FA39A"
    t = Tone(straw)
    svg = solid(p, [(-31, -1.6, 1), (22, -1.6), (28, -4, 1), (29, 1), (21, 4.6), (-31, 4.6, 1)], deck) + p.area([(-30, 1.6, 1), (21, 1.6), (27.6, -1), (21, 3.9), (-30, 3.9, 1)], Tone(deck).shade)
    svg += p.line([(26, -2), (34, -91)], Tone(stick).line, 4.6) + p.line([(26, -2), (34, -91)], stick, 2.9)
    svg += p.line([(23, -80), (42, -78)], Tone(stick).line, 4.4) + p.line([(23.4, -80), (41.6, -78)], "#E2574F", 2.8)
    svg += solid(p, [(23, -13, 1), (30, -13.4, 1), (38, -4), (49, 11.4, 1), (40, 12.8), (31, 11.6), (23, 12.4, 1), (22.4, 0)], straw)
    svg += "".join(p.line(line, t.line, .8, ".7") for line in ([(26, -7), (27, 11)], [(28, -7), (33, 11)], [(30, -7), (41, 11.4)])) + p.line([(22.6, -8.8), (32.4, -9.4)], "#E2574F", 2.4)
    svg += p.area([(47, 8.6, 1), (51, 4.4), (55, 6.4), (52.6, 10)], "#FF9A4D", Tone("#FF9A4D").line, .8) + p.line([(48, 8.8), (53, 6.8)], Tone("#FF9A4D").line, .7)      # a leaf that gives way
    return svg + wheel(p, -28, 6.4, 6, "#5E469A", CREAM) + wheel(p, 19, 7, 5.4, "#5E469A", CREAM)


# ---------------------------------------------------------------- cars
def tub_under(p):
    back = "#CFC4E4"
    svg = solid(p, [(-47, -41, 1), (47, -41, 1), (44, -20), (-44, -20)], back)
    svg += p.line([(-40, -40), (-42, -66), (-34, -72), (-29, -67)], Tone(BRASS).line, 3.6) + p.line([(-40, -40), (-42, -66), (-34, -72), (-29, -67)], BRASS, 2.2)
    return svg + solid(p, [(-34, -66, 1), (-25, -69.4, 1), (-22, -62.6, 1), (-34.6, -58.6, 1)], BRASS) + "".join(p.line([(x, y), (x + 1.4, y + 4)], "#8FC8EE", 1.2) for x, y in ((-32, -56), (-27, -57.4), (-28.6, -50)))


def tub_over(p):
    """Runs on hot water. The duck steers."""
    white, foam, duck = "#FFF6EA", "#FFFFFF", "#FFD24A"
    t, d = Tone(white), Tone("#FFD24A")
    svg = wheel(p, -27, 9, 8.4, "#46407A", "#E2574F") + wheel(p, 27, 9, 8.4, "#46407A", "#E2574F")
    svg += solid(p, [(-49, -38, 1), (49, -38, 1), (46, -18), (36, -1), (22, 4), (-22, 4), (-36, -1), (-46, -18)], white)
    svg += p.area([(-45, -14), (-20, -8), (10, -9), (46.6, -24), (45.4, -18), (36, -1.6), (22, 3.3), (-22, 3.3), (-36, -1.6)], t.shade)
    svg += p.line([(-41, -28), (-36, -13)], SNOW, 2.4)
    svg += p.area([(-24, -25), (-12, -28.6), (0, -25), (12, -28.6), (24, -25), (24, -21.6), (12, -25.2), (0, -21.6), (-12, -25.2), (-24, -21.6)], "#5BB8B0")
    svg += glow(p, 51, -24, 12) + solid(p, [(45, -29, 1), (50.6, -30, 1), (50.6, -18, 1), (44, -19, 1)], BRASS) + p.oval(51, -24, 2.4, 6, FLAME, Tone(BRASS).line)
    svg += "".join(p.oval(x, y, r, r, foam, "#C7B6EA", width=.9) for x, y, r in ((-37, -44, 5.6), (-28, -46, 6.6), (-18, -43.6, 5), (-9, -45, 5.4), (0, -43.4, 4.6), (8, -45, 5.6), (17, -43.4, 4.6)))
    svg += p.box(-51, -42, 102, 6, white, t.line, 2.6)
    svg += solid(p, [(26, -42, 1), (23.6, -48), (28, -50), (33, -49), (33, -54.6), (37.4, -58.4), (42, -55.6), (41.6, -51), (43, -46), (39.6, -42, 1)], duck)
    svg += p.area([(41.6, -55, 1), (47, -53.4), (41.8, -51.4, 1)], "#F2903C", Tone("#F2903C").line, .8) + p.oval(38.8, -54.6, 1, 1.2, INK) + p.line([(29, -46), (34, -44.6), (38, -46.6)], d.line, 1)
    return svg


def tug_under(p):
    red, t = "#E2574F", Tone("#46407A")
    svg = "".join(p.oval(x, y, r, r, "#E3D5FF", opacity=o) for x, y, r, o in ((-41, -92, 6, ".8"), (-50, -101, 8, ".55"), (-62, -108, 9.6, ".3")))
    svg += solid(p, [(-43, -36, 1), (-42, -82, 1), (-29, -82, 1), (-27, -36, 1)], red) + p.area([(-35, -37, 1), (-34.4, -81, 1), (-29.6, -81, 1), (-28, -37, 1)], Tone(red).shade)
    svg += p.area([(-42.6, -67, 1), (-28.4, -67, 1), (-28, -59, 1), (-42.9, -59, 1)], CREAM) + p.box(-44, -85, 17, 5, "#46407A", t.line, 1.6)
    return svg + solid(p, [(-52, -37, 1), (46, -37), (60, -50, 1), (50, -24), (-48, -24)], "#B5713C")


def tug_over(p):
    """It has left the harbour, and still gives way to ducks."""
    hull, t = "#2F7F86", Tone("#2F7F86")
    svg = wheel(p, -28, 10, 7.4, "#46407A", SUN) + wheel(p, 24, 10, 7.4, "#46407A", SUN)
    svg += solid(p, [(-54, -35, 1), (20, -33), (42, -37), (62, -50, 1), (58, -30), (46, -6), (38, 5), (-40, 5), (-50, -8)], hull)
    svg += p.area([(-50, -8), (-20, -10), (20, -10), (50, -14), (46, -6), (38, 4.3), (-40, 4.3)], "#E2574F") + p.line([(-50, -9), (-20, -11), (20, -11), (50, -15)], CREAM, 1.8)
    svg += p.line([(-54, -34), (20, -32), (42, -36), (62, -49)], Tone(CREAM).line, 5) + p.line([(-54, -34), (20, -32), (42, -36), (62, -49)], CREAM, 3.4)
    svg += "".join(p.oval(x, -21, 4, 4, SUN, t.line) + p.line([(x - 1.6, -22.6), (x - .2, -23.4)], SNOW, 1.2) for x in (-40, 28, 41))
    svg += p.oval(-8, -19, 9.4, 9.4, "#E2574F", Tone("#E2574F").line) + "".join(p.area([(-8 + 9 * math.cos(a - .3), -19 + 9 * math.sin(a - .3), 1), (-8 + 9 * math.cos(a + .3), -19 + 9 * math.sin(a + .3), 1), (-8 + 5 * math.cos(a + .4), -19 + 5 * math.sin(a + .4), 1), (-8 + 5 * math.cos(a - .4), -19 + 5 * math.sin(a - .4), 1)], SNOW) for a in (.8, 2.36, 3.93, 5.5))
    svg += p.oval(-8, -19, 4.6, 4.6, hull, Tone("#E2574F").line)
    svg += glow(p, 55, -59, 17) + p.line([(55, -46), (55, -52)], Tone(BRASS).line, 2.4) + solid(p, [(50.6, -64, 1), (59.4, -64, 1), (58.4, -52, 1), (51.6, -52, 1)], FLAME) + p.oval(55, -57.6, 1.9, 3, "#FF9A4D") + solid(p, [(49.6, -63.6, 1), (55, -68), (60.4, -63.6, 1)], BRASS)
    return svg


# ---------------------------------------------------------------- what flies
def gull(p, x, y, up, s=1.0, look=1):
    """A gull on the wing; up: how high its wings are."""
    q = p.at(x, y, 0, s)
    grey, white = "#9C97C4", "#FFFDF8"
    wing = lambda k: solid(q, [(k * 2, -1, 1), (k * 10, -4 - 10 * up), (k * 20, -5 - 11 * up), (k * 31, 3 - 12 * up, 1), (k * 20, .6 - 6 * up), (k * 10, 3.4 - 3 * up), (k * 2, 4, 1)], grey) + q.area([(k * 24, -1.8 - 10.6 * up), (k * 31, 3 - 12 * up, 1), (k * 24, 1.2 - 8 * up)], INK)
    svg = wing(-1) + wing(1)
    svg += solid(q, [(-12 * look, 2, 1), (-6 * look, -3), (3 * look, -4.4), (8 * look, -8), (13 * look, -5.6), (12 * look, -1), (6 * look, 5.4), (-4 * look, 6), (-13 * look, 5, 1)], white)
    return svg + q.area([(12.4 * look, -5.6, 1), (18.4 * look, -3.4), (12.4 * look, -2, 1)], "#F2A13C", Tone("#F2A13C").line, .8) + q.oval(9.6 * look, -4.8, 1, 1.1, INK)


def gulls(p):
    """Three, hired by the hour and paid in chips."""
    rope = "#F2DDB0"
    svg = "".join(p.line([(s * 9, 8), (x, y + 5)], Tone(rope).line, 1.7) + p.line([(s * 9, 8), (x, y + 5)], rope, 1) for s, x, y in ((-1, -48, -62), (1, 49, -68), (-1, 0, -98), (1, 0, -98)))
    svg += gull(p, -48, -64, .9, .86) + gull(p, 49, -70, .2, .86, -1) + gull(p, 0, -100, .7, 1)
    cone = [(16.6, -100.6, 1), (23.6, -102, 1), (21.6, -93.6, 1)]                                             # what they are paid
    return svg + "".join(p.line([(19 + i * 1.6, -101), (18.6 + i * 2.2, -106 - i % 2)], SUN, 1.5) for i in range(3)) + p.area(cone, "#E2574F", Tone("#E2574F").line, .8)


def straps(p, colour):
    t = Tone(colour)
    return "".join(p.line([(s * 9.6, -19), (s * 8.4, -8), (s * 9.6, 4)], t.line, 4) + p.line([(s * 9.6, -19), (s * 8.4, -8), (s * 9.6, 4)], colour, 2.6) for s in (1, -1)) + p.line([(-8.6, -4), (8.6, -4)], t.line, 3.4) + p.line([(-8.6, -4), (8.6, -4)], colour, 2.2) + p.box(-2.4, -6.2, 4.8, 4.4, SUN, Tone(SUN).line, 1)


def kettle(p):
    """Boils, whistles, rises."""
    copper = "#E08A4E"
    t = Tone(copper)
    svg = ""
    for s in (1, -1):                                                                                           # a spout on each side, and what comes of it
        svg += "".join(p.oval(s * x, y, r, r, SNOW, opacity=o) for x, y, r, o in ((36, 32, 5, ".9"), (38, 42, 7, ".65"), (35, 54, 8.6, ".4"), (39, 66, 9, ".2")))
        svg += solid(p, [(s * 20, -2, 1), (s * 31, 0), (s * 36, 12), (s * 39.6, 24, 1), (s * 31.6, 26, 1), (s * 29, 14), (s * 20, 12, 1)], copper)
    svg += p.line([(-21, -22), (-19, -40), (0, -46), (19, -40), (21, -22)], Tone("#8C5637").line, 5.4) + p.line([(-21, -22), (-19, -40), (0, -46), (19, -40), (21, -22)], "#B5713C", 3.6)
    svg += solid(p, [(-14, -30), (0, -33.6), (14, -30), (25, -14), (28, 6), (23, 21), (0, 24.6), (-23, 21), (-28, 6), (-25, -14)], copper)
    svg += p.area([(12, -29), (24.4, -14), (27.4, 6), (22.6, 20.6), (4, 23.6), (15, 14), (19, -6)], t.shade) + p.line([(-20, -10), (-22.6, 4), (-20, 12)], "#FFD9B0", 3)
    svg += solid(p, [(-14, -29, 1), (-9, -35), (0, -37), (9, -35), (14, -29, 1), (0, -26.6)], t.light) + p.oval(0, -39, 3.2, 3, "#E2574F", Tone("#E2574F").line)
    return svg


# ---------------------------------------------------------------- dragons
def dragon_under(scale, belly, fin, light):
    t = Tone(scale)

    def art(p):
        svg = solid(p, [(-6, -34, 1), (-20, -62), (-42, -82, 1), (-40, -66), (-52, -64, 1), (-44, -52), (-52, -44, 1), (-34, -36), (-12, -24, 1)], Tone(fin).shade)                     # the far wing
        svg += "".join(solid(p, [(x - 6, -12, 1), (x + 6, -12, 1), (x + 7, 12), (x + 10, 17.4, 1), (x - 6, 17.4, 1)], t.shade) for x in (-16, 31))
        tail = [(-30, -26), (-48, -14), (-62, -14), (-74, -24), (-80, -38, 1), (-84, -20), (-74, -4), (-58, 2), (-38, 4), (-24, 4)]
        svg += solid(p, tail, scale)
        if light:                                                                                               # its tail is a lamp post
            svg += glow(p, -80, -50, 20) + p.line([(-80, -37), (-80, -42)], Tone(BRASS).line, 2) + solid(p, [(-85, -56, 1), (-75, -56, 1), (-76.4, -42, 1), (-83.6, -42, 1)], FLAME) + p.oval(-80, -48.6, 2, 3.2, "#FF9A4D") + solid(p, [(-86.4, -55.6, 1), (-80, -61), (-73.6, -55.6, 1)], BRASS)
        else:
            svg += solid(p, [(-80, -36, 1), (-90, -42, 1), (-83, -54, 1), (-74, -43, 1)], fin)
        svg += "".join(solid(p, [(x - 5, y + 3, 1), (x - 3, y - 7, 1), (x + 5, y + 1, 1)], fin) for x, y in ((34, -32), (43.6, -44), (48, -58), (-34, -25), (-46, -16.6)))
        body = [(-34, -22), (-20, -30), (10, -30), (30, -32), (42, -46), (47, -64), (56, -76), (70, -78), (78, -70), (90, -66), (93, -58), (86, -53), (72, -52), (65, -46), (62, -26), (52, -4), (34, 9), (4, 12), (-24, 9), (-36, -4)]
        svg += solid(p, body, scale)
        svg += p.area([(64, -48), (61.4, -26), (51.6, -4.6), (34, 8.3), (4, 11.3), (-24, 8.3), (-10, 4), (14, 2), (36, -8), (50, -28), (56, -48)], belly)
        svg += "".join(p.line(line, Tone(belly).line, .9, ".6") for line in ([(55, -41), (62.6, -40)], [(52.6, -32), (61.4, -29)], [(47, -22), (57.6, -17)], [(39, -11), (49, -4)], [(28, -4), (35, 6)], [(14, 1), (17, 9.4)]))
        svg += solid(p, [(58, -75, 1), (50, -86), (46, -88, 1), (52, -74)], CREAM) + solid(p, [(65, -77, 1), (60, -90), (56, -94, 1), (58.6, -76)], CREAM)
        svg += p.oval(73, -68, 3.6, 4.2, SNOW, t.line) + p.oval(74.2, -67.6, 1.9, 2.6, INK) + p.oval(73.6, -68.8, .8, .8, SNOW) + p.line([(69, -74.6), (76, -74)], t.line, 1.6)
        svg += p.oval(88, -63, 1, .8, t.line) + p.line([(91, -57.6), (82, -56), (74, -58.4)], t.line, 1.2) + p.oval(70, -59.6, 3, 1.8, CORAL, opacity=".5")
        return svg + ("" if light else "".join(p.oval(x, y, r, r, "#E3D5FF", opacity=o) for x, y, r, o in ((95, -67, 2.4, ".8"), (100, -72, 3.4, ".55"), (106, -79, 4.4, ".3"))))       # it has just had tea
    return art


def dragon_over(scale, belly, fin, light):
    t, f = Tone(scale), Tone(fin)

    def art(p):
        svg = p.area([(-35, -20, 1), (34, -20, 1), (40, -4), (30, 9.2), (4, 11.4), (-24, 8.4), (-35, -4)], scale) + p.line([(30, 9.9), (4, 12), (-24, 9), (-36, -4)], t.line)
        svg += p.area([(36, -2), (30, 9.2), (4, 11.3), (-24, 8.3), (-10, 4), (14, 2)], belly) + p.line([(14, 1), (17, 9.4)], Tone(belly).line, .9, ".6")
        svg += "".join(solid(p, [(x - 8, -10), (x + 4, -12), (x + 9, 0), (x + 7, 11), (x + 11, 18.6, 1), (x - 6, 18.6, 1), (x - 7, 6)], scale) + "".join(p.oval(x + k, 17.4, 1.6, 1.4, CREAM, t.line, width=.7) for k in (2, 6, 10)) for x in (-25, 23))
        wing = [(28, -25, 1), (14, -39), (-12, -47), (-42, -50, 1), (-39, -38), (-50, -31, 1), (-37, -22), (-41, -11, 1), (-24, -10), (-18, 1, 1), (-4, -7), (10, -2, 1), (20, -13)]
        svg += solid(p, wing, fin) + p.area([(26, -24, 1), (10, -22), (-10, -18), (-36.6, -22), (-40, -11.8, 1), (-24, -10.8), (-18, 0, 1), (-4, -7.8), (10, -2.8, 1), (19.4, -13)], f.shade)
        svg += "".join(p.line([(27, -25), *line], f.line, 1.3) for line in ([(4, -33), (-39, -38)], [(0, -25), (-37, -22)], [(6, -19), (-24, -10)], [(14, -17), (-4, -7)]))
        return svg + p.line([(28, -25), (14, -39), (-12, -47), (-42, -50)], t.line, 4.6) + p.line([(28, -25), (14, -39), (-12, -47), (-42, -50)], scale, 3)
    return art


DRAGONS = {"dragon_harbour": ("#3FA39A", "#FFE3A8", "#FF8A66", False), "dragon_lamp": ("#8A5CC0", "#FFD9C0", "#F2B544", True)}


# ---------------------------------------------------------------- on the figure
def below(art, layer, source, lift=None, scale=1.0):
    """From the left foot: behind all of the figure, or before it."""
    def draw(deg):
        x, _, _ = m.turn3((7, .4, 0), deg)
        return art(Pen(-x, 9, scale=scale, wide=1 if deg in (0, 35, 90) else -1))
    more = {"lift": str(round(lift * m.SIZE * 3.3))} if lift else {}                                            # the program counts in smaller steps
    return m.part("base", layer, draw, source, animation="shoe_lower_left_marker", foreshorten="false", **more)


def on_back(art, at, lift, belts):
    """From the shoulders: behind the figure, or on its back when that is turned to the viewer."""
    def place(deg):
        x, _, _ = m.turn3((0, -at, 0), deg)
        return Pen(x, 0, wide=-1 if deg in (270, 325, 180) else 1)
    return [m.part("torso_upper", -40, lambda deg: "" if deg == 180 else art(place(deg)), "thing", foreshorten="false", lift=str(round(lift * m.SIZE * 3.3))),
            m.part("torso_upper", 210, lambda deg: art(place(deg)) if deg == 180 else "", "back", foreshorten="false"),
            m.part("torso_upper", 95, lambda deg: straps(Pen(), belts) if deg == 0 else "", "straps", foreshorten="false")]


def flat(art, high):
    return [below(art, -10, "thing", high)]


def hollow(under, over, high, scale=1.0):
    return [below(under, -10, "back", high * scale, scale), below(over, 260, "front", scale=scale)]


def row():
    """(name, location, title, parts). Names end in a number, as those of all that is sold."""
    return [
        ("crate_001", "boar", "Herring crate", flat(crate, 14.8)), ("ironing_001", "boar", "Ironing board", flat(ironing, 14.8)),
        ("doormat_001", "hove", "Doormat", flat(doormat, 22)), ("cloud_001", "hove", "Low cloud", flat(cloud, 26)),
        ("lamp_001", "scoo", "Lamp scooter", flat(lamp, 12.4)), ("broom_001", "scoo", "Morning broom", flat(broom, 12.4)),
        ("tub_001", "vehi", "Rolling bath", hollow(tub_under, tub_over, 17.4)), ("tug_001", "vehi", "Small tug", hollow(tug_under, tug_over, 17.4)),
        ("gulls_001", "jetp", "Three gulls", on_back(gulls, 3, 30, "#B5713C")), ("kettle_001", "jetp", "Kettle for one", on_back(kettle, 15, 34, "#6C52AE")),
        ("dragon_harbour_001", "vehi", "Harbour dragon", hollow(dragon_under(*DRAGONS["dragon_harbour"]), dragon_over(*DRAGONS["dragon_harbour"]), 18.6, .88)),
        ("dragon_lamp_001", "vehi", "Night-shift dragon", hollow(dragon_under(*DRAGONS["dragon_lamp"]), dragon_over(*DRAGONS["dragon_lamp"]), 18.6, .88)),
    ]
