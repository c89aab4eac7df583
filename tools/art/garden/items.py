"""All of the garden: eggs, critters, nests, flowers, power-ups, the place itself and its windows."""
import re
import subprocess

from art.garden.lively import *
from art.garden import critters, eggs, flowers, garden, nests, outdoors, pets, windows
from art.shared import stills

HEAD = '<?xml version="1.0" encoding="UTF-8"?>\n'


def picture(a, box=None, size=90, room=82, frame=1, glows=True):
    """The piece as it looks at a frame, fitted and cut at the edge."""
    x, y, w, h = box or a.flat
    k = min(room / w, room / h)
    body = stills.still(a.text_of(a.flat), frame)[4]
    if not glows:
        body = re.sub(r'<ellipse [^>]*fill="url[^>]*pointer-events="none"[^>]*/>', "", body)
    return (f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="{-size // 2} {-size // 2} {size} {size}"><defs><clipPath id="frame"><rect x="{-size // 2}" y="{-size // 2}" width="{size}" height="{size}"/></clipPath></defs>'
            f'<g clip-path="url(#frame)"><g transform="translate({-(x + w / 2) * k:.1f} {-(y + h / 2) * k:.1f}) scale({k:.3f})">{body}</g></g></svg>\n')


def listed(folder, a, box=None, preview=True, **kw):
    write(folder / "item.svg", picture(a, box, **kw))
    if preview:
        write(folder / "store_preview.svg", picture(a, box, 200, 180))


GLOW = ('<defs><radialGradient id="aura"><stop offset="0" stop-color="#FFE08A" stop-opacity="{0}"/><stop offset="1" stop-color="#FFE08A" stop-opacity="0"/>'
        '</radialGradient></defs><circle r="100" fill="url(#aura)"/>')


def shared(folder, a, box):
    """What other networks show of a critter, by the level of its nest: the better ones glow."""
    plain = picture(a, box, 200, 150)
    for level, glow in ((1, 0), (2, 0), (3, .6), (4, 1)):
        svg = plain.replace('<g clip-path="url(#frame)">', '<g clip-path="url(#frame)">' + GLOW.format(glow), 1) if glow else plain
        png = subprocess.run(["rsvg-convert", "-w", "150"], input=svg.encode(), stdout=subprocess.PIPE, check=True).stdout
        (folder / f"level{level}.png").write_bytes(png)


def hatchlings():
    for name in NAMES:
        folder = EGGS / f"hatchling_{name}"
        for letter in "abcd":
            a = eggs.stage(name, letter)
            write(folder / f"{letter}stage.svg", a.text_of(a.flat))
        listed(folder, eggs.stage(name, "a"), (-65, -163, 130, 166), False)
        for kind in critters.HATCHES:
            a = critters.critter(name, kind)
            own = folder / f"hatch{kind}"
            write(own / "hatch.svg", a.text_of(a.flat))
            wide = (name, kind) == ("star", 9)
            box = (-56, -106, 112, 100) if wide else critters.SEEN[name]
            listed(own, a, box, False, glows=name not in ("moon", "star"))
            shared(own, a, box)
            write(own / "item.xml", HEAD + f'''<item name="{name}_{kind}">
  <part>
    <hatchling source="hatch.svg"/>
    <aura level="3" source="../../../aura.svg"/>
    <aura level="4" source="../../../aura.svg"/>
  </part>
</item>
''')


def furniture(name, a, size, more="", scale="", box=None, shown=None):
    folder = FURNITURE / name
    write(folder / "0.svg", a.text_of(a.flat))
    w, d, h = size
    write(folder / "item.xml", HEAD + f'''<item type="furniture" name="{name}" placement="0">
  <part x="0" y="100"{scale}>
    <view source="0.svg" angle="all"/>
  </part>{more}
  <bounds xmin="{-w / 2:g}" ymin="{-d / 2:g}" zmin="0" xmax="{w / 2:g}" ymax="{d / 2:g}" zmax="{h}"/>
</item>
''')
    listed(folder, shown or a, box)


def nest_items():
    for name in ("nest_1", "nest_2", "nest_3", "nest_4", "nest_lamp_3", "nest_lamp_4"):
        level = name[-1]
        cover = "cover.svg" if name == "nest_1" else "../nest_1/cover.svg"
        furniture(name, nests.nest(name), (150, 70, 40), f'\n  <nest level="{level}" overlay="{cover}" x="0" y="-30" eggX="0" eggY="-24" sound_place="nest_place" sound_upgrade="nest_upgrade"/>')
    a = nests.cover()
    write(FURNITURE / "nest_1/cover.svg", a.text_of(a.flat))


def seeds():
    for kind in ("normal", "fruit", "space"):
        crumb = outdoors.crumb()
        crumb.flat = (-45, -27, 90, 45)
        bag = outdoors.bag(kind)
        bag.flat = (-38, -42, 76, 84)
        furniture(f"seed_{kind}", crumb, (20, 20, 40), "\n  <flower/>", shown=bag)


def things():
    for name, draw in outdoors.POWER_UPS.items():
        a = draw()
        a.flat = (-39, -91, 78, 99)
        furniture(name, a, (60, 30, 80), scale=' scale="0.75"')
    for name, draw in outdoors.SIGNS.items():
        a = draw()
        a.flat = (-42, -89, 92, 97)
        furniture(name, a, (60, 30, 80), scale=' scale="0.75"')
    for name, draw in outdoors.BUILT_IN.items():
        a = draw()
        write(FURNITURE / name / "0.svg", a.text_of(a.flat))


def draw():
    hatchlings()
    pets.draw()
    nest_items()
    seeds()
    things()
    flowers.draw()
    garden.draw()
    windows.draw()
