"""What jobs show everywhere, and what the café gets: signs, the clock, Zaru, steam, cups, a magazine, the gramophone."""
from art.rooms.jobs import *
from art.shared.symbols import hit

BRASS, BRASS_L, BRASS_D = "#D99A45", "#FFDD95", "#8F5430"
CAFE = "world/cafe/"


def prompt(a):
    """A small lit sign on two chains. First child: this group; its second one is the field."""
    a.open(data_name="sign")
    a.open(data_name="board")
    a.glow(65, 36, 84, 46, GLOW, .42)
    for x in (24, 106):
        for y in (1, 5.5, 10):
            a.ell(x, y + 1, 1.7, 2.8, "none", stroke=GOLD, stroke_width=1.4)
    a.rect(1, 14, 128, 50, shade(GOLD_D, .35), r=11)
    a.rect(1, 12, 128, 49, GOLD, r=11)
    a.rect(3.5, 14.5, 123, 44, a.lin((0, "#46317A"), (1, "#271A4A")), r=9)
    for x in range(14, 120, 17):
        a.circ(x, 14, 5.5, GLOW, opacity=.3)
        a.circ(x, 13.5, 2.5, "#FFF8DC")
    a.close()
    field(a, "text", (7, 19, 116, 38), 14.5, CREAM, "", 900, "middle")
    a.close()


def clock(a):
    """The gold of the program turns round (65, 70) and is 38 large: it leaves the strokes free."""
    a.circ(65, 73, 57, INK, opacity=.35)
    a.rect(59, 10, 12, 9, GOLD_D, r=3)
    a.rect(55, 10, 20, 5, GOLD_L, r=2.5)
    a.circ(65, 71, 55, a.lin((0, GOLD_L), (.5, GOLD), (1, GOLD_D)))
    a.circ(65, 71, 49, "#271A4A")
    a.circ(65, 70, 47.5, a.lin((0, "#35245F"), (1, "#46317A")))
    for k in range(12):
        t = k * math.pi / 6
        s, c = math.sin(t), -math.cos(t)
        a.stroke(f"M{65 + 41.5 * s:.1f} {70 + 41.5 * c:.1f}L{65 + 44.5 * s:.1f} {70 + 44.5 * c:.1f}", CREAM if k % 3 else GOLD_L, 3.4 if k % 3 else 5)
    a.circ(65, 70, 38, "#1C1338", opacity=.55)
    a.circ(65, 70, 3.5, GOLD_L)


def cup(a, x, y, s=1.0, c=CREAM, coffee=True):
    """A full cup on its saucer, (x, y) under it."""
    a.open(transform=f"translate({n(float(x))} {n(float(y))}) scale({s})")
    a.ell(0, -2.5, 19, 4, shade(c, .25))
    a.ell(0, -3.8, 19, 3.6, c)
    a.stroke("M11 -17Q19 -17 17 -11T10 -7", shade(c, .12), 3.2)
    a.path("M-13 -21H13Q13 -5 4 -4H-4Q-13 -5 -13 -21Z", c)
    a.path("M13 -21Q13 -5 4 -4H1Q7 -7 7 -21Z", shade(c, .22))
    a.ell(0, -21, 13, 3.2, lit(c, .3))
    if coffee:
        a.ell(0, -20.7, 11, 2.3, "#6B3A2E")
        a.ell(-3, -21, 5, 1, "#C98A5E")
    a.close()


def coffee_cup(a):
    hit(a, 0, 0, 46, 44)
    a.glow(23, 24, 23, 20, GLOW, .3)
    cup(a, 23, 43, 1.08)
    for x, d in ((17, 3), (24, -3), (30, 3)):
        a.stroke(f"M{x} 16Q{x + d} 12 {x} 8T{x} {2 if x == 24 else 4}", "#FFF4DF", 2, opacity=.7)
    a.path("M18 33a4.500 4.500 0 1 0 7 4a3.600 3.600 0 0 1 -7 -4Z", CORAL)


def magazine(a):
    """A magazine that lies open on the low table, seen as the table is."""
    hit(a, 0, 0, 64, 46)
    a.path("M3 37L13 18Q22 14 33 19Q43 13 53 17L62 35Q47 32 34 38Q19 33 3 37Z", INK, opacity=.3)
    a.path("M2 34L12 15Q22 11 32 16L33 36Q18 30 2 34Z", "#FFFAF0")
    a.path("M32 16Q42 10 52 14L62 32Q47 29 33 36Z", "#F3DCE0")
    a.path("M32 16L33 36Q30 34 26 33L28 14.500Q30 15 32 16Z", "#D9B4C4", opacity=.6)
    a.path("M14.500 17Q20 15 26 16.500L25 25Q17 23 10.500 25Z", CORAL)
    a.path("M15 23.500l3.500 -4l2.500 2.500l2 -1.500l1.500 3.500Z", "#FFE08A")
    for y, x0, x1 in ((28, 9, 24), (31, 7.5, 19)):
        a.stroke(f"M{x0} {y}Q{(x0 + x1) / 2} {y - 1.5} {x1} {y}", "#B9A2C8", 1.4)
    a.circ(46, 21, 6.2, GEM_D)
    a.stroke("M44 19.500Q44.500 17.500 46.500 17.700T48 20.500Q46.500 21.500 46.300 23", "#FFFFFF", 1.7)  # a question: here is the survey
    a.circ(46.3, 25.3, 1, "#FFFFFF")
    for y in (29, 32):
        a.stroke(f"M38 {y + 1}Q46 {y - 2.5} 56 {y - 1.5}", "#B9A2C8", 1.4)


def game_cup(a):
    """Upside down: what is under it?"""
    a.ell(22.5, 56, 21, 4, INK, opacity=.3)
    a.path("M8 8Q8 3 14 3H31Q37 3 37 8L43 53Q43 57 22.500 57T2 53Z", a.lin((0, lit(CORAL, .35)), (1, CORAL)))
    a.path("M28 3H31Q37 3 37 8L43 53Q43 56 32 56.700Q32 30 28 3Z", shade(CORAL, .28))
    a.path("M2.800 47Q22.500 52 42.200 47L43 53Q43 57 22.500 57T2 53Z", GOLD)
    a.path("M32.500 49Q39 48.500 42.200 47L43 53Q43 56 32 56.700Z", GOLD_D)
    a.ell(22.5, 4.2, 11, 2.2, lit(CORAL, .7))
    a.path("M20 18a9.500 9.500 0 1 0 10 14a7.800 7.800 0 0 1 -10 -14Z", "#FFF4DF")
    a.stroke("M11 12L8 40", lit(CORAL, .8), 2.2, opacity=.6)


def bean(a):
    """It would rather not be found."""
    a.ell(15, 27.5, 9, 2, INK, opacity=.3)
    a.ell(15, 15, 10.5, 12.5, a.lin((0, "#A5623F"), (1, "#6B3528")), transform="rotate(14 15 15)")
    a.stroke("M18 3.500Q12 9 16 15T13 26.500", "#4A2220", 2)
    for x in (10.5, 20):
        a.ell(x, 12.5, 3.1, 3.5, "#FFFDF0")
        a.circ(x + 1, 12.3, 1.6, INK)
    a.stroke("M12.500 19.500Q15 21.500 18 19.300", "#FFE0C0", 1.6)
    a.stroke("M8 7.500L11.500 7M19 6.500L22.500 8", "#4A2220", 1.6)


def zaru():
    """A brass coffee machine. Look twice: two dials, a spout, a tray."""
    a = Art(-48, -88, 96, 88, 3)
    a.ell(0, -1, 46, 4, INK, opacity=.35, pointer_events="none")
    body = a.lin((0, BRASS_L), (.18, "#F0BC62"), (.62, BRASS), (1, BRASS_D), across=True)
    # Feet and drip tray: the lower lip.
    a.rect(-34, -6, 9, 6, BRASS_D, r=2)
    a.rect(25, -6, 9, 6, BRASS_D, r=2)
    # Cups that keep warm on its head.
    for x, c in ((-17, CREAM), (0, "#FFD0C0"), (17, "#9DDCD2")):
        a.path(f"M{x - 7} -78h14q0 -8 -4 -9h-6q-4 1 -4 9Z", c)
        a.path(f"M{x + 2} -78h5q0 -8 -4 -9h-2Z", shade(c, .25))
    a.rect(-29, -79, 58, 4, BRASS_L, r=2)
    a.path("M-38 -8V-54Q-38 -76 -20 -76H20Q38 -76 38 -54V-8Q38 -5 34 -5H-34Q-38 -5 -38 -8Z", body)
    a.path("M-33 -50Q-33 -71 -18 -71H-6", "none", stroke="#FFF1C8", stroke_width=2.6, stroke_linecap="round", opacity=.85)
    # Ears: a lever and a steam pipe.
    a.stroke("M38 -50Q45 -50 45 -42V-22", "#E6ECF4", 3)
    a.circ(45, -21, 2.4, "#B9C3D6")
    a.stroke("M-38 -50Q-45 -52 -44 -66", "#6B3A2E", 4)
    a.circ(-44, -68, 4, CORAL)
    a.circ(-45, -69.5, 1.4, "#FFD0C0")
    # Two dials, each under its hood.
    for x in (-16, 16):
        a.circ(x, -54, 11.5, BRASS_D)
        a.circ(x, -54.5, 9.8, "#FFF6E4")
        for k in range(9):
            q = math.pi * (.8 + 1.4 * k / 8)
            a.circ(round(x + 7.4 * math.cos(q), 1), round(-54 + 7.4 * math.sin(q), 1), .8, CORAL_D if k > 6 else "#8A6A80")
        a.stroke(f"M{x - 1.5} -52.500l7 -4", "#6B3548", 1.8)
        a.circ(x, -53.5, 2.4, "#6B3548")
        a.path(f"M{x - 12.5} -56Q{x - 10} -67 {x} -67T{x + 12.5} -56Q{x} -65 {x - 12.5} -56Z", BRASS)
    # Nameplate, spout, mouth.
    a.rect(-14, -41, 28, 10.5, "#35245F", r=3)
    a.text(0, -33, "Zaru", 8.5, GOLD_L, 900)
    a.path("M-24 -27Q0 -31 24 -27V-11H-24Z", "#4A2230")
    a.path("M-24 -27Q0 -31 24 -27V-20Q0 -25 -24 -20Z", DARK, opacity=.6)
    a.glow(0, -14, 24, 12, "#FF9A4A", .55)
    a.path("M-8 -30H8L5 -23H-5Z", "#E6ECF4")
    a.path("M3 -30H8L5 -23H2Z", "#9FAAC2")
    a.path("M-30 -12Q0 -6 30 -12L28 -6Q0 -1 -28 -6Z", "#E6ECF4")
    a.path("M-30 -12Q0 -6 30 -12L29.500 -10Q0 -4 -29.500 -10Z", "#FFFFFF")
    a.save(CAFE + "50-zaru.svg")


def steams():
    """Clouds that follow each other; where one jumps back down, it is clear. The second clip has no seam, and the others fit it."""
    count, total, step = 5, 36, 4

    def cloud(i, part):
        def at(t):
            t += i / count
            risen = t >= 1 or i == 0
            t %= 1
            u = max(0, min(1, (t - .12) / .76))
            shown = part == 2 or risen == (part == 1)
            o = .6 * min(1, u * 5) * (1 - u) ** .8 if shown else 0
            return 45 + 13 * math.sin(u * 5 + 1) * u, 75 - 64 * u, .35 + .8 * u, 0, o
        return at
    for part in (1, 2, 3):
        a = Art(0, 0, 90, 80)
        a.defs.append('<symbol id="cloud" overflow="visible"><path d="M-14 4Q-19 -3 -11 -7Q-9 -16 1 -13Q11 -15 12 -6Q19 -2 13 5Q0 9 -14 4Z" fill="#FFF6EA"/></symbol>')
        motion(a, "steam", total, step, [(f"cloud{i + 1}", '<use href="#cloud"/>', cloud(i, part)) for i in range(count)])
        a.save(CAFE + f"steam_00{part}.svg")


def gramophone():
    """It plays what the window sees. Notes rise and are gone."""
    a = Art(0, 0, 70, 70, 4)
    a.ell(31, 68, 25, 2, INK, opacity=.35, pointer_events="none")
    a.rect(10, 54, 42, 13, a.lin((0, "#B5694F"), (1, "#7A3F4A")), r=4)
    a.rect(7, 64, 48, 4, "#6B3548", r=2)
    a.circ(31, 60.5, 2.6, GOLD)
    a.ell(29, 53, 18, 4, INK)
    a.ell(29, 52.3, 17, 3.2, "#46317A")
    a.ell(29, 52.3, 5, 1.2, CORAL)
    a.stroke("M47 55Q51 43 42 38", GOLD_D, 4)
    a.path("M45 42Q34 40 26 29Q14 12 31 9Q52 6 55 22Q57 34 45 42Z", a.lin((0, GOLD_L), (.5, GOLD), (1, GOLD_D), across=True))
    a.ell(36, 19.5, 19.5, 12.5, shade(GOLD_D, .2), transform="rotate(-24 36 19.500)")
    a.ell(35.5, 19, 16.8, 10.2, "#7A3A4C", transform="rotate(-24 35.500 19)")
    a.ell(38, 21, 7, 4.6, "#3A1846", transform="rotate(-24 38 21)")
    a.stroke("M19 22Q22 12 34 9.500", "#FFF3CF", 1.8, opacity=.8)
    a.defs.append('<symbol id="note" overflow="visible"><ellipse rx="3.300" ry="2.500" transform="rotate(-18)" fill="#FFE9B8"/>'
                  '<path d="M2.900 -1V-9.500Q6.500 -8.500 6 -5" fill="none" stroke="#FFE9B8" stroke-width="1.700" stroke-linecap="round"/></symbol>')

    def note(late, x):
        def at(t):
            t = (t - late) % 1
            u = max(0, min(1, (t - .1) / .8))
            return x + 6 * math.sin(u * 9), 26 - 20 * u, .75 + .35 * u, 8 * math.sin(u * 9), min(1, u * 6) * (1 - u) ** .7
        return at
    motion(a, "notes", 90, 6, [(f"note{i + 1}", '<use href="#note"/>', note(i / 3, x)) for i, x in enumerate((14, 26, 8))])
    a.save(CAFE + "stereo.svg")


def draw():
    s = Sheet("signs.svg", 700, zoom=2)
    s.art("Prompt", (130, 64), prompt)
    s.art("JobClock", (130, 130), clock)
    s.art("kCoffee_Cup", (46, 44), coffee_cup)
    s.art("kMagazine", (64, 46), magazine)
    s.art("kCup", (45, 60), game_cup)
    s.art("kCoffeeBean", (30, 30), bean)
    s.save()
    zaru()
    steams()
    gramophone()
