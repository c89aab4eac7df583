"""Foreground of the plaza, and both rooms' layout.json."""
import json
from kit import *
from plaza import scale_at


def paper_lantern(a, x, y, s, c, kind):
    a.glow(x, y + 12 * s, 50 * s, None, lit(c, .45), .6)
    a.stroke(f"M{x:.0f} {y:.0f}v{5 * s:.0f}", INK, 1.4)
    if kind == 0:    # round
        a.ell(x, y + 18 * s, 14 * s, 13 * s, a.rad((0, "#FFF8E0"), (.5, lit(c, .45)), (1, c)))
        for q in (5, 10.5):
            a.ell(x, y + 18 * s, q * s, 13 * s, "none", stroke=shade(c, .12), stroke_width=.9, opacity=.6)
    elif kind == 1:  # long
        a.rect(x - 9 * s, y + 6 * s, 18 * s, 27 * s, a.rad((0, "#FFF8E0"), (.55, lit(c, .45)), (1, c)), r=8 * s)
        for q in range(4):
            a.rect(x - 9 * s, y + (11 + 5 * q) * s, 18 * s, .9, shade(c, .12), opacity=.6)
    else:            # star
        pts = [(x + s * (17 if k % 2 == 0 else 8) * math.sin(k * math.pi / 5), y + s * (20 - (17 if k % 2 == 0 else 8) * math.cos(k * math.pi / 5))) for k in range(10)]
        a.poly(pts, a.rad((0, "#FFF8E0"), (.6, lit(c, .45)), (1, c)), stroke=c, stroke_width=2, stroke_linejoin="round")
    if kind < 2:
        a.rect(x - 5 * s, y + 4 * s, 10 * s, 3 * s, INK, r=1.5)
        a.rect(x - 5 * s, y + (30 if kind == 0 else 32) * s, 10 * s, 3 * s, INK, r=1.5)


def lights():
    a = Art(0, 0, 1600, 330, 31)
    # Wire from wall to wall: small bulbs, and on the two nearest wires paper lanterns.
    wires = (((546, 190), (1054, 186), 34, 0), ((30, 66), (546, 100), 30, 0), ((1040, 74), (1600, 58), 48, 0), ((546, 100), (1040, 74), 56, 1))
    colours = [CORAL, GOLD, "#4EC9BF", "#F58FB0", "#A98BF0"]
    i = 0
    for (x0, y0), (x1, y1), sag, big in wires:
        cx, cy = (x0 + x1) / 2, (y0 + y1) / 2 + 2 * sag
        a.stroke(f"M{x0} {y0}Q{cx:.0f} {cy:.0f} {x1} {y1}", INK, 2 if big else 1.5)
        count = round((x1 - x0) / (62 if big else 30))
        for k in range(1, count):
            t = k / count
            x = (1 - t) ** 2 * x0 + 2 * t * (1 - t) * cx + t * t * x1
            y = (1 - t) ** 2 * y0 + 2 * t * (1 - t) * cy + t * t * y1
            if big:
                paper_lantern(a, x, y, .92, colours[i % 5], (0, 1, 0, 2)[i % 4])
                i += 1
            else:
                a.glow(x, y + 5, 17, None, GLOW, .7)
                a.ell(x, y + 5, 3.2, 4.2, "#FFF6D6")
                a.rect(x - 1.6, y - 1, 3.2, 3, INK)
    a.save("rooms/plaza/60-lights.svg")


def plants():
    a = Art(0, 0, 1600, 658, 33)
    r = a.r

    def fern(x, y, size, lean, tone, count=9):
        for k in range(count):
            t = -math.pi / 2 + lean + (k - (count - 1) / 2) * .26
            a.path(leaf(x, y, size * r.uniform(.75, 1.05), t, .17), mix(tone, "#3F8F7A", .25 * (k % 3)))

    # Low in both corners: a planter edge and big leaves, dark so that they frame the light.
    for x0, x1, turn in ((-20, 190, 1), (1410, 1620, -1)):
        xs = [x0 + (x1 - x0) * t for t in (.12, .36, .62, .84)]
        for i, x in enumerate(xs):
            near = i if turn == 1 else 3 - i
            fern(x, 650, (132, 104, 82, 58)[near], .12 * turn, ("#1E3A55", "#224762", "#1C3350", "#25506A")[i])
        for _ in range(9):
            x = r.uniform(x0 + 20, x1 - 20)
            a.circ(x, 604 + r.uniform(-18, 26), r.uniform(3.5, 6), r.choice(["#FF8FA0", "#FFB08A", "#E86F8E"]))
        a.rect(x0, 634, x1 - x0, 30, "#2B1B4C", r=8)
        a.rect(x0, 634, x1 - x0, 5, "#7B5AA8", r=2.5)
    a.save("rooms/plaza/70-plants.svg")


CAMERA = {"focalY": -100, "focalLength": 1000, "x": 0, "y": 0, "z": 650}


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


def write(room, data):
    text = json.dumps(data, indent=1, ensure_ascii=False)
    import re
    text = re.sub(r"\[\s+([-\d.,\s]+?)\s+\]", lambda m: "[" + re.sub(r"\s+", " ", m[1]) + "]", text)
    text = re.sub(r"\{([^{}\[\]]*|[^{}]*\[[-\d., ]*\][^{}]*)\}", lambda m: "{" + re.sub(r"\s*\n\s*", " ", m[1]).strip() + "}", text)
    (ART / f"rooms/{room}/layout.json").write_text(text + "\n")


NOTE = ("x, y are pixels of the whole room picture (left edge 0). layer, coords, depth, scale and file mean what they mean in an Asset element. "
        "room is [a, b, c] under this camera. A grown person is 170 high at scale 1, and so are the heights of seats. The top 39 and the bottom 46 pixels lie under the bars. "
        "Write the seats as Slots of type seat: a Seats element would put every arriving person on a chair.")


def plaza_layout():
    rows, seats = [], []
    sets = ((150, 474, "cake", "teal"), (352, 512, "candle", "coral"), (176, 560, "candle", "coral"))
    for i, (x, y, kind, colour) in enumerate(sets, 1):
        s = scale_at(y)
        rows.append((f"table{i}", f"50-table-{kind}.svg", x, y, -2, {}))
        for side, look in ((-1, "right"), (1, "left")):
            cx = round(x + side * 66 * s)
            rows.append((f"chair{i}{'ab'[side > 0]}", f"50-chair-{colour}-{look}.svg", cx, y, 2, {"cursor": "hand"}))
            seats.append(seat(cx, y, look, f"chair{i}{'ab'[side > 0]}", 20 * side))
    rows.append(("bench1", "50-bench.svg", 652, 436, 2, {"cursor": "hand"}))
    seats += [seat(652 + d, 436, "front", "bench1", d // 2) for d in (-32, 32)]
    seats += [seat(800 + d, 566, "front", "fountain", d // 3) for d in (-72, 72)]
    rows += [("fountain", "50-fountain.svg", 800, 522, 0, {"stopFrame": 0}),
             ("lamp1", "50-lamp.svg", 560, 428, 0, {}), ("lamp2", "50-lamp.svg", 1034, 428, 0, {}),
             ("notice_board", "50-notice-board.svg", 1226, 446, 0, {"cursor": "hand"}),
             ("flower_cart", "50-flower-cart.svg", 1506, 484, 0, {"cursor": "hand"}),
             ("tree1", "50-orange-tree.svg", 36, 436, 0, {}), ("tree2", "50-orange-tree.svg", 424, 424, 0, {})]

    def door(name, to, points, stand, look="back"):
        return {"name": name, "to": to, "shape": points, "walkTo": list(stand), "room": place(*stand), "arrivesLooking": look}

    data = {
        "note": NOTE, "width": 1600, "height": 658, "camera": CAMERA, "startScrollX": 305,
        "assets": backs(("10-sky.svg", "12-harbour.svg", "14-far-houses.svg", "16-ground.svg", "20-houses-left.svg", "22-houses-right.svg"))
        + things(rows) + backs(("60-lights.svg", "70-plants.svg")),
        "walk": {"outline": [[24, 428], [1576, 428], [1590, 500], [1560, 588], [40, 588], [10, 500]],
                 "holes": [[[630, 500], [690, 482], [800, 474], [910, 482], [970, 500], [970, 532], [900, 558], [800, 566], [700, 558], [630, 532]],
                           [[1410, 472], [1596, 472], [1596, 496], [1410, 496]], [[1172, 436], [1280, 436], [1280, 456], [1172, 456]]]
                 + [[[x - 48, y - 9], [x + 48, y - 9], [x + 48, y + 11], [x - 48, y + 11]] for x, y, *_ in sets]},
        "enter": {"box": [710, 567, 180, 13], "room": place(710, 567), "angle": 0},
        "seats": seats,
        "doors": [door("cafe", "cafe", [[196, 252], [268, 252], [268, 404], [196, 404]], (232, 432)),
                  door("old_town", "districts", [[446, 240], [526, 240], [526, 404], [446, 404]], (486, 432)),
                  door("harbour", "harbour", [[878, 266], [964, 266], [964, 410], [878, 410]], (921, 432)),
                  door("tailor", "clothing store", [[1060, 256], [1180, 256], [1180, 404], [1060, 404]], (1114, 432)),
                  door("playhouse", "games", [[1286, 250], [1450, 250], [1450, 404], [1286, 404]], (1368, 432))],
        "taps": [{"name": "notice_board", "opens": "events"}, {"name": "flower_cart", "opens": "throwable flowers"},
                 {"name": "fountain", "opens": "coin wish"}],
        "dance": {"x": 1262, "y": 556, "room": place(1262, 556), "width": 240},
        "sounds": ["water at the fountain", "cups and low talk at the tables", "far waves", "soft guitar"],
    }
    write("plaza", data)


if __name__ == "__main__":
    lights()
    plants()
    plaza_layout()
