#!/usr/bin/env python3
"""Writes content/homes.json: what stands in the homes of those who live here, and in a newcomer's, one home a line.

A piece is its name, where it stands (across, in depth, height) and its view; what lies on a wall or rug also the plane. Townspeople's homes are
those of their photos (tools/art/homes/photos.py).
"""
import json
import pathlib
import sys

PROJECT = pathlib.Path(__file__).resolve().parents[2]
sys.path.append(str(PROJECT / "tools"))
UNIT, FAR = 3.3, 1500
BACK_WALL, FLOOR = 0, 2
POSTER = 110 * UNIT / 2  # photos hang posters by their lower edge

SKIRTING = ["wall_skirting", 0, 0, 0, 0]
NEWCOMER = [["wall_stripes", 0, 0, 0, 0], SKIRTING, ["floor_boards", 0, 0, 0, 0], ["rug_round", 60, 760, 0, 0, FLOOR], ["bed", 960, 1060, 0, 0],
            ["table", 60, 800, 0, 0], ["chair", -270, 800, 0, 2], ["chair", 390, 800, 0, 6], ["floor_lamp", 420, 1380, 0, 0], ["window", 20, FAR, 560, 0], ["poster_dance", 900, FAR, round(560 + POSTER), 0, BACK_WALL],
            ["plant_tall", -660, 1390, 0, 0], ["armchair", 20, 1330, 0, 0], ["picture_harbour", -520, FAR, 600, 0], ["clock", 480, FAR, 620, 0]]
WAITS = ["vase"]  # in the drawer: there is a place for it on the table
# What visitors bring, and what they say with it.
PRESENTS = {
    "vase": "I passed a flower stall, and then I couldn't pass it.", "cake": "I baked two. One of them should meet new people.",
    "books": "I have read these. Now it is your turn.", "candle": "For the evenings when the lamps are tired.",
    "plant_small": "It wanted to live with somebody who talks.", "teapot": "Now you can ask me to stay for tea.",
    "cushion": "Every home needs one thing that is softer than it has to be.",
}
SEEDS = {
    "seed_normal": "A seed for you. Or a crumb. We will know tomorrow.", "seed_fruit": "Plant it deep. It likes to be asked twice.",
    "seed_space": "This one fell out of the sky, into my tea.",
}
# The gardens that one can visit: how many of each egg have hatched, how many of them were white, black and odd, and what stands there. A nest
# names who lives in it, and how many minutes its egg is ahead of the others; a flower its looks.
GARDENS = {
    "nella": {"hatched": {"fern": 24, "lamp": 30, "tide": 25, "dusk": 13, "moon": 2}, "rare": [4, 2, 1], "pieces": [
        ["nest_2", -1050, 420, "fern/hatch1", 12], ["nest_3", -560, 330, "lamp/hatch1", 40], ["nest_2", -900, 820, "fern/hatch7", 4], ["nest_3", 360, 420, "tide/hatch1", 150],
        ["friend_gate", -420, 1180], ["seed_normal", -1250, 1150, 153017252], ["seed_normal", -1040, 1200, 164518273], ["seed_fruit", -820, 1130, 215523361],
        ["seed_normal", -620, 1240, 174416255], ["seed_space", 900, 560, 111411141], ["seed_normal", 980, 330, 184319286], ["seed_fruit", 1260, 760, 236124402]]},
    "tansy": {"hatched": {"fern": 10, "lamp": 10, "tide": 5, "dusk": 3}, "rare": [1, 0, 0], "pieces": [
        ["nest_1", -800, 500, "fern/hatch1", 0], ["nest_2", -250, 380, "dusk/hatch1", 200], ["nest_1", 500, 450, "lamp/hatch1", 25],
        ["seed_fruit", -1100, 1000, 245022384], ["seed_normal", -900, 1150, 193817291], ["seed_normal", 1050, 600, 152915246]]},
}
CLUBHOUSE = [["wall_panels", 0, 0, 0, 0], SKIRTING, ["floor_boards", 0, 0, 0, 0], ["rug_long", 0, 800, 0, 0, FLOOR], ["sofa", 0, 1180, 0, 0],
             ["low_table", 0, 820, 0, 0], ["armchair", -560, 900, 0, 1], ["armchair_teal", 560, 900, 0, 7], ["fireplace", 900, 1400, 0, 0]]
MUSIC = {"umber": [["jukebox", 1120, 1380, 0, 0]]}
RECORDS = [["music_dance", 0, 0, 0, 0], ["music_cafe", 0, 0, 0, 0], ["music_plaza", 0, 0, 0, 0]]  # where there is a jukebox


def piece(row):
    name, x, *more = row.split()
    x = int(x)
    if more[0] == "w":
        if name.startswith("poster"):
            return [name, x, FAR, round(480 + POSTER), 0, BACK_WALL]
        return [name, x, FAR, 600 if name == "window" else 480, 0]
    b = int(more[0])
    if name.startswith("rug"):
        return [name, x, b, 0, 0, FLOOR]
    return [name, x, b, round(UNIT * int(more[1])) if len(more) > 1 else 0, 0]


def home(text):
    covers, *rows = text.split("; ")
    wall, floor = covers.split()
    return [["wall_" + wall, 0, 0, 0, 0], SKIRTING, ["floor_" + floor, 0, 0, 0, 0]] + [piece(row) for row in rows if not row.startswith("home_door -")]


def progress(garden):
    """What its owner has got out of the eggs, as the garden's own rules count."""
    from content.hatchlings import EGGS
    eggs, experience = [], 0
    for kind, count in garden.pop("hatched").items():
        number, _, coins, _, _, sell, exp = EGGS[kind]
        eggs.append([number, count, count * (sell - coins)])
        experience += count * exp
    return {"experience": experience, "earned": sum(egg[2] for egg in eggs), "eggs": eggs, **garden}


def main():
    from art.homes.photos import HOMES
    homes = {"newcomer": NEWCOMER, "clubhouse": CLUBHOUSE} | {name: home(text) + MUSIC.get(name, []) for name, text in HOMES.items()}
    for pieces in homes.values():
        if any(one[0] == "jukebox" for one in pieces):
            pieces += RECORDS
    lines = [f'"waits": {json.dumps(WAITS)}', f'"presents": {json.dumps(PRESENTS)}', f'"seeds": {json.dumps(SEEDS)}',
             '"gardens": {\n ' + ",\n ".join(f"{json.dumps(name)}: {json.dumps(progress(garden))}" for name, garden in GARDENS.items()) + "}"] + [f"{json.dumps(name)}: {json.dumps(pieces)}" for name, pieces in homes.items()]
    (PROJECT / "content/homes.json").write_text("{\n" + ",\n".join(lines) + "\n}\n")
    print(len(homes), "homes")


if __name__ == "__main__":
    main()
