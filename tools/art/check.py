#!/usr/bin/env python3
"""Checks the drawings of data/art: each that client/ asks for is there, the main ones have the children and frame labels that the program
looks for, and every file keeps to the part of SVG that movies may use (docs/movies.md)."""
import collections
import json
import pathlib
import re
import sys
import xml.etree.ElementTree as ET

PROJECT = pathlib.Path(__file__).resolve().parents[2]
HERE = PROJECT / "data/art"
INDEX = {name: {**entry, "file": str((folder.parent / entry["file"]).resolve().relative_to(HERE))}
         for folder in sorted(HERE.glob("*/index.json")) for name, entry in json.loads(folder.read_text()).items()}
TAGS = set("svg g path rect circle ellipse line polyline polygon text image use symbol defs linearGradient radialGradient stop clipPath".split())
PAINT = set("stroke-dasharray fill stroke stroke-width stroke-linecap stroke-linejoin fill-rule opacity fill-opacity stroke-opacity transform clip-path display pointer-events".split())
SHAPE = set("id d x y width height rx ry r cx cy x1 y1 x2 y2 points href viewBox overflow offset stop-color stop-opacity font-family font-size font-weight text-anchor".split())
DATA = set("data-name data-box data-slice data-frames data-frame data-label data-tween data-button".split())

BUTTON = "up over down disabled"
TAB = "up over down selected"
WINDOW = {"chatControls": "zt_open qv_open closed", "chatControls/inputText": "", "chatControls/textEditButton": BUTTON, "chatControls/toggleChatButton": BUTTON + " up_close over_close down_close",
          "chatControls/toggleChatButton/whisperCounter/textField": "", "tabbingBar/friendsButton": TAB, "tabbingBar/publicButton": TAB, "tabbingBar/whisperButton": TAB,
          "tabbingBar/whisperButton/whisperCounter/textField": "", "tabbingBar/closeChatButton": BUTTON, "tabbingBar/background": "zt qv", "tabbingBar/vDragArea": "", "tabbingBar/hDragArea": "",
          "tabbingBar/hPartition": "", "friendsTab/peopleWindow": "", "publicTab/peopleWindow": "", "publicTab/messageWindow": "", "whisperTab/peopleWindow": "", "whisperTab/messageWindow": ""}
ALT = {**WINDOW, "tabbingBar/extender": "", "tabbingBar/dragBox": ""}
# What the program looks for inside a drawing: path of names -> frame labels; "" is the drawing itself.
NEED = {
    "MC_ChatModule": {**WINDOW, "crnrDrag": ""}, "MC_ChatModuleCompressed": {**WINDOW, "crnrDrag": ""}, "MC_ChatModuleAlt": ALT, "MC_ChatModuleCompressedAlt": ALT,
    "VeskMeter": {k: "" for k in ("fill", "plate/caption", "spinner", "tokens", "veskboost", "veskboost_plus")},
    "AfkBubble": {"": "away profile shopping game mobile emoticon bought"}, "SplashScreen": {"progress": "", "message": ""},
    "FrontPage": {"card/nameField": "", "card/passwordField": "", "card/signInButton": BUTTON, "card/guestButton": BUTTON, "card/newButton": BUTTON, "card/rememberBox": "off on",
                  "firstCard/nameField": "", "firstCard/passwordField": "", "firstCard/signInButton": BUTTON, "firstCard/guestButton": BUTTON, "firstCard/newButton": BUTTON, "firstCard/rememberBox": "off on"},
    "randomizer door": {"": "open closed"}, "randomizer_closed": {"": "shut"}, "CameraButton": {"": BUTTON}, "ActionButton": {"": BUTTON},
}

faults = []
trees = {}


def tag(e):
    return e.tag.split("}")[-1]


def tree(file):
    if file not in trees:
        trees[file] = ET.fromstring((HERE / file).read_text())
    return trees[file]


def name_of(e):
    return e.get("data-name") or e.get("id")


def inside(e, root, seen=()):
    """What hangs on a display object: named children of plain groups, key frames and used symbols."""
    if tag(e) == "use" and e.get("href") not in seen:
        e = root.find(f".//*[@id='{e.get('href')[1:]}']")
    for c in e:
        if tag(c) in ("defs", "clipPath"):
            continue
        if name_of(c):
            yield c
        elif tag(c) in ("g", "use"):
            yield from inside(c, root, seen)


def keys(e):
    if tag(e) not in ("svg", "g", "symbol"):
        return []
    return [c for c in e if c.get("data-frame")]


def look_at(file):
    """The rules of movie files."""
    root, ids = tree(file), set()
    text = (HERE / file).read_text()
    say = lambda what: faults.append(f"{file}: {what}")  # noqa: E731
    for e in root.iter():
        t = tag(e)
        if t not in TAGS:
            say(f"element {t}")
        for k in e.attrib:
            if k not in PAINT | SHAPE | DATA:
                say(f"attribute {k} on {t}")
        if e.get("id"):
            if e.get("id") in ids:
                say(f"id {e.get('id')} twice")
            ids.add(e.get("id"))
        if t == "text" and name_of(e) and len((e.get("data-box") or "").split()) != 4:
            say(f"text field {name_of(e)} without a box")
        if e.get("data-frames"):
            at = [int(c.get("data-frame") or 0) for c in e if tag(c) != "defs"]
            if not at or at[0] != 1 or at != sorted(set(at)) or at[-1] > int(e.get("data-frames")):
                say(f"key frames of {name_of(e)}: {at}")
            for i, c in enumerate(c for c in e if tag(c) != "defs"):
                if bool(i) != (c.get("display") == "none"):
                    say(f"key frame {i + 1} of {name_of(e)}: display")
        elif keys(e):
            say(f"{name_of(e)} holds key frames but no number of frames")
        if e.get("display") == "none" and not e.get("data-frame") and not name_of(e):
            say(f"hidden {t} without a name")
    for ref in re.findall(r'(?:href="|url\()#([^")]+)', text):
        if ref not in ids:
            say(f"{ref} is used but not there")
    for bad in re.findall(r'="[^"]*\bnan\b[^"]*"|https?://(?!www\.w3\.org/2000/svg)[^"\s]+', text):
        say(f"text {bad!r}")


def find(name):
    e = INDEX[name]
    root = tree(e["file"])
    return root, root if "symbol" not in e else root.find(f".//*[@id='{e['symbol']}']")


def look_at_code():
    """A text in ArtLibrary::create names a drawing. So does one that is written like at least three of them, "Icon_Friends", or like the
    beginning of one; or it names a part of a drawing."""
    families = collections.Counter(name.split("_")[0] for name in INDEX if "_" in name)
    parts = {part for file in HERE.rglob("*.svg") for part in re.findall(r'(?:data-name|id|data-label)="([^"]+)"', file.read_text())}
    for file in sorted((PROJECT / "client").rglob("*.*")):
        if file.suffix not in (".cpp", ".h", ".def") or "tests" in file.parts:
            continue
        code = re.sub(r"//.*", "", file.read_text())
        asked = set(re.findall(r'ArtLibrary::create(?:<\w+>)?\("([^"]+)"\)', code)) - INDEX.keys()
        for text in set(re.findall(r'"([A-Z]\w*_\w*)"', code)) - parts:
            if families[text.split("_")[0]] > 2 and not any(name.startswith(text) for name in INDEX):
                asked.add(text)
        faults.extend(f"{file.name} asks for {name}: no drawing" for name in sorted(asked))


def check():
    look_at_code()
    for name in NEED.keys() - INDEX.keys():
        faults.append(f"{name}: no drawing")
    for name, e in INDEX.items():
        if not (HERE / e["file"]).exists():
            faults.append(f"{name}: no file {e['file']}")
            continue
        root, el = find(name)
        if el is None:
            faults.append(f"{name}: no {e['symbol']} in {e['file']}")
        elif (e["width"] > 0) != (e["height"] > 0):
            faults.append(f"{name}: no size")
        for path, labels in NEED.get(name, {}).items() if el is not None else ():
            at = [el]
            for step in path.split("/") if path else ():
                at = [c for a in at for c in inside(a, root) if name_of(c) == step]
            if not at:
                faults.append(f"{name}: no {path}")
            for want in labels.split():
                if at and not any(c.get("data-label") == want for a in at for c in keys(a)):
                    faults.append(f"{name}: {path or 'it'} has no frame {want}")
    for map_ in json.loads((HERE / "screens/places.json").read_text()):
        root = tree("screens/places.svg")
        there = {name_of(c) for c in inside(root.find(f".//*[@id='{map_['symbol']}']"), root)}
        for want in [map_["map"], *(p["map"] for p in map_["places"])]:
            if want not in there:
                faults.append(f"places.svg: no {want} in {map_['symbol']}")
    for who in json.loads((HERE / "people/inhabitants.json").read_text()):
        for want in (*who["portraits"].values(), who["quest"]["picture"]):
            if want not in INDEX:
                faults.append(f"{who['id']}: no {want}")
        known = {i["url"] for file in ("index", "wardrobe") for i in json.loads((HERE / f"../../content/i/avatars/{file}.json").read_text())}
        faults.extend(f"{who['id']}: no item {u}" for u in who["look"]["items"] if u not in known)
    for file in sorted(p.relative_to(HERE).as_posix() for p in HERE.rglob("*.svg")):
        look_at(file)


if __name__ == "__main__":
    check()
    print(*faults, sep="\n")
    print(f"{len(INDEX)} names, {len(trees)} files, {len(faults)} faults")
    sys.exit(bool(faults))
