"""Draws Velvet Hill: a street of theatres and galleries that climbs to a bandstand."""
from art.rooms.common import *
from art.rooms import tailor

ROOM = "world/velvet/"
RED, STONE, MINT, VIOLET = "#C4506E", "#F2CDB2", "#5BA597", "#8A6CC0"


def hill():
    """The view between the houses: steps with lamps, and a bandstand before the last light."""
    a = Art(0, 0, W, 440, 5)
    r = a.r
    a.path("M430 330Q500 236 566 246T690 214T812 262L850 330Z", "#C66488")
    a.path("M430 404V300Q520 262 600 268T730 266T850 300V404Z", "#8B4A86")
    for x, y, s, c in ((520, 292, 42, "#5E3A7C"), (556, 284, 34, "#6C4286"), (762, 286, 36, "#6C4286"), (800, 296, 44, "#5E3A7C"), (724, 276, 24, "#7A4A8C"), (584, 274, 22, "#7A4A8C")):
        a.rect(x - 2, y - s * .5, 4, s * .9, "#4A2F6C")
        a.circ(x, y - s * .8, s * .56, c)
        a.circ(x - s * .3, y - s * .5, s * .44, c)
        a.circ(x + s * .34, y - s * .48, s * .4, c)
        a.circ(x - s * .16, y - s * .95, s * .28, lit(c, .22))
    # The bandstand.
    a.glow(652, 214, 110, 90, "#FFDFA0", .85)
    a.path("M602 262H702L696 250H608Z", "#E8B29E")
    for x in (612, 634, 666, 688):
        a.rect(x, 196, 4, 56, "#FFE8CB", r=1.5)
    a.rect(608, 240, 88, 3, "#FFE8CB")
    for x in range(616, 692, 8):
        a.rect(x, 240, 1.8, 11, "#FFE8CB")
    a.path("M598 198Q630 186 646 160L652 148L658 160Q674 186 706 198Z", "#A83A62")
    a.path("M652 148L658 160Q674 186 706 198H672Q662 176 652 148Z", shade("#A83A62", .3))
    a.path("M596 197H708L704 203H600Z", GOLD)
    a.circ(652, 147, 3.4, GOLD_L)
    a.path("M640 250v-17q0 -6 5 -6t5 6v17ZM656 250v-13q0 -6 5 -6t5 6v13Z", "#6A3C5C")  # two who play until the lamps go out
    a.circ(645, 222, 4.6, "#6A3C5C")
    a.circ(661, 226, 4.6, "#6A3C5C")
    # Steps, from the floor up to it.
    low, high, left, right = 404, 262, (522, 606), (782, 698)
    count = 13
    for i in range(count):
        t0, t1 = i / count, (i + 1) / count
        e0, e1 = 1 - (1 - t0) ** 1.45, 1 - (1 - t1) ** 1.45
        y0, y1 = low - (low - high) * e0, low - (low - high) * e1
        x0, x1 = left[0] + (left[1] - left[0]) * e0, right[0] + (right[1] - right[0]) * e0
        c = mix("#B97C93", "#8E5C94", t0)
        a.rect(x0, y1, x1 - x0, y0 - y1 + 1, shade(c, .16))
        a.rect(x0, y1, x1 - x0, (y0 - y1) * .42, mix("#FFD2B0", "#C98AA4", t0))
    a.glow(652, 330, 90, 74, GLOW, .34)
    a.path("M632 262H672L694 404H610Z", "#A93257", opacity=.82)   # the carpet has been out since the premiere
    a.path("M635 262H638L616 404H611ZM666 262H669L693 404H688Z", GOLD, opacity=.75)
    for i in range(count):
        e = 1 - (1 - i / count) ** 1.45
        y = low - (low - high) * e
        a.rect(632 - 22 * (1 - e), y - 1.2, 40 + 44 * (1 - e), 1.6, "#5E1E46", opacity=.5)
    # Walls beside them, with lamps that grow smaller.
    for s, x0, x1 in ((-1, 522, 606), (1, 782, 698)):
        a.path(f"M{x0} 404L{x1} 262V246L{x0} 366Z", "#A9698C")
        a.path(f"M{x0 + 14 * s} 404H{x0}V364L{x1} 245L{x1 + 7 * s} 246V262L{x0 + 14 * s} 370Z", "#E2A899")
        a.path(f"M{x0 + 16 * s} 370L{x1 + 9 * s} 248L{x1 - 2 * s} 243L{x0 - 3 * s} 360Z", "#FFD9B8")
        for t, k in ((.04, 1), (.5, .72), (.9, .5)):
            x, y = x0 + (x1 - x0) * t + 7 * s, 366 - 122 * t
            a.rect(x - 2.4 * k, y - 40 * k, 4.8 * k, 42 * k, "#2C1D4E", r=1)
            a.rect(x - 8 * k, y - 2 * k, 16 * k, 6 * k, "#FFD9B8", r=2)
            lantern(a, x, y - 50 * k, .8 * k)
    a.save(ROOM + "12-hill.svg")


def mask(a, x, y, s):
    """The sign of the house: a face of gold that yawns, with a lit window for a mouth."""
    a.open(transform=f"translate({x} {y}) scale({s})")
    a.path("M-58 -46Q0 -74 58 -46Q64 20 30 52Q0 74 -30 52Q-64 20 -58 -46Z", a.lin((0, "#FFE08A"), (.55, "#F5B84A"), (1, "#C97A32")))
    a.path("M22 -56Q42 -54 58 -46Q64 20 30 52Q18 62 4 64Q44 20 22 -56Z", "#B4602F", opacity=.4)
    for m in (-1, 1):
        a.stroke(f"M{m * 42} -30Q{m * 28} -44 {m * 12} -32", "#8A3F32", 5)
        a.stroke(f"M{m * 42} -14Q{m * 28} -4 {m * 14} -14", "#8A3F32", 5)
        a.circ(m * 41, 8, 8, "#F28A5A", opacity=.7)
    a.stroke("M0 -18Q-7 -4 0 -2", "#C97A32", 4)
    a.glow(0, 30, 52, 46, "#FFE3A0", .8)
    a.ell(0, 28, 22, 26, "#8A2F44")
    a.ell(0, 29, 17, 21, a.lin((0, "#FFF0BE"), (1, "#FFB057")))
    a.rect(-1.2, 8, 2.4, 42, "#8A2F44")
    a.rect(-17, 27, 34, 2.4, "#8A2F44")
    a.close()


def poster(a, x, y, w, h, c, draw):
    a.rect(x - 4, y - 4, w + 8, h + 8, GOLD_D, r=4)
    a.rect(x - 4, y - 4, w + 8, 3, GOLD_L, r=1.5)
    a.rect(x, y, w, h, a.lin((0, lit(c, .2)), (1, shade(c, .2))), r=2)
    draw(x + w / 2, y + h / 2)
    a.rect(x + w * .18, y + h - 12, w * .64, 3, "#FFF4DF", r=1.5)
    a.rect(x + w * .28, y + h - 7, w * .44, 2.4, "#FFF4DF", r=1.2)


def theatre():
    a = Art(0, 0, W, 440, 11)
    # The way down to the square, at the left end.
    wall(a, -6, 56, 116, 350, "#9A7CC4")
    roof(a, -6, 116, 58, 60, "#7A3A70")
    window(a, 34, 88, 38, 62, shutters="#4E4A9A", box=["#FF8FA0", "#FFD27A"])
    a.path(arch(18, 232, 74, 172), "#F5CDA8")
    a.path(arch(25, 239, 60, 165), a.lin((0, "#3A2468"), (.45, "#A8527E"), (1, "#F5A582")))
    a.path("M25 330Q42 318 56 322T85 316V404H25Z", "#8A4C86")
    for x, y in ((34, 338), (46, 346), (60, 336), (72, 344), (40, 356), (66, 358), (78, 334)):
        a.glow(x, y, 9, None, GLOW, .9)
        a.rect(x - 1.5, y - 2, 3, 4, "#FFF0C0")
    for i in range(4):
        a.rect(25 - i, 376 + i * 8, 60 + 2 * i, 9, mix("#8E5C9C", "#C98F98", i / 3))
        a.rect(25 - i, 376 + i * 8, 60 + 2 * i, 2.6, "#FFD9B0")
    a.rect(6, 194, 98, 28, "#35245F", r=7)
    a.text(47, 213.500, "SQUARE", 15.5, "#FFE7B8", 900)
    a.stroke("M89 201V214M84 209.500L89 215L94 209.500", GOLD, 2.6)
    lantern(a, 55, 282, .62)

    # The Red Yawn.
    x0, x1 = 112, 506
    a.path(f"M{x0 + 46} 92Q{x0 + 60} -26 {(x0 + x1) / 2} -30Q{x1 - 60} -26 {x1 - 46} 92Z", a.lin((0, "#6A2A66"), (1, "#A83A62")))
    for k in range(5):
        q = (-.62, -.3, 0, .3, .62)[k]
        a.stroke(f"M{(x0 + x1) / 2 + 150 * q:.0f} 92Q{(x0 + x1) / 2 + 140 * q:.0f} 0 {(x0 + x1) / 2 + 20 * q:.0f} -28", "#5A2260", 2, opacity=.55)
    wall(a, x0, 84, x1 - x0, 322, RED)
    a.rect(x0 - 10, 76, x1 - x0 + 20, 12, "#FFE0B8", r=3)
    a.rect(x0 - 4, 87, x1 - x0 + 8, 5, "#C9866C", r=2)
    for x in range(x0 + 4, x1 - 6, 18):
        a.rect(x, 92, 9, 7, "#FFE0B8", r=2)
    # Behind the cornice rises the gable with the mask.
    a.path("M203 78A106 74 0 0 1 415 78Z", "#FFE0B8")
    a.path("M214 78A95 63 0 0 1 404 78Z", "#8A2F5C")
    mask(a, 309, 96, .82)
    # Tall windows with curtains.
    for x in (140, 196, 382, 438):
        a.glow(x + 20, 150, 46, 62, GLOW, .4)
        a.path(arch(x, 112, 40, 80), "#FFE0B8", stroke="#FFE0B8", stroke_width=7, stroke_linejoin="round")
        a.path(arch(x, 112, 40, 80), a.lin((0, "#FFE7A3"), (.6, "#FFC062"), (1, "#F2934F")))
        a.path(f"M{x} 192V132Q{x + 20} 154 {x + 6} 192ZM{x + 40} 192V132Q{x + 20} 154 {x + 34} 192Z", "#A02A4C")
        a.rect(x + 18.6, 112, 2.8, 80, "#FFE0B8")
        a.rect(x - 8, 192, 56, 6, "#FFE0B8", r=3)
    a.path("M210 192q-2 -22 6 -24q8 2 6 24Z", "#7A3A4C")   # somebody is early
    a.circ(216, 162, 5.4, "#7A3A4C")
    for x in (250, 348):   # banners beside the mask
        a.path(f"M{x} 106h20v78l-10 10l-10 -10Z", a.lin((0, "#7A55B0"), (1, "#5A3A96")))
        a.path(f"M{x} 106h20v5h-20Z", GOLD)
        a.path(sparkle(x + 10, 146, 8), GOLD_L)
    # The marquee.
    a.glow(309, 232, 220, 90, "#FF9A6A", .5)
    a.path("M142 204H476L500 254H118Z", "#8A2240")
    a.path("M142 200H476L496 246H122Z", "#F0614F")
    a.path("M152 206H466L482 240H136Z", "#3A1F58")
    a.text(309, 233.500, "THE RED YAWN", 30, "#FFE9B0", 900)
    for k in range(26):
        for y, xa, xb in ((203, 148, 470), (243.4, 130, 488)):
            a.circ(xa + (xb - xa) * k / 25, y, 2.6, "#FFF7DA" if k % 2 else "#FFCF6A")
    a.rect(118, 246, 382, 8, "#B13A48", r=3)
    a.path("M122 254H496L488 262H130Z", "#5E1E46")
    for x in range(140, 486, 24):   # lamps below it light the doors
        a.circ(x, 259, 3, "#FFF6D6")
    a.glow(309, 320, 190, 100, GLOW, .5)
    # Doors: the middle one stands open behind its curtain.
    a.rect(196, 262, 226, 144, "#5E2248", r=5)
    for x in (202, 362):
        for q in (0, 28):
            a.rect(x + q, 268, 26, 138, "#A83250", r=3)
            a.rect(x + q + 4, 274, 18, 74, a.lin((0, "#FFE7A3"), (1, "#FFB45A")), r=9)
            a.rect(x + q + 4, 356, 18, 40, "#85263F", r=3)
        a.rect(x + 23, 344, 2.6, 20, GOLD, r=1.3)
        a.rect(x + 28.500, 344, 2.6, 20, GOLD, r=1.3)
    a.rect(262, 262, 94, 144, "#FFE0B8", r=6)
    a.rect(268, 268, 82, 138, a.lin((0, "#FFF0C0"), (.5, "#FFB968"), (1, "#E77A50")), r=4)
    a.path("M283 406V330H335V406Z", "#B85A44", opacity=.55)  # the runway, far behind the curtain
    a.path("M291 406L303 330H315L327 406Z", "#FFF4DF", opacity=.85)
    a.path("M268 268H350V286Q309 300 268 286Z", "#A02A4C")
    a.path("M268 268H306Q304 330 278 366Q282 390 274 406H268ZM350 268H312Q314 330 340 366Q336 390 344 406H350Z", "#C93B57")
    a.path("M276 268Q280 330 270 366V268ZM290 268Q290 316 276 352Q286 316 284 268ZM342 268Q338 330 348 366V268ZM328 268Q328 316 342 352Q332 316 334 268Z", "#8F2444", opacity=.75)
    a.path("M268 360q10 2 12 8h-12ZM350 360q-10 2 -12 8h12Z", GOLD)
    a.rect(270, 274, 78, 21, "#35245F", r=6)
    a.text(309, 290, "RUNWAY", 14, "#FFE7B8", 900)
    for i, (x, w) in enumerate(((184, 250), (174, 270))):
        a.rect(x, 394 + 7 * i, w, 8, ("#E9B694", "#FFD9B4")[i], r=2)
    # Columns, posters, lanterns.
    for x in (118, 180, 424, 486):
        a.rect(x, 262, 14, 144, a.lin((0, "#F6CFA2"), (1, "#FFE6C4")))
        a.rect(x + 9, 262, 5, 144, "#D99A86", opacity=.6)
        a.rect(x - 3, 258, 20, 8, "#FFF0D8", r=3)
        a.rect(x - 3, 398, 20, 9, "#FFF0D8", r=3)

    def swan(x, y):
        a.path(f"M{x - 12} {y + 8}Q{x - 10} {y - 4} {x + 2} {y}Q{x + 8} {y - 6} {x + 3} {y - 14}Q{x + 2} {y - 24} {x + 12} {y - 20}Q{x + 6} {y - 18} {x + 9} {y - 10}Q{x + 14} {y + 12} {x - 2} {y + 12}Z", "#FFF4DF")

    def moon(x, y):
        a.circ(x, y - 6, 11, "#FFE08A")
        a.path(f"M{x - 4} {y + 12}v-14h8v14Z", "#35245F")
        a.circ(x, y - 6, 4.6, "#35245F")

    poster(a, 138, 284, 36, 64, "#2F8A8E", swan)
    poster(a, 444, 284, 36, 64, "#5E46A0", moon)
    lantern(a, 511, 296, .75, -5)
    a.save(ROOM + "20-theatre.svg")


def gallery():
    a = Art(0, 0, W, 440, 17)
    # The dress shop, with the balcony.
    x0 = 800
    wall(a, x0, 40, 186, 366, MINT)
    roof(a, x0, 186, 42, 60, "#7A3A70")
    a.rect(x0 + 128, -4, 22, 30, "#A8546A")
    a.rect(x0 - 6, 206, 198, 9, "#FFE8CB", r=3)
    a.glow(893, 140, 96, 90, GLOW, .62)   # the balcony's door stands open
    a.path(arch(862, 62, 62, 130), "#FFE8CB", stroke="#FFE8CB", stroke_width=7, stroke_linejoin="round")
    a.path(arch(862, 62, 62, 130), a.lin((0, "#FFF0BE"), (.6, "#FFCB72"), (1, "#F79A5A")))
    a.path("M862 192V96Q884 124 868 192ZM924 192V96Q902 124 918 192Z", "#E98F6A")
    for x in (826, 938):
        window(a, x, 92, 24, 60, "flat", frame="#FFE8CB")
    front = "#3A2C6C"
    a.rect(806, 215, 174, 190, a.lin((0, shade(front, .3)), (1, front)))
    a.rect(812, 219, 162, 28, "#35245F", r=6)
    a.text(893, 239, "Thread &amp; Thimble", 16.5, "#FFE1A0", 900)
    a.glow(862, 330, 90, 90, GLOW, .55)
    a.rect(816, 274, 96, 104, a.lin((0, "#FFF0C0"), (1, "#FFB868")), r=5)
    for x, c, k in ((840, "#7D64B8", 0), (884, ROSE, 1)):   # two gowns that know they are looked at
        a.rect(x - 1.2, 352, 2.4, 22, "#7A4580")
        a.ell(x, 374, 10, 2.6, "#7A4580")
        a.circ(x, 297, 5, "#B8765A")
        a.path(f"M{x - 9} 308q9 -6 18 0l-3 18q14 14 16 32h-44q2 -18 16 -32Z", c)
        a.path(f"M{x} 305q5 0 9 3l-3 18q14 14 16 32h-14Z", shade(c, .25))
        a.stroke(f"M{x - 18} 350q9 5 18 0t18 0" if k else f"M{x - 14} 340q7 5 14 0t14 0", lit(c, .6), 2.4)
    a.rect(816, 274, 96, 4, "#FFE8CB")
    a.rect(862, 274, 3, 104, "#FFE8CB")
    a.rect(811, 376, 106, 7, "#FFE8CB", r=3)
    a.rect(924, 264, 48, 142, "#FFE8CB", r=5)
    a.rect(929, 269, 38, 137, "#C9536B", r=4)
    a.rect(935, 277, 26, 70, a.lin((0, "#FFE7A3"), (1, "#FFB45A")), r=12)
    a.rect(935, 356, 26, 40, "#A03A58", r=3)
    a.circ(962, 352, 2.6, GOLD_L)
    awning(a, 810, 250, 166, 20, "#E98FA8", "#FFF0D8", 10)

    # Frame & Fortune: a calm wall behind the fountain, with room for what hangs there.
    g0, g1 = 990, 1496
    wall(a, g0, 34, g1 - g0, 372, "#E8B27A")
    a.path(f"M{g0 - 8} 38H{g1 + 8}V26H{g0 - 8}Z", "#FFE8CB")
    a.rect(g0 - 4, 37, g1 - g0 + 8, 5, "#C9866C", r=2)
    a.path("M1040 27Q1118 -22 1196 27Z", "#FFE8CB")
    for x in (1016, 1070, 1124, 1178):   # the painters' windows below the roof
        a.glow(x + 21, 94, 40, 50, GLOW, .34)
        a.rect(x - 4, 58, 50, 76, "#FFE8CB", r=4)
        a.rect(x, 62, 42, 68, a.lin((0, "#FFE7A3"), (.6, "#FFC062"), (1, "#F2934F")), r=2)
        a.rect(x + 19.500, 62, 3, 68, "#FFE8CB")
        a.rect(x, 94, 42, 3, "#FFE8CB")
    a.rect(1078, 88, 26, 28, "#8A4A3C", r=1)   # an easel, seen against the light
    a.stroke("M1091 80L1081 129M1091 80L1101 129", "#8A4A3C", 2.4)
    a.path("M1140 130q-2 -26 8 -28t9 28Z", "#7A3A4C")
    a.circ(1148, 95, 6.4, "#7A3A4C")
    a.path("M1138 92q10 -10 20 0q-6 -12 -12 -11t-8 11Z", "#5E2A44")
    a.rect(g0, 146, g1 - g0, 8, "#FFE8CB", r=3)
    a.rect(1006, 160, 224, 32, "#35245F", r=8)
    a.text(1118, 182, "Frame &amp; Fortune", 21, "#FFE7B8", 900)
    a.path("M1010 404V232Q1010 202 1040 202H1196Q1226 202 1226 232V404Z", "#FFE8CB", opacity=.85)
    a.path("M1018 404V234Q1018 210 1042 210H1194Q1218 210 1218 234V404Z", a.lin((0, "#8F4A7E"), (.6, "#B96A84"), (1, "#D98A86")))
    a.path("M1018 404V234Q1018 210 1042 210H1194Q1218 210 1218 234V246Q1218 222 1194 222H1042Q1028 222 1028 236V404Z", "#5E2F70", opacity=.35)
    lantern(a, 998, 262, .8)
    lantern(a, 1238, 262, .8)
    # Its show window and door.
    a.open(transform="translate(14 0)")
    a.glow(1322, 300, 110, 100, GLOW, .5)
    a.rect(1258, 196, 132, 172, "#FFE8CB", r=6)
    a.rect(1265, 203, 118, 158, a.lin((0, "#FFF0C0"), (.6, "#FFCB80"), (1, "#F0A060")), r=3)
    a.rect(1274, 214, 58, 74, GOLD_D, r=3)    # the cat, as she sees herself
    a.rect(1279, 219, 48, 64, "#4A3A7E", r=2)
    a.path("M1287 283q0 -26 16 -26t16 26Z", "#A83250")
    a.path("M1290 248q-1 -16 13 -16t13 16q-2 10 -13 10t-13 -10Z", "#2A2044")
    a.path("M1291 242L1289 226L1299 234ZM1315 242L1317 226L1307 234Z", "#2A2044")
    a.path("M1294 230l3 -9l3 5l3 -7l3 7l3 -5l3 9Z", GOLD)
    a.circ(1298, 245, 2, GOLD_L)
    a.circ(1308, 245, 2, GOLD_L)
    a.rect(1340, 216, 36, 30, "#8A5A3C", r=2)
    a.rect(1344, 220, 28, 22, a.lin((0, "#6FCBF2"), (1, "#FFD9A0")), r=1)
    a.path("M1344 242l9 -10l7 5l6 -7l6 7v5Z", "#2F8A8E")
    a.rect(1342, 256, 34, 40, "#8A5A3C", r=2)
    a.rect(1346, 260, 26, 32, "#FFF4DF", r=1)
    a.circ(1355, 272, 7, CORAL)
    a.path("M1358 288l8 -16l6 16Z", "#35D0C5")
    for x, c in ((1290, "#C2503F"), (1318, "#7E3B45"), (1350, "#9A4B35")):   # visitors
        a.path(f"M{x - 13} 361q-1 -32 13 -32t13 32Z", c)
        a.circ(x, 321, 8.500, c)
    a.path("M1282 361L1332 203h14L1296 361Z", "#FFF6D8", opacity=.26)
    a.rect(1252, 364, 144, 8, "#FFE8CB", r=3)
    a.close()
    a.rect(1414, 222, 66, 184, "#FFE8CB", r=7)
    a.rect(1421, 229, 52, 30, "#FFDD92", r=4)
    a.text(1447, 249, "24", 15, "#A8583F", 900)
    for x in (1421, 1448):
        a.rect(x, 263, 25, 143, "#2F7F88", r=3)
        a.rect(x + 4, 270, 17, 70, a.lin((0, "#FFE7A3"), (1, "#FFB45A")), r=8)
        a.rect(x + 4, 350, 17, 44, "#246570", r=3)
    a.circ(1444, 346, 2.4, GOLD_L)
    a.circ(1450, 346, 2.4, GOLD_L)
    a.rect(1404, 400, 86, 8, "#F0C5A0", r=3)
    for x in (1270, 1356, 1440):
        window(a, x, 62, 38, 62, frame="#FFE8CB", shutters="#8A5A8C" if x != 1440 else None, box=["#FF8FA0", "#FFD27A"] if x != 1440 else None, on=x != 1356)
    # Ivy keeps to the edge of the wall.
    for _ in range(70):
        t = a.r.random()
        a.path(leaf(g0 + 4 + a.r.gauss(4, 7) + 12 * (1 - t), 398 - 104 * t, a.r.uniform(10, 16), a.r.uniform(-3.1, 0)), a.r.choice(["#2E7560", "#3C8F68", "#25604F", "#58AC74"]))
    # The street goes on.
    wall(a, 1500, 76, 110, 330, "#A85A8C")
    roof(a, 1502, 110, 78, 56, "#5E2F70")
    window(a, 1532, 112, 40, 66, shutters="#4E4A9A", box=["#FFD27A", "#FFF1D6"])
    window(a, 1532, 248, 40, 84, "flat")
    a.save(ROOM + "22-gallery.svg")


def violinist():
    """Plays on the balcony every evening, to nobody in particular. (0, 0): under the middle of the balcony."""
    a = Art(-70, -160, 140, 190, 3)
    coat, skin, hair = "#5A3A96", "#E8A585", "#4A2A3C"
    a.open(id="body")
    a.path("M-18 0Q-22 -58 -12 -70Q0 -78 12 -70Q22 -58 18 0Z", coat)
    a.path("M4 -74Q9 -73 12 -70Q22 -58 18 0H8Q12 -40 4 -74Z", shade(coat, .3))
    a.path("M-5 -73L0 -60L5 -73Z", "#FFF4DF")
    a.path("M-5 -70l5 3l5 -3v6l-5 -3l-5 3Z", ROSE)
    a.rect(-4, -82, 8, 11, shade(skin, .15), r=3)
    a.ell(-1, -92, 12, 13, skin)
    a.path("M-14 -92Q-16 -110 0 -109Q16 -108 13 -88Q11 -99 2 -101Q-8 -102 -14 -92Z", hair)
    a.path("M12 -94q9 4 5 15q-3 5 -8 3q4 -8 3 -18Z", hair)
    a.stroke("M-8 -91q2 2 4 0M1 -91q2 2 4 0", "#4A2A3C", 1.6)
    a.stroke("M-5 -85q3 2.500 6 0", "#A8483C", 1.6)
    a.circ(5, -87, 2.6, "#F2738F", opacity=.45)
    a.close()
    a.open(id="violin", transform="translate(-12 -78)")
    a.stroke("M10 0L-26 -3", "#5E2F2A", 3)
    a.path("M13 -7Q4 -9 1 -4Q-3 -9 -10 -6Q-15 0 -10 5Q-3 8 1 4Q4 9 13 7Q18 0 13 -7Z", "#C2643A")
    a.path("M13 -7Q4 -9 1 -4Q-3 -9 -10 -6Q-12 -4 -12 -2Q0 -4 15 -4Z", "#E8925A")
    a.stroke("M-10 -1L-26 -3", "#FFE8CB", 1)
    a.stroke("M22 14Q2 22 -22 -1", coat, 9)
    a.circ(-23, -2, 4.4, skin)
    a.close()

    def bow(angle, dx):
        a.open(id="arm", transform=f"translate({-9 + dx} -86) rotate({angle})")
        a.rect(-25, -1, 52, 1.8, "#FFF4DF", r=.9)
        a.rect(-25, -3.4, 52, 2, "#8A4A36", r=1)
        a.circ(24, -1, 4.6, skin)
        a.close()
        a.open(id="sleeve", transform=f"translate({17 + dx * .5} {-64 + dx * .12}) rotate({angle * .5})")
        a.stroke("M0 0Q12 6 4 -16", shade(coat, .12), 9)
        a.close()

    keyframes(a, "play", 48, [(1, lambda: bow(-16, 6), "ease"), (17, lambda: bow(-12, -9), "ease"), (33, lambda: bow(-17, 3), "ease"), (48, lambda: bow(-16, 6))])
    # The balcony hides the feet.
    a.path("M-62 6H62L52 16H-52Z", "#C98A86")
    a.rect(-66, 0, 132, 9, "#FFE8CB", r=3)
    for x in range(-58, 60, 10):
        a.path(f"M{x} 0q-4 -10 0 -18q2 -6 0 -14h3q-2 8 0 14q4 8 0 18Z", IRON)
    a.rect(-62, -35, 124, 5, IRON, r=2.5)
    a.rect(-62, -35, 124, 1.8, IRON_L, r=.9)
    for x in (-44, 42):
        bush(a, x, -26, 30, 18, "#3E9A68", 22, ["#FF8FA0", "#FFD27A"])
        a.rect(x - 14, -27, 28, 10, "#8C4B48", r=3)
    a.save(ROOM + "24-violinist.svg")


def ground():
    a = Art(0, 380, W, 278, 21)
    paving(a, ((0, "#B27892"), (.3, "#865A92"), (1, "#453073")), .92, 44)
    # The carpet comes down to the street, and ends where everybody stops.
    a.path("M262 404H356L372 470H244Z", "#7A2048", opacity=.5)
    a.path("M264 402H354L369 466Q306 474 247 466Z", a.lin((0, "#C93B57"), (1, "#96284C")))
    a.path("M270 402H274L257 467L253 466.500ZM344 402H348L363 466.500L359 467Z", GOLD, opacity=.85)
    for x, yy, rx, ry, c, op in ((309, 428, 240, 74, "#FFB36B", .62), (652, 420, 190, 52, "#FFC79A", .55), (893, 426, 130, 54, GLOW, .55), (1322, 428, 170, 60, GLOW, .55),
                                 (1118, 470, 260, 80, "#9DF3E6", .16), (56, 420, 90, 40, "#FFB08A", .5), (800, 560, 420, 90, "#FFC79A", .16)):
        a.glow(x, yy, rx, ry, c, op)
    # A ring of light stones round the fountain.
    for rx, c, op in ((262, "#F3B9A0", .24), (238, "#4A2F78", .32), (230, "#E8A89C", .26)):
        a.ell(1120, 472, rx, rx * .26, c, opacity=op)
    d = "".join(f"M{1120 + 192 * math.cos(t):.0f} {472 + 50 * math.sin(t):.0f}L{1120 + 230 * math.cos(t):.0f} {472 + 60 * math.sin(t):.0f}" for t in (math.tau * i / 36 for i in range(36)))
    a.stroke(d, "#4A2F78", 1.6, opacity=.4)
    # Chalk: somebody has drawn a stage.
    a.open(opacity=.5)
    a.ell(640, 560, 116, 28, "none", stroke="#FFE8CB", stroke_width=3)
    a.open(transform="translate(640 560) scale(.84 .46)")
    for k, d in enumerate(("M24 6Q12 -4 4 4Q-2 14 12 18Q28 22 22 33Q12 42 0 33", "M0 2H26M13 2V37", "M0 37L13 1L26 37M5 24H21", "M25 7Q14 -3 5 6Q-4 20 5 33Q16 42 25 32V21H15", "M24 2H3V36H24M3 19H19")):
        a.open(transform=f"translate({36 * k - 85} -19)")
        a.stroke(d, "#FFE8CB", 7)
        a.close()
    a.close()
    for x in (552, 728):
        a.path(sparkle(x, 560, 7), "#FFE08A")
    a.close()
    a.save(ROOM + "16-ground.svg")


BASIN = 185, 44     # of the water's edge
RIM_L, RIM, STONE_D = "#FFE9D6", "#E6BFB4", "#7E5190"


def fountain():
    """(0, 0): the middle of the basin's foot. The swan keeps to the right, for a panel hangs behind the water."""
    a = Art(-190, -190, 380, 240, 4)
    rx, ry = BASIN
    shadow(a, rx + 4, ry + 2, 0, 4)
    side = a.lin((0, "#8A5C92"), (.25, "#D3A3AE"), (.55, "#F2C9B8"), (1, "#7E5190"), across=True)
    a.path(f"M{-rx + 6} -30V0A{rx - 6} {ry} 0 0 0 {rx - 6} 0V-30Z", side)
    a.ell(0, -34, rx, ry, RIM_L)
    a.ell(0, -32, rx - 14, ry - 7, "#2B6E94")
    a.ell(0, -30, rx - 17, ry - 9, a.rad((0, "#9CF0E4"), (.5, "#42BFC6"), (1, "#2C7FA6")))
    for k in (.34, .56, .78):
        a.ell(20, -30, (rx - 17) * k, (ry - 9) * k, "none", stroke="#DFFCF4", stroke_width=1.5, opacity=.45)
    for x, y in ((-128, -34), (-96, -20), (-64, -42), (-30, -14), (8, -40), (40, -16), (-104, -46), (-8, -26), (66, -26)):   # old wishes
        a.ell(x, y, 6, 2, "#D98A1E")
        a.ell(x, y - .8, 6, 2, "#FFE08A")
    # The swan on her rock.
    st = a.lin((0, "#FFF0E0"), (.5, "#F0CBBE"), (1, "#A8749A"), across=True)
    a.path("M72 -30Q78 -48 104 -50H140Q160 -46 162 -28Q118 -14 72 -30Z", "#9A6A94")
    a.path("M78 -34Q84 -48 106 -50H128Q104 -42 98 -28Q86 -30 78 -34Z", "#CFA3B4")
    a.path("M174 -82Q168 -60 146 -48Q112 -38 92 -50Q82 -60 90 -74Q100 -88 122 -88Q146 -90 156 -100Q172 -102 174 -82Z", st)      # body and tail
    a.open(transform="matrix(1 0 -.31 1 -21.7 0)")
    a.path("M92 -70Q80 -96 92 -114Q104 -130 104 -146Q104 -156 96 -160", "none", stroke="#E9C3BA", stroke_width=17, stroke_linecap="round")
    a.path("M98 -68Q88 -96 99 -113Q111 -130 110 -148", "none", stroke="#A8749A", stroke_width=4, stroke_linecap="round", opacity=.55)
    a.path("M84 -74Q75 -97 87 -116Q98 -132 98 -146", "none", stroke="#FFF4E8", stroke_width=4, stroke_linecap="round")
    a.close()
    a.open(transform="translate(28 0)")
    a.path("M112 -160Q110 -176 96 -177Q82 -176 78 -164Q76 -152 88 -150Q108 -146 112 -160Z", a.lin((0, "#FFF0E0"), (1, "#DDB0B4")))
    a.path("M80 -168L60 -158Q60 -152 68 -152L82 -153Z", "#D9705A")
    a.path("M60 -158Q60 -152 68 -152L82 -153L81 -157Z", "#A8483C")
    a.circ(88, -165, 2.4, "#5A3A6C")
    a.glow(71, -140, 30, None, "#FFE08A", .7)
    a.circ(71, -140, 11, GOLD_D)
    a.circ(70, -140.500, 9.6, GOLD)
    a.circ(70, -140.500, 6.4, "none", stroke="#FFF0B8", stroke_width=1.6)
    a.path(sparkle(70, -140.500, 4.6), "#FFF6D6")
    a.close()
    # A wing of three feathers.
    a.path("M100 -64Q106 -92 134 -94Q160 -94 170 -112Q176 -86 156 -66Q134 -48 112 -52Q100 -54 100 -64Z", "#FFF0E0")
    a.path("M106 -62Q130 -64 150 -78Q164 -88 170 -104Q172 -84 156 -66Q134 -48 112 -52Q104 -54 106 -62Z", "#E0B4B6")
    a.path("M112 -56Q136 -56 154 -68Q148 -58 134 -52Q120 -48 112 -52Z", "#B98AA4")
    # Water runs from the rock.
    def water(k):
        for j, x in enumerate((76, 88)):
            a.stroke(f"M{x} {-40 + 2 * j}q-10 2 -14 {12 + 3 * j}", "#D6FBF3", 4, opacity=.55)
            t = (k / 3 + j * .4) % 1
            a.ell(x - 13 * t, -39 + 13 * t * t + 2 * j, 1.8, 3, "#FFFFFF")
        a.ell(62, -22, 10 + 6 * k, 2.8 + 1.6 * k, "none", stroke="#FFFFFF", stroke_width=1.5, opacity=round(.85 - .25 * k, 2))

    keyframes(a, "water", 12, [(1 + 4 * k, lambda k=k: water(k)) for k in range(3)])
    a.save(ROOM + "50-fountain.svg")


def rim():
    """The front of the basin: what falls into the water falls behind it. (0, 0) lies 8 below the middle of the water: the panel with the
    jackpot hangs 225 above this point, and so in the middle of its niche."""
    rx, ry = BASIN
    a = Art(-190, -10, 380, 82, 4)
    a.open(transform="translate(0 -8)")
    side = a.lin((0, "#8A5C92"), (.25, "#D3A3AE"), (.55, "#F2C9B8"), (1, "#7E5190"), across=True)
    a.path(f"M{-rx + 6} 4V34A{rx - 6} {ry} 0 0 0 {rx - 6} 34V4A{rx - 6} {ry} 0 0 1 {-rx + 6} 4Z", side)
    for i in range(-5, 6):
        x, y = (rx - 8) * math.sin(i * .28), (ry - 2) * math.cos(i * .28)
        a.path(f"M{x:.0f} {y + 8:.0f}v22", stroke="#6A4484", stroke_width=2, opacity=.45)
    a.path(f"M{-rx + 6} 26A{rx - 6} {ry} 0 0 0 {rx - 6} 26V34A{rx - 6} {ry} 0 0 1 {-rx + 6} 34Z", "#6A4484", opacity=.35)
    # The rim's front half, a flat ring.
    a.path(f"M{-rx} 0A{rx} {ry} 0 0 0 {rx} 0V6A{rx} {ry} 0 0 1 {-rx} 6Z", "#B77E99")
    a.path(f"M{-rx} 0A{rx} {ry} 0 0 0 {rx} 0H{rx - 14}A{rx - 14} {ry - 7} 0 0 1 {-rx + 14} 0Z", RIM_L)
    a.path(f"M{-rx + 14} 0A{rx - 14} {ry - 7} 0 0 0 {rx - 14} 0H{rx - 17}A{rx - 17} {ry - 9.5} 0 0 1 {-rx + 17} 0Z", "#C79AAC")
    a.close()
    a.save(ROOM + "50-fountain-rim.svg")


def splash():
    """Three coins, one after the other, with rings and drops. (0, 0): the middle of the water."""
    a = Art(-60, -66, 120, 90, 4)
    coins = ((-26, 4, 0), (24, 8, 2), (0, -2, 4))    # x, y of the water there, first frame

    def coin(x, y, turn):
        w = (8, 3, 7, 2.4)[turn % 4]
        a.ell(x, y, w, 8, GOLD_D)
        a.ell(x - .8, y - .4, max(1.4, w - 1.4), 6.8, GOLD)
        a.ell(x - 1, y - 2, max(.8, w * .4), 3.4, "#FFF0B8")

    def picture(f):
        for x, y, start in coins:
            t = f - start
            if 0 <= t < 3:
                coin(x + 3 * (2 - t), y - (58, 38, 14)[t], t + start)
                a.stroke(f"M{x + 3 * (2 - t)} {y - (58, 38, 14)[t] - 12}v-8", "#FFF0B8", 2, opacity=.5)
            elif 3 <= t < 8:
                k = t - 3
                a.ell(x, y, 8 + 5 * k, 2.6 + 1.4 * k, "none", stroke="#FFFFFF", stroke_width=2 - .25 * k, opacity=round(.95 - .17 * k, 2))
                if k < 4:
                    for s, up in ((-1, 13), (0, 20), (1, 12)):
                        a.ell(x + s * (4 + 3.6 * k), y - up * (.55, 1, .9, .4)[k], 2.2 - .3 * k, 3.4 - .5 * k, "#E6FFFA")
                if k == 0:
                    a.path(f"M{x - 7} {y}Q{x - 4} {y - 9} {x} {y - 2}Q{x + 4} {y - 9} {x + 7} {y}Z", "#E6FFFA")
        if f == 11:
            a.path(sparkle(0, -8, 5), "#FFF0B8", opacity=.6)

    a.open(id="splash", data_frames=12)
    for f in range(12):
        a.open(data_frame=f + 1, **({"display": "none"} if f else {}))
        picture(f)
        a.close()
    a.close()
    a.save(ROOM + "50-coin-splash.svg")


def seats():
    """Row C of the old theatre: three chairs that nobody could part from."""
    a = Art(-110, -100, 220, 115)
    shadow(a, 96, 12)
    for x in (-88, -30, 28, 82):
        a.path(f"M{x - 4} 2L{x - 3} -50Q{x + 1} -58 {x + 7} -50L{x + 8} 2Z", "#6E4632")
        a.rect(x - 6, -56, 16, 6, "#E0A46A", r=3)
        a.rect(x - 7, -2, 18, 5, "#4A2C3C", r=2.5)
    for i, x in enumerate((-57, 1, 57)):
        w = 48
        a.path(f"M{x - w / 2} -40V-84Q{x - w / 2} -96 {x - 12} -97Q{x} -100 {x + 12} -97Q{x + w / 2} -96 {x + w / 2} -84V-40Z", a.lin((0, "#E2395F"), (1, "#8F2450")))
        a.path(f"M{x - w / 2} -84Q{x - w / 2} -96 {x - 12} -97Q{x} -100 {x + 12} -97Q{x + w / 2} -96 {x + w / 2} -84", "none", stroke=GOLD, stroke_width=3.4, stroke_linecap="round")
        a.path(f"M{x - 15} -48V-80Q{x} -90 {x + 15} -80V-48Z", "#F0617E", opacity=.45)
        a.rect(x - w / 2 + 1, -48, w - 2, 12, "#F0617E", r=5)
        a.rect(x - w / 2 + 1, -39, w - 2, 10, "#96284C", r=4)
        a.circ(x, -34, 5, GOLD_L)
        a.text(x, -31.500, str(i + 7), 7, "#7A2048", 900)
    a.save(ROOM + "50-row-c.svg")


def easel():
    """The painter has gone for more blue. The model waits."""
    a = Art(-60, -180, 120, 195, 6)
    shadow(a, 40, 9)
    wood = "#B5694F"
    a.stroke("M0 -160L-30 2M0 -160L30 2M0 -150L8 -6", shade(wood, .2), 5)
    a.rect(-34, -60, 68, 7, lit(wood, .25), r=3)
    a.rect(-36, -142, 72, 84, "#FFF4DF", r=3)
    a.rect(-31, -137, 62, 74, a.lin((0, "#8A3F8C"), (.7, "#FFB07C"), (1, "#FFD9A0")), r=2)
    a.path("M-16 -63q-4 -32 10 -38l12 -4q12 14 10 42Z", "#2A2044")
    a.path("M-10 -103q-2 -18 12 -20q16 0 14 14q-2 8 -14 8Z", "#2A2044")
    a.path("M-8 -115l2 -14l9 7ZM8 -122l8 -7l1 15Z", "#2A2044")
    a.ell(4, -112, 2.2, 2.8, GOLD_L)
    a.ell(12, -112, 2, 2.8, GOLD_L)
    a.path(sparkle(-20, -124, 5), "#FFF6D6")
    a.rect(-5, -166, 10, 28, shade(wood, .1), r=3)
    a.path("M18 -62l10 -7l3 4l-9 8Z", CORAL)
    a.rect(-26, -66, 12, 6, "#4E7BC9", r=2)
    a.save(ROOM + "50-easel.svg")


def model():
    """On a plinth, very still."""
    a = Art(-40, -110, 80, 122, 3)
    shadow(a, 26, 7)
    a.rect(-20, -44, 40, 46, a.lin((0, "#C98FA0"), (.5, "#F2C9B8"), (1, "#8A5C92"), across=True), r=3)
    a.rect(-25, -50, 50, 9, "#FFE8CB", r=3)
    a.rect(-25, -4, 50, 8, "#E2A899", r=3)
    cat(a, -2, -49, .92, -1)
    a.save(ROOM + "50-model.svg")


def column():
    """The poster column: what is on tonight."""
    a = Art(-50, -220, 100, 235, 9)
    shadow(a, 38, 10)
    a.path("M-32 -14V0A32 9 0 0 0 32 0V-14Z", "#3A2763")
    a.rect(-29, -166, 58, 156, a.lin((0, "#C9837A"), (.4, "#FFE0C0"), (1, "#A8688C"), across=True))
    for x, y, w, h, c in ((-27, -158, 30, 44, "#2F8A8E"), (5, -160, 22, 38, "#E2395F"), (-26, -108, 24, 38, "#FFC547"), (0, -116, 27, 50, "#5E46A0"), (-27, -64, 31, 42, "#E86F8E"), (7, -60, 20, 36, "#FFF4DF")):
        a.rect(x, y, w, h, a.lin((0, lit(c, .2)), (1, c)), r=1.5)
        a.rect(x + 4, y + h - 10, w - 8, 2.4, shade(c, .45) if c in ("#FFC547", "#FFF4DF") else "#FFF4DF", r=1.2)
        a.rect(x + 6, y + h - 6, w - 12, 2, shade(c, .45) if c in ("#FFC547", "#FFF4DF") else "#FFF4DF", r=1)
    a.path(sparkle(-12, -138, 9), "#FFF4DF")
    a.circ(16, -146, 6, "#FFE08A")
    a.path("M-20 -78v-14l12 -4v14", "none", stroke="#7A2048", stroke_width=2.4)
    a.circ(-21.500, -78, 3, "#7A2048")
    a.circ(-9.500, -82, 3, "#7A2048")
    a.path("M4 -76q0 -24 9 -24t9 24Z", "#FFB0C0")
    a.circ(13, -104, 4, "#F6C3A0")
    a.path("M-20 -36q8 -14 16 0l-8 7Z", "#FFF4DF")
    a.circ(17, -46, 5, CORAL)
    a.rect(-29, -166, 58, 156, a.lin((0, "#2A1656", .34), (.3, "#2A1656", 0), (.65, "#2A1656", 0), (1, "#2A1656", .42), across=True), pointer_events="none")
    a.glow(0, -160, 70, 34, GLOW, .5)
    a.path("M-38 -170A38 10 0 0 0 38 -170V-164A38 10 0 0 1 -38 -164Z", "#2A1B4C")
    a.path("M-38 -170Q-30 -196 0 -204Q30 -196 38 -170Q0 -158 -38 -170Z", a.lin((0, "#4EB5AC"), (1, "#1F6470")))
    a.path("M-30 -174Q-22 -194 0 -202Q-10 -188 -12 -168Z", "#8CE0D2", opacity=.6)
    a.circ(0, -208, 5, GOLD)
    a.save(ROOM + "50-posters.svg")


def lights():
    a = Art(0, 0, W, 260, 31)
    lamp_wires(a, (((506, 96), (802, 92), 44, 30), ((982, 60), (1500, 70), 30, 34), ((506, 172), (802, 176), 30, 27)))
    for x, y, c in ((580, 128, CORAL), (652, 137, GOLD), (726, 128, "#A98BF0")):   # small masks hang on the upper wire
        a.stroke(f"M{x} {y - 4}v10", INK, 1.4)
        a.glow(x, y + 20, 40, None, lit(c, .45), .6)
        a.path(f"M{x - 15} {y + 8}Q{x} {y + 2} {x + 15} {y + 8}Q{x + 16} {y + 26} {x} {y + 36}Q{x - 16} {y + 26} {x - 15} {y + 8}Z", a.rad((0, "#FFF8E0"), (.6, lit(c, .45)), (1, c)))
        up = -1 if x == 652 else 1
        a.stroke(f"M{x - 9} {y + 16}q3 -3 6 0M{x + 3} {y + 16}q3 -3 6 0M{x - 7} {y + 25}q7 {6 * up} 14 0", shade(c, .5), 2)
    a.save(ROOM + "60-lights.svg")


def front():
    a = Art(0, 0, W, 658, 33)
    r = a.r
    for x0, x1, turn in ((-20, 176, 1), (1424, 1620, -1)):
        xs = [x0 + (x1 - x0) * t for t in (.1, .34, .6, .84)]
        for i, x in enumerate(xs):
            near = i if turn == 1 else 3 - i
            size = (118, 92, 74, 50)[near]
            for k in range(9):
                t = -math.pi / 2 + .1 * turn + (k - 4) * .25
                a.path(leaf(x, 650, size * r.uniform(.75, 1.05), t, .2), mix(("#2A2A5C", "#2E3468", "#26284F", "#34407A")[i], "#5A4F9A", .25 * (k % 3)))
        for _ in range(7):    # roses, thrown and missed
            x, y = r.uniform(x0 + 22, x1 - 22), 604 + r.uniform(-14, 24)
            a.circ(x, y, 6.500, "#A81C46")
            a.circ(x - 1, y - 1.2, 4.4, "#E2395F")
            a.circ(x - 1.4, y - 1.8, 2, "#FF9AAE")
        a.rect(x0, 634, x1 - x0, 30, "#2B1B4C", r=8)
        a.rect(x0, 634, x1 - x0, 5, "#A85A8C", r=2.5)
    a.save(ROOM + "70-front.svg")


def layout():
    rows, seats_ = [], []
    rows.append(("row_c", "50-row-c.svg", 832, 440, 2, {"cursor": "hand"}))
    s = scale_at(440)
    seats_ += [seat(round(832 + d * s), 440, "front", "row_c", d // 3) for d in (-57, 1, 57)]
    rows.append(("bench1", "50-bench.svg", 1396, 444, 2, {"cursor": "hand"}))
    seats_ += [seat(1396 + d, 444, "front", "bench1", d // 2) for d in (-31, 31)]
    rows.append(("stool1", "50-stool.svg", 488, 536, 2, {"cursor": "hand"}))
    seats_.append(seat(488, 536, "left", "stool1", 12))
    rows += [("easel", "50-easel.svg", 420, 528, 0, {}), ("model", "50-model.svg", 300, 528, 0, {}), ("posters", "50-posters.svg", 556, 440, 0, {"cursor": "hand"}),
             ("lamp1", "50-lamp.svg", 110, 438, 0, {}), ("lamp2", "50-lamp.svg", 1546, 446, 0, {})]
    assets = backs(("10-sky.svg", "12-hill.svg", "16-ground.svg", "20-theatre.svg", "22-gallery.svg"))
    assets.append({"name": "violinist", "file": "24-violinist.svg", "layer": 24, "coords": "screen", "x": 893, "y": 191, "stopFrame": 0})
    # The panel with the jackpot hangs 225 above the rim's (0, 0).
    fx, fy, far = 1120, 470, round(1000 / scale_at(470))
    for name, file, y, nudge, more in (("fountain", "50-fountain.svg", fy, 0, {"stopFrame": 0, "cursor": "hand"}), ("coin_splash", "50-coin-splash.svg", fy - 26, -4, {"visible": "false"}),
                                       ("mask_fountain", "50-fountain-rim.svg", fy - 26, -8, {"cursor": "hand"})):
        assets.append({"name": name, "file": file, "layer": 50, "coords": "screen", "x": fx - (16 if name == "coin_splash" else 0), "y": y, "depth": far + nudge, "scale": 1, **more})
    ring = [[round(1120 + 206 * math.cos(t)), round(472 + 52 * math.sin(t))] for t in (math.tau * k / 12 for k in range(12))]
    write("velvet", {
        "signs": {"square": [6, 194, 98, 29], "runway": [270, 274, 78, 22], "dress_shop": [806, 216, 176, 33], "gallery": [1006, 160, 224, 32]},
        "startScrollX": 305, "ambience": "velvet",
        "assets": assets + things(rows) + backs(("60-lights.svg", "70-front.svg")),
        "walk": {"outline": [[20, 428], [1580, 428], [1590, 500], [1560, 588], [40, 588], [10, 500]],
                 "holes": [ring, [[752, 428], [912, 428], [912, 450], [752, 450]], [[1316, 428], [1476, 428], [1476, 454], [1316, 454]],
                           [[262, 514], [462, 514], [462, 540], [262, 540]], [[520, 428], [592, 428], [592, 452], [520, 452]]]},
        "enter": {"box": [600, 480, 150, 30], "room": place(600, 480), "angle": 0},
        "seats": seats_,
        "doors": [door("square", "plaza", box(18, 236, 74, 168), (56, 432)), {**door("runway", "contests", box(262, 262, 94, 142), (309, 432)), "from": "districts/soho/catwalk"},
                  {**door("dress_shop", "clothing store", box(924, 264, 48, 140), (930, 430)), "from": ""}, door("gallery", "contests", box(1414, 224, 66, 180), (1490, 432))],
        "modules": [{"key": "soho"}], "taps": [{"name": "posters", "opens": "events"}, {"name": "mask_fountain", "target": "wish_dialog"}, {"name": "fountain", "target": "wish_dialog"}],
        "spots": [{"name": "fountain", "x": 1010, "y": 534, "room": place(1010, 534)}],
        "effects": {"sound_splash": "/i/audio/world/wish.mp3"},
        "sounds": ["water", "a violin above", "steps and low talk"]})


def draw():
    sky_file(ROOM + "10-sky.svg", ((0, "#1E1648"), (.26, "#4A2A80"), (.46, "#9A4590"), (.6, "#E8747C"), (.7, "#FFB07C")), (652, 262, 420, 170), (742, 66),
        ((560, 196, 150, "#FFA884", "#B4558E"), (690, 176, 130, "#F08A86", "#8C4A94"), (500, 150, 120, "#C46A90", "#6A3C86"), (640, 232, 160, "#FFD3A0", "#F08E83")))
    hill()
    ground()
    theatre()
    gallery()
    violinist()
    fountain()
    rim()
    splash()
    seats()
    easel()
    model()
    column()
    lights()
    front()
    for thing in ("lamp", "bench"):
        borrow("velvet", f"50-{thing}.svg")
    tailor.stool(ROOM + "50-stool.svg", "#E8B04B")
    layout()
