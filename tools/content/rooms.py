#!/usr/bin/env python3
"""Writes the room.xml of every room in content/i/world from its layout.json.

The drawings measure people as 170 high and count pixels from the left edge of the room's picture. The program's people
are 560 units high, and a room's origin lies in the middle of its top edge.
"""
import json
import pathlib
import xml.etree.ElementTree as xml

ROOMS = pathlib.Path(__file__).resolve().parents[2] / "content/i/world"
UNIT = 3.3
CAMERA = {"focalY": -100, "focalLength": 1000, "x": 0, "y": -2970, "z": 2145}
ANGLES = {"front": 0, "right": 90, "back": 180, "left": 270}
# What the drawings call a place, and where it is.
PLACES = {"plaza": "arcadia-boardwalk-exterior", "cafe": "cafe", "clothing store": "tailor"}
# Files of the ambience and of the music.
SOUNDS = {"arcadia-boardwalk-exterior": ("plaza", "plaza"), "cafe": ("cafe", "cafe"), "tailor": ("cafe", None)}
TAPS = {"radio": "show_radio_selector", "events": "menu/events", "throwable flowers": "menu/throwables", "food menu": "show_food_menu"}
# Who explains things in a room, and how many pages they have (texts "help.ROOM.N").
HELP = {"cafe": (97007, 4)}
# Where there is a floor for dance-offs.
DANCE_FLOORS = {"arcadia-boardwalk-exterior"}
# What opens where a door leads nowhere yet.
LINKS = {"games": "menu/games"}
# What things sound like when they are tapped; several at once are a chord.
PIANO = "/i/world/districts/electric_avenue/exterior/audio/key{}.mp3"
TAP_SOUNDS = {"counter": ["/i/audio/world/coffee_machine.mp3"], "piano": [PIANO.format(key) for key in (1, 5, 8)]}
# Whoever comes through a door stands beside it, so that it can be tapped again: from where one walks to, and how large.
ARRIVAL = (35, 30, 40, 14)


def depth(py):
    """Of the point of the floor that is seen there."""
    return CAMERA["z"] * 1000 / (py + 100) + CAMERA["y"]


def across(px, b, width):
    return (px - width / 2) * (b - CAMERA["y"]) / 1000


def height(py, b):
    return CAMERA["z"] - (py + 100) * (b - CAMERA["y"]) / 1000


def add(parent, tag, /, **attributes):
    """Whole numbers where fractions don't matter; none leaves an attribute out; from_ is "from"."""
    texts = {}
    for name, value in attributes.items():
        if isinstance(value, float):
            value = f"{value:.3f}".rstrip("0").rstrip(".") if abs(value) < 10 else round(value)
        if value is not None:
            texts[name.rstrip("_")] = str(value)
    return xml.SubElement(parent, tag, texts)


def point(px, py, width):
    b = depth(py)
    return {"x": across(px, b, width), "y": b, "z": 0}


def area(box, width):
    """A box of the floor, as wide as it is at its near edge."""
    px, py, dx, dy = box
    near, far = depth(py + dy), depth(py)
    left, right = across(px, near, width), across(px + dx, near, width)
    return {"x": left, "y": near, "z": 0, "width": round(right - left), "height": round(far - near)}


def room(name, plan):
    width = plan["width"]
    root = xml.Element("room", name=name, width=str(width), height=str(plan["height"]))
    add(root, "Camera", **CAMERA)
    add(root, "scroll", enabled="true", speed=600, threshold=330)

    if name not in DANCE_FLOORS:
        add(add(root, "UI"), "DanceOff", enable="false")

    start = plan["enter"]
    add(root, "Person", **area(start["box"], width), angle=start["angle"],
             scrollX=width // 2 - plan["startScrollX"] if plan["startScrollX"] else None)
    for door in plan["doors"]:
        if door["to"] in PLACES:
            px, py = door["walkTo"]
            box = [px + ARRIVAL[0], py + ARRIVAL[1], *ARRIVAL[2:]]
            add(root, "Person", from_=PLACES[door["to"]], **area(box, width), angle=0)

    assets = add(root, "Assets")
    doors = {door["name"] for door in plan["doors"]}
    for a in plan["assets"]:
        sorted_ = a["layer"] == 50
        # A view is no door, even if it shows where one leads.
        add(assets, "Asset", name=a["name"] + "-view" if a["name"] in doors else a["name"], file=a.get("file"), symbol=a.get("symbol"), layer=a["layer"], coords="screen",
                   x=a["x"] - width // 2, y=a["y"], depth=UNIT * a["depth"] + CAMERA["y"] if sorted_ else None,
                   scale=a.get("scale"), cursor=a.get("cursor"), stopFrame=a.get("stopFrame"), visible=a.get("visible"))
    if "booth" in plan:
        add(assets, "Asset", name="randomizer", type="app", file="randomizer", layer="ui", coords="screen", x=0, y=0)

    shapes = add(root, "Shapes")
    for door in plan["doors"]:
        shape = add(shapes, "Shape", name=door["name"], cursor="hand", hint=door["name"], layer=40)
        b = depth(max(py for _, py in door["shape"]))
        for px, py in door["shape"]:
            add(shape, "Vertex", x=across(px, b, width), y=b, z=height(py, b))

    layout = add(root, "Layout", gridsquare=40, max_mouseclick_distance=120)
    for kind, outline in [("Perimeter", plan["walk"]["outline"])] + [("Hole", h) for h in plan["walk"]["holes"]]:
        outline_ = add(layout, kind)
        for px, py in outline:
            add(outline_, "Vertex", **point(px, py, width))

    # As slots, not as Seats: those would put every arriving person on a chair.
    slots, on = add(root, "Slots"), {}
    for number, seat in enumerate(plan["seats"]):
        b = UNIT * seat["room"][1] + CAMERA["y"]
        add(slots, "Slot", type="seat", x=across(seat["x"], b, width), y=b, z=UNIT * (seat["height"] - 44),
                  angle=ANGLES[seat["looks"]], chatOffsetX=seat["chatOffsetX"])
        on.setdefault(seat["on"], []).append(str(number))
    if booth := plan.get("booth"):
        add(slots, "Slot", type="booth", **point(booth["x"], booth["y"], width))

    actions = add(root, "Actions")
    for door in plan["doors"]:
        to = PLACES.get(door["to"])
        add(actions, "Action", name=door["name"], object=door["name"], trigger="click",
                    **point(*door["walkTo"], width), goto=to, link=None if to else LINKS.get(door["to"], "menu/places"))
    for object_, numbers in on.items():
        # Of several seats on one thing, the free one nearest to the click.
        add(actions, "Action", name="sit_" + object_, object=object_, trigger="click", slot=" ".join(numbers))
    for tap in plan["taps"]:
        if tap["name"] not in on:
            thing = tap["name"]
            tones = [f"{thing}{i + 1}" for i in range(len(TAP_SOUNDS.get(thing, [])))]
            add(actions, "Action", name=thing, object=thing, trigger="click", link=TAPS.get(tap["opens"]), sound=tones[0] if tones else None)
            for tone in tones[1:]:
                add(actions, "Action", name=tone, object=thing, trigger="click", sound=tone)

    if name in HELP:
        npc, pages = HELP[name]
        helpers = add(root, "Helpers", npc=npc, x=0, y=0)
        for page in range(1, pages + 1):
            add(helpers, "Help", page=page, text=f"help.{name}.{page}")
    if name in SOUNDS:
        sounds = add(root, "Sounds")
        ambience, music = SOUNDS[name]
        add(sounds, "Sound", name="ambience", type="effect", loop="true", file=f"/i/audio/ambience/{ambience}.ogg")
        if music:
            add(sounds, "Sound", name="music", type="effect", loop="true", file=f"/i/audio/music/{music}.ogg")
        for tap in plan["taps"]:
            for i, file in enumerate(TAP_SOUNDS.get(tap["name"], []), 1):
                add(sounds, "Sound", name=f"{tap['name']}{i}", type="effect", file=file)
        if "booth" in plan:
            add(sounds, "Sound", name="reveal", type="effect", file="/i/audio/world/reveal.mp3")
            add(sounds, "Sound", name="randomizer", type="effect", file="/i/audio/world/shuffle.mp3")
    if stations := plan.get("radio"):
        radio = add(root, "Radio", default=0)
        for piece in stations:
            add(radio, "Station", name=f"room.radio.{piece}", file=f"/i/audio/music/{piece}.ogg")
    return root


def main():
    for layout in sorted(ROOMS.rglob("layout.json")):
        name = layout.parent.relative_to(ROOMS).as_posix()
        root = room(name, json.loads(layout.read_text()))
        xml.indent(root)
        text = xml.tostring(root, encoding="unicode")
        layout.with_name("room.xml").write_text(f'<?xml version="1.0" encoding="UTF-8"?>\n{text}\n')
        print(name)


if __name__ == "__main__":
    main()
