"""What people sit on and at, and what hangs above. (0, 0) is where a thing touches the floor."""
from art.shared.icons import put
from art.shared.pen import *
from art.shared.rooms import GROUND, scale_at

IRON, IRON_L = "#3A2763", "#6A4E9C"


def shadow(a, rx, ry=None, x=0, y=0):
    a.ell(x, y, rx, ry or rx * .28, INK, opacity=.3, pointer_events="none")


def table(file, cloth, items):
    a = Art(-60, -110, 120, 130, 6)
    shadow(a, 44)
    a.path("M-20 2Q-6 -2 -4 -10V-56H4V-10Q6 -2 20 2Z", IRON)
    a.rect(-1.5, -56, 2, 46, IRON_L)
    a.path("M-44 -62V-57A44 12 0 0 0 44 -57V-62Z", shade(cloth, .35))
    a.ell(0, -62, 44, 12, cloth)
    a.ell(-4, -63.5, 34, 8, lit(cloth, .45), opacity=.6)
    if "candle" in items:
        a.glow(0, -80, 52, None, GLOW, .75)
        a.ell(0, -62, 9, 2.6, "#7E4A5C", opacity=.6)
        a.rect(-7, -82, 14, 20, "#FFE3A0", r=4, opacity=.85)
        a.path("M0 -78Q5 -71 0 -66Q-5 -71 0 -78Z", "#FF8A3D")
        a.path("M0 -74Q2.5 -70 0 -67Q-2.5 -70 0 -74Z", "#FFF6D0")
        a.rect(-8, -84, 16, 3.4, "#B9768F", r=1.7)
    for x, c in ((-24, "#FFFFFF"), (23, "#FFD9C8")):
        if "cups" in items:
            a.ell(x, -61, 10, 3, "#FFFFFF")
            a.path(f"M{x - 6} -70H{x + 6}Q{x + 6} -62 {x + 2} -61H{x - 2}Q{x - 6} -62 {x - 6} -70Z", c)
            a.ell(x, -70, 6, 1.8, "#7A3F36")
    if "cake" in items:
        a.ell(-22, -61, 13, 3.8, "#FFFFFF")
        a.path("M-33 -63L-18 -60V-70L-33 -73Z", "#FFB9A8")
        a.path("M-18 -60L-12 -64V-73L-18 -70Z", "#E8836F")
        a.path("M-33 -73L-18 -70L-12 -73L-25 -76Z", "#FFF0E0")
        a.circ(-22, -76, 2.8, ROSE)
        a.path("M16 -82H32L28 -66H20Z", "#9DF3E6", opacity=.9)
        a.path("M18 -77H30L27.500 -66H20Z", "#FF9A6A")
        a.rect(22, -66, 4, 5, "#DFFCF4")
        a.stroke("M27 -80L32 -92", "#FFF0E0", 2)
    a.save(file)


def chair(file, colour, turn):
    """A bistro chair; turn 1: who sits on it looks right."""
    a = Art(-40, -110, 80, 120)
    shadow(a, 26)
    a.open(transform=f"scale({turn} 1)")
    a.stroke("M-17 1L-14 -42M17 1L14 -42", IRON, 4)
    a.stroke("M-8 -6L-9 -42M10 -6L9 -42", shade(IRON, .3), 3.4)
    a.stroke("M-15 -42Q-19 -74 -23 -92Q-24 -99 -17 -98Q-9 -96 -6 -88L-9 -44", IRON, 4)
    a.path("M-20 -90Q-14 -95 -9 -87L-11 -56Q-14 -53 -16 -56Z", colour)
    a.path("M-20 -90Q-17 -93 -15 -92L-13.500 -55Q-14 -53 -16 -56Z", lit(colour, .45))
    a.ell(0, -41, 20, 6, shade(colour, .35))
    a.ell(0, -44, 20, 6, colour)
    a.ell(2, -45.500, 13, 3.2, lit(colour, .45))
    a.close()
    a.save(file)


def armchair(turn, c, file):
    a = Art(-70, -120, 140, 135)
    a.ell(0, 2, 58, 11, INK, opacity=.35, pointer_events="none")
    a.open(transform=f"scale({turn} 1)")
    for x in (-40, 36):
        a.rect(x, -12, 7, 14, shade("#A8583F", .4), r=3)
    a.path("M-54 -12V-76Q-54 -110 -28 -110H-8Q10 -110 10 -84V-12Z", a.lin((0, lit(c, .2)), (1, shade(c, .25))))
    a.path("M-46 -70Q-46 -102 -28 -102H-12Q2 -102 2 -84V-40H-46Z", lit(c, .1))
    for x, y in ((-30, -82), (-12, -82), (-21, -64)):
        a.circ(x, y, 2.4, shade(c, .4))
    a.rect(-44, -48, 94, 18, lit(c, .3), r=8)
    a.rect(-44, -36, 94, 26, shade(c, .18), r=6)
    a.path("M-56 -10V-52Q-56 -64 -44 -64Q-33 -64 -33 -52V-10Z", shade(c, .12))
    a.path("M-50 -16V-50Q-50 -58 -44 -58", "none", stroke=lit(c, .45), stroke_width=3, stroke_linecap="round")
    a.path("M4 -10V-46Q4 -56 14 -56H44Q56 -56 56 -46V-10Z", c, opacity=0)
    a.close()
    a.save(file)


def sofa(file, c, cushions=("#4EB5AC", GOLD), wood="#A8583F"):
    a = Art(-130, -120, 260, 135)
    a.ell(0, 2, 118, 13, INK, opacity=.35, pointer_events="none")
    for x in (-96, 88):
        a.rect(x, -12, 8, 14, shade(wood, .4), r=3)
    a.rect(-108, -104, 216, 80, a.lin((0, lit(c, .2)), (1, shade(c, .25))), r=24)
    for x in (-92, 2):
        a.rect(x, -92, 90, 54, lit(c, .12), r=14)
    for x in (-98, 1):
        a.rect(x, -50, 97, 20, lit(c, .35), r=8)
    a.rect(-106, -36, 212, 28, shade(c, .2), r=8)
    for x in (-120, 94):
        a.rect(x, -68, 27, 62, shade(c, .08), r=12)
        a.rect(x + 5, -63, 17, 6, lit(c, .45), r=3)
    a.rect(-88, -82, 34, 32, cushions[0], r=7, transform="rotate(-14 -70 -66)")
    a.rect(56, -82, 34, 32, cushions[1], r=7, transform="rotate(12 72 -66)")
    a.path(sparkle(73, -66, 9), "#FFF4DF")
    a.save(file)


def bench(file, wood="#D98A62"):
    """Without a back: two people, either way."""
    a = Art(-90, -60, 180, 75)
    shadow(a, 80, 12)
    for x in (-62, 54):
        a.rect(x, -38, 9, 40, shade(wood, .45), r=3)
    a.rect(-80, -46, 160, 11, a.lin((0, lit(wood, .4)), (1, wood)), r=4)
    a.rect(-78, -37, 156, 6, shade(wood, .35), r=3)
    a.save(file)


def carpet(a, c, w=1600, y0=GROUND):
    """A floor of one soft colour with a quiet pattern in perspective."""
    a.rect(0, y0, w, 658 - y0, a.lin((0, lit(c, .12)), (.4, c), (1, shade(c, .45))))
    y, row = y0 + 8, 0
    while y < 660:
        k = scale_at(y)
        d, step = "", 74 * k
        n0 = int(w / step) // 2 + 2
        for i in range(-n0, n0 + 1):
            x = w / 2 + (i + row % 2 / 2) * step
            d += f"M{x - 9 * k:.0f} {y:.0f}l{9 * k:.0f} {-3.4 * k:.1f}l{9 * k:.0f} {3.4 * k:.1f}l{-9 * k:.0f} {3.4 * k:.1f}Z"
        a.path(d, lit(c, .6), opacity=.16)
        y += 20 * k ** 1.6
        row += 1


def stool(file, c, legs="#7A3F4A", dots=False):
    """A round seat, 44 high."""
    a = Art(-34, -60, 68, 72)
    shadow(a, 25)
    a.path("M-9 1Q-6 -18 -8 -40H8Q6 -18 9 1Q0 5 -9 1Z", a.lin((0, lit(legs, .3)), (1, shade(legs, .2)), across=True))
    a.path("M-26 -42Q-24 -33 0 -32T26 -42Z", shade(c, .4))
    a.path("M-26 -42Q-24 -54 0 -54T26 -42Q18 -37 0 -37T-26 -42Z", a.lin((0, lit(c, .3)), (1, c)))
    if dots:
        for x, y, r in ((-13, -47, 3.4), (2, -50, 2.8), (14, -45, 3.2), (-1, -42.5, 2.4)):
            a.ell(x, y, r, r * .6, "#FFF4DF")
    a.save(file)


def candle(a, x, y, h, c="#FFF0D8"):
    a.rect(x - 4, y - h, 8, h, c, r=2)
    a.glow(x, y - h - 6, 22, None, GLOW, .8)
    a.path(f"M{x} {y - h - 12}q5 7 0 11q-5 -4 0 -11Z", "#FFB04A")


def pendant(a, x, y, c, s=1.0, wire=0):
    """A hanging lamp, (x, y) at the middle of its rim."""
    a.stroke(f"M{x} {wire}V{y - 26 * s:.0f}", INK, 2.4)
    a.glow(x, y + 12, 120 * s, 100 * s, GLOW, .45)
    a.path(f"M{x - 34 * s:.1f} {y}Q{x - 32 * s:.1f} {y - 32 * s:.1f} {x} {y - 34 * s:.1f}Q{x + 32 * s:.1f} {y - 32 * s:.1f} {x + 34 * s:.1f} {y}Z", a.lin((0, lit(c, .25)), (1, c)))
    a.path(f"M{x + 12 * s:.1f} {y - 31 * s:.1f}Q{x + 32 * s:.1f} {y - 26 * s:.1f} {x + 34 * s:.1f} {y}H{x + 20 * s:.1f}Q{x + 20 * s:.1f} {y - 20 * s:.1f} {x + 12 * s:.1f} {y - 31 * s:.1f}Z", shade(c), opacity=.6)
    a.circ(x, y + 3 * s, 9 * s, "#FFF6D6")
    a.rect(x - 36 * s, y - 3 * s, 72 * s, 5 * s, lit(c, .5), r=2.5 * s)


def way_out(a, frame, colour, sign, sky=("#4A2F7D", "#D96F7C", "#FFB57E"), beyond=None):
    """The door at the left of a room, under a sign with a picture of where it leads. beyond(pen) draws into its glass (74 to 150, 196 to 308)."""
    a.glow(112, 300, 120, 150, "#FF9F7A", .35)
    a.rect(56, 176, 112, 232, shade(frame, .4), r=12)
    a.rect(64, 184, 96, 224, colour, r=8)
    a.rect(150, 188, 10, 220, shade(colour), r=4, opacity=.6)
    glass = "M74 308V232Q74 196 112 196T150 232V308Z"
    a.path(glass, a.lin((0, sky[0]), (.65, sky[1]), (1, sky[2])))
    a.open(clip_path=a.clip(glass))
    if beyond:
        beyond(a)
    a.path("M84 308L112 196h12L98 308Z", "#FFFFFF", opacity=.1)
    a.close()
    a.rect(110.5, 196, 3.5, 112, colour)
    a.rect(74, 322, 76, 70, shade(colour, .2), r=8)
    a.rect(78, 326, 68, 62, lit(colour, .1), r=6)
    a.circ(151, 316, 4.5, GOLD)
    a.rect(82, 134, 60, 36, INK, r=10, opacity=.3)
    a.rect(82, 131, 60, 36, "#35245F", r=10)
    a.rect(84, 133, 56, 32, "#46317A", r=8)
    put(a, sign, 112, 149)


def door_to_the_square(a, frame, colour):
    """At the left of a room: the evening outside shows through its glass."""
    a.glow(112, 300, 120, 150, "#FF9F7A", .35)
    a.rect(56, 176, 112, 232, shade(frame, .4), r=10)
    a.rect(64, 184, 96, 224, colour, r=6)
    a.rect(74, 196, 76, 112, a.lin((0, "#4A2F7D"), (.7, "#D96F7C"), (1, "#FFB57E")), r=10)
    a.rect(110, 196, 4, 112, colour)
    for x, y in ((86, 240), (98, 262), (128, 232), (136, 268)):
        a.glow(x, y, 13, None, GLOW, .8)
        a.circ(x, y, 2.6, "#FFF6D6")
    a.rect(74, 322, 76, 66, "#96343B", r=5)
    a.circ(151, 316, 4, GOLD)
    a.rect(74, 146, 76, 24, "#35245F", r=7)
    a.text(112, 163, "SQUARE", 13, "#FFE7B8", 900)
