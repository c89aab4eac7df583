"""Draws the wardrobe: faces, clothes, what people hold, and pictures of things to own."""
import json
from concurrent.futures import ProcessPoolExecutor

from art.wardrobe import charms, clothes, common, evening, faces, hair, hands, rides, things, tiles
from art.wardrobe.common import m
from art.wardrobe.wigs import row as wigs

INDEX = m.OUT / "wardrobe.json"


def draw_faces(index):
    for b, word in (("f", "female"), ("m", "male")):
        for i, (name, freckles) in enumerate((("Round", True), ("Long", False), ("Strong chin", False)), 2):
            common.write(index, f"{word}/{b}head_{i:03}", "head", name, [m.part("head", 100, faces.head(b, name, freckles))])
        for i, (name, spec) in enumerate(faces.EYES[b], 5):
            common.write(index, f"{word}/{b}eye_{i:03}", "eyes", name, [m.part("head", 110, faces.eyes(b, **spec))])
        for i, (name, shape, gap) in enumerate(faces.BROWS, 4):
            common.write(index, f"{word}/{b}eyebrow_{i:03}", "brow", name, [m.part("head", 112, faces.brows(b, shape, gap))])
        for i, (name, front, side, shine) in enumerate(faces.NOSES[b], 3):
            common.write(index, f"{word}/nose_{i:03}", "nose", name, [m.part("head", 111, faces.nose(b, front, side, shine))])
        for i, (name, kind, gap) in enumerate(faces.MOUTHS[b], 4):
            common.write(index, f"{word}/mouth_{i:03}", "mout", name, [m.part("head", 109, faces.mouth(b, kind, gap))])
        for name, layer in hair.STYLES[b].items():
            common.write(index, f"{word}/hair_{name}", "hair", hair.TITLES[name], [m.part("head", 150, layer("top"), "top"), m.part("head", -20, layer("back"), "back")])
    for url, location, title, parts in wigs():
        common.write(index, url, location, title, parts)


def draw_colours(index):
    for url, location, title, parts in clothes.colours():
        common.write(index, "clothes/" + url, location, title, parts)


def draw_row(index, row):
    for name, location, title, make, tones, kind in row:
        for i, (word, *colours) in enumerate(tones, 1):
            common.write(index, f"clothes/{name}_{i:03}", location, title.format(word), common.both_bodies(lambda b: make(b, *colours)), kind)


def draw_pieces(index):
    draw_row(index, [(*piece, "") for piece in clothes.pieces()])
    draw_row(index, [(name, "hdec", title, make, tones, "hairdec") for name, title, make, tones in clothes.hair_pieces()])


def draw_hands(index):
    for name, location, title, looks in hands.row() + hands.food() + hands.cakes() + hands.instruments():
        for i, (_, make) in enumerate(looks, 1):
            common.write(index, f"clothes/{name}_{i:03}", location, title, common.both_bodies(make))
    for i, tones in enumerate(hands.SKATES, 12):
        common.write(index, f"ministores_vehicles/skate/skate_{i:03}", "shoe", "Skates", common.both_bodies(lambda b: hands.skates(b, *tones)))


def draw_rides(index):
    for name, location, title, parts in rides.row():
        common.write(index, "rides/" + name, location, title, parts)


def draw_charms(index):
    for name, location, title, make, kind in charms.row():
        common.write(index, "clothes/" + name, location, title, common.both_bodies(make), kind)
    for name, location, title, _, make in charms.tattoos():
        common.write(index, "clothes/" + name, location, title, common.both_bodies(make), "tattoo")


def draw_things(_):
    """Pictures only; nothing for the figure."""
    for name, (*_, art) in things.PRESENTS.items():
        common.still(common.CONTENT / "i/gifts" / name, things.drawing(art))
    for name, (*_, light, art) in things.ENCHANTMENTS.items():
        folder = common.CONTENT / "i/enchantments" / name
        common.still(folder, things.drawing(art, light))
        if name in things.EFFECTS:
            (folder / "item.xml").write_text("<item>\n  <effect %s/>\n</item>\n" % things.EFFECTS[name])
    for name, (_, art) in things.BOXES.items():
        common.still(common.CONTENT / "i/boxes" / name, things.drawing(art))


KINDS = {"things": draw_things, "charms": draw_charms, "hands": draw_hands, "rides": draw_rides, "faces": draw_faces, "colours": draw_colours, "pieces": draw_pieces, "months": lambda index: draw_row(index, clothes.months()),
         "work": lambda index: draw_row(index, clothes.work() + clothes.sprouts()), "evening": lambda index: draw_row(index, evening.pieces())}


def draw_tiles():
    """Pictures of all that is worn, also of what the avatars' script draws."""
    entries = json.loads((m.OUT / "index.json").read_text()) + json.loads(INDEX.read_text())
    with ProcessPoolExecutor(4) as pool:
        list(pool.map(tiles.draw, [e for e in entries if e["title"] and "under_skindeep" not in e["url"]], chunksize=8))


def draw():
    m.forget("wardrobe.json")
    entries = []
    for name, part in KINDS.items():
        index = []
        part(index)
        fresh = {entry["url"] for entry in index}
        entries = [entry for entry in entries if entry["url"] not in fresh] + index
        print(len(index), name)
    INDEX.write_text("[\n" + ",\n".join(json.dumps(entry) for entry in entries) + "\n]\n")
    draw_tiles()
