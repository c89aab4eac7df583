"""The rooms of the stores: one drawing, four fittings. The store's window lies over x 0 to 558."""
from art.shared.symbols import *
from art.shops.scenery import *

HOMEROOM = "content/i/world/store/"
WALL, LOW = "#44568E", "#5A3A78"


def room():
    a = Art(0, 0, 990, 658, 5)
    r = a.r
    a.rect(0, 0, 990, 408, a.lin((0, mix(WALL, "#2A1656", .62)), (.55, mix(WALL, "#3A2468", .3)), (1, lit(WALL, .1))))
    for x in range(30, 990, 60):  # paper with small moons
        for j, y in enumerate(range(70, 290, 52)):
            q = x + 30 * (j % 2)
            a.path(f"M{q} {y - 6}a6.500 6.500 0 1 0 6 8a5 5 0 0 1 -6 -8Z", "#FFE3B8", opacity=.1)
    a.rect(0, 300, 990, 108, a.lin((0, LOW), (1, shade(LOW, .35))))
    for x in range(6, 990, 82):
        a.rect(x, 316, 70, 74, shade(LOW, .25), r=5)
        a.rect(x + 3, 319, 64, 68, lit(LOW, .08), r=4)
    a.rect(0, 294, 990, 9, lit(WOOD, .25))
    a.rect(0, 301, 990, 4, shade(WOOD, .4))
    a.rect(0, 398, 990, 11, shade(WOOD, .4))
    # Floor: boards that run to the back wall.
    a.rect(0, 404, 990, 254, a.lin((0, "#8E5C74"), (.4, "#6F4677"), (1, "#412D6C")))
    for i in range(-11, 12):
        k = min(1, 495 / abs(93 * i)) if i else 1  # as far as the picture goes
        k = max(0, (k * 93 - 42) / 51) if abs(93 * i) > 495 else 1
        a.path(f"M{495 + i * 42} 404L{495 + i * (42 + 51 * k):.0f} {404 + 254 * k:.0f}", stroke="#2E1446", stroke_width=1.600, opacity=.22)
    for y in (424, 452, 490, 540, 604):
        x = r.uniform(0, 70)
        while x < 990:
            a.rect(round(x), y, 2, 5, "#2E1446", opacity=.2)
            x += r.uniform(60, 150)
    # A rug for the three who stand there.
    a.ell(780, 566, 204, 52, "#2B1438", opacity=.35)
    a.ell(780, 562, 202, 51, "#8C3560")
    a.ell(780, 562, 186, 46, "none", stroke="#FFD9A0", stroke_width=3, stroke_dasharray="13 9", opacity=.75)
    a.ell(780, 562, 152, 37, "#9C4169")
    # The window on the square.
    a.glow(684, 190, 170, 130, "#FFB08A", .3)
    view(a, 594, 116, 184, 142)
    # The door, open on the evening. The wall goes on behind it.
    a.open(transform="translate(-12 0)")
    a.glow(930, 300, 110, 150, "#FF9F7A", .35)
    a.rect(878, 168, 112, 240, shade(WOOD, .4), r=10)
    a.rect(886, 176, 96, 232, "#2F8F8F", r=6)
    a.rect(896, 188, 76, 114, a.lin((0, "#4A2F7D"), (.7, "#D96F7C"), (1, "#FFB57E")), r=10)
    a.rect(932, 188, 4, 114, "#2F8F8F")
    for x, y in ((908, 232), (920, 254), (950, 224), (958, 260)):
        a.glow(x, y, 13, None, GLOW, .8)
        a.circ(x, y, 2.600, "#FFF6D6")
    a.rect(896, 316, 76, 70, "#1F6470", r=5)
    a.circ(895, 308, 4, GOLD)
    a.rect(896, 134, 76, 26, PLUM8, r=7)
    a.text(934, 152, "SQUARE", 13, "#FFE7B8", 900)
    a.close()
    # Lamp, and the cat.
    pendant(a, 836, 86, 1, CORAL, .55)
    a.glow(780, 470, 260, 90, GLOW, .3)
    stool(a, 588, 462, .86, "#4EB5AC")
    cat(a, 588, 424, .8)
    a.save(HOMEROOM + "10-room.svg")


def clothes(a):
    piece(a, "world/tailor/50-rack.svg", 676, 446, .84)
    # A tall mirror on feet.
    at(a, 806, 446, .9)
    a.ell(0, 1, 40, 8, INK, opacity=.3)
    a.glow(0, -96, 70, 110, "#FFE3B0", .4)
    a.stroke("M-30 0L-24 -30M30 0L24 -30", GOLD_D, 6)
    a.rect(-34, -178, 68, 160, a.lin((0, GOLD_L), (1, GOLD_D)), r=30)
    a.rect(-27, -171, 54, 146, a.lin((0, "#BFE9EE"), (.5, "#7FB7CF"), (1, "#7E6AA8")), r=24)
    a.path("M-14 -40L8 -166h9L-4 -32Z", "#FFFFFF", opacity=.3)
    a.path(sparkle(24, -170, 10), GOLD_L)
    a.close()
    for x, c, h in ((740, "#E2395F", 18), (744, "#4EB5AC", 15)):  # hat boxes
        y = 446 if h == 18 else 426
        a.rect(x - 17, y - h, 34, h, c, r=3)
        a.rect(x - 19, y - h - 3, 38, 6, lit(c, .35), r=3)


def furniture(a):
    a.ell(716, 456, 118, 15, "#2B1438", opacity=.3)
    a.ell(716, 454, 116, 14, "#1F6470")
    a.ell(716, 454, 98, 11, "none", stroke="#FFB48A", stroke_width=2.400, stroke_dasharray="10 7")
    piece(a, "world/tailor/50-sofa.svg", 706, 446, .8)
    floor_lamp(a, 832, 446, .88, GOLD)


def potions(a):
    a.open(transform="translate(720 446) scale(.9) translate(-720 -446)")
    a.glow(720, 360, 190, 130, "#B98BF0", .4)
    a.rect(620, 270, 206, 178, shade(WOOD, .5), r=9)
    a.rect(627, 277, 192, 164, "#2C1B4E", r=5)
    a.rect(612, 262, 222, 13, lit(WOOD, .25), r=5)
    cs = (GEM, "#FF7FB0", GOLD, "#A98BF0", LEAF, CORAL, "#6FCBF2")
    for row, y in enumerate((330, 386, 440)):
        a.rect(627, y, 192, 6, lit(WOOD, .2))
        for i in range(5 if row != 2 else 4):
            bottle(a, 650 + i * 36 + (18 if row == 2 else 0), y, .84 if row else .9, cs[(row * 3 + i * 2) % 7], (i + row) % 3)
    # A small cauldron that keeps warm.
    at(a, 848, 446, .9)
    a.ell(0, 1, 30, 7, INK, opacity=.3)
    a.glow(0, -40, 46, 40, GEM, .7)
    a.path("M-28 -38Q-34 -2 0 0Q34 -2 28 -38Z", a.lin((0, "#5E469A"), (1, INK)))
    a.ell(0, -38, 30, 7, PLUM5)
    a.ell(0, -38, 24, 5, GEM_L)
    for x, y, q in ((-8, -50, 4), (6, -58, 3), (-2, -68, 2.400)):
        a.circ(x, y, q, GEM_L, opacity=.8)
    a.close()
    a.close()


def tattoos(a):
    # A chair that leans back, and ink in pots.
    at(a, 694, 448, .95)
    a.ell(4, 1, 70, 10, INK, opacity=.3)
    a.path("M-8 -4H24L16 -34H0Z", shade(GOLD_D, .2))
    a.rect(-26, -6, 68, 7, GOLD_D, r=3)
    c = "#C9386A"
    a.path("M-74 -108Q-84 -120 -70 -126Q-60 -128 -54 -118L-26 -62H48Q58 -62 58 -50L64 -22Q64 -12 54 -14L44 -36H-30Q-42 -36 -48 -50Z", a.lin((0, lit(c, .25)), (1, shade(c, .3))))
    a.stroke("M-66 -114L-34 -56Q-30 -49 -20 -49H46", lit(c, .45), 5)
    a.rect(-2, -72, 6, 20, shade(c, .3))
    a.rect(-22, -77, 46, 9, lit(c, .3), r=4)
    a.close()
    at(a, 806, 448, .95)
    a.ell(0, 1, 40, 8, INK, opacity=.3)
    for x in (-30, 25):
        a.rect(x, -56, 6, 58, shade(WOOD, .35), r=2)
    a.rect(-38, -64, 76, 10, lit(WOOD, .25), r=4)
    for x, c in ((-26, "#138A93"), (-9, ROSE), (8, GOLD), (25, "#7D64B8")):
        a.rect(x - 7, -78, 14, 14, c, r=3)
        a.rect(x - 6, -83, 12, 6, INK, r=2)
    a.stroke("M2 -84L16 -112", "#DFE8F2", 4)
    a.close()
    # Patterns on the wall.
    for x, y, t, art in ((828, 250, 6, "#E2395F h(0,0,8)"), (826, 202, -5, "#138A93 M0 -10V8M-5 -6H5|#138A93:2.4 M0 -9V9M-5 -5H5M-8 3Q-6 9 0 9T8 3")):
        a.open(transform=f"translate({x} {y}) rotate({t})")
        a.rect(-15, -18, 30, 36, "#FFF4DF", r=2)
        a.raw(ico(art))
        a.close()


# So that a whole group can shop together. The first two aren't behind the changing screen or in front of the bubble.
BEHIND = [(600, 505), (960, 505), (720, 505), (840, 505), (660, 468)]


# Moth & Moon's own: its wallpaper, and its words about the cart.
OWN = {"potions": ['<designers><designer id="7000" /></designers>',
                   '<ShoppingCart><Description>store.moonlight.cart</Description><PurchaseSuccess>store.moonlight.bought</PurchaseSuccess></ShoppingCart>']}


def plan(name, selling, group):
    """The room's layout.json. Nobody walks: the store's module dresses who stands there, or shows things in a bubble."""
    shown = ['<ChangingScreen file="i/world/store/screen.svg" x="210" y="418" z="400" />', '<ScreenButton x="232" y="574" />']
    stands = (780, 660, 900)  # the first is in front of the changing screen, or beside the bubble
    if name in ("furniture", "potions"):
        shown = ['<ItemBubble file="i/world/store/bubble.svg" x="64" y="78" z="700" />']
        stands = (660, 900, 780)
    data = {"note": "x, y are pixels of the room's picture. The store's module covers x 0 to 558.", "width": 990, "height": 658, "startScrollX": 0,
            "assets": [{"name": part, "file": f"../store/{file}.svg", "layer": layer, "coords": "screen", "x": 0, "y": 0}
                       for part, file, layer in (("back", "10-room", 10), ("fittings", f"30-{name}", 30))],
            "modules": [{"key": "store2", "type": "store", "x": -495, "y": 44}],
            "stands": [(x, 560) for x in stands] + BEHIND,
            "doors": [{"name": "square", "to": "plaza", "from": "", "shape": [[866, 168], [978, 168], [978, 408], [866, 408]]}],
            "ambience": "cafe",
            "xml": ['<Characters walk="false" speed="0" />', f'<StoreType selling="{selling}" />', f'<StoreGroup group="{group}" />', *shown, *OWN.get(name, [])]}
    folder = files.PROJECT / f"content/i/world/store_{PLACES[name]}"
    folder.mkdir(parents=True, exist_ok=True)
    (folder / "layout.json").write_text(json.dumps(data, indent=1) + "\n")


SETS = {"clothes": (clothes, "The Third Sleeve"), "furniture": (furniture, "Velvet &amp; Oak"), "potions": (potions, "Bottled Moonlight"), "tattoos": (tattoos, "Ink &amp; Anchor")}
PLACES = {"clothes": "clothing", "furniture": "furniture", "potions": "enchantments", "tattoos": "tattoos"}
SELLS = {"clothes": ("clothing", 1), "furniture": ("furniture", 2), "potions": ("enchantment", 3), "tattoos": ("tattoo", 4)}
room()
for name, (draw, sign) in SETS.items():
    plan(name, *SELLS[name])
    a = Art(0, 0, 990, 658, 8)
    board(a, 590, 62, 192, sign, 17)
    a.stroke("M612 62V46M760 62V46", INK, 2)
    draw(a)
    a.save(f"{HOMEROOM}30-{name}.svg")
    # The room's picture in the menu: the same corner, nearer.
    b = Art(0, 0, 190, 120, 8)
    b.open(clip_path=b.clip("M9 0H181Q190 0 190 9V111Q190 120 181 120H9Q0 120 0 111V9Q0 0 9 0Z"))
    b.rect(0, 0, 190, 120, b.lin((0, mix(WALL, "#2A1656", .5)), (.7, lit(WALL, .1)), (.702, "#8E5C74"), (1, "#5A3A70")))
    b.rect(0, 78, 190, 6, shade(WOOD, .3))
    b.glow(95, 60, 110, 70, GLOW, .45)
    k, x = {"clothes": (.62, 738), "furniture": (.58, 732), "potions": (.66, 738), "tattoos": (.72, 738)}[name]
    b.open(transform=f"translate({95 - k * x:.1f} {102 - k * 446:.1f}) scale({k})")
    draw(b)
    b.close()
    b.close()
    b.save(f"content/i/world/store_{PLACES[name]}/icon.svg")


def paravent(a, k):
    """Three leaves of cloth on legs, a row of lanterns sewn on; k: how far it has risen."""
    a.open(data_name="screen", transform=f"translate(75 130) scale(1 {k})")
    for i, x in enumerate((-74, -25, 24)):
        c = ("#2F8F8F", "#3BA7A0", "#2F8F8F")[i]
        for q in (1, 43):
            a.rect(x + q, -40, 6, 40, shade(WOOD, .3), r=2)
        a.rect(x, -128, 50, 102, lit(WOOD, .25) if i == 1 else WOOD, r=5)
        a.rect(x + 5, -123, 40, 92, a.lin((0, lit(c, .2)), (1, shade(c, .2))), r=3)
        a.stroke(f"M{x + 8} -104Q{x + 25} -92 {x + 42} -104", GOLD_L, 1.600)
        for q, y in ((15, -98), (25, -95.500), (35, -98)):
            a.ell(x + q, y + 6, 4, 5, GOLD if q != 25 else CORAL)
        a.path(sparkle(x + 25, -58, 9), "#FFF4DF", opacity=.85)
    a.close()


s = Art(0, 0, 150, 130)
clip(s, "changing", 24, [(1, "up", lambda a: None), (2, None, lambda a: paravent(a, .02), "ease"), (9, None, lambda a: paravent(a, 1.05), "ease"),
                         (12, None, lambda a: paravent(a, 1)), (13, "down", lambda a: paravent(a, 1), "ease"), (23, None, lambda a: paravent(a, .02)), (24, None, lambda a: None)])
s.save(HOMEROOM + "screen.svg")
