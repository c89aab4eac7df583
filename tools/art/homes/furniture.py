"""All that furnishes homes, in content/i/furniture, and the rooms themselves, in content/i/world/condos."""
import re
import subprocess

from art.homes.solid import *
from art.homes import cases, comforts, rooms, seats, small, surfaces
from art.homes.seats import BRICK, SEA, WOOD

DARK = shade(WOOD, .4)
CARRIES, STANDS, HANGS = 2, 1, 4
EIGHT = range(8)
BED = '<seat type="bed" x="0" y="-93" z="55"/>'  # people sit on the edge that is seen
FIRST_RECORD = '''<Sounds>
  <Sound name="room.radio.cafe" file="/i/audio/music/cafe.ogg" duration="100000"/>
</Sounds>
'''


def solid(parts, size, shadow=True):
    return lambda k: draw_view(parts, k, size, shadow)


def seat(size, x, y, height=44, views=EIGHT):
    """Where people sit. x, y: the middle of the cushion. They have to be able to walk to their seat, so it lies beside the piece, towards who
    looks (behind it where one sees its back), and is lifted until they are seen on the cushion."""
    w, d = size[0] / 2, size[1] / 2
    rows = []
    for k in views:
        v = View(k)
        hx, hy = v.turn(x, y)
        corners = [v.turn(*p) for p in ((-w, -d), (w, -d), (w, d), (-w, d))]
        cuts = []
        for (x0, y0), (x1, y1) in zip(corners, corners[1:] + corners[:1]):
            if min(x0, x1) <= hx <= max(x0, x1) and abs(x1 - x0) > .01:
                cuts.append(y0 + (y1 - y0) * (hx - x0) / (x1 - x0))
        away, beside = k in (3, 4, 5), 12 if k % 2 else 8
        b = max(cuts) + beside if away else min(cuts) - beside + (hy * .05 if k in (2, 6) else 0)  # the nearer one in front
        lift = max(-20, DEEP * (hy - b) + height - 44)  # lower seats count as none
        angle = {3: 150, 5: 210}.get(k, 45 * k)
        rows.append((hx, b, 180 / 3.3 + lift, angle))
    return rows


def piece(name, size, draw, placement=0, views=EIGHT, places=(), more="", stop=None, kind="furniture", item=1, attributes=""):
    """size: width, depth, height. draw(view) gives a pen. places: middles of cushions. item: the view for lists, or a pen."""
    folder = FURNITURE / name
    folder.mkdir(parents=True, exist_ok=True)
    w, d, h = size
    arts = {}
    for k in views:
        a = arts[k] = draw(k)
        (folder / f"{k}.svg").write_text(a.text_of(getattr(a, "flat", None)))
    if kind == "decal" or len(views) == 1:
        rows = ['<view source="0.svg" angle="all"/>' if kind == "furniture" else '<view source="0.svg"/>']
    elif len(views) == 3:  # a wall has three sides to hang on
        rows = [f'<view source="{k}.svg"/>' for k in (0, 2, 2, 2, 0, 6, 6, 6)]
    else:
        rows = [f'<view source="{k}.svg"/>' for k in views]
    at = ' x="0" y="100"' if kind == "furniture" else ""
    lines = [f'<part{at} scale="1.1"{f""" stopframe="{stop}" """.rstrip() if stop else ""}>', *("  " + r for r in rows), "</part>"]
    if more:
        lines += more.split("\n")
    if kind == "furniture":
        lines.append(f'<bounds xmin="{-w / 2:g}" ymin="{-d / 2:g}" zmin="0" xmax="{w / 2:g}" ymax="{d / 2:g}" zmax="{h}"/>')
    for x, y in places:
        rows = seat(size, x, y, views=views)
        lines.append(f'<seat x="{x:g}" y="{rows[0][1]:.0f}" z="{rows[0][2]:.0f}">')
        lines += [f'  <view x="{a:.0f}" y="{b:.0f}" z="{c:.0f}" angle="{angle}"/>' for a, b, c, angle in rows] + ["</seat>"]
    (folder / "item.xml").write_text(f'<?xml version="1.0" encoding="UTF-8"?>\n<item type="{kind}" name="{name}" placement="{placement}"{attributes}>\n'
                                     + "".join(f"  {line}\n" for line in lines) + "</item>\n")
    listed(folder, item if isinstance(item, Pen) else arts.get(item) or arts[0])


def within(text, x, y, w, h):
    """Glows no larger than the picture, so that nothing cuts them."""
    def fit(m):
        cx, cy, rx, ry = (float(q) for q in m.groups()[:4])
        k = min(1, (cx - x) / rx, (x + w - cx) / rx, (cy - y) / ry, (y + h - cy) / ry)
        return f'<ellipse cx="{n(cx)}" cy="{n(cy)}" rx="{n(round(rx * k, 1))}" ry="{n(round(ry * k, 1))}" fill="url('
    return re.sub(r'<ellipse cx="([-\d.]+)" cy="([-\d.]+)" rx="([\d.]+)" ry="([\d.]+)" fill="url\(', fit, text)


def listed(folder, a):
    """item.svg and store_preview.svg: the whole drawing, fitted."""
    x, y, w, h = getattr(a, "flat", None) or (a.edge[0], a.edge[1], a.edge[2] - a.edge[0], a.edge[3] - a.edge[1])
    for file, size, room in (("item.svg", 90, 80), ("store_preview.svg", 200, 180)):
        k = min(room / w, room / h)
        text = a.text_of((0, 0, size, size))
        head, body = text.split("\n", 1)
        defs, rest = (body.split("\n", 1) if body.startswith("<defs>") else ("", body))
        rest = rest.rsplit("\n</svg>", 1)[0]
        if folder.name in ("candle", "floor_lamp", "paper_lantern"):
            m = size / k
            rest = within(rest, x + w / 2 - m / 2, y + h / 2 - m / 2, m, m)
        (folder / file).write_text(f'{head}\n{defs + chr(10) if defs else ""}<g transform="translate({size / 2 - (x + w / 2) * k:.1f} {size / 2 - (y + h / 2) * k:.1f}) scale({k:.3f})">\n{rest}\n</g>\n</svg>\n')


def furniture():
    for name, c, two in (("sofa", BRICK, ("#4EB5AC", GOLD)), ("sofa_teal", SEA, (BRICK, GOLD))):
        piece(name, (190, 60, 75), solid(seats.sofa(c, DARK, two), (190, 60)), places=[(x, -8) for x in (-50, 0, 50)])
    for name, c, throw in (("armchair", BRICK, "#7D64B8"), ("armchair_teal", SEA, "#F0A85C")):
        piece(name, (84, 66, 80), solid(seats.armchair(c, DARK, throw), (84, 66)), places=[(0, -8)])
    for name, c in (("chair", BRICK), ("chair_gold", "#E8B04B")):
        piece(name, (42, 42, 84), solid(seats.chair(c), (42, 42), "round"), places=[(0, 0)])
    piece("table", (120, 70, 62), solid(cases.table(), (120, 70)), CARRIES)
    piece("low_table", (110, 60, 34), solid(cases.low_table(), (110, 60), {"r": 28}), CARRIES)
    piece("bed", (110, 170, 62), solid(seats.bed(), (110, 170)), more=BED)
    one = dict(views=(0,))
    piece("floor_lamp", (40, 40, 150), lambda k: small.floor_lamp(), **one)
    for name, w, d in (("rug_round", 220, 220), ("rug_long", 240, 120)):
        piece(name, (w, d, 0), lambda k, name=name: getattr(small, name)(), kind="decal", **one)
    piece("plant_tall", (60, 60, 130), lambda k: small.plant_tall(), **one)
    piece("plant_small", (24, 24, 34), lambda k: small.plant_small(), STANDS, **one)
    masks = '<part type="mask">\n' + "\n".join(['  <view source="mask.svg"/>'] * 8) + "\n</part>"
    piece("window", (130, 6, 110), small.window, HANGS, (0, 2, 6), more=masks, item=small.window(0, True))
    (FURNITURE / "window/mask.svg").write_text(small.window_mask().text_of())
    piece("shelf", (100, 34, 150), solid(cases.shelf(), (100, 34)), item=0)
    piece("cupboard", (90, 40, 92), solid(cases.cupboard(), (90, 40)), CARRIES)
    door = '<door animate="true"/>'
    piece("home_door", (90, 14, 175), cases.home_door, more=door, stop=1, item=0)
    piece("fireplace", (130, 44, 115), solid(cases.fireplace(), (130, 44)), more='<sounds>\n  <sound source="fire.ogg"/>\n</sounds>')
    piece("jukebox", (74, 50, 140), solid(cases.jukebox(), (74, 50)), more=FIRST_RECORD + "<Jukebox/>", stop=1, item=7)
    for name, w, h in (("teapot", 34, 30), ("vase", 24, 44), ("candle", 24, 34), ("books", 34, 26), ("cake", 34, 28)):
        piece(name, (w, 24, h), lambda k, name=name: getattr(small, name)(), STANDS, **one)
    piece("stool", (44, 44, 44), solid(seats.stool(), (44, 44), "round"), places=[(0, 0)], **one)
    piece("cushion", (50, 50, 30), solid(seats.floor_cushion(), (50, 50), "round"), **one)
    piece("clock", (52, 6, 86), small.clock, HANGS, (0, 2, 6), more='<sounds>\n  <sound source="tick.ogg"/>\n</sounds>')
    piece("picture_harbour", (90, 6, 66), small.picture_harbour, HANGS, (0, 2, 6))
    piece("picture_cat", (56, 6, 74), small.picture_cat, HANGS, (0, 2, 6))
    for name in ("poster_ship", "poster_dance"):
        piece(name, (80, 0, 110), lambda k, name=name: getattr(small, name)(), HANGS, kind="decal", **one)
    crew_banner()
    piece("piano", (150, 60, 110), solid(cases.piano(), (150, 60)), item=7)
    piece("arch_door", (100, 16, 180), cases.arch_door, more=door, stop=1, item=0)
    piece("desk", (110, 55, 62), solid(cases.desk(), (110, 55)), CARRIES)
    piece("wardrobe", (100, 50, 170), solid(cases.wardrobe(), (100, 50)), item=0)
    piece("screen", (130, 10, 150), solid(cases.folding_screen(), (130, 10), {"r": 5}), item=0)
    piece("bench", (124, 40, 72), solid(comforts.bench(), (124, 40)), places=[(-29, -3), (29, -3)])
    piece("bed_wide", (168, 170, 72), solid(comforts.wide_bed("#2F8A93", ("#FFD9A0", "#4EB5AC", "#7D64B8"), WOOD), (168, 170)), more=BED)
    piece("bed_canopy", (168, 170, 153), solid(comforts.wide_bed("#7D4FA6", ("#F0A0B8", "#FFD9A0", "#A98BF0"), "#6E3552", True), (168, 170)), more=BED)
    piece("bathtub", (144, 74, 74), solid(comforts.bathtub(), (136, 66)))
    piece("workbench", (132, 60, 107), solid(comforts.workbench(), (132, 60)))
    piece("easel", (66, 50, 118), solid(comforts.easel(), (56, 46)))
    piece("paper_lantern", (36, 24, 46), lambda k: comforts.paper_lantern(), STANDS, **one)


def crew_banner():
    """A crew's own picture takes its place: it has the same name and size there."""
    folder = FURNITURE / "crew_banner"
    folder.mkdir(parents=True, exist_ok=True)
    a = small.crew_banner()
    png = subprocess.run(["rsvg-convert", "-w", "300"], input=a.text_of(a.flat).encode(), stdout=subprocess.PIPE, check=True).stdout
    (folder / "large.png").write_bytes(png)
    (folder / "item.xml").write_text(f'''<?xml version="1.0" encoding="UTF-8"?>
<item type="decal" name="crew_banner" placement="{HANGS}" crew="true">
  <part scale="{1.1 * 80 / 300:.2f}">
    <view source="large.png"/>
  </part>
</item>
''')
    listed(folder, a)


def jpg(file, svg, size=90):
    """Lists show a picture without transparency for what covers a wall."""
    png = subprocess.run(["rsvg-convert", "-w", str(size * 2), "-h", str(size * 2)], input=svg.encode(), stdout=subprocess.PIPE, check=True).stdout
    subprocess.run(["convert", "png:-", "-resize", f"{size}x{size}", "-strip", "-quality", "88", f"jpg:{file}"], input=png, check=True)


def inner(a, prefix):
    """A drawing to stand inside another one."""
    t = a.text_of(a.flat if hasattr(a, "flat") else None)
    t = re.sub(r'\bid="([^"]+)"', rf'id="{prefix}\1"', t)
    t = re.sub(r'url\(#([^)]+)\)', rf'url(#{prefix}\1)', t)
    t = re.sub(r'href="#([^"]+)"', rf'href="#{prefix}\1"', t)
    return re.sub(r"<svg[^>]*>|</svg>", "", t).strip()


def framed(body, size=200, r=16):
    return (f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 {size} {size}"><defs><clipPath id="frame"><rect width="{size}" height="{size}" rx="{r}"/></clipPath></defs>'
            f'<g clip-path="url(#frame)">{body}</g></svg>\n')


def sample(wall, floor):
    """The corner of a room, 200 x 200, to show one of both."""
    a = Pen()
    a.symbol("wall", lambda a: a.out.append(inner(wall, "w")))
    a.symbol("ground", lambda a: a.out.append(inner(floor, "f")))
    for x in (0, 115.2):
        for y in (-20, 95.2):
            a.use("wall", f"translate({x} {y}) scale(.6)")
    a.open(transform="translate(0 140)")
    surfaces.skirting(a, 200, -16)
    a.close()
    for x in (-60, 55.2, 170.4):
        a.use("ground", f"matrix(.6 0 -.2 .36 {x} 140)")
    a.rect(0, 140, 200, 7, DUSK, opacity=.3)
    return f'<defs>{"".join(a.defs)}</defs>' + "".join(a.out)


def covering(name, kind, layer=0, placement=0):
    folder = FURNITURE / name
    folder.mkdir(parents=True, exist_ok=True)
    a = getattr(surfaces, name)()
    scale, file = ' scale="3"', "0.png"
    if kind == "texture":  # exactly as large as it says, and quickly there
        png = subprocess.run(["rsvg-convert", "-w", str(a.flat[2])], input=a.text_of(a.flat).encode(), stdout=subprocess.PIPE, check=True).stdout
        subprocess.run(["convert", "png:-", "-strip", "-define", "png:exclude-chunks=date,time", "-define", "png:compression-level=9", f"png24:{folder / file}"], input=png, check=True)
    else:
        scale, file = "", "0.svg"
        (folder / file).write_text(a.text_of(a.flat))
    (folder / "item.xml").write_text(f'''<?xml version="1.0" encoding="UTF-8"?>
<item type="{kind}" name="{name}" placement="{placement}">
  <part layer="{layer}"{scale}>
    <view source="{file}"/>
  </part>
</item>
''')
    if kind == "background":
        body = f'<g transform="translate({-110 if name == "view_harbour" else -200} 0) scale(.52)">{inner(a, "v")}</g>'
    elif name.startswith("floor"):
        body = sample(surfaces.wall_hedge() if name == "floor_lawn" else surfaces.wall_plum_plain(), a)
    elif name == "wall_skirting":
        body = sample(surfaces.wall_plum_plain(), surfaces.floor_boards())
    else:
        body = sample(a, surfaces.floor_lawn() if name == "wall_hedge" else surfaces.floor_boards())
    (folder / "store_preview.svg").write_text(framed(body))
    if kind == "background":
        (folder / "item.svg").write_text(framed(body))
    if kind == "background" or name == "wall_skirting":
        small_body = body
    else:
        small_body = f'<g transform="scale(1.1)">{inner(a, "t")}</g>'
    jpg(folder / "item.jpg", framed(small_body, r=0))


def theme(name, garland, corners):
    """corners: (file, pen, x, y, scale) in homes that are not wide; in wide ones they stand further out."""
    folder = FURNITURE / name
    folder.mkdir(parents=True, exist_ok=True)
    sections = ""
    for kind, half, out in ((1, 313, 0), (2, 535, 222)):
        a = garland(half)
        file = f"garland{'-wide' if kind == 2 else ''}.svg"
        (folder / file).write_text(a.text_of(a.flat))
        rows = [f'<part layer="10" x="0" y="0"><view source="{file}"/></part>']
        for part, _, x, y in corners:
            rows.append(f'<part layer="50" x="{x + (out if x > 0 else -out)}" y="{y}"><view source="{part}.svg"/></part>')
        sections += f"  <condo{kind}>\n" + "".join(f"    {row}\n" for row in rows) + f"  </condo{kind}>\n"
    for part, a, _, _ in corners:
        (folder / f"{part}.svg").write_text(a.text_of())
    (folder / "item.xml").write_text(f'<?xml version="1.0" encoding="UTF-8"?>\n<item type="theme" name="{name}">\n{sections}</item>\n')
    body = sample(surfaces.wall_plum_plain(), surfaces.floor_boards()) + f'<g transform="translate(100 -14) scale(.62)">{inner(garland(208), "g")}</g>'
    for i, (x, y) in enumerate(((42, 172), (158, 172))):
        body += f'<g transform="translate({x} {y}) scale(.62)">{inner(corners[i][1], f"c{i}")}</g>'
    (folder / "store_preview.svg").write_text(framed(body))
    jpg(folder / "item.jpg", framed(body, r=0))


def garden_theme(name, parts):
    """parts: (file, pen, x, y), as in a home."""
    folder = FURNITURE / name
    folder.mkdir(parents=True, exist_ok=True)
    rows = "".join(f'    <part layer="50" x="{x}" y="{y}"><view source="{part}.svg"/></part>\n' for part, _, x, y in parts)
    for part, a, _, _ in parts:
        (folder / f"{part}.svg").write_text(a.text_of())
    (folder / "item.xml").write_text(f'<?xml version="1.0" encoding="UTF-8"?>\n<item type="theme" name="{name}">\n  <condo3>\n{rows}  </condo3>\n</item>\n')
    body = sample(surfaces.wall_hedge(), surfaces.floor_lawn())
    for i, x in enumerate((52, 148)):
        body += f'<g transform="translate({x} 174) scale(.8)">{inner(parts[i][1], f"c{i}")}</g>'
    (folder / "store_preview.svg").write_text(framed(body))
    jpg(folder / "item.jpg", framed(body, r=0))


def covers():
    for name in ("plum_plain", "leaves", "stripes", "stars", "panels", "brick", "hedge"):
        covering(f"wall_{name}", "texture")
    for name in ("boards", "tiles", "carpet", "lawn"):
        covering(f"floor_{name}", "texture")
    covering("wall_skirting", "texture", 1, 2)
    for name in ("harbour", "hills", "night"):
        covering(f"view_{name}", "background")
    theme("theme_lanterns", surfaces.lanterns, [("tree", surfaces.lantern_tree(), -290, 408), ("stack", surfaces.lantern_stack(), 292, 412)])
    theme("theme_winter", surfaces.winter, [("fir", surfaces.fir(), -288, 410), ("snowman", surfaces.snowman(), 292, 414)])
    garden_theme("theme_garden_lanterns", [("tree", surfaces.lantern_tree(), -345, 465), ("stack", surfaces.lantern_stack(), 350, 480)])
    garden_theme("theme_garden_winter", [("fir", surfaces.fir(), -345, 465), ("snowman", surfaces.snowman(), 350, 480)])
    for name in ("home_door", "arch_door"):  # doors are listed with a picture, too
        a = getattr(cases, name)(0)
        x0, y0, x1, y1 = a.edge
        k = 178 / (y1 - y0)
        jpg(FURNITURE / name / "item.jpg", framed(f'<rect width="200" height="200" fill="#5B3A74"/><g transform="translate({100 - (x0 + x1) / 2 * k:.1f} {100 - (y0 + y1) / 2 * k:.1f}) scale({k:.3f})">{inner(a, "d")}</g>', r=0))


def preview(item):
    """As large as the shops show things."""
    head, body = re.fullmatch(r"(<svg[^>]*>)(.*)</svg>\s*", item, re.S).groups()
    return f'{head.replace("0 0 90 90", "0 0 200 200")}<g transform="scale({200 / 90:.3f})">{body}</g></svg>\n'


def records():
    """Music packs: a cover and a song."""
    for name, song, seconds in SONGS:
        folder = FURNITURE / name
        folder.mkdir(parents=True, exist_ok=True)
        a = getattr(small, name)()
        text = a.text_of(a.flat)
        (folder / "item.svg").write_text(text)
        (folder / "store_preview.svg").write_text(preview(text))
        (folder / "item.xml").write_text(f'''<?xml version="1.0" encoding="UTF-8"?>
<item type="music" name="{name}">
  <Sounds>
    <Sound name="room.radio.{song}" file="/i/audio/music/{song}.ogg" duration="{seconds * 1000}"/>
  </Sounds>
</item>
''')


SONGS = (("music_cafe", "hearth", 71), ("music_dance", "kitchen", 63), ("music_plaza", "waltz", 64))


def icons():
    """32 x 32, for the list of rooms."""
    def house(a):
        a.path("M5 15L16 5L27 15V26Q27 28 25 28H7Q5 28 5 26Z", "#FFF4DF")
        a.path("M2.500 16L16 3.500L29.500 16", "none", stroke=CORAL, stroke_width=3.6, stroke_linecap="round", stroke_linejoin="round")
        a.path("M12.500 28V20.500a3.500 3.500 0 0 1 7 0V28Z", GOLD)

    def garden(a):
        a.rect(14.200, 18, 3.6, 10, "#A8583F", r=1)
        a.circ(16, 12.500, 9.5, LEAF_D)
        a.circ(14.500, 11, 7.5, LEAF)
        for x, y in ((11, 9), (17, 7), (19, 14), (12.500, 15)):
            a.circ(x, y, 1.8, "#FFB48A")
        a.rect(4, 26.500, 24, 3, LEAF_D, r=1.5)

    def room(a):
        a.rect(8, 4, 16, 24, "#A8583F", r=2.5)
        a.rect(10.200, 6.200, 11.6, 21.8, "#E8785A", r=1.5)
        a.rect(5, 27, 22, 2.6, "#FFF4DF", r=1.3)
        a.circ(19, 17, 1.7, GOLD)
        a.path(moon(15.500, 11.500, 3), "#FFE08A")

    def catacomb(a):
        a.path("M4 29V15a12 12 0 0 1 24 0V29Z", "#9B86B8")
        a.path("M8.500 29V16a7.500 7.500 0 0 1 15 0V29Z", "#1C1338")
        a.path("M10 29h12v-3h-3v-3h-3v-3h-3v3Z", "#5E469A", opacity=.9)
        a.glow(16, 15, 7, None, GLOW, .8)
        a.path("M16 10.500q3.500 4.500 0 7q-3.500 -2.500 0 -7Z", "#FFB04A")

    from art.homes.seats import moon
    for names, draw in ((("condo1",), house), (("garden1",), garden), ([f"room{i}" for i in range(1, 7)], room), (("catacomb",), catacomb)):
        a = Pen()
        a.flat = (0, 0, 32, 32)
        draw(a)
        for name in names:
            (rooms.ROOMS / name).mkdir(parents=True, exist_ok=True)
            (rooms.ROOMS / name / "icon.svg").write_text(a.text_of(a.flat))


def draw():
    furniture()
    covers()
    records()
    rooms.main()
    icons()
