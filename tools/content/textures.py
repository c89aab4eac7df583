#!/usr/bin/env python3
"""Renders the textures of the GPU dialogs from the movie files of data/art, and writes their manifests.

Sizes count in a screen 2160 high; the pictures are made for one of 1080. Needs rsvg-convert (librsvg2-bin).
"""
import json
import pathlib
from concurrent.futures import ThreadPoolExecutor

import movie
import picture

ROOT = pathlib.Path(__file__).resolve().parents[2] / "content/i/assets/textures/png/qv/en"
FOLDERS = ["shared", "login/brackwell_migration"]
# One drawing in many sizes; all others are drawn at theirs, with their margins.
FITTED = ("shared/icons/", "shared/logos/")


def render(name, entry):
    art = movie.drawing(entry)
    width, height = entry["design"]
    path = ROOT / "1080" / (name + ".png")
    path.parent.mkdir(parents=True, exist_ok=True)
    box = movie.box(art) if name.startswith(FITTED) else (0, 0, width, height)
    path.write_bytes(picture.png(art, box, (round(width / 2), round(height / 2))))
    return {"name": name, "width": width, "height": height}


def main():
    names = {name: entry for name, entry in sorted(movie.index().items()) if "design" in entry}
    for folder in FOLDERS:
        mine = [(name, entry) for name, entry in names.items() if name.startswith(folder + "/")]
        with ThreadPoolExecutor(4) as workers:
            textures = list(workers.map(lambda pair: render(*pair), mine))
        lines = ",\n".join("  " + json.dumps(t) for t in textures)
        manifest = ROOT / "2160" / folder / "manifest.json"
        manifest.parent.mkdir(parents=True, exist_ok=True)
        manifest.write_text('{"textures": [{"qv": [{"en": [\n' + lines + '\n]}]}],\n"atlases": []}\n')
        print(folder, len(textures))


if __name__ == "__main__":
    main()
