"""What people need at Lowtide Beach: three dives, and the green that the other pool leaves.

A dive is a movement in a file of its own, in the form of skeleton.json.
"""
import json

from art.avatar import make as kit
from art.rooms.beach import ROOM, TOXIC
from art.rooms.common import *

LENGTH, LEAP, UP, DOWN = 1100, 170, 60, 420                            # milliseconds, and heights where a person is 170
UNDER = 400                                                            # stays below, until the program hides the diver


def flight(at):
    """How high somebody is who leaps from the board: up by UP, then down by DOWN, at LENGTH."""
    s, end = max(0, at - LEAP) / 1000, (LENGTH - LEAP) / 1000
    root = (2 * math.sqrt(UP) + math.sqrt(4 * UP + 4 * (DOWN - UP))) / (2 * end)   # of half the pull of the ground
    return 2 * math.sqrt(UP) * root * s - (root * s) ** 2


def between(points, at):
    """Smoothly from value to value: points are (milliseconds, value)."""
    for (t0, v0), (t1, v1) in zip(points, points[1:]):
        if at <= t1:
            t = max(0, at - t0) / (t1 - t0)
            return v0 + (v1 - v0) * t * t * (3 - 2 * t)
    return points[-1][1]


CROUCH = dict(leg_upper=(38, 4, 0), leg_lower=(-66, -2, 0), shoe_lower=(26, 0, 0), torso_lower=(-12, 0, 0), head=(8, 0, 0), arm_upper=(-34, 12, 0), arm_lower=(20, 0, 0), skirt=(20, 0, 0))
ARROW = dict(leg_upper=(0, 2, 0), leg_lower=(-3, 0, 0), shoe_lower=(-46, 0, 0), arm_upper=(168, 8, 0), arm_lower=(6, -10, 0), head=(10, 0, 0))
TUCK = dict(leg_upper=(118, 5, 0), leg_lower=(-132, 0, 0), shoe_lower=(-20, 0, 0), torso_lower=(-24, 0, 0), torso_upper=(-14, 0, 0), head=(-14, 0, 0),
            arm_upper=(58, 12, 0), arm_lower=(54, -14, 0), skirt=(90, 0, 0))
REST = dict(leg_upper=(0, 3, 0))
# How the body turns, and which shape it has when.
DIVES = {
    "dive_pencil": ([(LEAP, 0), (400, -34), (760, -172), (LENGTH, -180)], [(0, REST), (LEAP, CROUCH), (330, ARROW), (LENGTH, ARROW)], {"eyes": "shut", "mouth": "rest"}),
    "dive_flip": ([(LEAP, 0), (330, -60), (800, -530), (LENGTH, -540)], [(0, REST), (LEAP, CROUCH), (300, ARROW), (420, TUCK), (690, TUCK), (840, ARROW), (LENGTH, ARROW)], {"brows": "up", "mouth": "laugh"}),
    "dive_cannonball": ([(0, 0), (LENGTH, 0)], [(0, REST), (LEAP, CROUCH), (300, ARROW), (460, TUCK), (LENGTH, TUCK)], {"eyes": "happy", "mouth": "laugh", "brows": "up"}),
}


def dive(name):
    turns, shapes, face = DIVES[name]
    keys = []
    for at in (0, 90, LEAP, 240, 310, 380, 450, 520, 590, 660, 730, 800, 870, 940, 1010, LENGTH):
        index = next(i for i, (t, _) in enumerate(shapes) if at <= t)
        (t0, a), (t1, b) = shapes[max(0, index - 1)], shapes[index]
        t = (at - t0) / (t1 - t0) if t1 > t0 else 1
        t = t * t * (3 - 2 * t)
        one, two = kit.pose(**a)["turn"], kit.pose(**b)["turn"]
        turn = {marker: [one.get(marker, (0, 0, 0))[k] * (1 - t) + two.get(marker, (0, 0, 0))[k] * t for k in range(3)] for marker in one | two}
        turn["pelvis"] = [between(turns, at), 0, 0]
        sink = between([(0, 0), (LEAP, -11.6), (260, 0)], at)
        turn = {marker + "_marker": [round(v, 1) for v in values] for marker, values in turn.items() if any(round(v, 1) for v in values)}
        forward = 74 * max(0, at - LEAP) / (LENGTH - LEAP)
        keys.append({"at": at, "move": [0, round(-forward, 1), round(flight(at) + sink * kit.SIZE, 1)], "face": face if at >= LEAP else {}, "turn": turn})
    keys.append(keys[-1] | {"at": LENGTH + UNDER})
    return {"length": LENGTH + UNDER, "loop": False, "interrupt": False, "ease": "linear", "keys": keys}


def green():
    """All of the skin, as lollipops colour it."""
    folder = home(TOXIC) / "skin_color"
    folder.mkdir(exist_ok=True)
    (folder / "item.xml").write_text('<item>\n  <effect skin="#86D05A"/>\n</item>\n')
    a = Art(0, 0, 64, 64)
    a.path("M32 6Q52 32 48 44Q44 58 32 58T16 44Q12 32 32 6Z", a.lin((0, "#D6FF9A"), (1, "#5FA64A")))
    a.ell(25, 40, 4, 8, "#FFFFFF", opacity=.6, transform="rotate(14 25 40)")
    a.save(folder / "item.svg")


def draw():
    for name in DIVES:
        rows = ",\n".join("  " + json.dumps(key) for key in dive(name)["keys"])
        head = json.dumps({k: v for k, v in dive(name).items() if k != "keys"})[:-1]
        (home(ROOM) / f"{name}.json").write_text(f'{head}, "keys": [\n{rows}\n]}}\n')
    green()
