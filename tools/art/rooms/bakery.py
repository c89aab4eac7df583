"""Vira Varur: a bakery inside a mushroom. The room, its oven, frosting, cakes, bubbles, costumes and the menu."""
from art.rooms.jobs import *

ROOM = "world/bakery/"
WOOD, FLESH, ROSE_W = "#A8583F", "#EDB99C", "#B8567A"
CAPS = ("#E2574F", "#F0A040", "#4EB5AC", "#A77BD9")


def toadstool(a, x, y, s, c, glow=.5, spots=True):
    """(x, y) is its foot."""
    a.open(transform=f"translate({n(float(x))} {n(float(y))}) scale({n2(s)})")
    if glow:
        a.glow(0, -24, 34, 26, lit(c, .5), glow)
    a.path("M-5 0Q-3 -14 -5 -26H5Q3 -14 6 0Q0 3 -5 0Z", "#FFE6CC")
    a.path("M2 -26H5Q3 -14 6 0Q4 2 1 2Q3 -14 2 -26Z", "#D9A8A0")
    a.path("M-21 -24Q-20 -46 0 -46T21 -24Q0 -17 -21 -24Z", c)
    a.path("M8 -45Q21 -41 21 -24Q14 -21.500 8 -21Q14 -34 8 -45Z", shade(c))
    if spots:
        for px, py, r in ((-11, -31, 3), (-2, -39, 2.6), (7, -29, 3.4)):
            a.ell(px, py, r, r * .8, "#FFF4DF")
    a.close()


def meadow(a, x0, y0, w, h):
    """What the windows see: Mossbell Meadow after sunset."""
    r = a.r
    for _ in range(round(w / 12)):
        a.circ(round(x0 + r.random() * w), round(y0 + r.random() * h * .35), 1.1, "#FFF1D6")
    a.path(f"M{x0} {y0 + h * .66:.0f}Q{x0 + w * .3:.0f} {y0 + h * .5:.0f} {x0 + w * .55:.0f} {y0 + h * .62:.0f}T{x0 + w} {y0 + h * .56:.0f}V{y0 + h}H{x0}Z", "#6B4088")
    a.path(f"M{x0} {y0 + h * .8:.0f}Q{x0 + w * .35:.0f} {y0 + h * .64:.0f} {x0 + w * .7:.0f} {y0 + h * .8:.0f}T{x0 + w} {y0 + h * .76:.0f}V{y0 + h}H{x0}Z", "#3F3A78")


def round_window(a, x, y, r):
    a.glow(x, y, r * 2.1, r * 1.7, "#FFB08A", .35)
    a.circ(x, y + 3, r + 13, shade(WOOD, .55))
    a.circ(x, y, r + 13, shade(WOOD, .2))
    a.circ(x, y, r + 9, lit(WOOD, .25))
    a.circ(x, y, r + 3, shade(WOOD, .4))
    a.open(clip_path=a.clip(icons.circle(x, y, r)))
    a.rect(x - r, y - r, 2 * r, 2 * r, a.lin((0, "#2B1E5C"), (.4, "#74418F"), (.68, "#E27C7E"), (.85, "#FFB57E")))
    meadow(a, x - r, y - r, 2 * r, 2 * r)
    toadstool(a, x - r * .5, y + r * .74, r / 62, "#D9607C")
    toadstool(a, x + r * .42, y + r * .84, r / 44, "#4E9FB0")
    toadstool(a, x - r * .08, y + r * .95, r / 100, "#F0A040")
    for px, py in ((-.62, -.1), (-.2, .18), (.12, -.06), (.7, .12), (.3, .34)):
        a.glow(round(x + px * r), round(y + py * r), 8, None, "#FFF3A8", .9)
        a.circ(round(x + px * r), round(y + py * r), 1.6, "#FFFBD8")
    a.path(f"M{x - r * .5:.0f} {y + r}L{x + r * .1:.0f} {y - r}h{r * .3:.0f}L{x - r * .1:.0f} {y + r}Z", "#FFFFFF", opacity=.08)
    a.close()
    a.rect(x - 2.5, y - r, 5, 2 * r, lit(WOOD, .1))
    a.rect(x - r, y - 2.5, 2 * r, 5, lit(WOOD, .1))


def bun(a, x, y, s, kind):
    """Small bakes for shelves, (x, y) under them."""
    a.open(transform=f"translate({n(float(x))} {n(float(y))}) scale({n2(s)})")
    if kind == 0:      # a loaf
        a.path("M-15 0Q-18 -14 -8 -15H8Q18 -14 15 0Z", a.lin((0, "#E8A55C"), (1, "#A8603F")))
        a.stroke("M-7 -12l4 6M0 -13l4 6M7 -12l4 6", "#FFE0A8", 2)
    elif kind == 1:    # a cupcake
        a.path("M-8 0L-10 -9H10L8 0Z", "#5C8FA8")
        a.path("M-11 -9Q-12 -15 -6 -16Q-4 -22 1 -21Q7 -20 7 -15Q12 -14 11 -9Z", "#FFD0DC")
        a.circ(1, -22, 2.6, ROSE)
    elif kind == 2:    # a ring cake
        a.path("M-14 0Q-17 -13 0 -14T14 0Z", "#8A4632")
        a.path("M-13 -7Q-12 -14 0 -14T13 -7Q10 -3 7 -7T0 -6T-7 -7T-13 -7Z", "#FFF4DF")
    elif kind == 3:    # a jar
        a.rect(-8, -20, 16, 20, "#E8B04B", r=4)
        a.rect(-6, -17, 4, 14, "#FFE9A8", r=2)
        a.rect(-7, -24, 14, 5, "#8A4632", r=2)
    elif kind == 4:    # a jar of jam
        a.rect(-8, -20, 16, 20, "#C9366B", r=4)
        a.rect(-6, -17, 4, 14, "#FF9AB4", r=2)
        a.path("M-9 -19L-7 -25H7L9 -19Z", "#FFF4DF")
    a.close()


def niche(a, x, y, w, h, goods):
    """A hollow in the wall, lit from inside; (x, y) is the middle of its sill."""
    a.path(arch(x - w / 2 - 6, y - h - 6, w + 12, h + 8), lit(FLESH, .4))
    a.path(arch(x - w / 2, y - h, w, h), a.lin((0, "#6B2F5E"), (1, "#C4686A")))
    a.glow(x, y - h * .45, w * .7, h * .5, GLOW, .75)
    for i, g in enumerate(goods):
        bun(a, x + (i - (len(goods) - 1) / 2) * w / len(goods), y, .92, g)
    a.rect(x - w / 2 - 9, y, w + 18, 6, lit(WOOD, .35), r=3)
    a.rect(x - w / 2 - 6, y + 5, w + 12, 3, shade(WOOD, .4), r=1.5)


def snail(a, x, y):
    """Smells of cinnamon. Nobody dares to tell it."""
    a.open(transform=f"translate({x} {y})")
    a.path("M-30 2Q-32 -5 -22 -6H16Q26 -6 27 -18Q28 -28 35 -27Q42 -26 39 -14Q36 3 18 4H-26Q-29 4 -30 2Z", "#F3CDB0")
    a.path("M-30 2Q-20 0 10 0Q30 -1 38 -14Q36 3 18 4H-26Q-29 4 -30 2Z", "#C98F88")
    a.circ(-5, -20, 21, "#C47A3E")
    a.circ(-6, -21, 19.5, "#E8A55C")
    a.stroke("M13 -20A19 19 0 1 1 -6 -39M-6 -39A14 14 0 0 1 7 -22A12 12 0 1 1 -9 -31A8 8 0 0 1 0 -21A6 6 0 1 1 -7 -24", "#8A4632", 3.4)
    a.path("M-22 -32Q-16 -42 -2 -41Q-9 -38 -11 -33T-22 -32Z", "#FFF4DF")
    a.path("M4 -38Q13 -34 14 -26Q9 -27 8 -31T4 -38Z", "#FFF4DF")
    a.stroke("M32 -26Q31 -36 27 -39M37 -26Q39 -36 44 -38", "#F3CDB0", 2.6)
    a.circ(27, -40, 3, INK)
    a.circ(44, -39, 3, INK)
    a.circ(26, -41, 1, "#FFFFFF")
    a.circ(43, -40, 1, "#FFFFFF")
    a.stroke("M33 -16Q36 -14 38.500 -17", "#8A4632", 1.6)
    a.close()


def rim(x):
    return 142 - 58 * ((x - 800) / 800) ** 2


def walls():
    a = Art(0, 0, W, 440, 61)
    r = a.r
    a.rect(0, 0, W, 410, a.lin((0, "#4E2A66"), (.3, "#8E4A78"), (.66, "#D68A82"), (1, "#E8AE92")))
    for tone_, op, count in (("#6B2F5E", .16, 46), ("#FFE6CC", .14, 38)):  # fibres of the stem
        d = ""
        for _ in range(count):
            x, w, b = r.uniform(0, W), r.uniform(3, 9), r.uniform(-14, 14)
            d += f"M{x:.0f} {r.uniform(120, 200):.0f}q{b:.0f} 130 0 280h{w:.0f}q{b:.0f} -140 {-w:.0f} -280Z"
        a.path(d, tone_, opacity=op)
    # Gills: the roof of the house.
    a.path("M0 0H1600V" + f"{rim(W):.0f}" + "".join(f"L{x} {rim(x):.0f}" for x in range(W - 40, -1, -40)) + "Z", a.lin((0, "#3A1E58"), (1, "#A4526F")))
    d = ["", ""]
    top = lambda x: 800 + (x - 800) * 520 / (520 + rim(x))  # noqa: E731
    for x in range(-20, W + 40, 32):
        d[0] += f"M{top(x):.0f} 0L{x} {rim(x):.0f}h13L{top(x + 13):.0f} 0Z"
        d[1] += f"M{top(x + 13):.0f} 0L{x + 13} {rim(x):.0f}h3L{top(x + 15):.0f} 0Z"
    a.path(d[0], a.lin((0, "#5E2F6B"), (1, "#E08A80")))
    a.path(d[1], a.lin((0, "#8A4A80"), (1, "#FFD0A8")))
    lip = f"M-20 {rim(-20):.0f}" + "".join(f"Q{x + 16} {rim(x + 16) + 15:.0f} {x + 32} {rim(x + 32):.0f}" for x in range(-20, W + 20, 32))
    a.path(lip + f"V{rim(W) - 12:.0f}" + "".join(f"L{x} {rim(x) - 10:.0f}" for x in range(W + 20, -21, -40)) + "Z", "#F7CBAA")
    a.stroke(lip, "#A8587A", 2, opacity=.5)

    def beyond(p):
        meadow(p, 74, 196, 76, 112)
        toadstool(p, 94, 300, .9, "#D9607C")
        toadstool(p, 134, 306, .7, "#4E9FB0")
    way_out(a, WOOD, "#3E8F7A", "W M-3 1H4L5 11H-4Z|R M-14 3Q-14 -11 0 -11T14 3Q0 8 -14 3Z|W o(-6,-2,2.4) o(2,-5,2) o(7,0,2.2)", beyond=beyond)
    round_window(a, 352, 232, 82)
    round_window(a, 1346, 214, 66)
    # Behind the counter: chimney, oven's place, bench, rail.
    a.glow(760, 290, 250, 150, "#FF9A4A", .5)
    a.path("M736 0H784V96Q784 112 792 122V200H728V122Q736 112 736 96Z", a.lin((0, "#5A3556"), (.35, "#C98A72"), (1, "#6B3F62"), across=True))
    for y in (60, 118, 176):
        a.rect(730 if y > 100 else 734, y, 60 if y > 100 else 52, 9, "#E8B08A", r=4)
    niche(a, 560, 296, 66, 76, (1, 4))
    niche(a, 1010, 236, 62, 66, (3, 2))
    niche(a, 1100, 236, 62, 66, (1, 0))
    niche(a, 1190, 236, 62, 66, (4, 3))
    a.rect(620, 362, 588, 46, shade(WOOD, .35), r=4)
    a.rect(612, 356, 604, 11, lit(WOOD, .35), r=4)
    a.rect(616, 357, 596, 3.5, "#FFDDB0", r=1.7)
    a.stroke("M976 284H1204", GOLD_D, 5)
    a.stroke("M976 283H1204", GOLD_L, 1.6)
    for x in (982, 1198):
        a.circ(x, 284, 6, GOLD_D)
        a.stroke(f"M{x} 284V266", GOLD_D, 4)
    for x in (1003, 1058, 1113, 1168):
        a.stroke(f"M{x} 286v4q0 5 5 4", "#DFE8F2", 2)
    a.path("M1006 357q0 -14 -4 -26h44q-4 12 -4 26Z", "#8CD9CF")     # bowl, spoon, eggs, flour
    a.path("M1030 357q8 -14 16 -26h-6q0 14 -10 26Z", "#4EA09A")
    a.path("M1004 331q4 -8 20 -8t20 8Z", "#FFF4DF")
    a.stroke("M1034 326L1050 306", WOOD, 4)
    for x in (1080, 1092, 1104):
        a.ell(x, 350, 5.5, 7, ("#FFE6CC", "#F3C4A8", "#FFF4DF")[x % 3])
    a.rect(1074, 352, 36, 5, "#C98A5E", r=2)
    a.path("M1138 357Q1130 326 1140 318H1166Q1176 326 1168 357Z", "#FFF4DF")
    a.path("M1158 318H1166Q1176 326 1168 357H1154Q1164 334 1158 318Z", "#D9BBC0")
    a.path("M1146 332q7 -8 14 0q-2 10 -7 12q-5 -2 -7 -12Z", CORAL)
    # The turntable on which cakes get their frosting.
    a.rect(906, 346, 12, 12, "#B9C3D6")
    a.path("M898 358Q912 352 926 358Z", "#8F9AB5")
    a.path("M874 340H950L944 347H880Z", "#B9C3D6")
    a.ell(912, 340, 38, 5, "#E6ECF4")
    snail(a, 1478, 318)
    # Moss and small mushrooms along the foot of the wall.
    d = "M0 410V398"
    x = 0
    while x < W:
        w = r.uniform(16, 40)
        d += f"q{w / 2:.0f} {-r.uniform(8, 18):.0f} {w:.0f} 0"
        x += w
    a.path(d + "V410Z", "#3F6F66")
    for x, s, c in ((196, .8, 0), (216, .5, 1), (470, .7, 2), (1238, .7, 3), (1262, .5, 0), (1560, .95, 1), (1584, .6, 2)):
        toadstool(a, x, 406, s, CAPS[c], .6)
    a.save(ROOM + "10-walls.svg")


def floor():
    """A stump sawn flat: the mushroom grows on it."""
    a = Art(0, 380, W, 278, 63)
    a.rect(0, GROUND, W, 254, a.lin((0, "#A8625A"), (.4, "#8C4E60"), (1, "#4E3062")))
    a.open(clip_path=a.clip("M0 404H1600V658H0Z"))
    k = 0
    for rx in range(980, 40, -62):
        k += 1
        q = rx + a.r.uniform(-12, 12)
        a.ell(800 + a.r.uniform(-5, 5), 520 + a.r.uniform(-2, 2), q, q * .2, ("#FFC48A", "#3A1846")[k % 2], opacity=.1 if k % 2 else .12)
        a.ell(800, 520, q, q * .2, "none", stroke="#FFD0A0", stroke_width=1.6, opacity=.22)
    a.stroke("M812 522L1010 560L1240 590M790 516L560 470L400 452M820 514L1060 478", "#3A1846", 2, opacity=.28)
    a.close()
    light_on_floor(a, *((760, 448, 280, 66, "#FF9A4A", .6), (352, 446, 190, 56, "#FFB08A", .45), (1346, 448, 180, 54, "#FFB08A", .4), (112, 430, 100, 40, "#FFB08A", .45)))
    a.save(ROOM + "16-floor.svg")


def flower(k=5):
    """The outline of round petals, by rays from the middle."""
    out = []
    for i in range(60):
        t = math.tau * i / 60 - math.pi / 2
        best = 7
        for p in range(k):
            q = math.tau * p / k - math.pi / 2
            along, beside = 9 * math.cos(t - q), 9 * math.sin(t - q)
            if abs(beside) < 6.3:
                best = max(best, along + math.sqrt(6.3 ** 2 - beside ** 2))
        out.append((best * math.cos(t), best * math.sin(t)))
    return out


def curve(*legs, steps=7):
    """Points along quadratic curves: a start, then (control, end) or a corner."""
    out = [legs[0]]
    for leg in legs[1:]:
        (x0, y0) = out[-1]
        if len(leg) == 2 and not isinstance(leg[0], tuple):
            out.append(leg)
            continue
        (cx, cy), (x1, y1) = leg
        for i in range(1, steps + 1):
            t = i / steps
            out.append(((1 - t) ** 2 * x0 + 2 * t * (1 - t) * cx + t * t * x1, (1 - t) ** 2 * y0 + 2 * t * (1 - t) * cy + t * t * y1))
    return out


# What the four buttons and all cakes show: outlines round (0, 0), about 30 large.
OUTLINES = {
    "Egg": [(11.3 * math.sin(t) * (1 - .2 * math.cos(t)), 1 - 14.5 * math.cos(t)) for t in (math.tau * i / 40 for i in range(40))],
    "Flower": flower(),
    "Fish": curve((-15.5, 0), ((-10, -9), (-1, -9)), ((6, -8.5), (10, -2.5)), ((13, -6), (17, -8)), ((14.5, 0), (17, 8)), ((13, 6), (10, 2.5)), ((6, 8.5), (-1, 9)), ((-10, 9), (-15.5, 0))),
    "Star": [
        (r * math.sin(t * math.pi / 5), 1 - r * math.cos(t * math.pi / 5)) for i in range(5) for t, r in ((2 * i - .16, 14.8), (2 * i, 15.6), (2 * i + .16, 14.8), (2 * i + 1, 8.6))],
}
SHAPES = {name: "M" + "L".join(f"{x:.1f} {y:.1f}" for x, y in pts) + "Z" for name, pts in OUTLINES.items()}
COLOURS = {"Blue": "#5AB4E8", "Red": "#EE5566", "Pink": "#FF9AC0", "Purple": "#A27BE0"}


def oven():
    """Baked clay and a big warm mouth. (0, 0) is its top left corner; the four buttons are children."""
    a = Art(0, 0, 200, 170, 5)
    a.path("M4 168V84Q4 0 100 0T196 84V168Z", a.lin((0, "#D98A6A"), (.6, "#C0685A"), (1, "#8E4656")))
    a.path("M150 18Q196 40 196 84V168H176V92Q176 50 150 18Z", "#7A3A58", opacity=.5)
    a.stroke("M14 92Q14 26 78 11", "#FFC8A0", 4, opacity=.7)
    for x, y in ((24, 120), (18, 140), (176, 116), (184, 138), (26, 154)):
        a.rect(x - 9, y, 18, 8, "#A8505A", r=3, opacity=.6)
    a.path("M40 166V118Q40 66 100 66T160 118V166Z", "#F3CDB0")
    a.path("M48 166V120Q48 74 100 74T152 120V166Z", "#3A1838")
    a.glow(100, 150, 62, 50, "#FF8A3D", .95)
    a.open(id="fire", data_frames=24)
    for k in range(3):
        a.open(data_frame=1 + 8 * k, **({"display": "none"} if k else {}))
        for i, x in enumerate((64, 84, 116, 136)):
            h = 15 + 7 * ((i * 2 + k) % 3)
            a.path(f"M{x - 8} 160Q{x - 9} {160 - h * .5:.0f} {x + (k - 1) * 2} {160 - h}Q{x + 9} {160 - h * .5:.0f} {x + 8} 160Z", ("#FF9A3D", "#FFC45A")[i % 2])
        a.close()
    a.close()
    a.rect(34, 158, 132, 11, "#C9D2E2", r=4)
    a.rect(34, 158, 132, 4, "#F2F6FC", r=2)
    for i, (name, d) in enumerate(SHAPES.items()):
        x = (26, 75, 125, 174)[i]
        y = (50, 27, 27, 50)[i]
        a.open(data_name=name, transform=f"translate({x} {y})")
        a.circ(0, 0, 25, "#FFFFFF", opacity=.01)
        a.circ(0, 1.5, 21, "#6B2F4A")
        a.circ(0, 0, 21, GOLD_D)
        a.circ(0, -1, 19.5, "#FFF0D0")
        a.path(d, "#A8503F", transform=f"translate({-1 if name == 'Fish' else 0} -1) scale(.82)")
        a.close()
    a.save(ROOM + "18-oven.svg")


def bag(a, c):
    """A piping bag, 50 x 60."""
    a.path("M8 4H42Q38 30 29 48H21Q12 30 8 4Z", a.lin((0, lit(c, .5)), (1, c)))
    a.path("M33 4H42Q38 30 29 48H25Q33 26 33 4Z", shade(c, .25))
    a.path("M8 4H42L41 12Q25 17 9 12Z", "#FFF4DF")
    a.path("M20 46H30L27.500 58H22.500Z", "#DFE8F2")
    a.path("M26 46H30L27.500 58H25Z", "#9FAAC2")
    a.stroke("M15 18Q17 30 21 40", lit(c, .85), 2.6, opacity=.8)


def frosting():
    a = Art(0, 0, 220, 90)
    a.open(data_name="colors", data_frames=1)
    a.open(data_frame=1)
    for i, (name, c) in enumerate(COLOURS.items()):
        a.open(data_name=name, transform=f"translate({5 + 55 * i} 12)")
        a.rect(-2, -8, 54, 72, "#FFFFFF", opacity=.01)
        bag(a, c)
        a.close()
    a.close()
    a.close()
    a.save(ROOM + "18-frosting.svg")


def counter():
    """A cake with two layers, for those who come late."""
    a = Art(-386, -170, 772, 190, 7)
    a.ell(0, 4, 380, 13, INK, opacity=.35, pointer_events="none")
    e = 366  # half its width
    a.rect(-e, -92, 2 * e, 96, a.lin((0, "#C9805A"), (1, "#8E4A50")), r=10)
    for x, y, q in ((a.r.uniform(12 - e, e - 12), a.r.uniform(-60, -6), a.r.uniform(1.5, 3.2)) for _ in range(70)):
        a.ell(round(x), round(y), q, q * .8, "#7A3A48", opacity=.45)
    a.path(f"M{-e} -44" + "q15 -6 30 0t31 0" * 12 + "v11" + "q-31 -6 -61 0t-61 0" * 6 + "Z", "#FFF0DC")
    a.rect(-e - 6, -8, 2 * e + 12, 12, shade(WOOD, .4), r=4)
    d, x, k = f"M{-e - 10} -96", -e - 10, 0
    drops = (22, 38, 16, 30, 46, 20, 34, 14, 28, 42, 18, 32, 24, 40, 16, 30)
    while x < e + 8:
        w = min(42, e + 10 - x)
        h = drops[k % 16]
        d += f"v{h - 12}q0 12 {w * .36:.1f} 12t{w * .36:.1f} -12V-86q0 -6 {w * .28:.1f} -6"
        x += w
        k += 1
    a.path(d + "V-96Z", shade("#FF9AB4", .2), transform="translate(2 3)")
    a.path(d + "V-96Z", "#FFB0C4")
    for i in range(40):
        x = 6 - e + i * 18.4
        a.rect(round(x), -90 + (i * 7) % 11, 7, 2.6, ("#FFF4DF", GOLD, "#4EB5AC", "#A27BE0")[i % 4], r=1.3, transform=f"rotate({(i * 47) % 180} {round(x) + 3} {-88 + (i * 7) % 11})")
    a.rect(-e - 14, -106, 2 * e + 28, 16, "#FFC8D6", r=8)
    a.rect(-e - 8, -105, 2 * e + 16, 4.5, "#FFF0F2", r=2)
    # Buns under glass at its left end, a bell at the right. In the middle one sees the oven.
    x0 = -304
    a.ell(x0, -108, 50, 5, "#DFE8F2")
    for x, k in ((-26, 1), (0, 2), (26, 1)):
        bun(a, x0 + x, -109, .92, k)
    a.path(f"M{x0 - 46} -109Q{x0 - 46} -152 {x0} -152T{x0 + 46} -109Z", "#EAF7F8", opacity=.28)
    a.path(f"M{x0 - 46} -109Q{x0 - 46} -152 {x0} -152T{x0 + 46} -109Z", "none", stroke="#FFFFFF", stroke_width=2, opacity=.7)
    a.stroke(f"M{x0 - 36} -118Q{x0 - 34} -140 {x0 - 16} -146", "#FFFFFF", 3, opacity=.7)
    a.circ(x0, -155, 4.5, GOLD)
    a.path("M322 -107q0 -13 14 -13t14 13Z", GOLD)
    a.path("M338 -120q12 1 12 13h-8q1 -8 -4 -13Z", GOLD_D)
    a.circ(336, -122, 3.2, GOLD_L)
    a.rect(319, -108, 34, 4, "#8A4632", r=2)
    a.save(ROOM + "50-counter.svg")


def card():
    """The menu card on the counter, a target of its own: 46 x 54 with (0, 0) under it."""
    a = Art(-23, -54, 46, 54)
    a.path("M-17 0L-13 -48H17L21 0Z", "#8A4632")
    a.path("M-21 0L-16 -50H13L17 0Z", "#FFFAF0")
    a.path("M9 -50H13L17 0H11Z", "#E0C8D0")
    a.path("M-16.500 -44L-16 -50H13L13.500 -44Z", CORAL)
    a.open(transform="translate(-2 -25) scale(.9)")
    bun(a, 0, 8, 1, 1)
    a.close()
    for y, w in ((-11, 20), (-6, 14)):
        a.rect(-2 - w / 2, y, w, 2.4, "#C7B6EA", r=1.2)
    a.save(ROOM + "50-menu-card.svg")


def table(file, extra):
    a = Art(-60, -110, 120, 130, 6)
    shadow(a, 42)
    a.path("M-13 3Q-8 -24 -11 -56H11Q8 -24 14 3Q0 8 -13 3Z", a.lin((0, "#FFE6CC"), (1, "#B97E88"), across=True))
    a.path("M-48 -62Q-40 -49 0 -48T48 -62Z", "#8E3A4A")
    for x in range(-36, 40, 9):
        a.stroke(f"M{x} -58L{x * .5:.0f} -50", "#C5606A", 1.6, opacity=.7)
    a.path("M-48 -62V-65Q-48 -75 0 -75T48 -65V-62Q40 -54 0 -54T-48 -62Z", "#E2574F")
    a.ell(0, -65, 46, 10, lit("#E2574F", .25))
    for x, y, q in ((-34, -66, 5), (-12, -59, 4), (36, -64, 5), (20, -71, 3.5)):
        a.ell(x, y, q, q * .45, "#FFF4DF")
    if extra:
        a.ell(2, -66, 17, 4, "#FFFFFF")
        bun(a, 2, -66, .95, 2)
    else:
        a.glow(0, -80, 46, None, GLOW, .7)
        toadstool(a, 0, -63, .62, GOLD, 0)
    for x, c in ((-26, CREAM), (28, "#BFEDE4")):
        a.path(f"M{x - 6} -74H{x + 6}Q{x + 6} -65 {x + 2} -64H{x - 2}Q{x - 6} -65 {x - 6} -74Z", c)
        a.ell(x, -74, 6, 1.8, "#7A3F36")
    a.save(file)


def lamps():
    a = Art(0, 0, W, 300, 9)
    for x, y, c in ((200, 156, 0), (508, 160, 1), (900, 168, 0), (1250, 152, 3), (1500, 146, 1)):
        c = CAPS[c]
        a.stroke(f"M{x} {rim(x) - 4:.0f}V{y - 30}", "#5A2E58", 2.4)
        a.glow(x, y + 8, 125, 105, GLOW, .5)
        a.path(f"M{x - 8} {y - 4}H{x + 8}Q{x + 9} {y + 10} {x} {y + 12}Q{x - 9} {y + 10} {x - 8} {y - 4}Z", "#FFF8DC")
        a.path(f"M{x - 34} {y}Q{x - 32} {y - 33} {x} {y - 33}T{x + 34} {y}Q{x} {y + 7} {x - 34} {y}Z", a.lin((0, c), (1, lit(c, .35))))
        a.path(f"M{x + 12} {y - 31}Q{x + 34} {y - 24} {x + 34} {y}Q{x + 26} {y + 2} {x + 18} {y + 2.6}Q{x + 24} {y - 16} {x + 12} {y - 31}Z", shade(c), opacity=.55)
        for dx, dy, q in ((-18, -9, 4.5), (-4, -22, 4), (9, -8, 4.6)):
            a.ell(x + dx, y + dy, q, q * .8, "#FFF4DF")
    a.save(ROOM + "60-lamps.svg")


def front():
    a = Art(0, 0, W, 658, 12)
    for x0, turn in ((-14, 1), (1614, -1)):
        for k in range(11):
            t = -math.pi / 2 + turn * (.08 + k * .13)
            a.path(leaf(x0, 660, 176 - 9 * k, t, .15), ("#1F3C50", "#27566C", "#1B2F4C")[k % 3])
        for dx, y, s, c in ((60, 652, 1.25, "#7A4FA0"), (104, 656, .8, "#5E6AB0")):
            toadstool(a, x0 + turn * dx, y, s, c, .5)
    a.save(ROOM + "70-front.svg")


def layout():
    rows, seats, holes = [], [], []
    for i, (x, y, kind) in enumerate(((312, 492, "cake"), (520, 566, "light"), (1370, 506, "light")), 1):
        rows.append((f"table{i}", f"50-table-{kind}.svg", x, y, -2, {}))
        holes.append([[x - 46, y - 9], [x + 46, y - 9], [x + 46, y + 11], [x - 46, y + 11]])
        beside(rows, seats, f"stool{i}", "50-stool-{}.svg", x, y, 74, ("teal", "gold"))
    rows.append(("counter", "50-counter.svg", 884, 466, 0, {}))
    depth = round(1000 / scale_at(466))
    back = lambda name, file, x, y, **more: {"name": name, "file": file, "layer": 18, "coords": "screen", "x": x, "y": y, **more}  # noqa: E731
    write("bakery", {
        "ambience": "cafe",
        "assets": backs(("10-walls.svg", "16-floor.svg")) + [back("oven", "18-oven.svg", 660, 190, stopFrame=0), back("frosting", "18-frosting.svg", 976, 280)]
        + things(rows) + [{"name": "menu_card", "file": "50-menu-card.svg", "layer": 50, "coords": "screen", "x": 678, "y": 376, "depth": depth - 2, "cursor": "hand"}]
        + backs(("60-lamps.svg", "70-front.svg")),
        "walk": {"outline": [[60, 428], [546, 428], [546, 480], [1224, 480], [1224, 428], [1540, 428], [1580, 588], [20, 588], [20, 470]], "holes": holes},
        "enter": {"box": [176, 440, 60, 14], "room": place(176, 440), "angle": 0, "from": "districts/wonderland/exterior"},
        "seats": seats,
        "doors": [{"name": "meadow", "to": "districts/wonderland/exterior", "shape": [[60, 184], [164, 184], [164, 408], [60, 408]], "walkTo": [112, 432], "room": place(112, 432), "arrivesLooking": "front"}],
        "taps": [],
        "spots": [{"name": "baker", "x": 880, "y": 438, "stands": True}, {"name": "baker2", "x": 1130, "y": 438, "stands": True},
                  {"name": "oven", "x": 700, "y": 440}, {"name": "frostingStation", "x": 960, "y": 440}, {"name": "counterEnd", "x": 1262, "y": 470},
                  *(hang(name, 635 + (26, 75, 125, 174)[i], 165 + (50, 27, 27, 50)[i]) for i, name in enumerate(SHAPES)),
                  hang("oven_cake", 700, 260), hang("frosting_cake", 877, 286), hang("frosting_poof", 842, 252), hang("sign", 556, 90), hang("menu", 462, 120, 466)]})


def draw():
    walls()
    floor()
    oven()
    frosting()
    counter()
    card()
    table(ROOM + "50-table-cake.svg", True)
    table(ROOM + "50-table-light.svg", False)
    stool(ROOM + "50-stool-teal.svg", "#3FA0A0", "#FFE0C4", True)
    stool(ROOM + "50-stool-gold.svg", "#E8A040", "#FFE0C4", True)
    lamps()
    front()
    icon("bakery", "W M-5 2H6L8 18H-7Z|#D9A8A0 M3 2H6L8 18H3Z|R M-24 5Q-24 -17 0 -17T24 5Q0 13 -24 5Z|#A81C46 M10 -15.500Q24 -11 24 5Q18 7.500 12 8.500Q18 -4 10 -15.500Z|W o(-12,-3,3.600) o(-1,-10,3) o(6,0,3.800)|Y b(-3,9,7,9,3)")
    layout()
