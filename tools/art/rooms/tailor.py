"""Thread & Thimble, the dressmaker's shop on the plaza, where the surprise booth stands."""
from art.rooms.common import *
from art.shared.scenes import moon

WOOD, WALL, PANEL = "#B5694F", "#3B7C8E", "#6A3F7E"
CLOTHS = ["#E2395F", "#FF9A7C", "#FFC547", "#4EB5AC", "#7D64B8", "#F58FB0", "#5C8FA8", "#F7DCC6", "#D98A1E", "#3E9A68"]


def form(a, x, y, s, c, long=False):
    """A dress form on its stand, wearing a dress."""
    a.open(transform=f"translate({x} {y}) scale({s})")
    a.stroke("M0 -40V-4M-16 0Q0 -10 16 0", shade(WOOD, .35), 4)
    hem = -34 if long else -62
    a.path(f"M-9 -146Q-26 -140 -23 -122Q-14 -108 -13 -98Q-34 {hem - 20} -36 {hem}Q0 {hem + 9} 36 {hem}Q34 {hem - 20} 13 -98Q14 -108 23 -122Q26 -140 9 -146Q0 -138 -9 -146Z", a.lin((0, lit(c, .25)), (1, c)))
    a.path(f"M13 -98Q14 -108 23 -122Q26 -140 9 -146Q6 -120 8 -98Q20 {hem - 16} 20 {hem + 4}Q30 {hem + 3} 36 {hem}Q34 {hem - 20} 13 -98Z", shade(c, .28), opacity=.7)
    a.path("M-13 -101Q0 -96 13 -101L13.500 -94Q0 -89 -13.500 -94Z", lit(c, .7))
    a.path("M-7 -145V-156Q0 -161 7 -156V-145Q0 -139 -7 -145Z", "#F0D3B0")
    a.circ(0, -162, 5, WOOD)
    a.close()


def view(a, x, y, w, h):
    """The shop window, seen from inside: the square and the sea after sunset."""
    clip = a.clip(f"M{x} {y + h}V{y + 20}Q{x} {y} {x + 20} {y}H{x + w - 20}Q{x + w} {y} {x + w} {y + 20}V{y + h}Z")
    a.rect(x - 10, y - 10, w + 20, h + 18, shade(WOOD, .25), r=26)
    a.open(clip_path=clip)
    a.rect(x, y, w, h, a.lin((0, "#2B1E5C"), (.4, "#74418F"), (.66, "#E27C7E"), (.74, "#FFB57E"), (.75, "#C4708C"), (1, "#5F3F86")))
    for _ in range(16):
        a.circ(round(x + a.r.random() * w), round(y + a.r.random() * h * .35), 1.2, "#FFF1D6")
    moon(a, round(x + w * .72), y + 52, 15)
    for i, (bx, s) in enumerate(((x + 44, 1), (x + w - 70, .8))):  # sails
        a.path(f"M{bx} {y + h * .74}l{11 * s} {-34 * s}v{34 * s}ZM{bx + 14 * s} {y + h * .74}v{-26 * s}l{9 * s} {26 * s}Z", "#FFF0DC", opacity=.9)
    for lx in (x + w * .3, x + w * .86):
        a.rect(round(lx) - 2, y + h * .5, 4, h * .5, "#35245F")
        a.glow(lx, y + h * .48, 40, None, GLOW, .8)
        a.circ(round(lx), round(y + h * .48), 8, "#FFF3CC")
    for k in range(1, 12):
        t = k / 12
        a.circ(round(x + w * t), round(y + 22 + 70 * t * (1 - t)), 2.6, "#FFF6D6")
    a.path(f"M{x + w * .2:.0f} {y + h}L{x + w * .42:.0f} {y}h30L{x + w * .32:.0f} {y + h}Z", "#FFFFFF", opacity=.08)
    a.close()
    for i in (1, 2):
        a.rect(x + w * i / 3 - 2.5, y, 5, h, WOOD)
    a.rect(x - 18, y + h, w + 36, 12, lit(WOOD, .35), r=4)


def walls():
    a = Art(0, 0, W, 440, 51)
    r = a.r
    a.rect(0, 0, W, 410, a.lin((0, mix(WALL, "#3A1F66", .62)), (.5, mix(WALL, "#4A3A7A", .25)), (1, lit(WALL, .16))))
    for x in range(20, W, 40):  # paper with crossed stitches
        for j, y in enumerate(range(60, 300, 40)):
            q = x + 20 * (j % 2)
            a.stroke(f"M{q - 4} {y - 4}l8 8M{q + 4} {y - 4}l-8 8", "#FFE3B8", 1.6, opacity=.16)
    a.rect(0, 300, W, 108, a.lin((0, PANEL), (1, shade(PANEL, .3))))
    for x in range(8, W, 72):
        a.rect(x, 316, 58, 74, shade(PANEL, .25), r=5)
        a.rect(x + 3, 319, 52, 68, lit(PANEL, .1), r=4)
    a.rect(0, 294, W, 10, lit(WOOD, .3))
    a.rect(0, 302, W, 4, shade(WOOD, .4))
    a.rect(0, 398, W, 12, shade(WOOD, .35))
    # A frieze of ribbon below the ceiling.
    a.rect(0, 0, W, 44, shade(WOOD, .62))
    a.rect(0, 40, W, 8, shade(WOOD, .3))
    d = "".join(f"M{x} 50q20 24 40 0" for x in range(0, W, 40))
    a.stroke(d, CORAL, 5)
    a.stroke(d, lit(CORAL, .5), 1.6)
    for x in range(0, W, 40):
        a.circ(x, 51, 4, GOLD)
    door_to_the_square(a, WOOD, "#C9536B")
    # Shop window with what the square sees of it.
    a.glow(342, 250, 230, 160, "#FFB08A", .3)
    view(a, 222, 96, 240, 206)
    form(a, 290, 312, .95, "#D93A62")
    form(a, 394, 312, .95, "#F0A63C", True)
    # Cloth on its shelves.
    x0, x1 = 512, 872
    a.rect(x0 - 10, 98, x1 - x0 + 20, 310, shade(WOOD, .45), r=8)
    a.rect(x0, 106, x1 - x0, 302, shade("#5A3556", .3), r=5)
    a.glow(692, 200, 220, 130, GLOW, .4)
    for row, y in enumerate((166, 226, 286)):
        x = x0 + 6
        while x < x1 - 20:
            if (x - x0) % 120 > 98:
                x += 14
                continue
            c = r.choice(CLOTHS)
            h = r.choice((34, 38, 42))
            w = r.choice((13, 15, 17))
            a.rect(x, y - h, w, h, c, r=5)
            a.rect(x + 2.5, y - h + 4, 3.5, h - 8, lit(c, .55), r=1.7)
            a.ell(x + w / 2, y - h + 3, w / 2 - 1, 3, shade(c, .3))
            x += w + 2
        a.rect(x0 - 4, y, x1 - x0 + 8, 7, lit(WOOD, .3), r=2)
        a.rect(x0 - 4, y + 5, x1 - x0 + 8, 3, shade(WOOD, .5), r=1)
    for i in range(6):  # drawers for buttons
        for j in range(2):
            x, y = x0 + 6 + i * 59, 302 + j * 50
            a.rect(x, y, 54, 44, shade(WOOD, .12), r=4)
            a.rect(x + 3, y + 3, 48, 38, lit(WOOD, .12), r=3)
            a.circ(x + 27, y + 22, 5, r.choice(CLOTHS))
            a.circ(x + 25, y + 21, .9, INK)
            a.circ(x + 29, y + 21, .9, INK)
    a.stroke("M838 104L880 404M862 104L904 404", lit(WOOD, .25), 6)  # a ladder
    for t in (.14, .3, .46, .62, .78, .93):
        a.stroke(f"M{838 + 42 * t:.0f} {104 + 300 * t:.0f}h24", WOOD, 5)
    a.rect(604, 56, 176, 34, "#35245F", r=9)
    a.text(692, 79, "Thread &amp; Thimble", 18, "#FFE7B8", 900)
    # The mirror, in three wings.
    a.glow(968, 250, 150, 190, "#FFE3B0", .42)
    glass = a.lin((0, "#BFE9EE"), (.5, "#7FB7CF"), (1, "#7E6AA8"))
    for pts, g in (("M906 150L938 128V392L906 400Z", "M911 153L934 137V385L911 393Z"), ("M1030 150L998 128V392L1030 400Z", "M1025 153L1002 137V385L1025 393Z"),
                   ("M936 128Q968 84 1000 128V394H936Z", "M942 131Q968 95 994 131V387H942Z")):
        a.path(pts, GOLD_D)
        a.path(g, glass)
    a.path("M950 380L978 120h10L964 380ZM972 380L988 230v60L980 380Z", "#FFFFFF", opacity=.25)
    a.path(sparkle(968, 96, 12), GOLD_L)
    for y in (150, 190, 230, 270, 310, 350):
        for x in (938, 998):
            a.circ(x, y, 3.4, "#FFF6D6")
    # Hats on pegs, a clock like a button.
    a.rect(1290, 120, 250, 8, lit(WOOD, .3), r=4)
    for i, x in enumerate((1312, 1372, 1432, 1492)):
        c = ("#E2395F", "#F2D08C", "#138A93", "#7D64B8")[i]
        a.circ(x + 8, 128, 4, GOLD)
        if i == 1:
            a.ell(x + 8, 160, 32, 9, c)
            a.path(f"M{x - 9} 158q0 -26 17 -26t17 26Z", lit(c, .25))
            a.path(f"M{x - 9} 158q17 6 34 0v-6q-17 6 -34 0Z", CORAL)
        elif i == 3:
            a.rect(x - 8, 132, 32, 28, c, r=4)
            a.rect(x - 8, 150, 32, 6, GOLD)
            a.ell(x + 8, 160, 26, 6, shade(c, .2))
        else:
            a.path(f"M{x - 12} 160q-1 -28 20 -28t20 28Z", a.lin((0, lit(c, .3)), (1, c)))
            a.path(f"M{x - 14} 158h44q4 8 -22 8t-22 -8Z", shade(c, .25))
    a.circ(1416, 232, 32, "#F0B25C")
    a.circ(1416, 232, 26, "#FFF4DF")
    for dx, dy in ((-7, -7), (7, -7), (-7, 7), (7, 7)):
        a.circ(1416 + dx, 232 + dy, 3, GOLD_D, opacity=.6)
    a.stroke("M1416 232V214M1416 232L1428 238", INK, 3)
    for x, y, c in ((1316, 206, "#F58FB0"), (1490, 206, "#4EB5AC")):  # patterns, framed
        a.rect(x, y, 46, 58, GOLD_D, r=4)
        a.rect(x + 5, y + 5, 36, 48, "#FFF4DF", r=2)
        a.path(f"M{x + 17} {y + 12}h12l3 14l6 22h-30l6 -22Z", c)
    a.save("world/tailor/10-walls.svg")


def floor():
    a = Art(0, 380, W, 278, 53)
    r = a.r
    a.rect(0, GROUND, W, 254, a.lin((0, "#9A6470"), (.4, "#7E4F78"), (1, "#46316F")))
    y, row = GROUND, 0
    while y < 658:  # a herringbone, more guessed than drawn
        h = 5 + 12 * ((y - GROUND) / 254) + 4
        k = scale_at(y)
        d = ["", ""]
        x = -40
        while x < W:
            x1 = x + 64 * k
            d[(row + int(x // (64 * k))) % 2] += f"M{x + 8 * k:.0f} {y:.0f}H{x1 + 8 * k:.0f}L{x1 - 8 * k:.0f} {y + h:.0f}H{x - 8 * k:.0f}Z"
            x = x1
        a.path(d[0], "#FFC48A", opacity=.045)
        a.path(d[1], "#2E1446", opacity=.05)
        y += h
        row += 1
    for x, yy, rx, ry, c, op in ((342, 446, 230, 60, "#FFB08A", .45), (692, 462, 280, 60, GLOW, .35), (968, 450, 190, 60, "#FFE3B0", .5), (1152, 456, 150, 50, "#F58FB0", .4), (112, 430, 100, 40, "#FFB08A", .45), (1420, 460, 220, 60, GLOW, .4)):
        a.glow(x, yy, rx, ry, c, op)
    # A round rug before the mirror, sewn like a button.
    for cx, cy, rx, c1, c2 in ((968, 500, 190, "#A83A62", "#FFD9A0"), (1424, 540, 180, "#1F6470", "#FFB48A")):
        ry = rx * .27
        a.ell(cx, cy + 3, rx, ry, "#2B1438", opacity=.4)
        a.ell(cx, cy, rx, ry, c1)
        a.ell(cx, cy, rx * .9, ry * .9, "none", stroke=c2, stroke_width=3, stroke_dasharray="14 9")
        a.ell(cx, cy, rx * .7, ry * .7, lit(c1, .2))
        for dx, dy in ((-.2, -.22), (.2, -.22), (-.2, .22), (.2, .22)):
            a.ell(cx + dx * rx, cy + dy * ry, rx * .07, ry * .09, shade(c1, .45))
        a.stroke(f"M{cx - .2 * rx:.0f} {cy - .22 * ry:.0f}L{cx + .2 * rx:.0f} {cy + .22 * ry:.0f}M{cx + .2 * rx:.0f} {cy - .22 * ry:.0f}L{cx - .2 * rx:.0f} {cy + .22 * ry:.0f}", c2, 4)
    a.save("world/tailor/16-floor.svg")


def table():
    """The cutting table, with the machine that sews a scarf without an end."""
    a = Art(-170, -130, 340, 145, 7)
    shadow(a, 150, 13)
    for x in (-128, -96, 88, 120):
        a.rect(x, -58, 10, 60, shade(WOOD, .3), r=3)
    a.rect(-146, -70, 292, 14, shade(WOOD, .2), r=5)
    a.rect(-150, -76, 300, 10, lit(WOOD, .35), r=5)
    a.rect(-146, -75, 292, 3.6, "#FFDDB0", r=1.8)
    # Cloth that runs over the edge.
    a.path("M-34 -76H74L82 -14Q64 -6 46 -13T10 -12T-26 -14Z", a.lin((0, "#F58FB0"), (1, "#B9507E")))
    a.path("M-18 -70L-12 -16M10 -70L12 -14M40 -70L46 -15", "none", stroke="#FFD0DE", stroke_width=2.4, opacity=.6)
    # The machine.
    a.path("M4 -76V-84H92V-76Z", "#35245F")
    a.path("M72 -84V-104Q72 -108 66 -108H30Q24 -108 22 -100H8V-112Q8 -124 22 -124H78Q92 -124 92 -110V-84Z", a.lin((0, "#5E469A"), (1, "#35245F")))
    a.path("M14 -118Q18 -121 26 -121H76", "none", stroke="#C7B6EA", stroke_width=2.6, stroke_linecap="round")
    a.circ(96, -106, 10, GOLD_D)
    a.circ(96, -106, 5, GOLD_L)
    a.path(sparkle(56, -115, 6), GOLD_L)
    a.open(id="needle", data_frames=6)
    for k in range(2):
        a.open(data_frame=1 + 3 * k, **({"display": "none"} if k else {}))
        a.rect(13, -100 + 5 * k, 3, 15, "#DFE8F2", r=1.5)
        a.close()
    a.close()
    # Scissors, a tape, thread.
    a.stroke("M-118 -80L-92 -92M-118 -92L-92 -80", "#DFE8F2", 3)
    a.circ(-122, -78, 5, "none", stroke=CORAL, stroke_width=3)
    a.circ(-122, -94, 5, "none", stroke=CORAL, stroke_width=3)
    a.stroke("M-84 -78Q-66 -88 -58 -78T-40 -78", GOLD, 5)
    for x, c in ((108, "#4EB5AC"), (122, "#E2395F"), (136, "#FFC547")):
        a.rect(x - 5, -92, 10, 14, c, r=2)
        a.rect(x - 7, -94, 14, 3, "#F0D3B0", r=1)
        a.rect(x - 7, -79, 14, 3, "#F0D3B0", r=1)
    a.save("world/tailor/50-table.svg")


def stool(file, c):
    a = Art(-34, -60, 68, 72)
    shadow(a, 24)
    for x in (-15, 11):
        a.rect(x, -38, 5, 40, shade(WOOD, .35), r=2)
    a.rect(-3, -38, 6, 36, shade(WOOD, .5), r=2)
    a.path("M-22 -44V-38A22 6 0 0 0 22 -38V-44Z", shade(c, .35))
    a.ell(0, -44, 22, 6.5, c)
    a.ell(2, -45.5, 14, 3.6, lit(c, .5))
    a.circ(0, -45, 2, shade(c, .4))
    a.save(file)


def mannequin():
    a = Art(-50, -180, 100, 195)
    shadow(a, 28)
    form(a, 0, 2, 1.02, "#2FA6A0", True)
    a.stroke("M-14 -134Q-6 -110 10 -128M10 -128V-84", GOLD, 4)  # the tape round its neck
    a.save("world/tailor/50-dress-form.svg")


def radio():
    """Left on a stool, and nobody has ever switched it off."""
    a = Art(-40, -110, 80, 122)
    shadow(a, 26)
    for x in (-17, 12):
        a.rect(x, -40, 5, 42, shade(WOOD, .35), r=2)
    a.rect(-24, -46, 48, 8, lit(WOOD, .2), r=4)
    a.stroke("M14 -84L26 -104", "#DFE8F2", 2)
    a.circ(26, -105, 2.4, GOLD_L)
    a.glow(0, -66, 40, 28, GLOW, .5)
    a.rect(-27, -86, 54, 40, a.lin((0, "#F2738F"), (1, "#B8385F")), r=10)
    a.rect(-23, -82, 46, 32, "#FFF0DC", r=7)
    a.circ(-10, -66, 11, "#5A2E6E")
    for r in (8, 5, 2):
        a.circ(-10, -66, r, "none", stroke="#C7B6EA", stroke_width=1.4)
    a.rect(4, -78, 16, 9, "#FFD27A", r=2)
    a.rect(11, -78, 1.6, 9, CORAL_D)
    a.circ(8, -60, 3, CORAL)
    a.circ(17, -60, 3, "#4EB5AC")
    a.save("world/tailor/50-radio.svg")


def basket():
    """Somebody has found the softest place in the shop."""
    a = Art(-60, -80, 120, 95, 3)
    shadow(a, 46, 10)
    for x, y, c in ((-26, -40, "#E2395F"), (28, -40, "#FFC547"), (4, -34, "#4EB5AC")):
        a.circ(x, y, 15, c)
        a.stroke(f"M{x - 11} {y - 4}q11 -8 22 0M{x - 12} {y + 3}q12 -8 24 0", lit(c, .5), 1.8)
    a.open(id="tail", data_frames=48)
    for k, d in enumerate(("M30 -44Q50 -46 48 -62", "M30 -44Q54 -44 56 -56", "M30 -44Q48 -50 40 -66")):
        a.open(data_frame=1 + 16 * k, **({"display": "none"} if k else {}))
        a.stroke(d, "#35294D", 7)
        a.close()
    a.close()
    a.path("M-30 -38Q-30 -62 0 -62T32 -38Z", "#35294D")
    a.path("M-38 -50Q-40 -70 -22 -68Q-6 -68 -8 -50Q-14 -42 -23 -42T-38 -50Z", "#40325C")
    a.path("M-37 -60L-37 -76L-27 -67ZM-9 -60L-9 -76L-19 -67Z", "#40325C")
    a.stroke("M-31 -55q3 3 6 0M-20 -55q3 3 6 0", "#FFE08A", 2)
    a.path("M-25 -50h4l-2 3Z", "#F58FB0")
    a.path("M-46 -36H46L38 0Q0 8 -38 0Z", a.lin((0, "#E0A46A"), (1, "#A8603F")))
    for y in (-28, -18, -8):
        a.stroke(f"M{-45 - y * -.12:.0f} {y}q11 5 22 0t22 0t22 0t20 0", "#8A4A36", 1.8, opacity=.55)
    a.rect(-49, -40, 98, 8, "#F0C08A", r=4)
    a.save("world/tailor/50-basket.svg")


def rack():
    """Clothes that wait for their owners."""
    a = Art(-90, -190, 180, 205, 8)
    shadow(a, 74, 11)
    for x in (-70, 70):
        a.stroke(f"M{x} 0V-168", GOLD_D, 5)
        a.stroke(f"M{x - 12} 1H{x + 12}", GOLD_D, 5)
    a.stroke("M-72 -168H72", GOLD, 6)
    for i, x in enumerate(range(-56, 60, 16)):
        c, h = CLOTHS[(i * 3 + 1) % 10], (84, 104, 92, 112)[i % 4]
        a.stroke(f"M{x} -168v8", "#DFE8F2", 2)
        a.path(f"M{x - 9} -150L{x} -161L{x + 9} -150L{x + 12} {-150 + h}Q{x} {-146 + h} {x - 12} {-150 + h}Z", a.lin((0, lit(c, .2)), (1, shade(c, .15))))
        a.path(f"M{x + 3} -157L{x + 9} -150L{x + 12} {-150 + h}L{x + 5} {-148 + h}Z", shade(c, .35), opacity=.6)
    a.save("world/tailor/50-rack.svg")


def hanging():
    a = Art(0, 0, W, 300, 9)
    for x, y, c in ((190, 118, CORAL), (490, 104, GOLD), (1254, 104, "#4EB5AC")):  # mirror and booth have lamps of their own
        a.stroke(f"M{x} 0V{y - 26}", INK, 2.4)
        a.glow(x, y + 12, 120, 100, GLOW, .45)
        a.path(f"M{x - 30} {y + 6}L{x - 17} {y - 28}H{x + 17}L{x + 30} {y + 6}Z", a.lin((0, shade(c, .35)), (1, c)))  # thimbles
        for q in range(3):
            a.stroke(f"M{x - 19 - 3 * q} {y - 19 + 8 * q}H{x + 19 + 3 * q}", lit(c, .5), 1.6, opacity=.6, stroke_dasharray="1 6")
        a.ell(x, y + 6, 30, 5, "#FFF3CC")
        a.circ(x, y + 9, 7, "#FFFDF0")
    a.save("world/tailor/60-lamps.svg")


def curtains():
    a = Art(0, 0, W, 658, 12)
    for s, x in ((1, 0), (-1, W)):  # each hangs free: wide windows show more of the wall beside it
        a.path(f"M{x + 8 * s} 0H{x + 68 * s}Q{x + 60 * s} 260 {x + 34 * s} 470Q{x + 48 * s} 560 {x + 54 * s} 658H{x + 7 * s}Q{x + 9 * s} 560 {x + 16 * s} 470Q{x + 6 * s} 260 {x + 8 * s} 0Z", "#33174E")
        a.path(f"M{x + 18 * s} 0H{x + 33 * s}Q{x + 32 * s} 260 {x + 21 * s} 466ZM{x + 46 * s} 0H{x + 58 * s}Q{x + 52 * s} 240 {x + 29 * s} 460Z", "#5A2A6A")
        a.path(f"M{x + 14 * s} 462H{x + 36 * s}L{x + 34 * s} 480H{x + 16 * s}Z", GOLD_D)
    a.save("world/tailor/70-curtains.svg")


def layout():
    rows, seats = [], []

    def sits(name, file, x, y, look, ox=0):
        rows.append((name, file, x, y, 2, {"cursor": "hand"}))
        seats.append(seat(x, y, look, name, ox))

    rows += [("table", "50-table.svg", 660, 500, 0, {"stopFrame": 0, "cursor": "hand"}), ("form", "50-dress-form.svg", 524, 442, 0, {}), ("radio", "50-radio.svg", 448, 444, 0, {"cursor": "hand"}),
             ("basket", "50-basket.svg", 850, 440, 0, {"stopFrame": 0}), ("rack", "50-rack.svg", 1330, 436, 0, {"cursor": "hand"})]
    sits("stool1", "50-stool.svg", 486, 512, "right", -20)
    sits("stool2", "50-stool.svg", 834, 512, "left", 20)
    sits("armchair1", "50-armchair-right.svg", 1300, 530, "right", -20)
    sits("armchair2", "50-armchair-left.svg", 1506, 530, "left", 20)
    rows.append(("sofa", "50-sofa.svg", 300, 452, 2, {"cursor": "hand"}))
    seats.extend(seat(300 + d, 452, "front", "sofa", d // 3) for d in (-38, 38))
    # The booth stands behind whoever is in it, its door before him.
    bx, by = 1152, 424
    for name, nudge, more in (("booth", 12, {"cursor": "hand"}), ("randomizer door", -14, {}), ("randomizer_closed", -16, {"visible": "false"})):
        rows.append((name, None, bx, by, nudge, {"symbol": name, **more}))
    write("tailor", {
        "assets": backs(("10-walls.svg", "16-floor.svg")) + things(rows) + backs(("60-lamps.svg", "70-curtains.svg")),
        "walk": {"outline": [[75, 428], [880, 428], [884, 411], [1056, 411], [1060, 432], [1240, 432], [1250, 428], [1525, 428], [1534, 588], [66, 588], [66, 470]],
                 "holes": [[[520, 484], [800, 484], [800, 508], [520, 508]], [[190, 440], [410, 440], [410, 460], [190, 460]],
                           [[1256, 420], [1404, 420], [1404, 444], [1256, 444]], [[800, 420], [900, 420], [892, 448], [800, 448]],
                           [[424, 420], [560, 420], [560, 450], [424, 450]]]},
        "enter": {"box": [90, 462, 60, 14], "room": place(90, 462), "angle": 0, "from": "plaza"},
        "seats": seats, "booth": {"x": bx, "y": by - 2, "room": place(bx, by - 2)},
        "doors": [{"name": "square", "to": "plaza", "shape": [[60, 180], [164, 180], [164, 408], [60, 408]], "walkTo": [112, 432], "room": place(112, 432), "arrivesLooking": "front"}],
        "taps": [{"name": "radio", "opens": "radio"}, {"name": "rack", "link": "dialog/shop.clothing"}, {"name": "table", "link": "dialog/stampbook"}], "radio": ["front", "cafe", "plaza", "dance"], "sounds": ["a sewing machine", "soft guitar"]})


def draw():
    walls()
    floor()
    table()
    stool("world/tailor/50-stool.svg", "#4EB5AC")
    armchair(1, "#C9536B", "world/tailor/50-armchair-right.svg")
    armchair(-1, "#C9536B", "world/tailor/50-armchair-left.svg")
    sofa("world/tailor/50-sofa.svg", "#7D64B8")
    mannequin()
    radio()
    basket()
    rack()
    hanging()
    curtains()
    layout()
