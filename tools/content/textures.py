#!/usr/bin/env python3
"""Draws the textures of the GPU dialogs from the movie files of data/art, with the program's own renderer, and writes
their manifests. Then the raster fonts.

Sizes count in a screen 2160 high; the pictures are made for one of 1080.
"""
import json
import pathlib
import subprocess

import movie

PROJECT = pathlib.Path(__file__).resolve().parents[2]
ROOT = PROJECT / "content/i/assets/textures/png/qv/en"
FOLDERS = ["shared", "login/brackwell_migration"]
# One drawing in many sizes; all others are drawn at theirs, with their margins.
FITTED = ("shared/icons/", "shared/logos/")


def order(name, entry):
    """A line for draw_art."""
    width, height = entry["design"]
    path = ROOT / "1080" / (name + ".png")
    path.parent.mkdir(parents=True, exist_ok=True)
    box = "fit" if name.startswith(FITTED) else f"0 0 {width} {height}"
    return "\t".join(map(str, (entry["file"], entry.get("symbol", "-"), box, round(width / 2), round(height / 2), path)))


def main():
    names = {name: entry for name, entry in sorted(movie.index().items()) if "design" in entry}
    subprocess.run(["bash", "-c", "source tools/build.sh; build release draw_art draw_fonts"], cwd=PROJECT, check=True)
    lines = "\n".join(order(name, entry) for name, entry in names.items() if name.startswith(tuple(f + "/" for f in FOLDERS)))
    subprocess.run([PROJECT / "build/release/draw_art"], input=lines.encode(), check=True)
    for folder in FOLDERS:
        mine = [dict(name=name, width=entry["design"][0], height=entry["design"][1])
                for name, entry in names.items() if name.startswith(folder + "/")]
        lines = ",\n".join("  " + json.dumps(texture) for texture in mine)
        manifest = ROOT / "2160" / folder / "manifest.json"
        manifest.parent.mkdir(parents=True, exist_ok=True)
        manifest.write_text('{"textures": [{"qv": [{"en": [\n' + lines + '\n]}]}],\n"atlases": []}\n')
        print(folder, len(mine))
    fonts = PROJECT / "content/i/assets/fonts"
    fonts.mkdir(exist_ok=True)
    subprocess.run([PROJECT / "build/release/draw_fonts", fonts], check=True)


if __name__ == "__main__":
    main()
