"""Baskets that stand in the streets for a season, eggs that hide there, and the smoke when one opens."""
from art.rooms.common import *
from art.shared.pen import FineArt as Art

CHRISTMAS, HALLOWEEN, EASTER = "content/i/avatars/events/christmas/2011/outfit_020/", "content/i/avatars/events/halloween/2009/halloween_012/", "content/i/avatars/events/easter/2009/"


# ---------------------------------------------------------------- baskets: (0, 0) on the ground
def candy(a, x, y, r, c, turn=0):
    """One in its paper."""
    rot(a, x, y, turn)
    a.path(f"M{-r} 0l{-r * .9:.1f} {-r * .7:.1f}v{r * 1.4:.1f}ZM{r} 0l{r * .9:.1f} {-r * .7:.1f}v{r * 1.4:.1f}Z", lit(c, .45))
    a.circ(0, 0, r, c)
    a.path(f"M{-r * .7:.1f} {-r * .7:.1f}Q0 {-r * .1:.1f} {r * .3:.1f} {r * .95:.1f}Q{-r * .5:.1f} {r * .9:.1f} {-r * .95:.1f} {r * .2:.1f}Z", lit(c, .8), opacity=.75)
    a.close()


def cane(a, x, y, turn, c=ROSE):
    rot(a, x, y, turn)
    d = "M0 0V-30Q0 -42 9 -42T18 -32"
    a.stroke(d, SNOW, 7)
    a.stroke(d, c, 7, stroke_dasharray="5 7")
    a.close()


def heap(a, colours, width, top):
    for i, c in enumerate(colours):
        k = i / (len(colours) - 1) * 2 - 1
        candy(a, k * width, top - 7 * (1 - k * k) - (i % 2) * 7, 8, c, 40 * k + 15 * (i % 3))


def stocking_basket(full):
    """Wicker with a red cloth and a bow."""
    a = Art(-60, -100, 120, 106, 3)
    shadow(a, 48, 8, 0, -1)
    a.stroke("M-40 -44Q-40 -92 0 -92T40 -44", "#8A5A3C", 6)
    a.stroke("M-41 -48Q-39 -94 0 -94", "#C98850", 2.4)
    a.ell(0, -44, 45, 11, "#4A2A2A")
    if full:
        cane(a, -24, -38, -18)
        cane(a, 20, -40, 12, LEAF)
        heap(a, (GOLD, ROSE, GEM, CORAL, LEAF, GOLD, ROSE), 32, -46)
    a.path("M-46 -44Q0 -26 46 -44L38 -5Q37 0 30 0H-30Q-37 0 -38 -5Z", a.lin((0, "#D99A62"), (1, "#A8683F")))
    for i in range(4):
        a.stroke(f"M{-44 + 2 * i} {-33 + 9 * i}Q0 {-16 + 8 * i} {44 - 2 * i} {-33 + 9 * i}", "#8A5A3C", 2, opacity=.55)
    a.path("M-48 -46Q0 -27 48 -46L44 -33L33 -21L22 -27L11 -14L0 -23L-11 -14L-22 -27L-33 -21L-44 -33Z", a.lin((0, ROSE_L), (1, ROSE)))
    a.path("M0 -26Q-19 -38 -20 -27T0 -22Q19 -16 20 -27T0 -26Z", GOLD)
    a.circ(0, -24.500, 4, GOLD_D)
    a.save(CHRISTMAS + ("basket" if full else "basketempty") + ".svg")


def pumpkin_basket(full):
    """A pumpkin that lost its lid. It is glad as long as it is full."""
    a = Art(-60, -100, 120, 106, 4)
    shadow(a, 48, 8, 0, -1)
    if full:
        a.glow(0, -30, 70, 48, GLOW, .5)
    a.stroke("M-36 -52Q-36 -90 0 -90T36 -52", INK, 4)
    a.ell(0, -52, 37, 10, "#5A2A1E")
    if full:
        heap(a, (LEAF, "#A98BF0", GOLD, ROSE, "#A98BF0", GEM), 25, -54)
    for x, r, c in ((-27, 22, "#D9642C"), (27, 22, "#D9642C"), (-14, 23, "#EE7F36"), (14, 23, "#EE7F36"), (0, 20, "#F99A4C")):
        a.path(f"M{x - r * .7:.0f} -50Q{x} -43 {x + r * .7:.0f} -50Q{x + r * 1.3:.0f} -24 {x + r * .6:.0f} -2Q{x} 2 {x - r * .6:.0f} -2Q{x - r * 1.3:.0f} -24 {x - r * .7:.0f} -50Z", c)
    light = a.lin((0, "#FFE08A"), (1, "#FFC547")) if full else "#5A2A1E"
    a.path("M-24 -32L-15 -42L-7 -31ZM24 -32L15 -42L7 -31Z", light)
    a.path("M-27 -22Q0 -8 27 -22Q22 -4 0 -4T-27 -22ZM-8 -15.500V-10H0V-14.500Z" if full else "M-20 -10Q0 -22 20 -10Q0 -15 -20 -10Z", light)
    a.save(HALLOWEEN + ("basket" if full else "basketempty") + ".svg")


# ---------------------------------------------------------------- eggs: the foot is at (38, 210), above is room for what comes out
EGG = "M0 0C-19 0 -28 -14 -28 -29C-28 -51 -15 -72 0 -72C15 -72 28 -51 28 -29C28 -14 19 0 0 0Z"
LOOKS = (("#FF9AC0", "#FFF1D6", "dots"), ("#6FCBF2", "#FFE08A", "zigzag"), ("#FFD27A", "#E2395F", "bands"), ("#8FE3A6", "#FFFFFF", "flowers"), ("#A98BF0", "#FFE08A", "stars"),
         ("#FF9A7C", "#FFF1D6", "bands"), ("#9DF3E6", "#7D64B8", "dots"), ("#FFF1D6", "#FF7A59", "zigzag"), ("#5E469A", "#FFC547", "stars"), ("#FFB8D2", "#4CBF7B", "flowers"))


def coat(a, two, kind):
    if kind == "bands":
        for y, h in ((-54, 5), (-40, 9), (-18, 6)):
            a.path(f"M-32 {y}Q0 {y + 9} 32 {y}V{y + h}Q0 {y + h + 9} -32 {y + h}Z", two)
    elif kind == "zigzag":
        for y in (-50, -22):
            a.stroke(f"M-32 {y}" + "l8 8l8 -8" * 4, two, 4.5)
        for x in (-16, 0, 16):
            a.circ(x, -29, 3, two)
    else:
        for i, (x, y) in enumerate(((-16, -46), (2, -57), (15, -40), (-2, -36), (-20, -24), (19, -20), (2, -14), (-11, -6))):
            if kind == "dots":
                a.circ(x, y, 3 + i % 3, two)
            elif kind == "stars":
                a.path(sparkle(x, y, 6 + 2 * (i % 2)), two)
            else:
                for t in range(5):
                    a.circ(x + 3.600 * math.cos(t * 1.257), y + 3.600 * math.sin(t * 1.257), 2.600, two)
                a.circ(x, y, 2, GOLD)


def egg(i, colour, two, kind):
    """It trembles, cracks, and its upper half flies off in a flash of light."""
    a = Art(0, 0, 76, 212, 20 + i)
    whole = a.clip(EGG)
    top = a.clip("M-40 -90H40V-34L28 -42L18 -32L8 -43L-3 -33L-13 -43L-22 -33L-40 -40Z")
    low = a.clip("M-40 10H40V-34L28 -42L18 -32L8 -43L-3 -33L-13 -43L-22 -33L-40 -40Z")

    def symbol(name, draw):
        b = Art(0, 0, 1, 1)
        b.defs, b.known = a.defs, a.known
        draw(b)
        a.defs.append(f'<symbol id="{name}" overflow="visible">{"".join(b.out)}</symbol>')

    def shell(b):
        b.open(clip_path=whole)
        b.rect(-32, -76, 64, 80, colour)
        coat(b, two, kind)
        b.rect(-32, -76, 64, 80, b.lin((0, "#FFF1D6", .3), (.45, "#FFF1D6", 0), (.6, "#2A1656", 0), (1, "#2A1656", .42), across=True))
        b.ell(-11, -54, 5, 9, "#FFFFFF", opacity=.55, transform="rotate(22 -11 -54)")
        b.close()

    def half(cut):
        return lambda b: b.raw(f'<g clip-path="{cut}"><use href="#shell"/></g>')

    def inside(b):
        b.ell(0, -37, 25, 7, "#FFF6E4")
        b.ell(0, -36.500, 20, 4.500, shade(colour, .3))

    def light(b):
        b.path("M-20 -36L-30 -92H30L20 -36Z", b.lin((0, "#FFE08A", 0), (1, "#FFFBE6", .85)))
        for x, y, s in ((-14, -66, 5), (6, -82, 7), (16, -58, 5)):
            b.path(sparkle(x, y, s), "#FFFFFF")

    for name, draw in (("shell", shell), ("top", half(top)), ("low", half(low)), ("inside", inside), ("light", light)):
        symbol(name, draw)
    a.ell(38, 209, 27, 5, INK, opacity=.3)
    a.open(id="opens", data_frames=30)
    at = "translate({} 210) rotate({})"
    cracked = '<path id="c" d="M10 174L20 166L30 177L37 167L47 178L56 168L65 176" fill="none" stroke="#3A2468" stroke-width="2" stroke-linejoin="round"/>'
    base = '<use id="s" href="#light" transform="translate(38 210) scale({})" opacity="{}"/><use id="i" href="#inside" transform="translate(38 210)"/>'
    rest = '<use id="l" href="#low" transform="translate(38 210)"/>'
    for frame, what in ((1, f'<use id="e" href="#shell" transform="{at.format(38, 0)}"/>'), (4, f'<use id="e" href="#shell" transform="{at.format(36, -7)}"/>'),
                        (8, f'<use id="e" href="#shell" transform="{at.format(40, 7)}"/>'), (11, f'<use id="e" href="#shell" transform="{at.format(38, 0)}"/>{cracked}'),
                        (15, base.format("1 .4", .5) + rest + f'<use id="t" href="#top" transform="{at.format(38, 0)}"/>'),
                        (24, base.format("1 1.2", 1) + rest + '<use id="t" href="#top" transform="translate(66 120) rotate(70)" opacity="0"/>'),
                        (30, base.format("1 .8", 0) + rest)):
        a.key(frame, tween="ease" if frame in (1, 4, 15, 24) else None)
        a.raw(what)
        a.close()
    a.close()
    a.save(f"{EASTER}eggs/egg_{i:02}.svg")


def smoke():
    """Three puffs that grow, part and thin out. The program draws it three times as large."""
    a = Art(-14, -50, 62, 60, 5)
    a.open(id="puff", data_frames=24)
    for frame, spread, size, thick in ((1, 2, 4, .9), (8, 9, 10, .85), (24, 15, 13, 0)):
        a.key(frame, tween="ease" if frame < 24 else None)
        for i, (dx, dy, c) in enumerate(((-1, 0, "#E8DDF4"), (1, -.2, "#FFF4DF"), (0, -1, "#FFFFFF"))):
            a.circ(17 + dx * spread, -24 + dy * spread, size, c, id=f"p{i}", opacity=thick)
        a.close()
    a.close()
    a.save(EASTER + "smoke/smoke.svg")


def draw():
    for full in (True, False):
        stocking_basket(full)
        pumpkin_basket(full)
    for number, look in enumerate(LOOKS, 1):
        egg(number, *look)
    smoke()
