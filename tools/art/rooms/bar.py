"""The belly of a wrecked ship: portholes with fish, a counter, a soda machine of organ pipes, and a guest with eight arms."""
from art.rooms.jobs import *

ROOM = "world/bar/"
WOOD, RIB, SEA = "#7A4658", "#4A2A50", "#2A8C9E"
BAR = (800, 466)
HOLES = ((268, 214, 62), (452, 206, 50), (1136, 206, 50), (1314, 214, 62))


def walls():
    a = Art(0, 0, W, 440, 101)
    r = a.r
    a.rect(0, 0, W, 410, a.lin((0, "#2E1C4C"), (.4, "#5E3860"), (1, "#8E5A62")))
    y, row = 40, 0
    while y < 404:  # planks bend with the hull
        d = ["", ""]
        x = -80 - 70 * (row % 3)
        while x < W:
            x1 = x + r.uniform(150, 280)
            if r.random() < .66:
                sag = lambda q: 26 * (1 - ((q - 800) / 800) ** 2) * (1 - y / 404)  # noqa: E731, B023
                d[r.random() < .5] += f"M{x + 1:.0f} {y + sag(x):.0f}Q{(x + x1) / 2:.0f} {y + sag((x + x1) / 2) + 1:.0f} {x1 - 1:.0f} {y + sag(x1):.0f}v27Q{(x + x1) / 2:.0f} {y + 28 + sag((x + x1) / 2):.0f} {x + 1:.0f} {y + 27 + sag(x):.0f}Z"
            x = x1
        a.path(d[0], "#FFC48A", opacity=.1)
        a.path(d[1], "#1C1338", opacity=.14)
        y += 30
        row += 1
    for x, y, rx, ry in ((800, 300, 420, 190), (112, 300, 120, 140)):
        a.glow(x, y, rx, ry, "#FF9F5A", .32)
    for x, y, q in HOLES:
        a.glow(x, y, q * 2.3, q * 1.9, "#5FD6E0", .4)
    # Ribs from the keel to the deck.
    for x in (186, 360, 546, 1054, 1240, 1420, 1590):
        lean = (x - 800) / 800
        b = 404
        a.path(f"M{x - 15} {b}Q{x + 22 * lean - 15:.0f} 210 {x - 46 * lean - 13:.0f} 40h28Q{x + 22 * lean + 16:.0f} 210 {x + 16} {b}Z", a.lin((0, "#32204A"), (1, "#6E4258")))
        a.path(f"M{x - 15} {b}Q{x + 22 * lean - 15:.0f} 210 {x - 46 * lean - 13:.0f} 40h8Q{x + 22 * lean - 7:.0f} 210 {x - 7} {b}Z", "#A86E6A", opacity=.5)
    a.rect(0, 0, W, 46, "#241640")
    a.rect(0, 38, W, 14, "#5E3860")
    a.rect(0, 38, W, 4, "#A86E6A")
    for x in range(60, W, 150):
        a.rect(x, 0, 34, 62, "#3E2650", r=4)
        a.rect(x, 56, 34, 6, "#6E4660", r=3)
    a.rect(0, 394, W, 14, "#2A1A44")
    # A hatch: the way up to the pier.

    def beyond(p):
        p.rect(70, 268, 84, 44, "#6A4A98")
        p.circ(132, 226, 9, "#FFF3CF")
        p.path("M84 272l11 -30v30ZM98 272v-24l9 24Z", "#FFF0DC")
    way_out(a, "#6E4258", "#3E7F8E", "W M-15 3Q-9 -9 -1 -3Q8 -10 16 -3Q7 -4 1 4Q-6 8 -15 3Z|G M-15 3l-5 1l4 2Z|X o(-10,2,1.200)", beyond=beyond)
    # Behind the counter: shelves between two ropes, a ship's wheel with lamps.
    a.rect(592, 180, 268, 176, "#3A2248", r=8)
    a.glow(726, 270, 190, 110, GLOW, .55)
    for j, y in enumerate((236, 294, 352)):
        x, k = 606, j
        while x < 838:
            k += 1
            c = ("#4EB5AC", "#E8B04B", "#C9536B", "#7D8CE0", "#8FCB6A")[(k * 3 + j) % 5]
            if k % 4 == 0:
                a.path(f"M{x} {y - 22}h20q0 14 -7 17v2h5v3h-16v-3h5v-2q-7 -3 -7 -17Z", "#CFF3F4", opacity=.7)
                x += 28
            elif k % 4 == 2:
                a.path(f"M{x} {y}v-16q0 -12 8 -14v-7h8v7q8 2 8 14v16Z", c)
                a.rect(x + 4, y - 20, 3.6, 16, "#FFFFFF", r=1.8, opacity=.45)
                a.rect(x + 7, y - 41, 10, 5, "#C98A5E", r=2)
                x += 30
            else:
                a.rect(x, y - 31, 14, 31, c, r=4)
                a.rect(x + 3.5, y - 42, 7, 13, c, r=2)
                a.rect(x + 2.5, y - 24, 3, 18, "#FFFFFF", r=1.5, opacity=.45)
                a.rect(x + 1, y - 20, 12, 9, "#FFF4DF", r=1)
                x += 20
        a.rect(598, y, 256, 7, "#C98A5E", r=3)
        a.rect(598, y + 5, 256, 3, "#5A3048", r=1.5)
    for x in (590, 862):
        a.stroke(f"M{x} 46V360", "#D9AE7A", 5)
        a.stroke("".join(f"M{x - 2} {y}l4 5" for y in range(50, 358, 10)), "#A8784E", 1.6)
    a.open(transform="translate(726 128)")
    for k in range(8):
        t = math.tau * k / 8
        a.stroke(f"M0 0L{54 * math.cos(t):.1f} {54 * math.sin(t):.1f}", "#C98A5E", 6)
        a.circ(round(56 * math.cos(t), 1), round(56 * math.sin(t), 1), 5, "#E8B08A")
    a.circ(0, 0, 37, "none", stroke="#A8624A", stroke_width=9)
    a.circ(0, 0, 37, "none", stroke="#F0C08A", stroke_width=2)
    a.circ(0, 0, 11, GOLD_D)
    a.circ(0, 0, 6, GOLD_L)
    a.close()
    a.rect(884, 354, 180, 54, "#3A2248", r=4)
    a.rect(878, 350, 192, 9, "#C98A5E", r=4)
    a.save(ROOM + "10-walls.svg")


FISH = {
    "stripes": ("#FF9A5E", "M-17 0Q-6 -12 7 -7Q12 -4 13 -1L21 -8Q19 0 21 8L13 1Q12 4 7 7Q-6 12 -17 0Z", "M-5 -9q4 9 0 18M3 -9q3 9 0 17"),
    "round": ("#FFD25A", "M-13 0Q-12 -13 2 -12Q12 -10 13 -2L20 -7Q18 0 20 7L13 2Q12 10 2 12Q-12 13 -13 0Z", "M0 -11q3 11 0 22"),
    "long": ("#F58FB0", "M-24 0Q-8 -7 10 -4L21 -9Q18 0 21 9L10 4Q-8 7 -24 0Z", "M-10 -4v8M-2 -5v10"),
}


def portholes():
    """The sea outside; fish pass, and one looks in. Drawn over the walls, 240 frames each."""
    a = Art(0, 0, W, 330, 103)
    for name, (c, body_, marks) in FISH.items():
        a.defs.append(f'<symbol id="{name}" overflow="visible"><path d="{body_}" fill="{c}"/><path d="{marks}" fill="none" stroke="#FFFAF0" stroke-width="2.600" stroke-linecap="round"/>'
                      f'<circle cx="-{9 if name != "long" else 15}" cy="-2" r="2.600" fill="#FFFFFF"/><circle cx="-{10 if name != "long" else 16}" cy="-2" r="1.300" fill="#1C1338"/></symbol>')
    for i, (x, y, q) in enumerate(HOLES):
        a.circ(x + 2, y + 5, q + 15, INK, opacity=.4)
        a.circ(x, y, q + 14, GOLD_D)
        a.circ(x, y - 1, q + 12, a.lin((0, GOLD_L), (1, "#B8742A")))
        a.circ(x, y, q + 3, "#7A4A3A")
        for k in range(8):
            t = math.tau * (k + .5) / 8
            a.circ(round(x + (q + 7.5) * math.cos(t), 1), round(y + (q + 7.5) * math.sin(t), 1), 2.6, "#8A5430")
        a.open(clip_path=a.clip(icons.circle(x, y, q)))
        a.rect(x - q, y - q, 2 * q, 2 * q, a.lin((0, "#6FE0DA"), (.45, "#2A8CA8"), (1, "#24407E")))
        a.path(f"M{x - q * .5:.0f} {y - q}L{x - q * .9:.0f} {y + q}h{q * .5:.0f}L{x - q * .2:.0f} {y - q}ZM{x + q * .2:.0f} {y - q}L{x + q * .1:.0f} {y + q}h{q * .3:.0f}L{x + q * .4:.0f} {y - q}Z", "#FFFFFF", opacity=.1)
        a.path(f"M{x - q} {y + q}V{y + q * .62:.0f}Q{x - q * .4:.0f} {y + q * .4:.0f} {x} {y + q * .66:.0f}T{x + q} {y + q * .6:.0f}V{y + q}Z", "#1E3468")
        for k in range(3):
            px = x - q * .55 + k * q * .5
            a.stroke(f"M{px:.0f} {y + q * .75:.0f}q-5 {-q * .12:.0f} 0 {-q * .25:.0f}t0 {-q * .25:.0f}", ("#3E9A7A", "#E86F8E", "#3E9A7A")[k], 4)

        def swim(late, depth, s, way, x=x, y=y, q=q):
            def at(t):
                t = (t + late) % 1
                u = max(0, min(1, (t - .05) / .6))  # gone for a while
                px = x + way * (q + 30) * (1 - 2 * u)
                return px, y + depth * q + 4 * math.sin(u * 9), s, 0, 1 if .02 < u < .98 else 0
            return at
        names = list(FISH)
        motion(a, f"fish{i + 1}", 240, 12, [("one", f'<use href="#{names[i % 3]}"/>', swim(.1 + i * .23, -.15, .8 + .1 * (i % 2), 1)),
                                           ("two", f'<use href="#{names[(i + 1) % 3]}" transform="scale(-1 1)"/>', swim(.6 + i * .23, .28, .55, -1))])
        a.close()
        a.path(f"M{x - q * .72:.0f} {y - q * .2:.0f}Q{x - q * .6:.0f} {y - q * .7:.0f} {x - q * .1:.0f} {y - q * .78:.0f}", "none", stroke="#FFFFFF", stroke_width=4, stroke_linecap="round", opacity=.6)
    a.save(ROOM + "12-portholes.svg")


def floor():
    a = Art(0, 380, W, 278, 105)
    r = a.r
    a.rect(0, GROUND, W, 254, a.lin((0, "#9A5E5E"), (.4, "#764660"), (1, "#3A2252")))
    near, far, rows = 1 / 758, 1 / 504, 8
    ys = [1 / (far + (near - far) * i / rows) - 100 for i in range(rows + 1)]
    d = ["", ""]
    for i in range(rows):
        for j in range(-16, 16):
            if r.random() < .42:
                k0, k1 = (ys[i] + 100) / 758, (ys[i + 1] + 100) / 758
                d[r.random() < .5] += f"M{800 + 76 * j * k0:.0f} {ys[i]:.0f}L{800 + 76 * (j + 1) * k0:.0f} {ys[i]:.0f}L{800 + 76 * (j + 1) * k1:.0f} {ys[i + 1]:.0f}L{800 + 76 * j * k1:.0f} {ys[i + 1]:.0f}Z"
    a.path(d[0], "#FFC48A", opacity=.1)
    a.path(d[1], "#1C1338", opacity=.13)
    a.stroke("".join(f"M{800 + 76 * j * 504 / 758:.0f} 404L{800 + 76 * j} 658" for j in range(-16, 17)), "#241338", 1.5, opacity=.4)
    light_on_floor(a, *((800, 458, 380, 70, "#FF9F5A", .5), (268, 446, 170, 46, "#5FD6E0", .3), (1314, 446, 170, 46, "#5FD6E0", .3), (112, 430, 100, 40, "#FFB08A", .45)))
    for x, y, rx in ((560, 600, 60), (1180, 556, 44)):  # it leaks, a little
        a.ell(x, y, rx, rx * .2, "#2A6C8E", opacity=.5)
        a.ell(x - rx * .2, y - 1, rx * .5, rx * .07, "#9DE8E0", opacity=.5)
    a.save(ROOM + "16-floor.svg")


def counter():
    """430 wide as seen: half a hull, with the figure of the ship still in front."""
    a = Art(-270, -150, 540, 170, 7)
    e = 248
    a.ell(0, 4, e, 12, INK, opacity=.35, pointer_events="none")
    a.path(f"M{-e} -92H{e}Q{e - 6} -30 {e - 26} 4H{26 - e}Q{6 - e} -30 {-e} -92Z", a.lin((0, "#B8705A"), (1, "#6E3A50")))
    for y, i in ((-72, 4), (-50, 9), (-28, 17)):
        a.stroke(f"M{i - e} {y}Q0 {y + 6} {e - i} {y}", "#4A2440", 2.4, opacity=.6)
        a.stroke(f"M{i - e} {y - 2.5}Q0 {y + 3.5} {e - i} {y - 2.5}", "#F0B08A", 1.2, opacity=.5)
    for x in (-190, -118, 118, 190):  # rope and floats
        a.stroke(f"M{x - 34} -88Q{x} -50 {x + 34} -88", "#E0B47A", 4.4)
        a.circ(x, -66, 9, (CORAL, "#4EB5AC")[x > 0])
        a.rect(x - 9, -69, 18, 5, "#FFF4DF", r=2)
    a.path("M0 -84Q22 -76 18 -50Q14 -24 0 -6Q-14 -24 -18 -50Q-22 -76 0 -84Z", GOLD_D)  # a golden fish for a shield
    a.path("M0 -80Q18 -73 15 -50Q12 -28 0 -12Q-12 -28 -15 -50Q-18 -73 0 -80Z", GOLD)
    a.path("M-10 -47Q-3 -56 5 -51L10 -55Q9 -47 10 -39L5 -43Q-3 -38 -10 -47Z", "#8E4A2A")
    a.rect(-e - 12, -106, 2 * e + 24, 16, "#7A3F4A", r=7)
    a.rect(-e - 12, -107, 2 * e + 24, 11, "#E8A878", r=5.5)
    a.rect(-e - 6, -106, 2 * e + 12, 3.6, "#FFE0B8", r=1.8)
    x = -212  # a lantern at its left end, a bowl of limes
    a.glow(x, -128, 50, None, GLOW, .8)
    a.rect(x - 11, -136, 22, 26, "#FFE3A0", r=5)
    a.path(f"M{x} -130q7 9 0 17q-7 -8 0 -17Z", "#FF8A3D")
    a.rect(x - 14, -113, 28, 7, "#35245F", r=3)
    a.path(f"M{x - 13} -136Q{x} -150 {x + 13} -136Z", "#35245F")
    a.save(ROOM + "50-counter.svg")


def soda():
    """An organ that plays lemonade. 130 x 150 from its top left corner; 60 frames of bubbles and steam."""
    a = Art(0, 0, 130, 150, 5)
    brass = lambda: a.lin((0, "#FFDD95"), (.4, "#E8A84E"), (1, "#8F5430"), across=True)  # noqa: E731
    a.glow(65, 70, 70, 74, GLOW, .35)
    for i, (x, top) in enumerate(((14, 38), (30, 22), (46, 8), (70, 4), (86, 18), (102, 34))):
        a.rect(x, top, 13, 84 - top, brass(), r=5)
        a.ell(x + 6.5, top + 12, 3.6, 4.6, "#4A2230")
        a.rect(x - 1, top - 1, 15, 4, "#FFE9B0", r=2)
    a.path("M4 92Q4 78 18 78H112Q126 78 126 92V146H4Z", a.lin((0, "#C9536B"), (1, "#7A2A54")))
    a.path("M104 78H112Q126 78 126 92V146H108Z", "#5A1E48", opacity=.5)
    a.rect(0, 142, 130, 8, "#5A3048", r=3)
    for i, (x, c) in enumerate(((28, "#FF9A5E"), (65, "#5FD6CC"), (102, "#F58FB0"))):  # glass bellies with soda
        a.circ(x, 103, 16, "#8F5430")
        a.circ(x, 102, 14, "#EAF7F8")
        a.path(f"M{x - 13.6} 99Q{x} 103 {x + 13.6} 99A14 14 0 0 1 {x - 13.6} 99Z", c)
        a.stroke(f"M{x - 9} 96Q{x - 7} 91 {x - 2} 90", "#FFFFFF", 2.4)
    a.rect(50, 122, 30, 6, "#E6ECF4", r=3)
    a.path("M60 127h10v9h-10Z", "#B9C3D6")
    a.defs.append('<symbol id="bub" overflow="visible"><circle r="2.200" fill="#FFFFFF"/></symbol>')
    a.defs.append('<symbol id="puff" overflow="visible"><path d="M-8 2Q-11 -2 -6 -4Q-5 -9 1 -8Q7 -8 7 -3Q11 -1 7 3Q0 5 -8 2Z" fill="#FFF6EA"/></symbol>')

    def rise(x, late):
        def at(t):
            t = (t + late) % 1
            u = max(0, min(1, (t - .12) / .76))
            return x + 3 * math.sin(u * 7), 112 - 12 * u, .7, 0, min(1, u * 6) * min(1, (1 - u) * 6)
        return at

    def steam_(x, y, late):
        def at(t):
            t = (t + late) % 1
            u = max(0, min(1, (t - .12) / .7))
            return x + 4 * math.sin(u * 5), y + 8 - 14 * u, .5 + .5 * u, 0, .7 * min(1, u * 5) * (1 - u) ** .7
        return at
    motion(a, "soda", 60, 6, [(f"b{x}{k}", '<use href="#bub"/>', rise(x + 5 * k - 4, k / 2 + x / 90)) for x in (28, 65, 102) for k in range(2)]
           + [(f"s{k}", '<use href="#puff"/>', steam_(x, y, k / 3)) for k, (x, y) in enumerate(((36.5, 14), (76.5, 6), (108.5, 26)))])
    a.save(ROOM + "18-soda.svg")
    a = Art(0, 0, 130, 150)
    a.rect(0, 0, 130, 150, "#FFFFFF", opacity=.01)
    a.save(ROOM + "19-soda-hit.svg")


def guest():
    """It has been here longer than the bar. An arm comes in through a hole, with a drink: 160 frames."""
    a = Art(-70, -110, 150, 122, 3)
    a.path("M-34 6Q-40 -30 -22 -44L-12 -36L0 -50L10 -38L22 -46Q40 -26 34 6Z", "#1C1338")
    a.path("M-28 6Q-33 -26 -18 -36L-10 -29L0 -42L9 -31L19 -38Q33 -22 28 6Z", a.lin((0, "#2A8CA8"), (1, "#24407E")))
    a.defs.append('<symbol id="arm" overflow="visible"><path d="M-11 10Q-16 -24 -2 -44Q8 -60 26 -58Q38 -56 36 -46Q34 -40 28 -42Q26 -48 18 -46Q8 -40 8 -22Q8 -4 14 10Z" fill="#E86F8E"/>'
                  '<path d="M-11 10Q-16 -24 -2 -44Q2 -50 8 -54Q-2 -34 -2 -16Q-2 0 0 10Z" fill="#FF9AB0"/><g fill="#FFD0DC"><circle cx="4" cy="-28" r="3"/><circle cx="3" cy="-16" r="3.200"/><circle cx="5" cy="-4" r="3.400"/><circle cx="9" cy="-39" r="2.600"/></g>'
                  '<path d="M19 -72H43L38 -46H24Z" fill="#DFFCF4" opacity=".85"/><path d="M20.500 -64H41.500L38 -46H24Z" fill="#FFB04A"/><path d="M36 -68L46 -86" stroke="#FFF4DF" stroke-width="2.400" stroke-linecap="round"/><path d="M14 -74Q20 -88 32 -82L24 -71Z" fill="#E2395F"/><path d="M22 -80L29 -66" stroke="#FFF4DF" stroke-width="1.600"/></symbol>')
    a.open(id="guest", data_frames=160)
    for i, (f, y, t) in enumerate(((1, 0, -3), (40, -3, 4), (80, 0, -3), (96, -8, 8), (112, -8, 8), (128, 0, -3), (160, 0, -3))):
        a.open(data_frame=f, data_tween="ease", **({"display": "none"} if i else {}))
        a.open(data_name="arm", transform=f"translate(-4 {y}) rotate({t})")
        a.raw('<use href="#arm"/>')
        a.close()
        a.close()
    a.close()
    a.path("M-38 10Q-36 -2 -22 0Q-10 -8 4 -1Q20 -7 30 2Q38 2 38 10Z", "#4A2A50")
    a.path("M-38 10Q-36 -2 -22 0L-20 4Q-30 3 -34 10Z", "#8E5A62")
    a.save(ROOM + "50-guest.svg")


def barrel_table():
    a = Art(-60, -100, 120, 114, 6)
    shadow(a, 40, 10)
    a.path("M-30 0Q-42 -30 -32 -58H32Q42 -30 30 0Q0 9 -30 0Z", a.lin((0, "#C98A5E"), (.5, "#A8624A"), (1, "#6E3A4A"), across=True))
    for y, w in ((-46, 36), (-14, 35.5)):
        a.path(f"M{-w} {y}Q0 {y + 9} {w} {y}v6Q0 {y + 15} {-w} {y + 6}Z", "#5E4690")
        a.path(f"M{-w} {y}Q0 {y + 9} {w} {y}v1.6Q0 {y + 10.6} {-w} {y + 1.6}Z", "#A99AD0")
    a.path("M-46 -62V-58A46 11 0 0 0 46 -58V-62Z", "#6E3A4A")
    a.ell(0, -62, 46, 11, "#D99A6C")
    a.ell(-4, -63.5, 35, 7.4, "#F0C08A", opacity=.7)
    a.glow(0, -80, 46, None, GLOW, .8)
    a.path("M-7 -62V-72Q-7 -76 -3 -77V-84H3V-77Q7 -76 7 -72V-62Z", "#4EB5AC")  # a candle in a bottle
    a.rect(-2.5, -92, 5, 9, "#FFF0D8", r=1.5)
    a.path("M0 -104q5 7 0 11q-5 -4 0 -11Z", "#FFB04A")
    for x, c in ((-26, "#FF9A5E"), (26, "#F58FB0")):
        a.path(f"M{x - 6} -75H{x + 6}L{x + 4.500} -61H{x - 4.500}Z", "#DFFCF4", opacity=.85)
        a.path(f"M{x - 5.5} -71H{x + 5.5}L{x + 4.300} -61H{x - 4.300}Z", c)
    a.save(ROOM + "50-table.svg")


def keg(file, c):
    a = Art(-36, -62, 72, 74)
    shadow(a, 27, 7)
    a.path("M-20 1Q-27 -20 -21 -42H21Q27 -20 20 1Q0 6 -20 1Z", a.lin((0, "#C98A5E"), (.5, "#A8624A"), (1, "#6E3A4A"), across=True))
    for y in (-34, -9):
        a.path(f"M-23.500 {y}Q0 {y + 6} 23.500 {y}v4Q0 {y + 10} -23.500 {y + 4}Z", "#5E4690")
    a.path("M-24 -45V-41A24 6.500 0 0 0 24 -41V-45Z", shade(c, .35))
    a.ell(0, -45, 24, 6.5, c)
    a.ell(2, -46.5, 15, 3.4, lit(c, .5))
    a.save(file)


def drink(a, handle):
    """80 x 120, shown at half."""
    a.ell(40, 114, 27, 5, INK, opacity=.3)
    if handle:
        a.stroke("M60 50Q79 50 77 70T58 92", "#C98A5E", 8)
        a.path("M12 34H62L59 112H15Z", a.lin((0, "#D99A6C"), (.6, "#A8624A"), (1, "#6E3A4A"), across=True))
        for y in (48, 94):
            a.rect(12, y, 50, 7, "#B9C3D6", r=2)
        a.path("M8 36Q4 22 18 22Q24 12 38 17Q54 10 58 23Q70 24 66 36Q58 42 52 37V52Q48 57 44 52V38Q26 42 8 36Z", "#FFFAF0")
        return
    a.stroke("M48 26L60 2", "#FFF4DF", 5)
    a.path("M14 24H66L58 112H22Z", "#DFFCF4", opacity=.55)
    a.path("M16 38H64L58 112H22Z", a.lin((0, "#FF9A5E"), (.55, "#F2607E"), (1, "#A8407E")))
    a.ell(40, 38, 24, 4.5, "#FFC98A")
    for x, y, q in ((30, 60, 3), (48, 74, 3.6), (36, 88, 2.6), (44, 52, 2.2)):
        a.circ(x, y, q, "#FFFFFF", opacity=.7)
    a.rect(26, 40, 13, 12, "#FFFFFF", r=3, opacity=.5, transform="rotate(14 32 46)")
    a.stroke("M21 34L27 100", "#FFFFFF", 4, opacity=.65)
    a.path("M8 27A15 15 0 0 1 32 14L20 30Z", "#8FCB6A")
    a.path("M11 25A11 11 0 0 1 28 16L20 27Z", "#D8F0A0")


def lamps():
    """Ship's lanterns: they swing 2 degrees, though nothing moves any more."""
    a = Art(0, 0, W, 300, 9)
    a.defs.append("")
    p = Art(0, 0, 1, 1)
    p.defs, p.known = [], {}
    p.stroke("M0 0V62", "#1C1338", 2.4)
    p.path("M-13 66Q0 52 13 66Z", "#46317A")
    p.rect(-11, 66, 22, 27, "#FFE9A8", r=4)
    p.path("M0 71q7 9 0 18q-7 -9 0 -18Z", "#FF9A3D")
    p.path("M0 78q3 4 0 8q-3 -4 0 -8Z", "#FFFBE0")
    p.stroke("M-11 68V92M11 68V92", "#46317A", 2.6)
    p.rect(-15, 91, 30, 7, "#46317A", r=3)
    a.defs[0] = f'<symbol id="lantern" overflow="visible">{"".join(p.out)}</symbol>'
    spots = (360, 546, 1052, 1226, 1500)
    for x in spots:
        a.glow(x, 126, 125, 108, GLOW, .5)
    motion(a, "lanterns", 96, 12, [(f"l{i}", '<use href="#lantern"/>', lambda t, x=x, i=i: (x, 46, 1, 2.6 * math.sin(math.tau * t + i * .7), 1)) for i, x in enumerate(spots)])
    a.save(ROOM + "60-lamps.svg")


def front():
    a = Art(0, 0, W, 658, 12)
    for x0, turn in ((0, 1), (W, -1)):
        for k, (v, h, c) in enumerate(((14, 150, "#1F4A5C"), (40, 112, "#27606C"), (72, 84, "#1B3A54"), (100, 54, "#2A6A70"))):
            x = x0 + turn * v
            a.path(f"M{x - 9} 660Q{x - 24 * turn} {660 - h * .4:.0f} {x} {660 - h * .6:.0f}T{x + 6 * turn} {660 - h}Q{x + 30 * turn} {660 - h * .6:.0f} {x + 8} {660 - h * .4:.0f}T{x + 12} 660Z", c)
        x = x0 + turn * 128
        a.path(f"M{x - 22} 658Q{x - 20} 626 {x} 624T{x + 22} 658Z", "#A8506A")  # a shell
        a.stroke(f"M{x} 628V656M{x - 4} 630L{x - 14} 656M{x + 4} 630L{x + 14} 656", "#6E2A54", 2.6)
    a.save(ROOM + "70-front.svg")


def clear(a, look):
    button_face(a, 90, 44, look)


def layout():
    rows, seats, holes = [], [], []
    for i, (x, y, c) in enumerate(((330, 494, "teal"), (560, 572, "rose"), (1330, 500, "gold")), 1):
        rows.append((f"barrel{i}", "50-table.svg", x, y, -2, {}))
        holes.append([[x - 40, y - 9], [x + 40, y - 9], [x + 40, y + 11], [x - 40, y + 11]])
        beside(rows, seats, f"keg{i}", f"50-keg-{c}.svg", x, y, 74)
    cx, cy = BAR
    rows += [("counter", "50-counter.svg", cx, cy, 0, {}), ("guest", "50-guest.svg", 1492, 422, 0, {"stopFrame": 0, "scale": 1.3})]
    s = scale_at(cy)
    write("bar", {
        "name": "shipwreck", "ambience": "cafe",
        "assets": backs(("10-walls.svg",)) + [{"name": "portholes", "file": "12-portholes.svg", "layer": 12, "coords": "screen", "x": 0, "y": 0, "stopFrame": 0}] + backs(("16-floor.svg",))
        + [{"name": "soda", "file": "18-soda.svg", "layer": 18, "coords": "screen", "x": 884, "y": 202, "stopFrame": 0}, {"name": "soda_hit", "file": "19-soda-hit.svg", "layer": 19, "coords": "screen", "x": 884, "y": 202}]
        + things(rows) + [{"name": "lamps", "file": "60-lamps.svg", "layer": 45, "coords": "screen", "x": 0, "y": 0, "stopFrame": 0}] + backs(("70-front.svg",)),
        "walk": {"outline": [[60, 428], [566, 428], [566, 480], [1034, 480], [1034, 428], [1440, 428], [1560, 440], [1584, 590], [16, 590], [20, 470]], "holes": holes},
        "enter": {"box": [176, 440, 60, 14], "room": place(176, 440), "angle": 0, "from": "pier"},
        "seats": seats,
        "doors": [{"name": "pier", "to": "pier", "shape": [[60, 184], [164, 184], [164, 408], [60, 408]], "walkTo": [112, 432], "room": place(112, 432), "arrivesLooking": "front"}],
        "taps": [],
        "spots": [{"name": "waiter", "x": 830, "y": 438, "stands": True}, {"name": "waiter2", "x": 700, "y": 438, "stands": True}, {"name": "behindBar", "box": [590, 430, 420, 16]},
                  {"name": "leave", "x": 540, "y": 490}, hang("sign", 846, 124), {"name": "newDrink", "x": 949, "y": 404, "up": 48},
                  *({"name": f"drink{i + 1}", "x": x - 20, "y": 470, "up": 99} for i, x in enumerate((680, 750, 830, 900))),
                  *({"name": f"customer{i + 1}", "x": x, "y": 492} for i, x in enumerate((680, 750, 830, 900)))]})


def draw():
    walls()
    portholes()
    floor()
    counter()
    soda()
    guest()
    barrel_table()
    for name, c in (("teal", "#3FA0A0"), ("rose", "#D9607C"), ("gold", "#E8A040")):
        keg(ROOM + f"50-keg-{name}.svg", c)
    lamps()
    front()
    s = Sheet("bar.svg", 500)
    s.art("MC_Drink", (80, 120), lambda a: drink(a, False))
    s.art("MC_Tankard", (80, 120), lambda a: drink(a, True))
    s.save()
    icon("bar", "#D98A1E o(0,0,20)|#B8742A:1 o(0,0,20)|#2A8CA8 o(0,0,15.500)|#24407E M-13.500 7Q0 2 13.500 7Q8 15.500 0 15.500T-13.500 7Z|#FF9A5E M-10 -2Q-3 -9 4 -5L10 -9Q8 -2 10 5L4 1Q-3 5 -10 -2Z|W o(-5,-3,1.600)|#D99A6C b(-42,2,12,18,3) b(30,2,12,18,3)|#5E4690 b(-43,6,14,2.500,1) b(-43,14,14,2.500,1) b(29,6,14,2.500,1) b(29,14,14,2.500,1)", ("#5E3860", "#2E1C4C"))
    layout()
