"""Badges of the profile, what appears above them, the town card, and achievements."""
from art.shared.symbols import *

METAL = {"bronze": ("#D98B58", "#F6C299", "#8E4A30", "#6E3524"), "silver": ("#C2CCE2", "#F4F7FD", "#7F8DB4", "#566394"), "gold": ("#FFC547", "#FFEFB0", "#C87F1A", "#8E5410")}
FIELD = {"games": ("#C9386A", "#8E2350"), "explore": ("#1F9A98", "#14576C"), "generic": ("#7D64B8", "#46317A")}


def around(count, r, turn=0.0):
    return [(round(r * math.sin(math.tau * (i + turn) / count), 1), round(-r * math.cos(math.tau * (i + turn) / count), 1)) for i in range(count)]


def wreath(a, r, c, size=13, gap=.32, y=0.0):
    """Two laurel branches, open above."""
    d = ""
    for s in (-1, 1):
        for i in range(7):
            t = math.pi / 2 + s * (math.pi - gap * 1.6 - i * .38)
            x, yy = r * math.cos(t), y - r * math.sin(t) * -1
            turn = math.atan2(yy - y, x) - s * (math.pi / 2 - .55)
            d += leaf(round(x, 1), round(yy, 1), size, turn, .3)
    a.path(d, c)


def plate(a, m, dark):
    """The calm place for the small picture, 30 below the middle."""
    a.circ(0, 31, 18, m[3])
    a.circ(0, 30, 18, m[1])
    a.circ(0, 30, 15.800, PLUM8)


def games(a, m, rank):
    pts = around(18, 50)
    a.path("".join(ellipse(x, y + 2, 9, 9) for x, y in pts), m[3])
    a.circ(0, 2, 50, m[3])
    a.path("".join(ellipse(x, y, 9, 9) for x, y in pts), m[0])
    a.circ(0, 0, 50, a.lin((0, m[1]), (.5, m[0]), (1, m[2])))
    if rank == 2:
        a.path("".join(ellipse(x, y, 2.400, 2.400) for x, y in around(18, 50)), "#FFFFFF", opacity=.85)
    a.circ(0, 0, 42, m[2])
    a.circ(0, 0, 40, a.lin((0, lit(FIELD["games"][0], .2)), (1, FIELD["games"][1])))
    if rank:
        wreath(a, 33, m[0], 11)
    # Two dice that have just fallen.
    for x, y, t, pips in ((-9.500, -15, -14, ((-4, -4), (4, 4), (0, 0))), (11, -19, 16, ((-4, -4), (4, 4), (-4, 4), (4, -4)))):
        a.open(transform=f"translate({x} {y}) rotate({t})")
        a.rect(-9.500, -8.500, 19, 19, m[3], r=4.500, opacity=.6)
        a.rect(-9.500, -9.500, 19, 19, "#FFF8EA", r=4.500)
        for px, py in pips:
            a.circ(px, py, 1.900, ROSE)
        a.close()
    if rank == 2:
        a.path(sparkle(-27, -30, 7), "#FFFFFF")
        a.path(sparkle(30, -2, 5), GOLD_L)


def explore(a, m, rank):
    def rose(r1, r2, turn, light, dark, dy=0):
        for i in range(4):
            t = math.tau * (i + turn) / 4
            p = lambda r, q: (round(r * math.sin(t + q), 1), round(-r * math.cos(t + q) + dy, 1))  # noqa: E731
            a.poly([(0, dy), p(r2, -math.pi / 4), p(r1, 0)], light)
            a.poly([(0, dy), p(r2, math.pi / 4), p(r1, 0)], dark)
    rose(59, 16, 0, m[3], m[3], 2)
    a.circ(0, 2, 43, m[3])
    rose(50, 15, .5, m[0], m[2])
    rose(59, 16, 0, m[1], m[0])
    a.circ(0, 0, 43, a.lin((0, m[1]), (.5, m[0]), (1, m[2])))
    a.circ(0, 0, 37, m[2])
    a.circ(0, 0, 35.500, a.lin((0, lit(FIELD["explore"][0], .15)), (1, FIELD["explore"][1])))
    if rank == 2:
        a.path("".join(ellipse(x, y, 2, 2) for x, y in around(24, 40)), "#FFFFFF", opacity=.8)
    # A lighthouse sends its light both ways.
    a.path("M0 -21L-33 -32Q-37 -22 -34 -13ZM0 -21L33 -32Q37 -22 34 -13Z", "#FFE7A8", opacity=.3 + .15 * rank)
    a.path("M-6 10L-3.800 -16H3.800L6 10Z", "#FFF4DF")
    a.path("M-5.400 2H5.400L5 -4H-5ZM-4.600 -9H4.600L4.200 -13H-4.200Z", ROSE)
    a.rect(-4, -24, 8, 8, GOLD_L, r=1.500)
    a.path("M-6 -23.500L0 -30L6 -23.500Z", ROSE_D)
    if rank:
        a.stroke("M-26 4Q-20 0 -14 4M14 4Q20 0 26 4", "#9DF3E6", 2, opacity=.8)
    if rank == 2:
        a.path(sparkle(17, -5, 4.500), "#FFFFFF")
        a.path(sparkle(-18, -4, 3.500), "#FFFFFF")


def generic(a, m, rank):
    c, d = FIELD["generic"]
    for s in (-1, 1):
        a.path(f"M{4 * s} 16L{30 * s} 58L{18 * s} 54L{11 * s} 60L{-8 * s} 26Z", d if s < 0 else mix(d, c, .35))
        if rank:
            a.stroke(f"M{2 * s} 24L{20 * s} 54", m[0], 3)
    # Pleats.
    out, inn = around(20, 48, .5), around(20, 41)
    pts = [p for pair in zip(inn, out) for p in pair]
    a.poly([(x, y - 5) for x, y in pts], m[3])
    a.poly([(x, y - 8) for x, y in pts], m[0])
    a.path("".join(f"M0 -8L{x} {y - 8:.1f}" for x, y in inn), stroke=m[2], stroke_width=2, opacity=.55)
    a.circ(0, -8, 34, m[2])
    a.circ(0, -8.500, 32.500, a.lin((0, lit(c, .25)), (1, d)))
    a.circ(0, -8.500, 28.500, "none", stroke=m[1], stroke_width=1.600, opacity=.8)
    if rank == 2:
        wreath(a, 24, m[0], 9, y=-9)
    a.path(icons.star(0, -13 if rank < 2 else -14, 15 if rank < 2 else 12), m[0])
    a.path(icons.star(0, -13.500 if rank < 2 else -14.500, 9 if rank < 2 else 7), m[1])
    if rank == 2:
        a.path(sparkle(31, -37, 8), "#FFFFFF")


def sparks(a, m, rank):
    for i in range(7 + rank * 2):
        t = math.pi * (.08 + .84 * i / (6 + rank * 2))
        x, y = -math.cos(t), -math.sin(t)
        a.open(data_name=f"spark{i}", transform=f"translate({x * KX[i % 3] * S[0]:.1f} {34 + y * KY[i % 3] * S[0]:.1f}) scale({S[1]:g})", opacity=S[2])
        a.path(sparkle(0, 0, 9 - i % 3 * 2), (m[0], m[1], "#FFFFFF")[i % 3])
        a.close()


KX, KY, S = (64, 50, 38), (66, 52, 34), [1, 1, 1]


def confetti(a, m, rank):
    r = a.r
    for i in range(9 + rank * 3):
        x, y, t = r.uniform(-66, 66), r.uniform(-42, 18), r.uniform(0, 180)
        a.open(data_name=f"paper{i}", transform=f"translate({x * (.35 + .65 * S[0]):.1f} {34 + (y - 34) * min(1, S[0] * 1.2) + S[3]:.1f}) rotate({t + S[3] * 6:.0f}) scale({S[1]:g})", opacity=S[2])
        a.rect(-4, -2.500, 8, 5, (m[0], ROSE, GEM, m[1], CORAL, "#A98BF0")[i % 6], r=1)
        a.close()


def bird(a, m, wing, x, y, o):
    a.open(data_name="bird", transform=f"translate({x} {y})", opacity=o)
    a.open(data_name="wing1", transform=f"scale(1 {wing:g})")
    a.path("M2 0Q-6 -22 -24 -24Q-16 -8 -6 2Z", m[1])
    a.close()
    a.path("M-18 4Q-8 -6 8 -4Q16 -8 20 -2L27 0L20 3Q10 12 -6 8L-22 12Z", "#FFF8EA")
    a.circ(16, -1.500, 1.400, INK)
    a.path("M20.500 -1.500L27 0L20.500 2.500Z", CORAL)
    a.open(data_name="wing2", transform=f"scale(1 {wing:g})")
    a.path("M6 0Q2 -24 -12 -30Q-12 -12 -4 3Z", m[0])
    a.close()
    a.close()


def effect(kind, m, rank):
    def at(*state):
        def draw(a):
            S[:] = state
            {"games": sparks, "generic": confetti}[kind](a, m, rank)
        return draw
    if kind == "explore":  # from the left, round, and off to the right
        flight = ((1, 1, -60, 24, .2), (3, -.5, -38, 6, 1), (5, 1, -14, -8, 1), (7, -.5, 10, -12, 1), (9, 1, 34, -14, 1), (12, -.3, 66, -28, .1))
        return [(f, None, lambda a, w=w, x=x, y=y, o=o: bird(a, m, w, x, y, o), "linear") for f, w, x, y, o in flight]
    if kind == "games":
        return [(1, None, at(.25, .3, 0), "ease"), (5, None, at(.8, 1, 1), "ease"), (12, None, at(1.02, .2, 0))]
    return [(1, None, at(.1, .3, 0, 0), "ease"), (5, None, at(1, 1, 1, 0), "linear"), (12, None, at(1, .8, 0, 26))]


for kind, draw in (("games", games), ("explore", explore), ("generic", generic)):
    for rank, (name, m) in enumerate(METAL.items()):
        a = Art(-60, -60, 120, 120, 4)
        a.open(id="badge")
        draw(a, m, rank)
        plate(a, m, FIELD[kind][1])
        a.close()
        a.save(f"content/i/badges/badge_{kind}_{name}.svg")
        a = Art(-75, -45, 150, 90, 4)
        a.open(id="effect", data_frames=12)
        seed = a.r.getstate()
        for i, (frame, label, part, *tween) in enumerate(effect(kind, m, rank)):
            a.r.setstate(seed)
            a.open(data_frame=frame, **({"data_tween": tween[0]} if tween else {}), **({"display": "none"} if i else {}))
            part(a)
            a.close()
        a.close()
        a.save(f"content/i/badges/fx_badge_{kind}_{name}.svg")

# What a badge is for
THINGS = {
    "games_dice": "W b(-24,-12,30,30,7)|C o(-16,-4,3.300) o(-2,-4,3.300) o(-9,3,3.300) o(-16,10,3.300) o(-2,10,3.300)|L b(6,-22,19,19,5)|V o(15.500,-12.500,3.300)",
    "games_cards": "L M-20 -12Q-21 -16 -17 -17L-3 -21Q1 -22 2 -18L10 12L-12 18Z|W b(-4,-17,27,38,4)|R h(9.500,2,9)",
    "games_lever": "R b(-18,-20,28,40,6)|W b(-14,-12,20,14,3)|G o(-9,-5,3) o(-1,-5,3)|T o(3,-5,1)|l4 M12 10H18V-14|G o(18,-18,6)|Y b(-12,8,16,5,2)",
    "places_signpost": "B b(-3,-22,6,46,2)|C M-22 -18H10L18 -11L10 -4H-22Z|T M22 0H-8L-16 7L-8 14H22Z",
    "places_lighthouse": "Y M0 -14L-26 -24V-4ZM0 -14L26 -24V-4Z|W M-9 22L-5.500 -8H5.500L9 22Z|R M-8 12H8L7.300 5H-7.300ZM-6.600 -1H6.600L6 -6H-6Z|G b(-6,-18,12,10,2)|R M-8.500 -17L0 -26L8.500 -17Z",
    "places_island": "Z e(0,16,26,7)|Y e(0,12,18,7)|B M-1 12Q-5 -4 3 -14L7 -12Q1 -2 4 12Z|F M5 -13Q-10 -26 -18 -10Q-6 -14 5 -13ZM5 -13Q8 -28 22 -20Q10 -18 5 -13ZM5 -13Q22 -14 22 0Q14 -10 5 -13ZM5 -13Q-6 -8 -8 2Q-2 -8 5 -13Z",
    "first_key": "C M-16 -24H-4L-7 2L-12 -3L-18 2Z|g6 M-8 6a9 9 0 1 0 18 0a9 9 0 1 0 -18 0|g6 M8 -1L20 -16M20 -16L25 -11M14 -9L19 -4",
    "contest_ballot": "W M-12 -24H12V2H-12Z|v3.400 M-6 -13L-1.500 -8L7 -18|V b(-22,-2,44,25,4)|K b(-14,-2,28,4,2)|G t(0,12,7)",
    "contest_cup": "g4.600 M-12 -17H-22Q-22 -2 -10 0M12 -17H22Q22 -2 10 0|G M-14 -23H14V-8Q14 7 0 7T-14 -8Z|Y b(-9,-19,5,17,2.500)|O b(-3.500,6,7,9,0)|V b(-13,14,26,9,3)",
    "contest_laurel": None,
}
for name, art in THINGS.items():
    a = Art(-30, -30, 60, 60, 4)
    if art:
        a.raw(ico(art))
    else:
        wreath(a, 19, LEAF, 13)
        a.path(icons.star(0, 0, 11), GOLD)
        a.path("M-7 17Q0 23 7 17L12 26L4 24L0 28L-4 24L-12 26Z", ROSE)
    a.save(f"content/i/badges/{name}/item.svg")


def card():
    """Everybody's first badge."""
    a = Art(-140, -85, 280, 170, 6)
    a.rect(-140, -82, 280, 167, INK, r=14, opacity=.35)
    a.rect(-140, -85, 280, 166, a.lin((0, "#FFF9EC"), (1, "#F7E6CB")), r=13)
    a.open(clip_path=a.clip("M-127 -85H127Q140 -85 140 -72V68Q140 81 127 81H-127Q-140 81 -140 68V-72Q-140 -85 -127 -85Z"))
    # The harbour as a watermark.
    a.open(opacity=.3)
    for y, o in ((52, .8), (62, .6), (72, .9)):
        a.stroke("M-140 " + str(y) + "".join("q12 -6 24 0t24 0" for _ in range(6)), "#D9A88C", 2, opacity=o)
    a.path("M96 50L101 4H111L116 50ZM99 0H113L106 -9Z", "#D9A88C")
    a.path("M20 46H58L52 56H26ZM38 44V12L56 42ZM35 44V18L22 42Z", "#D9A88C")
    a.path("M106 -3L60 -18V8Z", "#E8BE9C", opacity=.6)
    a.close()
    a.rect(-140, -85, 280, 40, a.lin((0, "#6A4FB0"), (1, PLUM7), across=True))
    a.rect(-140, -46, 280, 2.500, GOLD)
    a.close()
    a.open(transform="translate(-119 -65) scale(.8)")
    a.raw(ico("G o(0,0,13)|Y o(0,0,10.500)|V M3 -8A8.500 8.500 0 1 0 8 3A7 7 0 0 1 3 -8Z|W s(5,-3,3.500)"))
    a.close()
    a.text(-100, -60, "Town card of Zantalia", 14.500, CREAM, 900, "start", data_name="cardTitle", data_box="-102 -76 234 22")
    a.rect(-95, -27, 68, 86, PLUM5, r=8)
    a.rect(-92, -24, 62, 80, "#E6DAF2", r=6)
    a.path("M-79 56Q-79 34 -61 34T-43 56Z", "#C7B6EA")
    a.circ(-61, 18, 13, "#C7B6EA")
    a.text(-16, -3, "Maple Otter", 18, INK, 900, "start", data_name="characterName", data_box="-18 -22 150 26")
    a.rect(-16, 8, 140, 1.600, "#C9A98C", r=.800)
    for y, w in ((18, 92), (28, 70)):
        a.rect(-16, y, w, 4, "#D9C0A4", r=2)
    # The stamp of the harbour office, a little crooked.
    a.open(transform="translate(96 48) rotate(-12)", opacity=.8)
    a.circ(0, 0, 25, "none", stroke=ROSE, stroke_width=3)
    a.circ(0, 0, 20, "none", stroke=ROSE, stroke_width=1.400)
    a.stroke("M0 -11V11M-6 -6H6M-10 3Q-8 11 0 11T10 3", ROSE, 3)
    a.circ(0, -13, 2.600, "none", stroke=ROSE, stroke_width=2)
    a.close()
    a.save("content/i/badges/licence/item.svg")


card()
