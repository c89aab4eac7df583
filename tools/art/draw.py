#!/usr/bin/env python3
"""Draws everything anew: draw.py [FOLDER[/SCRIPT] ...]. What did not change stays the same to the byte.

Needs rsvg-convert (librsvg2-bin), convert (imagemagick) and fonts-lato. A script draws as it is loaded or, where others take things from it,
in its draw(). Its symbols go into the folder of data/art that is called like its own.
"""
import contextlib
import importlib
import pathlib
import subprocess
import sys

TOOLS = pathlib.Path(__file__).resolve().parents[1]
sys.path.insert(0, str(TOOLS))
sys.dont_write_bytecode = True

# Drawings that people have changed by hand, such as data/art/screens/front.svg: they stay as they are.
BY_HAND = """
"""

# Later folders look at the files of those before them.
SCRIPTS = {
    "ui": "controls icons brand",
    "avatar": "make",     # the wardrobe makes pictures of these clothes, too
    "wardrobe": "make patterns",
    "people": "inhabitants townspeople travellers newcomers",
    "screens": "actions bars booth card chat contests emoticons entrance fair invitations menus places pointers save throwables world",
    "toolkit": "classic textures mascots",
    "homes": "furniture screens photos",
    "garden": "items",
    "rooms": "plaza plaza_things plaza_front cafe tailor velvet spark runway runway_controls hill cellars meadow scope pier snaps halls drum_row beach dives"
             " races candles job_signs bakery cakes cake_costumes diner lounge garage bar",
    "profile": "icons frames badges achievements crews",
    "shops": "boxes shopmenu splashes storeroom storewindow",
    "friends": "mail parties waiting",
    "gems": "prizes offers swan payments account ads upsell",
    "games": "jukebox toy shed",
    "casino": "sushi jewels cabinet puppy poker bonus orchard rooms comet catalogues charms",
    "seasons": "treats candy costumes news",
}
CONTENT = "rooms items figures pictures textures names"  # what comes from the drawings, in content/


@contextlib.contextmanager
def leaving_what_is_by_hand():
    drawings = {file: (TOOLS.parent / file).read_bytes() for file in BY_HAND.split()}
    try:
        yield
    finally:
        for file, drawing in drawings.items():
            (TOOLS.parent / file).write_bytes(drawing)


def draw(folder, scripts):
    from art.shared import compose, symbols
    symbols.begin(folder)
    for script in scripts:
        compose.count = 0
        module = importlib.import_module(f"art.{folder}.{script}")
        own = getattr(module, "draw", None)
        if getattr(own, "__module__", "") == module.__name__ and own.__qualname__ == "draw":
            own()
    symbols.finish(whole=scripts == SCRIPTS[folder].split())
    print(folder, *scripts)


@leaving_what_is_by_hand()
def main(names):
    if len(names) == 1:
        folder, _, script = names[0].partition("/")
        return draw(folder, [script] if script else SCRIPTS[folder].split())
    for name in names or SCRIPTS:  # each in a process of its own
        subprocess.run([sys.executable, __file__, name], check=True)
    if not names:
        for script in CONTENT.split():
            subprocess.run([sys.executable, "-B", str(TOOLS / f"content/{script}.py")], check=True)


if __name__ == "__main__":
    main(sys.argv[1:])
