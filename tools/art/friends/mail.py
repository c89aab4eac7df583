"""Letters, albums, finding friends, crews, and the Lamppost, the small network of the local world."""
from art.shared.scenes import *

L = Lib("mail.svg", 1200, "#5B4590", CREAM)


# --- letters ---

def lamp(a, c):
    a.path("M-8 -22H8L5.500 -6H-5.500Z", c)
    a.path("M-10 -22L0 -30L10 -22Z", c)
    a.rect(-1.6, -6, 3.2, 8, c)
    for t in (-1, 1):
        a.stroke(f"M{t * 13} -18L{t * 18} -20.500M{t * 12} -12L{t * 18} -11", c, 2)


def comet(a, c):
    a.circ(7, -14, 7.5, c)
    for t, far in ((-19, -17), (-14, -25), (-9, -15)):
        a.stroke(f"M-3 {t + 1}L{far} {t + 8}", c, 2.4)


def postmark(a, x, y, k=1.0, c="#8A5A9A", o=.2, sign=lamp, words=("MOSTLY", "ON TIME")):
    """The town's sign and its promise, as if stamped in a hurry."""
    a.open(transform=f"translate({n(float(x))} {n(float(y))}) rotate(-9) scale({k})", opacity=o)
    a.circ(0, 0, 39, "none", stroke=c, stroke_width=2.6)
    a.circ(0, 0, 34.5, "none", stroke=c, stroke_width=1.2)
    sign(a, c)
    a.rect(-39, 2, 78, 1.2, c)
    a.text(0, 14.5, words[0], 11.5, c, 900)
    a.text(0, 25.5, words[1], 10.5, c, 900)
    for i in range(4):
        a.stroke(f"M-46 {-18 + i * 11}Q-56 {-24 + i * 11} -66 {-18 + i * 11}", c, 2.2)
    a.close()


def system_letter(a, **stamp):
    w, h = 635, 440
    a.rect(0, 0, w, h, PAPER, r=12)
    a.path(f"M0 49V12Q0 0 12 0H{w - 12}Q{w} 0 {w} 12V49Z", a.lin((0, "#2A1D5C"), (1, "#4E3485")))
    a.rect(0, 47, w, 2, GOLD)
    wire(a, 282, 4, 500, 4, 13, 9, (GOLD_L, CORAL_L, GEM_L), 2.8)
    postmark(a, w - 56, h - 52, **stamp)


def sister_letter(a):
    system_letter(a, sign=comet, words=("NEVER", "ASLEEP"))
    a.by_night()


L.symbol("system_email_bg", (0, 0, 635, 440), system_letter, data_slice="503 60 8 270")
L.symbol("system_email_bg_dazmora", (0, 0, 635, 440), sister_letter, data_slice="503 60 8 270")


def stamp(a):
    """For a letter that is being written: the lighthouse, and a postmark that doesn't wait."""
    a.open(transform="translate(31 35) rotate(4)")
    edge = "#DCCBF5"
    a.rect(-25, -31, 50, 62, edge)
    for k in range(8):
        for x, y in ((-24.5 + k * 7, -31), (-24.5 + k * 7, 31), (-25, -30.1 + k * 8.6), (25, -30.1 + k * 8.6)):
            a.circ(round(x, 1), round(y, 1), 2.6, edge)
    cut(a, -21, -27, 42, 52, 2)
    dusk(a, -21, -27, 42, 42)
    stars(a, -20, -26, 40, 18, 8)
    a.rect(-21, 11, 42, 14, a.lin((0, "#F09C7C"), (1, "#5A3684")))
    a.path("M4 -13L-21 -20V-6Z", "#FFF0C0", opacity=.4)
    a.path("M-21 14Q0 4 21 14V25H-21Z", PLUM7)
    a.path("M0 12L2 -8H8L10 12Z", CREAM)
    a.path("M1 3L1.500 -2H8.500L9 3Z", CORAL)
    a.rect(2, -15, 6, 7, GLOW, r=1)
    a.path("M1 -14L5 -19L9 -14Z", PLUM8)
    a.close()
    a.close()


L.symbol("Letter_Stamp", (0, 0, 64, 70), stamp)


def replied(a):
    a.rect(0, 0, 16, 16, "#FFFFFF", fill_opacity=0)
    a.path("M7 1.500V5Q14.500 5.500 14.500 14Q12 9.800 7 9.800V13.200L1 7.400Z", "#9C82D8")


L.symbol("Mail_Replied", (0, 0, 16, 16), replied)


def empty_box(a):
    a.rect(0, 0, 120, 110, "#FFFFFF", fill_opacity=0)
    a.ell(56, 105, 30, 4, INK, opacity=.3)
    a.rect(50, 74, 11, 32, WOOD_D, r=2)
    a.rect(57, 74, 4, 32, shade(WOOD_D), r=1)
    a.path("M34 76V46Q34 28 52 28H88Q106 28 106 46V76Q106 80 102 80H34Z", "#5E46A0")
    a.path("M70 28H88Q106 28 106 46V76Q106 80 102 80H86Q92 50 70 28Z", shade("#5E46A0", .35))
    a.path("M16 76V46Q16 28 34 28T52 46V76Q52 80 48 80H20Q16 80 16 76Z", "#2A1B52")
    a.path("M20 76V46Q20 32 34 32T48 46V76Z", "#F6B76A")
    a.path("M20 76V62Q34 54 48 62V76Z", "#E0875A")
    a.path("M16 80H52L48 92Q34 97 20 92Z", "#7D64B8")  # the open flap
    a.path("M36 80H52L48 92Q42 94 36 95Z", shade("#7D64B8"))
    a.rect(92, 12, 4, 26, BRASS_D, r=1)
    a.path("M96 12H110L106 18L110 24H96Z", CORAL)
    a.open(transform="translate(34 58)")  # the moth
    a.path("M0 2Q-16 -14 -17 -2Q-17 8 0 6Q17 8 17 -2Q16 -14 0 2Z", CREAM)
    a.path("M-4 5Q-15 8 -12 14Q-6 17 0 7Q6 17 12 14Q15 8 4 5Z", "#E3D3F2")
    a.circ(-10, -2, 2.6, "#C79AC9")
    a.circ(10, -2, 2.6, "#C79AC9")
    a.ell(0, 5, 3.6, 8, "#8A6A9C")
    a.circ(0, -4, 4.4, "#8A6A9C")
    a.circ(-1.8, -4.6, 1.2, CREAM)
    a.circ(1.8, -4.6, 1.2, CREAM)
    a.stroke("M-2 -8Q-4 -14 -8 -15M2 -8Q4 -14 8 -15", "#8A6A9C", 1.5)
    a.close()


L.symbol("Mail_Empty", (0, 0, 120, 110), empty_box)


# --- icons of folders, twice their size ---

def large(name, icon, size=88):
    def draw(a):
        a.rect(0, 0, size, size, "#FFFFFF", fill_opacity=0)
        put(a, icon, size / 2, size / 2, size / 30)
    L.symbol(name, (0, 0, size, size), draw)


for name, icon in (("inbox_all", "mail"), ("inbox_messages", "comment"), ("inbox_notifications", "bell"), ("inbox_friendrequests", "add-friend")):
    large(name, icon)


def trade(a):
    """A hat and a coin change hands."""
    a.rect(0, 0, 88, 88, "#FFFFFF", fill_opacity=0)
    a.ell(26, 39, 24, 6.5, CORAL_D)
    a.path("M11 37Q9 12 26 12T41 37Q26 43 11 37Z", CORAL)
    a.path("M10.800 30Q26 36 41.200 30L41 37Q26 43 11 37Z", PLUM8)
    a.circ(65, 28, 17, GOLD_D)
    a.circ(65, 26.500, 16, GOLD)
    a.circ(65, 26.500, 11, GOLD_L)
    a.stroke("M60.500 21.500L65 32L69.500 21.500", GOLD_D, 4)
    a.path("M2 58Q2 50 10 50H34Q42 50 42 56T34 62H44Q52 62 50 69L46 74Q40 82 28 82H2Z", CREAM)
    a.path("M86 58Q86 50 78 50H56Q48 50 48 56T54 62H50Q46 66 50 72L54 76Q58 82 66 82H86Z", "#C98D66")
    a.rect(0, 50, 10, 34, "#35D0C5", r=3)
    a.rect(78, 50, 10, 34, "#A98BF0", r=3)


L.symbol("trade", (0, 0, 88, 88), trade)
large("photo", "album")


def upload(a):
    large_album = icons.ICONS["album"]
    a.rect(0, 0, 88, 88, "#FFFFFF", fill_opacity=0)
    put(a, large_album, 40, 48, 2.75)
    a.circ(67, 23, 20, PLUM8)
    a.circ(67, 23, 17.5, CORAL)
    a.path("M67 11L77.500 23H71V34H63V23H56.500Z", CREAM)


L.symbol("photo_upload", (0, 0, 88, 88), upload)
large("splatter", "paint")
point("Icon_Camera", "ui/icons.svg", "camera", 32, 32, keep=True)


# --- find friends ---

def invite(a, thing="gem", glow=GEM):
    w, h = 526, 92
    cut(a, 0, 0, w, h, 14)
    a.rect(0, 0, w, h, a.lin((0, PLUM7), (1, PLUM9)))
    a.ell(462, 46, 96, 70, a.rad((0, glow, .34), (1, glow, 0)))
    a.close()
    a.rect(.9, .9, w - 1.8, h - 1.8, "none", r=13.5, stroke=GOLD, stroke_width=1.8)
    a.open(transform="translate(470 36) rotate(158)")
    a.path("M-27 -17H27V17H-27Z", "#E9DCF6")
    a.path("M-27 -17L0 6L27 -17L34 -34H-34Z", "#CDB9E8")
    a.path("M-27 17L-4 -2H4L27 17Z", CREAM)
    a.path("M-27 -17L0 6L27 -17", "none", stroke="#B79FDC", stroke_width=2)
    a.close()
    for x, y, k, t in ((448, 68, .62, -14), (474, 76, .74, 10), (497, 70, .56, 24), (430, 80, .4, 0), (512, 82, .34, -8)):
        put(a, thing, x, y, k, t)
    a.path(sparkle(424, 52, 5), GOLD_L)
    a.path(sparkle(510, 50, 4), "#EAFFFB")
    for name, box, size, fill, text, weight in (("tfInviteFriends", (14, 12, 150, 30), 21, CREAM, "Invite friends", 900), ("tfAnd", (160, 12, 44, 30), 21, CREAM, "and", 700),
                                                ("tfEarnGems", (204, 12, 150, 30), 21, GEM_L, "earn gems", 900), ("tfGemExplanation", (14, 52, 394, 30), 15.500, LILAC, "Three for each friend who stays a while.", 700)):
        a.open(data_name=name)
        field(a, "text", box, size, fill, text, weight)
        a.close()


L.symbol("InviteUpsell", (0, 0, 526, 92), invite)
L.symbol("QV_InviteUpsell", (0, 0, 526, 92), lambda a: invite(a, "coin", GOLD))


def small_scene(a, draw):
    cut(a, 0, 0, 110, 90, 10)
    dusk(a, 0, 0, 110, 74)
    for x, y in ((12, 10), (38, 18), (64, 8), (92, 22), (102, 8)):
        a.circ(x, y, 1, CREAM, opacity=.8)
    a.rect(0, 70, 110, 20, "#4A3180")
    draw(a)
    a.close()


def arrive(a):
    street_lamp(a, 30, 82, 52, s=.9)
    a.ell(64, 83, 16, 3, INK, opacity=.3)
    person(a, 62, 83, .5, 3, "#3A2430", "curls", GOLD, "#35245F", CREAM, arms=((-24, -88, -34, -110), (18, -70, 18, -52)), face="happy")
    a.rect(74, 66, 18, 17, "#C9744A", r=2)
    a.rect(74, 71, 18, 3, GOLD)
    a.stroke("M79 66V62.500H87V66", INK, 1.8)


def lift(a):
    a.path("M34 90V6H76V90Z", "#3B2768")
    a.rect(38, 0, 2.4, 90, BRASS_D)
    a.rect(70, 0, 2.4, 90, BRASS_D)
    a.glow(55, 42, 44, None, GEM_L, .7)
    a.rect(54, 0, 2, 22, INK)
    a.path("M36 26Q55 14 74 26V64H36Z", BRASS)
    a.path("M41 29Q55 21 69 29V60H41Z", "#174A66")
    put(a, "gem", 55, 44, .86)
    a.rect(34, 62, 42, 6, BRASS_D, r=2)
    for x in (14, 92):
        a.path(f"M{x} 26L{x + 8} 36H{x + 3}V50H{x - 3}V36H{x - 8}Z", GOLD_L)


def parcel(a):
    a.rect(0, 0, 110, 74, "#B8737F")
    a.rect(0, 0, 110, 74, a.lin((0, INK, .3), (1, INK, 0)))
    a.path(arch(28, 6, 44, 68), shade("#B8737F", .45))
    a.path(arch(33, 11, 34, 63), "#2A8E96")
    a.path(arch(40, 18, 20, 18), a.lin((0, "#FFF0B8"), (1, "#FFB45E")))
    a.circ(62, 48, 2, GOLD)
    a.glow(88, 22, 32)
    a.path("M82 14H94L91.500 30H84.500Z", "#FFF0B8")
    a.rect(81, 11, 14, 4, INK, r=1.5)
    a.rect(18, 72, 64, 6, CREAM, r=2)
    a.rect(54, 50, 28, 23, CORAL, r=2)
    a.rect(74, 50, 8, 23, shade(CORAL), r=1)
    a.rect(65.5, 50, 5, 23, CREAM)
    a.path("M68 50Q58 46 60 41T68 49Q78 46 76 41T68 50Z", CREAM)


for name, draw in (("Benefit_Arrive", arrive), ("Benefit_Lift", lift), ("Benefit_Gift", parcel)):
    L.symbol(name, (0, 0, 110, 90), lambda a: small_scene(a, draw))


# --- crews ---

def pennant(a, x, y, k=1.0):
    a.open(transform=f"translate({n(float(x))} {n(float(y))}) scale({k})")
    a.path("M-13 0H13V30L0 22L-13 30Z", CORAL)
    a.path("M0 0H13V30L0 22Z", shade(CORAL, .2))
    a.rect(-16, -3, 32, 5, BRASS_L, r=2.5)
    a.path(icons.star(0, 11.5, 7.5), CREAM)
    a.close()


def crew_panel(a):
    a.rect(0, 3, 230, 107, INK, r=13, opacity=.6)
    plate(a, 0, 0, 230, 107, 13, GOLD, a.lin((0, PLUM7), (1, PLUM9)), 1.8)
    pennant(a, 24, 3.5)


L.symbol("Crew_Invite_Background", (0, 0, 230, 110), crew_panel, data_slice="48 44 140 50")


def no_crew(a):
    a.rect(0, 0, 300, 300, a.lin((0, PLUM7), (1, PLUM9)), r=36)
    a.open(opacity=.55)
    put(a, icons.ICONS["crew"], 150, 150, 7.4)
    a.close()


a = Art(0, 0, 300, 300)
no_crew(a)
for file, size in (("large", 300), ("small", 55)):
    png(a, f"content/crews/none/{file}.png", size)


# --- the Lamppost ---

def post_icon(a):
    a.glow(15, 7, 11, None, GLOW, .5)
    a.path("M9 3.500H21L18.500 13H11.500Z", "#FFF3C8")
    a.path("M7.500 4.200L15 .200L22.500 4.200Z", GOLD_D)
    a.rect(13, 12.5, 4, 17, LILAC, r=1)
    a.rect(9.5, 28, 11, 3.6, LILAC, r=1.8)
    a.path("M14 15H26.500V25H14Z", CREAM, transform="rotate(5 20 20)")
    a.rect(16.5, 18.2, 7.5, 1.6, "#A98BF0", r=.8)
    a.rect(16.2, 21.2, 5, 1.6, "#A98BF0", r=.8)
    a.circ(20.4, 15.8, 1.7, ROSE)


L.symbol("Icon_Facebook", (0, 0, 32, 32), lambda a: (a.rect(0, 0, 32, 32, "#FFFFFF", fill_opacity=0), cut(a, 0, 0, 32, 32), post_icon(a), a.close()))


def post_window(a):
    w, h = 440, 320
    cut(a, 0, 0, w, h, 16)
    dusk(a, 0, 0, w, h)
    stars(a, 0, 0, w, 130, 30)
    a.rect(196, 0, 48, h, PLUM9)
    a.rect(203, 0, 9, h, PLUM6)
    a.glow(220, -6, 250, 150, GLOW, .85)
    a.path("M150 -4H290L268 34H172Z", a.lin((0, "#FFF9DE"), (1, GOLD)))
    a.rect(164, 32, 112, 12, PLUM9, r=5)
    lamppost_note(a, 74, 20, 118, 74, -7, "#FFE3E8", words=("Lost: one glove",), pin=GEM_D)
    lamppost_note(a, 368, 20, 116, 74, 6, "#DDF7F2", words=("A song for two",), pin=GOLD_D)
    a.close()
    a.rect(30, 63, 380, 230, INK, r=7, opacity=.35)
    a.rect(30, 60, 380, 230, PAPER, r=7)
    a.open(transform="translate(220 286)")
    a.rect(-108, 0, 216, 27, "#FFF0C2", r=3, transform="rotate(-1.5)")
    a.text(0, 18.5, "Who has seen the ninth lamp?", 12.5, PLUM7, 700, transform="rotate(-1.5)")
    a.close()
    for x in (44, 396):
        a.circ(x + .8, 74.5, 5, INK, opacity=.25)
        a.circ(x, 73, 5, BRASS)
        a.circ(x - 1.3, 71.5, 1.8, BRASS_L)


L.symbol("Lamppost_Window", (0, 0, 440, 320), post_window)


L.save()

a = Art(0, 0, 200, 200, 6)  # the world's moon over the square
a.rect(0, 0, 200, 200, a.lin((0, "#1E1648"), (.45, "#5B3490"), (.75, "#DD6B7C"), (1, "#FFB07C")))
stars(a, 0, 0, 200, 90, 22)
a.glow(100, 82, 96, None, "#FFE9B8", .7)
a.circ(100, 82, 42, "#FFEFC8")
for x, y, r in ((84, 70, 8), (114, 96, 10), (90, 104, 5), (116, 66, 4)):
    a.circ(x, y, r, "#F3D8A4")
for x, w, h, c in ((-8, 44, 44, "#4A2F78"), (150, 58, 50, "#4A2F78"), (32, 36, 24, "#5E3D8C"), (122, 32, 22, "#5E3D8C")):
    house(a, x, 176, w, h, c, "#2E1F58", ((w / 2 - 12, h - 6), (w / 2 + 2, h - 6)))
a.rect(0, 170, 200, 30, "#35245F")
wire(a, 4, 112, 196, 112, 18, 10, (GOLD_L, CORAL_L, GEM_L), 3.4)
a.ell(100, 182, 30, 6, "#8A5CA0")
cat(a, 100, 184, 1.0)
png(a, "content/i/qv/facebook/share_logo.png", 200)

a = Art(0, 0, 200, 200, 6)  # a heart of string lights
night(a, 0, 0, 200, 200)
a.glow(100, 100, 110, None, ROSE, .35)
line = [(100 + 4.7 * 16 * math.sin(t) ** 3, 94 - 4.7 * (13 * math.cos(t) - 5 * math.cos(2 * t) - 2 * math.cos(3 * t) - math.cos(4 * t))) for t in (math.tau * k / 72 for k in range(73))]
a.stroke("M" + "L".join(f"{x:.1f} {y:.1f}" for x, y in line) + "M100 118Q78 150 64 200", "#0F0A26", 2.6)
at, step = 0.0, 0.0
for (x0, y0), (x1, y1) in zip(line, line[1:]):
    step += math.hypot(x1 - x0, y1 - y0)
    if step > 17.5:
        step = 0
        c = (GOLD_L, CORAL_L, "#FFB3CC")[int(at) % 3]
        at += 1
        a.glow(round(x1), round(y1), 22, None, c, .75)
        a.circ(round(x1, 1), round(y1, 1), 5.2, mix(c, "#FFFFFF", .35))
png(a, "content/i/snapshots/give_heart_square.png", 200)

a = Art(0, 0, 200, 200, 6)  # a big win: coins rain on three lucky windows
night(a, 0, 0, 200, 200)
a.glow(100, 96, 120, None, GOLD, .55)
for k in range(12):
    x, y = math.cos(math.tau * k / 12), math.sin(math.tau * k / 12)
    a.stroke(f"M{100 + 44 * x:.1f} {96 + 44 * y:.1f}L{100 + 92 * x:.1f} {96 + 92 * y:.1f}", GOLD_L, 3, opacity=.35)
for x in (22, 76, 130):
    a.rect(x, 68, 48, 60, "#FFF8EA", r=8)
    a.rect(x + 3, 71, 42, 54, a.lin((0, "#FFE08A"), (1, "#FFC547")), r=6)
    a.path(sparkle(x + 24, 98, 19), CORAL)
    a.path(sparkle(x + 24, 98, 11), "#FFF4DF")
for x, y, r in ((30, 36, 11), (66, 24, 9), (104, 38, 12), (144, 22, 9), (172, 42, 10), (40, 156, 12), (78, 172, 13), (118, 158, 11), (160, 170, 13)):
    a.circ(x, y + 1.6, r, "#D98A1E")
    a.circ(x, y, r, GOLD)
    a.circ(x, y, r * .66, GOLD_L)
png(a, "content/i/qv/partners/shared/jackpot.png", 200)
