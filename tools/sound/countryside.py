#!/usr/bin/python3
"""How the meadow, the hill and the cellars sound, and a few things in them: countryside.py [WORD ...] makes the files whose names contain a word."""
import pathlib
import sys

import numpy as np

import instruments
import make
from effects import blend, breath, drop, later
from instruments import knock
from kit import SR, add, band, curve, db, handy, hz, loudest, loudness, midi, modes, noise, pan, reverberate, ring_shape, room, seconds, swell, tame, wander

AUDIO = make.HERE / "i/audio"
LENGTH = 30


def mix(*layers):
    """layers: (signal, level in LU); all of them rings."""
    out = sum(signal * db(level - loudness(signal)) for signal, level in layers)
    return tame(out * db(make.FAMILIES["ambience"] - loudness(out)), -12, wrap=True)


def air(rng, n, low, high, period, depth):
    """Moving air on both ears, never the same on both."""
    out = np.zeros((2, n))
    for side in (-.55, .5):
        out += pan(noise(rng, n / SR, band(low, high, 15)) * wander(rng, n, period, 1 - depth, 1), side)
    return out


def meadow():
    rng = np.random.default_rng(141)
    n = handy(LENGTH * SR)
    crickets = np.zeros((2, n))
    for place, f, pace, level in ((-.8, 2460, .62, 1), (.7, 2250, .8, .8), (.15, 2610, 1.1, .45), (-.3, 2120, 1.37, .4)):
        count = round(n / SR / pace)  # whole numbers of chirps: the ring closes
        quiet = wander(rng, n, 7, 0, 1)
        for k in range(count):
            at = int((k + rng.uniform(-.06, .06)) * n / count)
            for pulse in range(3 + k % 2):
                time = seconds(.026)
                chirp = np.sin(2 * np.pi * f * time) * np.sin(np.pi * time / .026) ** 2
                add(crickets, pan(level * quiet[at % n] * chirp, place), at + int(.042 * pulse * SR), wrap=True)
    crickets = .5 * crickets + reverberate(crickets, room(rng, .8, 3500), .6, wrap=True)
    bells = np.zeros((2, n))
    at = 1.2
    for name in "D5 A4 - B4 E5 - G4 D5 - A4 - B4 G5 E5 -".split():
        if name != "-":
            f = hz(midi(name))
            tone = modes(3.2, [(f, 1, 2.6), (f * 2.01, .3, 1.5), (f * 2.98, .1, .7), (f * .5, .22, 2)], .012)
            add(bells, pan(tone * rng.uniform(.45, 1), rng.uniform(-.7, .7)), int(at * SR), wrap=True)
        at += rng.uniform(1.6, 2.2)
    bells = .5 * bells + reverberate(bells, room(rng, 2.2, 3000), .8, wrap=True)
    return mix((air(rng, n, 160, 520, 4, .7), -10), (crickets, -15), (bells, -3))


def hoot(rng, length, f=318):
    time = seconds(length)
    u = time / length
    tune = f * (1 + .05 * np.sin(np.pi * u) - .03 * u)
    phase = 2 * np.pi * np.cumsum(tune) / SR
    tone = np.sin(phase) + .12 * np.sin(2 * phase) + .05 * np.sin(3 * phase)
    return (tone + .06 * noise(rng, length + .01, band(250, 700))[:len(time)]) * np.sin(np.pi * u) ** .7


def hill():
    rng = np.random.default_rng(150)
    n = handy(LENGTH * SR)
    wind = air(rng, n, 140, 420, 3.5, .85)
    whistle = np.zeros((2, n))  # it tries the chimneys one after another
    for f, place in ((392, -.6), (494, .4), (588, .1)):
        whistle += pan(ring_shape(rng.standard_normal(n), lambda x, f=f: np.exp(-((x - f) / 13) ** 2)) * wander(rng, n, 4.5, 0, 1) ** 2, place)
    leaves = air(rng, n, 900, 2200, 2.2, .95)
    owl = np.zeros((2, n))
    for start, place in ((5.5, -.55), (20.2, .6)):
        for at, length in ((0, .34), (.62, .2), (.9, .2), (1.2, .62)):
            add(owl, pan(hoot(rng, length, 318 if place < 0 else 284), place), int((start + at) * SR), wrap=True)
    owl = .9 * owl + reverberate(owl, room(rng, 1.2, 1800), .45, wrap=True)
    return mix((wind, -6), (whistle, -13), (leaves, -21), (owl, 0))


def vault():
    rng = np.random.default_rng(157)
    n = handy(LENGTH * SR)
    tone = air(rng, n, 70, 190, 5, .5)
    water = np.zeros((2, n))
    at = .8
    while at < LENGTH - 1:
        f, place = rng.choice([587, 659, 784, 880, 988]) * rng.uniform(.99, 1.01), rng.uniform(-.8, .8)
        for k in range(rng.integers(1, 3)):
            add(water, pan(drop(rng, f, .06, .3) * (1, .4)[k], place), int((at + .16 * k) * SR), wrap=True)
        at += rng.uniform(1.1, 3.1)
    water = .4 * water + reverberate(water, room(rng, 2.8, 3600), .9, wrap=True)
    candles = np.zeros((2, n))
    for _ in range(90):
        spark = knock(rng, rng.uniform(500, 900), rng.uniform(1100, 2000), rng.uniform(.005, .016), min(rng.exponential(.5), 1.4))
        add(candles, pan(spark, rng.uniform(-.5, .5)), int(rng.integers(n)), wrap=True)
    return mix((tone, -9), (water, -3), (candles, -14))


def chest():
    """A heavy lid, then shimmer."""
    rng = np.random.default_rng(7)
    time = seconds(.5)
    creak = np.sin(2 * np.pi * np.cumsum(150 + 70 * time / .5 + 9 * np.sin(60 * time)) / SR) * (np.sin(2 * np.pi * 27 * time) > .2) * np.sin(np.pi * time / .5)
    creak = ring_shape(np.pad(creak, (0, handy(len(creak)) - len(creak))), band(220, 900))
    lid = modes(.5, [(98, 1, .3), (151, .7, .22), (247, .4, .12)], .002)
    add(lid, knock(rng, 120, 700, .06, .5), 0)
    shimmer = np.zeros(int(1.7 * SR))
    for k, name in enumerate("G5 B5 D6 E6 G6 B6".split()):
        add(shimmer, .5 * .86 ** k * instruments.kalimba(rng, midi(name), 1, .5), int(.07 * k * SR))
    return reverberate(blend(.16 * creak, .8 * later(lid, .42), .55 * later(shimmer, .55)), room(rng, .9, 3400), .25).mean(0)


def lift():
    """Cogs for three seconds, and a small arrival."""
    rng = np.random.default_rng(8)
    out = np.zeros(int(3.2 * SR))
    at, k = .05, 0
    while at < 2.62:
        f = (392, 330, 440, 294)[k % 4]
        add(out, .7 * modes(.1, [(f, 1, .06), (f * 2.4, .4, .03), (f * .5, .6, .07)], .001) * rng.uniform(.7, 1), int(at * SR))
        add(out, knock(rng, 500, 1700, .012, .3), int((at + .012) * SR))
        at += .085 + .07 * abs(at / 2.7 - .5) ** 2 * 4
        k += 1
    hum = noise(rng, 2.7, band(90, 240)) * swell(int(round(2.7 * SR)), .35, .5)
    add(out, .1 * hum, 0)
    add(out, .8 * modes(.5, [(587, 1, .45), (1180, .3, .3)], .003), int(2.66 * SR))
    return reverberate(out, room(rng, .5, 2600), .2).mean(0)


def dragon():
    """Breath, a held moment, and a sneeze that nobody could be afraid of."""
    rng = np.random.default_rng(9)
    sniff = .5 * breath(rng, .5, [(0, 420), (1, 900)], peak=.8)
    time = seconds(.26)
    voice = np.sin(2 * np.pi * np.cumsum(330 - 150 * time / .26) / SR) * np.exp(-time / .1) * swell(len(time), .006, .05)
    puff = breath(rng, .5, [(0, 1500), (.3, 900), (1, 260)], peak=.1)
    ring = .3 * modes(.5, [(294, 1, .4), (440, .3, .3)], .05)
    return reverberate(blend(sniff / np.abs(sniff).max() * .3, later(.5 * voice, .62), later(.6 * puff / np.abs(puff).max(), .63), later(ring, .95)), room(rng, .7, 2400), .2).mean(0)


def main(words):
    for name, maker in (("ambience/meadow.ogg", meadow), ("ambience/hill.ogg", hill), ("ambience/vault.ogg", vault),
                        ("world/chest.mp3", chest), ("world/lift.mp3", lift), ("world/dragon.mp3", dragon)):
        if words and not any(word in name for word in words):
            continue
        path = AUDIO / name
        path.parent.mkdir(parents=True, exist_ok=True)
        if path.suffix == ".ogg":
            make.encode_loop(maker(), path, 300, 9)
        else:
            signal = make.trimmed(maker())
            make.encode_short(tame(signal * db(make.FAMILIES["thing"] - loudest(signal)), -2), path)
        heard = make.read(path)
        print(f"{heard.shape[1] / SR:6.2f} s {loudness(heard) if path.suffix == '.ogg' else loudest(heard):6.1f} LUFS {path.stat().st_size:7} bytes  {name}", flush=True)


if __name__ == "__main__":
    main(sys.argv[1:])
