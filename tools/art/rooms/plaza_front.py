"""Foreground of the plaza, and both rooms' layout.json."""
from art.rooms.common import *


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
    a.save("world/plaza/60-lights.svg")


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
            blossom(a, r.uniform(x0 + 20, x1 - 20), r.uniform(560, 604), r.uniform(2.6, 4), r.choice(["#E08A98", "#E0A07E", "#D0688A"]), "#2A4A68", 640)
        a.rect(x0, 634, x1 - x0, 30, "#2B1B4C", r=8)
        a.rect(x0, 634, x1 - x0, 5, "#7B5AA8", r=2.5)
    a.save("world/plaza/70-plants.svg")


def plaza_layout():
    rows, seats = [], []
    sets = ((150, 474, "cake", "teal"), (352, 512, "candle", "coral"), (176, 560, "candle", "coral"))
    for i, (x, y, kind, colour) in enumerate(sets, 1):
        rows.append((f"table{i}", f"50-table-{kind}.svg", x, y, -2, {}))
        beside(rows, seats, f"chair{i}", f"50-chair-{colour}-{{}}.svg", x, y)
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
        "startScrollX": 305,
        "key": [430, 574],  # beside the names of Marlo and whom he receives
        "signs": {"cafe": [45, 206, 362, 35], "old_town": [447, 204, 79, 25], "harbour": [881, 276, 82, 24], "tailor": [1055, 208, 129, 27], "playhouse": [1236, 177, 264, 64]},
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
                  {**door("playhouse", "games", [[1286, 250], [1450, 250], [1450, 404], [1286, 404]], (1368, 432)), "arrive": [1293, 462, 40, 14]}],  # right of it stands the flower cart
        "taps": [{"name": "notice_board", "opens": "events"}, {"name": "flower_cart", "opens": "throwable flowers"},
                 {"name": "fountain", "opens": "coin wish"}, {"name": "cat", "walkTo": [730, 442]}],
        "areas": [{"name": "cat", "cursor": "hand", "shape": [[698, 334], [756, 334], [756, 378], [698, 378]]}],
        "dance": {"x": 1262, "y": 556, "room": place(1262, 556), "width": 240},
        "sounds": ["water at the fountain", "cups and low talk at the tables", "far waves", "soft guitar"],
    }
    write("plaza", data)


def draw():
    lights()
    plants()
    plaza_layout()
