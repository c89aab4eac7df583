#!/usr/bin/python3
"""Measures the finished files: loudness by family, peaks, harshness, seams, and draws them with sox.

  check.py              the table
  check.py --draw DIR   also one spectrogram of all short sounds and one of each loop
"""
import json
import pathlib
import subprocess
import sys
import tempfile

import numpy as np

from kit import SR, handy
from make import HERE, INDEX, read, seam, write_wave


def share(signal, low, high):
    """Energy between two frequencies against the whole, in dB."""
    n = handy(signal.shape[-1])
    power = np.abs(np.fft.rfft(signal.mean(0), n)) ** 2
    f = np.fft.rfftfreq(n, 1 / SR)
    return 10 * np.log10(power[(f >= low) & (f < high)].sum() / power.sum() + 1e-9)


def evenness(signal):
    """Span of loudness between the quietest and the loudest two seconds, in dB."""
    rows = signal.mean(0)[:signal.shape[-1] // (2 * SR) * 2 * SR].reshape(-1, 2 * SR)
    level = 10 * np.log10(np.mean(rows ** 2, axis=1))
    return level.max() - level.min()


def main(folder):
    entries = [entry for entry in json.loads(INDEX.read_text()) if "same" not in entry]
    heard = {entry["address"]: read(HERE / entry["address"]) for entry in entries}
    print("family     files  LUFS            peak  2-5 kHz")
    for family in dict.fromkeys(entry["family"] for entry in entries):
        group = [entry for entry in entries if entry["family"] == family]
        levels = [entry["lufs"] for entry in group]
        harsh = max(share(heard[entry["address"]], 2000, 5000) for entry in group)
        print(f"{family:10} {len(group):5}  {min(levels):5} to {max(levels):5}  {max(e['peak'] for e in group):5}  {harsh:5.0f} dB")
    for entry in entries:
        if entry["loop"] and entry["address"].endswith("ogg"):
            plain = read(HERE / entry["address"], ())
            print(f"{entry['address']}: seam {seam(plain):.2f}, span {evenness(heard[entry['address']]):.0f} dB, "
                  f"{entry['bytes'] / entry['seconds'] * .06:.0f} kB a minute")
    print("total", sum(path.stat().st_size for path in (HERE / "i").rglob("*.*")) // 1000, "kB")
    if folder:
        short = [np.pad(heard[e["address"]].mean(0), (0, SR // 5)) for e in entries if not e["loop"]]
        drawings = {"short": np.concatenate(short)} | {
            e["address"].replace("/", "-"): heard[e["address"]].mean(0) for e in entries if e["loop"]}
        for name, signal in drawings.items():
            with tempfile.NamedTemporaryFile(suffix=".wav") as plain:
                write_wave(plain.name, signal)
                subprocess.run(["sox", plain.name, "-n", "rate", "16k", "spectrogram", "-x", "1600", "-y", "400", "-z", "90",
                                "-t", name, "-o", str(pathlib.Path(folder) / f"{name}.png")], check=True)


if __name__ == "__main__":
    main(sys.argv[2] if sys.argv[1:2] == ["--draw"] else None)
