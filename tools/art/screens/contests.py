"""At the foot of the contests' columns, while these are short: where one dresses up, and where people vote. And the hall in which all the rest happens."""
from art.shared.scenes import *

L = Lib("contests.svg", 720, "#2A1B52", CREAM)


def dressing_room(a):
    w, h, floor = 232, 300, 222
    cut(a, 0, 0, w, h, 10)
    a.rect(0, 0, w, floor, a.lin((0, "#5B3478", 0), (.4, "#5B3478", .8), (1, "#7A4488")))
    a.rect(0, floor, w, h - floor, a.lin((0, "#6E4589"), (1, "#35245F")))
    a.rect(0, floor - 5, w, 5, "#9A6AA8")
    a.glow(150, 132, 112, a=.42)
    a.path(arch(104, 62, 92, 150), BRASS)
    a.path(arch(111, 70, 78, 136), a.lin((0, "#BFD3F2"), (1, "#7F78C4")))
    a.path("M118 190L160 78H176L134 196Z", "#FFFFFF", opacity=.22)
    for k in range(9):
        t = math.pi * k / 8
        a.circ(round(150 - 50 * math.cos(t), 1), round(108 - 52 * math.sin(t), 1), 4, "#FFF3C8")
    for y in (130, 154, 178):
        a.circ(100, y, 4, "#FFF3C8")
        a.circ(200, y, 4, "#FFF3C8")
    for x in (14, 86):
        a.rect(x, 108, 4, 134, BRASS_D, r=2)
    a.rect(8, 106, 88, 5, BRASS, r=2.5)
    for x, c, long in ((28, ROSE, 26), (50, GOLD, 0), (72, GEM_D, 34)):
        hanger(a, x, 124, c, long)
    a.ell(150, 272, 62, 12, "#A3203C")
    a.ell(150, 271, 50, 9, "#C2405A")
    person(a, 150, 270, .92, skin=3, hair="#2A1B2E", cut_="bun", top=CORAL, skirt=GOLD, face="happy", arms=((-22, -66, -12, -56), (24, -88, 18, -110)))
    cat(a, 40, 278, .8)
    a.close()


def runway(a):
    w, h, floor = 420, 222, 128
    cut(a, 0, 0, w, h, 10)
    a.rect(0, 0, w, floor, a.lin((0, "#8E2F5C", 0), (.45, "#8E2F5C", .85), (1, "#B03A5B")))
    for x in range(0, w, 30):
        a.rect(x, 0, 13, floor, a.lin((0, "#2A1040", 0), (1, "#2A1040", .32)))
    a.rect(0, floor, w, h - floor, "#35245F")
    a.path(f"M70 {floor}H350L404 {floor + 42}H16Z", a.lin((0, "#8F5A7C"), (1, "#C98274")))
    a.rect(16, floor + 42, 388, 9, "#5E2F5A", r=2)
    for x in range(30, 400, 20):
        a.circ(x, floor + 46, 2.4, "#FFF3C8")
    for x, lean in ((140, 34), (280, -34)):
        a.path(f"M{x - lean - 7} 0H{x - lean + 7}L{x + 44} {floor + 22}H{x - 44}Z", a.lin((0, GLOW, .05), (1, GLOW, .34)))
        a.ell(x, floor + 24, 44, 8, GLOW, opacity=.45)
    person(a, 140, floor + 24, .86, skin=1, hair="#B5532E", cut_="long", top=GEM_D, skirt=GEM, face="happy", arms=((-24, -74, -11, -56), (20, -70, 24, -52)))
    person(a, 280, floor + 24, .86, skin=4, hair=INK, cut_="short", top=GOLD, low="#5E469A", hat="top", flip=True, arms=((-22, -70, -26, -52), (22, -88, 14, -112)))
    put(a, "star", 210, 62, 1.1)
    for k, x in enumerate(range(14, w + 10, 44)):  # those who vote
        y = h - 6 + 7 * (k % 2)
        if k in (1, 4, 7):
            a.rect(x + 13, y - 44, 3, 34, WOOD, r=1)
            a.circ(x + 14.5, y - 50, 11, CREAM)
            put(a, "heart", x + 14.5, y - 50, .52)
        a.circ(x, y - 22, 13, PLUM9)
        a.path(f"M{x - 22} {y + 16}Q{x - 22} {y - 8} {x} {y - 8}T{x + 22} {y + 16}Z", PLUM9)
    a.close()


def hall(a):
    """Calm and dark: rankings, entries and votes lie on it. No line of theirs crosses where its stage begins."""
    w, h, floor = 632, 514, 400
    cut(a, 0, 0, w, h, 10)
    a.rect(0, 0, w, floor, a.lin((0, "#2A1A4C"), (1, "#5A2858")))
    for x in range(0, w, 34):
        a.rect(x, 0, 15, floor, a.lin((0, "#1C1033", 0), (1, "#1C1033", .3)))
    a.rect(0, floor, w, 30, a.lin((0, "#6E4064"), (1, "#4A2A5E")))
    for x in range(-300, w + 300, 62):
        a.path(f"M{316 + (x - 316) * .8:.0f} {floor}h2L{x + 2} {floor + 30}h-3Z", "#1C1033", opacity=.25)
    a.rect(0, floor, w, 2, "#A86A78", opacity=.6)
    for x, wide in ((126, 78), (530, 84)):
        a.path(f"M{x - 12} 0H{x + 12}L{x + wide} {floor + 14}H{x - wide}Z", a.lin((0, GLOW, .02), (1, GLOW, .13)))
        a.ell(x, floor + 14, wide, 8, GLOW, opacity=.16)
    a.rect(0, floor + 28, w, 12, "#8A3F5C")
    for x in range(12, w, 24):
        a.circ(x, floor + 34, 2.2, "#FFE9B8", opacity=.8)
    a.rect(0, floor + 40, w, h, "#251748")
    for k, x in enumerate(range(10, w + 10, 46)):
        y = h - 2 + 6 * (k % 2)
        a.circ(x, y - 22, 12, "#1C1238")
        a.path(f"M{x - 22} {y + 16}Q{x - 22} {y - 9} {x} {y - 9}T{x + 22} {y + 16}Z", "#1C1238")
    a.close()


L.symbol("openContests_Foot", (0, 0, 232, 300), dressing_room)
L.symbol("votingContests_Foot", (0, 0, 420, 222), runway)
L.symbol("Contest_Hall", (0, 0, 632, 514), hall)
L.save()
