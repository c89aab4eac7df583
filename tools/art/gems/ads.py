"""On the way from room to room: the logo that dims, little evening scenes, signs on the bottom bar, and what earns gems."""
from art.shared import brand
from art.shared.scenes import *

L = Lib("ads.svg", 1100, "#4A3780", CREAM)
FILMS = "content/i/zt/dialog/internal_ads/"


# --- the logo while a room loads ---

def loader():
    def lamp(a):
        a.glow(90, 62, 60, None, GLOW, .6)
        brand.emblem(a, 90, 62, .94)

    def dark(a):  # the same lantern when nobody is in
        a.open(transform="translate(90 62) scale(.94)")
        a.stroke("M-9 -50Q-9 -60 0 -60T9 -50", INK, 5)
        a.path("M-25 -42H25Q50 -22 50 2T25 42H-25Q-50 26 -50 2T-25 -42Z", "#5A3C6E", stroke=INK, stroke_width=9, stroke_linejoin="round")
        a.rect(-27, -50, 54, 11, "#46317A", r=5, stroke=INK, stroke_width=4)
        a.rect(-27, 38, 54, 11, "#46317A", r=5, stroke=INK, stroke_width=4)
        a.stroke("M-19 -19H17L-18 21H21", INK, 19)
        a.stroke("M-19 -19H17L-18 21H21", "#9A86BC", 11.5)
        a.close()
    w = brand.word(Art(0, 0, 1, 1), 0, 0, .375)
    L.head.symbol("loader_lamp", lamp)
    L.head.symbol("loader_dark", dark)
    L.head.symbol("loader_word", lambda a: brand.word(a, 90 - w / 2, 160, .375))

    def at(unlit, lit_, word):
        def draw(a):
            for name, o in (("dark", unlit), ("lamp", lit_), ("word", word)):
                a.open(data_name=name, **({"opacity": o} if o < 1 else {}))
                a.use("loader_" + name)
                a.close()
        return draw
    L.clip("Loader_ZT", (0, 0, 180, 170), 11, [(1, None, at(1, 1, 1)), (2, None, at(1, 1, 1), "linear"), (7, None, at(1, 0, .35), "linear"), (11, None, at(0, 0, 0))], keep=True)


loader()


# --- house ads: 600 x 300, 72 frames, one thing moves ---

def film(name, line, back, moves, small=None, seed=4):
    """moves: (frame, draw, tween); each draws named groups over the standing picture."""
    def make(file, w, h, words):
        k = w / 600
        a = Art(0, 0, w, h, seed)
        a.symbol("back", lambda b: (cut(b, 0, 0, 600, 300), back(b), b.close()))  # nothing reaches beyond the frame: the program measures it
        for i, (f, draw, tween) in enumerate(moves):
            a.open(data_frame=f, **({"data_tween": tween} if tween else {}), **({"display": "none"} if i else {}))
            a.open(**({"transform": f"scale({k:.4f})"} if k != 1 else {}))
            a.use("back")
            a.close()
            draw(Moving(a, k))
            if words:
                a.use("words")
            a.close()
        if words:
            b = Art(0, 0, w, h)
            b.defs, b.known = a.defs, a.known
            b.rect(0, 0, 600, 92, b.lin((0, "#140D33", .62), (1, "#140D33", 0)))
            field(b, "line", (26, 18, 548, 40), 27, CREAM, words, 900)
            a.defs.append('<symbol id="words" overflow="visible">' + "".join(b.out) + "</symbol>")
        a.save(FILMS + file, 72)
    make(name + ".svg", 600, 300, line)
    if small:
        make(small + ".svg", 350, 175, None)


class Moving:
    """Named groups straight in the key frame, so that the program can move them on."""

    def __init__(self, a, k):
        self.a, self.k = a, k

    def part(self, name, symbol, x=0, y=0, turn=0, sx=1, sy=1, opacity=1):
        k = self.k
        t = f"translate({n(round(x * k, 1))} {n(round(y * k, 1))})" + (f" rotate({turn})" if turn else "") + f" scale({sx * k:.4g} {sy * k:.4g})"
        self.a.open(data_name=name, transform=t, **({"opacity": opacity} if opacity != 1 else {}))
        self.a.use(symbol)
        self.a.close()


def parts(**symbols):
    """Symbols for the films' moving parts: defined in the standing picture, since that is read first."""
    def draw(a):
        for name, make in symbols.items():
            a.symbol(name, make)
    return draw


def street(a, w=600, h=300):
    dusk(a, 0, 0, w, 214)
    stars(a, 0, 0, w, 110, 40)
    a.glow(300, 210, 340, 90, "#FFD09A", .55)
    for x, ww, hh in ((-14, 84, 74), (66, 60, 48), (128, 76, 84), (430, 66, 58), (494, 84, 92), (572, 60, 60)):
        house(a, x, 222, ww, hh, "#6A4290", "#4A2F78", ((ww / 2 - 13, hh - 8), (ww / 2 + 4, hh - 8)))


def lamps():
    def back(a):
        street(a)
        a.rect(0, 216, 600, 84, a.lin((0, "#6B4791"), (1, "#35245F")))
        for i in range(9):
            x = 44 + i * 64
            street_lamp(a, x, 262, 92, lit_=i < 7, s=.92)
            if i < 7:
                a.ell(x, 266, 30, 6, GLOW, opacity=.2)
        a.ell(446, 276, 26, 5, INK, opacity=.3)
        person(a, 436, 276, .98, 1, "#C4502E", "short", "#F2B532", "#35548C", "#6B3A3A", arms=((-20, -72, -16, -54), (24, -78, 24, -64)), hat="cap", look=2)
        a.stroke("M452 268L479 178", lit(WOOD, .3), 4.4)
        a.circ(460, 213, 4.4, SKIN[1])
        cat(a, 560, 276, .8)
        parts(glow8=lambda b: (b.glow(0, 0, 62), b.path("M-10 -9.200H10L6.400 13H-6.400Z", "#FFF0B8"), b.ell(0, 96, 30, 6, GLOW, opacity=.25)))(a)
    x, y = 44 + 7 * 64, 170
    moves = [(f, (lambda o: lambda m: m.part("flame", "glow8", x, y, opacity=o))(o), "linear") for f, o in ((1, 0), (12, 0), (20, 1), (24, .55), (28, 1), (60, 1), (70, 0), (72, 0))]
    moves[-1] = (72, moves[-1][1], None)
    film("lamps", "Ninety to go.", back, moves)


def room_back(a):
    a.rect(0, 0, 600, 300, a.lin((0, "#5A3A80"), (1, "#8A5590")))
    for x in range(0, 600, 40):
        a.rect(x, 0, 20, 216, "#FFFFFF", opacity=.03)
    a.rect(0, 208, 600, 9, "#C99A9A")
    a.rect(0, 216, 600, 84, a.lin((0, "#A8695A"), (1, "#6E4048")))
    for x in range(-60, 660, 60):
        a.stroke(f"M{x} 216L{x * 1.35 - 105:.0f} 300", "#7A4638", 1.6, opacity=.5)
    a.rect(230, 58, 140, 112, "#C99A9A", r=6)
    dusk(a, 238, 66, 124, 96)
    a.glow(300, 160, 60, 30, "#FFD09A", .6)
    a.rect(297, 66, 6, 96, "#C99A9A")
    a.rect(222, 166, 156, 9, CREAM, r=4)


def sofa(a):
    a.ell(4, 2, 88, 8, INK, opacity=.3)
    c = "#2A9AA0"
    a.rect(-70, -66, 140, 46, c, r=14)
    a.rect(-82, -46, 28, 44, lit(c, .3), r=11)
    a.rect(54, -46, 28, 44, shade(c), r=11)
    a.rect(-58, -34, 116, 26, lit(c, .2), r=7)
    a.rect(-1, -33, 2, 24, shade(c), opacity=.5)
    a.rect(-44, -58, 30, 28, GOLD, r=6, transform="rotate(-10 -30 -44)")
    for x in (-62, 54):
        a.rect(x, -4, 7, 8, WOOD_D, r=2)


def floor_lamp(a):
    a.glow(0, -118, 96, None, GLOW, .75)
    a.ell(2, 1, 18, 4, INK, opacity=.3)
    a.rect(-2, -104, 4, 104, BRASS_D)
    a.rect(-14, -4, 28, 5, BRASS_D, r=2.5)
    a.path("M-15 -138H15L27 -100H-27Z", a.lin((0, "#FFE8AE"), (1, "#FFC26A")))


def plant(a):
    a.ell(2, 1, 22, 4.5, INK, opacity=.3)
    for t, r in ((-2.6, 56), (-2.2, 72), (-1.75, 82), (-1.3, 76), (-.9, 66), (-.55, 50)):
        a.path(leaf(0, -34, r, t, .2), LEAF_D if int(r) % 4 else "#3A9A68")
    a.path("M-19 -36H19L14 0H-14Z", CORAL)
    a.path("M5 -36H19L14 0H5Z", shade(CORAL))
    a.rect(-21, -40, 42, 7, CORAL_L, r=3)


def home():
    def back(a):
        room_back(a)
        parts(sofa=sofa, lamp=floor_lamp, plant=plant, rug=lambda b: (b.ell(0, 0, 150, 20, "#C2456A"), b.ell(0, 0, 132, 16, "none", stroke=GOLD_L, stroke_width=2.4)))(a)
    spots = (("rug", 300, 268, 4), ("sofa", 300, 256, 14), ("lamp", 434, 254, 24), ("plant", 154, 256, 34))

    def at(frame):
        def draw(m):
            for name, x, y, start in spots:
                m.part(name + "_", name, x, y if frame >= start + 7 else y - 38, opacity=1 if start + 7 <= frame < 71 else 0)
        return draw
    frames_ = [1] + [f for _, _, _, s in spots for f in (s, s + 7)] + [64, 71, 72]

    def after(m):
        for name, x, y, _ in spots:
            m.part(name + "_", name, x, y - 38, opacity=0)
    moves = [(f, at(f), "ease") for f in frames_[:-1]] + [(72, after, None)]
    film("home", "It starts with a sofa.", back, moves, "small_home")


def dance():
    def one(b):
        b.ell(-36, 3, 24, 5, INK, opacity=.3)
        b.ell(38, 3, 24, 5, INK, opacity=.3)
        person(b, -36, 2, 1.2, 4, "#2B2027", "bun", CORAL, "#35245F", CREAM, arms=((-28, -86, -34, -108), (22, -80, 22, -80)), legs=((-9, -28, -16, -2), (7, -28, 4, -3)), skirt=GOLD, face="happy", turn=-5)
        person(b, 38, 2, 1.24, 1, "#7B4A32", "short", "#2E8E96", "#35245F", CREAM, arms=((-24, -78, -22, -80), (26, -88, 36, -106)), legs=((-7, -28, -4, -3), (9, -28, 15, -2)), face="happy", turn=5)

    def two(b):
        b.ell(-36, 3, 24, 5, INK, opacity=.3)
        b.ell(38, 3, 24, 5, INK, opacity=.3)
        person(b, -36, 2, 1.2, 4, "#2B2027", "bun", CORAL, "#35245F", CREAM, arms=((-26, -66, -38, -62), (24, -92, 26, -100)), legs=((-7, -28, -4, -3), (9, -28, 16, -2)), skirt=GOLD, face="happy", turn=4)
        person(b, 38, 2, 1.24, 1, "#7B4A32", "short", "#2E8E96", "#35245F", CREAM, arms=((-26, -90, -24, -98), (26, -66, 38, -62)), legs=((-9, -28, -15, -2), (7, -28, 4, -3)), face="happy", turn=-4)

    def back(a):
        night(a, 0, 0, 600, 300)
        stars(a, 0, 0, 600, 150, 46)
        a.glow(300, 236, 330, 110, "#E0739A", .55)
        a.path("M0 214Q300 196 600 214V300H0Z", a.lin((0, "#7A4E93"), (1, "#35245F")))
        a.ell(300, 262, 190, 26, "#9A68AC", opacity=.6)
        wire(a, -10, 70, 300, 74, 34, 2, glow=False)
        wire(a, 300, 74, 610, 70, 34, 2, glow=False)
        for x, y, c in ((64, 112, CORAL), (150, 124, GOLD), (236, 112, "#A98BF0"), (364, 112, GEM), (450, 124, ROSE_L), (536, 112, GOLD)):
            lantern(a, x, y, .8, c)
        parts(one=one, two=two)(a)
    moves = []
    for i in range(8):
        s, x = (("one", -10), ("two", 10))[i % 2]
        moves += [(1 + 9 * i, (lambda s, x: lambda m: m.part("pair", s, 300 + x, 262))(s, x), "ease"), (5 + 9 * i, (lambda s, x: lambda m: m.part("pair", s, 300, 254))(s, x), "ease")]
    film("dance", "Nobody counts the steps.", back, moves, "small_dance")


def cup(a, x, y, c):
    a.ell(x, y + 2, 30, 5, CREAM)
    a.ell(x, y + 1, 22, 3, "#D8CDEB")
    a.stroke(f"M{x + 18} {y - 22}Q{x + 32} {y - 22} {x + 30} {y - 13}Q{x + 28} {y - 6} {x + 16} {y - 7}", c, 5)
    a.path(f"M{x - 20} {y - 28}H{x + 20}Q{x + 20} {y} {x} {y}T{x - 20} {y - 28}Z", c)
    a.path(f"M{x + 6} {y - 28}H{x + 20}Q{x + 20} {y} {x} {y}Q{x + 10} {y - 12} {x + 6} {y - 28}Z", shade(c))
    a.ell(x, y - 28, 20, 4, "#6B3A3A")
    a.stroke(f"M{x - 6} {y - 40}Q{x} {y - 48} {x - 6} {y - 56}T{x - 6} {y - 72}M{x + 7} {y - 38}Q{x + 13} {y - 46} {x + 7} {y - 54}T{x + 7} {y - 66}", CREAM, 3.4, opacity=.5)


def cafe():
    def back(a):
        a.rect(0, 0, 600, 300, a.lin((0, "#6B3350"), (1, "#8E4A5A")))
        a.rect(150, 40, 300, 178, WOOD_D, r=10)
        dusk(a, 162, 52, 276, 154)
        stars(a, 162, 52, 276, 60, 16)
        a.glow(300, 200, 160, 60, "#FFD09A", .6)
        for x, w, h in ((166, 52, 36), (384, 50, 44)):
            house(a, x, 206, w, h, "#6A4290", "#4A2F78", ((w / 2 - 5, h - 8),))
        for x in (60, 540):
            a.glow(x, 96, 84)
            a.rect(x - 1.5, 0, 3, 70, INK)
            a.path(f"M{x - 24} 92Q{x - 22} 68 {x} 68T{x + 24} 92Z", GEM_D)
            a.ell(x, 92, 18, 5, "#FFF9DE")

        def sash(b):
            b.rect(297, 52, 6, 154, WOOD_D)
            b.rect(0, 214, 600, 40, "#6A3348")
            b.rect(0, 214, 600, 3, "#A8606C")
            b.rect(138, 204, 324, 14, lit(WOOD, .4), r=5)
            b.rect(0, 250, 600, 50, lit(WOOD, .2))
            b.rect(0, 250, 600, 5, lit(WOOD, .7))
            cup(b, 226, 262, CORAL)
            cup(b, 374, 262, GEM_D)
        parts(sash=sash, puss=lambda b: cat(b, 0, 0, 1.9))(a)

    def at(y):
        def draw(m):
            m.part("puss_", "puss", 300, y)
            m.part("front", "sash")
        return draw
    # It comes from below the sill; the wall hides it until then.
    film("cafe", "A table for two. And a half.", back, [(1, at(299), "ease"), (16, at(299), "ease"), (28, at(228), "ease"), (58, at(228), "ease"), (68, at(299), None)])


def sitting(b, x, **kw):
    person(b, x, 34, 1.16, legs=((-7, -46, -8, -20), (7, -46, 8, -20)), **kw)


def friends():
    def bench(a, front):
        if not front:
            for y in (-56, -44, -32):
                a.rect(-150, y, 300, 9, lit(WOOD, .15 if y < -40 else 0), r=3)
            for x in (-132, 124):
                a.rect(x, -60, 8, 62, PLUM9, r=3)
        else:
            a.rect(-156, -18, 312, 10, lit(WOOD, .35), r=4)
            a.rect(-156, -10, 312, 4, WOOD_D, r=2)

    def back(a):
        street(a)
        a.rect(0, 216, 600, 84, a.lin((0, "#6B4791"), (1, "#35245F")))
        street_lamp(a, 84, 268, 150, s=1.3)
        a.ell(310, 274, 180, 14, INK, opacity=.28)
        a.open(transform="translate(310 266)")
        bench(a, False)
        bench(a, True)
        sitting(a, -92, skin=5, hair="#2B2027", cut_="curls", top=ROSE, low="#35548C", face="happy", arms=((-20, -72, -16, -54), (18, -70, 12, -54)))
        sitting(a, 96, skin=0, hair="#8E8A95", cut_="bob", top=GOLD, low="#35245F", face="happy", arms=((-18, -70, -12, -54), (20, -72, 16, -54)))
        a.close()
        cat(a, 500, 276, .86)
        parts(guest=lambda b: sitting(b, 0, skin=3, hair="#5A3626", cut_="short", top="#2E8E96", low="#46317A", face="happy", hat="beanie", arms=((-18, -70, -10, -56), (18, -70, 10, -56))))(a)

    def at(y, o):
        return lambda m: m.part("guest_", "guest", 312, 266 + y, opacity=o)
    film("friends", "There is always room for one more.", back, [(1, at(-26, 0), None), (14, at(-26, 0), "ease"), (24, at(0, 1), "ease"), (62, at(0, 1), "ease"), (71, at(0, 0), None)])


def wardrobe():
    def back(a):
        a.rect(0, 0, 600, 300, a.lin((0, "#2F5F86"), (1, "#3A4A7E")))
        a.rect(0, 222, 600, 78, a.lin((0, "#8A5590"), (1, "#5A3A70")))
        for x0, c in ((60, (CORAL, GOLD, GEM_D, "#A98BF0")), (420, (ROSE, CREAM, "#2E8E96", GOLD))):
            a.rect(x0 - 6, 92, 132, 5, BRASS, r=2)
            a.rect(x0 - 2, 92, 5, 150, BRASS_D)
            a.rect(x0 + 117, 92, 5, 150, BRASS_D)
            for i, q in enumerate(c):
                x = x0 + 20 + i * 27
                a.path(f"M{x - 10} 108Q{x} 98 {x + 10} 108L{x + 13} {180 + i % 2 * 16}H{x - 13}Z", q)
                a.path(f"M{x + 3} 103Q{x + 8} 105 {x + 10} 108L{x + 13} {180 + i % 2 * 16}H{x + 4}Z", shade(q, .2))
        a.rect(226, 58, 148, 206, BRASS, r=74)
        a.rect(234, 66, 132, 198, a.lin((0, "#BFE8F0"), (1, "#7C8AC8")), r=66)
        a.ell(300, 268, 70, 12, "#C2456A")
        base = dict(skin=2, hair="#A9683C", cut_="long", face="happy")
        parts(first=lambda b: person(b, 0, 0, 1.34, top=CORAL, low="#35548C", shoe=CREAM, arms=((-20, -72, -15, -54), (20, -72, 15, -54)), **base),
              second=lambda b: person(b, 0, 0, 1.34, top="#2E8E96", skirt=GOLD, shoe=ROSE, arms=((-22, -72, -18, -54), (24, -90, 32, -108)), **base),
              third=lambda b: person(b, 0, 0, 1.34, top=PLUM8, low=PLUM9, shoe=INK, hat="top", arms=((-24, -74, -12, -62), (20, -72, 15, -54)), **base),
              shine=lambda b: [b.path(sparkle(x, y, s), "#FFFBE6") for x, y, s in ((-56, -150, 12), (58, -120, 10), (-50, -60, 8), (62, -40, 12), (0, -190, 8))])(a)

    def at(who, o, k=1.0):
        def draw(m):
            m.part("figure_" + who, who, 300, 264)
            m.part("shine_", "shine", 300, 264, sx=k, sy=k, opacity=o)
        return draw
    moves = []
    for i, who in enumerate(("first", "second", "third")):
        moves += [(1 + 24 * i, at(who, 0 if not i else 1, .7 if not i else .9), "ease"), (11 + 24 * i, at(who, 0, 1.15), None), (20 + 24 * i, at(who, 0, .6), "ease")]
    film("wardrobe", "Who will you be tonight?", back, moves)


def garden():
    def back(a):
        night(a, 0, 0, 600, 300)
        stars(a, 0, 0, 600, 150, 44)
        moon(a, 500, 66, 26)
        a.path("M0 214Q150 176 320 204T600 196V300H0Z", "#33306E")
        a.path("M0 240Q300 214 600 240V300H0Z", a.lin((0, "#4E3A50"), (1, "#2E2138")))
        a.glow(300, 170, 180, 130, GLOW, .3)
        street_lamp(a, 84, 266, 126, s=1.1)
        for x, k in ((176, .8), (420, .9), (516, .7)):
            a.path(f"M{x} 262V{262 - 40 * k:.0f}", "none", stroke=LEAF_D, stroke_width=4)
            a.path(leaf(x, 250, 22 * k, -.5), LEAF)
            a.path(leaf(x, 244, 22 * k, -2.6), LEAF_D)
            for t in range(5):
                a.circ(round(x + 9 * k * math.cos(t * 1.257), 1), round(262 - 46 * k + 9 * k * math.sin(t * 1.257), 1), 7 * k, ("#A98BF0", "#FFB3CC", GEM_L)[int(x) % 3])
            a.circ(x, round(262 - 46 * k, 1), 5 * k, GOLD)
        a.path("M236 272Q300 244 364 272Z", "#6B4A50")

        def stem(b):
            b.stroke("M0 0Q-7 -50 0 -100", LEAF_D, 7)
            b.path(leaf(-2, -34, 44, -.45), LEAF)
            b.path(leaf(-3, -50, 42, -2.7), LEAF_D)

        def bloom(b):
            for k in range(8):
                t = math.tau * k / 8
                b.ell(0, -21, 11, 20, CORAL if k % 2 else ROSE_L, transform=f"rotate({45 * k})")
            b.circ(0, 0, 13, GOLD)
            b.circ(-3, -3, 6, GOLD_L)
        parts(stem=stem, bloom=bloom, seed=lambda b: (b.ell(0, 0, 8, 5.500, "#D9A46A"), b.ell(-2, -1.500, 3, 1.600, "#FFDFA8")))(a)

    def at(stem, bloom, o=1):
        def draw(m):
            m.part("stem_", "stem", 300, 260, sy=max(.01, stem), sx=max(.01, min(1, stem * 1.4)), opacity=o)
            m.part("bloom_", "bloom", 300, 260 - 100 * stem, sx=max(.01, bloom), sy=max(.01, bloom), turn=0, opacity=o)
            m.part("seed_", "seed", 300, 257)
        return draw
    film("garden", "Patience, and a watering can.", back, [(1, at(0, 0), None), (10, at(0, 0), "ease"), (32, at(1, .12), "ease"), (44, at(1, 1.12), "ease"), (48, at(1, 1), None), (60, at(1, 1), "linear"), (71, at(1, 1, 0), None), (72, at(0, 0), None)])


def gems():
    from art.gems.payments import gem_lantern

    def back(a):
        night(a, 0, 0, 600, 300)
        stars(a, 0, 0, 600, 170, 46)
        a.path("M0 226Q300 210 600 226V300H0Z", a.lin((0, "#4B3587"), (1, "#241748")))
        parts(shine=lambda b: (b.glow(0, 0, 250, 115, GEM_L, .8), [b.path(sparkle(x, y, s), "#EAFFFB") for x, y, s in ((-112, -50, 11), (120, -70, 14), (-84, 60, 8), (96, 52, 9), (-60, -100, 8))]),
              lantern_=lambda b: (cut(b, -300, -268, 600, 300), gem_lantern(b, 0, 0, 1.42), b.close()))(a)

    def at(o, k):
        def draw(m):
            m.part("shine_", "shine", 300, 184, sx=k, sy=k, opacity=o)
            m.part("lantern", "lantern_", 300, 268)
        return draw
    film("gems", "Some light the way home.", back, [(1, at(.25, .9), "ease"), (36, at(1, 1), "ease"), (72, at(.25, .9), None)])


def outro():
    def back(a):
        a.rect(0, 0, 600, 300, a.lin((0, "#171036"), (.7, "#33206A"), (1, "#5B3480")))
        stars(a, 0, 0, 600, 280, 60, .55)
        parts(fall=lambda b: (b.path("M-74 -26L0 -3.500L0 3.500Z", b.lin((0, CREAM, 0), (1, CREAM, .7), across=True)), b.path(sparkle(0, 0, 9), "#FFF6D6")))(a)

    def at(x, y, o):
        return lambda m: m.part("star", "fall", x, y, opacity=o)
    film("outro_1", None, back, [(1, at(90, 40, 0), None), (20, at(90, 40, 0), "linear"), (26, at(180, 70, 1), "linear"), (36, at(330, 108, 0), None)])


for make in (lamps, home, dance, cafe, friends, wardrobe, garden, gems, outro):
    make()


# --- incentive banners: signs on the bottom bar ---

def key_clip(a, name, x, y, w, h, c, ink, size, text, field_="textField", wrap=None):
    def look(b, s):
        key(b, w, h, c, s, 9)
        if wrap:
            b.open(data_name=wrap)
        field(b, field_, (4, round((h - 4) / 2 - size * .72 + (2 if s == "down" else 0), 1), w - 8, round(size * 1.5, 1)), size, ink, text, 900, "middle")
        if wrap:
            b.close()
    clip(a, name, 3, [(i + 1, s, lambda b, s=s: look(b, s)) for i, s in enumerate(("up", "over", "down"))], transform=f"translate({x} {y})")


def cross(a, x, y):
    def look(b, s):
        b.rect(-6, -6, 32, 32, "#FFFFFF", fill_opacity=0)
        b.circ(10, 10, 10, {"up": PLUM6, "over": PLUM5, "down": PLUM7}[s])
        put(b, "close", 10, 10, .5)
    clip(a, "close", 3, [(i + 1, s, lambda b, s=s: look(b, s)) for i, s in enumerate(("up", "over", "down"))], transform=f"translate({x} {y})")


def board(a, w, h):
    a.path(f"M0 {h}V13Q0 0 13 0H{w - 13}Q{w} 0 {w} 13V{h}Z", GOLD)
    a.path(f"M1.800 {h}V13Q1.800 1.800 13 1.800H{w - 13}Q{w - 1.8} 1.800 {w - 1.8} 13V{h}Z", a.lin((0, PLUM7), (1, PLUM9)))


# The program moves these texts up by 4.
def banner(a):
    board(a, 290, 54)
    field(a, "title", (10, 9, 200, 20), 14, CREAM, "A small task", 900)
    field(a, "message_0", (10, 27, 194, 31), 10.3, LILAC, "Look into the café, somebody kept a cup for you.", 700)
    key_clip(a, "button_0", 205, 20, 56, 30, CORAL, INK, 14, "Go")
    cross(a, 264, 6)


def results(a):
    w, h = 312, 116

    def sparks(k):
        def draw(b):
            r = random.Random(6)
            for i in range(16):
                t, d = math.tau * i / 16 + r.uniform(-.1, .1), r.uniform(.86, 1.12)
                x, y = w / 2 + (w / 2 + 12) * d * k * math.cos(t), 58 + 66 * d * k * math.sin(t)
                b.path(sparkle(round(x, 1), round(min(y, 102), 1), r.uniform(5, 10)), (GOLD_L, CORAL_L, GEM_L, CREAM)[i % 4])
        return draw
    if 'id="sparks"' not in "".join(a.defs):
        a.symbol("sparks", sparks(1))

    def at(k, o):
        def draw(b):
            b.open(data_name="spray", transform=f"translate({w / 2 * (1 - k):.1f} {58 * (1 - k):.1f}) scale({k})", **({"opacity": o} if o < 1 else {}))
            b.use("sparks")
            b.close()
        return draw
    # The spray plays once in its clip of 240 frames: the first twelve, then it rests.
    clip(a, "sparkles", 240, [(1, None, at(.5, 0), "ease"), (7, None, at(1, 1), "ease"), (12, None, at(1.04, .75), None)])
    board(a, w, h)
    field(a, "message_0", (11, 14, 290, 26), 17, CREAM, "Well done!", 900, "middle")
    field(a, "message_1", (11, 40, 290, 40), 22, GOLD, "25 coins", 900, "middle")
    key_clip(a, "close", 111, 79, 90, 30, CORAL, INK, 14, "Lovely", "buttonText", "textWrapper")


def sign(file, w, h, draw, extra=0):
    a = Art(-extra, -extra, w + 2 * extra, h + extra)
    clip(a, "banner", 2, [(1, "zt", draw), (2, "qv", draw)])
    a.save("content/i/shared/dialog/" + file)


sign("action_prompts/incentive_banner.svg", 290, 54, banner)
sign("incentive_banners/results.svg", 312, 116, results, 20)


# --- gem central and offer window ---

G = Lib("gem-center.svg", 1400, "#4A3780", CREAM, .5)


def texture(name, w, h, draw, slice_=None):
    symbol = name.replace("/", "_")
    G.symbol(symbol, (0, 0, w, h), draw, index=False, **({"data_slice": f"{slice_} {slice_} {w - 2 * slice_} {h - 2 * slice_}"} if slice_ else {}))
    INDEX["features/gem_center/" + name] = {"file": "gem-center.svg", "symbol": symbol, "width": w, "height": h, "design": [w, h]}


def offer_tile(a):
    a.rect(0, 8, 650, 442, "#2A1B52", r=30)
    a.rect(0, 0, 650, 438, "#8069C0", r=30)
    a.rect(5, 5, 640, 428, "#5E469A", r=25)


texture("buttons/item_up", 650, 450, offer_tile, 30)


def go(s):
    q = {"up": CORAL, "over": tone(CORAL, .2), "down": mix(CORAL, DUSK, .16)}[s]

    def draw(a):
        d = 6 if s == "down" else 0
        a.rect(0, 0, 240, 110, mix(tone(q, -.4), DUSK, .25), r=30)
        a.rect(0, d, 240, 96 - d / 2, q, r=30)
        if s == "over":
            a.rect(3, 3, 234, 90, "none", r=27, stroke="#FFF8E6", stroke_width=5, opacity=.85)
    return draw


for s in ("up", "over", "down"):
    texture(f"buttons/go_{s}", 240, 110, go(s), 30)


def broom(a, x, y, k, turn):
    a.open(transform=f"translate({x} {y}) rotate({turn}) scale({k})")
    a.rect(-3.5, -66, 7, 70, lit(WOOD, .3), r=3)
    a.rect(-11, 0, 22, 9, CORAL, r=4)
    a.path("M-11 8H11L20 44Q0 50 -20 44Z", GOLD)
    a.path("M3 8H11L20 44Q14 46 8 47Z", GOLD_D)
    a.stroke("M-6 16L-9 40M0 16V42", GOLD_D, 2)
    a.close()


def full(w, h, draw):
    def all_(a):
        a.rect(0, 0, w, h, "#FFFFFF", fill_opacity=0)
        cut(a, 0, 0, w, h)
        draw(a)
        a.close()
    return all_


def jobs(a):
    a.glow(226, 74, 72, None, GLOW, .8)
    broom(a, 84, 110, 1.34, -16)
    put(a, "mail", 150, 140, 2.9, -5)
    street_lamp(a, 226, 186, 112, s=2.1, glow=False)


def theatre(a):
    a.rect(30, 20, 240, 160, "#8E2F5C", r=12)
    a.rect(56, 40, 188, 124, a.lin((0, "#FFF9DE"), (1, "#FFDF9A")), r=5)
    a.path("M134 76L184 102L134 128Z", CORAL)
    for x, e in ((30, 1), (270, -1)):
        a.path(f"M{x} 30H{x + 62 * e}Q{x + 56 * e} 104 {x + 16 * e} 128Q{x + 34 * e} 150 {x + 28 * e} 180H{x}Z", ROSE)
        a.path(f"M{x} 30H{x + 30 * e}Q{x + 28 * e} 104 {x + 6 * e} 126Q{x + 16 * e} 150 {x + 12 * e} 180H{x}Z", ROSE_D)
        a.rect(min(x, x + 26 * e), 122, 26, 9, GOLD, r=4)
    strip(a, 22, 14, 256, 20, [ROSE, GOLD] * 6 + [ROSE], 10)
    a.rect(18, 8, 264, 12, BRASS, r=6)
    a.rect(22, 176, 256, 14, WOOD_D, r=5)


def partner(a):
    a.glow(150, 100, 96, None, GLOW, .5)
    a.ell(154, 178, 66, 9, INK, opacity=.3)
    sack(a, 150, 130, 2.9)


for name, draw in (("jobs", jobs), ("theatre", theatre), ("partner", partner)):
    texture("icons/" + name, 300, 200, full(300, 200, draw))


def evening(a):
    """Behind two tiles, which cover its middle: those who earn their gems tonight."""
    w, h, floor = 660, 345, 226
    a.open(transform="scale(4)")
    cut(a, 0, 0, w, h, 9)
    night_street(a, w, h, floor)
    for x in (44, 616):
        a.glow(x, 146, 84, a=.27)  # by night, stronger light would turn rose here
        street_lamp(a, x, 322, 176, s=1.3, glow=False)
    a.ell(330, 326, 210, 16, a.rad((0, GLOW, .27), (1, GLOW, 0)))
    person(a, 168, 332, .6, skin=3, top=GEM_D, hair="#2A1B2E", cut_="bun", face="happy", arms=((-17, -70, -22, -56), (19, -72, 25, -62)))
    broom(a, 186, 306, .56, -8)
    person(a, 492, 332, .6, skin=1, top=GOLD, hair="#8A3F2C", hat="cap", flip=True, arms=((-17, -70, -14, -52), (19, -76, 24, -80)))
    put(a, "mail", 474, 284, .7, -8)
    sack(a, 330, 322, .9)
    put(a, "gem", 360, 331, .5, 12)
    put(a, "gem", 300, 333, .42, -10)
    cat(a, 400, 334, .6)
    a.close()
    a.close()


texture("evening", 2640, 1380, evening)
G.save()


# Partners of the settings file that are not offered: all have the plain sack.
PARTNERS = tuple("icon_" + name for name in "adbistro gwallet jungroup offertorro paygarden personaly revenue_universe sponsorpay superrewardsSR supersonic trialpay virool".split())


def job_icon(a):
    broom(a, 11, 17, .3, -12)
    put(a, "gem", 22, 20, .62)


L.symbol("icon_tapjoy", (0, 0, 32, 32), full(32, 32, job_icon))
L.symbol("Icon_GemCentral", (0, 0, 32, 32), full(32, 32, lambda a: sack(a, 16, 21.5, .58)), also=PARTNERS)


L.save()
