"""Parties: pictures of the list, the full room, the wizard's tiles, and the sister world's velvet rope."""
from art.shared.scenes import *

L = Lib("parties.svg", 1240, "#4A3780", CREAM)
WORLD = "content/i/world/events/"


def row(name, draw):
    """A picture of 80 x 46 for the list of events."""
    a = Art(0, 0, 80, 46, 3)
    cut(a, 0, 0, 80, 46, 6)
    dusk(a, 0, 0, 80, 46)
    draw(a)
    a.close()
    a.save(WORLD + name + ".svg")


def raised(a, x, y, c, turn, k=1.0):
    a.open(transform=f"translate({x} {y}) rotate({turn}) scale({k})")
    a.path("M-8 -11H8L5.500 9Q5 11 3 11H-3Q-5 11 -5.500 9Z", c)
    a.path("M3 -11H8L5.500 9Q5 11 3 11H1Z", shade(c))
    a.rect(-8.6, -12.5, 17.2, 3.6, CREAM, r=1.8)
    a.close()


def party(a):
    a.stroke("M-2 3Q40 16 82 3", INK, 1.2)
    for x, y, c in ((13, 13, CORAL), (40, 16, GOLD), (67, 13, GEM)):
        lantern(a, x, y, .42, c)
    a.stroke("M18 50L31 37", "#F0D9B8", 6)
    a.stroke("M62 50L49 37", "#F0D9B8", 6)
    raised(a, 33, 32, ROSE, 14, .72)
    raised(a, 47, 32, "#2E9FA6", -14, .72)
    a.path(sparkle(40, 24.5, 3.6), "#FFFBE6")


def tier(a, x, y, w, h, c=CREAM, ice="#FFB3CC"):
    a.rect(x - w / 2, y, w, h, c, r=2)
    a.rect(x + w * .22, y, w * .28, h, shade(c, .18), r=2)
    k = max(3, round(w / 7))
    q = w / k
    a.path(f"M{x - w / 2:.1f} {y + 1}H{x + w / 2:.1f}V{y + 4:.1f}" + "".join(f"a{q / 2:.2f} 3 0 0 1 {-q:.2f} 0" for _ in range(k)) + "Z", ice)


def top_hat(a, x, y, k, c=PLUM9):
    a.ell(x, y, 7.5 * k, 1.9 * k, c)
    a.rect(x - 4.6 * k, y - 9 * k, 9.2 * k, 9 * k, c, r=1)
    a.rect(x - 4.6 * k, y - 3.6 * k, 9.2 * k, 2 * k, ROSE)


def sun_hat(a, x, y, k):
    a.ell(x, y, 8 * k, 2.1 * k, "#F2A7BE")
    a.path(f"M{x - 4.8 * k:.1f} {y - .5 * k:.1f}Q{x - 4.8 * k:.1f} {y - 7 * k:.1f} {x} {y - 7 * k:.1f}T{x + 4.8 * k:.1f} {y - .5 * k:.1f}Z", "#FFD3DF")
    a.rect(x - 4.8 * k, y - 2.6 * k, 9.6 * k, 1.9 * k, CORAL)


def wedding(a):
    a.glow(40, 26, 40, 26, GLOW, .6)
    a.rect(12, 41, 56, 2.6, CREAM, r=1.3)
    tier(a, 40, 30, 42, 11)
    tier(a, 40, 20, 27, 10)
    top_hat(a, 33.5, 19.5, .92)
    sun_hat(a, 47, 19.5, .92)


def charm(a):
    a.glow(40, 24, 36, 24, "#C9B4FF", .7)
    pouch(a, 40, 27, .62)
    for x, y, s in ((16, 14, 4), (64, 12, 5), (70, 32, 3.4), (11, 33, 3)):
        a.path(sparkle(x, y, s), GOLD_L)


def pouch(a, x, y, k):
    a.open(transform=f"translate({x} {y}) scale({k})")
    a.path("M-9 -12Q-25 0 -23 14Q-21 24 -8 24H8Q21 24 23 14Q25 0 9 -12Z", "#7A4CB0")
    a.path("M5 -12H9Q25 0 23 14Q21 24 8 24H3Q16 14 5 -12Z", shade("#7A4CB0"))
    a.path("M-14 -25Q-7 -20 0 -25Q7 -20 14 -25Q14 -17 9 -12H-9Q-14 -17 -14 -25Z", "#9A6CD0")
    a.rect(-12, -14, 24, 5, GOLD, r=2.5)
    a.path(sparkle(0, 7, 10), GOLD_L)
    a.close()


def mask(a, x, y, k, c, flip=False):
    a.open(transform=f"translate({x} {y}) scale({-k if flip else k} {k})")
    a.path("M-19 -8Q-8 -14 0 -8Q8 -14 20 -9Q24 6 12 11Q4 12 0 5Q-4 12 -12 11Q-22 6 -19 -8Z", c)
    a.path("M0 -8Q8 -14 20 -9Q24 6 12 11Q4 12 0 5Z", shade(c, .2))
    a.ell(-8, 0, 5, 3.6, PLUM9)
    a.ell(9, 0, 5, 3.6, PLUM9)
    a.circ(-5.8, 0, 1.7, CREAM)
    a.circ(11.2, 0, 1.7, CREAM)
    a.path("M-14 -9Q-17 -25 -27 -23Q-25 -12 -19 -7Z", GOLD)
    a.close()


def masks(a):
    mask(a, 22, 25, .82, ROSE)
    mask(a, 58, 25, .82, "#2E9FA6", True)


for name, draw in (("party", party), ("wedding", wedding), ("charmparty", charm), ("veroziduda", masks)):
    row(name, draw)


# --- the room is full ---

def balloon(a, c, k=1.0):
    a.stroke("M0 17Q-5 30 2 44", CREAM, 1.3)
    a.ell(0, 0, 14 * k, 17 * k, c)
    a.path(f"M-3 {16 * k:.1f}H3L0 {21 * k:.1f}Z", c)
    a.ell(-5 * k, -6 * k, 3.4 * k, 5 * k, "#FFFFFF", opacity=.45)


def overflow():
    w, h = 500, 330
    k, left, down = .64, -6, 108  # the house stands small at the left; the rest is for words

    def back(a):
        cut(a, 0, 0, w, h, 16)
        dusk(a, 0, 0, w, h)
        stars(a, 0, 0, 130, 130, 14)
        a.rect(0, 286, w, 44, a.lin((0, "#46317A"), (1, "#271A4A")))
        a.open(transform=f"translate({left} {down}) scale({k})")
        wall = "#B8687F"
        a.rect(14, 74, 190, 222, a.lin((0, shade(wall, .15)), (1, wall)), r=4)
        a.rect(166, 74, 38, 222, shade(wall, .3), r=4)
        a.path("M4 82L109 22L214 82L206 92H12Z", PLUM8)
        a.path("M4 82L109 22L214 82L206 86L109 32L12 86Z", PLUM6)
        for x in (34, 148):  # every window has its share
            a.rect(x - 5, 106, 46, 58, shade(wall, .45), r=5)
            a.rect(x, 111, 36, 48, a.lin((0, "#FFF0B8"), (1, "#FFB45E")), r=2)
            a.rect(x - 8, 160, 52, 7, CREAM, r=3)
        a.circ(50, 132, 9, SKIN[3])
        a.path("M36 159Q38 142 50 142T64 159Z", "#2E8E96")
        a.stroke("M62 154L78 146L70 134", "#2E8E96", 7)
        a.open(transform="translate(160 134)")
        balloon(a, ROSE, .8)
        a.close()
        a.open(transform="translate(177 142)")
        balloon(a, GOLD, .72)
        a.close()
        a.stroke("M148 150L136 142L142 130", CORAL, 7)
        a.path(arch(72, 186, 74, 110), shade(wall, .5))
        a.path(arch(78, 192, 62, 104), "#FFD98E")
        a.glow(109, 240, 74, None, GLOW, .4)
        a.rect(64, 292, 92, 8, CREAM, r=3)
        a.close()
        a.rect(132, 22, 360, 286, "#1E1440", r=14, opacity=.78)  # calm: title, text, button
        a.close()

    def door(b):
        b.path("M0 104V31A31 31 0 0 1 62 31V104Z", "#2A8E96")
        b.path("M44 3A31 31 0 0 1 62 31V104H48Q54 50 44 3Z", shade("#2A8E96", .25))
        b.path(arch(17, 16, 28, 30), a_glass)
        b.circ(53, 62, 3.6, GOLD)
        b.rect(12, 58, 28, 5, shade("#2A8E96", .35), r=2)
        b.rect(12, 72, 28, 5, shade("#2A8E96", .35), r=2)

    def elbows(b):
        b.stroke("M2 40L-15 50L-3 62", GOLD, 9)
        b.circ(-2, 62, 4.6, SKIN[4])
        b.stroke("M60 58L78 66L66 80", ROSE, 9)
        b.circ(66, 80, 4.6, SKIN[1])
        b.path("M62 98H76Q78 104 70 104H62Z", CREAM)
        b.ell(31, -8, 12, 14, "#A98BF0")
        b.ell(27, -13, 3, 4.500, "#FFFFFF", opacity=.5)
    a_glass = "#FFE7A8"
    L.head.symbol("party_full", back)
    L.head.symbol("party_door", door)
    L.head.symbol("party_elbows", elbows)
    L.head.symbol("party_balloon", lambda b: balloon(b, CORAL, 1.1))

    def at(sx, sy, bx, by, out=1):
        def draw(a):
            a.use("party_full")
            for name, x, y, kx, ky, o in (("elbows", 78, 192, 1, 1, out), ("door", 78 + 31 * (1 - sx), 192 + 104 * (1 - sy), sx, sy, 1), ("balloon", bx, by, 1, 1, 1 if by < 190 else 0)):
                a.open(data_name=name, transform=f"translate({left + k * x:.1f} {down + k * y:.1f}) scale({k * kx:.3f} {k * ky:.3f})", **({"opacity": o} if o != 1 else {}))
                a.use("party_" + name)
                a.close()
        return draw
    # At rest the door bulges; it closes, is squeezed, and one balloon gets away.
    L.clip("MC_charmparty_overflow", (0, 0, w, h), 20, [(1, None, at(1.14, 1.02, 109, 196), "ease"), (5, None, at(.98, 1, 109, 196), "ease"), (8, None, at(1.2, 1.04, 109, 189), "ease"),
                                                        (11, None, at(1.06, 1, 122, 140), "ease"), (15, None, at(1.14, 1.02, 146, 70), "ease"), (20, None, at(1.12, 1.01, 176, -20), None)], keep=True)


overflow()


def logo(a):
    a.rect(0, 0, 150, 90, "#FFFFFF", fill_opacity=0)
    cut(a, 0, 0, 150, 90)
    a.glow(75, 56, 62, 34, CORAL_L, .7)
    lantern(a, 75, 56, 1.32, CORAL, glow=False)
    a.path("M52 31L48 8L63 18L75 4L87 18L102 8L98 31Q75 38 52 31Z", GOLD)
    a.path("M84 34Q92 33 98 31L102 8L90 16Z", GOLD_D, opacity=.55)
    for x, y in ((48, 7), (75, 4), (102, 7)):
        a.circ(x, y, 3.2, CREAM)
    for x, y, s in ((20, 30, 7), (130, 26, 8), (28, 66, 5), (122, 66, 5)):
        a.path(sparkle(x, y, s), GOLD_L)
    a.close()


L.symbol("MC_charmparty_logo", (0, 0, 150, 90), logo)


# --- the wizard ---

def scene(draw):
    def full(a):
        cut(a, 0, 0, 126, 110, 10)
        dusk(a, 0, 0, 126, 86)
        stars(a, 0, 0, 126, 40, 14)
        a.rect(0, 82, 126, 28, "#4A3180")
        draw(a)
        a.close()
    return full


def chair(a, x, y, c, flip=1):
    a.open(transform=f"translate({x} {y}) scale({flip} 1)")
    a.rect(-2, -40, 4.6, 40, c, r=2)
    a.rect(-2, -20, 19, 5, c, r=2.5)
    a.rect(12, -17, 4, 17, shade(c), r=2)
    a.rect(-4, -41, 8.5, 14, lit(c, .3), r=3)
    a.close()


def table(a):
    """With a cake and a lamp on it; stands at y 101."""
    a.glow(63, 54, 60, None, GLOW, .4)
    chair(a, 16, 100, CORAL)
    a.ell(63, 101, 34, 4, INK, opacity=.3)
    a.rect(59, 68, 8, 32, WOOD_D)
    a.rect(48, 97, 30, 4, WOOD_D, r=2)
    a.rect(30, 62, 66, 7, CREAM, r=3)
    a.path("M32 68H94L90 78Q84 73 78 78Q71 73 63 78Q55 73 48 78Q42 73 36 78Z", "#F4E3D0")
    tier(a, 56, 48, 28, 14, "#8A4A6C", "#FFB3CC")
    a.circ(56, 45, 3.6, ROSE)
    a.rect(82, 44, 3, 18, BRASS_D)
    a.path("M76 44L80 32H87L91 44Z", "#FFE8AE")


def normal(a):
    wire(a, -6, 8, 132, 8, 14, 8, (GOLD_L, CORAL_L, GEM_L), 3)
    table(a)


def guests(a):
    """Below what one says of one's party. At the left hangs a picture of the place."""
    w, h, floor = 624, 150, 96
    cut(a, 0, 0, w, h, 10)
    night_street(a, w, h, floor)
    a.open(transform="translate(302 30) scale(1.060)")
    table(a)
    a.close()
    up, down = ((-27, -86, -34, -110), (27, -86, 34, -110)), ((-22, -70, -26, -52), (27, -84, 32, -108))
    for x, skin, hair, cut_, c, low, arms in ((176, 3, "#2A1B2E", "curls", GEM_D, {"skirt": GEM}, up), (252, 1, "#B5532E", "short", CORAL, {}, down),
                                              (474, 4, INK, "bob", GOLD, {"skirt": ROSE}, down), (546, 2, "#8A3F2C", "short", ROSE, {"hat": "top"}, up)):
        a.ell(x, 139, 22, 4, INK, opacity=.3)
        person(a, x, 137, .74, skin=skin, hair=hair, cut_=cut_, top=c, face="happy", arms=arms, flip=x > 400, **low)
    cat(a, 600, 141, .62)
    a.close()


L.symbol("Party_Guests", (0, 0, 624, 150), guests)


def chat(a):
    c = "#2A9AA0"
    a.ell(64, 102, 50, 5, INK, opacity=.3)
    a.rect(22, 60, 84, 34, c, r=11)
    a.rect(12, 72, 20, 28, lit(c, .3), r=8)
    a.rect(94, 72, 20, 28, shade(c), r=8)
    a.rect(28, 80, 70, 17, lit(c, .2), r=5)
    a.rect(62, 81, 2, 15, shade(c), opacity=.5)
    for x, y, w, q, tip in ((34, 34, 38, "#A33558", 1), (88, 26, 42, "#1B83FE", -1), (44, 12, 30, "#3ED401", 1), (96, 50, 28, "#D43DEC", -1)):
        a.rect(x - w / 2, y - 8, w, 16, q, r=7)
        a.path(f"M{x - 4 * tip} {y + 6}H{x + 5 * tip}L{x - 7 * tip} {y + 14}Z", q)
        for i in range(3):
            a.circ(x - 7 + i * 7, y, 1.9, CREAM)


def arch_of_flowers(a):
    a.glow(58, 60, 60, None, "#FFD09A", .6)
    a.stroke("M24 101V48Q24 14 58 14T92 48V101", "#3C7A5A", 9)
    r = a.r
    pts = [(24, y) for y in range(98, 44, -10)] + [(58 - 34 * math.cos(t / 10), 48 - 34 * math.sin(t / 10)) for t in range(3, 31, 3)] + [(92, y) for y in range(48, 102, 10)]
    for i, (x, y) in enumerate(pts):
        a.circ(round(x + r.uniform(-4, 4), 1), round(y + r.uniform(-3, 3), 1), 5.2, (ROSE_L, CREAM, CORAL, "#FFB3CC")[i % 4])
        a.circ(round(x + r.uniform(-2, 2), 1), round(y + r.uniform(-2, 2), 1), 1.8, GOLD)
    a.path("M42 110L50 84H66L74 110Z", CREAM, opacity=.5)
    a.ell(70, 102, 6, 3.6, "none", stroke=GOLD, stroke_width=2.6)
    a.path("M67 97L70 93L73 97L70 99.500Z", GEM_L)
    a.path(sparkle(77, 94, 4), "#FFFBE6")
    cat(a, 99, 104, .72)


for name, draw in (("Normal", normal), ("Chat", chat), ("Wedding", arch_of_flowers)):
    L.symbol("MC_Logo_Party_" + name, (0, 0, 126, 110), scene(draw))


def selector(edge):
    def draw(a):
        a.rect(0, 3, 150, 277, INK, r=13, opacity=.55)
        a.rect(0, 0, 150, 277, edge, r=13)
        q = 3 if edge == GOLD else 1.5
        a.rect(q, q, 150 - 2 * q, 277 - 2 * q, a.lin((0, PLUM6), (1, PLUM7)), r=13 - q)
    return draw


L.symbol("MC_EventMenu_Button_BigSelector", (0, 0, 150, 280), selector(PLUM5), data_slice="18 18 114 240")
L.symbol("MC_EventMenu_Button_BigSelector_Selected", (0, 0, 150, 280), selector(GOLD), data_slice="18 18 114 240")
point("MC_EventMenu_Button_Check", "ui/icons.svg", "check", 32, 32, keep=True)
point("MC_QV_Starrate", "ui/icons.svg", "star", 32, 32, keep=True)


# --- the sister world ---

def guard(a):
    """A very large, very polite man with a very small list."""
    sk, suit = SKIN[4], "#2A2050"
    a.ell(108, 314, 84, 9, INK, opacity=.35)
    for x in (62, 112):
        a.path(f"M{x} 214H{x + 44}L{x + 41} 306H{x + 3}Z", suit if x < 100 else shade(suit, .3))
        a.path(f"M{x - 6} 314Q{x - 6} 300 {x + 12} 300H{x + 42}V314Z", INK)
    a.path("M30 120Q34 84 76 80H140Q182 84 186 120L172 226Q108 240 46 226Z", suit)
    a.path("M140 80Q182 84 186 120L172 226Q150 232 128 233Q160 160 140 80Z", shade(suit, .35))
    a.path("M88 80L108 134L128 80Z", CREAM)
    a.path("M98 84H118L112 92L116 128L108 138L100 128L104 92Z", ROSE)
    a.path("M88 76L108 90L90 100ZM128 76L108 90L126 100Z", "#3B2F70")
    a.rect(90, 62, 36, 22, shade(sk, .25), r=8)
    a.path("M74 40Q74 8 108 8T142 40Q142 78 108 78T74 40Z", sk)
    a.path("M120 10Q142 14 142 40Q142 72 114 77Q132 44 120 10Z", shade(sk, .2))
    a.path("M74 36Q72 4 108 4T142 36Q134 18 108 18T74 36Z", "#1F171C")
    a.stroke("M88 40Q93 36 98 40M118 40Q123 36 128 40", INK, 3)
    a.stroke("M98 57Q108 65 118 57", "#5A2436", 3)
    a.circ(84, 52, 5, ROSE_L, opacity=.35)
    a.circ(132, 52, 5, ROSE_L, opacity=.35)
    a.stroke("M42 122L22 176L74 186", suit, 32)
    a.stroke("M42 122L22 176L74 186", lit(suit, .12), 26)
    a.circ(86, 186, 14, sk)
    a.stroke("M176 122L196 176L146 188", shade(suit, .35), 32)
    a.circ(136, 188, 14, shade(sk, .1))
    a.rect(102, 164, 17, 24, CREAM, r=2)
    for i in range(3):
        a.rect(105, 169 + i * 5, 11 - i * 3, 2, PLUM6)


def bouncer():
    w, h = 653, 342

    def back(a):
        cut(a, 0, 0, w, h, 16)
        a.rect(0, 0, w, h, a.lin((0, "#33205E"), (1, "#5B3480")))
        a.rect(0, 290, w, 52, "#271A4A")
        a.glow(110, 170, 210, 190, GLOW, .65)
        a.path(arch(16, 26, 190, 268), "#8E2F5C")
        a.path(arch(28, 38, 166, 256), a.lin((0, "#FFF9DE"), (1, "#FFC774")))
        a.path("M28 294H194L236 342H-10Z", GLOW, opacity=.45)
        a.rect(276, 30, 357, 262, "#1E1440", r=14, opacity=.6)
        a.close()

    def rope(b):
        b.stroke("M0 0Q44 40 88 0", ROSE_D, 11)
        b.stroke("M0 -2Q44 38 88 -2", ROSE, 7)
        b.circ(88, 0, 6, GOLD)
    L.head.symbol("rope_back", back)
    L.head.symbol("rope_guard", guard)
    L.head.symbol("rope_posts", lambda b: [(b.ell(x, 326, 18, 5, BRASS_D), b.rect(x - 4, 246, 8, 80, BRASS), b.circ(x, 242, 9, BRASS_L)) for x in (168, 256)])
    L.head.symbol("rope_rope", rope)

    def at(turn):
        def draw(a):
            a.use("rope_back")
            a.open(data_name="MC_charmparty_bodyguard", transform="translate(0 20)")
            a.use("rope_guard")
            a.close()
            a.use("rope_posts")
            a.open(data_name="rope", transform=f"translate(168 256) rotate({turn})")
            a.use("rope_rope")
            a.close()
        return draw
    L.clip("MC_Dialog_CharmParty_Bouncer", (0, 0, w, h), 20, [(1, None, at(-70), "ease"), (9, None, at(7), "ease"), (13, None, at(-4), "ease"), (16, None, at(1), "ease"), (20, None, at(0), None)], keep=True)


bouncer()


def guest(a):
    a.rect(0, 3, 160, 207, INK, r=13, opacity=.55)
    plate(a, 0, 0, 160, 207, 13, GOLD, a.lin((0, PLUM7), (1, PLUM9)))
    cut(a, 2, 2, 156, 100, 11)
    lantern(a, 80, 34, .9, CORAL, cord=16)
    a.close()
    field(a, "title", (10, 64, 140, 24), 15, CREAM, "You are in", 900, "middle")
    field(a, "text", (10, 90, 140, 56), 13, LILAC, "The room opens in a moment.", 700, "middle")


L.symbol("MC_charmparty_guest", (0, 0, 160, 210), guest)


def ticket(a):
    a.path("M6 0H184Q190 0 190 6V15A7 7 0 0 0 190 29V38Q190 44 184 44H6Q0 44 0 38V29A7 7 0 0 0 0 15V6Q0 0 6 0Z", "#E2B964")
    a.path("M7 2H183Q188 2 188 7V13.500A9 9 0 0 0 188 30.500V37Q188 42 183 42H7Q2 42 2 37V30.500A9 9 0 0 0 2 13.500V7Q2 2 7 2Z", "#FFF3D6")
    for i in range(6):
        a.rect(147, 5 + i * 6, 1.6, 3.4, "#D9B46A")
    a.path(icons.star(168, 22, 9), CORAL)


L.symbol("MC_bg_partypass", (0, 0, 190, 44), ticket)
L.symbol("MC_Logo_Party_Charm", (0, 0, 126, 110), scene(lambda a: (a.glow(63, 56, 60, None, "#C9B4FF", .7), pouch(a, 63, 62, 1.5), [a.path(sparkle(x, y, s), GOLD_L) for x, y, s in ((22, 30, 7), (104, 26, 8), (108, 72, 5), (18, 74, 5))])))
L.symbol("MC_Logo_Party_VeroZiduda", (0, 0, 126, 110), scene(lambda a: (mask(a, 34, 58, 1.28, ROSE), mask(a, 92, 58, 1.28, "#2E9FA6", True))))


def terrace(a):
    """Below a short list of parties: one that goes on already. Buttons stand on its floor."""
    w, h, floor = 975, 200, 114
    a.open(clip_path=a.clip(f"M0 0H{w}V{h - 14}Q{w} {h} {w - 14} {h}H14Q0 {h} 0 {h - 14}Z"))
    a.rect(0, 0, w, floor, a.lin((0, "#8A3F8C", 0), (1, "#8A3F8C", .5)))
    roofs(a, w, floor, 30, 62, "#4B3380", .4)
    a.rect(0, floor, w, h - floor, a.lin((0, "#5B4190"), (1, PLUM8)))
    for x in (0, 325, 650):
        wire(a, x, 34, x + 325, 34, 14, 13, (GOLD_L, CORAL_L, GEM_L), 2.8)
    a.ell(w / 2, floor + 28, 300, 20, a.rad((0, GLOW, .5), (1, GLOW, 0)))
    for x in (226, 770):
        street_lamp(a, x, floor + 20, 78, s=.9)
    up, out = ((-17, -72, -24, -92), (17, -72, 24, -92)), ((-20, -76, -32, -84), (20, -76, 32, -84))
    for x, skin, hair, cut_, top, low, arms, turn, more in (
            (330, 2, "#7A4A2E", "short", GEM, PLUM7, up, -6, {}), (402, 4, "#2B1B33", "curls", ROSE, PLUM8, out, 5, {"skirt": ROSE_D}),
            (474, 0, "#B5562E", "long", GOLD, PLUM7, up, 4, {"skirt": CORAL}), (546, 5, "#1C1338", "short", CREAM, GEM_D, out, -5, {"hat": "top"}),
            (620, 1, "#4A2F72", "bun", CORAL, PLUM8, up, 7, {}), (690, 3, "#2B1B33", "bob", LEAF, PLUM7, out, -4, {"hat": "beanie"})):
        a.ell(x, floor + 33, 22, 4, INK, opacity=.35)
        person(a, x, floor + 32, .66, skin=skin, hair=hair, cut_=cut_, top=top, low=low, arms=arms, face="happy", turn=turn, **more)
    cat(a, 262, floor + 32, .8)
    a.close()


L.symbol("Party_Terrace", (0, 0, 975, 200), terrace)
L.save()
