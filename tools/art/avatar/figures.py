"""Dresses figures from content/i/avatars and moves them by skeleton.json, as the program does: look.py person shows them."""
import json
import math
import re
import xml.etree.ElementTree as ET
from functools import lru_cache

from art.shared.files import CONTENT

HERE = CONTENT / "i/avatars"
ANGLES = [0, 270, 325, 0, 35, 90, 180]         # by view number, 1 to 6
SKELETON = json.loads((HERE / "skeleton.json").read_text())
COLOURS = json.loads((HERE / "colours.json").read_text())
SVG = "{http://www.w3.org/2000/svg}"
ET.register_namespace("", SVG[1:-1])


# ---------------------------------------------------------------- the skeleton
def turn_matrix(pitch, roll, yaw):
    """Columns: where across, depth and height go. Pitch first, then roll, then yaw."""
    p, r, y = (math.radians(v) for v in (pitch, roll, yaw))

    def apply(a, b, c):
        b, c = b * math.cos(p) + c * math.sin(p), c * math.cos(p) - b * math.sin(p)
        a, c = a * math.cos(r) - c * math.sin(r), a * math.sin(r) + c * math.cos(r)
        return a * math.cos(y) - b * math.sin(y), a * math.sin(y) + b * math.cos(y), c
    return apply(1, 0, 0), apply(0, 1, 0), apply(0, 0, 1)


def times(m, v):
    return tuple(sum(m[k][i] * v[k] for k in range(3)) for i in range(3))


def pose_at(animation, ms):
    """The turns, the move and the face between two key frames."""
    an = SKELETON["animations"][animation]
    ms = ms % an["length"] if an["loop"] else min(ms, an["length"])
    keys = an["keys"]
    i = max(k for k in range(len(keys)) if keys[k]["at"] <= ms)
    a, b = keys[i], keys[min(i + 1, len(keys) - 1)]
    t = (ms - a["at"]) / max(b["at"] - a["at"], 1)
    if an["ease"] == "ease":
        t = t * t * (3 - 2 * t)
    zero = (0, 0, 0)
    blend = lambda p, q: tuple(x + (y - x) * t for x, y in zip(p, q))
    names = set(a["turn"]) | set(b["turn"])
    return (blend(a["move"], b["move"]), {n: blend(a["turn"].get(n, zero), b["turn"].get(n, zero)) for n in names}, a["face"])


def joints(body, pose, facing):
    """marker: (x, y, depth, turn in degrees, length of the upright axis), seen from the facing angle."""
    move, turns, _ = pose
    world, out = {}, {}
    f = math.radians(facing)

    def place(name):
        if name in world:
            return world[name]
        m = SKELETON["markers"][name]
        own = turn_matrix(*turns.get(name, (0, 0, 0)))
        if m["parent"] is None:
            world[name] = (tuple(p + q for p, q in zip(m[body], move)), own)
        else:
            at, frame = place(m["parent"])
            off = [p - q for p, q in zip(m[body], SKELETON["markers"][m["parent"]][body])]
            world[name] = (tuple(p + q for p, q in zip(at, times(frame, off))), tuple(times(frame, col) for col in own))
        return world[name]
    for name in SKELETON["markers"]:
        (a, b, c), frame = place(name)
        down = tuple(-v for v in frame[2])                 # the way a hanging limb points
        x, y = down[0] * math.cos(f) - down[1] * math.sin(f), -down[2]
        out[name] = (a * math.cos(f) - b * math.sin(f), -c, a * math.sin(f) + b * math.cos(f),
                     math.degrees(math.atan2(-x, y)), math.hypot(x, y))
    return out


# ---------------------------------------------------------------- items
@lru_cache(None)
def art(path, view):
    root = ET.parse(path).getroot()
    return list(root.iter(SVG + "g"))[0].findall(SVG + "g")[view - 1]


def draw_art(path, view, states):
    """The art of one view as text; clips inside it show the wanted state."""
    def walk(el):
        out = []
        for child in el:
            if child.get("data-frames"):
                want = [k for k in child if k.get("data-label") in states] or [child[0]]
                out += walk(want[0])
            else:
                out.append(re.sub(r' xmlns(:\w+)?="[^"]*"', "", ET.tostring(child, "unicode")))
        return out
    return "".join(walk(art(path, view)))


@lru_cache(None)
def read_item(url, body):
    folder = HERE / url
    root = ET.parse(folder / "item.xml").getroot()
    child = root.find(body)
    out = []
    for p in (child if child is not None else root).findall("part"):
        d = dict(p.attrib, url=url, art=str(folder / (p.find("view").get("source") + ".svg")), layer=int(p.get("layer", 0)))
        d["head"] = any(w in url for w in ("head", "beard"))
        d["feature"] = any(w in url for w in ("meye", "feye", "mouth", "nose", "moustache"))
        out.append(d)
    return out


# ---------------------------------------------------------------- depth order
FIXED = [("lower_right_arm", ["hand_right", "arm_lower_right"]), ("lower_left_arm", ["hand_left", "arm_lower_left"]),
         ("left_leg", ["leg_lower_left", "leg_upper_left", "shoe_lower_left"]), ("right_leg", ["leg_lower_right", "leg_upper_right", "shoe_lower_right"]),
         ("torso_head", ["torso_upper", "pelvis", "torso_lower", "neck", "head"]), ("upper_left_arm", ["arm_upper_left"]), ("upper_right_arm", ["arm_upper_right"])]


def group_of(p):
    m, layer = p["category"][:-7], p["layer"]
    if layer < -100 and m in ("head", "torso_upper", "pelvis", "neck", "hand_left"):
        return "nomask_back"
    if layer < 0 and m == "pelvis":
        return "back_pelvis"
    if layer < 0 and m in ("head", "torso_upper", "base", "hand_right", "torso_lower"):
        return "back"
    if layer >= 250 and (m in ("pelvis", "torso_upper", "head", "base", "neck") or m.startswith("hand")):
        return "front"
    if layer >= 200 and m in ("head", "torso_upper", "arm_upper_left", "arm_upper_right", "neck"):
        return "front_shoulder"
    return next((g for g, ms in FIXED if m in ms), None)


def order(groups, depth, view):
    """The depth sort: groups from the back to the front."""
    own = {g: ms[0] for g, ms in FIXED}
    own.update(back="head", nomask_back="head", back_pelvis="pelvis", front="pelvis", front_shoulder="torso_upper")
    z = lambda g: depth[own[g] + "_marker"][2]
    row = sorted(groups, key=lambda g: -z(g))

    def behind(a, b):
        if a in row and b in row and row.index(a) > row.index(b):
            row.remove(a)
            row.insert(row.index(b), a)

    def ahead(a, b):
        if a in row and b in row and row.index(a) < row.index(b):
            row.remove(a)
            row.insert(row.index(b) + 1, a)
    ll, rl, ul, ur, al, ar, t = "left_leg", "right_leg", "upper_left_arm", "upper_right_arm", "lower_left_arm", "lower_right_arm", "torso_head"
    if view in (1, 2):
        behind(ll, t), behind(rl, ll)
    elif view in (4, 5):
        behind(rl, t), behind(ll, rl)
    else:
        for g in sorted((rl, ll), key=lambda g: -z(g)):       # the deeper leg first, so it ends further back
            if g in row:
                row.remove(g)
                row.insert(row.index(t), g)
    if "back_pelvis" in row:
        for a, b in ((ll, rl), (rl, ll)):
            if row.index(a) < min(row.index(b), row.index("back_pelvis")):
                row.remove("back_pelvis")
                row.insert(row.index(a), "back_pelvis")
                break
    if view in (3, 6):
        for g in sorted((ur, ul), key=lambda g: -z(g)):
            behind(g, t)
    if view in (4, 5):
        behind(ul, al), ahead(ar, ur)
    elif view in (1, 2):
        behind(ur, ar), ahead(al, ul)
    elif view == 3:
        ahead(al, ul), ahead(ar, ur)
    for g in ("back", "nomask_back"):
        if g in row:
            row.remove(g)
            row.insert(0, g)
    if "front_shoulder" in row:
        row.remove("front_shoulder")
        row.insert(max(row.index(g) for g in (ul, ur, t) if g in row) + 1, "front_shoulder")
    if "front" in row:
        row.remove("front")
        row.append("front")
    return row


# ---------------------------------------------------------------- a figure
def recolour(svg, look):
    def one(m):
        key = COLOURS["keys"].get(m[0])
        if not key or key["channel"] not in look:
            return m[0]
        rgb = [int(look[key["channel"]][i:i + 2], 16) for i in (1, 3, 5)]
        return "#%02X%02X%02X" % tuple(max(0, min(255, round(c * k + o))) for c, k, o in zip(rgb, key["multiply"], key["add"]))
    return re.sub(r"#[0-9A-F]{6}", one, svg)


masks = [0]


def figure(person, view=3, animation="static", ms=0, facing=None, face=None):
    """A dressed person as SVG text; the ground point is (0, 0)."""
    body = person["body"]
    pose = pose_at(animation, ms)
    at = joints(body, pose, ANGLES[view] if facing is None else facing)
    states = {**pose[2], **(face or {})}
    parts = [p for url in person["items"] for p in read_item(url, body)]
    shown = [p for p in parts if p.get("type") not in ("mask", "erase")]
    erasers = [p for p in parts if p.get("type") == "erase"]
    layer_name = ("", "left", "left34", "front", "right34", "right", "back")[view] + "_layer"
    groups = {g: [] for g, _ in FIXED}
    for i, p in enumerate(shown):
        groups.setdefault(group_of(p), []).append((int(p.get(layer_name, p["layer"])), i, p))
    out = []

    def place(p):
        x, y, _, turn, long = at[p.get("animation", p["category"])]
        m = "translate(%.1f %.1f)rotate(%.1f)" % (x, y, turn)
        if p.get("foreshorten") != "false" and not p["head"] and not p["feature"]:
            m += "scale(1 %.3f)" % max(long, .34)
        kind = next((k for k in ("eyebrow", "eye", "mouth", "hand") if k in p["art"]), "")
        want = {"eyebrow": states.get("brows"), "eye": states.get("eyes"), "mouth": states.get("mouth"),
                "hand": states.get(p["category"][:-7])}.get(kind)
        return '<g transform="%s" stroke-linecap="round" stroke-linejoin="round">%s</g>' % (m, draw_art(p["art"], view, {want}))
    for g in order(list(groups), at, view):
        for layer, _, p in sorted(groups[g], key=lambda q: q[:2]):
            svg = place(p)
            if "hair" in p["url"] and erasers:
                masks[0] += 1
                svg = '<mask id="k%d" maskUnits="userSpaceOnUse" x="-150" y="-300" width="300" height="400"><rect x="-150" y="-300" width="300" height="400" fill="#fff"/>%s</mask><g mask="url(#k%d)">%s</g>' % (
                    masks[0], "".join(place(e) for e in erasers), masks[0], svg)
            out.append(svg)
    return recolour("".join(out), person["look"])


# ---------------------------------------------------------------- sheets
def person(body, outfit, skin=0, hair=0, eye=0, style=None, feat=(1, 1, 1, 1)):
    f = body == "female"
    pre = COLOURS["presets"]
    style = style or ("wave" if f else "crop")
    e, br, no, mo = feat
    items = ["%s/body_001" % body, "%s/%shead_001" % (body, body[0]), "%s/%seye_%03d" % (body, body[0], e), "%s/%seyebrow_%03d" % (body, body[0], br),
             "%s/nose_%03d" % (body, no), "%s/mouth_%03d" % (body, mo), "%s/hair_%s" % (body, style)]
    colour = pre["hair"][hair]
    brow = "#%02X%02X%02X" % tuple(round(int(colour[i:i + 2], 16) * .72) for i in (1, 3, 5))
    if "beard" in outfit:                      # stands in for the head
        items[1] = "male/beard_001"
    items += ["male/moustache_001"] * ("moustache" in outfit) + ["clothes/" + o for o in outfit if o not in ("beard", "moustache")]
    return dict(body=body, items=items, look=dict(skin=pre["skin"][skin], hair=colour, eye=pre["eye"][eye], brow=brow))
