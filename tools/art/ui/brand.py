"""Draws the wordmark, the emblem and the icon of the program: data/art/brand."""
from art.shared.brand import emblem, word
from art.shared.pen import *


def draw():
    a = Art(-64, -70, 128, 128)
    emblem(a, 0, 0, 1)
    a.save("brand/emblem.svg")
    a = Art(0, 0, 128, 128)
    a.rect(0, 0, 128, 128, a.lin((0, "#5E3A9A"), (.6, "#A04E8C"), (1, "#FF9A6A")), r=28)
    a.glow(64, 66, 62, None, "#FFE3A0", .7)
    emblem(a, 64, 68, .82)
    a.save("brand/app-icon.svg")
    w = word(Art(0, 0, 1, 1), 0, 0)
    a = Art(-18, -102, w + 36, 126)
    word(a, 0, 0)
    a.save("brand/wordmark.svg")
