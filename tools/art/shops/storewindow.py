"""What belongs to the store's window: designers, turning buttons, ribbons, the glass case, auctions and the stamp book."""
from art.shared.scenes import hanger
from art.shared.symbols import *
from art.shops.scenery import *

S = Lib("storewindow.svg", 1180, "#5A4395", CREAM)
BOX = (-16, -16, 32, 32)

# Designers: a sign, two colours, and the name in two lines
DESIGNERS = {
    "2000": ("Marigold", "Lane", "#E8902F", "#7A3C3A", "G e(0,-9,4,6) e(0,9,4,6) e(-9,0,6,4) e(9,0,6,4)|A o(-6.500,-6.500,4.500) o(6.500,-6.500,4.500) o(-6.500,6.500,4.500) o(6.500,6.500,4.500)|W o(0,0,4.500)"),
    "3000": ("Harbour", "&amp; Pine", "#1F8A78", "#1D4A5C", "H M0 -14L8 -3H4.500L11 7H-11L-4.500 -3H-8Z|W b(-1.500,6,3,8,1)|w2.400 M-8 9Q-6 14 0 14T8 9"),
    "4000": ("Velvet", "Fox", "#B03A5B", "#5C2350", "A M-12 -12L-3 -7H3L12 -12Q14 2 0 13Q-14 2 -12 -12Z|W M-11 0Q-6 2 -2 10L0 13Q-9 8 -11 0ZM11 0Q6 2 2 10L0 13Q9 8 11 0Z|K o(-4.500,0,1.500) o(4.500,0,1.500) o(0,11,2)"),
    "5000": ("Sunday", "Parade", "#3E8FC9", "#3A3F80", "C M0 -13Q10 -12 9 -3Q7 4 0 7Q-7 4 -9 -3Q-10 -12 0 -13Z|Y M0 -13Q4 -10 3.500 -3T0 7Q-4 3 -3.500 -3T0 -13Z|w1.800 M0 7Q3 10 0 14"),
    "6000": ("Copper", "Kite", "#C46A3A", "#5E2F4A", "#F0A06A M0 -14L9 -4L0 8L-9 -4Z|W M0 -14L9 -4H0ZM0 8L-9 -4H0Z|w1.800 M0 8Q5 10 1 12T3 15"),
    "7000": ("Moth", "&amp; Moon", "#7D64B8", "#38246D", "Y M3 -13A12 12 0 1 0 13 3A10 10 0 0 1 3 -13Z|W M6 3Q3 -4 -1 -3Q-1 2 3 4Q0 7 3 9Q6 8 6 3ZM6 3Q9 -4 13 -3Q13 2 9 4Q12 7 9 9Q6 8 6 3Z"),
    "8000": ("Tin", "Umbrella", "#7E96B8", "#34416E", "S M-13 0Q-12 -12 0 -12T13 0Q10 -3 6.500 0Q3 -3 0 0Q-3 -3 -6.500 0Q-10 -3 -13 0Z|w2.400 M0 -14V9Q0 13 4 13T7.500 9"),
    "7777": ("Zantalia", "Originals", "#D9A52F", "#4A2A72", "G o(0,0,12)|Y o(0,0,9.500)|V s(0,0,9)"),
    "9000": ("Crew", "Collection", "#D9475F", "#2E3A70", "W M0 -13L11 -9V1Q11 9 0 13Q-11 9 -11 1V-9Z|R M0 -10L8.300 -7V1Q8.300 7 0 10Q-8.300 7 -8.300 1V-7Z|W t(0,.500,6)"),
}
for number, (*_, art) in DESIGNERS.items():
    S.symbol("Emblem_" + number, BOX, art)


def backdrop(number):
    """Calm, since a list stands on it: the sign, hardly seen, in rows."""
    def draw(a):
        c, dark = DESIGNERS[number][2:4] if number else ("#6C52AE", PLUM8)
        a.rect(0, 0, 558, 517, a.lin((0, mix(dark, c, .28)), (.5, mix(dark, INK, .1)), (1, mix(dark, INK, .4))))
        a.open(opacity=.07)
        keys = list(DESIGNERS)
        for j in range(7):
            for i in range(6):
                a.raw(f'<use href="#Emblem_{number or keys[(i * 2 + j * 5) % 9]}" transform="translate({48 + i * 96 + 48 * (j % 2)} {44 + j * 74}) scale(1.100)"/>')
        a.close()
        a.rect(0, 0, 558, 2, c, opacity=.8)
    return draw


S.clip("Store_Designers", (0, 0, 558, 517), 10, [(i + 1, "D" + (k or "0000"), backdrop(k)) for i, k in enumerate(("", "2000", "3000", "4000", "5000", "6000", "7000", "8000", "7777", "9000"))])

# Keys that turn the avatar
for side, sx in (("Left", 1), ("Right", -1)):
    for state in ("Up", "Over", "Down"):
        def key(a):
            y = 3 if state == "Down" else 0
            c = {"Up": PLUM6, "Over": "#8B70CC", "Down": "#4E3A88"}[state]
            a.rect(0, 2, 52, 42, "#241745", r=12)
            a.rect(0, y, 52, 40, a.lin((0, mix(c, "#FFFFFF", .14)), (.6, c)), r=12)
            if state == "Over":
                a.rect(1.200, 1.200, 49.600, 37.600, "none", r=11, stroke=CREAM, stroke_width=2.200)
            a.open(transform=f"translate(26 {20 + y}) scale({sx} 1)")
            a.stroke("M13 -5Q15 5 2 7Q-4 7.500 -8 6", CREAM, 4)
            a.path("M-5 -2.500L-15 4.500L-5.500 12Z", CREAM)
            a.ell(0, -7, 9, 3, LILAC, opacity=.7)
            a.close()
        S.symbol(f"Spin_{side}_{state}", (0, 0, 52, 44), key)


# Ribbons over the upper right corner of a picture
def ribbon(c, art):
    def draw(a):
        a.path("M2 0V-4L10 0ZM56 46L60 54H56Z", mix(tone(c, -.5), DUSK, .3))
        a.path("M2 -4H27L60 29V54Z", mix(tone(c, -.3), DUSK, .2))
        a.path("M4 -4H26L60 30V52Z", a.lin((0, lit(c, .3)), (1, c), across=True))
        a.stroke("M8 -2.500L58.500 48M24 -2.500L58.500 32", "#FFF4DF", 1.200, opacity=.6, stroke_dasharray="4 3")
        a.open(transform="translate(37 18) rotate(0) scale(.62)")
        a.raw(ico(art))
        a.close()
    return draw


S.symbol("Ribbon_Limited", (0, -4, 60, 58), ribbon(ROSE, "W b(-9,-13,18,4,1.500) b(-9,9,18,4,1.500)|W M-7 -9H7Q7 -3 2 0Q7 3 7 9H-7Q-7 3 -2 0Q-7 -3 -7 -9Z|G M-4.500 9Q-4 4 0 3.500T4.500 9ZM-3.500 -5H3.500Q2 -2 0 -1.500T-3.500 -5Z"))
S.symbol("Ribbon_Monthly", (0, -4, 60, 58), ribbon("#2AA79F", "Y M4 -13A13 13 0 1 0 13 5A11 11 0 0 1 4 -13Z|W s(7,-5,5)"))


def upsell(a):
    a.open(transform="scale(1.25)")
    a.rect(0, 2, 152, 86, INK, r=13, opacity=.5)
    a.rect(0, 0, 152, 85, a.lin((0, "#2F7F90"), (.35, "#4A3F92"), (1, PLUM7), across=True), r=13)
    a.rect(12, 1.200, 128, 1.500, "#FFFFFF", r=.7, opacity=.3)
    a.glow(70, 34, 74, 50, GEM_L, .6)
    a.open(clip_path=a.clip("M13 0H139Q152 0 152 13V72Q152 85 139 85H13Q0 85 0 72V13Q0 0 13 0Z"))
    # A cupped hand.
    skin = "#F0BF98"
    for x, y, q, t in ((46, 38, 1.050, -14), (92, 38, 1, 16), (70, 30, 1.350, 0), (58, 48, .9, 8), (82, 48, .95, -10)):
        put(a, "gem", x, y, q, t)
    a.path("M0 66L26 50Q34 46 42 52L62 58Q92 62 112 44Q120 38 124 43Q127 48 120 56Q102 78 74 84H40L0 96Z", skin)
    a.path("M40 56Q60 66 88 62Q106 58 121 46", stroke=shade(skin, .22), stroke_width=2.400, stroke_linecap="round")
    a.path("M-4 58L20 50L34 88L-4 100Z", CORAL)
    a.path("M16 51L24 48.500L39 86L30 89Z", lit(CORAL, .5))
    a.close()
    for x, y, q in ((24, 18, 6), (112, 20, 7), (98, 8, 4)):
        a.path(sparkle(x, y, q), "#FFFFFF")
    a.close()


S.symbol("Store_GemUpsell", (0, 0, 190, 110), upsell)

def fitting_room(a):
    """Where clothes are tried on and furniture is looked at: calm in the middle, and a floor for both."""
    w, h, floor = 270, 517, 300
    a.open(clip_path=a.clip(icons.box(0, 0, w, h, 12)))
    a.rect(0, 0, w, floor, a.lin((0, "#3F2C74"), (1, "#6A4FA6")))
    for x in range(0, w, 36):
        a.rect(x, 0, 18, floor, "#FFFFFF", opacity=.03)
    a.rect(0, floor, w, h - floor, a.lin((0, "#5B3F86"), (1, "#32214F")))
    for k, y in enumerate((floor + 26, floor + 62, floor + 108, floor + 164)):
        a.rect(0, y, w, 1.4 + k * .3, "#2A1656", opacity=.35)
    a.rect(0, floor - 9, w, 9, "#8069C0")
    a.rect(0, floor - 9, w, 2, LILAC, opacity=.6)
    a.path(f"M112 56H158L{w - 14} 378H14Z", a.lin((0, GLOW, .3), (1, GLOW, 0)))
    a.ell(135, 380, 124, 62, "#2A1656", opacity=.35)
    for rx, ry, c in ((122, 60, GOLD_D), (118, 57.5, "#23747C"), (98, 47, GOLD), (95.5, 45.5, "#2E8F93")):
        a.ell(135, 376, rx, ry, c)
    a.ell(135, 376, 122, 60, a.rad((0, GLOW, .3), (1, GLOW, 0)))
    a.rect(134, 0, 2, 30, INK)
    a.glow(135, 56, 92)
    a.path("M122 28H148L166 56H104Z", CORAL)
    a.path("M138 28H148L166 56H146Z", shade(CORAL))
    a.ell(135, 56, 31, 5, "#FFF0C0")
    a.close()


S.symbol("Store_FittingRoom", (0, 0, 270, 517), fitting_room)


def bare_rail(a):
    """Below a short list of things, on plum: there will be more."""
    a.rect(0, 0, 400, 150, "#FFFFFF", fill_opacity=0)
    a.glow(200, 84, 190, 64, "#7D64B8", .3)
    a.open(opacity=.5)
    for x in (22, 256):
        a.rect(x, 22, 5, 122, "#6C52AE", r=2)
        a.rect(x - 12, 140, 29, 5, "#6C52AE", r=2.5)
    a.rect(12, 20, 258, 5, "#7D64B8", r=2.5)
    for x, long in ((62, 26), (104, 0), (146, 34), (188, 4), (228, 20)):
        hanger(a, x, 38, "#5E469A", long)
    a.rect(300, 96, 84, 6, "#7D64B8", r=3)
    for x in (308, 372):
        a.rect(x, 102, 5, 42, "#6C52AE", r=2)
    a.close()
    cat(a, 340, 97, .9, INK)


def bare_shelf(a):
    """The same, below furniture, nests and eggs."""
    a.rect(0, 0, 400, 150, "#FFFFFF", fill_opacity=0)
    a.glow(200, 84, 190, 64, "#7D64B8", .3)
    a.open(opacity=.5)
    dark, edge = "#5E469A", "#7D64B8"
    a.path("M52 64Q44 46 56 38V30H68V38Q80 46 72 64Z", dark)  # a vase
    a.path("M112 64L108 44H136L132 64Z M122 46Q106 36 108 20Q122 26 122 46Q124 22 140 16Q140 36 122 46Z", dark)  # a plant
    a.path("M190 64V60H198V40H180L188 18H216L224 40H206V60H214V64Z", dark)  # a lamp
    a.path("M60 138Q50 122 52 114H104Q106 122 96 138Z M56 112Q78 88 100 112H94Q78 96 62 112Z", dark)  # a basket
    a.rect(150, 112, 62, 26, dark, r=3)
    a.rect(146, 106, 70, 8, dark, r=3)
    for y in (64, 138):
        a.rect(22, y, 238, 6, edge, r=3)
    a.rect(300, 96, 84, 6, edge, r=3)
    for x in (308, 372):
        a.rect(x, 102, 5, 42, "#6C52AE", r=2)
    a.close()
    cat(a, 340, 97, .9, INK)


S.symbol("Goods_Few", (0, 0, 400, 150), bare_rail)
S.symbol("Goods_FewForHome", (0, 0, 400, 150), bare_shelf)

# Auctions
S.symbol("Auction_Arrow", (-12, -12, 24, 24), "I M0 -11L10.500 1H4.500V10Q4.500 11.500 3 11.500H-3Q-4.500 11.500 -4.500 10V1H-10.500Z", keep=True)


def stripes(k):
    def draw(a):
        a.rect(0, 0, 310, 26, a.lin((0, "#FFB08A"), (.5, CORAL), (1, "#E0583A")))
        d = ""
        for i in range(-1, 10):  # 32 apart, four further with each frame
            x = i * 32 + k * 4
            p = [(x, 26), (x + 16, 26), (x + 29, 0), (x + 13, 0)]
            if x >= 310 or x + 29 <= 0:
                continue
            cut = []
            for (x0, y0), (x1, y1) in zip(p, p[1:] + p[:1]):  # held to the bar's ends
                for edge, keep in ((0, 1), (310, -1)):
                    pass
                cut.append((min(310, max(0, x0)), y0))
            d += "M" + "L".join(f"{px:g} {py:g}" for px, py in cut) + "Z"
        a.path(d, "#FFE3C0", opacity=.55)
        a.rect(0, 3, 310, 3, "#FFFFFF", opacity=.4)
    return draw


S.clip("Auction_TimeFill_Last", (0, 0, 310, 26), 8, [(k + 1, None, stripes(k)) for k in range(8)])


# The stamp book: an album that opens, and whose leaves turn
def cover(a):
    a.path("M380 0H742Q760 0 760 18V582Q760 600 742 600H380Z", a.lin((0, "#7A3F8C"), (1, "#4A2470")))
    a.rect(380, 0, 26, 600, "#3A1B5C")
    a.rect(424, 26, 312, 548, "none", r=14, stroke=GOLD, stroke_width=4)
    a.rect(434, 36, 292, 528, "none", r=9, stroke=GOLD, stroke_width=1.500, opacity=.7)
    a.circ(580, 262, 92, a.rad((0, "#FFF3CF"), (.8, GOLD_L), (1, GOLD)))
    a.circ(616, 240, 74, "#6A3582")
    a.path(sparkle(622, 232, 26), "#FFF3CF")
    for x, y, q in ((500, 150, 10), (668, 380, 12), (520, 420, 8)):
        a.path(sparkle(x, y, q), GOLD_L)
    a.text(580, 470, "Z", 60, GOLD_L, 900)


def leaf_(a, right=True):
    """One page; the left one is the mirror image."""
    a.path("M380 14H726Q742 14 742 30V570Q742 586 726 586H380Z", a.lin((0, "#E4CFB4"), (.07, "#FBEFD9"), (.2, SNOW), (1, "#FFF6E6"), across=True))
    a.path("M380 14H404V586H380Z", a.lin((0, "#8A5A6C", .35), (1, "#8A5A6C", 0), across=True))
    a.rect(410, 30, 314, 540, "none", r=8, stroke="#E3CDB0", stroke_width=1.600)
    for x, y in ((418, 38), (716, 38), (418, 562), (716, 562)):
        a.path(sparkle(x, y, 6), "#E3C48E")


def back(a):
    a.rect(2, 8, 756, 592, INK, r=20, opacity=.35)
    a.rect(0, 0, 760, 596, a.lin((0, "#7A3F8C"), (1, "#4A2470")), r=18)
    for x, y, s, t in ((0, 0, 1, 1), (760, 0, -1, 1), (0, 596, 1, -1), (760, 596, -1, -1)):
        a.path(f"M{x} {y + 52 * t}V{y + 18 * t}Q{x} {y} {x + 18 * s} {y}H{x + 52 * s}Z", GOLD)


def shaded(a):
    a.path("M380 14H726Q742 14 742 30V570Q742 586 726 586H380Z", a.lin((0, "#6A3F7E", .1), (.8, "#6A3F7E", .28), (1, "#6A3F7E", .5), across=True))


B = Lib("stampbook.svg", 900, "#5A4395", CREAM)
for name, draw in (("cover", cover), ("page", leaf_), ("back", back), ("shade", shaded)):
    B.symbol("StampBook_" + name, (0, 0, 760, 600) if name == "back" else (380, 0, 380, 600), draw, index=False)


def use(a, name, part, k=1.0, o=1):
    """A part that turns about the spine at x 380: k is its width, below 0 it lies at the left."""
    a.open(data_name=name, transform=f"translate(380 0) scale({k:g} 1)", **({"opacity": o} if o != 1 else {}))
    a.raw(f'<use href="#StampBook_{part}" transform="translate(-380 0)"/>')
    a.close()


def closed(a):
    """The right half of the back, as long as the album is shut."""
    a.path("M380 8H738Q758 8 758 28V600H380Z", INK, opacity=.35)
    a.path("M380 0H742Q760 0 760 18V578Q760 596 742 596H380Z", "#5A2C7C")
    corners(a, 760)


def corners(a, x):
    for y, t in ((0, 1), (596, -1)):
        a.path(f"M{x} {y + 52 * t}V{y + 18 * t}Q{x} {y} {x - 18} {y}H{x - 52}Z", GOLD)


def opening(k, part):
    return lambda a: (a.open(data_name="ground"), closed(a), a.close(), use(a, "right", "page"), use(a, "board", part, k))


def lying(leaf=None, part="page"):
    def draw(a):
        a.open(data_name="ground")
        a.raw('<use href="#StampBook_back"/>')
        a.close()
        use(a, "left", "page", -1)
        use(a, "right", "page")
        if leaf is not None:
            use(a, "leaf", part, leaf)
            use(a, "shade", "shade", leaf, round(1.02 - abs(leaf), 2))
    return draw


def half(k):
    """The cover has passed the spine: its inside, with the first page on it."""
    def draw(a):
        a.open(data_name="ground")
        closed(a)
        a.close()
        use(a, "right", "page")
        a.open(data_name="inside", transform=f"translate(380 0) scale({k:g} 1)")
        a.path("M0 0H362Q380 0 380 18V578Q380 596 362 596H0Z", "#6A3582")
        corners(a, 380)
        a.raw('<use href="#StampBook_page" transform="translate(-380 0)"/>')
        a.close()
    return draw


B.clip("StampBook", (0, 0, 760, 600), 55, [
    (1, "open", opening(1, "cover"), "linear"), (10, None, opening(.02, "cover")), (11, None, half(-.02), "ease"), (19, None, half(-1)), (20, None, lying()),
    (21, "flip", lying(1), "linear"), (27, None, lying(.02), "linear"), (28, None, lying(-.02), "ease"), (34, None, lying(-1)), (35, None, lying()),
    (36, "flipLeft", lying(-1), "linear"), (45, None, lying(-.02), "linear"), (46, None, lying(.02), "ease"), (54, None, lying(1)), (55, None, lying())])


def arrow(a):
    a.path("M40 8V56Q40 62 34 58L5 36Q0 32 5 28L34 4Q40 0 40 8Z", INK, opacity=.4)
    a.path("M40 6V52Q40 59 34 55L5 34Q0 29.500 5 25L34 3Q40 -1 40 6Z", a.lin((0, GOLD_L), (.6, GOLD), (1, GOLD_D)))
    a.stroke("M33 10L10 28", "#FFFBE6", 3, opacity=.8)


B.symbol("StampBook_Arrow", (0, 0, 44, 60), arrow)


# How the bag works: tap it on a line, and the thing stands in the profile
def demo(a):
    a.rect(0, 0, 400, 240, PLUM8, r=12)
    a.rect(14, 14, 372, 56, mix(PLUM6, INK, .5), r=9)
    a.rect(14, 14, 372, 54, "#5E4799", r=9)
    a.rect(66, 18, 150, 46, "#3C2A6E", r=7)
    piece(a, "content/i/avatars/clothes/beanie_001/item.svg", 40, 41, .72)
    a.rect(76, 28, 96, 8, LILAC, r=4, opacity=.8)
    a.rect(76, 44, 60, 7, LILAC, r=3.500, opacity=.4)
    a.rect(226, 26, 148, 32, "#2C1F55", r=8)
    a.rect(226, 26, 148, 29, "#8B70CC", r=8)
    a.rect(227.200, 27.200, 145.600, 26.600, "none", r=7, stroke=CREAM, stroke_width=2)
    a.raw('<use href="#Bag" transform="translate(246 41)"/>')
    field(a, "buttonText", (257, 28, 118, 22), 15.500, CREAM, "bragbag.button_add", 900)
    a.rect(14, 104, 372, 122, PLUM7, r=11)
    a.rect(14, 104, 372, 2, "#FFFFFF", opacity=.2)
    field(a, "profileText", (26, 108, 300, 22), 15.500, LILAC, "bragbag.title", 900)
    for i, f in enumerate(("beanie_001", "boots_001", "dress_001", "crown_001", "satchel_001")):
        x = 26 + i * 70
        a.rect(x, 136, 64, 78, GOLD if not i else PLUM6, r=9)
        a.rect(x + 2, 138, 60, 74, "#5A4395" if i else "#7559B8", r=7.500)
        piece(a, f"content/i/avatars/clothes/{f}/item.svg", x + 32, 175, .9)
    a.path(sparkle(86, 140, 9), GOLD_L)
    # The hand that taps.
    a.open(transform="translate(352 48) rotate(-14)")
    a.path("M-6 0Q-6 -7 0 -7T6 0V20L22 24Q28 26 27 33L24 50H-2L-14 32Q-17 26 -11 25L-6 29Z", INK, opacity=.35, transform="translate(2 3)")
    a.path("M-6 0Q-6 -7 0 -7T6 0V20L22 24Q28 26 27 33L24 50H-2L-14 32Q-17 26 -11 25L-6 29Z", CREAM)
    a.stroke("M12 22V30M19 24V31", LILAC, 1.800)
    a.close()


d = Art(0, 0, 400, 240)
d.defs.append(f'<symbol id="Bag" overflow="visible">{ico("W M-9 -1.500H9L10 8Q10 10.500 7.500 10.500H-7.500Q-10 10.500 -10 8Z|c2.200 M-5 0V-3.500Q-5 -8.500 0 -8.500T5 -3.500V0|G s(0,-3,5)")}</symbol>')
demo(d)
d.save("shops/bragbag-demo.svg")
entry("BragBag_Demo", "bragbag-demo.svg", None, 400, 240)
S.save()
B.save()


# A glass case on a stand; the buttons lie in its inner group
def case():
    a = Art(0, 0, 430, 500)
    a.open(id="bubble")
    a.open(id="inside")
    a.ell(220, 490, 120, 10, INK, opacity=.35)
    a.path("M150 446H290L312 482Q314 492 302 492H138Q126 492 128 482Z", a.lin((0, "#7E5190"), (.35, "#D3A3AE"), (.55, "#F2C9B8"), (1, "#7E5190"), across=True))
    a.path("M118 430H322V440Q322 450 312 450H128Q118 450 118 440Z", a.lin((0, GOLD_D), (.45, GOLD_L), (1, GOLD_D), across=True))
    a.circ(220, 240, 200, a.rad((0, "#8A6BC4", .82), (.7, "#4E3688", .86), (1, "#2E1E5A", .92)))
    a.glow(220, 250, 190, None, "#FFE3B0", .4)
    a.circ(220, 240, 198, "none", stroke="#D9CDF4", stroke_width=4, opacity=.75)
    a.stroke("M66 172Q96 90 176 66", "#FFFFFF", 9, opacity=.5)
    a.stroke("M54 214Q55 204 57 196", "#FFFFFF", 9, opacity=.5)
    a.stroke("M372 322Q346 372 300 400", "#FFFFFF", 5, opacity=.25)
    a.path("M206 42Q206 30 220 30T234 42Z", GOLD)
    a.circ(220, 28, 8, GOLD_L)
    for name, x, sx in (("Button_Arrow_Left", 158, 1), ("Button_Arrow_Right", 238, -1)):
        a.open(data_name=name, data_frames=3, data_button="true", transform=f"translate({x} 376)")
        for i, s in enumerate(("up", "over", "down")):
            a.open(data_frame=i + 1, data_label=s, **({"display": "none"} if i else {}))
            y, c = (3 if s == "down" else 0), {"up": PLUM6, "over": "#8B70CC", "down": "#4E3A88"}[s]
            a.rect(0, 2, 44, 42, "#241745", r=12)
            a.rect(0, y, 44, 40, c, r=12)
            if s == "over":
                a.rect(1.200, 1.200, 41.600, 37.600, "none", r=11, stroke=CREAM, stroke_width=2.200)
            a.stroke(f"M{22 + 4 * sx} {y + 11}L{22 - 5 * sx} {y + 20}L{22 + 4 * sx} {y + 29}", CREAM, 4.400)
            a.close()
        a.close()
    a.close()
    a.close()
    a.save("content/i/world/store/bubble.svg")


case()
