"""Draws five rooms from one hall: the playhouse's foyer and theatre, the salon, the battle station and the midnight buffet."""
from art.rooms.common import *
from art.shared.symbols import Lib, clip, field, key

FOYER, THEATRE, SALON, BATTLE, BUFFET = "sideshow_menu", "sideshow", "chat", "districts/beat_street/battle_station", "districts/nevermore/midnight_buffet"
SIGN = (420, 330)
# What the buffet has for luck in the sister world: all that is golden, and what there is elsewhere.
CHARMS = (12001357, 12001360, 12001363, 12000358, 12000359, 12000363, 12000364, 12000360, 12000972, 12000510, 12000508, 12000760, 12001204, 12001219, 12000756)


# --- the hall ---

def walls(a, wall, panel, trim, paper=sparkle, step=200):
    """Paper, a panelled lower wall, pilasters, beams."""
    a.rect(0, 0, 1600, 410, a.lin((0, mix(wall, "#2A1656", .62)), (.45, mix(wall, "#4A1F66", .26)), (1, lit(wall, .12))))
    if paper:
        a.path("".join(paper(x + 22 * (j % 2), y, 6) for x in range(16, 1600, 44) for j, y in enumerate(range(84, 290, 40))), "#FFE3C0", opacity=.1)
    a.rect(0, 300, 1600, 108, a.lin((0, panel), (1, shade(panel, .3))))
    for x in range(0, 1600, step):
        for k in (0, 1):
            w = (step - 52) / 2
            a.rect(x + 32 + k * (w + 6), 314, w - 4, 74, shade(panel, .22), r=5)
            a.rect(x + 35 + k * (w + 6), 317, w - 10, 68, lit(panel, .08), r=4)
    a.rect(0, 294, 1600, 9, lit(trim, .25))
    a.rect(0, 302, 1600, 4, shade(trim, .45))
    a.rect(0, 396, 1600, 14, shade(trim, .4))
    for x in range(0, 1601, step):
        a.rect(x - 13, 60, 26, 346, a.lin((0, shade(trim, .45)), (.4, trim), (1, shade(trim, .35)), across=True))
        a.rect(x - 7, 84, 3, 300, lit(trim, .5), r=1.5, opacity=.6)
        a.rect(x - 20, 60, 40, 14, lit(trim, .3), r=4)
        a.rect(x - 17, 74, 34, 6, shade(trim, .2), r=2)
        a.rect(x - 19, 388, 38, 20, shade(trim, .15), r=3)
    a.rect(0, 0, 1600, 48, shade(trim, .72))
    a.rect(0, 44, 1600, 18, shade(trim, .3))
    a.rect(0, 44, 1600, 5, lit(trim, .25))


def marble(a, c, c2):
    """A floor of two kinds of tiles."""
    a.rect(0, GROUND, 1600, 254, a.lin((0, lit(c, .16)), (.4, c), (1, shade(c, .5))))
    rows = [404, 416, 431, 450, 474, 503, 538, 580, 630, 690]
    d, shine = "", ""
    for j, (y0, y1) in enumerate(zip(rows, rows[1:])):
        k0, k1 = scale_at(y0), scale_at(y1)
        for i in range(-16, 16):
            p = [800 + 92 * i * k0, 800 + 92 * (i + 1) * k0, 800 + 92 * (i + 1) * k1, 800 + 92 * i * k1]
            if max(p) < 0 or min(p) > 1600:
                continue
            q = f"M{p[0]:.0f} {y0}L{p[1]:.0f} {y0}L{p[2]:.0f} {y1}L{p[3]:.0f} {y1}Z"
            if (i + j) % 2:
                d += q
            elif a.r.random() < .25:
                shine += q
    a.path(d, c2, opacity=.42)
    a.path(shine, "#FFE3C0", opacity=.06)


def runner(a, c, edge, y0=472, y1=566, x0=-20, x1=1620):
    """A carpet along the room."""
    a.rect(x0, y0 + 3, x1 - x0, y1 - y0, INK, opacity=.25)
    a.rect(x0, y0, x1 - x0, y1 - y0, a.lin((0, lit(c, .12)), (1, shade(c, .3))))
    a.rect(x0, y0 + 5, x1 - x0, 3, edge)
    a.rect(x0, y1 - 10, x1 - x0, 4, edge)
    a.path("".join(sparkle(x, (y0 + y1) / 2, 9) for x in range(int(x0) + 50, int(x1), 92)), edge, opacity=.4)


def globes(a, xs, y=96, colours=(GOLD,), r=15):
    """Hanging lamps in groups of three."""
    for i, x in enumerate(xs):
        c = colours[i % len(colours)]
        for dx, dy in ((-26, 12), (26, 12), (0, 30)):
            a.stroke(f"M{x} 0V{y - 24}M{x} {y - 26}L{x + dx} {y - 14 + dy / 2}V{y + dy - r}", "#2C1D4E", 2.2)
        for dx, dy in ((-26, 12), (26, 12), (0, 30)):
            a.glow(x + dx, y + dy, 74, None, GLOW, .5)
            a.circ(x + dx, y + dy, r, a.rad((0, "#FFFDF0"), (.55, "#FFEDB5"), (1, lit(c, .2))))
            a.path(f"M{x + dx - 9} {y + dy - r + 3}q9 -12 18 0Z", shade(c, .35))
        a.path(f"M{x - 12} {y - 20}q12 -16 24 0Z", shade(c, .2))


def marquee(a, x, y):
    """Where the theatres' sign hangs: a board of its size."""
    w, h = SIGN
    a.glow(x + w / 2, y + h / 2, w * .7, h * .7, "#FF9A6A", .35)
    a.rect(x + 6, y + 6, w - 12, h - 12, "#3A1F58", r=16)
    a.rect(x + 14, y + 14, w - 28, h - 28, "#2A1748", r=11)
    for k in range(22):
        for py in (y + 10, y + h - 10):
            a.circ(round(x + 20 + (w - 40) * k / 21), py, 3, "#FFF7DA" if k % 2 else "#FFB45A")
    for k in range(1, 16):
        for px in (x + 10, x + w - 10):
            a.circ(px, round(y + 10 + (h - 20) * k / 16), 3, "#FFB45A" if k % 2 else "#FFF7DA")
    for s in (0, 1):                                                 # two masks keep the place
        cx, cy, t = x + w / 2 + (-62, 62)[s], y + h / 2, (-8, 8)[s]
        a.open(transform=f"translate({cx} {cy}) rotate({t})")
        a.path("M-46 -50Q0 -66 46 -50Q52 30 0 60Q-52 30 -46 -50Z", ("#FFE3B8", "#9DF3E6")[s])
        a.path("M0 -61Q30 -60 46 -50Q52 30 0 60Z", ("#E0A878", "#5CB5B0")[s], opacity=.5)
        for e in (-1, 1):
            a.path(f"M{e * 20 - 11} {-16 if s else -14}q11 {(-12, 10)[s]} 22 0q-11 {(4, 18)[s]} -22 0Z", "#2A1748")
        a.path("M-24 14Q0 42 24 14Q0 26 -24 14Z" if s == 0 else "M-22 34Q0 8 22 34Q0 20 -22 34Z", "#2A1748")
        a.close()


def way_out(a, x, text, frame, colour, glass=("#4A2F7D", "#D96F7C", "#FFB57E")):
    """A door of 112 with its sign; what is outside shows through the glass."""
    a.glow(x + 56, 300, 120, 150, glass[2], .35)
    a.rect(x, 176, 112, 232, shade(frame, .4), r=10)
    a.rect(x + 8, 184, 96, 224, colour, r=6)
    a.rect(x + 18, 196, 76, 112, a.lin((0, glass[0]), (.7, glass[1]), (1, glass[2])), r=10)
    a.rect(x + 54, 196, 4, 112, colour)
    for dx, y in ((30, 240), (42, 262), (72, 232), (80, 268)):
        a.glow(x + dx, y, 13, None, GLOW, .8)
        a.circ(x + dx, y, 2.6, "#FFF6D6")
    a.rect(x + 18, 322, 76, 66, shade(colour, .25), r=5)
    a.circ(x + 95, 316, 4, GOLD)
    sign(a, x + 56, 158, text, 13)


# --- furniture ---

def settee(file, c):
    """A velvet bench without arms, for two."""
    a = Art(-100, -80, 200, 95)
    shadow(a, 88, 13)
    for x in (-78, -4, 70):
        a.path(f"M{x} -18h10l-2 20h-6Z", GOLD_D)
    a.path("M-86 -30Q-90 -74 -60 -74H60Q90 -74 86 -30Z", a.lin((0, lit(c, .22)), (1, shade(c, .25))))
    a.path("".join(f"M{x} -56a2.4 2.4 0 1 0 4.8 0a2.4 2.4 0 1 0 -4.8 0Z" for x in (-58, -30, -2, 26, 54)), shade(c, .45))
    a.rect(-90, -46, 180, 18, lit(c, .32), r=9)
    a.rect(-88, -34, 176, 18, shade(c, .2), r=7)
    for x in range(-84, 84, 12):
        a.rect(x, -18, 6, 7, GOLD, r=2)
    a.save(file)


def pouf(file, c, c2):
    a = Art(-50, -60, 100, 75)
    shadow(a, 38, 10)
    a.path("M-36 -30Q-42 2 -26 3Q0 9 26 3Q42 2 36 -30Z", a.lin((0, lit(c, .25)), (.5, c), (1, shade(c, .4)), across=True))
    for x in (-22, 0, 22):
        a.stroke(f"M{x * .8:.0f} -32Q{x * 1.3:.0f} -14 {x} 3", shade(c, .3), 1.8, opacity=.7)
    a.ell(0, -34, 37, 11, lit(c, .35))
    a.ell(0, -35, 22, 6, c2)
    a.circ(0, -36, 3, GOLD)
    a.save(file)


def theatre_chair(file, c):
    """Seen from behind: its back hides who sits there up to the shoulders."""
    a = Art(-50, -100, 100, 112)
    shadow(a, 36, 9)
    for x in (-32, 25):
        a.rect(x, -14, 7, 17, IRON, r=3)
    a.path("M-36 -10V-62Q-36 -84 0 -84T36 -62V-10Z", a.lin((0, lit(c, .25)), (1, shade(c, .38))))
    a.path("M-28 -18V-60Q-28 -76 0 -76T28 -60V-18Z", c)
    a.stroke("M-36 -12V-62Q-36 -84 0 -84T36 -62V-12", GOLD_D, 3)
    for x in (-46, 34):
        a.rect(x, -46, 12, 34, shade(c, .4), r=4)
        a.rect(x - 1, -50, 14, 7, "#D98A62", r=3)
    a.path(sparkle(0, -52, 8), GOLD, opacity=.9)
    a.save(file)


def rope_stand(file):
    a = Art(-90, -90, 180, 105)
    for x in (-66, 66):
        a.ell(x, 2, 18, 5, INK, opacity=.3, pointer_events="none")
        a.path(f"M{x - 13} 2q13 -9 26 0Z", GOLD_D)
        a.rect(x - 3, -66, 6, 66, a.lin((0, GOLD_L), (1, GOLD_D), across=True), r=2)
        a.circ(x, -69, 6.5, GOLD_L)
    a.stroke("M-62 -58Q0 -14 62 -58", ROSE_D, 9)
    a.stroke("M-60 -59Q0 -18 60 -59", ROSE, 4)
    a.save(file)


def popcorn(file):
    a = Art(-80, -190, 160, 205, 8)
    shadow(a, 62, 12)
    for x in (-40, 40):
        a.circ(x, -16, 17, "none", stroke=GOLD_D, stroke_width=5)
        a.stroke("".join(f"M{x} -16l{14 * math.cos(t * 1.047):.1f} {14 * math.sin(t * 1.047):.1f}" for t in range(6)), GOLD, 2.4)
    a.rect(-56, -74, 112, 46, a.lin((0, ROSE), (1, ROSE_D)), r=5)
    for x in (-44, -18, 8, 34):
        a.rect(x, -74, 12, 46, "#FFF0D8")
    a.rect(-60, -80, 120, 9, GOLD, r=4)
    a.glow(0, -116, 90, 60, GLOW, .6)
    a.rect(-50, -148, 100, 70, "#FFF4DF", r=4, opacity=.35)
    for k in range(34):
        a.circ(round(a.r.uniform(-44, 44)), round(-84 - 30 * a.r.random() ** 1.3), 6, a.r.choice(["#FFF8E0", "#FFEDB8", "#FFF4D0"]))
    a.path("M-16 -148h32l-6 18h-20Z", "#C98B64")
    a.rect(-50, -148, 100, 70, "none", r=4, stroke=GOLD, stroke_width=3.5)
    a.path("M-62 -148L-44 -178H44L62 -148Z", ROSE)
    for k in range(4):
        a.path(f"M{-46 + 31 * k} -148L{-33 + 22 * k} -178h11L{-31 + 31 * k} -148Z", "#FFF0D8")
    a.save(file)


def lamps(room, xs, colours, y=96):
    a = Art(0, 0, 1600, 300, 9)
    globes(a, xs, y, colours)
    a.save(home(room) / "60-lamps.svg")


# --- the foyer ---

def foyer():
    a = Art(0, 0, 1600, 440, 41)
    walls(a, "#A83A5A", "#6A2450", "#C98A4E")
    way_out(a, 44, "SQUARE", "#A8583F", "#B8473F")
    # The ticket office is one seat large, and taken.
    a.glow(320, 280, 150, 140, GLOW, .5)
    a.path("M226 408V190H414V408Z", a.lin((0, "#D98A4B"), (.5, GOLD), (1, GOLD_D), across=True))
    a.path("M212 196Q216 108 320 92Q424 108 428 196Z", a.lin((0, "#8A2444"), (1, ROSE)))
    for k in range(4):
        a.path(f"M{238 + 46 * k} 196Q{262 + 36 * k} 120 320 94Q{272 + 36 * k} 130 {262 + 46 * k} 196Z", "#FFE8CB", opacity=.85)
    a.circ(320, 88, 9, GOLD_L)
    a.rect(206, 190, 228, 14, GOLD_L, r=6)
    a.rect(250, 216, 140, 98, "#5A2F4E", r=10)
    a.rect(256, 222, 128, 86, a.lin((0, "#FFF0C0"), (1, "#FFB057")), r=7)
    a.path("M294 308q-4 -40 10 -52l-2 -20l12 10h14l12 -10l-2 20q14 14 8 52Z", "#2B1B4C")       # the cat sells
    a.path("M302 240q18 -16 36 0l2 -8q-20 -14 -40 0Z", ROSE)
    a.rect(306, 226, 28, 10, ROSE, r=4)
    for x in (313, 328):
        a.ell(x, 256, 3.4, 4, GOLD_L)
        a.rect(x - .8, 253, 1.6, 6, INK, r=.8)
    a.rect(242, 306, 156, 10, "#FFF0D8", r=4)
    for k in range(3):
        a.rect(352 + 7 * k, 296 - 3 * k, 22, 11, (CORAL_L, GEM_L, GOLD_L)[k], r=2, transform=f"rotate({-12 + 14 * k} 360 302)")
    a.rect(242, 328, 156, 66, shade(GOLD_D, .15), r=6)
    sign(a, 320, 360, "TICKETS", 15)
    marquee(a, 590, 58)
    # Posters of the season.
    for x, c in ((1050, "#2F8A8E"), (1150, "#5B3A86")):
        a.rect(x - 6, 118, 84, 124, GOLD_D, r=5)
        a.rect(x, 124, 72, 112, a.lin((0, lit(c, .3)), (1, shade(c, .3))), r=2)
        a.glow(x + 36, 116, 60, 30, GLOW, .6)
    a.path("M1062 206h48l-6 -40h-36Z", INK)                            # a rabbit pulls a magician out of a hat
    a.rect(1056, 204, 60, 7, INK, r=3)
    a.path("M1078 166q-2 -18 8 -18t8 18Z", "#FFC9A0")
    a.rect(1077, 138, 18, 11, INK, r=1)
    a.rect(1073, 148, 26, 3, INK, r=1.5)
    a.path("M1100 190q-4 -14 6 -18l-3 -16q6 -2 6 14l3 -14q6 2 1 17q6 6 0 18Z", "#FFF8EA")
    a.circ(1186, 172, 21, "#FFB08A")                                   # the moon sings
    a.path("M1176 180q10 14 20 0Z", "#7A2442")
    a.stroke("M1176 168q4 -4 8 0M1189 168q4 -4 8 0", INK, 2.2)
    for x, y in ((1162, 150), (1206, 146), (1210, 196)):
        a.stroke(f"M{x} {y}v-12l6 -2", GOLD_L, 2)
        a.circ(x - 2, y, 3, GOLD_L)
    for x in (1050, 1150):
        a.rect(x + 10, 222, 52, 4, "#FFF4DF", r=2)
        a.rect(x + 20, 229, 32, 3, "#FFF4DF", r=1.5)
    # The way in.
    a.glow(1400, 320, 150, 140, "#FF9A6A", .5)
    a.path(arch(1300, 128, 200, 280), GOLD_D)
    a.path(arch(1310, 138, 180, 270), "#3A1030")
    a.glow(1400, 330, 70, 100, GLOW, .7)
    for s in (1, -1):
        a.open(transform="" if s == 1 else "translate(2800 0) scale(-1 1)")
        a.path("M1310 408V228Q1312 150 1400 138Q1390 250 1340 318Q1334 360 1346 408Z", ROSE_D)
        for x in (1318, 1336, 1356):
            a.path(f"M{x} {226 - (x - 1310) * 1.1:.0f}Q{x + 12} 280 {x * .3 + 924:.0f} 400h7Q{x + 20} 270 {x + 9} {216 - (x - 1310) * 1.1:.0f}Z", ROSE, opacity=.8)
        a.path("M1318 312Q1334 304 1346 318L1342 328Q1330 316 1316 324Z", GOLD)
        a.close()
    sign(a, 1400, 112, "THEATRE", 15)
    a.save(home(FOYER) / "10-walls.svg")

    a = Art(0, 380, 1600, 278, 43)
    marble(a, "#A8646C", "#5A2F5E")
    light_on_floor(a, (320, 432, 200, 60, GLOW, .6), (800, 430, 300, 60, "#FF9A6A", .5), (1400, 434, 180, 60, "#FF9A6A", .7), (100, 428, 100, 40, "#FFB08A", .5))
    runner(a, "#C2304F", GOLD)
    a.path("M1322 405H1478L1506 474H1294Z", a.lin((0, lit("#C2304F", .2)), (1, "#C2304F")))
    a.path("M1322 405h6L1302 474h-8ZM1478 405h-6L1498 474h8Z", GOLD)
    light_on_floor(a, (800, 540, 420, 80, "#FFC79A", .25))
    a.save(home(FOYER) / "16-floor.svg")
    lamps(FOYER, (196, 502, 1264), (GOLD, CORAL), 92)
    settee(home(FOYER) / "50-settee.svg", ROSE)
    rope_stand(home(FOYER) / "50-rope.svg")
    popcorn(home(FOYER) / "50-popcorn.svg")
    borrow(FOYER, "50-plant.svg", source="cafe")
    rows = [("settee1", "50-settee.svg", 560, 442, 2, {"cursor": "hand"}), ("settee2", "50-settee.svg", 1040, 442, 2, {"cursor": "hand"}),
            ("settee3", "50-settee.svg", 800, 442, 2, {"cursor": "hand"}),
            ("rope1", "50-rope.svg", 330, 448, 0, {}), ("popcorn", "50-popcorn.svg", 1200, 446, 0, {}),
            ("plant1", "50-plant.svg", 200, 420, 0, {}), ("plant2", "50-plant.svg", 1540, 424, 0, {})]
    write(FOYER, {
        "assets": backs(("10-walls.svg", "16-floor.svg")) + things(rows) + backs(("60-lamps.svg",)),
        "walk": {"outline": [[30, 428], [1576, 428], [1590, 588], [20, 588]],
                 "holes": [box_hole(x, 440, 170) for x in (560, 800, 1040)] + [box_hole(330, 446, 150, 8, 6), box_hole(1200, 444, 110, 10, 8)]},
        "enter": {"box": [96, 462, 80, 24], "room": place(96, 462), "angle": 0},
        "seats": [seat(x + d, 442, "front", name, d // 2) for name, x in (("settee1", 560), ("settee3", 800), ("settee2", 1040)) for d in (-34, 34)],
        "doors": [door("square", "plaza", (44, 176, 156, 408), (100, 434)), door("theatre", THEATRE, (1310, 150, 1490, 408), (1400, 434))],
        "modules": [{"key": "sideshow_select", "layer": 30, "x": -210, "y": 58}],
        "ambience": "cafe", "sounds": ["people before the play"]})

    def small(b):
        b.rect(0, 0, 90, 50, b.lin((0, "#5A1F48"), (1, "#A83A5A")), r=7)
        b.rect(22, 14, 46, 24, CORAL, r=6, transform="rotate(-10 45 26)")
        b.path("M28 26h34", "none", stroke="#FFF0D8", stroke_width=2.4, stroke_dasharray="4 4", transform="rotate(-10 45 26)")
        b.path(sparkle(45, 20, 6), GOLD_L, transform="rotate(-10 45 26)")
    icon(FOYER, small)


# --- the theatre ---

def theatre():
    a = Art(0, 0, 1600, 440, 51)
    walls(a, "#3E4A94", "#2B2F6E", "#B9804A")
    way_out(a, 44, "FOYER", "#A8583F", "#8A2F4E", ("#7A2442", "#D9605A", "#FFC98A"))
    # The stage.
    a.glow(640, 260, 420, 220, "#FF9A6A", .35)
    a.path("M268 408V130Q640 20 1012 130V408Z", a.lin((0, GOLD_L), (.4, GOLD), (1, GOLD_D)))
    a.path("M296 408V148Q640 48 984 148V408Z", "#2A1240")
    a.open(clip_path=a.clip("M296 408V148Q640 48 984 148V408Z"))
    a.rect(296, 60, 688, 350, a.lin((0, "#1E1648"), (.5, "#7A3F8C"), (1, "#FFB07C")))
    for _ in range(40):
        a.circ(a.r.randint(400, 880), a.r.randint(90, 220), a.r.choice([1, 1.5, 2]), "#FFF1D6")
    a.stroke("M740 60V200", "#FFF0D8", 1.6)                           # the moon comes on a string
    a.glow(740, 228, 90, None, "#FFE9BF", .7)
    a.circ(740, 228, 28, "#FFF3D2")
    a.circ(730, 220, 5, "#F2D08A")
    a.circ(750, 238, 7, "#F2D08A")
    a.path("M296 350Q400 280 520 330T760 310T984 340V408H296Z", "#5E3A7E")
    a.path("M296 376Q460 330 640 366T984 360V408H296Z", "#46296A")
    for x, s in ((460, 1), (520, .7), (850, .9)):                      # cardboard houses
        a.path(f"M{x} 370v{-50 * s}l{22 * s} {-22 * s}l{22 * s} {22 * s}v{50 * s}Z", "#8A4C7E")
        a.rect(x + 14 * s, 370 - 40 * s, 14 * s, 16 * s, "#FFD27A", r=2)
        a.path(f"M{x + 44 * s} 370l14 0l-14 -18Z", "#C98A64")
    for s in (1, -1):
        a.open(transform="" if s == 1 else "translate(1280 0) scale(-1 1)")
        a.path("M296 408V100H470Q462 250 366 320Q356 366 372 408Z", ROSE_D)
        for k in range(5):
            x = 306 + 32 * k
            a.path(f"M{x} 100h15Q{x + 10} 240 {316 + 11 * k} 408h-10Q{x - 4} 230 {x} 100Z", ROSE, opacity=.75)
        a.path("M300 318Q340 300 374 322L366 338Q336 318 300 334Z", GOLD)
        a.close()
    d = "M296 148"
    for k in range(8):
        d += "q43 64 86 0"
    a.path("M296 60H984V150" + "q-43 62 -86 0" * 8 + "Z", ROSE)
    a.stroke("M984 150" + "q-43 62 -86 0" * 8, GOLD, 5)
    a.close()
    for k in range(17):
        t = k / 16
        x, y = 282 + 716 * t, 139 - 4 * 50 * t * (1 - t)
        a.glow(x, y, 16, None, GLOW, .7)
        a.circ(x, y, 4, "#FFF7DA" if k % 2 else "#FFCF6A")
    a.path("M602 62Q640 30 678 62Q640 84 602 62Z", GOLD_L)
    a.path(sparkle(640, 60, 14), ROSE)
    for x in (232, 1048):                                              # a box at each side, with somebody in it
        a.path(f"M{x - 30} 176h60v52q0 22 -30 22t-30 -22Z", GOLD_D)
        a.rect(x - 34, 172, 68, 10, GOLD_L, r=4)
        a.path(f"M{x - 24} 172q2 -26 14 -26t14 26Z", "#7A4A9A")
        a.circ(x - 10, 140, 9, "#5A2F6E")
        a.stroke(f"M{x + 2} 142l9 -3M{x + 2} 138l9 -1", GOLD_L, 3)
    marquee(a, 1150, 58)
    a.save(home(THEATRE) / "10-walls.svg")

    a = Art(0, 380, 1600, 278, 53)
    carpet(a, "#5A3A7E")
    light_on_floor(a, (640, 470, 480, 70, "#FF9A6A", .55), (100, 428, 110, 40, "#FFB08A", .5), (1360, 430, 260, 60, "#FF9A6A", .45))
    # The stage's floor and its front with lights.
    a.path("M286 404H994L1030 444H250Z", a.lin((0, "#8A4C4A"), (1, "#D98A62")))
    for x in range(-9, 10):
        a.stroke(f"M{640 + 38 * x} 404L{640 + 41 * x} 444", "#5A2F4E", 1.4, opacity=.4)
    a.rect(246, 442, 788, 22, a.lin((0, "#7A3A5A"), (1, "#4A2450")), r=3)
    a.rect(246, 440, 788, 6, "#FFD0A0", r=3)
    for k in range(12):
        x = 278 + 66 * k
        a.glow(x, 438, 28, 22, GLOW, .8)
        a.path(f"M{x - 10} 442a10 9 0 0 1 20 0Z", "#FFF3CC")
    a.save(home(THEATRE) / "16-floor.svg")
    lamps(THEATRE, (160, 1100), (GOLD,), 92)
    theatre_chair(home(THEATRE) / "50-chair.svg", ROSE)
    settee(home(THEATRE) / "50-settee.svg", "#5C8FA8")
    rows, seats = [("settee", "50-settee.svg", 1370, 442, 2, {"cursor": "hand"})], []
    for row, (y, count) in enumerate(((512, 5), (570, 4))):
        for k in range(count):
            x = round(640 + (k - (count - 1) / 2) * 118 * scale_at(y))
            name = f"chair{row + 1}{'abcde'[k]}"
            rows.append((name, "50-chair.svg", x, y, -4, {"cursor": "hand"}))
            seats.append(seat(x, y, "back", name))
    seats += [seat(1370 + d, 442, "front", "settee", d // 2) for d in (-34, 34)]
    write(THEATRE, {
        "name": "SideShow",
        "assets": backs(("10-walls.svg", "16-floor.svg")) + things(rows) + backs(("60-lamps.svg",)),
        "walk": {"outline": [[40, 428], [220, 428], [232, 474], [1050, 474], [1062, 428], [1576, 428], [1590, 588], [20, 588]],
                 "holes": [[[368, 506], [912, 506], [912, 524], [368, 524]], [[386, 562], [894, 562], [894, 580], [386, 580]], box_hole(1370, 440, 170)]},
        "enter": {"box": [96, 462, 80, 24], "room": place(96, 462), "angle": 0},
        "seats": seats,
        "spots": [{"name": "stage", "x": 640, "y": 456, "height": 79}, {"name": "stage_left", "x": 420, "y": 456, "height": 79}, {"name": "stage_right", "x": 860, "y": 456, "height": 79}],
        "doors": [door("foyer", FOYER, (44, 176, 156, 408), (100, 434))],
        "modules": [{"key": "sideshow_select", "layer": 30, "x": 350, "y": 58}],
        "ambience": "cafe", "sounds": ["people before the play"]})

    def small(b):
        b.rect(0, 0, 90, 50, b.lin((0, "#2B2F6E"), (1, "#8A3F8C")), r=7)
        b.path("M10 50V8Q45 -4 80 8V50Z", GOLD)
        b.path("M16 50V13Q45 3 74 13V50Z", "#2A1240")
        b.glow(45, 34, 22, None, GLOW, .9)
        b.path("M16 50V12Q26 8 38 7Q36 28 24 36Q22 44 25 50ZM74 50V12Q64 8 52 7Q54 28 66 36Q68 44 65 50Z", ROSE)
        b.circ(45, 32, 4.4, "#FFF0D8")
        b.path("M38 46q0 -9 7 -9t7 9Z", "#FFF0D8")
    icon(THEATRE, small)


# --- the salon ---

def fire(file, total=12):
    """The café's fire, wider."""
    a = Art(-90, -120, 180, 130, 5)
    for x, t in ((-34, 8), (4, -7)):
        a.rect(x - 34, -14, 74, 13, "#6A3340", r=6, transform=f"rotate({t} {x} -8)")
        a.circ(x + 38 * (1 if t < 0 else -.9), -6, 6, "#C5806A")
    a.open(id="flames", data_frames=total)
    for k in range(3):
        a.open(data_frame=1 + total // 3 * k, **({"display": "none"} if k else {}))
        s = (0, 8, -7)[k]
        for w, h, c in ((54, 92, "#FF6B3D"), (40, 70, "#FF9A3D"), (26, 46, "#FFD25A"), (13, 26, "#FFF6CF")):
            a.path(f"M{-w} -10Q{-w - 4} {-h * .4:.0f} {-w * .45 + s:.0f} {-h * .72 - s:.0f}Q{-w * .3:.0f} {-h * .5:.0f} {s} {-h}"
                   f"Q{w * .25:.0f} {-h * .55:.0f} {w * .55 - s:.0f} {-h * .66 + s:.0f}Q{w + 4} {-h * .36:.0f} {w} -10Q0 0 {-w} -10Z", c)
        for q in range(3):
            a.circ((-28, 14, 34)[q] + s, -78 - 11 * ((q + k) % 3), 2, "#FFE08A")
        a.close()
    a.close()
    a.save(file)


def night_window(a, x, y, w, h, frame, scene):
    """A tall window with a round head; scene(a) draws what is outside, in place."""
    shape = arch(x, y, w, h)
    a.glow(x + w / 2, y + h / 2, w, h * .7, "#FFB08A", .25)
    a.path(shape, shade(frame, .25), stroke=shade(frame, .25), stroke_width=16, stroke_linejoin="round")
    a.open(clip_path=a.clip(shape))
    a.rect(x, y, w, h, a.lin((0, "#2B1E5C"), (.5, "#74418F"), (.8, "#E27C7E"), (1, "#FFB57E")))
    scene(a)
    a.path(f"M{x + w * .1} {y + h}L{x + w * .55} {y}h22L{x + w * .25} {y + h}Z", "#FFFFFF", opacity=.07)
    a.close()
    a.rect(x + w / 2 - 2.5, y, 5, h, frame)
    a.rect(x, y + h * .4, w, 5, frame)
    a.rect(x - 14, y + h, w + 28, 10, lit(frame, .35), r=4)


def salon():
    a = Art(0, 0, 1600, 440, 61)
    walls(a, "#2F7F7A", "#1D4F5E", "#B9784E")
    # The left bay stays free: x 26 to 226.
    def town(b):  # noqa: E306
        for _ in range(12):
            b.circ(b.r.randint(480, 640), b.r.randint(100, 180), 1.3, "#FFF1D6")
        b.path("M470 300v-60l26 -18l26 18v-22l24 -16l24 16v30l30 -20l30 20v52Z", "#5B3A86")
        for x, y in ((488, 258), (506, 258), (538, 232), (556, 250), (592, 262), (612, 262)):
            b.rect(x, y, 9, 13, "#FFD890", r=2)
    night_window(a, 446, 96, 150, 190, "#A8583F", town)
    night_window(a, 1006, 96, 150, 190, "#A8583F", lambda b: (
        b.circ(1096, 150, 20, "#FFF3D2"), b.rect(1000, 246, 170, 50, "#8B4C92"), b.rect(1060, 252, 70, 3, "#FFDDA6", r=1), b.rect(1076, 264, 44, 3, "#FFDDA6", r=1),
        b.path("M1040 250h34q-3 10 -12 10h-12q-8 0 -10 -10Z", "#45296E"), b.path("M1058 246v-30q14 14 14 30Z", "#FFE8CF")))
    # Books, and a ladder that leans.
    for x0 in (246, 1216):
        a.rect(x0, 92, 158, 314, shade("#A8583F", .5), r=6)
        for j, y in enumerate((150, 206, 262, 318, 374)):
            x = x0 + 10
            while x < x0 + 136:
                w, h = a.r.choice([7, 9, 11]), a.r.choice([30, 36, 42])
                c = a.r.choice(["#C9536B", "#E8B04B", "#4E9A8E", "#7D64B8", "#F0D3B0", "#5C8FA8"])
                a.rect(x, y - h, w, h, c, r=1.5)
                a.rect(x + 1.5, y - h + 6, w - 3, 2, lit(c, .7))
                x += w + 1.5 + (14 if a.r.random() < .1 else 0)
            a.rect(x0 + 4, y, 150, 6, lit("#A8583F", .3), r=2)
    a.stroke("M1330 404L1376 100M1362 404L1402 100", "#D98A62", 6)
    a.stroke("".join(f"M{1336 + 4.8 * k:.0f} {372 - 34 * k}h{30 - .5 * k:.0f}" for k in range(8)), "#D98A62", 5)
    way_out(a, 1452, "SQUARE", "#A8583F", "#B8473F")
    # The fire everybody sits around.
    a.path("M706 0H894L908 176H692Z", a.lin((0, mix("#D9A08C", "#5E2C84", .55)), (1, "#E0A58E")))
    a.path("M664 196H936V408H664Z", a.lin((0, "#C98A84"), (1, "#E8B29A")))
    for y in range(212, 400, 20):
        for x in range(670, 900, 40):
            if a.r.random() < .5:
                a.rect(x + 20 * (y // 20 % 2), y, 32, 13, "#A8606E", r=4, opacity=.5)
    a.rect(644, 178, 312, 20, lit("#A8583F", .3), r=6)
    a.rect(650, 194, 300, 6, shade("#A8583F", .4), r=3)
    a.path(arch(706, 222, 188, 186), "#F3CDB0")
    a.path(arch(718, 234, 164, 174), "#2B1438")
    a.glow(800, 370, 190, 140, "#FF8A3D", .8)
    a.rect(752, 70, 96, 78, GOLD_D, r=6)                              # the founder: a kettle
    a.rect(759, 77, 82, 64, "#5C8FA8", r=3)
    a.path("M778 130q-6 -32 22 -34q28 2 22 34Z", CORAL)
    a.circ(800, 93, 4, GOLD_L)
    a.stroke("M824 116q10 -2 10 -14M779 112q-14 2 -4 14", CORAL, 5)
    a.circ(793, 112, 2, INK)
    a.circ(807, 112, 2, INK)
    for x, h in ((664, 26), (680, 34), (696, 20), (904, 30), (920, 22)):
        a.rect(x, 178 - h, 9, h, "#FFF0D8", r=2)
        a.glow(x + 4.5, 172 - h, 20, None, GLOW, .8)
        a.path(f"M{x + 4.5} {178 - h - 13}q5 7 0 12q-5 -5 0 -12Z", "#FFB04A")
    a.save(home(SALON) / "10-walls.svg")
    fire(home(SALON) / "12-fire.svg")

    a = Art(0, 380, 1600, 278, 63)
    planks(a, "#A0645A", "#4A305E")
    light_on_floor(a, (800, 460, 330, 90, "#FF9A4A", .8), (520, 440, 130, 40, "#FFB08A", .4), (1080, 440, 130, 40, "#FFB08A", .4), (1508, 430, 100, 40, "#FFB08A", .5))
    cx, cy, rx, ry = 800, 518, 390, 76
    a.ell(cx, cy + 3, rx, ry, "#2B1438", opacity=.4)
    for k, c in ((1, "#B23F52"), (.95, "#FFD0A0"), (.93, "#B23F52"), (.74, "#E8876A"), (.5, "#B23F52")):
        a.ell(cx, cy, rx * k, ry * k, c)
    for k in range(26):
        t = math.tau * k / 26
        a.path(sparkle(round(cx + rx * .835 * math.cos(t)), round(cy + ry * .835 * math.sin(t)), 8), "#FFD0A0")
    a.path(sparkle(cx, cy, 30), "#FFD0A0", transform=f"translate(0 {cy * .62:.0f}) scale(1 .38)")
    light_on_floor(a, (800, 490, 260, 60, "#FFB05A", .45))
    a.save(home(SALON) / "16-floor.svg")
    lamps(SALON, (424, 1186), (CORAL, GOLD), 92)
    sofa(home(SALON) / "50-sofa.svg", "#E8785A")
    armchair(1, "#6E55B0", home(SALON) / "50-armchair-right.svg")
    armchair(-1, "#6E55B0", home(SALON) / "50-armchair-left.svg")
    pouf(home(SALON) / "50-pouf-teal.svg", "#3FA0A0", GOLD)
    pouf(home(SALON) / "50-pouf-gold.svg", "#E8B04B", CORAL)
    borrow(SALON, "50-table-low.svg", "50-plant.svg", source="cafe")
    rows = [("sofa1", "50-sofa.svg", 470, 446, 2, {"cursor": "hand"}), ("sofa2", "50-sofa.svg", 1130, 446, 2, {"cursor": "hand"}),
            ("armchair1", "50-armchair-right.svg", 500, 536, 2, {"cursor": "hand"}), ("armchair2", "50-armchair-left.svg", 1100, 536, 2, {"cursor": "hand"}),
            ("table", "50-table-low.svg", 800, 520, 0, {}),
            ("pouf1", "50-pouf-teal.svg", 660, 574, 2, {"cursor": "hand"}), ("pouf2", "50-pouf-gold.svg", 940, 574, 2, {"cursor": "hand"}),
            ("plant", "50-plant.svg", 106, 424, 0, {})]
    write(SALON, {
        "assets": backs(("10-walls.svg",)) + [{"name": "fire", "file": "12-fire.svg", "layer": 12, "coords": "screen", "x": 800, "y": 404, "stopFrame": 0}]
        + backs(("16-floor.svg",)) + things(rows) + backs(("60-lamps.svg",)),
        "walk": {"outline": [[40, 428], [1576, 428], [1590, 588], [20, 588]],
                 "holes": [box_hole(470, 442, 220, 16, 8), box_hole(1130, 442, 220, 16, 8), box_hole(800, 520, 110)]},
        "enter": {"box": [1420, 462, 80, 24], "room": place(1420, 462), "angle": 0},
        "startScrollX": 610,
        "seats": [seat(x + d, 446, "front", name, d // 2) for name, x in (("sofa1", 470), ("sofa2", 1130)) for d in (-38, 38)]
        + [seat(500, 536, "right", "armchair1", -20), seat(1100, 536, "left", "armchair2", 20), seat(660, 574, "front", "pouf1", -10), seat(940, 574, "front", "pouf2", 10)],
        "spots": [{"name": "panel", "x": 126, "y": 434}],
        "doors": [door("square", "plaza", (1452, 176, 1564, 408), (1508, 434), last=True)],
        "modules": [{"key": "chatroom", "layer": 55, "x": 432, "y": 46}],
        "ambience": "cafe", "sounds": ["fire", "talk"]})

    def small(b):
        b.rect(0, 0, 90, 50, b.lin((0, "#1D4F5E"), (1, "#2F7F7A")), r=7)
        b.path("M18 8h34q7 0 7 7v10q0 7 -7 7h-20l-9 8v-8q-12 0 -12 -7v-10q0 -7 7 -7Z", "#FFF4DF")
        b.path("M48 20h20q7 0 7 6v8q0 6 -7 6v7l-8 -7h-12q-6 0 -6 -6v-8q0 -6 6 -6Z", CORAL)
        for x in (53, 60, 67):
            b.circ(x, 30, 2, "#FFF4DF")
    icon(SALON, small)


# --- the battle station ---

def speaker(a, x, y, w, h, c):
    a.rect(x, y, w, h, a.lin((0, "#3B2C74"), (1, "#1F1748")), r=8)
    a.rect(x + 3, y + 3, w - 6, h - 6, "none", r=6, stroke=c, stroke_width=2, opacity=.8)
    r0 = w * .34
    for cy, q in ((y + h * .27, .55), (y + h * .66, 1)):
        a.glow(x + w / 2, cy, r0 * q * 2, None, c, .35)
        a.circ(x + w / 2, cy, r0 * q + 4, c)
        a.circ(x + w / 2, cy, r0 * q, "#150F36")
        a.circ(x + w / 2, cy, r0 * q * .6, "#3A2C78")
        a.circ(x + w / 2, cy, r0 * q * .25, lit(c, .4))


def battle():
    a = Art(0, 0, 1600, 440, 71)
    walls(a, "#4A2F94", "#2A1E66", "#6A4CB0", None)
    for x0 in range(0, 1600, 46):
        for y0 in range(76, 290, 22):
            if a.r.random() < .2:
                a.rect(x0 + 23 * (y0 // 22 % 2), y0, 38, 14, "#8A62D8", r=3, opacity=.22)
    way_out(a, 44, "DRUM ROW", "#6A4CB0", "#2F8A8E")
    # Neon over the desk.
    a.glow(800, 160, 330, 140, "#F56AB0", .4)
    for c, w, o in (("#F56AB0", 12, .3), ("#FF9AC8", 5, 1), ("#FFF0F8", 1.6, 1)):
        a.stroke("M700 214Q690 96 800 92T900 214", c, w, opacity=o)
        a.stroke("M690 206h20q8 0 8 10v34q0 10 -8 10h-20q-10 0 -10 -10v-34q0 -10 10 -10ZM890 206h20q10 0 10 10v34q0 10 -10 10h-20q-8 0 -8 -10v-34q0 -10 8 -10Z", c, w, opacity=o)
    for c, w, o in (("#35D0C5", 11, .3), ("#7FF0E4", 4.5, 1), ("#F0FFFC", 1.4, 1)):
        a.stroke("M770 196l26 -40l-4 30h28l-28 44l6 -34Z", c, w, opacity=o)
    # The desk: two records and somebody's sandwich.
    a.rect(652, 290, 296, 118, a.lin((0, "#6A3F9C"), (1, "#3A2468")), r=10)
    a.rect(640, 278, 320, 18, "#FF9AC4", r=7)
    a.rect(640, 290, 320, 5, "#A83F7E", r=2)
    for k in range(12):
        h = (20, 36, 52, 30, 62, 44, 26, 56, 40, 64, 30, 18)[k]
        a.rect(672 + 22 * k, 396 - h, 14, h, (GEM, "#F56AB0", GOLD)[k % 3], r=3, opacity=.9)
    for x in (712, 872):
        a.ell(x, 274, 48, 11, INK)
        a.ell(x, 272, 44, 9, "#2A1B5E")
        a.ell(x, 272, 18, 4, GOLD)
    a.rect(768, 262, 64, 16, "#2A1B5E", r=4)
    for k in range(5):
        a.circ(778 + 11 * k, 269, 3, (CORAL, GOLD, GEM, GOLD, CORAL)[k])
    a.path("M930 276l9 -14h14l8 14Z", "#F0C08A")
    a.rect(930, 269, 30, 4, LEAF)
    # Loudspeakers, one of them asleep with a cat on it.
    for x, w, h, c in ((520, 100, 170, GEM), (980, 100, 170, GEM), (420, 88, 130, "#F56AB0"), (1092, 88, 130, "#F56AB0")):
        speaker(a, x, 406 - h, w, h, c)
    speaker(a, 530, 150, 80, 86, GOLD)
    speaker(a, 990, 150, 80, 86, GOLD)
    a.path("M1108 276q2 -22 22 -22q12 0 18 6l2 -10l7 6l7 -5l1 12q4 10 -6 13Z", "#120C30")
    a.stroke("M1110 274q-12 0 -10 14", "#120C30", 5)
    # Posters.
    for i, (x, y, c) in enumerate(((226, 110, CORAL), (316, 122, GEM), (1216, 112, GOLD), (1310, 124, "#F56AB0"), (1452, 110, GEM))):
        a.open(transform=f"rotate({(-3, 2, -2, 3, -2)[i]} {x + 36} {y})")
        a.rect(x, y, 74, 104, "#FFF0E0", r=3)
        a.rect(x + 4, y + 4, 66, 74, a.lin((0, c), (1, mix(c, "#4A2F94", .6))), r=2)
        m = x + 37
        if i % 3 == 0:
            a.path(f"M{m - 6} {y + 72}l-10 -22l12 -14l-16 -14l5 -5l20 14l16 -12l5 5l-14 18l4 16l-10 14Z", INK)
            a.circ(m + 4, y + 22, 7, INK)
        elif i % 3 == 1:
            a.circ(m, y + 42, 24, INK)
            a.circ(m, y + 42, 8, "#FFF0E0")
            a.circ(m, y + 42, 2, INK)
        else:
            a.path(f"M{m - 26} {y + 54}q4 -22 18 -20h28q6 0 6 12l-4 14h-42Z", INK)
            a.rect(m - 28, y + 58, 56, 7, "#FFF0E0", r=3)
        a.rect(x + 10, y + 84, 54, 5, c, r=2)
        a.rect(x + 18, y + 93, 38, 4, "#8A62D8", r=2)
        a.close()
    a.save(home(BATTLE) / "10-walls.svg")

    rows_y = [446, 466, 490, 518, 552, 592]
    tiles = []
    for j, (y0, y1) in enumerate(zip(rows_y, rows_y[1:])):
        k0, k1 = scale_at(y0), scale_at(y1)
        for i in range(-5, 5):
            tiles.append((i, j, [(800 + 96 * i * k0 + 1.5, y0 + 1), (800 + 96 * (i + 1) * k0 - 1.5, y0 + 1), (800 + 96 * (i + 1) * k1 - 1.5, y1 - 1), (800 + 96 * i * k1 + 1.5, y1 - 1)]))
    a = Art(0, 380, 1600, 278, 73)
    a.rect(0, GROUND, 1600, 254, a.lin((0, "#5E46A8"), (.4, "#3E2C80"), (1, "#1E1548")))
    for y in (416, 434, 456, 484, 518, 560, 612):
        a.rect(0, y, 1600, 1.4, "#9A7FE0", opacity=.16)
    light_on_floor(a, (100, 430, 110, 40, "#FFB08A", .5), (800, 430, 420, 50, "#F56AB0", .5), (800, 530, 640, 120, "#8A62FF", .35))
    k0, k1 = scale_at(442), scale_at(597)
    a.poly([(800 - 486 * k0, 442), (800 + 486 * k0, 442), (800 + 486 * k1, 597), (800 - 486 * k1, 597)], "#17103C")
    a.poly([(800 - 486 * k1, 597), (800 + 486 * k1, 597), (800 + 484 * k1, 604), (800 - 484 * k1, 604)], "#8A62D8")
    a.save(home(BATTLE) / "16-floor.svg")
    a = Art(0, 0, 1600, 658, 74)
    colours = ("#F56AB0", "#35D0C5", "#FFC547", "#7D5BE0", "#FF7A59")
    a.open(id="squares", data_frames=60)
    for f in range(5):
        a.open(data_frame=1 + 12 * f, **({"display": "none"} if f else {}))
        by = {}
        for i, j, p in tiles:
            ring = max(abs(i + .5), abs(j - 2) * 1.8)
            c = colours[int(ring + f) % 5] if (i + j + f) % 2 else mix(colours[int(ring + f) % 5], "#2A1E66", .62)
            by[c] = by.get(c, "") + "M" + "L".join(f"{x:.0f} {y}" for x, y in p) + "Z"
        for c, d in by.items():
            a.path(d, c, opacity=.88)
        a.close()
    a.close()
    a.path("".join("M" + "L".join(f"{x:.0f} {y}" for x, y in (p[0], p[1], (p[1][0] - 4, p[1][1] + 3), (p[0][0] + 4, p[0][1] + 3))) + "Z" for i, j, p in tiles), "#FFFFFF", opacity=.22)
    a.save(home(BATTLE) / "18-squares.svg")

    a = Art(0, 0, 1600, 420, 75)                                       # a ball of mirrors and its light
    for x, c, w in ((420, "#F56AB0", 150), (640, "#9DF3E6", 120), (960, "#FFE08A", 120), (1180, "#B79BFF", 150)):
        a.path(f"M800 92L{x - w / 2} 420H{x + w / 2}Z", a.lin((0, c, .3), (1, c, 0)), pointer_events="none")
    a.stroke("M800 0V50", INK, 3)
    a.glow(800, 88, 110, None, "#FFFFFF", .5)
    a.circ(800, 88, 40, a.lin((0, "#D9C6FF"), (1, "#6A4CB0")))
    for j in range(-3, 4):
        half = math.sqrt(max(0, 40 ** 2 - (j * 11) ** 2))
        for i in range(-3, 4):
            if abs(i) * 11 + 4 < half:
                a.rect(round(800 + i * half / 3.6 - 4), 84 + j * 11, 8, 8, a.r.choice(["#FFFFFF", "#9DF3E6", "#FFB0D6", "#B79BFF", "#FFE08A", "#8A62D8"]), r=1.5)
    a.save(home(BATTLE) / "60-ball.svg")
    for n_, c in (("pink", "#F56AB0"), ("teal", "#35B5B0")):
        pouf(home(BATTLE) / f"50-pouf-{n_}.svg", c, GOLD)
    settee(home(BATTLE) / "50-settee.svg", "#7D5BE0")
    rows = [("settee1", "50-settee.svg", 290, 446, 2, {"cursor": "hand"}), ("settee2", "50-settee.svg", 1310, 446, 2, {"cursor": "hand"}),
            ("pouf1", "50-pouf-pink.svg", 150, 516, 2, {"cursor": "hand"}), ("pouf2", "50-pouf-teal.svg", 1450, 516, 2, {"cursor": "hand"}),
            ("pouf3", "50-pouf-teal.svg", 110, 574, 2, {"cursor": "hand"}), ("pouf4", "50-pouf-pink.svg", 1490, 574, 2, {"cursor": "hand"})]
    write(BATTLE, {
        "assets": backs(("10-walls.svg", "16-floor.svg")) + [{"name": "squares", "file": "18-squares.svg", "layer": 18, "coords": "screen", "x": 0, "y": 0, "stopFrame": 0}]
        + things(rows) + [{**e, "x": -210} for e in backs(("60-ball.svg",))],  # clear of the buttons
        "walk": {"outline": [[40, 428], [1576, 428], [1590, 588], [20, 588]], "holes": [box_hole(290, 442, 170, 12, 6), box_hole(1310, 442, 170, 12, 6)]},
        "enter": {"box": [180, 474, 80, 30], "room": place(180, 474), "angle": 0},
        "seats": [seat(x + d, 446, "front", name, d // 2) for name, x in (("settee1", 290), ("settee2", 1310)) for d in (-34, 34)]
        + [seat(x, y, look, name) for name, x, y, look in (("pouf1", 150, 516, "right"), ("pouf2", 1450, 516, "left"), ("pouf3", 110, 574, "right"), ("pouf4", 1490, 574, "left"))],
        "dance": {"x": 800, "y": 530, "room": place(800, 530), "width": 800},
        "doors": [door("street", "districts/beat_street/exterior", (44, 176, 156, 408), (100, 434))],
        "modules": [{"key": "battlestation"}],
        "ambience": "cafe", "music": "dance", "sounds": ["bass", "people"]})

    def small(b):
        b.rect(0, 0, 90, 50, "#2A1E66", r=7)
        for j in range(2):
            for i in range(5):
                b.path(f"M{9 + 15 * i - 3 * j} {30 + 9 * j}h13l{-3 + i * 1.5} 8h-13Z", colours[(i + 2 * j) % 5])
        b.path("M41 29l-7 -10l6 -7l-8 -6l3 -3l11 7l9 -6l3 3l-8 9l2 8l6 6l-4 3l-8 -7Z", "#FFF4DF")
        b.circ(47, 5.5, 4, "#FFF4DF")
    icon(BATTLE, small)


# --- the midnight buffet ---

def pumpkin(a, x, y, s=1.0, face=0):
    a.glow(x, y - 14 * s, 46 * s, None, "#FFB04A", .6)
    for dx, w in ((-15, 12), (15, 12), (0, 16)):
        a.ell(x + dx * s, y - 15 * s, w * s, 15 * s, a.lin((0, "#FFB05A"), (1, "#D9643A")))
    a.stroke(f"M{x} {y - 29 * s}q-1 -7 6 -9", "#3F7A4E", 4 * s)
    for t in (-1, 1):
        if face:
            a.stroke(f"M{x + t * 9 * s - 4 * s} {y - 18 * s}q{4 * s} {4 * s} {8 * s} 0", "#FFF0A8", 2.6 * s)
        else:
            a.path(f"M{x + t * 9 * s - 4 * s} {y - 15 * s}l{4 * s} {-8 * s}l{4 * s} {8 * s}Z", "#FFF0A8")
    a.ell(x, y - 7 * s, (4 if face else 9) * s, (5 if face else 3) * s, "#FFF0A8")


def counter(file, kind):
    """300 x 90: what is for sale stands on it."""
    a = Art(-160, -150, 320, 165, 7)
    a.ell(0, 4, 152, 11, INK, opacity=.35, pointer_events="none")
    c = {"left": "#5A3A8E", "center": "#8A3F62", "right": "#2F6A6E"}[kind]
    a.rect(-144, -78, 288, 82, a.lin((0, lit(c, .12)), (1, shade(c, .45))), r=8)
    for k in range(9):                                                # a cloth with scallops
        a.path(f"M{-148 + 33 * k} -80h32v14a16 16 0 0 1 -32 0Z", ("#FFE8CB", lit(c, .45))[k % 2])
    a.rect(-150, -90, 300, 13, lit("#A8583F", .3), r=6)
    a.rect(-146, -89, 292, 4, "#FFDDB0", r=2)
    pumpkin(a, 0, -8, .9, kind == "center")
    if kind == "left":                                                # pies, two of them smile
        for i, x in enumerate((-104, -34, 36, 106)):
            a.ell(x, -92, 30, 6, "#FFF4DF")
            a.path(f"M{x - 25} -94l4 -12h42l4 12Z", "#C98A4E")
            a.path(f"M{x - 24} -105q6 -20 24 -20t24 20Z", "#F0B868")
            if i % 2:
                a.stroke(f"M{x - 9} -113v-3M{x + 9} -113v-3M{x - 6} -109q6 5 12 0", "#8A4332", 2.6)
            else:
                a.path("".join(f"M{x + dx} -108l5 -9l5 9Z" for dx in (-16, -5, 6)), "#8A2F62")
            for dx in (-6, 4):
                a.stroke(f"M{x + dx} -128q-4 -6 0 -10t0 -9", "#FFF4DF", 2.2, opacity=.45)
    elif kind == "center":                                            # the cake looks back
        a.ell(0, -92, 62, 8, "#FFF4DF")
        for y, w, h, col in ((-94, 104, 30, "#F7A8B8"), (-122, 70, 26, "#FFE0C4")):
            a.rect(-w / 2, y - h + 2, w, h, a.lin((0, lit(col, .2)), (1, shade(col, .2))), r=6)
            a.path(f"M{-w / 2} {y - h + 6}q0 -5 5 -5h{w - 10}q5 0 5 5v7" + f"q{-w / 12:.1f} 9 {-w / 6:.1f} 0" * 6 + "Z", "#FFFAF2")
        for t in (-1, 1):
            a.circ(t * 14, -106, 10, "#FFFFFF")
            a.circ(t * 14 + 3, -105, 5, INK)
            a.circ(t * 14 + 4.5, -107, 1.6, "#FFFFFF")
        a.circ(0, -148, 6, ROSE)
        for x in (-112, 112):
            a.path(f"M{x - 16} -92v-20q0 -6 16 -6t16 6v20Z", "#9DF3E6", opacity=.55)
            for dx, dy, q in ((-7, -98, GOLD), (4, -99, CORAL), (-2, -107, "#A98BF0"), (8, -108, LEAF)):
                a.circ(x + dx, dy, 4.6, q)
            a.rect(x - 12, -124, 24, 8, "#B5694F", r=3)
    else:                                                             # jars whose contents have settled in
        for i, x in enumerate((-112, -66, -18, 32, 80, 120)):
            h, col = (44, 34, 52, 38, 46, 30)[i], (LEAF, "#A98BF0", GEM, CORAL, GOLD, ROSE)[i]
            a.glow(x, -92 - h / 2, 34, None, col, .5)
            a.rect(x - 18, -92 - h, 36, h, "#EFFFFB", r=8, opacity=.4)
            a.rect(x - 15, -92 - h * .7, 30, h * .7 - 3, col, r=6, opacity=.85)
            a.rect(x - 14, -98 - h, 28, 9, "#7A3A4C", r=3)
            if i % 2 == 0:
                a.circ(x - 5, -92 - h * .42, 4, "#FFFFFF")
                a.circ(x + 6, -92 - h * .42, 4, "#FFFFFF")
                a.circ(x - 4, -92 - h * .42, 1.9, INK)
                a.circ(x + 7, -92 - h * .42, 1.9, INK)
            else:
                a.rect(x - 9, -92 - h * .45, 18, 8, "#FFF4DF", r=2)
    a.save(file)


def demon(file):
    """The host: (0, 0) at his top left, 220 x 330."""
    a = Art(0, 0, 220, 330, 3)
    c, d = "#E2525E", "#A8304E"
    a.ell(110, 322, 84, 9, INK, opacity=.35, pointer_events="none")
    a.stroke("M172 282Q214 286 204 236", d, 9)
    a.path("M204 240l-14 -8l17 -22l12 25Z", d)
    for x in (76, 124):
        a.path(f"M{x - 14} 322q-4 -18 6 -34h22q10 16 6 34Z", d)
        a.path(f"M{x - 18} 325q0 -14 18 -14t20 14Z", "#5A1F3E")
    a.path("M24 200Q18 96 110 84Q202 96 196 200Q196 304 110 306Q24 304 24 200Z", a.lin((0, lit(c, .25)), (.5, c), (1, d)))
    for t in (-1, 1):
        a.path(f"M{110 + t * 44} 74Q{110 + t * 74} 50 {110 + t * 58} 4Q{110 + t * 34} 20 {110 + t * 22} 60Z", a.lin((0, "#FFF4DF"), (1, "#F0B868")))
        a.path(f"M{110 + t * 74} 112Q{110 + t * 104} 82 {110 + t * 104} 118Q{110 + t * 92} 138 {110 + t * 76} 136Z", d)
    a.path("M36 116Q36 44 110 40Q184 44 184 116Q184 172 110 174Q36 172 36 116Z", a.lin((0, lit(c, .35)), (.7, c), (1, shade(c, .12))))
    a.path("M84 46Q92 16 110 32Q130 12 136 46Z", "#5A1F3E")
    for t in (-1, 1):
        a.ell(110 + t * 26, 102, 15, 18, "#FFFFFF")
        a.circ(110 + t * 26 - 2, 106, 8, INK)
        a.circ(110 + t * 26 + 1, 102, 2.8, "#FFFFFF")
        a.stroke(f"M{110 + t * 14} 76Q{110 + t * 28} 66 {110 + t * 42} 78", "#5A1F3E", 6)
        a.ell(110 + t * 52, 132, 12, 7, "#FF9AA0", opacity=.7)
    a.path("M78 134Q110 168 142 134Q110 146 78 134Z", "#5A1F3E")
    a.path("M90 140l5 9l6 -6ZM130 140l-5 9l-6 -6Z", "#FFFFFF")
    a.path("M98 124q12 -10 24 0q-12 8 -24 0Z", d)
    # His apron says enough: a heart and yesterday's soup.
    a.path("M58 186Q110 206 162 186L176 286Q110 306 44 286Z", "#FFF4DF")
    a.path("M110 188Q140 196 162 186L176 286Q146 298 110 299Z", "#E3C6C8", opacity=.5)
    a.stroke("M58 188Q40 196 27 192M162 188Q180 196 193 192", "#FFF4DF", 5)
    a.path("M110 256C84 238 86 218 98 218Q107 218 110 228Q113 218 122 218C134 218 136 238 110 256Z", ROSE)
    a.ell(76, 262, 8, 5, LEAF, opacity=.8)
    a.circ(88, 272, 3, LEAF, opacity=.8)
    for t in (-1, 1):
        a.path(f"M{110 + t * 84} 190Q{110 + t * 116} 214 {110 + t * 92} 246L{110 + t * 78} 238Q{110 + t * 92} 214 {110 + t * 74} 202Z", c)
        a.circ(110 + t * 85, 244, 13, lit(c, .15))
    a.stroke("M200 250L214 176", "#B5694F", 6)                         # a spoon
    a.ell(215, 166, 9, 13, "#D98A62")
    a.save(file)


def buffet():
    a = Art(0, 0, 1600, 440, 81)
    walls(a, "#5E3F9A", "#3A2468", "#7A4E8E")

    def hill(x, seed):
        def draw(b):
            b.circ(x + 96, 150, 22, "#FFF3D2")
            b.path(f"M{x - 10} 290Q{x + 60} 226 {x + 170} 264V300H{x - 10}Z", "#3A2468")
            b.path(f"M{x + 44} 254l4 -34l-8 -6l20 -22l16 24l-6 4l4 32Z" if seed else f"M{x + 96} 256l-4 -40l-8 -2l18 -26l18 28l-8 2l4 38Z", "#2A1748")
            b.rect(x + (54 if seed else 98), 226, 7, 10, "#FFD27A", r=2)
            b.stroke(f"M{x + 28} 262q-2 -26 4 -40l-12 -12M{x + 32} 232l12 -14", "#2A1748", 5)
            b.path(f"M{x + 40} 132q6 -8 12 0q6 -8 12 0q-6 0 -12 8q-6 -8 -12 -8Z", "#2A1748")
        return draw
    night_window(a, 226, 98, 148, 188, "#7A4E8E", hill(226, 0))
    night_window(a, 626, 98, 148, 188, "#7A4E8E", hill(626, 1))
    way_out(a, 44, "GLOAMING HILL", "#7A4E8E", "#4E8A5E", ("#2B1E5C", "#6A4A9A", "#E8A0B0"))
    # Shelves: bottles that glow, a skull-shaped teapot? No: a teapot that yawns.
    a.rect(418, 92, 166, 200, shade("#7A4E8E", .5), r=8)
    for j, y in enumerate((146, 204, 262)):
        for k in range(5):
            x, col = 440 + 30 * k, (LEAF, "#A98BF0", GEM, CORAL, GOLD)[(k + 2 * j) % 5]
            if (k + j) % 4 == 3:
                pumpkin(a, x, y, .62, 1)
                continue
            a.glow(x, y - 14, 20, None, col, .5)
            a.path(f"M{x - 4} {y - 34}h8v10q8 4 8 12v8q0 4 -4 4h-16q-4 0 -4 -4v-8q0 -8 8 -12Z", col, opacity=.9)
            a.rect(x - 5, y - 38, 10, 5, "#B5694F", r=2)
            a.rect(x - 8, y - 14, 4, 8, "#FFFFFF", r=2, opacity=.5)
        a.rect(424, y, 154, 6, lit("#7A4E8E", .35), r=2)
    # The host's kitchen: a hearth with a kettle that hums.
    a.path("M874 408V196Q874 150 940 150H1380Q1446 150 1446 196V408Z", a.lin((0, "#4A2F6E"), (1, "#8A5C8E")))
    for y in range(176, 400, 22):
        for x in range(884, 1410, 46):
            if a.r.random() < .34:
                a.rect(x + 23 * (y // 22 % 2), y, 36, 14, "#B98AB0", r=4, opacity=.28)
    a.rect(858, 140, 604, 18, lit("#A8583F", .25), r=7)
    a.path(arch(1282, 214, 138, 194), "#D9A8B8")
    a.path(arch(1292, 224, 118, 184), "#1E0F30")
    a.glow(1351, 386, 110, 80, "#8CF08A", .6)
    a.stroke("M1351 224V300", INK, 4)
    a.path("M1306 308h90q8 62 -45 66q-53 -4 -45 -66Z", "#2C1D4E")
    a.rect(1300, 300, 102, 11, "#5E469A", r=5)
    a.ell(1351, 302, 44, 5, "#8CF08A")
    for x, y, q in ((1330, 292, 6), (1350, 284, 8), (1372, 292, 5), (1358, 266, 4)):
        a.circ(x, y, q, "#B9FFB0", opacity=.85)
    for x, y, q in ((1330, 396, 9), (1350, 400, 11), (1372, 396, 8)):
        a.circ(x, y, q, "#FF9A3D")
    for k, x in enumerate(range(892, 1040, 36)):                       # pans, ladles
        a.stroke(f"M{x} 158v22", INK, 2)
        a.circ(x, 196, 15, ("#D98A4B", "#93A3BD", "#D98A4B", "#C5606A", "#93A3BD")[k % 5])
        a.circ(x, 196, 10, shade("#D98A4B", .3) if k % 2 == 0 else "#6A7A9A")
    a.rect(884, 300, 148, 10, lit("#A8583F", .3), r=3)
    for k, x in enumerate((900, 930, 962, 996)):
        a.path(f"M{x - 11} 300q-4 -26 11 -28q15 2 11 28Z", (CORAL, "#FFF4DF", GEM, GOLD)[k])
        a.circ(x, 270, 3, GOLD_L)
    a.save(home(BUFFET) / "10-walls.svg")

    a = Art(0, 380, 1600, 278, 83)
    marble(a, "#7A5A9E", "#34205E")
    light_on_floor(a, (1351, 430, 170, 60, "#8CF08A", .45), (1160, 440, 220, 60, "#FFB04A", .5), (300, 440, 160, 50, "#FFB08A", .4), (700, 440, 160, 50, "#FFB08A", .4),
                   (400, 600, 220, 50, "#FFB04A", .5), (800, 600, 220, 50, "#FFB04A", .5), (1200, 600, 220, 50, "#FFB04A", .5))
    a.save(home(BUFFET) / "16-floor.svg")
    lamps(BUFFET, (200, 600, 830), ("#A98BF0", LEAF, "#FF9A57"), 92)
    for kind in ("left", "center", "right"):
        counter(home(BUFFET) / f"50-counter-{kind}.svg", kind)
    demon(home(BUFFET) / "30-demon.svg")
    a = Art(-50, -100, 100, 110, 5)                                    # a flame that he keeps like a pet
    a.open(id="flames", data_frames=8)
    for k in range(4):
        a.open(data_frame=1 + 2 * k, **({"display": "none"} if k else {}))
        s = (0, 6, 0, -6)[k]
        a.glow(0, -36, 50, None, "#8CF08A", .5)
        for w, h, col in ((32, 84, LEAF), (23, 62, "#8FE3A6"), (13, 38, "#F0FFC0")):
            h -= 4 * (k % 2)
            a.path(f"M{-w} -16Q{-w - 2} {-h * .5:.0f} {-w * .3 + s:.0f} {-h * .66:.0f}Q{s - 2} {-h * .8:.0f} {s * 1.6:.0f} {-h}Q{w * .6 + s:.0f} {-h * .66:.0f} {w} -18Q{w * .8:.0f} 0 0 0T{-w} -16Z", col)
        for t in (-1, 1):
            a.circ(t * 8, -24, 3, INK)
        a.stroke("M-4 -15q4 4 8 0", INK, 2.2)
        a.close()
    a.close()
    a.save(home(BUFFET) / "31-fire.svg")
    for look, t in (("right", 1), ("left", -1)):
        chair(home(BUFFET) / f"50-chair-{look}.svg", "#A98BF0", t)
    table(home(BUFFET) / "50-table.svg", "#D9C6FF", ("candle", "cups"))
    settee(home(BUFFET) / "50-settee.svg", "#5E8A5E")
    floor = 598.7                                                      # a depth of exactly 100
    rows = [("settee", "50-settee.svg", 800, 440, 2, {"cursor": "hand"})]
    seats = [seat(800 + d, 440, "front", "settee", d // 2) for d in (-34, 34)]
    for i, (x, y) in enumerate(((184, 522), (600, 494)), 1):
        rows.append((f"table{i}", "50-table.svg", x, y, -2, {}))
        beside(rows, seats, f"chair{i}", "50-chair-{}.svg", x, y)
    shops = [(f"shop{kind}", f"50-counter-{kind}.svg", x, 599, 0, {"cursor": "hand"}) for kind, x in (("left", 400), ("center", 800), ("right", 1200))]
    counters = [{**thing, "scale": 1, "roomDepth": 99} for thing in things(shops)]
    def offers(name, *ids):
        """What a counter sells to either."""
        rows = "".join(f'<Item id="{number}"/>' for number in ids)
        return f"<{name}><Male>{rows}</Male><Female>{rows}</Female></{name}>"

    write(BUFFET, {
        "assets": backs(("10-walls.svg", "16-floor.svg"))
        + [{"name": "demon", "file": "30-demon.svg", "layer": 30, "coords": "screen", "x": 1050, "y": 130, "cursor": "hand"},
           {"name": "fire", "file": "31-fire.svg", "layer": 31, "coords": "screen", "x": 1010, "y": 454, "visible": "false"}]
        + things(rows) + counters + backs(("60-lamps.svg",)),
        "walk": {"outline": [[40, 428], [940, 428], [980, 474], [1420, 474], [1440, 428], [1576, 428], [1596, floor], [10, floor]],
                 "holes": [box_hole(800, 438, 170), box_hole(184, 522, 96), box_hole(600, 494, 96)]},
        "enter": {"box": [96, 458, 70, 24], "room": place(96, 458), "angle": 0},
        "seats": seats,
        "taps": [{"name": "demon", "target": "demon", "walkTo": [1160, 486]}] + [{"name": name, "target": name, "walkTo": [x, floor]} for name, _, x, *_ in shops],
        "doors": [door("hill", "districts/nevermore/exterior", (44, 176, 156, 408), (100, 434))],
        "modules": [{"key": "midnightbuffet"}],
        "xml": [offers("shopleft", 3950, 3951, 3953), offers("shopcenter", 3952, 3954, 3955), offers("shopright", 3956, 3950, 3953),
                "<FoodCharms>" + "".join(f'<item id="{number}"/>' for number in CHARMS) + '<label key="buy_food_charms.buffet"/></FoodCharms>'],
        "ambience": "cafe", "sounds": ["cups", "a kettle that hums"]})

    def small(b):
        b.rect(0, 0, 90, 50, b.lin((0, "#2B1E5C"), (1, "#5E3F9A")), r=7)
        pumpkin(b, 45, 42, 1.1)
        b.path("M14 12a9 9 0 1 0 9 10a7 7 0 0 1 -9 -10Z", "#FFF3D2")
    icon(BUFFET, small)


# --- the sign that leads from theatre to theatre ---

def theatre_sign():
    w, h = SIGN
    l = Lib("theatre.svg", 460, "#35245F", CREAM)

    def draw(a):
        a.rect(0, 4, w, h - 4, "#7E1F48", r=20)
        a.rect(0, 0, w, h - 5, a.lin((0, "#FF8A6A"), (1, "#D9405A")), r=20)
        a.rect(14, 14, w - 28, h - 33, "#35183F", r=12)
        a.glow(w / 2, 52, 190, 60, "#FF9A6A", .4)
        spots = [(24 + 372 * k / 20, 7) for k in range(21)] + [(w - 7, 24 + 280 * k / 15) for k in range(16)] \
            + [(396 - 372 * k / 20, h - 12) for k in range(21)] + [(7, 304 - 280 * k / 15) for k in range(16)]

        def run(f):
            def lights(b):
                for i, (x, y) in enumerate(spots):
                    b.circ(round(x, 1), round(y, 1), 4 if (i + f) % 3 == 0 else 3, "#FFFBE6" if (i + f) % 3 == 0 else "#FFB45A")
            return lights
        clip(a, "bulbs", 18, [(1 + 6 * f, None, run(2 - f)) for f in range(3)])
        field(a, "text1", (24, 20, w - 48, 24), 16, "#FFD9B0", "Tonight, behind this curtain", 700, "middle")
        field(a, "text2", (24, 40, w - 48, 42), 30, "#FFE9B0", "Theatres", 900, "middle")
        for n_ in range(1, 6):
            def look(b, s):
                b.open(data_name="key")
                key(b, s, 360, 44, "#6C52AE", name=None)
                b.close()
                b.open(data_name="label")
                field(b, "buttonText", (16, 8 + 2 * (s == "down"), 328, 24), 15, CREAM, ("Music", "Animals", "Stories", "Jokes", "Dance")[n_ - 1], 900, "middle")
                b.close()
            clip(a, f"Button{n_}", 3, [(i + 1, s, lambda b, s=s: look(b, s)) for i, s in enumerate(("up", "over", "down"))],
                 data_button="true", transform=f"translate(30 {84 + 45 * (n_ - 1)})")

    l.symbol("Goto_Dif_Theater", (0, 0, w, h), draw)
    l.save()


def draw():
    for part in (foyer, theatre, salon, battle, buffet, theatre_sign):
        part()
