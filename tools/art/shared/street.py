"""What stands and hangs in streets: skies, water, ground, houses, lamps, and who looks on."""
from art.shared.pen import *
from art.shared.rooms import GROUND, H, W, scale_at

# --- skies and water ---

EVENING = ((0, "#1E1648"), (.28, "#45297A"), (.5, "#8A3F8C"), (.66, "#DD6B7C"), (.76, "#FFB07C"))


def sky(a, horizon=304, moon=None, stars=110, w=1600):
    a.rect(0, 0, w, 420, a.lin(*((o * horizon / 312, c) for o, c in EVENING)))
    for _ in range(stars):
        y = .64 * horizon * a.r.random() ** 1.6
        a.circ(round(a.r.uniform(0, w)), round(y), a.r.choice([.7, .9, 1.2, 1.6]), "#FFF1D6", opacity=round(.9 - y / 260, 2))
    for _ in range(5):
        a.path(sparkle(round(a.r.uniform(60, w - 60)), round(a.r.uniform(46, 130)), a.r.choice([4, 5, 6])), "#FFF1D6")
    if moon:
        x, y = moon
        a.glow(x, y, 90, None, "#FFE9BF", .42)
        a.path(f"M{x + 7} {y - 26}A26 26 0 1 0 {x + 25} {y + 10}A21.5 21.5 0 0 1 {x + 7} {y - 26}Z", "#FFF3D2")


def sky_file(file, stops, sun, moon, clouds, seed=3, stars=110):
    """sun: x, y, rx, ry of the last light; moon: x, y or none; clouds: x, y, w, low, high."""
    a = Art(0, 0, W, 420, seed)
    r = a.r
    a.rect(0, 0, W, 420, a.lin(*stops))
    a.glow(*sun, "#FFC98A", .8)
    for _ in range(stars):
        y = 190 * r.random() ** 1.6
        a.circ(round(r.uniform(0, W)), round(y), r.choice([.7, .9, 1.2, 1.6]), "#FFF1D6", opacity=round(.9 - y / 260, 2))
    if moon:
        x, y = moon
        a.glow(x, y, 84, None, "#FFE9BF", .42)
        a.path(f"M{x + 7} {y - 26}A26 26 0 1 0 {x + 25} {y + 10}A21.500 21.500 0 0 1 {x + 7} {y - 26}Z", "#FFF3D2")
    for x, y, w, low, high in clouds:
        cloud(a, x, y, w, low, high)
    a.save(file)


def cloud(a, x, y, w, low, high, opacity=.85, tall=.62):
    """Flat, lit from below."""
    top, left = f"M{x} {y}", w
    while left > 12:
        s = min(left, a.r.uniform(.12, .24) * w)
        top += f"q{s / 2:.0f} {-s * a.r.uniform(.35, tall):.0f} {s:.0f} 0"
        left -= s
    a.path(top + f"q12 7 -6 9H{x + 10}q-18 -2 -10 -9Z", a.lin((0, high), (1, low)), opacity=opacity)


def stars(a, x0, x1, y1, count, bright=()):
    d = {}
    for _ in range(count):
        y = y1 * a.r.random() ** 1.5
        s = a.r.choice((.8, 1, 1.3, 1.7))
        x = a.r.uniform(x0, x1)
        k = round(.95 - .6 * y / y1, 1)
        d[k] = d.get(k, "") + f"M{x - s:.1f} {y:.1f}a{s} {s} 0 1 0 {2 * s:g} 0a{s} {s} 0 1 0 {-2 * s:g} 0"
    for k, path in d.items():
        a.path(path, "#FFF1D6", opacity=k)
    for x, y, s in bright:
        a.path(sparkle(x, y, s), "#FFF1D6")


def sea(a, x0, x1, y0, y1, sun, count=110):
    """Evening water with the light of the sky on it; sun: where most of it lies."""
    a.rect(x0, y0, x1 - x0, y1 - y0, a.lin((0, "#FFB583"), (.16, "#E27C86"), (.5, "#8B4C92"), (1, "#4A3380")))
    for i in range(count):
        t = a.r.random() ** 1.5
        y = y0 + 3 + (y1 - y0 - 6) * t
        x = a.r.gauss(sun, 46 + 60 * t) if i % 2 else a.r.uniform(x0 + 8, x1 - 8)
        w = 8 + 30 * t * a.r.random()
        a.rect(round(x - w / 2), round(y), round(w), round(1 + 1.6 * t, 1), "#FFDDA6" if i % 2 else "#F3A2A0", r=1,
               opacity=round(a.r.uniform(.35, .9) if i % 2 else a.r.uniform(.15, .4), 2))


# --- ground ---

def paving(a, tones, rows=1.0, run=62, light="#FFD9C0", dark="#2A1656"):
    """Slabs in rows that grow towards the viewer."""
    r = a.r
    a.rect(0, GROUND - 4, W, H - GROUND + 4, a.lin(*tones))
    y, row = GROUND, 0
    while y < H:
        k = scale_at(y)
        h = (10 + 16 * ((y - GROUND) / 254)) * rows
        w = run * k
        x = 800 - 16 * (62 / run) * w - (w / 2 if row % 2 else 0)
        one, two = "", ""
        while x < W:
            f = lambda px, yy: 800 + (px - 800) * scale_at(yy) / k  # noqa: E731, B023
            x1 = x + w * r.uniform(.82, 1.0)
            if x1 > 0:
                t = r.random()
                d = f"M{f(x + 1, y):.0f} {y + 1:.0f}L{f(x1 - 1, y):.0f} {y + 1:.0f}L{f(x1 - 1, y + h):.0f} {y + h:.0f}L{f(x + 1, y + h):.0f} {y + h:.0f}Z"
                if t < .3:
                    one += d
                elif t < .58:
                    two += d
            x = x1
        a.path(one, light, opacity=.07)
        a.path(two, dark, opacity=.1)
        a.rect(0, y, W, 1.2, dark, opacity=.2)
        y += h
        row += 1


def stones(a, top, bottom, light, dark, gap, size=54, soft=.42, x0=0, x1=W):
    """Rounded cobbles in rows that grow towards the viewer; only some are drawn, the ground shows between."""
    r, y, row = a.r, top, 0
    d = ["", "", ""]
    while y < bottom:
        k = scale_at(y)
        h = (7 + 17 * (y - GROUND) / 254) * size / 54
        w = size * k
        x = x0 - r.uniform(0, w)
        while x < x1:
            dx = w * r.uniform(.7, 1.15)
            q = h * soft
            if x + dx > x0 - 20:
                shape = (f"M{x + q:.0f} {y + 1:.0f}h{dx - 2 * q - 2:.0f}q{q:.0f} 0 {q:.0f} {h / 2 - 1:.0f}t{-q:.0f} {h / 2 - 1:.0f}"
                         f"h{-(dx - 2 * q - 2):.0f}q{-q:.0f} 0 {-q:.0f} {-(h / 2 - 1):.0f}t{q:.0f} {-(h / 2 - 1):.0f}Z")
                d[r.choice((0, 0, 1, 1, 2))] += shape
            x += dx
        y += h
        row += 1
    a.path(d[0], light, opacity=.11)
    a.path(d[1], dark, opacity=.13)
    a.path(d[2], gap, opacity=.07)


def planks(a, top="#B07A80", bottom="#4E3570", w=1600, light="#FFD2A8", dark="#2A1656", y0=GROUND, y1=658):
    """Boards that run across, larger towards the viewer."""
    a.rect(0, y0, w, y1 - y0, a.lin((0, top), (.35, mix(top, bottom, .45)), (1, bottom)))
    y, row = y0, 0
    while y < y1:
        k = scale_at(y)
        h = 5 + 13 * ((y - GROUND) / 254) + 4
        x, tones, nails = -60 - 90 * (row % 3), {0: "", 1: ""}, ""
        while x < w:
            x1 = x + 210 * k * a.r.uniform(.8, 1.1)
            if a.r.random() < .66:
                tones[a.r.random() < .5] += f"M{x + 1:.0f} {y + 1:.0f}H{x1 - 1:.0f}V{y + h:.0f}H{x + 1:.0f}Z"
            nails += f"M{x + 5:.0f} {y + h / 2:.0f}h2M{x1 - 6:.0f} {y + h / 2:.0f}h2M{x1:.0f} {y + 1:.0f}V{y + h:.0f}"
            x = x1
        a.path(tones[0], light, opacity=.12)
        a.path(tones[1], dark, opacity=.13)
        a.stroke(nails, dark, 1.5, opacity=.3)
        a.rect(0, y, w, 1.4, dark, opacity=.34)
        y += h
        row += 1


def tufts(a, xs, y0, y1, colours, size=16):
    """Grass here and there."""
    d = {}
    for x in xs:
        y = a.r.uniform(y0, y1)
        for t in (-2.1, -1.75, -1.45, -1.1):
            c = a.r.choice(colours)
            d[c] = d.get(c, "") + leaf(x, y, size * a.r.uniform(.6, 1.1), t, .16)
    for c, path in d.items():
        a.path(path, c)


def light_on_floor(a, *lights):
    for x, y, rx, ry, c, op in lights:
        a.glow(x, y, rx, ry, c, op)


# --- houses ---

def window(a, x, y, w, h, kind="arch", shutters=None, box=None, on=True, frame="#F7D9B8"):
    """A lit or sleeping window with its reveal, bars, shutters and flower box."""
    r = a.r
    shape = arch(x, y, w, h) if kind == "arch" else f"M{x} {y + h}V{y + 4}Q{x} {y} {x + 4} {y}H{x + w - 4}Q{x + w} {y} {x + w} {y + 4}V{y + h}Z"
    if on:
        a.glow(x + w / 2, y + h / 2, w * 1.25, h * .95, GLOW, .34)
    a.path(shape, frame, stroke=frame, stroke_width=6, stroke_linejoin="round")
    a.path(shape, a.lin((0, "#FFE7A3"), (.6, "#FFC062"), (1, "#F2934F")) if on else a.lin((0, "#5A4293"), (1, "#7C5AA6")))
    if on:  # curtains, and now and then someone's plant
        a.path(f"M{x} {y + h}V{y + h * .25}Q{x + w * .3} {y + h * .5} {x + w * .12} {y + h}Z", "#E8774F", opacity=.75)
        a.path(f"M{x + w} {y + h}V{y + h * .25}Q{x + w * .7} {y + h * .5} {x + w * .88} {y + h}Z", "#E8774F", opacity=.75)
        if r.random() < .6:
            for t in (-2.3, -1.9, -1.5, -1.1, -.8):
                a.path(leaf(x + w * .55, y + h - 7, h * .24, t), "#A8542F")
            a.rect(x + w * .55 - 5, y + h - 9, 10, 9, "#8A3F32", r=2)
    else:
        a.path(f"M{x + w * .15} {y + h * .8}L{x + w * .6} {y + h * .2}h{w * .16}L{x + w * .31} {y + h * .8}Z", "#A98AD0", opacity=.35)
    a.rect(x + w / 2 - 1.5, y, 3, h, frame)
    a.rect(x, y + h * .42, w, 3, frame)
    if shutters:
        for sx in (x - w * .52 - 4, x + w + 4):
            top = y + (w * .28 if kind == "arch" else 0)
            a.rect(sx, top, w * .52, y + h - top, shutters, r=3)
            a.rect(sx, top, 3, y + h - top, shade(shutters, .3), r=1.5)
            for k in range(5):
                a.rect(sx + 5, top + 6 + k * (y + h - top - 8) / 5, w * .52 - 9, 3, shade(shutters, .22), r=1.5)
    if box:
        bush(a, x + w / 2, y + h + 6, w + 18, 18, "#3E9A68", 30, box)
        a.rect(x - 9, y + h + 1, w + 18, 11, "#8C4B48", r=3)
        a.rect(x - 9, y + h + 1, w + 18, 3.5, "#C87C5C", r=1.7)


def roof(a, x, w, y, h, colour, over=12):
    """Rows of round tiles between the eaves at y and the ridge h higher."""
    a.path(f"M{x - over} {y}L{x + 14} {y - h}H{x + w - 14}L{x + w + over} {y}Z", colour)
    rows = max(2, round(h / 13))
    for i in range(rows):
        t = i / rows
        yy = y - h * t
        xa, xb = x - over + (over + 14) * t, x + w + over - (over + 14) * t
        count = round((xb - xa) / 17)
        step = (xb - xa) / count
        d = f"M{xa:.1f} {yy:.1f}" + "".join(f"q{step / 2:.1f} 7 {step:.1f} 0" for _ in range(count))
        a.path(d + f"V{yy - 3:.1f}H{xa:.1f}Z", mix(shade(colour, .26), lit(colour, .1), t * .5))
    a.rect(x - over, y - 2, w + 2 * over, 7, shade(colour, .5), r=3)


def wall(a, x, y, w, h, colour):
    a.rect(x, y, w, h, a.lin((0, mix(colour, "#6A2C8C", .46)), (.5, mix(colour, "#A8447E", .22)), (1, lit(colour, .22))))
    for _ in range(int(w * h / 2600)):  # a few bare bricks
        bx, by = round(x + 8 + a.r.random() * (w - 40)), round(y + 10 + a.r.random() * (h - 24))
        a.rect(bx, by, 15, 5, shade(colour, .34), r=2, opacity=.55)
        a.rect(bx + 9, by + 7, 13, 5, shade(colour, .34), r=2, opacity=.55)


def awning(a, x, y, w, h, one, two, count):
    step = w / count
    for i in range(count):
        c = one if i % 2 else two
        x0, x1 = x + i * step, x + (i + 1) * step
        f0, f1 = x - 10 + i * (w + 20) / count, x - 10 + (i + 1) * (w + 20) / count
        a.path(f"M{x0:.1f} {y}H{x1:.1f}L{f1:.1f} {y + h}H{f0:.1f}Z", a.lin((0, shade(c, .38)), (1, c)))
        a.path(f"M{f0:.1f} {y + h}H{f1:.1f}v7a{(f1 - f0) / 2:.1f} 9 0 0 1 {f0 - f1:.1f} 0Z", shade(c, .14))


def balustrade(a, x0, x1, foot=400):
    """The wall over the water: pale balusters between two ledges."""
    a.rect(x0, foot, x1 - x0, 407 - foot, "#5A3B80")
    for x in range(x0 + 8, x1 - 4, 15):
        a.path(f"M{x} 402q-4 -8 0 -14q2 -4 0 -7h7q-2 3 0 7q4 6 0 14Z", "#E8B29E")
        a.path(f"M{x + 4} 402q3 -8 1 -14q-1 -4 0 -7h2q-2 3 0 7q4 6 0 14Z", "#A9698C")
    a.rect(x0 - 2, 374, x1 - x0 + 4, 8, "#FFD9B8", r=3)
    a.rect(x0 - 2, 379, x1 - x0 + 4, 4, "#B9768F", r=2)
    a.rect(x0 - 2, 401, x1 - x0 + 4, 8, "#E2A899", r=2)


def sign(a, x, y, text, size=13, colour="#FFE7B8", ground="#35245F", pad=12, chains=0):
    """Cream on plum; (x, y) is its middle."""
    w, h = len(text.replace("&amp;", "&")) * size * .64 + 2 * pad, size + 12
    for s in (-1, 1) if chains else ():
        a.stroke(f"M{x + s * w * .34:.0f} {y - h / 2:.0f}v{-chains}", INK, 2)
    a.rect(round(x - w / 2), round(y - h / 2), round(w), round(h), ground, r=7)
    a.rect(round(x - w / 2), round(y - h / 2), round(w), 3, lit(ground, .3), r=1.5)
    a.text(x, round(y + size * .36, 1), text, size, colour, 900)


def dark(a, x, y, w, h, r=6):
    """A pane of a door with nobody behind it."""
    a.rect(x, y, w, h, a.lin((0, "#3E2C74"), (1, "#5A4293")), r=r)
    a.path(f"M{x + w * .12:.1f} {y + h * .94:.1f}L{x + w * .62:.1f} {y + h * .06:.1f}h{w * .2:.1f}L{x + w * .32:.1f} {y + h * .94:.1f}Z", "#A98AD0", opacity=.3)


def closed(a, x, y):
    """Hangs on such a door; (x, y) is its middle."""
    a.open(transform=f"translate({x} {y}) rotate(-4)")
    a.stroke("M-20 -11L1 -27L20 -11", "#FFF4DF", 1.6)
    a.circ(1, -27, 2.4, GOLD_L)
    a.rect(-29, -10, 58, 25, "#2A1656", r=5, opacity=.45)
    a.rect(-29, -12, 58, 24, "#FFF8EA", r=5)
    a.text(0, 5.5, "Closed", 16, INK, 900)
    a.close()


# --- lamps ---

def lantern(a, x, y, s=1.0, arm=0):
    """A wall or post lantern; its light is part of it."""
    a.glow(x, y, 78 * s, None, GLOW, .62)
    if arm:
        a.stroke(f"M{x + arm} {y - 8 * s}V{y - 26 * s}Q{x + arm / 2} {y - 40 * s} {x} {y - 22 * s}", "#2C1D4E", 3.4 * s)
    a.path(f"M{x - 9 * s} {y - 11 * s}H{x + 9 * s}L{x + 6 * s} {y + 12 * s}H{x - 6 * s}Z", "#FFE9A8")
    a.path(f"M{x - 3 * s} {y - 11 * s}H{x + 3 * s}L{x + 2 * s} {y + 12 * s}H{x - 2 * s}Z", "#FFFBE6")
    a.path(f"M{x - 12 * s} {y - 10 * s}Q{x} {y - 27 * s} {x + 12 * s} {y - 10 * s}Z", "#2C1D4E")
    a.rect(x - 7 * s, y + 11 * s, 14 * s, 4 * s, "#2C1D4E", r=2 * s)


def paper_lantern(a, x, y, s, c, kind):
    a.glow(x, y + 12 * s, 50 * s, None, lit(c, .45), .6)
    a.stroke(f"M{x:.0f} {y:.0f}v{5 * s:.0f}", INK, 1.4)
    if kind == 0:    # round
        a.ell(x, y + 18 * s, 14 * s, 13 * s, a.rad((0, "#FFF8E0"), (.5, lit(c, .45)), (1, c)))
        for q in (5, 10.5):
            a.ell(x, y + 18 * s, q * s, 13 * s, "none", stroke=shade(c, .12), stroke_width=.9, opacity=.6)
    elif kind == 1:  # long
        a.rect(x - 9 * s, y + 6 * s, 18 * s, 27 * s, a.rad((0, "#FFF8E0"), (.55, lit(c, .45)), (1, c)), r=8 * s)
        for q in range(4):
            a.rect(x - 9 * s, y + (11 + 5 * q) * s, 18 * s, .9, shade(c, .12), opacity=.6)
    else:            # star
        pts = [(x + s * (17 if k % 2 == 0 else 8) * math.sin(k * math.pi / 5), y + s * (20 - (17 if k % 2 == 0 else 8) * math.cos(k * math.pi / 5))) for k in range(10)]
        a.poly(pts, a.rad((0, "#FFF8E0"), (.6, lit(c, .45)), (1, c)), stroke=c, stroke_width=2, stroke_linejoin="round")
    if kind < 2:
        a.rect(x - 5 * s, y + 4 * s, 10 * s, 3 * s, INK, r=1.5)
        a.rect(x - 5 * s, y + (30 if kind == 0 else 32) * s, 10 * s, 3 * s, INK, r=1.5)


def bulbs(a, x0, y0, x1, y1, sag, step=30, colours=("#FFF6D6",)):
    """A wire of small lamps."""
    cx, cy = (x0 + x1) / 2, (y0 + y1) / 2 + 2 * sag
    a.stroke(f"M{x0} {y0}Q{cx:.0f} {cy:.0f} {x1} {y1}", INK, 1.5)
    count = max(2, round((x1 - x0) / step))
    for k in range(1, count):
        t = k / count
        x = (1 - t) ** 2 * x0 + 2 * t * (1 - t) * cx + t * t * x1
        y = (1 - t) ** 2 * y0 + 2 * t * (1 - t) * cy + t * t * y1
        c = colours[k % len(colours)]
        a.glow(round(x), round(y + 5), 17, None, mix(c, GLOW, .6), .7)
        a.ell(round(x), round(y + 5), 3.2, 4.2, c)
        a.rect(round(x) - 1.6, round(y) - 1, 3.2, 3, INK)


def lamp_wires(a, rows, colour="#FFF6D6"):
    """Wires from wall to wall with small lamps: (x0, y0), (x1, y1), sag, distance."""
    for (x0, y0), (x1, y1), sag, gap in rows:
        cx, cy = (x0 + x1) / 2, (y0 + y1) / 2 + 2 * sag
        a.stroke(f"M{x0} {y0}Q{cx:.0f} {cy:.0f} {x1} {y1}", INK, 1.5)
        count = round((x1 - x0) / gap)
        for k in range(1, count):
            t = k / count
            x = (1 - t) ** 2 * x0 + 2 * t * (1 - t) * cx + t * t * x1
            y = (1 - t) ** 2 * y0 + 2 * t * (1 - t) * cy + t * t * y1
            a.glow(x, y + 5, 17, None, GLOW, .7)
            a.ell(x, y + 5, 3.2, 4.2, colour)
            a.rect(x - 1.6, y - 1, 3.2, 3, INK)


def lanterns(a, x0, y0, x1, y1, sag, count=7, s=.92, first=0):
    """A wire of paper lanterns."""
    colours = [CORAL, GOLD, "#4EC9BF", "#F58FB0", "#A98BF0"]
    cx, cy = (x0 + x1) / 2, (y0 + y1) / 2 + 2 * sag
    a.stroke(f"M{x0} {y0}Q{cx:.0f} {cy:.0f} {x1} {y1}", INK, 2)
    for k in range(1, count + 1):
        t = k / (count + 1)
        x = (1 - t) ** 2 * x0 + 2 * t * (1 - t) * cx + t * t * x1
        y = (1 - t) ** 2 * y0 + 2 * t * (1 - t) * cy + t * t * y1
        paper_lantern(a, x, y, s, colours[(k + first) % 5], (0, 1, 0, 2)[(k + first) % 4])


# --- posts, ropes and animals ---

def post(a, x, y, h, w=14, c="#8A5560", cap=True):
    """A wooden post with its foot at (x, y)."""
    a.rect(x - w / 2, y - h, w, h, a.lin((0, lit(c, .25)), (.55, c), (1, shade(c, .45)), across=True), r=3)
    if cap:
        a.rect(x - w / 2 - 2, y - h - 3, w + 4, 6, lit(c, .45), r=3)


def rope(a, points, sag=12, c="#E8C49A", width=3.2):
    d = f"M{points[0][0]} {points[0][1]}"
    for (x0, y0), (x1, y1) in zip(points, points[1:]):
        d += f"Q{(x0 + x1) / 2:.0f} {(y0 + y1) / 2 + 2 * sag:.0f} {x1} {y1}"
    a.stroke(d, shade(c, .25), width)
    a.stroke(d, c, width * .45)


def gull(a, x, y, s=1.0, turn=1, hat=None):
    """Stands and looks; turn 1: to the right."""
    a.open(transform=f"translate({x} {y}) scale({n(round(s * turn, 2))} {n(round(s, 2))})")
    a.stroke("M-3 0V-8M4 0V-8", "#F0A04B", 2)
    a.path("M-24 -13Q-14 -27 4 -27Q10 -40 17 -39Q26 -38 24 -28Q22 -12 4 -8Q-10 -6 -24 -13Z", "#FFF1E2")
    a.path("M-30 -12Q-16 -24 2 -21Q-4 -10 -16 -10Z", "#A98DB6")
    a.path("M-31 -12l9 -5l3 5Z", "#3A2468")
    a.path("M24 -33l10 3l-10 3Z", "#F0A04B")
    a.circ(19.500, -32.500, 1.8, INK)
    if hat == "captain":
        a.path("M11 -37Q18 -43 26 -36L25 -44Q18 -50 10 -45Z", "#FFF8EA")
        a.path("M10 -38Q18 -43 28 -35L27 -32.500Q18 -39 10 -35Z", "#27406E")
        a.circ(19, -43, 1.8, GOLD)
    a.close()


def cat(a, x, y, s=1.0, turn=1, fur="#35294D", shut=False, pale=.16):
    """She is in every room. Sits, seen from the side; (x, y) is the floor under her."""
    light = mix(fur, "#7D64B8", pale)
    a.open(transform=f"translate({n2(x)} {n2(y)}) scale({n2(s * turn)} {n2(s)})")
    a.stroke("M-12 -4Q-30 -2 -30 -14Q-30 -22 -24 -20", fur, 6)
    a.path("M-16 0Q-20 -26 -4 -34L8 -38Q16 -20 14 0Z", fur)
    a.path("M-4 -34Q-6 -52 8 -54Q24 -54 22 -40Q20 -32 8 -32Q0 -32 -4 -34Z", light)
    a.path("M-2 -46L0 -60L9 -53ZM13 -53L21 -60L22 -45Z", light)
    if shut:
        a.stroke("M7 -43q3 2.500 5 0M16 -43q2 2.500 4 0", "#FFE08A", 1.800)
    else:
        a.ell(10, -43, 2.2, 2.8, "#FFE08A")
        a.ell(18, -43, 1.9, 2.8, "#FFE08A")
    a.close()
