"""What the bakery bakes: cakes in four shapes, plain and frosted, the clips of their making, the bubbles of those who want one,
and the module's menu and buttons."""
from art.rooms.bakery import *

SPONGE, SPONGE_D = "#E8A55C", "#A8603F"


def closed(points):
    """A path from corner to corner, in steps: shorter than places."""
    text, x, y = "", None, None
    for px, py in ((round(10 * q[0]), round(10 * q[1])) for q in points):
        step = (px, py) if x is None else (px - x, py - y)
        words = [f"{v / 10:.1f}".removesuffix(".0").replace("0.", ".", 1) if abs(v) < 10 else f"{v / 10:.1f}".removesuffix(".0") for v in step]
        text += ("M" if x is None else "l" if text.count("l") == 0 else "" if words[0][0] == "-" else " ") + words[0] + ("" if words[1][0] == "-" else " ") + words[1]
        x, y = px, py
    return text + "Z"


def solid(a, pts, top, low, colour):
    """The sides of something with that outline: lit from the left, in three tones."""
    rows = []  # neighbours of one tone are one piece
    for (x0, y0), (x1, y1) in zip(pts, pts[1:] + pts[:1]):
        if x0 > x1:  # clockwise: these sides face us
            side = (y0 - y1) / (x0 - x1)
            t = 0 if side > .25 else 1 if side > -.25 else 2
            if rows and rows[-1][0] == t and rows[-1][1][-1] == (x0, y0):
                rows[-1][1].append((x1, y1))
            else:
                rows.append((t, [(x0, y0), (x1, y1)]))
    tones = {}
    for t, edge in rows:
        edge = [(edge[0][0] + .3, edge[0][1]), *edge[1:-1], (edge[-1][0] - .3, edge[-1][1])]
        corners = [(x, y + top) for x, y in edge] + [(x, y + low) for x, y in reversed(edge)]
        tones[t] = tones.get(t, "") + closed(corners)
    for t, d in sorted(tones.items()):
        a.path(d, (lit(colour, .12), shade(colour, .12), shade(colour, .3))[t])


def cake(a, shape, colour=None, plate=True):
    """140 x 120 with (0, 0) at the top left; the program shows half of it."""
    k = {"Egg": 3.5, "Flower": 3.2, "Fish": 3.3, "Star": 3.5}[shape]

    def outline(s=1.0):
        return [(70 + k * s * (-y if shape == "Egg" else x), .56 * k * s * (x if shape == "Egg" else y)) for x, y in OUTLINES[shape]]

    def face(y, s, c, **kw):
        a.path(closed((px, py + y) for px, py in outline(s)), c, **kw)
    if plate:
        a.ell(70, 98, 66, 18, INK, opacity=.22)
        a.ell(70, 95, 65, 17.5, "#C7B6EA")
        a.ell(70, 92, 65, 17, "#FFFDF6")
        a.ell(70, 92, 56, 14, "#ECE4FA")
    solid(a, outline(), 54, 88, SPONGE)
    solid(a, outline(1.005), 69, 72, "#FFF4E0")
    if not colour:
        face(54, 1, lit(SPONGE, .3))
        face(53.5, .8, lit(SPONGE, .55), opacity=.7)
        for x, y in ((54, 51), (72, 47), (86, 55), (66, 59)):
            a.ell(x, y, 2.2, 1.4, SPONGE_D, opacity=.5)
        return
    c = COLOURS[colour]
    pts = outline(1.03)
    solid(a, pts, 52, 62, c)
    front = [(x1, y1) for (x0, y0), (x1, y1) in zip(pts, pts[1:] + pts[:1]) if x0 > x1]
    x, i = min(p[0] for p in front) + 8, 0
    while x < max(p[0] for p in front) - 5:
        px, py = min(front, key=lambda p: abs(p[0] - x) - .01 * p[1])
        a.rect(round(px - 4.5, 1), round(py + 54, 1), 9, (18, 13, 21, 14)[i % 4], shade(c, .1), r=4.5)
        x, i = x + 13, i + 1
    face(52, 1.03, c)
    if shape == "Fish":
        a.ell(64, 50, 30, 8.5, lit(c, .45), opacity=.75)
    else:
        face(51, .76, lit(c, .45), opacity=.75)
    # What makes each its own.
    if shape == "Egg":
        a.stroke("M38 52l9 -5l9 5l9 -5l9 5l9 -5l9 5l9 -5", "#FFF8EA", 4)
    elif shape == "Flower":
        a.ell(70, 51, 15, 8.5, GOLD)
        a.ell(69, 49.5, 12, 6, GOLD_L)
    elif shape == "Fish":
        a.ell(37, 48, 5, 3.6, "#FFFFFF")
        a.circ(36, 48, 2.2, INK)
        a.stroke("M74 43q4 7 0 14M84 44.500q3 5 0 10M52 43q4 8 0 16", "#FFF8EA", 3.2)
    else:
        for x, y in ((46, 46), (94, 46), (56, 64), (84, 64)):
            a.ell(x, y, 3.6, 2.6, "#FFF8EA")
    x, y = (70, 47) if shape != "Fish" else (63, 49)
    a.glow(x, y - 27, 26, None, GLOW, .85)
    a.rect(x - 3.5, y - 20, 7, 22, "#FFF8EA", r=2)
    a.stroke(f"M{x - 2.5} {y - 5}l5 -4M{x - 2.5} {y - 12}l5 -4", CORAL, 2.2)
    a.path(f"M{x} {y - 35}q6.500 8 0 13.500q-6.500 -5.500 0 -13.500Z", "#FF9A3D")
    a.path(f"M{x} {y - 29}q3 4 0 7q-3 -3 0 -7Z", "#FFF6CF")


CLOUD = "M40 150Q6 142 14 106Q0 70 38 60Q48 18 96 28Q128 0 166 20Q210 2 236 36Q286 34 288 80Q318 104 296 138Q292 178 246 178Q222 208 180 192Q140 214 108 192Q60 200 40 150Z"


def bubble(a, content, left=True):
    """A thought, 320 x 260, shown at half. Three children: the cloud's edge, the pale layer that reddens, what is wished."""
    side = (lambda x: x) if left else (lambda x: 320 - x)
    dots = ((52, 216, 17), (27, 243, 10))
    flip = "" if left else "translate(320 0) scale(-1 1)"
    a.open(data_name="edge")
    a.path(CLOUD, INK, opacity=.25, transform="translate(4 9)" + (" " + flip if flip else ""))
    a.path(CLOUD, "#8A6FC0", stroke="#8A6FC0", stroke_width=8, stroke_linejoin="round", **({"transform": flip} if flip else {}))
    for x, y, r in dots:
        a.circ(side(x), y, r + 4, "#8A6FC0")
    a.close()
    a.open(data_name="tint")
    a.path(CLOUD, "#FFFAF0", **({"transform": flip} if flip else {}))
    for x, y, r in dots:
        a.circ(side(x), y, r, "#FFFAF0")
    a.close()
    a.open(data_name="wish", transform=f"translate({side(154) - 112} 14) scale(1.6)")
    content(a)
    a.close()


def picture(file, size, draw, *args):
    a = Art(0, 0, *size)
    draw(a, *args)
    a.save(ROOM + file)


def baked(shape):
    """The cake slides out of the oven, steams, and stays. One clip, 40 frames."""
    a = Art(0, 0, 120, 90)
    a.open(id="baked", data_frames=40)
    keys = [(1, 30, .34, .4), (11, 11, .74, 1), (15, 12, .7, 1), (40, 12, .7, 1)]
    for i, (f, y, s, o) in enumerate(keys):
        a.open(data_frame=f, data_tween="ease", **({"display": "none"} if i else {}))
        a.open(data_name="cake", transform=f"translate({n(round(60 - 70 * s, 1))} {n(round(y + 62 * (.74 - s), 1))}) scale({s})", **({"opacity": o} if o < 1 else {}))
        a.raw('<use href="#cake"/>')
        a.close()
        for j, x in enumerate((44, 60, 76)):
            up = (0, 0, 2 + j, 9 + 3 * j)[i]
            a.open(data_name=f"steam{j}", transform=f"translate({x} {34 - up})", opacity=(0, 0, .75, .55)[i])
            a.raw('<use href="#wisp"/>')
            a.close()
        a.close()
    a.close()
    pen = Art(0, 0, 1, 1)
    pen.defs, pen.known = a.defs, a.known
    cake(pen, shape, plate=True)
    a.defs.append(f'<symbol id="cake" overflow="visible">{"".join(pen.out)}</symbol>')
    a.defs.append('<symbol id="wisp" overflow="visible"><path d="M0 0Q-5 -6 0 -11T0 -21" fill="none" stroke="#FFF6EA" stroke-width="3.400" stroke-linecap="round"/></symbol>')
    a.save(ROOM + f"cakes/{shape}/baking.svg")


def baking():
    """In the oven's mouth: it glows, the dough rises, wobbles and is ready: ding."""
    a = Art(0, 0, 120, 90)
    a.path(arch(8, 2, 104, 88), "#3A1838")
    a.open(id="baking", data_frames=96)
    rows = ((1, .25, .8, 0, 0, .5), (16, .4, .9, 0, 0, .9), (30, .62, 1, 0, 0, .6), (44, .95, 1.02, -4, 0, 1), (52, 1.06, .98, 5, 0, .8), (60, .98, 1.03, -4, 0, 1),
            (68, 1.08, 1, 3, 0, .85), (76, 1, 1, 0, -18, 1), (80, 1.03, 1, 0, 18, 1), (84, 1, 1, 0, -14, 1), (88, 1.02, 1, 0, 12, 1), (96, 1, 1, 0, 0, .9))
    for i, (f, h, w, turn, bell, glow) in enumerate(rows):
        a.open(data_frame=f, data_tween="ease", **({"display": "none"} if i else {}))
        for name, at, o in (("glow", "", glow), ("dough", f"translate(60 80) rotate({turn}) scale({w} {h})", 1),
                            ("bell", f"translate(60 5) rotate({bell})", 1 if f >= 70 else 0), ("sparks", "translate(60 14)", 1 if 76 <= f < 96 else 0)):
            a.open(data_name=name, **({"transform": at} if at else {}), **({"opacity": o} if o < 1 else {}))
            a.raw(f'<use href="#{name}"/>')
            a.close()
        a.close()
    a.close()

    def glow_(p):
        p.glow(60, 66, 54, 44, "#FF8A3D", 1)
        p.glow(60, 78, 34, 22, "#FFE08A", .9)

    def dough(p):
        p.path("M-34 0Q-40 -34 -12 -40Q10 -46 28 -32Q42 -18 34 0Z", p.lin((0, "#F7C987"), (1, "#C47A3E")))
        p.path("M-26 -18Q-22 -34 -6 -34", "none", stroke="#FFE9B8", stroke_width=4, stroke_linecap="round", opacity=.8)
        p.rect(-40, -3, 80, 6, "#B9C3D6", r=3)

    def bell_(p):
        p.path("M-10 17Q-9 2 0 2T10 17L12 20H-12Z", p.lin((0, GOLD_L), (1, GOLD_D)))
        p.circ(0, 22, 3, GOLD_L)

    def sparks(p):
        for x, y, s in ((-26, 0, 6), (27, 2, 6), (-18, 14, 4), (20, -8, 4)):
            p.path(sparkle(x, y, s), "#FFF3C8")
    for name, draw in (("glow", glow_), ("dough", dough), ("bell", bell_), ("sparks", sparks)):
        pen = Art(0, 0, 1, 1)
        pen.defs, pen.known = a.defs, a.known
        draw(pen)
        a.defs.append(f'<symbol id="{name}" overflow="visible">{"".join(pen.out)}</symbol>')
    a.save(ROOM + "animation/oven_cake_baking.svg")


def poof():
    """A sugar cloud: it puffs up, hides the cake and is gone."""
    a = Art(0, 0, 140, 110)
    a.defs += ['<symbol id="puff" overflow="visible"><path d="M-18 8Q-28 0 -18 -8Q-18 -22 -2 -19Q10 -26 18 -14Q30 -10 23 2Q22 15 6 13Q-8 19 -18 8Z" fill="#E9D6F2"/>'
               '<path d="M-15 4Q-24 -2 -15 -9Q-14 -20 -1 -17Q10 -23 16 -12Q25 -8 19 0Q8 -6 0 2Q-8 8 -15 4Z" fill="#FFFBF4"/></symbol>',
               f'<symbol id="sugar" overflow="visible"><path d="{sparkle(0, 0, 7)}" fill="#FFF3C8"/></symbol>']
    puffs = ((-38, 14, .95), (34, 18, .9), (0, 24, 1.05), (-24, -16, .85), (24, -18, .9), (0, -4, 1.2))
    a.open(id="poof", data_frames=36)
    for i, (f, out, size, o) in enumerate(((1, .1, .1, .9), (7, .85, 1.18, 1), (14, 1, 1.08, 1), (24, 1.15, 1, .8), (36, 1.5, .6, 0))):
        a.open(data_frame=f, data_tween="ease", **({"display": "none"} if i else {}))
        for j, (x, y, s) in enumerate(puffs):
            a.open(data_name=f"puff{j}", transform=f"translate({70 + x * out:.1f} {60 + y * out - (6 if f > 20 else 0):.1f}) rotate({i * 9 * (-1) ** j}) scale({s * size:.2f})", **({"opacity": o} if o < 1 else {}))
            a.raw('<use href="#puff"/>')
            a.close()
        for j in range(6):
            t = j * math.tau / 6 + .4
            r = (6, 40, 50, 56, 60)[i]
            a.open(data_name=f"sugar{j}", transform=f"translate({70 + r * math.cos(t):.1f} {56 + r * .72 * math.sin(t):.1f}) scale({(.2, 1, .8, .6, .2)[i]})", opacity=(0, 1, 1, .7, 0)[i])
            a.raw('<use href="#sugar"/>')
            a.close()
        a.close()
    a.close()
    a.save(ROOM + "animation/vira_varur_poof.svg")


def menu_card(a):
    a.rect(3, 6, 187, 224, INK, r=16, opacity=.35)
    a.rect(0, 0, 190, 226, "#A8473F", r=16)
    a.rect(4, 4, 182, 218, a.lin((0, "#FFF4E4"), (1, "#FFDCC8")), r=13)
    d = "M4 17Q4 4 17 4H173Q186 4 186 17V30" + "".join(f"q{-6.5} {(11, 16, 9, 14)[i % 4]} -13 0" for i in range(14)) + "Z"
    a.path(d, "#FF9AB4")
    for i in range(9):
        a.rect(20 + i * 17, 13 + (i * 5) % 9, 7, 2.6, ("#FFF4DF", GOLD, "#4EB5AC", "#A27BE0")[i % 4], r=1.3, transform=f"rotate({i * 50} {23 + i * 17} 16)")
    field(a, "title", (14, 42, 162, 26), 19, "#8E2F4A", "", 900, "middle")
    field(a, "text", (14, 67, 162, 32), 13, INK, "", 400, "middle")


def game_menu(a):
    """Two games about cakes, a button for each."""
    w, h = 270, 206
    a.rect(3, 6, w - 3, h - 6, INK, r=16, opacity=.35)
    a.rect(0, 0, w, h - 4, "#A8473F", r=16)
    a.rect(4, 4, w - 8, h - 12, a.lin((0, "#FFF4E4"), (1, "#FFDCC8")), r=13)
    a.path(f"M4 17Q4 4 17 4H{w - 17}Q{w - 4} 4 {w - 4} 17V30" + "".join(f"q-6.5 {(11, 16, 9, 14)[i % 4]} -13.1 0" for i in range(20)) + "Z", "#FF9AB4")
    field(a, "PlayNow", (14, 42, w - 28, 26), 19, "#8E2F4A", "", 900, "middle")
    field(a, "text", (14, 66, w - 28, 22), 13, INK, "", 400, "middle")
    for i, (shape, colour) in enumerate((("Star", "Pink"), ("Fish", "Blue"))):
        def face(b, look, shape=shape, colour=colour):
            dy = button_face(b, 108, 92, look, "#E8836F")
            b.open(transform=f"translate(12 {8 + dy}) scale(.6)")
            cake(b, shape, colour)
            b.close()
        button(a, f"btn{i + 1}", (108, 92), face, transform=f"translate({20 + i * 122} 94)")


def paper(a):
    a.rect(0, 0, 174, 124, "#F2B8A4", r=11)
    a.rect(1.5, 1.5, 171, 121, "#FFE9DA", r=10)
    for y in (31, 61, 91):
        a.path("".join(f"M{x} {y}h4v1.400h-4Z" for x in range(12, 160, 9)), "#EDB49C")


def wanted(a, look):
    """The field lies in the second-last child; the last one is the hat."""
    dy = button_face(a, 160, 70, look, "#E8836F")
    a.open(data_name="words")
    field(a, "text", (46, 12 + dy, 108, 42), 17, INK, "", 900, "middle")
    a.close()
    a.open(data_name="hat", transform=f"translate(26 {36 + dy})")
    a.path("M-11 14V2Q-19 0 -17 -8Q-14 -16 -6 -12Q0 -21 7 -12Q16 -15 17 -7Q18 1 11 2V14Z", "#FFFDF6")
    a.path("M4 -15Q6 -14 7 -12Q16 -15 17 -7Q18 1 11 2V14H5V3Q10 -6 4 -15Z", "#E0D0E8")
    a.rect(-11, 8, 22, 7, "#C7B6EA", r=2)
    a.close()


def leave(a, look):
    dy = button_face(a, 130, 44, look)
    worded(a, "text", (8, 10 + dy, 114, 24), 15, CREAM)


def draw():
    for shape in SHAPES:
        picture(f"cakes/{shape}/plain.svg", (140, 120), cake, shape)
        baked(shape)
        for colour in COLOURS:
            picture(f"cakes/{shape}/{colour}.svg", (140, 120), cake, shape, colour)
            for side in ("left", "right"):
                picture(f"cakes/{shape}/{colour}_{side}.svg", (320, 260), bubble, lambda a: cake(a, shape, colour, False), side == "left")  # noqa: B023
    baking()
    poof()
    s = Sheet("bakery.svg", 700)
    s.art("Cake_Menu_Other", (190, 230), menu_card)
    s.art("play_vira_varur", (270, 206), game_menu)
    s.art("Bg_MenuSelection", (174, 124), paper)
    s.key("Btn_BakerWanted_Other", (160, 70), wanted)
    s.key("btn_LeaveJob", (130, 44), leave)
    s.save()
