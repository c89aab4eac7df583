#!/usr/bin/env python3
"""Writes content/figures.json, how newcomers and inhabitants look, and their pictures for cards and lists.

Needs rsvg-convert (librsvg2-bin).
"""
import json
import pathlib
import sys

TOOLS = pathlib.Path(__file__).resolve().parents[1]
sys.path += [str(TOOLS / "art/avatar")]
import picture  # noqa: E402
import preview  # noqa: E402

CONTENT = TOOLS.parent / "content"
INHABITANTS = json.loads((TOOLS.parent / "data/art/screens/inhabitants.json").read_text())
# Outfit, skin, hair, eyes, hair style, face. Only what every newcomer owns.
NEWCOMERS = {
    "female": [(["tee_002", "jeans_001", "trainers_001"], 2, 3, 2, "pony", (1, 1, 1, 1)), (["tank_001", "skirt_001", "trainers_001"], 6, 0, 3, "curls", (3, 1, 1, 3)),
               (["tee_001", "joggers_001", "trainers_001"], 0, 6, 1, "bob", (2, 2, 2, 1)), (["tank_001", "jeans_001", "trainers_001"], 4, 1, 0, "bun", (4, 3, 1, 2))],
    "male": [(["tee_001", "jeans_001", "trainers_001"], 1, 2, 1, "crop", (1, 1, 1, 1)), (["tee_002", "joggers_001", "trainers_001"], 7, 0, 3, "fade", (3, 2, 2, 3)),
             (["tank_001", "jeans_001", "trainers_001"], 4, 1, 2, "shag", (1, 3, 1, 1)), (["tee_001", "joggers_001", "trainers_001"], 0, 5, 0, "sweep", (2, 1, 2, 2))],
}
BODY_SCALE = 0.44 * 3.3
PORTRAIT, PORTRAIT_SCALE = (400, 514), 3.1
# Portraits that the dialog puts elsewhere (NpcDialogBig.cpp), and by how much: their pictures make up for it.
MOVED = {96018: (-40, 73)}
HEAD = (0, -156, 50)  # middle and width of a head with its hair


def draw(name, look):
    folder = CONTENT / "personal" / name
    folder.mkdir(parents=True, exist_ok=True)
    turned = preview.figure(look, 4, "static")
    x, y, dx, dy = picture.bounds(turned, (-110, -230, 220, 250), 1)
    half = max(-x, x + dx)
    size = (round(2 * half * BODY_SCALE), round(dy * BODY_SCALE))
    (folder / "body.png").write_bytes(picture.png(turned, (-half, y, 2 * half, dy), size))
    front = preview.figure(look, 3, "static")
    for file, (width, height) in (("head.png", (53, 70)), ("head2.png", (212, 280))):
        k = (width - 10) / HEAD[2]
        box = (HEAD[0] - width / 2 / k, HEAD[1] - (height / 2 - 5) / k, width / k, height / k)
        (folder / file).write_bytes(picture.png(front, box, (width, height)))


def portrait(user, look):
    """Who speaks in a large dialog: from the knees up, below the bubble. The figures' own cut-outs are none that movies
    know, so it is a movie around a picture."""
    folder = CONTENT / "i/quests"
    folder.mkdir(parents=True, exist_ok=True)
    turned = preview.figure(look, 4, "static")
    _, top, _, _ = picture.bounds(turned, (-110, -230, 220, 250), 2)
    right, down = MOVED.get(user, (0, 0))
    width, height = PORTRAIT[0], PORTRAIT[1] - down
    box = ((right - 115) / PORTRAIT_SCALE, top + (down - 118) / PORTRAIT_SCALE, width / PORTRAIT_SCALE, height / PORTRAIT_SCALE)
    (folder / f"{user}.png").write_bytes(picture.png(turned, box, (width * 3 // 2, height * 3 // 2)))
    (folder / f"{user}.svg").write_text(f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 {width} {height}">\n'
                                        f'<image href="{user}.png" width="{width}" height="{height}"/>\n</svg>\n')


def main():
    users = {who["id"]: who["user"] for who in json.loads((CONTENT / "inhabitants.json").read_text())["people"]}
    looks = {}
    for body, row in NEWCOMERS.items():
        for i, (outfit, skin, hair, eye, style, face) in enumerate(row, 1):
            looks[f"{body}{i}"] = preview.person(body, outfit, skin, hair, eye, style, face)
    for who in INHABITANTS:
        looks[who["id"]] = dict(body=who["look"]["body"], items=who["look"]["items"], look=who["look"]["colours"])
    lines = []
    for name, look in looks.items():
        draw(name, look)
        if name in users:
            portrait(users[name], look)
        lines.append(json.dumps({"id": name, "body": look["body"], "items": look["items"], "colours": look["look"]}))
    (CONTENT / "figures.json").write_text("[\n" + ",\n".join(lines) + "\n]\n")
    print(len(lines), "figures")


if __name__ == "__main__":
    main()
