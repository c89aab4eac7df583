"""The eight among whom a newcomer chooses, as they are and glad. content/figures.json has the same people."""
from art.shared.people import *

# Outfit, skin, hair, eyes, hair style, face. Only what every newcomer owns.
NEWCOMERS = {
    "female": [(["tee_002", "jeans_001", "trainers_001"], 2, 3, 2, "pony", (1, 1, 1, 1)), (["tank_001", "skirt_001", "trainers_001"], 6, 0, 3, "curls", (3, 1, 1, 3)),
               (["tee_001", "joggers_001", "trainers_001"], 0, 6, 1, "bob", (2, 2, 2, 1)), (["tank_001", "jeans_001", "trainers_001"], 4, 1, 0, "bun", (4, 3, 1, 2))],
    "male": [(["tee_001", "jeans_001", "trainers_001"], 1, 2, 1, "crop", (1, 1, 1, 1)), (["tee_002", "joggers_001", "trainers_001"], 7, 0, 3, "fade", (3, 2, 2, 3)),
             (["tank_001", "jeans_001", "trainers_001"], 4, 1, 2, "shag", (1, 3, 1, 1)), (["tee_001", "joggers_001", "trainers_001"], 0, 5, 0, "sweep", (2, 1, 2, 2))],
}
GLAD = {"mouth": "laugh", "eyes": "happy", "brows": "up"}


def looks():
    return {f"{body}{i}": avatar.person(body, *row) for body, rows in NEWCOMERS.items() for i, row in enumerate(rows, 1)}


def draw():
    L = Lib("newcomers.svg", 420)
    for name, look in looks().items():
        for mood, face in (("", REST), ("_glad", GLAD)):
            L.symbol("Newcomer_" + name + mood, (-40, -180, 80, 190), lambda a: (a.ell(0, 0, 26, 6, INK, opacity=.3), a.raw(plain(avatar.figure(look, 3, "static", face=face)))), keep=True)
    L.save()
