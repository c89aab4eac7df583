"""First pictures of the special shops and of the auctions: a scene above, calm below, where words and a button lie."""
from art.shared.symbols import *
from art.shops.scenery import *


def save(a, name):
    x, y, w, h = a.box
    a.out = [f'<g clip-path="{a.clip(f"M0 0H{w}V{h}H0Z")}">', *a.out, "</g>"]
    a.save(f"shops/{name.lower().replace('_', '-')}.svg")
    entry(name, f"{name.lower().replace('_', '-')}.svg", None, *a.box[2:])


def candle(a, x, y, s=1.0):
    a.glow(x, y - 50 * s, 190 * s, 150 * s, "#FFC86A", .8)
    at(a, x, y, s)
    a.ell(0, 0, 20, 5, GOLD_D)
    a.path("M-8 -1V-30Q-8 -34 -4 -33L2 -31Q8 -34 8 -26V-1Z", "#FFF4DF")
    a.path("M0 -58Q11 -44 7 -37Q4 -32 0 -32T-7 -37Q-10 -44 0 -58Z", "#FFB04A")
    a.path("M0 -49Q5 -42 3 -37Q1 -34 0 -34T-3 -37Q-5 -42 0 -49Z", "#FFF6D6")
    a.close()


def mole(a, x, y, s):
    at(a, x, y, s)
    fur = "#5B4672"
    a.path("M-78 0Q-84 -78 -44 -104Q-46 -158 0 -158T44 -104Q84 -78 78 0Z", a.lin((0, lit(fur, .12)), (1, shade(fur, .25))))
    # A waistcoat with one button too few.
    a.path("M-60 0Q-64 -62 -36 -88L0 -34L36 -88Q64 -62 60 0Z", "#B03A5B")
    a.path("M-36 -88L0 -34L36 -88Q20 -76 0 -76T-36 -88Z", "#FFF4DF")
    for y0 in (-22, -8):
        a.circ(0, y0, 3.400, GOLD)
    a.path("M-13 -76L0 -70L13 -76V-60L0 -66L-13 -60Z", GOLD)
    # Face: small eyes behind round glasses, a nose that knows.
    a.ell(0, -104, 25, 18, "#F0B7A8")
    a.ell(0, -112, 11, 8, "#E2395F")
    a.ell(-3, -115, 3.500, 2, "#FFC7D2")
    a.stroke("M-9 -96Q0 -89 9 -96", "#8A3F5A", 2.600)
    for q in (-21, 21):
        a.circ(q, -130, 13.500, "#FFE9B8", opacity=.28)
        a.circ(q, -130, 13.500, "none", stroke=GOLD, stroke_width=3)
        a.circ(q, -129, 3.800, INK)
        a.circ(q + 1.400, -130.400, 1.300, "#FFFFFF")
    a.stroke("M-7.500 -131Q0 -135 7.500 -131", GOLD, 3)
    a.stroke("M-24 -104L-44 -108M-24 -100L-44 -98M24 -104L44 -108M24 -100L44 -98", "#C7B6EA", 1.400, opacity=.7)
    for q in (-1, 1):  # broad hands on the counter
        a.open(transform=f"translate({66 * q} -6) scale({q} 1)")
        a.path("M-18 8Q-24 -14 0 -16T22 6Q20 12 14 10Q10 14 5 11Q0 15 -5 11Q-12 14 -18 8Z", "#F0B7A8")
        a.stroke("M-6 2V9M4 1V9M13 1V8", "#C98A86", 1.800)
        a.close()
    a.close()


def parcel(a, x, y, w, h, c, band=GOLD):
    a.rect(x - w / 2, y - h, w, h, a.lin((0, lit(c, .2)), (1, shade(c, .15))), r=3)
    a.rect(x - w / 2 - 2, y - h - 2, w + 4, h * .26, lit(c, .35), r=3)
    a.rect(x - w * .08, y - h - 2, w * .16, h + 2, band)
    a.stroke(f"M{x} {y - h - 2}Q{x - w * .3} {y - h - 12} {x - w * .24} {y - h - 4}M{x} {y - h - 2}Q{x + w * .3} {y - h - 12} {x + w * .24} {y - h - 4}", band, 2.600)


def counter(a, w, h, y, c):
    """From here down it is calm."""
    a.rect(0, y, w, h - y, a.lin((0, c), (1, shade(c, .55))))
    for x in range(0, w, 74):
        a.rect(x + 8, y + 30, 58, h - y - 44, shade(c, .4), r=8, opacity=.45)
    a.rect(0, y - 8, w, 20, lit(c, .35), r=4)
    a.rect(0, y + 9, w, 4, INK, opacity=.3)


def mystery():
    a = Art(0, 0, 442, 455, 9)
    a.rect(0, 0, 442, 455, "#2E1838")
    # The burrow: rings of earth round a lit hole.
    for i, c in enumerate(("#3F2145", "#54294E", "#6E3754", "#8A4A58")):
        a.ell(221, 190, 262 - i * 32, 226 - i * 28, c)
    r = a.r
    for _ in range(22):
        t = r.uniform(0, math.tau)
        a.ell(round(221 + 236 * math.cos(t)), round(180 + 196 * math.sin(t)), r.randint(4, 10), r.randint(3, 7), "#7A4A5E", opacity=.7)
    for d in ("M40 0Q52 40 34 66Q28 84 38 96", "M78 0Q84 30 98 44", "M380 0Q366 34 384 60Q392 76 384 90", "M332 0Q330 24 318 36", "M232 0Q228 14 234 26"):
        a.stroke(d, "#A8705E", 5, opacity=.8)
    a.rect(60, 116, 88, 6, lit(WOOD, .1), r=3)
    a.rect(300, 104, 92, 6, lit(WOOD, .1), r=3)
    parcel(a, 84, 116, 34, 28, "#2FA6A0")
    parcel(a, 124, 116, 28, 38, "#7D64B8", "#FFF4DF")
    parcel(a, 326, 104, 36, 30, CORAL, "#FFF4DF")
    parcel(a, 368, 104, 26, 24, GOLD, ROSE)
    candle(a, 344, 236, .9)
    mole(a, 210, 240, .98)
    counter(a, 442, 455, 240, "#6B3A4E")
    parcel(a, 84, 238, 56, 46, "#35245F", GOLD)
    a.text(84, 226, "?", 24, GOLD_L, 900)
    at(a, 344, 236, .9)
    a.ell(0, 1, 24, 6, GOLD)
    a.close()
    save(a, "MysteryShop_Splash")


def tag(a, x, y, c, turn=0, s=1.0):
    a.open(transform=f"translate({x} {y}) rotate({turn}) scale({s})")
    a.stroke("M0 -18V0", "#E8D3B8", 1.600)
    a.path("M-11 8L0 -3L11 8V30Q11 33 8 33H-8Q-11 33 -11 30Z", c)
    a.circ(0, 5, 2.600, "#54294E")
    a.stroke("M-5 16H5M-5 22H3", "#54294E", 2, opacity=.6)
    a.close()


def basket(a, x, y, s, what):
    at(a, x, y, s)
    what()
    a.path("M-46 -34H46L38 0Q0 8 -38 0Z", a.lin((0, "#E0A46A"), (1, "#A8603F")))
    for q in (-26, -16, -6):
        a.stroke(f"M{-44 - q * -.12:.0f} {q}q11 5 22 0t22 0t22 0t20 0", "#8A4A36", 1.800, opacity=.55)
    a.rect(-49, -39, 98, 8, "#F0C08A", r=4)
    a.close()


def outlet():
    a = Art(0, 0, 442, 455, 10)
    a.rect(0, 0, 442, 455, a.lin((0, "#3A2148"), (1, "#7A4658")))
    r = a.r
    for j in range(9):  # a brick here and there
        for i in range(6):
            if r.random() < .4:
                a.rect(round(i * 80 + 40 * (j % 2) - 20), 14 + j * 27, 62, 20, "#FFD0A0", r=3, opacity=.055)
    for x in (24, 236):  # two vaults
        a.path(arch(x, 30, 182, 220), "#2C1638", opacity=.55)
        a.path(f"M{x} 121A91 91 0 0 1 {x + 182} 121L{x + 168} 121A77 77 0 0 0 {x + 14} 121Z", "#A86A66")
    for x, c in ((115, GOLD), (327, CORAL)):
        pendant(a, x, 62, .62, c, .7)
    for y in (160,):
        a.rect(20, y, 402, 8, lit(WOOD, .2), r=3)
        a.rect(20, y + 6, 402, 4, shade(WOOD, .5), r=2)
    sock = lambda x, c: lambda: (a.stroke(f"M{x} -30V-52Q{x} -62 {x + 14} -60", c, 14), a.stroke(f"M{x - 6} -44H{x + 6}", "#FFF4DF", 3))  # noqa: E731

    def hats():
        a.path("M-34 -34Q-34 -66 -10 -66T14 -34Z", ROSE)
        a.circ(-10, -68, 7, "#FFF4DF")
        a.path("M2 -34Q2 -58 20 -58T38 -34Z", "#4EB5AC")
        a.rect(0, -42, 40, 8, lit("#4EB5AC", .4), r=3)

    def rolls():
        for x, c in ((-28, GOLD), (-8, "#8F7BE0"), (12, CORAL), (30, "#6FCBF2")):
            a.rect(x - 9, -66 - abs(x) % 7, 18, 40, c, r=6)
            a.ell(x, -64 - abs(x) % 7, 7, 3.500, shade(c, .25))

    def shoes():
        for x, c, q in ((-18, "#B03A5B", 1), (18, GOLD, -1)):
            a.path(f"M{x - 16 * q} -30V-56H{x}V-44Q{x + 20 * q} -42 {x + 20 * q} -30Z", c)

    basket(a, 76, 160, .84, hats)
    basket(a, 176, 160, .84, rolls)
    basket(a, 276, 160, .84, shoes)
    basket(a, 372, 160, .84, lambda: (sock(-24, "#8F7BE0")(), sock(0, CORAL)(), sock(22, "#4EB5AC")()))
    for x, c, t in ((44, "#FFE08A", 6), (140, "#FF9FB8", -5), (238, "#9DF3E6", 4), (340, "#FFE08A", -6)):
        tag(a, x, 176, c, t, .9)
    cat(a, 400, 246, .74, sx=-1)
    counter(a, 442, 455, 248, "#6B3A4E")
    save(a, "OutletShop_Splash")


def platinum():
    a = Art(0, 0, 604, 485, 11)
    a.rect(0, 0, 604, 485, a.lin((0, "#3A1B4E"), (.52, "#6E2C5E"), (.522, "#4A2350"), (1, "#2A1440")))
    for x in range(0, 604, 38):
        a.rect(x, 0, 19, 252, "#FFFFFF", opacity=.03)
    a.glow(302, 60, 300, 190, "#FFD98A", .55)
    # Chandelier.
    a.stroke("M302 0V26", GOLD_D, 4)
    a.stroke("M248 52Q302 84 356 52M270 44Q302 64 334 44", GOLD, 4)
    for x, y in ((248, 46), (275, 58), (302, 62), (329, 58), (356, 46)):
        a.glow(x, y - 8, 22, None, GLOW, .9)
        a.path(f"M{x} {y - 18}q5 7 0 11q-5 -4 0 -11Z", "#FFF6D6")
        a.rect(x - 2.500, y - 8, 5, 9, "#FFF4DF", r=1)
    for x in (284, 302, 320):
        a.path(f"M{x} 72l4 7l-4 8l-4 -8Z", "#E6F2FA")
    a.path("M302 24l9 8l-9 14l-9 -14Z", GOLD_L)
    # Curtains.
    for s, x in ((1, 0), (-1, 604)):
        a.path(f"M{x} 0H{x + 86 * s}Q{x + 78 * s} 120 {x + 26 * s} 196Q{x + 38 * s} 226 {x + 40 * s} 252H{x}Z", "#A8264C")
        a.path(f"M{x + 20 * s} 0H{x + 38 * s}Q{x + 34 * s} 110 {x + 10 * s} 190ZM{x + 60 * s} 0H{x + 72 * s}Q{x + 64 * s} 110 {x + 22 * s} 190Z", "#C9456A")
        a.path(f"M{x} 190H{x + 28 * s}L{x + 26 * s} 202H{x}Z", GOLD)
    # A grand piano, and what is worth a glass case.
    at(a, 176, 252, .96)
    a.ell(0, 2, 96, 9, INK, opacity=.35)
    for x in (-70, 60):
        a.rect(x, -50, 8, 52, INK, r=2)
    a.path("M-84 -92Q-40 -168 40 -160Q88 -152 84 -92Z", "#35205A")
    a.path("M-76 -94Q-36 -158 38 -152Q78 -146 76 -94Z", "#54378A")
    a.stroke("M30 -92L44 -146", GOLD_D, 3)
    a.path("M-88 -92H88V-56Q88 -46 78 -46H-78Q-88 -46 -88 -56Z", a.lin((0, "#3F2A6E"), (1, INK)))
    a.rect(-90, -66, 92, 9, "#FFF9EE", r=1)
    for k in range(12):
        if k % 7 not in (2, 6):
            a.rect(-85 + 7.600 * k, -66, 4, 5.500, INK)
    a.path(sparkle(58, -72, 8), GOLD_L)
    a.close()
    for x, what in ((372, "crown"), (440, "gem"), (508, "star")):
        a.path(f"M{x - 24} 252L{x - 19} 196H{x + 19}L{x + 24} 252Z", a.lin((0, "#E6D3F2"), (1, "#8F6BA8")))
        a.rect(x - 25, 190, 50, 8, GOLD, r=3)
        a.glow(x, 160, 46, None, "#FFE9B8", .7)
        a.path(f"M{x - 21} 190V146Q{x - 21} 126 {x} 126T{x + 21} 146V190Z", "#E8F6FF", opacity=.2)
        a.path(f"M{x - 21} 190V146Q{x - 21} 126 {x} 126T{x + 21} 146V190Z", "none", stroke="#E8F6FF", stroke_width=2, opacity=.7)
        put(a, what, x, 168, 1.080)
        a.stroke(f"M{x - 14} 172V150Q{x - 13} 140 {x - 7} 136", "#FFFFFF", 2.600, opacity=.6)
    # Carpet, and from here on calm.
    a.path("M212 256H392L500 485H104Z", "#8C2350", opacity=.22)
    a.rect(0, 250, 604, 6, GOLD_D)
    save(a, "PlatinumShop_Splash")


def auction():
    a = Art(0, 0, 873, 546, 12)
    a.rect(0, 0, 873, 546, a.lin((0, "#2E1B52"), (.75, "#4E2E6E"), (1, "#2A1746")))
    for x in range(18, 873, 93):  # panelled walls
        a.rect(x, 92, 75, 268, "#FFFFFF", r=8, opacity=.025)
    a.rect(0, 66, 873, 7, GOLD_D, opacity=.8)
    # Curtains at both sides and a fringe above.
    for s, x in ((1, 0), (-1, 873)):
        a.path(f"M{x} 0H{x + 104 * s}Q{x + 96 * s} 180 {x + 30 * s} 300Q{x + 46 * s} 380 {x + 50 * s} 546H{x}Z", "#8E2350")
        a.path(f"M{x + 22 * s} 0H{x + 42 * s}Q{x + 40 * s} 170 {x + 10 * s} 292ZM{x + 68 * s} 0H{x + 84 * s}Q{x + 76 * s} 170 {x + 24 * s} 292Z", "#B03A66")
        a.path(f"M{x} 292H{x + 33 * s}L{x + 30 * s} 308H{x}Z", GOLD)
    d = "".join(f"M{x} 0Q{x + 48.500} 84 {x + 97} 0Z" for x in range(0, 873, 97))
    a.path(d, "#A82E5A")
    a.stroke("".join(f"M{x + 6} 14Q{x + 48.500} 60 {x + 91} 14" for x in range(0, 873, 97)), GOLD, 3, opacity=.9)
    # The desk with its gavel at the left, the first lot at the right, both in their own light.
    for x in (152, 721):
        a.path(f"M{x - 14} 62H{x + 14}L{x + 74} 408H{x - 74}Z", a.lin((0, "#FFE7A8", .02), (.45, "#FFE7A8", .06), (.8, "#FFE7A8", .3), (1, "#FFE7A8", .1)))
    at(a, 152, 416, 1.060)
    a.ell(0, 2, 58, 9, INK, opacity=.4)
    a.path("M-36 0L-28 -104H28L36 0Z", a.lin((0, lit(WOOD, .12)), (1, shade(WOOD, .4))))
    a.path("M-46 -104L-40 -124H40L46 -104Z", lit(WOOD, .35))
    a.path(sparkle(0, -54, 17), GOLD)
    a.open(transform="translate(4 -134) rotate(-64)")
    a.rect(-2.500, 4, 5, 34, lit(WOOD, .3), r=2)
    a.rect(-14, -9, 28, 15, "#D98A5C", r=4)
    a.rect(-15, -10, 5, 17, GOLD, r=2)
    a.rect(10, -10, 5, 17, GOLD, r=2)
    a.close()
    a.close()
    at(a, 721, 416, 1.060)
    a.ell(0, 2, 46, 8, INK, opacity=.4)
    a.path("M-30 0L-24 -70H24L30 0Z", a.lin((0, "#7E5190"), (.3, "#D3A3AE"), (.55, "#F2C9B8"), (1, "#7E5190"), across=True))
    a.rect(-32, -78, 64, 9, GOLD, r=3)
    a.path("M-36 -78Q-46 -152 0 -158T36 -78Z", "#C9386A")  # still under its cloth
    a.path("M-18 -78Q-24 -130 -4 -156M14 -78Q20 -126 8 -156", stroke="#8E2350", stroke_width=4, stroke_linecap="round")
    a.path("M-38 -78Q-28 -68 -18 -78Q-8 -68 2 -78Q12 -68 22 -78Q30 -70 38 -78Z", "#C9386A")
    a.close()
    # Rows of chairs. One is taken.
    a.rect(0, 414, 873, 132, a.lin((0, "#5A3470"), (1, "#24133C")))
    a.ell(436, 424, 330, 16, "#FFD98A", opacity=.07)
    for y, s, c, x0 in ((500, .86, "#6E2C5E", 74), (556, 1.080, "#4A1F48", 30)):
        for i in range(10):
            x = x0 + i * (80.500 if s < 1 else 90.500)
            if s < 1 and i == 6:
                cat(a, x, y - 42, .92, "#241634")
            a.path(f"M{x - 27 * s:.0f} {y}V{y - 46 * s:.0f}Q{x - 27 * s:.0f} {y - 66 * s:.0f} {x:.0f} {y - 66 * s:.0f}T{x + 27 * s:.0f} {y - 46 * s:.0f}V{y}Z", c)
            a.path(f"M{x - 20 * s:.0f} {y - 44 * s:.0f}Q{x - 20 * s:.0f} {y - 58 * s:.0f} {x:.0f} {y - 58 * s:.0f}T{x + 20 * s:.0f} {y - 44 * s:.0f}", stroke=GOLD_D, stroke_width=2.400, opacity=.7)
    save(a, "Auction_Splash")


mystery()
outlet()
platinum()
auction()
