"""Rooms: how large things are at each height of the picture, and layout.json, from which tools/content/rooms.py makes room.xml."""
import json
import re
import shutil

from art.shared import files, pen

W, H, GROUND = 1600, 658, 404
CAMERA = {"focalY": -100, "focalLength": 1000, "x": 0, "y": 0, "z": 650}
NOTE = ("x, y are pixels of the whole room picture (left edge 0). layer, coords, depth, scale and file mean what they mean in an Asset element. "
        "room is [a, b, c] under this camera. A grown person is 170 high at scale 1, and so are the heights of seats. The top 39 and the bottom 46 pixels lie under the bars. "
        "Write the seats as Slots of type seat: a Seats element would put every arriving person on a chair.")


def scale_at(y):
    """How large things are drawn that stand at height y of the picture (1 at y 550)."""
    return (y + 100) / 650


def place(x, y):
    """Room position [a, b, c] of a floor point of the picture, by the camera above."""
    r = scale_at(y)
    return [round(x / r), round(1000 / r), 0]


def things(rows):
    """A file none: `more` has the symbol of something that the program brings along."""
    return [{"name": name, **({"file": file} if file else {}), "layer": 50, "coords": "screen", "x": x, "y": y, "depth": round(1000 / scale_at(y)) + nudge,
             "scale": round(scale_at(y), 3), **more} for name, file, x, y, nudge, more in rows]


def backs(names):
    """Lights are drawn over everything (60) but hang behind people and bubbles (45)."""
    return [{"name": "back" if f.startswith("10-") else f.split("-", 1)[1][:-4], "file": f, "layer": 45 if f.startswith("60-") else int(f.split("-")[0]),
             "coords": "screen", "x": 0, "y": 0}
            for f in names]


def seat(x, y, turn, on, ox=0):
    return {"x": x, "y": y, "room": place(x, y), "looks": turn, "height": 44, "on": on, "chatOffsetX": ox}


def sits(rows, seats, name, file, x, y, looks):
    """Something that people sit on, for things() and for the plan's seats. looks: how far from its middle, where to, and where the bubble goes."""
    rows.append((name, file, x, y, 2, {"cursor": "hand"}))
    seats += [seat(x + dx, y, look, name, ox) for dx, look, ox in looks]


def beside(rows, seats, name, file, x, y, apart=66, words=("right", "left")):
    """Two seats that face each other over a table at x, y. The file's name has one of the words in it."""
    for side, end, look, word in ((-1, "a", "right", words[0]), (1, "b", "left", words[1])):
        sits(rows, seats, name + end, file.format(word), round(x + side * apart * scale_at(y)), y, ((0, look, 20 * side),))


def box(x, y, w, h):
    """The corners of what is tapped."""
    return [[x, y], [x + w, y], [x + w, y + h], [x, y + h]]


def box_hole(x, y, w, up=10, down=10):
    """The floor under a thing that is w wide."""
    return [[x - w / 2, y - up], [x + w / 2, y - up], [x + w / 2, y + down], [x - w / 2, y + down]]


def door(name, to, shape, stand, look="back", last=False, **more):
    """shape: the corners of what is tapped, or left, top, right and bottom. last: at the right end of the room, where people arrive on its left."""
    if not isinstance(shape[0], list):
        x0, y0, x1, y1 = shape
        shape = [[x0, y0], [x1, y0], [x1, y1], [x0, y1]]
    x, y = stand
    return {"name": name, "to": to, "shape": shape, "walkTo": [x, y], "room": place(x, y), "arrivesLooking": look,
            **({"arrive": [x - 75, y + 30, 40, 14]} if last else {}), **more}


def home(room):
    """The folder of a room's files; Art.save() takes what lies in it."""
    folder = files.where(f"world/{room}/")
    folder.mkdir(parents=True, exist_ok=True)
    return folder


def borrow(room, *names, source="plaza"):
    """Things that stand in other rooms as well."""
    for name in names:
        shutil.copyfile(home(source) / name, home(room) / name)


def ends(room, draw, left=None, over=0, seed=1, file="30-beside", art=pen.Art):
    """What a wide window shows beside a room that doesn't scroll: 30-beside.svg, an asset of layer 30 at (0, 0). draw(pen) draws what follows on
    the room's right end; x counts from there. The left end is drawn by `left`, or else the same, and mirrored. over: so far it reaches into the room.
    art: the pen with which the room is drawn."""
    width, far = 990, 700
    a = art(-far, 0, width + 2 * far, H, seed)
    for side, place in ((draw, f"translate({width - 1} 0)"), (left or draw, "translate(1 0) scale(-1 1)")):  # by a pixel over the room, so that no seam shows
        a.open(transform=place, clip_path=a.clip(f"M{-over} 0H{far}V{H}H{-over}Z"), pointer_events="none")
        side(a)
        a.close()
    a.save(home(room) / f"{file}.svg")


def write(room, plan=(), **more):
    """layout.json: plan is what it holds beyond what is the same everywhere."""
    data = {"note": NOTE, "width": W, "height": H, "camera": CAMERA, "startScrollX": 0, **dict(plan), **more}
    text = json.dumps(data, indent=1, ensure_ascii=False)
    text = re.sub(r"\[\s+([-\d.,\s]+?)\s+\]", lambda m: "[" + re.sub(r"\s+", " ", m[1]) + "]", text)
    text = re.sub(r"\{([^{}\[\]]*|[^{}]*\[[-\d., ]*\][^{}]*)\}", lambda m: "{" + re.sub(r"\s*\n\s*", " ", m[1]).strip() + "}", text)
    (home(room) / "layout.json").write_text(text + "\n")
