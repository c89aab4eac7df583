"""The booth that dresses people at random, in room units: (0, 0) is where it touches the floor. Three files for three objects of a room:
the booth (behind whoever stands in it), its door (12 frames, open on the first) and the show while the door is shut."""
from art.shared.symbols import *

W, H = 116, 188  # the doorway
TOP = -H - 12


def slats(a, c=ROSE):
    """The roller door, hung at its upper edge."""
    a.rect(-W / 2, 0, W, H, c)
    for i in range(12):
        a.rect(-W / 2, i * H / 12 + H / 12 - 3.500, W, 3.500, shade(c, .3))
        a.rect(-W / 2, i * H / 12, W, 2, lit(c, .4), opacity=.7)
    a.rect(W / 2 - 22, 0, 22, H, shade(c), opacity=.45)


def roller(k):
    def draw(a):
        a.open(data_name="shutter", transform=f"translate(0 {TOP}) scale(1 {k})")
        slats(a)
        a.close()
        a.rect(-W / 2 - 3, TOP - 5, W + 6, 11, GOLD_D, r=5)
        a.rect(-W / 2 - 3, TOP - 5, W + 6, 5, GOLD, r=2.500)
        sill(a)  # before the toes of whoever is inside
    return draw


def sill(a):
    a.rect(-W / 2 - 6, -13, W + 12, 15, GOLD_D, r=3)
    a.rect(-W / 2 - 6, -14, W + 12, 6, GOLD, r=2.500)


def booth():
    a = Art(-96, -290, 192, 302, 7)
    a.ell(4, 0, 96, 12, INK, opacity=.34)
    a.glow(0, -232, 120, 70, "#F58FB0", .5)
    body, dark = "#5E469A", shade("#5E469A")
    a.path("M-88 0V-214Q-88 -236 -66 -236H66Q88 -236 88 -214V0Z", body)
    a.path("M60 -236H66Q88 -236 88 -214V0H66Z", dark)
    a.path("M-88 0V-214Q-88 -236 -66 -236H-60Q-78 -234 -78 -212V0Z", lit(body, .5), opacity=.7)
    # Inside: a mirror room with a lamp and clothes on a rail
    a.rect(-W / 2, TOP, W, H + 6, a.lin((0, "#FFD9A0"), (.45, "#E8837C"), (1, "#7A3F86")))
    a.stroke(f"M{-W / 2} {TOP + 34}H{W / 2}", "#8A5A3C", 3)
    for x, c, h in ((-44, GEM_D, 46), (-32, GOLD_D, 40), (-20, "#7D64B8", 50), (22, CORAL_D, 44), (34, LEAF_D, 50), (46, "#3E7FA8", 40)):
        a.path(f"M{x - 6} {TOP + 42}L{x} {TOP + 36}L{x + 6} {TOP + 42}L{x + 7} {TOP + 42 + h}H{x - 7}Z", c, opacity=.75)
    a.glow(0, TOP + 22, 58, 40, "#FFF3C8", .9)
    a.path(f"M-9 {TOP + 12}H9L14 {TOP + 24}H-14Z", PLUM8)
    a.ell(0, TOP + 25, 10, 4, "#FFFDF0")
    a.path(f"M{-W / 2} -6L{-W / 2 + 14} -26H{W / 2 - 14}L{W / 2} -6V0H{-W / 2}Z", "#5A2E6E")
    sill(a)
    for x in (-1, 1):  # posts with bulbs
        a.rect(x * (W / 2 + 7) - 7, TOP - 4, 14, H + 10, PLUM7, r=5)
        for i in range(9):
            a.circ(x * (W / 2 + 7), TOP + 12 + i * 20, 7, GLOW, opacity=.28)
            a.circ(x * (W / 2 + 7), TOP + 12 + i * 20, 3.400, "#FFF3C8")
    # The head: a hat box with a sign
    a.path("M-94 -206H94V-222Q94 -232 84 -232H-84Q-94 -232 -94 -222Z", GOLD)
    a.path("M66 -206H94V-222Q94 -232 84 -232H66Z", GOLD_D)
    a.path("M-70 -232Q-70 -278 0 -278T70 -232Z", ROSE)
    a.path("M34 -270Q70 -258 70 -232H46Q50 -256 34 -270Z", ROSE_D)
    a.stroke("M-30 -242L0 -258L30 -242H-30M0 -258V-262Q0 -267 5 -267", CREAM, 4)
    a.path(sparkle(-48, -248, 8), GOLD_L)
    a.path(sparkle(48, -246, 6), GOLD_L)
    a.text(0, -213.500, "SURPRISE ME", 17, INK, 900)
    a.rect(-90, -2, 180, 6, INK, r=3, opacity=.5)
    a.save("screens/booth/booth.svg")
    entry("booth", "booth/booth.svg", None, 192, 302, True)


def clip_file(file, box, total, keys, name):
    a = Art(*box)
    frames(a, keys)
    a.save(f"screens/booth/{file}", total)
    entry(name, f"booth/{file}", None, box[2], box[3], True)


booth()
BOX = (-64, TOP - 6, 128, 6 - TOP + 2)
clip_file("door.svg", BOX, 12, [(1, "open", roller(.04), "linear"), (2, "closing", roller(.12), "linear"), (8, "closed", roller(1))], "randomizer door")


def show(k, lights=True):
    """The fallen door with lamps that run round it and a spinning hanger: nobody may look."""
    def draw(a):
        roller(k)(a)
        a.open(data_name="sign", transform=f"translate(0 {TOP + 84 * k:.1f}) scale({max(.1, k):.2g})")

        def round_(i):
            def lamps(b):
                b.circ(0, 0, 40, PLUM8)
                for j in range(12):
                    t = math.tau * j / 12
                    on = (j + i) % 3 == 0
                    b.circ(round(34 * math.cos(t), 1), round(34 * math.sin(t), 1), 4 if on else 2.800, "#FFF6D6" if on else GOLD_D)
            return lamps
        clip(a, "lamps", 12, [(1 + 4 * i, None, round_(i)) for i in range(3)])

        def dress(i):
            c, d = ((CORAL, "M-7 -10H7L5 -2L14 16H-14L-5 -2Z"), (GEM, "M-10 -10H10L18 -3L13 4L9 1V16H-9V1L-13 4L-18 -3Z"), (GOLD, "M-9 -10H9L11 16H2L0 0L-2 16H-11Z"), ("#F58FB0", "M-16 8H16V12H-16ZM-10 8Q-10 -10 0 -10T10 8Z"))[i]
            return lambda b: (b.path(d, c), b.stroke("M-8 -11L0 -16L8 -11M0 -16V-18", CREAM, 2))
        clip(a, "clothes", 24, [(1 + 6 * i, None, dress(i)) for i in range(4)])
        a.close()
    return draw


clip_file("closed.svg", BOX, 240, [(1, "falling", show(.12), "linear"), (8, "shut", show(1))], "randomizer_closed")
