"""Draws The Crab Races (content/i/world/districts/pier/the_races), the runners, the flags, and what the race's add-on asks for."""
from art.rooms.common import *
from art.shared.symbols import Lib, field
from art.rooms.halls import way_out

ROOM = "districts/pier/the_races"
LINES = (311, 362, 413, 466, 521, 577)                                # where the crabs' feet run
START = [579 - 5 * k for k in range(6)]
FINISH = (144, 125, 101, 80, 60, 37)
NAMES = (375, 359, 343, 328, 314, 300)
WOOD = "#9A5A5E"


def edge(n):
    """The front edge of a lane; that of lane -1 is the wall's foot."""
    return (298, 349, 400, 451, 504, 559, 613)[n + 1]                  # the last one above the bar


def rail(a, n, c=WOOD):
    """What stands before lane n: posts at start and finish, and a rope. c None: flat, for the mask."""
    y, s = edge(n), .82 + .05 * n
    x0, x1 = FINISH[n] + 34, START[n] + 78
    xs = [x0, x0 + (x1 - x0) * .34, x0 + (x1 - x0) * .67, x1]
    flat = c is None
    for i, x in enumerate(xs):
        h, w = (44 if i in (0, 3) else 13) * s, (9 if i in (0, 3) else 7) * s
        if flat:
            a.rect(round(x - w / 2 - 2, 1), round(y - h - 3, 1), round(w + 4, 1), round(h + 3, 1), "#FFFFFF")
        else:
            post(a, round(x, 1), round(y, 1), round(h, 1), round(w, 1), c)
            if i in (0, 3):
                a.rect(round(x - w / 2, 1), round(y - h * .72, 1), round(w, 1), round(h * .2, 1), (CORAL, "#FFF0D8")[i == 3])
    d = f"M{xs[0]:.0f} {y - 8 * s:.0f}"
    for p, q in zip(xs, xs[1:]):
        d += f"Q{(p + q) / 2:.0f} {y - 1 * s:.0f} {q:.0f} {y - 8 * s:.0f}"
    a.stroke(d, "#FFFFFF" if flat else "#E8C49A", round(3.4 * s, 1))


def back():
    a = Art(0, 0, 990, 658, 31)
    r = a.r
    # A hall of planks. The wall above the lanes stays free: x 180 to 572, y 84 to 266.
    a.rect(0, 0, 990, 420, a.lin((0, "#3A2050"), (.5, "#7A4468"), (1, "#B8707A")))
    for k in range(13):
        y = 50 + 28 * k
        a.rect(0, y, 990, 1.6, "#2A1240", opacity=.3)
        for _ in range(5):
            a.rect(r.randint(0, 980), y + 2, 1.6, 26, "#2A1240", opacity=.22)
    for x in (0, 166, 586, 700, 990):
        a.rect(x - 10, 40, 20, 370, a.lin((0, "#4A2650"), (.5, "#8A5068"), (1, "#4A2650"), across=True))
    a.rect(0, 0, 990, 50, "#2C1640")
    a.rect(0, 44, 990, 12, "#A8607A")
    a.rect(0, 44, 990, 4, "#E8A08A")
    a.glow(376, 190, 300, 160, "#FF9A6A", .3)
    # Bunting.
    for x0, x1 in ((0, 166), (586, 700), (700, 990)):
        cx, n_ = (x0 + x1) / 2, max(4, (x1 - x0) // 26)
        a.stroke(f"M{x0} 66Q{cx} 102 {x1} 66", INK, 1.6)
        for k in range(n_):
            t = (k + .5) / n_
            x, y = x0 + (x1 - x0) * t, 66 + 72 * t * (1 - t)
            a.path(f"M{x - 9:.0f} {y:.0f}h18l-9 17Z", (CORAL, GOLD, GEM, "#F58FB0", "#FFF0D8")[k % 5])
    # The sea looks in.
    a.glow(84, 190, 90, 90, "#FFB08A", .35)
    a.rect(22, 122, 124, 116, "#F7D9B8", r=10)
    a.open(clip_path=a.clip("M30 130H138V230H30Z"))
    a.rect(30, 130, 108, 100, a.lin((0, "#45297A"), (.4, "#B4558E"), (.62, "#FFB07C"), (.63, "#E27C86"), (1, "#5A3A88")))
    a.circ(110, 150, 9, "#FFF3D2")
    for x, y, w in ((66, 204, 40), (80, 212, 26), (60, 220, 18)):
        a.rect(x, y, w, 2, "#FFDDA6", r=1, opacity=.8)
    a.path("M44 230q-4 -26 10 -34l-2 -12l9 6h8l8 -6l-1 12q14 8 12 34Z", "#2B1B4C")                 # somebody watches without a ticket
    a.circ(58, 203, 2, GOLD_L)
    a.circ(69, 203, 2, GOLD_L)
    a.close()
    a.rect(81, 130, 5, 100, "#F7D9B8")
    a.rect(14, 236, 140, 9, "#FFE8CB", r=4)
    # The champion, in oil.
    a.rect(604, 132, 80, 100, GOLD_D, r=6)
    a.rect(611, 139, 66, 86, a.lin((0, "#3F6E8A"), (1, "#2A3A6A")), r=2)
    a.glow(644, 128, 60, 26, GLOW, .7)
    a.open(transform="translate(644 198) scale(.52)")
    crab(a, "#E8694F", 0, 0)
    a.close()
    a.stroke("M622 212q6 12 22 12t22 -12", LEAF, 5)
    a.rect(624, 234, 40, 10, GOLD, r=2)
    # The right side: prizes and the way back to the pier.
    a.rect(716, 250, 128, 9, lit(WOOD, .4), r=3)
    for x, h, c in ((738, 44, "#D98A4B"), (780, 56, GOLD), (822, 40, "#C9D2E0")):
        a.glow(x, 250 - h / 2, 40, None, c, .35)
        a.path(f"M{x - 13} {250 - h}h26q0 {h * .5} -10 {h * .56}v{h * .24}h8v{h * .2}h-22v{-h * .2}h8v{-h * .24}q-10 {-h * .06} -10 {-h * .56}Z", c)
        a.stroke(f"M{x - 13} {255 - h}q-10 2 -4 14M{x + 13} {255 - h}q10 2 4 14", c, 3)
        a.circ(x, 250 - h * .72, 4, lit(c, .7))
    way_out(a, 862, "PIER", WOOD, "#2F8A8E")
    # Sand, raked wet; the floor for people.
    a.rect(0, 296, 700, 362, "#5A2F56")
    a.path("M0 300H690L660 658H0Z", a.lin((0, "#E0A58C"), (.4, "#CC968E"), (1, "#A67A98")))
    for n_, y in enumerate(LINES):
        top, low = edge(n_ - 1), edge(n_)
        k = .82 + .05 * n_
        a.rect(0, top, 690 - 4 * n_, low - top, ("#FFE0C0", "#5A2F78")[n_ % 2], opacity=.09)
        a.rect(FINISH[n_] - 6, y - 4, START[n_] - FINISH[n_] + 70, 9 * k, "#6A4080", r=4, opacity=.2)
        d = ""
        for _ in range(26):                                           # eight small feet each
            x = r.uniform(FINISH[n_], START[n_] + 40)
            d += f"M{x:.0f} {y + r.uniform(-3, 5):.0f}h{3 * k:.1f}m{3 * k:.1f} {2 * k:.1f}h{3 * k:.1f}"
        a.stroke(d, "#4A2A66", 1.8, opacity=.35)
        for i in range(2):                                            # finish: a chequered line; start: a bar
            for j in range(5):
                q = (low - top - 6) / 5
                a.rect(round(FINISH[n_] + 14 + 8 * i - .6 * j, 1), round(top + 3 + q * j, 1), 8, round(q, 1), ("#FFF8EA", INK)[(i + j) % 2], opacity=.85)
        a.rect(START[n_] + 62, top + 4, 6, low - top - 8, "#FFF8EA", r=2, opacity=.8)
        x, yy = 662 - 5 * n_, 332 + 52 * n_                           # a heap that holds the flag
        a.ell(x, yy + 3, 15, 4.5, "#4A2A66", opacity=.4)
        a.path(f"M{x - 14} {yy + 3}Q{x - 6} {yy - 8} {x + 2} {yy - 7}Q{x + 10} {yy - 6} {x + 14} {yy + 3}Z", "#F0C49E")
        a.text(START[n_] - 16, y + 24 * k, str(n_ + 1), round(19 * k), "#FFF4DF", 900, opacity=.75)
        a.glow(NAMES[n_] + 56, y + 16, 110, 23, "#FFF0D8", .95)         # swept smooth for the name
    a.rect(0, 292, 700, 9, lit(WOOD, .35), r=3)
    a.rect(0, 299, 700, 4, "#5A2F56")
    for n_ in range(6):
        rail(a, n_)
    a.path("M690 404H990V658H656Z", a.lin((0, "#B07880"), (1, "#4E3068")))
    y = 404
    while y < 658:
        k = scale_at(y)
        a.rect(round(690 - (y - 404) * .133), round(y), 340, 1.6, "#2A1240", opacity=.3)
        x = 700 + r.randint(0, 120)
        a.rect(x, round(y), 1.6, round(17 * k), "#2A1240", opacity=.3)
        y += 17 * k
    a.path("M688 296H700L668 658H650Z", a.lin((0, lit(WOOD, .3)), (1, shade(WOOD, .2))))
    light_on_floor(a, (918, 434, 110, 46, "#FFB08A", .5), (800, 520, 190, 70, GLOW, .35), (360, 440, 380, 150, "#FFD9A0", .22))
    for x in (84, 644, 780):                                          # lamps
        a.stroke(f"M{x} 0V{86 if x != 84 else 80}", INK, 2.4)
        y = 100 if x != 84 else 94
        a.glow(x, y + 8, 100, 80, GLOW, .5)
        a.path(f"M{x - 26} {y + 4}Q{x - 22} {y - 18} {x} {y - 20}Q{x + 22} {y - 18} {x + 26} {y + 4}Z", a.lin((0, "#2F6A78"), (1, "#3FA0A0")))
        a.ell(x, y + 4, 26, 4.5, "#FFF3CC")
        a.circ(x, y + 6, 6, "#FFFDF0")
    a.save(home(ROOM) / "10-back.svg")


# --- the runners ---

def crab(a, c, x=60, y=96, run=0, claws=True, legs=None, eyes="open", mouth=True):
    """A crab that looks left, feet at (x, y)."""
    d = shade(c, .3)
    a.open(transform=f"translate({x} {y})")
    for t in (-1, 1):
        for k in range(3):
            x0, x1 = t * (20 - 6 * k), t * (39 - 9 * k) + (k % 2) * 4
            a.stroke(f"M{x0} -18Q{x1 + t * 5} {-25 + 3 * k} {x1} -2", d, 5)
            if legs:
                legs(a, x1, t)
    if claws:
        a.stroke("M26 -28Q42 -32 40 -44", d, 6)
        a.path("M38 -42Q28 -54 38 -66Q41 -57 47 -55Q49 -64 55 -64Q60 -48 38 -42Z", shade(c, .1))
    a.ell(0, -25, 33, 20, a.lin((0, lit(c, .4)), (.55, c), (1, d)))
    a.path("M-24 -34Q-6 -46 18 -40Q-4 -40 -24 -34Z", "#FFFFFF", opacity=.35)
    for ex in (-16, 0):
        a.stroke(f"M{ex} -42V-52", d, 4)
        a.circ(ex, -56, 7.6, "#FFF8EA")
        if eyes == "open":
            a.circ(ex - 2.8, -55, 3.6, INK)
            a.circ(ex - 4, -56.5, 1.2, "#FFFFFF")
        elif eyes == "shut":
            a.stroke(f"M{ex - 5} -56q5 4 10 0", INK, 2.2)
    if mouth:
        a.stroke("M-20 -24Q-12 -16 -2 -22", "#5A1F3E", 2.6)
        a.ell(-23, -28, 4, 2.6, ROSE_L, opacity=.7)
    if claws:
        a.stroke("M-26 -26Q-42 -28 -42 -38", d, 7)
        a.path("M-40 -36Q-54 -44 -50 -62Q-45 -54 -39 -53Q-38 -62 -31 -66Q-22 -48 -40 -36Z", c)
    a.close()


def tophat(a):
    crab(a, "#C2405E")
    a.open(transform="rotate(-8 52 34)")
    a.rect(36, 30, 34, 5, INK, r=2.5)
    a.rect(41, 4, 24, 27, INK, r=2)
    a.rect(41, 22, 24, 6, GOLD)
    a.close()
    a.path("M36 74Q44 66 50 73Q56 66 66 75Q56 80 50 76Q44 81 36 74Z", INK)


def knitting(a):
    crab(a, "#8A78D0")
    a.path("M12 40Q4 60 18 66Q30 70 24 86L36 90Q42 68 26 58Q18 52 22 42Z", CORAL)
    for k in range(5):
        a.stroke(f"M{(13, 15, 24, 28, 27)[k]} {(48, 58, 66, 75, 84)[k]}l9 -3", GOLD_L, 2.4)
    a.stroke("M6 22L26 48M30 20L12 46", "#FFF4DF", 3)
    a.circ(6, 22, 3, GOLD)
    a.circ(30, 20, 3, GOLD)
    a.circ(108, 84, 11, CORAL)
    a.stroke("M100 80q8 8 16 2M100 88q8 -12 14 -10", CORAL_D, 2)
    a.stroke("M98 88Q70 97 34 90", CORAL, 2)


def wellies(a):
    def boot(b, x, t):
        b.path(f"M{x - 5} -15h10v9q0 6 -4 6h-10q-3 0 -3 -4q1 -3 7 -3Z", GOLD)
        b.rect(x - 6, -17, 12, 4, GOLD_D, r=2)
    crab(a, "#3FA0A0", legs=boot)
    a.path("M32 36Q34 16 53 15Q70 16 72 34Q88 40 90 46Q60 36 22 42Q26 36 32 36Z", GOLD)
    a.path("M36 34Q52 28 72 34L73 38Q52 32 33 38Z", GOLD_D)


def monocle(a):
    crab(a, "#5C8FA8", claws=True)
    a.circ(44, 40, 10.5, "none", stroke=GOLD, stroke_width=3)
    a.stroke("M50 49Q62 66 54 80", GOLD, 1.8)
    a.path("M60 26q6 -8 14 -4", "none", stroke=INK, stroke_width=3.4, stroke_linecap="round")
    a.open(transform="rotate(8 98 40)")                                # the evening paper
    a.rect(82, 22, 34, 28, "#FFF8EA", r=2)
    a.rect(86, 26, 26, 5, INK, r=1)
    for k in range(4):
        a.rect(86, 34 + 3.6 * k, (26, 26, 20, 24)[k], 1.6, "#A88FC0")
    a.close()


def balloon(a):
    a.stroke("M60 70Q64 52 62 38", "#FFF4DF", 1.8)
    a.path("M62 40Q40 28 42 12Q46 -1 62 0Q80 -1 82 13Q83 28 62 40Z", a.rad((0, "#FFC0CC"), (.6, ROSE_L), (1, ROSE)))
    a.path("M58 41h8l-4 -5Z", ROSE)
    a.ell(52, 11, 4, 6, "#FFFFFF", opacity=.7, transform="rotate(24 52 11)")
    a.open(transform="translate(60 96) scale(.74)")
    crab(a, "#F0A04B", 0, 0)
    a.close()


def ring(a):
    crab(a, "#E8694F")
    a.path("M14 66A46 14 0 0 0 106 66Q108 84 60 86Q12 84 14 66Z", GOLD)
    a.path("M14 66A46 14 0 0 0 106 66Q104 74 60 77Q16 74 14 66Z", GOLD_L)
    for x in (30, 60, 88):
        a.path(f"M{x - 5} {(75, 79, 75)[(x > 40) + (x > 80)]}h11l1 8h-12Z", "#FFF8EA")
    a.path("M14 70Q2 64 4 50Q6 40 16 42Q24 44 22 54Q18 62 24 70Z", GOLD)   # it is a duck
    a.path("M5 50L-4 53L5 57Z", CORAL, transform="translate(4 0)")
    a.circ(12, 49, 2.2, INK)


def small(a):
    a.open(transform="translate(62 96) scale(.58)")
    crab(a, "#E2395F", 0, 0)
    a.path("M-26 -45Q-8 -50 12 -43L12 -36Q-8 -43 -27 -38Z", "#FFF8EA")
    a.path("M10 -42l14 -8l2 8l-12 6Z", "#FFF8EA")
    a.close()
    a.path("M79 70Q96 62 108 70Q102 78 110 84Q94 90 76 84Z", GEM)          # the cape is for larger ones
    a.path("M79 74Q94 70 104 73M78 80Q92 80 104 82", "none", stroke=GEM_D, stroke_width=1.6)
    for y, w in ((74, 8), (82, 6)):
        a.rect(112, y, w, 2.4, "#FFF4DF", r=1, opacity=.8)


def curlers(a):
    crab(a, "#D982B0")
    a.path("M28 36Q30 16 54 15Q78 16 80 38Q56 26 28 36Z", "#8A5CC0")
    for x, y in ((32, 28), (43, 19), (56, 15), (69, 19), (79, 29)):
        a.rect(x - 7, y - 5, 14, 10, "#9DF3E6", r=5)
        a.rect(x - 1, y - 5, 2.4, 10, GEM_D)
    a.path("M88 62h24q4 0 4 4l2 18q0 5 -5 5h-25q-5 0 -5 -5l2 -18q0 -4 3 -4Z", "#B23F52")
    a.stroke("M91 62q0 -14 10 -14t9 14", GOLD, 3)
    a.circ(100, 69, 3, GOLD_L)


def teacup(a):
    crab(a, "#E8A04B")
    a.open(transform="rotate(-10 54 26)")
    a.path("M30 40Q30 8 54 8T78 40Z", "#FFF8EA")
    a.path("M54 8Q78 8 78 40H64Q68 16 54 8Z", "#E3C6D0")
    a.rect(26, 37, 56, 6, "#9DD0E0", r=3)
    a.rect(46, 3, 16, 7, "#FFF8EA", r=2)
    a.stroke("M78 20q13 0 11 9q-2 8 -12 6", "#FFF8EA", 4.5)
    for x in (40, 54, 67):
        a.path(f"M{x} 30q-7 -7 0 -9q7 2 0 9Z", ROSE)
    a.close()


def headphones(a):
    crab(a, "#4CBF7B", eyes="shut")
    a.stroke("M33 42Q32 16 53 16T74 42", INK, 5)
    for x in (31, 75):
        a.rect(x - 6, 34, 12, 18, CORAL, r=5)
        a.rect(x - 3, 38, 4, 10, CORAL_L, r=2)
    for x, y in ((96, 22), (110, 10)):
        a.stroke(f"M{x} {y + 8}v-12l7 -2", GOLD, 2.6)
        a.ell(x - 3, y + 8, 4, 3.2, GOLD)


def pirate(a):
    crab(a, "#7A5AA8")
    a.path("M20 38Q28 8 54 12Q82 6 88 38Q56 24 20 38Z", INK)
    a.path("M20 38Q56 24 88 38L87 42Q56 29 21 42Z", GOLD)
    a.circ(54, 21, 4.6, "#FFF8EA")
    a.stroke("M46 27l16 5M62 26l-16 6", "#FFF8EA", 2.4)
    a.stroke("M34 32L74 46", INK, 2.6)
    a.circ(60, 40, 8.4, INK)
    a.stroke("M98 50L112 12", "#C9D2E0", 4)
    a.stroke("M93 42l13 5", GOLD, 4)


def nightcap(a):
    crab(a, "#6FA8DC", eyes="shut", mouth=False)
    a.path("M28 37Q32 14 54 13Q86 10 104 44Q88 34 78 38Q54 26 28 37Z", "#F58FB0")
    a.path("M44 16l8 16M62 13l8 20M80 20l4 16", "none", stroke="#FFF4DF", stroke_width=5, opacity=.8)
    a.path("M26 40Q54 24 80 39L79 44Q54 31 28 45Z", "#FFF8EA")
    a.circ(105, 46, 7, "#FFF8EA")
    a.ell(48, 74, 4, 5, "#5A1F3E")
    a.stroke("M10 16h9l-9 10h9M24 4h6l-6 7h6", "#FFF4DF", 2.6)


CRABS = {"tophat": tophat, "knitting": knitting, "wellies": wellies, "monocle": monocle, "pixi_018": balloon, "pixi_014": ring, "pixi_019": small,
         "curlers": curlers, "teacup": teacup, "headphones": headphones, "pirate": pirate, "nightcap": nightcap}


def runners():
    races = files.CONTENT / "i/races"
    for name, draw in CRABS.items():
        a = Art(0, 0, 174, 139, 2)                                      # half of that on its lane, feet before the rope, and no higher than the lane
        a.open(transform="translate(0 31.7) scale(1.12)")
        draw(a)
        a.close()
        a.save(races / name / "item.svg")
    for name, c in (("bronze", "#D98A4B"), ("silver", "#C9D2E0"), ("gold", GOLD)):
        a = Art(0, 0, 50, 60, 2)
        a.rect(2, 2, 4.5, 58, a.lin((0, "#FFE3B8"), (1, "#B5705A"), across=True), r=2)
        a.circ(4.2, 3.5, 3.5, GOLD_L)
        a.path("M6.5 7Q18 1 28 8T48 8Q43 17 48 30Q38 36 28 30T6.5 31Z", a.lin((0, lit(c, .4)), (1, c)))
        a.path("M28 8T48 8Q43 17 48 30Q38 36 28 30Z", "#2A1656", opacity=.12)
        a.open(transform="translate(24 28) scale(.24)")
        crab(a, "#5A2F56" if name != "bronze" else "#5A2030", 0, 0, mouth=False)
        a.close()
        a.save(races / f"flag_{name}" / "item.svg")


# --- what the add-on asks for ---

def symbols():
    l = Lib("races.svg", 1040, "#7A4468", CREAM)

    def board(a, prizes):
        a.rect(-190, -82, 380, 167, "#4A1F48", r=16)
        a.rect(-190, -85, 380, 166, a.lin((0, lit(WOOD, .35)), (1, shade(WOOD, .1))), r=16)
        a.rect(-182, -77, 364, 150, "#35183F", r=10)
        for k in range(24):
            for y in (-81, 77):
                a.circ(round(-177 + 354 * k / 23), y, 2.2, "#FFF7DA" if k % 2 else "#FFCF6A")
        if prizes:
            for x in (-176, 24):
                a.rect(x, -73, 152, 143, "#52295C", r=8)
                a.ell(x + 76, 20, 52, 9, "#7A4480")
                a.glow(x + 76, -16, 70, 56, GLOW, .35)
            for y, c in ((-30, GOLD), (6, "#C9D2E0")):
                a.path(sparkle(0, y, 13), c)
        else:
            a.glow(0, 0, 170, 70, "#FF9A6A", .45)
            a.open(transform="translate(0 52) scale(1.35)")
            crab(a, "#E8694F", 0, 0)
            a.close()
            for t in (-1, 1):
                a.open(transform=f"translate({t * 124} 46) scale({t * .62} .62)")
                crab(a, ("#3FA0A0", GOLD)[t > 0], 0, 0)
                a.close()

    for name, prizes in (("SpinnerFront", False), ("SpinnerPrizes", True)):
        l.symbol(name, (-190, -85, 380, 170), lambda a, p=prizes: board(a, p), keep=True, index=False)

    def turn(name, k):
        return lambda a: a.raw(f'<use href="#{name}" data-name="board" transform="scale(1 {k})"/>')
    f, p = "SpinnerFront", "SpinnerPrizes"
    l.clip("Race_Spinner", (-190, -85, 380, 170), 25, [(1, None, turn(f, 1)), (9, None, turn(f, 1), "linear"), (12, None, turn(f, .06)), (13, None, turn(p, .06), "linear"),
                                                       (16, None, turn(p, 1.04)), (17, None, turn(p, 1), "linear"), (20, None, turn(p, .06)), (21, None, turn(f, .06), "linear"),
                                                       (24, None, turn(f, 1.04)), (25, None, turn(f, 1))], keep=True)

    def ice(a):
        a.rect(0, 0, 440, 40, a.lin((0, "#F2FDFF", .75), (.5, "#BFEFFF", .42), (1, "#8FD0F0", .7)), r=12)
        a.rect(6, 3, 428, 3, "#FFFFFF", r=1.5, opacity=.8)
        for k, x in enumerate((34, 104, 178, 254, 330, 404)):
            s, y = (9, 6, 11, 7, 10, 7)[k], (24, 14, 22, 28, 16, 26)[k]
            a.stroke("".join(f"M{x} {y}l{s * math.cos(t * 1.047):.1f} {s * math.sin(t * 1.047):.1f}" for t in range(6)), "#FFFFFF", 2, opacity=.9)
            a.stroke("".join(f"M{x + s * .6 * math.cos(t * 1.047):.1f} {y + s * .6 * math.sin(t * 1.047):.1f}l{s * .3 * math.cos(t * 1.047 + .8):.1f} {s * .3 * math.sin(t * 1.047 + .8):.1f}" for t in range(6)), "#FFFFFF", 1.4, opacity=.8)
        a.path("M60 36l16 -28h8l-16 28ZM290 36l16 -28h14l-16 28Z", "#FFFFFF", opacity=.3)
    l.symbol("Iced_Lane", (0, 0, 440, 40), ice)

    for k in range(6):                                                # flat: what of the picture stands before each lane
        h, y = (300, 300) if k < 5 else (100, 558)

        def draw(a, k=k, y=y, h=h):
            a.rect(0, 0, 990, h, "#FFFFFF", opacity=0)
            a.open(transform=f"translate(0 {-y})")
            rail(a, k, None)
            a.close()
        l.symbol(f"Lane_Mask_{k + 1}", (0, 0, 990, h), draw, keep=True)

    def logo(a):
        a.path("M28 10H322Q342 10 346 30Q342 52 322 52H28Q8 52 4 30Q8 10 28 10Z", "#35183F")
        a.path("M30 14H320Q338 14 341 30Q338 47 320 47H30Q12 47 9 30Q12 14 30 14Z", a.lin((0, "#D64F55"), (1, "#A82A48")))
        for x, t in ((34, 1), (316, -1)):
            a.open(transform=f"translate({x} 52) scale({t * .66} .66)")
            crab(a, GOLD, 0, 0)
            a.close()
        field(a, "title", (66, 14, 218, 32), 22, "#FFF4DF", "The Crab Races", 900, "middle")
    l.symbol("Race_Logo", (0, 0, 350, 60), logo)

    def mascot(a):
        """He announces. What he says comes out at the left, at (10, 126)."""
        a.ell(62, 166, 42, 5, INK, opacity=.25)
        a.open(transform="translate(62 166) scale(1.15)")
        crab(a, "#E8694F", 0, 0, mouth=False)
        a.open(transform="rotate(-7 -8 -62)")
        a.rect(-30, -67, 44, 6, INK, r=3)
        a.rect(-23, -98, 30, 33, INK, r=3)
        a.rect(-23, -75, 30, 8, GOLD)
        a.rect(-19, -95, 4, 18, "#FFFFFF", r=2, opacity=.18)
        a.close()
        a.path("M-2 -13l-12 -7v14ZM-2 -13l12 -7v14Z", GOLD)
        a.circ(-2, -13, 3.4, GOLD_D)
        a.close()
        a.path("M46 132L8 108Q2 126 8 144L46 140Z", a.lin((0, "#FFF8EA"), (1, "#D9C6D8")))
        a.ell(8, 126, 5.5, 18, "#5A2F56")
        a.rect(43, 130, 10, 12, CORAL, r=3)
    l.symbol("Race_Mascot", (0, 0, 124, 172), mascot)

    # Below the line stand words; on phones there are none.
    for name, c, height in (("Race_Button_Default", PLUM7, 110), ("Race_Button_Over", PLUM6, 110), ("Race_Button_Phone", PLUM7, 78)):
        l.symbol(name, (0, 0, 130, height), lambda a, c=c, h=height: (
            a.rect(0, 3, 130, h - 3, INK, r=13, opacity=.5), a.rect(0, 0, 130, h - 3, c, r=13),
            (a.path("M13 0H117Q130 0 130 13V66H0V13Q0 0 13 0Z", tone(c, .16)), a.rect(0, 66, 130, 1.6, INK, opacity=.35)) if h > 78 else a.rect(0, 0, 130, h - 3, tone(c, .16), r=13),
            a.rect(1, 1, 128, h - 5, "none", r=12, stroke=GOLD if c == PLUM6 else PLUM5, stroke_width=1.6)))
    for name, c in (("actionTab_default", PLUM8), ("actionTab_mouseover", PLUM6), ("actionTab_mousePress", PLUM9)):
        l.symbol(name, (0, 0, 36, 60), lambda a, c=c: (
            a.path("M36 0H14Q0 0 0 14V46Q0 60 14 60H36Z", c), a.stroke("M36 1H14Q1 1 1 14V46Q1 59 14 59H36", GOLD if c == PLUM6 else PLUM5, 1.8)))

    def clock(a):
        a.circ(28, 29, 27, INK, opacity=.4)
        a.circ(28, 28, 27, GOLD_D)
        a.circ(28, 28, 25, GOLD_L)
        a.circ(28, 28, 22, "#FFF8EA")
        for k in range(12):
            t = math.tau * k / 12
            a.circ(round(28 + 18.5 * math.sin(t), 1), round(28 - 18.5 * math.cos(t), 1), 1.8 if k % 3 == 0 else 1, PLUM7)
        a.circ(28, 28, 2.6, PLUM7)
    l.symbol("PlainClock", (0, 0, 56, 56), clock)
    l.save()


def barrel(a, x, y, k=1.):
    a.ell(x, y, 32 * k, 8 * k, INK, opacity=.3)
    a.open(transform=f"translate({x} {y}) scale({k})")
    a.path("M-24 -56Q-33 -26 -24 2Q0 9 24 2Q33 -26 24 -56Z", a.lin((0, lit(WOOD, .3)), (.5, WOOD), (1, shade(WOOD, .45)), across=True))
    a.stroke("M-28 -40Q0 -32 28 -40M-28 -12Q0 -4 28 -12", GOLD_D, 4)
    a.ell(0, -56, 24, 7, shade(WOOD, .2))
    a.close()


def wall(a, low=420):
    """The hall goes on: planks, posts, a window to the sea. low: so far down at the seam, where nothing dark may shine through."""
    r = a.r
    a.path(f"M0 0H700V420H40V{low}H0Z", a.lin((0, "#3A2050"), (.5, "#7A4468"), (1, "#B8707A")))
    for k in range(13):
        x = 0 if 50 + 28 * k < low else 40
        a.rect(x, 50 + 28 * k, 700 - x, 1.6, "#2A1240", opacity=.3)
        for _ in range(4):
            a.rect(r.randint(0, 690), 52 + 28 * k, 1.6, 26, "#2A1240", opacity=.22)
    a.rect(0, 40, 10, min(370, low - 40), a.lin((0, "#8A5068"), (1, "#4A2650"), across=True))
    for x in (200, 400, 600):
        a.rect(x - 10, 40, 20, 370, a.lin((0, "#4A2650"), (.5, "#8A5068"), (1, "#4A2650"), across=True))
    a.rect(0, 0, 700, 50, "#2C1640")
    a.rect(0, 44, 700, 12, "#A8607A")
    a.rect(0, 44, 700, 4, "#E8A08A")
    for x0 in (0, 200, 400):
        a.stroke(f"M{x0} 66Q{x0 + 100} 102 {x0 + 200} 66", INK, 1.6)
        for k in range(7):
            t = (k + .5) / 7
            a.path(f"M{x0 + 200 * t - 9:.0f} {66 + 72 * t * (1 - t):.0f}h18l-9 17Z", (CORAL, GOLD, GEM, "#F58FB0", "#FFF0D8")[k % 5])
        x = x0 + 105
        a.glow(x, 196, 90, 90, "#FFB08A", .3)
        a.circ(x, 190, 52, "#F7D9B8")
        a.open(clip_path=a.clip(f"M{x - 43} 190a43 43 0 1 1 86 0a43 43 0 1 1 -86 0Z"))
        a.rect(x - 43, 147, 86, 86, a.lin((0, "#45297A"), (.4, "#B4558E"), (.62, "#FFB07C"), (.63, "#E27C86"), (1, "#5A3A88")))
        a.path(f"M{x - 14} 206h26l-5 7h-16ZM{x - 2} 204v-24l-12 20ZM{x + 1} 204v-18l9 15Z", "#3A2050")
        a.close()
        a.rect(x - 43, 188, 86, 4, "#F7D9B8")


def floor(a, x0=0, x1=0):
    """Boards from x0 on; x1: where that edge is at the bottom."""
    a.path(f"M{x0} 404H700V658H{x1}Z", a.lin((0, "#B07880"), (1, "#4E3068")))
    y = 404
    while y < 658:
        x, k = x0 + (x1 - x0) * (y - 404) / 254, scale_at(y)
        a.rect(round(x), round(y), 700 - round(x), 1.6, "#2A1240", opacity=.3)
        for _ in range(2):
            a.rect(a.r.randint(round(x) + 10, 690), round(y), 1.6, round(17 * k), "#2A1240", opacity=.3)
        y += 17 * k


def right_end(a):
    wall(a)
    a.glow(-72, 300, 120, 150, "#FFB57E", .35)                           # the door's
    floor(a)
    a.glow(-72, 434, 110, 46, "#FFB08A", .5)
    a.glow(105, 440, 120, 36, "#FFB08A", .3)
    barrel(a, 70, 440, .9)
    barrel(a, 122, 452, .95)
    a.open(transform="translate(122 402) scale(.5)")                     # out of training
    crab(a, "#8A78D0", 0, 0, eyes="shut")
    a.close()
    barrel(a, 320, 446, .9)


def left_end(a):
    """The sand ends behind the finish."""
    wall(a, 294)
    floor(a, 60, 150)
    def x(y):
        return round(50 + (y - 300) * .28)
    a.path(f"M0 300H{x(300)}L{x(658)} 658H0Z", a.lin((0, "#E0A58C"), (.4, "#CC968E"), (1, "#A67A98")))
    for k in range(6):
        top, low = edge(k - 1), edge(k)
        a.path(f"M0 {top}H{x(top)}L{x(low)} {low}H0Z", ("#FFE0C0", "#5A2F78")[k % 2], opacity=.09)
    a.rect(0, 292, x(300), 9, lit(WOOD, .35))
    a.rect(0, 299, x(300), 4, "#5A2F56")
    a.path(f"M{x(300) - 2} 292h12L{x(658) + 18} 658h-20Z", a.lin((0, lit(WOOD, .3)), (1, shade(WOOD, .2))))
    barrel(a, 136, 446, .9)
    barrel(a, 340, 446, .9)


def stool():
    a = Art(-45, -60, 90, 75, 3)
    shadow(a, 30, 8)
    a.path("M-24 -40Q-32 -18 -24 2Q0 9 24 2Q32 -18 24 -40Z", a.lin((0, lit(WOOD, .3)), (.5, WOOD), (1, shade(WOOD, .45)), across=True))
    a.stroke("M-28 -28Q0 -20 28 -28M-28 -8Q0 0 28 -8", GOLD_D, 4)
    a.ell(0, -42, 27, 8, CORAL)
    a.ell(-2, -43.5, 19, 5, CORAL_L)
    a.save(home(ROOM) / "50-stool.svg")


def layout():
    places = ((862, 486), (846, 566), (938, 444))                                     # right of the names on the flags; who comes in stands free
    rows = [(f"stool{i}", "50-stool.svg", x, y, 2, {"cursor": "hand"}) for i, (x, y) in enumerate(places, 1)]
    write(ROOM, {
        "width": 990,
        "assets": backs(("10-back.svg", "30-beside.svg")) + things(rows),
        "walk": {"outline": [[806, 428], [980, 428], [984, 596], [772, 596]], "holes": []},
        "enter": {"box": [944, 566, 24, 6], "angle": 270},
        "clear": [[880, 428, 110, 172]],
        "seats": [seat(x, y, "left", f"stool{i}") for i, (x, y) in enumerate(places, 1)],
        "doors": [door("pier", "pier", (862, 176, 974, 408), (918, 434), last=True, arrive=[944, 566, 24, 6])],
        "modules": [{"key": "race", "layer": 40}],
        "xml": ['<Throw back="2430"/>'],                                                 # ice lands on the lanes: they are floor, too
        "effects": {"race_music": "/i/audio/music/race.ogg", "flag": "/i/audio/ui/pin.mp3", "first": "/i/audio/rewards/quest_done.mp3",
                    "second": "/i/audio/rewards/quest_step.mp3", "third": "/i/audio/jobs/ding.mp3", "last": "/i/audio/games/lose.mp3"},
        "ambience": "pier", "sounds": ["small feet"]})


def menu_icon(a):
    a.rect(0, 0, 90, 50, a.lin((0, "#7A4468"), (1, "#E0A58C")), r=7)
    a.rect(0, 38, 90, 5, "#5A2F56", opacity=.35)
    a.open(transform="translate(42 44) scale(.62)")
    crab(a, "#E2535A", 0, 0)
    a.close()
    for y, w in ((20, 12), (28, 16), (36, 10)):
        a.rect(72, y, w, 2.4, "#FFF4DF", r=1.2)


def draw():
    ends(ROOM, right_end, left_end, seed=31)
    for part in (back, stool, runners, symbols, layout):
        part()
    icon(ROOM, menu_icon)
