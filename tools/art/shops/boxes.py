"""The opening of a mystery box: a pedestal in lamplight, then sixty frames of held breath."""
from art.shared.symbols import *

L = Lib("boxes.svg", 1000, "#CDBFE4", INK)
W, H, CX, CY = 640, 420, 320, 196
r = Art(0, 0, 1, 1, 11).r
RING = [(round(r.uniform(0, math.tau), 2), r.uniform(.5, 1.1), r.uniform(7, 19), r.choice((GOLD, GOLD_L, "#FFFFFF", GEM, CORAL, "#FF9FB8"))) for _ in range(54)]


def rays():
    """Twelve soft rays; after the sixth part of a turn they look the same again."""
    def draw(turn):
        def one(a):
            a.open(data_name="turn", transform=f"rotate({turn})")
            d = ""
            for i in range(12):
                t, w = math.tau * i / 12, .1 if i % 2 else .13
                d += f"M0 0L{194 * math.cos(t - w):.0f} {194 * math.sin(t - w):.0f}L{194 * math.cos(t + w):.0f} {194 * math.sin(t + w):.0f}Z"
            a.path(d, a.rad((0, "#FFE7A8", .5), (.55, "#FFE7A8", .16), (1, "#FFE7A8", 0)))
            a.close()
        return one
    L.clip("MysteryBox_Rays", (-194, -194, 388, 388), 241, [(1, None, draw(0), "linear"), (241, None, draw(60))], index=False)


def stage(a):
    """Curtain and lamplight."""
    a.rect(0, 0, W, H, a.lin((0, "#2B1B52"), (1, "#4A2A72")), r=18)
    a.open(clip_path=a.clip(f"M18 0H{W - 18}Q{W} 0 {W} 18V{H - 18}Q{W} {H} {W - 18} {H}H18Q0 {H} 0 {H - 18}V18Q0 0 18 0Z"))
    for i in range(11):  # folds
        x = 6 + i * 60
        a.path(f"M{x} 0H{x + 26}Q{x + 20} 210 {x + 30} 352H{x + 4}Q{x + 10} 200 {x} 0Z", "#7A3F8C", opacity=.22)
    a.path(f"M0 352H{W}V{H}H0Z", a.lin((0, "#6B3F7C"), (1, "#3A2460")))
    a.glow(CX, 130, 300, 250, "#FFD27A", .5)
    a.ell(CX, 384, 190, 30, "#FFE0A0", opacity=.2)
    a.close()


def pedestal(a):
    a.ell(CX, 398, 128, 13, INK, opacity=.35)
    a.path(f"M{CX - 84} 304H{CX + 84}L{CX + 72} 390Q{CX} 404 {CX - 72} 390Z", a.lin((0, "#7E5190"), (.3, "#D3A3AE"), (.55, "#F2C9B8"), (1, "#7E5190"), across=True))
    for x in (-48, -16, 16, 48):
        a.stroke(f"M{CX + x} 318L{CX + x * .9:.0f} 386", "#6A4484", 3, opacity=.28)
    a.path(f"M{CX - 98} 384Q{CX} 400 {CX + 98} 384V394Q{CX} 412 {CX - 98} 394Z", a.lin((0, GOLD_D), (.45, GOLD_L), (1, GOLD_D), across=True))
    a.path(f"M{CX - 112} 290V300A112 16 0 0 0 {CX + 112} 300V290Z", a.lin((0, GOLD_D), (.45, GOLD_L), (1, "#A8662A"), across=True))
    a.ell(CX, 290, 112, 16, "#FFE3CC")
    a.ell(CX, 290, 98, 12.500, a.rad((0, "#C9386A"), (1, "#8E2350")))


def star(a, first, x=0, turn=0, k=1.0, o=1):
    a.open(data_name="star", transform=f"translate({CX + x} {CY}) rotate({turn}) scale({k})", opacity=o)
    if first:
        for name in ("place1", "place2"):
            a.open(data_name=name)
            a.rect(-1, -1, 2, 2, GOLD_L, fill_opacity=.01)
            a.close()
    a.raw('<use href="#MysteryBox_Rays" data-name="rays" pointer-events="none"/>')
    a.close()


def light(a):
    a.path("M-92 0L-190 -300H190L92 0Q0 14 -92 0Z", a.lin((0, "#FFF3C4", 0), (.55, "#FFF0B8", .35), (1, "#FFFBE6", .95)))


def flash(a):
    a.circ(0, 0, 100, a.rad((0, "#FFFFFF", 1), (.5, "#FFF6D2", .95), (.8, "#FFE08A", .5), (1, "#FFD27A", 0)))


def sparks(part):
    def draw(a):
        for t, q, s, c in RING[part::3]:
            a.path(sparkle(round(230 * q * math.cos(t), 1), round(165 * q * math.sin(t), 1), s), c)
    return draw


PARTS = {"stage": stage, "pedestal": pedestal, "light": light, "flash": flash, "sparks1": sparks(0), "sparks2": sparks(1), "sparks3": sparks(2)}
rays()
for name, draw in PARTS.items():
    L.symbol("MysteryBox_" + name, (0, 0, W, H) if name in ("stage", "pedestal") else (-240, -300, 480, 600), draw, index=False)


def part(a, name, x=0, y=0, k=1.0, o=1.0, turn=0.0):
    at = (f"translate({x} {y})" if x or y else "") + (f" rotate({turn:g})" if turn else "") + (f" scale({k:g})" if k != 1 else "")
    a.open(data_name=name, opacity=o, pointer_events="none", **({"transform": at.strip()} if at else {}))
    a.raw(f'<use href="#MysteryBox_{name}"/>')
    a.close()


def at(scene=1, x=0, turn=0, k=1.0, box=1, lk=1.0, lo=0.0, fk=.1, fo=0.0, sk=.05, so=0.0, first=False):
    return lambda a: (part(a, "stage", o=scene), star(a, first, x, turn, k, box), part(a, "pedestal", o=scene), part(a, "light", CX, 290, lk, lo), part(a, "flash", CX, CY + 20, fk, fo),
                      part(a, "sparks1", CX, CY + 10, sk, so), part(a, "sparks2", CX, CY + 10, round(sk * 1.2, 2), so, sk * 14), part(a, "sparks3", CX, CY + 10, round(sk * .8, 2), so, -sk * 18))


keys = [(1, "closed", at(first=True), None), (100, "open", at(), "ease")]
for i, (f, q) in enumerate(((103, 3), (106, -3), (109, 4), (112, -4), (115, 5), (118, -5), (121, 6), (124, -6))):
    keys.append((f, None, at(x=q * .8, turn=q * .7, k=1 + i * .006, lk=.6 + i * .06, lo=i / 8), "ease"))
keys += [(128, None, at(k=1.09, lo=1, fk=.3, fo=.5), "ease"), (134, None, at(k=1.2, box=0, lo=1, fk=3.7, fo=1, sk=.35, so=1), "ease"),
         (136, None, at(scene=0, k=1.2, box=0, lo=0, fk=3.8, fo=1, sk=.6, so=1), "ease"), (148, None, at(scene=0, box=0, fk=4.2, fo=.25, sk=1.15, so=1), "ease"), (160, None, at(scene=0, box=0, fk=4.4, fo=0, sk=1.45, so=0))]
L.clip("MC_MysteryBox_Reveal", (0, 0, W, H), 160, keys)
L.save()
