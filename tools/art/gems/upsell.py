"""The offer of a membership: the house whose door stands open. The program puts a button at (412, 430) and an X above."""
from art.shared.pen import CREAM, GLOW, GOLD, INK, SNOW, PLUM6, PLUM7, PLUM8, PLUM9, ROSE, Art, arch, bush, mix, shade, sparkle

W, H, SCENE = 640, 500, 350


def window(a, x, y, w, h, lit):
    a.path(arch(x - 4, y - 4, w + 8, h + 8), shade("#C98A8F", .3))
    a.path(arch(x, y, w, h), a.lin((0, "#FFE6A6"), (1, "#FFB45E")) if lit else a.lin((0, PLUM7), (1, PLUM8)))
    a.rect(x + w / 2 - 1.5, y, 3, h, shade("#C98A8F", .3))
    a.rect(x - 8, y + h, w + 16, 7, mix("#C98A8F", CREAM, .3), 3)


def text(a, name, x, y, w, h, size, fill, weight=700, anchor="start"):
    """A field that the program fills."""
    at = {"start": x, "middle": x + w / 2}[anchor]
    a.raw(f'<text id="{name}" data-box="{x} {y} {w} {h}" x="{at}" y="{y + size}" font-family="Lato" font-size="{size}" '
          f'font-weight="{weight}" text-anchor="{anchor}" fill="{fill}">{name}</text>')


a = Art(0, 0, W, H, 7)
a.rect(0, 5, W, H - 5, INK, 16, opacity=.5)
a.rect(0, 0, W, H - 5, SNOW, 14)
hole = f"M14 0H{SCENE}V{H - 5}H14Q0 {H - 5} 0 {H - 19}V14Q0 0 14 0Z"
a.open(clip_path=a.clip(hole))
a.rect(0, 0, SCENE, H, a.lin((0, "#1E1648"), (.3, "#45297A"), (.55, "#8A3F8C"), (.75, "#DD6B7C"), (.9, "#FFB07C")))
for _ in range(26):
    a.circ(a.r.uniform(0, SCENE), a.r.uniform(8, 190), a.r.uniform(.7, 1.7), CREAM, opacity=.75)
a.glow(286, 64, 60, colour=CREAM, a=.35)
a.circ(286, 64, 20, CREAM)
a.circ(279, 59, 18, "#38246D")
for x, w, top in ((-20, 120, 250), (240, 130, 230)):  # the neighbours
    a.path(f"M{x} 420V{top}L{x + w / 2} {top - 50}L{x + w} {top}V420Z", mix(PLUM6, "#B0648F", .35))
    window(a, x + w / 2 - 9, top + 20, 18, 30, True)
wall = a.lin((0, "#B8737F"), (1, "#D98F86"))
a.rect(84, 178, 190, 250, wall, 6)
a.path("M66 184L179 96L292 184Q294 194 282 194H76Q64 194 66 184Z", PLUM8)
a.path("M66 184L179 96L292 184L284 186L179 106L74 186Z", PLUM6)
a.rect(222, 108, 22, 44, PLUM8, 3)
for x in (108, 216):
    window(a, x, 216, 34, 54, True)
a.circ(125, 246, 8, PLUM8)
a.path("M111 270Q112 254 125 254Q138 254 139 270Z", PLUM8)  # someone is in
a.path(arch(134, 296, 90, 132), shade("#C98A8F", .35))
a.path(arch(142, 304, 74, 124), a.lin((0, "#FFE9B0"), (1, "#FFB860")))
a.path("M142 428V341A37 37 0 0 1 154 313L170 330V440Z", ROSE)  # the open door
a.circ(163, 384, 3.4, GOLD)
a.path("M142 428H216L262 500H96Z", a.lin((0, GLOW, .75), (1, GLOW, 0)))
a.rect(0, 426, SCENE, 80, a.lin((0, PLUM7), (1, PLUM9)))
a.path("M142 426H216L258 500H100Z", a.lin((0, GLOW, .6), (1, GLOW, .06)))
a.glow(179, 292, 88)
a.rect(176, 276, 6, 10, PLUM9, 2)
a.path("M170 286H188L185 304H173Z", GOLD)
bush(a, 104, 436, 62, 56, "#3C7A5A", flowers=(ROSE, CREAM))
bush(a, 254, 436, 66, 62, "#3C7A5A", flowers=(GOLD, CREAM))
a.path("M296 446q-4 -22 10 -26q-2 -8 1 -12q4 1 6 5h6q2 -4 6 -5q3 5 0 13q4 12 -2 25q10 2 12 -8q4 0 3 5q-4 12 -20 8H298Z", INK)
a.close()
a.open(transform="translate(372 58) rotate(-24)")  # the key
a.path("M0 0a15 15 0 1 1 28.5 6.6L66 6V13H60V22H53V13H47V19H41V13H27A15 15 0 0 1 0 0ZM8 0a7 7 0 1 0 14 0a7 7 0 1 0 -14 0Z",
       a.lin((0, "#FFE08A"), (1, "#D98A1E")), fill_rule="evenodd")
a.close()
a.path(sparkle(446, 26, 8), GOLD)
text(a, "become", 374, 104, 244, 66, 26, INK, 900)
text(a, "text0", 374, 178, 244, 44, 15, "#46317A", 700)
for i in range(3):
    y = 232 + i * 50
    a.circ(386, y + 13, 12, PLUM6)
    a.stroke(f"M380.5 {y + 13.5}L384.5 {y + 17.5}L391.5 {y + 9}", CREAM, 2.8)
    text(a, f"benefit{i + 1}", 406, y, 214, 42, 14.5, INK, 400)
text(a, "skip", 412, 394, 180, 24, 13, "#6C52AE", 700, "middle")
a.save("content/i/zt/dialog/upsell/upsell_splash.svg")

# What residents get on top at the moment, over the key.
b = Art(0, 0, 206, 88, 3)
b.rect(0, 3, 206, 85, "#D98A1E", 12)
b.rect(0, 0, 206, 84, b.lin((0, "#FFE08A"), (1, "#FFC547")), 12)
b.open(transform="translate(12 10) scale(.3)")
b.path("M27 0H81L108 31L54 94L0 31Z", "#35D0C5")
b.path("M27 0H81L75 31H33Z", "#B8F7EE")
b.path("M33 31H75L54 94Z", "#25B4AE")
b.path("M75 31H108L54 94Z", "#138A93")
b.close()
text(b, "gemNumber", 50, 5, 64, 36, 27, INK, 900)
text(b, "upgradeNow", 10, 42, 112, 36, 12, INK, 700)
for x, name in ((130, "TenText"), (163, "onesText")):
    b.rect(x, 10, 30, 38, PLUM9, 6)
    b.rect(x, 28.5, 30, 1, "#FFC547", opacity=.5)
    text(b, name, x, 10, 30, 34, 25, CREAM, 900, "middle")
text(b, "daysLeft", 124, 54, 75, 22, 13, INK, 700, "middle")
b.save("content/i/t/payment_choice/bonusoffers.svg")
