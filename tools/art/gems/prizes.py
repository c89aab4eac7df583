"""Prize centre: its frame, the choice of three tents, the wheel, the bubbler, a new level, and what is offered there."""
from art.shared.scenes import *

L = Lib("prizes.svg", 1400, "#4A3780", CREAM)
ROSY = "#E8577A"


def frame(a):
    w, h = 650, 525
    a.rect(0, 3, w, h - 3, INK, r=16)
    a.rect(0, 0, w, h - 4, PLUM5, r=15)
    a.rect(1.5, 1.5, w - 3, h - 7, PLUM9, r=13.5)
    a.path(f"M1.500 40V15Q1.500 1.500 15 1.500H{w - 15}Q{w - 1.5} 1.500 {w - 1.5} 15V40Z", a.lin((0, "#7355B8"), (1, "#4E3689")))
    a.rect(16, 3, w - 32, 1.6, "#FFFFFF", r=.8, opacity=.3)
    a.rect(1.5, 37.5, w - 3, 2.5, GOLD)


L.symbol("Dialog_BG", (0, 0, 650, 525), frame, data_slice="40 60 570 400")


# --- the choice: three tents ---

def tent(a, x, c, light):
    """One column; its words lie on x to x + 150."""
    a.glow(x + 75, 170, 150, 150, light, .3)
    a.path(f"M{x - 16} 456V112H{x + 166}V456Q{x + 166} 462 {x + 160} 462H{x - 10}Q{x - 16} 462 {x - 16} 456Z", "#2B1C55")
    a.rect(x - 10, 104, 170, 152, a.lin((0, mix(light, PLUM9, .7)), (1, mix(light, PLUM9, .45))))
    a.ell(x + 75, 190, 74, 66, a.rad((0, light, .5), (1, light, 0)))
    for s, e in ((x - 16, 1), (x + 166, -1)):  # curtains
        a.path(f"M{s} 106H{s + 26 * e}Q{s + 22 * e} 190 {s + 5 * e} 254H{s}Z", shade(c, .2))
        a.path(f"M{s} 106H{s + 11 * e}Q{s + 10 * e} 190 {s + 3 * e} 254H{s}Z", shade(c, .42))
    a.rect(x - 20, 251, 190, 9, lit(WOOD, .3), r=4)
    a.rect(x - 20, 256, 190, 4, WOOD_D, r=2)
    a.rect(x - 12, 260, 174, 198, a.lin((0, "#3B2A6B"), (1, "#2B1C55")), r=4)
    strip(a, x - 22, 86, 194, 18, [c, CREAM] * 5 + [c], 8)
    a.rect(x - 22, 84, 194, 6, INK, opacity=.18)
    a.rect(x - 12, 42, 174, 48, INK, r=12)
    a.rect(x - 12, 41, 174, 46, shade(c, .12), r=12)
    a.rect(x - 7, 46, 164, 36, PLUM9, r=8)
    for k in range(12):
        for y in (43.5, 84.5):
            a.circ(round(x - 2 + k * 14, 1), y, 1.7, "#FFF3C8")
    for y in (54, 64, 74):
        a.circ(x - 9.5, y, 1.7, "#FFF3C8")
        a.circ(x + 159.5, y, 1.7, "#FFF3C8")


def lights(a, name, x, text):
    a.open(data_name=name)
    a.rect(x, 52, 150, 34, "#FFFFFF", fill_opacity=0)
    a.glow(x + 75, 64, 84, 22, GOLD, .35)
    a.text(x + 75, 71.5, text, 20, "#D9532F", 900)
    a.text(x + 75, 70, text, 20, "#FFF0B8", 900)
    a.close()


def small_wheel(a, x, y, r=50):
    a.glow(x, y, 84, None, GLOW, .45)
    a.path(f"M{x - 6} {y}L{x - 26} {y + 66}H{x + 26}L{x + 6} {y}Z", WOOD_D)
    a.circ(x, y, r + 8, PLUM9)
    a.circ(x, y, r + 6, BRASS)
    cs = (CREAM, "#A98BF0", GEM, CREAM, CORAL, "#A98BF0", CREAM, GEM, GOLD, CORAL)
    for k, c in enumerate(cs):
        t, u = math.tau * k / 10 - .3, math.tau * (k + 1) / 10 - .3
        a.path(f"M{x} {y}L{x + r * math.cos(t):.1f} {y + r * math.sin(t):.1f}A{r} {r} 0 0 1 {x + r * math.cos(u):.1f} {y + r * math.sin(u):.1f}Z", c)
    a.path(f"M{x + r * .3:.1f} {y - r * .95:.1f}A{r} {r} 0 0 1 {x + r * .3:.1f} {y + r * .95:.1f}A{r * 1.5:.0f} {r * 1.5:.0f} 0 0 0 {x + r * .3:.1f} {y - r * .95:.1f}Z", PLUM8, opacity=.18)
    for k in range(16):
        t = math.tau * k / 16
        a.circ(round(x + (r + 3.4) * math.cos(t), 1), round(y + (r + 3.4) * math.sin(t), 1), 2, "#FFF9DE")
    a.circ(x, y, 13, PLUM9)
    a.circ(x, y, 11, GOLD)
    a.path(sparkle(x, y, 9), PLUM8)
    a.path(f"M{x - 8} {y - r - 15}H{x + 8}L{x} {y - r + 4}Z", ROSE)


BUBBLES = ((-22, 20, 15), (8, 26, 19), (27, 2, 12), (-6, -6, 12), (-26, -12, 9), (14, -22, 10), (-10, -32, 7), (6, -46, 5), (24, -38, 4))
TINTS = ("#FF9A7C", "#9DF3E6", "#FFE08A", "#C9B4FF", "#FFB3CC", "#9DF3E6", "#FFE08A", "#FF9A7C", "#C9B4FF")


def bubble(a, x, y, r, c, inside=True):
    a.circ(x, y, r, c, opacity=.5)
    a.circ(x, y, r - .7, "none", stroke=mix(c, "#FFFFFF", .6), stroke_width=1.3)
    a.stroke(f"M{x - r * .62:.1f} {y - r * .1:.1f}A{r * .64:.1f} {r * .64:.1f} 0 0 1 {x - r * .05:.1f} {y - r * .64:.1f}", "#FFFFFF", round(r * .17, 1))


def glass(a, x, y):
    """A tall glass full of bubbles."""
    a.glow(x, y, 84, None, GEM_L, .38)
    a.path(f"M{x - 44} {y - 38}L{x - 34} {y + 48}Q{x - 33} {y + 56} {x - 24} {y + 56}H{x + 24}Q{x + 33} {y + 56} {x + 34} {y + 48}L{x + 44} {y - 38}Z", "#12486A")
    a.path(f"M{x - 42} {y - 22}Q{x - 22} {y - 29} {x} {y - 22}T{x + 42} {y - 22}L{x + 33} {y + 46}Q{x + 32} {y + 53} {x + 24} {y + 53}H{x - 24}Q{x - 32} {y + 53} {x - 33} {y + 46}Z", a.lin((0, "#35B9C8"), (1, "#1B6C96")))
    for (dx, dy, r), c in zip(BUBBLES, TINTS):
        bubble(a, x + dx, y + dy, r, c)
    put(a, "gem", x + 8, y + 27, .6)
    put(a, "coin", x - 22, y + 21, .5)
    a.path(f"M{x - 37} {y - 34}L{x - 29} {y + 38}", "none", stroke="#FFFFFF", stroke_width=3, stroke_linecap="round", opacity=.35)
    a.rect(x - 47, y - 42, 94, 6, "#BFF3F0", r=3)
    a.stroke(f"M{x + 20} {y - 38}L{x + 40} {y - 72}L{x + 52} {y - 76}", CORAL, 5)
    a.stroke(f"M{x + 25} {y - 46}L{x + 28} {y - 51}M{x + 33} {y - 59.5}L{x + 36} {y - 64.5}", CREAM, 5)


def machine(a):
    """130 x 120, from (0, 0): brass, three reels. Lever and reels are drawn over it."""
    a.ell(62, 116, 60, 4, INK, opacity=.35)
    a.path("M8 114V32Q8 6 36 6H88Q116 6 116 32V114Q116 118 112 118H12Q8 118 8 114Z", a.lin((0, BRASS_L), (.35, BRASS), (1, BRASS_D)))
    a.path("M92 6Q116 7 116 32V114Q116 118 112 118H98Q104 60 92 6Z", BRASS_D, opacity=.5)
    a.path("M20 34Q20 13 40 13H84Q104 13 104 34Z", PLUM8)
    a.path(sparkle(62, 24, 9), GOLD_L)
    for x in (34, 46, 78, 90):
        a.circ(x, 25, 2.4, "#FFF3C8")
    a.rect(16, 40, 92, 44, PLUM9, r=7)
    a.rect(14, 92, 96, 18, shade(BRASS_D, .15), r=6)
    a.rect(34, 96, 56, 9, PLUM9, r=4)
    a.rect(14, 8, 60, 2.4, "#FFFFFF", r=1.2, opacity=.4)


def reels(a, icons_=None, blur=0):
    for i in range(3):
        x = 20 + i * 29
        a.rect(x, 44, 26, 36, a.lin((0, "#CFC0E6"), (.25, CREAM), (.75, CREAM), (1, "#CFC0E6")), r=3)
        if icons_:
            put(a, icons_[i], x + 13, 62, .74)
        else:
            for k in range(4):
                c = (ROSE, GOLD, GEM_D, "#A98BF0")[(k + i + blur) % 4]
                a.rect(x + 4, 46 + k * 8.5 + (blur * 3 + i * 2) % 5, 18, 4.5, c, r=2, opacity=.6)


def lever(a, y):
    a.rect(114, 58, 8, 18, BRASS_D, r=3)
    a.stroke(f"M120 68L125 {y + 6}", "#D8CDEB", 4.4)
    a.circ(124, y, 6, ROSE)
    a.circ(122.5, y - 1.8, 1.8, ROSE_L)


def jackpot(a):
    def frame_(y, blur=None):
        def draw(b):
            b.use("pm_machine")
            reels(b, ("gem", "star", "heart") if blur is None else None, blur or 0)
            lever(b, y)
        return draw
    keys = [(1, None, frame_(30)), (3, None, frame_(52)), (5, None, frame_(84)), (7, None, frame_(84, 0)), (9, None, frame_(66, 1)), (11, None, frame_(42, 2)), (13, None, frame_(30, 3))]
    keys += [(f, None, frame_(30, k % 4)) for k, f in enumerate(range(15, 25, 2))]
    clip(a, "jackpotMachine", 24, keys, transform="translate(451 92)")


L.head.symbol("pm_machine", machine)


def cards(a, x, y):
    """What hangs on the wheel, below its button."""
    for dx, turn, c, star in ((-34, -9, "#8467C4", GOLD), (34, 9, "#23838C", GOLD), (0, 0, "#FBE3B4", GOLD_D)):
        a.open(transform=f"translate({x + dx} {y + abs(dx) / 12:.1f}) rotate({turn})")
        a.rect(-13, -16, 26, 34, shade(c, .42), r=4)
        a.rect(-13, -17, 26, 33, a.lin((0, lit(c, .3)), (1, c)), r=4)
        a.path(icons.star(0, -1, 9), star)
        a.close()


def loose_bubbles(a, x, y):
    for dx, dy, r, c in ((-38, 3, 12, TINTS[0]), (-8, -4, 16, TINTS[1]), (26, 2, 13, TINTS[3]), (50, -9, 7, TINTS[2]), (-56, -12, 5, TINTS[4])):
        bubble(a, x + dx, y + dy, r, c)
    put(a, "gem", x - 8, y - 4, .45)
    put(a, "coin", x + 26, y + 2, .4)
    put(a, "heart", x - 38, y + 3, .36)


def choose(a):
    cut(a, 0, 0, 630, 475)
    a.rect(0, 0, 630, 475, a.lin((0, "#1B1340"), (.7, "#432A78"), (1, "#35245F")))
    stars(a, 0, 0, 630, 90, 40, .6)
    a.path("M0 430Q160 418 315 424T630 430V475H0Z", "#241748")
    wire(a, -6, 6, 158, 6, 8, 7, (GOLD, CORAL, GEM_L), 2.4)
    wire(a, 472, 6, 636, 6, 8, 7, (GOLD, CORAL, GEM_L), 2.4)
    tent(a, 33, CORAL, "#FFC98A")
    tent(a, 237, "#2E9FA6", "#8FE8E0")
    tent(a, 441, ROSY, "#FFB49A")
    small_wheel(a, 108, 172)
    glass(a, 312, 186)
    cards(a, 108, 422)
    loose_bubbles(a, 312, 424)
    a.close()
    a.rect(441, 220, 150, 34, PLUM9, r=8, opacity=.72)
    jackpot(a)
    field(a, "choose", (60, 12, 510, 26), 18, CREAM, "Choose your luck", 900, "middle")
    lights(a, "title_PrizeWheel", 33, "PRIZE WHEEL")
    lights(a, "title_TheBubbler", 237, "THE BUBBLER")
    lights(a, "title_Jackpot", 441, "JACKPOT")
    field(a, "wheel_description", (33, 272, 150, 74), 13, CREAM, "Thirty cards. One is yours.", 700, "middle")
    field(a, "bubbler_description", (237, 272, 150, 74), 13, CREAM, "Pop a bubble and keep what is in it.", 700, "middle")
    field(a, "jackpot_subtitle", (441, 262, 150, 38), 13, GOLD_L, "One try an hour", 900, "middle")
    field(a, "use1vesk", (441, 300, 150, 38), 13, CREAM, "Costs 1 Vesk", 700, "middle")


L.symbol("Choose_Mechanism_Dialog", (0, 0, 630, 475), choose)


# --- the wheel: a chandelier seen from below ---

def ring(a, x, y):
    """Where the prize stands: two spotlights meet there, and lamps run round its edge."""
    for e in (-1, 1):
        a.path(f"M{x + 300 * e:.0f} 40L{x + 322 * e:.0f} 48L{x + 120 * e:.0f} {y}H{x - 210 * e:.0f}Z", a.lin((0, GLOW, .3), (1, GLOW, .05)))
    a.path(f"M{x - 262} {y}V{y + 15}A262 19 0 0 0 {x + 262} {y + 15}V{y}Z", a.lin((0, "#B23A63"), (1, "#6B2350")))
    a.ell(x, y, 262, 19, GOLD_D)
    a.ell(x, y - 2, 262, 19, GOLD)
    a.ell(x, y - 2, 255, 16.5, "#5E469A")
    a.ell(x, y - 2, 250, 15.5, a.rad((0, "#E9B7C9"), (.5, "#A46AB0"), (1, "#5E469A")))
    for k in range(21):
        t = math.pi * (k + .5) / 21
        a.circ(round(x + 257 * math.cos(t), 1), round(y + 9 + 19 * math.sin(t), 1), 3, "#FFF0B8")


def watchers(a, h):
    """Heads before the ring, and somebody with ears."""
    for x, y, r, bun in ((92, 578, 20, 0), (146, 586, 22, 1), (204, 592, 19, 0), (580, 592, 20, 1), (640, 584, 22, 0), (700, 578, 19, 0)):
        a.path(f"M{x - 2 * r} {h}Q{x - 2 * r} {y + r} {x} {y + r * .7:.0f}T{x + 2 * r} {h}Z", INK)
        a.circ(x, y - 2, r, "#8A5AA0")
        a.circ(x, y, r, INK)
        if bun:
            a.circ(x, y - r - 4, 8, INK)
    cat(a, 260, 604, 1.1, eyes=None)


def big_top(a):
    w, h = 788, 594
    cut(a, 0, 0, w, h)
    a.rect(0, 0, w, h, "#3A2468")
    cx, cy = w / 2, -150
    for k in range(22):  # the cloth: stripes from the mast
        t, u = math.pi * k / 22, math.pi * (k + 1) / 22
        if k % 2:
            a.path(f"M{cx:.0f} {cy}L{cx + 1300 * math.cos(t):.0f} {cy + 1300 * math.sin(t):.0f}L{cx + 1300 * math.cos(u):.0f} {cy + 1300 * math.sin(u):.0f}Z", "#432A76")
    a.rect(0, 0, w, h, a.lin((0, INK, .42), (.3, INK, .06), (.75, INK, .12), (1, INK, .6)))
    a.ell(cx, 210, 420, 250, a.rad((0, GLOW, .26), (.5, "#E0739A", .12), (1, "#E0739A", 0)))
    a.path(f"M0 542Q{cx:.0f} 518 {w} 542V{h}H0Z", "#3B2768")
    a.path(f"M0 542Q{cx:.0f} 518 {w} 542V547Q{cx:.0f} 523 0 547Z", "#7A4A8E", opacity=.6)
    ring(a, cx, 553)
    watchers(a, h)
    for x0, e in ((0, 1), (w, -1)):  # curtains at the sides
        a.path(f"M{x0} 0H{x0 + 74 * e}Q{x0 + 62 * e} 260 {x0 + 22 * e} 420Q{x0 + 40 * e} 500 {x0 + 30 * e} {h}H{x0}Z", "#8E2F5C")
        a.path(f"M{x0} 0H{x0 + 40 * e}Q{x0 + 34 * e} 260 {x0 + 12 * e} 420Q{x0 + 20 * e} 500 {x0 + 14 * e} {h}H{x0}Z", "#6B2350")
        a.rect(min(x0, x0 + 30 * e), 414, 30, 11, GOLD, r=5)
    strip(a, -8, 0, w + 16, 20, ["#B23A63", "#F3D9C4"] * 13 + ["#B23A63"], 12)
    a.rect(0, 0, w, 6, GOLD_D)
    for x in range(3):
        wire(a, 20 + x * 250, 30, 268 + x * 250, 30, 16, 10, (GOLD_L, CORAL_L, GEM_L), 3.2)
    a.close()


L.symbol("PrizeWheel_Background", (0, 0, 788, 594), big_top)


M = 227  # the ring's middle: its cards begin at their left edge, so it is half a card further right


def rim(sign, lift, h, r=1.0):
    """A band of the ring: near (-1) or far (1) half, lift above it, h high."""
    y0, y1 = -lift, -lift + h
    rx, ry = 192 * r, 50 * r
    s = 1 if sign < 0 else 0
    return (f"M{M - rx:.1f} {y0}A{rx:.1f} {ry:.1f} 0 0 {s} {M + rx:.1f} {y0}V{y1}A{rx:.1f} {ry:.1f} 0 0 {1 - s} {M - rx:.1f} {y1}Z")


def far_rim(a):
    a.ell(M, 0, 178, 48, a.rad((0, "#FFE3A0", .75), (.6, "#F2A45E", .35), (1, "#8A3F6C", .25)))
    a.path(rim(1, 8, 15), a.lin((0, BRASS_D), (1, "#7A4524")))
    a.path(rim(1, 8, 3), BRASS)


def hub(a):
    for k in range(8):  # arms to the rim
        t = math.tau * (k + .5) / 8
        x, y = M + 184 * math.cos(t), 46 * math.sin(t)
        a.stroke(f"M{M} -14Q{M + 90 * math.cos(t):.0f} {-34 + 26 * math.sin(t):.0f} {x:.0f} {y - 4:.0f}", BRASS_D if math.sin(t) > 0 else BRASS, 4.2)
    a.path(f"M{M - 8} -80H{M + 8}V-20H{M - 8}Z", a.lin((0, BRASS_L), (.5, BRASS), (1, BRASS_D), across=True))
    a.glow(M, -6, 96, 56, GLOW, .8)
    a.path(f"M{M - 48} -22Q{M - 46} 24 {M} 24T{M + 48} -22Z", a.lin((0, "#FFB45E"), (.5, "#FFE3A0"), (1, "#FFF8DC")))
    a.path(f"M{M + 20} -22H{M + 48}Q{M + 46} 18 {M + 8} 24Q{M + 26} 6 {M + 20} -22Z", "#E5803E", opacity=.4)
    a.rect(M - 54, -28, 108, 9, BRASS, r=4.5)
    a.rect(M - 54, -28, 108, 3, BRASS_L, r=1.5)
    a.circ(M, 26, 5, BRASS)


def near_rim(a):
    a.path(rim(-1, 12, 17), a.lin((0, BRASS_L), (.4, BRASS), (1, BRASS_D)))
    a.path(rim(-1, 12, 3.5), "#FFF0B8", opacity=.9)
    a.path(rim(-1, -2, 3), "#8A5420")


def sections():
    box = (35, -80, 384, 130)
    L.symbol("BackSection", box, far_rim, keep=True)
    L.symbol("MiddleSection", box, hub, keep=True)
    L.symbol("ForwardSection", box, near_rim, keep=True)


sections()


def on_rim(t):
    """A place on the near rim; t from 0, left, to 1."""
    q = math.pi * (1 - t)
    return M + 190 * math.cos(q), -3.5 - 50 * math.sin(q)


def top_light(phase):
    def draw(a):
        for k in range(19):
            x, y = on_rim((k + .5) / 19)
            on = phase is None or (k + phase) % 3 == 0
            if on:
                a.ell(round(x, 1), round(y, 1), 9 if phase is not None else 7, 8, GLOW, opacity=.38)
            a.circ(round(x, 1), round(y, 1), 3.2, "#FFFBE6" if phase is not None and on else "#FFE3A0" if phase is None else "#C98A3C")
    return draw


L.clip("Top_Light", (35, -60, 384, 60), 12, [(1, None, top_light(None))] + [(f, None, top_light(-k % 3)) for k, f in enumerate((2, 4, 6, 8, 10, 12))], keep=True)


def vesk_final(a):
    """The token's mark stands on the hub; its origin is that of the ring."""
    cx, cy = M, -100

    def disc(b):
        b.circ(cx, cy + 2, 43, "#7A4524")
        b.circ(cx, cy, 43, b.lin((0, BRASS_L), (.5, BRASS), (1, BRASS_D)))
        b.circ(cx, cy, 30, PLUM9)
    L.head.symbol("pm_disc", disc)

    def gleam(f):
        def draw(b):
            b.use("pm_disc")
            b.circ(cx, cy, 27, b.lin((0, "#FF9A57"), (1, "#F0574F")))
            b.circ(cx, cy, 19, PLUM9)
            b.path(sparkle(cx, cy, 16), GOLD_L)
            if f:
                b.path(sparkle(cx - 24 + f * 8, cy - 12 + f * 4, 4 + 3 * (3 - abs(3 - f))), "#FFFFFF")
        return draw

    def ring(f):
        def draw(b):
            for k in range(12):
                t = math.tau * k / 12
                on = f is None or (k + f) % 3 == 0
                b.circ(round(cx + 36 * math.cos(t), 1), round(cy + 36 * math.sin(t), 1), 3.1, "#FFFBE6" if on else "#A8691F")
        return draw
    clip(a, "gleam", 12, [(1, None, gleam(0))] + [(f, None, gleam(k + 1)) for k, f in enumerate((2, 4, 6, 8, 10))] + [(12, None, gleam(0))])
    clip(a, "lamps", 12, [(1, None, ring(None))] + [(f, None, ring(-k % 3)) for k, f in enumerate((2, 4, 6, 8, 10, 12))])


L.symbol("VESK_Final", (M - 45, -145, 90, 90), vesk_final, keep=True)


def hanger(a):
    for x in (12, 58):
        for k in range(7):
            a.ell(x, 4.5 + k * 7.6, 2, 3.5, "none", stroke=BRASS_L if k % 2 else BRASS, stroke_width=1.5)
    a.rect(0, 0, 70, .8, "#FFFFFF", fill_opacity=0)


L.symbol("PrizeWheel_hanger", (0, 0, 70, 55), hanger)


def card_back(a, c, ink, text, k=1.0):
    w = 70 * k
    x = 35 - w / 2
    a.rect(x, 2, w, 86, shade(c, .42), r=8 * min(1, k + .2))
    a.rect(x, 0, w, 85, a.lin((0, lit(c, .3)), (1, c)), r=8 * min(1, k + .2))
    if k > .3:
        a.rect(x + 4 * k, 4, w - 8 * k, 77, "none", r=5, stroke=mix(c, ink, .35), stroke_width=1.2)
        a.open(transform=f"translate(35 32) scale({k:.2f} 1)")
        a.path(icons.star(0, 1.5, 18), mix(c, ink, .28) if ink == INK else mix(c, "#FFFFFF", .35))
        a.path(icons.star(0, 0, 18), GOLD if ink != INK else GOLD_D)
        a.close()
    field(a, "text", (4, 57, 62, 20), 14, ink, text, 900, "middle", **({"transform": f"translate({35 - 35 * k:.2f} 0) scale({k} 1)"} if k < 1 else {}))


def card_face(a, c, k=1.0):
    w = 70 * k
    x = 35 - w / 2
    a.rect(x, 2, w, 86, shade(c, .42), r=8 * min(1, k + .2))
    a.rect(x, 0, w, 85, a.lin((0, lit(c, .3)), (1, c)), r=8 * min(1, k + .2))
    if k > .2:
        a.rect(x + 4 * k, 4, w - 8 * k, 77, PAPER, r=5)


for name, c, ink, text in (("white", "#FBE3B4", INK, "COINS"), ("brown", "#8467C4", CREAM, "HOME"), ("green", "#23838C", CREAM, "GEAR")):
    L.clip(f"PrizeWheel_{name}panel", (0, 0, 70, 88), 11, [(1, None, lambda a: card_back(a, c, ink, text))]
           + [(f, None, lambda a, k=k: card_back(a, c, ink, text, k)) for f, k in ((2, .82), (3, .56), (4, .3), (5, .08))]
           + [(f, None, lambda a, k=k: card_face(a, c, k)) for f, k in ((6, .12), (7, .34), (8, .6), (9, .82), (10, .95), (11, 1))])


# --- the bubbler ---

def weed(a, x, y, h, c, lean=0):
    d = f"M{x} {y}"
    for k in range(4):
        e = 9 if k % 2 else -9
        d += f"Q{x + e + lean * k / 4:.0f} {y - h * (k + .5) / 4:.0f} {x + lean * (k + 1) / 4:.0f} {y - h * (k + 1) / 4:.0f}"
    a.stroke(d, c, 7)


def under_water(a):
    w, h = 630, 475
    cut(a, 0, 0, w, h)
    a.rect(0, 0, w, h, a.lin((0, "#1F6F8C"), (.35, "#1D4C7C"), (.8, "#2A2C66"), (1, "#231850")))
    for x, q in ((60, 70), (190, 46), (330, 90), (500, 50)):
        a.path(f"M{x} 0H{x + q}L{x + q - 60} {h}H{x - 130}Z", a.lin((0, "#9DF3E6", .13), (1, "#9DF3E6", 0)))
    a.path("M0 372Q90 330 190 366T400 372T630 340V475H0Z", "#26306A")
    a.path("M0 420Q120 396 280 416T630 404V475H0Z", "#241C54")
    for x, y, k in ((64, 418, 1.0), (566, 410, 1.1), (468, 384, .62), (176, 384, .56)):  # lamps that still burn
        a.glow(x, y - 98 * k, 84 * k, None, GLOW, .5 * k)
        a.rect(x - 2.6 * k, y - 88 * k, 5.2 * k, 90 * k, "#141034", r=2)
        a.circ(x, y - 98 * k, 13 * k, a.rad((0, "#FFF9DE"), (1, "#F7BE6C")), opacity=round(.45 + .45 * k, 2))
        a.rect(x - 9 * k, y - 115 * k, 18 * k, 5 * k, "#141034", r=2)
        a.rect(x - 8 * k, y - 88 * k, 16 * k, 4 * k, "#141034", r=2)
    for x, y, hh, c, e in ((14, 430, 150, "#1F6E74", 14), (34, 434, 96, "#2A8A80", -8), (104, 430, 70, "#1F6E74", 10), (612, 426, 170, "#1F6E74", -16), (594, 430, 104, "#2A8A80", 8), (526, 428, 64, "#1F6E74", -8)):
        weed(a, x, y, hh, c, e)
    a.open(transform="translate(388 366)", opacity=.75)  # a fish that reads by lamplight
    a.path("M-16 0Q-6 -11 8 -8Q17 -5 20 0Q17 5 8 8Q-6 11 -16 0L-27 -8V8Z", CORAL)
    a.circ(12, -2, 1.8, INK)
    a.close()
    for x, y, r in ((150, 60, 5), (158, 92, 3), (146, 118, 2.4), (470, 130, 4), (478, 160, 2.6), (300, 40, 3)):
        a.circ(x, y, r, "none", stroke="#BFF3F0", stroke_width=1, opacity=.4)
    a.rect(0, 430, w, 45, "#1C1440")
    a.rect(0, 430, w, 1.6, "#5FB8C0", opacity=.5)
    a.close()


L.symbol("Bubbler_Background", (0, 0, 630, 475), under_water)


def vesk_bubble(a):
    a.open(data_name="body")
    a.circ(25, 25, 25, a.rad((0, "#3A3A3A"), (.72, "#444444"), (.9, "#6E6E6E"), (1, "#B0B0B0")))
    a.circ(25, 25, 24.3, "none", stroke="#CFCFCF", stroke_width=1.2)
    a.path("M5.800 20Q7.300 8 18.500 5.300Q11.500 9.500 8.800 19Q7.300 23.500 5.800 20Z", "#F2F2F2")
    a.close()
    field(a, "amount", (5, 9.5, 40, 24), 20, "#FFFFFF", "5", 900, "middle")
    field(a, "vesk", (5, 30.5, 40, 13), 10, "#FFFFFF", "Vesk", 900, "middle")


L.symbol("VeskBubble", (0, 0, 50, 50), vesk_bubble)


def pop(f):
    def draw(a):
        a.rect(0, 0, 108, 108, "#FFFFFF", fill_opacity=0)
        q = f / 9
        if f < 5:
            a.circ(54, 54, round(25 + 18 * q * 1.6, 1), "none", stroke="#EAFFFB", stroke_width=round(5 * (1 - q * 1.7), 1), opacity=round(1 - q, 2))
        for k in range(10):
            t = math.tau * k / 10 + .2
            d = 22 + (30 + 8 * (k % 3 - 1)) * (1 - (1 - q) ** 2) * (.86 if k % 2 else .72)
            x, y = 54 + d * math.cos(t), 54 + d * math.sin(t) + 5 * q * q
            s = (1 - q) * (5.2 if k % 2 else 7.5) + .6
            if k % 2:
                a.circ(round(x, 1), round(y, 1), round(s * .8, 1), "#BFF3F0", opacity=round(1 - q * .7, 2))
            else:
                a.path(sparkle(round(x, 1), round(y, 1), round(s, 1)), GOLD_L, opacity=round(1 - q * .5, 2))
    return draw


L.clip("VeskBubble_Pop", (0, 0, 108, 108), 10, [(f + 1, None, pop(f)) for f in range(9)] + [(10, None, lambda a: a.rect(0, 0, 108, 108, "#FFFFFF", fill_opacity=0))])


def intro(a):
    a.rect(0, 3, 360, 147, INK, r=16, opacity=.6)
    plate(a, 0, 0, 360, 146, 15, GOLD, a.lin((0, PLUM7), (1, PLUM8)), 2)


L.symbol("introDialog", (0, 0, 360, 150), intro)


# --- a new level ---

def award(a):
    w, h = 630, 475
    cut(a, 0, 0, w, h)
    a.rect(0, 0, w, h, a.lin((0, "#1B1340"), (.6, "#3F2776"), (1, "#6B3A86")))
    stars(a, 0, 0, w, 300, 70, .7)
    a.glow(315, 240, 330, 220, "#E0739A", .3)
    a.path("M0 440Q150 408 320 428T630 420V475H0Z", "#2A1B52")
    for x, w_, h_ in ((14, 44, 52), (62, 34, 32), (538, 36, 36), (578, 42, 58)):
        house(a, x, 446, w_, h_, "#3B2768", "#2A1B52", ((w_ / 2 - 5.5, h_ - 8),))
    for x in range(3):
        wire(a, -10 + x * 220, 4, 205 + x * 220, 4, 13, 9, (GOLD_L, CORAL_L, GEM_L, "#C9B4FF"), 3)
    a.close()


L.symbol("prize_choose_BG", (0, 0, 630, 475), award)


def burst_rays(a):
    rays = ""
    for i in range(16):
        t = math.tau * i / 16
        rays += f"M0 0L{312 * math.cos(t - .07):.0f} {232 * math.sin(t - .07):.0f}L{312 * math.cos(t + .07):.0f} {232 * math.sin(t + .07):.0f}Z"
    a.path(rays, a.rad((0, GOLD_L, .6), (.6, GOLD_L, .35), (1, GOLD_L, 0)))


def burst_stars(a):
    r = random.Random(5)
    for i in range(30):
        t, d = math.tau * i / 30 + r.uniform(-.08, .08), r.uniform(.52, .97)
        x, y, s = round(300 * d * math.cos(t), 1), round(215 * d * math.sin(t), 1), round(r.uniform(6, 14), 1)
        if abs(x) > 130:  # words stand in the middle
            a.path(icons.star(x, y, s) if i % 3 == 0 else sparkle(x, y, s), (GOLD, CORAL_L, GEM_L, "#FFF6D6", "#C9B4FF")[i % 5])


L.head.symbol("burst_rays", burst_rays)
L.head.symbol("burst_stars", burst_stars)


def burst(k, rays, stars_):
    """Sparks fly out, then hang in the air."""
    def draw(a):
        a.rect(0, 0, 630, 475, "#FFFFFF", fill_opacity=0)
        for name, o in (("rays", rays), ("stars", stars_)):
            a.open(data_name=name, transform=f"translate(315 232) scale({k})", opacity=o)
            a.use("burst_" + name)
            a.close()
    return draw


L.clip("levelAward_burst", (0, 0, 630, 475), 16, [(1, None, burst(.1, .4, 1), "linear"), (4, None, burst(.66, 1, 1), "linear"), (8, None, burst(.94, .8, 1), "ease"), (16, None, burst(1, .4, .75))])


def award_card(a):
    a.rect(0, 3, 190, 247, "#C99A4A", r=14)
    a.rect(0, 0, 190, 246, GOLD, r=14)
    a.rect(3, 3, 184, 240, "#FFF6E2", r=11.5)
    a.circ(95, 86, 62, a.rad((0, "#FFE7A8"), (.7, "#FFEFC8"), (1, "#FFF6E2")))
    a.rect(24, 152, 142, 1.6, "#E8CF9C", r=.8)


L.symbol("levelAward_itemBackground", (0, 0, 190, 250), award_card)


# --- scratch cards: the silver, with the comet that has been coming for as long as anybody remembers ---

def silver(a):
    a.rect(0, 0, 130, 72, a.lin((0, "#E9E6F2"), (.5, "#B9B4CC"), (1, "#D3CFE0")), r=8)
    a.open(clip_path=a.clip("M8 0H122Q130 0 130 8V64Q130 72 122 72H8Q0 72 0 64V8Q0 0 8 0Z"))
    for x, w, o in ((-6, 22, .5), (28, 7, .4), (84, 30, .42), (122, 6, .5)):
        a.path(f"M{x} 72L{x + 34} 0H{x + 34 + w}L{x + w} 72Z", "#FFFFFF", opacity=o)
    for _ in range(46):
        a.circ(round(a.r.uniform(4, 126), 1), round(a.r.uniform(4, 68), 1), a.r.choice((.6, .8, 1.1)), a.r.choice(("#FFFFFF", "#8F88A8", "#FFFFFF")), opacity=.8)
    a.close()
    a.open(transform="translate(46 45) rotate(-24)")
    for d, c in (("M-3 -11Q34 -24 66 -15Q36 -4 0 11Z", "#A9A2C0"), ("M-2 -8Q26 -14 50 -7Q28 2 0 9Z", "#978FB2")):
        a.path(d, c, opacity=.75)
    a.circ(0, 0, 11, "#9189AD")
    a.path(sparkle(0, 0, 10), "#F4F1FB")
    a.close()


L.head.symbol("scratch_silver", silver)


def glitter(*points):
    def draw(a):
        a.use("scratch_silver")
        for x, y, s in points:
            a.path(sparkle(x, y, s), "#FFFFFF")
    return draw


L.clip("ScratchCard_Silver", (0, 0, 130, 72), 48, [(1, None, glitter((20, 16, 6), (104, 50, 4))), (13, None, glitter((24, 60, 4), (110, 18, 7))),
                                                   (25, None, glitter((72, 60, 6), (60, 12, 3.5))), (37, None, glitter((14, 38, 4), (92, 34, 5)))])
L.save()
