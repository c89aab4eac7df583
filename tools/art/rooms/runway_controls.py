"""What people vote and throw with on the runway, the button of the piano in Spark Lane, and the battle station's help."""
from art.people.inhabitants import PEOPLE
from art.rooms.common import *
from art.screens.throwables import THINGS
from art.shared.people import figure
from art.shared.symbols import Lib, clip, field, ico, point

L = Lib("runway.svg", width=1100)
CLOTH = "#46317A"


# Stars, 62 x 60.
def rounded(cx, cy, r, q=.52):
    pts = [(cx + (r if k % 2 == 0 else r * q) * math.sin(k * math.pi / 5), cy - (r if k % 2 == 0 else r * q) * math.cos(k * math.pi / 5)) for k in range(10)]
    return "M" + "L".join(f"{x:.1f} {y:.1f}" for x, y in pts) + "Z"


def star(full, over):
    def draw(a):
        if over:
            a.glow(31, 32, 31, 29, "#FFE9A0" if full else "#FFD27A", .85)
        outer, inner = rounded(31, 33, 25), rounded(31, 33, 20.500)
        a.path(rounded(31, 35, 25), "#1C1338", opacity=.45, stroke="#1C1338", stroke_width=6, stroke_linejoin="round")
        if full:
            a.path(outer, GOLD_D, stroke=GOLD_D, stroke_width=6, stroke_linejoin="round")
            a.path(inner, a.lin((0, "#FFF0B0"), (.5, "#FFD04F" if not over else "#FFE07A"), (1, "#F5A531")), stroke="#FFD65E" if not over else "#FFF0B0", stroke_width=5, stroke_linejoin="round")
            a.path("M22 29Q27 27 29 18Q31 13 33 18Q34 22 35 25Q28 26 22 29Z", "#FFFFFF", opacity=.6)
        else:
            a.path(outer, "#2A1B4C", opacity=.55)
            a.path(outer, "none", stroke="#FFF4DF" if not over else "#FFE08A", stroke_width=5.500, stroke_linejoin="round")
            if over:
                a.path(inner, "#FFD27A", opacity=.34)
    return draw


for name, full, over in (("emptyStar", 0, 0), ("Filled_Star", 1, 0), ("emptyStar_mouseOver", 0, 1), ("Filled_Star_mouseOver", 1, 1)):
    L.symbol(name, (0, 0, 62, 60), star(full, over))


# Cones of light, 360 x 420: the entrant's feet stand at (180, 387).
def cone(a, power, wide=1.0, colour="#FFE9B8"):
    if power <= 0:
        return a.rect(0, 0, 360, 420, "#FFFFFF", opacity=0)
    for k, op in ((1, .5), (.74, .42), (.46, .3)):     # faint where the face is: it lies over the entrant
        top, foot = 15 * k, 102 * k * wide
        a.path(f"M{180 - top:.1f} 0H{180 + top:.1f}L{180 + foot:.1f} 387Q180 {387 + 24 * k:.0f} {180 - foot:.1f} 387Z", a.lin((0, colour, .8 * power * op), (.4, colour, .3 * power * op), (.8, colour, .2 * power * op), (1, colour, .34 * power * op)))
    a.ell(180, 387, 102 * wide, 17, a.rad((0, "#FFF6D6", .8 * power), (.6, colour, .4 * power), (1, colour, 0)))


L.clip("kCatwalkRollover", (0, 0, 360, 420), 10, [(f + 1, None, lambda a, f=f: cone(a, (.06, .14, .24, .3, .34)[f // 2], .94)) for f in range(0, 10, 2)], pointer_events="none")


def chosen(f):
    def draw(a):
        power = (.25, .7, 1, .82, .9, .9, .88, .88)[f]
        cone(a, power, 1 + (.1 if f == 2 else 0), "#FFD27A")
        for k in range(9):    # sparkles rise, and three of them stay
            t = f - k % 3
            if 1 <= t <= 5 or (f == 7 and k in (1, 5, 6)):
                x, y = 180 + (-92, 70, -40, 98, -74, 34, 84, -104, 8)[k], (300, 240, 120, 180, 200, 60, 330, 340, 36)[k] - 9 * min(t, 5)
                a.path(sparkle(x, y, (0, 6, 11, 9, 7, 5, 6, 6)[t]), "#FFF6D6")
    return draw


L.clip("kCatwalkSelected", (0, 0, 360, 420), 16, [(2 * f + 1, None, chosen(f)) for f in range(8)], pointer_events="none")


# "Neither", 130 x 32.
def none(look):
    def draw(a):
        low, face = {"default": ("#35245F", "#6C52AE"), "mouseOver": ("#35245F", "#8469C8"), "Selected": ("#1C1338", "#46317A")}[look]
        down = 3 if look == "Selected" else 0
        a.rect(0, 0, 130, 32, low, r=10)
        a.rect(0, down, 130, 29 if down else 28, a.lin((0, lit(face, .12)), (1, face)), r=10)
        if look == "mouseOver":
            a.rect(1.2, 1.2, 127.600, 25.600, "none", r=9, stroke="#FFF4DF", stroke_width=2.2)
        else:
            a.rect(8, down + 2, 114, 2, "#FFFFFF", r=1, opacity=.22)
        if look == "Selected":
            a.rect(1, down + 1, 128, 27, "none", r=9, stroke=GOLD, stroke_width=2)
    return draw


for look in ("default", "mouseOver", "Selected"):
    L.symbol("NoneBtn_" + look, (0, 0, 130, 32), none(look))


def flavour(a):
    for name, c, dx, dy in (("text1", "#3A1030", 3, 5), ("text2", CORAL, 0, 0), ("text3", "#FFF4DF", -2, -3)):
        field(a, name, (dx + 3, dy + 4, 612, 112), 96, c, "Bravo!", 900, "middle")


L.symbol("FlavorText", (0, 0, 620, 120), flavour)


def timer(a):
    a.rect(0, 0, 74, 46, "#110B26", r=10)
    a.rect(0, 0, 74, 44, a.lin((0, "#3A2763"), (1, "#1C1338")), r=10)
    a.rect(3, 3, 68, 38, "#1C1338", r=8)
    a.rect(3, 21.500, 68, 1.6, "#46317A", opacity=.7)
    for x in (0, 70):
        a.rect(x, 17, 4, 10, GOLD_D, r=2)


L.symbol("timer_bg", (0, 0, 74, 46), timer)


def groove(a):
    a.rect(0, 0, 120, 24, "#1C1338", r=9)
    a.rect(1.500, 1.500, 117, 21, "#35245F", r=8)
    a.rect(2.500, 3, 115, 18, "#241640", r=7)


def filling(a):
    a.rect(0, 0, 115, 18, a.lin((0, "#FFD65E"), (1, "#E9992C")), r=6)
    a.rect(5, 3, 105, 3.4, "#FFF4C8", r=1.7, opacity=.65)


L.symbol("ProgBar_BG", (0, 0, 120, 24), groove)
L.symbol("ProgBar_fill", (0, 0, 115, 18), filling, data_slice="8 4 99 10")


def outfit(over):
    def draw(a):
        a.rect(0, 0, 45, 36, "#35245F", r=9)
        a.rect(0, 0, 45, 32.500, "#8469C8" if over else "#6C52AE", r=9)
        if over:
            a.rect(1.200, 1.200, 42.600, 30, "none", r=8, stroke="#FFF4DF", stroke_width=2.2)
        a.stroke("M18 12.500Q18 9.500 15.500 8.500Q12.500 7.500 12.500 5.800", "#FFF4DF", 2.4, transform="translate(3 0)")
        a.path("M20 11.500L33 21Q34.500 24.500 31 24.500H9Q5.500 24.500 7 21Z", "none", stroke="#FFF4DF", stroke_width=2.8, stroke_linejoin="round")
        a.stroke("M27 24L30 17", GOLD_L, 1.2)
        a.path("M28.500 16.500L38.500 18.500L37 28L27 26.500L25.800 21.500Z", GOLD)
        a.path("M37.800 23L37 28L27 26.500L26.600 24.500Z", GOLD_D, opacity=.5)
        a.circ(28.800, 20.800, 1.500, "#6C52AE")
    return draw


L.symbol("OutFit_btn_default", (0, 0, 45, 36), outfit(False))
L.symbol("OutFit_btn_mouseOver", (0, 0, 45, 36), outfit(True))


# The bar with things to throw; its left edge lies on the screen's.
def panel(w):
    def draw(a):
        d = f"M0 0H{w - 14}Q{w} 0 {w} 14V{196}Q{w} 210 {w - 14} 210H0Z"
        a.path(d, "#5E469A")
        d = f"M0 2H{w - 14}Q{w - 2} 2 {w - 2} 14V{196}Q{w - 2} 208 {w - 14} 208H0Z"
        a.path(d, a.lin((0, "#3D2B6B"), (1, "#271A4A")))
        a.rect(0, 22, w - 2, 1.600, "#5E469A", opacity=.8)
        for y in range(70, 205, 45):
            a.rect(8, y - .5, w - 18, 1.200, "#5E469A", opacity=.45)
        if w < 100:
            a.stroke(f"M{w - 8} 100l3.500 5l-3.500 5", GOLD, 2.400)
    return draw


L.symbol("SidePanel", (0, 0, 62, 210), panel(62))
L.symbol("sidePanel_expanded", (0, 0, 170, 210), panel(170))


def row(a):
    a.rect(0, 0, 166, 41, a.lin((0, "#FFD27A", .34), (.6, "#FFD27A", .2), (1, "#FFD27A", .04), across=True), r=9)
    a.rect(0, 8, 3, 25, GOLD, r=1.500)


L.symbol("item_rollover", (0, 0, 166, 41), row)

for thing in ("tomato", "rose", "popcorn", "heart"):
    def icon(a, thing=thing):
        a.circ(17, 17, 17, "#5E469A", opacity=.55)
        a.open(transform="translate(17 17) scale(1.02)" if thing != "rose" else "translate(17 16.5) scale(1.02)")
        a.raw(ico(THINGS[thing][0]))
        a.close()
    L.symbol(thing + "_btn", (0, 0, 34, 34), icon)


def head(a, x, y, r, c):
    a.path(f"M{x - r * 1.7:.1f} {y + r * 3.1:.1f}Q{x - r * 1.7:.1f} {y + r * 1.2:.1f} {x:.1f} {y + r * 1.2:.1f}T{x + r * 1.7:.1f} {y + r * 3.1:.1f}Z", c)
    a.circ(x, y, r, c)


def three(a):
    a.rect(0, 0, 14, 14, "#FFFFFF", opacity=0)
    head(a, 3.200, 4.600, 1.900, "#A98BF0")
    head(a, 10.800, 4.600, 1.900, "#A98BF0")
    head(a, 7, 5.200, 2.500, "#271A4A")
    head(a, 7, 5.600, 2.200, GOLD)


def one(a):
    a.rect(0, 0, 14, 14, "#FFFFFF", opacity=0)
    head(a, 7, 4.300, 2.900, GOLD)


L.symbol("buyForRoom_icon", (0, 0, 14, 14), three)
L.symbol("buyForSelf_icon", (0, 0, 14, 14), one)


# Plays a note in Spark Lane; floats above the player's head.
def note(a, look):
    low, face, ink = {"up": ("#C97A2E", GOLD, INK), "over": ("#C97A2E", GOLD_L, INK), "down": ("#C97A2E", "#F0AE35", INK), "disabled": ("#6A5A8E", "#8D7FB0", "#B3A7CE")}[look]
    down = 3 if look == "down" else 0
    a.circ(22, 23, 21, low)
    a.circ(22, 20 + down, 20, face)
    if look == "over":
        a.circ(22, 20, 18.800, "none", stroke="#FFF4DF", stroke_width=2.400)
    elif look != "disabled":
        a.path(f"M8 {14 + down}Q14 {4 + down} 24 {4 + down}Q16 {7 + down} 11 {15 + down}Z", "#FFFFFF", opacity=.4)
    y = down
    a.path(f"M16.500 {10 + y}L30 {7 + y}V{12.500 + y}L16.500 {15.500 + y}Z", ink)
    a.stroke(f"M17.800 {12 + y}V{27 + y}M28.700 {9.500 + y}V{24.500 + y}", ink, 2.600)
    a.ell(14.800, 27.500 + y, 4.300, 3.500, ink, transform=f"rotate(-16 14.8 {27.5 + y})")
    a.ell(25.700, 25 + y, 4.300, 3.500, ink, transform=f"rotate(-16 25.7 {25 + y})")


L.button("MusicNote_Btn", (0, 0, 44, 44), note)


# A door that stands open.
def leave(a, look):
    low, face = {"up": ("#35245F", "#6C52AE"), "over": ("#35245F", "#8469C8"), "down": ("#35245F", "#5E469A"), "disabled": ("#3A2C5C", "#5A4A80")}[look]
    y, light = (3 if look == "down" else 0), "#B3A7CE" if look == "disabled" else "#FFF4DF"
    a.rect(0, 3, 44, 33, low, r=9)
    a.rect(0, y, 44, 32.500, face, r=9)
    if look == "over":
        a.rect(1.200, 1.200, 41.600, 30, "none", r=8, stroke="#FFF4DF", stroke_width=2.200)
    a.path(f"M9 {6 + y}H25V{26 + y}H9Z", "#271A4A")
    a.path(f"M9 {6 + y}L19 {9 + y}V{29 + y}L9 {26 + y}Z", light)
    a.circ(16.500, 18.500 + y, 1.400, "#6C52AE")
    a.stroke(f"M23 {16 + y}H37M32 {11 + y}L37 {16 + y}L32 {21 + y}", "#B3A7CE" if look == "disabled" else GOLD, 2.800)


L.button("Exit_Btn", (0, 0, 44, 36), leave)


def slot(a):
    """Room for an outfit."""
    a.rect(2, 2, 60, 60, "#46317A", r=9)
    a.rect(2.800, 2.800, 58.400, 58.400, "none", r=8.400, stroke="#7D64B8", stroke_width=1.600)
    a.stroke("M32 25V22.500Q36 21.500 36 18Q36 14 32 14Q28.500 14 28 17", LILAC, 3)
    a.path("M32 25L52 38Q54 43 49 43H15Q10 43 12 38Z", "none", stroke=LILAC, stroke_width=3.400, stroke_linejoin="round")


L.symbol("Icon_Slot_Outfit", (0, 0, 64, 64), slot)


# Results of a contest: somebody in a changing cabin, 130 x 400; he stands on y 332.
def cabin(a):
    a.rect(0, 4, 130, 396, "#1C1338", r=12)
    a.rect(0, 0, 130, 396, "#35245F", r=12)
    a.rect(6, 62, 118, 278, a.lin((0, "#7A4E9E"), (.7, "#C9789A"), (1, "#F0AE8E")), r=10)
    a.path("M6 322H124V330Q124 340 114 340H16Q6 340 6 330Z", "#8A4F78")
    a.path("M46 62H84L108 332H22Z", a.lin((0, "#FFF0C4", .6), (1, "#FFF0C4", 0)))
    a.ell(65, 332, 46, 7, "#FFE9BE", opacity=.4)
    for s_, x in ((1, 6), (-1, 124)):   # curtains, drawn aside
        a.path(f"M{x} 62H{x + 22 * s_}Q{x + 15 * s_} 150 {x + 12 * s_} 214Q{x + 9 * s_} 280 {x + 12 * s_} 338H{x + 4 * s_}Q{x} 338 {x} 330Z", "#E2395F")
        a.path(f"M{x + 6 * s_} 62Q{x + 7 * s_} 180 {x + 5 * s_} 334M{x + 14 * s_} 62Q{x + 12 * s_} 150 {x + 9 * s_} 212", "none", stroke="#A81C46", stroke_width=2.400)
        a.rect(min(x + 1 * s_, x + 15 * s_), 210, 14, 5, GOLD, r=2.500)
    a.path("M2 66V58H128V66" + "".join(f"Q{128 - 15.75 * k - 7.875:.1f} 82 {128 - 15.75 * (k + 1):.1f} 66" for k in range(8)) + "Z", "#FF7A59")
    a.rect(2, 54, 126, 6, GOLD_D, r=3)
    a.path("M56 36L50 58L59 53L64 60L66 40ZM74 36L80 58L71 53L66 60L64 40Z", "#C9772A")   # the rosette
    a.path("M" + "L".join(f"{65 + (21 if k % 2 else 18) * math.sin(k * math.pi / 14):.1f} {25 - (21 if k % 2 else 18) * math.cos(k * math.pi / 14):.1f}" for k in range(28)) + "Z", GOLD)
    a.circ(65, 25, 14, "#FFF4DF")
    field(a, "place", (45, 13, 40, 24), 18, "#35245F", "1", 900, "middle")
    field(a, "name", (6, 84, 118, 20), 13, "#FFF4DF", "", 900, "middle")


def mine(a):
    a.path("M39 24H53L46 34Z", GOLD_D)
    a.rect(0, 0, 92, 26, GOLD_D, r=8)
    a.rect(0, 0, 92, 24, GOLD, r=8)
    field(a, "label", (4, 3, 84, 18), 13, "#1C1338", "", 900, "middle")


L.symbol("Results_CharacterPanel", (0, 0, 130, 400), cabin)
L.symbol("YourCondo_Indicator", (0, 0, 92, 34), mine)


def dusk():
    """A home nobody has furnished yet: 400 x 266."""
    a = Art(0, 0, 400, 266, 5)
    a.rect(0, 0, 400, 266, a.lin((0, "#1E1648"), (.34, "#45297A"), (.6, "#8A3F8C"), (.8, "#DD6B7C"), (1, "#FFB07C")))
    for _ in range(34):
        a.circ(round(a.r.uniform(4, 396)), round(110 * a.r.random() ** 1.5), a.r.choice((.8, 1, 1.400)), "#FFF1D6", opacity=.7)
    a.glow(322, 50, 46, None, "#FFE9BF", .42)
    a.path("M327 32A19 19 0 1 0 340 58A15.500 15.500 0 0 1 327 32Z", "#FFF3D2")
    a.path("M0 206Q70 168 150 190T300 184T400 196V266H0Z", "#6A3C82")
    a.path("M0 226Q120 204 220 214T400 212V266H0Z", "#4A2C6C")
    a.path("M178 266Q186 238 196 226H218Q222 244 246 266Z", "#E0A08E", opacity=.55)
    wall(a, 132, 116, 140, 112, "#A8668E")
    roof(a, 132, 140, 118, 54, "#5A3F8E")
    a.rect(232, 60, 16, 34, "#7A4A74", r=2)
    a.rect(229, 56, 22, 6, "#F7D9B8", r=2)
    window(a, 150, 140, 32, 46, on=False)
    window(a, 226, 140, 32, 46, box=["#FF8FA0", "#FFD27A"])
    a.path("M192 228V176Q192 162 205 162T218 176V228Z", "#F7D9B8")
    a.path("M196 228V178Q196 166 205 166T214 178V228Z", "#2F7F8E")
    a.circ(210, 200, 1.800, GOLD)
    for x, y, r_ in ((112, 222, 20), (292, 224, 24), (318, 228, 15)):
        a.ell(x, y, r_, r_ * .8, "#3B5F6E")
    a.save("world/condos/condo_default.svg")


dusk()


# Light runs through a groove, round and round: 320 x 24. The directory shows it at half its size.
def running(a):
    a.rect(0, 0, 320, 24, "#1C1338", r=12)
    a.rect(1.500, 1.500, 317, 21, CLOTH, r=10.500)
    a.rect(4, 4, 312, 16, "#1C1338", r=8)
    a.open(clip_path=a.clip("M12 4H308A8 8 0 0 1 308 20H12A8 8 0 0 1 12 4Z"))

    def light(b, x):
        b.open(data_name="light", transform=f"translate({x} 4)")
        b.rect(0, 0, 130, 16, b.lin((0, "#FF9A57", 0), (.5, "#FF9A57", .9), (.9, "#FFD65E"), (1, "#FFF6D6"), across=True), r=8)
        b.close()
    clip(a, "run", 40, [(1, None, lambda b: light(b, -130), "linear"), (40, None, lambda b: light(b, 320))])
    a.close()
    a.rect(10, 5.500, 300, 2.500, "#FFFFFF", r=1.200, opacity=.16)


# Lies over the picture of a home under the pointer, 298 x 198.
def lit_frame(a):
    a.rect(0, 0, 298, 198, "#FFE9A0", opacity=.14)
    a.rect(4, 4, 290, 190, "none", stroke="#FFC547", stroke_width=8)
    a.rect(1.500, 1.500, 295, 195, "none", stroke="#FFF0B0", stroke_width=3)
    a.rect(9, 9, 280, 180, "none", stroke="#1C1338", stroke_width=2, opacity=.28)


# Three dives to choose from lie on it, 120 x 70.
def dives(a):
    a.rect(0, 2, 120, 68, "#1C1338", r=10)
    a.rect(0, 0, 120, 67, "#7D64B8", r=10)
    a.rect(1.500, 1.500, 117, 64, a.lin((0, "#4A3380"), (1, "#35245F")), r=8.500)
    a.path("M6 56q9 -5 18 0t18 0t18 0t18 0t18 0t18 0v5q0 2 -3 2H9q-3 0 -3 -2Z", "#2F8F8F", opacity=.75)


L.symbol("Load_Bar", (0, 0, 320, 24), running)
L.symbol("rollover_rectangle", (0, 0, 298, 198), lit_frame)
L.symbol("DanceOff_BG", (0, 0, 120, 70), dives)

# What drawings of other folders serve as.
for name, file, symbol, w, h, keep in (("ActionDialog_Highlight", "screens/menus.svg", "DropDown_Highlight", 132, 42, False),
                                       ("Cursor_Snaps", "screens/pointers.svg", "cursor_snaps", 32, 28, True), ("Progress_Indicator", "toolkit/frames.svg", "KspriteLoading", 36, 36, False),
                                       *((name, "toolkit/buttons.svg", symbol, 120, 40, False) for name, symbol in (
                                           ("MC_Btn_Green", "Big_Btn_Bexmoor_Default"), ("MC_Btn_Green_Over", "Big_Btn_Bexmoor_MouseOver"), ("MC_Btn_Green_Press", "Big_Btn_MouseDown")))):
    point(name, file, symbol, w, h, keep)


# The battle station's help, 420 x 480: the title stands at y 108, three paragraphs at x 106 from y 173.
def helps(a):
    a.rect(0, 4, 420, 476, "#1C1338", r=16)
    a.rect(0, 0, 420, 476, "#7D64B8", r=16)
    a.rect(2, 2, 416, 472, a.lin((0, "#5A2F86"), (.24, "#35245F"), (1, "#271A4A")), r=14)
    for x, c, lean in ((96, "#F56AB0", 1), (324, GEM, -1)):
        a.path(f"M{x - 8 * lean} 3L{x + 66 * lean} 98H{x - 44 * lean}Z", a.lin((0, c, .5), (1, c, .04)))
    for i, c in enumerate((CORAL, "#5E469A", GEM, "#5E469A", GOLD, "#5E469A", "#F56AB0", "#5E469A")):
        x0, x1 = 86 + i * 31, 62 + i * 37
        a.path(f"M{x0} 86H{x0 + 29}L{x1 + 35} 101H{x1}Z", c, opacity=.9)
    a.stroke("M210 2V14", "#1C1338", 2)
    a.circ(210, 25, 12, "#C7B6EA")
    a.path("M198.500 21H221.500M198.500 29H221.500M205 14.500Q201 25 205 35.500M215 14.500Q219 25 215 35.500", "none", stroke="#7D64B8", stroke_width=1.400)
    star_ = ((152, 34, 4), (268, 30, 5), (176, 64, 3), (244, 66, 3.500), (52, 40, 4), (368, 44, 4))
    for x, y, r in star_:
        a.path(f"M{x} {y - r}L{x + r * .3} {y - r * .3}L{x + r} {y}L{x + r * .3} {y + r * .3}L{x} {y + r}L{x - r * .3} {y + r * .3}L{x - r} {y}L{x - r * .3} {y - r * .3}Z", "#FFE9A0")
    for who, x, view, move in ((PEOPLE[1], 138, 4, ("dance_001", 0)), (PEOPLE[3], 282, 2, ("dance_002", 0))):
        a.ell(x, 96, 22, 4.500, "#1C1338", opacity=.4)
        a.open(transform=f"translate({x} 95) scale(.5)")
        a.raw(figure(who, view, move, {"mouth": "laugh"}))
        a.close()
    for y, c, word in ((193, CORAL, "1"), (269, GOLD, "2"), (338, GEM, "3")):
        a.rect(44, y - 17, 40, 38, shade(c, .35), r=10)
        a.rect(44, y - 19, 40, 36, c, r=10)
        a.text(64, y + 6.500, word, 21, INK, 900)


L.save()
L = Lib("battle-help.svg", width=420)   # people are heavy: a file of their own
L.symbol("MC_battlestation_help", (0, 0, 420, 480), helps)
L.save()
