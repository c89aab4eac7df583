"""Midnight Orchard: a slot game that is only a drawing, as others may send one. The program plays it by the names of its parts."""
from art.casino.parts import *
from art.casino.sushi import face

W, H, SIZE = 642, 482, (94, 85)
NIGHT, HILL, WOOD = "#1B1748", "#23315E", "#8A5238"


# --- symbols, each round (0, 0) in the middle of its foot ---

def leafy(a, x, y, turn=0, s=1.0):
    a.open(transform=f"translate({n2(x)} {n2(y)}) rotate({turn}) scale({n2(s)})")
    a.path("M0 0Q4 -14 22 -14Q20 2 0 0Z", LEAF)
    a.path("M0 0Q10 -6 22 -14Q20 2 0 0Z", LEAF_D, opacity=.6)
    a.close()


def round_fruit(c, dent=5, wide=31, high=30):
    def draw(a):
        a.path(f"M0 {-2 * high + dent}Q{-wide * .5:.1f} {-2 * high - 5} {-wide} {-1.35 * high:.1f}Q{-wide * 1.15:.1f} {-high * .5:.1f} {-wide * .62:.1f} -4Q0 6 {wide * .62:.1f} -4Q{wide * 1.15:.1f} {-high * .5:.1f} {wide} {-1.35 * high:.1f}Q{wide * .5:.1f} {-2 * high - 5} 0 {-2 * high + dent}Z", c)
        a.path(f"M{wide} {-1.35 * high:.1f}Q{wide * 1.15:.1f} {-high * .5:.1f} {wide * .62:.1f} -4Q0 6 {-wide * .5:.1f} -6Q{wide * .7:.1f} -4 {wide} {-1.35 * high:.1f}Z", shade(c, .35), opacity=.55)
        a.ell(-wide * .55, -1.5 * high, 6, 9, "#FFFFFF", opacity=.5, transform=f"rotate(28 {n2(-wide * .55)} {n2(-1.5 * high)})")
        a.stroke(f"M0 {-2 * high + dent}Q1 {-2 * high - 6} 7 {-2 * high - 11}", "#6B4327", 4)
        leafy(a, 2, -2 * high - 1, 8, .9)
        face(a, 0, -high * .95)
    return draw


def cherries(a):
    a.stroke("M-17 -30Q-6 -58 12 -66M18 -30Q18 -52 12 -66", "#5D8A3A", 4)
    leafy(a, 12, -64, 20)
    for x, y in ((-17, -20), (18, -18)):
        a.circ(x, y, 20, "#D92B4B")
        a.path(f"M{x + 19} {y - 5}A20 20 0 0 1 {x - 12} {y + 16}Q{x + 12} {y + 12} {x + 19} {y - 5}Z", "#8E1F44", opacity=.7)
        a.ell(x - 7, y - 9, 4, 5, "#FFB3C2")
        face(a, x, y - 2, s=.62)


def pear(a):
    a.path("M0 -68Q-14 -68 -15 -50Q-17 -38 -28 -28Q-36 -4 -14 1Q0 4 14 1Q36 -4 28 -28Q17 -38 15 -50Q14 -68 0 -68Z", "#B9CF3F")
    a.path("M28 -28Q36 -4 14 1Q0 4 -12 1Q18 -4 15 -50Q17 -38 28 -28Z", "#7E9A2A", opacity=.6)
    a.stroke("M0 -67Q1 -74 6 -77", "#6B4327", 4)
    leafy(a, 2, -70, 4, .8)
    face(a, 0, -20)


def lemon(a):
    a.path("M-42 -27Q-36 -31 -33 -38Q-20 -58 0 -57T33 -38Q36 -31 42 -27Q36 -23 33 -17Q20 2 0 1T-33 -17Q-36 -23 -42 -27Z", "#FFD83D")
    a.path("M42 -27Q36 -23 33 -17Q20 2 0 1T-30 -14Q20 -2 33 -38Q36 -31 42 -27Z", "#E0A21E", opacity=.55)
    leafy(a, -6, -56, -4, .9)
    face(a, 0, -28)


def berries(a):
    for x, y in ((-15, -36), (16, -38), (0, -16)):
        a.circ(x, y, 19, "#4D5FC8")
        a.path(f"M{x + 18} {y - 4}A19 19 0 0 1 {x - 10} {y + 16}Q{x + 12} {y + 12} {x + 18} {y - 4}Z", "#2B3585", opacity=.7)
        a.path(sparkle(x, y - 11, 6), "#AEBBFF")
    leafy(a, 2, -54, 10)
    face(a, 0, -13, s=.8)


def mushroom(a):
    a.path("M-13 -34Q-17 -6 -18 0Q0 5 18 0Q17 -6 13 -34Z", "#FFF1DC")
    a.path("M-38 -32Q-36 -66 0 -67T38 -32Q0 -20 -38 -32Z", "#E2563F")
    a.path("M38 -32Q0 -20 -34 -31Q20 -34 22 -60Q37 -50 38 -32Z", "#A5303A", opacity=.6)
    for x, y, r in ((-17, -46, 6), (3, -55, 6.5), (19, -42, 5)):
        a.ell(x, y, r, r * .8, "#FFF4DF")
    face(a, 0, -14, s=.8)


def hazelnut(a):
    a.path("M0 2Q-30 -4 -30 -32Q-29 -42 -24 -46H24Q29 -42 30 -32Q30 -4 0 2Z", "#C98A4E")
    a.path("M30 -32Q30 -4 0 2Q-10 0 -16 -4Q20 -10 24 -46Q29 -42 30 -32Z", "#8A5230", opacity=.6)
    a.path("M-34 -42Q-34 -62 0 -63T34 -42Q26 -36 17 -42Q9 -34 0 -42Q-9 -34 -17 -42Q-26 -36 -34 -42Z", LEAF)
    a.stroke("M0 -62V-71", "#5D8A3A", 5)
    face(a, 0, -22)


def autumn_leaf(a):
    a.path("M0 2L-5 -18Q-28 -8 -34 -26Q-24 -30 -26 -42Q-12 -40 -10 -48Q-6 -60 0 -70Q6 -60 10 -48Q12 -40 26 -42Q24 -30 34 -26Q28 -8 5 -18Z", "#E88A2E")
    a.stroke("M0 4V-52M0 -20L-18 -26M0 -20L18 -26", "#B85A1E", 3)


def basket(a):
    a.stroke("M-28 -34Q-26 -72 0 -72T28 -34", "#B4713E", 6)
    for x, y, c in ((-15, -38, "#D92B4B"), (2, -44, "#FFD83D"), (17, -38, "#B9CF3F")):
        a.circ(x, y, 13, c)
        a.ell(x - 4, y - 5, 3, 4, "#FFFFFF", opacity=.6)
    a.path("M-38 -34H38L29 0Q0 5 -29 0Z", "#D9965A")
    for k in range(4):
        a.stroke(f"M{-35 + 2 * k} {-28 + 8 * k}H{35 - 2 * k}", "#A5653A", 3)
    a.path(sparkle(0, -16, 13), "#FFF4DF")


def moon(a):
    a.glow(0, -36, 46, None, "#FFE08A", .9)
    a.path("M12 -72A38 38 0 1 0 33 -12A31 31 0 0 1 12 -72Z", "#FFD766")
    a.path("M33 -12A38 38 0 0 1 -26 -10Q8 0 20 -24Q26 -16 33 -12Z", "#E39A2A", opacity=.6)
    a.path(sparkle(24, -46, 11), "#FFF8E0")
    face(a, -10, -32, s=.8)


def lantern(times=0):
    def draw(a):
        a.glow(0, -32, 44, None, GLOW, .9)
        a.stroke("M-14 -62Q0 -84 14 -62", "#D9CBEF", 4)
        a.rect(-18, -64, 36, 9, "#6C52AE", r=4)
        a.rect(-24, -8, 48, 10, "#6C52AE", r=4)
        a.path("M-18 -55H18L22 -8H-22Z", "#FFF0B8")
        a.path("M0 -47Q11 -32 8 -22Q5 -12 0 -12T-8 -22Q-10 -32 0 -47Z", "#FF9A3D")
        a.path("M0 -34Q6 -26 4 -19Q2 -14 0 -14T-4 -19Q-5 -26 0 -34Z", "#FFE79A")
        a.stroke("M-18 -55L-22 -8M18 -55L22 -8", "#6C52AE", 4)
        if times:
            a.circ(30, -60, 15, "#C0203A")
            a.text(30, -54, "x2", 16, "#FFFFFF", 900)
    return draw


def owl(a):
    a.path("M-30 -60L-24 -40V-20Q-24 2 0 2T24 -20V-40L30 -60Q12 -52 0 -52T-30 -60Z", "#7A5AA8")
    a.path("M-14 -24Q0 -34 14 -24Q14 0 0 0T-14 -24Z", "#CDB6EE")
    for k in (-1, 1):
        a.circ(k * 12, -38, 12.5, "#FFF4DF")
        a.circ(k * 11, -37, 6, INK)
        a.circ(k * 11 + 2, -39, 2, "#FFFFFF")
        a.path(f"M{k * 24} -34Q{k * 34} -16 {k * 22} -4Q{k * 20} -20 {k * 24} -34Z", "#5A3F86")
    a.path("M-5 -31H5L0 -22Z", GOLD)


SYMBOLS = dict(A=cherries, B=round_fruit("#E2493F"), C=round_fruit("#8A4FC0", 4, 27, 30), D=pear, E=lemon, F=berries, G=mushroom, H=hazelnut,
               I=round_fruit("#FF9A3D", 2, 30, 27), L=autumn_leaf, S=basket, J=moon, W=lantern(), X=lantern(1), K=owl)


# --- the machine ---

def button(a, name, x, y, w, h, colour, glyph):
    a.open(data_name=name, transform=f"translate({x} {y})")
    key(a, w, h, colour, "up")
    glyph(a, w / 2, (h - 4) / 2)
    a.close()


def arrow(way):
    return lambda a, x, y: a.path(f"M{x + 8 * way:.1f} {y}L{x - 6 * way:.1f} {y - 9}V{y + 9}Z", "#FFF4DF", stroke="#FFF4DF", stroke_width=3, stroke_linejoin="round")


def tree(a, x, y, s, c):
    a.path(f"M{x - 4 * s:.1f} {y}V{y - 30 * s:.1f}H{x + 4 * s:.1f}V{y}Z", "#3A2444")
    for dx, dy, r in ((-15, -38, 17), (15, -40, 18), (0, -54, 20)):
        a.circ(round(x + dx * s, 1), round(y + dy * s, 1), round(r * s, 1), c)


def orchard(a):
    a.rect(0, 0, W, H, a.lin((0, NIGHT), (.6, "#4A3A84"), (1, "#8A4F7E")))
    for _ in range(46):
        a.circ(round(a.r.uniform(6, 636)), round(a.r.uniform(6, 150)), round(a.r.uniform(.7, 1.8), 1), "#FFF4DF", opacity=.8)
    a.path(f"M0 170Q120 120 300 160T642 130V{H}H0Z", HILL)
    for x, y, s in ((30, 176, 1), (602, 160, 1.1), (20, 300, 1.3), (622, 290, 1.4)):
        tree(a, x, y, s, "#2F5A4A")
        for dx, dy in ((-14, -40), (10, -50), (16, -34)):
            a.circ(round(x + dx * s), round(y + dy * s), 3, "#FF7A59")
    a.path(f"M0 320Q300 292 642 320V{H}H0Z", "#2A4A46")
    a.text(321, 45, "Midnight Orchard", 36, "#FFE08A", 900)
    # A crate holds the reels.
    a.rect(66, 62, 510, 279, "#2A1230", r=12, opacity=.5)
    a.rect(66, 58, 510, 279, WOOD, r=12)
    a.rect(66, 58, 510, 5, "#C98A5E", r=3)
    for k in range(5):
        x = 78 + 98 * k
        a.rect(x, 70, 94, 255, a.lin((0, "#E9DDF8"), (.5, "#FFF8EA"), (1, "#E3D2F0")), r=4)
        place(a, f"reel{k + 1}", x, 70, 94, 255)
    a.rect(0, 346, W, 136, a.lin((0, "#5A3A2E"), (1, "#38222A")))
    a.rect(0, 346, W, 4, "#C98A5E")
    for name, x, w in (("balance", 14, 150), ("won", 478, 150)):
        a.rect(x, 362, w, 44, "#1C1030", r=10)
        field(a, name, (x, 378, w, 24), 18, "#FFFFFF", "0", 900, "middle")
    field(a, "money", (14, 361, 150, 18), 14, "#FFCFA0", "Coins", 900, "middle")
    a.text(553, 376.2, "Won", 14, "#FFCFA0", 900)
    a.rect(176, 362, 290, 44, "#1C1030", r=10)
    field(a, "message", (176, 370, 290, 28), 17, "#FFE08A", "", 900, "middle")
    a.rect(196, 424, 130, 40, "#1C1030", r=10)
    field(a, "bet", (196, 431, 130, 26), 19, "#FFFFFF", "0", 900, "middle")
    button(a, "btn_Less", 148, 422, 44, 44, "#6C52AE", arrow(-1))
    button(a, "btn_More", 330, 422, 44, 44, "#6C52AE", arrow(1))
    button(a, "btn_Lobby", 14, 422, 90, 44, "#6C52AE", lambda a, x, y: a.text(x, y + 7, "Menu", 18, "#FFF4DF", 900))
    button(a, "btn_Spin", 498, 416, 130, 56, "#FF7A59", lambda a, x, y: a.text(x, y + 10, "Spin", 28, "#FFF8EA", 900))


def clearing(a):
    """The owls know where the best fruit lies."""
    a.rect(0, 0, W, 346, a.lin((0, "#141038"), (1, "#3A2F6E")))
    a.glow(321, 90, 180, 90, "#FFE08A", .5)
    a.path("M332 40A40 40 0 1 0 358 104A33 33 0 0 1 332 40Z", "#FFD766")
    a.path("M0 250Q300 210 642 250V346H0Z", "#23443F")
    for k in range(3):
        x = 150 + 171 * k
        a.open(data_name=f"pick{k + 1}")
        a.path(f"M{x - 64} 262Q{x} 250 {x + 64} 262V272Q{x} 262 {x - 64} 272Z", "#6B4327")
        a.open(transform=f"translate({x} 258) scale(1.5)")
        owl(a)
        a.close()
        a.close()
    field(a, "pick", (121, 132, 400, 30), 20, "#FFF4DF", "", 900, "middle")
    field(a, "prize", (171, 276, 300, 34), 26, "#FFE08A", "", 900, "middle")
    for name, text, x, c in (("btn_Keep", "keep", 170, "#4CBF7B"), ("btn_Double", "double", 331, "#FF7A59")):
        a.open(data_name=name, transform=f"translate({x} 308)")
        key(a, 141, 36, c, "up")
        field(a, text, (4, 5, 133, 24), 16, "#1C1338", "", 900, "middle")
        a.close()


a = Art(0, 0, W, H, 7)
for letter, draw in SYMBOLS.items():
    pen = Art(0, 0, 1, 1)
    pen.defs, pen.known = a.defs, a.known
    pen.rect(0, 0, *SIZE, "#FFFFFF", fill_opacity=0, pointer_events="none")
    pen.open(transform="translate(47 79)")
    pen.ell(0, 0, 34, 4, "#6A3A5C", opacity=.25)
    draw(pen)
    pen.close()
    a.defs.append(f'<symbol id="{letter}" overflow="visible">{"".join(pen.out)}</symbol>')
orchard(a)
a.save("world/slots/multislot/orchard.svg")

b = Art(0, 0, W, 346, 9)
clearing(b)
b.save("content/i/qv/world/slotmachine/multislot/Lib/orchard_bonus.svg")
