"""Things that stand among the people (layer 50) in both rooms. (0, 0) is where a thing touches the floor."""
from art.rooms.common import *


def fountain():
    a = Art(-170, -250, 340, 310, 4)
    a.glow(0, -172, 150, None, "#FFE3A0", .5)
    shadow(a, 166, 44, 0, 6)
    stone, rim = "#CFA3B4", "#FFE3CC"
    # Basin: outer wall, rim, water.
    a.path("M-150 -34V0A150 40 0 0 0 150 0V-34Z", a.lin((0, "#8A5C92"), (.25, "#D3A3AE"), (.55, "#F2C9B8"), (1, "#7E5190"), across=True))
    for i in range(-5, 6):
        x = 146 * math.sin(i * .28)
        y = 38 * math.cos(i * .28)
        a.path(f"M{x:.0f} {y - 26:.0f}v20", stroke="#6A4484", stroke_width=2, opacity=.5)
    a.path("M-150 -8A150 40 0 0 0 150 -8V0A150 40 0 0 1 -150 0Z", "#6A4484", opacity=.35)
    a.ell(0, -34, 156, 42, rim)
    a.path("M-156 -34A156 42 0 0 0 156 -34V-29A156 42 0 0 1 -156 -29Z", "#B77E99")
    a.ell(0, -35, 138, 35, "#2B6E94")
    a.ell(0, -33, 134, 32, a.rad((0, "#9CF0E4"), (.5, "#42BFC6"), (1, "#2C7FA6")))
    for rx in (54, 84, 112):
        a.ell(0, -33, rx, rx * .24, "none", stroke="#DFFCF4", stroke_width=1.6, opacity=.55)
    for x, y in ((-98, -36), (-60, -18), (72, -20), (104, -38), (30, -12), (-24, -9)):
        a.ell(x, y, 6, 1.8, "#FFE9B8", opacity=.9)
    # Pedestal and upper bowl.
    a.path("M-20 -30Q-8 -56 -11 -92H11Q8 -56 20 -30Q0 -22 -20 -30Z", a.lin((0, "#8A5C92"), (.4, "#F5D2BE"), (1, "#8A5C92"), across=True))
    a.path("M-66 -104Q-52 -80 -14 -78H14Q52 -80 66 -104Z", a.lin((0, "#8A5C92"), (.4, "#F2C9B8"), (1, "#7E5190"), across=True))
    a.ell(0, -104, 68, 15, rim)
    a.ell(0, -104, 60, 11.5, a.rad((0, "#B6F7EC"), (1, "#3FA9BE")))
    a.path("M-9 -102L-6 -134H6L9 -102Z", "#D9AEB6")
    # The moon it carries.
    a.circ(0, -166, 33, a.rad((0, "#FFFDF0"), (.6, "#FFEDB8"), (1, "#FFC873")))
    for x, y, q in ((-11, -174, 6), (10, -158, 8), (8, -181, 4), (-8, -152, 4)):
        a.ell(x, y, q, q * .85, "#F7C878", opacity=.6)
    a.path("M-18 -137Q0 -126 18 -137L14 -130Q0 -123 -14 -130Z", "#F5D2BE")
    # Falling water: a clip of three pictures.
    a.open(id="water", data_frames=12)
    for k in range(3):
        a.open(data_frame=1 + 4 * k, **({"display": "none"} if k else {}))
        for side in (-1, 1):
            for j, (x0, x1) in enumerate(((64, 90), (48, 62), (26, 32))):
                y1 = -24 + 6 * j
                a.stroke(f"M{side * x0} {-102 + 4 * j}Q{side * (x1 + 2)} -98 {side * x1} {y1}", "#D6FBF3", 5 - j, opacity=.5)
                for q in range(3):  # drops on their way down
                    t = (q + k / 3 + j * .2) / 3 % 1
                    px = side * ((1 - t) ** 2 * x0 + 2 * t * (1 - t) * (x1 + 2) + t * t * x1)
                    py = (1 - t) ** 2 * (-102 + 4 * j) + 2 * t * (1 - t) * -98 + t * t * y1
                    a.ell(px, py, 1.9, 4.2, "#FFFFFF", opacity=.95)
                a.ell(side * x1, y1 + 1, 9 + 2.5 * k, 2.6 + .7 * k, "none", stroke="#FFFFFF", stroke_width=1.6, opacity=round(.9 - .25 * k, 2))
        a.close()
    a.close()
    a.save("world/plaza/50-fountain.svg")


def bench():
    a = Art(-90, -90, 180, 110)
    shadow(a, 80, 13)
    wood = "#D98A62"
    for x in (-62, 62):
        a.stroke(f"M{x - 7} 4Q{x - 9} -16 {x - 8} -36M{x + 7} 4Q{x + 9} -16 {x + 8} -36M{x} -36V-76", IRON, 5)
        a.stroke(f"M{x - 8} -36H{x + 8}", IRON, 5)
    for i, y in enumerate((-80, -68, -56)):
        a.rect(-78, y, 156, 8.5, shade(wood, .12 * i), r=4)
        a.rect(-75, y + .8, 150, 2.4, lit(wood, .5), r=1.2)
    a.rect(-80, -42, 160, 8, wood, r=3.5)
    a.rect(-80, -38, 160, 6, shade(wood, .4), r=3)
    a.rect(-78, -45, 156, 5, lit(wood, .45), r=2.5)
    a.save("world/plaza/50-bench.svg")


def lamp():
    a = Art(-110, -330, 220, 350)
    shadow(a, 22, 6)
    bulbs = ((-36, -210, 1), (36, -210, 1), (0, -258, 1.15))
    for x, y, s in bulbs:
        a.glow(x, y, 78 * s, None, GLOW, .66)
    a.path("M-15 4Q-13 -8 -7 -12L-5 -30H5L7 -12Q13 -8 15 4Z", IRON)
    a.rect(-3.6, -236, 7.2, 210, a.lin((0, IRON_L), (.5, IRON), (1, "#2A1B4C"), across=True))
    a.rect(-6, -150, 12, 5, IRON_L, r=2.5)
    a.rect(-7, -40, 14, 6, IRON_L, r=3)
    a.stroke("M-36 -232Q-38 -250 -20 -246Q0 -240 0 -224Q0 -240 20 -246Q38 -250 36 -232", IRON, 4.6)
    for x, y, s in bulbs:
        a.circ(x, y, 15 * s, a.rad((0, "#FFFDF0"), (.55, "#FFEDB5"), (1, "#FFC566")))
        a.path(f"M{x - 10 * s} {y - 12 * s}Q{x} {y - 25 * s} {x + 10 * s} {y - 12 * s}Z", IRON)
        a.rect(x - 6 * s, y + 12 * s, 12 * s, 4.4, IRON, r=2.2)
    a.rect(-3, -246, 6, 12, IRON)
    a.save("world/plaza/50-lamp.svg")


def board():
    """The notice board: tap it for events, contests and news."""
    a = Art(-80, -190, 160, 205, 9)
    shadow(a, 62, 11)
    wood = "#B5694F"
    for x in (-56, 46):
        a.rect(x, -150, 10, 152, shade(wood, .25), r=3)
        a.rect(x, -150, 3.4, 152, lit(wood, .2), r=1.7)
    a.rect(-62, -140, 124, 88, wood, r=6)
    a.rect(-56, -134, 112, 76, "#F0C08A", r=3)
    a.rect(-56, -134, 112, 5, "#8E4C46", opacity=.35)
    a.path("M-76 -138L0 -178L76 -138L70 -130L0 -165L-70 -130Z", "#7A3A70")
    a.path("M-76 -138L0 -178L76 -138L73 -134L0 -171L-73 -134Z", "#A85A8C")
    a.path("M-52 -140L0 -166L52 -140Z", "#D98A62")
    a.path(sparkle(0, -148, 8), GOLD_L)
    for x, y, w, h, c, t in ((-50, -127, 30, 36, "#FFFAF0", -5), (-15, -129, 34, 25, "#9DF3E6", 3), (24, -126, 26, 34, "#FFD0C0", 5),
                             (-13, -98, 30, 33, "#FFE08A", -4), (-46, -86, 26, 22, "#D9C6FF", 4), (22, -87, 30, 22, "#FFFAF0", -3)):
        a.open(transform=f"translate({x} {y}) rotate({t})")
        a.rect(1.5, 2, w, h, "#8E4C46", r=2, opacity=.35)
        a.rect(0, 0, w, h, c, r=2)
        a.circ(w / 2, 3.6, 2.3, ROSE)
        if h > 30:
            a.rect(5, 8, w - 10, 11, shade(c, .3), r=2)
        for q in range(3 if h > 30 else 2):
            a.rect(5, (23 if h > 30 else 9) + q * 4.6, (w - 10) * (1, .8, .55)[q], 2.2, shade(c, .4), r=1.1)
        a.close()
    a.save("world/plaza/50-notice-board.svg")


def cart():
    """A flower cart; it can sell bouquets to throw."""
    a = Art(-120, -200, 240, 220, 12)
    shadow(a, 100, 16)
    for x in (-52, 58):
        a.circ(x, -18, 21, "none", stroke="#8A3F52", stroke_width=6)
        a.stroke("".join(f"M{x} -18L{x + 18 * math.cos(t * math.pi / 4):.1f} {-18 + 18 * math.sin(t * math.pi / 4):.1f}" for t in range(8)), "#C5606A", 2.6)
        a.circ(x, -18, 4.6, GOLD)
    for x in (-84, 84):
        a.rect(x - 3, -168, 6, 130, "#F7D9B8", r=2)
        a.rect(x + .6, -168, 2.4, 130, "#C98899", r=1)
    for i in range(7):  # upper shelf
        x = -66 + i * 22
        bush(a, x, -88, 26, 30, "#3E9A68", 20, [("#FF8FA0", "#FF6F8C"), ("#FFD27A", "#FFB04A"), ("#C7A6FF", "#E3D2FF")][i % 3], 1.9)
    a.rect(-86, -92, 172, 9, "#F0B58A", r=3)
    a.rect(-86, -86, 172, 4, "#A85A56", r=2)
    for i in range(6):
        x = -70 + i * 28
        bush(a, x, -56, 32, 34, "#358B63", 24, [("#FFD27A", "#FFE9A8"), ("#FF6F8C", "#FFB3BF"), ("#FFF6E6", "#FFD9C8"), ("#B795F5", "#E3D2FF")][i % 4], 1.9)
        a.path(f"M{x - 11} -60H{x + 11}L{x + 8} -42H{x - 8}Z", ("#5C8FA8", "#E8B04B", "#C9536B")[i % 3])
        a.path(f"M{x - 11} -60H{x - 6}L{x - 4} -42H{x - 8}Z", lit(("#5C8FA8", "#E8B04B", "#C9536B")[i % 3], .5))
    a.path("M-94 -46H94L86 -24H-86Z", a.lin((0, "#3FA0A0"), (1, "#1F6475")))
    a.rect(-97, -50, 194, 7, "#8CE0D2", r=3)
    a.stroke("M94 -42L116 -52", "#8A3F52", 6)
    step = 200 / 10
    for i in range(10):
        x = -100 + i * step
        c = ("#FF7A59", "#FFF0D8")[i % 2]
        a.path(f"M{-82 + i * 16.4:.1f} -190H{-82 + (i + 1) * 16.4:.1f}L{x + step:.1f} -164H{x:.1f}Z", a.lin((0, shade(c, .25)), (1, c)))
        a.path(f"M{x:.1f} -164h{step:.1f}v5a{step / 2:.1f} 8 0 0 1 {-step:.1f} 0Z", shade(c, .12))
    a.save("world/plaza/50-flower-cart.svg")


def tree():
    a = Art(-60, -200, 120, 215, 15)
    shadow(a, 34, 9)
    a.rect(-4, -92, 8, 60, "#8A4C4A", r=3)
    a.rect(-4, -92, 3, 60, "#C5806A", r=1.5)
    bush(a, 0, -74, 92, 106, "#3A8F68", 90)
    for _ in range(11):
        t, q = a.r.uniform(0, math.tau), math.sqrt(a.r.random()) * .82
        x, y = 46 * math.cos(t) * q, -127 + 50 * math.sin(t) * q
        a.circ(x, y, 5.4, "#FF9A3D")
        a.circ(x - 1.5, y - 1.8, 2, "#FFE0A0")
    pot = "#D9705A"
    a.path("M-27 -40H27L20 3Q0 8 -20 3Z", a.lin((0, lit(pot, .35)), (.5, pot), (1, shade(pot, .45)), across=True))
    a.rect(-31, -45, 62, 10, lit(pot, .25), r=4)
    a.rect(-31, -38, 62, 4, shade(pot, .4), r=2, opacity=.6)
    a.save("world/plaza/50-orange-tree.svg")


def draw():
    fountain()
    table("world/plaza/50-table-candle.svg", "#F7DCC6", ("candle", "cups"))
    table("world/plaza/50-table-cake.svg", "#F7DCC6", ("cake",))
    for colour, c in (("coral", CORAL), ("teal", "#3FA0A0")):
        chair(f"world/plaza/50-chair-{colour}-right.svg", c, 1)
        chair(f"world/plaza/50-chair-{colour}-left.svg", c, -1)
    bench()
    lamp()
    board()
    cart()
    tree()
