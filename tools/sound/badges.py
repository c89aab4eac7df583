#!/usr/bin/python3
"""The two sounds of badges: badges.py makes them."""
import effects
import make
from effects import blend, knock, later, phrase, warm_chord
from kit import modes


def badge(rng):
    """A short bright chord: it opens upwards and shines after."""
    chord = phrase(rng, "vibraphone", "G4:0:.5 B4:.02:.5 D5:.045:.55 G5:.07:.65", .9, .7, .26)
    return blend(chord, phrase(rng, "kalimba", "D6:.17:.4 G5:.24:.25", .8, .7, .34), later(.05 * warm_chord(rng, "G3 D4", .5), .04))


def pin(rng):
    """A badge is put down: a soft tap on wood."""
    return blend(modes(.12, [(310, 1, .05), (742, .3, .024), (176, .6, .05)], .002), knock(rng, 300, 1100, .014, .2))


SOUNDS = [("i/audio/rewards/badge.mp3", "badge", "notice", "a badge or an achievement arrives"), ("i/audio/ui/pin.mp3", "pin", "button", "a badge is put down")]

if __name__ == "__main__":
    effects.badge, effects.pin = badge, pin
    for row in SOUNDS:
        print(make.make(row))
