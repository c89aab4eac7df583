"""Achievements of five own games, collections of clothes, and their news."""
from art.shared.symbols import *
from art.shops.scenery import *
from art.profile.badges import wreath
from content import picture

PLACE = "content/i/qv/world/achievements/"

# A jar that fills, lit windows, cake, a flower, a tail behind a curtain, a card to scratch: each on a grid of 32
JAR = "#DFF3FF M-8.500 -9.500H8.500Q11.500 -7 11.500 -3V9Q11.500 13 7.500 13H-7.500Q-11.500 13 -11.500 9V-3Q-11.500 -7 -8.500 -9.500Z|G M-9.500 {y}Q0 {q} 9.500 {y}V9Q9.500 11 7 11H-7Q-9.500 11 -9.500 9Z|Y o(-5,7.500,2.600) o(1,8.500,2.600) o(6,6.500,2.400) o(-2,3.800,2.400)|O o(3.500,3.200,1.600)|C b(-10,-13.500,20,4.500,1.800)|I M-8.500 -5H-6.500V2H-8.500Z"
WINDOW = "B M-10.500 12V-3Q-10.500 -13.500 0 -13.500T10.500 -3V12Z|{c} M-8 9.500V-3Q-8 -11 0 -11T8 -3V9.500Z|B b(-1,-11,2,20,0) b(-8,-2.500,16,2,0)|L b(-12.500,10.500,25,3.500,1.500)"
CAKE = "C M-13 -2L9 -10Q14 -7 13 -2Z|W M-13 -2H13V3H-13Z|P M-13 3H13V6.500H-13Z|W M-13 6.500H13V11Q13 12.500 11.500 12.500H-11.500Q-13 12.500 -13 11Z|R o(5,-10.500,3.600)|f1.800 M5.500 -13.500Q7 -15 9 -14.500|I M-10 -2Q-8 1.500 -6 -2M-2 -2Q0 2 2 -2"
FLOWER = "F M-1.300 14V2H1.300V14Z M0 12.500Q-8 12 -9 6Q-2 5.500 0 12.500Z|P o(0,-11,4.600) o(6.200,-6.500,4.600) o(3.900,.700,4.600) o(-3.900,.700,4.600) o(-6.200,-6.500,4.600)|G o(0,-4.400,4)"
TAIL = "V M-13 -13H13V13H-13Z|M M-9 -13H-5Q-7 0 -5 13H-9Q-11 0 -9 -13ZM4 -13H8Q6 0 8 13H4Q2 0 4 -13Z|#1C1338:5.600 M0 11.500Q9 11.500 8 3Q7 -3 11.500 -5|#40325C:2 M3 9.800Q6.500 8.500 6 3.500|G b(-14.500,-14.500,29,3.600,1.700)"
CARD = "C b(-14,-10,28,20,3.500)|R M-14 -4V-6.500Q-14 -10 -10.500 -10H10.500Q14 -10 14 -6.500V-4Z|L b(-11.500,-1.500,6.800,8.500,1.800) b(4.700,-1.500,6.800,8.500,1.800)|W b(-3.400,-1.500,6.800,8.500,1.800) b(-11,-8,12,2,1)|G o(0,2.800,2.500)|Y o(10.500,8.500,5.400)|G o(10.500,8.500,3.700)"
ICON = {"wealth": JAR.format(y=0, q=-3), "dedication": WINDOW.format(c="Y"), "food": CAKE, "charm": FLOWER, "secret": TAIL, "scratch": CARD}


def medal(a, art, r=27, k=1.35):
    """Reads on every band: a plum disc in a cream ring."""
    a.circ(0, 1.500, r + 2, INK, opacity=.4)
    a.circ(0, 0, r + 2, CREAM)
    a.circ(0, 0, r - .5, a.lin((0, PLUM6), (1, PLUM8)))
    a.raw(f'<g transform="scale({k})">{ico(art)}</g>')


def jars(a):
    for x, k, y, q in ((14, .72, 6, 4), (39, .9, 2, -1), (70, 1.14, -3, -6)):
        put(a, JAR.format(y=y, q=q), x, 50 - 15 * k, k)


def row(a):
    for i, c in enumerate("YGVYGY"):
        put(a, WINDOW.format(c=c), 16 + (i % 3) * 25, 18 + (i // 3) * 28 - 1, .8)


def party(a):
    put(a, CAKE, 46, 35, 1.320)
    put(a, "R M0 -14L8 10Q0 14 -8 10Z|W M-3.200 -4.500L3.200 -4.500L4.500 0H-4.500Z|G o(0,-14,3)", 14, 33, 1, -16)
    put(a, "T M0 -14L8 10Q0 14 -8 10Z|W M-3.200 -4.500L3.200 -4.500L4.500 0H-4.500Z|G o(0,-14,3)", 77, 30, .86, 15)


def bunch(a):
    for x, y, k, t, art in ((26, 26, .95, -22, FLOWER), (64, 26, .95, 22, FLOWER.replace("P ", "M ").replace("G ", "Y ")), (45, 22, 1.150, 0, FLOWER.replace("P ", "C ").replace("G ", "Y "))):
        put(a, art, x, y, k, t)
    a.path("M34 40H56L60 56Q45 60 30 56Z", GEM)
    a.path("M32 40Q45 46 58 40L57 45Q45 50 33 45Z", CREAM)


def hidden(a):
    a.rect(6, 8, 78, 48, "#54378A", r=4)
    for x in (10, 24, 38, 52, 66):
        a.path(f"M{x} 9H{x + 8}Q{x + 5} 32 {x + 8} 56H{x}Q{x - 3} 32 {x} 9Z", "#8A6BC4")
    a.stroke("M52 50Q76 54 74 36Q73 26 82 24", CREAM, 10)
    a.stroke("M52 50Q76 54 74 36Q73 26 82 24", INK, 7)
    a.rect(2, 4, 86, 7, GOLD, r=3.500)


def cards(a):
    put(a, CARD, 30, 36, 1.150, -14)
    put(a, CARD, 56, 32, 1.350, 8)


LOGO = {"wealth": ("Lifetime Coins", jars), "dedication": ("Dedication", row), "food": ("Party Favors", party), "charm": ("Charms", bunch), "secret": ("Secret", hidden), "scratch": ("Scratch &amp; Send", cards)}
for name, (text, draw) in LOGO.items():
    a = Art(-29, -29, 58, 58)
    a.open(id="icon")
    medal(a, ICON[name])
    a.close()
    a.save(f"{PLACE}{name}/icon_achieve.svg")
    a = Art(0, 0, 190, 76)
    a.rect(2, 6, 186, 66, INK, r=14, opacity=.28)
    a.rect(2, 4, 186, 66, PLUM8, r=14)
    a.rect(3.500, 5.500, 183, 63, "none", r=12.500, stroke=CREAM, stroke_width=2.400, stroke_opacity=.9)
    a.open(transform="translate(8 7.500)")
    a.open(transform="scale(.92)")
    draw(a)
    a.close()
    a.close()
    field(a, "title", (88, 24, 98, 46), 15, CREAM, text, 900)
    a.save(f"{PLACE}{name}/gamelogo.svg")

a = Art(-32, -32, 64, 64)
a.open(id="icon")
a.circ(0, 1.500, 31, INK, opacity=.4)
a.circ(0, 0, 31, CREAM)
a.circ(0, 0, 28.500, a.lin((0, PLUM6), (1, PLUM8)))
wreath(a, 20.500, LEAF, 10)
a.stroke("M-10 0L-3 8L11 -9", GOLD_D, 8)
a.stroke("M-10 -1L-3 7L11 -10", GOLD, 6.500)
a.close()
a.save(f"{PLACE}completed/icon_achieve.svg")

# Small marks
Q = Lib("quests.svg", 800)
Q.symbol("Icon_ScratchCard", (-16, -16, 32, 32), CARD, keep=True)
Q.symbol("MC_QV_General", (-16, -16, 32, 32), "G t(0,-7,8)|W b(-14,3,7,10,1) M-6 13V-.500L0 -4.500L6 -.500V13Z b(7,1,7,12,1)|C M-15 3.500L-10.500 -1.500L-6 3.500ZM6 1.500L10.500 -3.500L15 1.500Z|V b(-12,6,3,3,.500) b(-1.500,3,3,3.500,.500) b(9,5,3,3,.500) b(-1.500,8.500,3,4.500,0)", keep=True)
Q.symbol("MC_QV_Other_Games", (-16, -16, 32, 32), "L b(-13,-13,26,26,6)|V b(-11,-11,22,22,4.500)|W o(-6,0,2.500) o(0,0,2.500) o(6,0,2.500)", keep=True)
Q.symbol("Yellow_Checkmark", (0, 0, 14, 14), lambda a: (a.stroke("M2.200 7.800L5.500 11.400L12 3", GOLD_D, 3.600), a.stroke("M2.200 7.200L5.500 10.800L12 2.400", GOLD, 3)))
Q.symbol("Collection_Owned", (0, 0, 34, 34), lambda a: (a.circ(17, 18, 16, INK, opacity=.5), a.circ(17, 17, 16, CREAM), a.circ(17, 17, 14, a.lin((0, GEM), (1, GEM_D))), a.stroke("M10 17.500L15 22.500L24.500 11.500", "#FFFFFF", 4)))


def outline(art, c=INK):
    """An icon in one colour."""
    return re.sub(r"(?:^|(?<=\|))(?:#\w{6}|\w)", lambda found: c + ":" * found[0].islower(), art)


def shelf(a):
    """For what is still to be won: shapes that promise something, on every colour."""
    a.rect(0, 0, 604, 190, "#FFFFFF", fill_opacity=0)
    a.glow(302, 96, 270, 96, GLOW, .26)
    a.open(opacity=.42)
    for x, art, k in ((70, JAR.format(y=2, q=-2), 2.5), (168, icons.ICONS["trophy"], 3.6), (272, FLOWER, 2.4), (352, icons.ICONS["badge"], 2.6), (446, icons.ICONS["crown"], 2.4)):
        put(a, outline(art), x, 150 - 13.5 * k, k)
    a.close()
    cat(a, 524, 152, 1.2, INK)
    a.rect(20, 150, 564, 12, "#A8694A", r=4)
    a.rect(20, 150, 564, 3, "#D29A6E", r=1.5)
    for x in (76, 516):
        a.path(f"M{x} 162H{x + 12}V172Q{x + 12} 180 {x + 4} 180H{x}Z", "#7A4638")


def place(a):
    """Where a badge could lie."""
    a.circ(52, 54, 50, "#8069C0", opacity=.5)
    a.circ(52, 52, 50, "#35245F")
    put(a, outline(icons.ICONS["badge"], "#4F3C86"), 52, 52, 2.2)


def card_place(a):
    """Where everybody's card could."""
    a.rect(0, 2, 190, 112, "#8069C0", r=12, opacity=.5)
    a.rect(0, 0, 190, 112, "#35245F", r=12)
    a.rect(18, 34, 46, 58, "#4F3C86", r=6)
    for y, w in ((42, 92), (60, 68), (78, 80)):
        a.rect(78, y, w, 8, "#4F3C86", r=4)


Q.symbol("Badge_CardPlace", (0, 0, 190, 114), card_place)
Q.symbol("Achievements_Shelf", (0, 0, 604, 190), shelf)
Q.symbol("Badge_Place", (0, 0, 104, 104), place)
Q.save()

# Collections: what belongs together, laid out on a bed
COLLECTIONS = {
    "rainy_evening": ("#3F7F96", ("raincoat_001", "boots_001", "beanie_001")), "beach_walk": ("#D98A6A", ("tank_001", "shorts_001", "sunhat_001")), "first_bell": ("#7D64B8", ("shirt_001", "jeans_001", "satchel_001")),
    "ferry_deck": ("#C9566A", ("stripes_001", "flares_001", "blazer_001", "loafers_001")), "drum_row": ("#4E8F86", ("bomber_001", "joggers_001", "cap_001", "hightops_001")), "moon_garden": ("#8A6BC4", ("tee_002", "dungarees_001", "scarf_001", "boots_001")),
    "first_night": ("#3F6FA8", ("dress_002", "pumps_001", "crown_001")), "tea_on_the_roof": ("#4E9A8C", ("dress_001", "sunhat_001", "shades_001", "pumps_001")), "winter_lamps": ("#B0566E", ("knit_001", "joggers_001", "beanie_001", "scarf_001")),
}
SPOTS = {3: ((34, 54, .96, -6), (82, 64, .84, 7), (84, 23, .66, 10)), 4: ((30, 44, .82, -7), (68, 60, .94, 3), (100, 28, .62, 9), (100, 76, .56, -6))}
for name, (c, wear) in COLLECTIONS.items():
    a = Art(0, 0, 120, 100, 7)
    a.open(clip_path=a.clip("M9 0H111Q120 0 120 9V91Q120 100 111 100H9Q0 100 0 91V9Q0 0 9 0Z"))
    a.rect(0, 0, 120, 100, a.lin((0, lit(c, .35)), (1, shade(c, .12))))
    a.stroke("".join(f"M{x} 0L{x + 100} 100M{x + 100} 0L{x} 100" for x in range(-90, 120, 30)), "#FFF4DF", 1.200, opacity=.2, stroke_dasharray="4 3")
    a.glow(30, 12, 80, 60, GLOW, .35)
    for (x, y, k, t), item in zip(SPOTS[len(wear)], wear):
        a.open(transform=f"translate({x} {y}) rotate({t}) scale({k})")
        a.ell(3, 5, 22, 22, INK, opacity=.13)
        a.raw(compose.part(f"content/i/avatars/clothes/{item}/item.svg").strip())
        a.close()
    a.close()
    a.save(f"content/i/collections/{name}.svg")


def wardrobe():
    """Odile's: she stands at the right, words lie at the left."""
    a = Art(0, 0, 700, 430, 9)
    a.out.append(f'<g clip-path="{a.clip("M14 0H686Q700 0 700 14V416Q700 430 686 430H14Q0 430 0 416V14Q0 0 14 0Z")}">')
    wall = "#4A3A86"
    a.rect(0, 0, 700, 430, a.lin((0, mix(wall, "#2A1656", .5)), (.8, wall), (.802, "#6F4677"), (1, "#412D6C")))
    a.rect(0, 338, 700, 8, shade(WOOD, .45))
    a.glow(400, 190, 260, 220, "#FFD98A", .6)
    a.open(transform="translate(386 378) scale(.92) translate(-400 -378)")
    a.ell(400, 392, 190, 22, "#8C3560")
    a.ell(400, 392, 172, 18, "none", stroke="#FFD9A0", stroke_width=2.400, stroke_dasharray="11 8", opacity=.7)
    c = "#2F8F8F"
    a.ell(400, 378, 128, 12, INK, opacity=.35)
    a.rect(318, 366, 14, 14, shade(c, .5), r=3)
    a.rect(468, 366, 14, 14, shade(c, .5), r=3)
    a.rect(308, 50, 184, 320, shade(c, .35), r=10)
    a.path("M298 56Q400 6 502 56V66H298Z", lit(c, .3))
    a.path(sparkle(400, 44, 12), GOLD)
    a.rect(318, 70, 164, 292, a.lin((0, "#FFF3CC"), (.6, "#FFD27A"), (1, "#E89A5C")), r=4)
    a.rect(318, 86, 164, 5, GOLD_D)
    for x, item, k in ((346, "dress_002", 1.75), (398, "bomber_001", 1.55), (450, "dress_001", 1.7)):
        a.stroke(f"M{x} 91V100", "#DFE8F2", 2.400)
        piece(a, f"content/i/avatars/clothes/{item}/item.svg", x, 148, k)
    a.rect(318, 246, 164, 7, lit(WOOD, .2))
    for x, item, k in ((348, "sunhat_001", .95), (402, "beanie_001", .85), (452, "crown_001", .8)):
        piece(a, f"content/i/avatars/clothes/{item}/item.svg", x, 232 if item != "sunhat_001" else 234, k)
    for x, item in ((350, "boots_001"), (402, "hightops_001"), (452, "pumps_001")):
        piece(a, f"content/i/avatars/clothes/{item}/item.svg", x, 336, .85)
    a.rect(318, 298, 164, 6, lit(WOOD, .2))
    for x, cc in ((340, ROSE), (372, "#8F7BE0"), (406, GOLD), (440, GEM), (466, CORAL)):  # folded things
        a.rect(x - 13, 286, 26, 12, cc, r=4)
        a.rect(x - 13, 278, 26, 9, lit(cc, .35), r=4)
    for s, x in ((-1, 308), (1, 492)):  # the doors stand open
        a.path(f"M{x} 60L{x + 46 * s} 42V392L{x} 368Z", a.lin((0, lit(c, .25)), (1, shade(c, .2))))
        a.path(f"M{x + 8 * s} 76L{x + 38 * s} 64V196L{x + 8 * s} 198ZM{x + 8 * s} 214L{x + 38 * s} 214V368L{x + 8 * s} 354Z", shade(c, .28))
        a.circ(x + 40 * s, 206, 3.600, GOLD)
    cat(a, 288, 398, .7)
    a.close()
    a.out.append("</g>")
    a.save("profile/collections-splash.svg")
    entry("Collections_Splash", "collections-splash.svg", None, 700, 430)


wardrobe()

# The news
a = Art(0, 0, 196, 72, 4)
a.rect(0, 0, 196, 72, a.lin((0, "#2B1F5C"), (.45, "#8A3F8C"), (.8, "#F2907C"), (1, "#FFC49A")))
for x, y, q in ((20, 16, 5), (44, 40, 3.500), (160, 18, 6), (178, 46, 4), (142, 54, 3), (62, 12, 3)):
    a.path(sparkle(x, y, q), GOLD_L)
a.glow(98, 36, 70, 50, "#FFE7A8", .8)
a.open(transform="translate(98 35)")
wreath(a, 25, "#2F8F6B", 14)
a.path(icons.star(0, 2.500, 19), GOLD_D)
a.path(icons.star(0, 1, 19), GOLD)
a.path(icons.star(0, 1, 10), GOLD_L)
a.close()
news = files.PROJECT / "content/i/zt/whatsnew"
drawing = f"<defs>{''.join(a.defs)}</defs>" + "".join(a.out)
(news / "wreath.png").write_bytes(picture.png(drawing, (0, 0, 196, 72), (392, 144)))
(news / "wreath.svg").write_text('<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 196 72">\n<image href="wreath.png" width="196" height="72"/>\n</svg>\n')
