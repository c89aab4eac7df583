"""The payment center: cards of gems and memberships, ways to pay, and the older wizard behind it."""
from art.shared.scenes import *
from art.gems.offers import chest, gem_jar

L = Lib("payments.svg", 1400, "#4A3780", CREAM)
THREE = ("up", "over", "down")
VIOLET_KEY = "#6C52AE"


def empty(a, name, x, y):
    """A place that the program fills."""
    a.raw(f'<g data-name="{name}" transform="translate({x} {y})"/>')


def labelled(name, w, h, c, ink, size, text, labels=THREE, r=11):
    def draw(a, s):
        key(a, w, h, c, s, r)
        d = 2 if s == "down" else 0
        field(a, "label_tf", (6, round((h - 4) / 2 - size * .72 + d, 1), w - 12, round(size * 1.5, 1)), size, ink, text, 900, "middle")
    L.button(name, (0, 0, w, h), draw, labels)


# --- the panel ---

def quay(a, w, h, floor):
    """The town below the cards, higher where the ways to pay leave room for it."""
    a.rect(0, floor - 150, w, 150, a.lin((0, "#8A3F8C", 0), (1, "#8A3F8C", .5)))
    roofs(a, w, floor, 52, 96, "#4B3380", .22)
    roofs(a, w, floor, 20, 46, "#30205F", .5)
    a.rect(0, floor, w, h - floor, a.lin((0, "#5B4190"), (1, "#35245F")))
    for x in (70, 300, 530, 760, 940):  # their light falls below the cards, too
        a.ell(x, floor + 8, 90, 7, a.rad((0, GLOW, .35), (1, GLOW, 0)))
        street_lamp(a, x, floor + 9, 42, s=.7)
    cat(a, 556, floor + 11, .7)


def center(a):
    w, h = 990, 640
    a.rect(0, 0, w, h, INK, r=18)
    a.rect(0, 0, w, h - 3, PLUM5, r=18)
    a.rect(1.5, 1.5, w - 3, h - 6, a.lin((0, "#4B3587"), (.3, "#35245F"), (1, "#241748")), r=16.5)
    a.open(clip_path=a.clip(icons.box(1.5, 1.5, w - 3, h - 6, 16.5)))
    a.ell(w / 2, -40, 520, 230, a.rad((0, "#F58FA8", .4), (1, "#F58FA8", 0)))
    wire(a, -10, 0, 250, 0, 6, 9, (GOLD_L, CORAL_L, GEM_L), 2.4)
    wire(a, 740, 0, 1000, 0, 6, 9, (GOLD_L, CORAL_L, GEM_L), 2.4)
    quay(a, w, h, 612)
    a.close()
    a.rect(26, 66, w - 52, 1.6, PLUM5, r=.8, opacity=.6)
    for name, x, y in (("container_clip", 26, 12), ("product_placement", 26, 134), ("payment_placement", 356, 176)):
        empty(a, name, x, y)


L.symbol("PaymentCenterBackgroundAsset", (0, 0, 990, 640), center)


# --- cards ---

def bag(a, x, y, s):
    a.open(transform=f"translate({x} {y}) scale({s})")
    a.glow(0, -46, 62, None, GEM_L, .4)
    a.ell(2, 0, 38, 5, INK, opacity=.35)
    for i, (dx, dy, t) in enumerate(((-14, -67, -14), (13, -69, 14), (0, -77, 0))):
        put(a, "gem", dx, dy, .8, t)
    a.path("M-32 -60L-27 -54L-21 -61L-14 -54L-7 -61L0 -54L7 -61L14 -54L21 -61L27 -54L32 -60L29 0H-29Z", "#D9A46A")
    a.path("M14 -54L21 -61L27 -54L32 -60L29 0H12Z", shade("#D9A46A", .22))
    a.path("M-27 -10H28.500L28 -4H-27.500Z", shade("#D9A46A", .12))
    put(a, "gem", 0, -28, .62)
    a.close()


def gem_lantern(a, x, y, s):
    a.open(transform=f"translate({x} {y}) scale({s})")
    a.glow(0, -54, 116, None, GEM_L, .75)
    a.ell(2, 0, 40, 6, INK, opacity=.35)
    a.stroke("M-16 -112Q-16 -134 0 -134T16 -112", BRASS_D, 5)
    a.path("M-34 -96L0 -118L34 -96Z", BRASS)
    a.path("M0 -118L34 -96H10Z", BRASS_D)
    a.path("M-32 -96H32L36 -12H-36Z", "#174A66")
    r = random.Random(3)
    for yy, k in ((-22, 4), (-37, 4), (-51, 4), (-65, 3)):
        for i in range(k):
            put(a, "gem", round((i - (k - 1) / 2) * 16 + r.uniform(-2, 2), 1), yy, .74, r.choice((-16, 0, 12)))
    a.path("M-32 -96H32L36 -12H-36Z", "#BFF3F0", opacity=.14)
    for q in (-34, -12, 9.5, 30):
        a.path(f"M{q * .9:.1f} -96H{q * .9 + 4:.1f}L{q * 1.02 + 4:.1f} -12H{q * 1.02:.1f}Z", BRASS)
    a.rect(-40, -14, 80, 14, BRASS, r=4)
    a.rect(12, -14, 28, 14, BRASS_D, r=4)
    a.rect(-38, -99, 76, 6, BRASS_L, r=3)
    a.close()


def house_key(a, x, y, s, turn=0):
    a.open(transform=f"translate({x} {y}) rotate({turn}) scale({s})")
    a.path("M-12 0a12 12 0 1 1 22 6.500L10 6L10 40H16V47H10V52H18V59H2V10Q-12 10 -12 0ZM-6 0a6 6 0 1 0 12 0a6 6 0 1 0 -12 0Z", a.lin((0, GOLD_L), (1, GOLD_D)), fill_rule="evenodd")
    a.close()


def one_key(a, x, y):
    a.glow(x, y, 56, None, GLOW, .5)
    house_key(a, x - 20, y - 16, .95, -58)
    a.path(sparkle(x + 26, y - 18, 6), "#FFFBE6")


def ring_of_keys(a, x, y):
    a.glow(x, y, 64, None, GLOW, .6)
    y -= 14
    a.circ(x, y - 10, 12, "none", stroke=CREAM, stroke_width=3.4)
    house_key(a, x - 11, y - 1, .68, 40)
    house_key(a, x - 1, y + 4, .66, 6)
    house(a, x + 15, y + 30, 22, 13, CORAL, ROSE_D, ())
    a.rect(x + 22.5, y + 21, 7, 9, GOLD_L, r=1.5)
    a.stroke(f"M{x + 12} {y - 5}L{x + 26} {y + 8}", CREAM, 2.2)


def star_lamp(a, x, y, s=1.0):
    a.glow(x, y, 62 * s, None, "#FFB3CC", .7)
    a.stroke(f"M{x} {y - 40}V{y - 22 * s:.0f}", INK, 2)
    a.path(icons.star(x, y, 25 * s), a.lin((0, "#FF7F98"), (1, "#FFE3A0")))
    a.path(icons.star(x, y, 13 * s), "#FFF6D6", opacity=.75)


def star_and_garland(a, x, y):
    wire(a, x - 118, y - 26, x - 14, y - 26, 14, 7, (GOLD_L, GEM_L, CORAL_L), 3)
    wire(a, x + 14, y - 26, x + 118, y - 26, 14, 7, (GOLD_L, GEM_L, CORAL_L), 3)
    star_lamp(a, x, y, 1.12)


def ground(a, w, symbol):
    # The program measures "background"; the shadow lies beside it.
    a.path(f"M{w - 12} 8H{w - 4}Q{w + 10} 8 {w + 10} 22V406Q{w + 10} 420 {w - 4} 420H{w - 12}Z", INK, opacity=.42)
    a.open(data_name="background")
    a.use(symbol)
    a.close()


def ground_of(w):
    def draw(a):
        a.rect(0, 0, w, 420, "#E2B964", r=14)
        a.rect(2, 2, w - 4, 416, "#FFF6E2", r=12.5)
    return draw


L.head.symbol("pay_gems", ground_of(226))
L.head.symbol("pay_club", ground_of(304))


def gem_pack(title, amount, level, picture):
    symbol = f"pack_{amount}"

    def scene(a):
        a.open(clip_path=a.clip(icons.box(10, 46, 206, 200, 9)))
        a.rect(10, 46, 206, 200, a.lin((0, "#221750"), (.75, mix("#54358A", "#1F7F92", level * .22)), (1, mix("#6B4596", "#2A9AA2", level * .2))))
        stars(a, 14, 50, 198, 80, 14)
        a.rect(10, 224, 206, 22, "#35245F")
        picture(a)
        a.close()
    L.head.symbol(symbol, scene)

    def draw(a):
        ground(a, 226, "pay_gems")
        a.use(symbol)
        field(a, "title_tf", (12, 13, 202, 28), 17, INK, title, 900)
        field(a, "quantity_tf", (12, 248, 202, 46), 36, GEM_D, amount, 900, "middle")
        field(a, "currency_tf", (12, 292, 202, 24), 15, PLUM7, "gems", 900, "middle")
        a.open(data_name="payment_or_offer_container", transform="translate(12 318)")
        field(a, "label_tf", (0, 0, 202, 44), 15, INK, "", 700, "middle")
        a.close()
        empty(a, "offer_sticker_container", 162, 2)
        empty(a, "button_container", 38, 364)
    return draw


def club(title, model, lines, picture, c):
    def draw(a):
        ground(a, 304, "pay_club")
        a.open(clip_path=a.clip(icons.box(10, 46, 284, 84, 9)))
        a.rect(10, 46, 284, 84, a.lin((0, "#221750"), (1, c)))
        stars(a, 14, 48, 276, 60, 20)
        picture(a, 152, 92)
        a.close()
        field(a, "title_tf", (12, 13, 202, 28), 17, INK, title, 900)
        field(a, "payment_model_tf", (12, 134, 280, 22), 13.5, PLUM6, model, 700, "middle")
        for i, s in enumerate(lines):
            y = 157 + i * 42
            a.circ(24, y + 13, 8.5, LEAF_D)
            a.stroke(f"M20 {y + 13.5}L23 {y + 16.5}L28.500 {y + 10}", CREAM, 2.2)
            field(a, f"benefit_tf_{i}", (38, y, 256, 50), 14, INK, s, 700)
        a.open(data_name="payment_or_offer_container", transform="translate(51 327)")
        field(a, "label_tf", (0, 0, 202, 50), 15, INK, "", 700, "middle")
        a.close()
        empty(a, "offer_sticker_container", 240, 2)
        empty(a, "button_container", 77, 364)
    return draw


PACKS = (("26", "A pinch", "40", 0, lambda a: bag(a, 113, 232, 1.6)), ("4", "A jar", "100", 1, lambda a: gem_jar(a, 113, 232, 1.36)),
         ("21", "A lantern", "300", 2, lambda a: gem_lantern(a, 113, 234, 1.28)), ("6", "A sea chest", "700", 3, lambda a: chest(a, 113, 234, 1.3)))
RESIDENT = ("A home of your own", "Doors that open for residents", "A share in the gem jackpot", "A crown beside the name")
MEMBER = ("All that residents have", "A silver diamond beside the name", "Gems every month", "First in every queue but one")
CLUBS = (("58", "Resident", "One month", RESIDENT, one_key, "#A04E8C"), ("2", "Resident", "One year", RESIDENT, ring_of_keys, "#D9657C"),
         ("19", "Members' club", "One month", MEMBER, star_lamp, "#7A3F94"), ("59", "Members' club", "One year", MEMBER, star_and_garland, "#A04E8C"))
keys = []
for k, title, amount, level, picture in PACKS:
    pack = gem_pack(title, amount, level, picture)
    keys += [(f"product_{k}", pack), (f"product_{k}_zt", pack)]
for k, title, model, lines, picture, c in CLUBS:
    keys.append((f"product_{k}", club(title, model, lines, picture, c)))


L.clip("ProductCardAsset", (0, 0, 236, 420), len(keys), [(i + 1, label, draw) for i, (label, draw) in enumerate(keys)], keep=True)

labelled("BuyButtonAsset", 150, 44, CORAL, INK, 16, "Buy", ("up", "over", "down", "disabled"))


# --- by phone ---

def phone_box(a, x, y, s):
    """Stands on x, y, 104 high at 1, lit, with its receiver off the hook."""
    a.open(transform=f"translate({x} {y}) scale({s})")
    a.glow(0, -56, 92)
    a.ell(0, 1, 34, 5, INK, opacity=.4)
    a.rect(-26, -98, 52, 98, ROSE_D, r=5)
    a.path("M-29 -96Q-28 -108 0 -108T29 -96Z", ROSE)
    a.rect(-20, -84, 40, 74, a.lin((0, "#FFF3C8"), (1, "#FFB45E")), r=3)
    a.rect(-20, -95, 40, 8, CREAM, r=2)
    a.rect(-9, -66, 18, 26, PLUM8, r=3)
    for i in range(9):
        a.circ(-4.5 + i % 3 * 4.5, -60 + i // 3 * 5, 1.3, CREAM)
    a.stroke("M6 -42Q16 -30 8 -22", PLUM8, 1.6)
    a.stroke("M3 -20L12 -24", PLUM8, 4.6)
    a.stroke("M-20 -50H20M0 -84V-68M0 -40V-10", ROSE_D, 1.6, opacity=.5)
    a.close()


def by_phone(a):
    """Below what the page of a phone company still wants; words lie on its sky."""
    w, h, floor = 588, 288, 248
    a.open(clip_path=a.clip(icons.box(0, 0, w, h, 10)))
    night_street(a, w, h, floor)
    street_lamp(a, 66, floor + 22, 70)
    phone_box(a, 400, floor + 22, .84)
    person(a, 340, floor + 24, .62, skin=3, hair="#2B1B33", cut_="bun", top=GOLD, low=PLUM7, arms=((-17, -72, -24, -88), (17, -70, 20, -54)), face="happy")
    for x, y, t, s in ((372, 178, -12, .6), (350, 160, 10, .72), (322, 170, -8, .56)):
        put(a, "gem", x, y, s, t)
    sack(a, 300, floor + 14, .62)
    cat(a, 470, floor + 26, .62)
    a.close()


L.symbol("Phone_Street", (0, 0, 588, 288), by_phone)


def stall(a):
    """Behind the packs of a device's own store, which leave 60 free below them."""
    w, h, floor = 513, 356, 326
    a.open(clip_path=a.clip(icons.box(0, 0, w, h, 10)))
    night_street(a, w, h, floor)
    street_lamp(a, 474, floor + 18, 62, s=.8)
    chest(a, 256, floor + 22, .48)
    gem_jar(a, 176, floor + 24, .34)
    sack(a, 330, floor + 18, .6)
    cat(a, 378, floor + 24, .6)
    person(a, 112, floor + 24, .4, skin=4, cut_="curls", hair="#2B1B33", top=GEM_D, low=PLUM8, face="happy", arms=((-17, -70, -14, -52), (18, -74, 30, -84)))
    a.close()


L.symbol("Gem_Stall", (0, 0, 513, 356), stall)


# --- tabs and rows ---

def tab_ground(a, s):
    w, h = 210, 44
    c = {"unselected": "#2B1C55", "over": PLUM7, "selected": "#7459B8"}[s]
    a.path(f"M0 {h}V12Q0 0 12 0H{w - 12}Q{w} 0 {w} 12V{h}Z", c)
    if s == "selected":
        a.path(f"M0 {h}V12Q0 0 12 0H{w - 12}Q{w} 0 {w} 12V{h}H{w - 2}V12Q{w - 2} 2 {w - 12} 2H12Q2 2 2 12V{h}Z", GOLD)
    else:
        a.path(f"M12 0H{w - 12}Q{w} 0 {w} 12H{w - 1.5}Q{w - 2} 1.500 {w - 12} 1.500H12Q2 1.500 1.500 12H0Q0 0 12 0Z", PLUM5)


def tab(icon, name, text):
    """Fields of one name keep their words from frame to frame, so each word has its own."""
    def draw(a):
        clip(a, "tab_background", 3, [(i + 1, s, lambda b, s=s: tab_ground(b, s)) for i, s in enumerate(("unselected", "over", "selected"))])
        a.circ(27, 22, 16, PLUM8)
        put(a, icon, 27, 22, .78)
        field(a, name, (50, 10, 152, 25), 16, CREAM, text, 900)
    return draw


L.clip("PaymentTabAsset", (0, 0, 210, 44), 2, [(1, "gems", tab("gem", "gems_tf", "Gems")), (2, "membership", tab("key", "membership_tf", "Membership"))])


def purse(a):
    a.path("M26 20Q50 8 74 20Q90 30 88 44Q86 56 72 56H28Q14 56 12 44Q10 30 26 20Z", "#C2456A")
    a.path("M66 16Q90 28 88 44Q86 56 72 56H60Q78 40 66 16Z", shade("#C2456A"))
    a.rect(22, 15, 56, 8, BRASS, r=4)
    a.rect(22, 15, 56, 3, BRASS_L, r=1.5)
    a.circ(46, 11, 5, BRASS_L)
    a.circ(54, 11, 5, BRASS)
    put(a, "coin", 50, 39, .7)


def card(c, light, extra=None):
    def draw(a):
        a.rect(10, 6, 80, 51, shade(c, .4), r=7)
        a.rect(10, 4, 80, 50, a.lin((0, light), (1, c)), r=7)
        if extra:
            extra(a)
    return draw


def plain(a):
    a.rect(10, 13, 80, 9, PLUM9, opacity=.7)
    a.rect(18, 32, 16, 12, GOLD_L, r=3)
    for i in range(3):
        a.rect(42 + i * 14, 36, 10, 4, CREAM, r=2, opacity=.8)


def test(a):
    a.rect(18, 12, 15, 11, GOLD_L, r=3)
    a.text(50, 44, "TEST", 20, CREAM, 900)
    a.stroke("M70 13Q74 17 70 21M75 11Q81 17 75 23", CREAM, 2)


def ribbon(a):
    a.rect(30, 4, 9, 50, CREAM)
    a.rect(10, 25, 80, 8, CREAM)
    a.path("M34.500 27Q16 24 19 13T34.500 26Q53 24 50 13T34.500 27Z", GOLD_L)
    a.path("M34.500 27Q25 24 24 18Q30 17 34.500 27Q44 24 45 18Q39 17 34.500 27Z", GOLD_D)
    a.path(sparkle(72, 16, 6), CREAM)
    a.path(sparkle(66, 44, 4), CREAM)


def lamp(a):
    a.glow(50, 17, 26, None, GLOW, .6)
    a.rect(48, 22, 4, 28, LILAC, r=1)
    a.rect(43, 47, 14, 4, LILAC, r=2)
    a.path("M42 11H58L55 23H45Z", "#FFF3C8")
    a.path("M40 12L50 6L60 12Z", GOLD_D)
    a.path("M53 27H70V41H53Z", CREAM, transform="rotate(5 60 34)")
    a.circ(61.500, 28.500, 2, ROSE)


# A partner's gate, each in his own colours.
def gate(a):
    a.glow(50, 34, 24, None, GLOW, .7)
    a.path("M33 50V28Q33 11 50 11Q67 11 67 28V50H60V29Q60 18 50 18Q40 18 40 29V50Z", CREAM)
    a.rect(29, 48, 42, 4, CREAM, r=2)
    a.path(sparkle(50, 33, 6), GOLD_L)


PARTNERS = tuple((f"payment_{way}", card(c, light, gate)) for way, c, light in ((39, "#138A93", "#35D0C5"), (40, "#23805A", "#4CBF7B"), (48, "#2A6F94", "#4FA3C4"), (52, "#A81C46", "#E2395F"), (53, "#35548C", "#5C82C4"), (54, "#8A3F8C", "#B768B9"), (57, "#9C5A1E", "#D98A1E")))
WAYS = (("payment_58", purse), ("payment_16", card("#2A6F94", "#4FA3C4", test)), ("payment_22", card("#C2456A", "#E8718F", ribbon)), ("payment_32", card("#35245F", "#5E469A", lamp)), *PARTNERS, ("payment_other", card("#6C52AE", "#9A82D6", plain)))


def way(draw):
    def full(a):
        a.rect(0, 0, 100, 60, "#FFFFFF", fill_opacity=0)
        draw(a)
    return full


for name, draw in WAYS:
    L.symbol(name, (0, 0, 100, 60), way(draw))


def item(quick):
    def draw(a):
        a.rect(0, 2, 600, 82, "#B79A62", r=12, opacity=.7)
        a.rect(0, 0, 600, 81, "#FFF6E2", r=12)
        clip(a, "icons_container", len(WAYS), [(i + 1, s, lambda b, s=s: b.use(s)) for i, (s, _) in enumerate(WAYS)], transform="translate(10 11)")
        if quick:
            field(a, "label_tf", (122, 4, 226, 26), 16, INK, "Test card", 900)
            field(a, "message_tf", (122, 26, 220, 18), 12, PLUM7, "The one from last time", 700)
            a.rect(352, 24, 70, 32, "#B9A5DC", r=8)
            a.rect(353.5, 25.5, 67, 29, "#FFFFFF", r=6.5)
            field(a, "cvv_tf", (356, 28, 62, 24), 16, INK, "", 700, "middle")
            clip(a, "switch_button", 3, [(i + 1, s, lambda b, s=s: switch(b, s)) for i, s in enumerate(THREE)], transform="translate(122 46)")
        else:
            field(a, "label_tf", (122, 28, 226, 26), 16, INK, "Pocket money", 900)
        empty(a, "button_container", 438, 18)
    return draw


def switch(a, s, w=200, h=32):
    key(a, w, h, VIOLET_KEY, s, 9)
    field(a, "label_tf", (6, 5.5 + (2 if s == "down" else 0), w - 12, 20), 13, CREAM, "Another way to pay", 900, "middle")


L.clip("PaymentItemAsset", (0, 0, 600, 84), 2, [(1, "default", item(False)), (2, "quick_buy", item(True))])


def header(a):
    a.rect(0, 0, 600, 34, "#FFFFFF", fill_opacity=0)
    a.rect(0, 32, 600, 1.6, GOLD, r=.8)
    field(a, "title_tf", (0, 3, 330, 28), 17, CREAM, "How would you like to pay?", 900)
    field(a, "cart_tf", (336, 5, 264, 24), 14.5, GOLD_L, "100 gems", 900, "end")


L.symbol("PaymentHeaderAsset", (0, 0, 600, 34), header)


def cross(a, s):
    key(a, 44, 44, VIOLET_KEY, s, 13)
    put(a, "close", 22, 22 if s == "down" else 20, .82)


L.button("PurpleCloseButtonAsset", (0, 0, 44, 44), cross, THREE)
labelled("BackButtonAsset", 150, 40, VIOLET_KEY, CREAM, 15, "Back")
L.button("SwitchButtonAsset", (0, 0, 200, 32), switch, THREE)


def arrow(a, s):
    c = {"up": VIOLET_KEY, "over": tone(VIOLET_KEY, .2), "down": mix(VIOLET_KEY, DUSK, .2)}[s]
    d = 1.5 if s == "down" else 0
    a.circ(26, 26, 26, mix(tone(c, -.4), DUSK, .25))
    a.circ(26, 24 + d, 24, a.lin((0, mix(c, "#FFFFFF", .2)), (.5, c)))
    a.stroke(f"M22 {14 + d}L32 {24 + d}L22 {34 + d}", CREAM, 5)


L.button("NavArrowAsset", (0, 0, 52, 52), arrow, THREE)


# --- now and then ---

def gift_card(a):
    for x, w in ((0, 385), (405, 385)):
        a.rect(x, 4, w, 246, INK, r=18, opacity=.5)
    cut(a, 0, 0, 385, 244, 16)
    dusk(a, 0, 0, 385, 244)
    stars(a, 230, 0, 155, 110, 16)
    moon(a, 330, 46, 19)
    for x, w, h in ((196, 44, 38), (246, 56, 62), (306, 44, 36), (346, 60, 70)):
        house(a, x, 218, w, h, "#53337F", "#35205E", ((w / 2 - 12, h - 8), (w / 2 + 3, h - 8)))
    a.rect(0, 214, 385, 30, "#2E1F58")
    gem_lantern(a, 300, 232, .78)
    field(a, "world", (22, 22, 200, 40), 30, CREAM, "Zantalia", 900)
    a.text(24, 74, "GIFT CARD", 13, GOLD_L, 900, "start")
    a.close()
    field(a, "card_description", (24, 96, 190, 76), 15.5, CREAM, "An evening out, for somebody else.", 700)
    a.open(data_name="residencyText")
    a.rect(20, 180, 196, 42, PLUM9, r=9, opacity=.75)
    field(a, "plus_residency", (28, 181, 180, 40), 13.5, GOLD_L, "and a month as a resident", 900)
    a.close()
    a.rect(405, 0, 385, 244, "#F6EBD6", r=16)
    a.rect(405, 28, 385, 34, PLUM8)
    field(a, "back_of_card", (425, 70, 345, 24), 14, PLUM7, "Back of the card", 700)
    a.rect(425, 112, 220, 42, "#D9CBE8", r=8)
    a.rect(427, 114, 216, 38, "#FFFFFF", r=6.5)
    for i in range(12):
        a.ell(446 + i * 16 + (i // 4) * 3, 133, 4, 4.6, PLUM6, opacity=.75)
    field(a, "pin_is_here", (664, 106, 112, 54), 14.5, CORAL_D, "The PIN is here", 900, "middle")
    a.stroke("M716 164Q706 196 662 168", CORAL_D, 4)
    a.path("M668 158L648 157L659 175Z", CORAL_D)
    field(a, "enter_pin", (425, 190, 345, 44), 14, INK, "Scratch, then type what you find.", 700)


L.symbol("GiftCard_ZT", (0, 0, 790, 250), gift_card)



a = Art(0, 0, 220, 140)
a.rect(2, 5, 216, 133, INK, r=14, opacity=.45)
a.rect(2, 2, 216, 133, a.lin((0, "#9A82D6"), (1, "#6C52AE")), r=14)
a.rect(2, 20, 216, 26, PLUM9)
a.rect(16, 62, 118, 28, CREAM, r=3)
for i in range(4):
    a.stroke(f"M22 {68 + i * 5.5}Q50 {65 + i * 5.5} 78 {68 + i * 5.5}T128 {68 + i * 5.5}", LILAC, 1.3)
a.rect(140, 62, 58, 28, CREAM, r=3)
a.text(169, 83, "123", 19, INK, 900)
a.ell(169, 76, 38, 23, "none", stroke=CORAL, stroke_width=5)
for i in range(2):
    a.rect(16, 106 + i * 11, 96 - i * 30, 4.5, CREAM, r=2.2, opacity=.55)
a.save("content/i/t/web2/ccv2.svg")


def flag(name, draw, files):
    a = Art(0, 0, 64, 42)
    cut(a, 0, 0, 64, 42, 5)
    draw(a)
    a.close()
    a.rect(.5, .5, 63, 41, "none", r=4.5, stroke=INK, stroke_width=1, opacity=.25)
    for file in files:
        png(a, f"content/i/{file}/{name}.png", 64)


def us(a):
    a.rect(0, 0, 64, 42, "#FFFFFF")
    for i in range(7):
        a.rect(0, i * 6.46, 64, 3.23, "#C4314B")
    a.rect(0, 0, 28, 22.6, "#2F3B7A")
    for y in range(4):
        for x in range(5 if y % 2 == 0 else 4):
            a.circ(3.6 + x * 5.2 + (2.6 if y % 2 else 0), 3.6 + y * 5.1, 1.1, "#FFFFFF")


def gb(a):
    a.rect(0, 0, 64, 42, "#2F3B7A")
    a.path("M0 0L64 42M64 0L0 42", "none", stroke="#FFFFFF", stroke_width=8.4)
    a.path("M0 0L64 42M64 0L0 42", "none", stroke="#C4314B", stroke_width=3)
    a.path("M32 0V42M0 21H64", "none", stroke="#FFFFFF", stroke_width=14)
    a.path("M32 0V42M0 21H64", "none", stroke="#C4314B", stroke_width=8.4)


def bars(*c, across=False):
    def draw(a):
        for i, q in enumerate(c):
            n = len(c)
            a.rect(*((i * 64 / n, 0, 64 / n + .2, 42) if across else (0, i * 42 / n, 64, 42 / n)), q)
    return draw


def greek(a):
    bars(*["#3F6FC4", "#FFFFFF"] * 4, "#3F6FC4")(a)
    a.rect(0, 0, 23.3, 23.3, "#3F6FC4")
    a.path("M11.7 0V23.3M0 11.7H23.3", "none", stroke="#FFFFFF", stroke_width=4.7)


def spanish(a):
    a.rect(0, 0, 64, 42, "#C4314B")
    a.rect(0, 10.5, 64, 21, "#FFC547")


def japanese(a):
    a.rect(0, 0, 64, 42, "#FFFFFF")
    a.circ(32, 21, 12.5, "#C4314B")


def brazilian(a):
    a.rect(0, 0, 64, 42, "#2E9A5B")
    a.path("M32 4L59 21L32 38L5 21Z", "#FFC547")
    a.circ(32, 21, 9, "#2F3B7A")
    a.path("M23.500 19Q33 17 40.500 23.500", "none", stroke="#FFFFFF", stroke_width=2)


def turkish(a):
    a.rect(0, 0, 64, 42, "#C4314B")
    a.circ(23, 21, 10.5, "#FFFFFF")
    a.circ(26, 21, 8.4, "#C4314B")
    a.path("M36.500 21L43.500 18.700L39.200 24.700V17.300L43.500 23.300Z", "#FFFFFF")


LANGUAGES = "t/web2/flags2"
flag("US", us, ("shared/flags2", LANGUAGES))
flag("GB", gb, ("shared/flags2",))
flag("DE", bars("#2B2233", "#C4314B", "#FFC547"), ("shared/flags2", LANGUAGES))
flag("FR", bars("#2F4A9A", "#FFFFFF", "#C4314B", across=True), ("shared/flags2", LANGUAGES))
flag("IT", bars("#2E9A5B", "#FFFFFF", "#C4314B", across=True), (LANGUAGES,))
for country, colours in (("GR", greek), ("ES", spanish), ("JA", japanese), ("BR", brazilian), ("TR", turkish)):
    flag(country, colours, (LANGUAGES,))


# --- store road and the older wizard ---

def tile(a, w, h, c, edge=None, r=11, o=1):
    a.rect(0, 2, w, h - 2, mix(tone(c, -.4), DUSK, .25), r=r)
    a.rect(0, 0, w, h - 3, edge or tone(c, .16), r=r)
    a.rect(1.6, 1.6, w - 3.2, h - 6.2, a.lin((0, mix(c, "#FFFFFF", .08)), (1, c)), r=r - 1.6)


for s, c in (("Default", PLUM6), ("MouseOver", "#8069C0")):
    L.symbol(f"MC_GamePanel_{s}", (0, 0, 180, 85), lambda a: tile(a, 180, 85, c), data_slice="20 20 140 40")


def backdrop(a):
    a.rect(0, 0, 978, 588, a.lin((0, "#46317A"), (1, "#271A4A")), r=14)
    a.ell(489, 0, 420, 130, a.rad((0, GLOW, .22), (1, GLOW, 0)), clip_path=a.clip(icons.box(0, 0, 978, 588, 14)))
    a.rect(20, 62, 938, 1.6, GOLD, r=.8, opacity=.8)


L.symbol("MC_Payment_BG_ZT", (0, 0, 978, 588), backdrop, also=("MC_Payment_BG_QV",))


def step(a, c, edge):
    """A column of the wizard. The street at its foot goes on in the next one."""
    tile(a, 240, 500, c, edge, 14)
    a.open(clip_path=a.clip(icons.box(1.6, 1.6, 236.8, 493.8, 12.4)))
    roofs(a, 240, 474, 40, 66, mix(c, "#8A3F8C", .2), .25)
    roofs(a, 240, 474, 16, 36, mix(c, INK, .35), .5)
    a.rect(0, 474, 240, 26, mix(c, INK, .55))
    street_lamp(a, 120, 482, 44, s=.7)
    a.close()


for s, c, e in (("Active", PLUM6, GOLD), ("Inactive", "#3B2A6B", PLUM6)):
    L.symbol(f"MC_Payment_Panel_{s}", (0, 0, 240, 500), lambda a: step(a, c, e))
for s, c, e in (("Default", PLUM7, None), ("MouseOver", PLUM6, CREAM), ("Selected", "#6C52AE", GOLD), ("Disabled", "#54466F", None), ("NotClickable", "#3B2A6B", PLUM7)):
    L.symbol(f"MC_Payment_Item_{s}", (0, 0, 232, 60), lambda a: tile(a, 232, 60, c, e), data_slice="18 18 196 20")


def checkout(a):
    tile(a, 232, 150, "#FFF6E2", GOLD, 13)
    a.rect(16, 86, 200, 1.5, "#E2CDA0", r=.7)


L.symbol("MC_Payment_Panel_Checkout", (0, 0, 232, 150), checkout)


def gold_box(a, w, h):
    a.rect(0, 3, w, h - 3, GOLD_D, r=13)
    a.rect(0, 0, w, h - 4, a.lin((0, GOLD_L), (1, GOLD)), r=13)


def special(a):
    gold_box(a, 232, 190)
    put(a, "gift", 32, 112, 1.2)
    for x in (62, 120):
        a.rect(x, 82, 50, 62, PLUM9, r=9)
        a.rect(x, 112.5, 50, 1, GOLD, opacity=.45)


L.symbol("MC_Payment_SpecialOffer", (0, 0, 232, 190), special)


def vip(a):
    gold_box(a, 232, 70)
    put(a, "gem", 32, 33, 1.5)
    field(a, "gems_tf", (62, 8, 162, 28), 19, INK, "25 gems on top", 900)
    field(a, "time_tf", (62, 37, 162, 22), 13.5, PLUM7, "until midnight", 700)


L.symbol("VIPGemOfferAsset", (0, 0, 232, 70), vip)


def upsell(icon, c, names):
    def draw(a):
        tile(a, 232, 150, c, GOLD, 13)
        a.circ(34, 34, 22, PLUM9)
        put(a, icon, 34, 34, 1.05)
        for i, (name, text) in enumerate(names):
            field(a, name, ((66, 14, 156, 44), (14, 62, 206, 39), (14, 102, 206, 39))[i], 15.5 if not i else 13, CREAM, text, 900 if not i else 700)
    return draw


L.symbol("ResidentUpsell", (0, 0, 232, 150), upsell("home", PLUM7, (("title", "Residents have more"), ("text0", "a home of their own"), ("text1", "a share in the jackpot"))), also=("MC_ResidentUpsell_QV",))
L.symbol("Gems_residentUpsell", (0, 0, 232, 150), upsell("gem", PLUM7, (("title", "Residents get gems"), ("text0", "some every month"), ("text1", "some more for loyalty"))))
L.symbol("Platinum_upsell", (0, 0, 232, 150), upsell("crown", "#7A3F84", (("title", "The members' club"), ("paymentchoice_platinum_ad_gems_sub", "gems every month"), ("text1", "and a silver diamond"))), also=("MC_PlatinumUpsell_QV",))
L.save()

point("Icon_ResidentTriangle", "screens/card.svg", "Icon_Member", 32, 32, keep=True)
point("Icon_ZorStar", "screens/card.svg", "Icon_Platinum", 32, 32, keep=True)
point("Spin_Effect", "toolkit/frames.svg", "KspriteLoading", 36, 36)
