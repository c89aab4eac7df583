"""Two halls of the sister world: tables for two in The Candle Hotel, and the house where everybody's first charm party is."""
from art.rooms.common import *
from art.rooms.halls import globes, night_window, pouf, walls, way_out

HOTEL, PARTY = "love_hotel", "party_intro"
OUTSIDE = "districts/dazmora/exterior"


def candle_table(file, cloth):
    """A cloth to the floor, a candle, two glasses."""
    a = Art(-60, -110, 120, 130, 6)
    shadow(a, 50)
    a.path("M-46 -60H46L52 -2Q40 8 26 0Q14 9 0 1Q-14 9 -26 0Q-40 8 -52 -2Z", a.lin((0, cloth), (1, shade(cloth, .4))))
    a.stroke("M-30 -56L-34 -2M-10 -56L-12 2M12 -56L13 2M32 -56L35 -2", shade(cloth, .3), 2, opacity=.6)
    a.ell(0, -60, 46, 12, lit(cloth, .35))
    a.glow(0, -88, 46, None, GLOW, .8)
    a.rect(-3, -84, 6, 22, "#FFF0D8", r=2)
    a.path("M0 -98q6 9 0 14q-6 -5 0 -14Z", "#FFB04A")
    for x in (-24, 24):
        a.path(f"M{x - 6} -80H{x + 6}Q{x + 6} -70 {x} -69Q{x - 6} -70 {x - 6} -80Z", "#FFFFFF", opacity=.5)
        a.rect(x - 1, -70, 2, 9, "#FFFFFF", opacity=.6)
    a.save(file)


def harbour_at_night(x, y, w, h):
    def scene(a):
        a.circ(x + w * .66, y + h * .3, 17, "#FFF3D2")
        a.rect(x, y + h * .74, w, h * .3, "#6B3F8A")
        for k in range(5):
            a.rect(x + w * .5 + 7 * k - 6 * (k % 2), y + h * .78 + 9 * k, 34 - 5 * k, 2.500, "#FFDDA6", r=1)
        for _ in range(9):
            a.circ(a.r.randint(int(x + 8), int(x + w - 8)), a.r.randint(int(y + 10), int(y + h * .6)), 1.300, "#FFF1D6")
    return scene


def hall(room, paper, panel, trim, floor, lamps_, seed):
    a = Art(0, 0, 1600, 440, seed)
    walls(a, paper, panel, trim)
    for x in (230, 630, 1030):
        night_window(a, x, 96, 150, 190, trim, harbour_at_night(x, 96, 150, 190))
    way_out(a, 1452, "OUT", trim, "#B8473F")
    if room == PARTY:
        bulbs(a, 0, 70, 800, 70, 70, 34, (GOLD, GEM_L, ROSE_L, "#FFF6D6"))
        bulbs(a, 800, 70, 1600, 70, 70, 34, (GOLD, GEM_L, ROSE_L, "#FFF6D6"))
        sign(a, 505, 250, "BRING LUCK", 15)
    else:
        for x in (505, 905):  # sconces
            a.glow(x, 196, 70, 90, GLOW, .7)
            a.path(f"M{x - 12} 208H{x + 12}L{x + 6} 228H{x - 6}Z", GOLD_D)
            a.rect(x - 4, 186, 8, 22, "#FFF0D8", r=2)
            a.path(f"M{x} 168q6 10 0 17q-6 -7 0 -17Z", "#FFB04A")
    a.save(home(room) / "10-walls.svg")

    a = Art(0, 380, 1600, 278, seed + 1)
    planks(a, *floor)
    light_on_floor(a, (305, 450, 150, 50, "#FFB08A", .4), (705, 450, 150, 50, "#FFB08A", .4), (1105, 450, 150, 50, "#FFB08A", .4), (800, 540, 420, 60, "#FFB05A", .4))
    a.save(home(room) / "16-floor.svg")
    a = Art(0, 0, 1600, 300, 9)
    globes(a, (190, 590, 990, 1390), 92, lamps_)
    a.save(home(room) / "60-lamps.svg")


def plan(room, rows, seats, holes, modules=()):
    write(room, {
        "assets": backs(("10-walls.svg", "16-floor.svg")) + things(rows) + backs(("60-lamps.svg",)),
        "walk": {"outline": [[40, 428], [1576, 428], [1590, 588], [20, 588]], "holes": holes},
        "enter": {"box": [1300, 480, 120, 40], "room": place(1300, 480), "angle": 0},
        "startScrollX": 610, "seats": seats, "spots": [],
        "doors": [door("outside", OUTSIDE, (1452, 176, 1564, 408), (1508, 434), last=True)],
        "modules": list(modules), "ambience": "cafe", "sounds": ["talk"]})


def hotel():
    hall(HOTEL, "#A8325A", "#5E1F4A", "#B9784E", ("#8E4A5A", "#3E2450"), (CORAL, GOLD), 81)
    candle_table(home(HOTEL) / "50-table.svg", "#FFF4DF")
    armchair(1, "#C8324A", home(HOTEL) / "50-chair-right.svg")
    armchair(-1, "#C8324A", home(HOTEL) / "50-chair-left.svg")
    rows, seats, holes = [], [], []
    for n_, (x, y) in enumerate(((330, 480), (730, 480), (1130, 480), (530, 552), (930, 552)), 1):
        rows += [(f"table{n_}", "50-table.svg", x, y, 0, {}), (f"left{n_}", "50-chair-right.svg", x - 92, y, 2, {"cursor": "hand"}),
                 (f"right{n_}", "50-chair-left.svg", x + 92, y, 2, {"cursor": "hand"})]
        seats += [seat(x - 92, y, "right", f"left{n_}", -20), seat(x + 92, y, "left", f"right{n_}", 20)]
        holes.append(box_hole(x, y, 100))
    plan(HOTEL, rows, seats, holes)

    def small(b):
        b.rect(0, 0, 90, 50, b.lin((0, "#5E1F4A"), (1, "#A8325A")), r=7)
        b.glow(45, 20, 26, None, GLOW, .9)
        b.rect(41, 20, 8, 20, "#FFF0D8", r=2)
        b.path("M45 4q7 10 0 15q-7 -5 0 -15Z", "#FFB04A")
    icon(HOTEL, small)


def party():
    hall(PARTY, "#5A3FB0", "#34247A", "#8A6AD0", ("#7A5AA8", "#33235E"), (GOLD, GEM), 91)
    for name, c, c2 in (("teal", "#3FA0A0", GOLD), ("gold", "#E8B04B", CORAL)):
        pouf(home(PARTY) / f"50-pouf-{name}.svg", c, c2)
    candle_table(home(PARTY) / "50-table.svg", "#35D0C5")
    rows, seats, holes = [], [], []
    for n_, (x, y) in enumerate(((330, 470), (1130, 470)), 1):
        rows += [(f"table{n_}", "50-table.svg", x, y, 0, {}), (f"teal{n_}", "50-pouf-teal.svg", x - 96, y + 20, 2, {"cursor": "hand"}),
                 (f"gold{n_}", "50-pouf-gold.svg", x + 96, y + 20, 2, {"cursor": "hand"})]
        seats += [seat(x - 96, y + 20, "front", f"teal{n_}", -10), seat(x + 96, y + 20, "front", f"gold{n_}", 10)]
        holes.append(box_hole(x, y, 100))
    plan(PARTY, rows, seats, holes, [{"key": "partyintro", "layer": 62, "x": 0, "y": 0}])

    def small(b):
        b.rect(0, 0, 90, 50, b.lin((0, "#34247A"), (1, "#7D5FD0")), r=7)
        b.path(sparkle(45, 25, 17), GOLD)
        b.path(sparkle(22, 15, 8), GEM_L)
        b.path(sparkle(70, 34, 9), ROSE_L)
    icon(PARTY, small)


def draw():
    hotel()
    party()
